/*
 * Resolves the ids in a run's layout to their configuration records and lists the fields of rooms,
 * floors and rifts as FieldInfo. A floor takes its room limit and its difficulty from its record,
 * so these methods need a FloorID that exists in the configuration.
 */
#include "battle/levels/Floor.h"

#include "battle/config/ConfigData.h"
#include "battle/rundata/RGData.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RGPlayer.h"
#include "config/Config.h"
#include "config/records/FloorDefine.h"

#include <utility>

namespace battle {

Maybe<const RoomDefine> RoomInfo::Define() const {
    return ConfigData().GetRoomByID(RoomID);
}

// Returns the current seed and lowers the stored one for the next call: from 100 with a decrease
// of 7, the calls give 100, 93 and 86.
int32_t RoomInfo::GetDiceRandomSeed() {
    return std::exchange(DiceRandomInitSeed, DiceRandomInitSeed - DiceRandomDecrease);
}

std::span<const FieldInfo> RoomInfo::DescribeFields() {
    using Self = RoomInfo;
    // Static, because the returned span refers to this vector after the method has ended.
    static const std::vector<FieldInfo> fields = {BASE_FOR_EACH(BASE_FIELD, RoomID, RoomTypeID, Goods, RoomRandomSeed,
                                                                EventRandomSeed, DiceRandomInitSeed,
                                                                DiceRandomDecrease)};
    return fields;
}

Maybe<const FloorDefine> Floor::FloorDef() const {
    return ConfigData().GetFloorByID(FloorID);
}

void Floor::AddRoom(Ref<RoomInfo> roomInfo) {
    if (GetRoomNum() < FloorDef()->RoomNum) RoomList.push_back(std::move(roomInfo));
}

bool Floor::HasFull() const {
    // Equality is enough as long as rooms are added through AddRoom, which stops at RoomNum.
    return GetRoomNum() == FloorDef()->RoomNum;
}

Ref<RoomInfo> Floor::GetRoomByIndex(int32_t index) const {
    if (index < 0 || index >= GetRoomNum()) ThrowOutOfRange(index, RoomList.size());
    return RoomList[static_cast<size_t>(index)];
}

int32_t Floor::Difficulty() const {
    const RGData& run = *RGDataManager::Instance().RGData;
    // Outside single-player mode the run needs at least one player here. OverrideDifficulty plays
    // no part in the result.
    const auto player = run.IsSinglePlayerMode() ? run.MyOwnPlayer() : Maybe<RGPlayer>(run.Players.front());
    return FloorDef()->Difficulty.ForStep(player->ConstData.WorldLv);
}

std::span<const FieldInfo> Floor::DescribeFields() {
    using Self = Floor;
    static const std::vector<FieldInfo> fields = {
        BASE_FOR_EACH(BASE_FIELD, OverrideDifficulty, FloorID, BaseRiftID, RoomList, RiftList)};
    return fields;
}

Maybe<const RiftDefine> Rift::Define() const {
    return ConfigData().GetRiftByID(RiftID);
}

std::span<const FieldInfo> Rift::DescribeFields() {
    using Self = Rift;
    static const std::vector<FieldInfo> fields = {BASE_FOR_EACH(BASE_FIELD, RiftID, FloorList)};
    return fields;
}

} // namespace battle
