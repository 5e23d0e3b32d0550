// What a run hands from one part of the client to another.
#pragma once

#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"

#include "client/features/items/StuffData.h"

#include <cstdint>
#include <string>
#include <vector>

namespace client {

// The drops that were made ready for a run. A playback gets the same.
struct DropSet {
    std::vector<base::Ref<StuffData>> stuffs;
};

// How a recorded run began.
struct RecordBP {
    base::Ref<battle::Mode> mode;
    base::Ref<battle::BreakPoint> bp;
    DropSet dropSet;
    int32_t ABTestGroup = 0;
};
std::string ToText(const RecordBP& start);
// Throws FormatException for what no run can begin with.
RecordBP ReadRecordBP(const std::string& text);

struct FightInfo {
    std::string fileName;
    int32_t levelID = 0;
    int64_t startTimestamp = 0;
    int64_t battleTime = 0;
    std::vector<int32_t> presentedHerosID;
};

// A place on the gnome's table: the relic that was put there, and what came back for it.
struct RelicSlotData {
    enum class State : int32_t { Empty, Ready, Complete };

    base::Ref<battle::RelicProto> input;
    base::Ref<battle::GoodsProto> output;

    State state() const { return output ? State::Complete : input ? State::Ready : State::Empty; }
};

} // namespace client
