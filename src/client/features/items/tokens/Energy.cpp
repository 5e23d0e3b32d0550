// The energy half of TokenController.
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/archive/DailyMark.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/items/tokens/TokenModel.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/Requests.h"
#include "client/session/PlayerController.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"

namespace client {

using config::Global;
using config::ItemChangeReason;
using config::Token;

namespace {

int64_t GameTimeNow() {
    return TimeController::Instance().GetGameTime();
}

// Keeps the server's time stamps where adding a duration can't overflow.
int64_t SaneTimestamp(int64_t time) {
    // Negative stamps become 0, and the upper bound of 2^40 seconds leaves ample room in 64 bits.
    return std::clamp<int64_t>(time, 0, int64_t{1} << 40);
}

// The next point is already covered by `nextPointTime`, hence the minus one. With the next point
// at 1000, 300 seconds a point, a maximum of 10 and 7 held, two more intervals follow and the
// result is 1600. At or above the maximum the result lies before `nextPointTime`.
int64_t TimeWhenFull(int64_t nextPointTime, int64_t secondsPerPoint, int64_t max, int64_t held) {
    return nextPointTime + secondsPerPoint * (max - held - 1);
}

std::string CountdownTo(int64_t time) {
    // A time in the past is shown as zero rather than as a negative duration.
    return TimeFormulateHelper::TimeFormulate1(std::max<int64_t>(0, time - GameTimeNow()));
}

bool SkipsAdverts() {
    return PrivilegeManager::Instance().ContainPrivilege(config::Privilege::SkipAd);
}

void GrantEnergy(int32_t num, ItemChangeReason reason) {
    SettlementController::Instance().AddStuff(*StuffFactory::GenerateToken(Token::Energy, num), reason);
}

} // namespace

// --- recovery

void TokenController::ResetEnergyData() {
    // Runs both when the module starts and when it ends, so no timer outlives the module. The
    // advert counters live in the model and are left alone.
    energyRecoverTime_ = 0;
    energyPurchaseCountToday_ = 0;
    advancedEnergyRecoverNextTimestamp_ = 0;
    energyTimer_.Stop();
    advancedEnergyTimer_.Stop();
    adCooldownTimer_.Cancel();
}

int32_t TokenController::EnergyMax() const {
    const float bonus = PrivilegeManager::Instance().GetPrivilegeValue(config::Privilege::EnergyMaxNumAdd);
    // The cast drops the fraction, so a privilege value of 2.9 raises the maximum by 2.
    return Global::Define()->EnergyMax + static_cast<int32_t>(bonus);
}

void TokenController::Refresh(const protocol::EnergyRefreshInfo* info) {
    // Without data the amounts, counters and timers all stay as they were.
    if (!info) {
        GAME_WARNING("服务器没有传鸭蛋相关的数据");
        return;
    }
    if (GetToken(Token::Energy) != info->CurEnergyNum) {
        GAME_LOG("[RefreshEnergy] Current: {0}, Server: {1}", GetToken(Token::Energy), info->CurEnergyNum);
        // Writes to the model directly. The controller's own SetToken would call SyncChange, which
        // requests another energy refresh while this one is still being handled.
        tokenModel_->SetToken(Token::Energy, std::max(0, info->CurEnergyNum));
    } else {
        GAME_WARNING("恢复鸭蛋时服务器与客户端鸭蛋数一致");
    }
    RefreshEnergy(info->LatestEnergyRestoreTime);
    RefreshEnergyPurchaseCount(info->DailyPurchaseRemainCount);
    // The server sends the adverts used, while the method expects those remaining. With 5 a day
    // and 2 used, 3 is passed on. The subtraction is done in 64 bits so that an odd server value
    // can't overflow it.
    RefreshEnergyAdsBonusTime(int64_t{EnergyAdvertisingTimeDaily()} - info->DailyAdPurchasedCount);
    SetLatestAdsGainEnergyTimestamp(info->LastDailyAdPurchaseTime);
    SendCmd(UICMD::RefreshEnergyInfo);
}

void TokenController::RefreshEnergy(int64_t latestEnergyRestoreTime) {
    SetEnergyRecoverTime(latestEnergyRestoreTime);
    energyTimer_.Set(energyRecoverTime_, Bind<&TokenController::EnergyRecover>(this));
}

void TokenController::SetEnergyRecoverTime(int64_t latestEnergyRestoreTime) {
    // Turns the time of the last restored point into that of the next: 1000 with a recovery time
    // of 300 gives 1300.
    energyRecoverTime_ = SaneTimestamp(latestEnergyRestoreTime) + Global::Define()->EnergyRecoveryTime;
}

void TokenController::EnergyRecover() {
    // The point itself comes with the server's reply, not from here. At the maximum no request is
    // sent, and the timer stays idle until RefreshEnergy sets it again.
    if (GetToken(Token::Energy) < EnergyMax())
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshEnergy);
}

