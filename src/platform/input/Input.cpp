/*
 * Queues device events as they arrive and turns them into the frame's input when
 * Devices::BeginFrame runs. The Devices functions append touches, key changes and keystrokes to
 * waiting lists in one shared InputState; BeginFrame applies them, and the Input functions then
 * read the result. Pointer moves, stick values and compositions skip the queues and count at once.
 * Touches that begin on a developer panel, and keys while a panel has the focus, are kept from the
 * game's touch and key queries.
 */
#include "platform/input/Input.h"

#include "base/Utf8.h"
#include "platform/Application.h"
#include "platform/gui/Gui.h"
#include "platform/input/Devices.h"
#include "platform/screen/Screen.h"

#include <SDL2/SDL_keyboard.h>

#include <algorithm>
#include <array>
#include <map>
#include <set>

namespace platform {

namespace {

struct TouchEvent {
    int32_t finger;
    TouchPhase phase;
    Vector2 position;
};
struct KeyEvent {
    Key key;
    bool isDown;
};

// The state of keys or buttons. If one changes twice between frames, the second change is kept for the next frame.
template <class K>
struct Switches {
    std::set<K> held;
    std::set<K> down; // in this frame
    std::set<K> up;
    // In order of arrival; true means down.
    std::vector<std::pair<K, bool>> waiting;

