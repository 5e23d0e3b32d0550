/*
 * Shows the shop as a page of the hall and as a window, with one component for both. UI_ShopMain
 * owns the StoreScreen that draws the shops and passes labels, shop IDs and commands to it, while
 * ShopMainView forwards the window's calls to the component. Changes that arrive out of view are
 * only noted in isOutdated_, and the page catches up when it returns. Init has to come first,
 * because opening, hiding and commands use screen_ without checking it.
 */
#include "client/features/shop/store/views/ShopMainView.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/features/shop/wishes/WishEvents.h"
#include "client/services/ServiceEvents.h"
#include "config/enums/Token.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::ShopView {

using namespace client;

COMPONENT(UI_ShopMain)

void UI_ShopMain::Init() {
    const StoreScreen::Frame frame{m_listTypeLabel, m_CtrlHideLabelList, m_LoaderHall};
    screen_.emplace(frame, config::ShopType::Shop);
    RefreshDirectCharge();
    // The charged amount decides whether the button shows, so it is checked again on each change.
    // The subscription is kept in charges_.
    charges_ = framework::EventDispatcher::Listen(framework::EventDef::OnChargeAmountChanged,
                                                  base::Bind(this, [this] { RefreshDirectCharge(); }));
}

// Showing the screen draws it anew, so an earlier mark of being outdated is dropped. The coin
// count taken here is what OnModelChangedEvent later compares with.
void UI_ShopMain::Open(int32_t label, int32_t shopID) {
    isInView_ = true;
    isOutdated_ = false;
    premiumCoins_ = TokenController::Instance().GetToken(config::Token::VorlaCoin);
    screen_->Show(label, shopID);
    // After a draw, the hall opens the page first without a shop, and then at that of the machine. A draw that lacked
    // Moon Drops leads to another shop.
    const int32_t drawnFrom = GashaponController::Instance().CurSelectedCommodityID;
    if (drawnFrom != 0 && shopID == ShopController::Instance().GetShopIDByCommodityID(drawnFrom))
        screen_->StoreHall()->TryLocateCommodity(drawnFrom);
}

void UI_ShopMain::OnHide() {
    isInView_ = false;
    screen_->Hide();
}

void UI_ShopMain::OnPageComing() {
    isInView_ = true;
    // A screen that isn't shown opens without a label or shop asked for. One that still is, as
    // after OnPageLeft, keeps its place and refreshes only if it missed something.
    if (!screen_->IsShown()) return Open(StoreScreen::None, StoreScreen::None);
    if (std::exchange(isOutdated_, false)) screen_->RequestRefresh();
}

void UI_ShopMain::OnPageEntered(HallNavItem) {
    // If OnPageComing has already run for this visit, isInView_ is set and nothing is repeated.
    if (!isInView_) OnPageComing();
}

// A jump and the state of the charge button are handled even out of view. Other commands then only
// leave a mark, and the |= keeps an earlier mark when a later command is no refresh.
void UI_ShopMain::OnCmd(const framework::ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::ShopMainJumpTo)
        Open(cmd.Arg(UICMD::ShopMainJumpTo), cmd.Arg<1>(UICMD::ShopMainJumpTo));
    else if (cmd.Cmd == UICMD::OnGameFunctionStateChange)
        RefreshDirectCharge();
    else if (isInView_)
        screen_->OnCmd(cmd);
    else
        isOutdated_ |= StoreScreen::IsRefresh(cmd);
}

// Premium coins stand in for money, so the prices depend on them.
void UI_ShopMain::OnModelChangedEvent(const framework::ModelEventArgs& args) {
    if (args.EventID != ModelEvent::OnTokenChanged) return;
    const int32_t coins = TokenController::Instance().GetToken(config::Token::VorlaCoin);
    // Token events come for other tokens too. If the coins go from 60 to 60 it stops here; from 60
    // to 50 the prices are redrawn.
    if (std::exchange(premiumCoins_, coins) == coins) return;
    if (isInView_)
        screen_->RequestRefresh();
    else
        isOutdated_ = true;
}

void UI_ShopMain::RefreshDirectCharge() {
    SelectPage(m_CtrlShowDirectCharge, CharacterController::Instance().ShowDirectChargeBtn());
    m_BtnDirectCharge->OnClick().Set([] { GuideManager::Trigger(GuideOccasion::UIChanged); });
}

// Each step may yield null: before Init, without a hall, without a page for the shop, or on a page
// without the button.
Maybe<UI_BtnWish> UI_ShopMain::GetBtnWishInShop(int32_t shopID) const {
    const auto hall = screen_ ? screen_->StoreHall() : nullptr;
    const auto page = hall ? hall->FindPage(shopID) : nullptr;
    return page ? page->BtnWish() : nullptr;
}

} // namespace platform::ui::ShopView

namespace client {

VIEW(ShopMainView, UICMD::RefreshShop, UICMD::RefreshShopLabel, UICMD::ScrollToShopID, UICMD::SetWishList,
     UICMD::RefreshActivity)

void ShopMainView::Show(config::ShopType type) {
    UIManager::Instance().Show<ShopMainView>(type);
}

void ShopMainView::JumpTo(config::ShopType type, int32_t label, int32_t shopID) {
    // An open window jumps within its screen, which lets CloseSelf go back later. Otherwise the
    // label and shop travel as parameters 1 and 2 for OnShow.
    if (auto* open = UIManager::Instance().GetUI<ShopMainView>().Get())
        open->main_->Screen().JumpInto(type, label, shopID);
    else
        UIManager::Instance().Show<ShopMainView>(type, label, shopID);
}

void ShopMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ShopView::UI_ShopMain>();
    main_->Init();
    main_->GetChild("FrameClose")->SetVisible(true); // the hall's page has none
}

void ShopMainView::OnShow() {
    // Show passes only a type, so both values then fall back to None.
    main_->Open(Param<int32_t>(1, StoreScreen::None), Param<int32_t>(2, StoreScreen::None));
}

void ShopMainView::OnHide() {
    main_->OnHide();
}

void ShopMainView::OnCmd(const ViewCmd& cmd) {
    main_->OnCmd(cmd);
}

void ShopMainView::CloseSelf() {
    // GoBack returns false when there is nowhere to return to, and only then does the window
    // close.
    if (!main_->Screen().GoBack()) FGUIBase::CloseSelf();
}

} // namespace client
