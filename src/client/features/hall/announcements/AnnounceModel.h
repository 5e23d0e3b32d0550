// The announcements in display order. Their read flags are kept in the client archive.
#pragma once

#include "client/features/hall/announcements/AnnounceData.h"
#include "framework/mvc/BaseModel.h"

#include <string>
#include <vector>

namespace client {

class AnnounceModel final : public BaseModel {
public:
    std::vector<Ref<AnnounceData>> AnnounceDataList;
    int64_t Version = 0; // of the last list that was applied

    void Reset() override { AnnounceDataList.clear(); }

    // Replaces the entry with the same id, or appends.
    void Upsert(Ref<AnnounceData> data);
    // With `sync`, also saves the archive and notifies the views.
    void Remove(const std::string& id, bool sync);
    void Remove(const std::vector<std::string>& ids);
    // Newest first, except that the newest pinned entry leads.
    void Sort();

    void SaveArchive() const;
    // Marks the entries as read that were read in an earlier session.
    void UpdateReadStatus();

private:
    void Sync();
};

} // namespace client
