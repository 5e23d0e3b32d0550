#include "client/features/shop/gacha/views/GachaCommodityDecorators.h"

#include "base/EngineLog.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/gacha/views/GachaEffectMainView.h"
#include "client/features/shop/gacha/views/GachaMainView.h"
#include "client/features/shop/gacha/views/GachaPoolInfoWnd.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/wishes/views/WishButton.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/CustomizedFunctionsType.h"
#include "config/records/ShopCatalogueDefine.h"
#include "config/records/WishDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeEventController.h"
#include "platform/ui/Loader.h"
#include "ui/ShopView.h"

namespace client {

using config::GoodsType;
using UiToolkitExtension::RefreshValue;
using UiToolkitExtension::RefreshValues;

// --- what all have

void GachaCommodityDecoBase::RefreshView() {
    if (commodity_->CustomizedFunctionsType() != config::CustomizedFunctionsType::Gashapon)
        return EngineLog::Error(Format("商品{0}的自定义功能类型配置错误: {1}，被初始化为抽卡商品类型", commodity_->ID,
                                       commodity_->CustomizedFunctionsType()));
    pool_ = GashaponController::Instance().GetGashaponPoolByID(commodity_->CustomizedFunctionsID()).Get();
    if (!pool_ || pool_->CostStuffList().empty())
        return EngineLog::Error(Format("The commodity {0} has no pool, or one without a price.", commodity_->ID));
    ListenToHoldings();
    WatchCloseTime();
    SelectPage(Page("CtrlPoolType"), pool_->Type());
    Text("TxtName")->SetText(commodity_->Name());
    Text("TxtDesc")->SetText(commodity_->Desc());
    RefreshPrizeTxt();
    const int32_t most = pool_->MaxLimitPullTimes();
    RefreshValues(Text("TxtLimitNum"), {{"cur", most - pool_->LimitPullTimes}, {"max", most}});
    GetComponent<ui::Element>("BtnInfo")->OnClick().Set([pool = pool_] { GachaPoolInfoWnd::Show(*pool); });
    SetDraw(*GetComponent<ui::Element>("BtnMachine"), [this] { GachaMainView::Show(*pool_); });
    RefreshDraws();
}

void GachaCommodityDecoBase::OnHide() {
    ACommodityDecorator::OnHide();
    listeners_.End();
    closing_.Cancel();
    refresh_.Cancel();
}

// A draw of ten changes the holdings many times, but refreshes the cell once.
void GachaCommodityDecoBase::ListenToHoldings() {
    listeners_.End();
    listeners_.Add(EventDispatcher::Listen(EventDef::OnFodderChanged, [this](Fodder*) { refresh_.Request(); }));
    listeners_.Add(EventDispatcher::Listen(EventDef::OnTokenChanged, [this] { refresh_.Request(); }));
}

void GachaCommodityDecoBase::WatchCloseTime() {
    const int64_t time = GashaponController::Instance().GetNearestCloseTime();
    if (time == GashaponPool::NeverCloses) return closing_.Cancel();
    closing_ = TimeEventController::At(time, [this] {
        ShopController::Instance().SendCmd(UICMD::RefreshShop);
        WatchCloseTime();
    });
}

void GachaCommodityDecoBase::RefreshPrizeTxt() {
    const auto text = Text("TxtGrandPrize");
    text->SetText(LocalizedStr(pool_->GachaPoolDefine.DecText));
    SelectPage(Page("CtrlGrandPrize"), pool_->HasConsolationPrize() || pool_->HasGrandPrize());
    RefreshValue(text, "count1", pool_->NextConsolationPrizeNeedPullTimes());
    if (pool_->HasGrandPrize()) RefreshValue(text, "count2", pool_->NextGrandNeedPullTimes());
}

// --- the buttons

int32_t GachaCommodityDecoBase::RefreshBtnBuy(ui::Component& button, int32_t draws, bool prefersOwned) {
    const StuffData::Stuffs prices = pool_->CostStuffList();
    size_t chosen = 0;
    for (; chosen + 1 < prices.size(); chosen++) {
        const StuffData& price = *prices[chosen];
        if (price.Type != GoodsType::Fodder && price.Type != GoodsType::Token) continue;
        prefersOwned = prefersOwned && ItemUtility::GetOwnNum(price) > 0;
        if (prefersOwned && price.Type == GoodsType::Fodder) break;
        if (ItemUtility::IsEnough(*PriceOf(price, draws))) break;
    }
    const auto index = static_cast<int32_t>(chosen);
    RefreshBtnBuy(button, draws, index);
    return index;
}

void GachaCommodityDecoBase::RefreshBtnBuy(ui::Component& button, int32_t draws, int32_t costIndex) {
    RefreshBtnCost(button, *PriceOf(*pool_->CostStuffList()[static_cast<size_t>(costIndex)], draws), draws);
    SetDraw(button,
            [=] { GashaponController::Instance().OnClickBtnGashapon(draws, costIndex, &GachaEffectMainView::Show); });
}

// The buttons of the three cells have most of these elements.
void GachaCommodityDecoBase::RefreshBtnCost(ui::Component& button, const StuffData& cost, int32_t draws) const {
    const int32_t own = ItemUtility::GetOwnNum(cost);
    const bool isToken = cost.Type == GoodsType::Token;
    SelectPage(button.GetController("CtrlIsEnough"), own < cost.Num);
    SelectPage(button.GetController("CtrlShowOwn"), !isToken);
    button.GetChild<ui::Loader>("LoaderIcon")->SetUrl(cost.Icon(IconType::MiniIcon));
    if (const auto times = button.GetChild<ui::TextField>("TxtDrawTimes")) RefreshValue(times, "count", draws);
    if (isToken)
        UiToolkitExtension::Set(button.GetChild<ui::TextField>("TxtNum"), cost.Num);
    else
        RefreshValues(button.GetChild<ui::TextField>("TxtNumWithOwn"), {{"Own", own}, {"Need", cost.Num}});
}

void GachaCommodityDecoBase::SetDraw(ui::Element& button, Action draw) {
    button.OnClick().Set(Bind(this, [this, draw = std::move(draw)] {
        GashaponController& gacha = GashaponController::Instance();
        if (gacha.IsRequestGashapon()) return;
        gacha.CurSelectedCommodityID = commodity_->ID;
        gacha.SetCurSelectedPool(*pool_);
        draw();
    }));
}

// --- type 4

void GachaCommodityDeco4::RefreshDraws() {
    const bool isWithinLimit = Pool().MaxLimitPullTimes() - Pool().LimitPullTimes >= Pool().DrawNum();
    SelectPage(Page("CtrlGachaType"), isWithinLimit && FodderEnoughToMultiDraw());
    RefreshBtnBuy(Button("BtnGachaSingle"), 1);
    RefreshBtnBuy(Button("BtnGachaMulti"), Pool().DrawNum());
    SetDraw(*GetComponent<ui::Element>("BtnAdvertising"), [this] {
        if (Pool().CanAdGacha()) GashaponController::Instance().OnClickBtnAdGashapon(&GachaEffectMainView::Show);
    });
    RefreshNextAdGachaTime();
}

void GachaCommodityDeco4::OnHide() {
    GachaCommodityDecoBase::OnHide();
    advertCD_.Cancel();
}

bool GachaCommodityDeco4::FodderEnoughToMultiDraw() const {
    const int32_t draws = Pool().DrawNum();
    return std::ranges::any_of(Pool().CostStuffList(), [draws](const Ref<StuffData>& price) {
        return price->Type == GoodsType::Fodder && ItemUtility::IsEnough(*PriceOf(*price, draws));
    });
}

void GachaCommodityDeco4::RefreshNextAdGachaTime() {
    const bool isReady = Pool().CanAdGacha();
    const bool waits = !isReady && Pool().IsAdGachaUnlock();
    SelectPage(Page("CtrlShowAdvertising"), isReady);
    SelectPage(Page("CtrlShowCD"), waits);
    advertCD_ = waits ? Countdown::Run(Text("TxtCD"), Pool().NextAdGachaTimestamp(),
                                       {.variable = "time", .onEnd = Bind(this, [this] { RefreshNextAdGachaTime(); })})
                      : Subscription();
}

// --- type 5

void GachaCommodityDeco5::RefreshDraws() {
    const config::I18n& label = Pool().GachaPoolDefine.ShopLabel;
    SelectPage(Page("CtrlIsLimit"), label.ID != 0);
    if (label.ID != 0) Text("TxtShopLabel")->SetText(LocalizedStr(label));

    const int32_t costIndex = RefreshBtnBuy(Button("BtnGachaSingle"), 1);
    GachaCommodityDecoBase::RefreshBtnBuy(Button("BtnGachaMulti"), Pool().DrawNum(), costIndex);
    RefreshWishBtn();

    const bool closes = Pool().PoolCloseTime() != GashaponPool::NeverCloses;
    SelectPage(Page("CtrlShowCD"), closes);
    closeTime_ = closes ? Countdown::Run(Text("TxtCD"), Pool().PoolCloseTime(), {.variable = "time"}) : Subscription();
}

void GachaCommodityDeco5::OnHide() {
    GachaCommodityDecoBase::OnHide();
    closeTime_.Cancel();
}

void GachaCommodityDeco5::RefreshWishBtn() {
    const auto catalogue = commodity_->CatalogueConfig();
    const auto wish =
        catalogue && catalogue->WishID != 0 ? battle::ConfigData().GetWishByID(catalogue->WishID) : nullptr;
    const bool isShown = wish && LockGate::Of(*wish).IsOpen();
    SelectPage(Page("CtrlShowWish"), isShown);
    if (isShown) ShowWishButton(*GetComponent<ui::ShopView::UI_BtnWish>("BtnWish"), *wish);
}

// --- type 6

void GachaCommodityDeco6::RefreshDraws() {
    const auto button = GetComponent<ui::ShopView::UI_BtnGacha6>("BtnGachaMulti");
    const int32_t draws = Pool().DrawNum();
    const Ref<StuffData> original = Pool().OnlyMultiCostByGem() ? Pool().UndiscountedGems(draws) : nullptr;
    SelectPage(button->m_CtrlShowOrigin, original != nullptr);
    if (!Pool().OnlyMultiCostByGem()) {
        RefreshBtnBuy(*button, draws, true);
        return;
    }
    if (original) {
        button->m_LoaderToken1->SetUrl(original->Icon(IconType::MiniIcon));
        UiToolkitExtension::Set(button->m_TxtNum1, original->Num);
        button->m_TxtNum1->SetStrikethrough(true);
    } else {
        EngineLog::Error(Format("Gacha表消耗配置有误, ID: {0}", Pool().ID));
    }
    RefreshBtnCost(*button, *Pool().MultiCostStuff(), draws);
    SetDraw(*button, [draws] {
        GashaponController::Instance().OnClickBtnMultiGashaponByGem(draws, &GachaEffectMainView::Show);
    });
}

} // namespace client
