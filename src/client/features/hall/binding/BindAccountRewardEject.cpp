/*
 * Records the time of this pop-up under its own name, then gives the stored rewards and the end
 * callback to the reward window.
 */
#include "client/features/hall/binding/BindAccountRewardEject.h"

#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"

namespace client {

void BindAccountRewardEject::Eject(ShowEnd end) {
    AutoEjectManager::Instance().RecordAutoEjectTime(AutoEjectName());
    GeneralRewardView::Show(config::GeneralRewardWnd::AccountBindReward, rewards_, [end] { end(); });
}

} // namespace client
