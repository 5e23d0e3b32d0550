/*
 * Turns equipment attributes into display data and writes that data into a row. The two Of
 * functions prepare the values, the Refresh methods choose what kind of row it is, and Show and
 * ShowStrengthenCount fill in the texts, pages and marker. A locked attribute takes a short cut:
 * only the state page is switched, and the texts and the marker keep what they had.
 */
#include "client/features/heroes/equipment/views/AttributeItem.h"

#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/items/cards/CardParts.h"
#include "platform/ui/Completion.h"
#include "ui/General.h"

#include <algorithm>

namespace platform::ui::Forge {

using client::SelectPage;

COMPONENT(UI_AttributeItem)

namespace {

std::string ValueText(config::Attribute attribute, float value) {
    return client::AttributeUtility::GetEquipPropertyShowString(attribute, value);
}

} // namespace

AttributeDisplayData AttributeDisplayData::Of(const client::EquipValueAttribute& value) {
    // Both values are the same, so the "after" texts are filled with a valid number even though
    // nothing changes.
    return {.Attribute = value.Type,
            .State = AddState::OnlyCur,
            .IsBasic = value.IsBasic,
            .Value = value.Value(),
            .AddValue = value.Value(),
            .StrengthenCount = value.StrengthenCount};
}

AttributeDisplayData AttributeDisplayData::Of(const client::EquipValueAttribute& before,
                                              const client::EquipValueAttribute& after) {
    // Everything except the old value comes from the later state, including the strengthen count.
    AttributeDisplayData data = Of(after);
    data.Value = before.Value();
    // The stored fixed-point numbers are compared, not the displayed texts. An attribute that
    // didn't change stays OnlyCur and isn't presented as an improvement.
    if (before.FPValue != after.FPValue) data.State = AddState::All;
    return data;
}

void UI_AttributeItem::RefreshBasicAttr(const AttributeDisplayData& data) {
    if (data.State == AddState::Lock) return SelectPage(m_CtrlAddState, data.State);
    Show(data.State, data.IsBasic, data.Attribute, ValueText(data.Attribute, data.Value),
         ValueText(data.Attribute, data.AddValue));
    // Resets the marker, which could still hold the count of an additional attribute shown in this
    // row before.
    ShowStrengthenCount(0);
}

void UI_AttributeItem::RefreshBasicAttr(AddState state, bool isBasic, const client::PlayerPropertyData& before,
                                        const client::PlayerPropertyData& after) {
    Show(state, isBasic, before.Type, before.AttrString(), after.AttrString());
    ShowStrengthenCount(0);
}

void UI_AttributeItem::RefreshAdditionAttr(const AttributeDisplayData& data, bool isAdd) {
    if (data.State == AddState::Lock) return SelectPage(m_CtrlAddState, data.State);
    if (isAdd) m_AnimUnlock->Play();
    Show(data.State, data.IsBasic, data.Attribute, ValueText(data.Attribute, data.Value),
         ValueText(data.Attribute, data.AddValue));
    ShowStrengthenCount(data.StrengthenCount);
}

void UI_AttributeItem::RefreshNewAdditionAttr(const AttributeDisplayData& data) {
    RefreshAdditionAttr(data);
    // Has to come after the refresh, because Show puts this page back to 0.
    SelectPage(m_CtrlIsNew, 1);
}

// Both designs of the row are filled; the page decides which one is shown.
void UI_AttributeItem::Show(AddState state, bool isBasic, config::Attribute attribute, const std::string& current,
                            const std::string& after) {
    SelectPage(m_CtrlAddState, state);
    // Page 0 is for basic attributes, page 1 for additional ones.
    SelectPage(m_CtrlPropertyType, !isBasic);
    SelectPage(m_CtrlIsNew, 0);
    const std::string name = client::DisplayTextOf(attribute);
    for (const auto& text : {m_TxtAttrName, m_TxtAttrName_2}) text->SetText(name);
    for (const auto& text : {m_TxtCurrentValue, m_TxtCurrentValue_2}) text->SetText(current);
    for (const auto& text : {m_TxtAfterValue, m_TxtAfterValue_2}) text->SetText(after);
}

void UI_AttributeItem::ShowStrengthenCount(int32_t count) {
    const auto marker = m_ComStrengthenedMarker->As<General::UI_EquipmentStrengthenedAttributeMarker>();
    client::UiToolkitExtension::Set(marker->m_TxtLevel, count);
    // The page stops at the last one, while the text shows the real count: with 4 pages, a count
    // of 5 reads "5" on page 3.
    SelectPage(marker->m_CtrlState, std::clamp(count, 0, marker->m_CtrlState->PageCount() - 1));
}

} // namespace platform::ui::Forge
