// The initial data requests of a login, and the order in which features receive each reply. A feature defines its steps
// in its own source file (services/NamedSteps.h).
#include "client/services/NamedSteps.h"
#include "client/session/InitDataProtoManager.h"
#include "config/enums/PlayMode.h"
#include "protocol/Request.h"

namespace client {

namespace {

// An absent reply isn't handed on.
template <class Reply>
void HandOut(const protocol::AnyMessage& reply, std::initializer_list<std::string_view> steps) {
    // As gives null when the reply is absent or of another type, and then no step runs. The steps
    // are named by text, so a step that is renamed in its feature must be renamed here too; the
    // compiler doesn't notice a mismatch.
    if (const auto data = reply.As<Reply>()) RunSteps(steps, *data);
}

// Handed on first, so these steps can't count on data of this login from any other part.
// CharacterController has two steps here and gets a third, TotalChargeAmount, with the commercial
// data.
void ReceiveGlobalData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGameGlobalDataS2C>(reply,
                                             {
                                                 "CharacterController.InitByGlobalData",
                                                 "PlayerController.InitByGlobalData",
                                                 "AdvertisingController.InitByOperationCfg",
                                                 "CommunityController.InitByOperationCfg",
                                                 "GameFunctionController.InitByOperationCfg",
                                                 "CharacterController.SetRechargePlatformData",
                                                 "ExposurePositionActivityController.InitExposurePositionActivityData",
                                                 "ShareController.Init",
                                                 "NewPlayerController.InitByGlobalExtraData",
                                             });
}

// None of the watched pushes outdates this part, so it isn't requested again once it has arrived.
void ReceiveGuideData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGameGuideDataS2C>(reply, {"GuideController.InitByGuideData", "GuideManager.InitGuideData"});
}

// The order within the list matters where a feature has several steps or uses another:
// TokenController gets its tokens before its energy, and EquipmentController gets its equipment
// before SetByInitHeroData, by which time HeroController has had its turn. KnapsackController
// comes last, after the steps for the single kinds of items. Put a new step behind those whose
// results it reads.
void ReceiveInventoryData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGameInventoryDataS2C>(reply, {
                                                           "SkillStoneController.InitBySkillStoneData",
                                                           "WeaponController.InitByWeaponData",
                                                           "HeroController.InitByHeroData",
                                                           "TokenController.InitWithTokenData",
                                                           "TokenController.InitEnergyInfo",
                                                           "TokenController.RefreshAdvancedEnergyInfo",
                                                           "CardRelicController.InitByRelicCardData",
                                                           "FodderController.InitByFodderData",
                                                           "EquipmentController.InitByEquipData",
                                                           "EquipmentController.SetByInitHeroData",
                                                           "AvatarAndPortraitController.InitCharacterStuff",
                                                           "RetinueController.InitByServerData",
                                                           "CatchMonsterActivityController.InitWithMonsterData",
                                                           "KnapsackController.CreateInstance",
                                                       });
}

// RegionController gets the adventure data before the infinite mode data, and both after
// AdventureController. The features of the inventory part have had their data by then, those of
// the quest part haven't.
void ReceivePlayData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGamePlayDataS2C>(reply, {
                                                      "AdventureController.InitWithGamePlayData",
                                                      "RegionController.InitByAdventureData",
                                                      "RegionController.InitRegionInfiniteModeData",
                                                      "BattleBreakPointController.InitByBreakPointsData",
                                                      "WishController.RefreshWishData",
                                                  });
}

void ReceiveQuestData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGameQuestDataS2C>(reply, {"QuestController.InitByQuest"});
}

// ShopDrawController and GashaponController have a step each for the gashapon data, so a change to
// that data concerns both. Five kinds of push can cause this part to be requested again, but that
// happens before anything is handed on, so the steps run once, with the latest reply.
void ReceiveCommercialData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGameCommercialDataS2C>(reply, {
                                                            "ShopController.InitByShopData",
                                                            "GiftPackController.InitByGiftPackData",
                                                            "ShopDrawController.InitByGashaponData",
                                                            "GashaponController.InitByGashaponData",
                                                            "SubscribeController.InitBySubscriptionData",
                                                            "PiggyBankController.Init",
                                                            "TriggerGiftController.InitByTriggerGiftsData",
                                                            "GrowthRewardController.InitByGrowthReward",
                                                            "CharacterController.TotalChargeAmount",
                                                            "GiftBagFirstChargeController.Init",
                                                            "GiftBagAscendController.InitByGiftBagAscendData",
                                                        });
}

