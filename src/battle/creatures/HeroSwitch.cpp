// Replaces a player's hero by another one, revives a hero, or continues as a ghost.
#include "base/Logger.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/Retinue.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/levels/RoomSpawning.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/Shows.h"
#include "battle/util/GameUtils.h"
#include "config/Global.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/EffectDefine.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/navigation/NavigationGraph.h"

#include <algorithm>

namespace battle {

namespace {

// Returns a free position near the previous hero.
FPVector3 LandingPoint(const PlayerCreature& leaving) {
    // Picks a random point around the leaving hero by RelayDistance and looks for a walkable place
    // near it. If none is found, the new hero lands where the old one stands.
    const RandomSource source{leaving.PlayerIndex(), RandomSourceType::SwitchHero};
    const FPVector2 from = XZToVector2(leaving.transform->Position());
    const FPVector2 wanted = from + RandomExtensions::Circle(Global::Define()->RelayDistance, source);
    FPVector2 free;
    const bool isFree = GameUtils::FindMoveablePoint(NavigationGraph::Instance().Map(), wanted, true,
                                                     GameUtils::GetNavLayerMask(CrossType::Ground), free);
    return ToVector3XZ(isFree ? free : from);
}

void PlayEffectAt(std::string_view effect, const FPVector3& position, const FPQuaternion& rotation) {
    Shows::GameShows()->ComplexShows()->PlayEffect(effect, 0, position, rotation, FPVector3::One);
}

// Moves the followers to the new hero.
void TakeOverFollowers(PlayerCreature& coming, PlayerCreature& leaving) {
    coming.attendant->TransferAttendants(*leaving.attendant);
    // Either hero may lack a retinue, and then only the attendants are transferred.
    if (coming.retinue && leaving.retinue) coming.retinue->TransferRetinue(*leaving.retinue);
}

void GiveBuff(BattleCreature* creature, int32_t buffID, FP duration) {
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, creature, creature, nullptr, buffID, duration);
}

} // namespace

bool CreatureSubSystem::SwitchHero(int32_t playerIndex, int32_t heroID) {
    // Held by a strong reference, because the paths below destroy this creature and Revive still
    // takes the followers from it afterwards.
    const Ref<PlayerCreature> leaving = GetPlayerCreature(playerIndex).Get();
    const Ref<RGPlayer> client = RGDataManager::Instance().RGData->Players.at(static_cast<size_t>(playerIndex));
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    const int32_t oldHeroID = client->HeroID;
    // This is the status of the hero to come, read before ReviveHero and SwitchHero can change it.
    // It also decides between Revive and Relay.
    const HeroStatus oldStatus = client->GetHeroStatus(heroID);
    // The current hero is rejected below, so don't revive it.
    const bool revives = leaving && oldStatus == HeroStatus::Dead && heroID != client->HeroID;
    const bool wasGhost = leaving && leaving->IsGhost();
    const bool wasDead = leaving && leaving->IsDead();
    if (leaving) {
        // The leaving hero's status and the break point are saved while the client still points to
        // that hero. SwitchPlayerSuccess later reads the trigger states from the break point.
        leaving->UpdateHeroStatus();
        // Must precede client->SwitchHero, so that the chosen hero is no longer dead when the
        // client is asked to switch to it.
        if (revives) client->ReviveHero(heroID);
        leaving->humanBody->EnableCollision(false);
        level->SaveAndSetBreakPoint(leaving.Get());
    }
    if (!client->SwitchHero(heroID, false)) {
        // Nothing has been created or destroyed yet, so the collision is what has to be turned
        // back on for the hero to continue.
        if (leaving) leaving->humanBody->EnableCollision(true);
        GAME_ERROR("SwitchHero to {0} failed.", heroID);
        return false;
    }

    // Without a creature on the field there is nothing to take over from, so the room spawns the
    // players. Otherwise a dead choice is revived at the entrance and a living one relays on the
    // spot. A ghost that leaves is treated like a dead hero in a relay.
    if (!leaving) {
        client->DropHerosExceptCurrent();
        level->room->roomSpawning->SpawnPlayers(true, oldStatus);
    } else if (!(revives ? Revive(client, leaving, wasGhost, oldStatus)
                         : Relay(client, leaving, wasGhost, wasDead || wasGhost, oldStatus))) {
        // The switch failed, so continue with the previous hero.
        client->SwitchHero(oldHeroID, true);
        leaving->humanBody->EnableCollision(true);
        GAME_ERROR("SwitchHero to {0} failed.", heroID);
        return false;
    }
    client->PrintHeros();
    return true;
}

