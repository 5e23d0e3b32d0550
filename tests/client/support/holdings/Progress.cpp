/*
 * Records the adventure levels, the rewarded quests and the purchases in shops. Each group adds
 * only what the player has reached or bought, so an entry that is gone after a new login means
 * lost progress.
 */
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/support/Holdings.h"
#include "config/records/LevelDefine.h"

namespace client {

HOLDINGS(Levels) {
    const AdventureController& adventure = AdventureController::Instance();
    // Goes through the level table and asks the controller about each adventure level. A locked
    // level has no entry; unlocking it adds "open", and passing it turns that into "passed".
    for (const config::LevelDefine& level : battle::ConfigData().Level)
        if (level.PlayMode == config::PlayMode::Adventure && adventure.IsUnlocked(level.ID))
            holdings.Add(Format("level {0}", level.ID), adventure.IsLevelPassed(level.ID) ? "passed" : "open");
}

// Progress is left out: the client learns of it only when it next syncs that quest.
HOLDINGS(Quests) {
    // A quest that is completed but not yet claimed isn't listed either.
    for (const Ref<QuestData>& quest : QuestController::Instance().AllQuests())
        if (quest->State() == config::QuestState::Rewarded) holdings.Add(Format("quest {0}", quest->ID), "rewarded");
}

HOLDINGS(Shops) {
    // Commodities are named by their own ID, without the shop, and appear from the first purchase
    // on.
    for (const auto& [id, shop] : ShopController::Instance().GetAllShop())
        for (const Ref<Commodity>& commodity : shop->Commodities)
            if (commodity->PurchaseCount != 0)
                holdings.Add(Format("purchases of commodity {0}", commodity->ID), commodity->PurchaseCount);
}

} // namespace client
