// The seconds that the player spent on each floor of a run. They are archived, so a resumed run still reports the times
// of its earlier floors.
#pragma once

#include "battle/levels/RoomTopologyLocation.h"
#include "client/Names.h"
#include "client/archive/Archive.h"
#include "config/enums/PlayMode.h"
#include "framework/mvc/BaseModel.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace client {

struct FloorRecordData {
    battle::RoomTopologyLocation Location;
    std::map<std::string, int64_t> TimeRecords; // seconds by time key
    BASE_RECORD(FloorRecordData, Location, TimeRecords)
};

struct LevelRecordData final : Object {
    int32_t LevelID = 0;
    config::PlayMode PlayMode{};
    std::vector<FloorRecordData> FloorRecordList;
    BASE_RECORD(LevelRecordData, LevelID, PlayMode, FloorRecordList)
};

struct LevelRecordTable {
    std::vector<Ref<LevelRecordData>> Records; // one for each level and play mode
    BASE_RECORD(LevelRecordTable, Records)

    Ref<LevelRecordData> GetOrCreateRecordData(int32_t levelID, config::PlayMode playMode);
    void DeleteRecordData(const LevelRecordData* record);
};

// Before SetCurRecord, writes do nothing and totals are 0.
class LevelRecordModel final : public BaseModel, public IExposable {
public:
    static constexpr int64_t NotMeasured = -1;

    void LoadArchive();
    void SetCurRecord(int32_t levelID, config::PlayMode playMode);
    void ResetCurRecord();
    // The totals of the deleted record stay readable.
    void DeleteCurRecord();
    void AddNewLevelRecordDData(int32_t levelID, const battle::RoomTopologyLocation& location);
    void UpdateFloorRecordData(const battle::RoomTopologyLocation& location, std::string_view recordKey,
                               int64_t newTime);

    int64_t GetTotalTime(std::string_view key) const;
    int64_t GetAllRoomFightTime() const { return GetTotalTime("TimeRecorderKey.RoomFightTime"); }
    int64_t GetAllHangOutShopTime() const { return GetTotalTime("TimeRecorderKey.HangOutShopTime"); }
    int64_t GetAllEventInteractTime() const { return GetTotalTime("TimeRecorderKey.EventInteractTime"); }
    int64_t GetClearLevelTime() const { return GetTotalTimeExclude({}); }
    int64_t GetTotalTimeExclude(const std::optional<battle::RoomTopologyLocation>& excludeLocation) const;

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

private:
    FloorRecordData& GetOrAddFloor(const battle::RoomTopologyLocation& location);

    LevelRecordTable table_;
    Ref<LevelRecordData> current_;
};

} // namespace client
