// Time, camera, drops, portals and the effects of sparks, in a running battle.
#include "client/presentation/QuietRoom.h"

#include "battle/buffs/IBuffInfo.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/BeatResult.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IPortalDoll.h"
#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ISparkShows.h"
#include "battle/skills/ISkillInfo.h"
#include "battle/sparks/TriggerParam.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/presentation/BattleFigureDesc.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/presentation/NumericEvents.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/drops/CreateDropDesc.h"
#include "client/presentation/drops/DropEvents.h"
#include "client/presentation/effects/ScreenEffectType.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "client/presentation/scene/SceneSkinObjects.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/support/SampleItems.h"
#include "config/enums/Token.h"
#include "engine/shell/Settings.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/render/Renderer.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Camera.h"
#include "platform/screen/Screen.h"
#include "platform/time/TimeScale.h"
#include "platform/tween/Curve.h"

#include <set>

namespace client {
namespace {

using battle::CameraStatus;
using ShowsTest = QuietRoomTest;

// `by` is the share of speed that is taken away, not the speed that remains: 0.8 leaves a time
// scale of 0.2. The curve has a single key at time 0, so the slowdown is the same for all of
// `seconds`.
void SlowDown(float by, float seconds, int32_t priority) {
    EventDispatcher::TriggerEvent(EventDef::BulletTime, Curve{{{0, by}}}, seconds, priority);
}

Vector3 Eye() {
    return Camera::Main()->GetTransform().Position();
}

TEST_F(ShowsTest, SlowMotionsAndFreezesGiveWayToOneAnotherAndEnd) {
    const auto scaleSoon = [&] {
        game.Run(0.1);
        return TimeScale::Get();
    };
    SlowDown(0.8f, 1, 30);
    SlowDown(0.5f, 1, 20); // in the same frame the higher priority wins
    // The freeze is asked for in the same frame as the two slow motions, yet the scale below is 1
    // - 0.8 = 0.2 and not 0: a freeze gives way to a slow motion.
    Shows().ComplexShows()->BlockFrame(600);
    EXPECT_NEAR(scaleSoon(), 0.2, 1e-5);
    // Priority counts only among requests of one frame. This one has priority 0 and comes a frame
    // later, so it replaces the one of priority 30, and the scale becomes 0.5.
    SlowDown(0.5f, 0.3f, 0);
    EXPECT_NEAR(scaleSoon(), 0.5, 1e-5);
    game.Run(0.3);
    // Only 0.5 seconds have passed since the first slow motion of one second began. A scale of 1
    // here shows that a replaced request doesn't resume when its successor ends.
    EXPECT_EQ(TimeScale::Get(), 1);

    Shows().ComplexShows()->BlockFrame(12);
    EXPECT_EQ(scaleSoon(), 0);
    game.Run(0.2);
    EXPECT_EQ(TimeScale::Get(), 1);

    // Taken literally, 1 - 7 would be a scale of -6. The result is held at 0, since time must not
    // run backwards.
    SlowDown(7, 0.15f, 0);
    EXPECT_EQ(scaleSoon(), 0); // never backwards
    // A request of no length still replaces the running one and then ends at once, so normal speed
    // returns.
    SlowDown(0.5f, 0, 0);
    EXPECT_EQ(scaleSoon(), 1);

    // The doubled speed is set during the pause and must not break it: the scale stays 0 until the
    // game continues. After that it is 2, even though a slow motion of 0.8 is asked for in the
    // same frame.
    RogueLikeGame::Instance().Pause(PauseReason::Normal);
    EventDispatcher::TriggerEvent(EventDef::ChangeGameSpeedMultiple, 2.0f);
    EXPECT_EQ(scaleSoon(), 0);
    RogueLikeGame::Instance().Continue(PauseReason::Normal);
    SlowDown(0.8f, 1, 0);
    EXPECT_EQ(scaleSoon(), 2);
}

TEST_F(ShowsTest, TheCameraKeepsTheHeroInViewEverywhereInTheRoom) {
    for (const FPVector3 corner :
         {FPVector3(0.4, 0, 0.4), FPVector3(12.6, 0, 0.4), FPVector3(12.6, 0, 20), FPVector3(0.4, 0, 20)}) {
        Hero().SetPosition(corner, false);
        game.Run(1);
        const Vector2 seen = Camera::Main()->WorldToScreen(Hero().GetObject()->GetTransform().Position());
        // Half the width plus or minus 0.4 keeps the hero between 10% and 90% of the screen, even
        // in the corners where the camera cannot be centred on him.
        EXPECT_NEAR(seen.x / Screen::Size().x, 0.5, 0.4);
        // Next to the lower wall the camera stops, and the room ends just above the joystick.
        const Vector2 lowerWall = Camera::Main()->WorldToScreen({6.5f, 0, 0});
        // Only the corners with z = 20 pass this test. There the camera has the hero in the middle
        // of the height, within 1%. At z = 0.4 it has stopped, so the wall at z = 0 is measured
        // instead, between 24% and 32% of the height.
        if (corner.z > 10)
            EXPECT_NEAR(seen.y / Screen::Size().y, 0.5, 0.01);
        else
            EXPECT_NEAR(lowerWall.y / Screen::Size().y, 0.28, 0.04);
    }
}

TEST_F(ShowsTest, TheCameraZoomsInOnAKeeperAndComesBack) {
    battle::ICameraShows& camera = *Shows().CameraShows();
    const Vector3 start = Eye();
    int arrivals = 0;
    const Action arrive = [&] { arrivals++; };
    // The camera is in this state already, so there is no movement to wait for. The callback must
    // still come, and at once: no frame runs before the check.
    camera.SetCameraState(CameraStatus::Normal, arrive);
    EXPECT_EQ(arrivals, 1);

    camera.SetShopkeeper(battle::GameCoreFacade::Creature.GetShopKeeperCreatureInfo(0));
    camera.SetCameraState(CameraStatus::ZoomIn, arrive);
    game.Run(0.5);
    EXPECT_EQ(arrivals, 1);
    // The movement is still under way after half a second. Stopping the hero's performance now
    // must neither cancel it nor lose the callback, which is due within the next 0.6 seconds.
    Hero().StopPerformance(); // as happens when another creature appears
    game.Run(0.6);
    EXPECT_EQ(arrivals, 2);
    EXPECT_LT(Eye().y, start.y * 0.6f);

    camera.SetCameraState(CameraStatus::Normal, arrive);
    // The way back is disturbed on purpose by a jump in distance, a gradual return to 1 and a
    // shake. None of them may leave an offset behind or call `arrive` again, so after two seconds
    // the eye is where it started and the count is 3.
    camera.AdjustDistance(2, 0);
    camera.AdjustDistance(1, 0.5f);
    Shows().ComplexShows()->CameraShake(2);
    game.Run(2);
    EXPECT_EQ(arrivals, 3);
    EXPECT_EQ(camera.GetCameraState(), CameraStatus::Normal);
    EXPECT_AT(Eye(), start);
}

TEST_F(ShowsTest, ItemsLandAroundTheirSourceAndFlyToTheHeroWhateverTheTuning) {
    // The first pair is an ordinary throw. The others have no ordinary flight path: gravity that
    // points up, no height and no gravity, and a top below the start. The pieces must still land
    // on the circle and be gathered.
    for (const auto& [height, gravity] : {std::pair(2.0f, -20.0f), {1.3f, 1.0f}, {0.0f, 0.0f}, {-1.0f, -9.0f}}) {
        CreateDropDesc desc;
        desc.resources = {StuffFactory::Generate(config::GoodsType::Fodder, 1, 1),
                          StuffFactory::Generate(config::GoodsType::Fodder, 2, 1)};
        desc.num = 3; // one more than there is
        desc.radius = 2;
        desc.dropProcessingHeight = height;
        desc.dropProcessingGravity = gravity;
        desc.worldPosition = {6, 0, 15};
        EventDispatcher::TriggerEvent(EventDef::RoomLoaded, battle::GameCoreFacade::Level.GetCurrentRoomInfo().Get(),
                                      false, false);
        EventDispatcher::TriggerEvent(EventDef::CreateDrop, config::GoodsType::Fodder, desc);
        game.Run(4);
        // These pointers are used again after the gathering, when the group is no longer shown.
        // That works only because the pieces outlive their way to the hero.
        const std::vector<SceneObject*> pieces = Shown("CoinGroup").at(0)->Children();
        ASSERT_EQ(pieces.size(), 2u);
        for (const SceneObject* piece : pieces) {
            // The pieces lie on the circle of radius 2 itself and not somewhere within it, and
            // exactly on the ground.
            EXPECT_NEAR(Vector3::Distance(piece->GetTransform().Position(), desc.worldPosition), 2, 0.01);
            EXPECT_EQ(piece->GetTransform().Position().y, 0);
        }
        EventDispatcher::TriggerEvent(EventDef::GatherAllDroped, Player()->TransformInfo(), false);
        game.Run(1.6);
        EXPECT_TRUE(Shown("CoinGroup").empty());
        // A piece has one renderer of its own and one more if it has a shadow, so 1 or 2. A higher
        // number would mean that something added for the flight is still attached to it.
        for (const SceneObject* piece : pieces)
            EXPECT_EQ(piece->GetAll<Renderer>(true).size(), 1u + !!piece->FindChild("Shadow"));
    }
}

TEST_F(ShowsTest, EveryKindOfLootHasAModelAndIsAnnouncedWhenItArrives) {
    using config::GoodsType;
    CreateDropDesc desc;
    // The list keeps only the five kinds named below. A piece of equipment with a UID of 0 is left
    // out even though its kind is among them.
    for (const Ref<StuffData>& item : SampleItems::OfEveryKind()) {
        if (item->Type == GoodsType::Equip && item->UID == 0) continue; // only rolled pieces drop
        for (const GoodsType type :
             {GoodsType::Token, GoodsType::Fodder, GoodsType::Equip, GoodsType::Weapon, GoodsType::SkillStone})
            if (item->Type == type) desc.resources.push_back(item);
    }
    desc.resources.push_back(StuffFactory::Generate(GoodsType::Fodder, 21, 1));
    // All of them are asked for, so that the number of pieces and the number of tips can both be
    // compared with the size of this list.
    desc.num = static_cast<int32_t>(desc.resources.size());
    desc.worldPosition = {6, 0, 15};
    // Two items may have the same text. A plain set would merge them, and the count at the end
    // would be too low.
    std::multiset<std::string> tips;
    // The listener has to be there before anything is gathered. Figures of other styles come
    // through the same event, so only those about a received item are counted.
    scope.Add(EventDispatcher::Listen(EventDef::CreateNumeric, [&](const BattleFigureDesc& tip) {
        if (tip.style == BattleFigureDesc::Style::GetItem) tips.insert(tip.text);
    }));
    EventDispatcher::TriggerEvent(EventDef::RoomLoaded, battle::GameCoreFacade::Level.GetCurrentRoomInfo().Get(), false,
                                  false);
    EventDispatcher::TriggerEvent(EventDef::CreateDrop, GoodsType::Fodder, desc);
    game.Run(4);
    ASSERT_EQ(Shown("CoinGroup").size(), 1u);
    EXPECT_EQ(Shown("CoinGroup")[0]->ChildCount(), desc.resources.size());

    EventDispatcher::TriggerEvent(EventDef::GatherAllDroped, Player()->TransformInfo(), false);
    game.Run(2);
    EXPECT_TRUE(Shown("CoinGroup").empty());
    EXPECT_EQ(tips.size(), desc.resources.size()) << testing::PrintToString(tips);
    EXPECT_FALSE(tips.contains(""));
    // The number of pieces is right even if one of them lacks its own model, so the log is
    // searched as well.
    EXPECT_FALSE(game.HasLogged("a stand-in is shown"));
}

TEST_F(ShowsTest, APortalThatOpensAgainDoesNotClose) {
    const Ref<battle::IPortalDoll> portal = Shows().ComplexShows()->CreatePortal("RiftInsidePortal");
    portal->Load("RiftPortal");
    const auto state = [] { return Shown("RiftPortal").at(0)->Get<Animator>()->CurrentState(); };
    // A loaded portal that hasn't been opened yet shows nothing, unlike a closed one, whose
    // objects stay in the room.
    portal->SetState(battle::PortalState::NotOpened);
    EXPECT_TRUE(Shown("RiftPortal").empty());
    portal->SetState(battle::PortalState::Close);
    game.Run(0.5);
    // The portal opens half a second after it began to close. Whatever still waits for the end of
    // the closing must not take effect a moment later, so the state is read only after another
    // second.
    portal->SetState(battle::PortalState::Open);
    game.Run(1);
    EXPECT_EQ(state(), "Open");
    portal->SetState(battle::PortalState::Close);
    game.Run(1);
    EXPECT_EQ(state(), "Close");
    EXPECT_EQ(Shown("RiftPortalBase").size(), 1u);
    // A change of state after unloading is harmless: it must not bring the objects back.
    portal->Unload();
    portal->SetState(battle::PortalState::Open);
    EXPECT_TRUE(Shown("RiftPortalBase").empty());
}

TEST_F(ShowsTest, DarknessFollowsItsTableAndCanBeStopped) {
    // This local function hides the fixture's `scope`, which holds subscriptions in other tests.
    // It reads how far the darkness leaves the view open, and `at(0)` throws if no such object is
    // shown.
    const auto scope = [] { return Shown("Dark").at(0)->GetBelow<Renderer>()->GetMaterial().GetFloat("_Scope"); };
    // An ID without a row in the table is ignored, and no object is created for it.
    Shows().ComplexShows()->PlayDarkEffect(999);
    EXPECT_TRUE(Shown("Dark").empty());
    Shows().ComplexShows()->PlayDarkEffect(1);
    game.Run(1);
    EXPECT_NEAR(scope(), 0.35, 1e-4);
    // Stopping widens the scope from 0.35 to 1. The object is still shown a second later,
    // otherwise `scope()` would throw.
    Shows().ComplexShows()->StopDarkEffect();
    game.Run(1);
    EXPECT_EQ(scope(), 1);
}

// Has a buff and a skill of the hero, for tests of their dolls.
class SparksTest : public QuietRoomTest {
protected:
    SparksTest() {
        battle::GameCoreDebug::CreateBuff(Player(), Player(), 31, 600);
        game.Run(0.2);
        std::vector<battle::IBuffInfo*> buffs;
        battle::GameCoreFacade::Skill.GetBuffList(Player(), buffs);
        // The hero may have other buffs already, so the last in the list is taken as the one just
        // created. `at` throws if the list is empty, which fails the test early.
        buff = buffs.at(buffs.size() - 1);
        // The skill is known only through this event, which the roll below sets off. The listener
        // has to be added first, and if several skills are made, the last one stays.
        scope.Add(
            EventDispatcher::Listen(EventDef::SkillConstructed, [this](battle::ISkillInfo* made) { skill = made; }));
        InputDispacher::PlayerRoll({0, 0, 1});
        game.Run(1.5);
    }
    static Ref<battle::ISparkDoll> MakeDoll(battle::SparkType type) {
        return Shows().SparkShows()->CreateDoll("Test", type);
    }

