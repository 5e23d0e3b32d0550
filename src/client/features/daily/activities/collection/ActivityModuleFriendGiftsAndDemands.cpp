#include "client/features/daily/activities/collection/ActivityModuleFriendGiftsAndDemands.h"

#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/collection/FodderCollectionActivityController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/session/PlayerController.h"
#include "config/records/FriendGiftsAndDemandsDefine.h"
#include "platform/ui/Package.h"
#include "protocol/Request.h"

namespace client {

ACTIVITY_MODULE(FriendGiftsAndDemands, ActivityModuleFriendGiftsAndDemands)

Ref<UserBaseInfo> DemandsRequest::UserInfo() const {
    if (PlayerUID == PlayerController::Instance().PlayerID) return CharacterController::Instance().GetPlayerUserInfo();
    return Ref(FriendsController::Instance().GetFriendInfo(PlayerUID).Get());
}

ActivityModuleFriendGiftsAndDemands::ActivityModuleFriendGiftsAndDemands(int32_t moduleID,
                                                                         ScheduleActivityData& schedule,
                                                                         const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::FriendGiftsAndDemands, moduleID, schedule, dateInfo),
      define_(battle::ConfigData().GetFriendGiftsAndDemandsByID(moduleID)) {
    if (define_)
        goods_ = StuffFactory::GenerateList(define_->DemandsGoodsType, define_->DemandsGoodsID,
                                            std::vector(define_->DemandsGoodsID.size(), 1));
}

int32_t ActivityModuleFriendGiftsAndDemands::MaxGiftTimes() const {
    return define_ ? define_->MaxDailyGiftsNum : 0;
}

int32_t ActivityModuleFriendGiftsAndDemands::MaxDemandTimes() const {
    return define_ ? define_->MaxDailyDemandsNum : 0;
}

std::string ActivityModuleFriendGiftsAndDemands::GetActivityWndUrl() const {
    return define_ ? ui::Package::ItemUrl("ActivityView", define_->UIWnd) : std::string();
}

void ActivityModuleFriendGiftsAndDemands::Apply(const protocol::GetGiftsDemandsInfoS2C& data) {
    GiftTimes = data.TodayGiftsNum;
    DemandTimes = data.TodayDemandsNum;
    if (IsKnown(data.DemandIndex))
        SelfRequest = DemandsRequest{data.DemandIndex, PlayerController::Instance().PlayerID, data.DemandCanReceive};
    FriendRequests.clear();
    for (const auto& [player, index] : data.FriendDemands)
        if (IsKnown(index)) FriendRequests.push_back({index, player});
}

void ActivityModuleFriendGiftsAndDemands::OnPassDayRefresh() {
    FodderCollectionActivityController::Instance().RequestRefreshFriendGiftsAndDemandsData(*this);
}

} // namespace client