    void BeginFrame() {
        down.clear();
        up.clear();
        std::set<K> changed;
        // Applies at most one change per key. With the key up and {down, up} waiting, this frame
        // sees it go down and the up stays in the list, so even the shortest press is held for a
        // frame.
        std::erase_if(waiting, [&](const std::pair<K, bool>& event) {
            const auto& [key, isDown] = event;
            // An event that repeats the key's present state is dropped and doesn't use up its one
            // change.
            if (held.contains(key) == isDown) return true;
            if (!changed.insert(key).second) return false;
            (isDown ? down : up).insert(key);
            if (isDown)
                held.insert(key);
            else
                held.erase(key);
            return true;
        });
    }
};

struct InputState {
    // A touch that ended stays here for the one frame that reports it.
    std::vector<Touch> touches;
    std::vector<TouchEvent> waitingTouches;
    bool isMultiTouch = true;
    Switches<Key> keys;
    Switches<int> buttons;
    // By controller and button, in that order.
    Switches<std::pair<int, int>> controllerButtons;
    std::set<int32_t> panelFingers; // touches that began on a developer panel
    bool isForPanels = false;       // keyboard input goes to the panel with the focus
    std::vector<Keystroke> panelKeystrokes;
    bool isTyping = false;
    std::optional<Rect> caret; // as the input method knows it
    Composition composition;
    std::string endedComposition; // some input methods also type it themselves
    std::vector<Keystroke> keystrokes;
    std::vector<Keystroke> waitingKeystrokes;
    Vector2 pointer;
    bool isPointerOverUi = false;
    Vector2 wheel;
    Vector2 waitingWheel;
    std::map<int, std::array<float, 4>> sticks;
};

InputState& State() {
    return Application::Service<InputState>();
}

bool IsOver(TouchPhase phase) {
    return phase == TouchPhase::Ended || phase == TouchPhase::Canceled;
}

void UpdateTouches(InputState& state) {
    std::erase_if(state.touches, [](const Touch& touch) { return IsOver(touch.phase); });
    for (Touch& touch : state.touches) touch.phase = TouchPhase::Stationary;

    std::set<int32_t> turned; // touches that began or ended in this frame; their next events wait for the next frame
    std::erase_if(state.waitingTouches, [&](const TouchEvent& event) {
        if (turned.contains(event.finger)) return false;
        // A panel claims a finger when it goes down and keeps it until it lifts, even if it slides
        // off the panel.
        if (event.phase == TouchPhase::Began && Gui::WantsTouch(event.position))
            state.panelFingers.insert(event.finger);
        if (state.panelFingers.contains(event.finger)) {
            state.pointer = event.position;
            if (event.phase == TouchPhase::Began || IsOver(event.phase)) turned.insert(event.finger);
            if (IsOver(event.phase)) state.panelFingers.erase(event.finger);
            return true;
        }
        const auto touch = std::find_if(state.touches.begin(), state.touches.end(),
                                        [&](const Touch& one) { return one.fingerId == event.finger; });
        if (event.phase == TouchPhase::Began) {
            // With multi-touch off, a finger counts only while the list is empty. The later events
            // of one that didn't count find no touch below and are dropped.
            const bool counts = state.isMultiTouch || state.touches.empty();
            if (touch != state.touches.end() || !counts) return true;
            state.touches.push_back({event.finger, event.phase, event.position, event.position});
            turned.insert(event.finger);
            return true;
        }
        if (touch == state.touches.end()) return true;
        // Several moves in one frame merge into one with the last position.
        if (event.position != touch->position) touch->phase = TouchPhase::Moved;
        touch->position = event.position;
        // The end replaces Moved. If Began, Moved and Ended all arrive between two frames, the
        // first frame reports Began and the next one only Ended, at the final position.
        if (IsOver(event.phase)) {
            touch->phase = event.phase;
            turned.insert(event.finger);
        }
        return true;
    });
    // While there are touches, the first one sets the pointer again in every frame. After that the
    // last position stays until something else moves it.
    if (!state.touches.empty()) state.pointer = state.touches.front().position;
}

// The oldest touch in the list, or null. When the first finger is gone, the next one takes over as
// the pointer.
const Touch* First() {
    const auto& touches = State().touches;
    return touches.empty() ? nullptr : &touches.front();
}

} // namespace

void Devices::BeginFrame() {
    InputState& state = State();
    UpdateTouches(state);
    state.keys.BeginFrame();
    state.buttons.BeginFrame();
    state.controllerButtons.BeginFrame();
    // Asked once per frame, so that all keys of a frame go either to a panel or to the game.
    state.isForPanels = Gui::WantsKeys();
    state.keystrokes = std::exchange(state.waitingKeystrokes, {});
    // The keystrokes are moved, not copied, so the game and the panel never both get them.
    state.panelKeystrokes = state.isForPanels ? std::exchange(state.keystrokes, {}) : std::vector<Keystroke>();
    state.wheel = std::exchange(state.waitingWheel, {});
}

bool Devices::IsPanelPointerHeld() {
    return !State().panelFingers.empty();
}
// Key states are recorded once for both sides, and isForPanels decides who sees them.
// Input::IsKeyHeld tests the opposite.
bool Devices::IsPanelKeyHeld(Key key) {
    return State().isForPanels && State().keys.held.contains(key);
}
const std::vector<Keystroke>& Devices::PanelKeystrokes() {
    return State().panelKeystrokes;
}

void Devices::Touch(int32_t finger, TouchPhase phase, Vector2 position) {
    State().waitingTouches.push_back({finger, phase, position});
}
// Waiting events are dropped, so a touch whose Began was still waiting is never reported. Listed
// touches are canceled at their last position in the next frame.
void Devices::CancelTouches() {
    InputState& state = State();
    state.waitingTouches.clear();
    for (const auto& touch : state.touches)
        state.waitingTouches.push_back({touch.fingerId, TouchPhase::Canceled, touch.position});
}
void Devices::MovePointer(Vector2 position) {
    State().pointer = position;
}
void Devices::Button(int button, bool isDown) {
    State().buttons.waiting.emplace_back(button, isDown);
}
// Events between two frames add up, and BeginFrame takes the sum.
void Devices::Wheel(Vector2 by) {
    State().waitingWheel += by;
}
void Devices::Press(Key key, bool isDown, bool isRepeat, Key letter) {
    InputState& state = State();
    // Releases still pass, or a key held since before the composition would stay held.
    if (isDown && !state.composition.text.empty()) return;
    // A repeat changes no key state but still yields a keystroke below.
    if (!isRepeat) state.keys.waiting.emplace_back(key, isDown);
    if (!isDown) return;
    // Text that follows a new key press is new, even if it equals the ended composition.
    state.endedComposition.clear();
    // The modifiers as of this event, not of the last frame: waiting changes are replayed over the
    // held keys. If Left Shift and Tab go down between the same two frames, Tab's keystroke has
    // isShift set although `held` doesn't contain Shift yet.
    const auto isHeld = [&state](Key one, Key other) {
        bool held = state.keys.held.contains(one) || state.keys.held.contains(other);
        for (const auto& [key, isDown] : state.keys.waiting)
            if (key == one || key == other) held = isDown;
        return held;
    };
    // If the layout has Q in A's place, the key state above gets A and the keystroke gets Q.
    state.waitingKeystrokes.push_back({letter == Key::None ? key : letter,
                                       {},
                                       isHeld(Key::LeftShift, Key::RightShift),
                                       isHeld(Key::LeftControl, Key::RightControl),
                                       isRepeat});
}
// Ignores text that repeats what EndComposing has just ended. The memory serves for one
// comparison: after "ni" was ended, a first "ni" is ignored and a second one is typed.
void Devices::Type(std::string text) {
    if (!text.empty() && std::exchange(State().endedComposition, {}) == text) return;
    State().waitingKeystrokes.push_back({Key::None, std::move(text)});
}
// Turns a start and a length into a range within the text. With 5 letters, from 1 and length 2
// give 1 to 3, and length 9 stops at 5. A negative start puts both ends after the last letter, so
// nothing is marked for replacement.
void Devices::Compose(std::string text, int from, int length) {
    const int count = static_cast<int>(base::ToLetters(text).size());
    const int first = from < 0 ? count : std::min(from, count);
    // An empty composition keeps the remembered text, which Type may still have to recognise.
    if (count > 0) State().endedComposition.clear();
    State().composition = {std::move(text), first, std::clamp(first + std::max(length, 0), first, count)};
}
// Other axes are dropped, as the array has four places. A controller's first event creates its
// entry with the other axes at 0.
void Devices::Stick(int controller, int axis, float value) {
    if (axis >= 0 && axis < 4) State().sticks[controller][static_cast<size_t>(axis)] = value;
}
void Devices::ControllerButton(int controller, int button, bool isDown) {
    State().controllerButtons.waiting.push_back({{controller, button}, isDown});
}

const std::vector<Touch>& Input::Touches() {
    return State().touches;
}
void Input::SetMultiTouch(bool isOn) {
    State().isMultiTouch = isOn;
}
bool Input::IsPointerDown() {
    return First() && First()->phase == TouchPhase::Began;
}
bool Input::IsPointerUp() {
    return First() && IsOver(First()->phase);
}
// True from the frame with Began on, and false in the one with Ended or Canceled.
bool Input::IsPointerHeld() {
    return First() && !IsOver(First()->phase);
}
Vector2 Input::PointerPosition() {
    return State().pointer;
}
bool Input::IsPointerOverUi() {
    return State().isPointerOverUi;
}
bool Input::IsButtonDown(int button) {
    return State().buttons.down.contains(button);
}
Vector2 Input::Wheel() {
    return State().wheel;
}
bool Input::HasKeyboard() {
    return Application::Current().Options().hasWindow && !SDL_HasScreenKeyboardSupport();
}
bool Input::IsKeyDown(Key key) {
    return !State().isForPanels && State().keys.down.contains(key);
}
bool Input::IsKeyHeld(Key key) {
    return !State().isForPanels && State().keys.held.contains(key);
}
const std::vector<Keystroke>& Input::Keystrokes() {
    return State().keystrokes;
}
// Starts and stops SDL's text input only when typing begins or ends, so repeated calls with the
// same caret do no more work. Without a window only the state changes.
void Input::SetTyping(const std::optional<Rect>& caretOfUi) {
    InputState& state = State();
    std::optional<Rect> caret = caretOfUi;
    // The UI's caret goes first. For a panel's text, a strip at the pointer stands in for the
    // caret.
    if (!caret && Gui::WantsText()) caret = Rect::Of(Screen::Flip(state.pointer), {1, 40});
    const bool wasTyping = std::exchange(state.isTyping, caret.has_value());
    if (!caret) state.composition = {};
    if (!Application::Current().Options().hasWindow) return;
    if (!caret) {
        if (wasTyping) SDL_StopTextInput();
        return;
    }
    // Only a changed place is sent. Without a focused window it isn't recorded either, so a later
    // call still sends it.
    if (SDL_Window* window = SDL_GetKeyboardFocus(); window && state.caret != caret) {
        int width = 0;
        SDL_GetWindowSize(window, &width, nullptr);
        // SDL expects window units, which can differ from pixels: with a window 400 units wide and
        // a screen of 800 pixels the scale is 0.5, and x = 100 becomes 50. The lower bound of 1
        // avoids a division by 0.
        const float scale = static_cast<float>(width) / static_cast<float>(std::max(Screen::Width(), 1));
        const auto toWindow = [scale](float pixels) { return static_cast<int>(std::lround(pixels * scale)); };
        // A thin caret must not round away: at a scale of 0.25, a width of 1 gives 0 and is raised
        // to 1.
        const SDL_Rect place{toWindow(caret->x), toWindow(caret->y), std::max(toWindow(caret->width), 1),
                             std::max(toWindow(caret->height), 1)};
        SDL_SetTextInputRect(&place);
        state.caret = caret;
    }
    if (!wasTyping) SDL_StartTextInput();
}
const Composition& Input::Composing() {
    return State().composition;
}
void Input::EndComposing() {
    // Remembered before the restart below, so that Type can recognise the text if the input method
    // sends it. isTyping stays true throughout.
    State().endedComposition = std::exchange(State().composition, {}).text;
    if (State().endedComposition.empty() || !Application::Current().Options().hasWindow) return;
    SDL_StopTextInput();
    SDL_StartTextInput();
}

float Input::Axis(std::string_view name) {
    struct Named {
        std::string_view name;
        size_t axis;
        Key less[2];
        Key more[2];
    };
    static constexpr Named axes[] = {
        {"Horizontal", 0, {Key::A, Key::Left}, {Key::D, Key::Right}},
        {"Vertical", 1, {Key::S, Key::Down}, {Key::W, Key::Up}},
        {"RightHorizontal", 2, {}, {}},
        {"RightVertical", 3, {}, {}},
    };
    const auto axis =
        std::find_if(std::begin(axes), std::end(axes), [name](const Named& one) { return one.name == name; });
    if (axis == std::end(axes)) return 0;
    const auto isHeld = [](const Key(&keys)[2]) { return Input::IsKeyHeld(keys[0]) || Input::IsKeyHeld(keys[1]); };
    // Opposite keys cancel out: A and D together give 0. IsKeyHeld hides keys that go to a panel,
    // but the sticks still count then.
    float value = static_cast<float>(isHeld(axis->more)) - static_cast<float>(isHeld(axis->less));
    // The strongest input wins. A held D gives 1, which a stick at 0.6 doesn't change; without
    // keys, sticks at -0.3 and 0.2 give -0.3.
    for (const auto& [controller, stick] : State().sticks)
        if (std::abs(stick[axis->axis]) > std::abs(value)) value = stick[axis->axis];
    return value;
}

bool Input::IsControllerButtonDown(int button, int controller) {
    const auto& down = State().controllerButtons.down;
    return std::any_of(down.begin(), down.end(), [=](const auto& one) {
        return one.second == button && (controller < 0 || one.first == controller);
    });
}

// The flag stays until it is set again, as UpdateTouches doesn't reset it. An unknown finger
// changes nothing.
void Input::SetOverUi(int32_t fingerId, bool isOverUi) {
    for (Touch& touch : State().touches)
        if (touch.fingerId == fingerId) touch.isOverUi = isOverUi;
}
void Input::SetPointerOverUi(bool isOverUi) {
    State().isPointerOverUi = isOverUi;
}

} // namespace platform
