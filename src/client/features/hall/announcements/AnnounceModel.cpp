/*
 * Looks entries up by id and exchanges read flags with the client archive in both directions.
 * SaveArchive writes the list together with read entries that it lacks, and UpdateReadStatus
 * brings archived flags back onto listed entries. The list itself is not rebuilt from the archive.
 */
#include "client/features/hall/announcements/AnnounceModel.h"

#include "client/archive/Archive.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/time/TimeController.h"

#include <algorithm>

namespace client {

MODEL(AnnounceModel)

namespace {

// Of a loaded record, the code looks only at the id, the expiry and the read flag; the other
// fields are carried along when it is saved again.
struct ArchivedAnnouncement {
    std::string ID;
    std::string Title;
    std::string Content;
    int64_t CreatedTime = 0;
    int64_t ExpiredTime = 0;
    bool IsTop = false;
    bool IsRead = false;
    BASE_RECORD(ArchivedAnnouncement, ID, Title, Content, CreatedTime, ExpiredTime, IsTop, IsRead)
};

auto FindAnnouncement(std::vector<Ref<AnnounceData>>& list, const std::string& id) {
    return std::ranges::find_if(list, [&](const Ref<AnnounceData>& entry) { return entry->ID == id; });
}

} // namespace

void AnnounceModel::Upsert(Ref<AnnounceData> data) {
    const auto found = FindAnnouncement(AnnounceDataList, data->ID);
    if (found == AnnounceDataList.end())
        AnnounceDataList.push_back(std::move(data));
    else
        *found = std::move(data);
}

void AnnounceModel::Remove(const std::string& id, bool sync) {
    const auto found = FindAnnouncement(AnnounceDataList, id);
    if (found == AnnounceDataList.end()) return;
    AnnounceDataList.erase(found);
    if (sync) Sync();
}

void AnnounceModel::Remove(const std::vector<std::string>& ids) {
    if (ids.empty()) return;
    // Each removal passes false, so that the archive is written and the views are told once for
    // all ids.
    for (const std::string& id : ids) Remove(id, false);
    Sync();
}

void AnnounceModel::Sync() {
    SaveArchive();
    SendEvent(ModelEvent::OnAnnounceChanged);
}

// Entries with the same creation time keep their order. Only one pinned entry is moved: with 300,
// 200 pinned and 100 pinned, the result is 200, 300, 100. The rotation shifts the entries before
// it back by one and leaves those after it alone.
void AnnounceModel::Sort() {
    auto& list = AnnounceDataList;
    std::ranges::stable_sort(list, std::greater(), [](const Ref<AnnounceData>& entry) { return entry->CreatedTime; });
    const auto pinned = std::ranges::find_if(list, [](const Ref<AnnounceData>& entry) { return entry->IsTop; });
    if (pinned != list.end()) std::rotate(list.begin(), pinned, pinned + 1);
}

// What was read stays marked while the list lacks it: a push may come although the list couldn't be fetched.
void AnnounceModel::SaveArchive() const {
    std::vector<ArchivedAnnouncement> archived;
    Archive::LoadObject(archived, "AnnounceModel", "AnnounceDataList", ArchiveType::Client);
    // Drops what needs no keeping: unread and expired records, and those in the list, which are
    // written afresh below and would otherwise appear twice.
    std::erase_if(archived, [this](const ArchivedAnnouncement& entry) {
        const auto isSame = [&](const Ref<AnnounceData>& listed) { return listed->ID == entry.ID; };
        return !entry.IsRead || entry.ExpiredTime <= TimeController::Instance().GetGameTime() ||
               std::ranges::any_of(AnnounceDataList, isSame);
    });
    for (const Ref<AnnounceData>& entry : AnnounceDataList)
        archived.push_back({entry->ID, entry->Title, entry->Content, entry->CreatedTime, entry->ExpiredTime,
                            entry->IsTop, entry->IsRead()});
    Archive::SaveObject(archived, "AnnounceModel", "AnnounceDataList", ArchiveType::Client);
}

// Only ever sets a flag. An entry that is already read stays so, even if the archive has it as
// unread or not at all.
void AnnounceModel::UpdateReadStatus() {
    std::vector<ArchivedAnnouncement> archived;
    Archive::LoadObject(archived, "AnnounceModel", "AnnounceDataList", ArchiveType::Client);
    for (const ArchivedAnnouncement& entry : archived) {
        const auto found = FindAnnouncement(AnnounceDataList, entry.ID);
        if (entry.IsRead && found != AnnounceDataList.end()) (*found)->SetIsRead(true);
    }
}

} // namespace client
