// Fills the window of a draw with cards to turn. Either the server picks the card and completed lines pay at once, or
// the player picks it and claims the lines.
#include "base/ParseNumber.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/draws/ActivityModuleDraw.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/daily/activities/views/ActivityWndHelper.h"
#include "client/features/daily/activities/views/ModuleWnd.h"
#include "client/features/items/fly/FlyStuffEffect.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/ui/common/ClickMaskWnd.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/ShowSteps.h"
#include "config/enums/RewardDrawType.h"
#include "config/records/RewardDrawDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Button.h"
#include "platform/ui/Transition.h"
#include "ui/ActivityView.h"

namespace client {

using config::MessageType;
using ui::ActivityView::UI_ComBingoCollectionSlot;

namespace {

// A line's slot is named by this and its number, counted from 1.
constexpr std::string_view LinePrefix = "CollectionSlot_";

// From 0; -1 for a name without a number.
int32_t LineOf(std::string_view name) {
    // "CollectionSlot_1" gives 0, and "CollectionSlot_" gives 0 - 1 = -1. The name must be at
    // least as long as the prefix, or substr throws.
    return base::ParseNumber<int32_t>(name.substr(LinePrefix.size())).value_or(0) - 1;
}

void RefreshActivities() {
    LocalActivityController::Instance().OnUpdatedActivity();
}

} // namespace

// Fill writes the whole window from the module. A draw runs from TryDraw, which checks it, through
// AskAndDraw, which may ask the player, to Draw, which sends it, and then Reveal and Flip, which
// show the result. The module changes its own state when the reply arrives; the methods here just
// show it.
class ScheduleDrawActivityHelper_Bingo final : public ActivityWndHelperOf<ActivityModuleDraw> {
public:
    using ActivityWndHelperOf::ActivityWndHelperOf;
    static bool Fits(const ActivityModuleDraw& draw) { return draw.Define.Type != config::RewardDrawType::Jackpot; }

private:
    bool PicksByChance() const { return Data().Define.Type == config::RewardDrawType::RandomBingo; }

