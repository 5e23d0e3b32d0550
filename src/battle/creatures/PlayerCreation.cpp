// Creates the players' heroes and positions them in each room.
#include "base/Logger.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/ICharacterShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "battle/util/GameUtils.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/Gameplay.h"
#include "config/enums/Token.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Navigator.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

// Positions of followers relative to their summoner. Additional followers get the last one.
constexpr FPVector3 FriendsStandPos[] = {{1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, 0, -1}};

// Sets layer, tag and transform before the caller adds a component, so a creature component starts
// on an actor that already stands in its place.
Ref<Actor> MakeCreatureActor(const FPVector3& position, const FPQuaternion& rotation) {
    const Ref<Actor> actor = Make<Actor>();
    actor->SetLayer(LayerDef::BattleActor);
    actor->tag = "BattleActor";
    actor->transform->SetPosition(position);
    actor->transform->SetRotation(rotation);
    return actor;
}

// Reads the affected properties, so the caller runs it after the affixes are attached and the
// property change is triggered. An amount of 0 adds no token.
void GiveInitialTokens(PlayerCreature& player) {
    const GeneralProperty& affected = player.AffectedProperty();
    const int32_t silver = affected.Get(Attribute::InitialSilver).ToInt();
    const int32_t dice = affected.Get(Attribute::InitialDice).ToInt();
    Inventory& inventory = player.client->Inventory;
    GAME_LOG("init silverNum: {0}", silver);
    if (silver != 0) inventory.AddToken(Token::Silver, silver, true);
    GAME_LOG("init diceNum: {0}", dice);
    const LevelDefine* level = RGDataManager::Instance().RGData->GetLevelConfig();
    // A missing level config counts as a level with dice. With 2 initial dice and a level marked
    // NoDice, the dice are dropped but the silver above is still paid.
    const bool hasDice = !level || !level->GameplayType.Contains(Gameplay::NoDice);
    if (dice != 0 && hasDice) inventory.AddToken(Token::Dice, dice, true);
}

// Records each state with its index first, then hands over the whole list in a single call.
void RecoverBuffs(PlayerCreature& player, const std::vector<BattleBuffState>& states) {
    for (size_t i = 0; i < states.size(); i++)
        GameCoreProcessRecorder::RecordAction(LogRecordType::RecoverBuffState, 0,
                                              {static_cast<int32_t>(i), states[i].BuffID, states[i].LastSeconds});
    GameSystemManager::Get<BuffSubSystem>()->RecoverBuffStates(&player, states);
}

// In expert mode the tree stays off after a room change; in the other modes it starts again from
// its reset state.
void RestartTree(BattleCreature& creature) {
    if (Settings::Instance().ControlMode() == ControllMode::Expert)
        creature.EnableBehaviorTree(false);
    else
        creature.ResetBehaviorTree();
}

// Returns whom a follower follows: its summoner or, if that one is gone, the summoner's own leader.
Maybe<BattleCreature> LeaderOf(const NPCCreature& follower) {
    // Climbs the chain of summoners. If a retinue's summoner was a friend that is now destroyed,
    // the search goes on with that friend's own summoner. A destroyed summoner that is no NPC is
    // looked up by player index, which yields the hero now registered there. A follower without a
    // summoner gives null.
    BattleCreature* const summoner = follower.summoner;
    if (!summoner || !summoner->destroyed) return summoner;
    if (const auto* npc = dynamic_cast<const NPCCreature*>(summoner)) return LeaderOf(*npc);
    return GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(summoner->PlayerIndex()).Get();
}

// Returns the place of this follower or, if that is an obstacle or outside of the map, the nearest ground.
FPVector3 PlaceBeside(const BattleCreature& leader, size_t follower) {
    // The offsets follow the world axes, not the leader's facing. With the leader at (10, 0, 5),
    // follower 1 gets (9, 0, 5); follower 6 is clamped to index 3 and gets (10, 0, 4).
    const FPVector3 place =
        leader.transform->Position() + FriendsStandPos[std::min(follower, std::size(FriendsStandPos) - 1)];
    FPVector2 ground;
    const bool isFound = NavigationGraph::Instance().FindNearestPoint(
        XZToVector2(place), 0, GameUtils::GetNavLayerMask(CrossType::Ground), ground);
    return isFound ? ToVector3XZ(ground) : place;
}

