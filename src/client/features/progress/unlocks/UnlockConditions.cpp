#include "client/features/progress/unlocks/UnlockConditions.h"

#include "base/Logger.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/social/character/CharacterController.h"
#include "client/session/PlayerController.h"
#include "config/enums/SkillStoneType.h"
#include "config/records/UnlockCondition.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>
#include <tuple>

namespace client {

namespace {

using Condition = const config::UnlockCondition&;

// What the conditions ask of the fight hero's weapon or skill stone.
struct FightGear {
    int32_t ascendID;
    config::Quality originQuality;
};

template <class Item>
std::optional<FightGear> GearOf(const Item& item) {
    return item ? std::optional(FightGear{item->AscendID, item->OriginQuality()}) : std::nullopt;
}

bool GiftIsOver(Condition c) {
    const auto gift = TriggerGiftController::Instance().TryGetTriggerGift(c.GiftBagTriggerID);
    return gift && !gift->GetCD().IsRunning;
}

std::optional<FightGear> FightWeapon() {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    return hero ? GearOf(hero->CurEquippedWeapon()) : std::nullopt;
}

template <config::SkillStoneType Type>
std::optional<FightGear> FightStone() {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    return hero ? GearOf(hero->GetEquippedSkillStoneByType(Type)) : std::nullopt;
}

template <auto GetGear>
bool UsesAscendedGear(Condition c) {
    const std::optional<FightGear> gear = GetGear();
    return (gear && (c.MoreAscendID ? gear->ascendID >= c.AscendID : gear->ascendID == c.AscendID)) == c.TrueORNo;
}

template <auto GetGear>
bool UsesSGradeGear(Condition c) {
    const std::optional<FightGear> gear = GetGear();
    return (gear && gear->originQuality > config::Quality::Rare) == c.TrueORNo;
}

bool HasHeroAtLevel(Condition c) {
    return std::ranges::any_of(HeroController::Instance().HeroIDToDataDic(),
                               [&](const auto& entry) { return entry.second->Level >= c.HeroLv; });
}

bool OwnsHero(Condition c) {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(c.HeroID);
    return hero && hero->IsActivated();
}

bool CommodityHasStock(Condition c) {
    const Maybe<Commodity> commodity = ShopController::Instance().GetCommodity(c.CommodityID);
    return commodity && (commodity->RemainingStock() > 0) == c.CommodityCanPurchase;
}

bool CommodityIsShown(Condition c) {
    return ShopController::Instance().IsUnLocked(c.CommodityID) == c.CommodityNormalShow;
}

// Both 0 and 7 name Sunday. The day changes at the daily refresh hour.
bool IsListedWeekday(Condition c) {
    const int32_t today = TimeUtility::ToLocalDateTime(TimeUtility::GetLogicGameTime()).DayOfWeek();
    return std::ranges::any_of(c.DayOfWeek, [today](int32_t day) { return day % 7 == today; });
}

// AfkTreasureID 0 stands for any project.
bool HasTreasureLevel(Condition c) {
    return std::ranges::any_of(AfkController::Instance().GetAfkProjects(), [&](const auto& project) {
        return (c.AfkTreasureID == 0 || project->ID == c.AfkTreasureID) && project->Level >= c.AfkTreasureLevel;
    });
}

bool HasAllGrowthRewards(Condition c) {
    constexpr int32_t EveryGrade = -1;
    const GrowthRewardController& funds = GrowthRewardController::Instance();
    const bool isRewarded = c.GrowthRewardGradeID == EveryGrade ? funds.IsAllRewarded()
                                                                : funds.IsAllRewardedByGradeID(c.GrowthRewardGradeID);
    return isRewarded == c.GrowthReward;
}

bool HasReachedActivityDay(Condition c) {
    const Ref<Activity> activity = LocalActivityController::Instance().GetActivity(c.ActivityCollectionID);
    return activity && TimeUtility::GetPassDayFromLogicTimestamp(TimeUtility::ToLogicTime(activity->BeginTimestamp)) >=
                           c.ActivityCollectionDays;
}

Ref<LevelData> LevelOf(Condition c) {
    return AdventureController::Instance().GetLevelData(c.LevelID);
}

using ConditionTest = bool (*)(Condition);

// Null for a type without a test.
ConditionTest TestOf(config::UnlockConditionType type) {
    using enum config::UnlockConditionType;
    using Stone = config::SkillStoneType;
    // clang-format off
    switch (type) {
    case PassLevel: return [](Condition c) { return AdventureController::Instance().IsLevelPassed(c.LevelID); };
    case UnlockLevel: return [](Condition c) { return AdventureController::Instance().IsUnlocked(c.LevelID); };
    case IntoLevel: return [](Condition c) { return (LevelOf(c)->GetLevelProgress() > 0) == c.TrueORNo; };
    case ReachLevelProgress: return [](Condition c) { return LevelOf(c)->GetForemostProgress() >= c.LevelProgress; };

    case ReachCharacterLv: return [](Condition c) { return CharacterController::Instance().CharacterLv() >= c.CharacterLv; };
    case ReachWorldLv: return [](Condition c) { return CharacterController::Instance().TopWorldLv() >= c.WorldLvMax; };
    case BeforeRegistrationTime: return [](Condition c) { return (c.TimeStamp >= PlayerController::Instance().RegisterTime) == c.TrueORNo; };
    case MeetDay: return IsListedWeekday;
    case AppointQuestState: return [](Condition c) { return QuestController::Instance().GetQuestState(c.QuestID) == c.QuestState; };
    case GuideComplete: return [](Condition c) { return !GuideManager::Instance().FindGuideID(c.GuideID); };

    case ReachHeroLv: return HasHeroAtLevel;
    case OwnHero: return OwnsHero;
    case FightHeroUseWeapon: return UsesAscendedGear<FightWeapon>;
    case FightHeroUseSmashSkillStone: return UsesAscendedGear<FightStone<Stone::Smash>>;
    case FightHeroUseScienceSkillStone: return UsesAscendedGear<FightStone<Stone::Special>>;
    case FightHeroUseAmuletSkillStone: return UsesAscendedGear<FightStone<Stone::Amulet>>;
    case FightHeroUseWeapon_S: return UsesSGradeGear<FightWeapon>;
    case FightHeroUseSmashSkillStone_S: return UsesSGradeGear<FightStone<Stone::Smash>>;
    case FightHeroUseScienceSkillStone_S: return UsesSGradeGear<FightStone<Stone::Special>>;
    case FightHeroUseAmuletSkillStone_S: return UsesSGradeGear<FightStone<Stone::Amulet>>;

    case PassBossRushGrade: return [](Condition c) { return BossRushController::Instance().IsRacingGradePassed(c.BossRushGradeID); };
    case PassRacingGrade: return [](Condition c) { return RacingController::Instance().IsRacingGradePassed(c.RacingGradeID); };
    case BossRushHighestScoreNeed: return [](Condition c) { return BossRushController::Instance().MaxScore() >= c.BossRushHighestScore; };
    case RacingHighestScoreNeed: return [](Condition c) { return RacingController::Instance().MaxScore() >= c.RacingHighestScore; };
    case TrophyHighestScoreNeed: return [](Condition c) { return PointsRaceController::Instance().HistoryMaxScore() >= c.TrophyHighestScore; };
    case RacingTrophyNeed: return [](Condition c) { return PointsRaceController::Instance().RewardedTrophyNum() >= c.RacingTrophy; };
    case AfkTreasureLvNeed: return HasTreasureLevel;

    case AppointShopCanPurchase: return CommodityHasStock;
    case AppointShopNormalShow: return CommodityIsShown;
    case AdvertisingIncentivesNormalUse: return [](Condition) { return true; };
    case GetAllGrowthReward: return HasAllGrowthRewards;
    case GiftBagTriggerIDActivation: return [](Condition c) { return TriggerGiftController::Instance().IsActivated(c.GiftBagTriggerID) == c.TrueORNo; };
    case GiftBagTriggerIDActivated: return [](Condition c) { return TriggerGiftController::Instance().HasBeenActivated(c.GiftBagTriggerID) == c.TrueORNo; };
    case GiftBagTriggerOut: return GiftIsOver;
    case PiggyBankActivation: return [](Condition c) { return (PiggyBankController::Instance().GetActivePiggyBank() != nullptr) == c.TrueORNo; };

    case ActivityModelOpen: return [](Condition c) { return ActivityScheduleController::Instance().CheckActivityIsActive(c.ActivityModeType, c.ActivityModeID) == c.TrueORNo; };
    case ReachActivityDays: return HasReachedActivityDay;
    default: return nullptr;
    }
    // clang-format on
}

auto ScalarFieldsOf(Condition c) {
    return std::tie(c.ConditionType, c.LevelID, c.LevelProgress, c.RacingGradeID, c.BossRushGradeID, c.HeroLv,
                    c.RegionID, c.CharacterLv, c.WorldLvMax, c.QuestState, c.QuestID, c.CommodityID,
                    c.CommodityCanPurchase, c.Date, c.TrophyHighestScore, c.RacingTrophy, c.GiftBagTriggerID,
                    c.TrueORNo, c.GrowthRewardGradeID, c.GrowthReward, c.HeroID, c.GuideID, c.BossRushHighestScore,
                    c.RacingHighestScore, c.AfkTreasureID, c.AfkTreasureLevel, c.AscendID, c.NormalUse,
                    c.CommodityNormalShow, c.ActivityModeType, c.ActivityModeID, c.MoreAscendID, c.ActivityCollectionID,
                    c.ActivityCollectionDays, c.BeatRatingScore, c.TimeStamp);
}

bool ContainsAllConditions(UnlockConditions list, UnlockConditions wanted) {
    return std::ranges::all_of(wanted, [&](Condition one) {
        return std::ranges::any_of(list, [&](Condition other) { return CompareUnlockCondition(one, other); });
    });
}

// Levels and commodities have conditions of their own, which a broken table can tie into a circle.
class EvaluationGuard {
public:
    explicit EvaluationGuard(Condition condition) : condition_(&condition), outer_(std::exchange(innermost_, this)) {}
    ~EvaluationGuard() { innermost_ = outer_; }

