// What the devices report, on its way to Input. The window writes here; so do tests, in place of a player:
//
//   Devices::Touch(0, TouchPhase::Began, {100, 200});
//   application.Step();
//   Devices::Touch(0, TouchPhase::Ended, {100, 200});
//
// A finger or key that goes down and up between two frames is still seen down in one frame and up in the next.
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
    static void Press(Key key, bool isDown, bool isRepeat = false);
    static void Type(std::string text);
    static void Stick(int controller, int axis, float value); // axes 0 to 3: left x and y, right x and y
    static void ControllerButton(int controller, int button, bool isDown);

private:
    friend class Application;
    friend class Gui;
    static void BeginFrame();

    // What developers' panels take for themselves: nobody else sees it.
    static bool IsPanelPointerHeld();
    static bool IsPanelKeyHeld(Key key);
    static const std::vector<Keystroke>& PanelKeystrokes();
};

} // namespace platform
