// Each test has a new UI root with its own clock and touches.
#pragma once

#include "base/EngineLog.h"
#include "platform/ui/Members.h"
#include "platform/ui/Root.h"

#include <gtest/gtest.h>

namespace platform::ui {

// The helpers are static because they work on the one root; only log belongs to the test object.
class UiTest : public testing::Test {
protected:
    UiTest() { Root::Reset(); }
    ~UiTest() override { Root::Reset(); }

    // Splits the time into frames: 0.05 becomes 0.02, 0.02 and 0.01. The small limit stops
    // rounding leftovers from adding a frame. A frame of 0 would never end.
    static void Advance(float seconds, float frame = 0.02f) {
        for (; seconds > 1e-5f; seconds -= frame) Root::Inst().Update(std::min(seconds, frame));
    }
    static void Press(Vector2 at, int finger = 0) { Root::Inst().Touch(finger, TouchPhase::Began, at); }
    static void Move(Vector2 to, int finger = 0) { Root::Inst().Touch(finger, TouchPhase::Moved, to); }
    static void Lift(Vector2 at, int finger = 0) { Root::Inst().Touch(finger, TouchPhase::Ended, at); }
    static void Tap(Vector2 at) {
        Press(at);
        Lift(at);
    }
    static void Tap(Element* element) { Tap(element->GetMiddlePos()); }
    static void Drag(Vector2 from, Vector2 to, float seconds) {
        Press(from);
        // Rounds down, but to at least one step: 0.05 seconds make two moves, to the middle and to
        // the end.
        const int steps = std::max(1, static_cast<int>(seconds / 0.02f));
        for (int i = 1; i <= steps; i++) {
            // Time passes before each move, so the drag has a speed.
            Root::Inst().Update(0.02f);
            Move(Vector2::Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
        }
        Lift(to);
    }

    template <class T>
    static Ref<T> Add(Component* parent, std::string name, const Rect& place) {
        const Ref<T> element = base::Make<T>();
        element->SetName(std::move(name));
        element->SetSize(place.width, place.height);
        element->SetPosition(place.Corner());
        parent->AddChild(element);
        return element;
    }
    static Ref<Button> AddButton(Component* parent, std::string name, const Rect& place) {
        const Ref<Button> button = Add<Button>(parent, std::move(name), place);
        // The button has no content that could take touches for it.
        button->SetOpaque(true);
        return button;
    }

    std::string log; // events in order
    // The handler points to this fixture. The destructor resets the root before log is destroyed.
    EventHandler Note(std::string what) {
        return [this, what = std::move(what)] { log += what + " "; };
    }
};

} // namespace platform::ui
