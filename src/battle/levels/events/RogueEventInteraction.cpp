/*
 * Watches for players who come near the keeper and opens the trade for them. OnTick checks each
 * player who hasn't arrived yet; on contact the player is sent to a spot in front of the keeper,
 * and the shop is triggered in the same call, without waiting for the walk to end. The event
 * reports back through FinishInteracting for each player and OnShopKeeperLeaving at the end.
 */
#include "battle/levels/events/RogueEventInteraction.h"

#include "battle/ai/CreatureNavigator.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/events/RogueEventBase.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/SparkTarget.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/physics/PhysicsUtils.h"

namespace battle {

// The states are value-initialized, which makes each of them NotArrived, the first enumerator.
RogueEventInteraction::RogueEventInteraction(RogueEventBase& event)
    : eventBase_(event), states_(static_cast<size_t>(RGDataManager::Instance().PlayerCount())) {}

void RogueEventInteraction::OnTick() {
    if (!GameEnvironment::IsInEventState() || !eventBase_.shopKeeper || eventBase_.isFinished ||
        GameEnvironment::Exterminating())
        return;
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    for (int32_t i = 0; i < static_cast<int32_t>(states_.size()); i++) {
        // Nothing returns a player to NotArrived, so someone who has traded or finished isn't
        // caught again when walking past the keeper.
        if (states_[static_cast<size_t>(i)] != PlayerState::NotArrived) continue;
        if (GameSystemManager::Get<RogueEventSubSystem>()->IsInteractingWithKeeper(i)) continue; // with the other one
        if (const auto player = creatures->GetPlayerCreature(i)) CheckDistanceBetweenPlayerAndKeeper(player.Get());
    }
}

void RogueEventInteraction::CheckDistanceBetweenPlayerAndKeeper(PlayerCreature* player) {
    if (!player->IsState(CharacterState::Fighting) || player->IsGhost() || player->IsPartner()) return;
    const ShopKeeperCreature& keeper = *eventBase_.shopKeeper;
    const Circle body{XZToVector2(player->transform->Position()), player->humanBody->Radius()};
    if (!PhysicsUtils::OverlayCircleWithCircle(body, keeper.TriggerCircle())) return;

    const int32_t index = player->PlayerIndex();
    GameSystemManager::Get<SkillSubSystem>()->AbortAllMoves(player, 0, true, false, false);
    states_[static_cast<size_t>(index)] = PlayerState::Navigating;
    // Leaves a gap of 1 between the two bodies: radii of 0.5 and 0.5 give a distance of 2. The
    // spot lies on the negative z side of the keeper, which is why OnArrivedShoppingPos can use
    // the identity rotation.
    const FP distance = player->humanBody->Radius() + keeper.humanBody->Radius() + 1;
    player->Navigate(SparkTarget(keeper.transform->Position() - FPVector3(0, 0, distance)), 0.1,
                     &RogueEventInteraction::OnArrivedShoppingPos);
    if (triggeredPlayers_.Get(index) == Bit::One) return;
    triggeredPlayers_.Set(index, Bit::One);
    // Set before TriggerShop, so that the event's hooks already see this player as interacting.
    states_[static_cast<size_t>(index)] = PlayerState::Interacting;
    eventBase_.TriggerShop(player);
    GameEnvironment::InteractingWithKeeper() = true;
    // Raised last, when OnTriggerShop has filled the player's offer and the client can query it.
    eventBase_.RiseRogueEvent(index, RogueEventStage::ApproachedKeeper, nullptr);
}

void RogueEventInteraction::OnArrivedShoppingPos(BattleCreature* creature, ExecuteState state) {
    // A failed walk ends like a successful one, so that the player doesn't keep navigating. Other
    // states are ignored.
    if (state != ExecuteState::Failed && state != ExecuteState::Success) return;
    static_cast<PlayerCreature*>(creature)->StopNavigate();
    creature->StopMove();
    creature->transform->SetRotation(FPQuaternion::Identity); // face the keeper
}

void RogueEventInteraction::OnShopKeeperLeaving() {
    // Another player may be trading with the room's other keeper.
    GameEnvironment::InteractingWithKeeper() = GameSystemManager::Get<RogueEventSubSystem>()->IsAnyoneTrading();
    const Ref<ShopKeeperCreature> keeper = eventBase_.shopKeeper;
    if (!keeper) return;
    // The keeper stops blocking at once but is killed only after the camera's fade time. By then
    // DestroyShopKeeper may have cleared the member, hence the second check in the callback. The
    // event owns this object, so `this` stays valid for as long as the event lives.
    keeper->humanBody->EnableCollision(false);
    GameSystemManager::Invoke(GameCoreFacade::Racing.GetCameraFadeTime(), Bind(&eventBase_, [this] {
                                  if (eventBase_.shopKeeper) eventBase_.shopKeeper->Kill();
                              }));
}

} // namespace battle
