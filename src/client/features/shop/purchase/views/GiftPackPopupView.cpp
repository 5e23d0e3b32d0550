/*
 * Shows a gift pack for sale in one of two ways and buys it through Buy. If the pack offers a
 * choice, UI_ChoiceRewardPack lists the choosable and the fixed rewards of a single pack;
 * otherwise the goods list gets one UI_GiftPackItem for each content. RefreshOffer first lets
 * card_ fill name, price, limit and value, and then adjusts what depends on the pack.
 */
#include "client/features/shop/purchase/views/GiftPackPopupView.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "platform/ui/Completion.h"
#include "ui/ShopView.h"

namespace platform::ui::ShopView {

using namespace client;

class UI_GiftPackItem : public UI_GiftPackItemBase {
public:
    void RefreshView(StuffData& stuff) {
        // The URL must come first, since it makes the loader create the component that the next
        // two lines use.
        m_icon->SetUrl(GeneralStuffShow::GetRewardComponentURL());
        GeneralStuffShow::RefreshAsReward(m_icon->Component(), &stuff);
        m_icon->Content<General::UI_GeneralRewardCom>()->SetNumVisible(false);
        UiToolkitExtension::RefreshValue(m_TxtName, "name", stuff.Name());
        SelectPage(m_CtrlShowNum, stuff.Num == 0);
        UiToolkitExtension::RefreshValue(m_TxtNum, "num", stuff.Num);
    }
};
COMPONENT(UI_GiftPackItem)

class UI_ChoiceRewardPack : public UI_ChoiceRewardPackBase {
public:
    void Show(const GiftPack& pack) {
        // Page 1 means an empty list, for the choosable and the fixed part alike.
        SelectPage(m_CtrlChoiceShow, pack.ChoiceStuff().empty());
        GeneralStuffShow::FillRewards(m_listChoseReward, pack.ChoiceStuff());
        SelectPage(m_CtrlFixedShow, pack.FixedStuff().empty());
        GeneralStuffShow::FillRewards(m_listReward, pack.FixedStuff());
    }
};
COMPONENT(UI_ChoiceRewardPack)

} // namespace platform::ui::ShopView

namespace client {

VIEW(GiftPackPopupView)

void GiftPackPopupView::Show(Commodity& commodity, Action autoEjectEndCall) {
    Open<GiftPackPopupView>(commodity, std::move(autoEjectEndCall));
}

void GiftPackPopupView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::ShopView::UI_GiftPackPopup>();
    main_->m_btnPurchase->OnClick().Set(Bind(this, [this] { Buy(); }));
}

void GiftPackPopupView::RefreshOffer() {
    const Commodity& commodity = Offer();
    card_.Show(commodity, {.name = {main_->m_txtName, "name"},
                           .prices = {main_->m_btnPurchase},
                           .hasLimit = main_->m_ctrlLimitPurchase,
                           .limit = main_->m_txtStock,
                           .hasValue = main_->m_ctrlVuable,
                           .value = {main_->m_superValuable->m_txtValue, "value"}});
    // Null if the commodity sells something else; then the error is logged, and the window shows
    // neither a choice nor contents.
    const auto* pack = dynamic_cast<const GiftPack*>(commodity.StuffData.Get());
    if (!pack) EngineLog::Error("商品类型不是礼包");
    const bool hasChoice = pack && !pack->ChoiceStuff().empty();
    SelectPage(main_->m_ChoiceReward, hasChoice);
    if (hasChoice) { // the contents of one, of which there may be several
        main_->m_choseRewars->Show(*pack);
        // Has to run after card_.Show, whose name it replaces. Three packs read as the pack's name
        // with ×3; a single one keeps the name the card gave it.
        if (pack->Num > 1)
            UiToolkitExtension::RefreshValue(main_->m_txtName, "name", Format("{0} ×{1}", pack->Name(), pack->Num));
    }
    // With a choice the list gets an empty vector, so the goods don't appear beside the choice
    // panel.
    const auto contents = pack && !hasChoice ? OfferCard::ContentsOf(commodity) : StuffData::Stuffs();
    FillList<ui::ShopView::UI_GiftPackItem>(
        main_->m_listGoods, contents,
        [](ui::ShopView::UI_GiftPackItem& row, const Ref<StuffData>& stuff) { row.RefreshView(*stuff); });
}

void GiftPackPopupView::OnBought() {
    // With stock left the window stays open for another purchase.
    if (Offer().RemainingStock() < 1) CloseSelf();
}

} // namespace client
