/*
 * Turns touches and keys into moves, rolls, taps and the shield, sends them through InputDispacher
 * and draws the stick. A drag runs from Grab through UpdateMoving to Release with holding_ set in
 * between, while flick_ keeps the start of a slide until EndFlick judges it as a roll, a tap or
 * nothing. One finger can be both at once, so Roll and Tap also settle the drag. Positions are
 * kept in a joystick frame whose y grows upwards, and Flip converts them for the component.
 */
#include "client/ui/battle/VirtualJoystickView.h"

#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/Prefs.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/rooms/RoomView.h"
#include "client/ui/common/InputHelper.h"
#include "engine/shell/Settings.h"
#include "framework/common/EngineExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"
#include "platform/ui/Root.h"
#include "ui/BattleInside.h"

#include <imgui/imgui.h>

namespace client {

class PauseCountdownView;

VIEW(VirtualJoystickView)

namespace {

constexpr float ClickWindowSeconds = 0.05f;
constexpr float LongestFrameAllowance = 0.1f; // on slower machines, a drag could pass for a flick
constexpr float TraceSeconds = 0.2f;          // it grows for the first half and shrinks for the second
constexpr float LongestTrace = 1000;

bool IsCountdownShowing() {
    return UIManager::Instance().IsOpen<PauseCountdownView>();
}

// The countdown counts as going on although the game may still be paused, so that a finger can
// take hold of the stick before play resumes.
bool IsRunGoingOn() {
    return !RogueLikeGame::Instance().IsGamePaused() || IsCountdownShowing();
}

// The clockwise rotation that turns a picture pointing up along a direction of the joystick frame.
float RotationAlong(Vector2 direction) {
    // Straight up has the angle 90 and needs no rotation. To the right the angle is 0, which gives
    // a quarter turn clockwise.
    return 90 - Angle(direction);
}

void RestoreNormalSpeed() {
    TimeScale::EndEffect();
    TimeScale::SetSpeed(1);
}

} // namespace

void VirtualJoystickView::Show() {
    UIManager::Instance().Show<VirtualJoystickView>();
}

void VirtualJoystickView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_VirtualJoystick>();
    main_->m_drag->SetVisible(false);
    // With the pivot in the middle of the lower edge, the streak extends from its start point as
    // its height grows.
    main_->m_drag->SetPivot({0.5f, 1}, true);
    // The stick's resting place is the middle of the small circle as laid out, so it is read
    // before anything moves the circle.
    orgPos_ = Flip(main_->m_small_circle->Position() + main_->m_small_circle->Size() / 2);
    BindSpecialButton();
}

void VirtualJoystickView::OnShow() {
    ResetDisplay();
    ListenToEvents();
    UpdateRunner::Instance().AddUpdate(this);
    // Has to come before OnPlayerSpawnedEvent, whose check of the special button reads
    // forbidBattleInput_.
    UpdateGameMode();
    OnPlayerSpawnedEvent(battle::GameCoreFacade::Creature.GetPlayerCreatureInfo());
    InitAnger();
    UpdateSpecialSkillPos();
    if (battle::GameEnvironment::Status() == battle::GameStatus::Performance) HideWindow();
}

// Clears each gesture in progress, so that the next showing starts without a held stick, a
// half-done flick or a kept special press. The weapon listener and the frame updates are ended by
// hand, as they aren't added to Shown() like the events.
void VirtualJoystickView::OnHide() {
    holding_ = isMoving_ = false;
    flick_.reset();
    clickTimeLeft_.reset();
    pendingSpecial_.reset();
    ResetDisplay();
    weaponListener_.Cancel();
    UpdateRunner::Instance().RemoveUpdate(this);
}

