#include "client/features/items/rewards/RewardFlow.h"

#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "protocol/Types.h"

namespace client {

void RewardFlow::Claim(const StuffData::Stuffs& items, config::ItemChangeReason reason, Action onDone, Window window) {
    SettlementController::Instance().AddStuffs(items, reason);
    Show(items, std::move(onDone), window);
}

void RewardFlow::Claim(const std::vector<protocol::Stuff>& items, config::ItemChangeReason reason, Action onDone,
                       Window window) {
    Claim(StuffTranslator::ToGamePlay(items), reason, std::move(onDone), window);
}

void RewardFlow::Grant(const std::vector<protocol::Stuff>& items, StuffData::Stuffs& granted) {
    const StuffData::Stuffs added = StuffTranslator::ToGamePlay(items);
    SettlementController::Instance().AddStuffs(added, config::ItemChangeReason::Other);
    granted.insert(granted.end(), added.begin(), added.end());
}

void RewardFlow::Show(const StuffData::Stuffs& items, Action onDone, Window window) {
    if (!items.empty())
        GeneralRewardView::Show(window, items, std::move(onDone));
    else if (onDone)
        onDone();
}

} // namespace client