std::string TokenController::RecoverEnergyRemainTime() const {
    return EnergyTimeUntil(energyRecoverTime_);
}

std::string TokenController::RecoverToFullEnergyRemainTime() const {
    return EnergyTimeUntil(
        TimeWhenFull(energyRecoverTime_, Global::Define()->EnergyRecoveryTime, EnergyMax(), GetToken(Token::Energy)));
}

std::string TokenController::EnergyTimeUntil(int64_t time) const {
    if (time < GameTimeNow())
        GAME_LOG_C("EnergyRecoverTime {0}   GameTime  {1}", "#cb682e", energyRecoverTime_, GameTimeNow());
    return CountdownTo(time);
}

// --- purchase

void TokenController::RefreshEnergyPurchaseCount(int32_t remainCount) {
    const int32_t limit = Global::Define()->EnergyBuyMaxTimeDaily;
    // Turns purchases remaining into purchases made: a limit of 5 with 3 remaining gives 2.
    energyPurchaseCountToday_ = ClampItemCount(int64_t{limit} - remainCount);
    if (energyPurchaseCountToday_ >= 0) return;
    EngineLog::Error(
        Format("服务器返回每日剩余购买精力次数为:{0}已超过配置Global.EnergyBuyMaxTimeDaily:{1}", remainCount, limit));
    // Treating the limit as used up makes CanPurchaseEnergyToday false until a later count
    // arrives.
    energyPurchaseCountToday_ = limit;
}

int32_t TokenController::CurrentPurchaseEnergyCost() const {
    // Steps count from 1, so after two purchases today the next one is priced as step 3.
    return Global::Define()->EnergyBuyTokenNum.ForStep(int64_t{energyPurchaseCountToday_} + 1);
}

bool TokenController::CanPurchaseEnergyToday() const {
    return energyPurchaseCountToday_ < Global::Define()->EnergyBuyMaxTimeDaily &&
           IsTokenEnough(static_cast<Token>(Global::Define()->EnergyBuyTokenId), CurrentPurchaseEnergyCost());
}

void TokenController::RequestPurchaseEnergy(Action onPurchasedCall, bool isAd) {
    requests_->Ask<protocol::MessageID::PurchaseEnergy>({.IsAd = isAd}, [=, this](const auto& reply) {
        // A duplicate reply ends here without a grant, a log entry or the callback, so one
        // purchase isn't credited twice.
        if (reply.IsDuplicate) return;
        if (!reply) {
            GAME_LOG("购买鸭力失败, code: {0}, msg is NULL? {1}", reply.Code, !reply.Get());
            return;
        }
        ReceivedPurchaseEnergy(*reply, isAd);
        // Runs after the tokens and counters have changed, so the callback sees the new state. It
        // isn't called when the purchase fails.
        if (onPurchasedCall) onPurchasedCall();
    });
}

