// How DPTaskEventHandler turns each event into counters, parameters and an occasion. Events that don't clear the
// parameters keep those of earlier events.
#include "base/Logger.h"
#include "battle/buffs/IBuffInfo.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/ConfigData.h"
#include "battle/config/SkillData.h"
#include "battle/config/SkillTypes.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/levels/RoomChallengeSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/skills/ISkillInfo.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/quests/DPTaskEventHandler.h"
#include "client/run/quests/QuestConditionChecker.h"
#include "client/run/tracking/RoomTrackController.h"
#include "config/enums/RelayType.h"
#include "config/enums/Token.h"
#include "config/records/LevelDefine.h"
#include "config/records/QuestDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomChallengeDefine.h"
#include "config/records/RoomDefine.h"
#include "config/records/RoomTypeDefine.h"
#include "engine/core/Table.h"

#include <algorithm>

namespace client {

using battle::GameCoreFacade;
using battle::HeroHandOffType;
using battle::SkillType;
using config::QuestOccasion;
using config::RelayType;
using config::SkillSlot;

namespace {

using ParamType = config::QuestConditionType;
using CreatureParam = WeakRef<battle::ICreatureInfo>;

int32_t RoleIDOf(const battle::ICreatureInfo* creature) {
    return creature && creature->ExternalCfg() ? creature->ExternalCfg()->ID : 0;
}

std::span<const int32_t> CurrentLayoutIDs() {
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    return room && room->ExtRoomDef() ? room->ExtRoomDef()->LayoutID : config::List<int32_t>();
}

// Gives 0 without a room or for a room without layouts. The tick and the hit events set
// RoomLayoutID to this single number.
int32_t FirstLayoutID() {
    const std::span<const int32_t> layouts = CurrentLayoutIDs();
    return layouts.empty() ? 0 : layouts.front();
}

int32_t RoomFightSeconds() {
    return static_cast<int32_t>(RoomTrackController::Instance().GetFightTimeInCurrentRoom());
}

int32_t AdventureSeconds() {
    return static_cast<int32_t>(RoomTrackController::Instance().GetTotalTimeSinceStart());
}

// The category of the floor's first room.
config::RoomCollection RoomCollectionAt(const battle::RoomTopologyLocation& location) {
    // A missing mode or floor, an empty room list or an unknown room type gives the default
    // category, so a damage record can still be made for the room.
    const auto mode = GameCoreFacade::Level.GetMode();
    const Ref<battle::Floor> floor = mode ? mode->LocateFloor(location) : nullptr;
    if (!floor || floor->RoomList.empty()) return {};
    const auto type = battle::ConfigData().GetRoomTypeByID(floor->RoomList[0]->RoomTypeID);
    return type ? type->RoomCollection : config::RoomCollection{};
}

// Types without a case of their own share SkillSlot::None, so OnUsedSkill still counts them, but
// together under one key.
SkillSlot SlotOfSkillType(SkillType type) {
    switch (type) {
    case SkillType::Effect: return SkillSlot::CEffect;
    case SkillType::Normal: return SkillSlot::Attack;
    case SkillType::Powerful: return SkillSlot::Smash;
    case SkillType::Ultimate: return SkillSlot::Special;
    case SkillType::Roll: return SkillSlot::Dodge;
    case SkillType::Shield: return SkillSlot::Shield;
    case SkillType::Amulet: return SkillSlot::Amulet;
    default: return SkillSlot::None;
    }
}

// For the trophy hand-offs the result is an offset from aDiebRelay: a switchType of 0 gives
// aDiebRelay itself, 2 the value two after it. This needs five consecutive values in RelayType,
// and anything outside 0 to 4 throws. The other hand-off types ignore switchType.
RelayType ToRelayType(HeroHandOffType type, int32_t switchType) {
    switch (type) {
    case HeroHandOffType::Dead: return RelayType::DeadRelay;
    case HeroHandOffType::Relay: return RelayType::RoomRelay;
    case HeroHandOffType::RacingTrophyRelayEnterRoom:
    case HeroHandOffType::RacingTrophyRelay:
        if (switchType < 0 || switchType > 4) throw ArgumentOutOfRangeException("switchType");
        return RelayType{static_cast<int32_t>(RelayType::aDiebRelay) + switchType};
    }
    // If execution goes on after the assert, an unknown type is treated as a room relay in the
    // RelayType parameter, though OnHeroHandOff doesn't count it in heroChangedTime_.
    GAME_ASSERT(false, Format("{0}没有对应RelayType接力类型", type));
    return RelayType::RoomRelay;
}

// These conditions depend on values that change while the room is being fought.
// GetDpCurRoomTypeQuestList leaves them out when it selects quests, because early in a room they
// would reject a quest that can still be achieved: a kill count of 0 says nothing yet about a
// target of 10.
bool IsRoomCounter(const config::QuestCondition& condition) {
    constexpr ParamType counters[] = {ParamType::RoomFightTime, ParamType::RoomKillCount,
                                      ParamType::GetDamageInCurrentRoom, ParamType::RoomCollectedCountWithLifeChanged,
                                      ParamType::RoomUseSkillCount};
    return std::ranges::count(counters, condition.InputValue1) > 0;
}

// Merges by key and then empties the source, so a second call with nothing new adds nothing. A key
// with no ids is carried over too: a monster that was killed without buffs must still be known as
// killed.
void MoveSets(IdSets& from, IdSets& to) {
    for (const auto& [key, ids] : from) {
        std::vector<int32_t>& set = to[key];
        for (const int32_t id : ids) AddToSet(set, id);
    }
    from.Clear();
}

} // namespace

void DPTaskEventHandler::SetParams(std::initializer_list<std::pair<ParamType, DPTaskContext::Param>> params) {
    for (const auto& [type, value] : params) context_.SetInputParam(type, value);
}

void DPTaskEventHandler::AddBuffsOf(battle::ICreatureInfo* creature, IdSets& buffsByRole) {
    // The entry is created even if the creature has no buffs, because the key alone records that
    // this role was met. A null creature would be filed under role 0.
    std::vector<int32_t>& buffIDs = buffsByRole[RoleIDOf(creature)];
    for (const battle::IBuffInfo* buff : context_.BuffsOf(creature)) AddToSet(buffIDs, buff->DataID());
}

// Creates the record on first use. Returns null without a room.
RoomDamage* DPTaskEventHandler::CurrentRoomDamage() {
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    if (!room) return nullptr;
    if (RoomDamage* record = roomDamages_.Find(room->Location())) return record;
    // The index is the number of records before this one is added, so rooms are numbered 0, 1, 2
    // in the order of their first record. Restore sorts by it to rebuild that order.
    const RoomDamage first{.index = roomDamages_.Count(), .roomType = RoomCollectionAt(room->Location())};
    return &roomDamages_.Add(room->Location(), first);
}

// --- the fight

void DPTaskEventHandler::OnMonsterDied(const battle::KillInfo& kill) {
    // The killed creature must not be null, as it is dereferenced below. The killer may be
    // missing, which gives KillerID 0.
    battle::ICreatureInfo* killed = kill.killedMonster;
    AddBuffsOf(killed, room_.killedMonsters);
    killedMonsterCount_++;
    // Kept in a member because the MonsterResName parameter is only a view of the text, and the
    // context holds it beyond this call.
    killedModelName_ = killed->InternalCfg() ? killed->InternalCfg()->modelName : "";

    const SkillType rootSkill = kill.sourceInfo.rootSkillType;
    // Clearing has to come before both groups of parameters, or it would wipe what
    // SetMonsterDiedInputParam has just set.
    context_.ClearInputParam();
    context_.SetMonsterDiedInputParam(kill);
    // NeverAttackedMonster relies on monsterUsedSkill_, which OnUsedSkill fills during the whole
    // fight. At most one of IsAttack, IsSmash and IsSpecial is true, and none is for a root skill
    // such as Roll. A creature without a config gets rank 0.
    SetParams(
        {{ParamType::KillerID, RoleIDOf(kill.killer)},
         {ParamType::MonsterID, RoleIDOf(killed)},
         {ParamType::MonsterResName, std::string_view(killedModelName_)},
         {ParamType::RoomLayoutID, CurrentLayoutIDs()},
         {ParamType::MonsterAttachedBuff, CreatureParam(killed)},
         {ParamType::HeroAttachedBuff, CreatureParam(kill.killer)},
         {ParamType::IsCrit, kill.crit},
         {ParamType::IsBackstab, kill.backstab},
         {ParamType::IsFullLifeKill, kill.fullLifeKilled},
         {ParamType::IsAttack, rootSkill == SkillType::Normal},
         {ParamType::IsSmash, rootSkill == SkillType::Powerful},
         {ParamType::IsSpecial, rootSkill == SkillType::Ultimate},
         {ParamType::ElementType, static_cast<int32_t>(kill.sourceInfo.elementType)},
         {ParamType::NeverAttackedMonster, !monsterUsedSkill_.contains(killed->CreatureID())},
         {ParamType::MonsterRank, killed->ExternalCfg() ? static_cast<int32_t>(killed->ExternalCfg()->Rank) : 0}});
    Trigger(QuestOccasion::KillMonster);
    // Has to follow the trigger: if quests of the current room are being followed, this replaces
    // the kill's parameters with those of the room.
    CheckAndRefreshGateOpenDpQuestProgressCounter();
}

void DPTaskEventHandler::OnUsedSkill(battle::ISkillInfo* skill) {
    const battle::ICreatureInfo* owner = skill ? skill->OwnerInfo() : nullptr;
    if (!owner) return;
    if (owner->Group() == battle::CharacterGroup::OppsiteSide) {
        // A skill without power doesn't make the monster an attacker, so one that has used nothing
        // else still counts as never having attacked when it dies.
        if (const auto data = skill->GetSkillData(); data && data->power > 0)
            monsterUsedSkill_.insert(owner->CreatureID());
        return;
    }
    const battle::ICreatureInfo* player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    // Skills of other creatures on the player's side don't count. Once the room's gate has opened
    // its counter has been cleared, and a skill used after that would be counted towards the next
    // room. Before the first gate lastLocation_ is empty and equals no location.
    if (owner != player || (room && room->Location() == lastLocation_)) return;
    playerUseSkillCurRoom_[SlotOfSkillType(skill->Type())]++;
    CheckAndRefreshGateOpenDpQuestProgressCounter();
}

void DPTaskEventHandler::OnPlayerGetDamage(battle::SourceType sourceType, int32_t sourceID,
                                           battle::ICreatureInfo* sourceCreature) {
    // Without a room there is no record to count in, but the source of the damage is still noted
    // below.
    if (RoomDamage* record = CurrentRoomDamage()) record->damageCount++;
    AddToSet(room_.damageSources[static_cast<int32_t>(DPTaskContext::ToQuestDamageType(sourceType))], sourceID);
    // Damage without a creature behind it must not reach AddBuffsOf, which would record an
    // attacker with role 0.
    if (sourceCreature) AddBuffsOf(sourceCreature, room_.attackers);
    CheckAndRefreshGateOpenDpQuestProgressCounter();
}

void DPTaskEventHandler::OnPlayerHasBeenCollected(battle::SourceType sourceType, int32_t sourceID, bool isLifeKept) {
    using config::LifeChangeType;
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    const battle::RoomTopologyLocation location = room ? room->Location() : battle::RoomTopologyLocation();
    // One entry is added per hit, repeated sources included, since GetHeroHurtTimes counts
    // entries. A hit that changed life by zero is stored as LifeIncrease. Without a room the entry
    // gets a default location.
    playerCollected_[DPTaskContext::ToQuestDamageType(sourceType)].push_back(
        {sourceID, isLifeKept ? LifeChangeType::LifeIncrease : LifeChangeType::LifeDecrease, location});
    // The damage count is looked up without creating a record, unlike in CurrentRoomDamage.
    // NeverCollected is a pointer to the member, so the hit just added is already visible to the
    // conditions.
    SetParams({{ParamType::RoomLayoutID, FirstLayoutID()},
               {ParamType::GetDamageInCurrentRoom, roomDamages_.GetOr(location).damageCount},
               {ParamType::NeverCollected, &playerCollected_}});
    Trigger(QuestOccasion::CollectedBySkillOrEffect);
    // Both refreshes may clear the parameters and set their own, so they come after the trigger
    // that needs those of the hit.
    CheckAndRefreshGateOpenDpQuestProgressCounter();
    CheckAndRefreshQuitBattleDpQuestProgressCounter();
}

void DPTaskEventHandler::OnPlayerSummoned(battle::ICreatureInfo* creature) {
    GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] OnPlayerSummoned");
    context_.ClearInputParam();
    SetParams({{ParamType::MonsterID, RoleIDOf(creature)}});
    Trigger(QuestOccasion::PlayerSummoned);
}

