#include "client/features/items/rewards/views/GeneralRewardView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/app/Stages.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/fly/FlyStuffEffect.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/services/AudioManager.h"
#include "client/services/NamedSteps.h"
#include "client/utility/StringUtility.h"
#include "config/records/GeneralRewardWndDefine.h"
#include "config/records/HeroDefine.h"
#include "engine/core/Singleton.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/tween/Tween.h"

#include <deque>

namespace client {

VIEW(GeneralRewardView)

NAMED_STEP(GeneralRewardView, Clear) {
    GeneralRewardView::Clear();
}

struct GeneralRewardInfo final : Object {
    config::GeneralRewardWnd Type{};
    StuffData::Stuffs Rewards;
    std::string Title;
    std::string Content;
    int32_t FrameIdx = 0;
    bool NeedOverlay = true;
    Action OnClose;
};

namespace {

struct RewardQueue final : engine::Singleton<RewardQueue, engine::InClient> {
    std::deque<Ref<GeneralRewardInfo>> Infos;
    OwnerScope LateCallbacks;
};

bool IsValidInChannel(const StuffData& stuff) {
    const auto isInChannel = StuffKinds::Of(stuff.Type).IsInChannel;
    return !isInChannel || isInChannel(stuff.ID);
}

// For a hero that the player owns already, the server gives several things. Only the hero's own fodder is shown.
bool IsHiddenConversion(const Ref<StuffData>& stuff) {
    if (!stuff->OriginData || stuff->OriginData->Type != config::GoodsType::Hero) return false;
    const auto hero = battle::ConfigData().GetHeroByID(stuff->OriginData->ID);
    return hero && hero->ActivationFodderID != stuff->ID;
}

StuffData::Stuffs DisplayedRewards(const GeneralRewardInfo& info) {
    StuffData::Stuffs rewards = info.Rewards;
    std::erase_if(rewards, IsHiddenConversion);
    if (rewards.empty()) GAME_ERROR("展示奖励为空");
    if (info.NeedOverlay) rewards = GeneralStuffShow::OverlayStuffDataList(rewards);
    if (info.Type == config::GeneralRewardWnd::ReturnRecycleResource1) return rewards;
    return GeneralStuffShow::GeneralSortList(std::move(rewards));
}

std::string RewardContent(config::GeneralRewardWnd type, const std::vector<Value>& values) {
    const auto row = battle::ConfigData().GetGeneralRewardWndByType(type);
    return row && row->Content.ID >= 1 ? StringUtility::FormatValues(LocalizedStr(row->Content), values) : "";
}

// A type without a row keeps the layout's title and first frame.
Ref<GeneralRewardInfo> RewardInfoOf(config::GeneralRewardWnd type, std::string content) {
    const auto info = Make<GeneralRewardInfo>();
    info->Type = type;
    info->Content = std::move(content);
    if (const auto row = battle::ConfigData().GetGeneralRewardWndByType(type)) {
        if (row->Title.ID >= 1) info->Title = LocalizedStr(row->Title);
        info->FrameIdx = row->Frame;
    }
    return info;
}

// A hero who has just joined.
void IntroduceHeroes(const StuffData::Stuffs& rewards) {
    for (const Ref<StuffData>& stuff : rewards)
        if (stuff->Type == config::GoodsType::Hero) StuffLooks::Of(stuff->Type).rewardPopup(*stuff);
}

void InsertInfo(const Ref<GeneralRewardInfo>& info, const StuffData::Stuffs& rewards, Action closeCall) {
    for (const Ref<StuffData>& stuff : rewards)
        if (stuff && IsValidInChannel(*stuff)) info->Rewards.push_back(stuff);
    info->OnClose = std::move(closeCall);
    RewardQueue::Instance().Infos.push_back(info);
    GeneralRewardView::TryShow();
}

} // namespace

GeneralRewardView::GeneralRewardView() = default;
GeneralRewardView::~GeneralRewardView() = default;

void GeneralRewardView::Show(Type type, const Stuffs& rewards, Action closeCall, const std::vector<Value>& values) {
    ShowWithContent(type, rewards, RewardContent(type, values), std::move(closeCall));
}

void GeneralRewardView::ShowWithContent(Type type, const Stuffs& rewards, std::string content, Action closeCall) {
    if (!rewards.empty()) InsertInfo(RewardInfoOf(type, std::move(content)), rewards, std::move(closeCall));
}

void GeneralRewardView::ShowWithoutOverlay(Type type, const Stuffs& rewards, Action closeCall,
                                           const std::vector<Value>& values) {
    if (rewards.empty()) return;
    const auto info = RewardInfoOf(type, RewardContent(type, values));
    info->NeedOverlay = false;
    InsertInfo(info, rewards, std::move(closeCall));
}

void GeneralRewardView::DirectShow(const Stuffs& rewards, std::string title, std::string content, int32_t frameIdx,
                                   Action closeCall) {
    const auto info = Make<GeneralRewardInfo>();
    info->Title = std::move(title);
    info->Content = std::move(content);
    info->FrameIdx = frameIdx;
    InsertInfo(info, rewards, std::move(closeCall));
}

void GeneralRewardView::TryShow() {
    auto& infos = RewardQueue::Instance().Infos;
    if (infos.empty() || UIManager::Instance().IsOpen<GeneralRewardView>()) return;
    const Ref<GeneralRewardInfo> info = infos.front();
    infos.pop_front();
    UIManager::Instance().Show<GeneralRewardView>(info);
}

void GeneralRewardView::Clear() {
    RewardQueue::Instance().Infos.clear();
    RewardQueue::Instance().LateCallbacks.End();
    const auto view = UIManager::Instance().GetUI<GeneralRewardView>();
    if (!view) return;
    view->rewardList_.clear();
    view->info_ = nullptr;
    view->CloseSelf();
}

void GeneralRewardView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_GeneralRewardWnd>();
    layoutTitle_ = main_->m_title->Text();
    main_->m_yesBtn->OnClick().Set(Bind<&GeneralRewardView::CloseSelf>(this));
    main_->m_listReward->m_listReward->OnClick().Set(Bind(this, [this](ui::EventContext& context) {
        if (context.Initiator().Get() == context.Sender().Get()) CloseSelf();
    }));
    main_->m_show->SetHook("ItemIn", Bind<&GeneralRewardView::PlayCells>(this));
    main_->m_show->SetHook("fx", Bind(this, [this] { effect_.Play(main_->m_fx, "UEF_Bling_01", 0.9f); }));
}

