/*
 * Turns commodities into shop cells. AddTo takes the UI type from the commodity's catalogue, adds
 * the matching component to the list and wraps it in a decorator from Generate; Sell then gives it
 * the commodity and the purchase tap. SetCommodity stores the commodity and calls RefreshView, so
 * the drawing code counts on commodity_ being set. The kinds share the card and price steps and
 * differ in contents, previews and marks. Cells come from a pool, so a refresh has to overwrite or
 * clear what an earlier commodity left.
 */
#include "client/features/shop/store/views/CommodityDecorators.h"

#include "base/EngineLog.h"
#include "client/features/heroes/equipment/EquipBaseData.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/shop/gacha/views/GachaCommodityDecorators.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/CustomizedFunctionsType.h"
#include "config/records/ShopCatalogueDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Package.h"
#include "ui/ShopView.h"

#include <cmath>

namespace client {

using UiToolkitExtension::RefreshValue;

// --- the kinds of cells

namespace {

// Ties a UI type to the function that wraps its cell.
struct CellKind {
    int32_t uiType;
    Ref<ACommodityDecorator> (*decorate)(ui::Element* cell);
};

// Gives the different decorator classes one function signature, so that the table can hold them as
// plain pointers.
template <class T>
Ref<ACommodityDecorator> Decorate(ui::Element* cell) {
    return ComponentDecorator::Create<T>(cell);
}

// Several UI types can share a decorator and differ only in their component: 0, 20 and 21 share
// one, 1 and 11 another. A new type needs a row here and a component of the matching name in the
// ShopView package.
constexpr CellKind CellKinds[] = {
    {0, &Decorate<CommodityTypeADecorator>},
    {20, &Decorate<CommodityTypeADecorator>},
    {21, &Decorate<CommodityTypeADecorator>},
    {1, &Decorate<CommodityTypeBDecorator>},
    {11, &Decorate<CommodityTypeBDecorator>},
    {2, &Decorate<CommodityGrowthRewardDecorator>},
    {3, &Decorate<CommodityHeroGiftPackDecorator>},
    {4, &Decorate<GachaCommodityDeco4>},
    {5, &Decorate<GachaCommodityDeco5>},
    {6, &Decorate<GachaCommodityDeco6>},
};

} // namespace

// A type without a row is logged and gives null, which the caller has to handle.
Ref<ACommodityDecorator> CommodityDecoratorFactory::Generate(int32_t uiType, ui::Element* cell) {
    for (const CellKind& kind : CellKinds)
        if (kind.uiType == uiType) return kind.decorate(cell);
    EngineLog::Error(Format("未处理商品组件, Commodity{0}", uiType));
    return nullptr;
}

// Adds nothing when the commodity has no catalogue, the list gives no cell or the UI type has no
// decorator.
void CommodityDecoratorFactory::AddTo(ui::List& list, Commodity& commodity) {
    const auto catalogue = commodity.CatalogueConfig();
    if (!catalogue) return;
    // The component is found by name: UI type 20 needs one called Commodity20.
    const std::string url = ui::Package::ItemUrl("ShopView", Format("Commodity{0}", catalogue->UIType));
    const auto cell = list.AddItemFromPool(url);
    if (!cell) return;
    const Ref<ACommodityDecorator> decorator = Generate(catalogue->UIType, cell);
    // The cell is already in the list by now, so it goes back to the pool rather than staying as a
    // blank entry.
    if (!decorator) return list.RemoveChildToPool(cell);
    Sell(*decorator, commodity);
}

void CommodityDecoratorFactory::Sell(ACommodityDecorator& cell, Commodity& commodity) {
    cell.SetCommodity(&commodity);
    // The commodity is read from the cell at the moment of the tap, not captured. A cell that has
    // since been given another commodity sells that one, and a cell whose commodity is gone does
    // nothing.
    cell.SetOnClicked([](ComponentDecorator& clicked) {
        if (const Ref<Commodity> sold = static_cast<ACommodityDecorator&>(clicked).GetCommodity().Get())
            CommodityHelper::OnCommodityClicked(*sold);
    });
}

// A null is logged and ignored, so the cell keeps the commodity it had. Otherwise setting a
// commodity redraws the cell at once.
void ACommodityDecorator::SetCommodity(Commodity* commodity) {
    if (!commodity) return EngineLog::Error("传入商品value为空");
    commodity_ = commodity;
    RefreshView();
}

// A tap that went to a reward shown inside the cell stops here, so looking at a reward doesn't
// also start a purchase.
void ACommodityDecorator::OnClickCall(ui::EventContext& context) {
    if (!GeneralStuffShow::HasShownReward(context)) ComponentDecorator::OnClickCall(context);
}

// --- price and stock

void StockedCommodityDecorator::OnHide() {
    ACommodityDecorator::OnHide();
    advertisingCD_.Cancel();
}

// Shows the first price in one of several forms. The order of the checks decides: an advert wins
// over money, money over free, and only then is a cost in goods looked up.
void StockedCommodityDecorator::RefreshPrice() {
    // The values are page numbers of CtrlCostType. ShowPriceWithDiscount has an enum of the same
    // name in another order, where Free is 3 and not 0, so the two can't be merged.
    enum CostType { Free, Goods, Money, MoneyWithoutPrice, Advert };
    const Commodity& commodity = *commodity_;
    CostType type = Goods;
    if (commodity.IsAdIncentives(0)) {
        type = Advert;
    } else if (commodity.IsCostByMoney(0)) {
        // An empty SkuPrice means there is no store price to show yet, which has a page of its
        // own.
        type = commodity.SkuPrice().empty() ? MoneyWithoutPrice : Money;
        RefreshValue(Text("txtMoneyPrice"), "num", commodity.DisplayPrice(0));
    } else if (commodity.IsFree()) {
        type = Free;
    } else if (const auto cost = commodity.CostStuff(0)) {
        GetComponent<ui::Loader>("loaderToken")->SetUrl(cost->Icon(IconType::MiniIcon));
        Text("txtPrice")->SetText(commodity.DisplayPrice(0));
    }
    SelectPage(Page("CtrlCostType"), type);
    RefreshAdvertisingCD();
}

// Cancels first, even if no new countdown follows, because the cell may have moved on to a
// commodity without an advert. Cells whose component has no advert part stop after that.
void StockedCommodityDecorator::RefreshAdvertisingCD() {
    advertisingCD_.Cancel();
    const auto advert = TryGetComponent<ui::ShopView::UI_AdvertisingIncentivesCom>("AdvertisingIncentivesCom");
    if (!advert) return;
    // A sold out commodity shows no waiting time, as there is nothing left to wait for.
    const bool waits = commodity_->IsAdIncentives(0) && !commodity_->IsSoldOut() && commodity_->InAdvertisingCD();
    SelectPage(advert->m_CtrlShowCD, waits);
    if (!waits) return;
    // The commodity gives the time left, while Countdown wants the moment it ends: at 1000 with 30
    // left, that is 1030. The end callback captures nothing from the cell and asks the shop views
    // to redraw.
    const int64_t end = TimeUtility::GetGameTime() + commodity_->AdIncentivesCDValue();
    advertisingCD_ =
        Countdown::Run(advert->m_TxtCD, end, {.onEnd = [] { ShopController::Instance().SendCmd(UICMD::RefreshShop); }});
}

// --- one item

void CommodityTypeADecorator::OnHide() {
    StockedCommodityDecorator::OnHide();
    box3DModel_.Clear();
}

// The shared card fills stock, limit and time, and the steps below fill the rest. They find
// elements by name, so the component of a UI type using this decorator must contain those names.
void CommodityTypeADecorator::RefreshView() {
    card_.Show(*commodity_, {.isSoldOut = Page("ctrlPurchase"),
                             .hasLimit = Page("ctrlLimit"),
                             .limit = Text("limitNum"),
                             .hasTime = Page("ctrlTime"),
                             .time = {Text("time")}});
    RefreshName();
    RefreshPrice();
    RefreshPreview();
    RefreshRewardState();
    RefreshKind();
    SelectPage(Page("CtrlRedPoint"), commodity_->IsShowRedPoint());
}

// Both name and number are filled in either way; the page decides whether the number shows, which
// it does from 2 up.
void CommodityTypeADecorator::RefreshName() {
    const int32_t num = commodity_->StuffNum();
    SelectPage(Page("CtrlNameType"), num > 1);
    UiToolkitExtension::RefreshValues(Text("TxtTitle"), {{"name", commodity_->Name()}, {"num", num}});
}

void CommodityTypeADecorator::RefreshPreview() {
    const auto icon = GetComponent<ui::Loader>("loader");
    // Both previews are emptied first, because only one is set below and the other could still
    // show the previous commodity.
    icon->SetUrl("");
    box3DModel_.Clear();
    const std::string model = commodity_->StuffData->PreviewSourceName();
    switch (commodity_->PreviewType()) {
    case PreviewType::Icon: return icon->SetUrl(commodity_->Icon(IconType::MediumIcon));
    case PreviewType::Model:
        // A commodity without a model name keeps an empty preview.
        if (!model.empty())
            box3DModel_.Show(GetComponent<ui::Graph>("model"), model,
                             {.scale = ARPGBasicConfig::Instance().CommodityModelScale, .yaw = 210});
        return;
    default: EngineLog::Error("PreviewType未初始化");
    }
}

// The most telling one of: a bonus for the first purchase, a bonus, a discount.
void CommodityTypeADecorator::RefreshRewardState() {
    enum RewardState { None, FirstBuy, ExtraBuy, SuperValue };
    // The coefficients are shares of the amount sold, and the result is rounded up: 5 items at 0.5
    // give 2.5, shown as 3.
    const auto num = static_cast<float>(commodity_->StuffNum());
    const float first = commodity_->FirstChargeRewardCoef() * num;
    const float extra = commodity_->ExtraRewardCoef() * num;
    RewardState state = None;
    // The first purchase bonus only counts until the commodity has been bought. After that the
    // cell falls through to the ordinary bonus, and then to the discount.
    if (first > 0 && !ShopController::Instance().IsAlreadyBoughtStuff(commodity_->ID)) {
        state = FirstBuy;
        RefreshValue(Text("TextFirstBuy"), "text", static_cast<int32_t>(std::ceil(first)));
    } else if (extra > 0) {
        state = ExtraBuy;
        RefreshValue(Text("TextExtraBuy"), "text", static_cast<int32_t>(std::ceil(extra)));
    } else if (commodity_->SuperValuable() != 0) {
        state = SuperValue;
        RefreshValue(GetComponent<ui::ShopView::UI_SuperValuable>("superValuable")->m_txtValue, "value",
                     commodity_->SuperValuable());
    }
    SelectPage(Page("ctrlRewardState"), state);
}

// The class of the stuff decides some of the marks. Anything that isn't a skill stone gets level
// 0, which turns the level mark off.
void CommodityTypeADecorator::RefreshKind() {
    const StuffData* stuff = commodity_->StuffData.Get();
    const auto* stone = dynamic_cast<const SkillStone*>(stuff);
    const int32_t ascendLevel = stone ? stone->AscendLevel() : 0;
    SelectPage(Page("CtrlShowAscendLv"), ascendLevel > 0);
    RefreshValue(Text("TxtSkillStoneAscendLv"), "level", ascendLevel);
    SelectPage(Page("CtrlQuality"), commodity_->QualityIdx());
    SelectPage(Page("CtrlRarityColor"), commodity_->RarityColor());
    // Chosen by name and not by number, so the controller's pages have to be named after the enum
    // values.
    Page("ctrlType")->TrySetSelectedPage(EnumName(commodity_->StuffType()));
    // Its attributes are drawn when it is bought.
    SelectPage(Page("ctrlRandomAttr"), dynamic_cast<const EquipBaseData*>(stuff) != nullptr);
    SelectPage(Page("CtrlCanChoose"), StuffDataUtility::IsChoiceGiftPack(stuff));
}

// --- the package shop

void PackageCommodityDecorator::RefreshView() {
    enum Mark { None, SuperValue, RedPoint };
    // A limit of a single purchase isn't worth a label, so it appears from 2 purchases up.
    constexpr int32_t LeastLimitToShow = 2, MostRewards = 3;
    const Commodity& commodity = *commodity_;
    const bool isValuable = commodity.SuperValuable() > 0;
    card_.Show(commodity,
               {.isSoldOut = Page("ctrlPurchase"),
                .limit = Text("limitNum"),
                .value = {GetComponent<ui::ShopView::UI_SuperValuable>("superValuable")->m_txtValue, "value"}});
    SelectPage(Page("ctrlLimit"), commodity.CanPurchaseTimes() >= LeastLimitToShow);
    // There is room for one mark, and the red point wins over the value.
    SelectPage(Page("CtrlRedPoint"), commodity.IsShowRedPoint() ? RedPoint : isValuable ? SuperValue : None);
    SelectPage(Page("CtrlRarityColor"), commodity.RarityColor());
    RefreshPrice();

    // A pack that only holds a choice stands for itself.
    const auto* pack = dynamic_cast<const GiftPack*>(commodity.StuffData.Get());
    if (pack && pack->FixedStuff().empty()) pack = nullptr;
    const StuffData::Stuffs rewards = pack ? pack->FixedStuff() : StuffData::Stuffs{commodity.StuffData};
    // The contents are multiplied by the number of packs sold. Something that isn't opened up
    // keeps its own number, so its factor is 1.
    const int32_t packs = pack ? commodity.StuffNum() : 1;
    const auto cells = GetComponent<ui::ShopView::UI_ComPack>("ComPack");
    const auto count = std::min(static_cast<int32_t>(rewards.size()), MostRewards);
    // Pages count from 0, so three rewards use page 2. No rewards and one reward both use page 0.
    SelectPage(cells->m_CtrlCount, std::max(0, count - 1));
    if (count > 0) {
        // Several packs need new stuff with the total, such as 2 packs of 50 giving 100, so that
        // the pack's own entry isn't changed. A single pack can use its entry directly.
        const Ref<StuffData> all =
            packs == 1 ? rewards[0] : StuffFactory::Generate(rewards[0]->Type, rewards[0]->ID, rewards[0]->Num * packs);
        GeneralStuffShow::RefreshAsReward(cells->m_ComReward1, all);
    }
    if (count > 1) RefreshReward(*cells->m_ComReward2, *rewards[1], packs);
    if (count > 2) RefreshReward(*cells->m_ComReward3, *rewards[2], packs);
}

// Only equipment and weapons show a level mark here. A total of 0 selects the other number page.
void PackageCommodityDecorator::RefreshReward(ui::ShopView::UI_ComPackRewardPreview2& cell, StuffData& reward,
                                              int32_t packs) {
    const int32_t num = reward.Num * packs;
    const bool hasLevel = reward.Type == config::GoodsType::Equip || reward.Type == config::GoodsType::Weapon;
    SelectPage(cell.m_CtrlShowNum, num == 0);
    UiToolkitExtension::Set(cell.m_TxtNum, num);
    cell.m_LoaderIcon->SetUrl(reward.Icon(IconType::MediumIcon));
    SelectPage(cell.m_CtrlQuality, reward.RarityColor());
    SelectPage(cell.m_CtrlShowLv, hasLevel);
    SelectPage(cell.m_CtrlLv, reward.Quality());
    SelectPage(cell.m_ctrlPurchase, commodity_->IsSoldOut());
    SelectPage(cell.m_CtrlIsChoiceGiftPack, StuffDataUtility::IsChoiceGiftPack(&reward));
    // The helper is made now and kept by the handler. It may be null, and then a tap does nothing.
    cell.OnClick().Set([helper = GeneralStuffShow::GenerateRewardComHelper(&reward)] {
        if (helper) helper->ClickCallback();
    });
}

// --- packs

void CommodityTypeBDecorator::RefreshView() {
    GetComponent<ui::Loader>("LoaderIcon")->SetUrl(commodity_->Icon(IconType::MediumIcon));
    card_.Show(*commodity_, {.name = {Text("TxtTitle")},
                             .isSoldOut = Page("CtrlPurchase"),
                             .hasValue = Page("CtrlSuperValue"),
                             .value = {Text("TxtSuperValue"), "value"}});
    // Not every component has this controller, so it is looked up directly and skipped when
    // absent.
    if (const auto rarity = Component()->GetController("CtrlRarityColor"))
        rarity->TrySetSelectedIndex(commodity_->RarityColor());
    FillList(GetComponent<ui::List>("ListStuff"), Contents(),
             [](ui::Element& cell, const Ref<StuffData>& stuff) { GeneralStuffShow::RefreshAsReward(&cell, stuff); },
             {.url = ui::General::UI_ComPackRewardPreview::URL});
    RefreshPrice();
}

StuffData::Stuffs CommodityTypeBDecorator::Contents() const {
    return ItemUtility::OverlayStuffDataList(OfferCard::ContentsOf(*commodity_));
}

// Shows the first price only, in the component's Price child, which gets a decorator at each
// refresh.
void CommodityTypeBDecorator::RefreshPrice() {
    Create<PriceWithDiscountDecorator>(GetComponent<ui::Component>("Price"))->Refresh(*commodity_, 0);
}

// Uses the layout with room for two prices, so a pack that can be paid in two ways shows both.
void CommodityHeroGiftPackDecorator::RefreshPrice() {
    Create<PriceWithDiscountRightDecorator>(GetComponent<ui::Component>("Price"))->Refresh(*commodity_);
}

// A level gained can change the notice while the cell is on screen, so only that part is redrawn,
// not the whole cell. The handler uses this cell, so the subscription is kept in levelUp_ and must
// not outlive it.
void CommodityGrowthRewardDecorator::RefreshView() {
    CommodityTypeBDecorator::RefreshView();
    const auto refreshNotice = [this] { SelectPage(Page("CtrlShowNotice"), commodity_->IsShowRedPoint()); };
    refreshNotice();
    levelUp_ = EventDispatcher::Listen(EventDef::CharacterUpgrade,
                                       [refreshNotice](int32_t, int32_t, int32_t, int32_t) { refreshNotice(); });
}

// Lists what the whole fund gives: the commodity's own stuff, then the rewards of all levels of
// its grade. One item and three levels with two rewards each make seven entries before they are
// overlaid. A commodity with another function is logged and shows nothing.
StuffData::Stuffs CommodityGrowthRewardDecorator::Contents() const {
    if (commodity_->CustomizedFunctionsType() != config::CustomizedFunctionsType::GrowthReward) {
        EngineLog::Error(Format("商品id:{0}不是成长礼包, _commodity.CustomizedFunctionsType: {1}", commodity_->ID,
                                commodity_->CustomizedFunctionsType()));
        return {};
    }
    // Grade 0 is only reported; the list is still built.
    if (commodity_->CustomizedFunctionsID() == 0)
        EngineLog::Error(Format("成长奖励档次为0的应该是免费领取的, 不应该配置到商品上, 商品id: {0}", commodity_->ID));
    StuffData::Stuffs all;
    // A number of 0 means that the purchase itself hands over nothing, and only the level rewards
    // are listed.
    if (commodity_->StuffNum() != 0) all.push_back(commodity_->StuffData);
    for (const auto& level :
         GrowthRewardController::Instance().GetGrowthRewardDataList(commodity_->CustomizedFunctionsID()))
        std::ranges::copy(level->RewardStuffs, std::back_inserter(all));
    return ItemUtility::OverlayStuffDataList(all);
}

// --- prices with a discount

namespace {

// Lets one function fill layouts whose elements have different names. The callers fill it by
// position, so the order of the fields must match theirs. It owns nothing and is only used during
// the call.
struct PriceElements {
    ui::Controller* discount;
    ui::Controller* costType;
    ui::Loader* icon;
    ui::TextField* num;
    ui::TextField* money;
    // What it cost before.
    ui::Loader* originIcon;
    ui::TextField* originNum;
    ui::TextField* originMoney;
};

// Fills one price and, when there is one, the original price struck through beside it. Money and
// goods use separate elements, and the cost page chooses between them.
void ShowPriceWithDiscount(const Commodity& commodity, int32_t costIdx, const PriceElements& at) {
    enum CostType { Goods, Money, MoneyWithoutPrice, Free };
    // An original price of 0 stands for no discount.
    const bool hasOrigin = commodity.OriginPrices().Get(costIdx) != 0;
    SelectPage(at.discount, hasOrigin);
    at.originNum->SetStrikethrough(true);
    at.originMoney->SetStrikethrough(true);
    if (commodity.IsCostByMoney(costIdx)) {
        const bool isReady = !commodity.SkuPrice().empty();
        SelectPage(at.costType, isReady ? Money : MoneyWithoutPrice);
        // Without a store price there is nothing to write, and the page for that case is already
        // chosen.
        if (!isReady) return;
        at.money->SetText(commodity.DisplayPrice(costIdx));
        if (hasOrigin) at.originMoney->SetText(commodity.GetDisplayOriginalPrice(costIdx));
        return;
    }
    const auto cost = commodity.CostStuff(costIdx);
    // A cost of zero is shown as free. A missing cost takes the goods page, with nothing more
    // filled in.
    SelectPage(at.costType, cost && cost->Num == 0 ? Free : Goods);
    if (!cost) return;
    at.icon->SetUrl(cost->Icon(IconType::MediumIcon));
    UiToolkitExtension::Set(at.num, cost->Num);
    if (!hasOrigin) return;
    // A discount changes the amount and not the kind, so the original price has the same icon.
    at.originIcon->SetUrl(cost->Icon(IconType::MediumIcon));
    UiToolkitExtension::Set(at.originNum, commodity.OriginPrices().Get(costIdx));
}

} // namespace

void PriceWithDiscountDecorator::Refresh(const Commodity& commodity, int32_t costIdx) {
    const auto price = Component()->As<ui::ShopView::UI_PriceWithDiscount>();
    // In this layout the elements ending in 2 hold the current price and those ending in 1 the
    // original.
    ShowPriceWithDiscount(commodity, costIdx,
                          {price->m_CtrlDiscount, price->m_CtrlCostType, price->m_LoaderToken2, price->m_TxtNum2,
                           price->m_TxtMoney2, price->m_LoaderToken1, price->m_TxtNum1, price->m_TxtMoney1});
}

// Shows at most two prices, so a third is left out, and the page tells one way to pay from two.
// Here the digit in an element's name is the number of the price, and the original has Origin in
// its name.
void PriceWithDiscountRightDecorator::Refresh(const Commodity& commodity) {
    constexpr int32_t MostPrices = 2;
    const auto price = Component()->As<ui::ShopView::UI_PriceWithDiscount_Right>();
    const int32_t count = std::min(commodity.Prices().Count(), MostPrices);
    SelectPage(price->m_CtrlPurchaseWay, count > 1);
    // A commodity without prices fills neither half, so no price index is read beyond the count.
    if (count > 0)
        ShowPriceWithDiscount(
            commodity, 0,
            {price->m_CtrlDiscount1, price->m_CtrlCostType1, price->m_LoaderToken1, price->m_TxtNum1,
             price->m_TxtMoney1, price->m_LoaderTokenOrigin1, price->m_TxtNumOrigin1, price->m_TxtMoneyOrigin1});
    if (count > 1)
        ShowPriceWithDiscount(
            commodity, 1,
            {price->m_CtrlDiscount2, price->m_CtrlCostType2, price->m_LoaderToken2, price->m_TxtNum2,
             price->m_TxtMoney2, price->m_LoaderTokenOrigin2, price->m_TxtNumOrigin2, price->m_TxtMoneyOrigin2});
}

} // namespace client