void DPTaskEventHandler::OnQuickKill() {
    GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] OnQuickKill");
    Trigger(QuestOccasion::QuickKill);
}

void DPTaskEventHandler::OnTickEvent() {
    if (battle::GameEnvironment::Status() == battle::GameStatus::End) return;
    SetParams({{ParamType::RoomFightTime, RoomFightSeconds()},
               {ParamType::AdventureTime, AdventureSeconds()},
               {ParamType::RoomLayoutID, FirstLayoutID()}});
    Trigger(QuestOccasion::UpdatePerSec);
    // No event tells of a relic that was bought or found.
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    const size_t relics = player ? player->Relics.size() : 0;
    // The exchange stores the new number and compares it with the old one, so the refresh runs
    // only on ticks where the number differs. One relic swapped for another within a tick goes
    // unnoticed here. After a restore the stored number starts at 0, so the first tick with relics
    // refreshes the counts.
    if (std::exchange(countedRelics_, relics) != relics) CheckAndRefreshQuitBattleDpQuestProgressCounter();
}

// --- what the player gains and changes

void DPTaskEventHandler::OnAdventureTokenChanged(config::Token tokenType, int32_t deltaValue, int32_t currentValue) {
    context_.ClearInputParam();
    context_.SetTokenChangeInfo(tokenType, deltaValue, currentValue);
    // The amount has no sign: gaining 30 and spending 30 both pass 30, and the direction is left
    // to the token parameters. INT32_MIN has no positive counterpart, so it is raised to
    // -INT32_MAX first and gives 2147483647.
    Trigger(QuestOccasion::TokenChangeWithPostfix, std::abs(std::max(deltaValue, -INT32_MAX)));
}

