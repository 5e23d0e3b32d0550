// The player's account character: name, profile picture, account level and world level. The server decides the level;
// the controller asks for it whenever account experience is granted.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/services/Requests.h"
#include "config/enums/ItemChangeReason.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Push.h"

#include <cstdint>
#include <functional>
#include <string>

namespace client {

class CharacterAvatarFrame;
class CharacterModel;
class CharacterPortrait;
class StuffData;
struct CharacterData;
struct UserBaseInfo;

class CharacterController final : public BaseController<CharacterController> {
public:
    using LevelCallback = std::function<void(int32_t level, int64_t exp, int32_t worldLv, int32_t topWorldLv)>;

    CharacterController();
    ~CharacterController() override;

    void InitByGlobalData(const protocol::GlobalData& globalData);
    // False before the login; all values are then zero or empty.
    bool HasInitModel() const { return hasInitModel_; }

    // True until the player has made progress in the first level.
    bool IsNew() const;
    bool PlayedOpeningStory();
    void SetPlayedOpeningStory(bool isPlayed);
    bool IsRewardBindAccount() const;
    void SetPlayerBindTime(int64_t time);

    // --- name and profile picture. Callbacks run on success only.

    const std::string& Name() const;
    void SetName(std::string name);
    bool HaveRenamed() const;
    int32_t HeadID() const;
    int32_t AvatarFrameID() const;
    CharacterPortrait& Portrait() const;
    CharacterAvatarFrame& AvatarFrame() const;
    // The player in the form in which the social features hold other players.
    Ref<UserBaseInfo> GetPlayerUserInfo() const;
    // The first rename is free. The new name arrives with a push.
    void RequestRename(const std::string& name, Action callback = {});
    void OnRecvPushPlayerName(const protocol::PushPlayerNameS2C& push);
    void RequestChangeHead(int32_t portraitID, Action callback = {});
    void RequestChangeAvatarFrame(int32_t frameID, Action callback = {});
    // The profile of any player.
    void RequestPlayerInfo(int64_t playerID, Delegate<void(const protocol::GetPlayerInfoS2C&)> callback);

    // --- account level

    int32_t CharacterLv() const;
    void SetCharacterLv(int32_t level);
    // Experience within the current level.
    int32_t CharacterExp() const;
    void SetCharacterExp(int32_t exp);
    // Also reports the change to analytics.
    void SetCharacterExp(int32_t exp, config::ItemChangeReason reason, int32_t previousLv);
    // `overflow` is the experience beyond what the level needs.
    bool IsOverFlowExp(int32_t& overflow) const;
    bool IsMaxLv() const { return CharacterLv() == GetMaxLv(); }
    int32_t GetMaxLv() const;
    void RequestUpgradeCharacterLv(LevelCallback callback, config::ItemChangeReason reason);
    // The server hasn't yet answered which level the latest experience gives.
    bool IsUpgrading() const { return requests_.IsInFlight(protocol::MessageID::UpgradeCharacterLv); }
    void SendCharacterLvChangedEvent();

    // --- world level

    int32_t WorldLv() const;
    void SetWorldLv(int32_t worldLv);
    int32_t TopWorldLv() const;
    void SetTopWorldLv(int32_t topWorldLv);
    int32_t MaxWorldLv() const;
    static int32_t GetWorldLvByCharacterLv(int32_t characterLv);
    // `questID` is the breakthrough quest of the highest world level that the account level allows.
    bool NeedUnlockNewWorldLv(int32_t& questID) const;
    void RequestTryUnlockWorldQuest(Action callback = {});

    // --- recharges

    int32_t TotalChargeAmount() const;
    void SetTotalChargeAmount(int32_t amount);
    void OnSyncPayAmountMoney(const protocol::SyncPayAmountMoneyS2C& push);
    // Null clears both values below.
    void SetRechargePlatformData(const protocol::RechargePlatformData* data);
    // The shop's direct-charge entry is switched off.
    bool ShowDirectChargeBtn() const { return false; }

    int32_t UnlockRechargePlatformAmount = 0;
    std::string RechargePlatformUrl;

private:
    void OnModuleInitialize() override;
    void OnPrepareData() override;
    void OnModuleUninitialize() override;
    CharacterData& Character() const;
    void OnGainStuff(StuffData* stuff, config::ItemChangeReason reason);
    void ReceiveUpgradeCharacterLv(const protocol::UpgradeCharacterLvS2C& reply, config::ItemChangeReason reason,
                                   const LevelCallback& callback);

    Ref<CharacterModel> model_;
    bool hasInitModel_ = false;
    Subscription gainStuff_;
    Requests requests_;
};

} // namespace client
