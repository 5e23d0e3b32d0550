/*
 * Plays one player's part by touch. Act first looks for a window that needs an answer;
 * AnswerWindow decides whether to wait, to hesitate or to let TapSomething tap a control that
 * Choose has picked. Without a window, the hero may wait near a keeper, open the pause page, help
 * a fallen player or leave the walking to fingers_. EnterRoom has to come first in each room, as
 * the waits, the pause page and the hesitation are counted per room. Offers go to bargains_ before
 * they are tapped, and temper_ switches some of these habits on or off.
 */
#include "together/Hands.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/support/Client.h"
#include "client/ui/common/FGUIBase.h"
#include "platform/time/Time.h"
#include "together/ScreenCheck.h"

#include <algorithm>
#include <array>

namespace client {

namespace {

constexpr double SecondsBetweenTaps = 0.7;

// Those that a player has to answer, the frontmost first.
constexpr std::array Windows{"BattleResultView",
                             "GoodsPopupView",
                             "HelpView",
                             "PauseView",
                             "MessageBoxView",
                             "GeneralPurchasePopupView",
                             "RelaySelectionPopupView",
                             "ReviveSelectionPopupView",
                             "EquipmentPropertyWndView",
                             "StoryChoiceMainView",
                             "RelicChooseView",
                             "RelicRoomView",
                             "HealRoomView",
                             "RelicChangeView",
                             "WeaponEnhanceView",
                             "SelectiveRoomView",
                             "RelayView"};

double Now() {
    return platform::Time::UnscaledNow();
}

int32_t OwnIndex() {
    const auto own = battle::RGDataManager::Instance().MyOwnPlayer();
    return own ? own->PlayerIndex : 0;
}

// That of a text with one number.
int32_t NumberIn(std::string_view text) {
    // All digits are joined, so "12 s" gives 12, and a text without digits gives 0.
    int32_t number = 0;
    for (const char letter : text)
        if (letter >= '0' && letter <= '9') number = number * 10 + (letter - '0');
    return number;
}

bool IsRevival(std::string_view view) {
    return view == "RelaySelectionPopupView" || view == "ReviveSelectionPopupView";
}

// Keepers offer relays to heroes who are well.
bool IsStanding() {
    const auto hero = battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MyOwnPlayer();
    return hero && !hero->IsGhost() && !hero->IsDead() && !battle::GameCoreFacade::RogueEvent.IsInteractingWithKeeper();
}

} // namespace

Hands::Hands(TestGame& game, const Journal& journal, const Temper& temper, uint32_t seed)
    : game_(game), journal_(journal), temper_(temper), random_(seed), fingers_(game, OwnIndex()), bargains_(journal) {}

void Hands::EnterRoom() {
    bargains_.Forget();
    roomTime_ = Now();
    pauseTime_ = walksAt_ = 0;
    hasPaused_ = hasHesitated_ = false;
    pauseTaps_ = 0;
    keeper_.clear();
}

void Hands::Act() {
    // The exchange only runs for an open window, so keeper_ remembers the last keeper while
    // something else is open. Opening the same one again keeps the offers, and another one makes
    // bargains_ forget them.
    for (const std::string& keeper : ScreenCheck::KeepersWindows())
        if (game_.IsOpen(std::string_view(keeper)) && std::exchange(keeper_, keeper) != keeper) bargains_.Forget();
    const auto open = std::ranges::find_if(Windows, [this](const char* view) { return game_.Find(view) != nullptr; });
    const std::string window = open == Windows.end() ? "" : *open;
    // A question in front of a keeper's window counts as a change, and so does the return from it:
    // taps_ starts at 0 both times.
    if (std::exchange(window_, window) != window) {
        windowTime_ = Now();
        taps_ = 0;
        hesitatesUntil_ = 0;
    }
    if (battle::GameCoreFacade::RogueEvent.IsInteractingWithKeeper()) tradeTime_ = Now();
    if (!window.empty()) {
        Rest();
        if (game_.Find(window)) AnswerWindow(window); // a frame has passed
        return;
    }
    if (game_.IsOpen("ConnectTipsView") || WaitsForTheLastSecond()) return Rest();
    OpenPausePage();
    if (!HelpsSomebody()) fingers_.Act();
}

// --- walking

// Stands just out of the next keeper's reach, and steps up to him about when the others leave.
bool Hands::WaitsForTheLastSecond() {
    constexpr FP Distance = 1.2; // the hero walks on for some frames
    constexpr double LongestWait = 90;
    if (!temper_.isLate || !battle::GameEnvironment::IsInEventState() || Now() - roomTime_ > LongestWait) return false;
    // A walksAt_ of 0 means that the countdown hasn't come to its end in this room yet. At 1 or
    // less, a moment is drawn once: at 100 seconds, one between 100.5 and 101. Until then he
    // stands still, and afterwards this returns false for the rest of the room, so that he can
    // walk up.
    if (walksAt_ == 0 && game_.Find("ReadyCountdownView/text") && NumberIn(game_.Text("ReadyCountdownView/text")) <= 1)
        walksAt_ = Now() + std::uniform_real_distribution<>(0.5, 1)(random_);
    if (walksAt_ > 0) return Now() < walksAt_;
    const auto hero = battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MyOwnPlayer();
    const auto events = battle::GameSystemManager::Get<battle::RogueEventSubSystem>();
    for (int32_t i = 0; hero && i < events->GetEventCount(); i++) {
        const auto keeper = events->GetEvent(i)->shopKeeper;
        if (!keeper) continue;
        // With a trigger radius of 2 and a body radius of 0.5, he stops once he is nearer than 2.5
        // + 1.2 = 3.7.
        const FP reach = keeper->TriggerCircle().radius + hero->humanBody->Radius();
        if ((keeper->transform->Position() - hero->transform->Position()).Length() < reach + Distance) return true;
    }
    return false;
}

// True keeps Act from walking on, also when the button can't be tapped yet: the hero then stays
// beside the fallen player. If several are down, the one with the lowest index comes first.
bool Hands::HelpsSomebody() {
    constexpr FP Reach = 1.3;
    const auto creatures = battle::GameSystemManager::Get<battle::CreatureSubSystem>();
    const auto hero = creatures->MyOwnPlayer();
    if (!temper_.isHelpful || !hero || hero->IsGhost() || !hero->IsState(battle::CharacterState::Fighting))
        return false;
    for (int32_t i = 0; i < battle::RGDataManager::Instance().PlayerCount(); i++) {
        const auto fallen = creatures->GetPlayerCreature(i);
        if (i == OwnIndex() || !fallen || !fallen->IsState(battle::CharacterState::Knockdown)) continue;
        const FPVector3 place = fallen->transform->Position();
        if ((place - hero->transform->Position()).Length() > Reach) {
            fingers_.WalkTo(*hero, place);
            return true;
        }
        Rest();
        ui::Element* const button = game_.Find("BattleHUDView/rescueBtn");
        const auto point = button ? Elements::ReachablePoint(*button) : std::nullopt;
        if (point && Now() - tapTime_ > SecondsBetweenTaps) {
            tapTime_ = Now();
            fingers_.Tap(*point);
        }
        return true;
    }
    return false;
}

// Once in each room. The page is closed like any other window.
void Hands::OpenPausePage() {
    constexpr double SecondsUntilPause = 4;
    constexpr double LongestOpening = 3;
    constexpr int MostTaps = 3;
    if (hasPaused_ || Now() - roomTime_ < SecondsUntilPause) return;
    if (Now() - pauseTime_ < LongestOpening) return;
    // With the button in reach, the taps come about 4, 7 and 10 seconds after entering, and the
    // fault at 13, when the third has had its time too. Setting hasPaused_ ends the tries for this
    // room.
    if (pauseTaps_ == MostTaps) { // one tap may meet the end of a room or a speech
        hasPaused_ = true;
        return journal_.Fault("the pause page doesn't open");
    }
    ui::Element* const button = game_.Find("GameMainView/pauseBtn");
    const auto point = button ? Elements::ReachablePoint(*button) : std::nullopt;
    if (!point) return;
    fingers_.Tap(*point);
    pauseTime_ = Now();
    pauseTaps_++;
}

// --- windows

void Hands::AnswerWindow(const std::string& view) {
    constexpr double LongestFarewell = 3;
    if (view == "PauseView") hasPaused_ = true;
    // Act renews tradeTime_ while the hero deals with a keeper. A window that is still there more
    // than 3 seconds after that has been left behind. Clearing hesitatesUntil_ reports this once
    // and lets the taps go on.
    if (Now() < hesitatesUntil_ && Now() - tradeTime_ > LongestFarewell) {
        journal_.Fault(view + " has outlived its keeper");
        hesitatesUntil_ = 0;
    }
    // A player who has chosen a hero waits for it, also through an outage.
    constexpr double SecondsForNewHero = 5;
    const bool hasChosenHero = IsRevival(view) && taps_ > 0;
    // Starts the 5 seconds again for as long as the connection window is open, so they can only
    // run out after the outage.
    if (hasChosenHero && game_.IsOpen("ConnectTipsView")) tapTime_ = Now();
    const double pause = hasChosenHero ? SecondsForNewHero : SecondsBetweenTaps;
    // IsHesitating comes last because a true result uses up the room's one hesitation: it is asked
    // only when a tap would be due.
    if (Now() - tapTime_ < pause || Now() < hesitatesUntil_ || IsHesitating(view)) return;
    if (IsRevival(view) && taps_ == 0 && IsStanding()) return; // nobody would pay for that: ScreenCheck reports it
    if (view == "BattleResultView") {
        constexpr double SecondsOfReading = 4;
        if (Now() - windowTime_ < SecondsOfReading * OwnIndex()) return; // one after the other
        hasReadResult_ = true;
        tapTime_ = Now();
        return fingers_.Tap(ui::Root::Inst().Size() / 2);
    }
    TapSomething(view);
}

// Once in a room, at a question or with a look at the goods: only the countdown ends the trade then, and there may be
// nobody for whom it runs.
bool Hands::IsHesitating(std::string_view view) {
    constexpr double LongHesitation = 45;
    const std::set<std::string>& keepers = ScreenCheck::KeepersWindows();
    const auto isOpen = [this](std::string_view keeper) { return game_.IsOpen(keeper); };
    const bool isAsked = view == "MessageBoxView" && taps_ == 0 && std::ranges::any_of(keepers, isOpen);
    const bool isLooking = keepers.contains(std::string(view)) && taps_ > 0 && !bargains_.HasAccepted();
    if (!temper_.hesitates || hasHesitated_ || !(isAsked || isLooking) || !Is(isAsked ? 0.8 : 0.2)) return false;
    journal_.Tell("hesitates at " + (isAsked ? game_.Text("MessageBoxView/txtContent") : std::string(view)));
    hasHesitated_ = true;
    hesitatesUntil_ = Now() + LongHesitation;
    // HasAccepted is false from here on, so Choose answers a question with btnNo, and what the
    // countdown brings isn't measured against an old offer.
    bargains_.Forget();
    return true;
}

void Hands::TapSomething(std::string_view view) {
    constexpr int MostTaps = 60;
    constexpr double TapSeconds = 1.0 / 30;
    ui::Element* const window = game_.Find(view);
    if (!window) return;
    Controls controls;
    for (ui::Element* element : Elements::ShownIn(*window))
        if (Elements::IsControl(*element))
            if (const auto point = Elements::ReachablePoint(*element)) controls.emplace_back(element, *point);
    tapTime_ = Now();
    if (controls.empty()) return fingers_.Tap(ui::Root::Inst().Size() * Vector2{0.5f, 0.1f}); // beside it
    const auto [control, point] = controls[Choose(view, controls)];
    // A copy, since the window may be gone after the touch, and the fault below still needs the
    // name.
    const std::string name(control->Name());
    if (taps_++ == 0)
        journal_.Tell(Format("{0} is open{1}", view,
                             view == "MessageBoxView" ? ": " + game_.Text("MessageBoxView/txtContent") : ""));
    const bool isOffer = Bargains::IsOffer(*control);
    if (isOffer) {
        journal_.Tell("taps " + name);
        bargains_.Accept(*control);
    }
    // Without enough crumbs, a purchase is only decided by the answer to a question.
    const bool isAnswer = name == "btnYes" && bargains_.HasAccepted();
    // Called before the touch, if it is set: for btnYes after an accepted offer, and for offers
    // other than buyButton.
    if (onDecision && (isAnswer || (isOffer && name != "buyButton"))) onDecision();
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Elements::Touch(phase, point);
        game_.Client().application.Step(TapSeconds);
    }
    // Equality reports this once, at the 60th tap, although the tapping goes on.
    if (taps_ == MostTaps)
        journal_.Fault(Format("{0} taps don't close {1}; the last one was at {2}", taps_, view, name));
}

