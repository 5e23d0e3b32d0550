#include "platform/ui/Root.h"

#include "base/Context.h"
#include "base/EngineLog.h"
#include "platform/draw/Canvas.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Camera.h"
#include "platform/screen/Screen.h"
#include "platform/system/Device.h"
#include "platform/time/Time.h"
#include "platform/ui/Button.h"
#include "platform/ui/Flow.h"
#include "platform/ui/FrameDrawing.h"
#include "platform/ui/List.h"
#include "platform/ui/ScrollPane.h"
#include "platform/ui/TextField.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace platform::ui {

namespace {

constexpr float DragStart = 5; // pixels before a touch moves a draggable element
constexpr double DoubleTapSeconds = 0.3;
constexpr float DoubleTapReach = 100; // units between the two taps
constexpr double TapSeconds = 0.4;    // a longer touch steers or holds
constexpr double SceneTapPause = 1;   // seconds without a tap, after which a new window takes taps
constexpr double SceneTapLimit = 2;   // seconds after which it takes them from a player who never pauses

struct RootHolder {
    Ref<Root> root;
};
Root* current = nullptr;

// When the player turns elsewhere, the letters stay as they are seen.
void KeepComposed(TextInput& input) {
    const std::string letters = Input::Composing().text;
    input.Compose({}); // also if the input method has ended in this frame
    if (letters.empty()) return;
    Input::EndComposing();
    input.Type(letters);
}

} // namespace

struct Root::Finger {
    int id;
    Vector2 point;
    Vector2 from;
    bool isOnUI = false;
    bool isClickCanceled = false;
    std::vector<Ref<Element>> path;     // elements at the start of the touch, innermost first
    std::vector<Ref<Element>> over;     // elements at its current position
    std::vector<Ref<Element>> captures; // elements that capture the touch
    std::vector<Ref<ui::ScrollPane>> panes;
    Ref<ui::ScrollPane> scrolled;
    Ref<Button> pressed;
    Ref<TextInput> input;
    Ref<Element> dragged;
    Vector2 dragOffset;
    bool isDragging = false;
    double lastMove = 0;
    double began = 0;
    bool isOnScene = false;                // it passed the UI, or is on a control of the game
    bool isIgnored = false;                // a new window was in the way
    std::vector<WeakRef<Element>> windows; // the root's children at the start of the touch
};

struct Root::EndedTouch {
    Vector2 point;
    double time;
    std::vector<WeakRef<Element>> windows;
    struct SceneTap {
        double time;
        std::vector<WeakRef<Element>> windows;
    };
    // The latest taps on the scene, and those that a new window has ignored. Forgotten with the first tap that the UI
    // takes.
    std::vector<SceneTap> scene = {};
    bool hasClicked = false;
    WeakRef<Element> clicked = {}; // the window in which it has clicked on something
};

struct Root::Running {
    float seconds;
    float elapsed;
    base::Delegate<void(float)> step;
    Action done;
    bool isOver = false;
};

Root::Root() : frame_(std::make_unique<FrameDrawing>()) {
    SetName("Root");
    SetScreen(1080, 1920);
    if (!current) current = this;
    TellScreen(true);
}

Root::~Root() {
    RemoveChildren();
    if (current == this) current = nullptr;
}

Root& Root::Inst() {
    if (!current) base::Context::Client().Get<RootHolder>().root = base::Make<Root>();
    return *current;
}

void Root::Reset() {
    auto& holder = base::Context::Client().Get<RootHolder>();
    if (const Ref<Root> root = std::exchange(holder.root, nullptr)) root->Dispose();
    current = nullptr;
}

void Root::Connect() {
    connections_.clear();
    connections_.push_back(Loop::On(Phase::Input, Bind<&Root::ReadInput>(this)));
    connections_.push_back(Loop::On(Phase::Update, Bind(this, [this] { Update(Time::UnscaledDelta()); })));
    connections_.push_back(Loop::On(Phase::Layout, Bind(this, [this] {
                                        Arrange();
                                        TellCaret();
                                    })));
    connections_.push_back(
        Screen::AddLayer(Layer::Ui, Bind(this, [this](Canvas& canvas) { canvas.Append(DrawFrame()); })));
}

