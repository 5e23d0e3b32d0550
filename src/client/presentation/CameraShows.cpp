/*
 * Turns calls and events of the battle into the place, distance and choice of a virtual camera.
 * The battle and blending cameras look at one aim point; LateUpdate settles the distance first,
 * because the aim's limits depend on it, and then moves that point, towards a focus if there is
 * one and otherwise after the followed doll. FocusOn and AdjustDistance just store a start, a goal
 * and a timer, which later frames work off. OnInit has to run before the cameras or the aim point
 * are used.
 */
#include "client/presentation/CameraShows.h"

#include "battle/config/ShakeConfig.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/MapData.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/BossEvents.h"
#include "client/presentation/CameraBrainRunner.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/run/FixedPointExtension.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/FGUIBase.h"
#include "engine/core/Transform.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"
#include "platform/scene/CameraBrain.h"
#include "platform/scene/CameraImpulse.h"
#include "platform/scene/VirtualCamera.h"
#include "platform/screen/Screen.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"
#include "platform/tween/Tween.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace client {

class GameMainView;
class VirtualJoystickView;

using battle::CameraStatus;
using battle::GameCoreFacade;
using FixedPointExtension::ToEngineVector3;

namespace {

constexpr float DesignRatio = 16.0f / 9;
constexpr float DesignColumns = 13;
// How close to the lower wall the camera aims, as a share of its distance: the wall then lies just above the joystick.
constexpr float LowestAim = 0.3f;

bool IsCameraReversed() {
    const battle::RGDataManager& run = battle::RGDataManager::Instance();
    return run.RGData && run.ReverseCamera();
}

} // namespace

void CameraShows::ShowBattleControls(bool isVisible) {
    for (const int32_t id : {UIID::GetID<VirtualJoystickView>(), UIID::GetID<GameMainView>()})
        if (const auto view = UIManager::Instance().GetUI<FGUIBase>(id))
            isVisible ? view->ShowWindow() : view->HideWindow();
}

void CameraShows::OnInit() {
    const CameraBrainRunner& rig = CameraBrainRunner::Instance();
    battleVCamera_ = &rig.BattleVCamera();
    shoppingVCamera_ = &rig.ShoppingVCamera();
    blendingVCamera_ = &rig.BlendingVCamera();
    // The cameras outlive the battle, so one that ended in a pause may have left this camera
    // disabled.
    battleVCamera_->SetEnabled(true);
    battleVCamera_->settings.Damping = ARPGBasicConfig::Instance().CameraFollowingSpeed;
    aimPoint_ = &SceneObject::Create("AimPoint");
    aimPoint_->KeepAcrossScenes();
    SwitchVirtualCamera(battleVCamera_);

    scope_.Add(EventDispatcher::Listen(EventDef::PlayerSpawnedEvent, Bind<&CameraShows::OnOwnPlayerSpawned>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::RoomLoaded, Bind<&CameraShows::OnRoomLoaded>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::ShakeCamera, Bind<&CameraShows::ShakeCamera>(this)));
    scope_.Add(
        EventDispatcher::Listen(EventDef::BossPerformanceStopped, Bind<&CameraShows::OnBossPerformanceStopped>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::CameraDistanceCurve, Bind<&CameraShows::OnDistanceCurve>(this)));
    scope_.Add(Loop::On(Phase::Late, Bind<&CameraShows::LateUpdate>(this)));
}

void CameraShows::OnUninit() {
    // Both the tween and the delayed end of a blend capture this, so they have to stop before the
    // object goes.
    Tween::KillAllOf(this);
    blendEnd_.Cancel();
    if (aimPoint_) aimPoint_->Destroy();
    SwitchVirtualCamera(nullptr);
}

// --- events

void CameraShows::OnOwnPlayerSpawned(battle::IPlayerCreatureInfo* player) {
    if (!player->Client() || !player->Client()->IsMe()) return;
    SetFollowTarget(player, false);
    // A running focus on a creature passes to the new hero. The flag is needed because the weak
    // focusTarget_ may already be empty.
    if (isFocusingCreature_) focusTarget_ = player;
}

