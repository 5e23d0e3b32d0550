// Creates creatures other than players' heroes: monsters, followers, shopkeepers and summoned creatures.
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/CreateNPCParam.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/CustomFloorProp.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/RetinueCreature.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/ChallengeSubSystem.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "config/enums/Attribute.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/SkillSlot.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/RoleDefine.h"

#include <algorithm>

namespace battle {

namespace {

// Summoned creatures take their level from here. Neither the creature nor its base property is
// checked, so the callers need a summoner that exists.
int32_t LevelOf(const BattleCreature* creature) {
    return creature->BaseProperty()->Level();
}

// Returns the bosses that have a life bar, numbered from 0.
OrderedMap<int32_t, ICreatureInfo*> TranslateDic(const std::vector<Ref<BattleCreature>>& bosses) {
    // The key is the number of entries so far, not the index in bosses, so skipped bosses leave no
    // gap. With HPLength 2, 0 and 1, the first boss gets key 0 and the third gets key 1.
    OrderedMap<int32_t, ICreatureInfo*> shown;
    for (const Ref<BattleCreature>& boss : bosses)
        if (boss->externalCfg->HPLength != 0) shown.Add(shown.Count(), boss);
    return shown;
}

} // namespace

// Resolves the ID, lets CreateNPC build the monster on the opposite side, then registers and
// announces it. If CreateNPC gives nothing, the result is null, with no registration and no event.
Maybe<MonsterCreature> CreatureSubSystem::CreateMonster(int32_t level, int32_t externalCfgID, const FPVector3& position,
                                                        const FPQuaternion& rotation, const MonsterEntry& entry) {
    const Maybe<MonsterCreature> monster =
        CreateNPC<MonsterCreature>(loadingMonsterCount_, spawningMonsters_, monsters_,
                                   {.level = level,
                                    .group = CharacterGroup::OppsiteSide,
                                    .externalCfgID = ReplacedMonsterID(externalCfgID, entry.allowIDReplacement),
                                    .position = position,
                                    .rotation = rotation,
                                    .bornEffect = entry.bornEffect,
                                    .spawnWithPerformance = entry.spawnWithPerformance,
                                    .isStoryActor = entry.isStoryActor});
    if (!monster) return nullptr;
    // Registration comes before the event, so that listeners already find a new boss in boss_. A
    // story actor is left out of the boss list, but its event is still sent.
    if (!entry.isStoryActor) RegisterBoss(monster, entry.extendsOther);
    GameSystemManager::SendMessage(GameEventDef::MonsterSpawnedEvent, monster);
    return monster;
}

// Like CreateMonster, but for a summoned monster: it takes the summoner's level, and the number of
// living creatures of its role is limited first. The summoner must not be null, because its level
// is read.
Maybe<MonsterCreature> CreatureSubSystem::CreateMonsterToken(BattleCreature* sommoner, SpawnReason reason,
                                                             int32_t externalCfgID, const FPVector3& position,
                                                             const FPQuaternion& rotation, bool bornEffect,
                                                             bool allowIDReplacement, bool notExtendProp) {
    // The replacement has to come first, so that the limit is applied to the role that is really
    // created and not to the one that was asked for.
    externalCfgID = ReplacedMonsterID(externalCfgID, allowIDReplacement);
    // Making room before the creation keeps the new monster out of the candidates for removal.
    RestrainExistsAmount(externalCfgID, spawningMonsters_, monsters_);
    const Maybe<MonsterCreature> monster =
        CreateNPC<MonsterCreature>(loadingMonsterCount_, spawningMonsters_, monsters_,
                                   {.sommoner = sommoner,
                                    .reason = reason,
                                    .level = LevelOf(sommoner),
                                    .group = CharacterGroup::OppsiteSide,
                                    .externalCfgID = externalCfgID,
                                    .position = position,
                                    .rotation = rotation,
                                    .bornEffect = bornEffect,
                                    .notExtendProp = notExtendProp});
    if (!monster) return nullptr;
    // A token has no boss to take over from, so one with the boss rank is always appended to the
    // list.
    RegisterBoss(monster, nullptr);
    GameSystemManager::SendMessage(GameEventDef::MonsterSpawnedEvent, monster);
    return monster;
}

// Creates a friend without a summoner, so it gets the given level and goes into ownSideChars0_.
// The callback runs before the method returns, and only if a creature was made.
Maybe<FriendCreature> CreatureSubSystem::CreateFriend(int32_t level, int32_t externalCfgID, const FPVector3& position,
                                                      const FPQuaternion& rotation, bool bornEffect,
                                                      const Delegate<void(BattleCreature*)>& callback,
                                                      bool isStoryActor) {
    const Maybe<FriendCreature> creature =
        CreateNPC<FriendCreature>(loadingFriendCount_, spawningFriends_, ownSideChars0_,
                                  {.level = level,
                                   .externalCfgID = externalCfgID,
                                   .position = position,
                                   .rotation = rotation,
                                   .bornEffect = bornEffect,
                                   .isStoryActor = isStoryActor});
    if (creature && callback) callback(creature);
    return creature;
}

Maybe<FriendCreature> CreatureSubSystem::CreateFriendToken(BattleCreature* sommoner, NPCProto* npcProto,
                                                           SpawnReason reason, int32_t externalCfgID,
                                                           const FPVector3& position, const FPQuaternion& rotation,
                                                           bool bornEffect, bool notExtendProp) {
    // The same map is used for the limit and for the creation, so the new friend is counted among
    // the creatures of its own summoner's side the next time.
    CreatureMap& side = GetOwnSideDic(sommoner);
    RestrainExistsAmount(externalCfgID, spawningFriends_, side);
    // Both conditions are needed for the level of the current stage. With a summoner of level 12
    // and a MonsterLv of 30, a friend with notExtendProp gets 30 in a run, but 12 in other modes
    // or without that flag.
    const bool hasOwnLevel = GameEnvironment::Mode() == GameMode::Game && notExtendProp;
    const Maybe<FriendCreature> creature = CreateNPC<FriendCreature>(
        loadingFriendCount_, spawningFriends_, side,
        {.sommoner = sommoner,
         .npcProto = npcProto,
         .reason = reason,
         .level = hasOwnLevel ? GameSystemManager::Get<LevelSubSystem>()->MonsterLv : LevelOf(sommoner),
         .externalCfgID = externalCfgID,
         .position = position,
         .rotation = rotation,
         .bornEffect = bornEffect,
         .notExtendProp = notExtendProp});
    // The result isn't tested here, since JoinSubGroup accepts a null creature.
    JoinSubGroup(creature, sommoner);
    return creature;
}

// Creates a follower of a player. The player and its client must exist: the level comes from the
// player, and the address of the client's own Retinues is handed over, not a copy. Unlike the
// token methods, this one doesn't call RestrainExistsAmount.
Maybe<RetinueCreature> CreatureSubSystem::CreateRetinue(int32_t externalCfgID, PlayerCreature* sommoner,
                                                        RetinueProto* retinueProto, const FPVector3& position,
                                                        const FPQuaternion& rotation) {
    const Maybe<RetinueCreature> creature =
        CreateNPC<RetinueCreature>(loadingFriendCount_, spawningFriends_, GetOwnSideDic(sommoner),
                                   {.sommoner = sommoner,
                                    .retinueProto = retinueProto,
                                    .helpRetinues = &sommoner->client->Retinues,
                                    .level = LevelOf(sommoner),
                                    .externalCfgID = externalCfgID,
                                    .position = position,
                                    .rotation = rotation,
                                    .bornEffect = true});
    JoinSubGroup(creature, sommoner);
    return creature;
}

// A shopkeeper has a fixed level of 1 and is turned half a circle around the y axis, so callers
// choose only its place and effect.
Maybe<ShopKeeperCreature> CreatureSubSystem::CreateShopKeeper(int32_t externalCfgID, const FPVector3& position,
                                                              bool bornEffect) {
    return CreateNPC<ShopKeeperCreature>(loadingFriendCount_, spawningFriends_, ownSideChars0_,
                                         {.level = 1,
                                          .externalCfgID = externalCfgID,
                                          .position = position,
                                          .rotation = FPQuaternion::Euler(0, 180, 0),
                                          .bornEffect = bornEffect});
}

// In PVP, a summoned creature joins the subgroup numbered like its player. A summoner with a
// negative index leaves the subgroup alone. The creature is tested first, so the summoner isn't
// touched when the creation has failed.
void CreatureSubSystem::JoinSubGroup(BattleCreature* creature, const BattleCreature* summoner) {
    if (creature && IsPVP() && summoner->PlayerIndex() >= 0) creature->subGroup = summoner->PlayerIndex();
}

// Returns the ID unchanged if replacement isn't allowed, outside a run, or if there is no
// challenge system. Only the last step asks the challenges for another ID.
int32_t CreatureSubSystem::ReplacedMonsterID(int32_t externalCfgID, bool allowIDReplacement) {
    if (!allowIDReplacement || GameEnvironment::Mode() != GameMode::Game) return externalCfgID;
    const Maybe<ChallengeSubSystem> challenges = GameSystemManager::Get<ChallengeSubSystem>();
    return challenges ? challenges->LookUpMonsterIDReplacement(externalCfgID) : externalCfgID;
}

// Ignores monsters below the boss rank. A boss either takes the place of extendsOther or is
// appended, and then the whole renumbered list is sent, not just the new entry.
void CreatureSubSystem::RegisterBoss(MonsterCreature* boss, BattleCreature* extendsOther) {
    if (boss->externalCfg->Rank != MonsterRank::Boss) return;
    if (extendsOther)
        OverrideBoss(extendsOther, boss);
    else
        boss_.emplace_back(boss);
    GameRisingEvent::RiseBossCreated(TranslateDic(boss_));
}

// Replaces the entry in place, so that the order is kept. With bosses A and B, replacing A by C
// gives C and B, and C is numbered as A was if both have a life bar. If oldBoss isn't listed, the
// list stays as it is.
void CreatureSubSystem::OverrideBoss(BattleCreature* oldBoss, BattleCreature* newBoss) {
    const auto place = std::ranges::find(boss_, Ref(oldBoss));
    if (place != boss_.end()) *place = newBoss;
}

// Only these two reasons belong to a slot; the others give None.
SkillSlot CreatureSubSystem::GetSlotByReason(SpawnReason reason) {
    switch (reason) {
    case SpawnReason::Smash: return SkillSlot::Smash;
    case SpawnReason::Special: return SkillSlot::Special;
    default: return SkillSlot::None;
    }
}

// Removes creatures to respect the limit of a role: those with the least life first, and the oldest if equal.
void CreatureSubSystem::RestrainExistsAmount(int32_t externalCfgID, const Creatures& spawning,
                                             const CreatureMap& active) {
    // The limit applies to runs only. An ID without a role has no limit to read, so it removes
    // nothing.
    if (GameEnvironment::Mode() != GameMode::Game) return;
    const Maybe<const RoleDefine> role = ConfigData().GetRoleByID(externalCfgID);
    if (!role) return;
    Creatures living;
    const auto add = [&](BattleCreature* creature) {
        if (IsRoleIDMatched(creature, role->ID) && !creature->IsDead() &&
            std::ranges::find(living, Ref(creature)) == living.end())
            living.emplace_back(creature);
    };
    // A creature may be in both collections. The search in add keeps it from being counted twice,
    // which would remove too many. Dead creatures don't count either.
    for (BattleCreature* creature : active) add(creature);
    for (const Ref<BattleCreature>& creature : spawning) add(creature);
    // The next one to remove must be at the end, because the loop below takes from the back. Lives
    // of 50 (ID 3), 20 (ID 7) and 20 (ID 5) are sorted as 3, 7, 5, so 5 goes first.
    std::ranges::sort(living, [](const Ref<BattleCreature>& a, const Ref<BattleCreature>& b) {
        const FP lifeA = a->BaseProperty()->CurHP();
        const FP lifeB = b->BaseProperty()->CurHP();
        return lifeA != lifeB ? lifeA > lifeB : a->ID > b->ID;
    });
    // The limit grows with the number of players, and a negative SummonMaxNum counts as 0.
    const int32_t limit = std::max(0, role->SummonMaxNum) * RGDataManager::Instance().PlayerCount();
    // Stops one below the limit to leave room for the creature about to be made. With a
    // SummonMaxNum of 2 and 3 players the limit is 6, so 7 living creatures are cut to 5. With a
    // limit of 0 the size test always holds, so the test for an empty list is what ends the loop.
    // Killing from this separate list also means that the maps aren't being iterated meanwhile.
    for (; !living.empty() && static_cast<int32_t>(living.size()) >= limit; living.pop_back()) living.back()->Kill();
}

// Sets the factors for life and attack in the infinite mode. The LevelSubSystem must exist.
void CreatureSubSystem::SetMonsterPropertyAddtions(const std::vector<PropertyEffect>* effects) {
    const Maybe<const InfiniteModeDefine> mode = GameSystemManager::Get<LevelSubSystem>()->InfiniteModeDef;
    // Cleared before the test, so that no factors of an earlier infinite mode remain in another
    // mode.
    customFloorProp_ = nullptr;
    if (!mode) return;
    // These plain values of the mode stay in force if there are no effects.
    customFloorProp_ = std::make_unique<CustomFloorProp>(CustomFloorProp{.MaxHP = mode->MaxHP, .Attack = mode->Attack});
    if (!effects) return;
    const std::span<const PropertyEffect> changes = *effects;
    // Computed from the mode's value and not from the stored one, so calling this method again
    // doesn't pile up the effects.
    customFloorProp_->MaxHP = CalculationUtility::ComputeFactor(mode->MaxHP, changes, Attribute::MaxHP).ToFloat();
    customFloorProp_->Attack = CalculationUtility::ComputeFactor(mode->Attack, changes, Attribute::Attack).ToFloat();
}

} // namespace battle