void Root::ReadInput() {
    const Ref<Root> keep(this);
    const Vector2 screen = Screen::Size();
    if (Size() * pixelsPerUnit_ != screen) SetScreen(Screen::Width(), Screen::Height(), design_);
    for (const platform::Touch& touch : Input::Touches())
        Input::SetOverUi(touch.fingerId,
                         Touch(touch.fingerId, touch.phase, ScreenToRoot(Screen::Flip(touch.position))));
    const Vector2 pointer = ScreenToRoot(Screen::Flip(Input::PointerPosition()));
    Input::SetPointerOverUi(IsPointOnUI(pointer));
    if (const float wheel = Input::Wheel().y; wheel != 0) Wheel(pointer, wheel);
    if (focus_ && !focus_->IsShown()) SetFocus(nullptr); // its window has closed
    for (const Keystroke& stroke : Input::Keystrokes()) {
        if (stroke.key == Key::None)
            TypeText(stroke.text);
        else if (stroke.isControl && PressShortcut(stroke.key))
            continue;
        else if (!stroke.isControl || stroke.key != Key::Return) // with Control, the window handles the key
            PressKey(stroke.key, stroke.isShift);
    }
    if (auto* input = dynamic_cast<TextInput*>(focus_.Get())) input->Compose(Input::Composing());
}

void Root::TellCaret() const {
    auto* input = dynamic_cast<TextInput*>(focus_.Get());
    if (!input) return Input::SetTyping({});
    const Rect place = input->CaretPlace();
    const Vector2 corner = input->LocalToRoot(place.Corner()) * pixelsPerUnit_;
    const Vector2 end = input->LocalToRoot({place.Right(), place.Bottom()}) * pixelsPerUnit_;
    Input::SetTyping(Rect::Of(corner, end - corner));
}

void Root::Dispose() {
    connections_.clear();
    fingers_.clear();
    popups_.clear();
    running_.clear();
    Component::Dispose();
}

Vector2 Root::WorldToRoot(Vector3 point) const {
    const Camera* camera = Camera::Main();
    return camera ? ScreenToRoot(Screen::Flip(camera->WorldToScreen(point))) : Vector2{-1e5f, -1e5f};
}

void Root::SetScreen(int width, int height, Vector2 design) {
    const float w = static_cast<float>(width);
    const float h = static_cast<float>(height);
    design_ = design;
    pixelsPerUnit_ = std::min(w / design.x, h / design.y);
    SetSize({w / pixelsPerUnit_, h / pixelsPerUnit_});
    needsDrawing_ = true;
}

std::vector<Ref<Element>> Root::PathOf(Element* element) {
    std::vector<Ref<Element>> path;
    for (Element* one = element; one; one = one->parent_) path.emplace_back(one);
    return path;
}

void Root::Bubble(EventContext& context) {
    const std::vector<Ref<Element>>& path = context.Path();
    for (size_t i = path.size(); i > 0 && !context.isStopped; i--) {
        Element* one = path[i - 1];
        if (one->IsDisposed() || one->listeners_.empty()) continue;
        context.sender = path[i - 1];
        for (size_t k = 0; k < one->listeners_.size(); k++)
            if (one->listeners_[k].first == context.Type) one->listeners_[k].second->RunCapture(context);
    }
    for (const Ref<Element>& one : path) {
        if (context.isStopped) return;
        if (one->IsDisposed()) continue;
        context.sender = one;
        // A click changes the button's state before the handlers run.
        if (context.Type == EventType::Click && context.touch >= 0) {
            if (auto* button = dynamic_cast<Button*>(one.Get())) button->Clicked();
            if (auto* text = dynamic_cast<RichTextField*>(one.Get())) text->Clicked(context);
        }
        if (one->HasListener(context.Type)) one->On(context.Type).Run(context);
        if (context.Type != EventType::Click || context.isStopped) continue;
        if (auto* list = dynamic_cast<List*>(one->parent_)) list->ItemClicked(one, context);
    }
}

Root::Finger* Root::Find(int id) {
    for (const auto& finger : fingers_)
        if (finger->id == id) return finger.get();
    return nullptr;
}

