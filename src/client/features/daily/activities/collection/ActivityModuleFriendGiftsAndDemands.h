// Friends help one another: a player asks for one item at a time, and the friend who gives it gets a small reward. Both
// are limited for each day.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/items/stuff/StuffData.h"

#include <optional>

namespace config {
struct FriendGiftsAndDemandsDefine;
}
namespace protocol {
struct GetGiftsDemandsInfoS2C;
}

namespace client {

struct UserBaseInfo;

struct DemandsRequest {
    int32_t Index = 0; // of the item, in the module's row
    int64_t PlayerUID = 0;
    bool IsComplete = false; // a friend has given
    bool operator==(const DemandsRequest&) const = default;

    // Null for a player who isn't in the friend list.
    Ref<client::UserBaseInfo> UserInfo() const;
};

class ActivityModuleFriendGiftsAndDemands final : public ActivityModuleBase {
public:
    ActivityModuleFriendGiftsAndDemands(int32_t moduleID, ScheduleActivityData& schedule,
                                        const config::RelativeOpenDateInfo& dateInfo);

    // Null if the tables don't know the module; then the player can't ask friends for anything.
    Maybe<const config::FriendGiftsAndDemandsDefine> Define() const { return define_; }
    int32_t GiftTimes = 0; // today
    int32_t DemandTimes = 0;
    std::vector<DemandsRequest> FriendRequests;
    std::optional<DemandsRequest> SelfRequest;

    int32_t MaxGiftTimes() const;
    int32_t MaxDemandTimes() const;
    // The items that the player can ask friends for, one of each.
    const StuffData::Stuffs& DemandsGoods() const { return goods_; }
    StuffData& GoodsOf(const DemandsRequest& request) const { return *goods_.at(static_cast<size_t>(request.Index)); }

    void Apply(const protocol::GetGiftsDemandsInfoS2C& data);

    std::string GetActivityWndUrl() const override;
    void OnPassDayRefresh() override;

private:
    bool IsKnown(int32_t index) const { return index >= 0 && index < std::ssize(goods_); }

    const config::FriendGiftsAndDemandsDefine* define_;
    StuffData::Stuffs goods_;
};

} // namespace client
