// The player's controls during a run. A finger or the mouse drags to move, holds to shield, flicks to roll and taps to
// strike; keys and a game controller obey the same switches. The view also owns the button of the special skill.
//
// Gestures are measured in the joystick frame: the component's units, with y growing upwards from its lower edge.
#pragma once

#include "base/math/FP.h"
#include "client/run/KeyboardMouseInput.h"
#include "client/run/TouchInput.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/common/IMGUIManager.h"
#include "framework/common/UpdateRunner.h"

#include <optional>

namespace battle {
class IPlayerCreatureInfo;
}
namespace platform::ui::BattleInside {
class UI_VirtualJoystick;
}

namespace client {

class VirtualJoystickView final : public FGUIBase, public IUpdatable, public IIMGUI {
public:
    static void Show();

    void Update() override;
    void DrawIMGUI() override;
    bool OnEscapeButtonDown() override { return true; }

    // Switches of the developer panel.
    void SetJoystickHide(bool hide);
    void SetBtnSpecialHide(bool hide);

private:
    struct Flick {
        Vector2 from;
        double time;
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void ListenToEvents();
    void ShowJoystick(bool show);
    void EnableJoystickDragging(bool enabled);
    void OnPauseUIOpened(bool opened);

    // Gestures.
    Vector2 FingerPosition(DeviceInputType finger);
    bool HasDragFinger();
    bool IsInTouchArea(Vector2 point) const;
    bool IsTouchTargetValid() const;
    bool CanMove() const;
    void UpdateTouches();
    void UpdateKeys(bool isWindowShown);
    bool CheckClickState();
    void BeginDrag();
    void EndFlick();
    void Roll(Vector2 from, Vector2 way);
    void Tap();
    void UpdateMoving();
    void UpdateShield();
    void Move(Vector2 vector);
    void Grab(Vector2 position);
    void Release();

    // The stick's picture.
    Vector2 Flip(Vector2 point) const;
    void PlaceBase(Vector2 position);
    void PlaceKnob(Vector2 position);
    void ResetDisplay();
    void ShowDragTrace(Vector2 start, Vector2 way);

    // The special skill and the play modes: VirtualJoystickSpecial.cpp
    void BindSpecialButton();
    void PressSpecial();
    void RepeatSpecial();
    void OnPlayerSpawnedEvent(battle::IPlayerCreatureInfo* player);
    void CheckBtnSpecialVisible();
    void ShowVirtualJoystickSpecifically(bool showJoystick, bool showSpecialButton);
    void InitAnger();
    void OnRageChangeEvent(FP current, FP maximum, bool isInRage);
    void UpdateGameMode();
    void UpdateSpecialSkillPos();

    Maybe<ui::BattleInside::UI_VirtualJoystick> main_;
    TouchInput touches_;
    KeyboardMouseInput keys_;
    Vector2 orgPos_;   // the stick's home
    Vector2 pressPos_; // the centre of the held stick
    double holdTime_ = 0;
    std::optional<Flick> flick_;
    std::optional<float> clickTimeLeft_; // while the pause after a tap lasts
    bool holding_ = false;
    bool isMoving_ = false; // the last move sent wasn't zero
    bool isShieldCanceled_ = false;
    bool isDraggingEnabled_ = true;
    bool isClickingEnabled_ = true;
    bool isSlidingEnabled_ = true;
    bool forbidBattleInput_ = false;
    bool isPressedOnSpecialButton_ = false;
    FP lastRageValue_ = -1;
    struct PendingSpecial {
        double until;
        double next;
    };
    std::optional<PendingSpecial> pendingSpecial_; // a press that the hero couldn't follow yet
    Subscription weaponListener_;
    Subscription trace_;
};

} // namespace client