void CreatureSubSystem::SwitchPlayerSuccess(PlayerCreature* player) {
    // The flag covers both the switch message and the restoring of the trigger states. Triggers
    // added in between would otherwise fire by themselves before their saved states are back.
    player->AddAttribute(CreatureFlag::ForbidAutoTrigger);
    GameSystemManager::SendMessage(GameEventDef::PlayerRoleSwitch, player);
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    if (const Ref<BreakPoint> saved = level->GetBreakPointData()) player->RecoverTriggerStates(saved->TriggerStates);
    player->RemoveAttribute(CreatureFlag::ForbidAutoTrigger);
}

bool CreatureSubSystem::Relay(const Ref<RGPlayer>& client, const Ref<PlayerCreature>& leaving, bool wasGhost,
                              bool afterDeath, HeroStatus oldStatus) {
    const Maybe<const GlobalDefine> global = Global::Define();
    const Ref<PlayerCreature> coming =
        CreateMyOwnCharacter(client, LandingPoint(*leaving), FPQuaternion::Euler(0, 90, 0),
                             {.oldStatus = oldStatus, .relay = true})
            .Get();
    // The new hero is created before the old one is touched, so on failure the caller can simply
    // return to the old one.
    if (!coming) return false;
    {
        // The same input serves both occasions and names the new hero as the target creature, so
        // the leaving hero's triggers can act on it before and after the handover.
        const TriggerInput input;
        input->SetValue(TriggerInputParam::TargetCreature, coming.Get());
        leaving->Trigger(TriggerOccasion::BeforeWentBehind, input);
        SwitchPlayerSuccess(coming);
        coming->RestoreBattleData();
        // The hero stays disabled and without its behaviour tree until the delayed call further
        // down enables both.
        coming->SetEnabled(false); // disabled during the relay animation
        coming->EnableBehaviorTree(false);
        coming->doll->PlayRelayAnim();
        leaving->Trigger(TriggerOccasion::AfterWentBehind, input);
    }
    TakeOverFollowers(*coming, *leaving); // including any that it has just summoned
    if (afterDeath) {
        client->RelayCount++;
        leaving->doll->EnableStateBar(false);
        // A hero that relays after death raises its die event here, before it is destroyed and
        // after its followers have moved on.
        leaving->TriggerDieEvent();
        DestroyCreature(leaving, wasGhost);
    } else {
        // Read before the creature is destroyed, because the effect is played at this place
        // afterwards.
        const FPVector3 position = leaving->transform->Position();
        DestroyCreature(leaving, true);
        PlayEffectAt(Global::Effect()->RelayLeave, position, FPQuaternion::Identity);
    }

    // Waits one unit longer than the configured animation, so a duration of 2 gives 3. The hero
    // may be destroyed or die in the meantime: a destroyed one is left alone, and a dead one is
    // enabled but gets no behaviour tree.
    GameSystemManager::Invoke(FP(global->RelayAnimDuration) + 1, Bind(coming.Get(), [this, player = coming.Get()] {
                                  if (player->destroyed) return;
                                  player->SetEnabled(true);
                                  if (player->IsDead()) return;
                                  player->anger->AddAnger(0, false);
                                  player->EnableBehaviorTree(true);
                                  EnableAllBehaviors(true);
                              }));
    // The buff needs both an ID and a positive duration; a 0 in either switches it off.
    if (global->RelayBuffID != 0 && global->RelayBuffTime > 0)
        GiveBuff(coming, global->RelayBuffID, global->RelayBuffTime);
    // The buff of the life config is given in addition to the relay buff, but just to a hero that
    // replaces a dead one or a ghost.
    if (!afterDeath) return true;
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    const Maybe<const GameplayLifeDefine> life = racing ? racing->GetLifeDefine() : nullptr;
    if (life && life->BuffID != 0) GiveBuff(coming, life->BuffID, life->BuffTime);
    return true;
}

