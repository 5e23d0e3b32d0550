// The drops that the server rolled for a run. Each gets a number, 1, 2, 3 ... over floors, rooms and items; the battle
// core knows a drop by its record, and the presentation looks up its item value by that number.
#pragma once

#include "battle/rundata/StuffProto.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/mvc/BaseController.h"

#include <map>

namespace protocol {
struct FloorDrops;
}

namespace client {

struct DropSet;

class DropController final : public BaseController<DropController> {
public:
    using RoomDrops = std::vector<battle::StuffProto>;
    using FloorDrops = std::vector<RoomDrops>;

    // Replaces the previous run's drops. A drop that the tables don't know gets a record but no item value.
    std::vector<FloorDrops> InitDropList(const std::vector<protocol::FloorDrops>& dropList);
    // For the recorder and for playback.
    DropSet ToDropSet() const;
    void InitWithDropSet(const DropSet& dropSet);

    Maybe<StuffData> GetStuffData(int64_t uid) const;
    // Null for each record without an item value.
    StuffData::Stuffs GetStuffDataList(const std::vector<battle::StuffProto>& stuffProtoList) const;

private:
    std::map<int64_t, Ref<StuffData>> stuffs_;
};

} // namespace client
