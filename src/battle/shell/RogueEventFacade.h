// The client's queries about room events: shops, dice and keepers. `eventIndex` refers to the current list of events.
#pragma once

#include "base/Object.h"
#include "base/Value.h"
#include "battle/Names.h"

#include <cstdint>
#include <string>
#include <vector>

namespace config {
// The fixed underlying type makes the enumeration usable by value here without including its
// definition.
enum class RoomClearEvent : int32_t;
// Used only through pointers in this header, so a declaration is enough; code that reads its
// fields needs the definition.
struct RoomChallengeDefine;
} // namespace config

namespace battle {

enum class RogueContextParamType : int32_t;
struct GoodsProto;

// Holds no data, so instances are interchangeable and cheap to create.
class RogueEventFacade {
public:
    int32_t ComputePriceWithPlayerAttributes(float param) const;
    bool IsInteractingWithKeeper() const;
    int32_t GetEventCount() const;
    RoomClearEvent GetCurrentEventType(int32_t eventIndex) const;
    int32_t GetFinishedPlayerCount(int32_t eventIndex) const;
    // Returns 1 if the event doesn't exist.
    int32_t GetDiceCost(int32_t eventIndex) const;
    int32_t GetShopKeeperNPCTalk(int32_t eventIndex, int32_t stepID) const;
    // Resets both outputs to 0 and empty before asking the event.
    void GetFinishDialog(int32_t eventIndex, bool purchased, int32_t& dialogID, std::string& soundName) const;

    // For the local player.
    Value GetContextParam(int32_t eventIndex, RogueContextParamType paramType) const;
    // Empty both when nothing is on show and when the event or context is missing.
    std::vector<Ref<GoodsProto>> GetShowcaseGoodsList(int32_t eventIndex) const;
    int32_t GetTotalSpendedSilver(int32_t eventIndex) const;
    int32_t GetInitSilver(int32_t eventIndex) const;
    void GetPrice(int32_t eventIndex, int32_t index, int32_t& originalCost, int32_t& discountedCost) const;

    std::vector<const RoomChallengeDefine*> GetCurRoomChallengeDefines() const;
};

} // namespace battle
