/*
 * Shows a list of costs as cells and keeps each cell's "not enough" mark current.
 * CostButtonDecorator fills its list with one CostItemDecorator for each cost, and each of those
 * listens for gained and spent items by itself. The mark therefore follows the player's stock
 * without the button being filled again.
 */
#include "client/features/shop/purchase/views/CostDecorators.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/ui/common/FillList.h"
#include "framework/event/EventDispatcher.h"

namespace client {

void CostItemDecorator::OnInitializeComponent() {
    // Components spell this controller in two ways, so both are tried. It may be missing
    // altogether, and RefreshMark then does nothing.
    notEnough_ = Component()->GetController("CtrlNotEnough");
    if (!notEnough_) notEnough_ = Component()->GetController("ctrlNotEnough");
    icon_ = GetComponent<ui::Element>("icon");
    consume_ = GetComponent<ui::Element>("consume");
}

void CostItemDecorator::Rfs(StuffData& stuff) {
    // stuff_ is null only before the first call, so the events are subscribed to once, however
    // often the cell gets another cost. The handler reads stuff_, which is set right after.
    if (!stuff_)
        for (const auto& event : {EventDef::NewStuff, EventDef::CostStuff})
            events_.Add(EventDispatcher::Listen(event, Bind<&CostItemDecorator::OnStuffChanged>(this)));
    stuff_ = &stuff;
    icon_->SetIcon(stuff.Icon(IconType::MediumIcon));
    consume_->SetText(std::to_string(stuff.Num));
    RefreshMark();
}

void CostItemDecorator::OnStuffChanged(StuffData* changed) {
    // Changes to unrelated items are dropped here, before a refresh is requested.
    if (changed && stuff_->IsSimilar(*changed)) refreshMark_.Request();
}

void CostItemDecorator::RefreshMark() {
    if (Component() && notEnough_) SelectPage(notEnough_, !SettlementController::Instance().IsEnough(*stuff_));
}

void CostButtonDecorator::OnInitializeComponent() {
    hasCost_ = Component()->GetController("CtrlHasCost");
    list_ = GetComponent<ui::List>("ListConsume");
}

void CostButtonDecorator::Rfs(const StuffData::Stuffs& costs) {
    if (hasCost_) SelectPage(hasCost_, !costs.empty());
    FillList(list_, costs, [](ui::Element& cell, StuffData* cost) { Create<CostItemDecorator>(&cell)->Rfs(*cost); });
}

} // namespace client
