/*
 * Both static entry points reuse the view if it is open and otherwise show it with parameters that
 * OnShow unpacks. From there SetDisplay handles a single text and StartShowing a queue. task_
 * holds the one running timer or queue, so cancelling it before each new text is what lets the
 * newest request win.
 */
#include "client/ui/common/TipsView.h"

#include "base/Logger.h"
#include "client/ui/common/MessageEvents.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "ui/General.h"

namespace client {

VIEW(TipsView)

namespace {

constexpr float SecondsOfEach = 0.75f;
// Counted after the last queued text's own 0.75 seconds. Three queued texts appear at 0, 0.75 and
// 1.5 seconds, and the third disappears at 5.25.
constexpr float SecondsOfLast = 3;

Maybe<TipsView> Open() {
    return UIManager::Instance().GetUI<TipsView>();
}

} // namespace

void TipsView::ShowTips(std::string text) {
    EventDispatcher::TriggerEvent(EventDef::OnShowMessage);
    if (const Maybe<TipsView> view = Open())
        view->SetDisplay(text);
    else
        UIManager::Instance().Show<TipsView>(true, std::move(text));
}

void TipsView::ShowTipsByMultiple(Texts texts) {
    EventDispatcher::TriggerEvent(EventDef::OnShowMessage);
    if (const Maybe<TipsView> view = Open())
        view->StartShowing(std::move(texts));
    else
        UIManager::Instance().Show<TipsView>(false, std::move(texts));
}

void TipsView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_TipsWnd>();
    main_->m_TipsItem->SetVisible(false);
}

void TipsView::OnShow() {
    // The first parameter tells the type of the second: true for one string, false for a queue. It
    // must agree with the Show calls above.
    if (Param<bool>(0)) {
        SetDisplay(Param<std::string>(1));
        return;
    }
    Texts texts = Param<Texts>(1);
    if (texts.empty()) GAME_LOG_T("飘字View", "飘字内容队列为空！");
    StartShowing(std::move(texts));
}

void TipsView::OnHide() {
    // A task left running would go on changing the item after the view is hidden.
    task_.Cancel();
    main_->m_TipsItem->SetVisible(false);
}

void TipsView::SetDisplay(const std::string& text) {
    // Otherwise the earlier tip's timer would hide the new text too soon.
    task_.Cancel();
    Put(text);
    task_ = HideTips();
}

void TipsView::StartShowing(Texts texts) {
    // An empty queue leaves the visible tip and its timer as they are.
    if (texts.empty()) return;
    task_.Cancel();
    task_ = Display(std::move(texts));
}

// Takes the queue by value, so the coroutine owns the texts across its waits.
Task<> TipsView::Display(Texts texts) {
    for (; !texts.empty(); texts.pop_front()) {
        Put(texts.front());
        co_await Seconds(SecondsOfEach, TimeKind::Unscaled);
    }
    co_await HideTips();
}

Task<> TipsView::HideTips() {
    co_await Seconds(SecondsOfLast, TimeKind::Unscaled);
    // Hides only the item. The view itself isn't closed here, so the next tip can reuse it.
    main_->m_TipsItem->SetVisible(false);
}

void TipsView::Put(const std::string& text) {
    UiToolkitExtension::Set(main_->m_TipsItem->m_txtTips, text);
    main_->m_TipsItem->SetVisible(true);
    main_->m_TipsItem->m_t0->Play();
}

} // namespace client
