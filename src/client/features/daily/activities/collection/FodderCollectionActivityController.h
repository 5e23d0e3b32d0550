// The activities that collect items: quests, exchanges, and gifts among friends in one window.
#pragma once

#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/activities/collection/ActivityModuleFriendGiftsAndDemands.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

namespace client {

class FodderCollectionActivityData final : public ScheduleActivityBase {
public:
    explicit FodderCollectionActivityData(Ref<ScheduleActivityData> data);

    // Null if the schedule lacks it.
    const Ref<ActivityModuleFriendGiftsAndDemands> FriendGiftsAndDemandsModule;
};

class FodderCollectionActivityModel final : public BaseModel {
public:
    OrderedMap<int32_t, Ref<FodderCollectionActivityData>> Data; // by schedule id
    void Reset() override { Data.Clear(); }
};

class FodderCollectionActivityController final : public BaseController<FodderCollectionActivityController> {
public:
    void OnAddScheduleActivity(ScheduleActivityData& data);
    const OrderedMap<int32_t, Ref<FodderCollectionActivityData>>& GetAllFodderCollectionActivityDatas() const {
        return model_->Data;
    }
    Maybe<FodderCollectionActivityData> GetFodderCollectionDataByScheduleID(int32_t scheduleID) const;

    // --- gifts among friends. The windows refresh when the server has agreed.

    using FriendModule = ActivityModuleFriendGiftsAndDemands;
    void RequestRefreshFriendGiftsAndDemandsData(FriendModule& module);
    // Asks for the item with this index.
    void CreateNewSelfRequest(FriendModule& module, int32_t index);
    // Gives one of the player's own items to a friend.
    void Gifts(FriendModule& module, const DemandsRequest& request);
    // Collects what a friend has given.
    void Reward(FriendModule& module);

private:
    void OnModuleInitialize() override { model_ = GetModel<FodderCollectionActivityModel>(); }
    void OnModuleUninitialize() override { requests_.Cancel(); }
    void Refresh();

    Ref<FodderCollectionActivityModel> model_ = Make<FodderCollectionActivityModel>();
    Requests requests_;
};

} // namespace client
