/*
 * Runs one shop screen in a frame that its owner supplies. Show sets the label and shop, Refresh
 * rebuilds the labels and then the hall, and a click on a label replaces only the hall. Listeners
 * and commands take effect between Show and Hide. EnterShopUI and LeaveShopUI of the shop
 * controller are kept in pairs, also when Show runs twice or the player picks another label.
 */
#include "client/features/shop/store/views/StoreScreen.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/progress/guide/GuideEvents.h"
#include "client/features/shop/store/PriceEvents.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/features/shop/wishes/WishEvents.h"
#include "config/records/ShopDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ViewCmd.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Loader.h"
#include "platform/ui/ScrollPane.h"

#include <algorithm>
#include <set>

namespace platform::ui::ShopView {

COMPONENT(UI_CatalogueLabel)
COMPONENT(UI_CatalogueLabel2)

template <class Base>
void CatalogueLabel<Base>::Init(config::ShopType shopType, int32_t label) {
    label_ = label;
    this->m_CtrlLabel->SetSelectedIndex(label);
    this->m_CtrlShopType->SetSelectedIndex(static_cast<int>(shopType));
    const auto hasRedPoint = [&](const config::ShopDefine& shop) {
        return shop.Label == label && shop.Type == shopType &&
               client::ShopController::Instance().IsCommodityShowRedPoint(shop.ID);
    };
    SetRedPoint(std::ranges::any_of(battle::ConfigData().Shop, hasRedPoint));
    // The item may come from the pool with an old mark, so it starts unchosen; RefreshLabels marks
    // the right one afterwards.
    SetChosen(false);
}

template <class Base>
void CatalogueLabel<Base>::SetChosen(bool isChosen) {
    this->m_CtrlSelect->SetSelectedIndex(isChosen);
    this->SetSelected(isChosen);
}

// The header only declares Init and SetChosen, so both bases are instantiated here. Without that,
// other sources calling them wouldn't link.
template class CatalogueLabel<UI_CatalogueLabelBase>;
template class CatalogueLabel<UI_CatalogueLabel2Base>;

} // namespace platform::ui::ShopView