// Moves a creature to a new room.
void Put(BattleCreature& creature, const FPVector3& position, const FPQuaternion& rotation) {
    // Not every creature has a navigator, hence the check. It is switched off before the position
    // changes and is not switched on again here.
    if (creature.navigator) creature.navigator->SetEnabled(false);
    creature.humanBody->ReAssembleRigidbody();
    creature.transform->SetPosition(position);
    creature.transform->SetRotation(rotation);
}

} // namespace

// Builds a hero in a fixed order: configs, actor, doll, Init, affixes, saved state, entry into
// play, saved buffs, and last the RoleAppear trigger. Returns null if the hero, role or character
// config is missing, before anything is created, or if there is no doll.
Maybe<PlayerCreature> CreatureSubSystem::CreateMyOwnCharacter(const Ref<RGPlayer>& client, const FPVector3& position,
                                                              const FPQuaternion& rotation, const HeroEntry& entry) {
    const Maybe<const HeroDefine> hero = ConfigData().GetHeroByID(client->HeroID);
    if (!hero) return nullptr;
    const Maybe<const HeroSkinDefine> skin = ConfigData().GetHeroSkinByID(client->CurrentHero->EquipedSkinID);
    const Maybe<const RoleDefine> role = ConfigData().GetRoleByID(hero->RoleID);
    if (!role) return nullptr;
    // The skin is optional, so its absence is no failure: the role's own model is shown instead.
    const Maybe<const CharacterConfig> character =
        ConfigManager::Instance().GetCharacterConfig(skin ? skin->ShowModel : role->Show);
    if (!character) return nullptr;

    // Both lists are filled while the properties are generated, but they can be applied only once
    // the creature exists: the additions just before Init, the affixes after it.
    std::vector<PropertyEffect> additions;
    std::vector<int32_t> affixes;
    const Ref<GeneralProperty> property = CalculationUtility::GenInitProperty(*client, additions, affixes);
    const Ref<Actor> actor = MakeCreatureActor(position, rotation);
    actor->name = Format("Player ID:{0} Name:{1}", role->ID, character->name);
    const Maybe<PlayerCreature> player = actor->AddComponent<PlayerCreature>();
    // Heroes share the group OwnSide, so in PVP the player index serves as subgroup to tell them
    // apart.
    if (IsPVP()) player->subGroup = client->PlayerIndex;
    player->heroID = client->HeroID;
    player->SetClient(client);
    // Kept so that the slot can be given back if no doll can be made.
    const Ref<PlayerCreature> before = GetPlayerCreature(client->PlayerIndex).Get();
    // From here on, lookups by player index find the new hero, even while its doll is being
    // created.
    playerManager->SetPlayer(client->PlayerIndex, player);

    // Multiplied in fixed point and converted once at the end: a character scale of 1.5 and a role
    // scale of 2 give 3.
    const float scale = (FP(character->scale) * role->Scale).ToFloat();
    const Ref<ICharacterDoll> doll = Shows::GameShows()->CharacterShows()->Create(
        CreatureType::Player, player, character, role, position, rotation, scale, property->RealMaxHP(),
        IsFlagEnabled(CreatureSubSystemFlag::EmptyDoll));
    // Undoes the registration as well as the actor; otherwise the slot would keep pointing to a
    // hero that is being destroyed.
    if (!doll) {
        playerManager->SetPlayer(client->PlayerIndex, before);
        actor->DestroySelf();
        return nullptr;
    }
    GAME_LOG("CreateMyOwnCharacter completed");

    player->SetExtraPropertyEffects(std::move(additions));
    // Stays set while affixes and saved state are applied, and is removed just before RoleAppear.
    // There is no return in between; a new one would leave the flag on the hero.
    player->AddAttribute(CreatureFlag::ForbidAutoTrigger);
    // Attaches playerSkill and the other components, so the power and affix steps below have to
    // come after it.
    player->Init(doll, character, role, property, CharacterGroup::OwnSide);
    player->TriggerSpawnedEvent();
    player->InitClient(client);
    for (const int32_t affixe : affixes)
        player->affixeTable->AttachAffixe(TriggerSourceType::RoleExternal, 0, affixe, false);
    // Team members get these in addition to the affixes from their own properties.
    if (client->IsTeamMember)
        for (const int32_t affixe : Global::Define()->AfkPartnerAffix)
            player->affixeTable->AttachAffixe(TriggerSourceType::None, 0, affixe, false);
    // Comes after the last affix, so that the initial tokens are worked out from updated
    // properties.
    player->TriggerPropertyChanged(true);

    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    const Ref<BreakPoint> saved = level ? level->GetBreakPointData() : nullptr;
    // A part is restored if battle data was saved, the player is no partner, and the option's bit
    // is set. With the bits for HP and Rage alone, buffs, power and triggers are left as they are.
    const auto restores = [&](RestoreOption option) {
        return saved && saved->Basic.IsBattleDataInitialized && !client->IsPartner &&
               (entry.restoreOptions & static_cast<int32_t>(option)) != 0;
    };
    // The existence of saved data picks the branch, not the options: a hero with saved data whose
    // HP bit is missing does not get the full life set below.
    if (saved && saved->Basic.IsBattleDataInitialized) {
        if (restores(RestoreOption::Triggers)) player->RecoverTriggerStates(saved->TriggerStates);
        if (restores(RestoreOption::Rage)) player->SetCurRage(saved->Basic.CurRage);
        // The raw fixed-point value is taken over without conversion, so no rounding changes the
        // life.
        if (restores(RestoreOption::HP)) player->SetCurHP(FP::FromRaw(saved->Basic.Fixed_CurHP), false);
        if (restores(RestoreOption::Power)) player->playerSkill->SetPower(FP::FromRaw(saved->Basic.Fixed_CurPower));
    } else {
        player->SetCurHP(player->BaseProperty()->RealMaxHP(), false);
        // The extra power is for a first creation on the first floor. Level and room can be null,
        // so they are tested before the location is read.
        if (entry.firstCreate && level && level->room && level->room->location.IsFirstFloor())
            player->playerSkill->AddPower(1, false);
    }
    // Tokens are paid when the hero had not appeared before, so creating it again with another
    // status does not pay them twice.
    if (entry.oldStatus == HeroStatus::NotAppeared) GiveInitialTokens(*player);
    player->ApplyLife();
    player->TriggerClientInitEvent(entry.firstCreate, entry.firstCreate);
    GameRisingEvent::RisePlayerCreated(player);

    // Entering without the animation registers the hero and sets up its own buffs at once, so the
    // saved buffs can follow directly.
    EnterPlay(player, false);
    if (restores(RestoreOption::Buffs)) RecoverBuffs(*player, saved->BuffStates);
    // Triggers come back in two steps: their states before the hero enters play, their order once
    // the buffs are restored.
    if (restores(RestoreOption::Triggers)) player->RecoverTriggerOrder(saved->TriggerStates);
    // After the buffs, because an increase of the maximum life also heals.
    if (restores(RestoreOption::HP)) player->SetCurHP(FP::FromRaw(saved->Basic.Fixed_CurHP), false);
    // Lifted before RoleAppear is raised, so that this trigger no longer falls under the ban.
    player->RemoveAttribute(CreatureFlag::ForbidAutoTrigger);
    const TriggerInput input;
    input->SetValue(TriggerInputParam::IfRelay, entry.relay);
    player->Trigger(TriggerOccasion::RoleAppear, input);
    return player;
}

