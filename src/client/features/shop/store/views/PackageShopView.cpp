/*
 * Runs the window that sells packs by day, week and month, one tab at a time. Opening, a tap on a
 * tab and commands all end in Refresh, which loads the shops of the current type_ into shops_ and
 * then redraws the pack list, tabs, clock and cumulative block. The clock is worked out from
 * shops_, so the shops must be loaded before it. ShopController is told when the window opens and
 * closes, and a tap on another tab counts as leaving and entering again.
 */
#include "client/features/shop/store/views/PackageShopView.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/features/shop/store/views/ComCumulative.h"
#include "client/features/shop/store/views/StoreScreen.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "config/enums/RefreshType.h"
#include "config/enums/Token.h"
#include "config/records/ShopDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

VIEW(PackageShopView, UICMD::RefreshShop, UICMD::OnPackageShopCumulativeDataUpdate, UICMD::SwitchPackageShopViewType)

using config::RefreshType;
using config::ShopType;

namespace {

// The order must match PackageShopType, since its values are indexes here: Weekly is 1 and finds
// WeekGiftBag. TypeOf turns a position back into the enum.
constexpr ShopType PackageShops[] = {ShopType::DayGiftBag, ShopType::WeekGiftBag, ShopType::MonthGiftBag};

// Keeps the order of the shops and of the commodities within them. A locked shop adds nothing, so
// an empty result also covers shops that exist but aren't open yet.
std::vector<Ref<Commodity>> PacksOf(const std::vector<Ref<ShopData>>& shops) {
    std::vector<Ref<Commodity>> packs;
    for (const Ref<ShopData>& shop : shops)
        for (const Ref<Commodity>& commodity : shop->Commodities)
            if (shop->IsUnlocked() && commodity->IsShowUnlocked()) packs.push_back(commodity);
    return packs;
}

// The evening's refresh counts until it has passed: before the next one comes a new day.
RefreshType NextRefreshType(const std::vector<Ref<ShopData>>& shops) {
    // Monday stands when there is no shop or the first one has no refresh types. Otherwise the
    // last type other than the evening's wins, unless the evening's is still ahead today. With 2
    // hours to the evening's refresh and 8 to the new day, it is returned; once it has passed, say
    // 23 hours against 5, it is skipped.
    RefreshType next = RefreshType::Monday;
    if (shops.empty()) return next;
    for (const RefreshType type : shops.front()->RefreshTypes()) {
        if (type != RefreshType::Daily_18)
            next = type;
        else if (TimeUtility::GetNextRefreshTimeDiffByRefreshType(type) < TimeUtility::SecondsToNextDay())
            return type;
    }
    return next;
}

} // namespace

// An open window gets a command and stays up. A new one gets the type as its first parameter,
// which OnShow reads.
void PackageShopView::Show(PackageShopType type) {
    if (UIManager::Instance().IsOpen<PackageShopView>())
        SendViewCmd(UICMD::SwitchPackageShopViewType, static_cast<int32_t>(type));
    else
        UIManager::Instance().Show<PackageShopView>(type);
}

// The distance from the start of the array is the enum value: MonthGiftBag is at 2, which is
// Monthly.
PackageShopView::PackageShopType PackageShopView::TypeOf(ShopType type) {
    const auto* found = std::ranges::find(PackageShops, type);
    return found == std::end(PackageShops) ? PackageShopType::Daily
                                           : static_cast<PackageShopType>(found - std::begin(PackageShops));
}

void PackageShopView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ShopView::UI_PackageShopView>();
    main_->m_BtnClose->OnClick().Set(Bind<&PackageShopView::CloseSelf>(this));
}

void PackageShopView::OnShow() {
    type_ = Param<PackageShopType>(0);
    SelectPage(main_->m_CtrlShowTip, 0);
    Shown().Add(SwitchManager::Instance().Add(
        main_->m_BtnInfo, Bind(this, [this](bool isOn) { SelectPage(main_->m_CtrlShowTip, isOn); })));
    // The activity may begin or end while the window is open.
    Shown().Add(TimeEventController::Every(1, Bind(this, [this] {
                                               // Runs every second, so it compares what is shown
                                               // with whether there is an activity, and redraws the
                                               // block only when they differ.
                                               const auto activity = PackageShopController::Instance().ActivityData();
                                               const bool isShown = main_->m_CtrlShowCumulative->SelectedIndex() != 0;
                                               if (isShown != (activity != nullptr)) RefreshComCumulative();
                                           })));
    main_->m_in->Play();
    Refresh();
    ShopController::Instance().EnterShopUI();
}

