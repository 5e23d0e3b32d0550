// The battle's camera. It follows an aim point that stays near the hero, zooms in on keepers and dying bosses, and
// shakes. Its animations run in real time.
#pragma once

#include "battle/shell/ICameraShows.h"
#include "battle/shell/ShowTypes.h"
#include "client/presentation/GameShowsBase.h"
#include "platform/scene/SceneObject.h"
#include "platform/tween/Curve.h"

#include <optional>

namespace battle {
class IPlayerCreatureInfo;
class IRoomInfo;
struct ShakeConfig;
} // namespace battle
namespace platform {
class VirtualCamera;
}

namespace client {

class CameraShows final : public GameShowsBase, public battle::ICameraShows {
public:
    void SetShopkeeper(battle::ICreatureInfo* shopkeeper) override;
    // The callback runs when the blend ends; it doesn't run for Pause, or for Normal after Pause.
    void SetCameraState(battle::CameraStatus state, const Action& callback) override;
    void SetFollowTarget(battle::ICreatureInfo* target, bool baseOnCurrentOffset) override;
    // Following stops while there is a focus. A null target ends it.
    void FocusOn(battle::ICreatureInfo* target, float duration, bool unlimitPos) override;
    void FocusOn(const FPVector3& targetPos, float duration, bool unlimitPos) override;
    void AdjustDistance(float distanceScale, float duration) override;
    void ResetCamera() override { state_ = battle::CameraStatus::Normal; }
    battle::CameraStatus GetCameraState() override { return state_; }

    void OnInit() override;
    void OnUninit() override;

    // Hides the joystick and the main view during a boss's entrance. OnBossPerformanceStopped shows them again.
    static void ShowBattleControls(bool isVisible);

private:
    struct Timer {
        float duration = 0;
        float elapsed = 0;
        float Share() const { return elapsed >= duration ? 1 : elapsed / duration; }
    };

    void OnOwnPlayerSpawned(battle::IPlayerCreatureInfo* player);
    void OnRoomLoaded(battle::IRoomInfo* room, bool hasDoneWaves, bool hasBossPerformance);
    void OnBossPerformanceStopped();
    void OnDistanceCurve(const Curve& curve, float duration, float distanceRatio);
    void ShakeCamera(const battle::ShakeConfig& cfg);

    void SwitchVirtualCamera(const WeakRef<VirtualCamera>& live);
    void Blend(const WeakRef<VirtualCamera>& to, bool easesIn, Action onEnd);
    void ReturnFromPause();
    void InitPos();
    void AdjustRatio();
    void SetDistance();
    void BeginFocus(float duration, bool unlimitPos);
    Vector3 ComputeTargetPos(Vector3 point) const;
    void MoveAimPoint(Vector3 position, bool isForced);

    void LateUpdate();
    void UpdateDistanceCurve();
    void UpdateDistance();
    void UpdateFocus(Vector3 focus);

    WeakRef<VirtualCamera> battleVCamera_;
    WeakRef<VirtualCamera> shoppingVCamera_;
    WeakRef<VirtualCamera> blendingVCamera_;
    WeakRef<SceneObject> aimPoint_;
    battle::CameraStatus state_ = battle::CameraStatus::Normal;
    Subscription blendEnd_;
    bool isBlending_ = false;

    WeakRef<battle::ICreatureInfo> target_;
    bool hasTarget_ = false;
    Vector3 targetCameraRelative_; // of the aim point to the followed doll

    WeakRef<battle::ICreatureInfo> focusTarget_;
    bool isFocusingCreature_ = false;
    std::optional<Vector3> focusPos_; // for a creature, where it was last seen
    Vector3 focusInitPos_;
    Timer focus_;
    bool unlimitPos_ = false;

    float mapWidth_ = 13;
    float mapLength_ = 0;
    bool fixedCameraDistance_ = false;
    Vector3 cameraPosOffset_;
    float distanceScale_ = 1;
    float initDistanceScale_ = 1;
    float targetDistanceScale_ = 1;
    std::optional<Timer> easedDistance_;
    std::optional<Timer> curvedDistance_;
    Curve distanceCurve_;
};

} // namespace client
