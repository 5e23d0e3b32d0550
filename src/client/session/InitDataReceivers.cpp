// Which feature gets which part of the player's data at the login, and in which order. A feature joins by completing
// its line:
//
//     {"MailController.ReceiveMailByFullAmount",
//      [](const PullMailS2C& data) { MailController::Instance().ReceiveMailByFullAmount(data.Mails); }},
//
// A line without a function is a feature that is still to come.
#include "base/NotBuilt.h"
#include "client/session/InitDataProtoManager.h"
#include "client/session/PlayerController.h"
#include "client/features/adventure/BattleBreakPointController.h"
#include "config/enums/PlayMode.h"
#include "platform/loop/Loop.h"
#include "protocol/Request.h"

namespace client {

using namespace protocol;

namespace {

template <class Data>
struct Receiver {
    std::string_view name;
    void (*receive)(const Data& data) = nullptr;
};

constexpr Receiver<InitGameGlobalDataS2C> GlobalReceivers[] = {
    {"CharacterController.InitByGlobalData"},
    {"PlayerController.InitByGlobalData",
     [](const InitGameGlobalDataS2C& data) { PlayerController::Instance().InitByGlobalData(data.Global.OrEmpty()); }},
    {"AdvertisingController.InitByOperationCfg"},
    {"CommunityController.InitByOperationCfg"},
    {"GameFunctionController.InitByOperationCfg"},
    {"CharacterController.SetRechargePlatformData"},
    {"ExposurePositionActivityController.InitExposurePositionActivityData"},
    {"ShareController.Init"},
    {"NewPlayerController.InitByGlobalExtraData"},
};
constexpr Receiver<InitGameGuideDataS2C> GuideReceivers[] = {
    {"GuideController.InitByGuideData"},
    {"GuideManager.InitGuideData"},
};
constexpr Receiver<InitGameInventoryDataS2C> InventoryReceivers[] = {
    {"SkillStoneController.InitBySkillStoneData"},
    {"WeaponController.InitByWeaponData"},
    {"HeroController.InitByHeroData"},
    {"TokenController.InitWithTokenData"},
    {"TokenController.InitEnergyInfo"},
    {"TokenController.RefreshAdvancedEnergyInfo"},
    {"CardRelicController.InitByRelicCardData"},
    {"FodderController.InitByFodderData"},
    {"EquipmentController.InitByEquipData"},
    {"EquipmentController.SetByInitHeroData"},
    {"AvatarAndPortraitController.InitCharacterStuff"},
    {"RetinueController.InitByServerData"},
    {"CatchMonsterActivityController.InitWithMonsterData"},
    {"KnapsackController.CreateInstance"},
};
constexpr Receiver<InitGamePlayDataS2C> PlayReceivers[] = {
    {"AdventureController.InitWithGamePlayData"},
    {"RegionController.InitByAdventureData"},
    {"RegionController.InitRegionInfiniteModeData"},
    {"BattleBreakPointController.InitByBreakPointsData",
     [](const InitGamePlayDataS2C& data) {
         std::vector<BattleBreakPointModel::Bp> bps;
         for (const PlayData_Bp& bp : data.Play.OrEmpty().Bps)
             bps.push_back({static_cast<config::PlayMode>(bp.PlayMode), bp.LevelId});
         BattleBreakPointController::Instance().Model().Init(std::move(bps));
     }},
    {"WishController.RefreshWishData"},
};
constexpr Receiver<InitGameQuestDataS2C> QuestReceivers[] = {
    {"QuestController.InitByQuest"},
};
constexpr Receiver<InitGameCommercialDataS2C> CommercialReceivers[] = {
    {"ShopController.InitByShopData"},
    {"GiftPackController.InitByGiftPackData"},
    {"ShopDrawController.InitByGashaponData"},
    {"GashaponController.InitByGashaponData"},
    {"SubscribeController.InitBySubscriptionData"},
    {"PiggyBankController.Init"},
    {"TriggerGiftController.InitByTriggerGiftsData"},
    {"GrowthRewardController.InitByGrowthReward"},
    {"CharacterController.TotalChargeAmount"},
    {"GiftBagFirstChargeController.Init"},
    {"GiftBagAscendController.InitByGiftBagAscendData"},
};
constexpr Receiver<InitGameActivityDataS2C> ActivityReceivers[] = {
    {"LocalActivityController.InitByActivities"},
    {"ActivityScheduleController.InitByGlobalActivities"},
    {"ActivityScheduleController.InitByActivityData"},
    {"DailySignController.InitByDailySignData"},
    {"WeekendSignController.InitByWeekendSignData"},
    {"PackageShopController.InitByPurchaseData"},
    {"LocalActivityController_Draw.InitByTurntableLotteryData"},
};
constexpr Receiver<InitGameAchievementDataS2C> AchievementReceivers[] = {
    {"AchievementController.InitByAchievementData"},
};
constexpr Receiver<AfkRefreshS2C> AfkReceivers[] = {
    {"AfkController.Refresh"},
};
constexpr Receiver<GetPublicTalentS2C> PublicTalentReceivers[] = {
    {"PublicTalentController.Init"},
};
constexpr Receiver<GetRacingInfoS2C> BossRushReceivers[] = {
    {"BossRushController.InitWithRsp"},
};
constexpr Receiver<GetRacingInfoS2C> RacingReceivers[] = {
    {"RacingController.InitWithRsp"},
};
constexpr Receiver<InitGameCompetitionDataS2C> PointsRaceReceivers[] = {
    {"PointsRaceController.InitByGroupCompetitionData"},
};
constexpr Receiver<GetFriendInfoS2C> FriendReceivers[] = {
    {"FriendsController.InitModel"},
};
constexpr Receiver<PullMailS2C> MailReceivers[] = {
    {"MailController.ReceiveMailByFullAmount"},
};

// What is absent isn't handed on.
template <const auto& Receivers>
void HandTo(const AnyMessage& data) {
    const auto hand = [&]<class Data>(const Receiver<Data>& receiver) {
        const auto typed = data.As<Data>();
        if (!typed) return;
        if (receiver.receive)
            Loop::Fence(receiver.name, [&] { receiver.receive(*typed); });
        else
            NotBuilt(receiver.name);
    };
    for (const auto& receiver : Receivers) hand(receiver);
}

void HandToFriends(const AnyMessage& data) {
    HandTo<FriendReceivers>(data);
    NotBuilt("FriendsController.RefreshModelLocalData"); // whatever the server said
}

} // namespace

std::vector<InitDataProto> AllInitDataProtos() {
    constexpr bool Strong = true;
    constexpr bool Weak = false;
    return {
        {MessageID::InitGameGlobalData, {}, Strong, &HandTo<GlobalReceivers>},
        {MessageID::InitGameGuideData, {}, Strong, &HandTo<GuideReceivers>},
        {MessageID::InitGameInventoryData, {}, Strong, &HandTo<InventoryReceivers>},
        {MessageID::InitGamePlayData, {}, Strong, &HandTo<PlayReceivers>},
        {MessageID::InitGameQuestData, {}, Strong, &HandTo<QuestReceivers>},
        {MessageID::InitGameCommercialData, {}, Strong, &HandTo<CommercialReceivers>},
        {MessageID::InitGameActivityData, {}, Strong, &HandTo<ActivityReceivers>},
        {MessageID::InitGameAchievementData, {}, Strong, &HandTo<AchievementReceivers>},
        {MessageID::AfkRefresh, {}, Strong, &HandTo<AfkReceivers>},
        {MessageID::GetPublicTalent, {}, Strong, &HandTo<PublicTalentReceivers>},
        {MessageID::GetRacingInfo, GetRacingInfoC2S{.PlayMode = static_cast<int32_t>(config::PlayMode::BossRush)},
         Strong, &HandTo<BossRushReceivers>},
        {MessageID::GetRacingInfo, GetRacingInfoC2S{.PlayMode = static_cast<int32_t>(config::PlayMode::Racing)}, Strong,
         &HandTo<RacingReceivers>},
        {MessageID::InitGameCompetitionData, {}, Weak, &HandTo<PointsRaceReceivers>},
        {MessageID::GetFriendInfo, {}, Weak, &HandToFriends},
        {MessageID::PullMail, PullMailC2S{}, Strong, &HandTo<MailReceivers>},
    };
}

} // namespace client
