#include "client/features/shop/gacha/views/GachaMainView.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/MainThread.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/GuideEvents.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/gacha/views/GachaHistoryView.h"
#include "client/features/shop/gacha/views/GachaPoolInfoWnd.h"
#include "client/features/shop/giftbags/views/GiftBagHeroView.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewCmd.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace platform::ui::Gacha {

using namespace client;
using UiToolkitExtension::RefreshValue;

COMPONENT(UI_GachaMainView)
COMPONENT(UI_GachaPoolTip)

namespace {

GashaponController& Gacha() {
    return GashaponController::Instance();
}

} // namespace

void UI_GachaPoolTip::Refresh(GashaponPool& pool) {
    const bool closes = pool.PoolCloseTime() != GashaponPool::NeverCloses;
    m_TxtTitle->SetText(pool.Name());
    SelectPage(m_CtrlTimeLimit, closes);
    const auto onClosed = [this, closed = base::Ref<GashaponPool>(&pool)] { Refresh(*closed); };
    closing_ = closes ? Countdown::Run(m_TxtTime, pool.PoolCloseTime(), {.onEnd = onClosed}) : base::Subscription();
    SelectPage(m_CtrlActive, !pool.IsShow());
    m_LoaderIcon->SetUrl(pool.HasFirstGrandPrize() ? ItemUtility::GetGachaPoolFirstGrandPrizeTipIcon(pool.ID)
                                                   : ItemUtility::GetGachaPoolTipIconURL(pool.ID));
    SelectPage(m_CtrlRedPoint, pool.CanAdGacha() || pool.UpPoolRedPoint());
    const auto selected = Gacha().CurSelectedPool();
    SelectPage(m_CtrlSelected, selected && selected->ID == pool.ID);
}

// --- life cycle

void UI_GachaMainView::Init() {
    m_BtnClose->OnClick().Set(Bind<&UI_GachaMainView::Close>(this));
    m_BtnInfo->OnClick().Set([] {
        if (const auto pool = Gacha().CurSelectedPool()) GachaPoolInfoWnd::Show(*pool);
    });
    m_BtnHistoryEntry->OnClick().Set([] {
        if (const auto pool = Gacha().CurSelectedPool()) GachaHistoryView::Show(pool->Collection());
    });
    m_BtnAdGacha->m_ComPlayAd->OnClick().Set(Bind(this, [this] {
        const auto pool = Gacha().CurSelectedPool();
        if (pool && pool->CanAdGacha())
            Gacha().OnClickBtnAdGashapon(Bind<&UI_GachaMainView::PlayGachaAnimForMainView>(this));
    }));
    Refresh();
}

void UI_GachaMainView::OnShow() {
    if (!Gacha().IsUnLocked()) return;
    Refresh();
    if (!anuModel_.Show(m_model->m_model_Anu, "UI_Anu_00", {.pool = framework::PoolType::HALL_MODEL}))
        GAME_WARNING("加载天赋激活特效失败");
    if (!lamp_.Loop(m_fx_lamp, "UEF_GachaBack_Light_00")) GAME_WARNING("加载天赋激活特效失败");
    shown_.Add(framework::EventDispatcher::Listen(framework::GuideEventDef::GuideGachaPoolCtrl,
                                                  Bind<&UI_GachaMainView::OnGuideGachaPoolCtrl>(this)));
}

void UI_GachaMainView::OnHide() {
    shown_.End();
    advertCD_.Cancel();
    anuModel_.Clear();
    lamp_.Clear();
    FGUIHelper::ResetControllerOnShow(*this);
    if (!onPlayEnd_) return;
    m_Anim_Gacha->Stop(false);
    m_Anim_Gacha->RecoverStateFromRestoreTargetState();
    MainThread::Post(std::exchange(onPlayEnd_, {}));
}

void UI_GachaMainView::OnCmd(const framework::ViewCmd& cmd) {
    if (cmd.Cmd == framework::UICMD::RefreshGachaMainView) Refresh();
}

void UI_GachaMainView::Close() {
    existed_ = true;
    Gacha().SendCmd(framework::UICMD::SwitchToPage, Gacha().PrePageBeforeScrollInGachaView, true);
}

// --- the selected machine

