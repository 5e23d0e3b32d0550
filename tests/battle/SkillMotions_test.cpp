// Components that rotate and move actors over time.
#include "battle/TestRoom.h"

#include "battle/ai/ActorData.h"
#include "battle/skills/ConstantSpeedRotate.h"
#include "battle/skills/ConstantTargetRotate.h"
#include "battle/skills/FollowTransform.h"
#include "battle/skills/RotateFixedComp.h"
#include "battle/skills/TraceMovement.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// The monster stands at (6, 10) and lives through 60 frames without its behaviour tree before each
// test, so that its own behaviour doesn't turn or move it while a component is measured.
class SkillMotions : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
    SkillMotions() {
        BattleSettings::Instance().IsCreatureBehaviorsEnabled = false;
        room.battle.Run(60);
    }
    float Yaw() const { return monster.transform->EulerAngles().y.ToFloat(); }

    TestRoom room;
    // Built from room, so it has to stay declared after it. Both exist before the constructor's
    // body switches behaviours off.
    MonsterCreature& monster = room.Monster(211, {6, 10});
};

TEST_F(SkillMotions, TurnByAnglesOfAnySize) {
    const struct {
        float angle;
        float yaw;
    } cases[] = {{90, 90}, {-90, 270}, {179, 179}, {200, 200}, {-360, 0}, {0, 0}};
    for (const auto& [angle, yaw] : cases) {
        monster.transform->SetRotation(FPQuaternion::Identity);
        const Maybe<RotateFixedComp> turn = RotateFixedComp::Get(monster.actor);
        turn->Go(angle, 720);
        room.battle.Run(40);
        // Yaw() can read 359.95 where 0 is expected. The remainder folds the difference into -180
        // to 180, so this counts as 0.05 and not as 359.95.
        EXPECT_NEAR(std::remainder(Yaw() - yaw, 360), 0, 0.1) << angle;
        EXPECT_FALSE(turn->Enabled());
    }

    const Maybe<ConstantSpeedRotate> steady = ConstantSpeedRotate::Get(monster.actor);
    // Both turns cover 90 degrees in one second and pass 45 after 15 of 30 frames; 3.1 allows for
    // one frame's 3 degrees. At the end, -1 leaves the yaw at 90, while a target angle of 45 makes
    // it 45.
    for (const auto& [targetAngle, yaw] : {std::pair(-1, 90), std::pair(45, 45)}) {
        monster.transform->SetRotation(FPQuaternion::Identity);
        steady->Go(90, 1, targetAngle);
        room.battle.Run(15);
        EXPECT_NEAR(Yaw(), 45, 3.1);
        room.battle.Run(40); // no change after the end
        EXPECT_NEAR(Yaw(), yaw, 0.1);
    }
}

TEST_F(SkillMotions, TurnTowardsTheTargetOfATree) {
    const Ref<ActorData> data = Make<ActorData>(&monster);
    const Maybe<ConstantTargetRotate> turn = ConstantTargetRotate::Get(monster.actor);
    monster.transform->SetRotation(FPQuaternion::Identity);
    turn->Go(data, 90, 0, false);
    room.battle.Run(1);
    EXPECT_EQ(turn->status, behaviour::Status::Failure); // there is no target yet
    // Go() isn't called again: the failed turn picks up the target by itself. Seen from (6, 10)
    // the point lies along +x, hence the yaw of 90.
    data->SetTargetPosition({9, 0, 10});
    room.battle.Run(2);
    EXPECT_EQ(turn->status, behaviour::Status::Running);
    room.battle.Run(40);
    EXPECT_EQ(turn->status, behaviour::Status::Success);
    EXPECT_NEAR(Yaw(), 90, 0.1);
}

TEST_F(SkillMotions, FollowBesideOrInACircle) {
    const Ref<Actor> actor = Make<Actor>();
    const Maybe<FollowTransform> follow = FollowTransform::Get(*actor);
    const auto distance = [&] {
        return Distance(actor->transform->Position(), monster.transform->Position()).ToFloat();
    };
    follow->Follow(monster.transform, {0, 0, 1}, 0, FPVector3::One, 0, 0, FollowLookDir::FollowRotation);
    monster.transform->SetPosition({3, 0, 5});
    room.battle.Run(2);
    EXPECT_EQ(actor->transform->Position(), monster.transform->TransformPoint({0, 0, 1}));

    follow->Follow(monster.transform, {0, 0, 1}, 0, FPVector3::One, 2, 180, FollowLookDir::Normal);
    room.battle.Run(60);
    EXPECT_NEAR(distance(), 2, 0.01);
    const FPVector3 before = actor->transform->Position();
    // At 180 degrees per second, 30 frames lead to the opposite side of a circle of radius 2, so
    // the two positions are its diameter of 4 apart.
    room.battle.Run(30); // half a circle
    EXPECT_NEAR(Distance(before, actor->transform->Position()).ToFloat(), 4, 0.05);
    EXPECT_LT(Angle(actor->transform->Forward(), actor->transform->Position() - monster.transform->Position()), 0.1);

    follow->Unfollow();
    const FPVector3 last = actor->transform->Position();
    room.battle.Run(5);
    EXPECT_EQ(actor->transform->Position(), last);
}

TEST_F(SkillMotions, TraceFliesOnWhenItsTargetIsDead) {
    const Ref<Actor> actor = Make<Actor>();
    auto* const trace = Movement::Get<TraceMovement>(actor);
    trace->Go({}, {720, 0, 6}, monster.transform, {});
    room.battle.Run(30);
    EXPECT_LT(Distance(actor->transform->Position(), monster.transform->Position()), 8);
    monster.Kill();
    const FPVector3 before = actor->transform->Position();
    const FPVector3 velocity = trace->Velocity();
    room.battle.Run(30);
    // Thirty frames are one second, so a straight flight at constant speed covers just the
    // velocity that was read after the kill.
    EXPECT_LT(Distance(actor->transform->Position(), before + velocity), 0.01);
}

} // namespace
} // namespace battle
