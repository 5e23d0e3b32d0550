/*
 * Drives character dolls by hand and checks what is then drawn, with no monster or fight to
 * disturb the scene. Dolls come from MakeDoll or are the run's own hero; a test calls them as the
 * battle core would, steps the game and reads back the scene object, its materials or the events
 * raised. Because the game moves only when a test steps it, the times in seconds and the frame
 * counts decide which stage of an effect is seen. The dolls share one model pool, so several tests
 * are about what a returned or missing model does.
 */
#include "client/presentation/QuietRoom.h"

#include "battle/combat/ICreatureProperty.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/Exhibition.h"
#include "battle/creatures/HurtingReason.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/ICharacterShows.h"
#include "battle/util/GameUtils.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/NumericEvents.h"
#include "client/presentation/effects/ScreenEffectType.h"
#include "client/services/Prefs.h"
#include "client/services/UIPackageManager.h"
#include "client/ui/battle/HudEvents.h"
#include "config/records/RelicDefine.h"
#include "config/records/RoleDefine.h"
#include "platform/render/LineRenderer.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/SpriteRenderer.h"
#include "platform/time/TimeScale.h"

namespace client {
namespace {

using battle::HighLightType;
using Style = BattleFigureDesc::Style;
using SubStyle = BattleFigureDesc::SubStyle;

// The helpers read the doll's scene object instead of the position last set, so the checks are
// about what is on screen. They dereference that object, so they need a doll that still has one.
class DollsTest : public QuietRoomTest {
protected:
    // A doll that no creature moves, at (3, 0, 4).
    Ref<battle::ICharacterDoll> MakeDoll(int32_t roleID, bool isEmpty = false) {
        const auto role = battle::ConfigData().GetRoleByID(roleID);
        return Shows().CharacterShows()->Create(battle::CreatureType::Monster, nullptr,
                                                battle::ConfigManager::Instance().GetCharacterConfig(role->Show), role,
                                                {3, 0, 4}, FPQuaternion::Euler(0, 0, 0), 1, 100, isEmpty);
    }
    static Vector3 PlaceOf(const battle::ICharacterDoll* doll) {
        return DollBody::ObjectOf(doll)->GetTransform().Position();
    }
    static MeshRenderer& MeshOf(const battle::ICharacterDoll* doll) {
        return *DollBody::ObjectOf(doll)->GetBelow<MeshRenderer>();
    }
    // Keeps the order of the renderer's materials: the body's shader comes first and an outline
    // last, so comparing the lists also catches a look that was added twice.
    static std::vector<Shader> ShadersOf(const battle::ICharacterDoll* doll) {
        std::vector<Shader> shaders;
        for (const Ref<Material>& material : MeshOf(doll).Materials()) shaders.push_back(material->shader);
        return shaders;
    }
    // Two of these steps make one logic frame, which matters wherever a test looks at a doll
    // halfway.
    void Frames(int count) {
        while (count-- > 0) game.Step(1.0 / 60);
    }
};

// A smooth move is spread over one logic frame: from x = 3 to 5, one step of 1/60 s gets to x = 4.
// The next move must start from that drawn place and not from the target that was never reached.
TEST_F(DollsTest, APositionIsReachedInOneLogicFrameFromWhereTheDollIsDrawn) {
    const auto doll = MakeDoll(201);
    doll->SetPosition({5, 9, 4}, true);
    Frames(1);
    EXPECT_AT(PlaceOf(doll), 4, 0, 4); // the height stays as drawn
    doll->SetPosition({4, 0, 8}, true);
    // With time scaled to 0 the pending move must wait, not be dropped: three steps change
    // nothing, and two more after the effect ends complete it.
    TimeScale::SetEffect(0);
    Frames(3);
    EXPECT_AT(PlaceOf(doll), 4, 0, 4);
    TimeScale::EndEffect();
    Frames(2);
    EXPECT_AT(PlaceOf(doll), 4, 0, 8);

    doll->SetPosition({9, 0, 9}, true);
    // A direct placement also cancels the smooth move asked for just before; otherwise the doll
    // would drift on towards (9, 0, 9).
    doll->SetPosition({1, 0, 1}, false);
    Frames(2);
    EXPECT_AT(PlaceOf(doll), 1, 0, 1);
}

// Shake and levitation are offsets on top of the moving position. If either were written into the
// position itself, the doll would end beside its path or above the floor.
TEST_F(DollsTest, ShakingAndLevitatingWhileMovingLeaveNoOffset) {
    const auto doll = MakeDoll(201);
    doll->CreatureShake(3);
    doll->Levitate(1, 3);
    float highest = 0;
    float widest = 0;
    for (int i = 1; i <= 60; i++) {
        // Each round moves the doll 0.1 along z and plays one logic frame, so 60 rounds last two
        // seconds and end at z = 4 + 6 = 10.
        doll->SetPosition({3, 0, 4 + i * 0.1}, true);
        Frames(2);
        highest = std::max(highest, PlaceOf(doll).y);
        widest = std::max(widest, std::abs(PlaceOf(doll).x - 3));
    }
    // The peak comes from the second argument of Levitate. The tolerance is wide because the
    // height is sampled only once per logic frame.
    EXPECT_NEAR(highest, 3, 0.15);
    EXPECT_GT(widest, 0.1);
    EXPECT_AT(PlaceOf(doll), 3, 0, 10);
    EXPECT_AT(DollBody::ObjectOf(doll)->GetTransform().Forward(), 0, 0, 1);
}

TEST_F(DollsTest, LooksOverlapAndEndInAnyOrder) {
    const auto doll = MakeDoll(201);
    doll->EnableOutline(true);
    // Enabling twice must add a single outline material, as the shader lists further down show.
    doll->EnableOutline(true);
    doll->HighLight(HighLightType::Hurt, 0);
    Frames(2);
    EXPECT_GT(MeshOf(doll).GetMaterial().GetFloat("_Hit"), 0.3);
    // The flash belongs to the body's material alone; the outline, which is last, must stay
    // untouched.
    EXPECT_EQ(MeshOf(doll).Materials().back()->GetFloat("_Hit"), 0);

    doll->HighLight(HighLightType::Avoid, 0.2);
    doll->HighLight(HighLightType::Avoid, 0.2);
    // Freezing swaps the body's shader in the middle of a flash. The flash's 0.2 seconds run out
    // while the doll is frozen, so the restored Lit material must not come back with a leftover
    // _Hit.
    doll->EnableFrozen(true);
    EXPECT_EQ(ShadersOf(doll), (std::vector{Shader::Frozen, Shader::Outline}));
    game.Run(0.4);
    doll->EnableFrozen(false);
    EXPECT_EQ(ShadersOf(doll), (std::vector{Shader::Lit, Shader::Outline}));
    EXPECT_EQ(MeshOf(doll).GetMaterial().GetFloat("_Hit"), 0);

    // A dying boss glows while the game stands still.
    TimeScale::SetEffect(0);
    doll->HighLight(HighLightType::BossDead, -1);
    // The glow has to run on unscaled time: it is visible after 0.3 seconds and gone after 1.3,
    // though the time scale is 0 throughout.
    game.Run(0.3);
    EXPECT_GT(MeshOf(doll).GetMaterial().GetFloat("_LitColorInt"), 0);
    game.Run(1);
    EXPECT_EQ(MeshOf(doll).GetMaterial().GetFloat("_LitColorInt"), 0);
    TimeScale::EndEffect();
}

// Changes everything about a doll that could stick to its model, returns the model to the pool and
// lets the next doll take it.
TEST_F(DollsTest, APooledModelComesBackCleanAndIgnoresItsLastDoll) {
    const auto first = MakeDoll(201);
    const SceneObject* model = DollBody::ObjectOf(first);
    first->NPCShowBorn(5);
    first->EnableOutline(true);
    first->EnableFrozen(true);
    first->EnableRendering(false);
    first->EnableTargetRing(true, 0);
    first->EnableGhostShadow(battle::GhostShadowType::Time, 0.05f);
    first->SetModelScale(3);
    first->Levitate(5, 2);
    Frames(2);
    first->DestroySelf();

    const auto second = MakeDoll(201);
    // All that follows relies on both dolls having used the same object, hence an assertion that
    // stops the test.
    ASSERT_EQ(DollBody::ObjectOf(second), model);
    // The first doll is still referenced after its end. Late calls on it, even a second
    // DestroySelf, must not reach the model that now belongs to the other doll.
    first->SetPosition({9, 0, 9}, false);
    first->EnableFrozen(true);
    first->Die({}, true, {});
    first->DestroySelf();
    game.Run(0.5);
    EXPECT_AT(PlaceOf(second), 3, 0, 4);
    EXPECT_AT(model->GetTransform().Scale(), 1, 1, 1);
    EXPECT_EQ(ShadersOf(second), std::vector{Shader::Lit});
    EXPECT_TRUE(MeshOf(second).IsRunning());
    EXPECT_TRUE(Shown("GhostShadow").empty());
    EXPECT_TRUE(Shown("TargetRing").empty());
}

// The pool holds 40 models, so the doll at index 39 is the last real one and index 40 gets the
// substitute.
TEST_F(DollsTest, WithoutRoomInThePoolACreatureGetsAnEmptyDollThatStillFollows) {
    std::vector<Ref<battle::ICharacterDoll>> dolls;
    for (int i = 0; i < 41; i++) dolls.push_back(MakeDoll(201));
    EXPECT_TRUE(CharacterDoll::From(dolls[39]));
    EXPECT_FALSE(CharacterDoll::From(dolls[40]));
    // An empty doll has no CharacterDoll behind it but still has an object with a position, which
    // lasts until DestroySelf.
    dolls[40]->SetPosition({1, 2, 3}, false);
    EXPECT_AT(PlaceOf(dolls[40]), 1, 2, 3);
    dolls[40]->DestroySelf();
    EXPECT_FALSE(DollBody::ObjectOf(dolls[40]));
}

TEST_F(DollsTest, HitsAndHealsRaiseNumbersAndBloodOnlyForTheOwnHero) {
    using Number = std::tuple<std::string, Style, SubStyle, float>;
    std::vector<Number> numbers;
    std::vector<ScreenEffectType> screens;
    scope.Add(EventDispatcher::Listen(EventDef::CreateNumeric, [&](BattleFigureDesc number) {
        numbers.emplace_back(number.text, number.style, number.subStyle, number.dir);
    }));
    scope.Add(EventDispatcher::Listen(EventDef::PlayScreenEffect,
                                      [&](ScreenEffectType type, int32_t) { screens.push_back(type); }));
    // The same property is passed for the monster, which has no creature of its own, and for the
    // hero.
    auto* property = dynamic_cast<battle::ICreatureProperty*>(Player()->BasicProperty().Get());
    const auto monster = MakeDoll(201);
    const int32_t critBackstab = 1 | 4;

    // One hit yields two numbers, the plain and the electric part, with opposite directions.
    // Damage is rounded up, 12.2 to 13, while the heal below is rounded down, 7.9 to 7.
    monster->GetDamage(property, 12.2, 3, {0, 0, 4}, critBackstab);
    monster->UpdateHPBar(property->RealMaxHP() / 2, property->RealMaxHP());
    monster->GetHeal(property, 7.9, false);
    monster->GetHeal(property, 7.9, false); // at full life
    // The exchange also empties the list, so the count further down covers only the later calls.
    EXPECT_EQ(std::exchange(numbers, {}), (std::vector<Number>{{"13", Style::Crit, SubStyle::Backstab, 1},
                                                               {"3", Style::Crit, SubStyle::Electric, -1},
                                                               {"7", Style::Heal, SubStyle::None, 1}}));
    EXPECT_TRUE(screens.empty());

    // Five calls follow, one on the monster and four on the hero. Four numbers and three blood
    // effects of rising strength may come of them.
    Prefs::Set(&GameSetting::HideFigure, true);
    monster->GetDamage(property, 5, 0, {}, 0);
    for (const FP share : {FP(0.001), FP(0.05), FP(0.1)})
        Hero().GetDamage(property, property->RealMaxHP() * share, 0, {}, 0);
    Hero().GetHeal(property, -property->RealMaxHP() / 2, false);
    EXPECT_EQ(numbers.size(), 4u);
    EXPECT_EQ(screens, (std::vector{ScreenEffectType::BloodSlight, ScreenEffectType::BloodNormal,
                                    ScreenEffectType::BloodSevere}));
    game.Run(2);
    EXPECT_TRUE(Shown("BloodSevere").empty());
}

TEST_F(DollsTest, AnAimingRayEndsAtAWallAndCanBeShownAgainWhileItFades) {
    Hero().SetPosition({1.5, 0, 1}, false); // below the pillar in the sixth row
    Hero().SetRotation(FPQuaternion::Euler(0, 0, 0), false);
    Hero().ShowRay();
    game.Run(0.2);
    Hero().HideRay(true);
    // Three frames are less than the fade takes, so the ray is asked for again while the old line
    // is still visible.
    Frames(3);
    Hero().ShowRay();
    // Long enough for the interrupted fade to have ended. If it still ran, it would remove the
    // line; if ShowRay made a new one, there would be two.
    game.Run(0.5);
    ASSERT_EQ(Shown("WarningLine").size(), 1u);
    EXPECT_NEAR(Shown("WarningLine")[0]->GetBelow<LineRenderer>()->Points.back().z, 5, 0.1);
    Hero().HideRay(true);
    game.Run(0.4);
    EXPECT_TRUE(Shown("WarningLine").empty());
}

TEST_F(DollsTest, ARelayHeroRunsInFromTheSideAndThenFollowsTheCoreAgain) {
    const Vector3 start = PlaceOf(&Hero());
    Hero().PlayRelayAnim();
    // The core's position must have no effect during the run-in: the doll stands at x = -2.5 on
    // its own row and then arrives at its old place.
    Hero().SetPosition({9, 0, 9}, true);
    EXPECT_AT(PlaceOf(&Hero()), -2.5f, 0, start.z);
    game.Run(1.2);
    EXPECT_AT(PlaceOf(&Hero()), start);
    EXPECT_EQ(Shown("RelayLanding").size(), 1u);
    Hero().SetPosition({9, 0, 9}, false);
    EXPECT_AT(PlaceOf(&Hero()), 9, 0, 9);
}

TEST_F(DollsTest, GainedRelicsFloatAsCardsAndFlyIntoTheHero) {
    UIPackageManager::Instance().AddPackage("General_Relic"); // as the battle's views do
    std::vector<Ref<battle::RelicProto>> relics;
    for (int i = 0; i < 3; i++) relics.emplace_back(Make<battle::RelicProto>())->SetCfg(&battle::ConfigData().Relic[i]);
    int joystickShown = 0;
    scope.Add(EventDispatcher::Listen(EventDef::ShowVirtualJoystick, [&](bool) { joystickShown++; }));
    // The second round checks that an exhibition can be repeated after it has closed.
    for (int round = 0; round < 2; round++) {
        Hero().Exh_SetShowData(relics, {});
        Hero().Exh_ShowEffect();
        Hero().Exh_FlyItems();
        game.Run(0.9);
        std::multiset<float> places;
        for (const SceneObject* card : Shown("item")) {
            places.insert(card->GetTransform().LocalPosition().x);
            EXPECT_TRUE(card->FindChild("mIcon")->Get<SpriteRenderer>()->Image);
        }
        // Three cards are centred on the hero's middle with a spacing of 3.1.
        EXPECT_EQ(places, (std::multiset{-3.1f, 0.0f, 3.1f}));
        EXPECT_EQ(Shown("item").at(0)->Parent()->ChildCount(), 4u); // the cards are reused
        game.Run(1.5);
        EXPECT_TRUE(Shown("Exhibition").empty());
    }
    EXPECT_EQ(joystickShown, 0);
}

} // namespace
} // namespace client
