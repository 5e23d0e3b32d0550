/*
 * Answers questions about single records, from their own fields where these suffice and otherwise
 * through the tables of the current configuration. The queries keep no state, but those that go
 * through Current() need a group that has been loaded. Affix queries turn the slot into an index
 * into parallel arrays of member pointers, so one expression serves every slot.
 */
#include "config/DefineExtensions.h"

#include "base/Exceptions.h"
#include "base/Text.h"
#include "config/DataTableManager.h"
#include "config/GameDefEnumExtension.h"
#include "config/enums/AffixesType.h"
#include "config/enums/GoodsType.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/FloorDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/LocalizationDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/QuestDefine.h"
#include "config/records/RegionDefine.h"
#include "config/records/RoomDebtDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/SkillStoneDefine.h"

#include <algorithm>

namespace config {

namespace {

// Fetched anew for each query, so answers follow a switch of the group. A pointer kept here would
// go on reading the old configuration.
base::Maybe<const Config> Current() {
    return DataTableManager::Instance().ConfigData();
}

// The record fields for each slot, indexed by AffixesType.
constexpr bool SkillStoneAscendDefine::*ActiveFlags[] = {
    &SkillStoneAscendDefine::AdditionalAffixes, &SkillStoneAscendDefine::CoreAffixes,
    &SkillStoneAscendDefine::AdvancedAffixes, &SkillStoneAscendDefine::LegendAffixes,
    &SkillStoneAscendDefine::AncientAffixes};
// Must list the slots in the same order as ActiveFlags, because one index is used for all three
// arrays.
constexpr int32_t SkillStoneBaseDefine::*InitialAffixes[] = {
    &SkillStoneBaseDefine::AdditionalAffixesID, &SkillStoneBaseDefine::CoreAffixesID,
    &SkillStoneBaseDefine::AdvancedAffixesID, &SkillStoneBaseDefine::LegendAffixesID,
    &SkillStoneBaseDefine::AncientAffixesID};
constexpr List<int32_t> SkillStoneDefine::*Pools[] = {
    &SkillStoneDefine::RandAdditionalAffixes, &SkillStoneDefine::RandCoreAffixes,
    &SkillStoneDefine::RandAdvancedAffixes, &SkillStoneDefine::RandLegendAffixes,
    &SkillStoneDefine::RandAncientAffixes};
// Taken from ActiveFlags but also the bound for the other two arrays, so a new slot needs an entry
// in each of them.
constexpr size_t SlotCount = std::size(ActiveFlags);

// The cast turns negative values into huge ones, so a single comparison covers both ends: with
// five slots, 4 passes while 5 and -1 throw.
size_t SlotOf(AffixesType type) {
    const auto slot = static_cast<size_t>(type);
    if (slot >= SlotCount)
        throw base::ArgumentOutOfRangeException("type: " + std::to_string(static_cast<int32_t>(type)));
    return slot;
}

// For the log, which is in Chinese: the localised text, or the member's name if there is none.
std::string DisplayText(GoodsType type) {
    // An ID of 0 means no text and skips the look-up. A missing localisation row gives null as
    // well, and both cases end at the member's name.
    const int32_t id = GameDefEnumExtension::Text(type).ID;
    if (const auto text = id != 0 ? Current()->GetLocalizationByID(id) : nullptr)
        return std::string(text->ChineseSimplified);
    return base::Format("{0}", type);
}

} // namespace

// The level must have at least one mode.
int32_t LevelDefineExtension::GetFirstModeID(const LevelDefine& lvDefine) {
    return lvDefine.Modes[0];
}

base::Maybe<const RoomDebtDefine> RoomDebtDefineHelper::GetDebtDefine(int32_t debt) {
    // Relies on rows ascending by DebtNum: searching from the end, the first match is the highest
    // tier. With tiers 0, 100 and 500, a debt of 250 passes over 500 and returns the row of 100.
    // The local list only refers to the table's rows, so the returned pointer stays valid after it
    // is gone.
    const List<RoomDebtDefine> tiers = Current()->RoomDebt;
    for (int32_t i = tiers.Count() - 1; i >= 0; i--)
        if (tiers[i].DebtNum <= debt) return &tiers[i];
    return nullptr;
}

base::Maybe<const ModeDefine> FloorDefineExtension::GetModeByFloor(const FloorDefine& floorDefine) {
    return Current()->ModeOfFloor(floorDefine.ID);
}

// Both ends belong to the mode: floors 11 to 20 give 20 - 11 + 1 = 10.
int32_t ModeDefineExtension::GetTotalFloorCount(const ModeDefine& modeDefine) {
    return modeDefine.LastFloor - modeDefine.FirstFloor + 1;
}

int32_t LevelChallengeExtension::GetMaxLevel(const LevelChallengeDefine& define) {
    return Current()->MaxChallengeLevel(define.ID);
}

// The null and range tests must come before the array access. Unlike SlotOf, this accepts an
// unknown type and answers false.
bool SkillStoneAscendExtension::GetAffixActiveStateByType(const SkillStoneAscendDefine* define, AffixesType type) {
    return define && static_cast<size_t>(type) < SlotCount && define->*ActiveFlags[static_cast<size_t>(type)];
}

// The null test sits inside the predicate, so a null record counts 0 active slots.
int32_t SkillStoneAscendExtension::GetAffixActiveCount(const SkillStoneAscendDefine* define) {
    return static_cast<int32_t>(std::count_if(std::begin(ActiveFlags), std::end(ActiveFlags),
                                              [&](auto flag) { return define && define->*flag; }));
}

// SlotOf throws before the array is touched, so a bad type can't select a wrong field.
int32_t SkillStoneBaseExtension::GetInitAffixesIDByType(const SkillStoneBaseDefine& define, AffixesType type) {
    return define.*InitialAffixes[SlotOf(type)];
}

List<int32_t> SkillStoneExtension::GetRandAffixesPoolByType(const SkillStoneDefine& define, AffixesType type) {
    return define.*Pools[SlotOf(type)];
}

base::Maybe<const FlyEffectDefine> DefineHelper::GetFlyEffectDefineByTypeAndID(GoodsType type, int32_t id) {
    // The row with ID 0 serves as the default of its type. It may be missing too, so callers must
    // expect null even after the fallback.
    if (const auto own = Current()->GetFlyEffect1(type, id)) return own;
    if (const auto logger = DataConfigLogger::Logger)
        logger->Warning(
            base::Format("飞行特效的GoodsType和ID没有对应的配置,使用{0}默认的ID为0的配置", DisplayText(type)));
    return Current()->GetFlyEffect1(type, 0);
}

bool RegionDefineExtension::HasInfiniteMode(const RegionDefine& define) {
    return define.InfiniteLevelNumber > 0;
}

// FailOccasion counts as much as the regular occasions, and one match is enough. A null quest
// gives false.
bool QuestDefineExtension::IsDpQuest(const QuestDefine* define) {
    return define && (std::any_of(define->Occasion.begin(), define->Occasion.end(), IsDpQuestOccasion) ||
                      IsDpQuestOccasion(define->FailOccasion));
}

bool QuestDefineExtension::IsDpQuestOccasion(QuestOccasion occasion) {
    // Occasions not listed here, including members added to the enumeration later, count as false
    // until they get a case.
    switch (occasion) {
    case QuestOccasion::KillMonster:
    case QuestOccasion::HeroChange:
    case QuestOccasion::PlayerSummoned:
    case QuestOccasion::EnhancedSkill:
    case QuestOccasion::RelicChanged:
    case QuestOccasion::ShowGateWithPostfix:
    case QuestOccasion::QuitBattleWithPostfix:
    case QuestOccasion::TokenChangeWithPostfix:
    case QuestOccasion::UpdatePerSec:
    case QuestOccasion::CollectedBySkillOrEffect:
    case QuestOccasion::QuickKill: return true;
    default: return false;
    }
}

} // namespace config
