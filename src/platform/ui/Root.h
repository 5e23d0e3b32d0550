// The root of the UI tree. Touches, time and keys enter here.
//
//   Root& root = Root::Inst();
//   root.AddChild(window);
//   root.Touch(0, TouchPhase::Began, {540, 900});      in the root's units; returns whether the UI took the touch
//   root.Update(unscaledSeconds);                      transitions, gestures, scrolling, then the layout
//   PaintOn(*picture, root.DrawFrame());               rebuilds the draw list only if something has changed
//   root.Connect();                                    alternative: lets the frame loop do all this
#pragma once

#include "base/Subscription.h"
#include "platform/input/Input.h"
#include "platform/math/Vector3.h"
#include "platform/ui/Component.h"

#include <algorithm>
#include <memory>
#include <string>

namespace platform {
struct DrawList;
}

namespace platform::ui {

class FrameDrawing;
class List;
class TextInput;
class Window;

class Root final : public Component {
public:
    Root();
    ~Root() override;

    // The client's root, created on first use. Tests call Reset to start with a new one.
    static Root& Inst();
    static void Reset();

    // Connects it to the frame loop, the input devices and the screen.
    void Connect();
    void Dispose() override;

    // Enlarges the design size in one direction so that it covers the screen.
    void SetScreen(int width, int height, Vector2 design = {1080, 1920});
    float UnitsToPixels() const { return pixelsPerUnit_; }
    // For distances that tell a drag from a click. A hand's slip is a matter of pixels in a small window; on a dense
    // screen, whose pixels are smaller than units, it is a matter of units.
    float UnitsOf(float pixels) const { return pixels / std::min(1.0f, pixelsPerUnit_); }
    // Projects a world point; the result is far off screen if no camera sees it.
    Vector2 WorldToRoot(Vector3 point) const;
    Vector2 ScreenToRoot(Vector2 pixelsFromTopLeft) const { return pixelsFromTopLeft / pixelsPerUnit_; }

    // Returns true if the touch hit a touchable element. The result holds for the whole frame.
    bool Touch(int id, TouchPhase phase, Vector2 point);
    bool IsTouchOnUI(int id) const;
    bool IsPointOnUI(Vector2 point) const;
    Vector2 LastPoint() const { return pointer_; }
    // The element hit by the touch that is being handled; valid only in its handlers.
    Maybe<Element> TouchTarget() const { return touchTarget_.Get(); }
    void CancelClick(int id = -1);
    // Whether the element's name is that of a closing button, or of the surface around a pop-up, which closes it, too.
    static bool ClosesWindow(const Element& element);
    // For buttons that belong to the game's controls: a window that opens under the player's taps ignores them at
    // first.
    void CountAsSceneTap(int id);
    // For keys that open a window on purpose: it takes taps at once.
    void ForgetSceneTaps();
    void Wheel(Vector2 point, float steps);

    void SetFocus(Element* element);
    Maybe<Element> Focus() const { return focus_.Get(); }
    void TypeText(std::string_view text);
    void PressKey(Key key, bool isShift = false);
    // With Control: copies, cuts, pastes or selects in the focused text field. Returns false for other keys.
    bool PressShortcut(Key key);

    void Update(float unscaledSeconds);
    double Time() const { return time_; }
    // Calls `step` with the progress, at least once with 1, then `done`. Runs in real time.
    [[nodiscard]] base::Subscription Animate(float seconds, base::Delegate<void(float)> step, Action done = {});
    [[nodiscard]] base::Subscription CallLater(float seconds, Action call) {
        return Animate(seconds, {}, std::move(call));
    }

    // Shows an element above all windows; a touch outside closes it.
    void ShowPopup(Ref<Element> popup, Element* below = nullptr);
    void HidePopup(Element* popup = nullptr);
    bool HasPopup() const { return !popups_.empty(); }

    // Returns the previous frame's list if nothing has changed.
    const DrawList& DrawFrame();
    bool NeedsDrawing() const { return needsDrawing_; }
    // Call while drawing an animation, so that the next frame is redrawn.
    void KeepMoving();

private:
    friend class Component;
    friend class Element;
    friend class List;
    friend class ScrollPane;
    friend class Transition;

    struct Finger;
    struct EndedTouch;
    struct Running;

    Finger* Find(int id);
    static Element* WindowOf(const std::vector<Ref<Element>>& path);
    static bool IsOnNewWindow(const Finger& finger, const std::vector<WeakRef<Element>>& before);
    bool IsSecondTapElsewhere(const Finger& finger);
    bool IsMeantForScene(const Finger& finger);
    void Remember(Finger& finger);
    void StopDragOf(Element* element);
    void Dispatch(EventType type, Finger& finger, Value data = {});
    void Begin(Finger& finger);
    void Move(Finger& finger);
    static ui::ScrollPane* PaneToDrag(const Finger& finger);
    void End(Finger& finger, bool isCanceled);
    void Click(Finger& finger);
    void Drag(Finger& finger);
    void Hover(Finger& finger, std::vector<Ref<Element>> path);
    static std::vector<Ref<Element>> PathOf(Element* element);
    static void Bubble(EventContext& context);
    void SettleLater(List* list);
    void Arrange();

    void ReadInput();
    void TellCaret() const;
    void DrawWindows(Canvas& canvas);

    std::vector<base::Subscription> connections_;
    std::vector<std::unique_ptr<Finger>> fingers_;
    std::unique_ptr<EndedTouch> lastTouch_;
    WeakRef<Element> touchTarget_;
    WeakRef<Element> focus_;
    Vector2 pointer_{-1, -1};
    std::vector<Ref<Element>> popups_;

    std::vector<WeakRef<Transition>> transitions_;
    std::vector<WeakRef<ui::ScrollPane>> panes_;
    std::vector<WeakRef<List>> unsettled_;
    std::vector<std::shared_ptr<Running>> running_;
    double time_ = 0;
    Vector2 design_;
    float pixelsPerUnit_ = 1;
    std::unique_ptr<FrameDrawing> frame_;
    WeakRef<Element> cover_; // the topmost window that filled the screen in the last frame
    bool needsDrawing_ = true;
    bool isMoving_ = false;
};

} // namespace platform::ui
