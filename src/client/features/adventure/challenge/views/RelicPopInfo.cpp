/*
 * Draws relic cells and runs the panel that describes a tapped relic. Init must come before the
 * rest, because the pointers it stores are used by the cells, Show and Hide. FillCells gives each
 * cell a handler that calls Show and stops the event, while HideOnTapIn puts one on the
 * surrounding content that calls Hide. Stopping the event keeps the tap that opens the panel from
 * closing it at once.
 */
#include "client/features/adventure/challenge/views/RelicPopInfo.h"

#include "battle/config/ConfigData.h"
#include "battle/rundata/RelicProto.h"
#include "client/features/items/cards/RelicCard.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/ui/common/FillList.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/RelicDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <ranges>

namespace platform::ui::Level {

COMPONENT(UI_BtnCardIcon)

void UI_BtnCardIcon::Rfs(int32_t relicID) {
    const auto relic = battle::ConfigData().GetRelicByID(relicID);
    const auto card = relic ? battle::ConfigData().GetCardRelicByID(relic->CardID) : nullptr;
    // The numeric value of Quality is the number of stars, so 3 makes three star cells. An unknown
    // relic gets no stars and no icon.
    const int stars = relic ? static_cast<int>(relic->Quality) : 0;
    client::FillList<UI_ComStar>(m_ListStar->m_ListStar, std::views::iota(0, stars),
                                 [](UI_ComStar& star, int) { star.m_CtrlFinish->SetSelectedIndex(1); });
    m_LoaderIcon->SetUrl(card ? client::ItemUtility::GetRelicImgUrl(card->Icon) : std::string());
}

} // namespace platform::ui::Level

namespace client {

namespace {

bool IsTapOnLink(const ui::EventContext& context) {
    // The whole path of the event is searched, so a link counts wherever its text field sits on
    // that path.
    return std::ranges::any_of(context.Path(), [](const Ref<ui::Element>& element) {
        const auto* text = dynamic_cast<const ui::RichTextField*>(element.Get());
        return text && text->IsTouchOnLink();
    });
}

} // namespace

void RelicPopInfo::Init(ui::Component& owner, ui::List* list, ui::Component* panel, ui::Controller* isShown) {
    owner_ = &owner;
    list_ = list;
    panel_ = panel;
    isShown_ = isShown;
}

void RelicPopInfo::HideOnTapIn(ui::Component& content) {
    // Add leaves other click handlers of the content in place. The handler captures this, so this
    // object must stay at its address for as long as the content can be tapped.
    content.OnClick().Add([this](ui::EventContext& context) {
        if (!IsTapOnLink(context)) Hide();
    });
}

void RelicPopInfo::FillCells(std::vector<RelicData> relics) {
    FillVirtualList<ui::Level::UI_BtnCardIcon>(
        list_, std::move(relics), [this](ui::Level::UI_BtnCardIcon& cell, const RelicData& relic, int index) {
            cell.m_BtnInfo->SetVisible(false);
            cell.m_CtrlTake->SetSelectedIndex(0);
            cell.Rfs(relic.RelicID);
            // Cells are reused for other relics, so Set replaces the old handler instead of adding
            // one more. The relic is captured by value because the tap comes long after the cell
            // was filled.
            cell.OnClick().Set([this, index, relic](ui::EventContext& context) {
                Show(index, relic);
                context.StopPropagation();
            });
        });
}

void RelicPopInfo::Show(int index, const RelicData& relic) {
    constexpr float Margin = 40;
    const auto card = panel_->As<ui::General::UI_EquipmentProperty_relic>();
    const auto define = battle::ConfigData().GetRelicByID(relic.RelicID);
    // Leaving before isShown_ changes keeps the panel as it was if the relic is unknown.
    if (!card || !define) return;
    // The card draws a battle relic, so a temporary one is built from the cell's data.
    const auto shown = Make<battle::RelicProto>();
    shown->Level = relic.Level;
    shown->SetCfg(define);
    shown->Attribute = config::Attribute{relic.AttrType};
    shown->AttributeParam = relic.AttrValue;
    isShown_->SetSelectedIndex(1);
    card->RefreshUI(*shown);
    const auto cell = list_->GetItem(index);
    const float y = cell ? cell->LocalTo(owner_, {}).y : 0;
    // The card lines up with its cell but stays Margin above the owner's bottom edge. With an
    // owner of 1000 and a card of 400 the limit is 560, so a cell at 700 gives 560 and one at 200
    // gives 200. The outer max comes last, so a card too tall to fit starts at 0 and not above the
    // owner.
    card->SetY(std::max(0.0f, std::min(y, owner_->Height() - card->Height() - Margin)));
}

void RelicPopInfo::Hide() {
    isShown_->SetSelectedIndex(0);
}

} // namespace client