void PackageShopView::OnHide() {
    // The clock restarts itself when it ends, so it has to be stopped here or it would go on for a
    // hidden window.
    refreshTime_.Cancel();
    main_->m_ComCumulative->UnInit();
    main_->m_ListCommodity->SetNumItems(0);
    ShopController::Instance().LeaveShopUI();
}

void PackageShopView::OnCmd(const ViewCmd& cmd) {
    // The other commands keep the current tab and only redraw it.
    if (cmd.Cmd == UICMD::SwitchPackageShopViewType)
        type_ = static_cast<PackageShopType>(cmd.Arg(UICMD::SwitchPackageShopViewType));
    Refresh();
}

void PackageShopView::Select(PackageShopType type) {
    // The exchange stores the new type and yields the old one, so a tap on the chosen tab does
    // nothing.
    if (std::exchange(type_, type) == type) return;
    ShopController::Instance().LeaveShopUI();
    Refresh();
    ShopController::Instance().EnterShopUI();
}

void PackageShopView::Refresh() {
    shops_ = ShopController::Instance().GetShopByType(PackageShops[static_cast<size_t>(type_)]);
    main_->m_CtrlType->SetSelectedIndex(static_cast<int>(type_));
    // Without a shop, the name and the top icon stay as they were.
    if (!shops_.empty()) {
        main_->m_TxtName->SetText(shops_.front()->ShopName());
        SelectPage(main_->m_CtrlShowTopIcon, shops_.front()->ShopDefine.ShowTopIcon);
    }
    // The top bar shows the currencies that the listed packs cost, so it changes with the tab.
    TopBar()->RefreshView(CommodityHelper::CurrenciesOf(PacksOf(shops_)));
    // The virtual list reuses its cells for other packs, so the callback has to fill a cell
    // completely each time.
    FillVirtualList(main_->m_ListCommodity, PacksOf(shops_), [](ui::Element& cell, const Ref<Commodity>& pack) {
        CommodityDecoratorFactory::Sell(*ComponentDecorator::Create<PackageCommodityDecorator>(&cell), *pack);
    });
    RefreshLabels();
    RefreshTime();
    RefreshComCumulative();
}

// The daily packs always have a label.
void PackageShopView::RefreshLabels() {
    using Label = ui::ShopView::UI_CatalogueLabel2;
    const ShopController& shops = ShopController::Instance();
    const auto activity = PackageShopController::Instance().ActivityData();
    main_->m_ListLabel->RemoveChildrenToPool();
    for (const auto type : {PackageShopType::Daily, PackageShopType::Weekly, PackageShopType::Monthly}) {
        const ShopType shopType = PackageShops[static_cast<size_t>(type)];
        // A weekly or monthly tab with no pack to show is left out, so a label's place in the list
        // isn't its type. The handler therefore captures the type itself.
        if (type != PackageShopType::Daily && PacksOf(shops.GetShopByType(shopType)).empty()) continue;
        const auto label = main_->m_ListLabel->AddItemFromPool(Label::URL)->As<Label>();
        label->Init(shopType, 1);
        // Rewards of the cumulative activity put their dot on the daily tab alone; the other dots
        // come from the shop's own commodities.
        const bool hasReward = type == PackageShopType::Daily && activity && activity->HasCanReward();
        label->SetRedPoint(hasReward || shops.IsCommodityShowRedPoint(shopType));
        label->SetChosen(type == type_);
        label->OnClick().Set(Bind(this, [this, type] { Select(type); }));
    }
}

void PackageShopView::RefreshTime() {
    // The difference is in seconds and is added to the game time: at 1000 with 3600 to go, the
    // clock ends at 4600.
    const int64_t end =
        TimeUtility::GetGameTime() + TimeUtility::GetNextRefreshTimeDiffByRefreshType(NextRefreshType(shops_));
    // At the end it calls this method again, which picks the next refresh and starts a new
    // countdown. It doesn't reload the packs.
    refreshTime_ = Countdown::Run(main_->m_TxtRefreshTime, end, {.onEnd = Bind<&PackageShopView::RefreshTime>(this)});
}

void PackageShopView::RefreshComCumulative() {
    const auto activity = PackageShopController::Instance().ActivityData();
    // Page 0 hides the block and page 1 shows it; the check in OnShow relies on that.
    SelectPage(main_->m_CtrlShowCumulative, activity != nullptr);
    if (!activity) return;
    SelectPage(main_->m_ComCumulative->m_CtrlType, type_);
    main_->m_ComCumulative->Refresh(*activity);
}

} // namespace client
