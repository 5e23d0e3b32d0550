/*
 * Collects times per floor in the record that SetCurRecord picked from the table, and sums them on
 * request. Each change to the current record ends by saving the whole model, so callers needn't
 * save. The record is shared between the table and current_, so edits made through current_ are
 * part of what gets archived.
 */
#include "client/features/adventure/map/LevelRecordModel.h"

#include <algorithm>

namespace client {

MODEL(LevelRecordModel)

Ref<LevelRecordData> LevelRecordTable::GetOrCreateRecordData(int32_t levelID, config::PlayMode playMode) {
    for (const Ref<LevelRecordData>& record : Records)
        if (record && record->LevelID == levelID && record->PlayMode == playMode) return record;
    const auto record = Make<LevelRecordData>();
    record->LevelID = levelID;
    record->PlayMode = playMode;
    return Records.emplace_back(record);
}

// Compares addresses, not contents, so only this very record goes.
void LevelRecordTable::DeleteRecordData(const LevelRecordData* record) {
    std::erase_if(Records, [record](const Ref<LevelRecordData>& one) { return one.Get() == record; });
}

// current_ is cleared with the table. Otherwise it would keep a record of the old data alive and
// go on receiving writes.
void LevelRecordModel::Reset() {
    table_ = {};
    current_ = nullptr;
}

void LevelRecordModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(table_, "_table", "PlayerData", ArchiveType::Player);
}

void LevelRecordModel::LoadArchive() {
    Archive::LoadObject(table_, "PlayerData", "_table", ArchiveType::Player);
}

void LevelRecordModel::SetCurRecord(int32_t levelID, config::PlayMode playMode) {
    current_ = table_.GetOrCreateRecordData(levelID, playMode);
}

void LevelRecordModel::ResetCurRecord() {
    if (!current_) return;
    current_->FloorRecordList.clear();
    Archive::Save(*this);
}

// current_ keeps its reference, which holds the record in memory after the table has dropped it.
// SetCurRecord must be called before times are to be archived again.
void LevelRecordModel::DeleteCurRecord() {
    if (!current_) return;
    table_.DeleteRecordData(current_);
    Archive::Save(*this);
}

// Needs a current record, which the callers check. The reference is valid only until another floor
// is added, since the list may then move.
FloorRecordData& LevelRecordModel::GetOrAddFloor(const battle::RoomTopologyLocation& location) {
    auto& floors = current_->FloorRecordList;
    const auto found = std::ranges::find(floors, location, &FloorRecordData::Location);
    return found != floors.end() ? *found : floors.emplace_back(FloorRecordData{location, {}});
}

void LevelRecordModel::AddNewLevelRecordDData(int32_t levelID, const battle::RoomTopologyLocation& location) {
    if (!current_) return;
    // exchange returns the previous id. Going from level 101 to 102 drops the floors of 101, while
    // a repeated call with 102 keeps them.
    if (std::exchange(current_->LevelID, levelID) != levelID) current_->FloorRecordList.clear();
    GetOrAddFloor(location);
    Archive::Save(*this);
}

void LevelRecordModel::UpdateFloorRecordData(const battle::RoomTopologyLocation& location, std::string_view recordKey,
                                             int64_t newTime) {
    if (newTime == NotMeasured || !current_) return;
    // Replaces the time stored under the key and doesn't add to it: 30 followed by 45 leaves 45.
    GetOrAddFloor(location).TimeRecords[std::string(recordKey)] = newTime;
    Archive::Save(*this);
}

int64_t LevelRecordModel::GetTotalTime(std::string_view key) const {
    if (!current_) return 0;
    int64_t total = 0;
    for (const FloorRecordData& floor : current_->FloorRecordList)
        for (const auto& [name, seconds] : floor.TimeRecords)
            if (name == key) total += seconds;
    return total;
}

int64_t LevelRecordModel::GetTotalTimeExclude(
    const std::optional<battle::RoomTopologyLocation>& excludeLocation) const {
    if (!current_) return 0;
    int64_t total = 0;
    for (const FloorRecordData& floor : current_->FloorRecordList) {
        // An empty excludeLocation equals no floor, so nothing is skipped. With floors of 40 and
        // 60 seconds, excluding the second gives 40 and excluding none gives 100.
        if (floor.Location == excludeLocation) continue;
        for (const auto& [name, seconds] : floor.TimeRecords) total += seconds;
    }
    return total;
}

} // namespace client
