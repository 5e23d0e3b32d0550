/*
 * Runs a visit to the choice room as a loop of two stages. A tapped option goes through the check
 * for its kind of cost, is sent with Select and closes the option list. The core's answer arrives
 * in OnSelected, which stores it in outcome_ and lets the keeper speak; ShowOutcome then shows the
 * result stage with its finish button. That button either rerolls, which leads through
 * OnRegenerated back to the options, or ends the visit. Buttons are untouchable while their
 * animations play, and outcome_ outlives the window's closing for the final report.
 */
#include "client/ui/battle/rooms/SelectiveRoomView.h"

#include "battle/levels/events/RogueEventTypes.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RelicProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/run/InputDispacher.h"
#include "client/run/tracking/RoomCloseData.h"
#include "client/ui/battle/rooms/ChoiceItem.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/battle/rooms/NPCDialogView.h"
#include "client/ui/battle/rooms/RunCurrencies.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/enums/EffectiveCondition.h"
#include "config/enums/MessageType.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoomChoiceDefine.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "platform/loop/Loop.h"
#include "platform/time/Time.h"
#include "platform/ui/Root.h"
#include "ui/BattleRoom.h"

#include <cmath>

namespace client {

using config::EffectiveCondition;
using ui::BattleInside::UI_ChoiceItem;

VIEW(SelectiveRoomView)

namespace {

namespace ChoiceRoom {
// The values of both enums are page indices of the UI controllers m_ctrlStage and
// m_ctrlChoiceroom, so their order must match the pages.
enum Stage { Options, Result };
enum RelicPage { Idle, Investing, ResultRelics };
constexpr int32_t OfferTalk = 2;
constexpr double ClickGap = 0.3; // seconds between two taps on options
} // namespace ChoiceRoom

// An empty text for an option that the list lacks.
const config::I18n& TextOfOption(const config::List<config::I18n>& texts, int32_t option) {
    // Static because the function returns a reference, which must outlive the call.
    static const config::I18n none{};
    return option >= 0 && option < texts.Count() ? texts[option] : none;
}

// Plays a gain as tokens flying from the middle of the screen to the top bar. A gain of 0 or a
// loss shows nothing.
void ExhibitToken(config::Token token, int32_t gained) {
    if (gained <= 0) return;
    const Vector2 centre = ui::Root::Inst().Size() / 2;
    // The flight must be announced before the event is triggered, since the top bar's counter
    // looks for it while handling the event. With 5 gained and a total of 12, the bar drops to 7
    // and counts to 12 on landing.
    TokenController::Instance().AddFlyToken(static_cast<int32_t>(token), gained, {centre.x, centre.y, 0});
    EventDispatcher::TriggerEvent(EventDef::AdventureTokenChanged, token, RunTokens(token), gained);
}

} // namespace

void SelectiveRoomView::OnBind(ui::Component& pane) {
    RoomView::OnBind(pane);
    main_ = pane.As<ui::BattleRoom::UI_ChoiceMain>();
    items_ = {main_->m_BtnChoice0->As<UI_ChoiceItem>(), main_->m_BtnChoice1->As<UI_ChoiceItem>(),
              main_->m_BtnChoice2->As<UI_ChoiceItem>(), main_->m_BtnChoice3->As<UI_ChoiceItem>()};
    finishButton_ = main_->m_BtnFinish->As<UI_ChoiceItem>();
    slots_ = Make<RelicSlots>(*main_->m_RelicWnd);
    main_->m_RelicWnd->m_BtnGive->OnClick().Set(Bind<&SelectiveRoomView::OnInvestRelicClick>(this));
    main_->m_RelicWnd->m_BtnBack->OnClick().Set(Bind<&SelectiveRoomView::OnBackRelicClick>(this));
    main_->m_RelicWnd->m_topbar->SetVisible(false);
}

void SelectiveRoomView::OnShow() {
    RoomView::OnShow();
    roomChoiceDefine_ =
        ContextParam<Maybe<const config::RoomChoiceDefine>>(battle::RogueContextParamType::SelectiveRoomConfig);
    // Cleared before the early return below, so a visit without a selection doesn't report the
    // previous visit's outcome.
    outcome_.reset();
    // Without a definition or options there is nothing to choose, and the code below would read a
    // missing definition. The visit ends at once, before the update loop is attached.
    if (!roomChoiceDefine_ || roomChoiceDefine_->EffectiveCondition.empty()) return FinishPurchasing();
    InitView();
    Shown().Add(Loop::On(Phase::Update, Bind<&SelectiveRoomView::Update>(this)));
}

void SelectiveRoomView::Update() {
    slots_->Update();
    // A line that is missing, replaced or closed never calls back.
    if (!NPCDialogView::IsTyping()) ShowOutcome();
}

// --- the options

void SelectiveRoomView::InitView() {
    isAwaitingLine_ = false;
    main_->m_ctrlRelic->SetSelectedIndex(0);
    main_->m_ctrlStage->SetSelectedIndex(ChoiceRoom::Options);
    ShowAllOption();
    RefreshConditions();
}

void SelectiveRoomView::RefreshConditions() {
    // At most four buttons exist, so further options are cut off. The controller's pages start at
    // one button: three options select page 2. OnShow has ruled out an empty list.
    const int32_t count = std::min<int32_t>(roomChoiceDefine_->EffectiveCondition.Count(), std::ssize(items_));
    main_->m_ctrlBtnNum->SetSelectedIndex(count - 1);
    for (int32_t i = 0; i < count; i++)
        items_[static_cast<size_t>(i)]->Refresh(i, OptionText(i),
                                                Bind(this, [this](UI_ChoiceItem& item) { SelectOption(item.index); }));
}

std::string SelectiveRoomView::OptionText(int32_t index) const {
    const config::I18n& text = TextOfOption(roomChoiceDefine_->ChoiceBtnTxt, index);
    const float value = roomChoiceDefine_->EffectiveConditionValue.Get(index);
    switch (roomChoiceDefine_->EffectiveCondition[index]) {
    // The value is a share of the HP, shown as a percentage with up to two decimals: 0.125 gives
    // 1250 and then 12.5.
    case EffectiveCondition::PayHP: return LocalizedFormatStr(text, std::round(value * 10000) / 100);
    case EffectiveCondition::PayDice: return LocalizedFormatStr(text, value);
    case EffectiveCondition::PaySilver: {
        // The price is computed as in SelectOption, so the text agrees with what is checked on the
        // tap. The original price is shown only when it is higher: a value of 100 priced at 80
        // shows both, while one priced at 100 or more shows the price alone.
        const int32_t price = battle::GameCoreFacade::RogueEvent.ComputePriceWithPlayerAttributes(value);
        const auto original = static_cast<int32_t>(value);
        const std::string before =
            original > price ? LocalizedFormatStr(config::Global::Define()->BattleInsideOriginalPriceLoc, original)
                             : "";
        return LocalizedFormatStr(text, before, price);
    }
    default: return LocalizedStr(text);
    }
}

void SelectiveRoomView::ShowAllOption() {
    // The end of the closing animation hides the options, so one that is still playing must not
    // run on into the opening.
    if (main_->m_end->IsPlaying()) main_->m_end->Stop();
    main_->m_options->SetVisible(true);
    // Taps are accepted only after the opening animation has finished.
    SetOptionsTouchable(false);
    main_->m_begin->Play(Bind(this, [this] { SetOptionsTouchable(true); }));
}

// Blocks taps at once, but hides the options and runs the optional follow-up only after the
// closing animation. The callback is bound to the current showing of the window.
void SelectiveRoomView::CloseAllOption(Action then) {
    SetOptionsTouchable(false);
    main_->m_end->Play(Shown().Guard([this, then = std::move(then)] {
        main_->m_options->SetVisible(false);
        if (then) then();
    }));
}

void SelectiveRoomView::SetOptionsTouchable(bool isTouchable) {
    for (const Maybe<UI_ChoiceItem> item : items_) item->SetTouchable(isTouchable);
}

// These only check that the player can pay; the core charges the cost.
void SelectiveRoomView::SelectOption(int32_t index) {
    // Drops quick repeated taps. Only an accepted tap moves the time stamp: with taps at 10.0,
    // 10.2 and 10.35 seconds the second is dropped and the third passes. The clock is unscaled, so
    // it runs even if the game is paused.
    if (lastOptionClick_ && Time::UnscaledNow() - *lastOptionClick_ < ChoiceRoom::ClickGap) return;
    lastOptionClick_ = Time::UnscaledNow();
    // Remembered because the option is sent later, after a question or after the relics are
    // chosen.
    curOptionIndex_ = index;
    const float value = roomChoiceDefine_->EffectiveConditionValue.Get(index);
    const Action send = Bind<&SelectiveRoomView::SendOption>(this);
    switch (roomChoiceDefine_->EffectiveCondition[index]) {
    case EffectiveCondition::PaySilver:
        return PaySilver(battle::GameCoreFacade::RogueEvent.ComputePriceWithPlayerAttributes(value), send);
    case EffectiveCondition::PayRelic:
        // A fractional count is rounded up, so 1.2 asks for two relics. A count of 0 or less needs
        // no relic window and is sent directly.
        return value > 0 ? OpenRelicSlots(static_cast<int32_t>(std::ceil(value))) : send();
    case EffectiveCondition::PayDice: return GameShowsUtils::TryPayDice(static_cast<int32_t>(value), send);
    case EffectiveCondition::PayHP: return GameShowsUtils::TryPayHP(value, send);
    default: return send();
    }
}

// In the result stage the index is ignored and the finish button is meant. The click is fired only
// on a button that is shown and touchable, so a controller can't cut an animation short. The index
// must be from 0 to 3, or at() throws.
void SelectiveRoomView::TakeOffer(int32_t index) {
    const bool isOver = main_->m_ctrlStage->SelectedIndex() == ChoiceRoom::Result;
    const auto button = isOver ? finishButton_ : items_.at(static_cast<size_t>(index));
    if (button->IsShown() && button->IsTouchable()) button->FireClick();
}

void SelectiveRoomView::SendOption() {
    // The options close only if the selection was really sent. Otherwise they stay open for
    // another tap.
    if (Select(curOptionIndex_)) CloseAllOption();
}

// --- paying with relics

void SelectiveRoomView::OpenRelicSlots(int32_t count) {
    const auto& relics = battle::RGDataManager::Instance().MyOwnPlayer()->Relics;
    // Checked before the options close, so after the tip the player can still pick another one.
    if (count > std::ssize(relics) || count > RelicSlots::MaxSlots)
        return MessageBoxView::ShowTips(config::MessageType::RelicsNotEnough);
    // The relics are copied into the callback, because it runs only after the closing animation
    // and the player's own list may have changed by then.
    CloseAllOption([this, count, relics] {
        slots_->Open(count, relics);
        main_->m_RelicWnd->SetTouchable(true);
        main_->m_RelicWnd->m_ctrlChoiceroom->SetSelectedIndex(ChoiceRoom::Investing);
        main_->m_ctrlRelic->SetSelectedIndex(1);
    });
}

void SelectiveRoomView::OnInvestRelicClick() {
    // Nothing is sent until every requested slot holds a relic.
    if (!slots_->IsFull()) return;
    main_->m_RelicWnd->SetTouchable(false); // there is no way back while the relics rise
    slots_->PlayRise(Shown().Guard([this] {
        // The chosen relics must reach the core before the selection that they pay for.
        InputDispacher::SetPurchasingParam(EventIndex(), battle::RogueEventInputParamType::SetInvestRelic,
                                           slots_->UniqueIDs());
        Select(curOptionIndex_);
        main_->m_ctrlRelic->SetSelectedIndex(0);
    }));
}

void SelectiveRoomView::OnBackRelicClick() {
    main_->m_RelicWnd->m_ctrlChoiceroom->SetSelectedIndex(ChoiceRoom::Idle);
    main_->m_ctrlRelic->SetSelectedIndex(0);
    // Nothing has been sent yet at this point, so going back only needs the options again. The
    // next tap overwrites the remembered option.
    ShowAllOption();
}

// --- the outcome

void SelectiveRoomView::OnSelected(const engine::Table& args) {
    outcome_ = Outcome{.optionIndex = args.GetInt32("optionIndex"),
                       .resultSilver = args.GetInt32("resultSilver"),
                       .costedSilver = args.GetInt32("costedSilver"),
                       .allSuccess = args.GetBool("allSuccess"),
                       .isRepeated = args.GetBool("isRepeated")};
    // Stays empty if the answer carries no relics, and ShowOutcome then hides the relic window.
    args["resultRelics"].TryGet(outcome_->resultRelics);
    if (const float lost = args.GetFloat("costedHPRatio"); lost > 0)
        GameShowsUtils::PlayScreenBloodEffectByReducedHPRatio(lost);

    const auto& lines = outcome_->allSuccess ? roomChoiceDefine_->SuccessNPCTalk : roomChoiceDefine_->FailNPCTalk;
    // Set before the keeper speaks, because ShowOutcome does nothing without it. Both the line's
    // end and Update call ShowOutcome, and whichever comes first shows the result.
    isAwaitingLine_ = true;
    Say({.localizerID = TextOfOption(lines, outcome_->optionIndex).ID,
         .dialogFinished = Shown().Guard([this] { ShowOutcome(); })});
    ExhibitToken(config::Token::Dice, args.GetInt32("resultDice"));
    ExhibitToken(config::Token::Silver, outcome_->resultSilver);
}

void SelectiveRoomView::ShowOutcome() {
    // Takes the flag and clears it in one step, so the result is built once for each answer
    // although Update calls this on every frame without typing.
    if (!std::exchange(isAwaitingLine_, false)) return;
    main_->m_ctrlStage->SetSelectedIndex(ChoiceRoom::Result);
    const auto& titles = outcome_->allSuccess ? roomChoiceDefine_->SuccessBtnTxt : roomChoiceDefine_->FailBtnTxt;
    finishButton_->Refresh(0, LocalizedStr(TextOfOption(titles, outcome_->optionIndex)),
                           Bind(this, [this](UI_ChoiceItem&) { OnFinishBtnClick(); }));
    // The finish button can be tapped only after its opening animation.
    finishButton_->SetTouchable(false);
    finishButton_->m_begin->Play(Bind(this, [this] { finishButton_->SetTouchable(true); }));

    const auto& relics = outcome_->resultRelics;
    // Page 1 shows the relic window and page 0 hides it, so an outcome without relics also clears
    // away an earlier one.
    main_->m_ctrlRelic->SetSelectedIndex(!relics.empty());
    if (!relics.empty()) {
        main_->m_RelicWnd->SetTouchable(true);
        main_->m_RelicWnd->m_ctrlChoiceroom->SetSelectedIndex(ChoiceRoom::ResultRelics);
        slots_->ShowResults(relics, relics.size() == 1);
    }
    // A negative silver result brings a further line that replaces the keeper's answer. It has no
    // callback, and the flag is already cleared, so it can't show the outcome again.
    if (outcome_->resultSilver < 0)
        Say({.localizerID = roomChoiceDefine_->HiPriorityNpcTalk.ID, .showTypeingEffect = false});
}

void SelectiveRoomView::OnFinishBtnClick() {
    // Blocked before the animation starts, so a second tap can't finish or reroll twice.
    finishButton_->SetTouchable(false);
    finishButton_->m_end->Play(Shown().Guard([this] {
        // The Selected answer has already lifted the lock in RoomView, so the reroll is sent. The
        // core's Regenerated answer then brings the options back through OnRegenerated.
        if (outcome_->isRepeated)
            Reroll(0); // a fresh choice costs no dice
        else
            FinishPurchasing();
    }));
}

void SelectiveRoomView::OnRegenerated(int32_t) {
    // Returns to the options stage and drops any wait for the previous answer's line. The
    // definition is the one read in OnShow.
    InitView();
    Say({.dialogIndex = ChoiceRoom::OfferTalk, .showTypeingEffect = false});
}

// The core can end the event without a selection.
void SelectiveRoomView::OnPurchasingFinished(const GoodsList&) {
    // The report counts options from 1 and keeps 0 for no selection, so the first option is sent
    // as 1. After repeated choices it describes the last one.
    EventDispatcher::TriggerEvent(EventDef::CloseSelectiveUI,
                                  SelectiveRoomCloseData{.eventID = roomChoiceDefine_ ? roomChoiceDefine_->ID : 0,
                                                         .optionIndex = outcome_ ? outcome_->optionIndex + 1 : 0,
                                                         .costSilverNum = outcome_ ? outcome_->costedSilver : 0,
                                                         .initSilverNum = InitSilver()});
    EventDispatcher::TriggerEvent(EventDef::ShoppingFinished, true);
}

} // namespace client