void GeneralRewardView::OnShow() {
    info_ = Param<Ref<GeneralRewardInfo>>(0);
    if (!info_) return;
    AudioManager::Instance().PlaySound("Reward");
    rewardList_ = DisplayedRewards(*info_);
    main_->m_title->SetText(info_->Title.empty() ? layoutTitle_ : info_->Title);
    SelectPage(main_->m_ctrlShowContent, !info_->Content.empty());
    main_->m_content->SetText(info_->Content);
    const bool hasFrame = info_->FrameIdx >= 0 && info_->FrameIdx < main_->m_ctrlFrame->PageCount() - 1;
    SelectPage(main_->m_ctrlFrame, hasFrame ? info_->FrameIdx : 0);

    constexpr int MostCellsInView = 20;
    ui::List& list = *main_->m_listReward->m_listReward;
    GeneralStuffShow::FillRewards(&list, rewardList_);
    list.ResizeToFit(MostCellsInView);
    // Half of one more row shows that the list scrolls.
    if (list.NumItems() > MostCellsInView) list.SetHeight(list.Height() + list.GetChildAt(0)->Height() / 2);
    list.ScrollToView(0);
    main_->m_listReward->SetHeight(list.Height());
    PlayCells();
}

void GeneralRewardView::PlayCells() {
    for (const auto& child : main_->m_listReward->m_listReward->Children())
        child->As<ui::General::UI_GeneralRewardCom>()->m_show->Play();
}

void GeneralRewardView::CloseSelf() {
    const Ref<GeneralRewardInfo> info = std::exchange(info_, nullptr);
    FGUIBase::CloseSelf();
    if (info && info->OnClose) info->OnClose();
    if (info) IntroduceHeroes(info->Rewards);
    TryShow();
}

void GeneralRewardView::OnHide() {
    effect_.Clear();
    if (!rewardList_.empty()) FlyStuffEffect::Instance().PlayRewardEffect(std::exchange(rewardList_, {}));
    if (!info_) return;
    // Closed from outside, by a jump link for example. No view may open now, so the caller goes on in the next frame.
    const auto goOn = [info = std::exchange(info_, nullptr)] {
        if (info->OnClose) info->OnClose();
        if (IsInHallStage()) TryShow();
    };
    Tween::Run(0, nullptr).SetUnscaled().OnDone(RewardQueue::Instance().LateCallbacks.Guard(goOn));
}

} // namespace client
