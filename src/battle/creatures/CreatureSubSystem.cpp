/*
 * Keeps the creatures of a battle in one map per side and moves them between containers as they
 * live and die. They wait in a spawning list until UpdateSpawning, run by OnTick, puts them into a
 * map; DestroyCreature takes them out and either releases them or keeps them in deadChars_ as
 * corpses. Events registered in Initialize trigger the clean-up of rooms and corpses and the
 * reactions to a player's death or a story. Messages sent from here tell other systems who is
 * dying or gone and how many monsters are left.
 */
#include "battle/creatures/CreatureSubSystem.h"

#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/CustomFloorProp.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/enums/SkillSlot.h"
#include "engine/core/Actor.h"
#include "engine/shell/Settings.h"

#include <algorithm>

namespace battle {

CreatureSubSystem::CreatureSubSystem() = default;
CreatureSubSystem::~CreatureSubSystem() = default;

// The player manager must exist before the events are registered, because OnStoryBegin uses it
// unchecked.
void CreatureSubSystem::Initialize() {
    playerManager = Make<PlayerManager>();
    playerManager->OnInit();
    Register<&CreatureSubSystem::OnPlayerDieEvent>(GameEventDef::PlayerDieEvent);
    Register<&CreatureSubSystem::ClearAllCorpses>(GameEventDef::ClearAllCorpses);
    Register<&CreatureSubSystem::OnStoryBegin>(GameEventDef::OnStoryBegin);
    Register<&CreatureSubSystem::OnUnloadRoom>(GameEventDef::UnloadRoom);
}

// Corpses are no longer in the three maps, so they are released separately at the end.
void CreatureSubSystem::Uninitialize() {
    for (CreatureMap* side : {&ownSideChars0_, &monsters_, &ownSideChars1_}) {
        for (BattleCreature* creature : *side) creature->Release();
        side->Clear();
    }
    playerManager->OnUninit();
    ClearAllCorpses();
}

bool CreatureSubSystem::IsPVP() {
    return GameEnvironment::Mode() == GameMode::Game && RGDataManager::Instance().IsPVP();
}

// Side 1 is used only in PvP and for creatures of player 1. Without a parent creature the result
// is side 0.
CreatureMap& CreatureSubSystem::GetOwnSideDic(const BattleCreature* parentCreature) {
    const bool isOfPlayer1 = IsPVP() && parentCreature && parentCreature->PlayerIndex() == 1;
    return isOfPlayer1 ? ownSideChars1_ : ownSideChars0_;
}

Maybe<PlayerCreature> CreatureSubSystem::MyOwnPlayer() const {
    return playerManager ? playerManager->MyOwnPlayer() : nullptr;
}
// Null for an index out of range, but also for an empty place within it.
Maybe<PlayerCreature> CreatureSubSystem::GetPlayerCreature(int32_t playerIndex) const {
    if (!playerManager) return nullptr;
    const std::vector<Ref<PlayerCreature>>& players = playerManager->players;
    const bool isThere = playerIndex >= 0 && playerIndex < static_cast<int32_t>(players.size());
    return isThere ? players[static_cast<size_t>(playerIndex)].Get() : nullptr;
}
void CreatureSubSystem::ResetPlayerCount(int32_t playerCount) {
    if (playerManager) playerManager->ResetPlayerCount(playerCount);
}
// Creatures that are still spawning and corpses are left out, unless they are also in one of the
// maps.
void CreatureSubSystem::GetAllCreatures(std::vector<BattleCreature*>& list) const {
    for (const CreatureMap* side : {&ownSideChars0_, &ownSideChars1_, &monsters_})
        for (BattleCreature* creature : *side) list.push_back(creature);
}

void CreatureSubSystem::OnTick(FP deltaTime) {
    UpdateSpawning(spawningFriends_, deltaTime);
    UpdateSpawning(spawningMonsters_, deltaTime);
}

void CreatureSubSystem::UpdateSpawning(Creatures& spawning, FP deltaTime) {
    // Runs backwards, so that erasing the current creature doesn't shift those still to be
    // visited.
    for (size_t i = spawning.size(); i-- > 0;) {
        if (i >= spawning.size()) continue; // a new creature may have removed others
        // Holds a reference, because the list's own one goes away when the creature is erased
        // below.
        const Ref<BattleCreature> creature = spawning[i];
        if (creature->UpdateAppearing(deltaTime)) {
            if (&spawning == &spawningMonsters_)
                monsters_.TryAdd(creature);
            else
                JoinOwnSide(creature);
        }
        // Joining a side doesn't end the wait: the creature stays listed until it leaves the
        // Appearing state. It is erased by value, as its index may have changed during the update.
        if (!creature->IsState(CharacterState::Appearing)) std::erase(spawning, creature);
    }
}

// A summoned creature follows its summoner, so in PvP a token of player 1 joins side 1. One
// without a summoner joins side 0.
void CreatureSubSystem::JoinOwnSide(BattleCreature* creature) {
    const auto* npc = dynamic_cast<const NPCCreature*>(creature);
    GetOwnSideDic(npc ? npc->summoner.Get() : creature).TryAdd(creature);
}

void CreatureSubSystem::DestroyCreature(BattleCreature* creature, bool destroyGoImmidiately) {
    // The containers below may hold the last references, and the creature is needed until the end.
    const Ref<BattleCreature> keep = creature;
    const bool isSilent = creature->HasAttribute(CreatureFlag::Emitter);
    if (monsters_.Remove(creature->ID)) {
        // The count is read after the removal, so it is the number of monsters left. A creature in
        // none of the maps is dropped without a message.
        if (!isSilent) GameSystemManager::SendMessage(GameEventDef::EnemyDestroyed, creature, monsters_.Count());
    } else if (ownSideChars0_.Remove(creature->ID) || ownSideChars1_.Remove(creature->ID)) {
        if (!isSilent) GameSystemManager::SendMessage(GameEventDef::OwnSideCreatureDestroyed, creature);
    }
    // Erasing it from deadChars_ too keeps a second call from listing the same corpse twice.
    for (Creatures* list : {&actors_, &spawningMonsters_, &spawningFriends_, &deadChars_}) std::erase(*list, keep);
    if (const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>())
        skills->AbortAllMoves(creature, 0, true, false, false);
    if (destroyGoImmidiately) {
        creature->Release();
        return;
    }
    // The body stays, but it must no longer act or react to triggers.
    creature->EnableBehaviorTree(false);
    creature->EnableTriggers(false);
    deadChars_.push_back(keep);
}

void CreatureSubSystem::ClearAllCorpses() {
    // The list is emptied before the first release, so calls that come back here meanwhile don't
    // walk the same bodies.
    for (const Ref<BattleCreature>& body : std::exchange(deadChars_, {})) body->Release();
}

// Only the monsters' side is cleared; the players' sides stay for the next room. Actors that
// aren't destroyed stay listed.
void CreatureSubSystem::OnUnloadRoom() {
    for (BattleCreature* monster : monsters_) monster->Release();
    for (const Ref<BattleCreature>& monster : std::exchange(spawningMonsters_, {})) monster->Release();
    monsters_.Clear();
    boss_.clear();
    std::erase_if(actors_, [](const Ref<BattleCreature>& one) { return one->destroyed; });
}

// Both player sides stop moving and thinking, and ghosts also play their death animation. Monsters
// lose just their navigators; their behaviour trees aren't touched here.
void CreatureSubSystem::OnPlayerDieEvent(PlayerCreature*) {
    for (const CreatureMap* side : {&ownSideChars0_, &ownSideChars1_}) {
        for (BattleCreature* creature : *side) {
            creature->DestroyNavigator();
            creature->EnableBehaviorTree(false);
            creature->StopMove();
            const Maybe<PlayerCreature> player = creature->AsPlayer();
            if (player && player->IsGhost()) player->PlayDieAnim({}, {});
        }
    }
    for (BattleCreature* monster : monsters_) monster->DestroyNavigator();
}

void CreatureSubSystem::OnStoryBegin() {
    for (const Ref<PlayerCreature>& player : playerManager->players) {
        // Places in the list can be empty, and fighting players keep their current animation.
        if (!player || player->IsState(CharacterState::Fighting)) continue;
        player->doll->AnimSetDefaultState();
        player->ShowWeapons(SkillSlot::Attack);
    }
}

void CreatureSubSystem::NoticeCreatureDying(BattleCreature* creature) {
    if (creature->HasAttribute(CreatureFlag::Emitter)) return;
    // Counted once, so that the racing system and the message get the same number.
    const int32_t count = GetOppsitesCount(0, FlagsRelation::Or, true);
    if (const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>())
        racing->OnEnemyDying(creature, count);
    GameSystemManager::SendMessage(GameEventDef::EnemyDying, creature, count);
}

void CreatureSubSystem::KillAllMonsters(int32_t attachAttributes) {
    // A kill may change monsters_, so the loop runs over a copy whose references keep each monster
    // alive.
    std::vector<Ref<BattleCreature>> monsters;
    for (BattleCreature* monster : monsters_) monsters.emplace_back(monster);
    for (const Ref<BattleCreature>& monster : monsters) {
        // Tested within the loop, because an earlier kill may have taken this monster along.
        if (monster->IsDead()) continue;
        // Set before the kill, so that whatever the death triggers already sees these attributes.
        if (attachAttributes != -1) monster->AddAttributes(attachAttributes);
        monster->Kill();
    }
}

void CreatureSubSystem::KillTarget(SkillTargetType type) {
    // Copy the list, because deaths may create new creatures.
    Creatures targets;
    // Generic, because the maps yield plain pointers and the spawning lists yield references.
    const auto add = [&](const auto& creatures) {
        for (BattleCreature* creature : creatures) targets.emplace_back(creature);
    };
    if (type == SkillTargetType::Opposite || type == SkillTargetType::Everyone) {
        add(spawningMonsters_);
        add(monsters_);
    }
    if (type == SkillTargetType::Ownside || type == SkillTargetType::Everyone) {
        add(ownSideChars0_);
        add(ownSideChars1_);
        add(spawningFriends_);
    }
    // Creatures that these deaths create aren't in the copy, so they survive.
    for (const Ref<BattleCreature>& target : targets) target->Kill();
}

void CreatureSubSystem::EnableAllBehaviors(bool enabled) {
    BattleSettings::Instance().IsCreatureBehaviorsEnabled = enabled;
    for (const CreatureMap* side : {&ownSideChars0_, &ownSideChars1_, &monsters_}) {
        for (BattleCreature* creature : *side) {
            creature->EnableBehaviorTree(enabled);
            // Without its tree nothing here would end a movement already begun, so it is stopped
            // explicitly.
            if (!enabled) creature->StopMove();
        }
    }
}

// Unlike EnableAllBehaviors, this doesn't stop a monster that is already moving.
void CreatureSubSystem::EnableMonsterBehaviors(bool enabled) {
    BattleSettings::Instance().IsMonsterBehaviorsEnabled = enabled;
    for (BattleCreature* monster : monsters_) monster->EnableBehaviorTree(enabled);
}

// Spawning creatures are included, so they don't enter the battle with old bindings.
void CreatureSubSystem::RebindAllAnimEvents() {
    const auto rebind = [](const auto& creatures) {
        for (BattleCreature* creature : creatures) creature->RebindAnimEvent(true);
    };
    rebind(ownSideChars0_);
    rebind(ownSideChars1_);
    rebind(monsters_);
    rebind(spawningMonsters_);
    rebind(spawningFriends_);
}

void CreatureSubSystem::EnableFlag(CreatureSubSystemFlag flag, bool enabled) {
    // The enum value is a bit position, as in IsFlagEnabled: EmptyDoll is 0, so its bit is 1, and
    // enabling it turns flags_ from 0 to 1.
    const uint32_t bit = 1u << static_cast<int32_t>(flag);
    flags_ = enabled ? flags_ | bit : flags_ & ~bit;
}

} // namespace battle