// The order matters: the map's size feeds AdjustRatio, whose offset feeds ComputeTargetPos in
// InitPos, and the cut comes last so that the new room appears without a blend.
void CameraShows::OnRoomLoaded(battle::IRoomInfo* room, bool, bool hasBossPerformance) {
    FP multiple;
    fixedCameraDistance_ = GameCoreFacade::Racing.IsFixedCameraDistance(multiple);
    if (fixedCameraDistance_) AdjustDistance(multiple.ToFloat(), 0);
    // A fixed distance counts as the design width, which keeps the field of view at 40 however
    // wide the room is.
    mapWidth_ = fixedCameraDistance_ ? DesignColumns : static_cast<float>(room->MapData().ColCount);
    mapLength_ = static_cast<float>(room->MapData().GetRowCount());
    AdjustRatio();
    InitPos();
    if (hasBossPerformance) ShowBattleControls(false);
    SwitchVirtualCamera(hasBossPerformance ? blendingVCamera_ : battleVCamera_);
    CameraBrainRunner::Instance().Brain().Cut();
}

void CameraShows::OnBossPerformanceStopped() {
    // Every creature without a spawn time reports this; it must not end a keeper's close-up.
    if (state_ != CameraStatus::ZoomIn) SwitchVirtualCamera(battleVCamera_);
    ShowBattleControls(true);
}

void CameraShows::ShakeCamera(const battle::ShakeConfig& cfg) {
    // The impulse source is shared and keeps its settings, so each shake writes its own before
    // Generate.
    CameraImpulse& impulse = CameraBrainRunner::Instance().Impulse();
    impulse.settings.FrequencyGain = cfg.frequence;
    impulse.settings.SustainTime = cfg.duration;
    impulse.settings.DecayTime = cfg.decay;
    impulse.Generate(cfg.range);
}

// --- states

void CameraShows::SwitchVirtualCamera(const WeakRef<VirtualCamera>& live) {
    for (const WeakRef<VirtualCamera>& camera : {battleVCamera_, shoppingVCamera_, blendingVCamera_})
        if (camera) camera->Owner().SetActive(camera == live);
}

// InitPos aims the shopping camera at the followed doll, so the keeper has to be set after it.
// Without a doll the earlier target stays.
void CameraShows::SetShopkeeper(battle::ICreatureInfo* shopkeeper) {
    if (const CharacterDoll* doll = CharacterDoll::Of(shopkeeper)) shoppingVCamera_->SetTarget(doll->GetObject());
}

// ZoomIn is stored before its blend, Normal only when its blend has ended, so the state reads
// ZoomIn during the whole close-up, the way back included.
void CameraShows::SetCameraState(CameraStatus state, const Action& callback) {
    // Nothing is left to do, so the callback runs now. During a blend this shortcut would report
    // the end too early.
    if (state == state_ && !isBlending_) {
        if (callback) callback();
        return;
    }
    if (state == CameraStatus::Pause) {
        state_ = CameraStatus::Pause;
        battleVCamera_->SetEnabled(false);
        shoppingVCamera_->SetEnabled(false);
    } else if (state == CameraStatus::ZoomIn) {
        state_ = CameraStatus::ZoomIn;
        Blend(shoppingVCamera_, true, callback);
    } else if (state_ == CameraStatus::Pause) {
        ReturnFromPause();
    } else {
        Blend(battleVCamera_, false, [this, callback] {
            state_ = CameraStatus::Normal;
            if (callback) callback();
        });
    }
}

void CameraShows::Blend(const WeakRef<VirtualCamera>& to, bool easesIn, Action onEnd) {
    const float seconds = GameCoreFacade::Racing.GetCameraFadeTime();
    to->SetEnabled(true);
    // Set before the switch, so that the brain blends to the new camera with this style and time.
    CameraBrainRunner::Instance().Brain().DefaultBlend = {easesIn ? BlendStyle::EaseIn : BlendStyle::HardOut, seconds};
    SwitchVirtualCamera(to);
    isBlending_ = true;
    blendEnd_ = CallLater(seconds, [this, onEnd = std::move(onEnd)] {
        // Cleared first, so that a callback that calls SetCameraState finds the blend finished.
        isBlending_ = false;
        if (onEnd) Action{onEnd}(); // a copy: it may start the next blend
    });
}

