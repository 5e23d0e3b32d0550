// The state of a run at a save point, used to resume it, to replay it and to switch to another hero.
//
//   std::string text = ToJson(*breakPoint);            the client stores it compressed and encrypted
//   BreakPoint saved = FromJson<BreakPoint>(text);
//
// The fields are written in declaration order. Fields named Fixed_ contain raw FP values.
#pragma once

#include "base/Object.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/TriggerSourceType.h"
#include "battle/levels/RoomTopologyLocation.h"
#include "battle/rundata/BattleKeyData.h"
#include "battle/rundata/ChallengeProto.h"
#include "battle/rundata/CountedAffixeProto.h"
#include "battle/rundata/HeroProto.h"
#include "battle/rundata/InfiniteCounter.h"
#include "battle/rundata/LevelConstData.h"
#include "battle/rundata/NPCProto.h"
#include "battle/rundata/PlayerConstData.h"
#include "battle/rundata/RetinueProto.h"
#include "battle/rundata/StuffProto.h"
#include "config/enums/Correction.h"

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace battle {

// What the play mode that adds something at regular intervals has done so far.
struct CycleState {
    int64_t Fixed_Timer = 0;
    int64_t Fixed_EffectTimer = 0;
    std::vector<int32_t> MonsterID; // still to come
    bool HasEvent = false;          // waits for a room without one

    static std::span<const FieldInfo> DescribeFields();
};

struct BasicData {
    battle::LevelConstData LevelConstData;
    battle::PlayerConstData PlayerConstData;
    battle::InfiniteCounter InfiniteCounter; // not serialised; a loaded run restarts it
    int32_t Cycle = 0;
    int32_t InfiniteModeFloor = 0;
    int32_t HeroID = 0;
    int64_t Fixed_CurHP = 0;
    int64_t Fixed_MaxHP = 0;
    int64_t Fixed_CurPower = 0;
    int32_t CurRage = 0;
    int64_t RandomSeed = 0;
    RoomTopologyLocation EndLocation; // where the run resumes
    int32_t Sequence = 0;             // UniqueID
    int32_t RevivalCount = 0;
    int32_t RelayCount = 0;
    int32_t RescueCount = 0;
    int32_t QuestID = 0;
    int32_t SumChallengeValue = 0;
    std::vector<int32_t> ExtraMonsterCounter;
    std::vector<CycleState> Cycles; // older snapshots have none
    bool IsDead = false;
    bool IsBattleDataInitialized = false; // the combat values were copied from a creature
    bool AdventureWithDice = false;
    bool NpcQuestFailed = false;
    std::vector<int32_t> AttachedBuffs;
    std::vector<int32_t> ClosedRifts;
    int32_t PartnerCount = 0; // their state isn't saved

    static std::span<const FieldInfo> DescribeFields();
};

struct BattleRelic {
    int32_t UniqueID = 0;
    int32_t ID = 0;
    int32_t Level = 0;
    int32_t AttType = 0;  // Attribute
    int32_t AttValue = 0; // truncated parameter; the only value in older snapshots
    std::optional<int64_t> AttRawValue;
    config::Correction Correction{};

    static std::span<const FieldInfo> DescribeFields();
};

struct BattleBag {
    std::vector<BattleRelic> Relics;
    std::vector<StuffProto> StuffList;

    static std::span<const FieldInfo> DescribeFields();
};

struct BattleSkill {
    SkillSlot Slot = SkillSlot::None;
    int32_t ID = 0; // skill collection id; 0 for none
    int32_t ShopLevel = 0;
    int32_t EnchantTimes = 0;
    int32_t ResetTimes = 0;
    std::vector<int32_t> Affixs;

    static std::span<const FieldInfo> DescribeFields();
};

struct BattleHero {
    int32_t HeroID = 0;
    int32_t HeroTrialID = 0;
    int32_t Level = 0;
    int32_t EquipedHeroSkinID = 0;
    int32_t EquipedMainWeaponID = 0;
    int64_t EquipedSmashStoneID = 0;
    int64_t EquipedSpecialStoneID = 0;
    int64_t EquipedAmuletStoneID = 0;
    battle::TrophyHeroType TrophyHeroType = battle::TrophyHeroType::None;
    HeroStatus Status = HeroStatus::NotAppeared;
    HeroBattleData BattleData;
    std::vector<int32_t> AwakenID;
    std::vector<int32_t> TalentID;
    std::vector<WeaponProto> Weapons;
    std::vector<StoneProto> SmashStones;
    std::vector<StoneProto> SpecialStones;
    std::vector<StoneProto> AmuletStones;
    std::vector<EquipmentProto> Equips;
    std::vector<int32_t> InitAffixIDList;                  // always empty
    std::vector<PropertyEffect> ExternalPropertyAdditions; // always empty
    std::vector<BattleSkill> Skills;

    static std::span<const FieldInfo> DescribeFields();
};

// A permanent buff of the player's creature.
struct BattleBuffState {
    int32_t BuffID = 0;
    int32_t LastSeconds = 0;

    static std::span<const FieldInfo> DescribeFields();
};

// A trigger of the player's creature. They are saved in the order in which they act. Older snapshots only have those
// with a limited number of uses or a cooldown.
struct BattleTriggerState {
    int32_t TriggerID = 0;
    int32_t TriggerCount = 0;
    TriggerSourceType SourceType = TriggerSourceType::None;
    int32_t SourceUniqueID = 0;
    int32_t HeroID = 0;                 // the hero that has it; 0 for a relic's trigger
    std::optional<int64_t> Fixed_Timer; // time since the last use; older snapshots have none

    static std::span<const FieldInfo> DescribeFields();
};

class BreakPoint final : public CopyableObject {
public:
    int32_t InitSequence = 0; // UniqueID
    BattleKeyData KeyData;
    BasicData Basic;
    BattleBag Bag;
    std::vector<BattleHero> Heros;
    std::vector<RetinueProto> Retinues;
    std::vector<NPCProto> Npcs;
    std::vector<BattleBuffState> BuffStates;
    std::vector<BattleTriggerState> TriggerStates;
    std::vector<CountedAffixeProto> CountedAffixes;
    std::vector<int32_t> RelicCards;
    std::vector<int32_t> Skins;
    std::vector<int32_t> GlobalTalent;
    std::vector<int32_t> UnlockedMainlineLevelID;
    std::vector<ChallengeProto> Challenges;
    std::vector<ChallengeProto> ChallengesPool;
    std::vector<PropertyEffect> MonsterPropertyAdditions;
    std::vector<PropertyEffect> StartCostAdditions;
    std::vector<PropertyEffect> CostSumAdditions;
    std::vector<PropertyEffect> TokenNumAdditions;
    std::vector<int32_t> CommonInitAffixIDList; // always empty
    std::vector<PropertyEffect> CommonExternalPropertyAdditions;

    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
