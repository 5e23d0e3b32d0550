// Raw device events, on their way to Input. The window reports them here; tests use the same functions to simulate a
// player:
//
//   Devices::Touch(0, TouchPhase::Began, {100, 200});
//   application.Step();
//   Devices::Touch(0, TouchPhase::Ended, {100, 200});
//
// A touch or key that goes down and up between two frames is still reported down in one frame and up in the next.
#pragma once

#include "platform/input/Input.h"

namespace platform {

class Devices {
public:
    static void Touch(int32_t finger, TouchPhase phase, Vector2 position);
    static void CancelTouches();
    static void MovePointer(Vector2 position);
    static void Button(int button, bool isDown);
    static void Wheel(Vector2 by);
    // `letter` is what the keyboard's layout has in the key's place, if that differs.
    static void Press(Key key, bool isDown, bool isRepeat = false, Key letter = Key::None);
    static void Type(std::string text);
    // Replaces what an input method is composing. In letters; negative if the input method doesn't tell. Keys that go
    // down before the composition is empty again are ignored: they belong to the input method.
    static void Compose(std::string text, int from = -1, int length = -1);
    static void Stick(int controller, int axis, float value); // axes 0 to 3: left x and y, right x and y
    static void ControllerButton(int controller, int button, bool isDown);

private:
    friend class Application;
    friend class Gui;
    static void BeginFrame();

    // Input captured by developer panels, hidden from the game and the UI.
    static bool IsPanelPointerHeld();
    static bool IsPanelKeyHeld(Key key);
    static const std::vector<Keystroke>& PanelKeystrokes();
};

} // namespace platform