// Glides from where the aim point stands to the followed creature. The state stays Pause until the
// end, which keeps LateUpdate from following and working against the tween.
void CameraShows::ReturnFromPause() {
    const Vector3 from = aimPoint_->GetTransform().Position();
    const Vector3 to = target_ ? ComputeTargetPos(ToEngineVector3(target_->TransformInfo()->Position())) : from;
    battleVCamera_->SetEnabled(true);
    SwitchVirtualCamera(battleVCamera_); // the pause may have come during a keeper's close-up
    Tween::KillAllOf(this);
    Tween::Value(from, to, 1, [this](Vector3 position) { MoveAimPoint(position, true); }).BindTo(this).OnDone([this] {
        // Another request, such as ZoomIn, may have changed the state during the tween, and that
        // state must stand.
        if (state_ == CameraStatus::Pause) state_ = CameraStatus::Normal;
    });
}

// --- following

void CameraShows::SetFollowTarget(battle::ICreatureInfo* target, bool baseOnCurrentOffset) {
    // hasTarget_ stays true when the weak target_ expires, so the camera jumps only to a target
    // that comes after none; one that replaces another is reached with damping.
    const bool hadTarget = std::exchange(hasTarget_, target != nullptr);
    target_ = target;
    const SceneObject* doll = DollBody::ObjectOf(target);
    targetCameraRelative_ = doll && baseOnCurrentOffset
                                ? aimPoint_->GetTransform().Position() - doll->GetTransform().Position()
                                : Vector3();
    if (target && !hadTarget) InitPos();
}

void CameraShows::InitPos() {
    battleVCamera_->SetTarget(aimPoint_.Get());
    blendingVCamera_->SetTarget(aimPoint_.Get());
    SceneObject* doll = DollBody::ObjectOf(target_.Get());
    if (doll) shoppingVCamera_->SetTarget(doll);
    MoveAimPoint(doll ? ComputeTargetPos(doll->GetTransform().Position()) : Vector3{mapWidth_ / 2, 0, 0}, true);
}

// Forced: without the battle camera's damping.
void CameraShows::MoveAimPoint(Vector3 position, bool isForced) {
    aimPoint_->GetTransform().SetPosition(position);
    if (isForced) battleVCamera_->SnapToTarget();
}

// Sideways the camera follows only a part of the way from the room's middle, and it stops before the wall that is next
// to it, so that the room stays in view.
Vector3 CameraShows::ComputeTargetPos(Vector3 point) const {
    // Capped at half the room's length, so in a short room the limit never passes the middle. An
    // offset of -10 gives 3 in a room of 20 rows: z = 1 becomes 3, or, with a reversed camera, z =
    // 19 becomes 17.
    const float lowest = std::min(std::abs(cameraPosOffset_.z) * LowestAim, mapLength_ / 2);
    point.z = IsCameraReversed() ? std::min(point.z, mapLength_ - lowest) : std::max(point.z, lowest);
    if (fixedCameraDistance_) return point;
    const float middle = mapWidth_ / 2;
    // With 13 columns and a factor of 0.05, x = 10.5 lies 4 from the middle at 6.5 and becomes 6.5
    // + 4 * 0.05 * 13 = 9.1.
    point.x = middle + (point.x - middle) * ARPGBasicConfig::Instance().CameraFollowingFactor.x * mapWidth_;
    return point;
}

void CameraShows::FocusOn(battle::ICreatureInfo* target, float duration, bool unlimitPos) {
    focusTarget_ = target;
    isFocusingCreature_ = target != nullptr;
    focusPos_.reset();
    BeginFocus(duration, unlimitPos);
}

void CameraShows::FocusOn(const FPVector3& targetPos, float duration, bool unlimitPos) {
    focusTarget_ = nullptr;
    isFocusingCreature_ = false;
    focusPos_ = ToEngineVector3(targetPos);
    BeginFocus(duration, unlimitPos);
}

void CameraShows::BeginFocus(float duration, bool unlimitPos) {
    // The way starts at the present aim, so a focus that replaces another begins where that one
    // had got to.
    focusInitPos_ = aimPoint_->GetTransform().Position();
    focus_ = {duration};
    unlimitPos_ = unlimitPos;
}

