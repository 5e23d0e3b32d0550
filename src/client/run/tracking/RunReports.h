// The analytics reports of a run, built from the room tracker's values at that moment.
//
//   RunReports(tracker).ClearMonster(seconds).Send();
#pragma once

#include "client/analytics/EventRecord.h"
#include "client/run/RunOptions.h"
#include "client/run/tracking/RoomCloseData.h"

#include <string>
#include <string_view>
#include <vector>

namespace client {

class RoomTrackController;

struct RunReport {
    using Property = EventProperties::value_type;

    std::string_view event;
    std::vector<Property> properties; // in the order in which the event carries them
    std::string_view logHeader;
    int32_t logCoinNum = 0;
    std::string logExtra = {}; // lines after the tracker's dump

    // Logs the report and hands it to the analytics hub.
    void Send() const;
};

class RunReports {
public:
    explicit RunReports(const RoomTrackController& tracker) : tracker_(tracker) {}

    RunReport OpenPause() const;
    RunReport ClosePause() const;
    RunReport ClearMonster(int32_t fightSeconds) const;
    RunReport HandOff(int32_t oldHeroID, int32_t newHeroID) const;
    RunReport EnterPortal() const;
    RunReport QuitAdventure(QuitReason reason) const;

    // `seconds`: for how long the window was open.
    RunReport RoomEventClosed(const CloseDoctorData& data, int32_t seconds) const;
    RunReport RoomEventClosed(const CloseShopRecordData& data, int32_t seconds) const;
    RunReport RoomEventClosed(const RelicChangeCloseData& data, int32_t seconds) const;
    RunReport RoomEventClosed(const SkillEnhanceType1CloseData& data, int32_t seconds) const;
    RunReport RoomEventClosed(const SkillEnhanceType2CloseData& data, int32_t seconds) const;
    RunReport RoomEventClosed(const SelectiveRoomCloseData& data, int32_t seconds) const;

private:
    struct Window;

    RunReport WindowReport(const Window& window) const;
    // Prepends the region, level, floor and challenge points.
    std::vector<RunReport::Property> WithPlace(std::initializer_list<RunReport::Property> properties) const;

    const RoomTrackController& tracker_;
};

} // namespace client
