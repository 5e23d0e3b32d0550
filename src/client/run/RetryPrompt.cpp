/*
 * Shows a message box with two buttons and turns the player's choice into a bool that a coroutine
 * can await. The overload without a parameter only picks the question, depending on whether the
 * run has save points, and passes it to the other.
 */
#include "client/run/RetryPrompt.h"

#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/MessageBoxView.h"
#include "network/NetManager.h"

namespace client {

Task<bool> AskToRetryRunRequest() {
    const bool hasSaves = BattleBreakPointController::Instance().HasSavePoints();
    return AskToRetryRunRequest(hasSaves ? BuiltInText::RunRequestRefused : BuiltInText::ResultRefused);
}

Task<bool> AskToRetryRunRequest(BuiltInText question) {
    if (!network::NetManager::IsStarted()) co_return false;
    // Both button handlers hold a copy of this source, and whichever runs completes the task
    // awaited below.
    const TaskSource<bool> answer;
    Task<bool> answered = answer.GetTask();
    // Kept in a named variable so that it lives until the answer has arrived.
    const Subscription asking = MessageBoxView::ShowWhile({.title = TextOf(BuiltInText::Note),
                                                           .content = TextOf(question),
                                                           .onYes = [answer] { answer.Complete(true); },
                                                           .yesTitle = TextOf(BuiltInText::Retry),
                                                           .onNo = [answer] { answer.Complete(false); },
                                                           .noTitle = TextOf(BuiltInText::LeaveRun)});
    co_return co_await answered;
}

} // namespace client
