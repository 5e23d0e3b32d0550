// The client's front to the platform and the publisher's SDK: account, purchases and rewarded adverts (docs/sdk.md).
//
//   PlatformUtil::Instance().Login();                         answered later by SDKEventDef::SDKLoginCallback
//   PlatformUtil::Instance().ShowRewardedVideo(reward, slot);
//   PlatformUtil::Instance().PurchaseByMoney(commodityID, showItems);
#pragma once

#include "base/Exceptions.h"
#include "client/sdk/AccountModule.h"
#include "client/sdk/PlatformHost.h"
#include "framework/common/MonoSingleton.h"
#include "framework/localization/SystemLanguage.h"
#include "protocol/Types.h"

#include <memory>

namespace framework {
struct CultureInfo;
}
namespace protocol {
struct OrderShipNotifyS2C;
}

namespace client {

class PurchaseFlow;
class RewardedAdFlow;
class StuffData;

class PlatformUtil final : public MonoSingleton<PlatformUtil> {
public:
    PlatformUtil();
    ~PlatformUtil() override;

    PlatformHost& Host();
    void SetHost(std::unique_ptr<PlatformHost> host) { host_ = std::move(host); }
    // The entry point of the platform's replies. An unknown name is logged.
    void Receive(std::string_view reply, const std::string& text);

    // --- start-up and account

    void Init();
    void HideSplash();
    void CheckPrivacy();
    void InitSDK();
    void Login();
    void Logout();
    void Quit();
    void JoinQQGroup();
    void OpenAppPage();
    void OpenServiceChat();
    void ShowUserCenter();
    bool IsShowUserCenter();
    static constexpr bool IsSupportQuitApp() { return true; }
    static void ManualShowPrivacy();
    bool IsShowPrivacyEntry() const { return accountModule_->IsShowPrivacyEntry(); }
    bool IsShowCustomerService() const { return accountModule_->IsShowCustomerService(); }

    // The publisher's user record; empty and 0 before the login.
    std::string GetUserID() const { return Account().UserID; }
    std::string GetAccountType() const { return Account().AccountType; }
    std::string GetLoginType() const { return Account().LoginType; }
    std::string GetAuthCode() const { return Account().AuthCode; }
    std::string GetAccessToken() const { return Account().AccessToken; }
    int32_t GetAge() const { return Account().Age; } // 0: unknown
    // Null if another edition's module is in use.
    template <std::derived_from<BaseAccountModule> T>
    Maybe<T> TryGetAccountModule() const {
        return dynamic_cast<T*>(accountModule_.Get());
    }

    // The login type that the game's servers expect of this edition. Throws for an unknown channel.
    static protocol::LoginType GetLoginChannel();
    static protocol::LoginType GetLoginChannel(std::string channel);
    std::string GetAssemblyChannelName();
    static std::string GetChannelName();

    void ChangeLanguage(SystemLanguage language);
    static std::string_view GetSDKLanguageCode(SystemLanguage language);
    void SendLocalNotification(int32_t id, const std::string& content, int64_t seconds);
    void StartUnreadMessageCountPolling();
    // Unread messages in the customer-service chat.
    int32_t ServiceMsgUnreadCount() const { return serviceMsgUnreadCount_; }

    // --- rewarded adverts

    void InitAdsModule();
    // Runs `reward` at most once: when an advert was watched to its end, or at once for a player who may skip them.
    void ShowRewardedVideo(Action reward, int32_t slotIdx);
    RewardedAdFlow& Ads() const { return *ads_; }

    // --- purchases with money

    void InitPurchaseModule();
    // `onShipped` gets the items after they were granted. It isn't called if the purchase fails or is cancelled.
    void PurchaseByMoney(int32_t commodityID, Delegate<void(const std::vector<Ref<StuffData>>&)> onShipped);
    // Empty until the store has told the price.
    std::string GetDisplayPrice(std::string_view sku) const;
    // Null before the first entry to the hall.
    const CultureInfo* GetPriceCultureInfo(std::string_view sku) const;
    void QuerySkuDetails(Action onAnswered);
    // The game's id of the latest order, or empty.
    std::string OrderId() const;
    void OnReceivedOrderShipNotify(const protocol::OrderShipNotifyS2C& shipment);
    PurchaseFlow& Purchases() const { return *purchases_; }

    // Drops the purchase and the advert in progress when the client restarts.
    void EndSession();

private:
    void OnInitialize() override;
    UserInfo Account() const;
    bool ReceiveAccountReply(std::string_view reply, const std::string& text);
    void OnLogin(SDKLoginResult result, const std::string& text);
    void OnLogout(bool isSuccess);
    void OnUnreadCount(const std::string& text);

    std::unique_ptr<PlatformHost> host_;
    Ref<BaseAccountModule> accountModule_;
    std::unique_ptr<RewardedAdFlow> ads_;
    std::unique_ptr<PurchaseFlow> purchases_;
    int32_t serviceMsgUnreadCount_ = 0;
};

} // namespace client
