// A follower that was summoned for a player.
#pragma once

#include "base/Object.h"
#include "base/TypeInfo.h"
#include "battle/creatures/CreatureTypes.h"

namespace battle {

struct NPCProto final : CopyableObject {
    static constexpr int32_t MAX_ROOM_COUNT = 256; // not limited by rooms
    static constexpr int64_t FULL_HP = -1;
    static constexpr int64_t NO_COUNTDOWN = 10000;

    NPCProto() = default;
    explicit NPCProto(int32_t npcID) : NpcID(npcID), RemainsRoomCount(MAX_ROOM_COUNT) {}

    int32_t NpcID = 0;
    int32_t RemainsRoomCount = 0;
    int64_t Fixed_CurHP = FULL_HP;          // raw FP value
    int64_t Fixed_Countdown = NO_COUNTDOWN; // raw FP value
    bool NotExtendProp = false;             // doesn't inherit properties from its summoner
    battle::SpawnReason SpawnReason = battle::SpawnReason::Normal;
    BASE_RECORD(NPCProto, NpcID, RemainsRoomCount, Fixed_CurHP, Fixed_Countdown, NotExtendProp, SpawnReason)
};

} // namespace battle
