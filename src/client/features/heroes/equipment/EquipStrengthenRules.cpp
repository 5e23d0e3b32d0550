/*
 * Works out what a piece is worth as material and whether the player can afford the next
 * strengthen level. A piece's worth has two parts: a base from its level and initial attributes,
 * and a share of the experience already put into it. CanReachNextLevel adds up materials from
 * cheapest to dearest until the missing experience is covered, and then compares the gold. It
 * changes nothing and picks no materials for the player.
 */
#include "client/features/heroes/equipment/EquipStrengthenRules.h"

#include "battle/combat/HeroExternelSystemCalc.h"
#include "battle/rundata/EquipmentProto.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/tokens/TokenController.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/EquipLvDataDefine.h"
#include "config/records/EquipStrengthenDefine.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>
#include <cmath>

namespace client {

int32_t EquipStrengthenRules::BaseExp(const EquipData& piece) {
    const auto level = piece.EquipLvDataCfg();
    return level ? level->EquipStrengthenExp.ForStep(int64_t{piece.InitAttributeNum} + 1) : 0;
}

// Adds the full cost of each level already passed to the progress towards the next. At strengthen
// level 3, rows below 3 count and the loop stops at row 3, so the table must be sorted by rising
// level.
int64_t EquipStrengthenRules::GatheredExp(const EquipData& piece) {
    int64_t exp = piece.StrengthenExp;
    for (const config::EquipStrengthenDefine& row :
         config::DataTableManager::Instance().ConfigData()->EquipStrengthen) {
        if (row.Lv >= piece.StrengthenLv) break;
        exp += row.LevelUpExp.Get(piece.Lv - 1);
    }
    return exp;
}

float EquipStrengthenRules::MaterialExp(const EquipData& piece) {
    return static_cast<float>(BaseExp(piece)) +
           static_cast<float>(GatheredExp(piece)) * config::Global::Define()->EquipStrengthenExpInheritCoeff;
}

float EquipStrengthenRules::GoldFor(float exp) {
    return std::ceil(exp * config::Global::Define()->EquipStrengthenExpConsumeGoldCoeff - 0.5f);
}

bool EquipStrengthenRules::CanReachNextLevel(const EquipData& piece, config::Quality highestQuality) {
    const auto step = piece.IsMaxStrengthen() ? nullptr : piece.EquipStrengthenCfg();
    if (!step) return false;
    const auto global = config::Global::Define();
    const auto missing = static_cast<float>(int64_t{step->LevelUpExp.Get(piece.Lv - 1)} - piece.StrengthenExp);
    const auto ownedGold = static_cast<float>(TokenController::Instance().GetToken(config::Token::Gold));
    float exp = 0;
    float gold = 0;

    for (const auto& [order, spare] : EquipmentBagController::Instance().GetPiecesInMaterialOrder(piece.PartType)) {
        // The material order starts with the level, and the quality is the level minus one, so
        // every later piece is at least as good and the loop can end.
        if (spare->Quality() > highestQuality) break;
        if (spare->IsLocked || spare->UniqueID == piece.UniqueID || spare->IsEquipped()) continue;
        exp += MaterialExp(*spare);
        gold += static_cast<float>(BaseExp(*spare)) * global->EquipStrengthenExpConsumeGoldCoeff;
        // The first set that covers the experience decides. If its gold is too much, the answer is
        // false and no other mix is tried.
        if (exp >= missing) return gold <= ownedGold;
    }
    for (const int32_t id : global->EquipStrengthenFodderID) {
        const Maybe<Fodder> fodder = FodderController::Instance().GetFodderBy(id);
        if (fodder && fodder->Num > 0 && fodder->Exp() > 0 && fodder->Quality() <= highestQuality) {
            const auto worth = static_cast<float>(fodder->Exp());
            // Takes just enough units, limited to those owned. With 150 still missing and 40 per
            // unit, 3.75 rounds up to 4; with 3 owned, 120 is added and the next fodder must cover
            // the remaining 30. The lower limit 0 stops a negative count when nothing is missing.
            const float units = std::clamp(std::ceil((missing - exp) / worth), 0.0f, static_cast<float>(fodder->Num));
            gold += GoldFor(units * worth);
            exp += units * worth;
        }
        if (exp >= missing) return gold <= ownedGold;
    }
    return false;
}

// The battle core has the formula, so that a run gives what the views show.
float EquipStrengthenRules::BasicAttributeAtLevel(const EquipData& piece, int32_t level) {
    const auto basic = std::ranges::find(piece.ValueAttributeList, true, &EquipValueAttribute::IsBasic);
    if (basic == piece.ValueAttributeList.end()) return -1;
    const std::optional<FP> growth = battle::HeroExternelSystemCalc::GetBasicAttributeGrowth(
        {.Level = piece.Lv, .StrengthenLv = piece.StrengthenLv}, {.Type = static_cast<int32_t>(basic->Type)}, level);
    // Growth is added to the piece's present value; where the battle core gives none, the present
    // value is returned unchanged.
    return (basic->FPValue + growth.value_or(0)).ToFloat();
}

} // namespace client
