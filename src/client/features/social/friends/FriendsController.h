// Friends, friend requests, blocked players, and the energy that friends give one another each day.
//
//   FriendsController& friends = FriendsController::Instance();
//   if (!friends.IsFriend(uid)) friends.TryMakeFriend(user, Bind(this, [this] { Refresh(); }), true);
//
// Callbacks run only on success, after the model has changed.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/features/social/friends/FriendsModel.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Push.h"

#include <string>
#include <string_view>

namespace client {

class FriendsController final : public BaseController<FriendsController> {
public:
    using Users = FriendsModel::Users;

    // When a player was last seen. The value counts minutes, hours or days, as the state says.
    enum class Presence { Online, Minutes, Hours, Days, LongAgo };
    struct OnlineState {
        Presence state;
        int32_t value;
    };
    static OnlineState GetOnlineState(const UserBaseInfo& user);
    // For the chat, which counts the last started minute, hour or day before the next unit as that unit already.
    static OnlineState GetRoundedOnlineState(const UserBaseInfo& user);

    bool IsFriend(int64_t uid) const { return bool(model_->GetFriendInfo(uid)); }
    bool IsInBlacklist(int64_t uid) const;
    bool IsFriendsListFull() const { return FriendsNum() == FriendsMaximum(); }
    bool IsBlacklistFull() const;
    int32_t FriendsNum() const { return static_cast<int32_t>(FriendsList().size()); }
    static int32_t FriendsMaximum();
    const Users& FriendsList() const { return model_->FriendsList(); }
    const Users& BlacklistList() const { return model_->BlacklistList(); }
    const Users& RequestFriendList() const { return model_->RequestFriendList(); }
    bool HasFriendRequests() const { return !RequestFriendList().empty(); }
    bool HasRejectedFriendRequest() const { return model_->HasRejectedFriendRequest(); }
    // Null for a player who is no friend.
    Maybe<UserBaseInfo> GetFriendInfo(int64_t uid) const { return model_->GetFriendInfo(uid); }

    // Asks a player to become friends; a player who has asked first becomes one at once. The tips explain why it
    // isn't possible; without them only a success is shown. onAsked: the request was sent, and awaits the answer.
    void TryMakeFriend(Ref<UserBaseInfo> user, Action onDone, bool showErrorTips, Action onAsked = {});
    void AcceptAllFriendRequests();
    void RejectFriendRequest(int64_t uid, Action onDone = {});
    void RequestRemoveFromFriendList(int64_t uid, Action onDone = {});
    // Blocks a player, who is then no friend any more. Windows call AskToBlock.
    void TryAdd2Blacklist(Ref<UserBaseInfo> user, Action onDone = {});
    void AskToBlock(Ref<UserBaseInfo> user, Action onDone);
    void RequestRemoveFromBlacklist(int64_t uid, Action onDone = {});
    void RejectFriendRequestSwitcher(bool isOn);
    void CleanupFriendRequests();

    // By code or id; an old code can stand for several players. If nobody is found, the player has been told why.
    Task<Users> SearchPlayers(std::string idCode);
    // A refresh asks for other players. The callback gets an empty list if the request failed.
    void RequestRefreshRecommendFriends(bool isRefresh, Delegate<void(const Users&)> onLoaded);
    // The server's time in seconds from which the player may ask for other recommendations.
    int64_t NextRecommendRefreshTime() const;
    bool IsRecommendAsked(int64_t uid) const { return askedRecommended_.contains(uid); }
    void MarkRecommendAsked(int64_t uid);

    // Loads the lists again, and once more after a failure.
    void RequestRefreshFriendModel();

    // --- energy: FriendsEnergy.cpp

    int32_t EnergyGainTimesToday() const { return model_->EnergyGainTimesToday; }
    bool CanGainEnergyToday() const;
    bool CanGainEnergyFromFriends() const { return !model_->CanGainEnergyFromFriendUID.empty(); }
    bool CanSendEnergyToFriends() const;
    // There is a gift to collect or to give.
    bool CanExchangeEnergy() const;
    bool CanGetPlayerEnergy(int64_t uid) const;
    // No gift waits, and none was collected today.
    bool PlayerNotSendEnergy(int64_t uid) const;
    bool NotSendEnergyToPlayer(int64_t uid) const { return !model_->GivenEnergyToFriendUID.contains(uid); }
    void RequestGetEnergyInfo();
    void RequestGetEnergyFromFriend(int64_t uid, Action onDone = {});
    void RequestGiveEnergyToFriend(int64_t uid, Action onDone = {});
    // Collects all waiting gifts, and gives one to each friend.
    void RequestQuickGainFriendsEnergy();

    void InitModel(const protocol::GetFriendInfoS2C& reply);
    void RefreshModelLocalData();
    void FriendNotifyAction(const protocol::FriendNotifyS2C& push);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    void ReplaceOldLoads();
    void SendFriendRequest(Ref<UserBaseInfo> user, Action onDone, Action onAsked);
    void Act(protocol::SocialAction action, int64_t uid, std::string_view failureLog, Action onDone,
             Action onFailed = {});
    // Logs a failure.
    static bool CheckNetCodeSuccess(protocol::Code code);
    void SaveAskedRecommended() const;
    static StuffData::Stuffs Grant(const std::vector<protocol::Stuff>& rewards);

    Maybe<FriendsModel> model_;
    Requests requests_;
    Subscription newDay_;
    Subscription retry_;
    bool hasLists_ = false; // this login has brought them
    int32_t listLoad_ = 0;  // the latest request; replies to earlier ones are dropped
    int32_t energyLoad_ = 0;
    int64_t lastFindTime_ = 0;
    int64_t lastManualRefresh_ = 0;
    FriendsModel::IDs askedRecommended_;
};

} // namespace client