void VirtualJoystickView::ListenToEvents() {
    const auto listen = [this](const auto& event, auto handler) {
        Shown().Add(EventDispatcher::Listen(event, handler));
    };
    listen(EventDef::RageChangeEvent, Bind<&VirtualJoystickView::OnRageChangeEvent>(this));
    listen(EventDef::ShowVirtualJoystick, Bind<&VirtualJoystickView::ShowJoystick>(this));
    listen(EventDef::ShowVirtualJoystickSpecifically,
           Bind<&VirtualJoystickView::ShowVirtualJoystickSpecifically>(this));
    listen(EventDef::EnableJoystickDragging, Bind<&VirtualJoystickView::EnableJoystickDragging>(this));
    listen(EventDef::EnableJoystickClicking, [this](bool enabled) { isClickingEnabled_ = enabled; });
    listen(EventDef::EnableJoystickSliding, [this](bool enabled) { isSlidingEnabled_ = enabled; });
    listen(EventDef::PauseUIOpened, Bind<&VirtualJoystickView::OnPauseUIOpened>(this));
    listen(EventDef::PlayerSpawnedEvent, Bind<&VirtualJoystickView::OnPlayerSpawnedEvent>(this));
    listen(EventDef::SpecialSkillPosChanged, Bind<&VirtualJoystickView::UpdateSpecialSkillPos>(this));
    listen(EventDef::PlayerDieEvent, [](battle::IPlayerCreatureInfo*) { RestoreNormalSpeed(); });
    listen(EventDef::RoomCleaned, [](battle::IRoomInfo*, bool passed, config::RoomClearEvent, int32_t) {
        if (passed) RestoreNormalSpeed();
    });
    listen(EventDef::RoomLoaded, [this](battle::IRoomInfo*, bool, bool) { CheckBtnSpecialVisible(); });
    // Lets go of the stick, so that the hero doesn't keep the last move vector through the pause.
    listen(EventDef::OpenPauseUI, [this](bool) { Release(); });
}

void VirtualJoystickView::ShowJoystick(bool show) {
    Win()->SetVisible(show);
    if (!show) {
        // UpdateTouches doesn't run while the window is hidden and couldn't notice the finger
        // lifting, so the gestures end here and the hero is stopped.
        holding_ = false;
        flick_.reset();
        return Move({});
    }
    ResetDisplay();
    if (!Input::IsPointerHeld() || forbidBattleInput_) return;
    // A finger that stayed down goes on steering; one that began on a button is unknown to the device.
    touches_.BeginUpdate();
    // Calls Grab and not BeginDrag, because the finger isn't a new touch: JoystickTouchDown isn't
    // triggered, and a shield that was ruled out stays so.
    if (HasDragFinger()) Grab(FingerPosition(DeviceInputType::Drag));
    touches_.EndUpdate();
}

void VirtualJoystickView::EnableJoystickDragging(bool enabled) {
    // A call that comes while input is forbidden is dropped, not kept for later.
    if (forbidBattleInput_) return;
    isDraggingEnabled_ = enabled;
    if (enabled) return;
    holding_ = false;
    Move({});
}

void VirtualJoystickView::OnPauseUIOpened(bool opened) {
    // Opening the pause window hides the joystick in any case. Closing it brings the joystick back
    // only if the player isn't dealing with a keeper.
    if (opened || !battle::GameCoreFacade::RogueEvent.IsInteractingWithKeeper()) Win()->SetVisible(!opened);
}

// --- each frame

void VirtualJoystickView::Update() {
    if (forbidBattleInput_ || !RogueLikeGame::HasInstance()) return;
    const bool isWindowShown = Win()->IsShown();
    BattleHUDView::AddControl(*main_->m_btnSpecial);
    if (isWindowShown) UpdateTouches();
    RepeatSpecial();
    UpdateKeys(isWindowShown); // last, so that a click doesn't stop a hero who is steered by keys
}

// Runs even with the window hidden, and then disallows moves and skills. Taking a keeper's offer
// doesn't depend on the window, just on the game not being paused. The permissions are renewed
// before BeginUpdate, so that it works with those of this frame.
void VirtualJoystickView::UpdateKeys(bool isWindowShown) {
    // A tutorial pauses the run until the player uses the skill that it explains.
    const bool canAct = isWindowShown && (IsRunGoingOn() || battle::GameEnvironment::IsGuideAwaitingInput());
    keys_.Allow({.move = isWindowShown && CanMove(),
                 .roll = canAct && isSlidingEnabled_,
                 .smash = canAct && isClickingEnabled_,
                 .special = canAct && main_->m_btnSpecial->IsShown(),
                 .takeOffer = RogueLikeGame::Instance().IsGamePaused() ? nullptr : RoomView::TakeOfferOfOpenKeeper});
    keys_.BeginUpdate();
}

