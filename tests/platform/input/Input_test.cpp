/*
 * Feeds raw touches, keys, text and stick values in through Devices and checks what Input reports
 * after stepped frames. Events pile up between frames. A finger's beginning gets a frame to
 * itself, and what follows it waits for the next one, so that quick taps aren't lost. Keys differ:
 * a press and its release are both taken in one frame, and the press still shows in it.
 */
#include "platform/input/Input.h"

#include "platform/Application.h"
#include "platform/input/Devices.h"
#include "platform/loop/Loop.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

struct InputTest : testing::Test {
    // Runs a frame and returns its touches: "0B 1M".
    std::string Step() {
        application.Step();
        std::string text;
        // The phase's number picks the letter, so the letters must keep the order of TouchPhase.
        for (const Touch& touch : Input::Touches())
            text +=
                (text.empty() ? "" : " ") + std::to_string(touch.fingerId) + "BMSEC"[static_cast<size_t>(touch.phase)];
        return text;
    }
    Application application;
};

TEST_F(InputTest, EveryTouchIsSeenToBeginAndToEnd) {
    Devices::Touch(0, TouchPhase::Began, {10, 20});
    Devices::Touch(0, TouchPhase::Moved, {11, 20});
    Devices::Touch(0, TouchPhase::Ended, {12, 20});
    Devices::Touch(0, TouchPhase::Began, {50, 50}); // a second tap between the same two frames
    Devices::Touch(1, TouchPhase::Began, {70, 70});
    EXPECT_EQ(Step(), "0B 1B");
    EXPECT_TRUE(Input::IsPointerDown());
    EXPECT_EQ(Input::Touches()[0].position, (Vector2{10, 20}));
    // The move and the end share this frame, so the move shows only in the position; the second
    // tap must wait until the first is gone.
    EXPECT_EQ(Step(), "0E 1S");
    EXPECT_EQ(Input::Touches()[0].position, (Vector2{12, 20}));
    EXPECT_EQ(Input::Touches()[0].start, (Vector2{10, 20}));
    EXPECT_EQ(Step(), "1S 0B");
    Devices::Touch(1, TouchPhase::Moved, {71, 70});
    Devices::Touch(1, TouchPhase::Moved, {72, 70});
    EXPECT_EQ(Step(), "1M 0S");
    Devices::CancelTouches();
    EXPECT_EQ(Step(), "1C 0C");
    EXPECT_EQ(Step(), "");
}

TEST_F(InputTest, OneFingerCountsWhileMultiTouchIsOff) {
    Input::SetMultiTouch(false);
    Devices::Touch(0, TouchPhase::Began, {1, 1});
    Devices::Touch(1, TouchPhase::Began, {2, 2});
    EXPECT_EQ(Step(), "0B");
    // Finger 1 was refused at its start, so its end changes nothing.
    Devices::Touch(1, TouchPhase::Ended, {2, 2});
    EXPECT_EQ(Step(), "0S");
}

TEST_F(InputTest, TheUisHitTestComesBeforeTheGame) {
    bool wasOverUi = false;
    const auto ui = Loop::On(Phase::Input, [] { Input::SetOverUi(0, true); });
    const auto game = Loop::On(Phase::Update, [&wasOverUi] { wasOverUi = Input::Touches().at(0).isOverUi; });
    Devices::Touch(0, TouchPhase::Began, {1, 1});
    application.Step();
    EXPECT_TRUE(wasOverUi);
}

TEST_F(InputTest, KeysAreDownForOneFrameAndTextsKeepTheirOrder) {
    Devices::Press(Key::LeftShift, true);
    Devices::Press(Key::A, true);
    Devices::Type("A");
    Devices::Press(Key::A, false);
    Devices::Press(Key::Left, true);
    application.Step();
    EXPECT_TRUE(Input::IsKeyDown(Key::A));
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    // Shift, A, the text and Left count, in this order; the release of A doesn't.
    ASSERT_EQ(Input::Keystrokes().size(), 4u);
    EXPECT_TRUE(Input::Keystrokes()[1].isShift);
    EXPECT_EQ(Input::Keystrokes()[2].text, "A");
    application.Step();
    EXPECT_FALSE(Input::IsKeyDown(Key::A));
    EXPECT_FALSE(Input::IsKeyHeld(Key::A));
    EXPECT_TRUE(Input::IsKeyHeld(Key::LeftShift));
    EXPECT_TRUE(Input::Keystrokes().empty());
    // The held key outweighs the stick; once it is released, the stick's 0.5 gets through.
    Devices::Stick(3, 0, 0.5f);
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    Devices::Press(Key::Left, false);
    application.Step();
    EXPECT_EQ(Input::Axis("Horizontal"), 0.5f);
    EXPECT_EQ(Input::Axis("Sideways"), 0);
}

} // namespace