void DPTaskEventHandler::OnEnhancedSkill() {
    GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] OnEnhancedSkill");
    // Incremented before it is passed on, so the first enhancement is checked with 1.
    SetParams({{ParamType::EnhancedSkillTimes, ++enhancedSkillTime_}});
    Trigger(QuestOccasion::EnhancedSkill);
}

void DPTaskEventHandler::OnRelicChanged(int32_t changedCount) {
    GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] OnRelicChanged changedCount:{0}", changedCount);
    // The total and the list of single changes cover the whole run, while the conditions checked
    // here see just this change. The list reaches them through the parameters of the run's end.
    relicChangedCount_ += changedCount;
    relicChangedTimes_.push_back(changedCount);
    context_.ClearInputParam();
    SetParams({{ParamType::ChangedRelicNum, changedCount}});
    Trigger(QuestOccasion::RelicChanged);
}

void DPTaskEventHandler::OnHeroHandOff(int32_t oldHeroID, int32_t newHeroID, HeroHandOffType type,
                                       engine::Table* args) {
    if (oldHeroID == newHeroID) return;
    GAME_LOG_T(LogTag::DPTaskEvent, "英雄换手，oldHeroID:{0},newHeroID:{1}", oldHeroID, newHeroID);
    // An invalid switch type throws here, before either counter has changed. Without args the type
    // is 0.
    const RelayType relay = ToRelayType(type, args ? args->GetInt32("TrophySwitchType") : 0);
    SetParams({{ParamType::RelayType, static_cast<int32_t>(relay)}});
    // A relay raises both counters, other hand-offs only heroHandOffTime_: one relay and one death
    // give 1 and 2. Neither is a parameter of this occasion; OnQuitAdventureSetInputParam passes
    // them on.
    if (type == HeroHandOffType::Relay) {
        heroChangedTime_++;
        GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] 营地选择换手");
    }
    heroHandOffTime_++;
    Trigger(QuestOccasion::HeroChange);
}

