#include "client/app/ControllerPointer.h"

#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/VirtualJoystickView.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Devices.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client {

namespace {

using platform::Devices;

constexpr float Speed = 0.6f;    // screen heights a second
constexpr float Notches = 12;    // of a mouse wheel, a second
constexpr float Radius = 0.012f; // of the screen's height

bool IsHeroSteered() {
    if (!RogueLikeGame::HasInstance()) return false;
    const auto stick = UIManager::Instance().GetUI<VirtualJoystickView>();
    const ui::Root& root = ui::Root::Inst();
    return stick && stick->Win()->IsShown() && !root.IsPointOnUI(root.Size() / 2);
}

// The keys that move a hero like the stick also type text.
Vector2 LeftStick() {
    for (const Key key : {Key::A, Key::D, Key::W, Key::S, Key::Left, Key::Right, Key::Up, Key::Down})
        if (Input::IsKeyHeld(key)) return {};
    return {Input::Axis("Horizontal"), Input::Axis("Vertical")};
}

} // namespace

void ControllerPointer::OnStart() {
    layer_ = Screen::AddLayer(platform::Layer::Gui, Bind<&ControllerPointer::Draw>(this));
}

void ControllerPointer::OnUpdate() {
    if (IsHeroSteered()) return shownAt_.reset();
    const Vector2 stick = LeftStick();
    const float scroll = Input::Axis("RightVertical");
    const bool isTap = Input::IsControllerButtonDown(0);
    Vector2 at = Input::PointerPosition();
    if (stick == Vector2() && scroll == 0 && !isTap) {
        if (at != shownAt_) shownAt_.reset(); // the player has taken the mouse
        return;
    }
    const Vector2 screen = Screen::Size();
    const bool wasShown = shownAt_.has_value();
    if (!wasShown && at == Vector2()) at = screen / 2;
    const float step = Speed * screen.y * Time::UnscaledDelta() * stick.Length(); // slow near the stick's centre
    at += stick * step;
    shownAt_ = at = {std::clamp(at.x, 0.0f, screen.x), std::clamp(at.y, 0.0f, screen.y)};
    Devices::MovePointer(at);
    if (scroll != 0) Devices::Wheel({0, scroll * Notches * Time::UnscaledDelta()});
    if (!isTap || !wasShown) return; // the first press only shows where the pointer is
    Devices::Touch(0, TouchPhase::Began, at);
    Devices::Touch(0, TouchPhase::Ended, at);
}

void ControllerPointer::Draw(platform::Canvas& canvas) const {
    if (!shownAt_) return;
    const Vector2 at = Screen::Flip(*shownAt_);
    const float radius = Radius * Screen::Size().y;
    const auto ring = [&](float size, float width, Color color) {
        canvas.StrokeEllipse({at.x - size, at.y - size, size * 2, size * 2}, width, color);
    };
    ring(radius * 1.2f, radius * 0.7f, Color::Black().WithOpacity(0.6f));
    ring(radius, radius * 0.3f, Color::White());
}

} // namespace client