bool Root::Touch(int id, TouchPhase phase, Vector2 point) {
    const Ref<Root> keep(this);
    Arrange();
    pointer_ = point;
    Finger* finger = Find(id);
    if (phase == TouchPhase::Began) {
        if (finger) End(*finger, true); // the previous touch ended without an event
        fingers_.push_back(std::make_unique<Finger>());
        finger = fingers_.back().get();
        finger->id = id;
        finger->point = finger->from = point;
        Begin(*finger);
        finger = Find(id);
        return finger && finger->isOnUI;
    }
    if (!finger) return false;
    const bool isOnUI = finger->isOnUI;
    if (phase == TouchPhase::Moved || (phase == TouchPhase::Ended && point != finger->point)) {
        finger->point = point;
        Move(*finger);
        finger = Find(id);
    }
    if (finger && (phase == TouchPhase::Ended || phase == TouchPhase::Canceled))
        End(*finger, phase == TouchPhase::Canceled);
    return isOnUI;
}

void Root::Dispatch(EventType type, Finger& finger, Value data) {
    EventContext context;
    context.Type = type;
    context.position = finger.point;
    context.touch = finger.id;
    context.data = std::move(data);
    const std::vector<Ref<Element>> path = finger.path;
    context.path = &path;
    if (!path.empty()) context.initiator = path.front();
    touchTarget_ = context.initiator;
    Bubble(context);
}

// The root's child that the path leads through; null for the root itself.
Element* Root::WindowOf(const std::vector<Ref<Element>>& path) {
    return path.size() < 2 ? nullptr : path[path.size() - 2].Get();
}

// Whether the touched window has opened since a touch that began with these windows.
bool Root::IsOnNewWindow(const Finger& finger, const std::vector<WeakRef<Element>>& before) {
    const Element* window = WindowOf(finger.path);
    return window && std::ranges::none_of(before, [&](const auto& one) { return one.Get() == window; });
}

// The second tap of a double tap isn't meant for a window that the first one has opened, nor for what lay below one
// that it has closed. But a player who closes several windows may be quick.
bool Root::IsSecondTapElsewhere(const Finger& finger) {
    if (!lastTouch_ || time_ - lastTouch_->time >= DoubleTapSeconds ||
        (finger.point - lastTouch_->point).Length() >= DoubleTapReach)
        return false;
    if (IsOnNewWindow(finger, lastTouch_->windows)) return true;
    const Element* window = WindowOf(finger.path);
    if (!window || !lastTouch_->hasClicked) return false;
    const Element* clicked = lastTouch_->clicked.Get(); // null if it is gone
    if (clicked && (clicked == window || clicked == WindowOf(PathOf(HitTest(lastTouch_->point))))) return false;
    return std::ranges::none_of(finger.path, [](const auto& one) { return ClosesWindow(*one); });
}

// A player who taps the scene, as in a fight, goes on for a moment when a window opens above it. Some of these taps go
// beside the window, or through buttons that still appear.
bool Root::IsMeantForScene(const Finger& finger) {
    if (!lastTouch_) return false;
    std::vector<EndedTouch::SceneTap>& taps = lastTouch_->scene;
    if (!taps.empty() && time_ - taps.back().time >= SceneTapPause) taps.clear();
    std::erase_if(taps, [this](const auto& tap) { return time_ - tap.time >= SceneTapLimit; });
    return !taps.empty() && IsOnNewWindow(finger, taps.front().windows);
}

void Root::Remember(Finger& finger) {
    std::vector<EndedTouch::SceneTap> scene;
    if (lastTouch_) scene = std::move(lastTouch_->scene);
    if (time_ - finger.began < TapSeconds) {
        if (finger.isOnScene || finger.isIgnored)
            scene.push_back({time_, finger.windows});
        else
            scene.clear(); // the player has turned to the UI
    }
    lastTouch_ =
        std::make_unique<EndedTouch>(EndedTouch{finger.point, time_, std::move(finger.windows), std::move(scene)});
}

