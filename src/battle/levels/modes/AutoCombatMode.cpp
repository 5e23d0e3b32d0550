/*
 * Keeps an automatic run moving without player input. OnTick first lets LeaveKeepers end a keeper
 * event that has lasted too long, then has Watch look for heroes that stand still, and in a
 * cleared room it sends the heroes to the gate. These waits are timed separately, and none of them
 * advances while there are no heroes.
 */
#include "battle/levels/modes/AutoCombatMode.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameInput.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "engine/core/Transform.h"

namespace battle {

void AutoCombatMode::OnTick(FP deltaTime) {
    const std::vector<Ref<PlayerCreature>> heroes = ModeUtility::Creatures().playerManager->Heroes();
    if (heroes.empty()) return;
    // Comes before the return below, which would otherwise keep an interaction with a keeper from
    // ever timing out.
    if (GameEnvironment::IsInEventState()) LeaveKeepers(deltaTime);
    const GameStatus status = GameEnvironment::Status();
    if (GameEnvironment::InteractingWithKeeper() || status < GameStatus::Battle) return;
    for (const Ref<PlayerCreature>& hero : heroes) Watch(*hero, deltaTime);
    if (status != GameStatus::Cleared) return;
    // Grows only in a cleared room and starts over after each move to the gate, so heroes who
    // still don't leave are sent there again.
    clearTimer_ += deltaTime;
    if (clearTimer_ <= Global::Define()->AutoBattleResetDuration) return;
    clearTimer_ = 0;
    for (const Ref<PlayerCreature>& hero : heroes) {
        hero->ResetBehaviorTree();
        ModeUtility::Level().room->SetAtGatePos(hero->transform, false);
    }
}

// The heroes don't walk to keepers in this mode, and the player may be absent, so the run would get stuck.
void AutoCombatMode::LeaveKeepers(FP deltaTime) {
    const Maybe<const GlobalDefine> global = Global::Define();
    eventTimer_ += deltaTime;
    if (eventTimer_ <= (GameEnvironment::InteractingWithKeeper() ? global->AutoBattleResetDuration
                                                                 : global->AutoBattleKeepStandDuration))
        return;
    eventTimer_ = 0;
    for (const Ref<PlayerCreature>& player : ModeUtility::Creatures().playerManager->players) {
        // The state is checked again for each player, so no more messages go out once the event
        // state has ended.
        if (!player || !GameEnvironment::IsInEventState()) continue;
        const InputArguments leave{.playerIndex = player->PlayerIndex(),
                                   .integer0 = static_cast<int32_t>(PurchaseAction::Finish),
                                   .integer2 = -1};
        GameSystemManager::SendMessage(GameEventDef::Purchase, leave);
    }
}

void AutoCombatMode::Watch(PlayerCreature& hero, FP deltaTime) {
    const auto index = static_cast<size_t>(hero.PlayerIndex());
    if (index >= stands_.size()) stands_.resize(index + 1);
    Stand& stand = stands_[index];
    const FPVector3 position = hero.transform->Position();
    // Any change of position restarts the wait. With a limit of 2 and ticks of 0.5, a hero is
    // moved on the fifth tick without a change, since reaching exactly 2 is not enough.
    if (position != stand.position) {
        stand = {position, 0};
    } else if ((stand.duration += deltaTime) > Global::Define()->AutoBattleKeepStandDuration) {
        stand.duration = 0;
        ModeUtility::Level().room->SetAtEntrancePos(hero.transform);
    }
}

} // namespace battle
