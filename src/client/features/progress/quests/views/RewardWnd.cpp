#include "client/features/progress/quests/views/RewardWnd.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/fly/FlyStuffEffect.h"
#include "client/services/AudioManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/EffectResource.h"
#include "platform/tween/Tween.h"
#include "ui/QuestGuideView.h"

namespace client {

VIEW(RewardWnd)

void RewardWnd::Show(StuffData::Stuffs rewards, Action onClose) {
    UIManager::Instance().Show<RewardWnd>(std::move(rewards), std::move(onClose));
}

void RewardWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::QuestGuideView::UI_RewardWnd>();
    main_->m_in->SetHook("ItemIn", Bind<&RewardWnd::ShowItems>(this));
    main_->m_in->SetHook("box", Bind(this, [this] { effect_.Loop(main_->m_box, "UEF_Quest_01"); }));
}

void RewardWnd::OnShow() {
    rewards_ = GeneralStuffShow::OverlayStuffDataList(Param<StuffData::Stuffs>(0)); // several levels may give one item
    onClose_ = Param<Action>(1);
    main_->m_listReward->RemoveChildrenToPool();
    main_->m_end->RecoverStateFromRestoreTargetState();
    main_->m_in->Play();
    AudioManager::Instance().PlaySound("Reward");
}

void RewardWnd::OnHide() {
    effect_.Clear();
}

void RewardWnd::ShowItems() {
    GeneralStuffShow::FillRewards(main_->m_listReward, rewards_);
    for (const auto& child : main_->m_listReward->Children())
        child->As<ui::General::UI_GeneralRewardCom>()->m_show->Play();
}

void RewardWnd::CloseSelf() {
    if (main_->m_in->IsPlaying() || main_->m_end->IsPlaying()) return;
    FlyStuffEffect::Instance().PlayRewardEffect(rewards_);
    main_->m_end->Play(Bind(this, [this] { FGUIBase::CloseSelf(); }));
    const float seconds = main_->m_end->TotalDuration();
    if (const auto effect = effect_.Resource()) effect->FadeOut(seconds);
    Tween::Run(0.3f * seconds, nullptr).SetUnscaled().OnDone(Shown().Guard([this] { effect_.Clear(); }));
    if (const Action onClose = std::exchange(onClose_, {})) onClose();
}

} // namespace client
