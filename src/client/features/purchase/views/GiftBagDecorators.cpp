/*
 * Fills the contents of the gift-bag windows from commodities. For a progress pack, Init sets the
 * texts and pages, draws the rewards through RefreshList, connects the buy button and starts a
 * looping effect. The effect is held in effect_ until UnInit clears it.
 */
#include "client/features/purchase/views/GiftBagDecorators.h"

#include "base/NotBuilt.h"
#include "client/features/cells/CellParts.h"
#include "client/features/cells/GeneralStuffShow.h"
#include "client/features/offers/views/OfferCard.h"
#include "client/ui/common/FGUIUtility.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "ui/GiftBagProgress.h"

namespace client {

void GiftBagHeroCultivationDecorator::Init(std::vector<Ref<Commodity>> commodities, [[maybe_unused]] int32_t heroID) {
    FillVirtualList(GetComponent<ui::List>("List"), std::move(commodities), [](ui::Element&, const Ref<Commodity>&) {
        NotBuilt("GiftBagHeroCultivationItemDecorator.Refresh"); // on the row: the commodity, heroID
    });
}

void GiftBagProgressDecorator::Init(const Commodity& commodity, int32_t lvIndex, ui::EventHandler onBuyBtnCall) {
    GetComponent<ui::TextField>("TxtName")->SetText(commodity.Name());
    const float superValue = commodity.SuperValuable();
    // A value of zero only switches the page; TxtValue keeps its earlier text, which is not
    // refreshed.
    SelectPage(GetController("CtrlSuperValuable"), superValue != 0);
    if (superValue != 0) UiToolkitExtension::RefreshValue(GetComponent<ui::TextField>("TxtValue"), "value", superValue);
    GetController("CtrlLv")->SetSelectedIndex(lvIndex);
    RefreshList(commodity);

    const auto buy = GetComponent<ui::Component>("BtnBuy");
    buy->OnClick().Set(std::move(onBuyBtnCall));
    UiComponentExtension::RefreshCostType(*buy, commodity.ID, 0);
    const auto graph = GetComponent<ui::Graph>("Fx");
    // The graph's own "scale" parameter multiplies the base of 1.5: a parameter of 2 gives 3, and
    // without one it stays 1.5. A failed effect is only logged, as the rest is already filled.
    if (!effect_.Loop(graph, "UEF_Newfeature_01", {.scale = 1.5f * FGUIUtility::GetFloatParam(*graph, "scale", 1)}))
        GAME_WARNING("加载天赋激活特效失败");
}

void GiftBagProgressDecorator::RefreshList(const Commodity& commodity) {
    using Cell = ui::GiftBagProgress::UI_RewardCom;
    const auto fill = [](Cell& cell, StuffData* reward) {
        cell.SetIcon(reward->Icon(IconType::MediumIcon));
        UiToolkitExtension::Set(cell.m_num, reward->Num);
        // The helper is made when the cell is filled and kept by the click handler. A reward
        // without a helper gets a cell that ignores clicks.
        cell.OnClick().Set([helper = GeneralStuffShow::GenerateRewardComHelper(reward)] {
            if (helper) helper->ClickCallback();
        });
    };
    FillList<Cell>(GetComponent<ui::List>("ListReward"), OfferCard::ContentsOf(commodity), fill,
                   {.url = Cell::URL});
}

} // namespace client
