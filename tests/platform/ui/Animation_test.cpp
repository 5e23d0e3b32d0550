/*
 * Plays transitions, switches controller pages and moves progress bars on the shared UI root, and
 * checks both the state of the elements and the order of the callbacks. Handlers append words to
 * the fixture's log, so a single string comparison shows what ran, how often and in which order.
 * Advance and Update move the time; page changes and taps take effect at once. Stage adds a box
 * with a child and a transition to the common fixture.
 */
#include "platform/ui/Gears.h"
#include "platform/ui/Loader.h"
#include "platform/ui/UiTest.h"

namespace platform::ui {
namespace {

// Both numbers get the same value and the ease is linear, so a track's value can be read straight
// from the time: a key of 0 at 0 s and one of 1 at 1 s give 0.5 at 0.5 s.
TransitionKey At(float time, float value, std::string label = {}) {
    TransitionKey key;
    key.time = time;
    key.numbers = {value, value};
    key.ease = Ease::Linear;
    key.label = std::move(label);
    return key;
}

struct Stage : UiTest {
    // The transition fades the child in over one second. It has to be added to the box, whose
    // child the track names, before a test plays it.
    Stage() {
        box = Add<Component>(&Root::Inst(), "box", {0, 0, 100, 100});
        child = Add<Graph>(box, "child", {10, 10, 20, 20});
        transition = base::Make<Transition>("in");
        transition->AddTrack({child, TrackKind::Alpha, false, {At(0, 0), At(1, 1)}, {}});
        transition->AddLabel("Next", 0.4f);
        transition->AddLabel("End", 1.5f); // after the last key
        box->AddTransition(transition);
    }
    Action Say(std::string what) {
        return [this, what = std::move(what)] { log += what + " "; };
    }
    Ref<Component> box;
    Ref<Graph> child;
    Ref<Transition> transition;
};

TEST_F(Stage, HooksRunOnceAPassAndBeforeTheCompletion) {
    transition->SetHook("Next", Say("next"));
    transition->SetHook("End", Say("end"));
    // Logs which state the callback sees: the transition no longer counts as playing when its
    // completion runs.
    transition->Play([this] { log += transition->IsPlaying() ? "playing " : "done "; });
    EXPECT_TRUE(transition->IsPlaying());
    EXPECT_EQ(child->Alpha(), 0) << "the first state shows at once";
    Advance(0.5f);
    EXPECT_EQ(log, "next ");
    EXPECT_NEAR(child->Alpha(), 0.5f, 0.01f);
    // The frame passes the last key at 1 s and the label at 1.5 s. The hook there still runs, and
    // before the completion.
    Root::Inst().Update(10); // a single long frame
    EXPECT_EQ(log, "next end done ");
    EXPECT_FALSE(transition->TrySetHook("Nowhere", Say("never")));
    EXPECT_THROW(transition->SetHook("Nowhere", Say("never")), base::ArgumentException);

    log.clear();
    transition->Play(Say("first"));
    // The completion of the first play is dropped, not called early, so "first" is missing from
    // the log.
    transition->Play(Say("second"));
    Advance(2);
    EXPECT_EQ(log, "next end second ") << "a new play takes the place of the running one";
}

TEST_F(Stage, ATransitionOfNoLengthStillRunsItsHooksAndCompletes) {
    const Ref<Transition> empty = base::Make<Transition>("empty");
    empty->AddLabel("fx", 0);
    box->AddTransition(empty);
    empty->SetHook("fx", Say("fx"));
    empty->Play(Say("done"));
    EXPECT_EQ(log, "") << "the completion comes on the frame loop";
    Root::Inst().Update(0.02f);
    EXPECT_EQ(log, "fx done ");
    // Three passes, with a delay of 0.1 s, fit into the 0.5 s below. The hook runs in each pass,
    // the completion once.
    empty->Play(3, 0.1f, Say("thrice"));
    Advance(0.5f);
    EXPECT_EQ(log, "fx done fx fx fx thrice ");
}

TEST_F(Stage, StoppingAndRestoring) {
    transition->Play(Say("never"));
    transition->Stop(); // replayed in the same frame, at normal speed
    transition->Play(Say("done"));
    Advance(0.2f);
    // With false the child stays where the animation had brought it, at 0.2. Without an argument,
    // as below, it jumps to the end value of 1. Neither calls the completion.
    transition->Stop(false);
    EXPECT_NEAR(child->Alpha(), 0.2f, 0.01f);
    // -1 plays without end, so it still runs after more than seven passes of the fade.
    transition->Play(-1, 0, Say("never"));
    Advance(7.3f);
    EXPECT_TRUE(transition->IsPlaying());
    transition->Stop();
    EXPECT_EQ(child->Alpha(), 1);
    child->SetAlpha(0.3f);
    transition->RecoverStateFromRestoreTargetState();
    EXPECT_EQ(child->Alpha(), 1) << "as it was before the first play";
    EXPECT_EQ(log, "");

    // A hook that stops its own transition with all callbacks isn't called again by that.
    transition->SetHook("Next", [this] {
        log += "next ";
        // The second true asks for the callbacks that are still due: the hook at "End" and then
        // the completion.
        transition->Stop(true, true);
    });
    transition->SetHook("End", Say("end"));
    transition->Play(Say("done"));
    Advance(2);
    EXPECT_EQ(log, "next end done ");
    box->Dispose();
    // The fixture's reference keeps the transition alive after its box is disposed, so it can
    // still be told to play.
    transition->Play(Say("late"));
}

TEST_F(Stage, APageChangesAllThatDependsOnItAtOnce) {
    const Ref<Controller> state = base::Make<Controller>("state", std::vector<std::string>{"hidden", "small", "large"});
    box->AddController(state);
    child->Gears().ShowOn(state, {1, 2});
    // Just page 2 has a position of its own. The other pages use the one the child had when the
    // gear was added, {10, 10}.
    child->Gears().Add(state, GearKind::Position, {{2, GearValue{{50, 60}, {}, {}}}});
    // A plus sign shows that the gears had already been applied when the handler ran.
    state->OnChanged().Add([&] { log += state->SelectedPage() + (child->IsVisibleInParent() ? "+ " : "- "); });
    EXPECT_FALSE(child->IsVisibleInParent());
    state->SetSelectedIndex(1);
    // Selecting the current page again raises no event, so "small" is logged once.
    state->SetSelectedIndex(1);
    state->SetSelectedPage("large");
    EXPECT_EQ(child->Position(), (Vector2{50, 60}));
    // The gears follow the silent change, but the handler isn't told.
    state->SetSelectedIndexSilently(0);
    EXPECT_FALSE(child->IsVisibleInParent());
    EXPECT_EQ(log, "small+ large+ ");

    // An invalid page is rejected, and the current page is kept.
    base::EngineLog::SetQuiet(true);
    state->SetSelectedIndex(7);
    state->SetSelectedPage("nowhere");
    base::EngineLog::SetQuiet(false);
    // There are pages 0 to 2, so 3 is the first index out of range.
    EXPECT_FALSE(state->TrySetSelectedIndex(3));
    EXPECT_EQ(state->SelectedIndex(), 0);

    // Values set by code are stored for the current page; values of an animation aren't.
    state->SetSelectedIndex(2);
    child->SetPosition({70, 80});
    state->SetSelectedIndex(1);
    EXPECT_EQ(child->Position(), (Vector2{10, 10}));
    state->SetSelectedIndex(2);
    EXPECT_EQ(child->Position(), (Vector2{70, 80}));

    // A handler may select another page.
    log.clear();
    // Set replaces the earlier handler. The nested change is reported after the outer one has
    // logged its page, and the outer page isn't reported again.
    state->OnChanged().Set([&] {
        log += state->SelectedPage() + " ";
        if (state->SelectedIndex() == 1) state->SetSelectedIndex(0);
    });
    state->SetSelectedIndex(1);
    EXPECT_EQ(log, "small hidden ");
}

TEST_F(UiTest, TabsChangeTheirPageBeforeTheClickIsHandled) {
    Root& root = Root::Inst();
    const Ref<Component> window = Add<Component>(&root, "window", {0, 0, 400, 400});
    const Ref<Controller> tab = base::Make<Controller>("tab", std::vector<std::string>{"bag", "shop"});
    window->AddController(tab);
    const Ref<Button> bag = AddButton(window, "bag", {0, 0, 100, 50});
    const Ref<Button> shop = AddButton(window, "shop", {100, 0, 100, 50});
    // Ties the button to a page: it is selected while that page is, and a tap on it selects the
    // page.
    bag->SetRelatedPage(tab, 0);
    shop->SetRelatedPage(tab, 1);
    shop->OnClick().Add([&] { log += tab->SelectedPage(); });
    EXPECT_TRUE(bag->IsSelected());
    Tap(shop);
    EXPECT_EQ(log, "shop");
    EXPECT_TRUE(shop->IsSelected() && !bag->IsSelected());

    const Ref<Button> lock = AddButton(window, "lock", {0, 100, 100, 50});
    lock->SetMode(ButtonMode::Check);
    lock->OnChanged().Add(Note("|changed"));
    lock->OnClick().Add([&] { log += lock->IsSelected() ? "on " : "off "; });
    // The code switches the button on and the tap switches it off, yet "changed" is logged just
    // once.
    lock->SetSelected(true);
    Tap(lock);
    // From here on a click still reaches the handler but leaves the state alone, so both clicks
    // below log "off".
    lock->SetChangeStateOnClick(false);
    Tap(lock);
    lock->FireClick();
    EXPECT_EQ(log, "shop|changed off off off ");
}

TEST_F(UiTest, ProgressMovesInRealTime) {
    const Ref<ProgressBar> bar = Add<ProgressBar>(&Root::Inst(), "bar", {0, 0, 100, 20});
    bar->SetMax(200);
    bar->SetValue(50);
    double seen = 0;
    bar->TweenValue(
        150, 0.5f, [&](double value) { seen = value; }, [&] { log += "done"; });
    Advance(0.25f);
    // Half of the 0.5 s has passed, so the bar is halfway from 50 to 150.
    EXPECT_NEAR(bar->Value(), 100, 1);
    EXPECT_EQ(bar->Value(), seen);
    Advance(0.3f);
    EXPECT_EQ(bar->Value(), 150);
    EXPECT_EQ(log, "done");
    bar->SetMin(150);
    // With equal limits the share would be 0 / 0, which must not reach the drawing.
    bar->SetMax(150);
    EXPECT_EQ(bar->Share(), 0) << "a bar without a range is empty";
    // Disposing the bar ends its tween without the completion, so "late" is not logged.
    bar->TweenValue(0, 1, {}, [&] { log += "late"; });
    bar->Dispose();
    Advance(2);
    EXPECT_EQ(log, "done");
}

} // namespace
} // namespace platform::ui
