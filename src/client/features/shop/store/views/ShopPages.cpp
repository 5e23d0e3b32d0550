/*
 * Fills the blocks that each present a shop: a grid, a row of pages, and two shops that share one
 * place. SetShopId finds the shop and calls the virtual RefreshView; the base version fills the
 * list, the timer and the wish button, and the derived ones add titles, labels and page buttons.
 * In the paged blocks a cell's index is also its page number, so IndexOf has to skip the same
 * commodities that RefreshView leaves out.
 */
#include "client/features/shop/store/views/ShopPages.h"

#include "base/EngineLog.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/wishes/views/WishButton.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"
#include "platform/ui/ScrollPane.h"

#include <algorithm>

namespace platform::ui::ShopView {

COMPONENT(UI_ComTime)

void UI_ComTime::Refresh(const client::ShopData& shop) {
    using namespace client;
    SelectPage(m_CtrlRefreshManually, shop.CanRefreshManually());
    if (shop.CanRefreshManually()) {
        UiToolkitExtension::Set(m_BtnRefreshManually->m_TxtPrice, shop.GetCurrentRefreshCost());
        m_BtnRefreshManually->SetGreyed(shop.ReachMaxRefreshNum()); // a tap says why
        // The handler keeps the ID and looks the shop up at the tap, since the data may have been
        // replaced or removed since the button was drawn.
        m_BtnRefreshManually->OnClick().Set([id = shop.ID] {
            if (const auto current = ShopController::Instance().GetShop(id))
                ShopController::Instance().OnRefreshManuallyCall(*current);
        });
    }
    const bool showsTime = shop.ShowTime() && shop.CD() != ShopData::NoCountdown;
    SelectPage(m_CtrlShowCd, showsTime);
    // Without a time to show, an empty subscription replaces the old one, so a countdown from an
    // earlier shop doesn't run on.
    countdown_ = showsTime ? Countdown::Run(m_TxtCD, shop.NextRefreshTime, {.variable = "time"}) : base::Subscription();
}

} // namespace platform::ui::ShopView

