/*
 * Builds a preview piece from the configuration tables alone. The constructor looks up the row by
 * id and computes the attributes once; the getters then read that row and, for the name and the
 * icon, the row of its suit. An unknown id leaves the row null and the attribute list empty. Name,
 * Quality, RarityColor and Icon go through the row without testing it, so IsConfigured has to hold
 * before they are called.
 */
#include "client/features/heroes/equipment/FixedEquipData.h"

#include "client/ui/common/IconLookup.h"
#include "config/DataTableManager.h"
#include "config/records/EquipAttrAddValDefine.h"
#include "config/records/EquipAttrTypeDefine.h"
#include "config/records/EquipLvDataDefine.h"
#include "config/records/EquipStaticBaseDefine.h"
#include "config/records/EquipSuitDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

namespace {

constexpr int32_t MiddleOfSpread = 100;

// `indexValue` places the value within the spread that random pieces of the level have.
float PresetValue(float baseValue, float levelRatio, float spread, int32_t indexValue) {
    // With base 200, ratio 1.5 and spread 0.1, index 100 gives 300, index 150 gives 300 * 1.05 =
    // 315, and index 0 gives 270.
    return (baseValue * levelRatio) * ((static_cast<float>(indexValue) - MiddleOfSpread) * spread / 100 + 1);
}

std::vector<EquipValueAttribute> PresetAttributesOf(const config::EquipStaticBaseDefine& piece) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    const auto level = tables->GetEquipLvDataByLv(piece.Lv);
    const auto part = tables->GetEquipAttrTypeByType(piece.EquipType);
    const auto main = tables->GetEquipAttrAddValByAttribute(piece.DefMainAttr);
    // If one of these three rows is missing, the piece gets no attributes at all rather than a
    // partial list.
    if (!level || !part || !main) return {};

    const float mainValue = PresetValue(main->MainInitial, level->GrowingCurve.Get(main->MainInitialGrowingID, 1),
                                        level->MainInitialFloat, piece.DefMainIndexValue);
    // Only the main value is scaled by the slot's MainInitialParam. It goes in first, which
    // FixedAttributes promises.
    std::vector<EquipValueAttribute> attributes{{piece.DefMainAttr, FP(mainValue * part->MainInitialParam), true}};
    for (int32_t i = 0; i < piece.DeputyAttrs.Count(); i++) {
        const auto deputy = tables->GetEquipAttrAddValByAttribute(piece.DeputyAttrs[i]);
        // The list can therefore be shorter than DeputyAttrs, which RarityColor counts in full.
        if (!deputy) continue;
        const float value =
            PresetValue(deputy->DeputyInitial, level->GrowingCurve.Get(deputy->DeputyInitialGrowingID, 1),
                        level->DeputyInitialFloat, piece.DeputyIndexValue.Get(i, MiddleOfSpread));
        attributes.push_back({piece.DeputyAttrs[i], FP(value)});
    }
    return attributes;
}

} // namespace

FixedEquipData::FixedEquipData(int32_t id)
    : IconStuff(config::GoodsType::Equip, id),
      define_(config::DataTableManager::Instance().ConfigData()->GetEquipStaticBaseByID(id)) {
    if (define_) fixedAttributes_ = PresetAttributesOf(*define_);
}

Maybe<const config::EquipSuitDefine> FixedEquipData::SuitDefine() const {
    return config::DataTableManager::Instance().ConfigData()->GetEquipSuitByID(define_->EquipSuitID);
}

std::string FixedEquipData::Name() const {
    // The lists of the suit start at 0 and the slots at 1, so slot 1 reads entry 0.
    return LocalizedStr(SuitDefine()->EquipNameID.Get(static_cast<int64_t>(define_->EquipType) - 1));
}

config::Quality FixedEquipData::Quality() const {
    // Level 1 is the quality with value 0.
    return static_cast<config::Quality>(define_->Lv - 1);
}

int32_t FixedEquipData::RarityColor() const {
    return define_->DeputyAttrs.Count();
}

std::string FixedEquipData::Icon(IconType) const {
    return GetIconUrl(SuitDefine()->EquipIcon.Get(static_cast<int64_t>(define_->EquipType) - 1));
}

} // namespace client
