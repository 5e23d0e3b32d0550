// The page of gifts among friends: the player's own demand, with the list of what can be asked for, and the friends'.
#include "base/Logger.h"
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "client/features/daily/activities/collection/FodderCollectionActivityController.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/social/friends/UserBaseInfo.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/MessageType.h"
#include "config/enums/RefreshType.h"
#include "config/records/ActivityScheduleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"

namespace client {

using UiToolkitExtension::RefreshValue;
using UiToolkitExtension::RefreshValues;
using UiToolkitExtension::Set;

namespace {

class ScheduleFriendGiftsAndDemandsActivityHelper final
    : public ActivityWndHelperOf<ActivityModuleFriendGiftsAndDemands> {
public:
    // The friends may have asked and given since the last visit.
    ScheduleFriendGiftsAndDemandsActivityHelper(ui::Component& com, ActivityModuleFriendGiftsAndDemands& data)
        : ActivityWndHelperOf(com, data) {
        if (data.IsActive())
            FodderCollectionActivityController::Instance().RequestRefreshFriendGiftsAndDemandsData(data);
    }

private:
    enum ButtonPage { Ask, Waiting, Collect, Give };

    // After the activity's end, tells the player and returns false.
    bool IsStillOpen() const;

    void Fill() override;
    void FillDemand(ui::Component& item, const DemandsRequest* request, bool isSelf);
    void FillOwnButton(ui::Component& button);
    void FillFriendButton(ui::Component& button, const DemandsRequest& request);
    void OnDemandClicked(int32_t index);
    void OnGiveClicked(const DemandsRequest& request);
};
ACTIVITY_WND_HELPER(ScheduleFriendGiftsAndDemandsActivityHelper)

bool ScheduleFriendGiftsAndDemandsActivityHelper::IsStillOpen() const {
    if (Data().IsActive()) return true;
    MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    return false;
}

void ScheduleFriendGiftsAndDemandsActivityHelper::Fill() {
    const config::ActivityScheduleDefine& schedule = Data().Parent.ScheduleDefine;
    const auto counts = [](int32_t num, int32_t max) {
        return [=](ui::TextField& text) { RefreshValues(&text, {{"num", num}, {"max", max}}); };
    };
    const auto friends = [&](ui::List& list) {
        FillList<ui::Component>(&list, Data().FriendRequests, [&](ui::Component& item, const DemandsRequest& request) {
            FillDemand(item, &request, false);
        });
    };
    const auto goods = [&](ui::List& list) {
        FillList<ui::Component>(
            &list, Data().DemandsGoods(), [&](ui::Component& item, const Ref<StuffData>& stuff, int32_t index) {
                FillChildren(
                    item, {{"LoaderIcon", [&](ui::Loader& icon) { icon.SetUrl(stuff->Icon(IconType::MediumIcon)); }}});
                item.OnClick().Set(Bind(this, [this, index] { OnDemandClicked(index); }));
            });
    };
    const auto refreshTime = [&](ui::TextField& text) {
        const int64_t left = TimeUtility::GetNextRefreshTimeDiffByRefreshType(config::RefreshType::Daily_4);
        Filled().Add(Countdown::Run(&text, TimeUtility::GetGameTime() + left, {.variable = "time"}));
    };
    FillChildren(
        Com(),
        {{"title", [&](ui::TextField& text) { Set(&text, LocalizedStr(schedule.NameText)); }},
         {"desc", [&](ui::TextField& text) { Set(&text, LocalizedStr(schedule.DecText)); }},
         {"ListFriendsGiftsAndDemandsItem", friends},
         {"TxtGiftsCount", counts(Data().GiftTimes, Data().MaxGiftTimes())},
         {"TxtDemandsCount", counts(Data().DemandTimes, Data().MaxDemandTimes())},
         {"TxtRefreshTime", refreshTime},
         {"ComPlayerGiftsAndDemandItem",
          [&](ui::Component& item) { FillDemand(item, Data().SelfRequest ? &*Data().SelfRequest : nullptr, true); }},
         {"ListDemandsGoods", goods}});
}

void ScheduleFriendGiftsAndDemandsActivityHelper::FillDemand(ui::Component& item, const DemandsRequest* request,
                                                             bool isSelf) {
    const Ref<UserBaseInfo> player =
        request ? request->UserInfo() : CharacterController::Instance().GetPlayerUserInfo();
    const auto portrait = [&](ui::Component& com) {
        com.SetVisible(player != nullptr);
        if (!player) return;
        FillChildren(com,
                     {{"PlayerIcon",
                       [&](ui::Loader& icon) { icon.SetUrl(ItemUtility::GetPlayerPortraitIconURL(player->HeadID)); }},
                      {"LoaderAvatarFrame",
                       [&](ui::Loader& frame) {
                           frame.SetUrl(ItemUtility::GetPlayerAvatarFrameIconURL(player->AvatarFrameID));
                       }},
                      {"TxtLevel", [&](ui::TextField& text) { Set(&text, player->CharacterLv); }}});
    };
    const auto demand = [&](ui::Component& com) {
        if (!request) return;
        FillChildren(com, {{"ComReward", [&](ui::Component& cell) {
                                ActivityRefreshHelper::RefreshAsRewardCom(cell, &Data().GoodsOf(*request));
                            }}});
    };
    const auto button = [&](ui::Component& com) { isSelf ? FillOwnButton(com) : FillFriendButton(com, *request); };
    TrySelectPage(item, "CtrlRequest", request != nullptr);
    FillChildren(item, {{"ComPlayerIcon", portrait},
                        {"TxtName", [&](ui::TextField& text) { Set(&text, player ? player->Name() : ""); }},
                        {"ComDemand", demand},
                        {"BtnGiftsOrDemand", button}});
}

void ScheduleFriendGiftsAndDemandsActivityHelper::FillOwnButton(ui::Component& button) {
    const auto& own = Data().SelfRequest;
    TrySelectPage(button, "CtrlState", !own ? Ask : own->IsComplete ? Collect : Waiting);
    button.SetGreyed(!own && Data().DemandTimes >= Data().MaxDemandTimes());
    if (own && own->IsComplete) {
        button.OnClick().Set(Bind(this, [this] {
            if (!IsStillOpen()) return;
            if (Data().DemandTimes >= Data().MaxDemandTimes()) return GAME_ERROR("未实现-飘字提示-今日领取已达上限");
            FodderCollectionActivityController::Instance().Reward(Data());
        }));
        return;
    }
    // Opens the list of what can be asked for.
    const auto showGoods = Bind(this, [this](bool isOn) { TrySelectPage(Com(), "CtrlShowDemandsGoods", isOn); });
    Filled().Add(SwitchManager::Instance().Add(&button, showGoods));
}

void ScheduleFriendGiftsAndDemandsActivityHelper::FillFriendButton(ui::Component& button,
                                                                   const DemandsRequest& request) {
    TrySelectPage(button, "CtrlState", Give);
    button.SetGreyed(Data().GiftTimes >= Data().MaxGiftTimes() ||
                     !SettlementController::Instance().IsEnough(Data().GoodsOf(request)));
    FillChildren(button, {{"TxtGiftsNum", [&](ui::TextField& text) {
                               RefreshValue(&text, "num",
                                            SettlementController::Instance().GetNum(Data().GoodsOf(request)));
                           }}});
    button.OnClick().Set(Bind(this, [this, request] { OnGiveClicked(request); }));
}

void ScheduleFriendGiftsAndDemandsActivityHelper::OnDemandClicked(int32_t index) {
    if (!IsStillOpen()) return;
    if (Data().SelfRequest) return GAME_ERROR("未实现-飘字提示-前一个索要请求未结束");
    if (Data().DemandTimes >= Data().MaxDemandTimes()) return GAME_ERROR("未实现-飘字弹窗-今日领取已达上限");
    FodderCollectionActivityController::Instance().CreateNewSelfRequest(Data(), index);
}

void ScheduleFriendGiftsAndDemandsActivityHelper::OnGiveClicked(const DemandsRequest& request) {
    if (!IsStillOpen()) return;
    if (Data().GiftTimes >= Data().MaxGiftTimes()) return GAME_ERROR("未实现-飘字提示-今日赠送已达上限");
    if (!SettlementController::Instance().IsEnough(Data().GoodsOf(request)))
        return GAME_ERROR("未实现-飘字提示-未拥有该物品,赠送失败");
    FodderCollectionActivityController::Instance().Gifts(Data(), request);
}

} // namespace
} // namespace client