// Handles starts before ends, and the end of a flick before that of a drag. If one finger did
// both, Roll or Tap has by then cleared holding_, so the drag isn't released a second time.
// Steering comes last and sees only a stick that is still held.
void VirtualJoystickView::UpdateTouches() {
    touches_.BeginUpdate();
    if (CheckClickState()) return;
    // The finger was lifted while the window was hidden.
    if (holding_ && !HasDragFinger()) Release();

    // During the countdown a drag may start even over a control.
    if (touches_.GetTouchDown(DeviceInputType::Drag) && !holding_ && (IsTouchTargetValid() || IsCountdownShowing()))
        BeginDrag();
    if (touches_.GetTouchDown(DeviceInputType::Slide) && IsTouchTargetValid())
        if (const Vector2 from = FingerPosition(DeviceInputType::Slide); IsInTouchArea(from))
            flick_ = Flick{from, Time::UnscaledNow()};
    if (touches_.GetTouchUp(DeviceInputType::Slide)) EndFlick();
    if (touches_.GetTouchUp(DeviceInputType::Drag) && holding_) Release();

    if (holding_) UpdateMoving();
    touches_.EndUpdate();
}

// Returns true during the short pause after a tap, which a new finger ends at once.
bool VirtualJoystickView::CheckClickState() {
    if (touches_.GetTouchDown(DeviceInputType::Any)) clickTimeLeft_.reset();
    if (!clickTimeLeft_) return false;
    *clickTimeLeft_ -= Time::UnscaledDelta();
    // With frames of 0.02 seconds, 0.05 falls to 0.03 and 0.01, and the third frame ends the
    // pause. The time is unscaled, so slow motion doesn't stretch it.
    if (*clickTimeLeft_ >= 0) return true;
    clickTimeLeft_.reset();
    ResetDisplay();
    main_->m_reset->Play();
    return false;
}

void VirtualJoystickView::BeginDrag() {
    if (const Vector2 position = FingerPosition(DeviceInputType::Drag); IsInTouchArea(position)) {
        // A new touch in the area may raise the shield again. The event below is triggered for
        // touches outside the area too.
        isShieldCanceled_ = false;
        Grab(position);
    }
    EventDispatcher::TriggerEvent(EventDef::JoystickTouchDown);
}

// Starts a hold at the finger and notes the time for the shield. A finger outside the area gets
// the picture at its resting place, while pressPos_ keeps the true point, by which UpdateMoving
// ignores such a drag if the joystick is fixed.
void VirtualJoystickView::Grab(Vector2 position) {
    holding_ = true;
    holdTime_ = Time::Now();
    pressPos_ = position;
    const Vector2 shownAt = IsInTouchArea(position) ? position : orgPos_;
    PlaceBase(shownAt);
    PlaceKnob(shownAt);
    main_->m_reset->Stop();
    main_->m_click->Stop();
    main_->m_fadein->Play();
}

void VirtualJoystickView::Release() {
    holding_ = false;
    // The stop has to be sent here, since UpdateMoving no longer runs once holding_ is false.
    Move({});
    ResetDisplay();
    main_->m_fadein->Stop();
    main_->m_reset->Play();
}

void VirtualJoystickView::EndFlick() {
    // Stays set until BeginDrag starts a new touch in the area.
    isShieldCanceled_ = true;
    const std::optional<Flick> flick = std::exchange(flick_, std::nullopt);
    if (!flick) return;
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    const Vector2 way = FingerPosition(DeviceInputType::Slide) - flick->from;
    // Touches are read once a frame, so the measured time can be up to a frame too long.
    const double span = Time::UnscaledNow() - flick->time - std::min(Time::UnscaledDelta(), LongestFrameAllowance);
    // A slide measured at 0.30 seconds after a frame of 0.03 counts as 0.27, while a frame of 0.5
    // takes off just 0.1. A tap has no time limit, only a distance. A way that is too long for a
    // tap and too short or slow for a roll does nothing.
    if (way.Length() >= tuning.SlideDistanceThreshold && span < tuning.SlideMaxSpan)
        Roll(flick->from, way);
    else if (way.Length() < tuning.ClickMaxDistance && !InputHelper::IsOverGUI())
        Tap();
}

void VirtualJoystickView::Roll(Vector2 from, Vector2 way) {
    const bool isOneFinger = touches_.IsTheSameID(DeviceInputType::Drag, DeviceInputType::Slide);
    // The finger that steered is up, so the stick is let go even if sliding is disabled. A flick
    // by a second finger leaves the drag running.
    if (isOneFinger) Release();
    if (!isSlidingEnabled_) return;
    if (isOneFinger) main_->m_fadeout->Play();
    ShowDragTrace(from, way);
    // The frame's y becomes the world's z: a way of {3, 4} rolls towards {0.6, 0, 0.8}.
    InputDispacher::PlayerRoll(Vector3{way.x, 0, way.y}.Normalized());
}