void UI_GachaMainView::Refresh() {
    pools_ = Gacha().GetPoolList();
    if (pools_.empty()) return;
    if (!Gacha().CurSelectedPool() || std::exchange(existed_, false)) Gacha().SetCurSelectedPool(*pools_[0]);
    RefreshPoolTipList();
    RefreshTopBar();
    RefreshTab();
    RefreshAdvert();
    RefreshGachaBtn(*m_BtnGachaSolo, 1);
    RefreshGachaBtn(*m_BtnGachaMulti, Gacha().CurSelectedPool()->DrawNum());
}

void UI_GachaMainView::RefreshPoolTipList() {
    FillList<UI_GachaPoolTip>(m_ListPoolTips, pools_, [this](UI_GachaPoolTip& tip, const Ref<GashaponPool>& pool) {
        tip.Refresh(*pool);
        tip.OnClick().Set(Bind(this, [this, pool] { Select(*pool); }));
    });
}

void UI_GachaMainView::Select(GashaponPool& pool) {
    if (Gacha().CurSelectedPool() != &pool)
        for (UI_BtnGacha* button : {m_BtnGachaSolo.Get(), m_BtnGachaMulti.Get()}) button->m_fx->m_t0->Play();
    Gacha().SetCurSelectedPool(pool);
    Refresh();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void UI_GachaMainView::RefreshTopBar() {
    const auto bar = GetChild<General::UI_TopBarCom>("TopBarCom");
    bar->InitAsStuff(Gacha().CurSelectedPool()->CostStuffList());
    bar->RefreshView();
}

void UI_GachaMainView::RefreshTab() {
    const GashaponPool& pool = *Gacha().CurSelectedPool();
    SelectPage(m_CtrlPoolType, pool.Type());
    m_TxtPoolName->SetText(pool.Name());
    SelectPage(m_CtrlShowHistory, pool.Collection() != 0);
    m_TxtGrandPrize->SetText(LocalizedStr(pool.GachaPoolDefine.DecText));
    SelectPage(m_CtrlGrandPrize, pool.HasGrandPrize());
    UiToolkitExtension::RefreshValues(m_TxtGrandPrize, {{"count1", pool.NextConsolationPrizeNeedPullTimes()},
                                                        {"count2", pool.NextGrandNeedPullTimes()}});
    const auto page = dynamic_cast<UI_ComPool*>(m_LoaderPool->Component().Get());
    if (!page) return;
    SelectPage(page->m_CtrlType, pool.Type());
    page->m_LoaderLargeIcon->SetUrl(pool.HasFirstGrandPrize()
                                        ? ItemUtility::GetGachaPoolFirstGrandPrizeLargeIcon(pool.ID)
                                        : ItemUtility::GetGachaPoolLargeIconURL(pool.ID));
    ShowPreviews(*page);
}

// Up to three weapons, or the featured hero. Of two featured weapons, only the first can be looked at.
void UI_GachaMainView::ShowPreviews(UI_ComPool& page) {
    constexpr size_t MostFeatured = 2;
    const GashaponPool& pool = *Gacha().CurSelectedPool();
    const auto show = [](auto& preview, const Ref<StuffData>& stuff) {
        preview.m_TextName->SetText(stuff->Name());
        SelectPage(preview.m_CtrlQuality, stuff->Quality());
        SelectPage(preview.m_CtrlDetail, 1);
        preview.m_ButtonDetail->OnClick().Set([stuff] { GeneralStuffShow::GeneralClickCallBack(stuff); });
    };
    const bool isHero = pool.Type() == GachaPoolType::HeroUp;
    const bool isFeatured = pool.Type() == GachaPoolType::WeaponUp;
    StuffData::Stuffs previews = isHero ? pool.UPStuffData() : pool.PreviewStuffData();
    if (isFeatured) previews.resize(std::min(previews.size(), MostFeatured));
    SelectPage(page.m_CtrlPreviewNum, previews.size());
    if (isHero && !previews.empty()) {
        show(*page.m_ComCharacterPreview, previews[0]);
        page.m_ComCharacterPreview->m_ButtonDetail->OnClick().Set(
            [id = previews[0]->ID] { GiftBagHeroView::Show(id); });
        return;
    }
    size_t i = 0;
    for (UI_ComWeaponPreviewDes* preview :
         {page.m_ComWeaponPreview_1.Get(), page.m_ComWeaponPreview_2.Get(), page.m_ComWeaponPreview_3.Get()})
        if (i < previews.size()) show(*preview, previews[i++]);
    if (isFeatured) SelectPage(page.m_ComWeaponPreview_2->m_CtrlDetail, 0);
}

void UI_GachaMainView::RefreshAdvert() {
    const GashaponPool& pool = *Gacha().CurSelectedPool();
    SelectPage(m_CtrlUnlockAdGacha, pool.IsAdGachaUnlock());
    SelectPage(m_BtnAdGacha->m_CtrlActive, pool.CanAdGacha());
    const bool waits = pool.IsAdGachaUnlock() && !pool.CanAdGacha();
    advertCD_ = waits ? Countdown::Run(m_BtnAdGacha->m_TxtNextGachaTime, pool.NextAdGachaTimestamp(),
                                       {.variable = "time", .onEnd = Bind<&UI_GachaMainView::Refresh>(this)})
                      : base::Subscription();
}

// The first price that the player can pay for one draw, or the last.
void UI_GachaMainView::RefreshGachaBtn(UI_BtnGacha& button, int32_t times) {
    const GashaponPool& pool = *Gacha().CurSelectedPool();
    const bool isBundle = times > 1 && pool.OnlyMultiCostByGem();
    const StuffData::Stuffs prices = pool.CostStuffList();
    if (prices.empty()) return;
    const auto payable =
        std::ranges::find_if(prices, [](const Ref<StuffData>& one) { return ItemUtility::IsEnough(*one); });
    const size_t index = payable == prices.end() ? prices.size() - 1 : static_cast<size_t>(payable - prices.begin());
    if (isBundle)
        button.Refresh(*pool.MultiCostStuff(), times, pool.UndiscountedGems(times).Get());
    else
        button.Refresh(*PriceOf(*prices[index], times), times);
    button.OnClick().Set(Bind(this, [=, this] {
        const auto show = Bind<&UI_GachaMainView::PlayGachaAnimForMainView>(this);
        if (isBundle)
            Gacha().OnClickBtnMultiGashaponByGem(times, show);
        else
            Gacha().OnClickBtnGashapon(times, static_cast<int32_t>(index), show);
    }));
}

void UI_GachaMainView::PlayGachaAnimForMainView(Action onPlayEnd) {
    Gacha().SendCmd(framework::UICMD::StartPlayGachaAnim);
    anuModel_.Clear();
    lamp_.Clear();
    onPlayEnd_ = std::move(onPlayEnd);
    m_Anim_Gacha->Play(Bind(this, [this] {
        m_Anim_Gacha->RecoverStateFromRestoreTargetState();
        std::exchange(onPlayEnd_, {})();
    }));
}

// --- the tutorial

void UI_GachaMainView::OnGuideGachaPoolCtrl(int32_t poolID, int32_t page) {
    SelectPage(m_ctrlGuideListPoolTips, page);
    guideMarker_ = {};
    if (page == 0) return;
    const auto found = std::ranges::find(pools_, poolID, [](const Ref<GashaponPool>& pool) { return pool->ID; });
    if (found == pools_.end())
        return EngineLog::Error(Format("找不到引导的poolID: {0},当前卡池UI数量:{1}", poolID, pools_.size()));
    guideMarker_.PointAt(m_ListPoolTips, m_GuideListPoolTips, static_cast<int32_t>(found - pools_.begin()));
}

} // namespace platform::ui::Gacha

