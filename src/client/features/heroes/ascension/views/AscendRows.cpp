/*
 * Turns the difference between two ascend IDs into rows of a list. Growth pairs the properties at
 * both IDs by attribute and keeps those that are new or that Rises accepts; AddGrowth then makes
 * one row for each of them, followed by one row for each new affix. Retinues take another path
 * than other items: their rows carry a fight and a support rate, where the others carry a single
 * value. ShowItem is separate from this and fills a cell with an item and its tap action.
 */
#include "client/features/heroes/ascension/views/AscendRows.h"

#include "base/Logger.h"
#include "base/math/FPMath.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/ModelPopups.h"
#include "client/features/heroes/weapons/WeaponAttr.h"
#include "client/features/items/cards/CardParts.h"
#include "client/utility/StringUtility.h"
#include "config/records/AttributeDefaultValueDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace client {

namespace {

// A template, because it needs only these four fields of a row: both the pooled
// UI_ComAttributeItem and UI_AttributeItem_Weapon at the end go through it.
template <class Row>
void ShowChange(Row& row, config::Attribute attribute, std::string_view before, std::string_view after) {
    row.m_TxtAttriName->SetText(DisplayTextOf(attribute));
    row.m_LoaderIcon->SetUrl(ItemUtility::GetAttributeIconURL(attribute, IconType::MediumIcon));
    row.m_TxtCurrentValue->SetText(before);
    row.m_TxtAfterValue->SetText(after);
}

RetinueAttr RatesOf(const AscendPropertyChangeData& property) {
    return {property.Attribute, property.FightValue, property.SupportValue};
}

// Shown values have three decimals as a rate, and none otherwise.
bool Rises(const AscendPropertyChangeData& before, const AscendPropertyChangeData& after, bool isRetinue) {
    // For a retinue FightValue decides, and it must grow by at least one thousandth: 0.120 to
    // 0.1215 gives 1.5 and counts, 0.120 to 0.1205 gives 0.5 and is dropped.
    if (isRetinue) return after.FightValue * 1000 - before.FightValue * 1000 >= 1;
    const auto row = battle::ConfigData().GetAttributeDefaultValueByType(after.Attribute);
    // An attribute without a default row falls through to the comparison of whole numbers. There
    // 10.9 to 11.0 counts, since the floors are 10 and 11, while 11.1 to 11.9 does not.
    if (row && row->IsPercentage) return after.Value * 1000 - before.Value * 1000 >= FP(1);
    return Floor(before.Value) < Floor(after.Value);
}

} // namespace

// The result follows the order of the properties at `to`. An attribute that exists only at `from`
// yields no entry, and neither does one whose value falls.
std::vector<AscendRows::Change> AscendRows::Growth(const AscendWrapper& item, int32_t from, int32_t to) {
    constexpr std::string_view Tag = "技能石养成";
    const AscendWrapper::Properties before = item.PropertiesAt(from);
    std::vector<Change> growth;
    for (const AscendPropertyChangeData& after : item.PropertiesAt(to)) {
        const auto now = std::ranges::find(before, after.Attribute, &AscendPropertyChangeData::Attribute);
        // A new attribute skips Rises, as there is nothing to compare it with, and is listed
        // whatever its value.
        if (now == before.end()) {
            GAME_LOG_T(Tag, "出现不同的属性");
            growth.push_back({std::nullopt, after});
            continue;
        }
        if (item.Part != AscendPart::Retinue)
            GAME_LOG_T(Tag, "{0}:{1} -> {2}", after.Attribute, now->Value, after.Value);
        if (Rises(*now, after, item.Part == AscendPart::Retinue)) growth.push_back({*now, after});
    }
    return growth;
}