    bool IsCircular() const {
        for (const EvaluationGuard* guard = outer_; guard; guard = guard->outer_)
            if (guard->condition_ == condition_) return true;
        return false;
    }

private:
    static inline const EvaluationGuard* innermost_ = nullptr;
    const config::UnlockCondition* condition_;
    const EvaluationGuard* outer_;
};

} // namespace

void ConditionTypeSet::Add(UnlockConditions conditions) {
    for (Condition condition : conditions) Add(condition.ConditionType);
}

bool EvaluateCondition(Condition condition, bool defaultValue) {
    const ConditionTest test = TestOf(condition.ConditionType);
    if (!test) {
        GAME_WARNING("未处理解锁类型{0}，默认上锁？{1}", condition.ConditionType, defaultValue);
        return defaultValue;
    }
    const EvaluationGuard guard(condition);
    if (guard.IsCircular()) {
        GAME_ERROR("An unlock condition of type {0} depends on itself.", condition.ConditionType);
        return false;
    }
    return test(condition);
}

bool CompareUnlockCondition(Condition a, Condition b) {
    return ScalarFieldsOf(a) == ScalarFieldsOf(b) && a.DayOfWeek.IsNull() == b.DayOfWeek.IsNull() &&
           std::ranges::equal(a.DayOfWeek, b.DayOfWeek);
}

bool AreSameConditions(UnlockConditions a, UnlockConditions b) {
    return a.size() == b.size() && ContainsAllConditions(a, b) && ContainsAllConditions(b, a);
}

} // namespace client
