/*
 * Shows the account-binding reward as an automatic popup. The popup's time is recorded before the
 * reward window opens, and the window receives the callback that reports the end.
 */
#include "client/features/binding/BindAccountRewardEject.h"

#include "client/features/autopopups/AutoEjectManager.h"
#include "client/features/rewards/views/GeneralRewardView.h"

namespace client {

void BindAccountRewardEject::Eject(ShowEnd end) {
    AutoEjectManager::Instance().RecordAutoEjectTime(AutoEjectName());
    GeneralRewardView::Show(config::GeneralRewardWnd::AccountBindReward, rewards_, [end] { end(); });
}

} // namespace client
