/*
 * Builds leaderboards from scratch on each request: every known player gets a score, and the
 * sorted list is the ranking. Nothing is stored here, so a result is as fresh as the accounts it
 * reads. Public rankings add up weighted factors from a table row, while the two older requests
 * hand their own scoring function to the same ranking code. A player's place and share are read
 * off their position in the finished list, which leaves players without a positive score unranked.
 */
#include "sandbox/rules/Rankings.h"

#include "sandbox/Answers.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Levels.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Racing.h"
#include "sandbox/rules/Social.h"

#include "config/enums/PlayMode.h"
#include "config/enums/PublicRankType.h"
#include "config/enums/WeightCoeffModel.h"
#include "config/records/PublicRankDataDefine.h"
#include "config/records/RegionDefine.h"

#include <algorithm>
#include <functional>

namespace sandbox {

using config::PublicRankType;
using config::WeightCoeffModel;

namespace {

// Gives one factor before its weight is applied. A model without a case counts as 0 and so adds
// nothing to the sum in RankPublic.
int64_t ValueOf(Account& account, WeightCoeffModel model) {
    const StuffCollection& own = account.Get<StuffCollection>();
    const AutoCombatEvent& errand = account.Get<AutoCombatEvent>();
    using enum WeightCoeffModel;
    switch (model) {
    case CharacterLvCoeff: return account.Get<GlobalData>().CharacterLv;
    case ArtifactRepairSumLvCoeff: {
        int64_t sum = 0;
        for (const auto& [id, project] : account.Get<AfkData>().Projects) sum += project.Lv;
        return sum;
    }
    case DpFinishNumCoeff: return StarsOf(account);
    case BranchLevelPassNumCoeff: {
        int64_t count = 0;
        // IsPassed is added as 0 or 1. A level that is listed by two regions counts twice.
        for (const config::RegionDefine& region : Tables().Region)
            for (const int32_t level : region.BranchLevelID1)
                count += account.Get<LevelData>().Levels.GetOr(level).IsPassed;
        return count;
    }
    case ActivatedHeroNumCoeff: return static_cast<int64_t>(own.Hero.OrEmpty().OwnList.size());
    case GainedHeroSkinNumCoeff: return static_cast<int64_t>(own.Hero.OrEmpty().OwnSkin.size());
    case RegionEnteredNumCoeff: return FurthestOf(account).region;
    case EnteredLevelNumCoeffOfMaxUnlockRegion: return FurthestOf(account).number;
    case EnteredFloorNumCoeffOfMaxUnlockRegion: return FurthestOf(account).floor;
    case RacingHistoricalMaxScoreCoeff: return RacingOf(account, config::PlayMode::Racing).MaxScore;
    case BossRushHistoricalMaxScoreCoeff: return RacingOf(account, config::PlayMode::BossRush).MaxScore;
    case AfkAutoCombatEventIDCoeff: return errand.Id;
    // The comparison becomes 1 or 0, so this factor and the next act as switches for their
    // weights.
    case EasyPassedNumCoeffForAfkAutoCombat: return errand.Difficulty == AutoCombatDifficulty::Hard;
    case HardPassedNumCoeffForAfkAutoCombat: return errand.Status == 1;
    }
    return 0;
}

} // namespace

// Ties keep the order in which Players lists them and still get successive places: scores of 50,
// 0, 80 and 50 become 80, 50, 50 in places 1 to 3. The score of 0 is dropped before sorting.
std::vector<RankMember> RankAll(const std::function<int64_t(Account&)>& scoreOf) {
    std::vector<RankMember> members;
    for (const int64_t id : Players::Instance().All()) {
        // The result is dereferenced at once, so Find must know each id that All returns.
        Account& account = *Players::Instance().Find(id);
        if (const int64_t score = scoreOf(account); score > 0) members.push_back(RankMemberOf(account, score));
    }
    std::ranges::stable_sort(members, std::greater(), &RankMember::Score);
    return members;
}

namespace {

// The models and their weights are parallel lists, matched by index. Values of 3 and 40 with
// weights of 1000 and 1 give 3 * 1000 + 40 * 1 = 3040, so a large weight makes the first factor
// decide and the second break ties.
std::vector<RankMember> RankPublic(const config::PublicRankDataDefine& row) {
    return RankAll([&](Account& account) {
        int64_t score = 0;
        for (int32_t i = 0; i < row.WeightCoeffModel.Count(); i++)
            score += ValueOf(account, row.WeightCoeffModel[i]) * row.WeightCoeffValue.Get(i);
        return score;
    });
}

// Place 0 means unranked, because a player who isn't in the list gets an empty Standing.
Standing Find(const std::vector<RankMember>& members, int64_t player) {
    const auto found = std::ranges::find(members, player, &RankMember::Player);
    if (found == members.end()) return {};
    const auto place = static_cast<int32_t>(found - members.begin()) + 1;
    // The division rounds down: place 3 of 8 gives 375 and the last place gives 1000. Only ranked
    // players are counted, and there is at least one, since the player was found.
    return {found->Score, place, place * 1000 / static_cast<int32_t>(members.size())};
}

} // namespace

// Scores and sorts all players to find one, so a call costs as much as the whole list. A type
// without a row gives an empty Standing.
Standing StandingOf(Account& account, PublicRankType type) {
    const auto row = Tables().GetPublicRankDataByType(type);
    return row ? Find(RankPublic(*row), account.PlayerId) : Standing{};
}

// A ranking in which nobody has a score yet gets no entry at all.
ANSWER(ReqRankingTop) {
    for (const config::PublicRankDataDefine& row : Tables().PublicRankData)
        if (const auto members = RankPublic(row); !members.empty())
            reply.TopInfo[static_cast<int32_t>(row.Type)] = members[0];
    return Code::Success;
}

ANSWER(ReqSelfRank) {
    const PublicRankType type{request.PubRankType};
    // The type is cast from a plain number of the request, so it may be outside the enum.
    if (!base::IsNamed(type)) return Code::RankTypeNotFound;
    const Standing own = StandingOf(account, type);
    reply.RankNumber = own.place;
    reply.RankPercent = own.share;
    return Code::Success;
}

ANSWER(ReqPublicRankList) {
    const PublicRankType type{request.PubRankType};
    if (!base::IsNamed(type)) return Code::RankTypeNotFound;
    const auto row = Tables().GetPublicRankDataByType(type);
    if (!row) return Code::RankCfgNotFound;
    reply.Members = RankPublic(*row);
    // This has to come before the list is cut below. With 200 ranked players and 100 rows to show,
    // the player in place 150 still learns their place and a share of 750.
    const Standing own = Find(reply.Members, account.PlayerId);
    reply.SelfRankNumber = own.place;
    reply.SelfRankPercent = own.share;
    reply.SelfScore = static_cast<int32_t>(own.score);
    // Without the minimum, resize would pad a short list with empty members.
    reply.Members.resize(std::min<size_t>(reply.Members.size(), static_cast<size_t>(row->ShowRankingsNum)));
    return Code::Success;
}

// Uses the leaderboard names from before public rankings existed.
ANSWER(GetLeaderboard) {
    // Only the start and the end of the name matter. Anything that doesn't end with the daily
    // suffix is ranked by the overall best score.
    const bool isRace = request.Leaderboard.starts_with("racing_");
    if (!isRace && !request.Leaderboard.starts_with("boss_rush_")) return Code::FindRankKeyError;
    const bool isDaily = request.Leaderboard.ends_with("daily_max_score");
    const auto mode = isRace ? config::PlayMode::Racing : config::PlayMode::BossRush;
    reply.Members = RankAll([&](Account& one) {
        const GetRacingInfoS2C& racing = RacingOf(one, mode);
        return int64_t{isDaily ? racing.MaxScoreToday : racing.MaxScore};
    });
    return Code::Success;
}

ANSWER(GetRankList) {
    if (request.RankType != RankType::Infinite) return Code::RankTypeInvalid;
    // A player who has no entry for the requested level scores 0, which RankAll leaves out.
    reply.Members = RankAll([&](Account& one) {
        const auto& nights = one.Get<PlayData>().Infinities;
        const auto night = std::ranges::find(nights, request.RankId, &PlayData_Infinite::LevelId);
        return int64_t{night == nights.end() ? 0 : night->MaxFloor};
    });
    return Code::Success;
}

} // namespace sandbox
