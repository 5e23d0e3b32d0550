/*
 * Looks for a locked level whose gate is open and turns the find into a request to the server. A
 * wish sets isWanted_, the frame batch calls Send, and the reply is applied to the play modes, the
 * quests and AdventureController before listeners and callbacks hear of it. isWanted_ marks a wish
 * that hasn't been sent yet, isRequesting_ a reply still awaited. Both can be true at once, and
 * then another request follows the reply.
 */
#include "client/features/adventure/map/LevelUnlocker.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/racing/BaseRacingController.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "config/GoodsList.h"
#include "config/enums/ItemChangeReason.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetManager.h"
#include "platform/loop/Loop.h"

namespace client {

UNLOCKER(LevelUnlocker)

NAMED_STEP(LevelUnlocker, RequestTryUnlockLevel) {
    AdventureController::Instance().TryUnlockLevel();
}

namespace {

void AnnounceRelicCardsOf(const config::LevelDefine& level) {
    for (const config::Goods& goods : config::GoodsOf(level.GetGoodsType, level.GetGoodsID)) {
        if (goods.Type != config::GoodsType::CardRelic) continue;
        const auto card = battle::ConfigData().GetCardRelicByID(goods.ID);
        // Cards with a negative Priority, like those without a row, are left out of the unlock
        // show.
        if (card && card->Priority >= 0) CardRelicController::Instance().AddUnlockShowCard(goods.ID);
    }
}

// Runs before AdventureController records the level as unlocked. The modes that just return need
// nothing at this point. A new play mode has to be given a case here, or each unlock of its levels
// logs an error.
void TellPlayModeOfUnlock(const config::LevelDefine& level) {
    using enum config::PlayMode;
    switch (level.PlayMode) {
    case Adventure: return AnnounceRelicCardsOf(level);
    case Trophy: return PointsRaceController::Instance().UnlockLevel(level.ID);
    case Racing:
    case BossRush:
    case Catch:
    case ElementRegion:
    case AfkCombat:
    case Beat: return;
    default: GAME_ERROR("未处理类型, unlockedLevel: {0}, playMode: {1}", level.ID, level.PlayMode);
    }
}

} // namespace

void LevelUnlocker::InitWithDefine() {
    for (const config::LevelDefine& level : battle::ConfigData().Level) RegisteredTypes.Add(level.UnlockCondition);
    // If the last session ended right after a run, a level may be unlocked that the client hasn't requested yet.
    OnUnlockEventTrigger({});
}

// The flags must be cleared along with the batch: a leftover isRequesting_ would make Send return
// at once after the next start, and a leftover isWanted_ would stop the check for open levels.
void LevelUnlocker::OnUnInit() {
    batch_.Cancel();
    isWanted_ = isRequesting_ = false;
}

// One request serves all levels, so the first that qualifies is enough.
void LevelUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    // A wish that hasn't been sent yet covers this change too, so the scan of the table can be
    // skipped. A request already in flight doesn't count, since the server may have handled it
    // before the change.
    if (isWanted_) return;
    const AdventureController& adventure = AdventureController::Instance();
    for (const config::LevelDefine& level : battle::ConfigData().Level)
        if (!adventure.IsUnlocked(level.ID) && LockGate::Of(level).IsOpen()) return RequestTryUnlockLevel();
}

void LevelUnlocker::RequestTryUnlockLevel(Callback callback) {
    if (callback) callbacks_.push_back(std::move(callback));
    isWanted_ = true;
    batch_.Request();
}

void LevelUnlocker::Send() {
    // While a reply is awaited, isWanted_ stays set, and ReceiveTryUnlockLevel asks for the batch
    // again. Clearing it at sending time is what lets a later wish be told from the one just sent.
    if (isRequesting_ || !isWanted_) return;
    isRequesting_ = true;
    isWanted_ = false;
    network::NetManager::Call<protocol::MessageID::TryUnlockLevel>(
        {}, Scope.Guard([this](const auto& reply) { ReceiveTryUnlockLevel(reply); }));
}

void LevelUnlocker::ReceiveTryUnlockLevel(const network::Reply<protocol::TryUnlockLevelS2C>& reply) {
    isRequesting_ = false;
    // The server may have answered before it knew the fact behind a later wish.
    if (isWanted_) batch_.Request();
    // The list is emptied before any callback runs, so a callback that makes a new request adds to
    // the next list and not to the one being walked.
    const std::vector<Callback> callbacks = std::exchange(callbacks_, {});

    // Stays false for an error code, an empty reply and a reply that names no level the client
    // knows. Items in the reply are handed out even in that last case.
    bool hasUnlocked = false;
    if (reply.Code != protocol::Code::Success) {
        GAME_ERROR("尝试解锁新关卡服务器返回失败, code: {0}", reply.Code);
    } else if (!reply) {
        GAME_WARNING("解锁关卡服务器返回为空");
    } else {
        hasUnlocked = ApplyUnlockedLevels(reply->UnlockedLevels);
        if (!reply->UnlockedStuffList.empty())
            SettlementController::Instance().AddStuffs(StuffTranslator::ToGamePlay(reply->UnlockedStuffList),
                                                       config::ItemChangeReason::Other);
    }
    // Runs last, so a callback finds the new levels already recorded. It also runs after a
    // failure, so those who wait get an answer.
    for (const Callback& callback : callbacks) Loop::Fence("LevelUnlocker", [&] { callback(hasUnlocked); });
}

bool LevelUnlocker::ApplyUnlockedLevels(const std::vector<int32_t>& levelIDs) {
    std::vector<int32_t> known;
    for (const int32_t levelID : levelIDs) {
        const auto level = battle::ConfigData().GetLevelByID(levelID);
        // Ids without a row in the client's table are dropped here, which is why the second loop
        // can use the row without a check.
        if (!level) continue;
        TellPlayModeOfUnlock(*level);
        QuestController::Instance().RequestSyncDpTasksByLevelID(levelID);
        known.push_back(levelID);
    }
    if (known.empty()) return false;
    // The levels are recorded in one go before the racing controllers and the listeners are told,
    // so whoever asks IsUnlocked from there on gets the new state.
    AdventureController::Instance().AddUnlockedLevel(known);
    for (const int32_t levelID : known)
        if (const auto race = BaseRacingController::Find(battle::ConfigData().GetLevelByID(levelID)->PlayMode))
            race->UnlockLevel(levelID);
    EventDispatcher::TriggerEvent(EventDef::LevelUnlock);
    // Conditions that wait for a level to be unlocked may hold now, so one unlock can lead to the
    // next.
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::UnlockLevel);
    return true;
}

} // namespace client