void Root::Begin(Finger& finger) {
    const int id = finger.id;
    Element* target = HitTest(finger.point);
    if (!popups_.empty()) {
        const bool isInside = std::any_of(popups_.begin(), popups_.end(),
                                          [&](const Ref<Element>& popup) { return target && target->IsInside(popup); });
        if (!isInside) HidePopup();
    }
    finger.path = PathOf(target ? target : this);
    finger.isOnUI = target && target != this;
    finger.began = finger.lastMove = time_;
    finger.isOnScene = !finger.isOnUI;
    finger.isIgnored = IsMeantForScene(finger);
    const bool isIgnored = finger.isClickCanceled = finger.isIgnored || IsSecondTapElsewhere(finger);
    for (const Ref<Element>& child : Children()) finger.windows.emplace_back(child.Get());
    touchTarget_ = target;

    TextInput* input = nullptr;
    for (const Ref<Element>& one : finger.path) {
        if (!input) input = dynamic_cast<TextInput*>(one.Get());
        if (auto* button = dynamic_cast<Button*>(one.Get()); button && !finger.pressed && !isIgnored) {
            finger.pressed = Ref<Button>(button);
            button->Press(true);
        }
        if (one->isDraggable_ && !finger.dragged) finger.dragged = one;
        auto* component = dynamic_cast<Component*>(one.Get());
        if (component && component->scroll_ && component->scroll_->TouchEffect()) {
            ui::ScrollPane& pane = *component->scroll_;
            if (!pane.IsAlmostAtRest() && !pane.clicksWhileScrolling_) finger.isClickCanceled = true;
            pane.TouchBegin(finger.point);
            finger.panes.push_back(component->scroll_);
        }
    }
    if (focus_ && focus_.Get() != input) SetFocus(nullptr);
    if (input) {
        SetFocus(input);
        KeepComposed(*input);
        input->PointAt(finger.point, false);
        finger.input = Ref<TextInput>(input);
    }
    Hover(finger, finger.path);

    // Each element can capture the touch in its handler.
    EventContext context;
    context.Type = EventType::TouchBegin;
    context.position = finger.point;
    context.touch = id;
    const std::vector<Ref<Element>> path = finger.path;
    context.path = &path;
    context.initiator = path.front();
    Bubble(context);
    Finger* left = Find(id); // a handler may have ended the touch
    if (left && context.isCaptured) left->captures = path;
}

void Root::Hover(Finger& finger, std::vector<Ref<Element>> path) {
    const std::vector<Ref<Element>> before = std::exchange(finger.over, path);
    const auto has = [](const std::vector<Ref<Element>>& list, const Element* one) {
        return std::any_of(list.begin(), list.end(), [&](const Ref<Element>& other) { return other.Get() == one; });
    };
    for (const Ref<Element>& one : before)
        if (!has(path, one)) one->Raise(EventType::RollOut);
}

void Root::Move(Finger& finger) {
    const int id = finger.id;
    const Vector2 by = finger.point - finger.from;
    const float seconds = static_cast<float>(time_ - std::exchange(finger.lastMove, time_));

    if (finger.dragged && !finger.scrolled && (finger.isDragging || by.Length() > UnitsOf(DragStart))) Drag(finger);
    if (!Find(id)) return;
    if (!finger.isDragging) {
        if (!finger.scrolled) finger.scrolled = Ref<ui::ScrollPane>(PaneToDrag(finger));
        if (finger.scrolled) {
            // A sensitive pane follows at once, but a slip of the hand remains a click.
            if (!finger.isClickCanceled && by.Length() >= UnitsOf(ScrollFeel::Get().dragStart)) {
                finger.isClickCanceled = true;
                if (finger.pressed) finger.pressed->Press(false);
            }
            const Ref<ui::ScrollPane> pane = finger.scrolled;
            pane->DragTo(finger.point, seconds);
            if (!Find(id)) return;
        }
    }
    if (finger.input && !finger.scrolled && finger.input->HasFocus()) finger.input->PointAt(finger.point, true);
    if (!finger.captures.empty()) Dispatch(EventType::TouchMove, finger);
    if (!Find(id)) return;
    Element* under = HitTest(finger.point);
    if (finger.pressed && !finger.scrolled) finger.pressed->Press(under && under->IsInside(finger.pressed));
    Hover(finger, PathOf(under));
}

