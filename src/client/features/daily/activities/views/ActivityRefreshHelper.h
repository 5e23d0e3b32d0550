// Fills what all activity windows have in common, by the names of the children (ui/common/ChildRules.h): time left,
// reward cells, the track of rewards, purchase buttons, and the claim of a quest.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/RefreshType.h"
#include "platform/ui/Members.h"

#include <functional>
#include <vector>

namespace client {

class Activity;
class ActivityCumulativeRewardComponent;
class ActivityModuleBase;
class Commodity;
class CumulativeRewardModule;
class QuestData;

// A track of rewards, one for each threshold that a count passes.
struct CumulativeTrack {
    struct Step {
        int32_t NeedValue;
        Ref<StuffData> Reward;
        bool IsClaimed;
    };
    int32_t CountValue = 0;
    std::vector<Step> Steps; // by ascending need value
    Delegate<void(int32_t step)> Claim;

    static CumulativeTrack Of(ActivityCumulativeRewardComponent& track, Action onReward);
    static CumulativeTrack Of(const CumulativeRewardModule& track, Delegate<void(int32_t needValue)> claim);
};

struct ActivityRefreshHelper {
    // --- time left: every text of `time` whose name begins with "time" or "TxtTime" counts down until `filled` ends

    static void RefreshAsTime(ui::Component& time, const ActivityModuleBase& module, OwnerScope& filled);
    // To the next refresh of this type.
    static void RefreshAsTime(ui::Component& time, config::RefreshType type, const ActivityModuleBase& module,
                              OwnerScope& filled);
    // To a Unix second of game time.
    static void RefreshAsTime(ui::Component& time, int64_t until, const ActivityModuleBase& module, OwnerScope& filled);
    static void RefreshAsTime(ui::Component& time, const Activity& activity, OwnerScope& filled);

    // --- items

    // Any reward cell: the shared ones, and components with some of "LoaderIcon", "TxtNum" and "ComReward". A tap opens
    // the item's pop-up if `goodsPopup` is set, and does nothing otherwise.
    static void RefreshAsRewardCom(ui::Component& com, StuffData* stuff, bool goodsPopup = true);
    static void FillRewards(ui::List& list, const StuffData::Stuffs& rewards);
    // Cells with "icon" and "consume", marked while the player lacks the item.
    static void FillCosts(ui::List& list, const StuffData::Stuffs& costs);

    // `com` has "ComCumulativeList", "TxtCumulativeCount" and "ComLastReward".
    static void RefreshComCumulative(ui::Component& com, const CumulativeTrack& track);

    // `openCustomPurchaseWnd` replaces the pop-up of the commodity.
    static void RefreshAsBtnPurchase(ui::Component& btnPurchase, const Ref<Commodity>& commodity,
                                     Action openCustomPurchaseWnd = {});
    static void RefreshAsBtnBuyPassTier(ui::Component& btnPurchase, const Ref<Commodity>& commodity,
                                        Action openCustomPurchaseWnd = {});

    // --- quests

    // Complete quests first, then those in progress, the rewarded ones last.
    static void SortQuests(std::vector<Ref<QuestData>>& quests);
    // Claims a complete quest, grants and shows its rewards and refreshes all activity views. `isHidden` leaves out
    // rewards that the window shows in another way. `onShown` runs when the reward window closes, or at once if there
    // is nothing to show.
    static void ClaimQuest(const QuestData& quest, Action onShown = {},
                           std::function<bool(const StuffData&)> isHidden = {});
    // Claims those that are complete, and shows all rewards together.
    static void ClaimQuests(const std::vector<Ref<QuestData>>& quests);
};

} // namespace client
