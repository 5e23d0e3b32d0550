/*
 * Fills the gift-bag windows by looking up layout children by name, so the strings here must match
 * the layout. The hero cultivation list makes one item decorator for a row, which shows price,
 * countdown and contents and buys through CommodityHelper. The progress pack shows a single
 * commodity with a looping effect and leaves the purchase to the handler it is given. ShowContents
 * draws the reward cells for both.
 */
#include "client/features/shop/purchase/views/GiftBagDecorators.h"

#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/common/FGUIUtility.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Shapes.h"

namespace client {

namespace {

// The cells of the gift-bag packages: an icon with a count, and the item's pop-up on a tap.
void ShowContents(Maybe<ui::List> list, const StuffData::Stuffs& contents) {
    FillList<ui::Component>(list, contents, [](ui::Component& cell, const Ref<StuffData>& item) {
        cell.SetIcon(item->Icon(IconType::MediumIcon));
        UiToolkitExtension::Set(cell.GetChild<ui::TextField>("num"), item->Num);
        // The helper is made when the cell is filled and kept by the handler; a null one makes the
        // tap do nothing.
        cell.OnClick().Set([helper = GeneralStuffShow::GenerateRewardComHelper(item)] {
            if (helper) helper->ClickCallback();
        });
    });
}

} // namespace

void GiftBagHeroCultivationItemDecorator::Refresh(const Ref<Commodity>& commodity) {
    // The values are the page indices of CtrlState, so their order must follow the layout.
    enum State { OnSale, SoldOut, TimeOver };
    const auto buy = GetComponent<ui::Component>("BtnBuy");
    card_.Show(*commodity, {.name = {GetComponent<ui::TextField>("TxtName")},
                            .prices = {buy},
                            .value = {GetComponent<ui::TextField>("TxtSuperValue"), "Value"},
                            .hasTime = GetController("CtrlShowCD"),
                            .time = {GetComponent<ui::TextField>("TxtDuration")}});
    const bool isRunning = TriggerGiftController::Instance().GetCD(commodity->ID).IsRunning;
    // Sold out wins over the countdown: a sold-out commodity shows page 1 even while its time
    // runs, and another shows page 0 until the time ends, then page 2.
    SelectPage(GetController("CtrlState"), commodity->IsSoldOut() ? SoldOut : isRunning ? OnSale : TimeOver);
    ShowContents(GetComponent<ui::List>("List"), OfferCard::ContentsOf(*commodity));
    buy->OnClick().Set([commodity] {
        CommodityHelper::Purchase(*commodity,
                                  [] { ShopController::Instance().SendCmd(UICMD::RefreshHallViewEntryList); });
    });
}

void GiftBagHeroCultivationDecorator::Init(std::vector<Ref<Commodity>> commodities) {
    // A virtual list reuses its rows while scrolling, so Refresh has to set the whole row again
    // for its new commodity.
    FillVirtualList(GetComponent<ui::List>("List"), std::move(commodities),
                    [](ui::Element& row, const Ref<Commodity>& commodity) {
                        ComponentDecorator::Create<GiftBagHeroCultivationItemDecorator>(&row)->Refresh(commodity);
                    });
}

void GiftBagProgressDecorator::Init(const Commodity& commodity, int32_t lvIndex, ui::EventHandler onBuyBtnCall) {
    GetComponent<ui::TextField>("TxtName")->SetText(commodity.Name());
    const float superValue = commodity.SuperValuable();
    SelectPage(GetController("CtrlSuperValuable"), superValue != 0);
    if (superValue != 0) UiToolkitExtension::RefreshValue(GetComponent<ui::TextField>("TxtValue"), "value", superValue);
    GetController("CtrlLv")->SetSelectedIndex(lvIndex);
    ShowContents(GetComponent<ui::List>("ListReward"),
                 ItemUtility::OverlayStuffDataList(OfferCard::ContentsOf(commodity)));

    const auto buy = GetComponent<ui::Component>("BtnBuy");
    buy->OnClick().Set(std::move(onBuyBtnCall));
    OfferCard::ShowPrice(*buy, commodity, 0);
    const auto graph = GetComponent<ui::Graph>("Fx");
    // The graph may carry its own "scale", which defaults to 1: a value of 2 gives 3, none gives
    // 1.5. A failed load is only logged, and the buy button keeps its handler.
    if (!effect_.Loop(graph, "UEF_Newfeature_01", {.scale = 1.5f * FGUIUtility::GetFloatParam(*graph, "scale", 1)}))
        GAME_WARNING("加载天赋激活特效失败");
}

} // namespace client
