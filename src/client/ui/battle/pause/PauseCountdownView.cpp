/*
 * Counts down on the screen while holding the run paused, then lets the fight go on. OnShow ties
 * both the pause hold and the count-down task to this showing; the task continues the run and
 * closes the view, and hiding announces the end.
 */
#include "client/ui/battle/pause/PauseCountdownView.h"

#include "client/run/RogueLikeGame.h"
#include "client/run/ScopedPause.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "ui/BattleInside.h"

#include <cmath>

namespace client {

VIEW(PauseCountdownView)

void PauseCountdownView::Show() {
    UIManager::Instance().Show<PauseCountdownView>();
}

void PauseCountdownView::OnShow() {
    Shown().Add(ScopedPause::Hold());
    Shown().Run(DelayContinue());
}

void PauseCountdownView::OnHide() {
    // Sent on any hide, even if the view closes before the count reaches its end.
    EventDispatcher::TriggerEvent(EventDef::PauseCountdownFinished);
}

// Ends with this showing, so it can't cut a later count-down short.
Task<> PauseCountdownView::DelayContinue() {
    const auto pane = ContentPanel()->As<ui::BattleInside::UI_PauseCountdown>();
    // A start of 2.5 shows 3 for half a second, then 2 and 1 for a second each. A start of 0 or
    // less continues at once.
    for (float left = config::Global::Define()->PauseCountdown; left > 0;) {
        const float number = std::ceil(left);
        pane->GetChild("number")->SetText(std::to_string(static_cast<int>(number)));
        pane->m_Countdown->Play();
        // Unscaled time keeps the count running while game time is stopped.
        co_await Seconds(left - (number - 1), TimeKind::Unscaled);
        left = number - 1;
    }
    RogueLikeGame::Instance().Continue(PauseReason::Normal); // takes effect when this view's hold ends
    CloseSelf();
}

} // namespace client
