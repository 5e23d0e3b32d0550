/*
 * Sorts a hero's attributes, groups them and fills one list row per category, which in turn fills
 * one row per attribute. The list travels as a view parameter: ShowAttributeInfoFromData passes
 * the display mode first and the data second, and OnShow reads them by these positions. Help goes
 * the other way: a row's switch sends a view command with the attribute and the button's position,
 * and OnCmd shows the shared tip there.
 */
#include "client/features/heroes/roster/views/AttributePopupView.h"

#include "client/features/heroes/attributes/AttributeDisplay.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/items/cards/CardParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "config/DataTableManager.h"
#include "config/records/AttributeDefaultValueDefine.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <map>

namespace client {

VIEW(AttributePopupView, UICMD::AttributeInfoTips)

void AttributePopupView::ShowAttributeInfoFromAll(int32_t heroID) {
    ShowAttributeInfoFromData(AttributeUtility::GetPropertiesFromAll(heroID));
}

// Parameter 0 is the mode and 1 the data; OnShow must read them in the same order and with the
// same types.
void AttributePopupView::ShowAttributeInfoFromData(Properties data) {
    UIManager::Instance().Show<AttributePopupView>(AttributeFromType::All, std::move(data));
}

void AttributePopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_AttributePopup>();
    main_->m_BtnClose->OnClick().Set(Bind<&AttributePopupView::CloseSelf>(this));
    main_->m_Tips->SetVisible(false);
}

void AttributePopupView::OnShow() {
    using Row = ui::Hero::UI_AttributeCategory;
    Properties properties = Param<Properties>(1);
    // Lower priority numbers come first, and an attribute without a config row counts as 0. The
    // sort is stable, so equal priorities keep the order of the given data.
    std::ranges::stable_sort(properties, {}, [](const PlayerPropertyData& one) {
        const auto row = one.DefaultValueDefine();
        return row ? row->AttributePriority : 0;
    });
    // The map orders the categories by their enum value, while push_back keeps the priority order
    // inside each. Attributes sorted under None are dropped.
    std::map<config::AttributeSort, Properties> categories;
    for (const PlayerPropertyData& one : properties) categories[one.GetAttributeSort()].push_back(one);
    categories.erase(config::AttributeSort::None);
    FillList<Row>(main_->m_ListAttribute, categories, [this](Row& row, const auto& category) {
        row.Refresh(Param<AttributeFromType>(0), category.first, category.second);
    });
}

void AttributePopupView::OnHide() {
    main_->m_Tips->SetVisible(false);
}

void AttributePopupView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::AttributeInfoTips) return;
    ShowHelpTips(cmd.Arg(UICMD::AttributeInfoTips), cmd.Arg<1>(UICMD::AttributeInfoTips),
                 cmd.Arg<2>(UICMD::AttributeInfoTips));
}

void AttributePopupView::ShowHelpTips(bool isOn, config::Attribute attrType, Vector2 position) {
    ui::Component& tips = *main_->m_Tips;
    tips.SetVisible(isOn);
    // Switching off only hides the tip; the text and place stay as they were.
    if (!isOn) return;
    const auto row = config::DataTableManager::Instance().ConfigData()->GetAttributeDefaultValueByType(attrType);
    if (row) tips.GetChild("TxtContent")->SetText(LocalizedStr(row->Desc));
    // The row sends root coordinates, but the tip is placed inside this pane.
    const Vector2 place = main_->RootToLocal(position);
    constexpr float Edge = 24;
    // Puts the tip's right edge at the button, then keeps it 24 from both sides. With a pane 1000
    // wide and a tip 300 wide, x 600 gives 300, and x 200 gives -100, raised to 24. The inner max
    // keeps the upper bound from falling below the lower one when the tip is too wide, which
    // std::clamp doesn't allow.
    tips.SetXY(std::clamp(place.x - tips.Width(), Edge, std::max(Edge, main_->Width() - tips.Width() - Edge)), place.y);
}

} // namespace client