void VirtualJoystickView::Tap() {
    const bool isOneFinger = touches_.IsTheSameID(DeviceInputType::Drag, DeviceInputType::Slide);
    if (isOneFinger) {
        holding_ = false;
        if (isMoving_) Move({}); // the finger had left the dead zone
    }
    if (!isClickingEnabled_) {
        // Without a click there is no pause at whose end CheckClickState would put the stick back,
        // so it is done at once.
        if (isOneFinger) ResetDisplay();
        return;
    }
    if (engine::Settings::Instance().ControlMode() == engine::ControllMode::Expert)
        InputDispacher::PlayerAttack();
    else
        InputDispacher::PlayerSmash();
    // A second finger's tap leaves the drag and its picture alone. After a tap by the steering
    // finger the stick stays where it is for the click animation, until CheckClickState puts it
    // back.
    if (!isOneFinger) return;
    clickTimeLeft_ = ClickWindowSeconds;
    main_->m_click->Play();
}

// Steers by the finger's offset from pressPos_. A finger that rests in the dead zone, or that may
// not steer at the moment, counts towards the shield instead.
void VirtualJoystickView::UpdateMoving() {
    if (!CanMove()) return UpdateShield();
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    const bool isFixed = Prefs::Data().IsJoystickFixed;
    if (isFixed && !IsInTouchArea(pressPos_)) return;
    const Vector2 finger = FingerPosition(DeviceInputType::Drag);
    const Vector2 offset = finger - pressPos_;
    if (offset.Length() <= tuning.JoystickDeadZone) return UpdateShield();

    // Once the finger has left the dead zone, coming back to it doesn't raise the shield during
    // this touch.
    isShieldCanceled_ = true;
    const Vector2 dir = Restrict(offset, tuning.JoystickRadius);
    if (!isFixed && !tuning.JoystickUnfollowFinger) {
        // The base trails the finger. With a radius of 100 and the finger 150 to the right of the
        // centre, dir is 100 long and the centre moves 50 to the right.
        pressPos_ = finger - dir;
        PlaceBase(pressPos_);
    }
    PlaceKnob(pressPos_ + dir);
    main_->m_rut->SetVisible(true);
    main_->m_rut->SetRotation(RotationAlong(dir));
    // The direction and the strength are set apart: halfway out the curve is evaluated at 0.5, and
    // its result becomes the length of the move vector.
    Move(dir.Normalized() * tuning.MoveBlendCurve.Evaluate(dir.Length() / tuning.JoystickRadius));
}

// Once the threshold has passed, the shield is sent again on each frame in which the finger still
// rests, not just once.
void VirtualJoystickView::UpdateShield() {
    const bool isHeldLongEnough = Time::Now() - holdTime_ > ARPGBasicConfig::Instance().ShieldPressThreshold;
    if (isHeldLongEnough && !isShieldCanceled_ && isDraggingEnabled_) InputDispacher::PlayerShield();
}

// isMoving_ follows the vector even while input is forbidden. Tap reads it to tell whether a stop
// has to be sent.
void VirtualJoystickView::Move(Vector2 vector) {
    isMoving_ = vector != Vector2();
    if (!forbidBattleInput_) InputDispacher::PlayerMove(vector);
}

// --- tests of the gestures

Vector2 VirtualJoystickView::FingerPosition(DeviceInputType finger) {
    // Goes from device pixels through the root's and the component's units to the joystick frame.
    // Screen::Flip and Flip are both needed, as one works on the screen and the other on the
    // component's height.
    const Vector3 pixels = touches_.GetPosition(finger);
    return Flip(main_->RootToLocal(ui::Root::Inst().ScreenToRoot(Screen::Flip(Vector2{pixels.x, pixels.y}))));
}

bool VirtualJoystickView::HasDragFinger() {
    // Called for its effect on GetLastID, not for its result, so the two calls have to stay
    // together.
    touches_.GetPosition(DeviceInputType::Drag);
    return touches_.GetLastID() >= 0;
}

