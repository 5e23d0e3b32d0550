/*
 * Lists the fields of the records that make up a BreakPoint, for the record macro from TypeInfo.h.
 * Smaller records such as BattleRelic and BattleSkill come before BattleBag and BattleHero, which
 * contain lists of such parts, and BreakPoint itself comes last, bringing together progress, bag,
 * heroes, buffs and triggers.
 */
#include "battle/rundata/BreakPoint.h"

#include "base/TypeInfo.h"

namespace battle {

// The lists are written by hand, so a member added to one of these types has to be added to its
// list as well. Names such as Heros, Affixs and EquipedHeroSkinID must be spelled as the members
// are.
BASE_RECORD_FIELDS(CycleState, Fixed_Timer, Fixed_EffectTimer, MonsterID, HasEvent)
BASE_RECORD_FIELDS(BasicData, LevelConstData, PlayerConstData, Cycle, InfiniteModeFloor, HeroID, Fixed_CurHP,
                   Fixed_MaxHP, Fixed_CurPower, CurRage, RandomSeed, EndLocation, Sequence, RevivalCount, RelayCount,
                   RescueCount, QuestID, SumChallengeValue, ExtraMonsterCounter, Cycles, IsDead,
                   IsBattleDataInitialized, AdventureWithDice, NpcQuestFailed, AttachedBuffs, ClosedRifts, PartnerCount)
BASE_RECORD_FIELDS(BattleRelic, UniqueID, ID, Level, AttType, AttValue, AttRawValue, Correction)
BASE_RECORD_FIELDS(BattleBag, Relics, StuffList)
BASE_RECORD_FIELDS(BattleSkill, Slot, ID, ShopLevel, EnchantTimes, ResetTimes, Affixs)
BASE_RECORD_FIELDS(BattleHero, HeroID, HeroTrialID, Level, EquipedHeroSkinID, EquipedMainWeaponID, EquipedSmashStoneID,
                   EquipedSpecialStoneID, EquipedAmuletStoneID, TrophyHeroType, Status, BattleData, AwakenID, TalentID,
                   Weapons, SmashStones, SpecialStones, AmuletStones, Equips, InitAffixIDList,
                   ExternalPropertyAdditions, Skills)
BASE_RECORD_FIELDS(BattleBuffState, BuffID, LastSeconds)
BASE_RECORD_FIELDS(BattleTriggerState, TriggerID, TriggerCount, SourceType, SourceUniqueID, HeroID, Fixed_Timer)
BASE_RECORD_FIELDS(BreakPoint, InitSequence, KeyData, Basic, Bag, Heros, Retinues, Npcs, BuffStates, TriggerStates,
                   CountedAffixes, RelicCards, Skins, GlobalTalent, UnlockedMainlineLevelID, Challenges, ChallengesPool,
                   MonsterPropertyAdditions, StartCostAdditions, CostSumAdditions, TokenNumAdditions,
                   CommonInitAffixIDList, CommonExternalPropertyAdditions)

} // namespace battle