// Adds the player to the battle, immediately or with the spawn animation.
void CreatureSubSystem::EnterPlay(PlayerCreature* player, bool showBornEffect) {
    // The animated path stops here and leaves the buffs and the battle state to UpdateAppearing,
    // which sets them when the spawn time is over. Outside of game mode the flag has no effect and
    // the creature enters at once.
    if (GameEnvironment::Mode() == GameMode::Game && showBornEffect) {
        player->StartAppearing(false);
        spawningFriends_.emplace_back(player);
        return;
    }
    GetOwnSideDic(player).TryAdd(player);
    player->InitOwnBuffs();
    player->SetBattle(0);
}

// A preview hero has no client, takes player slot 0 and may lack a role. It is registered after
// the doll exists, so a failure has no slot to restore.
Maybe<PlayerCreature> CreatureSubSystem::CreatePreiviewPlayer(const RoleDefine* extCfg, int32_t publicID,
                                                              const FPVector3& position, const FPQuaternion& rotation) {
    const Maybe<const CharacterConfig> character = ConfigManager::Instance().GetCharacterConfig(publicID);
    if (!character) {
        GAME_ERROR("publicCfg null with {0}", publicID);
        return nullptr;
    }
    const Ref<Actor> actor = MakeCreatureActor(position, rotation);
    const Maybe<PlayerCreature> player = actor->AddComponent<PlayerCreature>();
    // Without a role the character's own scale is used unchanged.
    const float scale = (FP(character->scale) * (extCfg ? extCfg->Scale : 1)).ToFloat();
    const Ref<ICharacterDoll> doll = Shows::GameShows()->CharacterShows()->Create(
        CreatureType::Player, player, character, nullptr, position, rotation, scale, 1000,
        IsFlagEnabled(CreatureSubSystemFlag::EmptyDoll));
    if (!doll) {
        actor->DestroySelf();
        return nullptr;
    }
    player->Init(doll, character, extCfg, CalculationUtility::CreatePlayerProperty(0, 0, 1, 1),
                 CharacterGroup::OwnSide);
    playerManager->SetPlayer(0, player);
    EnterPlay(player, true);
    return player;
}