void TokenController::ReceivedPurchaseEnergy(const protocol::PurchaseEnergyRsp& reply, bool isAd) {
    if (isAd) { // the amount is read before the day's count changes
        // With one advert used today this grants the amount of step 2. After the refresh below,
        // the same call would give step 3.
        GrantEnergy(EnergyAdvertisingRecoveryNumber(), ItemChangeReason::Other);
        RefreshEnergyAdsBonusTime(reply.DailyAdPurchaseRemainCount);
        // The cooldown runs from the local game time until the next Refresh brings the server's
        // stamp.
        SetLatestAdsGainEnergyTimestamp(GameTimeNow());
    } else {
        // Takes the price by the server's count, in which a new day may have begun.
        RefreshEnergyPurchaseCount(reply.DailyPurchaseRemainCount);
        // The count now includes this purchase, so it is the step itself, without the plus one of
        // CurrentPurchaseEnergyCost. A limit of 5 with 3 remaining after the purchase charges step
        // 2.
        UseToken(static_cast<Token>(Global::Define()->EnergyBuyTokenId),
                 Global::Define()->EnergyBuyTokenNum.ForStep(energyPurchaseCountToday_),
                 ItemChangeReason::ResourceExchangeConsume);
        GrantEnergy(Global::Define()->EnergyBuyRecoveryNum, ItemChangeReason::ResourceExchange);
    }
    RefreshTokenUI();
}

// --- the advert bonus

int32_t TokenController::EnergyAdvertisingTimeDaily() const {
    return Global::Define()->EnergyAdvertisingTimeDaily;
}

int32_t TokenController::EnergyAdvertisingRecoveryNumber() const {
    return Global::Define()->EnergyAdvertisingRecoveryNumber.ForStep(tokenModel_->AdvertisingGainEnergyTimesToday + 1);
}

int32_t TokenController::EnergyAdvertisingCDTime() const {
    // Players with the SkipAd privilege have no waiting time between bonuses.
    return SkipsAdverts() ? 0 : Global::Define()->EnergyAdvertisingCDTime;
}

bool TokenController::AdsGainEnergyInCD() const {
    // The last second still counts as cooldown: with a stamp of 1000 and 60 seconds, 1060 is
    // inside and 1061 is outside. Even a cooldown of 0 therefore covers the second of the stamp
    // itself.
    return EnergyAdvertisingCDTime() >= GameTimeNow() - tokenModel_->LatestAdsGainEnergyTimestamp;
}

int64_t TokenController::AdsBonusCDTime() const {
    const int64_t latest = tokenModel_->LatestAdsGainEnergyTimestamp;
    // A stamp of 0 stands for no bonus taken yet, so there is nothing to wait for.
    return latest == 0 ? 0 : std::max<int64_t>(0, latest + EnergyAdvertisingCDTime() - GameTimeNow());
}

int32_t TokenController::AdsBonusEnergyRemainCount() const {
    return EnergyAdvertisingTimeDaily() - tokenModel_->AdvertisingGainEnergyTimesToday;
}

void TokenController::RefreshEnergyAdsBonusTime(int64_t remainCount) {
    const int64_t used = EnergyAdvertisingTimeDaily() - remainCount;
    // Keeps the used count between 0 and the daily limit. With a limit of 5, a remaining count of
    // 7 gives -2 and is corrected to 0, while -1 gives 6 and is corrected to 5; both are logged.
    const int64_t corrected = std::max<int64_t>(0, std::min<int64_t>(used, EnergyAdvertisingTimeDaily()));
    if (corrected != used) EngineLog::Error("服务器配置和客户端不一致");
    tokenModel_->AdvertisingGainEnergyTimesToday = static_cast<int32_t>(corrected);
    EventDispatcher::TriggerEvent(EventDef::EnergyAdBonusCountChanged);
}

void TokenController::SetLatestAdsGainEnergyTimestamp(int64_t timestamp) {
    tokenModel_->LatestAdsGainEnergyTimestamp = SaneTimestamp(timestamp);
    // The stamp is stored first because this test reads it from the model. If the cooldown is
    // already over, no timer is set.
    if (!AdsGainEnergyInCD()) return;
    // The extra second matches the inclusive test in AdsGainEnergyInCD, so listeners find the
    // cooldown over when the event arrives.
    const int64_t end = tokenModel_->LatestAdsGainEnergyTimestamp + EnergyAdvertisingCDTime() + 1;
    adCooldownTimer_.Cancel();
    adCooldownTimer_ = TimeEventController::At(end, Bind<&TokenController::OnEnergyAdBonusCDTimeOut>(this));
}

