#include "client/features/adventure/map/views/RewardView.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/fly/FlyStuffEffect.h"
#include "client/services/AudioManager.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/EffectResource.h"
#include "platform/time/Waits.h"
#include "platform/tween/Tween.h"
#include "ui/Level.h"

namespace client {

VIEW(RewardView)

void RewardView::Show(const std::string& regionName) {
    if (AdventureController::Instance().HasRewardViewData()) UIManager::Instance().Show<RewardView>(regionName);
}

void RewardView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Level::UI_RewardWnd>();
    main_->m_in->SetHook("box", Bind<&RewardView::OnBoxIn>(this));
    main_->m_in->SetHook("itemin", Bind<&RewardView::OnItemsIn>(this));
}

void RewardView::OnShow() {
    main_->m_end->RecoverStateFromRestoreTargetState();
    PlayNextEntry();
}

void RewardView::OnHide() {
    main_->m_in->Stop();
    main_->m_end->Stop();
    boxFlight_.Cancel();
    boxEffect_.Clear();
}

void RewardView::PlayNextEntry() {
    auto& queue = AdventureController::Instance().RewardViewDataQueue;
    if (queue.empty()) return;
    AudioManager::Instance().PlaySound("Reward");
    currentViewData_ = std::move(queue.front());
    queue.pop_front();
    main_->m_in->Play();
    UiToolkitExtension::RefreshValues(main_->m_Txt,
                                      {{"name", Param<std::string>(0)}, {"num", currentViewData_.StarNum}});
    GeneralStuffShow::FillRewards(main_->m_listReward, currentViewData_.Rewards);
    ui::ScrollPane& pane = *main_->m_listReward->ScrollPane();
    pane.SetTouchEffect(pane.CanScroll()); // a tap beside the rewards goes on, too
}

void RewardView::OnBoxIn() {
    boxFlight_.Cancel();
    boxEffect_.Clear();
    boxEffect_.Loop(main_->m_box, currentViewData_.EffectName);
    const auto index = static_cast<size_t>(currentViewData_.Idx);
    if (index >= RegionMainView::BoxesStartPos.size()) return;
    const Ref<ui::Element> box = main_->m_box.Get();
    const Vector2 end = box->Position();
    const Vector2 start = main_->RootToLocal(RegionMainView::BoxesStartPos[index]) - box->Size() * 0.5f;
    const float seconds = UiTransitionExtension::GetInterval(*main_->m_in, "box", "boxPosition");
    const Ref<Tween> flight = &UiObjectExtension::Fly(*box, start, end, seconds);
    boxFlight_ = Subscription([flight] {
        if (flight->IsRunning()) flight->Kill(true);
    });
}

void RewardView::OnItemsIn() {
    for (const auto& cell : UiComponentExtension::GetChildren<ui::General::UI_GeneralRewardCom>(*main_->m_listReward))
        cell->m_show->Play();
}

void RewardView::CloseSelf() {
    if (main_->m_in->IsPlaying() || main_->m_end->IsPlaying()) return;
    FlyStuffEffect::Instance().PlayRewardEffect(currentViewData_.Rewards);
    if (AdventureController::Instance().HasRewardViewData()) return PlayNextEntry();
    main_->m_end->Play(Bind<&RewardView::Finish>(this));
    const float seconds = main_->m_end->TotalDuration();
    if (const auto effect = boxEffect_.Resource()) effect->FadeOut(seconds);
    Shown().Add(CallLater(
        0.3f * seconds, [this] { boxEffect_.Clear(); }, TimeKind::Unscaled));
}

bool RewardView::OnEscapeButtonDown() {
    Finish();
    return false;
}

void RewardView::Finish() {
    AdventureController::Instance().ResetRewardViewData();
    FGUIBase::CloseSelf();
}

} // namespace client