// The innermost pane that has something to scroll in the drag's direction. At its end, it leaves the drag to a pane
// around it, but not to one with pages: they turn only on purpose.
ui::ScrollPane* Root::PaneToDrag(const Finger& finger) {
    const Vector2 by = finger.point - finger.from;
    ui::ScrollPane* found = nullptr;
    for (const Ref<ui::ScrollPane>& pane : finger.panes) {
        if (!pane->TakesDrag(by) || (found && pane->IsPaged())) continue;
        if (!found || pane->HasMore(by)) found = pane;
        if (found->HasMore(by)) break;
    }
    return found && found->IsDragStart(by) ? found : nullptr;
}

void Root::Drag(Finger& finger) {
    const int id = finger.id;
    const Ref<Element> element = finger.dragged;
    const auto inParent = [&](Vector2 point) {
        const Component* parent = element->Parent();
        return parent ? parent->RootToLocal(point) - parent->ContentOffset() : point;
    };
    const auto tell = [&](EventType type) {
        EventContext context;
        context.Type = type;
        context.position = finger.point;
        context.touch = id;
        context.initiator = element;
        context.sender = element;
        if (element->HasListener(type)) element->On(type).Run(context);
    };
    if (!finger.isDragging) {
        finger.isDragging = true;
        finger.isClickCanceled = true;
        if (finger.pressed) finger.pressed->Press(false);
        finger.dragOffset = element->Position() - inParent(finger.from);
        tell(EventType::DragStart);
        if (!Find(id) || !finger.dragged) return;
    }
    element->SetPosition(inParent(finger.point) + finger.dragOffset);
    tell(EventType::DragMove);
}

void Root::StopDragOf(Element* element) {
    for (const auto& finger : fingers_) {
        if (finger->dragged != element) continue;
        finger->dragged = nullptr;
        finger->isDragging = false;
    }
}

void Root::End(Finger& ending, bool isCanceled) {
    const auto place =
        std::find_if(fingers_.begin(), fingers_.end(), [&](const auto& one) { return one.get() == &ending; });
    const std::unique_ptr<Finger> finger = std::move(*place);
    fingers_.erase(place);

    Dispatch(EventType::TouchEnd, *finger);
    if (finger->pressed) finger->pressed->Press(false);
    if (finger->scrolled && !finger->isClickCanceled)
        finger->scrolled->speed_ = {}; // a click doesn't flick the content
    for (const Ref<ui::ScrollPane>& pane : finger->panes) pane->TouchEnd();
    if (finger->isDragging && finger->dragged) {
        const Ref<Element> element = finger->dragged;
        element->Raise(EventType::DragEnd);
    }
    Remember(*finger);
    if (!isCanceled && !finger->isClickCanceled) Click(*finger);
    Hover(*finger, {});
    touchTarget_ = nullptr;
}

// A click is a press and a release on the same element. If they hit two parts of one button, the button is clicked.
void Root::Click(Finger& finger) {
    const std::vector<Ref<Element>> under = PathOf(HitTest(finger.point));
    const auto isUnder = [&](const Element* one) {
        return std::any_of(under.begin(), under.end(), [&](const Ref<Element>& other) { return other.Get() == one; });
    };
    while (!finger.path.empty() && finger.path.front() != this && !isUnder(finger.path.front())) {
        if (finger.path.front() == finger.pressed.Get()) return;
        finger.path.erase(finger.path.begin());
    }
    if (finger.path.empty() || (finger.path.front() == this && !under.empty() && under.front() != this)) return;
    touchTarget_ = finger.path.front();

    const std::vector<Ref<Element>> path = finger.path;
    lastTouch_->clicked = WindowOf(path);
    lastTouch_->hasClicked = std::ranges::any_of(path, [this](const Ref<Element>& one) { // not on a mask
        return one != this && (one->HasListener(EventType::Click) || one->HasListener(EventType::ClickItem));
    });
    EventContext context;
    context.Type = EventType::Click;
    context.position = finger.point;
    context.touch = finger.id;
    context.path = &path;
    context.initiator = path.front();
    Bubble(context);
}