// --- the end of a room

void DPTaskEventHandler::OnGateOpen() {
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    if (!room) return GAME_ERROR("GameCoreFacade.Level.GetCurrentRoomInfo();获取房间信息为空");
    if (room->Location() == lastLocation_)
        return GAME_LOG_T(LogTag::DPTaskEvent, "触发多次开启传送门时间，不再判断该房间的开启传送门任务流程");
    // Set before the quests are checked, so a repeated gate event for the same room stops at the
    // test above and the room is judged once.
    lastLocation_ = room->Location();
    GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] OnGateOpen roomFightTime:{0}", RoomFightSeconds());
    OnGateOpenSetInputParam();
    Trigger(QuestOccasion::ShowGateWithPostfix);
    CheckAndRefreshGateOpenDpQuestProgressCounter();
    ReportNpcQuests();
    // Must come last: the parameters point into the room's sets, and the refresh above needs the
    // list of followed quests, both of which are emptied here.
    ClearRoomCounter();
}

void DPTaskEventHandler::OnGateOpenSetInputParam() {
    // Called for its side effect too: a room left without damage gets a record with count 0, so it
    // appears in the sequence of rooms that GetDamageInAdjacentRoom is given.
    const RoomDamage* damage = CurrentRoomDamage();
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    // A member rather than a local, because the parameter below is a span over it and is read
    // after this method has returned.
    roomChallengeIDs_.clear();
    if (const auto challenges = battle::GameSystemManager::Get<battle::RoomChallengeSubSystem>())
        for (const config::RoomChallengeDefine* challenge : challenges->GetCurRoomChallengeDefines())
            roomChallengeIDs_.push_back(challenge->ID);

    battle::ICreatureInfo* player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
    context_.ClearInputParam();
    // The sets and records are passed as pointers and follow later changes, but numbers such as
    // the kill count are copies. That is why this method runs again before each refresh of the
    // room's quests.
    SetParams({{ParamType::GetDamageInAdjacentRoom, &roomDamages_},
               {ParamType::NeverKillThatMonster, &room_.killedMonsters},
               {ParamType::NeverGetThatDamageSource, &room_.damageSources},
               {ParamType::RoomFightTime, RoomFightSeconds()},
               {ParamType::RoomLayoutID, CurrentLayoutIDs()},
               {ParamType::RoomKillCount, killedMonsterCount_},
               {ParamType::NeverBeAttackedByThatMonster, &room_.attackers},
               {ParamType::RoomChallengeEventID, std::span<const int32_t>(roomChallengeIDs_)},
               {ParamType::HeroAttachedBuff, CreatureParam(player)},
               {ParamType::GetDamageInCurrentRoom, damage ? damage->damageCount : 0},
               {ParamType::NeverCollected, &playerCollected_},
               {ParamType::RoomUseSkillCount, &playerUseSkillCurRoom_},
               {ParamType::RoomRiftID, room ? room->Location().riftID : 0}});
}

