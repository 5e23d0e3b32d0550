// What follows most claims: the items are granted, shown in the reward window, and flown to their places when it
// closes. Then `onDone` runs, also if there was nothing to show. Mails and codes open that window themselves.
//
//   RewardFlow::Claim(reply->Reward, ItemChangeReason::Other, onDone);
//   RewardFlow::Show(alreadyGranted, onDone);
//
// Where the server gives out one reward at a time, they are shown together:
//
//   for (...) RewardFlow::Grant(reply->Reward, granted);
//   RewardFlow::Show(granted);
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/GeneralRewardWnd.h"
#include "config/enums/ItemChangeReason.h"

namespace protocol {
struct Stuff;
}

namespace client {

struct RewardFlow {
    using Window = config::GeneralRewardWnd;

    static void Claim(const StuffData::Stuffs& items, config::ItemChangeReason reason, Action onDone = {},
                      Window window = Window::Default);
    static void Claim(const std::vector<protocol::Stuff>& items, config::ItemChangeReason reason, Action onDone = {},
                      Window window = Window::Default);
    // Also appends the items to `granted`.
    static void Grant(const std::vector<protocol::Stuff>& items, StuffData::Stuffs& granted);
    static void Show(const StuffData::Stuffs& items, Action onDone = {}, Window window = Window::Default);
};

} // namespace client
