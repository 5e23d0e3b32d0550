// The creation of all creatures other than players' heroes.
#include "battle/combat/CalculationUtility.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreateNPCParam.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/CustomFloorProp.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/NPCProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RetinueProto.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/ICharacterShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "config/enums/Attribute.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/TriggerInputParam.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/FloorDefine.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Transform.h"
#include "engine/shell/LayerDef.h"
#include "engine/shell/Settings.h"

#include <type_traits>

namespace battle {

namespace {

// Returns the source of the monsters' growth: the endless run's current values, or the floor.
AttributeRecord FloorOf(const CustomFloorProp* customFloorProp) {
    // The endless run's values take precedence over the room's floor. Without either the result is
    // null, for example when no room is loaded.
    if (customFloorProp) return customFloorProp;
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    return level && level->room ? level->room->floorDef.Get() : nullptr;
}

// Chooses one of three calculations. A creature with its own role and a summoner derives its
// properties from the summoner, as a retinue if it has a retinue record and otherwise as a token.
// All others use the plain calculation, including a creature that borrows its summoner's role.
Ref<GeneralProperty> CreateProperty(const CreateNPCParam& param, const RoleDefine& role, bool hasOwnRole,
                                    bool isMonster, const CustomFloorProp* customFloorProp) {
    if (hasOwnRole && param.sommoner && !param.notExtendProp) {
        if (param.retinueProto) {
            // The static list outlives the call and lets both branches of the conditional be
            // references, so no list is copied.
            static const std::vector<Ref<RetinueProto>> none;
            return CalculationUtility::CreateRetinueProperty(param.retinueProto,
                                                             param.helpRetinues ? *param.helpRetinues : none, &role,
                                                             param.level, param.sommoner);
        }
        return CalculationUtility::CreateTokenProperty(&role, param.level, param.sommoner,
                                                       CreatureSubSystem::GetSlotByReason(param.reason));
    }
    // Floor growth applies to monsters and to creatures detached from their summoner's properties.
    // A friend without a summoner, for example, passes null and depends on its role and level.
    const bool isOfFloor = isMonster || param.notExtendProp;
    return CalculationUtility::CreateNPCProperty(&role, isOfFloor ? FloorOf(customFloorProp) : nullptr, param.level);
}

// Increases the life of enemies with the number of players.
void StrengthenForPlayers(GeneralProperty& property) {
    // All three values are set together so that the creature still starts with full life. A
    // maximum of 1000 and a ratio of 1.5 give 1500 as maximum, current and real maximum life.
    // Without the racing subsystem nothing changes.
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    if (!racing) return;
    const FP maxHP = property.Get(Attribute::MaxHP) * racing->GetMonsterHPRatio();
    property.Set(Attribute::MaxHP, maxHP);
    property.SetCurHP(maxHP);
    property.SetRealMaxHP(maxHP);
}

Ref<ICharacterDoll> CreateDoll(NPCCreature& creature, const CharacterConfig& character, const RoleDefine& role,
                               bool isEmpty) {
    // Both scales multiply: 1.2 from the character and 0.5 from the role give 0.6. The position,
    // rotation and base properties are read here too, so they must be set on the creature
    // beforehand.
    const FP scale = FP(character.scale) * FP(role.Scale);
    const Ref<ICharacterDoll> doll = Shows::GameShows()->CharacterShows()->Create(
        creature.GetCreatureType(), &creature, &character, &role, creature.transform->Position(),
        creature.transform->Rotation(), scale.ToFloat(), creature.BaseProperty()->RealMaxHP(), isEmpty);
    if (doll && (role.SpawnTime == 0 || Settings::Instance().SkipBossAnim)) doll->StopPerformance();
    return doll;
}

} // namespace

// Builds the properties, then the actor with its creature, then the doll, and finally puts the
// creature into one of the caller's two collections. Returns null before any message or counter
// change if there is neither a role nor a summoner, or if the configuration can't be found. Later,
// only a doll that can't be created leads to null; in that case TokenBeginToSpawnEvent has been
// sent but TokenSpawnedEvent is not.
template <class T>
Maybe<T> CreatureSubSystem::CreateNPC(int32_t& loadingCount, Creatures& spawning, CreatureMap& active,
                                      CreateNPCParam param) {
    const bool hasOwnRole = param.externalCfgID != 0;
    if (!hasOwnRole) {
        if (!param.sommoner) return nullptr;
        // Changes only this function's copy of the parameters. hasOwnRole was determined before,
        // so CreateProperty can still tell a borrowed role from an own one.
        param.externalCfgID = param.sommoner->externalCfg->ID;
    }
    const Maybe<const RoleDefine> role = ConfigData().GetRoleByID(param.externalCfgID);
    const Maybe<const CharacterConfig> character =
        role ? ConfigManager::Instance().GetCharacterConfig(role->Show) : nullptr;
    if (!character) return nullptr;

    if (param.sommoner)
        GameSystemManager::SendMessage(GameEventDef::TokenBeginToSpawnEvent, role->ID, param.sommoner, param.reason);
    // Counts this creature as loading until the doll has been requested. The decrement comes
    // before the doll is checked, so both outcomes restore the count.
    loadingCount++;
    constexpr bool isMonster = std::is_same_v<T, MonsterCreature>;
    const Ref<GeneralProperty> property = CreateProperty(param, *role, hasOwnRole, isMonster, customFloorProp_.get());
    if (param.isStoryActor) property->SetExtra(ExtraAttribute::StoryActor, 1);
    // Only enemies in a real game with several players get more life. This must happen before
    // CreateDoll, which passes the maximum life on.
    if (param.group == CharacterGroup::OppsiteSide && GameEnvironment::Mode() == GameMode::Game &&
        !RGDataManager::Instance().IsSinglePlayerMode())
        StrengthenForPlayers(*property);

    const Ref<Actor> actor = Make<Actor>();
    actor->name = Format("{0} ID:{1} Name:{2} Level:{3}", TypeName<T>(), role->ID, character->name, param.level);
    actor->SetLayer(LayerDef::BattleActor);
    actor->tag = "BattleActor";
    const Ref<T> creature = actor->AddComponent<T>().Get();
    // Decided at compile time, so SetProto is called only for the types that have a matching
    // record in the parameters.
    if constexpr (std::is_same_v<T, FriendCreature>) creature->SetProto(param.npcProto);
    if constexpr (std::is_same_v<T, RetinueCreature>) creature->SetProto(param.retinueProto);
    creature->group = param.group;
    creature->summoner = param.sommoner;
    creature->spawnReason = param.reason;
    actor->transform->SetPosition(param.position);
    actor->transform->SetRotation(param.rotation);
    creature->SetCfg(role);
    creature->SetProperty(property);
    const Ref<ICharacterDoll> doll =
        CreateDoll(*creature, *character, *role, IsFlagEnabled(CreatureSubSystemFlag::EmptyDoll));
    loadingCount--;
    if (!doll) {
        // The creature is a component of this actor and goes with it. It has not been added to
        // either collection yet, so nothing has to be removed there.
        actor->DestroySelf();
        return nullptr;
    }
    creature->SetDoll(doll);
    creature->Init(doll, character, role, property, param.group);
    creature->InitOwnBuffs();
    // Raised after the doll, the properties and the creature's own buffs are in place, so that the
    // results act on a complete creature.
    if (creature->HasTrigger(TriggerOccasion::RoleAppear)) {
        const TriggerInput input;
        input->SetValue(TriggerInputParam::IfRelay, false);
        creature->Trigger(TriggerOccasion::RoleAppear, input);
    }
    // Without a birth effect the creature is active and in battle at once. Otherwise it waits in
    // the spawning list while it appears.
    if (!param.bornEffect || Settings::Instance().SkipBossAnim) {
        active.TryAdd(creature);
        doll->EnableStateBar(true);
        creature->SetBattle(0);
    } else {
        spawning.push_back(creature);
        creature->StartAppearing(param.spawnWithPerformance);
    }
    if (param.sommoner) GameSystemManager::SendMessage(GameEventDef::TokenSpawnedEvent, creature, param.reason);
    return creature;
}

// The template's body is visible only in this file, so each creature type needs an instantiation
// here; a call with another type would fail to link.
template Maybe<MonsterCreature> CreatureSubSystem::CreateNPC(int32_t&, Creatures&, CreatureMap&, CreateNPCParam);
template Maybe<FriendCreature> CreatureSubSystem::CreateNPC(int32_t&, Creatures&, CreatureMap&, CreateNPCParam);
template Maybe<RetinueCreature> CreatureSubSystem::CreateNPC(int32_t&, Creatures&, CreatureMap&, CreateNPCParam);
template Maybe<ShopKeeperCreature> CreatureSubSystem::CreateNPC(int32_t&, Creatures&, CreatureMap&, CreateNPCParam);

} // namespace battle
