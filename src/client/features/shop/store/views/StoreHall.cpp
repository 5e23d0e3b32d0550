/*
 * Fills the scrolling list of one shop label and finds things in it again. Init picks rows of the
 * config table, and RefreshView rebuilds the list from them: titled shops become blocks, kept in
 * pages_, while the commodities of untitled shops go straight into the list. Scrolling to a shop,
 * locating a commodity and the tutorial's marks search pages_, so they find nothing before Init.
 * UnInit has to run before the items return to the pool.
 */
#include "client/features/shop/store/views/StoreHall.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/shop/store/ShopController.h"
#include "config/enums/RefreshType.h"
#include "config/records/ShopDefine.h"
#include "platform/time/Waits.h"
#include "platform/ui/Package.h"
#include "platform/ui/ScrollPane.h"
#include "platform/ui/Shapes.h"
#include "ui/Hall.h"

#include <algorithm>

namespace client {

using config::ShopDefine;

void StoreHallDecorator::Init(config::ShopType type, int32_t label) {
    // Kept for the comparison below. Rows are compared by address and order, so filling the hall
    // again with the same shops skips ShowFirstCell, and another label runs it. The pointers lead
    // into the config table and own nothing.
    const std::vector<const ShopDefine*> before = std::exchange(shops_, {});
    for (const ShopDefine& shop : battle::ConfigData().Shop)
        if (shop.Type == type && shop.Label == label) shops_.push_back(&shop);
    RefreshView();
    if (shops_ != before) // a reused block would stand where another was left
        for (const Ref<AShopDecorator>& page : pages_) page->ShowFirstCell();
}

void StoreHallDecorator::UnInit() {
    holePlacing_.Cancel();
    if (comTime_) comTime_->UnInit();
    comTime_ = nullptr;
    for (const Ref<AShopDecorator>& page : std::exchange(pages_, {})) page->Hide();
    // Commodities of untitled shops have no page to hide them, so they are found among the list's
    // own children. Items with other data are skipped.
    for (const Ref<ui::Element>& item : List()->Children())
        if (auto* cell = item->Data().AsObject<ACommodityDecorator>()) cell->Hide();
}

void StoreHallDecorator::RefreshView() {
    // Comes before the items go to the pool, because UnInit finds the loose cells among the list's
    // children and stops the countdown on its item.
    UnInit();
    List()->RemoveChildrenToPool();
    List()->AddItemFromPool(ui::Package::ItemUrl("ShopView", "StoreEmpty"));
    AddComTime();
    for (const ShopDefine* shop : shops_) AddShop(*shop);
    List()->AddItemFromPool(ui::Package::ItemUrl("ShopView", "StoreEmpty1"));
    SelectPage(GetController("CtrlShowTopIcon"), !shops_.empty() && shops_.front()->ShowTopIcon);
}

// The first shop without a title shows its countdown at the top.
void StoreHallDecorator::AddComTime() {
    // Later untitled shops aren't tried: if the first can't be refreshed by hand, or its first
    // refresh type is None or SellOut, comTime_ stays null.
    const auto first = std::ranges::find(shops_, 0, &ShopDefine::UIType);
    if (first == shops_.end()) return;
    const auto shop = ShopController::Instance().GetShop((*first)->ID);
    const config::RefreshType type = (*first)->RefreshType.Get(0);
    if (!shop || !shop->CanRefreshManually() || type == config::RefreshType::None ||
        type == config::RefreshType::SellOut)
        return;
    comTime_ = List()->AddItemFromPool(ui::ShopView::UI_ComTime::URL)->As<ui::ShopView::UI_ComTime>().Get();
    comTime_->Refresh(*shop);
}

void StoreHallDecorator::AddShop(const ShopDefine& define) {
    const auto shop = ShopController::Instance().GetShop(define.ID);
    if (!shop) return;
    if (define.UIType == 0) {
        for (const Ref<Commodity>& commodity : shop->Commodities)
            if (commodity->IsShowUnlocked()) CommodityDecoratorFactory::AddTo(*List(), *commodity);
        return;
    }
    if (!ShopController::IsShopSatisfyShowCondition(shop)) return;
    switch (define.UIType) {
    case 1: return AddPage<ShopTypeADecorator>("ShopType1")->SetShopId(define.ID);
    // With shops 4 and 7 both of this type, 4 creates the block and 7 joins it, so pages_ gains
    // one entry for the two.
    case 2: {
        // They share one block.
        for (const Ref<AShopDecorator>& page : pages_)
            if (auto* shared = dynamic_cast<ShopTypeBDecorator*>(page.Get())) return shared->AddShopID(define.ID);
        return AddPage<ShopTypeBDecorator>("ShopType2")->AddShopID(define.ID);
    }
    case 3: return AddPage<ShopTypeCDecorator>("ShopType3")->SetShopId(define.ID);
    default: EngineLog::Error(Format("未处理类型, uiType: {0}", define.UIType));
    }
}

template <class Page>
Ref<Page> StoreHallDecorator::AddPage(std::string_view item) {
    const Ref<Page> page = Create<Page>(List()->AddItemFromPool(ui::Package::ItemUrl("ShopView", item)));
    pages_.push_back(page);
    return page;
}

bool StoreHallDecorator::CanRefreshManually() const {
    return comTime_ && comTime_->m_CtrlRefreshManually->SelectedIndex() == 1;
}

Maybe<AShopDecorator> StoreHallDecorator::FindPage(int32_t shopID) const {
    const auto found = std::ranges::find(pages_, shopID, [](const auto& page) { return page->ShopId(); });
    return found == pages_.end() ? nullptr : found->Get();
}

// --- places

void StoreHallDecorator::ScrollTop() {
    List()->ScrollPane()->ScrollTop();
}

void StoreHallDecorator::ScrollToShop(int32_t shopID) {
    constexpr float Below = 90;
    const auto page = FindPage(shopID);
    if (!page) return ScrollTop();
    const ui::Component& block = *page->Component();
    const float view = List()->ScrollPane()->ViewHeight();
    // Room left in the view goes above the block. With a view of 1000 and a block of 600 at 1500,
    // that is 310, so the view runs from 1190 to 2190, 90 past the block's end. A block of 950
    // leaves no room and starts at the view's top. Near the list's start, the outer max turns a
    // negative position into 0.
    List()->ScrollPane()->SetPosY(std::max(0.f, block.Y() - std::max(0.f, view - block.Height() - Below)));
}

void StoreHallDecorator::TryLocateCommodity(int32_t commodityID) {
    if (commodityID == 0) return;
    for (const Ref<AShopDecorator>& page : pages_)
        if (page->LocateCommodity(commodityID)) return;
    EngineLog::Error(Format("找不到商品{0}所在的商店", commodityID));
}

// --- the tutorial

void StoreHallDecorator::OnGuideShopCommodityCtrl(int32_t commodityID, std::string_view ctrlName, int32_t page,
                                                  bool canScroll) {
    for (const Ref<AShopDecorator>& shop : pages_)
        for (const Ref<ui::Element>& cell : shop->ListCommodity()->Children()) {
            const auto* decorator = cell->Data().AsObject<ACommodityDecorator>();
            if (!decorator || !decorator->GetCommodity() || decorator->GetCommodity()->ID != commodityID) continue;
            SelectPage(decorator->GetController(ctrlName), page);
            if (page == 0 || !canScroll) return;
            ScrollToShop(shop->ShopId());
            // The hole is placed in a later call, which looks the page up again by its id. UnInit
            // cancels that call, so it can't outlast the blocks it was meant for.
            holePlacing_ = CallLater(0, [this, id = shop->ShopId()] { LocateHolePos(id); });
            return;
        }
    // An empty hall stays silent; only a filled one that lacks the commodity is reported.
    if (!pages_.empty())
        EngineLog::Error(
            Format("获取不到商品对应的组件, commodityID: {0}, 当前列表：(商店数: {1})", commodityID, pages_.size()));
}

void StoreHallDecorator::OnGuideShopCtrl(int32_t shopID, std::string_view ctrlName, int32_t page, bool canScroll) {
    const auto shop = FindPage(shopID);
    if (!shop) {
        if (!pages_.empty())
            EngineLog::Error(Format("获取不到商城对应的组件, shopID: {0}, 当前列表：({1})", shopID, pages_.size()));
        return;
    }
    SelectPage(shop->GetController(ctrlName), page);
    if (page != 0 && canScroll) ScrollToShop(shopID);
}

// The tutorial's dimmed screen has a hole over the shop.
void StoreHallDecorator::LocateHolePos(int32_t shopID) {
    constexpr float Above = 35;
    const auto hall = HallView::Current();
    const auto shop = FindPage(shopID);
    if (!hall || !shop || !hall->GetMain()->m_ShopViewBase->IsShown()) return;
    const ui::Component& dimmed = *hall->GetMain()->m_ShopViewBase;
    // Converts the block's origin to root coordinates and then to those of the dimmed screen,
    // where the hole lies. A block at 400 there puts the hole at 365.
    hall->GetMain()->m_ShopViewBase->m_Hole->SetY(dimmed.RootToLocal(shop->Component()->LocalToRoot()).y - Above);
}

} // namespace client
