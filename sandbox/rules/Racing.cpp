// Races and the boss rush: grades, daily rewards for scores, and skipping levels that were already won.
#include "sandbox/rules/Racing.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/rules/Draws.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Levels.h"
#include "sandbox/rules/Privileges.h"
#include "sandbox/rules/Quests.h"

#include "base/Text.h"
#include "config/Global.h"
#include "config/enums/PlayMode.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RacingGradeDefine.h"

#include <algorithm>

namespace sandbox {

using config::PlayMode;
using config::Privilege;

namespace {

// Both the daily reset and IsRacing rely on this list, so a mode missing here is neither reset nor
// accepted in requests.
constexpr auto Modes = {PlayMode::Racing, PlayMode::BossRush};
// Per day. A subscription bought during the day counts immediately.
int32_t FreeSweeps(Account& account, PlayMode mode) {
    const auto more =
        mode == PlayMode::Racing ? Privilege::RacingMopUpDailyTimeAdd : Privilege::BossRushMopUpDailyTimeAdd;
    // One sweep is free for everyone, and the fraction of the privilege's sum is cut off: a sum of
    // 2 gives 3 sweeps.
    return 1 + static_cast<int32_t>(PrivilegeOf(account, more));
}

// Names both the stored record and the daily count of free sweeps, separately for each mode.
std::string RacingKey(PlayMode mode) {
    return base::Format("racing {0}", static_cast<int32_t>(mode));
}
GetRacingInfoS2C& ChangeRacing(Account& account, PlayMode mode) {
    GetRacingInfoS2C& racing = account.Change<GetRacingInfoS2C>(RacingKey(mode));
    // Computed anew on each access from today's count, so the stored number is never the source.
    // If a privilege ends after 3 sweeps were used, 1 - 3 = -2 becomes 0.
    racing.FreeMopUpRemaining = std::max(0, FreeSweeps(account, mode) - account.CountToday(RacingKey(mode)));
    // Grades count from 1, also in a record that was just created.
    racing.Grade = std::max(1, racing.Grade);
    racing.MaxGrade = std::max(1, racing.MaxGrade);
    return racing;
}

bool IsRacing(int32_t mode) {
    // Requests check this before ChangeRacing, so that no record is made for other modes.
    return std::ranges::find(Modes, PlayMode{mode}) != Modes.end();
}

Goods DailyReward(Account& account, const config::RacingGradeDefine& grade, int32_t task) {
    const auto privilege = grade.GradeType == PlayMode::Racing ? Privilege::RacingGoleRewardIncrease
                                                               : Privilege::BossRushGoleRewardIncrease;
    // The task is an index into three parallel columns, which callers check against MinTaskGoal.
    // The privilege applies as it stands at this moment, not when the score was made.
    return {grade.MinRewardGoodsType.Get(task), grade.MinRewardGoodsID.Get(task),
            Raised(account, grade.MinRewardNum.Get(task), privilege)};
}

// Only so many grades can be passed on one day, whatever the score.
bool IsPassed(const GetRacingInfoS2C& racing, const config::RacingGradeDefine& grade) {
    const auto today = Tables().GetRacingGrade1(racing.Grade, grade.GradeType);
    // Grades below MaxGrade are passed for good. Others need the score and must lie within today's
    // reach: starting the day at grade 5 with a SkipGradeNum of 2, grades up to 7 can be passed,
    // and 8 has to wait.
    return grade.ID < racing.MaxGrade ||
           (today && grade.ID <= racing.Grade + today->SkipGradeNum && racing.MaxScore >= grade.MaxTaskGoal);
}

void RaiseGrade(GetRacingInfoS2C& racing, PlayMode mode) {
    // MaxGrade is the grade being worked on, one above the last passed. In the example above, a
    // score that beats 5, 6 and 7 raises it to 8. It never goes beyond the last row, because the
    // next one must exist.
    const auto row = [&](int32_t grade) { return Tables().GetRacingGrade1(grade, mode); };
    while (row(racing.MaxGrade + 1) && IsPassed(racing, *row(racing.MaxGrade))) racing.MaxGrade++;
}

} // namespace

const GetRacingInfoS2C& RacingOf(Account& account, PlayMode mode) {
    // Reads the record as stored, without the corrections of ChangeRacing: free sweeps may be
    // outdated, and an untouched record still has its default grades.
    return account.Get<GetRacingInfoS2C>(RacingKey(mode));
}

void ReportScore(Account& account, PlayMode mode, int32_t score) {
    GetRacingInfoS2C& racing = ChangeRacing(account, mode);
    racing.MaxScoreToday = std::max(racing.MaxScoreToday, score);
    racing.MaxScore = std::max(racing.MaxScore, score);
    // Must follow the update of MaxScore, which decides what is passed. Grade itself stays fixed
    // until the next day, so daily tasks don't change during the day.
    RaiseGrade(racing, mode);
}

// Starts the day with the best grade so far. Unclaimed rewards of the previous day are kept.
NEW_DAY(Racing) {
    const int32_t weekday = Clock::WeekdayOf(Clock::DayOf(Clock::Seconds()));
    for (const PlayMode mode : Modes) {
        GetRacingInfoS2C& racing = ChangeRacing(account, mode);
        // Rewards left over are worked out first, while the grade, score and claims of the
        // previous day are still in place. GetRacingInfo hands them out later.
        if (const auto grade = Tables().GetRacingGrade1(racing.Grade, mode))
            for (int32_t task = 0; task < grade->MinTaskGoal.Count(); task++)
                if (racing.MaxScoreToday >= grade->MinTaskGoal[task] && !racing.DailyReward.GetOr(task)) {
                    const Goods left = DailyReward(account, *grade, task);
                    racing.Awards.push_back({.Type = static_cast<int32_t>(left.Type), .Id = left.ID, .Num = left.Num});
                }
        racing.Grade = racing.MaxGrade;
        // The new starting grade extends the reach, so a high score from earlier can pass further
        // grades at once, without a new run.
        RaiseGrade(racing, mode);
        racing.MaxScoreToday = 0;
        racing.DailyReward.clear();
        // Maps weekdays 0 to 6 onto 1 to 7: 1 stays 1, 6 stays 6, and 0 becomes 7.
        racing.Mode = (weekday + 6) % 7 + 1; // a different mode on each day of the week
    }
}

COMMAND(score, "PLAYER MODE SCORE   reports the score of a race (2) or of the boss rush (3), as a run does") {
    Account& account = PlayerIn(arguments);
    const PlayMode mode{static_cast<int32_t>(arguments.Number())};
    if (!IsRacing(static_cast<int32_t>(mode))) throw base::ArgumentException("that mode has no score");
    // The score is read after the mode, in the order of the words. It can raise a record but not
    // lower one.
    ReportScore(account, mode, static_cast<int32_t>(arguments.Number()));
    return "";
}

ANSWER(GetRacingInfo) {
    if (!IsRacing(request.PlayMode)) return Code::ParamError;
    GetRacingInfoS2C& racing = ChangeRacing(account, PlayMode{request.PlayMode});
    reply = racing;
    // The copied list is cleared because Give fills it with what the player really receives.
    reply.Awards.clear();
    // The exchange empties the stored list while the loop runs over the old one, so each award is
    // given only once.
    for (const Stuff& left : std::exchange(racing.Awards, {}))
        Give(account, GoodsType{left.Type}, left.Id, left.Num, reply.Awards);
    return Code::Success;
}

ANSWER(GetRacingDailyReward) {
    if (!IsRacing(request.PlayMode)) return Code::ParamError;
    GetRacingInfoS2C& racing = ChangeRacing(account, PlayMode{request.PlayMode});
    const auto grade = Tables().GetRacingGrade1(request.GradeId, PlayMode{request.PlayMode});
    // Only the grade at which the day began has daily tasks, even if MaxGrade has risen since. The
    // index is checked before it is used on the columns.
    if (!grade || request.GradeId != racing.Grade || request.Index < 0 || request.Index >= grade->MinTaskGoal.Count())
        return Code::ParamError;
    if (racing.MaxScoreToday < grade->MinTaskGoal[request.Index]) return Code::RacingDailyRewardScoreNotEnough;
    if (racing.DailyReward.GetOr(request.Index)) return Code::AlreadyGetRacingDailyReward;
    // Claims are kept per task and cleared by the daily reset.
    racing.DailyReward[request.Index] = true;
    reply.Rewards = Give(account, {DailyReward(account, *grade, request.Index)});
    Happened(account, config::QuestOccasion::GainedRacingTask);
    return Code::Success;
}

ANSWER(GetRacingGradeReward) {
    if (!IsRacing(request.PlayMode)) return Code::ParamError;
    GetRacingInfoS2C& racing = ChangeRacing(account, PlayMode{request.PlayMode});
    const auto grade = Tables().GetRacingGrade1(request.GradeId, PlayMode{request.PlayMode});
    if (!grade) return Code::ParamError;
    // Any passed grade can be claimed, also later, but once only: GradeReward isn't cleared by the
    // daily reset.
    if (!IsPassed(racing, *grade) || racing.GradeReward.GetOr(request.GradeId))
        return Code::RacingGradeRewardConditionNotMatch;
    racing.GradeReward[request.GradeId] = true;
    reply.Rewards = Give(account, GoodsOf(grade->MaxRewardGoodsType, grade->MaxRewardGoodsID, grade->MaxRewardNum));
    return Code::Success;
}

ANSWER(RacingMopUp) {
    constexpr int32_t MostAtOnce = 1000; // more than anyone has energy for
    const auto global = config::Global::Define();
    const auto level = Tables().GetLevelByID(request.LevelId);
    if (!IsRacing(request.PlayMode) || !level || level->PlayMode != PlayMode{request.PlayMode} ||
        !level->Modes.Contains(request.ModeId) || request.Count < 1 || request.Count > MostAtOnce)
        return Code::ParamError;
    GetRacingInfoS2C& racing = ChangeRacing(account, level->PlayMode);
    // Only a level that the player has already won can be skipped.
    if (!account.Get<LevelData>().Levels.GetOr(request.LevelId).IsPassed) return Code::ParamError;
    if (racing.FreeMopUpRemaining >= 1) {
        // Free and paid sweeps don't mix: with 2 free ones left, a request for 3 is refused, and
        // paying starts only when none are left.
        if (request.Count > racing.FreeMopUpRemaining) return Code::ParamError;
        account.CountToday(RacingKey(level->PlayMode), request.Count);
    } else {
        const bool isRace = level->PlayMode == PlayMode::Racing;
        GoodsList price =
            isRace ? GoodsOf(global->RacingMopUpCostType, global->RacingMopUpCostID, global->RacingMopUpCostNum)
                   : GoodsOf(global->BossRushMopUpCostType, global->BossRushMopUpCostID, global->BossRushMopUpCostNum);
        // A paid sweep costs the configured goods plus the energy of a normal run. Free ones cost
        // neither.
        price.push_back(Of(level->EnergyType, EnergyCost(account, *level)));
        if (!Pay(account, price, request.Count)) return Code::DrawCostNotEnough;
    }
    // A sweep counts as repeating the best score, which makes today's tasks up to that score
    // claimable.
    racing.MaxScoreToday = std::max(racing.MaxScoreToday, racing.MaxScore);
    // Each sweep draws its own rewards and reports its own win, so quests that count wins advance
    // once per sweep.
    for (int32_t i = 0; i < request.Count; i++) {
        for (const int32_t jackpot : JackpotsOf(account, *level, ChallengesOf(account, level->ID)))
            for (const Goods& one : Draw(account, jackpot))
                Give(account, {RaisedOutput(account, level->PlayMode, one)}, reply.Reward);
        for (const int32_t quest : Happened(account, config::QuestOccasion::PassLevel,
                                            {{config::QuestConditionType::LevelID, request.LevelId}}))
            reply.CompleteQuests.push_back(quest);
    }
    return Code::Success;
}

} // namespace sandbox
