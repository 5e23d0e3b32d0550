// Trophy races: rounds of several days in groups of real and simulated players, with coins every evening and trophies
// at the end.
#include "sandbox/rules/PointsRace.h"
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Draws.h"
#include "sandbox/rules/Fights.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Mail.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Talents.h"

#include "config/RaceRewards.h"
#include "config/enums/GroupClass.h"
#include "config/enums/GroupType.h"
#include "config/enums/PlayMode.h"
#include "config/enums/Week.h"
#include "config/records/LevelDefine.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "config/records/RandomRobotDefine.h"
#include "config/records/TrophyScoreChallengeDefine.h"

#include <algorithm>

namespace sandbox {

using config::RacingTrophyGroupsDefine;

namespace {

constexpr int64_t SecondsADay = 86400;
constexpr std::string_view LastRun = "last race"; // the round of the last run, until its score is posted

// --- when rounds run

struct Round {
    // RoundAt derives it from the calendar alone, so it needs no stored counter. Races, rewards
    // and requests are matched by this number.
    int32_t number = 0;
    // Scores are accepted from begin until settle. From settle to end the final places are known,
    // and after end nothing runs until the next begin.
    int64_t begin = 0, settle = 0, end = 0;
    std::vector<int64_t> evenings; // when coins are paid
};

// The round that had started most recently at that time.
Round RoundAt(const RacingTrophyGroupsDefine& group, int64_t now) {
    // Despite its name this counts days. Day 0 of the epoch was a Thursday, so adding 3 makes week
    // % 7 zero on Mondays and week / 7 the number of the week.
    const int64_t week = (Clock::Midnight(now) + Clock::Zone * 3600) / SecondsADay + 3; // counted from a Monday
    const int64_t monday = Clock::Midnight(now) - week % 7 * SecondsADay;
    Round round;
    // Last week's rounds are tried too, because early in a week none of this week's may have begun
    // yet.
    for (const int64_t back : {7, 0})
        for (int32_t i = 0; i < group.BeginWeek.Count(); i++) {
            // Turns the weekday into days after Monday: 1 becomes 0, and 0 becomes 6.
            const int64_t day = (static_cast<int64_t>(group.BeginWeek[i]) + 6) % 7;
            const int64_t begin = monday + (day - back) * SecondsADay + Clock::TimeOfDay(group.BeginTime[i]);
            // Skips rounds that are still to come and those older than the best one found so far,
            // so the order of the rows doesn't matter here.
            if (begin > now || begin < round.begin) continue;
            // Numbers go up by one per row across weeks. With two rows in week 2900, this week's
            // rounds are 5800 and 5801, and last week's are 5798 and 5799.
            round.number = static_cast<int32_t>((week / 7 - back / 7) * group.BeginWeek.Count() + i);
            round.begin = begin;
            round.settle = begin + group.RacingDuration.Get(i);
            round.end = round.settle + group.SettlementDuration;
        }
    // Starts at midnight of the first day and keeps the evenings after the begin, up to and
    // including the settlement. A round from Monday 10:00 to Wednesday 21:00 with coins at 22:00
    // has two evenings, Monday's and Tuesday's.
    for (int64_t day = Clock::Midnight(round.begin); day < round.settle; day += SecondsADay)
        if (const int64_t evening = day + Clock::TimeOfDay(group.DailyBonusSettlementTime);
            evening > round.begin && evening <= round.settle)
            round.evenings.push_back(evening);
    return round;
}
Round CurrentRound(const RacingTrophyGroupsDefine& group) {
    return RoundAt(group, Clock::Seconds());
}

// --- groups

const RacingTrophyGroupsDefine& GroupOf(int32_t trophies) {
    // Picks the highest threshold that the trophies reach: with thresholds 0, 100 and 300, 250
    // trophies lead to the group of 100. The first row is the starting point and the fallback, so
    // it must have the lowest threshold.
    const RacingTrophyGroupsDefine* group = &Tables().RacingTrophyGroups[0];
    for (const RacingTrophyGroupsDefine& row : Tables().RacingTrophyGroups)
        if (row.GroupNeedTrophy <= trophies && row.GroupNeedTrophy >= group->GroupNeedTrophy) group = &row;
    return *group;
}
// The type in messages is one lower than the type in the tables, while the class is the same.
// GroupOf(const GroupReward&) reverses this, so change both together.
GroupRank RankOf(const RacingTrophyGroupsDefine& group) {
    return {.Type = GroupRankType{static_cast<int32_t>(group.GroupType) - 1},
            .Class = GroupRankClass{static_cast<int32_t>(group.GroupClass)}};
}
// Round 5801, type 2 and class 3 give 580123. As the round is part of the ID, players who still
// hold the ID of an earlier round don't show up in a new group.
int32_t GroupId(const RacingTrophyGroupsDefine& group, int32_t round) {
    return round * 100 + static_cast<int32_t>(group.GroupType) * 10 + static_cast<int32_t>(group.GroupClass);
}

// The scores of simulated players increase until the round ends.
int32_t RobotScore(const RacingTrophyGroupsDefine& group, const Round& round, int32_t place, int64_t now) {
    // Final scores fall evenly from the first to the last place. From 1000 to 100 with 10 robots
    // the step is 100, so place 3, counted from 0, ends at 700 and has 350 halfway. The lower
    // bound of 1 avoids a division by zero for a single robot.
    const double step = (group.DummyDataFirstScore - group.DummyDataLastScore) / std::max(1.0, group.DummyNum - 1.0);
    // The clamp keeps the scores at their final values after the settlement, so a ranking can
    // still be computed for that time later.
    const double done = std::clamp(
        static_cast<double>(now - round.begin) / static_cast<double>(std::max<int64_t>(1, round.settle - round.begin)),
        0.0, 1.0);
    return static_cast<int32_t>((group.DummyDataFirstScore - step * place) * done);
}

// Builds the ranking from scratch. The time only affects the simulated players; real players enter
// with the top score they hold at the moment of the call.
GroupData MembersAt(int32_t groupId, const RacingTrophyGroupsDefine& group, const Round& round, int64_t now) {
    GroupData data{.GroupId = groupId, .Round = round.number, .GroupRank = RankOf(group)};
    // The limit prevents the modulo below from choosing the same robot twice in a group. The round
    // number shifts the choice, so each round starts one robot further on.
    for (int32_t i = 0; i < std::min(group.DummyNum, Tables().RandomRobot.Count()); i++) {
        const config::RandomRobotDefine& robot =
            Tables().RandomRobot[(i + round.number) % Tables().RandomRobot.Count()];
        // The negative ID marks a simulated player and keeps it apart from the IDs of accounts.
        // With the round's begin as timestamp, it wins a tie against a player who posted the same
        // score later.
        data.Members.push_back({.Id = -robot.ID,
                                .Score = RobotScore(group, round, i, now),
                                .CharacterLv = robot.CharacterLv,
                                .Timestamp = round.begin,
                                .IsFake = true});
    }
    for (const int64_t id : Players::Instance().All()) {
        Account& account = *Players::Instance().Find(id);
        const GroupCompetition& race = account.Get<GroupCompetition>();
        // A top score of 0 means that the player hasn't posted a score in this round and so isn't
        // ranked.
        if (race.GroupId != groupId || race.TopScore == 0) continue;
        const GlobalData& global = account.Get<GlobalData>();
        data.Members.push_back({.Id = id,
                                .Score = race.TopScore,
                                .CharacterPortrait = global.CharacterPortrait,
                                .CharacterLv = global.CharacterLv,
                                .PlayerName = global.PlayerName,
                                .Timestamp = account.Get<GroupMemberInfo>().Timestamp,
                                .CharacterAvatarFrame = global.CharacterAvatarFrame,
                                .LogicServerId = Players::Instance().LogicServerOf(id)});
    }
    // On equal scores, whoever reached the score first is ahead.
    std::ranges::stable_sort(data.Members, [](const GroupMemberInfo& a, const GroupMemberInfo& b) {
        return a.Score != b.Score ? a.Score > b.Score : a.Timestamp < b.Timestamp;
    });
    return data;
}

// Places count from 1. 0 means that the player isn't in the ranking, and in a GroupReward it
// stands for a place that hasn't been entered.
int32_t PlaceOf(const GroupData& data, int64_t player) {
    const auto found = std::ranges::find(data.Members, player, &GroupMemberInfo::Id);
    return found == data.Members.end() ? 0 : static_cast<int32_t>(found - data.Members.begin()) + 1;
}

// --- rewards

// The group in which a reward was earned. The player may have moved to another group since.
const RacingTrophyGroupsDefine& GroupOf(const GroupReward& reward) {
    // Adds back the 1 that RankOf subtracted from the type. A rank without a row in the table
    // falls back to the group for 0 trophies.
    const GroupRank& rank = reward.GroupRank.OrEmpty();
    const auto group = Tables().GetRacingTrophyGroups1(config::GroupType{static_cast<int32_t>(rank.Type) + 1},
                                                       config::GroupClass{static_cast<int32_t>(rank.Class)});
    return group ? *group : GroupOf(0);
}

// A reward with anything left to claim must outlive its round, so Update asks this before it
// starts an empty one.
bool IsPending(const GroupReward& reward) {
    return (reward.StageRewardRank != 0 && !reward.StageRewardState) ||
           std::ranges::any_of(reward.DailyRewardData, [](const auto& day) { return !day.second.RewardState; });
}

// Marks each open day as claimed while adding up its coins, so a second call returns 0. The caller
// has to pay out the sum. The list is optional: EnterRewards passes null because it sends only the
// total.
int32_t ClaimCoins(GroupCompetition& race, std::vector<CompetitionDailyReward>* claimed) {
    int32_t coins = 0;
    for (auto& [time, day] : race.Reward.Make().DailyRewardData) {
        if (day.RewardState) continue;
        day.RewardState = true;
        const int32_t num = config::RaceRewards::Coins(GroupOf(*race.Reward), day.RewardRank);
        if (claimed) claimed->push_back({.Timestamp = time, .Rank = day.RewardRank, .CoinNum = num});
        coins += num;
    }
    return coins;
}

// Trophies stop at 0: a change of -50 on 20 trophies leaves 0.
void AddTrophies(GroupCompetition& race, int32_t change) {
    race.Trophy = std::max(0, race.Trophy + change);
    race.HistoryTopTrophy = std::max(race.HistoryTopTrophy, race.Trophy);
}

// The state is a reference into the account, so answers change the stored race through it even
// where their Race is const. The round is a copy.
struct Race {
    GroupCompetition& state;
    const RacingTrophyGroupsDefine& group;
    Round round;
};

// Enters the coins and the place that a round has brought so far. Unclaimed coins of an earlier round are sent by mail.
void EnterRewards(Account& account, GroupCompetition& race, const RacingTrophyGroupsDefine& group, const Round& round) {
    GroupReward& reward = race.Reward.Make();
    const int64_t now = Clock::Seconds();
    // The coins must be claimed before the record is replaced, since its list of days is lost with
    // it.
    if (reward.Round != round.number) {
        if (const int32_t coins = ClaimCoins(race, nullptr); coins > 0)
            SendMail(account, config::MailType::TowerClimbingQuest, {Of(Token::CompeteCoin, coins)});
        reward = {.Round = round.number, .GroupRank = RankOf(group)};
    }
    const auto placeAt = [&](int64_t time) {
        return PlaceOf(MembersAt(race.GroupId, group, round, time), account.PlayerId);
    };
    // An evening counts if it has passed, came after the player's latest posted score and isn't
    // entered yet. UpdateGroupScore runs Update before it moves the timestamp, so evenings before
    // a better score are already entered with the old one. A place that was entered is never
    // computed again.
    for (const int64_t evening : round.evenings)
        if (evening <= now && evening > account.Get<GroupMemberInfo>().Timestamp &&
            !reward.DailyRewardData.Contains(evening))
            reward.DailyRewardData[evening] = {.RewardTimestamp = evening, .RewardRank = placeAt(evening)};
    // The place is fixed by the first update after the settlement. Later calls find it set and
    // leave it.
    if (now >= round.settle && reward.StageRewardRank == 0) reward.StageRewardRank = placeAt(round.settle);
}

// Updates a player's race to the current time: daily coins, the end of a round, the start of the next one.
Race Update(Account& account) {
    GroupCompetition& race = account.Change<GroupCompetition>();
    const RacingTrophyGroupsDefine& group = GroupOf(race.Trophy);
    const Round round = CurrentRound(group);
    if (race.Round != round.number) {
        if (race.TopScore > 0) { // the player has been offline since that round
            // The time of the last posted score lies within that round, so RoundAt finds its dates
            // again; the race itself stores only the number.
            const Round last = RoundAt(group, account.Get<GroupMemberInfo>().Timestamp);
            EnterRewards(account, race, group, last);
            // Keeps the final ranking for ReqGroupData. This and EnterRewards need the old group
            // ID and top score, so both must run before the reset below.
            account.Change<GroupData>() = MembersAt(race.GroupId, group, last, last.settle);
        }
        race.Round = round.number;
        race.GroupId = GroupId(group, round.number);
        race.TopScore = 0;
        race.UseModelRecord.clear();
    }
    // Only players with a score in the current round get coins and a place. After the reset above
    // this is skipped until a new score is posted.
    if (race.TopScore > 0) EnterRewards(account, race, group, round);
    GroupReward& reward = race.Reward.Make();
    // A pending reward of an earlier round stays claimable here. It is replaced once everything is
    // claimed, or by EnterRewards when the player has a score in the new round.
    if (!IsPending(reward) && reward.Round != round.number)
        reward = {.Round = round.number, .GroupRank = RankOf(group)};
    if (!reward.GroupRank) reward.GroupRank = RankOf(group);
    race.EndTimestamp = round.end;
    for (const config::LevelDefine& level : Tables().Level)
        if (level.PlayMode == config::PlayMode::Trophy) race.LevelId = level.ID;
    return {race, group, round};
}

// A client that still shows an earlier round or another group gets a code that tells which of the
// two is out of date.
Code CheckRound(const Race& race, int32_t round, int32_t group) {
    if (round != race.state.Round) return Code::RoundNotMatch;
    return group == race.state.GroupId ? Code::Success : Code::GroupNotMatch;
}

} // namespace

void NoteRace(Account& account) {
    // Stored under its own name, apart from the unnamed record of the same type that holds the
    // last posted score. The round comes from the group for 0 trophies, so it fits the player's
    // own only if the groups number their rounds alike.
    account.Change<UpdateGroupScoreC2S>(LastRun).Round = CurrentRound(GroupOf(0)).number;
}

void CountMode(Account& account, int32_t level, int32_t mode) {
    // Update comes first because it clears the counts when a new round has begun; otherwise this
    // run would be counted in the old one.
    GroupCompetition& race = Update(account).state;
    if (level == race.LevelId) race.UseModelRecord[mode]++;
}

COMMAND(race, "PLAYER SCORE [TROPHIES]   posts a score in the player's group, as a run does, and sets the trophies") {
    Account& account = PlayerIn(arguments);
    const auto score = static_cast<int32_t>(arguments.Number());
    // Set before Update, which chooses the group by the trophies.
    if (!arguments.IsEmpty()) account.Change<GroupCompetition>().Trophy = static_cast<int32_t>(arguments.Number());
    GroupCompetition& race = Update(account).state;
    // Written directly, without the checks of UpdateGroupScore, so the command can also lower a
    // score.
    race.TopScore = score;
    race.HistoryTopScore = std::max(race.HistoryTopScore, score);
    account.Change<GroupMemberInfo>().Timestamp = Clock::Seconds();
    // Fills in the team that GetRaceDeployInfo shows for this player, as there was no real run to
    // supply one.
    account.Change<UpdateGroupScoreC2S>() = {.Score = score,
                                             .ChallengeLevel = {{11, 1}, {13, 1}},
                                             .MaxDeployPoint = 4,
                                             .DefaultHeroId = account.Get<StuffCollection>().Hero.OrEmpty().Current,
                                             .BossHeroId = 2};
    return "";
}

ANSWER(InitGameCompetitionData) {
    reply.GroupCompetition = Update(account).state;
    return Code::Success;
}

ANSWER(ReqGroupCompetitionInfo) {
    const Race race = Update(account);
    reply.Round = race.state.Round;
    reply.EndTimestamp = race.round.end;
    reply.GroupId = race.state.GroupId;
    reply.TopScore = race.state.TopScore;
    reply.Reward = race.state.Reward;
    return Code::Success;
}

ANSWER(ReqCompetitionActivityInfo) {
    const Race race = Update(account);
    reply.GroupRank = RankOf(race.group);
    reply.Round = race.round.number;
    reply.StageTime = {race.round.begin, race.round.settle, race.round.end};
    const int64_t now = Clock::Seconds();
    // The moment of settlement already belongs to the next stage: with settle at 1000 and end at
    // 1600, time 1000 is SettlementStage and time 1600 is EndStage.
    reply.CurStage = static_cast<int32_t>(now < race.round.settle ? GroupRacingStage::BeginStage
                                          : now < race.round.end  ? GroupRacingStage::SettlementStage
                                                                  : GroupRacingStage::EndStage);
    reply.DailyRewardTime = race.round.evenings;
    return Code::Success;
}

ANSWER(ReqGroupData) {
    const Race race = Update(account);
    if (const Code code = CheckRound(race, request.Round, request.GroupId); code != Code::Success) return code;
    reply.Data = MembersAt(race.state.GroupId, race.group, race.round, Clock::Seconds());
    // Until the trophies of an earlier round are claimed, the client shows its ranking.
    const GroupReward& reward = *race.state.Reward;
    const GroupData& last = account.Get<GroupData>(); // empty if the round ended before rankings were kept
    // Only the members are exchanged; the round and group ID in the reply remain the current ones.
    if (reward.Round != race.round.number && reward.StageRewardRank != 0 && !reward.StageRewardState &&
        !last.Members.empty())
        reply.Data->Members = last.Members;
    return Code::Success;
}

// Only valid after a run. The final score may be slightly higher than the one reported during the run.
ANSWER(UpdateGroupScore) {
    const Race race = Update(account);
    if (const Code code = CheckRound(race, request.Round, request.GroupId); code != Code::Success) return code;
    // The round keeps its number until the next one begins, so CheckRound alone would still accept
    // scores after the settlement.
    if (Clock::Seconds() >= race.round.settle) return Code::NotInFightDuration;
    if (request.Score <= race.state.TopScore) return Code::ScoreNotGreaterThan;
    // The run must have been noted by NoteRace in the same round.
    if (account.Get<UpdateGroupScoreC2S>(LastRun).Round != request.Round || request.Score > MostScore)
        return Code::UpdateScoreFail;
    // Uses up the noted run, so each run can post one score. The rejections above leave the note
    // in place.
    account.Change<UpdateGroupScoreC2S>(LastRun) = {};
    account.Change<UpdateGroupScoreC2S>() = request;
    // Decides ties in MembersAt and tells EnterRewards from which evening on this score earns
    // coins.
    account.Change<GroupMemberInfo>().Timestamp = Clock::Seconds();
    race.state.TopScore = request.Score;
    race.state.HistoryTopScore = std::max(race.state.HistoryTopScore, request.Score);
    // Must follow the new top score, or the ranking in the reply would still show the old one.
    reply.Data = MembersAt(race.state.GroupId, race.group, race.round, Clock::Seconds());
    return Code::Success;
}

ANSWER(ReqPlayerRewardRecord) {
    reply.Reward = Update(account).state.Reward;
    return Code::Success;
}

ANSWER(ReqGetCompetitionReward) {
    const Race race = Update(account);
    GroupReward& reward = *race.state.Reward;
    if (reward.Round != request.Round || reward.StageRewardRank == 0) return Code::NotFoundStageReward;
    if (reward.StageRewardState) return Code::AlreadyGetStageReward;
    reward.StageRewardState = true;
    // The simulated players plus this one, or more if real players pushed the place beyond that:
    // with 9 robots, place 4 gives 10 members and place 12 gives 12.
    const int32_t members = std::max(reward.StageRewardRank, race.group.DummyNum + 1);
    // A loss is limited to the trophies the player has, so the reply shows the real change: with
    // 20 trophies, a loss of 50 is reported as -20.
    reply.StageReward = CompetitionStageReward{
        .GroupRank = reward.GroupRank,
        .Rank = reward.StageRewardRank,
        .TrophyChange = std::max(-race.state.Trophy,
                                 config::RaceRewards::Trophies(GroupOf(reward), reward.StageRewardRank, members))};
    AddTrophies(race.state, reply.StageReward->TrophyChange);
    // Comes after AddTrophies, because the quest condition gets the new total.
    Happened(account, config::QuestOccasion::TrophyNumChange,
             {{config::QuestConditionType::TrophyNumAfter, race.state.Trophy}});
    return Code::Success;
}

ANSWER(ReqGetCompetitionDailyReward) {
    const Race race = Update(account);
    const int32_t coins = ClaimCoins(race.state, &reply.DailyReward);
    // Also the answer to a repeated request, since ClaimCoins skips days that were claimed before.
    if (coins == 0) return Code::ReqGroupRewardRecordFail;
    Give(account, {Of(Token::CompeteCoin, coins)});
    return Code::Success;
}

ANSWER(UpdateGroupHeroTeam) {
    std::vector<int32_t> heroes;
    for (const auto& [slot, hero] : request.HeroTeam) {
        if (slot < 0 || slot > 2) return Code::ParamError;
        // 0 leaves the slot empty, and several slots may be empty. Any other hero must be owned
        // and can appear only once.
        if (hero == 0) continue;
        if (!FindHero(account, hero) || Contains(heroes, hero)) return Code::ParamError;
        heroes.push_back(hero);
    }
    // Reached only when every slot is valid, so a rejected request leaves the old team unchanged.
    account.Change<GroupCompetition>().HeroTeam = request.HeroTeam;
    return Code::Success;
}

// --- rewards for many draws in the race's shop

ANSWER(ReqGetDrawJackpotReward) {
    const Race race = Update(account);
    const auto& steps = race.group.DrawTimes;
    if (request.Idx < 0 || request.Idx >= steps.Count()) return Code::DrawRewardIndexErr;
    if (race.state.DrawTimes < steps[request.Idx]) return Code::DrawRewardTimesNotEnough;
    if (race.state.DrawRewardState.GetOr(request.Idx)) return Code::DrawRewardAlreadyGot;
    race.state.DrawRewardState[request.Idx] = true;
    reply.Rewards = Give(account, Draw(account, race.group.DrawTimesJackpotID.Get(request.Idx)));
    // Entries are added only by claiming, so as many entries as steps means that all are claimed
    // and a new cycle begins.
    if (static_cast<int32_t>(race.state.DrawRewardState.size()) == steps.Count()) {
        reply.IsReset = true;
        race.state.DrawRewardState.clear();
        // Draws beyond the last step count for the next cycle: with a last step of 50, 57 draws
        // leave 7.
        race.state.DrawTimes = std::max(0, race.state.DrawTimes - steps[steps.Count() - 1]);
    }
    return Code::Success;
}

// --- other players' teams

namespace {

// Returns nothing for an empty slot.
Optional<DeployHeroData> Deployed(Account& account, int32_t id) {
    const Hero* hero = FindHero(account, id);
    if (!hero) return {};
    DeployHeroData deployed;
    const StuffCollection& own = account.Get<StuffCollection>();
    deployed.Hero = *hero;
    deployed.Weapon = WeaponOf(account, *hero);
    // Slots whose piece isn't found among the owned ones are left out, here and for the equipment
    // below.
    for (const auto& [slot, uid] : hero->Stone)
        if (const SkillStone* stone = own.SkillStone.OrEmpty().Own.Find(uid)) deployed.SkillStones.push_back(*stone);
    for (const auto& [part, uid] : hero->AttachedEquips)
        if (const Equip* equip = own.Equip.OrEmpty().Own.Find(uid)) deployed.Equipment.push_back(*equip);
    return deployed;
}

} // namespace

ANSWER(GetRaceDeployInfo) {
    Account* asked = Players::Instance().Find(request.PlayerUid);
    if (!asked) return Code::NotFound;
    // The heroes are those of the last posted score, but Deployed reads their gear as it is now,
    // not as it was during the run.
    const UpdateGroupScoreC2S& last = asked->Get<UpdateGroupScoreC2S>();
    RaceDeployInfo& info = reply.Info.Make();
    info.ChallengeLevel = last.ChallengeLevel;
    info.MaxDeployPoint = last.MaxDeployPoint;
    info.DefaultHero = Deployed(*asked, last.DefaultHeroId);
    info.BackupHero = Deployed(*asked, last.BackupHeroId);
    info.BossHero = Deployed(*asked, last.BossHeroId);
    info.PublicTalentNodeId = TalentEffectsOf(asked->Get<GetPublicTalentS2C>().NodeId);
    return Code::Success;
}

} // namespace sandbox