// Looks around for a while, and then leaves.
size_t Hands::Choose(std::string_view view, const Controls& controls) {
    // taps_ doesn't include the coming tap yet. With 4, five taps roam and the sixth looks for a
    // way out. In a revival window, six taps try to revive before the player gives up.
    const int tapsUntilLeaving = temper_.isThorough ? 12 : 4;
    constexpr int TriesToReturn = 6;
    const auto find = [&](std::initializer_list<std::string_view> names) {
        // The order of the names decides, not that of the controls: exit is taken before cancelBtn
        // wherever they are. The result controls.size() stands for none.
        for (const std::string_view name : names)
            for (size_t i = 0; i < controls.size(); i++)
                if (controls[i].first->Name() == name) return i;
        return controls.size();
    };
    size_t chosen = controls.size();
    if (view == "PauseView")
        chosen = find({"continueBtn"});
    else if (view == "MessageBoxView" && hasHesitated_ && !bargains_.HasAccepted())
        chosen = find({"btnNo"}); // Bargains has forgotten what the question is about
    else if (IsRevival(view) && taps_ < TriesToReturn)
        chosen = find({"BtnResurgence", "BtnFodderRevive", "BtnRevive"});
    else if (IsRevival(view))
        chosen = find({"FrameClose", "BtnAbandon"});
    else if (taps_ > tapsUntilLeaving)
        chosen = find({"exit", "cancelBtn", "btnYes", "BtnFinish", "BtnCancel"});
    // Also picks at random when none of the wanted buttons is there. The remainder needs at least
    // one control, and TapSomething has returned before if there is none.
    return chosen < controls.size() ? chosen : random_() % controls.size();
}

} // namespace client
