/*
 * Shows a short tip when the server refuses a request and no feature has told the player about it.
 * OnRefused gets each refused reply, drops those to requests listed in IsSentByGame, and starts a
 * short wait for the others. If a message is shown or LeaveOut is called during the wait, the tip
 * is dropped; otherwise Show picks its text by the refusal code. The subscription and the waits
 * belong to scope_, so they end with the object.
 */
#include "client/session/RefusalTips.h"

#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/MessageEvents.h"
#include "framework/event/EventDispatcher.h"
#include "network/Message.h"
#include "network/RefusalEvent.h"
#include "platform/time/Waits.h"

namespace client {

namespace {

using config::MessageType;
using protocol::Code;
using protocol::MessageID;

// Requests that the game sends by itself, or that have an answer to a refusal of their own.
bool IsSentByGame(MessageID id) {
    // The choice depends on the request alone, so a listed request stays silent for every refusal
    // code.
    switch (id) {
    // the session, and data that is fetched at the login, on a new day, or when a window opens
    case MessageID::ReqLogout:
    case MessageID::InitGameGlobalData:
    case MessageID::InitGameGuideData:
    case MessageID::InitGameInventoryData:
    case MessageID::InitGamePlayData:
    case MessageID::InitGameCommercialData:
    case MessageID::InitGameQuestData:
    case MessageID::InitGameAchievementData:
    case MessageID::InitGameActivityData:
    case MessageID::InitGameCompetitionData:
    case MessageID::RefreshGameData:
    case MessageID::GetActivityRankList:
    case MessageID::GetCumulativeShoppingInfo:
    case MessageID::GetFriendInfo:
    case MessageID::GetGiftsDemandsInfo:
    case MessageID::GetGoodsCollectInfo:
    case MessageID::GetGuideFinished:
    case MessageID::GetPointNew:
    case MessageID::GetPublicTalent:
    case MessageID::GetRacingInfo:
    case MessageID::GetShopData:
    case MessageID::GetShops:
    case MessageID::GetStuffNew:
    case MessageID::GetWeaponSkillCareInfo:
    case MessageID::AfkRefresh:
    case MessageID::ChatInit:
    case MessageID::ChatSyncPrivate:
    case MessageID::FindPlayers:
    case MessageID::FriendGetEnergyInfo:
    case MessageID::PullMail:
    case MessageID::ReqBattlePassData:
    case MessageID::ReqCompetitionActivityInfo:
    case MessageID::ReqGroupCompetitionInfo:
    case MessageID::ReqGroupData:
    case MessageID::ReqPlayerRewardRecord:
    case MessageID::ReqSelfRank:
    case MessageID::SyncClientData:
    // what follows from the player's progress
    case MessageID::AfkUnlock:
    case MessageID::AfkUnlockSlot:
    case MessageID::ReqCustomizedCommodityReward:
    case MessageID::ReqDailySign:
    case MessageID::RewardPlayerBind:
    case MessageID::SyncQuest:
    case MessageID::TriggerGiftBeginTimer:
    case MessageID::TriggerGiftOccasion:
    case MessageID::TryUnlockLevel:
    case MessageID::TryUnlockQuestGuide:
    case MessageID::TryUnlockWorldQuest:
    case MessageID::UnlockIncreaseActivity:
    case MessageID::UnlockShopCommodity:
    case MessageID::UpgradeCharacterLv:
    // notes of what was seen or done
    case MessageID::FavorableComment:
    case MessageID::NewPlayerAnnouncerOpen:
    case MessageID::PlayedComic:
    case MessageID::ReceiptMail:
    case MessageID::SetClientData:
    case MessageID::SetGuideProgress:
    case MessageID::UnsetGuideProgress:
    case MessageID::UpdateGroupHeroTeam:
    case MessageID::UpdateGroupScore:
    // runs, which are saved, repeated or ended with messages of their own
    case MessageID::EnsureFight:
    case MessageID::FightUploaded:
    case MessageID::MultiBattleQuitRoom:
    case MessageID::RaiseFightEvent:
    case MessageID::StopFight: return true;
    // A request that isn't listed gets a tip. A new one that the game sends by itself must be
    // added above, or players will see refusals of things they never asked for.
    default: return false;
    }
}

// Only texts without values fit here.
MessageType TextFor(Code code) {
    // Show passes the code's number and nothing else, so a text that needs a name or an amount
    // would appear without it.
    switch (code) {
    case Code::WaitFriendReply: return MessageType::WaitForFriendRequest;
    case Code::AlreadyIsFriend: return MessageType::AlreadyIsFriend;
    case Code::YourFriendReachMax: return MessageType::OwnFriendListMaximum;
    case Code::InTargetBlack: return MessageType::InTargetBlacklist;
    case Code::TargetFriendReachMax: return MessageType::TargetFriendReachMax;
    case Code::TargetNoAcceptFriend: return MessageType::TargetCloseFriendReqGate;
    case Code::BlackReachMax: return MessageType::BlacklistMaximumLimit;
    case Code::TodayGivenFriendEnergy: return MessageType::TodayGivenFriendEnergy;
    case Code::TodayCollectEnergyTimesLimit: return MessageType::TodayCollectEnergyTimesLimit;
    case Code::FriendNotGivenEnergy: return MessageType::FriendNotGivenEnergy;

    // The features have separate codes for a reward that was already claimed, but the player needs
    // to know no more than that.
    case Code::AlreadyGetStageReward:
    case Code::DrawRewardAlreadyGot:
    case Code::AlreadyGetDayReward:
    case Code::AlreadyGetGrowthReward:
    case Code::PiggyBankTaskReceived:
    case Code::AlreadyGetDaysReward:
    case Code::AchievementRewardAlreadyGet:
    case Code::DrawBingoAlreadyGot:
    case Code::ExchangeCumulativeRewardAlreadyGot:
    case Code::DailySignRewardAlreadyGot:
    case Code::WeekendSignAlreadyGot:
    case Code::AlreadyGetRacingDailyReward:
    case Code::QuestCumulativeRewardAlreadyGot:
    case Code::VideoRewardAlreadyGot: return MessageType::RewardHasReceived;

    // An activity that isn't open is reported as ended.
    case Code::CumulativePurchaseActivityNotOpen:
    case Code::DrawNotOpen:
    case Code::ExchangeNotOpen:
    case Code::GiftsDemandsNotOpen: return MessageType::ActivityEnd;
    case Code::GiftTriggerTimeout: return MessageType::PurchaseOutOfDate;

    case Code::ShopCantRefreshByHand: return MessageType::RefreshManuallyUsedUp;
    case Code::ShopRefreshGemNotEnough: return MessageType::GemNotEnoughForRefreshShop;
    case Code::ShopCommodityLocked: return MessageType::CommodityLocked;
    case Code::GashaponDailyMax: return MessageType::GachaPoolOutLimitTimes;
    case Code::ExchangeUsedUp: return MessageType::ExchangeActivityExchangeTimesMax;
    case Code::ExchangeCostNotEnough: return MessageType::ExchangeActivityExchangeCostNotEnough;
    case Code::AchievementPointNotEnough: return MessageType::CardRelicCostPPNotEnough;

    // Equipment, weapons and skill stones share one text when the item to be used up is locked.
    case Code::CostEquipmentLocked:
    case Code::AscendCostWeaponLocked:
    case Code::AscendCostSkillStoneLocked: return MessageType::UpgradeEquipmentLocked;
    // The item to be used up is bound to a hero; the weapon's text serves for stones and retinues
    // too.
    case Code::AscendCostWeaponHeroBind:
    case Code::AscendCostStoneHeroBind:
    case Code::AscendCostRetinueHeroBind: return MessageType::WeaponAscendCantUseEquipedWeapon;
    case Code::EquipmentStrengthenLvMaxErr:
    case Code::WeaponStrengthenLvMax:
    case Code::SkillStoneStrengthenLvMax:
    case Code::StrengthenLvMax: return MessageType::StrengthenMax;
    case Code::WeaponAscendLvMax:
    case Code::SkillStoneAscendLvMax:
    case Code::RetinueAscendLvMax:
    case Code::AfkProjectLvMax: return MessageType::IsMaxAscendForAscend;
    // Strengthening and ascending share one text for missing material, whatever kind is missing.
    case Code::EquipmentStrengthenFodderNotEnough:
    case Code::WeaponStrengthenCostNotEnough:
    case Code::AscendWeaponNotEnough:
    case Code::SkillStoneStrengthenCostNotEnough:
    case Code::AscendStoneNotEnough:
    case Code::AscendRetinueNotEnough:
    case Code::StrengthenCostNotEnough: return MessageType::WeaponAscendNotEnoughMat;
    // Codes without a text of their own still differ on the screen if the text includes the number
    // that Show passes along.
    default: return MessageType::UnknownError;
    }
}

// Known only inside this file, so LeaveOut is the one way to send it. It carries no code, and
// therefore silences every tip that is waiting at that moment.
constexpr Event<> OnLeftOut{"RefusalTips.OnLeftOut"};

// Features tell of their refusals when they get the reply, or a moment later, when a window has closed.
Task<> ShowUnlessTold(Code code) {
    constexpr float SecondsForFeature = 0.1f;
    // Both listeners hold a reference to this flag. It is declared before the subscriptions, so it
    // outlives them, also when the task is dropped during the wait.
    bool isTold = false;
    // Any message counts, even one that has nothing to do with this refusal.
    const Subscription telling = EventDispatcher::Listen(EventDef::OnShowMessage, [&isTold] { isTold = true; });
    const Subscription leavingOut = EventDispatcher::Listen(OnLeftOut, [&isTold] { isTold = true; });
    // Unscaled time lets the wait finish even while the game is paused or slowed down.
    co_await Seconds(SecondsForFeature, TimeKind::Unscaled);
    if (!isTold) RefusalTips::Show(code);
}

} // namespace

// The handler is bound to this object, so the subscription is kept in scope_ and can't outlast it.
RefusalTips::RefusalTips() {
    scope_.Add(EventDispatcher::Listen(NetEventDef::OnRefused, Bind<&RefusalTips::OnRefused>(this)));
}

// Shows the tip at once, without the wait. A feature can call it for a refusal that it handles
// itself.
void RefusalTips::Show(Code code) {
    MessageBoxView::ShowTips(TextFor(code), static_cast<int32_t>(code));
}

// Affects only waits that have already begun. A call before the refusal arrives does nothing, so a
// feature must call it on getting the reply or within the tenth of a second after it.
void RefusalTips::LeaveOut() {
    EventDispatcher::TriggerEvent(OnLeftOut);
}

// Only the code is passed on, by value, because the wait goes on after this handler has returned
// and the reply may be gone. Several refusals can wait side by side, each with its own flag.
void RefusalTips::OnRefused(const network::Message& reply) {
    if (!IsSentByGame(reply.Id)) scope_.Run(ShowUnlessTold(reply.Code));
}

} // namespace client
