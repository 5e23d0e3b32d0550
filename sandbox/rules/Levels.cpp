// Level unlocks, difficulty settings, and the endless mode of regions.
#include "sandbox/rules/Levels.h"

#include "sandbox/Answers.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Unlocks.h"

#include "config/Global.h"
#include "config/records/ChapterDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "config/records/TrophyScoreChallengeDefine.h"

#include <algorithm>

namespace sandbox {

// An entry in Levels is what marks a level as unlocked. Levels that have one are skipped, so a
// repeated call returns only newly opened ids and doesn't give the same cards again.
std::vector<int32_t> UnlockLevels(Account& account, std::vector<Stuff>& granted) {
    std::vector<int32_t> unlocked;
    for (const config::LevelDefine& level : Tables().Level) {
        if (account.Get<LevelData>().Levels.Contains(level.ID) ||
            !IsUnlocked(account, level.UnlockCondition, level.UnlockConditionOperation))
            continue;
        // Indexing creates the entry, and the new level starts in the first of its modes.
        account.Change<LevelData>().Levels[level.ID].CurrentModeId = level.Modes.Get(0);
        unlocked.push_back(level.ID);
        // Only the relic cards in the level's goods are handed out here; goods of other types are
        // passed over.
        for (const Goods& one : GoodsOf(level.GetGoodsType, level.GetGoodsID, level.GetGoodsNum))
            if (one.Type == GoodsType::CardRelic) Give(account, {one}, granted);
    }
    return unlocked;
}

// A recorded level stays open whatever its conditions say now, and one whose conditions hold is
// open even before UnlockLevels has recorded it. An unknown id is never open.
bool IsLevelOpen(Account& account, int32_t id) {
    const auto level = Tables().GetLevelByID(id);
    return level && (account.Get<LevelData>().Levels.Contains(id) ||
                     IsUnlocked(account, level->UnlockCondition, level->UnlockConditionOperation));
}

int32_t EnergyCost(Account& account, const config::LevelDefine& level) {
    return account.Get<LevelData>().Levels.GetOr(level.ID).AlreadyEnter ? level.EnergyCostRepeat : level.EnergyCost;
}

// Each step falls back to an empty value, so a level without an entry or without saved settings
// gives an empty list.
Challenges ChallengesOf(Account& account, int32_t level) {
    return account.Get<LevelData>().Levels.GetOr(level).CustomChallenge.OrEmpty().Settings.OrEmpty().List;
}

// Adds up the PP of the table row for each pair of challenge and level. A pair without a row adds
// nothing, so rows worth 2 and 3 plus an unknown pair make 5.
int32_t Pressure(const Challenges& challenges) {
    int32_t points = 0;
    for (const CustomChallengeItem& item : challenges)
        if (const auto challenge = Tables().GetLevelChallenge1(item.ChallengeId, item.Level)) points += challenge->PP;
    return points;
}

// The level's own jackpots are always included. With a PassedMaxPp of 10, challenges worth 10
// points add theirs, but those worth 12 do so only when `isPassing` is set, because the record
// doesn't cover that run yet.
std::vector<int32_t> JackpotsOf(Account& account, const config::LevelDefine& level, const Challenges& challenges,
                                bool isPassing) {
    std::vector<int32_t> jackpots(level.JackpotID.begin(), level.JackpotID.end());
    if (!isPassing && Pressure(challenges) > account.Get<LevelData>().Levels.GetOr(level.ID).PassedMaxPp)
        return jackpots;
    // Each challenge adds at most one jackpot, picked from its list by the account's world level.
    for (const CustomChallengeItem& item : challenges)
        if (const auto challenge = Tables().GetLevelChallenge1(item.ChallengeId, item.Level);
            challenge && !challenge->JackpotID.empty())
            jackpots.push_back(challenge->JackpotID.ForStep(account.Get<GlobalData>().WorldLv));
    return jackpots;
}

// Walks chapters, regions and levels in table order and overwrites the result at each entered
// level, so the last one in that order wins, not the most recently played. If level 3 of the first
// region and level 1 of the second have been entered, the result is region 2, number 1.
Furthest FurthestOf(Account& account) {
    Furthest furthest;
    const auto& levels = account.Get<LevelData>().Levels;
    int32_t number = 0;
    for (const config::ChapterDefine& chapter : Tables().Chapter)
        for (const int32_t id : chapter.RegionID) {
            const auto region = Tables().GetRegionByID(id);
            if (!region) continue;
            // Counted before looking at the levels, so a region that the player hasn't entered
            // still takes a number. An id without a region row doesn't.
            number++;
            for (int32_t i = 0; i < region->LevelID.Count(); i++) {
                const LevelData_Level* level = levels.Find(region->LevelID[i]);
                if (!level || !level->AlreadyEnter) continue;
                // This also resets the floor to 0, so that the maximum below covers the modes of
                // this level only and nothing carries over from an earlier one.
                furthest = {number, i + 1, region->LevelID[i], 0};
                for (const auto& [mode, floors] : level->ModeProgress)
                    furthest.floor = std::max(furthest.floor, floors);
            }
        }
    return furthest;
}

// InfiniteLevelNumber counts from 1, so 3 means LevelID[2]; 0 or less means that the region has no
// endless mode. The result points into the tables.
base::Maybe<const config::RegionDefine> EndlessRegion(int32_t level) {
    for (const config::RegionDefine& region : Tables().Region)
        if (region.InfiniteLevelNumber > 0 && region.LevelID.Get(region.InfiniteLevelNumber - 1) == level)
            return &region;
    return nullptr;
}

// Finds the level's endless record or appends a new one, so there is one per level. Finish with
// the reference before calling this for another level, since appending may move the records.
PlayData_Infinite& ChangeEndless(Account& account, int32_t level) {
    auto& nights = account.Change<PlayData>().Infinities;
    const auto found = std::ranges::find(nights, level, &PlayData_Infinite::LevelId);
    if (found != nights.end()) return *found;
    nights.push_back({.LevelId = level});
    return nights.back();
}

// Opens the levels whose conditions already hold for a new account. There is no reply to list the
// cards in, so `none` is dropped, but the account still receives them.
NEW_PLAYER(Levels) {
    const int32_t first = std::max(1, config::Global::Define()->FirstChallengeLevelID);
    std::vector<Stuff> none;
    UnlockLevels(account, none);
    account.Change<PlayData>().Adventure.Make().ChallengeLevelId = first;
}

ANSWER(InitGamePlayData) {
    reply.Level = account.Get<LevelData>();
    reply.Play = account.Get<PlayData>();
    reply.Play->Adventure.Make();
    reply.Wish = account.Get<WishData>();
    return Code::Success;
}

ANSWER(TryUnlockLevel) {
    reply.UnlockedLevels = UnlockLevels(account, reply.UnlockedStuffList);
    return Code::Success;
}

// --- difficulty

namespace {

// Works for any row with the parallel lists LevelChallengeID and LevelChallengeIDMaxLv. With ids
// {7, 9} and maximums {5}, challenge 7 accepts levels 0 to 5, while 9 has no maximum of its own
// and accepts any level from 0.
template <class Rule>
Code CheckChallenge(const Rule& rule, int32_t challenge, int32_t level) {
    const int32_t place = rule.LevelChallengeID.IndexOf(challenge);
    if (place < 0) return Code::CompetitionChallengeIDNotFound;
    return level < 0 || level > rule.LevelChallengeIDMaxLv.Get(place, INT32_MAX) ? Code::CompetitionChallengeLvOutRange
                                                                                 : Code::Success;
}

CustomChallengeItem Item(int32_t challenge, int32_t level) {
    return {.ChallengeId = challenge, .Level = level};
}

} // namespace

// The whole list is checked before anything is saved, so a refused request leaves the earlier
// settings as they were. An accepted list replaces them completely.
ANSWER(SetAdventureChallenge) {
    const auto level = Tables().GetLevelByID(request.LevelId);
    if (!level) return Code::NotFound;
    for (const CustomChallengeItem& item : request.List)
        if (const Code code = CheckChallenge(*level, item.ChallengeId, item.Level); code != Code::Success) return code;
    if (!IsLevelOpen(account, request.LevelId)) return Code::ParamError;
    account.Change<LevelData>().Levels[request.LevelId].CustomChallenge.Make().Settings.Make().List = request.List;
    return Code::Success;
}

// Sets just the level's first challenge; the check for an empty list makes index 0 valid. The
// result is stored where SetAdventureChallenge keeps its list, so each of the two replaces what
// the other saved.
ANSWER(SetBossChallengeLevel) {
    const auto level = Tables().GetLevelByID(request.LevelId);
    if (!level || level->LevelChallengeID.empty()) return Code::NotFound;
    const Code code = CheckChallenge(*level, level->LevelChallengeID[0], request.ChallengeLevel);
    if (code != Code::Success) return code;
    if (!IsLevelOpen(account, request.LevelId)) return Code::ParamError;
    account.Change<LevelData>().Levels[request.LevelId].CustomChallenge.Make().Settings.Make().List = {
        Item(level->LevelChallengeID[0], request.ChallengeLevel)};
    return Code::Success;
}

ANSWER(SetCompetitionChallengeLevel) {
    base::Maybe<const config::TrophyScoreChallengeDefine> rule;
    // Chooses the unlocked row with the highest PPmax. Because of >=, the later row wins a tie.
    for (const config::TrophyScoreChallengeDefine& row : Tables().TrophyScoreChallenge)
        if (IsUnlocked(account, row.UnlockCondition, row.UnlockConditionOperation) &&
            (!rule || row.PPmax >= rule->PPmax))
            rule = &row;
    if (!rule) return Code::ChallengeCfgNotFound;
    for (const auto& [challenge, level] : request.ChallengeInfo)
        if (const Code code = CheckChallenge(*rule, challenge, level); code != Code::Success) return code;
    // The request itself is the saved record, and it replaces the previous one as a whole.
    account.Change<SetCompetitionChallengeLevelC2S>() = request;
    return Code::Success;
}

// Region and level are saved together, and only if the level belongs to the region and is open, so
// the stored pair always matches.
ANSWER(SetChallengeRegionLevel) {
    const auto region = Tables().GetRegionByID(request.RegionId);
    if (!region || !region->LevelID.Contains(request.LevelId) || !IsLevelOpen(account, request.LevelId))
        return Code::ParamError;
    PlayData_Adventure& adventure = account.Change<PlayData>().Adventure.Make();
    adventure.ChallengeRegionId = request.RegionId;
    adventure.ChallengeLevelId = request.LevelId;
    return Code::Success;
}

// --- endless mode

ANSWER(InheritRelic) {
    const auto region = EndlessRegion(request.LevelId);
    if (!region) return Code::NotFound;
    PlayData_Infinite& night = ChangeEndless(account, request.LevelId);
    // The number of floor thresholds reached, minus 1, is the index of the allowance. With
    // thresholds {5, 10, 20} and a MaxFloor of 12, two are reached, so step is 1 and the second
    // entry of InfRelicNum applies.
    const int32_t step = static_cast<int32_t>(std::ranges::count_if(
                             region->InfRelicProgress, [&](int32_t floor) { return floor <= night.MaxFloor; })) -
                         1;
    if (static_cast<int64_t>(request.Relics.size()) > region->InfRelicNum.Get(step)) return Code::ParamError;
    // Chosen relics are crossed off a copy, so choosing the same relic twice needs two equal ones
    // on offer, and a refused request leaves WaitRelics untouched.
    std::vector<RelicData> offered = night.WaitRelics;
    for (const RelicData& relic : request.Relics) {
        const auto found = std::ranges::find(offered, relic);
        if (found == offered.end()) return Code::ParamError;
        offered.erase(found);
    }
    night.InheritedRelics = request.Relics;
    // The offer is used up by one choice, including the relics that weren't taken.
    night.WaitRelics.clear();
    return Code::Success;
}

// TaskIndex counts from 0 and selects a floor threshold and the reward at the same place in the
// three goods lists. With thresholds {10, 20} and a MaxFloor of 15, index 0 can be claimed and
// index 1 can't. Claimed indexes are recorded, so each pays out once.
ANSWER(GetPlayAward) {
    const auto region = EndlessRegion(request.LevelId);
    if (!region || request.TaskIndex < 0 || request.TaskIndex >= region->InfRewardProgress.Count())
        return Code::ParamError;
    PlayData_Infinite& night = ChangeEndless(account, request.LevelId);
    if (night.MaxFloor < region->InfRewardProgress[request.TaskIndex] ||
        Contains(night.ReceivedRewardIndexes, request.TaskIndex))
        return Code::ParamError;
    night.ReceivedRewardIndexes.push_back(request.TaskIndex);
    reply.Awards =
        Give(account, region->InfRewardGoodsType.Get(request.TaskIndex),
             region->InfRewardGoodsID.Get(request.TaskIndex), region->InfRewardGoodsNum.Get(request.TaskIndex));
    return Code::Success;
}

} // namespace sandbox
