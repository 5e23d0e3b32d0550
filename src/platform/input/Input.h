// The player's input: touches, keys and game controllers. The state doesn't change during a frame.
//
//   for (const Touch& touch : Input::Touches()) ...
//   if (Input::IsKeyDown(Key::Escape)) ...
//
// On a desktop the mouse is the first finger. While the left Shift key is held, it is the second one and the first
// stays where it was. Positions are in pixels from the bottom left, y upwards; Screen::Flip converts them for the UI.
#pragma once

#include "platform/input/Key.h"
#include "platform/math/Rect.h"

#include <cstdint>
#include <optional>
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
    bool isOverUi = false; // set by the UI before the game's updates
};

// For text fields: keystrokes and typed text, in order.
struct Keystroke {
    Key key = Key::None; // by its letter, unlike elsewhere; None: text
    std::string text;
    bool isShift = false;
    bool isControl = false;
    bool isRepeat = false;
};

// Letters that an input method is still composing, such as the sounds of a Chinese word. They aren't typed yet.
struct Composition {
    std::string text;
    int from = 0; // the next choice replaces the letters from here to the caret
    int caret = 0;
    bool operator==(const Composition&) const = default;
};

class Input {
public:
    static const std::vector<Touch>& Touches();
    // If off, only the first finger is reported.
    static void SetMultiTouch(bool isOn);

    // The first finger or the left mouse button, anywhere on the screen. The mouse position is valid also while no
    // button is down.
    static bool IsPointerDown(); // went down in this frame
    static bool IsPointerUp();
    static bool IsPointerHeld();
    static Vector2 PointerPosition();
    static bool IsPointerOverUi();
    // Mouse buttons are 0 to 2.
    static bool IsButtonDown(int button);
    static Vector2 Wheel();

    // Whether the player has real keys, not only those that the system draws on a touch screen.
    static bool HasKeyboard();
    static bool IsKeyDown(Key key); // went down in this frame
    static bool IsKeyHeld(Key key);
    static const std::vector<Keystroke>& Keystrokes();
    // While there is a caret, keys produce text, through an input method if the language needs one. The input method
    // shows its candidates beside the caret, whose place is in pixels from the top left.
    static void SetTyping(const std::optional<Rect>& caret);
    static const Composition& Composing();
    // Called when the player turns to another place. The text field keeps the letters that are being composed; if the
    // input method then types them itself, they are ignored.
    static void EndComposing();

    // From -1 to 1. Names: "Horizontal" and "Vertical" (left stick, arrows, WASD), "RightHorizontal" and
    // "RightVertical". Returns 0 for others.
    static float Axis(std::string_view name);
    // Of one controller, or of any if -1.
    static bool IsControllerButtonDown(int button, int controller = -1);

    // Results of the UI's hit test.
    static void SetOverUi(int32_t fingerId, bool isOverUi);
    static void SetPointerOverUi(bool isOverUi);
};

} // namespace platform
