/*
 * Runs the maintenance banner: texts that roll, two countdowns to the same start time, and a small
 * bubble that can be dragged while the banner is collapsed. The display state is kept in
 * AnnounceController, so it outlasts the view and is taken up again by Refresh. Both commands
 * refresh the banner, but only RefreshMaintainAnnounceUI restarts the countdowns, as it follows a
 * new start time.
 */
#include "client/features/hall/announcements/views/ForceAnnouncer.h"

#include "base/Logger.h"
#include "client/app/Stages.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/AnnounceEvents.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/RollingText.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Root.h"
#include "ui/Announcer.h"

#include <algorithm>

namespace client {

class StoryVideoView;

VIEW(ForceAnnouncer, UICMD::SetMaintainAnnounceUIPos, UICMD::RefreshMaintainAnnounceUI)

void ForceAnnouncer::Show(int64_t startTime) {
    UIManager::Instance().Show<ForceAnnouncer>(startTime);
}

void ForceAnnouncer::Close() {
    UIManager::Instance().Close<ForceAnnouncer>();
}

void ForceAnnouncer::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Announcer::UI_ForceAnnouncer>();
    contentTxt_ = main_->m_LoaderContent->Content<ui::Announcer::UI_ForceAnnouncerContent>()->m_content.Get();
    main_->m_BtnHide->OnClick().Set([this] { SetState(Collapsed); });
    main_->m_BtnAppend->OnClick().Set([this] { SetState(Expanded); });
    main_->m_Timer->OnClick().Set([this] { SetState(Expanded); });
    main_->m_Timer->SetDraggable(true);
    main_->m_Timer->OnDragStart().Set([this] {
        GAME_LOG_T("Announcer", "开始拖拽");
        // Stops a glide that is still running, which would otherwise keep moving the bubble
        // against the drag.
        bubbleMove_ = {};
    });
    main_->m_Timer->OnDragEnd().Set(Bind<&ForceAnnouncer::OnDragEnd>(this));
}

void ForceAnnouncer::OnShow() {
    // Runs when the showing ends, so that no countdown, rolling text or glide goes on working on a
    // hidden banner.
    Shown().Add(Subscription([this] {
        countdown_.End();
        scrolling_.End();
        bubbleMove_ = {};
    }));
    Refresh();
    StartCountdown(Param<int64_t>(0));
}

void ForceAnnouncer::OnCmd(const ViewCmd& cmd) {
    Refresh();
    if (cmd.Cmd == UICMD::RefreshMaintainAnnounceUI)
        StartCountdown(AnnounceController::Instance().MaintainPlanStartTime);
}

void ForceAnnouncer::Refresh() {
    const AnnounceController& announcements = AnnounceController::Instance();
    if (const auto& plan = announcements.MaintainPlanData) {
        UiToolkitExtension::Set(main_->m_Title, plan->Title);
        UiToolkitExtension::Set(main_->m_Title1, plan->Title);
        UiToolkitExtension::Set(contentTxt_, plan->Content);
    }
    // The old roll ends first, or two would move the same text. The new one starts from the
    // content just set.
    scrolling_.End();
    scrolling_.Run(RollText(*contentTxt_, main_->m_LoaderContent->Height()));

    const bool isInStory = IsInLoginStage() && UIManager::Instance().IsShowing<StoryVideoView>();
    const auto state = static_cast<State>(announcements.MaintainPlanUIType);
    // The story video forces the banner to collapse, and the hall opens one that is still Initial;
    // in other cases the stored state holds. SetState stores the result, so a banner collapsed by
    // the video stays collapsed afterwards.
    SetState(isInStory ? Collapsed : state == Initial && IsInHallStage() ? Expanded : state);
    // Index 1 is the place in the hall and index 0 that in battle or over the story video. On
    // other stages the last position is kept.
    if (IsInHallStage() || IsInBattleStage() || isInStory) main_->m_CtrlPos->SetSelectedIndex(IsInHallStage());
}

void ForceAnnouncer::SetState(State state) {
    AnnounceController::Instance().MaintainPlanUIType = state;
    main_->m_CtrlType->SetSelectedIndex(state);
}

void ForceAnnouncer::StartCountdown(int64_t startTime) {
    countdown_.End();
    countdown_.Add(Countdown::Run(main_->m_TxtTime, startTime));
    countdown_.Add(Countdown::Run(main_->m_Timer->m_TxtTime, startTime));
}

// Takes and returns the centre of the bubble. With a size of 100 by 100, a screen of 1000 by 600
// and an offset of 10, centres range from (60, 60) to (940, 540). From (300, 80) it goes to the
// top at (300, 60), since 80 is less than the height; from (300, 300) it goes to the left at (60,
// 300).
Vector2 ForceAnnouncer::SnapTarget(Vector2 position, Vector2 size, Vector2 screen, float offset) {
    const Vector2 least{size.x / 2 + offset, size.y / 2 + offset};
    const Vector2 most = screen - least;
    // Top and bottom take precedence over the sides, and x is clamped here so that a bubble
    // dropped in a corner stays on the screen.
    if (position.y < size.y || position.y > screen.y - size.y)
        return {std::max(least.x, std::min(position.x, most.x)), position.y < size.y ? least.y : most.y};
    return {position.x < screen.x / 2 ? least.x : most.x, position.y};
}

void ForceAnnouncer::OnDragEnd() {
    GAME_LOG_T("Announcer", "结束拖拽");
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    const Vector2 half = main_->m_Timer->Size() * 0.5f;
    const Vector2 from = main_->m_Timer->Position() + half;
    const Vector2 to = SnapTarget(from, main_->m_Timer->Size(), main_->Size(), tuning.ForceAnnouncerOffset);
    GAME_LOG_T("Announcer", "目标位置{0}", Format("({0}, {1})", to.x, to.y));
    // At share 0 the bubble is where it was dropped, and at 1 its centre is on the target; half
    // the size is taken off again because SetPosition expects the corner. Holding the animation in
    // bubbleMove_ lets a new drag or the end of the showing stop it.
    bubbleMove_ = ui::Root::Inst().Animate(
        tuning.ForceAnnouncerAnimationTime,
        [=, this](float share) { main_->m_Timer->SetPosition(from + (to - from) * share - half); },
        [] { GAME_LOG_T("Announcer", "移动结束"); });
}

} // namespace client
