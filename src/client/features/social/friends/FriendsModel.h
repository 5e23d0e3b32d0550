// The player's friends, friend requests and blocked players, and the state of the daily energy gifts. Only
// FriendsController changes it. A list never holds a player twice.
#pragma once

#include "client/Names.h"
#include "client/features/social/friends/UserBaseInfo.h"
#include "framework/mvc/BaseModel.h"

#include <set>
#include <string_view>
#include <vector>

namespace protocol {
struct GetFriendInfoS2C;
}

namespace client {

class FriendsModel final : public BaseModel {
public:
    using Users = std::vector<Ref<UserBaseInfo>>;
    using IDs = std::set<int64_t>;
    static constexpr std::string_view ArchiveTable = "FriendsModel";

    const Users& FriendsList() const { return friends_; }
    const Users& BlacklistList() const { return blacklist_; } // the latest first
    const Users& RequestFriendList() const { return requests_; }
    // Null for a player who is no friend.
    Maybe<UserBaseInfo> GetFriendInfo(int64_t uid) const;

    // Raises an event for each player, so a view must redraw at most once a frame.
    void InitWithRsp(const protocol::GetFriendInfoS2C& reply);

    // Adding a player who is listed already changes nothing and raises no event.
    void AddFriend(const Ref<UserBaseInfo>& user);
    void AddBlacklist(const Ref<UserBaseInfo>& user);
    void AddRequestFriendList(const Ref<UserBaseInfo>& user);
    void RemoveFriend(int64_t uid);
    void RemoveFromBlacklist(int64_t uid);
    void RemoveFromRequestFriendList(int64_t uid);
    void RemoveAllRequestFriendList();

    // The player takes no friend requests.
    bool HasRejectedFriendRequest() const { return hasRejectedFriendRequest_; }
    void ModifyHasRejectedFriendRequest(bool isOn);

    int32_t EnergyGainTimesToday = 0;
    IDs CanGainEnergyFromFriendUID; // friends whose gift waits
    IDs GivenEnergyToFriendUID;     // friends who got a gift today

    // Friends whose gift was collected today.
    const IDs& TodayGainedEnergyFromFriendUidSet() const { return gainedToday_; }
    void SetGainedToday(const std::vector<int64_t>& uids, bool isGained);
    void LoadGainedToday();
    // Forgets yesterday's gifts.
    void CheckModelData();

    void Reset() override;

private:
    Users friends_;
    Users blacklist_;
    Users requests_;
    bool hasRejectedFriendRequest_ = false;
    void SaveTodayGainedEnergyFromFriendUidSet() const;

    int64_t lastClearing_ = 0; // logic time
    IDs gainedToday_;
};

} // namespace client