// --- distance

void CameraShows::AdjustDistance(float distanceScale, float duration) {
    initDistanceScale_ = distanceScale_;
    targetDistanceScale_ = distanceScale;
    easedDistance_ = Timer{duration};
}

void CameraShows::OnDistanceCurve(const Curve& curve, float duration, float distanceRatio) {
    initDistanceScale_ = distanceScale_;
    targetDistanceScale_ = distanceRatio;
    distanceCurve_ = curve;
    curvedDistance_ = Timer{duration};
}

// The ratio only ever moves the camera away: a screen of 1080 by 2400 has 2.22 / 1.78 = 1.25 and
// puts it a quarter farther off, while 1920 by 1080 stays at 1.
void CameraShows::SetDistance() {
    // A wide window shows as many rows as a phone, and more at the sides.
    const float ratio = std::max(Screen::Size().y / std::max(Screen::Size().x, 1.0f) / DesignRatio, 1.0f);
    cameraPosOffset_ = ARPGBasicConfig::Instance().CameraPosOffset * (distanceScale_ * ratio);
    if (IsCameraReversed()) cameraPosOffset_.z = -cameraPosOffset_.z;
    battleVCamera_->settings.FollowOffset = blendingVCamera_->settings.FollowOffset = cameraPosOffset_;
}

void CameraShows::AdjustRatio() {
    SetDistance();
    const float wider = ARPGBasicConfig::Instance().CameraFollowingFactor.y * (mapWidth_ - DesignColumns) * DesignRatio;
    battleVCamera_->settings.FieldOfView = blendingVCamera_->settings.FieldOfView =
        40 + 3600 / std::numbers::pi_v<float> * std::atan(wider / 59.39696f);
}

// --- every frame

void CameraShows::LateUpdate() {
    // A curve has the frame to itself: until it ends, neither the ease nor a focus nor the
    // following moves on here.
    if (curvedDistance_) return UpdateDistanceCurve();
    UpdateDistance();
    const SceneObject* focused = DollBody::ObjectOf(focusTarget_.Get());
    if (focused) return UpdateFocus(focused->GetTransform().Position());
    if (focusPos_) return UpdateFocus(*focusPos_);
    const SceneObject* followed = DollBody::ObjectOf(target_.Get());
    if (followed && state_ != CameraStatus::Pause)
        MoveAimPoint(ComputeTargetPos(followed->GetTransform().Position()) + targetCameraRelative_, false);
}

void CameraShows::UpdateDistanceCurve() {
    curvedDistance_->elapsed += Time::UnscaledDelta();
    const float share = curvedDistance_->Share();
    // The curve gives the share of the way, not of the time: from 1 to 0.6, a value of 0.5 gives
    // 0.8. A curve that ends at 0 thus brings the distance back to its start.
    distanceScale_ =
        std::lerp(initDistanceScale_, targetDistanceScale_, std::clamp(distanceCurve_.Evaluate(share), 0.0f, 1.0f));
    SetDistance();
    if (share == 1) curvedDistance_.reset();
}

void CameraShows::UpdateDistance() {
    if (easedDistance_) {
        easedDistance_->elapsed += Time::UnscaledDelta();
        const float share = easedDistance_->Share();
        distanceScale_ = std::lerp(initDistanceScale_, targetDistanceScale_, Eased(Ease::OutQuart, share));
        if (share == 1) easedDistance_.reset();
    }
    SetDistance(); // also follows the window's size
}

void CameraShows::UpdateFocus(Vector3 focus) {
    focus_.elapsed += Time::UnscaledDelta();
    // The start is framed already; framing it again would make the camera jump.
    const Vector3 position =
        Vector3::Lerp(focusInitPos_, unlimitPos_ ? focus : ComputeTargetPos(focus), focus_.Share());
    MoveAimPoint(position, true);
    const SceneObject* followed = DollBody::ObjectOf(target_.Get());
    // An offset from SetFollowTarget is measured again at the end of the way; a zero offset stays
    // zero, so following then returns to its usual aim.
    if (focus_.Share() == 1 && followed && targetCameraRelative_ != Vector3())
        targetCameraRelative_ = position - followed->GetTransform().Position();
}

} // namespace client