namespace client {

using config::ShopType;

StoreScreen::StoreScreen(const Frame& frame, ShopType type, Action onChanged)
    : frame_(frame), onChanged_(std::move(onChanged)), type_(type) {}

void StoreScreen::Show(int32_t label, int32_t shopID) {
    GAME_LOG_T("商城", "商店类型 : {0}", type_);
    ShopController& shops = ShopController::Instance();
    // A second Show without a Hide ends the earlier visit first, so that the EnterShopUI below
    // doesn't open two.
    if (std::exchange(isShown_, true)) shops.LeaveShopUI();
    shops.CurType = type_;
    label_ = label;
    jumpShopID_ = shopID;
    // Has to precede ScrollTo, which looks for the shop's block in the filled hall. It may also
    // replace a label that offers nothing.
    Refresh();
    ScrollTo(shopID);

    // Drops the listeners of an earlier Show, or each event would be handled twice.
    listeners_.End();
    // A store price that arrives late.
    listeners_.Add(
        EventDispatcher::Listen(EventDef::CommodityIabPriceRefresh, [this](const std::string&) { RequestRefresh(); }));
    listeners_.Add(EventDispatcher::Listen(
        GuideEventDef::GuideShopCommodityCtrl, [this](int32_t commodity, const std::string& name, int32_t page) {
            storeHall_->OnGuideShopCommodityCtrl(commodity, name, page, jumpShopID_ == None);
        }));
    listeners_.Add(EventDispatcher::Listen(GuideEventDef::GuideShopCtrl,
                                           [this](int32_t shop, const std::string& name, int32_t page) {
                                               storeHall_->OnGuideShopCtrl(shop, name, page, jumpShopID_ == None);
                                           }));
    shops.EnterShopUI();
}

void StoreScreen::Hide() {
    if (!std::exchange(isShown_, false)) return;
    // A refresh still waiting for the end of the frame would fill the hall again after it was
    // closed.
    refresh_.Cancel();
    listeners_.End();
    if (storeHall_) storeHall_->UnInit();
    ShopController::Instance().LeaveShopUI();
}

void StoreScreen::Refresh() {
    RefreshLabels();
    RefreshStore();
}

// One for each label with a shop that has something to show.
void StoreScreen::RefreshLabels() {
    std::set<int32_t> labels;
    for (const config::ShopDefine& shop : battle::ConfigData().Shop)
        if (shop.Type == type_ && ShopController::Instance().IsShopSatisfyShowCondition(shop.ID))
            labels.insert(shop.Label);
    // With labels 1 and 3, a wanted 3 stays, while None or 2 becomes 1, the lowest in the set. If
    // no shop can be shown, the label is None.
    if (!labels.contains(label_)) label_ = labels.empty() ? None : *labels.begin();
    frame_.labels->RemoveChildrenToPool();
    for (const int32_t number : labels) {
        const auto label = frame_.labels->AddItemFromPool(Label::URL)->As<Label>();
        label->Init(type_, number);
        label->SetChosen(number == label_);
        label->OnClick().Set([this, number] { Select(number); });
    }
    SelectPage(frame_.hideLabels, labels.size() == 1);
}

void StoreScreen::RefreshStore() {
    // Stops the old hall before SetUrl can take away the component it works on.
    if (storeHall_) storeHall_->UnInit();
    frame_.hall->SetUrl(type_ == ShopType::Canteen ? ui::ShopView::UI_StoreHall_1::URL
                                                   : ui::ShopView::UI_StoreHall_0::URL);
    storeHall_ = ComponentDecorator::Create<StoreHallDecorator>(frame_.hall->Component());
    storeHall_->Init(type_, label_);
    if (onChanged_) onChanged_();
}

void StoreScreen::Select(int32_t label) {
    if (label == label_) return;
    label_ = label;
    for (const Ref<ui::Element>& child : frame_.labels->Children()) {
        const auto one = child->As<Label>();
        one->SetChosen(one->Label() == label);
    }
    // The old hall counts as left before it is emptied, and the new one as entered once it is
    // filled.
    ShopController::Instance().LeaveShopUI();
    RefreshStore();
    storeHall_->ScrollTop();
    ShopController::Instance().EnterShopUI();
}

void StoreScreen::ScrollTo(int32_t shopID) {
    if (shopID == None)
        storeHall_->ScrollTop();
    else
        storeHall_->ScrollToShop(shopID);
}

bool StoreScreen::IsRefresh(const ViewCmd& cmd) {
    return cmd.Cmd == UICMD::RefreshShop || cmd.Cmd == UICMD::SetWishList || cmd.Cmd == UICMD::RefreshActivity;
}

void StoreScreen::OnCmd(const ViewCmd& cmd) {
    if (!isShown_) return;
    if (IsRefresh(cmd)) RequestRefresh();
    if (cmd.Cmd == UICMD::RefreshShopLabel) {
        label_ = cmd.Arg(UICMD::RefreshShopLabel);
        Refresh();
    }
    if (cmd.Cmd == UICMD::ScrollToShopID) storeHall_->ScrollToShop(cmd.Arg(UICMD::ScrollToShopID));
}

void StoreScreen::JumpInto(ShopType type, int32_t label, int32_t shopID) {
    // Holds one step only. A jump from type A to B remembers A, a jump within B keeps A, and one
    // from B to C replaces it with B.
    if (type != type_) backToPreStore_ = Place{type_, label_, jumpShopID_};
    type_ = type;
    Show(label, shopID);
}

bool StoreScreen::GoBack() {
    // Taking the place out means that a second GoBack returns false. Show is called directly, not
    // JumpInto, so going back records no new way.
    const std::optional<Place> back = std::exchange(backToPreStore_, {});
    if (!back) return false;
    type_ = back->type;
    Show(back->label, back->shopID);
    return true;
}

} // namespace client
