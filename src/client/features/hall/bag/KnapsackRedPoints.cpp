/*
 * Lights the red dot of the bag while a gift pack is still marked as new, and checks again after
 * OnBagMarksChanged.
 */
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/hall/bag/KnapsackEvents.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace client {

namespace {

bool HasNewPack() {
    // Starts from the packs in the store, not from the archived ids, so the mark of a pack that is
    // gone lights nothing. New weapons don't count.
    const auto packs = GiftPackController::Instance().GetAllGiftPacks();
    return std::ranges::any_of(packs, [](const auto& pack) { return KnapsackController::Instance().IsNew(*pack); });
}

} // namespace

RED_POINT_HANDLER(KnapsackRedPointHandler) {
    handler.Dot(RPath::Knapsack, &HasNewPack, Recheck::EndOfFrame).On(EventDef::OnBagMarksChanged);
}

} // namespace client
