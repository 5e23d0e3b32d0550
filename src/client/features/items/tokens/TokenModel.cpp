/*
 * Stores the token amounts. Setting one announces it at once, while adding is silent, so whoever
 * adds must raise the events.
 */
#include "client/features/items/tokens/TokenModel.h"

#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"

namespace client {

MODEL(TokenModel)

void TokenModel::SetToken(config::Token type, int32_t value) {
    tokens_[type] = value;
    SendEvent(ModelEvent::OnTokenChanged);
    EventDispatcher::TriggerEvent(EventDef::OnTokenSetup);
}

void TokenModel::AddToken(config::Token type, int32_t addition) {
    int32_t& held = tokens_[type];
    // Summed in 64 bits, so 2147483647 + 1 reaches the clamp as 2147483648 instead of overflowing.
    held = ClampItemCount(int64_t{held} + addition);
}

// EnergyAdBonusNoticeTimestamp is not cleared here; it is the one field that ArchiveFields walks.
void TokenModel::Reset() {
    tokens_.clear();
    AdvertisingGainEnergyTimesToday = 0;
    LatestAdsGainEnergyTimestamp = 0;
}

void TokenModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Value(EnergyAdBonusNoticeTimestamp, "EnergyAdBonusNoticeTimestamp", "TokenModel", ArchiveType::Player, 0,
               true);
}

} // namespace client