// The room's sets are added to those of the fight before the next room starts. Emptying
// curRoomTypeQuests_ also ends the live counting: later events return early from the refresh until
// GetDpCurRoomTypeQuestList fills it again.
void DPTaskEventHandler::ClearRoomCounter() {
    MoveSets(room_.damageSources, fight_.damageSources);
    MoveSets(room_.killedMonsters, fight_.killedMonsters);
    MoveSets(room_.attackers, fight_.attackers);
    killedMonsterCount_ = 0;
    playerUseSkillCurRoom_.clear();
    curRoomTypeQuests_.clear();
}

DPTaskEventHandler::Quests DPTaskEventHandler::GetDpCurRoomTypeQuestList() {
    // This clears the parameters of the last event, and the conditions below are checked against
    // the room as it is now.
    OnGateOpenSetInputParam();
    curRoomTypeQuests_.clear();
    for (const Ref<QuestData>& quest : quests_) {
        if (!QuestDataHelper::IsDpCurRoomTypeQuest(*quest)) continue;
        const config::QuestDefine& define = *quest->QuestCfg();
        std::vector<config::QuestCondition> aboutTheRoom;
        std::ranges::remove_copy_if(define.Condition, std::back_inserter(aboutTheRoom), IsRoomCounter);
        // A quest whose check throws is left out of the list, and the loop goes on with the next
        // one.
        Guarded(*quest, [&] {
            if (QuestConditionChecker(context_).CheckQuestCondition(aboutTheRoom, define.ConditionRelation))
                curRoomTypeQuests_.push_back(quest);
        });
    }
    return curRoomTypeQuests_;
}