void AscendRows::AddGrowth(ui::List& list, const AscendWrapper& item, int32_t from, int32_t to, bool isResult) {
    using namespace ui::SkillStoneCultivation;
    // The old rows go back to the pool first and may be handed out again below, so the pages and
    // texts that depend on the item are set anew on each row.
    list.RemoveChildrenToPool();
    for (const Change& change : Growth(item, from, to)) {
        if (item.Part == AscendPart::Retinue) {
            const auto row = list.AddItemFromPool(UI_ComRetinueAttributeItem::URL)->As<UI_ComRetinueAttributeItem>();
            // Kept in a local so that its address stays valid during Refresh. For a new attribute
            // a null pointer is passed instead, and the default rates are not shown.
            const RetinueAttr before = change.Before ? RatesOf(*change.Before) : RetinueAttr();
            SelectPage(row->m_CtrlWndType, isResult);
            row->Refresh(change.Before ? &before : nullptr, RatesOf(change.After), 1);
            continue;
        }
        const auto row = list.AddItemFromPool(UI_ComAttributeItem::URL)->As<UI_ComAttributeItem>();
        const config::Attribute attribute = change.After.Attribute;
        const auto text = [attribute](FP value) {
            return AttributeUtility::GetPropertyShowString(attribute, value.ToFloat());
        };
        SelectPage(row->m_CtrlWndType, isResult);
        SelectPage(row->m_CtrlType, 1);
        // Unlike a retinue row, which leaves the old values empty, a new attribute here shows the
        // text of a zero value as its old one.
        ShowChange(*row, attribute, text(change.Before ? change.Before->Value : FP()), text(change.After.Value));
    }
    for (const AscendWrapper::NewAffix& affix : item.NewAffixesInfo(from, to)) {
        const auto row = list.AddItemFromPool(UI_ComAffixItem::URL)->As<UI_ComAffixItem>();
        SelectPage(row->m_CtrlUnlock, isResult);
        SelectPage(row->m_CtrlQuality, affix.Quality);
        // An affix ID of 0 means that the affix is not known yet: its quality is still shown, but
        // AffixText is not asked and the description stays empty.
        SelectPage(row->m_CtrlUnknown, affix.ID == 0);
        const std::string quality = AscendRank{affix.Quality}.QualityText();
        const std::string desc = affix.ID == 0 ? "" : AffixText(affix.ID);
        UiToolkitExtension::RefreshValues(row->m_TxtLockDesc0, {{"quality", quality}, {"desc", desc}});
        UiToolkitExtension::RefreshValue(row->m_TxtLockDesc1, "quality", quality);
        row->m_TxtAffixDesc->SetText(desc);
    }
}

void AscendRows::ShowItem(ui::General::UI_CultivateCom& cell, const Ref<StuffData>& item) {
    const Ref<RetinueBase> retinue = Cast<RetinueBase>(item);
    const bool isWeapon = item->Type == config::GoodsType::Weapon;
    // These two open other windows by themselves.
    cell.Refresh(item, CultivateType::BaseComInfo, !retinue && !isWeapon);
    // The lambdas hold a counted reference, so the item lives as long as the cell's handler does,
    // even if the list that supplied it is gone.
    if (isWeapon) cell.OnClick().Set([item] { GeneralWeaponPopupView::Show(WeaponPopupType::Instance, *item); });
    if (retinue) cell.OnClick().Set([retinue] { GeneralRetinuePopup::Show(*retinue); });
}

} // namespace client

namespace platform::ui::SkillStoneCultivation {

using client::SelectPage;

COMPONENT(UI_AttributeItem_Weapon)
COMPONENT(UI_ComRetinueAttributeItem)
COMPONENT(UI_SkillStoneAscendCom)

void UI_AttributeItem_Weapon::RefreshBasicAttr(const client::WeaponAttr& now, const client::WeaponAttr* before) {
    // Page 1 is the one with two values. Without `before` the current value is filled from `now`
    // as well, so both fields hold the same text.
    SelectPage(m_CtrlType, before != nullptr);
    client::ShowChange(*this, now.Attribute, (before ? *before : now).AttrString(), now.AttrString());
}

void UI_ComRetinueAttributeItem::Refresh(const client::RetinueAttr* before, const client::RetinueAttr& after,
                                         int32_t page) {
    // The name comes from `after` for both fields, because `before` may be null. Null rates give
    // empty strings, and the 0 passed then only avoids reading through the null pointer.
    const auto show = [&](TextField* field, const client::RetinueAttr* rates) {
        const auto text = [rates](float value) {
            return rates ? client::FloatUtility::ToAttributePercentStr(value) : std::string();
        };
        client::UiToolkitExtension::RefreshValues(field, {{"type", client::DisplayTextOf(after.AttributeType)},
                                                          {"fightNum", text(rates ? rates->FightValue : 0)},
                                                          {"helpNum", text(rates ? rates->SupportValue : 0)}});
    };
    SelectPage(m_CtrlType, page);
    m_LoaderIcon->SetUrl(client::ItemUtility::GetAttributeIconURL(after.AttributeType, client::IconType::MediumIcon));
    show(m_TxtCurrentValue, before);
    show(m_TxtAfterValue, &after);
}

void UI_SkillStoneAscendCom::Refresh(client::StuffData& stuff) {
    m_SkillStone->As<General::UI_CultivateCom>()->Refresh(&stuff, client::CultivateType::BaseComInfo, false);
}

} // namespace platform::ui::SkillStoneCultivation
