/*
 * Keeps the state of a draw, sends the player's draws and claims, and applies what the server
 * answers. The constructor sets up either a board of cards and lines or the prizes of a roulette
 * from the config. RefreshDrawData replaces the whole state, while the On... methods change it by
 * one reply. The state of the lines is worked out from the cards, so CheckCollectionReward has to
 * run after cards change.
 */
#include "client/features/daily/activities/draws/ActivityModuleDraw.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "config/OrEmpty.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/RewardDrawType.h"
#include "config/records/JackpotDefine.h"
#include "config/records/RewardDrawDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "network/NetManager.h"
#include "platform/ui/Package.h"

#include <algorithm>
#include <cmath>

namespace client {

using config::ItemChangeReason;
using config::RewardDrawType;
using protocol::MessageID;

ACTIVITY_MODULE(RewardDraw, ActivityModuleDraw)

namespace {

StuffData::Stuffs RewardsOf(const config::RewardDrawDefine& define) {
    return StuffFactory::GenerateList(define.RewardGoodsType, define.RewardGoodsID, define.RewardGoodsNum);
}

std::vector<ActivityModuleDraw::DrawData> EntriesOf(const StuffData::Stuffs& items) {
    std::vector<ActivityModuleDraw::DrawData> entries;
    for (const Ref<StuffData>& item : items) entries.push_back({.Stuff = item});
    return entries;
}

int32_t GuaranteeAfter(int32_t jackpotID, int32_t luckyPoint) {
    // An AdvancePoint of 80 with 30 lucky points leaves 50 draws. An id of 0 and an unknown id
    // both mean that there is no such prize.
    const auto jackpot = jackpotID == 0 ? nullptr : battle::ConfigData().GetJackpotByID(jackpotID);
    return jackpot ? jackpot->AdvancePoint - luckyPoint : INT32_MAX;
}

// Sends a request and hands the reply to `apply`, whose result completes the task. The server may have sent the
// activity again before it replied, so the reply belongs to the module as it is then.
template <MessageID Id, class Result, class Request, class Apply>
Task<Result> Ask(const Ref<ActivityModuleDraw>& sender, const Request& request, Apply apply) {
    const TaskSource<Result> source;
    // The callback holds the task source and the sender, so both live until the reply, even if the
    // window that asked is gone.
    network::NetManager::Call<Id>(request, [source, sender, apply](const auto& reply) {
        const Ref<ActivityModuleBase> current = ActivityScheduleController::Instance().GetCurrent(*sender);
        // A failed call completes with a default result: no prizes, and AnyCard as the card of a
        // Turned. Callers tell a failure by that.
        source.Complete(reply ? apply(dynamic_cast<ActivityModuleDraw&>(*current), *reply) : Result());
    });
    return source.GetTask();
}

} // namespace

ActivityModuleDraw::ActivityModuleDraw(int32_t moduleID, ScheduleActivityData& schedule,
                                       const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::RewardDraw, moduleID, schedule, dateInfo),
      Define(config::OrEmpty(battle::ConfigData().GetRewardDrawByID(moduleID))),
      DrawCostStuffs(StuffFactory::GenerateList(Define.CostGoodsType, Define.CostGoodsID, Define.CostGoodsNum)),
      JackpotPreviewStuffs(Define.Type == RewardDrawType::Jackpot ? RewardsOf(Define) : StuffData::Stuffs()) {
    // The same reward columns serve two purposes: the slots of a roulette, or the rewards of the
    // lines here. A roulette leaves both vectors empty.
    if (Define.Type != RewardDrawType::Jackpot) {
        cards_ = EntriesOf(StuffFactory::GenerateList(Define.CardRewardGoodsType, Define.CardRewardGoodsID,
                                                      Define.CardRewardGoodsNum));
        lines_ = EntriesOf(RewardsOf(Define));
    }
    // An id of 0 means that the draw has no cumulative rewards.
    if (const int32_t track = Define.RewardDrawCumulativeID)
        CumulativeRewards[track] = Make<RewardDrawModuleCumulativeRewardComponent>(track, this);
}

std::string ActivityModuleDraw::ModuleName() const {
    return LocalizedStr(Define.Name);
}

std::string ActivityModuleDraw::GetActivityWndUrl() const {
    return ui::Package::ItemUrl("ActivityView", Define.WndUI);
}

// --- the board

size_t ActivityModuleDraw::Side() const {
    // 9 cards give 3. A count that is no square is rounded down: of 10 cards, the last belongs to
    // no line.
    return static_cast<size_t>(std::sqrt(static_cast<float>(cards_.size())));
}

// `line` must be at most 2 * Side(), or the index leaves the board.
bool ActivityModuleDraw::IsComplete(size_t line) const {
    const size_t side = Side();
    for (size_t i = 0; i < side; i++) {
        const size_t card = line < side ? line * side + i : line == side ? i * side + i : i * side + line - side - 1;
        if (!cards_[card].Rewarded) return false;
    }
    return true;
}

// Returns whether a line has become complete or open.
bool ActivityModuleDraw::CheckCollectionReward() {
    bool hasChanged = false;
    // 9 cards have 7 lines: 3 rows, a diagonal and 3 columns. Fewer configured rewards lower the
    // count. An empty board needs its own case, since a side of 0 would still give one line, which
    // IsComplete would call complete.
    const size_t count = cards_.empty() ? 0 : std::min(lines_.size(), 2 * Side() + 1);
    for (size_t line = 0; line < count; line++) {
        // The reward of a board that turns cards by chance comes with its last card.
        bool& flag = Define.Type == RewardDrawType::RandomBingo ? lines_[line].Rewarded : lines_[line].CanReward;
        const bool isComplete = IsComplete(line);
        hasChanged |= flag != isComplete;
        // Where lines are claimed, CanReward stays set after the claim and Rewarded is set beside
        // it. Readers must therefore look at both flags.
        flag = isComplete;
    }
    return hasChanged;
}

// Clears the flags but keeps the prizes, so the board can still be shown.
void ActivityModuleDraw::Reset() {
    for (std::vector<DrawData>* entries : {&cards_, &lines_})
        for (DrawData& entry : *entries) entry.Rewarded = entry.CanReward = false;
}

// It may hold other prizes.
void ActivityModuleDraw::StartNewBoard() {
    // The flags go at once; the old prizes stay until RefreshDrawData brings others.
    Reset();
    ActivityScheduleController::Instance().RequestInitActivityData();
}

bool ActivityModuleDraw::CanDraw() const {
    return SettlementController::Instance().IsEnough(DrawCostStuffs);
}

bool ActivityModuleDraw::WillReset() const {
    // Depending on the type, a complete line sets one flag or the other, so either counts.
    const auto isComplete = [](const DrawData& line) { return line.CanReward || line.Rewarded; };
    // A roulette has no lines. Without the first test, a ResetNeedTimes of 0 would make it reset
    // at every draw.
    return !lines_.empty() && std::ranges::count_if(lines_, isComplete) >= Define.ResetNeedTimes;
}

int32_t ActivityModuleDraw::MinGuaranteeCount1() const {
    return GuaranteeAfter(Define.LuckPointJackPotID, luckyPoint1_);
}

int32_t ActivityModuleDraw::MinGuaranteeCount2() const {
    return GuaranteeAfter(Define.LuckPointJackPotID_2, luckyPoint2_);
}

bool ActivityModuleDraw::GetRedDotState() const {
    if (!IsOpened()) return false;
    // Tested before IsActive, because these rewards can still be claimed while the activity is
    // open but past its end.
    if (std::ranges::any_of(CumulativeRewards, [](const auto& track) { return track.second->HasCanReward(); }))
        return true;
    if (!IsActive()) return false; // nothing else can be drawn or claimed after its end
    if (std::ranges::any_of(lines_, [](const DrawData& line) { return line.CanReward && !line.Rewarded; })) return true;
    // A roulette has no cards, so being able to pay is enough. A board also needs a card that is
    // not turned yet.
    return CanDraw() && (Define.Type == RewardDrawType::Jackpot ||
                         std::ranges::any_of(cards_, std::logical_not(), &DrawData::Rewarded));
}

// --- the server's state

void ActivityModuleDraw::RefreshDrawData(const protocol::DrawData& data) {
    GAME_LOG_T("活动", "[RefreshDrawData] RewardDrawType: {0}, drawData.LuckPoint: {1}, drawData.LuckPoint2: {2}",
               Define.Type, data.LuckPoint, data.LuckPoint2);
    // The server's lists may leave entries out, and those must not keep an old flag.
    Reset();
    luckyPoint1_ = data.LuckPoint;
    luckyPoint2_ = data.LuckPoint2;
    // Indices outside the configured entries are skipped.
    const auto apply = [](const auto& flags, std::vector<DrawData>& entries) {
        for (const auto& [index, flag] : flags)
            if (index >= 0 && index < std::ssize(entries)) entries[static_cast<size_t>(index)].Rewarded = flag;
    };
    apply(data.Cards, cards_);
    apply(data.Bingo, lines_);
    // A card keeps its configured prize if the server sends none for it or one that can't be
    // translated.
    for (size_t i = 0; i < std::min(cards_.size(), data.CardRewards.size()); i++)
        if (const Ref<StuffData> item = StuffTranslator::ToGamePlay(data.CardRewards[i])) cards_[i].Stuff = item;
    for (const auto& [id, track] : CumulativeRewards) {
        track->CountValue = data.Count;
        track->SetRewarded(data.CumulativeRewards);
    }
    // Has to follow the cards. On a board of type RandomBingo it also overwrites the line flags
    // just applied with those that follow from the cards.
    CheckCollectionReward();
}

// --- requests

void ActivityModuleDraw::CountDraw() {
    // Counts ahead of the server; the next RefreshDrawData sets the server's own number.
    for (const auto& [id, track] : CumulativeRewards) track->CountValue++;
}

Task<ActivityModuleDraw::Turned> ActivityModuleDraw::DrawCard(int32_t card) {
    // AnyCard is sent as it is, as -1, and the reply names the card that was turned.
    return Ask<MessageID::ReqDrawBingoCard, Turned>(
        this, protocol::ReqDrawBingoCardC2S{.DrawId = ModuleID, .CardIndex = card},
        [](ActivityModuleDraw& module, const auto& reply) { return module.OnCardTurned(reply); });
}

ActivityModuleDraw::Turned ActivityModuleDraw::OnCardTurned(const protocol::ReqDrawBingoCardS2C& reply) {
    CountDraw();
    Turned turned{.Card = reply.RewardIndex, .Prizes = StuffTranslator::ToGamePlay(reply.Reward)};
    SettlementController::Instance().AddStuffs(turned.Prizes, ItemChangeReason::Other);
    // The cost is taken when the reply arrives, so a failed request takes nothing.
    SettlementController::Instance().CostStuffs(DrawCostStuffs, ItemChangeReason::Other);
    // Must come before the card is marked. The reply's card already belongs to the new board: if
    // card 4 starts it, all flags are cleared and then card 4 is set. The other way round, it
    // would be lost.
    if (reply.IsReset) StartNewBoard();
    if (turned.Card >= 0 && turned.Card < std::ssize(cards_)) {
        DrawData& card = cards_[static_cast<size_t>(turned.Card)];
        // The first prize is the card's own; it replaces what the card was thought to hold.
        if (!turned.Prizes.empty()) card.Stuff = turned.Prizes.front();
        card.Rewarded = true;
    }
    // The flags of an old board are cleared by now, so a change here means that this card
    // completed a line.
    turned.CompletesLine = CheckCollectionReward();
    return turned;
}

Task<StuffData::Stuffs> ActivityModuleDraw::ClaimLine(int32_t line) {
    return Ask<MessageID::ReqDrawBingoReward, StuffData::Stuffs>(
        this, protocol::ReqDrawBingoRewardC2S{.DrawId = ModuleID, .RewardIndex = line},
        [line](ActivityModuleDraw& module, const auto& reply) { return module.OnLineClaimed(line, reply); });
}

StuffData::Stuffs ActivityModuleDraw::OnLineClaimed(int32_t line, const protocol::ReqDrawBingoRewardS2C& reply) {
    const StuffData::Stuffs items = StuffTranslator::ToGamePlay(reply.Reward);
    SettlementController::Instance().AddStuffs(items, ItemChangeReason::Other);
    // Here the mark comes before the reset, unlike in OnCardTurned: the claimed line belongs to
    // the old board, and its flag must go with it.
    lines_[static_cast<size_t>(line)].Rewarded = true;
    if (reply.IsReset) StartNewBoard();
    return items;
}

Task<StuffData::Stuffs> ActivityModuleDraw::DrawJackpot() {
    return Ask<MessageID::ReqDrawJackpot, StuffData::Stuffs>(
        this, protocol::ReqDrawJackpotC2S{.DrawId = ModuleID},
        [](ActivityModuleDraw& module, const auto& reply) { return module.OnJackpotDrawn(reply); });
}

StuffData::Stuffs ActivityModuleDraw::OnJackpotDrawn(const protocol::ReqDrawJackpotS2C& reply) {
    GAME_LOG_T("活动", "[JackpotLuckyPoint1 Changed] {0} -> {1}", luckyPoint1_, reply.LuckPoint);
    GAME_LOG_T("活动", "[_jackpotLuckyPoint2 Changed] {0} -> {1}", luckyPoint2_, reply.LuckPoint2);
    // The reply holds the new totals, not what was added.
    luckyPoint1_ = reply.LuckPoint;
    luckyPoint2_ = reply.LuckPoint2;
    CountDraw();
    SettlementController::Instance().CostStuffs(DrawCostStuffs, ItemChangeReason::Other);
    const StuffData::Stuffs prizes = StuffTranslator::ToGamePlay(reply.Reward);
    SettlementController::Instance().AddStuffs(prizes, ItemChangeReason::Other);
    return prizes;
}

} // namespace client