    void Fill() override;
    void FillCard(ui::Component& slot, int32_t card);
    void FillLine(UI_ComBingoCollectionSlot& slot);
    void OnCardClicked(int32_t card);
    void TryDraw(int32_t card);
    Task<> AskAndDraw(int32_t card);
    Task<> Draw(int32_t card);
    Task<> Reveal(ActivityModuleDraw::Turned turned);
    Task<> Flip(int32_t card);
    Task<> ClaimLine(int32_t line);
    Maybe<ui::Component> Slot(int32_t card) const;
};
ACTIVITY_WND_HELPER(ScheduleDrawActivityHelper_Bingo)

void ScheduleDrawActivityHelper_Bingo::Fill() {
    const auto fillCards = [&](ui::List& list) {
        // The slots must exist before Slot can find them.
        list.SetNumItems(static_cast<int>(Data().BingoRewardStuffs().size()));
        for (int32_t card = 0; card < list.NumChildren(); card++)
            if (const auto slot = Slot(card)) FillCard(*slot, card);
    };
    const auto fillButton = [&](ui::Component& button) {
        FillChildren(button, {{"ListConsumeGold", [&](ui::List& list) {
                                   ActivityRefreshHelper::FillCosts(list, Data().DrawCostStuffs);
                               }}});
        // The button names no card and leaves the choice to the server.
        button.OnClick().Set(Bind(this, [this] { TryDraw(ActivityModuleDraw::AnyCard); }));
    };
    FillModuleWnd(Com(),
                  {.Module = Data(),
                   .Desc = LocalizedStr(Data().Define.DescText),
                   .Currencies = Data().DrawCostStuffs,
                   .TrackID = Data().Define.RewardDrawCumulativeID},
                  Filled(),
                  {{"DrawSlotList", fillCards},
                   {LinePrefix, [&](UI_ComBingoCollectionSlot& slot) { FillLine(slot); }},
                   {"BtnDraw", fillButton}});
    // The bool becomes the page: 0 if the server picks the card, 1 if the player does.
    TrySelectPage(Com(), "CtrlType", !PicksByChance());
}

Maybe<ui::Component> ScheduleDrawActivityHelper_Bingo::Slot(int32_t card) const {
    const auto list = Com().GetChild<ui::List>("DrawSlotList");
    // An index off the board, AnyCard included, gives null, as does a window without the list.
    if (!list || card < 0 || card >= list->NumChildren()) return nullptr;
    return list->GetChildAt(card)->AsComponent();
}

void ScheduleDrawActivityHelper_Bingo::FillCard(ui::Component& slot, int32_t card) {
    const ActivityModuleDraw::DrawData& data = Data().BingoRewardStuffs()[static_cast<size_t>(card)];
    // The slot may have been flipped since the last fill, so its transition is put back before the
    // new state is set.
    if (const auto flip = slot.GetTransition("Flip")) flip->RecoverStateFromRestoreTargetState();
    FillChildren(slot, {{"ComReward", [&](ui::Component& cell) {
                             ActivityRefreshHelper::RefreshAsRewardCom(cell, data.Stuff, data.Rewarded);
                         }}});
    TrySelectPage(slot, "CtrlState", data.Rewarded);
    slot.OnClick().Set(Bind(this, [this, card] { OnCardClicked(card); }));
}

void ScheduleDrawActivityHelper_Bingo::FillLine(UI_ComBingoCollectionSlot& slot) {
    enum Page { Open, Claimable, Given };
    const int32_t line = LineOf(slot.Name());
    slot.SetVisible(line >= 0 && line < std::ssize(Data().BingoCollectionStuffs()));
    // Also guards the index below: a window may have more slots than the draw has lines.
    if (!slot.IsVisible()) return;
    const ActivityModuleDraw::DrawData& data = Data().BingoCollectionStuffs()[static_cast<size_t>(line)];
    // Rewarded is tested first, because a claimed line keeps CanReward. A line that pays at once
    // goes from Open straight to Given.
    const Page page = data.Rewarded ? Given : data.CanReward ? Claimable : Open;
    ActivityRefreshHelper::RefreshAsRewardCom(*slot.m_ComReward, data.Stuff, page != Claimable);
    slot.m_CtrlState->SetSelectedIndex(page);
    // The other pages clear the handler, since the slot may still have one from when its line
    // could be claimed.
    if (page == Claimable)
        slot.OnClick().Set(Bind(this, [this, line] {
            // The activity can end while the window is open, so this is tested at the tap and not
            // when the slot is filled.
            if (!Data().IsActive()) return MessageBoxView::ShowTips(MessageType::ActivityEnd);
            ClaimLine(line).Detach();
        }));
    else
        slot.OnClick().Clear();
}

// --- drawing

void ScheduleDrawActivityHelper_Bingo::OnCardClicked(int32_t card) {
    if (Data().BingoRewardStuffs()[static_cast<size_t>(card)].Rewarded) return; // the tap shows what it was
    // On such a board the cards can't be picked; the tip is shown instead of a draw.
    if (PicksByChance()) return MessageBoxView::ShowTips(MessageType::RandomBingoSlotClickTip);
    TryDraw(card);
}

void ScheduleDrawActivityHelper_Bingo::TryDraw(int32_t card) {
    // Both tests come before the question about the reset, so the player isn't asked about a draw
    // that can't be made.
    if (!Data().IsActive()) return MessageBoxView::ShowTips(MessageType::ActivityEnd);
    if (!Data().CanDraw()) return MessageBoxView::ShowTips(MessageType::RewardDrawActivityCostNotEnough);
    AskAndDraw(card).Detach();
}

// The server may send the activity again before the player answers.
Task<> ScheduleDrawActivityHelper_Bingo::AskAndDraw(int32_t card) {
    // The task is detached, so this reference keeps the helper alive while it waits, even if the
    // window closes.
    const Ref<ScheduleDrawActivityHelper_Bingo> self(this);
    if (Data().WillReset()) {
        const int32_t lines = Data().Define.ResetNeedTimes;
        const MsgBoxChoice answer =
            co_await MessageBoxView::ShowASyncForChoice(MessageType::RewardDrawWillResetWarning, lines);
        if (answer != MsgBoxChoice::Yes) co_return;
        // The end may have passed while the question was open, so the module as it is now is asked
        // again.
        if (!ActivityScheduleController::Instance().GetCurrent(Data())->IsActive())
            co_return MessageBoxView::ShowTips(MessageType::ActivityEnd);
    }
    Draw(card).Detach();
}

// Like a claimed line, the prizes are also shown if the window closes before the reply.
Task<> ScheduleDrawActivityHelper_Bingo::Draw(int32_t card) {
    const Ref<ScheduleDrawActivityHelper_Bingo> self(this);
    // Blocks clicks until the reply is here, so a second tap can't send another draw.
    const Subscription mask = ClickMaskWnd::ShowWhile();
    const ActivityModuleDraw::Turned turned = co_await Data().DrawCard(card);
    // AnyCard means that the request failed; then there is nothing to reveal.
    if (turned.Card != ActivityModuleDraw::AnyCard) Scope().Run(Reveal(turned));
}

// Takes the result by value, because the task can outlive the variable in Draw.
Task<> ScheduleDrawActivityHelper_Bingo::Reveal(ActivityModuleDraw::Turned turned) {
    // Reveal needs its own mask, as the one in Draw goes when Draw returns.
    const Subscription mask = ClickMaskWnd::ShowWhile();
    // Runs when it is dropped: after the flip, at once if the window is gone, or when the task is
    // destroyed in mid-flip. It therefore holds copies and nothing of the helper. Being declared
    // after the mask, it is dropped first, so the prizes appear before clicks are let through.
    const Subscription show([turned, paysLines = PicksByChance()] {
        // The first prize is the card's, so any more come from lines. A single prize without a
        // paid line just flies; two prizes open the reward window.
        const bool hasLinesOfLastBoard = turned.Prizes.size() > 1;
        if (hasLinesOfLastBoard || (turned.CompletesLine && paysLines))
            RewardFlow::Show(turned.Prizes);
        else
            FlyStuffEffect::Instance().PlayRewardEffect(turned.Prizes);
        RefreshActivities();
    });
    if (!IsDisposed()) co_await Flip(turned.Card);
}

Task<> ScheduleDrawActivityHelper_Bingo::Flip(int32_t card) {
    const auto slot = Slot(card);
    const auto flip = slot ? slot->GetTransition("Flip") : nullptr;
    // Without a slot or transition the flip is skipped, and Reveal goes on to the prizes.
    if (!flip) co_return;
    // The card may hold another prize than it was filled with, since OnCardTurned takes it from
    // the reply. It is put in before the card turns.
    FillChildren(*slot, {{"ComReward", [&](ui::Component& cell) {
                              ActivityRefreshHelper::RefreshAsRewardCom(
                                  cell, Data().BingoRewardStuffs()[static_cast<size_t>(card)].Stuff);
                          }}});
    // Shows the card face down first, even though the module has it as turned; the hook below
    // turns it over during the transition.
    TrySelectPage(*slot, "CtrlState", 0);
    // The slot is held weakly, because the hook is kept by a transition of that same slot and
    // would otherwise keep it alive.
    flip->TrySetHook("change", [slot = WeakRef<ui::Component>(slot)] {
        if (ui::Component* const held = slot.Get()) TrySelectPage(*held, "CtrlState", 1);
    });
    flip->Play();
    // Reveal waits for this, which holds the prizes back until the card has turned.
    co_await ShowSteps::UntilStopped(flip);
}

Task<> ScheduleDrawActivityHelper_Bingo::ClaimLine(int32_t line) {
    const Ref<ScheduleDrawActivityHelper_Bingo> self(this);
    const Subscription mask = ClickMaskWnd::ShowWhile();
    const StuffData::Stuffs items = co_await Data().ClaimLine(line);
    // A failed claim gives an empty list, so the line stays as it was.
    if (items.empty()) co_return;
    RewardFlow::Show(items);
    // Follows the claim, so that the refreshed line can show as given.
    RefreshActivities();
}

} // namespace client
