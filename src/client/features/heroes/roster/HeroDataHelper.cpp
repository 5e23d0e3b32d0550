/*
 * Works out what a hero can reach, afford and wear, which skills and affixes result, and whether
 * the hero screens show a red dot. It keeps no state: the answers come from the HeroData passed
 * in, the config tables and the controllers. The level questions all rest on SumOfGrowRows and
 * ExpUpToLevel, which count in 64 bits; ClampItemCount narrows the totals where a method returns
 * them. A null hero is a permitted argument throughout, but a hero whose HeroCfg is null is not,
 * as many methods read it unchecked.
 */
#include "client/features/heroes/roster/HeroDataHelper.h"

#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/FodderDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "config/records/HeroStoryDefine.h"
#include "config/records/TalentSetDefine.h"
#include "config/records/WeaponDefine.h"

#include <algorithm>

namespace client {

namespace {

// The sum of a column of HeroGrow over the levels from `first` up to, but not including, `end`.
int64_t SumOfGrowRows(int64_t first, int64_t end, int32_t config::HeroGrowDefine::*column) {
    // A row holds the cost of leaving its level, so going from 3 to 5 adds rows 3 and 4. If `end`
    // isn't above `first`, the sum is 0.
    int64_t sum = 0;
    for (const config::HeroGrowDefine& row : config::DataTableManager::Instance().ConfigData()->HeroGrow)
        if (row.Level >= first && row.Level < end) sum += row.*column;
    return sum;
}

int64_t ExpUpToLevel(const HeroData* hero, int64_t targetLv) {
    if (!hero || hero->Level >= targetLv) return 0;
    const int64_t nextLv = int64_t{hero->Level} + 1;
    // CurExp counts within the level, so it is taken off the current row only. At level 3 with 40
    // experience, and rows of 100 and 150 for levels 3 and 4, reaching level 5 takes 60 + 150 =
    // 210.
    const int64_t missing = SumOfGrowRows(hero->Level, nextLv, &config::HeroGrowDefine::Exp) - hero->CurExp;
    // A hero may hold more than the current row asks for. The difference is then held at 0, and
    // the surplus isn't set against the later rows.
    return std::max<int64_t>(missing, 0) + SumOfGrowRows(nextLv, targetLv, &config::HeroGrowDefine::Exp);
}

// Takes no account of the level caps.
int32_t NextLevelOf(const HeroData* hero) {
    return hero ? ClampItemCount(int64_t{hero->Level} + 1) : 0;
}

std::vector<int32_t> AwakenAffixesOf(const HeroData* hero, bool allHeroEffectOnly) {
    if (!hero) return {};
    std::vector<int32_t> affixes;
    for (const int32_t id : hero->AwakenedList) {
        const auto row = config::DataTableManager::Instance().ConfigData()->GetHeroAwakenByID(id);
        // Awakenings without a table row are left out, so the result can be shorter than
        // AwakenedList.
        if (row && (row->AllHeroEffect || !allHeroEffectOnly)) affixes.push_back(row->AffixesID);
    }
    return affixes;
}

bool StoneSlotHasStrongRedDot(const HeroData& hero, config::SkillStoneType slot) {
    SkillStoneController& stones = SkillStoneController::Instance();
    // Asked before the slot is tested, so a possible morph shows the dot even where the slot
    // doesn't count as open.
    if (stones.EquippedSkillStoneCanMorph(slot)) return true;
    if (!HeroController::Instance().IsStoneSlotOpen(hero, slot)) return false;
    const Maybe<SkillStone> worn = hero.GetEquippedSkillStoneByType(slot);
    if (worn && SkillStoneHelper::CanEnhance(worn)) return true;
    // Only the amulet slot can be open and empty.
    const bool isEmpty = hero.GetStoneUID(slot) == 0;
    // A stone of this slot's type gives a dot for its own sake, or because the slot is empty and
    // no hero wears the stone. A free stone alone gives none while the slot is filled.
    return std::ranges::any_of(stones.GetAllSkillStones(), [&](const Ref<SkillStone>& stone) {
        return stone->SkillStoneType() == slot &&
               (stones.HasStrongRedDot(*stone) || (isEmpty && !SkillStoneHelper::Owner(stone.Get())));
    });
}

} // namespace

bool HeroDataHelper::IsActivated(const HeroData* hero) {
    return hero && hero->IsActivated();
}

bool HeroDataHelper::CanActivate(const HeroData* hero) {
    // An owned hero is refused before the fodder is looked at, so holding enough for a second
    // activation changes nothing.
    return hero && !hero->IsActivated() &&
           FodderController::Instance().IsEnough(hero->HeroCfg()->ActivationFodderID,
                                                 hero->HeroCfg()->ActivationFodderNum);
}

std::vector<int32_t> HeroDataHelper::GetHeroStoryQuestIDList(const HeroData* hero) {
    std::vector<int32_t> quests;
    for (const config::HeroStoryDefine& story : config::DataTableManager::Instance().ConfigData()->HeroStory)
        if (hero && story.HeroID == hero->ID) quests.push_back(story.QuestID);
    return quests;
}

// --- levels

int32_t HeroDataHelper::GetHeroExpCostFodderID(const HeroData* hero) {
    return hero ? hero->HeroCfg()->LevelUpFodderID : 0;
}

int32_t HeroDataHelper::Fodder2HeroExpExchangeRatio(const HeroData* hero) {
    const auto fodder = config::DataTableManager::Instance().ConfigData()->GetFodderByID(GetHeroExpCostFodderID(hero));
    // At least 1, also without a fodder row or with a worth of 0, because GetNeedFodderNumUpToLv
    // divides by the result.
    return fodder ? std::max(fodder->Exp, 1) : 1;
}

int32_t HeroDataHelper::GetNeedExpNumUpToLv(const HeroData* hero, int32_t targetLv) {
    return ClampItemCount(ExpUpToLevel(hero, targetLv));
}

int32_t HeroDataHelper::GetNeedFodderNumUpToLv(const HeroData* hero, int32_t targetLv) {
    if (!hero) return 0;
    const int32_t worth = Fodder2HeroExpExchangeRatio(hero);
    // Rounds up, since fodder is spent whole: 210 experience at 50 a piece gives 259 / 50 = 5
    // pieces. If nothing is missing, 49 / 50 gives 0.
    return ClampItemCount((ExpUpToLevel(hero, targetLv) + worth - 1) / worth);
}

int32_t HeroDataHelper::GetNeedGoldNumUpToLv(const HeroData* hero, int32_t targetLv) {
    // Gold is counted by whole rows: unlike the experience, it doesn't shrink with the progress
    // made within the current level.
    return hero ? ClampItemCount(SumOfGrowRows(hero->Level, targetLv, &config::HeroGrowDefine::CostGold)) : 0;
}

int32_t HeroDataHelper::GetNextLvNeedExpNum(const HeroData* hero) {
    return GetNeedExpNumUpToLv(hero, NextLevelOf(hero));
}

int32_t HeroDataHelper::GetNextLvNeedFodderNum(const HeroData* hero) {
    return GetNeedFodderNumUpToLv(hero, NextLevelOf(hero));
}

int32_t HeroDataHelper::GetNextLvNeedGoldNum(const HeroData* hero) {
    return GetNeedGoldNumUpToLv(hero, NextLevelOf(hero));
}

int32_t HeroDataHelper::GetUpToLvByExpNum(const HeroData* hero, int64_t exp) {
    if (!hero) return 0;
    // With nothing to add, the hero stays at the present level, whatever the cap says.
    if (exp == 0) return hero->Level;
    const int32_t cap = HeroData::HeroMaxLevel();
    for (int32_t level = std::max(hero->Level, 0); level < cap - 1; level++) {
        // Measured from the hero's present state each time, so this is the total up to the next
        // level tried and not the cost of that one step.
        const int64_t need = ExpUpToLevel(hero, level + 1);
        if (need > exp) return level;
        if (need == exp) return level + 1;
    }
    return cap;
}

int32_t HeroDataHelper::GetUpToLvByResource(const HeroData* hero) {
    if (!hero) return 0;
    const int64_t held = FodderController::Instance().GetCount(GetHeroExpCostFodderID(hero));
    // Looks at the fodder only; whether the gold suffices must be asked separately. `held` is 64
    // bits wide so that the product is too.
    return GetUpToLvByExpNum(hero, held * Fodder2HeroExpExchangeRatio(hero));
}

int32_t HeroDataHelper::GetLevelAfterReturn(const HeroData* hero) {
    if (!hero) return 0;
    // Takes the returned fodder's worth off the experience and undoes levels while the result is
    // negative. At level 5 with 20 experience, 6 pieces worth 50 leave -280; rows 4, 3 and 2 of
    // 150, 100 and 80 bring that to -130, -30 and 50, so the hero ends at level 2.
    int64_t exp = hero->CurExp - int64_t{hero->AccConsumeHeroExpCostFodderNum} * Fodder2HeroExpExchangeRatio(hero);
    int32_t level = hero->Level;
    while (exp < 0 && --level > 0) exp += SumOfGrowRows(level, level + 1, &config::HeroGrowDefine::Exp);
    return level;
}

bool HeroDataHelper::IsHeroExpOverflow(const HeroData* hero) {
    const auto row =
        hero ? config::DataTableManager::Instance().ConfigData()->GetHeroGrowByLevel(hero->Level) : nullptr;
    // Exactly filling the level counts as well: 100 of 100 is true. A level without a row gives
    // false.
    return row && hero->CurExp >= row->Exp;
}

// --- weapons and stones

bool HeroDataHelper::CanEquipWeapon(const HeroData* hero, const WeaponData* weapon) {
    return hero && weapon && hero->HeroCfg()->WearWeaponType.Contains(weapon->WeaponType());
}

bool HeroDataHelper::CanEquipSkillStone(const HeroData* hero, const SkillStone* stone) {
    if (!hero || !stone) return false;
    // For a dedicated stone only its hero matters; the element isn't compared.
    if (stone->IsDedicated()) return stone->DedicatedToHeroID() == hero->ID;
    return hero->HeroCfg()->WearSkillStoneElementType.Contains(stone->ElementType());
}

std::optional<SkillData> HeroDataHelper::AttackSkill(const HeroData* hero) {
    const Ref<Weapon> weapon = hero ? hero->CurEquippedWeapon() : nullptr;
    // AttackID runs parallel to WearWeaponType: a weapon of the second type listed takes the
    // second attack. The weapon's own attack stands in where the hero's list has no entry. Without
    // a weapon the index is -1, which ends in no skill.
    const int32_t index = weapon ? hero->HeroCfg()->WearWeaponType.IndexOf(weapon->WeaponType()) : -1;
    if (index < 0) return std::nullopt;
    return SkillData(hero->HeroCfg()->AttackID.Get(index, weapon->WeaponDefine()->AttackID));
}

std::optional<SkillData> HeroDataHelper::SmashSkill(const HeroData* hero) {
    return hero ? HeroController::GetSkillDataBySkillStoneID(hero->SmashStoneUID()) : std::nullopt;
}

std::optional<SkillData> HeroDataHelper::SpecialSkill(const HeroData* hero) {
    return hero ? HeroController::GetSkillDataBySkillStoneID(hero->SpecialStoneUID()) : std::nullopt;
}

// --- awakenings and talents

std::vector<int32_t> HeroDataHelper::GetAffixesIDFromAwaken(const HeroData* hero) {
    return AwakenAffixesOf(hero, false);
}

std::vector<int32_t> HeroDataHelper::GetAllHeroAffectAffixIDFromAwaken(const HeroData* hero) {
    return AwakenAffixesOf(hero, true);
}

std::vector<int32_t> HeroDataHelper::GetAffixesIDFromTalent(const HeroData* hero) {
    return hero ? hero->TalentSetData->GetActiveAffixList() : std::vector<int32_t>();
}

std::vector<int32_t> HeroDataHelper::GetAllHeroAffectAffixIDFromTalent(const HeroData* hero) {
    // Locked heroes contribute nothing to the others, whereas GetAffixesIDFromTalent asks the tree
    // of a locked hero too.
    return IsActivated(hero) ? hero->TalentSetData->GetAllHeroAffectAffixList() : std::vector<int32_t>();
}

OrderedMap<int32_t, int32_t> HeroDataHelper::GetHeroAllActivatedTalentCostFodderDic(const HeroData* hero) {
    if (!hero) return {};
    OrderedMap<int32_t, int32_t> costs;
    for (const TalentNodeData* node : hero->TalentSetData->NodeDataList()) {
        if (!node->IsActivatedTalent() || !node->IsCostFodder()) continue;
        // Nodes that cost the same fodder share an entry: costs of 20 and 30 become 50. The sum is
        // made in 64 bits and clamped at each step, so it can't wrap.
        int32_t& cost = costs[node->TalentSetDefine()->CostGoodsID];
        cost = ClampItemCount(int64_t{cost} + node->TalentSetDefine()->CostGoodsNum);
    }
    return costs;
}

int32_t HeroDataHelper::GetHeroResetAllTalentCostFodderNum(const HeroData* hero) {
    int64_t spent = 0;
    // Adds up the pieces regardless of their kind, so 50 of one fodder and 20 of another are
    // passed on as 70. The table's maximum then limits the price, not the amount spent.
    for (const auto& [id, count] : GetHeroAllActivatedTalentCostFodderDic(hero)) spent += count;
    return std::min(config::Global::Define()->TalentResetMaxFodderNum,
                    PublicTalentController::GetResetTalentCostFodderNum(ClampItemCount(spent)));
}

// --- red dots

bool HeroDataHelper::HeroAbilityTabShowStrongRedDot() {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    const Ref<Weapon> worn = hero ? hero->CurEquippedWeapon() : nullptr;
    // Without a fighting hero, or with its weapon lost, the tab shows no dot at all, even if a
    // stone would give one.
    if (!worn) return false;
    WeaponController& weapons = WeaponController::Instance();
    const auto slotHasDot = [&](config::SkillStoneType slot) { return StoneSlotHasStrongRedDot(*hero, slot); };
    const auto weaponHasDot = [&](const auto& weapon) { return weapons.HasStrongRedDot(*weapon); };
    // The first tests concern what is worn, but HasStrongRedDot is asked of every weapon in the
    // list, so one that the hero doesn't wear can light the tab.
    return worn->CanStrengthen() || weapons.EquippedWeaponCanMorph() ||
           std::ranges::any_of(HeroData::StoneSlots, slotHasDot) ||
           std::ranges::any_of(weapons.GetWeapons(), weaponHasDot) || weapons.HasAnyWeaponCanQuickAscend() ||
           SkillStoneController::Instance().HasAnyStoneCanQuickAscend();
}

bool HeroDataHelper::HeroAbilityTabShowNewTag() {
    WeaponController& weapons = WeaponController::Instance();
    SkillStoneController& stones = SkillStoneController::Instance();
    const auto isNewWeapon = [&](const auto& weapon) { return weapons.IsNewWeaponType(*weapon); };
    const auto isNewStone = [&](const auto& stone) { return stones.IsNewStoneType(*stone); };
    const auto slotHasNewStone = [&](config::SkillStoneType slot) {
        // New stones of a type that isn't unlocked don't raise the tag. The fighting hero plays no
        // part here, unlike in the red dot above.
        return HeroController::IsUnlockStoneType(slot) &&
               std::ranges::any_of(stones.GetSkillStonesByType(slot), isNewStone);
    };
    return std::ranges::any_of(weapons.GetWeapons(), isNewWeapon) ||
           std::ranges::any_of(HeroData::StoneSlots, slotHasNewStone);
}

bool HeroDataHelper::RetinueBagShowStrongTag() {
    return RetinueController::Instance().HasAnyStrongRedDot();
}

bool HeroDataHelper::RetinueBagShowNewTag() {
    return RetinueController::Instance().HasAnyOutsideNewTag();
}

} // namespace client
