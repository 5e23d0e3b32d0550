/*
 * Finds the value that a quest condition is compared with. TryGet picks a resolver by the
 * condition's InputValue1; the resolver hands back a stored parameter, condenses one of the
 * handler's counter collections, or asks the tracker, the run data or the game core. The
 * condition's other inputs narrow the answer, often with 0 meaning no restriction. Lists are built
 * in scratchIds_ and buffs are fetched into scratchBuffs_, both shared between lookups, so an
 * answer has to be used before the next one. The parameters and the kill data of an occasion must
 * be set before TryGet runs.
 */
#include "client/run/quests/DPTaskContext.h"

#include "base/Logger.h"
#include "battle/buffs/IBuffInfo.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/config/BuffData.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/SkillProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/run/tracking/RoomTrackController.h"
#include "config/enums/Gameplay.h"
#include "config/records/QuestCondition.h"
#include "config/records/RoleDefine.h"
#include "config/records/WeaponDefine.h"

#include <algorithm>
#include <numeric>

namespace client {

using battle::GameCoreFacade;
using battle::SourceType;
using config::QuestConditionType;
using config::QuestDamageType;
using config::SkillSlot;

DPTaskContext::DPTaskContext() = default;
DPTaskContext::~DPTaskContext() = default;

// --- parameters

void DPTaskContext::SetInputParam(QuestConditionType type, Param value) {
    // at() throws for a type past the end of the table, whereas the readers index without a check.
    // The value stays until it is overwritten or ClearInputParam runs.
    params_.at(static_cast<size_t>(type)) = std::move(value);
}

void DPTaskContext::SetTokenChangeInfo(config::Token tokenType, int32_t deltaValue, int32_t currentValue) {
    tokenType_ = tokenType;
    // One change fills both directions: a delta of -30 stores Consume 30 and Obtain 0, a delta of
    // 30 stores Consume 0 and Obtain 30. The lower bound is -INT32_MAX because negating INT32_MIN
    // would overflow.
    SetInputParam(QuestConditionType::Consume, -std::clamp(deltaValue, -INT32_MAX, 0));
    SetInputParam(QuestConditionType::Obtain, std::max(deltaValue, 0));
    SetInputParam(QuestConditionType::CurrentTokenAfter, currentValue);
}

void DPTaskContext::SetMonsterDiedInputParam(const battle::KillInfo& killInfo) {
    // The kill is kept outside params_, so ClearInputParam doesn't reset it and it lasts until the
    // next kill replaces it.
    killed_ = killInfo.killedMonster;
    killSource_ = killInfo.sourceInfo;
    hasElectricDamage_ = killInfo.hasElectricDamage;
}

template <class T>
T DPTaskContext::Stored(QuestConditionType type) const {
    // get_if matches the exact alternative: a bool stored under this type isn't read as an int32_t
    // but counts as absent.
    const T* value = std::get_if<T>(&params_[static_cast<size_t>(type)]);
    return value ? *value : T();
}

bool DPTaskContext::CheckValueConstraints(const config::ValueType& constraint, int32_t inputValue) {
    // Because 0 is the wildcard, a constraint can't demand an input of exactly 0.
    return constraint.Value == 0 || constraint.GetIntValue() == inputValue;
}

QuestDamageType DPTaskContext::ToQuestDamageType(SourceType sourceType) {
    switch (sourceType) {
    case SourceType::Buff: return QuestDamageType::Buff;
    case SourceType::Effect: return QuestDamageType::Effect;
    case SourceType::Attack:
    case SourceType::Smash:
    case SourceType::Special:
    case SourceType::Dodge: return QuestDamageType::Skill;
    default: return {};
    }
}

std::span<battle::IBuffInfo* const> DPTaskContext::BuffsOf(battle::ICreatureInfo* creature) {
    // Cleared before the null check, so a missing creature gives an empty list and not the buffs
    // of the previous call.
    scratchBuffs_.clear();
    if (creature) GameCoreFacade::Skill.GetBuffList(creature, scratchBuffs_);
    return scratchBuffs_;
}

// --- lookups

DPTaskContext::Resolver DPTaskContext::ResolverOf(QuestConditionType type) {
    // Built once, on the first lookup. A type that no row lists keeps a null entry, which makes
    // TryGet assert, so a new condition type needs a place in one of these rows. Several types may
    // share a resolver, which then tells them apart by InputValue1.
    static const auto resolvers = [] {
        std::array<Resolver, TypeCount> table{};
        const auto row = [&](Resolver resolver, std::initializer_list<QuestConditionType> types) {
            for (const QuestConditionType one : types) table[static_cast<size_t>(one)] = resolver;
        };
        using T = QuestConditionType;
        row(&DPTaskContext::StoredValue,
            {T::MonsterID,      T::TotalScore,           T::QuitBattleType,  T::RoomLayoutID,
             T::AdventureTime,  T::RoomFightTime,        T::RoomKillCount,   T::IsCrit,
             T::IsBackstab,     T::IsFullLifeKill,       T::IsAttack,        T::IsSmash,
             T::IsSpecial,      T::ElementType,          T::ChangedRelicNum, T::NeverAttackedMonster,
             T::KillerID,       T::RoomChallengeEventID, T::CurrentHP,       T::GetDamageInCurrentRoom,
             T::HeroChangeTime, T::RelicAmount,          T::SilverAmount,    T::HeroChangeTotalTime,
             T::MonsterRank,    T::IsLevelPassed,        T::MonsterResName,  T::RoomRiftID,
             T::RelayType});
        row(&DPTaskContext::TokenValue, {T::Consume, T::Obtain, T::CurrentTokenAfter});
        row(&DPTaskContext::TrackedValue, {T::PPValue, T::LevelID, T::CurrentFloor, T::RegionID});
        row(&DPTaskContext::MainWeapon, {T::WeaponType, T::WeaponID});
        row(&DPTaskContext::AttributeValue, {T::AttributeValue});
        row(&DPTaskContext::EnhancedSkillTimes, {T::EnhancedSkillTimes});
        row(&DPTaskContext::FightTime, {T::FightTime});
        row(&DPTaskContext::DebuffTypes, {T::DebuffType});
        row(&DPTaskContext::DamageSource, {T::DamageSource});
        row(&DPTaskContext::RelicChangedTimes, {T::RelicChangedTimes});
        row(&DPTaskContext::RoomUseSkillCount, {T::RoomUseSkillCount});
        row(&DPTaskContext::CollectedCount,
            {T::CollectedCount, T::CollectedCountWithLifeChanged, T::RoomCollectedCountWithLifeChanged});
        row(&DPTaskContext::DamageInAdjacentRooms, {T::GetDamageInAdjacentRoom});
        row(&DPTaskContext::AttachedBuffs, {T::MonsterAttachedBuff, T::HeroAttachedBuff});
        row(&DPTaskContext::KilledMonsters, {T::NeverKillThatMonster});
        row(&DPTaskContext::RecordedBuffs, {T::NeverAttachedBuff});
        row(&DPTaskContext::DamageSources, {T::NeverGetThatDamageSource});
        row(&DPTaskContext::CollectedSources, {T::NeverCollected});
        row(&DPTaskContext::Attackers, {T::NeverBeAttackedByThatMonster});
        row(&DPTaskContext::Affixes, {T::AttackedAffix});
        row(&DPTaskContext::LevelChallenges, {T::LevelChallengeID});
        return table;
    }();
    const auto index = static_cast<size_t>(type);
    // Types beyond the table get the same null answer as types without a resolver.
    return index < resolvers.size() ? resolvers[index] : nullptr;
}

QuestValue DPTaskContext::TryGet(const Condition& condition) {
    // The resolvers only append to this list, so without the reset the ids of the previous
    // condition would show up in this answer.
    scratchIds_.clear();
    if (const Resolver resolver = ResolverOf(condition.InputValue1)) return (this->*resolver)(condition);
    GAME_ASSERT(false, Format("没有处理{0}获取值的方式啊！！！", condition.InputValue1));
    return {};
}

QuestValue DPTaskContext::StoredValue(const Condition& condition) {
    const auto toValue = []<class T>(const T& stored) -> QuestValue {
        // True only for the types that QuestValue can hold too. A stored creature reference or
        // collection pointer therefore gives no value, and naming the type in place rules out a
        // conversion to another alternative.
        if constexpr (std::is_constructible_v<QuestValue, std::in_place_type_t<T>, T>)
            return QuestValue(std::in_place_type<T>, stored);
        else
            return {};
    };
    // The index needs no check here, since TryGet reaches this resolver only for types that have
    // an entry in its table.
    return std::visit(toValue, params_[static_cast<size_t>(condition.InputValue1)]);
}

QuestValue DPTaskContext::TokenValue(const Condition& condition) {
    // InputValue2 names the token. If the last change was to another token, the answer is no value
    // rather than 0, so it can't be mistaken for a change of 0.
    if (!CheckValueConstraints(condition.InputValue2, static_cast<int32_t>(tokenType_))) return {};
    return StoredValue(condition);
}

// --- the run and the player

QuestValue DPTaskContext::TrackedValue(const Condition& condition) {
    const RoomTrackController& tracker = RoomTrackController::Instance();
    switch (condition.InputValue1) {
    case QuestConditionType::PPValue: return tracker.now_pp();
    case QuestConditionType::LevelID: return tracker.now_level_id();
    case QuestConditionType::CurrentFloor: return tracker.now_stage_no();
    // Stands for RegionID, the one remaining type that the table sends here.
    default: return tracker.now_region_id();
    }
}

QuestValue DPTaskContext::LevelChallenges(const Condition& condition) {
    // Filters by level but answers with types: for InputValue2 = 2, challenges of type 5 at level
    // 1 and type 7 at level 2 give the list {7}.
    for (const battle::ChallengeProto& challenge : RoomTrackController::Instance().now_level_challenge())
        if (CheckValueConstraints(condition.InputValue2, challenge.Level)) scratchIds_.push_back(challenge.Type);
    return Scratch();
}

QuestValue DPTaskContext::FightTime(const Condition&) {
    // With the time limit mode on, the limit's duration takes the place of the seconds fought in
    // the level.
    if (GameCoreFacade::Racing.HasModeEnabled(config::Gameplay::BattleTimeLimit))
        return GameCoreFacade::Racing.GetTimeLimitDuration().ToInt();
    return RoomTrackController::Instance().level_fighting_seconds();
}

QuestValue DPTaskContext::MainWeapon(const Condition& condition) {
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    // Without a player or a current hero there is no value for either type; a weapon ID that has
    // no configuration still answers WeaponID but not WeaponType.
    if (!player || !player->CurrentHero) return {};
    const int32_t weaponID = player->CurrentHero->EquipedMainWeaponID;
    if (condition.InputValue1 == QuestConditionType::WeaponID) return weaponID;
    const auto weapon = battle::ConfigData().GetWeaponByID(weaponID);
    return weapon ? static_cast<int32_t>(weapon->WeaponType) : QuestValue();
}

QuestValue DPTaskContext::AttributeValue(const Condition& condition) {
    const auto player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    if (!player) return {};
    return player->VarietyProperty()->Get(config::Attribute{condition.InputValue2.GetIntValue()}).ToInt();
}

QuestValue DPTaskContext::EnhancedSkillTimes(const Condition& condition) {
    // Without a slot in InputValue2, the answer is the number stored for the occasion, or 0 if
    // none was. With a slot, it is the number of affixes on the weapon attached there now, and 0
    // if there is no weapon. Either way the condition gets a number to compare.
    if (condition.InputValue2.Value == 0) return Stored<int32_t>(QuestConditionType::EnhancedSkillTimes);
    const auto skill =
        GameCoreFacade::Creature.GetPlayerAttachedWeapon(condition.InputValue2.GetEnumValue<SkillSlot>());
    return skill ? static_cast<int32_t>(skill->Affixs.size()) : 0;
}

QuestValue DPTaskContext::RecordedBuffs(const Condition&) {
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    // A view of the player's own list, not a copy in scratchIds_, so it holds only as long as that
    // list isn't changed.
    return player ? std::span<const int32_t>(player->AttachedBuffs) : QuestValue();
}

QuestValue DPTaskContext::Affixes(const Condition&) {
    const auto player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    if (!player) return {};
    player->GetAffixeList(scratchIds_);
    return Scratch();
}

// Each buff that the creature carries more than InputValue3 times.
QuestValue DPTaskContext::AttachedBuffs(const Condition& condition) {
    const auto creature = Stored<WeakRef<battle::ICreatureInfo>>(condition.InputValue1);
    // InputValue2 limits the condition to creatures with that configured ID; for another creature
    // there is no value, which differs from an empty list.
    if (!creature || !CheckValueConstraints(condition.InputValue2, creature->ExternalCfg()->ID)) return {};
    const auto buffs = BuffsOf(creature.Get());
    // An ID is added once per buff that carries it: with buffs {7, 7, 9} and InputValue3 = 1, ID 7
    // occurs twice and passes, 9 occurs once and doesn't, and the list is {7, 7}. With InputValue3
    // = 0 each buff is listed.
    for (const battle::IBuffInfo* buff : buffs)
        if (std::ranges::count(buffs, buff->DataID(), &battle::IBuffInfo::DataID) > condition.InputValue3.GetIntValue())
            scratchIds_.push_back(buff->DataID());
    return Scratch();
}

// --- the last kill

QuestValue DPTaskContext::DebuffTypes(const Condition&) {
    constexpr int32_t ElectricDebuff = 3;
    // A kill by anything but a buff has at most one type to report, the electric one, given as a
    // single number. A kill by a buff reports the debuff types of the buffs on the killed creature
    // instead.
    if (killSource_.sourceType != SourceType::Buff) return hasElectricDamage_ ? ElectricDebuff : QuestValue();
    for (const battle::IBuffInfo* buff : BuffsOf(killed_.Get()))
        scratchIds_.push_back(static_cast<int32_t>(buff->BuffConfig().debuffType));
    return Scratch();
}

QuestValue DPTaskContext::DamageSource(const Condition& condition) {
    const QuestDamageType type = ToQuestDamageType(killSource_.sourceType);
    if (!CheckValueConstraints(condition.InputValue2, static_cast<int32_t>(type))) return {};
    // Sources other than buffs have one configured ID. For a buff kill the answer is the list of
    // buffs found on the creature, which is empty if the creature can't be reached any more.
    if (type != QuestDamageType::Buff) return killSource_.sourceCfgID;
    for (const battle::IBuffInfo* buff : BuffsOf(killed_.Get())) scratchIds_.push_back(buff->DataID());
    return Scratch();
}

// --- the handler's counters

QuestValue DPTaskContext::RelicChangedTimes(const Condition& condition) {
    const auto* changes = Stored<const std::vector<int32_t>*>(condition.InputValue1);
    if (!changes) return {};
    const auto passes = [&](int32_t count) { return CheckValueConstraints(condition.InputValue2, count); };
    // Counts the entries equal to InputValue2: for changes {1, 3, 1}, an InputValue2 of 1 gives 2,
    // and 0 gives 3, the number of entries.
    return static_cast<int32_t>(std::ranges::count_if(*changes, passes));
}

QuestValue DPTaskContext::RoomUseSkillCount(const Condition& condition) {
    const auto* uses = Stored<const SkillUses*>(condition.InputValue1);
    if (!uses) return {};
    const SkillSlot wanted = condition.InputValue2.GetEnumValue<SkillSlot>();
    int32_t sum = 0;
    // Without a wanted slot, the slots from Attack to Dodge are added up, which relies on their
    // order in the enumeration; slots outside that range count only when named. With Attack used 3
    // times and Dodge twice, None gives 5 and Dodge gives 2.
    for (const auto& [slot, count] : *uses)
        if (wanted == SkillSlot::None ? slot >= SkillSlot::Attack && slot <= SkillSlot::Dodge : slot == wanted)
            sum += count;
    return sum;
}

QuestValue DPTaskContext::CollectedCount(const Condition& condition) {
    // The three counting types read the records stored for NeverCollected, so nothing has to be
    // stored under their own types.
    const auto* hits = Stored<const HitRecords*>(QuestConditionType::NeverCollected);
    if (!hits) return {};
    // InputValue2 switches on two checks at once: the type of the source and, through
    // InputValueSet, its ID. At 0 both are skipped.
    const bool checksSource = condition.InputValue2.GetIntValue() != 0;
    const bool checksLife = condition.InputValue1 != QuestConditionType::CollectedCount;
    const bool checksRoom = condition.InputValue1 == QuestConditionType::RoomCollectedCountWithLifeChanged;
    const QuestDamageType wanted =
        checksSource ? condition.InputValue2.GetEnumValue<QuestDamageType>() : QuestDamageType{};
    const config::LifeChangeType lifeChange{condition.InputValue3.GetIntValue()};
    const auto room = checksRoom ? GameCoreFacade::Level.GetCurrentRoomInfo() : nullptr;
    // Without a current room no hit can match, so the count is 0 and not a missing value.
    if (checksRoom && !room) return 0;
    const battle::RoomTopologyLocation here = room ? room->Location() : battle::RoomTopologyLocation();

    const auto counts = [&](const CollectInfo& hit) {
        if ((checksLife && hit.hasLifeChanged != lifeChange) || (checksRoom && hit.location != here)) return false;
        // Once a source type is given, an empty InputValueSet matches nothing. For type Skill and
        // the set {11}, Skill hits by 11, 12 and 11 and a Buff hit by 11 count as 2.
        return !checksSource ||
               std::ranges::count(condition.InputValueSet, hit.id, &config::ValueType::GetIntValue) > 0;
    };
    int32_t count = 0;
    for (const auto& [type, records] : *hits)
        if (!checksSource || type == wanted) count += static_cast<int32_t>(std::ranges::count_if(records, counts));
    return count;
}

// The hits taken in every stretch of InputValue3 consecutive rooms of the wanted category.
QuestValue DPTaskContext::DamageInAdjacentRooms(const Condition& condition) {
    const auto* rooms = Stored<const RoomDamages*>(condition.InputValue1);
    const int32_t window = condition.InputValue3.GetIntValue();
    // A window of 0 has to be refused, because the loop below would then run past the end of the
    // list.
    if (!rooms || window < 1) return {};
    // Rooms of another category drop out before the stretches are formed, so two rooms are
    // neighbours here even if such a room lay between them.
    for (const auto& [location, damage] : *rooms)
        if (CheckValueConstraints(condition.InputValue2, static_cast<int32_t>(damage.roomType)))
            scratchIds_.push_back(damage.damageCount);
    // Each sum replaces the first count of its stretch, which no later stretch reads.
    auto first = scratchIds_.begin();
    // With counts {2, 0, 3, 1} and a window of 2, the sums are 2, 3 and 4, and the loop stops at
    // the last count, where only one room is left. Summing in 64 bits and capping at INT32_MAX
    // prevents an overflow.
    for (; scratchIds_.end() - first >= window; ++first)
        *first = static_cast<int32_t>(std::min<int64_t>(std::accumulate(first, first + window, int64_t{0}), INT32_MAX));
    // Removes the counts that start no full stretch, here the trailing 1. With fewer rooms than
    // the window, the list ends up empty.
    scratchIds_.erase(first, scratchIds_.end());
    return Scratch();
}

QuestValue DPTaskContext::KilledMonsters(const Condition& condition) {
    const auto* monsters = Stored<const IdSets*>(condition.InputValue1);
    if (!monsters) return {};
    const int32_t buffID = condition.InputValue2.GetIntValue();
    // With InputValue2 = 0 each recorded monster is listed, even one whose buff set is empty.
    for (const auto& [roleID, buffs] : *monsters)
        if (buffID == 0 || std::ranges::count(buffs, buffID) > 0) scratchIds_.push_back(roleID);
    return Scratch();
}

QuestValue DPTaskContext::Attackers(const Condition& condition) {
    const auto* attackers = Stored<const IdSets*>(condition.InputValue1);
    if (!attackers) return {};
    const auto passes = [&](int32_t buffID) { return CheckValueConstraints(condition.InputValue2, buffID); };
    // At least one recorded ID has to pass, so unlike in KilledMonsters an attacker with an empty
    // set isn't listed even when InputValue2 is 0.
    for (const auto& [roleID, buffs] : *attackers)
        if (std::ranges::any_of(buffs, passes)) scratchIds_.push_back(roleID);
    return Scratch();
}

QuestValue DPTaskContext::DamageSources(const Condition& condition) {
    const auto* sources = Stored<const IdSets*>(condition.InputValue1);
    if (!sources) return {};
    // Looks up exactly one damage type, so InputValue2 has no wildcard here. The answer is a view
    // of the stored set and follows its lifetime.
    const auto* ids = sources->Find(static_cast<int32_t>(condition.InputValue2.GetEnumValue<QuestDamageType>()));
    return ids ? std::span<const int32_t>(*ids) : QuestValue();
}

QuestValue DPTaskContext::CollectedSources(const Condition& condition) {
    const auto* hits = Stored<const HitRecords*>(condition.InputValue1);
    const auto* records = hits ? hits->Find(condition.InputValue2.GetEnumValue<QuestDamageType>()) : nullptr;
    if (!records) return {};
    // The records hold more than the ID, so the IDs are copied out; a source that hit twice
    // appears twice.
    for (const CollectInfo& hit : *records) scratchIds_.push_back(hit.id);
    return Scratch();
}

} // namespace client
