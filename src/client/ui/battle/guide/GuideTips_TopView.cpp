/*
 * One coroutine, PlayQueue, shows the queued texts in turn. Enqueue starts it if isPlaying_ is
 * false; otherwise the running one takes the new text from queue_. Through isReplaced_, Enqueue
 * can also end the wait for the current text. Once the queue is empty, the bar plays its closing
 * animation and closes itself.
 */
#include "client/ui/battle/guide/GuideTips_TopView.h"

#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(GuideTips_TopView)

void GuideTips_TopView::Show(std::string_view text, float seconds) {
    // Showing an open bar again would drop the text that it shows.
    if (!UIManager::Instance().IsOpen<GuideTips_TopView>()) UIManager::Instance().Show<GuideTips_TopView>();
    if (const auto view = UIManager::Instance().GetUI<GuideTips_TopView>()) view->Enqueue(text, seconds);
}

void GuideTips_TopView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_GuideTips_Top>();
}

void GuideTips_TopView::OnShow() {
    Win()->SetVisible(true);
    // The bar lies over all other windows, and would cover the pause menu.
    Shown().Add(EventDispatcher::Listen(EventDef::PauseUIOpened, [this](bool isOpen) { Win()->SetVisible(!isOpen); }));
    Shown().Add(EventDispatcher::Listen(EventDef::OpenShopUI, [this](config::RoomClearEvent) {
        CloseSelf(); // it would cover what the keeper says
    }));
    // A showing that was cut off in the middle of a text leaves this set, and Enqueue would then
    // start nothing.
    isPlaying_ = false;
}

void GuideTips_TopView::Enqueue(std::string_view text, float seconds) {
    queue_.push_back({std::string(text), seconds});
    // A text that is still coming in finishes its entrance; one that has come in gives way even
    // before its second is over.
    isReplaced_ = !main_->m_show->IsPlaying();
    if (!isPlaying_) Shown().Run(PlayQueue());
}

Task<> GuideTips_TopView::PlayQueue() {
    isPlaying_ = true;
    while (!queue_.empty()) {
        const TextTask task = std::move(queue_.front());
        queue_.pop_front();
        SetDefaultText(task.text);
        // The bar may still be on its way out after an earlier run of the queue.
        main_->m_disappear->Stop();
        main_->m_show->Play();
        isReplaced_ = false;
        const double start = Time::UnscaledNow();
        co_await Until([&] {
            // Read anew at each check: a text queued during the entrance cuts a stay of 3 seconds
            // to 1.
            const double seconds = queue_.empty() ? task.seconds : 1;
            return isReplaced_ || (!main_->m_show->IsPlaying() && Time::UnscaledNow() - start >= seconds);
        });
    }
    isPlaying_ = false;
    main_->m_disappear->Play(Bind<&GuideTips_TopView::CloseSelf>(this));
}

} // namespace client