bool Root::ClosesWindow(const Element& element) {
    const std::string& name = element.Name();
    return name.find("Close") != name.npos || name == "BlackBackground";
}

void Root::CountAsSceneTap(int id) {
    if (Finger* finger = Find(id)) finger->isOnScene = true;
}

void Root::ForgetSceneTaps() {
    if (lastTouch_) lastTouch_->scene.clear();
}

void Root::CancelClick(int id) {
    for (const auto& finger : fingers_)
        if (id < 0 || finger->id == id) finger->isClickCanceled = true;
}

bool Root::IsTouchOnUI(int id) const {
    for (const auto& finger : fingers_)
        if (finger->id == id) return finger->isOnUI;
    return false;
}

bool Root::IsPointOnUI(Vector2 point) const {
    const Element* hit = const_cast<Root*>(this)->HitTest(point);
    return hit && hit != this;
}

// The wheel scrolls what goes up and down, and sideways only where nothing does: a page doesn't turn because a list on
// it is short or has come to its end.
void Root::Wheel(Vector2 point, float steps) {
    ui::ScrollPane* upright = nullptr;
    ui::ScrollPane* sideways = nullptr;
    for (const Ref<Element>& one : PathOf(HitTest(point))) {
        auto* component = dynamic_cast<Component*>(one.Get());
        ui::ScrollPane* pane = component ? component->scroll_.Get() : nullptr;
        if (!pane) continue;
        if (pane->IsAlongX()) {
            if (!upright && !sideways && pane->CanScroll()) sideways = pane;
        } else if (!upright || (!upright->HasMore({0, steps}) && !pane->IsPaged())) {
            upright = pane;
        }
    }
    if (upright && upright->CanScroll())
        upright->Wheel(steps);
    else if (sideways)
        sideways->Wheel(steps);
}

void Root::SetFocus(Element* element) {
    if (focus_.Get() == element) return;
    const Ref<Element> before = focus_.Lock();
    const Ref<Element> now(element);
    focus_ = now;
    if (before) {
        if (auto* input = dynamic_cast<TextInput*>(before.Get())) KeepComposed(*input);
        before->Redraw();
        before->Raise(EventType::FocusOut);
    }
    // The FocusOut handler may have moved the focus again.
    if (!now || focus_.Get() != now) return;
    now->Redraw();
    now->Raise(EventType::FocusIn);
}

void Root::TypeText(std::string_view text) {
    if (auto* input = dynamic_cast<TextInput*>(focus_.Get())) input->Type(text);
}

void Root::PressKey(Key key, bool isShift) {
    auto* input = dynamic_cast<TextInput*>(focus_.Get());
    if (!input) return;
    if (key == Key::Return) {
        // Under a dialog, or the mask of a request, the key does as little as a tap on the button beside the field.
        const Element* hit = HitTest(input->LocalToRoot(input->Size() / 2));
        while (hit && hit->parent_ && hit->parent_ != this) hit = hit->parent_;
        if (hit && hit != this && !input->IsInside(hit)) return;
    }
    input->PressKey(key, isShift);
}

bool Root::PressShortcut(Key key) {
    auto* input = dynamic_cast<TextInput*>(focus_.Get());
    if (!input) return false;
    switch (key) {
    case Key::A: input->SelectAll(); return true;
    case Key::V: TypeText(Device::Clipboard()); return true;
    case Key::C:
    case Key::X:
        if (input->SelectedText().empty()) return true;
        Device::SetClipboard(input->SelectedText());
        if (key == Key::X) input->Type("");
        return true;
    default: return false;
    }
}

