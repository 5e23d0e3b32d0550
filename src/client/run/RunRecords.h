// Small records that pass between the run driver, the recorder, the playback loader and the room views.
#pragma once

#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/PlayMode.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace client {

// The drops prepared for a run; recorded so that a playback shows the same items.
struct DropSet {
    std::vector<base::Ref<StuffData>> stuffs;
};

// The starting state of a recorded run.
struct RecordBP {
    base::Ref<battle::Mode> mode;
    base::Ref<battle::BreakPoint> bp;
    DropSet dropSet;
    int32_t ABTestGroup = 0;
};
std::string ToText(const RecordBP& start);
// Throws FormatException if no run can start from the text.
RecordBP ReadRecordBP(const std::string& text);

// The sum of the challenges' pressure points.
int32_t SumChallengePP(const std::vector<battle::ChallengeProto>& challenges);
// Whether the run's relics are handed on to the next run of its region's endless level.
bool HandsRelicsOn(config::PlayMode playMode, int32_t levelID, bool isPassed);

// Fight ids and record names become file names, so they may only hold letters, digits, '-' and '_'.
bool IsValidFightID(std::string_view fightID);

struct FightInfo {
    std::string fileName;
    int32_t levelID = 0;
    int64_t startTimestamp = 0;
    int64_t battleTime = 0;
    std::vector<int32_t> presentedHerosID;
};

// A slot of the relic exchange room: the relic put in, and what was received for it.
struct RelicSlotData {
    enum class State : int32_t { Empty, Ready, Complete };

    base::Ref<battle::RelicProto> input;
    base::Ref<battle::GoodsProto> output;

    State state() const { return output ? State::Complete : input ? State::Ready : State::Empty; }
};

} // namespace client
