/*
 * Holds the player's relic cards through a model, plus a queue of card ids saved on the device and
 * three view counters. The inventory message fills the model through the named step, and later
 * gains come in one by one through the Store hook. Ownership lives in the model alone; the queue
 * and the counters are independent of it.
 */
#include "client/features/heroes/collection/CardRelicController.h"

#include "client/analytics/CountForLog.h"
#include "client/archive/Archive.h"
#include "client/features/heroes/collection/BrochureController.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/services/NamedSteps.h"
#include "protocol/Request.h"

namespace client {

CONTROLLER(CardRelicController)

STUFF_KIND(
    CardRelic, .Store = [](StuffData& stuff, config::ItemChangeReason, const ItemChangeArgs&) -> bool {
        // Returns false for a card already owned, in which case the model keeps its record and
        // sends no event.
        return CardRelicController::Instance().AddCardRelic(stuff.ID);
    })

NAMED_STEP_WITH(CardRelicController, InitByRelicCardData, protocol::InitGameInventoryDataS2C) {
    // A message without Stuff or Relic gives an empty record, so the collection is emptied rather
    // than left as it was.
    CardRelicController::Instance().InitByRelicCardData(data.Stuff.OrEmpty().Relic.OrEmpty());
}

namespace {
// Loading and saving must share this label, or the saved queue is not found again.
constexpr std::string_view UnlockShowCardsLabel = "_unlockShowCards";
}

// Clears the queue in memory only. The saved copy stays and is read again by InitByRelicCardData.
void CardRelicController::OnModuleUninitialize() {
    unlockShowCards_.clear();
    TrackLeaveManualUI();
}

void CardRelicController::InitByRelicCardData(const protocol::RelicCardData& relicCardData) {
    std::vector<int32_t> ownedIDs;
    // The map holds a flag per id: {5: true, 7: false} leaves only 5.
    for (const auto& [id, isOwned] : relicCardData.Own)
        if (isOwned) ownedIDs.push_back(id);
    model_->InitWith(ownedIDs);
    unlockShowCards_.clear();
    Archive::LoadObject(unlockShowCards_, ArchiveTableName::PlayerData, UnlockShowCardsLabel, ArchiveType::Player);
}

// Doesn't wait for an answer from the server before it marks the cards. The model sends one event
// per id.
void CardRelicController::RequestViewRelicCard(const std::vector<int32_t>& idList, const Action& callback) {
    BrochureController::RequestCleanCollectionNewState(config::GoodsType::CardRelic, idList);
    for (const int32_t id : idList) model_->View(id);
    if (callback) callback();
}

void CardRelicController::AddUnlockShowCard(int32_t cardId) {
    // A card already queued causes no second write.
    if (unlockShowCards_.insert(cardId).second) SaveUnlockShowCards();
}

void CardRelicController::ClearUnlockShowCards() {
    unlockShowCards_.clear();
    SaveUnlockShowCards();
}

void CardRelicController::SaveUnlockShowCards() const {
    Archive::SaveObject(unlockShowCards_, ArchiveTableName::PlayerData, UnlockShowCardsLabel, ArchiveType::Player,
                        true);
}

void CardRelicController::TrackEnterManualUI() {
    // exchange returns the old flag, so only the first call after a leave zeroes the counters;
    // entering again while tracking keeps them.
    if (!std::exchange(isTrackingManual_, true)) viewCardRelicManualCount_ = viewCardRelicCount_ = viewWeaponCount_ = 0;
}

void CardRelicController::CountView(int32_t& count, std::string_view logFormat) const {
    if (isTrackingManual_) CountForLog(count, logFormat);
}

} // namespace client