    // This is a plain pointer and good only while the buff lasts. The skill below is held by a Ref
    // and can be used after the roll is over.
    battle::IBuffInfo* buff = nullptr;
    Ref<battle::ISkillInfo> skill;
};

// At low quality the effect asked for as Hit_Fire appears as Hit_Slash. Sharing has to work under
// the name that is really shown, so three requests from two dolls give one object.
TEST_F(SparksTest, BuffsShareAnEffectUntilTheLastOneEndsAlsoWhenTheQualityRenamesIt) {
    engine::Settings::Instance().SetGraphicsQuality(engine::GraphicsQuality::Low);
    // The subscription serves as a guard: its action runs when it is destroyed, also when an
    // ASSERT leaves the test early. Without it, later tests would run at low quality.
    const Subscription restoring(
        [] { engine::Settings::Instance().SetGraphicsQuality(engine::GraphicsQuality::Middle); });
    const battle::PlayEffectCls param{.name = "Hit_Fire", .followManner = battle::FollowManner::PositionAndRotationY};
    const auto first = MakeDoll(battle::SparkType::Buff);
    const auto second = MakeDoll(battle::SparkType::Buff);
    first->CreateSubEffect(buff, param);
    first->CreateSubEffect(buff, param);
    second->CreateSubEffect(buff, param);
    game.Run(0.3);
    ASSERT_EQ(Shown("Hit_Slash").size(), 1u);

    // This doll asked twice. Releasing it gives up both requests but not the second doll's, so the
    // effect stays and goes on following the hero.
    first->DestroySelf(false);
    Hero().SetPosition({3, 0, 9}, false);
    game.Run(2);
    ASSERT_EQ(Shown("Hit_Slash").size(), 1u);
    EXPECT_AT(Shown("Hit_Slash")[0]->GetTransform().Position(), 3, 0, 9);
    // The last user is gone, so the effect must vanish at once. No frame runs before the check.
    second->DestroySelf(false);
    EXPECT_TRUE(Shown("Hit_Slash").empty());
}

// The number after the $ chooses the shape. Each request has the same scale of 5, yet the expected
// sizes differ from shape to shape, and the height stays 1.
TEST_F(SparksTest, WarningsTakeTheirShapeFillUpAndGo) {
    ASSERT_TRUE(skill);
    const struct {
        std::string name;
        std::string_view object;
        Vector3 scale;
    } cases[] = {{"$2", "FillCircle", {3, 1, 3}},
                 {"$1", "FillCircle", {1.5f, 1, 1.5f}}, // from the pool
                 {"$3", "FillRectangle", {2.8f, 1, 9.4f}},
                 {"$4", "FillFan", {1.9f, 1, 1.9f}},
                 {"$5", "FillWideFan", {3.8f, 1, 3.8f}}};
    const auto doll = MakeDoll(battle::SparkType::Skill);
    for (const auto& [name, object, scale] : cases) {
        SCOPED_TRACE(name);
        doll->CreateSubEffect(skill, {.name = name, .position = {0, 0, 1}, .scale = 5, .duration = 1.1f});
        game.Run(0.5);
        const SceneObject& marker = *Shown(object).at(0);
        EXPECT_AT(marker.GetTransform().Scale(), scale);
        // The position is given relative to the hero: {0, 0, 1} is one unit in front of him,
        // whichever way he faces.
        EXPECT_AT(marker.GetTransform().Position(), Hero().GetObject()->GetTransform().TransformPoint({0, 0, 1}));
        // After 0.5 of 1.1 seconds the filling is at about 0.45, which is within 0.11 of one half.
        // After 0.9 more, 1.4 seconds in all, the marker must be gone.
        EXPECT_NEAR(marker.Get<Renderer>()->GetMaterial().GetFloat("_Scan"), 0.5, 0.11);
        game.Run(0.9);
        EXPECT_TRUE(Shown(object).empty());
    }
    doll->CreateSubEffect(skill, {.name = "$99"});
    EXPECT_TRUE(game.HasLogged("The fill shape 99 is missing."));
}

TEST_F(SparksTest, ADollReleasedWhileItsEffectsLoadLeavesNothingBehind) {
    const auto doll = MakeDoll(battle::SparkType::Skill);
    doll->CreateEffect(skill, "Trail_Epic", 1);
    doll->CreateSubEffect(skill, {.name = "GhostAppear"});
    doll->DestroySelf(false);
    // The new doll is made before any frame has run, so the effects of the released one may still
    // be loading. If it gets the body that was just given back, they must not end up on it.
    const auto next = MakeDoll(battle::SparkType::Skill);
    game.Run(0.5);
    EXPECT_TRUE(Shown("Trail_Epic").empty());
    EXPECT_TRUE(Shown("GhostAppear").empty());
    EXPECT_EQ(DollBody::ObjectOf(next)->ChildCount(), 0u);
}

TEST_F(ShowsTest, SkinsPaintTheGroundAndSwitchTheObjectsThatDependOnThem) {
    const auto floor = [] { return Shown("Flat").at(0)->Get<Renderer>()->SharedMaterial().name; };
    SceneObject& lantern = SceneObject::Create("Lantern");
    // The lantern is listed for the skins 2 and 5. The room begins with another one, so the filter
    // turns the lantern off within the first frames.
    lantern.Add<SceneSkinFilter>().settings.filterInfo = {{2}, {5}};
    game.Run(0.1);
    EXPECT_EQ(floor(), "Woods_Flat");
    EXPECT_FALSE(lantern.IsActive());
    SceneSkinManager::SetSceneSkin(2);
    EXPECT_EQ(floor(), "Rift_Flat");
    // The ground keeps its last material because there is none for this skin. The lantern only
    // compares numbers, and 5 is on its list, so it is on.
    SceneSkinManager::SetSceneSkin(5); // not in the table
    EXPECT_EQ(floor(), "Rift_Flat");
    EXPECT_TRUE(lantern.IsActive());
}

TEST_F(ShowsTest, SilverCanBeBorrowedOnceButDiceAndTheLastLifeCannot) {
    battle::RGDataManager& data = battle::RGDataManager::Instance();
    // Tokens can only be added here, so the difference to the current amount is: going from 20 to
    // -5 adds -25.
    const auto setSilver = [&](int32_t silver) {
        data.AddToken(config::Token::Silver, silver - data.MyOwnPlayer()->Inventory.GetToken(config::Token::Silver),
                      false);
    };
    int paid = 0;
    const Action pay = [&] { paid++; };
    setSilver(20);
    // The price equals what is there, so `pay` runs without a question. The next price, 30 out of
    // 20, runs it only after Yes. The returned Subscription is kept in a variable until then,
    // because it ends when it is destroyed.
    Subscription question = GameShowsUtils::TryPaySilver(20, pay);
    question = GameShowsUtils::TryPaySilver(30, pay);
    EXPECT_EQ(paid, 1);
    game.Tap("MessageBoxView/btnYes");
    EXPECT_EQ(paid, 2);

    // With a debt of 5, a price of 0 still goes through and makes the count 3. A price of 1 brings
    // a message with a single button, and nothing is paid: there is no second loan.
    setSilver(-5);
    question = GameShowsUtils::TryPaySilver(0, pay);
    question = GameShowsUtils::TryPaySilver(1, pay);
    game.Tap("MessageBoxView/btnOnlyYes");
    GameShowsUtils::TryPayDice(1000, pay);
    // A price of 1 is refused and one of 0.99 is accepted, so some of the hero's life must always
    // remain.
    GameShowsUtils::TryPayHP(1, pay);
    EXPECT_EQ(paid, 3);
    GameShowsUtils::TryPayHP(0.99f, pay);
    EXPECT_EQ(paid, 4);
}

using BeatBalanceTest = BeginnerTest;

TEST_F(BeatBalanceTest, TheRatingFollowsTheScoreAndCommentsJoinByTheirTone) {
    battle::BeatResult result;
    result.Define = battle::ConfigData().GetGameplayBeatByID(1);
    // The total score is still 0 here, so the share of points can't be computed by division. The
    // result is the lowest rating expected in this test and a single comment.
    EXPECT_EQ(GameShowsUtils::GetBeatModeBalance(result).Rating, config::Rating::C); // nothing to score
    EXPECT_EQ(GameShowsUtils::GetBeatModeBalance(result).Comment.size(), 1u);

    result.Score = 80;
    result.TotalScore = 100;
    // The beats are entered out of order, and the comments still come in the order 1, 2, 3. Beats
    // 1 and 2 were hit 9 times out of 10 and get a good comment, beat 3 was never hit and gets a
    // normal one.
    for (const int32_t beat : {3, 1, 2}) result.BeatCount[beat] = 10;
    result.HitCount[1] = result.HitCount[2] = 9;
    const BeatModeBalance balance = GameShowsUtils::GetBeatModeBalance(result);
    EXPECT_EQ(balance.Rating, config::Rating::S);
    // The first comment stands alone. The second has the same tone as the one before and is joined
    // by text 46001, the third changes the tone and is joined by text 46002.
    EXPECT_EQ(balance.Comment,
              (std::vector<std::pair<std::string, std::string>>{{"Beat_Good", "左手很稳"},
                                                                {"Beat_Good", LocalizedStr(46001) + "右手很准"},
                                                                {"Beat_Normal", LocalizedStr(46002) + "枕头没拍响"}}));
    // If both joining texts were the same, the comparison above couldn't tell which of them was
    // chosen.
    EXPECT_NE(LocalizedStr(46001), LocalizedStr(46002));
}

} // namespace
} // namespace client
