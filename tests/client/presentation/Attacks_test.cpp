// The sample world's attacks, as a player sees them.
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/shell/GameEventDef.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/skills/SkillSubSystem.h"
#include "client/presentation/effects/FillShapeEffect.h"
#include "client/presentation/effects/LineEffect.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/InputDispacher.h"
#include "client/support/GameTest.h"
#include "client/support/Sparring.h"
#include "config/records/RoomEffectDefine.h"
#include "engine/core/Transform.h"
#include "engine/shell/Settings.h"
#include "platform/render/GroundMarker.h"
#include "platform/render/LineRenderer.h"
#include "platform/scene/World.h"

#include <numbers>

namespace client {
namespace {

class AttacksTest : public AdvancedTest {
protected:
    template <class T>
    static std::vector<T*> Seen() {
        std::vector<T*> found;
        for (const Ref<Scene>& scene : World::Get().Scenes())
            for (SceneObject* root : scene->Roots())
                for (T* one : root->GetAll<T>())
                    if (one->IsEnabled() && one->Owner().IsActive()) found.push_back(one);
        return found;
    }

    static Vector3 HeroPlace() { return FixedPointExtension::ToEngineVector3(Sparring::Hero().transform->Position()); }

    static bool Touches(const GroundMarker& marker, Vector3 place, float radius) {
        const FillShape& shape = *marker.Owner().Get<FillShapeEffect>()->filleShape;
        const Transform& transform = marker.GetTransform();
        const Vector3 size = transform.Scale();
        const Vector3 way = place - transform.Position();
        const float ahead = Vector3::Dot(way, transform.Rotation() * Vector3::Forward());
        const float aside = std::abs(Vector3::Dot(way, transform.Rotation() * Vector3::Right()));
        if (shape.type == FillShapeType::Rectangle)
            return aside <= size.x / 2 + radius && ahead >= -radius && ahead <= size.z + radius;
        const float distance = std::hypot(ahead, aside);
        if (distance > size.x + radius) return false;
        if (shape.type == FillShapeType::Circle) return true;
        const float bearing = std::atan2(aside, ahead) - std::asin(std::min(radius / distance, 1.0f));
        return distance >= shape.innerRadius() - radius && bearing <= shape.angle() * std::numbers::pi_v<float> / 360;
    }

    static bool IsHeroWarned() {
        const float radius = Sparring::Hero().humanBody->Radius().ToFloat();
        return std::ranges::any_of(Seen<GroundMarker>(),
                                   [&](const GroundMarker* marker) { return Touches(*marker, HeroPlace(), radius); });
    }

    struct Attack {
        int32_t role, skill;
        float reach;
    };
    // The hero is only hurt while standing on a warning. Straight shots have none, and aren't listed.
    void ExpectWarnings(std::initializer_list<Attack> attacks) {
        engine::Settings::Instance().PlayerNoHurt = false;
        bool isHurt = false;
        Sparring::Hero().onGetDamageEvent.Add([&isHurt](FP, int32_t) { isHurt = true; });
        for (const auto& [role, skill, reach] : attacks) {
            int hits = 0;
            const float side = std::min(reach, 4.0f);
            for (const Vector2 offset :
                 {Vector2{0, reach}, {0, reach + 0.7f}, {side, 0}, {-side, 0}, {1.2f, reach * 0.6f}}) {
                SCOPED_TRACE(Format("skill {0} of {1}, hero at {2}, {3}", skill, role, offset.x, offset.y));
                sparring.SetUp(role, offset);
                sparring.MonsterUses(skill);
                isHurt = false;
                int warnedFrames = 0;
                for (int frame = 0; frame < 90 && !isHurt; frame++) {
                    warnedFrames += IsHeroWarned();
                    game.Step(1.0 / 30);
                }
                EXPECT_TRUE(!isHurt || warnedFrames >= 5) << warnedFrames;
                hits += isHurt;
                game.Run(2); // spores linger
                Sparring::Hero().GetHeal(100000, false);
            }
            EXPECT_GT(hits, 0) << skill;
        }
        Sparring::Hero().onGetDamageEvent.Clear();
    }

