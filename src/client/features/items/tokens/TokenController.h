// The player's currencies and counters, and the recovery and purchase of energy. The server counts energy: the client
// only asks for a refresh when a point is due. Times are in seconds of game time.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/tokens/RecoveryTimer.h"
#include "config/enums/Token.h"
#include "framework/mvc/BaseController.h"
#include "platform/math/Vector3.h"

#include <map>
#include <memory>

namespace protocol {
struct AdvancedEnergyRefreshInfo;
struct EnergyRefreshInfo;
struct PurchaseEnergyRsp;
struct TokenData;
} // namespace protocol

namespace client {

class Requests;
class TokenModel;

// A gain that the widget of its token is to show flying.
struct FlyData {
    int32_t AddNum = 0;
    Vector3 StartPos; // on the screen
};

class TokenController final : public BaseController<TokenController> {
public:
    TokenController();
    ~TokenController() override;

    // Tokens that the message doesn't name keep their amounts.
    void InitWithTokenData(const protocol::TokenData& tokenData);

    int32_t GetToken(config::Token type) const;
    const OrderedMap<config::Token, int32_t>& GetAllTokens() const;
    bool IsTokenEnough(config::Token type, int64_t num) const { return GetToken(type) >= num; }

    // For amounts that the server reports.
    void SetToken(config::Token type, int32_t value);
    void AddToken(config::Token tokenType, int32_t num, config::ItemChangeReason reason,
                  const ItemChangeArgs& args = {});
    // Spending more than is held leaves 0. Check IsTokenEnough first.
    void UseToken(config::Token tokenType, int32_t num, config::ItemChangeReason reason,
                  const ItemChangeArgs& args = {});
    // Redraws the currency bars.
    void RefreshTokenUI();

    // Gains of one token add up, and keep the first start position.
    void AddFlyToken(int32_t id, int32_t addNum, Vector3 startPos);
    bool TryGetFlyData(int32_t id, FlyData& flyData) const;
    void RemoveFlyData(int32_t id) { flyDataDic_.erase(id); }
    void ClearFlyData() { flyDataDic_.clear(); }

    // --- energy: Energy.cpp

    int32_t EnergyMax() const;
    int64_t EnergyRecoverTime() const { return energyRecoverTime_; }
    void InitEnergyInfo(const protocol::EnergyRefreshInfo* info) { Refresh(info); }
    void Refresh(const protocol::EnergyRefreshInfo* info);
    void SetEnergyRecoverTime(int64_t latestEnergyRestoreTime);
    std::string RecoverEnergyRemainTime() const;
    std::string RecoverToFullEnergyRemainTime() const;

    int32_t EnergyPurchaseCountToday() const { return energyPurchaseCountToday_; }
    int32_t CurrentPurchaseEnergyCost() const;
    bool CanPurchaseEnergyToday() const;
    // Checks neither limit nor price. The callback runs only on success.
    void RequestPurchaseEnergy(Action onPurchasedCall, bool isAd);

    // --- the energy bonus for watching an advert

    int32_t EnergyAdvertisingTimeDaily() const;
    // The energy that the next advert gives.
    int32_t EnergyAdvertisingRecoveryNumber() const;
    int32_t EnergyAdvertisingCDTime() const;
    bool AdsGainEnergyInCD() const;
    // Seconds left of the cool-down.
    int64_t AdsBonusCDTime() const;
    bool CanPlayAdsGainEnergyToday() const { return AdsBonusEnergyRemainCount() > 0; }
    int32_t AdsBonusEnergyRemainCount() const;
    // Does nothing during the cool-down or after the day's last advert.
    void RequestPlayAdsGainEnergy(Action callback);

    // True until the notice has been seen today.
    bool EnergyAdBonusNoticeToday() const;
    bool ShowEnergyAdBonusNotice() const;
    // Marks today's notice as seen.
    void RefreshEnergyAdBonusNotice();

    // --- advanced energy, the ticket of the infinite mode

    int32_t AdvancedEnergyMaxNum() const;
    int64_t AdvancedEnergyRecoverNextTimestamp() const { return advancedEnergyRecoverNextTimestamp_; }
    void RefreshAdvancedEnergyInfo(const protocol::AdvancedEnergyRefreshInfo* info);
    void RequestAdvancedEnergyInfo();
    std::string RecoverNextAdvancedEnergyRemainTime() const;
    std::string RecoverToFullAdvancedEnergyRemainTime() const;

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void SyncChange(config::Token type);

    void ResetEnergyData();
    void RefreshEnergy(int64_t latestEnergyRestoreTime);
    void EnergyRecover();
    std::string EnergyTimeUntil(int64_t time) const;
    void RefreshEnergyPurchaseCount(int32_t remainCount);
    void ReceivedPurchaseEnergy(const protocol::PurchaseEnergyRsp& reply, bool isAd);
    void RefreshEnergyAdsBonusTime(int64_t remainCount);
    void SetLatestAdsGainEnergyTimestamp(int64_t timestamp);
    void OnEnergyAdBonusCDTimeOut();

    Maybe<TokenModel> tokenModel_;
    std::map<int32_t, FlyData> flyDataDic_;

    int64_t energyRecoverTime_ = 0;
    int32_t energyPurchaseCountToday_ = 0;
    int64_t advancedEnergyRecoverNextTimestamp_ = 0;
    RecoveryTimer energyTimer_;
    RecoveryTimer advancedEnergyTimer_;
    Subscription adCooldownTimer_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
