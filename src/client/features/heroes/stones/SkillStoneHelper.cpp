/*
 * Answers questions about a skill stone from the config tables and the stone's own state: its
 * effects, level caps and prices, ascension materials and what a reset can give back. The
 * functions don't change the stone they are given, so views may ask freely while the controller
 * applies the changes. Prices come from LevelCosts, which both the checks and the price lists
 * share. SkillStoneController pays a fast-forward with the result of CanFastForwardEnhance, so a
 * change to that rule also changes what the client deducts.
 */
#include "client/features/heroes/stones/SkillStoneHelper.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/rundata/StoneProto.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/items/stuff/LevelCost.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "config/AscendLadder.h"
#include "config/AttributeColumns.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/SkillStoneGrowDefine.h"

namespace client::SkillStoneHelper {

using battle::ConfigData;
using battle::PropertyEffect;

namespace {

// Scans every row, so the order of the table doesn't matter. An empty table gives 0, and then no
// stone has a next level.
int32_t HighestLevelOfTable() {
    int32_t highest = 0;
    for (const config::SkillStoneGrowDefine& row : ConfigData().SkillStoneGrow) highest = std::max(highest, row.Level);
    return highest;
}

} // namespace

Maybe<HeroData> Owner(const SkillStone* stone) {
    // A unique id of 0 marks a stone that isn't owned, such as one built by ToSkillStone, so
    // nobody can be wearing it.
    if (!stone || stone->UID == 0) return nullptr;
    return HeroController::Instance().GetStoneWearer(stone->UID);
}

std::string OwnerIconUrl(const SkillStone* stone) {
    const Maybe<HeroData> owner = Owner(stone);
    return owner ? owner->Icon(IconType::MiniIcon) : "";
}

bool HasStrongRedDot(const SkillStone* stone) {
    return stone && SkillStoneController::Instance().HasStrongRedDot(*stone);
}

// Creates one affix for each entry of AffixTypes, in that order, and leaves the initial id at 0 if
// the proto has none for the type. Keys outside AffixTypes are dropped, and if a key is repeated
// the last entry counts.
Ref<SkillStone> ToSkillStone(const battle::StoneProto& stoneProto) {
    std::vector<SkillStoneAffix> affixes;
    for (const config::AffixesType type : AffixTypes) {
        affixes.push_back({0, type, 0});
        for (const auto& affix : stoneProto.AffixeList)
            if (static_cast<config::AffixesType>(affix.Key) == type) affixes.back().InitialID = affix.AffixeID;
    }
    return Make<SkillStone>(0, stoneProto.StoneID, stoneProto.AscendLv, stoneProto.StrengthenLv, false,
                            std::move(affixes), stoneProto.MorphLv);
}

// --- effects

std::vector<PropertyEffect> GetAllPropertyEffects(const SkillStone* stone) {
    if (!stone) return {};
    std::vector<PropertyEffect> effects =
        AttributeUtility::GetPropertyEffectsByAffixIDList(stone->GetAllActiveAffixes());
    for (const PropertyEffect& effect : GetPropertyEffects(stone->StoneID(), stone->EnhanceLv, stone->AscendID))
        effects.push_back(effect);
    return effects;
}

std::vector<PropertyEffect> GetPropertyEffects(int32_t stoneID, int32_t enhanceLv, int32_t ascendID) {
    const auto stone = ConfigData().GetSkillStoneByID(stoneID);
    const auto grow = ConfigData().GetSkillStoneGrowByLevel(enhanceLv);
    const auto ascend = ConfigData().GetSkillStoneAscendByID(ascendID);
    // One missing row voids the whole result, so a caller gets either every attribute or an empty
    // list.
    if (!stone || !grow || !ascend) {
        GAME_WARNING("读取配置出错，SkillStoneID:{0},SkillStoneGrow:{1},SkillStoneAscend:{2}", stoneID, enhanceLv,
                     ascendID);
        return {};
    }
    std::vector<PropertyEffect> effects;
    // For example, grow 100, Mul 1.5, Add 20 and stone 2 give (100 * 1.5 + 20) * 2 = 340. Without
    // both ascension columns the grown value is only multiplied by the stone's: 100 * 2 = 200. An
    // attribute that the grow table lacks still gets an entry.
    for (const config::Attribute attribute : config::AttributeColumnsOf<config::SkillStoneDefine>().Attributes()) {
        FP value;
        if (const auto grown = config::AttributeOf(*grow, attribute)) {
            const auto mul = config::AttributeOf(*ascend, attribute, config::AttributePrefix::Mul);
            const auto add = config::AttributeOf(*ascend, attribute, config::AttributePrefix::Add);
            value = mul && add ? FP(*grown) * FP(*mul) + FP(*add) : FP(*grown);
        }
        // The loop runs over the attribute columns of SkillStoneDefine itself, which is why this
        // lookup is dereferenced without a check.
        value = value * FP(*config::AttributeOf(*stone, attribute));
        effects.push_back({attribute, battle::BuffPropertyFormulaPos::BaseAdd, value});
    }
    return effects;
}

// --- levels

int32_t SkillStoneMaxEnhanceLv(int32_t characterLv) {
    const auto global = config::Global::Define();
    // Computed in 64 bits, so that a large level or parameter can't overflow before the table
    // limits it. With A = 2, B = 10 and character level 30 the cap is 70; a table that ends at
    // level 60 lowers it to 60.
    const int64_t cap = global->SkillStoneLvParamB + int64_t{characterLv} * global->SkillStoneLvParamA;
    return static_cast<int32_t>(std::min<int64_t>(cap, HighestLevelOfTable()));
}

bool IsMaxEnhanceLv(const SkillStoneBase* stone) {
    return stone && stone->EnhanceLv >= stone->MaxEnhanceLv();
}

bool HasNextEnhanceLv(const SkillStoneBase* stone) {
    return stone && stone->EnhanceLv < HighestLevelOfTable();
}

bool CanEnhance(const SkillStoneBase* stone) {
    if (!stone || IsMaxEnhanceLv(stone)) return false;
    const int32_t next = stone->EnhanceLv + 1;
    // With a range of a single level, AffordableLevel returns either `next` or the level it
    // started from.
    return LevelCosts::OfSkillStone(stone->GrowCostFodderID()).AffordableLevel(stone->EnhanceLv, next) == next;
}

bool CanFastForwardEnhance(const SkillStoneBase* stone, StuffData::Stuffs& costStuff, int32_t& fastForwardEnhanceLv) {
    // Both outputs are cleared before the first return, so a caller that reuses its variables
    // never sees an earlier price after a "false".
    costStuff.clear();
    fastForwardEnhanceLv = 0;
    if (!stone) return false;
    const LevelCosts costs = LevelCosts::OfSkillStone(stone->GrowCostFodderID());
    const int32_t level = costs.AffordableLevel(stone->EnhanceLv, stone->MaxEnhanceLv());
    if (level == stone->EnhanceLv) return false;
    fastForwardEnhanceLv = level;
    costStuff = costs.AsStuffs(costs.Between(stone->EnhanceLv, level));
    return true;
}

// --- ascension

int32_t GetAscendGeneralNeedFodderID(const SkillStoneBase* stone) {
    return stone ? stone->Needs().FodderID : 0;
}

bool CanAscendByAList(const SkillStone* ascendStone, const std::vector<Ref<SkillStone>>& stoneList,
                      bool useAscendFodder) {
    if (!ascendStone || ascendStone->IsMaxAscend()) return false;
    const AscensionNeeds needs = ascendStone->Needs();
    const auto isMaterial = [&](const Ref<SkillStone>& stone) {
        return needs.Accepts(ascendStone->Key(), stone->Key());
    };
    // If the step needs 3 stones and MissingAfterFodder() is 1, one accepted stone is enough with
    // fodder, but three are needed without it.
    return std::ranges::count_if(stoneList, isMaterial) >= (useAscendFodder ? needs.MissingAfterFodder() : needs.Num);
}

bool MeetAscendRequest(const SkillStone* ascendStone, const StuffData* material) {
    if (!ascendStone || !material) return false;
    // Fodder is matched by its id alone. Any other item must really be a SkillStone, or the cast
    // below yields null and the answer is "no".
    if (material->Type == config::GoodsType::Fodder) return material->ID == ascendStone->Needs().FodderID;
    const auto* stone = dynamic_cast<const SkillStone*>(material);
    return stone && !ascendStone->IsMaxAscend() && ascendStone->Needs().AcceptsByHand(ascendStone->Key(), stone->Key());
}

std::vector<std::pair<config::AffixesType, config::Quality>> GetNewActiveAffixesTypes(int32_t fromAscendID,
                                                                                      int32_t toAscendID) {
    auto before = ConfigData().GetSkillStoneAscendByID(fromAscendID);
    if (!before || !ConfigData().GetSkillStoneAscendByID(toAscendID)) {
        GAME_ERROR("找不到对应配置");
        return {};
    }
    const auto isOpen = &config::SkillStoneAscendExtension::GetAffixActiveStateByType;
    std::vector<std::pair<config::AffixesType, config::Quality>> opened;
    // Covers the steps after `fromAscendID` up to and including `toAscendID`, and relies on the
    // rows being in ascending order of ID. From 3 to 5 it compares row 4 with row 3, then row 5
    // with row 4; a slot first open in row 5 is reported with the quality of row 5. Equal or
    // reversed ids give an empty list.
    for (const config::SkillStoneAscendDefine& row : ConfigData().SkillStoneAscend) {
        if (row.ID <= fromAscendID || row.ID > toAscendID) continue;
        for (const config::AffixesType type : AffixTypes)
            if (!isOpen(before, type) && isOpen(&row, type)) opened.emplace_back(type, row.Quality);
        // Moving on to the row just handled keeps a slot that opened there from being reported
        // again by the later rows.
        before = &row;
    }
    return opened;
}

int32_t GetMinAscendLevelAtAscendQuality(config::Quality quality) {
    const auto first = config::AscendLadder(ConfigData().SkillStoneAscend).FirstOf(quality);
    return first ? first->Level : 0;
}

int32_t GetMinAscendIDAtAscendQuality(config::Quality quality) {
    const auto first = config::AscendLadder(ConfigData().SkillStoneAscend).FirstOf(quality);
    return first ? first->ID : 0;
}

// --- resets and re-rolls

bool CanResetAscendID(const SkillStoneBase* stone) {
    // A reset returns the stone to the first step of its current quality, so there must be a step
    // to lose. If the quality starts at level 4, a stone at level 6 qualifies and one at level 4
    // doesn't.
    return stone && GetMinAscendLevelAtAscendQuality(stone->Quality()) < stone->AscendLevel();
}

bool CanResetEnhanceLv(const SkillStoneBase* stone) {
    return stone && stone->EnhanceLv > 1;
}

bool CanReturnResource(const SkillStoneBase* stone) {
    return CanResetAscendID(stone) || CanResetEnhanceLv(stone);
}

StuffData::Stuffs GetResetEnhanceLvRecycleStuff(const SkillStoneBase* stone) {
    if (!CanResetEnhanceLv(stone)) return {};
    const LevelCosts costs = LevelCosts::OfSkillStone(stone->GrowCostFodderID());
    // Sums the price of the levels from 1 up to the present one, so it has to be asked before a
    // reset lowers the level.
    return costs.AsStuffs(costs.Between(1, stone->EnhanceLv));
}

bool CanEnterAffixesResetView(const SkillStoneBase* stone) {
    const auto global = config::Global::Define();
    // Compares ids rather than levels, which relies on ids rising with each ascension.
    if (!stone || stone->AscendID < global->SkillStoneResetNeedAscendID) return false;
    return LockGate::Of(Feature::SkillStoneReset).IsOpen();
}

int32_t GetRandomAffixesCountByAffixesType(const SkillStoneBase* stone, config::AffixesType affixesType) {
    if (!stone) return 0;
    return config::SkillStoneExtension::GetRandAffixesPoolByType(*stone->SkillStoneCfg(), affixesType).Count();
}

bool CanHaveAffix(const SkillStoneBase& stone, config::AffixesType affixesType) {
    // Both tests are needed: a fixed affix may have no pool to draw from, and a slot that is still
    // empty may have one.
    return stone.GetAffixInitialIDByType(affixesType) != 0 ||
           GetRandomAffixesCountByAffixesType(&stone, affixesType) != 0;
}

} // namespace client::SkillStoneHelper