    Sparring sparring{game};
};

TEST_F(AttacksTest, NobodyIsHurtWhoDidNotStandOnAWarning) {
    ExpectWarnings({{201, 2011, 1.8f},
                    {203, 2031, 5.7f},
                    {204, 2041, 2},
                    {205, 2051, 2.5f},
                    {255, 2051, 3.1f},
                    {255, 2551, 8},
                    {251, 2011, 2.1f},
                    {251, 2511, 5},
                    {261, 2111, 3.1f},
                    {261, 2611, 3.1f},
                    {263, 2631, 5},
                    {206, 2061, 5},
                    {211, 2111, 2.4f},
                    {213, 2131, 3.2f},
                    {214, 2141, 4},
                    {215, 2151, 9},
                    {217, 2171, 0.9f},
                    {221, 2211, 1.8f},
                    {223, 2231, 3.8f}});
}

TEST_F(AttacksTest, BossesWarnAsWell) {
    ExpectWarnings({{301, 3011, 3},    {301, 3012, 5},    {301, 3013, 9},    {301, 3015, 5}, {302, 3021, 3.8f},
                    {302, 3022, 5},    {302, 3025, 5},    {303, 3031, 4.2f}, {303, 3032, 5}, {305, 3051, 4.6f},
                    {305, 3053, 4.6f}, {305, 3054, 6},    {306, 3061, 3.8f}, {306, 3064, 5}, {306, 3065, 5},
                    {307, 3071, 4.4f}, {307, 3072, 4.6f}, {307, 3073, 5},    {308, 3081, 6}, {308, 3082, 5},
                    {308, 3084, 5},    {309, 3091, 2.2f}, {309, 3092, 9},    {309, 3095, 5}, {309, 3096, 3},
                    {309, 3097, 4}});
}

// The player sees the warning, and rolls out of it a moment later.
TEST_F(AttacksTest, EveryWarnedAttackCanBeDodgedAfterItBegan) {
    constexpr double ReactionSeconds = 0.4;
    const struct {
        int32_t role, skill;
        float distance;
    } attacks[] = {{201, 2011, 1.3f}, {203, 2031, 3},    {204, 2041, 1.5f}, {205, 2051, 1.8f}, {211, 2111, 1.8f},
                   {213, 2131, 2},    {214, 2141, 2},    {215, 2151, 5},    {217, 2171, 0.9f}, {301, 3011, 2},
                   {301, 3013, 4},    {302, 3021, 2.5f}, {303, 3031, 3},    {221, 2211, 1.3f}, {223, 2231, 2.5f},
                   {305, 3051, 2},    {305, 3053, 4},    {306, 3061, 2.5f}, {307, 3071, 2},    {307, 3072, 4},
                   {308, 3081, 3},    {301, 3015, 4},    {302, 3025, 1.5f}, {306, 3065, 4},    {309, 3091, 2},
                   {309, 3092, 4},    {309, 3097, 3},    {251, 2511, 4},    {255, 2551, 4},    {261, 2611, 1.8f}};
    engine::Settings::Instance().PlayerNoHurt = false;
    bool isHurt = false;
    Sparring::Hero().onGetDamageEvent.Add([&isHurt](FP, int32_t) { isHurt = true; });
    for (const auto& [role, skill, distance] : attacks) {
        int escapes = 0;
        for (const Vector3 way : {Vector3{0, 0, -1}, {-1, 0, 0}, {1, 0, 0}}) {
            sparring.SetUp(role, {0, distance});
            sparring.MonsterUses(skill);
            isHurt = false;
            game.Run(ReactionSeconds);
            InputDispacher::PlayerRoll(way);
            game.Run(1.2);
            escapes += !isHurt;
            game.Run(2);
            Sparring::Hero().GetHeal(100000, false);
        }
        EXPECT_GT(escapes, 0) << skill;
    }
    Sparring::Hero().onGetDamageEvent.Clear();
}

TEST_F(AttacksTest, AWarningGoesWhenItsAttackIsInterrupted) {
    sparring.SetUp(205, {0, 1.8f});
    sparring.MonsterUses(2051);
    game.Run(0.2);
    ASSERT_TRUE(IsHeroWarned());
    battle::GameSystemManager::SendMessage(battle::GameEventDef::CreateBuff, &sparring.Monster(), &Sparring::Hero(),
                                           nullptr, 23, FP(1));
    game.Run(0.15);
    EXPECT_FALSE(IsHeroWarned());
}

TEST_F(AttacksTest, AShakingShelfDropsItsBooksWhereTheHeroStands) {
    sparring.SetUp(201, {3, 0});
    engine::Settings::Instance().PlayerNoHurt = false;
    bool isHurt = false;
    Sparring::Hero().onGetDamageEvent.Add([&isHurt](FP, int32_t) { isHurt = true; });
    const auto shelf = battle::ConfigData().GetRoomEffectByID(1);
    battle::GameSystemManager::Get<battle::SkillSubSystem>()->UseSkillsByRoleID(
        shelf->RoleIDofEffect, {shelf->EffectID.begin(), shelf->EffectID.end()});
    game.Run(0.5);
    EXPECT_TRUE(IsHeroWarned() && !isHurt);
    game.Run(1.2);
    EXPECT_TRUE(isHurt);
    Sparring::Hero().onGetDamageEvent.Clear();
}

TEST_F(AttacksTest, ABeamReachesAsFarAsItsSkill) {
    sparring.SetUp(215, {2, 3});
    sparring.MonsterUses(2151);
    game.Run(1.08);
    const auto beams = Seen<LineEffect>();
    ASSERT_EQ(beams.size(), 1u);
    const std::vector<Vector3>& points = beams[0]->Owner().GetBelow<LineRenderer>()->Points;
    EXPECT_LT(Vector3::Distance(points.front(), {6, 0, 11}), 0.1f);
    EXPECT_LT(Vector3::Distance(points.back(), {6, 0, 2}), 0.1f);
    game.Run(2);
    EXPECT_TRUE(Seen<LineEffect>().empty());
}

} // namespace
} // namespace client
