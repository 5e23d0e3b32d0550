// Behaviour trees and navigation of creatures.
#include "base/Logger.h"
#include "battle/ai/CreatureBehaviorTree.h"
#include "battle/ai/CreatureNavigator.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Actor.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {
// The first setting stops all creatures, the second only monsters. With the first on and the
// second off, followers still act.
bool IsAIAllowed(const BattleCreature& creature) {
    const BattleSettings& settings = BattleSettings::Instance();
    return settings.IsCreatureBehaviorsEnabled &&
           (settings.IsMonsterBehaviorsEnabled || !dynamic_cast<const MonsterCreature*>(&creature));
}
} // namespace

// An empty name or ForbidAI leaves an existing tree in place. Otherwise the old component is
// destroyed before the new one is added, so that the actor never runs two trees. Only the settings
// decide here whether the tree is enabled; EnableBehaviorTree also checks the state.
void BattleCreature::AssembleAI(std::string_view behavior) {
    if (HasAttribute(CreatureFlag::ForbidAI) || behavior.empty()) return;
    if (behaviorTree) actor->DestroyComponent(behaviorTree);
    behaviorTree = actor->AddComponent<CreatureBehaviorTree>();
    behaviorTree->LoadBehavior(std::string(behavior), false);
    behaviorTree->SetEnabled(IsAIAllowed(*this));
}

// A request to enable counts as one to disable unless the creature is fighting, its AI isn't
// forbidden and the settings allow it. The navigator is switched even if there is no tree.
void BattleCreature::EnableBehaviorTree(bool enabled) {
    const bool on =
        enabled && state == CharacterState::Fighting && !HasAttribute(CreatureFlag::ForbidAI) && IsAIAllowed(*this);
    if (navigator) navigator->SetEnabled(on);
    if (!behaviorTree) return;
    if (on != behaviorTree->Enabled() && Settings::Instance().IsBehaviourTreeProcessLogEnabled)
        GAME_LOG("[BehaviorTreeExecute] EnableBehaviorTree:{0}, Creature:{1} ID:{2} ", on, actor->name, ID);
    GameCoreProcessRecorder::RecordAction(LogRecordType::EnableBehaviorTree, AsPlayer() ? 0 : -1,
                                          {externalCfg ? externalCfg->ID : 0, on ? 1 : 0, 0});
    // Call the hooks even if nothing changes, because the agent may have been deactivated separately.
    behaviorTree->SetEnabled(on);
    if (on) {
        behaviorTree->OnEnable();
        return;
    }
    behaviorTree->OnDisable();
    if (navigator) navigator->Stop();
}

// Turning the tree off first runs its disable hook and stops the navigator. The second call can be
// refused, but the tree is reset anyway.
void BattleCreature::ResetBehaviorTree() {
    EnableBehaviorTree(false);
    EnableBehaviorTree(true);
    if (behaviorTree) behaviorTree->Reset();
}

// A player's tree restarts only in the casual control mode; in the others the call does nothing.
void BattleCreature::RestartAI() {
    if (!AsPlayer())
        EnableBehaviorTree(true);
    else if (Settings::Instance().ControlMode() == ControllMode::Casual)
        ResetBehaviorTree();
}

void BattleCreature::DestroyNavigator() {
    if (navigator) actor->DestroyComponent(navigator);
    navigator = nullptr;
}
// The pointers are cleared so that later calls, such as events for a dead creature, find no tree
// and do nothing.
void BattleCreature::DestroyBehaviorTree() {
    DestroyNavigator();
    if (behaviorTree) actor->DestroyComponent(behaviorTree);
    behaviorTree = nullptr;
}

void BattleCreature::SendBehaviorTreeEvent(CreatureEvent event) {
    if (behaviorTree) behaviorTree->SendEvent(event);
}

// Outside a real game an existing navigator is kept. In a game it is always removed first, so a
// static body ends up without one.
void BattleCreature::ReAssembleNavigator() {
    if (GameEnvironment::Mode() != GameMode::Game) return;
    DestroyNavigator();
    if (externalCfg && externalCfg->IsStaticBody) return;
    if (AsPlayer())
        navigator = actor->AddComponent<CreatureNavigator>().Get();
    else
        navigator = actor->AddComponent<Navigator>();
}

} // namespace battle
