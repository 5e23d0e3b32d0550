/*
 * Looks up a morph's row once, on construction, and derives affixes, price and refund from that
 * row and the current Lv. An item without a row has no affixes, no price and no refund.
 */
#include "client/features/heroes/morph/MorphData.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/ui/common/IconLookup.h"
#include "config/records/MorphDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

MorphData::MorphData(int32_t id) : id_(id), morphDefine_(id == 0 ? nullptr : battle::ConfigData().GetMorphByID(id)) {}

config::List<int32_t> MorphData::AffixesID() const {
    return morphDefine_ ? morphDefine_->AffixesID : config::List<int32_t>();
}

std::vector<int32_t> MorphData::ActiveAffixes(int32_t slots) const {
    const config::List<int32_t> affixes = AffixesID();
    // The smaller of level and slots counts: at level 3 with 2 slots open, the first 2 affixes are
    // active. The clamp keeps the range inside the list.
    return {affixes.begin(), affixes.begin() + std::clamp(std::min(Lv, slots), 0, affixes.Count())};
}

Ref<StuffData> MorphData::MorphCostStuffData() const {
    if (!morphDefine_ || IsMorphLvMax()) return nullptr;
    return Make<Fodder>(morphDefine_->GrowCostFodderID, morphDefine_->CostFodderNum.ForStep(Lv + 1));
}

StuffData::Stuffs MorphData::ResetRefund() const {
    if (!morphDefine_) return {};
    int64_t paid = 0;
    // Adds up the steps already taken: at level 2 with prices 1, 2 and 3 it gives 3.
    for (int32_t i = 0; i < std::min(Lv, morphDefine_->CostFodderNum.Count()); i++)
        paid += morphDefine_->CostFodderNum[i];
    return {Make<Fodder>(morphDefine_->GrowCostFodderID, ClampItemCount(paid))};
}

std::string MorphData::MorphName() const {
    // This and the getters below need a morph row, so test ID or MorphDefine first.
    return LocalizedStr(morphDefine_->Name);
}
std::string MorphData::MorphDesc() const {
    return LocalizedStr(morphDefine_->DecText);
}
std::string MorphData::MorphTagText() const {
    return LocalizedStr(morphDefine_->TagText);
}
std::string MorphData::MorphIcon() const {
    return GetIconUrl(morphDefine_->Icon);
}
config::ElementType MorphData::MorphElementType() const {
    return morphDefine_->ElementType;
}

} // namespace client