// ActivityScheduleController has two steps, the global activities before InitByActivityData.
// LocalActivityController_Draw is a name of its own, and its step runs last, long after that of
// LocalActivityController.
void ReceiveActivityData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGameActivityDataS2C>(reply, {
                                                          "LocalActivityController.InitByActivities",
                                                          "ActivityScheduleController.InitByGlobalActivities",
                                                          "ActivityScheduleController.InitByActivityData",
                                                          "DailySignController.InitByDailySignData",
                                                          "WeekendSignController.InitByWeekendSignData",
                                                          "PackageShopController.InitByPurchaseData",
                                                          "LocalActivityController_Draw.InitByTurntableLotteryData",
                                                      });
}

void ReceiveAchievementData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGameAchievementDataS2C>(reply, {"AchievementController.InitByAchievementData"});
}

void ReceiveAfkData(const protocol::AnyMessage& reply) {
    HandOut<protocol::AfkRefreshS2C>(reply, {"AfkController.Refresh"});
}

void ReceivePublicTalentData(const protocol::AnyMessage& reply) {
    HandOut<protocol::GetPublicTalentS2C>(reply, {"PublicTalentController.Init"});
}

// Shares its reply type with ReceiveRacingData, so the type can't tell the two apart. The entry in
// AllInitDataProtos does, by pairing the PlayMode of the request with a receiver. Swapping the
// receivers would still compile and would give each feature the other's data.
void ReceiveBossRushData(const protocol::AnyMessage& reply) {
    HandOut<protocol::GetRacingInfoS2C>(reply, {"BossRushController.InitWithRsp"});
}

void ReceiveRacingData(const protocol::AnyMessage& reply) {
    HandOut<protocol::GetRacingInfoS2C>(reply, {"RacingController.InitWithRsp"});
}

// The part is weak: after five failed tries the login goes on, the reply is empty and
// PointsRaceController gets no call from here.
void ReceivePointsRaceData(const protocol::AnyMessage& reply) {
    HandOut<protocol::InitGameCompetitionDataS2C>(reply, {"PointsRaceController.InitByGroupCompetitionData"});
}

// The second step stands outside HandOut and takes no data, so it can run without a reply. If
// there is one, InitModel comes first.
void ReceiveFriendData(const protocol::AnyMessage& reply) {
    HandOut<protocol::GetFriendInfoS2C>(reply, {"FriendsController.InitModel"});
    RunSteps({"FriendsController.RefreshModelLocalData"}); // also after a failed request
}

// Last in the list, so the other features have had their turn when the mails are handed on.
void ReceiveMailData(const protocol::AnyMessage& reply) {
    HandOut<protocol::PullMailS2C>(reply, {"MailController.ReceiveMailByFullAmount"});
}

} // namespace

// Builds a fresh list without replies or marks. The position of an entry sets when it is requested
// and when it is handed on, and is the index by which Ask finds it.
std::vector<InitDataProto> AllInitDataProtos() {
    using namespace protocol;
    // A strong part ends the login after three failed tries, with a second's wait between them. A
    // weak one gets five and is then left empty.
    constexpr bool Strong = true;
    constexpr bool Weak = false;
    // GetRacingInfo is listed twice with different PlayMode values, so its id doesn't stand for a
    // single part. Data with its reply type gives the boss rush reply if that has arrived,
    // otherwise the racing one.
    return {
        {MessageID::InitGameGlobalData, {}, Strong, &ReceiveGlobalData},
        {MessageID::InitGameGuideData, {}, Strong, &ReceiveGuideData},
        {MessageID::InitGameInventoryData, {}, Strong, &ReceiveInventoryData},
        {MessageID::InitGamePlayData, {}, Strong, &ReceivePlayData},
        {MessageID::InitGameQuestData, {}, Strong, &ReceiveQuestData},
        {MessageID::InitGameCommercialData, {}, Strong, &ReceiveCommercialData},
        {MessageID::InitGameActivityData, {}, Strong, &ReceiveActivityData},
        {MessageID::InitGameAchievementData, {}, Strong, &ReceiveAchievementData},
        {MessageID::AfkRefresh, {}, Strong, &ReceiveAfkData},
        {MessageID::GetPublicTalent, {}, Strong, &ReceivePublicTalentData},
        {MessageID::GetRacingInfo, GetRacingInfoC2S{.PlayMode = static_cast<int32_t>(config::PlayMode::BossRush)},
         Strong, &ReceiveBossRushData},
        {MessageID::GetRacingInfo, GetRacingInfoC2S{.PlayMode = static_cast<int32_t>(config::PlayMode::Racing)}, Strong,
         &ReceiveRacingData},
        {MessageID::InitGameCompetitionData, {}, Weak, &ReceivePointsRaceData},
        {MessageID::GetFriendInfo, {}, Weak, &ReceiveFriendData},
        {MessageID::PullMail, PullMailC2S{}, Strong, &ReceiveMailData},
    };
}

} // namespace client