void DPTaskEventHandler::CheckAndRefreshGateOpenDpQuestProgressCounter() {
    // Returning here also leaves the current event's parameters untouched.
    if (curRoomTypeQuests_.empty()) return;
    OnGateOpenSetInputParam();
    // The size is read on each pass and the quest is held by its own Ref, so the loop tolerates a
    // list that changes while progress is counted.
    for (size_t i = 0; i < curRoomTypeQuests_.size(); i++) {
        const Ref<QuestData> quest = curRoomTypeQuests_[i];
        if (quest->IsFail) continue;
        // A quest accepted from an NPC in this room is counted without the validity test that the
        // others have to pass.
        if (IsNpcQuest(*quest) || !QuestDataHelper::IsDpQuestInvalid(*quest)) CountProgress(*quest);
    }
}

// --- the end of the run

void DPTaskEventHandler::OnQuitAdventure(QuitReason reason) {
    GAME_LOG_T(LogTag::DPTaskEvent, "[DPTaskEventHandler] OnQuitAdventure reason:{0} time:{1}", reason,
               AdventureSeconds());
    // Must precede the parameters, which point to the sets of the fight: what happened in a room
    // whose gate never opened would otherwise be missing from the final check.
    ClearRoomCounter();
    OnQuitAdventureSetInputParam(reason);
    Trigger(QuestOccasion::QuitBattleWithPostfix);
}

void DPTaskEventHandler::OnQuitAdventureSetInputParam(QuitReason reason) {
    context_.ClearInputParam();
    SetParams({{ParamType::IsLevelPassed, AdventureController::Instance().IsLevelPassed(levelID_)},
               {ParamType::QuitBattleType, static_cast<int32_t>(reason)},
               {ParamType::AdventureTime, AdventureSeconds()},
               {ParamType::NeverKillThatMonster, &fight_.killedMonsters},
               {ParamType::NeverGetThatDamageSource, &fight_.damageSources},
               {ParamType::NeverCollected, &playerCollected_},
               {ParamType::NeverBeAttackedByThatMonster, &fight_.attackers},
               {ParamType::RelicChangedTimes, &relicChangedTimes_},
               {ParamType::EnhancedSkillTimes, enhancedSkillTime_},
               {ParamType::HeroChangeTime, heroChangedTime_},
               {ParamType::HeroChangeTotalTime, heroHandOffTime_}});
    // Without a player creature CurrentHP stays unset, as the parameters were cleared above. Life
    // is read from the live property only after a pass; for other reasons, including the None of a
    // refresh during the run, the saved value is used.
    if (const auto creature = GameCoreFacade::Creature.GetPlayerCreatureInfo()) {
        const FP life = reason == QuitReason::Pass ? creature->BasicProperty()->GetExtra(battle::ExtraAttribute::CurHP)
                                                   : creature->SavedCurHP();
        SetParams({{ParamType::CurrentHP, life.ToInt()}});
    }
    if (const auto player = battle::RGDataManager::Instance().MyOwnPlayer())
        SetParams({{ParamType::TotalScore, player->Inventory.GetToken(config::Token::ScoreWithExtra)},
                   {ParamType::RelicAmount, static_cast<int32_t>(player->Relics.size())},
                   {ParamType::SilverAmount, player->Inventory.GetToken(config::Token::Silver)}});
}

void DPTaskEventHandler::CheckAndRefreshQuitBattleDpQuestProgressCounter() {
    const auto listening = successQuests_.find(QuestOccasion::QuitBattleWithPostfix);
    const auto level = battle::ConfigData().GetLevelByID(levelID_);
    if (listening == successQuests_.end() || !level) return;
    bool hasParams = false;
    // Iterates over a copy, so a change to the listening quests during the count can't invalidate
    // the loop.
    for (const Ref<QuestData>& quest : Quests(listening->second)) {
        if (QuestDataHelper::IsDpQuestInvalid(*quest) || !level->DPQuestID.Contains(quest->ID) ||
            !QuestDataHelper::HaveToCountDpQuestProgress(*quest))
            continue;
        // The parameters are built once, and only when a quest needs them, because this discards
        // those of the current event. They describe a run that ended now, but the fight's sets
        // hold just the rooms already cleared by ClearRoomCounter.
        if (!std::exchange(hasParams, true)) OnQuitAdventureSetInputParam(QuitReason::None);
        CountProgress(*quest);
    }
}

} // namespace client