bool VirtualJoystickView::IsInTouchArea(Vector2 point) const {
    // The point is in the joystick frame and the area in the component's units, hence the Flip.
    // Points on the edges count as inside.
    const Vector2 inArea = Flip(point) - main_->m_TouchArea->Position();
    const Vector2 size = main_->m_TouchArea->Size();
    return inArea.x >= 0 && inArea.x <= size.x && inArea.y >= 0 && inArea.y <= size.y;
}

// While a finger is on another control than the special button, no gesture starts.
bool VirtualJoystickView::IsTouchTargetValid() const {
    const ui::Root& root = ui::Root::Inst();
    const ui::Element* target = root.TouchTarget();
    return !target || target == &root || target->IsInside(main_->m_btnSpecial);
}

// Both the stick and the movement keys are bound by this.
bool VirtualJoystickView::CanMove() const {
    return main_->m_joystick->IsVisible() && isDraggingEnabled_ && IsRunGoingOn();
}

// --- the stick's picture

// Converts between the joystick frame and the component's units, both ways.
Vector2 VirtualJoystickView::Flip(Vector2 point) const {
    // With a height of 1000, a y of 300 becomes 700, and 700 becomes 300 again.
    return {point.x, main_->Height() - point.y};
}

// Puts the pivot of each part on the position, so that m_rut turns about the stick's centre.
void VirtualJoystickView::PlaceBase(Vector2 position) {
    for (ui::Image* part : {main_->m_big_circle, main_->m_rut})
        part->SetPosition(Flip(position) - part->Size() * part->Pivot());
}

void VirtualJoystickView::PlaceKnob(Vector2 position) {
    main_->m_small_circle->SetPosition(Flip(position) - main_->m_small_circle->Size() / 2);
}

// Changes the picture alone: holding_ and the hero's movement are left to the caller.
void VirtualJoystickView::ResetDisplay() {
    main_->m_rut->SetVisible(false);
    PlaceBase(orgPos_);
    PlaceKnob(orgPos_);
}

// The streak grows from the flick's start, then shrinks towards its end.
void VirtualJoystickView::ShowDragTrace(Vector2 start, Vector2 way) {
    ui::Image& streak = *main_->m_drag;
    // Start and way are captured by value, because the animation calls this after ShowDragTrace
    // has returned.
    const auto draw = [this, &streak, start, way](float share) {
        const float longest = std::min(way.Length(), LongestTrace);
        const bool isGrowing = share < 0.5f;
        // For a streak 40 wide and a way of 400, the length is 220 at a share of 0.25, 400 at 0.5,
        // 220 again at 0.75 and 40 at 1.
        const float length = std::lerp(streak.Width(), longest, isGrowing ? share * 2 : 2 - share * 2);
        streak.SetHeight(length);
        streak.SetPosition(Flip(isGrowing ? start : start + way - way.Normalized() * length));
    };
    streak.SetVisible(true);
    streak.SetRotation(RotationAlong(way));
    // Sets the first size and place right away, so that the streak doesn't appear with those of
    // the last flick.
    draw(0);
    trace_ = ui::Root::Inst().Animate(TraceSeconds, draw, [&streak] { streak.SetVisible(false); });
}

// Lists the states that decide whether a touch can steer, for finding out on the screen why the
// stick doesn't react.
void VirtualJoystickView::DrawIMGUI() {
    const std::pair<const char*, bool> states[] = {
        {"Win.visible:", Win()->IsShown()},
        {"_forbidBattleInput:", forbidBattleInput_},
        {"CheckClickState():", clickTimeLeft_.has_value()},
        {"_Holding:", holding_},
        {"_main.m_joystick.visible:", main_->m_joystick->IsVisible()},
        {"_isDraggingEnabled:", isDraggingEnabled_},
        {"RogueLikeGame.Instance.IsGamePaused:", RogueLikeGame::Instance().IsGamePaused()},
        {"IsCountdownShowing():", IsCountdownShowing()},
        {"Prefs.IsJoystickFixed:", Prefs::Data().IsJoystickFixed},
        {"CheckTouchJoystickValid(_PressPos):", IsInTouchArea(pressPos_)},
    };
    ImGui::SetNextWindowPos({0, 650}, ImGuiCond_Once);
    ImGui::Begin("Joystick", nullptr, ImGuiWindowFlags_AlwaysAutoResize);
    for (const auto& [label, value] : states) ImGui::Text("%s%s", label, value ? "True" : "False");
    ImGui::Text("Output:%s", touches_.Ouput().c_str());
    ImGui::End();
}

} // namespace client