namespace client {

VIEW(GachaMainView, UICMD::RefreshGachaMainView)

void GachaMainView::Show(GashaponPool& pool) {
    if (!LockGate::Of(Feature::Gashapon).TryPass()) return;
    const auto hall = HallView::Current();
    GashaponController::Instance().PrePageBeforeScrollInGachaView = hall ? hall->CurItem() : HallNavItem::Adventure;
    UIManager::Instance().Show<GachaMainView>(Ref<GashaponPool>(&pool));
}

void GachaMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Gacha::UI_GachaMainView>();
    main_->Init();
    main_->m_BtnClose->OnClick().Add(Bind<&GachaMainView::CloseSelf>(this));
}

void GachaMainView::OnShow() {
    main_->OnShow();
    if (const auto pool = Param<Ref<GashaponPool>>(0)) main_->Select(*pool);
}

void GachaMainView::OnHide() {
    main_->OnHide();
    GashaponController& gacha = GashaponController::Instance();
    if (!gacha.IsRequestGashapon()) gacha.CurSelectedCommodityID = 0;
}

void GachaMainView::OnResume() {
    main_->Resume();
}

void GachaMainView::OnCmd(const ViewCmd& cmd) {
    main_->OnCmd(cmd);
}

// The machine can't be stopped.
bool GachaMainView::OnEscapeButtonDown() {
    return !main_->IsPlaying() && FGUIBase::OnEscapeButtonDown();
}

} // namespace client
