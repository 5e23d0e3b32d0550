/*
 * Taps the controls that show a red dot in the top window until none has taps left. Follow looks
 * up the top window again after every tap, since a tap can open or close one. TapOneOf picks the
 * next control, Tap touches it, and tapped_ counts the taps by place for the length of one Follow.
 * Lit is separate: it reads the tree of dots and not the screen.
 */
#include "year/RedDots.h"

#include "client/features/progress/reddots/RedPointController.h"
#include "client/support/Elements.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Words.h"

#include <algorithm>
#include <functional>

namespace client {

namespace {

constexpr int TapsAtAClaim = 3; // claims and upgrades can be repeated

const FGUIBase* TopWindow() {
    return dynamic_cast<const FGUIBase*>(UIManager::Instance().PeekUI().Get());
}

// A dot is a controller whose name has the word red or notice, or ends with new. The page named
// Active counts at any index. Otherwise index 1 counts, unless its page is named InActive, as when
// the two pages are in reverse order.
bool ShowsDot(ui::Element& element) {
    const ui::Component* component = element.AsComponent();
    return component && std::ranges::any_of(component->Controllers(), [](const Ref<ui::Controller>& controller) {
               const auto words = ui::WordsOf(controller->Name());
               const bool isDot = ui::Has(words, {"red", "notice"}) || (!words.empty() && words.back() == "new");
               return isDot && (controller->SelectedPage() == "Active" ||
                                (controller->SelectedIndex() == 1 && controller->SelectedPage() != "InActive"));
           });
}

// Cells with rewards only show what is in them.
bool CanClaim(std::string_view name) {
    const auto words = ui::WordsOf(name);
    return ui::Has(words, {"btn", "button"}) &&
           ui::Has(words,
                   {"reward", "get",   "receive", "claim",      "gain",     "open",   "activate", "upgrade", "sign",
                    "free",   "yes",   "confirm", "strengthen", "ascend",   "awaken", "quick",    "quickly", "all",
                    "draw",   "equip", "buy",     "purchase",   "exchange", "unlock", "morph"});
}

// Would leave the account or the program, or start a run.
bool LeadsAway(std::string_view name) {
    return ui::Has(ui::WordsOf(name), {"recycle", "reset", "logout", "exit", "quit", "bind", "language", "server",
                                       "fight", "go", "delete", "account", "share", "ad"});
}

// Joins the names and child indexes of the element and up to six ancestors, outermost first, as in
// "list#2/cell#0/btnGet#1/". The index tells apart cells that have the same name.
std::string PlaceOf(const ui::Element& element) {
    constexpr int Depth = 7;
    std::string place;
    const ui::Element* at = &element;
    for (int i = 0; at && i < Depth; i++) {
        std::string name = at->Name();
        const ui::Component* parent = at->Parent() ? at->Parent()->AsComponent() : nullptr;
        if (parent) name += Format("#{0}", parent->GetChildIndex(at));
        place = name + "/" + place;
        at = at->Parent().Get();
    }
    return place;
}

} // namespace

// Goes down through active children only and lists a dot when none of its children is active. If a
// and its child b are lit, the result has "a/b" but not "a".
std::vector<std::string> RedDots::Lit() {
    std::vector<std::string> lit;
    const std::function<void(const RedPoint&, const std::string&)> walk = [&](const RedPoint& dot,
                                                                              const std::string& path) {
        bool hasLitChild = false;
        for (const Ref<RedPoint>& child : dot.Children())
            if (child->Active()) {
                hasLitChild = true;
                walk(*child, path.empty() ? child->Name() : path + "/" + child->Name());
            }
        if (!hasLitChild && dot.Active()) lit.push_back(path);
    };
    if (const auto* root = dynamic_cast<const RedPoint*>(RedPointController::Instance().Search("").Get()))
        walk(*root, "");
    return lit;
}

std::vector<RedDots::Control> RedDots::ControlsOf(const FGUIBase& window, bool withDot) {
    std::vector<Control> controls;
    if (!window.ContentPanel() || !window.ContentPanel()->IsShown()) return controls;
    for (ui::Element* element : Elements::ShownIn(*window.ContentPanel())) {
        if (withDot) {
            constexpr int MostLevels = 5; // between a dot and its button
            if (!ShowsDot(*element)) continue;
            // Climbs at most five parents. The element can end up null or still not be a control,
            // so both are tested again below.
            for (int level = 0; level < MostLevels && element && !Elements::IsControl(*element); level++)
                element = element->Parent().Get();
        }
        if (element && Elements::IsControl(*element) && !LeadsAway(element->Name()))
            controls.push_back({element, window.Name() + ":" + PlaceOf(*element)});
    }
    return controls;
}

bool RedDots::Tap(ui::Element& element) {
    // Keeps the element alive through the frames run below, which may take it out of its window.
    const Ref<ui::Element> kept(&element);
    auto point = Elements::ReachablePoint(element);
    if (!point) {
        Elements::ScrollIntoView(element);
        game_.Run(0.1);
        point = kept->IsShown() ? Elements::ReachablePoint(element) : std::nullopt;
    }
    if (!point) return false;
    Elements::Touch(TouchPhase::Began, *point);
    game_.Step(1.0 / 30);
    Elements::Touch(TouchPhase::Ended, *point);
    game_.Settle();
    game_.Run(0.3);
    return true;
}

bool RedDots::TapOneOf(const std::vector<Control>& controls, bool onlyClaims) {
    for (const Control& control : controls) {
        const bool isClaim = CanClaim(control.element->Name());
        if (onlyClaims && !isClaim) continue;
        int& taps = tapped_[control.key];
        // The count rises before the tap, even if Tap then finds no point to touch. A control out
        // of reach thus uses up its turns and can't hold up the others.
        if (taps < (isClaim && !onlyClaims ? TapsAtAClaim : 1) && (taps++, Tap(*control.element))) return true;
    }
    return false;
}

bool RedDots::Follow(int mostTaps) {
    tapped_.clear();
    int taps = 0;
    // Closing a window or declining to pay is a step but not a tap, so steps have their own limit:
    // 120 for 60 taps.
    for (int steps = 0; steps < 2 * mostTaps && taps < mostTaps && game_.IsInHall(); steps++) {
        const FGUIBase* window = TopWindow();
        if (!window) break;
        if (!paysMoney_ && window->ID == NamedView("PreMessageBoxView")) { // asks to pay
            game_.Tap("PreMessageBoxView/btnNo");
            continue;
        }
        const bool isHall = window->ID == NamedView("HallView");
        // Dots come first, then the window's claim buttons without one. In the hall only dots are
        // followed.
        if (TapOneOf(ControlsOf(*window, true), false) || (!isHall && TapOneOf(ControlsOf(*window, false), true))) {
            taps++;
            continue;
        }
        // Nothing left in the hall means done. Any other window is closed, and the one below it
        // gets its turn.
        if (isHall) return true;
        game_.BackOutUntil([&] { return TopWindow() != window; });
    }
    game_.ReturnToHall();
    return false;
}

} // namespace client
