#include "battle/shell/RogueEventFacade.h"

#include "base/NotBuilt.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/GoodsProto.h"

namespace battle {

int32_t RogueEventFacade::ComputePriceWithPlayerAttributes(float param) const {
    return CalculationUtility::ComputePrice(*GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer(), param);
}

bool RogueEventFacade::IsInteractingWithKeeper() const {
    return NotBuilt("RogueEventSubSystem.IsInteractingWithKeeper");
}

int32_t RogueEventFacade::GetEventCount() const {
    return NotBuilt("RogueEventSubSystem.GetEventCount");
}

RoomClearEvent RogueEventFacade::GetCurrentEventType(int32_t) const {
    return NotBuilt("RogueEventSubSystem.GetCurrentEventType");
}

int32_t RogueEventFacade::GetFinishedPlayerCount(int32_t) const {
    return NotBuilt("RogueEventSubSystem.GetFinishedPlayerCount");
}

int32_t RogueEventFacade::GetDiceCost(int32_t) const {
    NotBuilt("RogueEventSubSystem.GetDiceCost");
    return 1;
}

int32_t RogueEventFacade::GetShopKeeperNPCTalk(int32_t, int32_t) const {
    return NotBuilt("RogueEventSubSystem.GetShopKeeperNPCTalk");
}

void RogueEventFacade::GetFinishDialog(int32_t, bool, int32_t& dialogID, std::string&) const {
    dialogID = 0;
    NotBuilt("RogueEventSubSystem.GetFinishDialog");
}

Value RogueEventFacade::GetContextParam(int32_t, RogueContextParamType) const {
    return NotBuilt("RogueEventSubSystem.GetContextParam");
}

std::vector<Ref<GoodsProto>> RogueEventFacade::GetShowcaseGoodsList(int32_t) const {
    return NotBuilt("RogueEventSubSystem.GetShowcaseGoodsList");
}

int32_t RogueEventFacade::GetTotalSpendedSilver(int32_t) const {
    return NotBuilt("RogueEventSubSystem.GetTotalSpendedSilver");
}

int32_t RogueEventFacade::GetInitSilver(int32_t) const {
    return NotBuilt("RogueEventSubSystem.GetInitSilver");
}

void RogueEventFacade::GetPrice(int32_t, int32_t, int32_t& originalCost, int32_t& discountedCost) const {
    originalCost = discountedCost = 0;
    NotBuilt("RogueEventSubSystem.GetPrice");
}

std::vector<const RoomChallengeDefine*> RogueEventFacade::GetCurRoomChallengeDefines() const {
    return NotBuilt("RoomChallengeSubSystem.GetCurRoomChallengeDefines");
}

} // namespace battle
