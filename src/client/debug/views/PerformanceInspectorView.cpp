/*
 * Shows a text report in a window that folds and unfolds, and lets the user hold a pause from it.
 * OnShow registers the view with UpdateRunner and OnHide takes it off again, so Update depends on
 * that pair. The report is rewritten on unfolding, on the refresh button and by a timer while
 * unfolded.
 */
#include "client/debug/views/PerformanceInspectorView.h"

#include "client/debug/DeveloperCommands.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/run/ScopedPause.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Time.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(PerformanceInspectorView)

void PerformanceInspectorView::Show() {
    UIManager::Instance().Show<PerformanceInspectorView>();
}

void PerformanceInspectorView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_PerformanceInspectorWnd>();
    main_->m_Toggle->OnClick().Set(Bind<&PerformanceInspectorView::OnToggleClick>(this));
    main_->m_BtnRefresh->OnClick().Set(Bind<&PerformanceInspectorView::RefreshView>(this));
    main_->m_BtnPause->OnClick().Set(Bind<&PerformanceInspectorView::OnPauseClick>(this));
}

void PerformanceInspectorView::OnShow() {
    SetExpanded(false);
    ShowPauseCaption();
    UpdateRunner::Instance().AddUpdate(this);
}

void PerformanceInspectorView::OnHide() {
    UpdateRunner::Instance().RemoveUpdate(this);
    // Replaces the held subscription with an empty one, so a closed window keeps no pause of its
    // own.
    pause_ = {};
}

void PerformanceInspectorView::OnToggleClick() {
    SetExpanded(!isExpanded_);
    if (isExpanded_) RefreshView();
}

void PerformanceInspectorView::SetExpanded(bool isExpanded) {
    isExpanded_ = isExpanded;
    main_->m_Toggle->m_ctrlState->SetSelectedIndex(isExpanded);
    main_->m_panel->SetVisible(isExpanded);
}

void PerformanceInspectorView::Update() {
    constexpr float UpdateInterval = 0.5f;
    if (!isExpanded_) return;
    timer_ += Time::Delta();
    if (timer_ <= UpdateInterval) return;
    // Needs more than 0.5 on the timer: with steps of 0.2 the third one, at 0.6, refreshes. The
    // reset then drops the extra 0.1 instead of carrying it over.
    RefreshView();
    timer_ = 0;
}

void PerformanceInspectorView::RefreshView() {
    std::string report;
    GameShowsUtils::GetPerformanceInfo(report);
    main_->m_textBox->SetText(report);
}

void PerformanceInspectorView::OnPauseClick() {
    // A non-empty subscription means that this view holds a pause, so no separate flag is needed.
    pause_ = pause_ ? Subscription() : ScopedPause::Hold();
    ShowPauseCaption();
}

void PerformanceInspectorView::ShowPauseCaption() {
    main_->m_BtnPause->m_text->SetText(pause_ ? "继续" : "暂停");
}

DEVELOPER_COMMAND(performance) {
    PerformanceInspectorView::Show();
}

} // namespace client
