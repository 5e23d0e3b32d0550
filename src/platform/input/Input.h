// What the player does: fingers, keys, a game controller. All of it stays the same for a whole frame.
//
//   for (const Touch& touch : Input::Touches()) ...
//   if (Input::IsKeyDown(Key::Escape)) ...
//
// On a desktop the mouse is the first finger, and the second one while the left Alt key is held: the first then stays
// where it was. Positions are pixels from the bottom left, y upwards; Screen::Flip turns them for the UI.
#pragma once

#include "platform/input/Key.h"
#include "platform/math/Vector2.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

enum class TouchPhase : int32_t { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int32_t fingerId = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position;
    Vector2 start;         // where it began
    bool isOverUi = false; // told by the UI before the game's updates
};

// For text fields: what was typed, in order.
struct Keystroke {
    Key key = Key::None; // none: a text
    std::string text;
    bool isShift = false;
    bool isControl = false;
    bool isRepeat = false;
};

class Input {
public:
    static const std::vector<Touch>& Touches();
    // Off: only the first finger counts.
    static void SetMultiTouch(bool isOn);
    static bool IsMultiTouch();

    // The first finger or the left mouse button, anywhere on the screen. The mouse has a place also while it is up.
    static bool IsPointerDown(); // went down in this frame
    static bool IsPointerUp();
    static bool IsPointerHeld();
    static Vector2 PointerPosition();
    static bool IsPointerOverUi();
    // Mouse buttons 0 to 2, and how far the wheel turned.
    static bool IsButtonDown(int button);
    static Vector2 Wheel();

    static bool IsKeyDown(Key key); // went down in this frame
    static bool IsKeyHeld(Key key);
    static const std::vector<Keystroke>& Keystrokes();
    // While a text field has the focus: keys become texts, by an input method where the language needs one.
    static void SetTyping(bool isOn);

    // -1 to 1: "Horizontal" and "Vertical" (left stick, arrows, WASD), "RightHorizontal" and "RightVertical". Others: 0.
    static float Axis(std::string_view name);
    // Of one controller, or of any (-1).
    static bool IsControllerButtonDown(int button, int controller = -1);

    // The UI's hit test.
    static void SetOverUi(int32_t fingerId, bool isOverUi);
    static void SetPointerOverUi(bool isOverUi);
};

} // namespace platform