void TokenController::OnEnergyAdBonusCDTimeOut() {
    EventDispatcher::TriggerEvent(EventDef::EnergyAdBonusCDTimeOut);
}

void TokenController::RequestPlayAdsGainEnergy(Action onPurchasedCall) {
    // Checked before the advert starts, so nobody watches one for a bonus that isn't due. The
    // energy is then requested from the video's callback.
    if (!CanPlayAdsGainEnergyToday() || AdsGainEnergyInCD()) return;
    constexpr int32_t EnergyAdvertSlot = 3;
    PlatformUtil::Instance().ShowRewardedVideo(Bind(this, [=, this] { RequestPurchaseEnergy(onPurchasedCall, true); }),
                                               EnergyAdvertSlot);
}

bool TokenController::EnergyAdBonusNoticeToday() const {
    // True until RefreshEnergyAdBonusNotice has stored a time on the current game day.
    return !LogicDay::IsTodayGameTime(tokenModel_->EnergyAdBonusNoticeTimestamp);
}

bool TokenController::ShowEnergyAdBonusNotice() const {
    // With the SkipAd privilege the notice returns whenever the cooldown is over; for other
    // players it shows until it has been noted for the day.
    return CanPlayAdsGainEnergyToday() && (SkipsAdverts() ? !AdsGainEnergyInCD() : EnergyAdBonusNoticeToday());
}

void TokenController::RefreshEnergyAdBonusNotice() {
    // Further calls on the same day neither save nor raise the event again.
    if (!EnergyAdBonusNoticeToday()) return;
    tokenModel_->EnergyAdBonusNoticeTimestamp = GameTimeNow();
    Archive::Save(*tokenModel_);
    EventDispatcher::TriggerEvent(EventDef::EnergyAdBonusHintDaily);
}

// --- advanced energy

int32_t TokenController::AdvancedEnergyMaxNum() const {
    return Global::Define()->AdvancedEnergyMax;
}

void TokenController::RefreshAdvancedEnergyInfo(const protocol::AdvancedEnergyRefreshInfo* info) {
    if (!info) return;
    GAME_LOG("[RefreshInfTickets] Current: {0}, Server: {1}", GetToken(Token::AdvancedEnergy), info->CurNum);
    // The controller's SetToken is fine here, as SyncChange requests a refresh for Energy alone
    // and so starts no loop.
    SetToken(Token::AdvancedEnergy, std::max(0, info->CurNum));
    advancedEnergyRecoverNextTimestamp_ =
        SaneTimestamp(info->LastRefreshTime) + Global::Define()->AdvancedEnergyRecoveryTime;
    // Unlike EnergyRecover, the callback asks the server whatever amount is held; its reply comes
    // back here and sets the timer again.
    advancedEnergyTimer_.Set(advancedEnergyRecoverNextTimestamp_,
                             Bind<&TokenController::RequestAdvancedEnergyInfo>(this));
}

void TokenController::RequestAdvancedEnergyInfo() {
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAdvancedEnergy);
}

std::string TokenController::RecoverNextAdvancedEnergyRemainTime() const {
    return CountdownTo(advancedEnergyRecoverNextTimestamp_);
}

std::string TokenController::RecoverToFullAdvancedEnergyRemainTime() const {
    // Uses the same formula as ordinary energy, so at or above the maximum it counts down to the
    // last refresh time or earlier.
    return CountdownTo(TimeWhenFull(advancedEnergyRecoverNextTimestamp_, Global::Define()->AdvancedEnergyRecoveryTime,
                                    AdvancedEnergyMaxNum(), GetToken(Token::AdvancedEnergy)));
}

} // namespace client