namespace platform::ui::Hero {

using namespace client;
using config::Attribute;

COMPONENT(UI_AttributeCategory)
COMPONENT(UI_AttributeInfoItem)

namespace {

// The multiplier that belongs to an attribute.
std::optional<Attribute> MultiplierOf(Attribute attribute) {
    switch (attribute) {
    case Attribute::MaxHP: return Attribute::MaxHPScale;
    case Attribute::Armor: return Attribute::ArmorScale;
    case Attribute::Attack: return Attribute::AttackScale;
    default: return std::nullopt;
    }
}

// Must name the same attributes as MultiplierOf returns. One that is listed only here would lose
// its row without being shown beside another attribute.
bool IsMultiplier(Attribute attribute) {
    return attribute == Attribute::MaxHPScale || attribute == Attribute::ArmorScale ||
           attribute == Attribute::AttackScale;
}

} // namespace

void UI_AttributeCategory::Refresh(AttributePopupView::AttributeFromType fromType, config::AttributeSort sort,
                                   const AttributePopupView::Properties& properties) {
    const bool pairsMultipliers = fromType == AttributePopupView::AttributeFromType::All;
    // Rows are removed from a copy, because fill still looks up the multipliers in the full list.
    // That list holds one category, so a multiplier is found only if it shares the category of its
    // attribute.
    AttributePopupView::Properties shown = properties;
    if (pairsMultipliers) std::erase_if(shown, [](const PlayerPropertyData& one) { return IsMultiplier(one.Type); });
    m_TxtSortName->SetText(DisplayTextOf(sort));
    const auto fill = [&](UI_AttributeInfoItem& row, const PlayerPropertyData& property) {
        const auto type = pairsMultipliers ? MultiplierOf(property.Type) : std::nullopt;
        // With no type the search matches nothing and ends at end(), so Equip mode and attributes
        // without a multiplier get the plain row.
        const auto multiplier = std::ranges::find_if(
            properties, [type](const PlayerPropertyData& one) { return type && one.Type == *type; });
        if (multiplier == properties.end()) return row.Refresh(property);
        row.Refresh(property, multiplier->Value);
    };
    FillList<UI_AttributeInfoItem>(m_ListAttrs, shown, fill, {.url = UI_AttributeInfoItem::URL, .resize = true});
}

void UI_AttributeInfoItem::Refresh(const PlayerPropertyData& property) {
    // A row may have shown a multiplier before, so the addition is hidden first; the other
    // overload turns it on again after calling this one.
    SelectPage(m_CtrlAddition, 0);
    m_LoaderIcon->SetUrl(ItemUtility::GetAttributeIconURL(property.Type, IconType::MiniIcon));
    m_TxtName->SetText(DisplayTextOf(property.Type));
    m_TxtValue->SetText(property.AttrString());
    const auto row = property.DefaultValueDefine();
    // The help button appears only when there is a text to explain the attribute.
    SelectPage(m_CtrlNeedHelp, row && row->Desc.ID != 0);
    help_.Cancel(); // of the attribute that the row showed before
    help_ = SwitchManager::Instance().Add(m_BtnHelp,
                                          [this, type = property.Type](bool isOn) { BtnHelpSwitch(isOn, type); });
}

void UI_AttributeInfoItem::Refresh(const PlayerPropertyData& baseProperty, float multiplier) {
    Refresh(baseProperty);
    SelectPage(m_CtrlAddition, 1);
    // The change is relative to 1: a value of 200 with multiplier 1.25 shows +50, with 0.75 it
    // shows -50. The amount is taken as absolute because the sign is put in front separately. A
    // multiplier of exactly 1 leaves the text blank.
    const double change = AsDecimal(multiplier) - 1;
    const auto amount = static_cast<float>(AsDecimal(baseProperty.Value) * std::abs(change));
    m_TxtAddition->SetText(multiplier == 1 ? ""
                                           : (change > 0 ? "+" : "-") +
                                                 AttributeUtility::GetPropertyShowString(baseProperty.Type, amount));
}

void UI_AttributeInfoItem::BtnHelpSwitch(bool isOn, Attribute attrType) {
    // The order of the arguments is the one that AttributePopupView::OnCmd unpacks.
    SendViewCmd(UICMD::AttributeInfoTips, isOn, attrType, m_BtnHelp->LocalToRoot());
}

void UI_AttributeInfoItem::Dispose() {
    // The switch handler captures this, so it is removed before the base class disposes of the
    // row.
    help_.Cancel();
    UI_AttributeInfoItemBase::Dispose();
}

} // namespace platform::ui::Hero
