// Boards of face-down cards, lotteries and turntables.
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Draws.h"

#include "base/Text.h"
#include "config/enums/ActivityModule.h"
#include "config/enums/ActivityType.h"
#include "config/enums/RewardDrawType.h"
#include "config/records/ActivityCollectionDefine.h"
#include "config/records/PersonalActivitiesDrawDefine.h"
#include "config/records/RewardDrawDefine.h"

#include <algorithm>
#include <cmath>

namespace sandbox {

using config::ActivityModule;
using config::RewardDrawType;

namespace {

// DrawsOf and the festival requests below find their progress under this name. The collector for
// an ended festival is handed its name as `progress` instead, so the two must not be swapped.
std::string NameOf(int32_t draw) {
    return ProgressName(ActivityModule::RewardDraw, draw);
}

// The lines of an n by n board: rows, one diagonal, columns.
int32_t SideOf(const config::RewardDrawDefine& board) {
    // The root is cut to a whole number: 9 cards give a side of 3, and so would 10, whose last
    // card could never be turned. An empty list gives 0, which ReqDrawBingoCard refuses.
    return static_cast<int32_t>(std::sqrt(static_cast<double>(board.CardRewardGoodsID.Count())));
}
// A card missing from `Cards` counts as face down. With a side of 0 the loop doesn't run and the
// line counts as complete, so callers need a board that has cards.
bool IsComplete(const DrawData& draw, int32_t side, int32_t line) {
    for (int32_t i = 0; i < side; i++) {
        const int32_t card = line < side ? line * side + i : line == side ? i * side + i : i * side + line - side - 1;
        if (!draw.Cards.GetOr(card)) return false;
    }
    return true;
}
// Counts claimed and unclaimed lines alike, out of 2 * side + 1: `side` rows, `side` columns and
// the one diagonal.
int32_t CompleteLines(const DrawData& draw, int32_t side) {
    int32_t lines = 0;
    for (int32_t line = 0; line <= 2 * side; line++) lines += IsComplete(draw, side, line);
    return lines;
}

// The three reward columns run in parallel and are indexed by the line number, so the
// configuration needs an entry in each for every line of the board.
Goods LineReward(const config::RewardDrawDefine& board, int32_t line) {
    return {board.RewardGoodsType.Get(line), board.RewardGoodsID.Get(line), board.RewardGoodsNum.Get(line)};
}

void PayCompleteLines(Account& account, DrawData& draw, const config::RewardDrawDefine& board, int32_t side,
                      std::vector<Stuff>& rewards) {
    for (int32_t line = 0; line <= 2 * side; line++)
        if (!draw.Bingo.GetOr(line) && IsComplete(draw, side, line)) {
            // Marking the line is what keeps a later call from paying it again. The test above
            // uses GetOr, so lines that aren't paid leave no entry in `Bingo`, whose size
            // ReqDrawBingoReward takes as the number of claimed lines.
            draw.Bingo[line] = true;
            Give(account, {LineReward(board, line)}, rewards);
        }
}

// Pays the lines that weren't claimed, and turns all cards over again.
void Restart(Account& account, DrawData& draw, const config::RewardDrawDefine& board, int32_t side,
             std::vector<Stuff>& rewards) {
    // Must come before the clearing, because it reads both maps to find what is still owed.
    // `Count` and `CumulativeRewards` are left alone, so progress towards the tiers carries on
    // across boards.
    PayCompleteLines(account, draw, board, side, rewards);
    draw.Cards.clear();
    draw.Bingo.clear();
}

// Once enough lines are complete or all cards are turned.
bool IsFull(const DrawData& draw, const config::RewardDrawDefine& board, int32_t side) {
    // Entries are only ever added to `Cards` as true, so its size is the number of turned cards. A
    // ResetNeedTimes of 0 leaves a full board as the only condition.
    return static_cast<int32_t>(draw.Cards.size()) >= side * side ||
           (board.ResetNeedTimes > 0 && CompleteLines(draw, side) >= board.ResetNeedTimes);
}

// `collection` keys the saved progress, while `config` holds costs and jackpot. Callers test
// `config`, which is null when the player doesn't have the activity.
struct Turntable {
    int32_t collection = 0;
    base::Maybe<const config::PersonalActivitiesDrawDefine> config;
};
Turntable FindTurntable(Account& account, int32_t id) {
    const int32_t collection = FindActivity(account, config::ActivityType::TurntableLottery, id);
    return {collection, collection == 0 ? nullptr : Tables().GetPersonalActivitiesDrawByID(id)};
}

} // namespace

ActivityDraw DrawsOf(Account& account) {
    ActivityDraw draws;
    for (const OpenModule& open : LeadingModules(ActivityModule::RewardDraw)) {
        const auto config = Tables().GetRewardDrawByID(open.module);
        if (!config) continue;
        // A copy, so the luck points and card rewards filled in below go to the client without
        // being saved.
        DrawData draw = account.Get<DrawData>(NameOf(open.module));
        draw.ActivityId = open.schedule;
        draw.LuckPoint = LuckOf(account, config->LuckPointJackPotID);
        draw.LuckPoint2 = LuckOf(account, config->LuckPointJackPotID_2);
        for (const Goods& card :
             GoodsOf(config->CardRewardGoodsType, config->CardRewardGoodsID, config->CardRewardGoodsNum))
            draw.CardRewards.push_back({.Type = static_cast<int32_t>(card.Type), .Id = card.ID, .Num = card.Num});
        draws.Data.push_back(draw);
    }
    return draws;
}

// Turns one card. A full board isn't reset by the draw that fills it but by the next one, so the
// player still sees it and can claim lines in between.
ANSWER(ReqDrawBingoCard) {
    const auto board = Tables().GetRewardDrawByID(request.DrawId);
    if (!board || board->Type == RewardDrawType::Jackpot || SideOf(*board) == 0) return Code::DrawCfgNotFound;
    if (!IsRunning(ActivityModule::RewardDraw, request.DrawId)) return Code::DrawNotOpen;
    const int32_t side = SideOf(*board);
    auto& draw = account.Change<DrawData>(NameOf(request.DrawId));
    std::vector<Stuff> unclaimed;
    // Has to be settled before a card is chosen: on a full board `left` could be empty, and after
    // the reset every card can be picked again.
    reply.IsReset = IsFull(draw, *board, side);
    if (reply.IsReset) Restart(account, draw, *board, side, unclaimed);

    int32_t card = request.CardIndex;
    // A RandomBingo board ignores the requested card; on other boards -1 asks for a random one.
    // Only face-down cards are collected, so the pick can't hit one that is already turned.
    if (board->Type == RewardDrawType::RandomBingo || card == -1) {
        std::vector<int32_t> left;
        for (int32_t i = 0; i < side * side; i++)
            if (!draw.Cards.GetOr(i)) left.push_back(i);
        card = left[static_cast<size_t>(DrawBetween(0, static_cast<int32_t>(left.size()) - 1))];
    }
    if (card < 0 || card >= side * side) return Code::ParamError;
    if (draw.Cards.GetOr(card)) return Code::DrawCardIsOpened;
    // Comes after the checks of the card, so a wrong index or a card that is already turned costs
    // nothing.
    if (!Pay(account, GoodsOf(board->CostGoodsType, board->CostGoodsID, board->CostGoodsNum)))
        return Code::DrawCostNotEnough;
    draw.Cards[card] = true;
    draw.Count++;
    Give(account, board->CardRewardGoodsType[card], board->CardRewardGoodsID[card], board->CardRewardGoodsNum[card],
         reply.Reward);
    // Needs the new card in `Cards` already, since that card may be the one that completes a row,
    // a column or the diagonal, or several at once.
    if (board->Type == RewardDrawType::RandomBingo) // completed lines are paid out automatically
        PayCompleteLines(account, draw, *board, side, reply.Reward);
    std::ranges::move(unclaimed, std::back_inserter(reply.Reward)); // the card's own reward comes first
    reply.DrawId = request.DrawId;
    reply.RewardIndex = card;
    return Code::Success;
}

// Claims one line of a ChooseBingo board, where completed lines wait for the player to ask for
// them.
ANSWER(ReqDrawBingoReward) {
    const auto board = Tables().GetRewardDrawByID(request.DrawId);
    if (!board || board->Type != RewardDrawType::ChooseBingo) return Code::DrawCfgNotFound;
    if (!IsRunning(ActivityModule::RewardDraw, request.DrawId)) return Code::DrawNotOpen;
    const int32_t side = SideOf(*board);
    auto& draw = account.Change<DrawData>(NameOf(request.DrawId));
    if (request.RewardIndex < 0 || request.RewardIndex > 2 * side || !IsComplete(draw, side, request.RewardIndex))
        return Code::DrawBingoConditionNotMatch;
    if (draw.Bingo.GetOr(request.RewardIndex)) return Code::DrawBingoAlreadyGot;
    // Set before the possible Restart below, which would otherwise find this line unclaimed and
    // pay it a second time.
    draw.Bingo[request.RewardIndex] = true;
    reply.DrawId = request.DrawId;
    reply.RewardIndex = request.RewardIndex;
    Give(account, {LineReward(*board, request.RewardIndex)}, reply.Reward);
    // The board is reset after the last line that counts.
    const int32_t lines = board->ResetNeedTimes > 0 ? std::min(board->ResetNeedTimes, 2 * side + 1) : 2 * side + 1;
    // Claimed lines count here, whereas IsFull counts completed ones. A side of 3 has 7 lines: a
    // ResetNeedTimes of 3 resets the board at the third claim, and one of 10 is capped to 7, as it
    // could never be reached.
    reply.IsReset = static_cast<int32_t>(draw.Bingo.size()) >= lines;
    // Other lines that are complete but unclaimed at this moment are paid into the same reply.
    if (reply.IsReset) Restart(account, draw, *board, side, reply.Reward);
    return Code::Success;
}

ANSWER(ReqDrawJackpot) {
    const auto config = Tables().GetRewardDrawByID(request.DrawId);
    if (!config || config->Type != RewardDrawType::Jackpot) return Code::DrawCfgNotFound;
    if (!IsRunning(ActivityModule::RewardDraw, request.DrawId)) return Code::DrawNotOpen;
    if (!Pay(account, GoodsOf(config->CostGoodsType, config->CostGoodsID, config->CostGoodsNum)))
        return Code::DrawCostNotEnough;
    // Counted only once the payment went through; ReqDrawCumulativeReward measures its tiers
    // against this number.
    account.Change<DrawData>(NameOf(request.DrawId)).Count++;
    reply.Reward = Give(account, Draw(account, config->JackpotID, {.countsItself = true}));
    // Read after the draw, so that the reply shows the luck points as the draw left them.
    reply.LuckPoint = LuckOf(account, config->LuckPointJackPotID);
    reply.LuckPoint2 = LuckOf(account, config->LuckPointJackPotID_2);
    return Code::Success;
}

// Serves boards and jackpots alike, as both raise `Count`. ActivityId is the draw's own id here,
// whereas DrawsOf fills the field of that name with the schedule.
ANSWER(ReqDrawCumulativeReward) {
    const auto config = Tables().GetRewardDrawByID(request.ActivityId);
    if (!config || !IsRunning(ActivityModule::RewardDraw, request.ActivityId)) return Code::DrawNotOpen;
    auto& draw = account.Change<DrawData>(NameOf(request.ActivityId));
    return ClaimTier(account, config->RewardDrawCumulativeID, request.NeedValue, draw.Count, draw.CumulativeRewards,
                     {Code::DrawRewardTimesNotEnough, Code::DrawRewardAlreadyGot}, reply.Reward);
}

// Also the lines of a board that were completed and not claimed.
LEFT_IN_MODULE(RewardDraw) {
    const auto config = Tables().GetRewardDrawByID(held.module);
    if (!config) return;
    auto& draw = account.Change<DrawData>(progress);
    CollectTiers(config->RewardDrawCumulativeID, draw.Count, draw.CumulativeRewards, left);
    // Jackpots have no lines, and RandomBingo boards paid theirs as the cards were turned, so only
    // ChooseBingo can still owe any.
    if (config->Type != RewardDrawType::ChooseBingo) return;
    const int32_t side = SideOf(*config);
    // IsComplete has to be tested first: the exchange marks whatever line it touches, and would
    // mark incomplete ones as claimed too.
    for (int32_t line = 0; line <= 2 * side; line++)
        if (IsComplete(draw, side, line) && !std::exchange(draw.Bingo[line], true))
            left.push_back(LineReward(*config, line));
}

// --- turntables

ActivityTurntableLottery TurntablesOf(Account& account) {
    ActivityTurntableLottery turntables;
    for (const config::ActivityCollectionDefine& row : Tables().ActivityCollection)
        if (row.ActivityType == config::ActivityType::TurntableLottery)
            if (const Turntable turntable = FindTurntable(account, row.ActivityID); turntable.config) {
                // Also a copy. A turntable that was never used yields default data here and gets
                // no entry in the account.
                TurntableLotteryData data = account.Get<ActivityTurntableLottery>().Data.GetOr(row.ID);
                data.Id = row.ID;
                data.LuckPoint = LuckOf(account, turntable.config->LuckPointJackPotID);
                turntables.Data[row.ID] = data;
            }
    return turntables;
}

// Goes from the collection's row straight to the configuration instead of through FindTurntable,
// which depends on the player still having the activity.
void CollectTurntable(Account& account, int32_t collection, GoodsList& left) {
    const auto row = Tables().GetActivityCollectionByID(collection);
    const auto config = row ? Tables().GetPersonalActivitiesDrawByID(row->ActivityID) : nullptr;
    if (!config) return;
    TurntableLotteryData& data = account.Change<ActivityTurntableLottery>().Data[collection];
    CollectTiers(config->RewardDrawCumulativeID, data.AccDrawCount, data.CumulativeRewards, left);
}

// A LatestFreeTime ahead of the clock would hold back the next free draw for longer than
// FreeDrawCD.
NEW_DAY(Turntables) {
    for (auto& [id, turntable] : account.Change<ActivityTurntableLottery>().Data)
        Clock::LimitToNow(turntable.LatestFreeTime);
}

ANSWER(ReqTurntableLotteryDraw) {
    constexpr int32_t MostAtOnce = 100;
    const Turntable turntable = FindTurntable(account, request.Id);
    if (!turntable.config) return Code::DrawNotOpen;
    const config::PersonalActivitiesDrawDefine& config = *turntable.config;
    // The limit also bounds the loop of draws below, and it applies to batches too, so a
    // BatchDrawNum above 100 would always be refused.
    if (request.DrawNum < 1 || request.DrawNum > MostAtOnce) return Code::ParamError;
    if (request.IsBatch && request.DrawNum != config.BatchDrawNum) return Code::ParamError;
    TurntableLotteryData& data = account.Change<ActivityTurntableLottery>().Data[turntable.collection];
    const int64_t now = Clock::Seconds();
    if (request.IsFree) {
        // Free draws come one at a time, and a FreeDrawCD of 0 means that there are none. With a
        // cooldown of 600 and the last free draw at 1000, the next is possible from 1600 on.
        if (request.DrawNum != 1 || config.FreeDrawCD == 0 || now < data.LatestFreeTime + config.FreeDrawCD)
            return Code::DrawCostNotEnough;
        data.LatestFreeTime = now;
    } else {
        // The discount is a factor on the number of draws paid for, rounded up: 10 draws at 0.85
        // make 8.5, so 9 are charged. All 10 are still drawn and counted.
        const auto times = request.IsBatch ? std::ceil(config.BatchDrawDiscount * static_cast<float>(request.DrawNum))
                                           : static_cast<float>(request.DrawNum);
        if (!Pay(account, GoodsOf(config.CostGoodsType, config.CostGoodsID, config.CostGoodsNum),
                 static_cast<int64_t>(times)))
            return Code::DrawCostNotEnough;
    }
    // Free draws count towards the tiers as well.
    data.AccDrawCount += request.DrawNum;
    for (int32_t i = 0; i < request.DrawNum; i++)
        reply.List.push_back({.Reward = Give(account, Draw(account, config.JackpotID, {.countsItself = true}))});
    reply.LuckPoint = LuckOf(account, config.LuckPointJackPotID);
    return Code::Success;
}

// Shares the tiers and the map of claimed ones with CollectTurntable, so a tier claimed here isn't
// collected again at the end.
ANSWER(ReqTurntableLotteryCumulativeReward) {
    const Turntable turntable = FindTurntable(account, request.Id);
    if (!turntable.config) return Code::DrawNotOpen;
    TurntableLotteryData& data = account.Change<ActivityTurntableLottery>().Data[turntable.collection];
    return ClaimTier(account, turntable.config->RewardDrawCumulativeID, request.NeedValue, data.AccDrawCount,
                     data.CumulativeRewards, {Code::DrawRewardTimesNotEnough, Code::DrawRewardAlreadyGot},
                     reply.Reward);
}

} // namespace sandbox
