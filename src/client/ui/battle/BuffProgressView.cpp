/*
 * Turns a buff's layer count into the height of a bar that glides to its new value. Each
 * UpdateBuffProgress event reads the current count and passes it to ShowLayers, which replaces the
 * running tween and, while layers are being added, may set off warnings. At zero layers HideBar
 * hides the bar and rearms the warnings.
 */
#include "client/ui/battle/BuffProgressView.h"

#include "base/Logger.h"
#include "battle/buffs/IBuffInfo.h"
#include "battle/config/BuffData.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/PlayerEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(BuffProgressView)

void BuffProgressView::Show() {
    UIManager::Instance().Show<BuffProgressView>();
}

void BuffProgressView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_BuffProgressWnd>();
    main_->SetTouchable(false);
    // The layout's height stands for a full bar; it must be read before SetHeight first changes
    // it.
    initHeight_ = main_->m_progress->Height();
}

void BuffProgressView::OnShow() {
    SetHeight(0);
    HideBar();
    Shown().Add(
        EventDispatcher::Listen(EventDef::UpdateBuffProgress, Bind<&BuffProgressView::OnUpdateBuffProgress>(this)));
}

void BuffProgressView::OnHide() {
    StopTween();
}

void BuffProgressView::OnUpdateBuffProgress(battle::IBuffInfo* buff, bool create) {
    const battle::BuffData& config = buff->BuffConfig();
    ShowLayers(config, battle::GameCoreFacade::Skill.GetSameBuffCount(buff->GetOwnerID(), config.id), create);
}

void BuffProgressView::ShowLayers(const battle::BuffData& buff, int32_t count, bool create) {
    // At least 1, as it divides below.
    const int32_t max = std::max(buff.maxAdditionCount, 1);
    GAME_LOG("[BuffProgressView] buffID:{0} count:{1} max:{2} create:{3}", buff.id, count, max, create);
    // An old tween would go on writing heights against the new one.
    StopTween();
    if (count == 0) return HideBar();
    // HideBar leaves the height as it was, so a new build-up has to start from the bottom.
    if (count == 1 && create) SetHeight(0);
    main_->SetVisible(true);
    main_->m_ctrlStyle->SetSelectedIndex(buff.progressBarID);

    const float speed = create ? buff.rightProgBarUPSpeed : buff.rightProgBarDownSpeed;
    // With a full height of 300, 2 of 5 layers give 120; a count above the maximum stays at 300.
    const float height = initHeight_ * static_cast<float>(std::min(count, max)) / static_cast<float>(max);
    const auto step = [this](float current) { SetHeight(current); };
    // The time depends on the speed, not the distance: speed 3 takes half a second, and a speed of
    // 0 or less gives a duration of 0.
    tweener_ = &Tween::Value(main_->m_progress->Height(), height, speed > 0 ? 1.5f / speed : 0, step)
                    .SetEase(Ease::Linear)
                    .BindTo(this);
    // Counted from the first layer: with a maximum of 5, layer 4 gives 0.75 and layer 5 gives 1. A
    // maximum of 1 would divide by zero.
    if (create && max >= 2) PlayWarnings(static_cast<float>(count - 1) / static_cast<float>(max - 1));
}

// Each warning plays once in a build-up.
void BuffProgressView::PlayWarnings(float nearness) {
    // The flag is set only once the threshold is reached, as && skips the exchange before that.
    if (nearness >= 0.7f && !std::exchange(hasWarnedNear_, true)) {
        main_->m_ProgressBarBlink0101->Play();
        main_->m_ProgressWarningEffect0101->Play();
        GAME_LOG("[BuffProgressView] play 01");
    }
    if (nearness >= 1 && !std::exchange(hasWarnedFull_, true)) {
        main_->m_ProgressBarBlink0102->Play();
        main_->m_ProgressWarningEffect0102->Play();
        GAME_LOG("[BuffProgressView] play 02");
    }
}

// The layers stand on their lower edge.
void BuffProgressView::SetHeight(float height) {
    for (ui::Image* layer : {main_->m_progress, main_->m_progress1, main_->m_progress2}) {
        // A layer at y 100 with height 200 ends at 300; at height 50 it moves to y 250.
        const float bottom = layer->Y() + layer->Height();
        layer->SetHeight(height);
        layer->SetY(bottom - height);
    }
}

void BuffProgressView::StopTween() {
    if (tweener_) tweener_->Kill();
}

void BuffProgressView::HideBar() {
    main_->SetVisible(false);
    hasWarnedNear_ = hasWarnedFull_ = false;
}

} // namespace client