namespace client {

// --- what all blocks share

void AShopDecorator::SetShopId(int32_t id) {
    // An unknown ID is logged and nothing is redrawn, so shop_ still points at the previous shop.
    // RefreshView uses shop_ unchecked and needs one successful call first.
    shopId_ = id;
    const auto shop = ShopController::Instance().GetShop(id);
    if (!shop) return EngineLog::Error(Format("传入商店ID{0}不合法", id));
    shop_ = shop.Get();
    RefreshView();
}

void AShopDecorator::RefreshView() {
    const auto list = ListCommodity();
    list->RemoveChildrenToPool();
    for (const Ref<Commodity>& commodity : shop_->Commodities)
        if (commodity->IsShowUnlocked()) CommodityDecoratorFactory::AddTo(*list, *commodity);
    GetComponent<ui::ShopView::UI_ComTime>("ComTime")->Refresh(*shop_);
    RefreshWishBtn();
}

// Ends the timer and hides the decorators, which are found through each cell's data. Cells that
// hold no decorator are passed over.
void AShopDecorator::OnHide() {
    GetComponent<ui::ShopView::UI_ComTime>("ComTime")->UnInit();
    for (const Ref<ui::Element>& cell : ListCommodity()->Children())
        if (auto* decorator = cell->Data().AsObject<ACommodityDecorator>()) decorator->Hide();
}

Maybe<ui::ShopView::UI_BtnWish> AShopDecorator::BtnWish() const {
    return Component()->GetChild<ui::ShopView::UI_BtnWish>("BtnWish");
}

void AShopDecorator::RefreshWishBtn() {
    const auto button = BtnWish();
    // Some layouts have no wish button, and then the controller isn't touched either. The wish
    // definition is read only once wishes are unlocked.
    if (!button) return;
    const bool isShown = shop_->IsWishUnlocked();
    SelectPage(GetController("CtrlShowWish"), isShown);
    if (isShown) ShowWishButton(*button, *shop_->WishDefine());
}

// Counts only unlocked commodities. With 11, a locked 12, and 13, the index of 13 is 1 and that of
// 12 is -1.
int AShopDecorator::IndexOf(const ShopData& shop, int32_t commodityID) {
    int index = 0;
    for (const Ref<Commodity>& commodity : shop.Commodities) {
        if (!commodity->IsShowUnlocked()) continue;
        if (commodity->ID == commodityID) return index;
        index++;
    }
    return -1;
}

bool AShopDecorator::LocateCommodity(int32_t commodityID) {
    const int index = IndexOf(*shop_, commodityID);
    return index >= 0 && ListCommodity()->ScrollToView(index);
}

// --- a grid

void ShopTypeADecorator::RefreshView() {
    AShopDecorator::RefreshView();
    GetComponent<ui::TextField>("TextTitle")->SetText(Shop().ShopName());
    // The grid takes its size from its cells, so this has to follow the filling in the base
    // method.
    ListCommodity()->ResizeToFit();
}

// --- pages

void PagedShopDecorator::OnInitializeComponent() {
    const auto list = ListCommodity();
    // The page is read at the moment of the tap or scroll, not when the handlers are set. Going
    // past either end is harmless, as TurnTo clamps.
    const auto pageOf = [list] { return list->ScrollPane()->CurrentPageX(); };
    list->OnScrollEnd().Set(Bind(this, [this, pageOf] { RefreshPageButtons(pageOf()); }));
    GetComponent<ui::Element>("BtnPre")->OnClick().Set(Bind(this, [this, pageOf] { TurnTo(pageOf() - 1, true); }));
    GetComponent<ui::Element>("BtnNext")->OnClick().Set(Bind(this, [this, pageOf] { TurnTo(pageOf() + 1, true); }));
}

void PagedShopDecorator::RefreshView() {
    AShopDecorator::RefreshView();
    if (const auto title = Component()->GetChild<ui::TextField>("TextTitle")) title->SetText(Shop().ShopName());
    // A refresh may change the number of cells, and with it whether there is a next page.
    RefreshPageButtons(ListCommodity()->ScrollPane()->CurrentPageX());
}

// Starts at the first unlocked commodity with a red dot, or at page 0 if there is none. If the
// third visible one has the dot, it turns to page 2.
void PagedShopDecorator::ShowFirstCell() {
    const auto& commodities = Shop().Commodities;
    const auto withDot = std::ranges::find_if(
        commodities, [](const auto& one) { return one->IsShowUnlocked() && one->IsShowRedPoint(); });
    TurnTo(withDot == commodities.end() ? 0 : IndexOf(Shop(), (*withDot)->ID), false);
}

void PagedShopDecorator::TurnTo(int page, bool isAnimated) {
    // With 5 cells the pages run from 0 to 4, so -1 becomes 0 and 7 becomes 4. For an empty list
    // the max keeps the upper bound at 0, as clamp needs bounds in order.
    const int last = std::max(0, ListCommodity()->NumItems() - 1);
    page = std::clamp(page, 0, last);
    ListCommodity()->ScrollPane()->SetCurrentPageX(page, isAnimated);
    // The buttons follow the target page at once, without waiting for the animation.
    RefreshPageButtons(page);
}

void PagedShopDecorator::RefreshPageButtons(int page) {
    SelectPage(GetController("CtrlShowPre"), page > 0);
    SelectPage(GetController("CtrlShowNext"), page < ListCommodity()->NumItems() - 1);
    OnPageTurned(page);
}

// Goes through TurnTo instead of scrolling the list directly, so that the page buttons match the
// new place.
bool PagedShopDecorator::LocateCommodity(int32_t commodityID) {
    const int index = IndexOf(Shop(), commodityID);
    if (index >= 0) TurnTo(index, false);
    return index >= 0;
}

// --- two shops

namespace {

// An index here is also an index into labels_, and the size limits how many shops the block takes.
constexpr std::string_view LabelNames[] = {"ShopLabel1", "ShopLabel2"};

}

void ShopTypeBDecorator::OnInitializeComponent() {
    PagedShopDecorator::OnInitializeComponent();
    for (size_t i = 0; i < std::size(LabelNames); i++)
        GetComponent<ui::Element>(LabelNames[i])->OnClick().Set(Bind(this, [this, i] { Select(i); }));
}

void ShopTypeBDecorator::AddShopID(int32_t id) {
    if (labels_.size() == std::size(LabelNames))
        return EngineLog::Error(Format("The shop {0} has no room beside two others of its layout.", id));
    labels_.push_back({id});
    // The player's choice in chosenShop_ outlives OnHide, while the labels are added afresh. With
    // 9 chosen, adding 7 shows 7, and adding 9 then switches to it. If 7 was chosen, the second
    // call redraws 7, now with both labels.
    if (labels_.size() > 1 && id == chosenShop_) selected_ = labels_.size() - 1;
    SetShopId(labels_[selected_].shopID);
}

void ShopTypeBDecorator::Select(size_t label) {
    // The second check covers a tap on the second label while only one shop is there.
    if (label == selected_ || label >= labels_.size()) return;
    selected_ = label;
    chosenShop_ = labels_[label].shopID;
    // Read before SetShopId, because its refresh reports the list's current page to OnPageTurned
    // while the new label is already selected.
    const int page = labels_[label].page;
    SetShopId(labels_[label].shopID);
    TurnTo(page, false);
}

void ShopTypeBDecorator::RefreshView() {
    using Button = ui::ShopView::UI_ShopLabel;
    SelectPage(GetController("CtrlShopLabel"), labels_.size() > 1);
    for (size_t i = 0; i < labels_.size(); i++) {
        const auto shop = ShopController::Instance().GetShop(labels_[i].shopID);
        const auto button = GetComponent<Button>(LabelNames[i]);
        const std::string name = shop ? shop->ShopName() : std::string();
        button->m_TextTitle->SetText(name);
        button->m_TextTitle2->SetText(name);
        SelectPage(button->m_CtrlType, i);
        button->SetSelected(i == selected_);
        // This name is that of the first shop, whichever label is selected.
        if (i == 0) GetComponent<ui::TextField>("TxtName")->SetText(name);
    }
    PagedShopDecorator::RefreshView();
}

// Looks through both shops, so it may switch the label before turning to the commodity. It returns
// false if neither shop lists it.
bool ShopTypeBDecorator::LocateCommodity(int32_t commodityID) {
    for (size_t i = 0; i < labels_.size(); i++) {
        const auto shop = ShopController::Instance().GetShop(labels_[i].shopID);
        if (!shop || IndexOf(*shop, commodityID) < 0) continue;
        Select(i);
        return PagedShopDecorator::LocateCommodity(commodityID);
    }
    return false;
}

void ShopTypeBDecorator::OnHide() {
    PagedShopDecorator::OnHide();
    // AddShopID appends, so old entries would fill the room for the next shops. The base method
    // runs first, while the cells are still those of the shown shop.
    labels_.clear();
    selected_ = 0;
}

} // namespace client
