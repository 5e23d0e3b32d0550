/*
 * Moves a text field up by its hidden height, pauses and jumps back, in a loop that runs until the
 * task is cancelled. It returns at once if the text fits or the speed isn't positive.
 */
#include "client/ui/common/RollingText.h"

#include "client/services/ARPGBasicConfig.h"
#include "platform/time/Waits.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"

namespace client {

Task<> RollText(ui::TextField& field, float frameHeight) {
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    const Ref<ui::TextField> text(&field);
    const float top = text->Y();
    const float hidden = text->Height() - frameHeight;
    if (hidden <= 0 || tuning.GlobalForceAnnounceRollSpeed <= 0) co_return;
    // The speed counts font sizes per second: 200 hidden units at font size 20 and speed 2 take
    // 200 / 20 / 2 = 5 seconds.
    const float seconds = hidden / text->FontSize() / tuning.GlobalForceAnnounceRollSpeed;
    const auto roll = [text, top, hidden](float share) { text->SetY(top - hidden * share); };
    const Subscription reset([roll] { roll(0); });
    for (;;) {
        co_await Seconds(static_cast<float>(tuning.GlobalForceAnnounceBeginWaitSec), TimeKind::Unscaled);
        const Subscription rolling = ui::Root::Inst().Animate(seconds, roll);
        co_await Seconds(seconds + static_cast<float>(tuning.GlobalForceAnnounceEndWaitSec), TimeKind::Unscaled);
        roll(0);
    }
}

} // namespace client