void Root::Update(float seconds) {
    const Ref<Root> keep(this);
    time_ += seconds;
    for (const auto& finger : fingers_)
        for (const Ref<ui::ScrollPane>& pane : finger->panes) {
            pane->touchSeconds_ += seconds;
            pane->stillSeconds_ += seconds;
        }

    for (size_t i = 0, count = running_.size(); i < count; i++) {
        const std::shared_ptr<Running> one = running_[i];
        if (one->isOver) continue;
        one->elapsed += seconds;
        const float share = one->seconds > 0 ? std::min(1.0f, one->elapsed / one->seconds) : 1;
        try {
            if (one->step) one->step(share);
            if (share < 1 || one->isOver) continue;
            one->isOver = true;
            if (one->done) one->done();
        } catch (...) {
            one->isOver = true;
            base::EngineLog::CurrentException("An animation of the UI");
        }
    }
    std::erase_if(running_, [](const std::shared_ptr<Running>& one) { return one->isOver; });

    for (size_t i = 0, count = transitions_.size(); i < count; i++)
        if (const Ref<Transition> transition = transitions_[i].Lock()) transition->Advance(seconds);
    std::erase_if(transitions_, [](const WeakRef<Transition>& one) { return !one || !one->IsPlaying(); });

    for (size_t i = 0, count = panes_.size(); i < count; i++)
        if (const Ref<ui::ScrollPane> pane = panes_[i].Lock(); pane && !pane->Advance(seconds)) panes_[i] = nullptr;
    std::erase_if(panes_, [](const WeakRef<ui::ScrollPane>& one) { return !one; });

    Arrange();
    if (std::exchange(isMoving_, false)) needsDrawing_ = true;
}

void Root::SettleLater(List* list) {
    unsettled_.emplace_back(list);
}

void Root::Arrange() {
    // Repeat, because a renderer may fill lists inside its rows.
    for (int round = 0; round < 8; round++) {
        const bool hadFlows = Flow::ArrangePending();
        if (!hadFlows && unsettled_.empty()) return;
        for (size_t i = 0; i < unsettled_.size() && i < 100000; i++)
            if (const Ref<List> list = unsettled_[i].Lock()) list->EnsureLayout();
        unsettled_.clear();
    }
}

base::Subscription Root::Animate(float seconds, base::Delegate<void(float)> step, Action done) {
    auto one = std::make_shared<Running>(Running{seconds, 0, std::move(step), std::move(done)});
    running_.push_back(one);
    return base::Subscription([one] { one->isOver = true; });
}

void Root::ShowPopup(Ref<Element> popup, Element* below) {
    AddChild(popup);
    if (below) {
        const Vector2 corner = below->LocalToRoot({0, below->Height()});
        const float room = Height() - corner.y;
        const bool isAbove = popup->Height() > room && corner.y - below->Height() > room;
        popup->SetTopLeft({std::clamp(corner.x, 0.0f, std::max(0.0f, Width() - popup->Width())),
                           isAbove ? corner.y - below->Height() - popup->Height() : corner.y});
    } else {
        popup->Center();
    }
    popups_.push_back(std::move(popup));
}

void Root::HidePopup(Element* popup) {
    // Closes the popup and all popups opened after it.
    while (!popups_.empty()) {
        const Ref<Element> last = std::move(popups_.back());
        popups_.pop_back();
        last->RemoveFromParent();
        if (last == popup) return;
    }
}

const DrawList& Root::DrawFrame() {
    Arrange();
    if (!needsDrawing_) return frame_->List();
    needsDrawing_ = false;
    Canvas canvas(frame_->Begin(), Size(), pixelsPerUnit_);
    DrawWindows(canvas);
    frame_->End();
    return frame_->List();
}

void Root::KeepMoving() {
    isMoving_ = true;
    frame_->KeepMoving();
}

// Windows below one that fills the screen aren't drawn, and so don't animate.
void Root::DrawWindows(Canvas& canvas) {
    const auto found = std::find(children_.begin(), children_.end(), cover_.Get());
    const auto last = found == children_.end() ? 0 : static_cast<size_t>(found - children_.begin());
    const auto drawFrom = [&](size_t first) {
        cover_ = nullptr;
        for (size_t i = first; i < children_.size(); i++) {
            const uint32_t before = frame_->List().covers;
            children_[i]->DrawInParent(canvas);
            if (frame_->List().covers != before) cover_ = children_[i];
        }
        return cover_ != nullptr;
    };
    if (drawFrom(last) || last == 0) return;
    frame_->Restart(); // it has begun to fade, or shrunk
    drawFrom(0);
}

} // namespace platform::ui
