// The red dots of the hall's challenge button and of the entries behind it.
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/adventure/racing/BaseRacingController.h"
#include "client/features/adventure/racing/RacingEvents.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "config/enums/PlayMode.h"
#include "config/records/RegionDefine.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace client {

using config::PlayMode;
using config::Token;

namespace {

constexpr std::string_view DroppedLog = "红点刷新请求过滤";

bool IsAdvancedEnergyFull() {
    const TokenController& tokens = TokenController::Instance();
    return tokens.IsTokenEnough(Token::AdvancedEnergy, tokens.AdvancedEnergyMaxNum());
}

bool IsWorthAdvancedEnergy(int32_t levelID) {
    const auto level = AdventureController::Instance().GetLevelData(levelID);
    return level->EnergyCostType() == Token::AdvancedEnergy && level->IsUnlocked() && !level->IsPassed;
}

bool HasBranchLevelForAdvancedEnergy() {
    return IsAdvancedEnergyFull() &&
           std::ranges::any_of(RegionController::Instance().GetBranchRegionDataList(), [](const auto& region) {
               return region->IsUnlocked() && std::ranges::any_of(region->AllBranchLevelIDs, &IsWorthAdvancedEnergy);
           });
}

bool HasInfiniteModeRewardToReach() {
    const auto isOpenEnded = [](const auto& entry) {
        const auto region = RegionController::Instance().GetRegionData(entry.first);
        return region && region->CheckInfiniteModeUnlocked() &&
               std::ssize(entry.second->ReceivedRewardIndexList) != region->RegionDefine.InfRewardProgress.Count();
    };
    return std::ranges::any_of(RegionController::Instance().GetAllInfiniteModeData(), isOpenEnded) &&
           IsAdvancedEnergyFull();
}

// The dots of a score race.
struct RacingDots {
    PlayMode Mode;
    std::string_view Reward;
    std::string_view General;
    std::string_view MopUp;
};

void DescribeRacingDots(RedPointHandler& handler, const RacingDots& dots) {
    const auto race = [mode = dots.Mode]() -> BaseRacingController& { return *BaseRacingController::Find(mode); };
    const auto isOwnMode = [mode = dots.Mode](const framework::ViewCmd& cmd) {
        return cmd.Arg(UICMD::RacingInfoUpdate) == mode; // the others have the same argument
    };
    const auto follow = [&](RedPointCheck& check) -> RedPointCheck& {
        for (const auto command : {UICMD::RacingInfoUpdate, UICMD::RacingTaskStatusChange, UICMD::RacingGradeGetReward})
            check.On(command, isOwnMode);
        return check.On(EventDef::ChallengeSlotUnlock);
    };
    follow(handler.Dot(dots.Reward, [race] { return race().HasCanReward(); }));
    follow(handler.Dot(dots.General, [race] { return race().MaxScoreToday() == 0; }));
    follow(handler.Dot(dots.MopUp, [race] {
        return race().FreeMopUpRemaining() > 0 && race().AnyLevelMopUpEnable();
    })).On(EventDef::FreeMopUpRemainingChanged, [mode = dots.Mode](PlayMode changed) { return changed == mode; });
}

} // namespace

RED_POINT_HANDLER(RacingRedPointHandler) {
    DescribeRacingDots(handler, {.Mode = PlayMode::Racing,
                                 .Reward = RPath::HallChallengeBtn_RacingSlot_Reward,
                                 .General = RPath::HallChallengeBtn_RacingSlot_General,
                                 .MopUp = RPath::HallChallengeBtn_RacingSlot_MopUp});
}

RED_POINT_HANDLER(BossRushRedPointHandler) {
    DescribeRacingDots(handler, {.Mode = PlayMode::BossRush,
                                 .Reward = RPath::HallChallengeBtn_BossRushSlot_Reward,
                                 .General = RPath::HallChallengeBtn_BossRushSlot_General,
                                 .MopUp = RPath::HallChallengeBtn_BossRushSlot_MopUp});
}

RED_POINT_HANDLER(HallChallengeBtnRedPointHandler) {
    handler.LockUntil(RPath::HallChallengeBtn_BossRushSlot, LockGate::Of(Feature::BossRush));
    handler.LockUntil(RPath::HallChallengeBtn_RacingSlot, LockGate::Of(Feature::Racing));
    handler.LockUntil(RPath::HallChallengeBtn_BranchLevelSlot, LockGate::Of(Feature::BranchRegion));
}

RED_POINT_HANDLER(BranchLevelSlot_General_BranchLevelRedPointHandler) {
    handler
        .Dot(RPath::HallChallengeBtn_BranchLevelSlot_General_BranchLevel, &HasBranchLevelForAdvancedEnergy,
             Recheck::EndOfFrame)
        .On(EventDef::OnTokenChanged)
        .On(EventDef::OnTokenSetup)
        .On(EventDef::LevelUnlock)
        .LogDropped(DroppedLog);
}

RED_POINT_HANDLER(BranchLevelSlot_General_InfiniteModeRedPointHandler) {
    handler
        .Dot(RPath::HallChallengeBtn_BranchLevelSlot_General_InfiniteMode, &HasInfiniteModeRewardToReach,
             Recheck::EndOfFrame)
        .On(EventDef::OnTokenChanged)
        .On(EventDef::OnTokenSetup)
        .On(EventDef::OnInfiniteModeUnlock)
        .On(EventDef::OnInfiniteModeRewardGet)
        .LogDropped(DroppedLog);
}

RED_POINT_HANDLER(RaceRoyalRedPointHandler) {
    handler.LockUntil(RPath::HallChallengeBtn_RaceRoyalSlot, LockGate::Of(Feature::Trophy));
    handler
        .Dot(
            RPath::HallChallengeBtn_RaceRoyalSlot_General,
            []() -> bool {
                const PointsRaceController& race = PointsRaceController::Instance();
                return !race.IsInRank() && race.GetCurrentRaceStage() == RaceStage::OnGoing;
            },
            Recheck::EndOfFrame)
        .On(EventDef::OnRaceRoyalScoreChanged)
        .OnCommand(UICMD::RaceRoyalTimeEvent);
    handler
        .Dot(
            RPath::HallChallengeBtn_RaceRoyalSlot_Reward,
            []() -> bool { return PointsRaceController::Instance().HasAward(); }, Recheck::EndOfFrame)
        .On(EventDef::OnRaceRoyalAwardChanged);
}

} // namespace client