bool CreatureSubSystem::Revive(const Ref<RGPlayer>& client, const Ref<PlayerCreature>& leaving, bool wasGhost,
                               HeroStatus oldStatus) {
    // Created at the origin at first. SetAtEntrancePos moves the hero after the switch has been
    // announced.
    const Maybe<PlayerCreature> revived =
        CreateMyOwnCharacter(client, {}, FPQuaternion::Identity, {.oldStatus = oldStatus});
    if (!revived) return false;
    // A dead hero that isn't a ghost is not destroyed here. Its corpse is left to ClearBodiesOf,
    // which removes it if it has the revived hero's role.
    if (wasGhost || !leaving->IsDead()) DestroyCreature(leaving, true);
    ClearBodiesOf(client->CurrentHero->HeroID);
    SwitchPlayerSuccess(revived);
    GameSystemManager::Get<LevelSubSystem>()->room->SetAtEntrancePos(revived->transform);
    // Follows the recovery of the trigger states in SwitchPlayerSuccess, the same order as in
    // Relay.
    revived->RestoreBattleData();
    TakeOverFollowers(*revived, *leaving);
    EnableAllBehaviors(true);
    return true;
}

// Removes corpses with this hero's role. Also hides the life bars and removes the buffs of all dead heroes.
void CreatureSubSystem::ClearBodiesOf(int32_t heroID) {
    const Maybe<const HeroDefine> hero = ConfigData().GetHeroByID(heroID);
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    // Walks a copy, because matching corpses are erased from deadChars_ inside the loop.
    const Creatures bodies = deadChars_;
    for (size_t i = bodies.size(); i-- > 0;) {
        if (const Maybe<PlayerCreature> player = bodies[i]->AsPlayer()) {
            player->doll->EnableStateBar(false);
            buffs->RemoveEntities(player->ID);
        }
        // If the hero has no config, no corpse is removed, though the life bars and buffs of dead
        // players are still cleared above.
        if (!hero || !IsRoleIDMatched(bodies[i], hero->RoleID)) continue;
        bodies[i]->Release();
        std::erase(deadChars_, bodies[i]);
    }
}

void CreatureSubSystem::SwitchToGhost(int32_t playerIndex) {
    const Ref<PlayerCreature> player = GetPlayerCreature(playerIndex).Get();
    if (!player) return;
    const Ref<RGPlayer> client = player->client;
    // Position and rotation are taken before the creature is destroyed. The effect and the ghost
    // both appear there.
    const FPVector3 position = player->transform->Position();
    const FPQuaternion rotation = player->transform->Rotation();
    DestroyCreature(player, true);
    PlayEffectAt(Global::Effect()->GhostAppear, position, rotation);
    // The client changes first, since the ghost's creature is then created from it.
    client->SwitchToGhost();
    const Maybe<PlayerCreature> ghost =
        CreateMyOwnCharacter(client, position, rotation, {.oldStatus = HeroStatus::Battle});
    if (ghost) TakeOverFollowers(*ghost, *player);
}

void CreatureSubSystem::DestroyDeadPlayers() {
    for (CreatureMap* side : {&ownSideChars0_, &ownSideChars1_}) {
        for (BattleCreature* creature : *side) {
            if (!creature->IsDead()) continue;
            creature->Release();
            std::erase(actors_, creature);
            side->Remove(creature->ID);
            // Removing the entry changes the map that the loop is walking, so the walk must end
            // here. A call therefore removes at most one dead creature from each side.
            break;
        }
    }
}

} // namespace battle