// A hero that already exists is moved and reset; otherwise one is created with its saved state.
void CreatureSubSystem::SpawnPlayerAt(const Ref<RGPlayer>& client, const FPVector3& worldPos,
                                      const FPQuaternion& rotation, HeroStatus heroOldStatus) {
    if (const Ref<PlayerCreature> player = GetPlayerCreature(client->PlayerIndex).Get()) {
        Put(*player, worldPos, rotation);
        player->doll->AnimSetDefaultState();
        player->StopMove();
        // Together with StopMove this clears movement left over from the previous room.
        player->Translate({});
        player->TriggerSpawnedEvent();
        // Not a first creation, but still an entry into a new room.
        player->TriggerClientInitEvent(false, true);
        RestartTree(*player);
        player->SetOutOfBattle(false);
        player->ResetNickName();
        player->RemoveAttribute(CreatureFlag::Actor);
        return;
    }
    const Maybe<PlayerCreature> player = CreateMyOwnCharacter(
        client, worldPos, rotation,
        {.oldStatus = heroOldStatus, .restoreOptions = static_cast<int32_t>(RestoreOption::All), .firstCreate = true});
    if (!player || !client->ControlByAI || client->IsTeamMember) return;
    // A computer player's hero gets properties similar to those of the first human player's hero.
    for (const Ref<PlayerCreature>& person : playerManager->players) {
        // Skips empty slots, heroes without a client and computer players. If no human hero is
        // found, the new hero keeps its own properties.
        if (!person || !person->client || person->client->ControlByAI) continue;
        player->BaseProperty()->RandomFrom(*person->BaseProperty());
        // The base values were changed directly, so the change has to be announced afterwards.
        player->TriggerPropertyChanged(true);
        return;
    }
}

// Moves an existing hero without raising spawn events or resetting its animation. The birth
// position depends on the player's index and the player count; if the map has no free point for
// it, that position is used as it is.
void CreatureSubSystem::ResetPlayerPosition(const GridMap2D& map, RGPlayer* client, const FPVector3& worldPos) {
    const FPVector3 bornPos =
        GameUtils::GetBornPos(worldPos, client->PlayerIndex, RGDataManager::Instance().PlayerCount());
    FPVector2 free;
    const bool isFree = GameUtils::FindMoveablePoint(&map, XZToVector2(bornPos), false,
                                                     GameUtils::GetNavLayerMask(CrossType::Ground), free);
    const Maybe<PlayerCreature> player = GetPlayerCreature(client->PlayerIndex);
    if (!player) return;
    Put(*player, isFree ? ToVector3XZ(free) : bornPos, FPQuaternion::Identity);
    player->StopMove();
    player->Translate({});
    RestartTree(*player);
    player->SetOutOfBattle(false);
}

// The place counter restarts for each side and is shared by the leaders on it. If two heroes of
// one side have one follower each, the first stands at +x of its leader and the second at -x of
// its own.
void CreatureSubSystem::SpawnFriends() {
    for (const CreatureMap* side : {&ownSideChars0_, &ownSideChars1_}) {
        size_t place = 0;
        for (BattleCreature* creature : *side) {
            const bool isFollower = dynamic_cast<FriendCreature*>(creature) || dynamic_cast<RetinueCreature*>(creature);
            const Maybe<BattleCreature> summoner =
                isFollower ? LeaderOf(static_cast<NPCCreature&>(*creature)) : nullptr;
            // Skipping happens before the counter advances, so creatures without a leader use up
            // no place.
            if (!summoner) continue;
            // The tree is off during the move and reset afterwards. Unlike for heroes, this does
            // not depend on the control mode.
            creature->EnableBehaviorTree(false);
            Put(*creature, PlaceBeside(*summoner, place++), FPQuaternion::Identity);
            creature->StopMove();
            creature->ResetBehaviorTree();
            creature->ResetNickName();
            creature->RemoveAttribute(CreatureFlag::Actor);
        }
    }
}

} // namespace battle
