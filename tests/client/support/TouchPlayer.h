// A computer player whose only means are two fingers: one on the stick, one that taps. It fights, walks and enters
// rifts; windows are left to the test.
//
//   TouchPlayer player(game);
//   player.PlayUntil([] { return GameEnvironment::Status() == GameStatus::Cleared; });
#pragma once

#include "battle/ComputerPlayer.h"
#include "client/support/Elements.h"
#include "client/support/TestGame.h"
#include "platform/input/Devices.h"
#include "platform/screen/Screen.h"
#include "platform/ui/Root.h"

namespace client {

// `point` is in the root's units.
inline void TouchWith(int32_t finger, TouchPhase phase, Vector2 point) {
    Devices::Touch(finger, phase, Screen::Flip(point * ui::Root::Inst().UnitsToPixels()));
}

class TouchPlayer {
public:
    explicit TouchPlayer(TestGame& game, int32_t playerIndex = 0)
        : game_(game), mind_([this](auto type, const auto& arguments) { Do(type, arguments); }, playerIndex) {}

    // False if the condition doesn't hold within that time, or the run ends first. The fingers are lifted afterwards.
    bool PlayUntil(const std::function<bool()>& condition, double seconds = 120) {
        constexpr double Frame = 1.0 / 30;
        bool isMet = false;
        for (; seconds > 0 && game_.IsInBattle() && !(isMet = condition()); seconds -= Frame) {
            Act();
            game_.Step(Frame);
        }
        Steer({});
        return isMet;
    }

    // Before each frame.
    void Act() {
        if (battle::GameSystemManager::Initialized()) mind_.Act();
        TapRiftPrompt();
    }
    void WalkTo(const battle::PlayerCreature& hero, const FPVector3& target) { mind_.WalkTo(hero, target); }
    // Moves the stick's finger that way, as seen on the screen. The zero vector lifts it. A finger that the hidden
    // stick has lost goes down again.
    void Steer(Vector2 direction) {
        const ui::Element* pointer = game_.Find("VirtualJoystickView/rut");
        if (isSteering_ && (direction == Vector2() || !pointer)) {
            TouchWith(0, TouchPhase::Ended, thumb_);
            game_.Step(0);
            isSteering_ = false;
        }
        if (direction == Vector2()) return;
        if (!std::exchange(isSteering_, true)) {
            TouchWith(0, TouchPhase::Began, StickAt);
            game_.Step(0);
        }
        thumb_ = StickAt + direction.Normalized() * Reach;
        TouchWith(0, TouchPhase::Moved, thumb_);
    }
    bool IsSteering() const { return isSteering_; }
    void Tap(Vector2 point) {
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            TouchWith(1, phase, point);
            game_.Step(0);
        }
    }

private:
    static constexpr Vector2 StickAt{600, 1400};
    static constexpr Vector2 TapAt{900, 1200};
    static constexpr float Reach = 100; // full speed, too short for a flick and inside the stick's radius

    void Do(battle::GameInputType type, const battle::InputArguments& arguments) {
        // The second player of a duel looks from the other side.
        const float up = battle::RGDataManager::Instance().ReverseCamera() ? 1 : -1;
        if (type == battle::GameInputType::PlayerMove) Steer(Vector2{-arguments.vector0.x, arguments.vector0.y} * up);
        if (type == battle::GameInputType::PlayerUseSmash) Tap(TapAt);
        if (type != battle::GameInputType::PlayerUseSpecial) return;
        if (const ui::Element* button = game_.Find("btnSpecial")) Tap(button->GetMiddlePos());
    }

    void TapRiftPrompt() {
        const ui::Element* hint = game_.Find("BattleHUDView/hint");
        if (!hint) return;
        if (const auto point = Elements::ReachablePoint(*hint->Parent())) Tap(*point);
    }

    TestGame& game_;
    battle::ComputerPlayer mind_;
    Vector2 thumb_;
    bool isSteering_ = false;
};

} // namespace client
