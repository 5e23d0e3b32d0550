// Skills: collisions, damage and how they end.
#include "battle/TestRoom.h"

#include "battle/combat/AffixeTable.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/shell/ShowTypes.h"
#include "battle/skills/SkillDetection.h"
#include "battle/skills/SkillTransformUtility.h"
#include "config/enums/FieldType.h"
#include "engine/movement/Movement.h"
#include "engine/movement/Rigidbody.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// With no size_z given, the fan closes to a full circle: the table of hits below expects it to
// reach targets in front, behind and at the side, up to 2 away.
constexpr const char* Around = R"({"shape": "Fan", "size_x": 2})";

// Tests write their skills as JSON with Record(), Window() and At(), put them into the sample
// tables with Define(), launch them with Use() and run frames before they look at life, hits or
// what was destroyed. Thirty frames are one second. Define() has to come before Use(), since Use()
// passes on nothing but an id to say which skill is meant.
class Skills : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
    // Define() replaces the tables of the ConfigManager singleton, which outlives this suite, so
    // the sample world is set up once more for suites that follow.
    static void TearDownTestSuite() { UseBattleSample(); }
    Skills() { BattleSettings::Instance().IsCreatureBehaviorsEnabled = false; } // disables all behaviour trees

    // Returns a frame that hits with a shape between two times.
    static std::string Window(const std::string& shape, const std::string& times = "0, 1") {
        // param is a string that holds JSON itself, so ToJson() quotes and escapes the shape:
        // {"shape": "Point"} becomes "{\"shape\": \"Point\"}". Times belong to the triggers by
        // position, the first to the begin and the second to the end.
        return R"({"times": [)" + times + R"(], "triggers": [{"type": "BeginDamageDetection", "param": )" +
               ToJson(shape) + R"(}, {"type": "EndDamageDetection"}]})";
    }
    // The time is put in as it stands, so callers can also give negative ones. With -1, an effect
    // in a test below goes on renewing itself, and an interrupted skill launches nothing.
    static std::string At(const std::string& time, const std::string& type, const std::string& param) {
        return R"({"times": [)" + time + R"(], "triggers": [{"type": ")" + type + R"(", "param": )" + ToJson(param) +
               "}]}";
    }
    // Adds skills and effects that the sample world doesn't have, all with the same display.
    static void Define(const std::string& skills, const std::string& effects) {
        // Starting from the sample and not from the current tables drops what an earlier call
        // added. Tests with a table of cases rely on this when they define id 900 anew in each
        // pass.
        BattleTables tables = SampleTables();
        DisplayConfig display = DisplayConfig::emptyEffect;
        display.id = 900;
        tables.displays.push_back(display);
        const auto add = [](std::vector<SkillData>& records, const std::string& json) {
            for (SkillData& record : FromJson<std::vector<SkillData>>("[" + json + "]")) {
                record.displayID = 900;
                records.push_back(std::move(record));
            }
        };
        add(tables.skills, skills);
        add(tables.effects, effects);
        ConfigManager::Instance().SetConfigs(std::move(tables));
    }
    static std::string Record(int32_t id, const std::string& fields, const std::string& frames = "") {
        // The fields follow power and duration, so a test can repeat one of these keys:
        // "duration": 9 has to win over 1.2, which relies on the parser keeping the later value.
        // Fields must not be empty, or two commas would meet. Doubled braces are literal ones for
        // Format().
        return Format(R"({{"id": {0}, "power": 0.01, "duration": 1.2, {1}, "frames": [{2}]}})", id, fields, frames);
    }
    // Uses the skill at its owner's position.
    Ref<Skill> Use(int32_t id, BattleCreature& owner, SkillGroupType group = SkillGroupType::Effect) {
        const Ref<SkillArgument> argument = Make<SkillArgument>();
        argument->parentPose = owner.transform;
        argument->startOffset = FPVector3::Zero;
        argument->angleOffset = 0;
        // A failed launch marks the test as failed but doesn't stop it; the skill returned is then
        // whatever lastUsedSkill holds. The caller gets a Ref, so it can still read destroyed
        // after the skill has ended.
        EXPECT_TRUE(skills->UseSkill(id, group, &owner, argument));
        return skills->lastUsedSkill;
    }
    // Counts the hits that a creature takes from now on.
    static std::shared_ptr<int> CountHits(BattleCreature& creature) {
        // The handler stays in the event after this function has returned, so it shares ownership
        // of the counter with the caller. Tests with several cases set the counter back to zero
        // instead of adding a second handler.
        const auto hits = std::make_shared<int>(0);
        creature.onGetDamageEvent.Add([hits](FP, int32_t) { ++*hits; });
        return hits;
    }
    static FP Life(const BattleCreature& creature) { return creature.AffectedProperty().CurHP(); }

    TestRoom room;
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
};

TEST_F(Skills, AnAttackHurtsWhoStandsBeforeItsUserAndEnds) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    MonsterCreature& near = room.Monster(201, {6, 5.2});
    // Eight units ahead of the hero, against 1.2 for the other monster. Its life must still equal
    // its maximum at the end, so the test covers the attack's reach as well as its effect.
    MonsterCreature& far = room.Monster(201, {6, 12});
    room.battle.Run(60);
    const FP before = Life(near);
    ASSERT_TRUE(hero.skillDevice->UseSkill(hero.normalAttacks[0], Make<SkillArgument>()));
    const Ref<Skill> attack = skills->lastUsedSkill;
    EXPECT_EQ(skills->GetUsingSkill(&hero), attack.Get());
    room.battle.Run(60);
    EXPECT_LT(Life(near), before);
    EXPECT_EQ(Life(far), far.AffectedProperty().RealMaxHP());
    EXPECT_TRUE(attack->destroyed);
    EXPECT_FALSE(skills->GetUsingSkill(&hero));
}

TEST_F(Skills, HitWhomTheirRecordAllowsAsOftenAsItSays) {
    // crossNum limits the hits on all targets together: with four scans and crossNum 5, the first
    // scan hits three targets and the second two more, giving 2, 2, 1 instead of 4, 4, 4. In a
    // fan, size_z is the opening angle and size_y an inner radius, so 1.6 to 2.5 takes in the
    // target at 1.8 but not those at 1.
    const struct {
        const char* fields;
        const char* shape;
        std::vector<int> hits; // on targets 1 in front, 1 behind and 1.8 to the side
    } cases[] = {
        {R"("initiativeScanCount": 1)", Around, {1, 1, 1}},
        {R"("initiativeScanCount": 4)", Around, {4, 4, 4}},
        {R"("initiativeScanCount": 4, "crossNum": 5)", Around, {2, 2, 1}},
        {R"("initiativeScanCount": 0)", Around, {0, 0, 0}},
        {R"("moveCollisionCount": 3)", Around, {1, 1, 1}}, // only once, because the targets don't leave the area
        {R"("initiativeScanCount": 1, "affectTarget": 0)", Around, {0, 0, 0}},
        {R"("initiativeScanCount": 1, "affectTarget": 17)", Around, {0, 0, 0}}, // only affects its own side
        {R"("initiativeScanCount": 1, "collectionBuffFilter": [11])", Around, {0, 0, 0}},
        {R"("initiativeScanCount": 1, "collectionExclusiveBuffFilter": [11])", Around, {1, 1, 1}},
        {R"("initiativeScanCount": 1)", R"({"shape": "Fan", "size_x": 2, "size_z": 90})", {1, 0, 0}},
        {R"("initiativeScanCount": 1)",
         R"({"shape": "Fan", "size_x": 2, "size_z": 90, "angleOffset": 180})",
         {0, 1, 0}},
        {R"("initiativeScanCount": 1)", R"({"shape": "Fan", "size_x": 2.5, "size_y": 1.6})", {0, 0, 1}},
        {R"("initiativeScanCount": 1)", R"({"shape": "Cube", "size_x": 0.4, "size_z": 2})", {1, 0, 0}},
        {R"("initiativeScanCount": 1)", R"({"shape": "Point", "offset_z": -1})", {0, 1, 0}},
    };
    PlayerCreature& hero = room.Hero(1, {6, 6});
    std::vector<std::shared_ptr<int>> hits;
    for (const FPVector2 at : {FPVector2(6, 7), FPVector2(6, 5), FPVector2(7.8, 6)})
        hits.push_back(CountHits(room.Monster(211, at)));
    room.battle.Run(60);
    for (const auto& [fields, shape, expected] : cases) {
        Define("", Record(900, fields, Window(shape)));
        for (const auto& count : hits) *count = 0;
        hero.transform->SetRotation(FPQuaternion::Identity);
        const Ref<Skill> effect = Use(900, hero);
        // 45 frames are 1.5 seconds, which outlasts the window of 1 and the duration of 1.2. All
        // hits are counted by then, and the effect must be gone before the next case uses its id.
        room.battle.Run(45);
        // The extra parentheses keep the macro from splitting the vector at its commas, as braces
        // don't group arguments for the preprocessor.
        EXPECT_EQ((std::vector{*hits[0], *hits[1], *hits[2]}), expected) << fields << " " << shape;
        EXPECT_TRUE(effect->destroyed);
    }
}

TEST_F(Skills, TouchAnewWhoLeftAndCameBack) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    MonsterCreature& monster = room.Monster(211, {6, 7});
    const auto hits = CountHits(monster);
    room.battle.Run(60);
    Define("", Record(900, R"("moveCollisionCount": 2, "duration": 9)", Window(Around, "0, 9")));
    Use(900, hero);
    // Moves the monster to 1 (z 7) or 6 (z 12) away from the hero and returns the hits so far. The
    // frames in between let the effect notice both entering and leaving its area of radius 2. Five
    // calls take about 1.7 seconds, well within the window of 9.
    const auto stand = [&](FP z) {
        monster.transform->SetPosition({6, 0, z});
        room.battle.Run(10);
        return *hits;
    };
    EXPECT_EQ(stand(7), 1);
    EXPECT_EQ(stand(12), 1);
    EXPECT_EQ(stand(7), 2);
    EXPECT_EQ(stand(12), 2);
    EXPECT_EQ(stand(7), 2); // the maximum was reached
}

TEST_F(Skills, MissWhoEvadesUnlessNobodyEscapesThem) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    MonsterCreature& monster = room.Monster(211, {6, 7});
    const auto hits = CountHits(monster);
    room.battle.Run(60);
    monster.AddAttribute(CreatureFlag::EvadingDamage);
    const std::string record = R"("initiativeScanCount": 1, "absoluteCollection": )";
    Define("", Record(900, record + "false", Window(Around, "0, 0.5")) + "," +
                   Record(901, record + "true", Window(Around, "0, 0.5")));
    Use(900, hero);
    room.battle.Run(20);
    EXPECT_EQ(*hits, 0);
    // The evasion is shown as a tip while the damage event stays silent, so the zero above means
    // that the monster was found but not hurt.
    EXPECT_GT(room.battle.client->Count("ShowTips"), 0);
    Use(901, hero);
    room.battle.Run(20);
    EXPECT_EQ(*hits, 1);
}

TEST_F(Skills, FlyAsTheirRecordSays) {
    // Expected places follow from one second of flight. With y 2 as acceleration, speed 4 covers 4
    // + 2 / 2 = 5 units, from z 6 to 11. Aimed and chasing shots cover 3 units towards the monster
    // at x 11 and end at x 9, while the thrown one has arrived at the monster.
    const struct {
        const char* motion;
        FPVector3 after; // after one second, starting at (6, 0, 6)
        const char* why;
    } cases[] = {
        {R"("motionType": "Linear", "velocity": {"x": 0, "y": 0, "z": 4})", {6, 0, 10}, "straight on"},
        {R"("motionType": "Linear", "velocity": {"x": 0, "y": 2, "z": 4})", {6, 0, 11}, "faster and faster"},
        {R"("motionType": "Linear", "velocity": {"x": 0, "y": 0, "z": 3}, "locateTarget": "Nearest")",
         {9, 0, 6},
         "aimed"},
        {R"("motionType": "Cast", "motionBaseOn": "Time", "velocity": {"x": 1, "y": 0, "z": 0}, "locateTarget": "Nearest")",
         {11, 0, 6},
         "thrown"},
        {R"("motionType": "Trace", "velocity": {"x": 9999, "y": 0, "z": 3}, "locateTarget": "Nearest")",
         {9, 0, 6},
         "chasing"},
        {R"("motionType": "Sin", "velocity": {"x": 1, "y": 0, "z": 4})", {6, 0, 10}, "waves of no length"},
        {R"("motionType": "FollowOwner")", {6, 0, 6}, "with its owner"},
        {R"("motionType": "FollowTarget", "locateTarget": "Nearest")", {11, 0, 6}, "with its target"},
        {R"("motionType": "None")", {6, 0, 6}, "not at all"},
    };
    PlayerCreature& hero = room.Hero(1, {6, 6});
    room.Monster(211, {11, 6});
    room.battle.Run(60);
    for (const auto& [motion, after, why] : cases) {
        Define("", Record(900, std::string(motion) + R"(, "moveCross": -1, "duration": 3)"));
        hero.transform->SetPosition({6, 0, 6});
        hero.transform->SetRotation(FPQuaternion::Identity);
        const Ref<Skill> effect = Use(900, hero);
        room.battle.Run(30);
        EXPECT_LT(Distance(effect->transform->Position(), after), 0.3)
            << why << " " << ToText(effect->transform->Position());
        // An effect left over would still be flying under id 900 while the next case defines and
        // measures its own.
        if (!effect->destroyed) effect->DestroySelf(false);
    }
}

// Moves three units per frame, and is never tested at the target's position.
TEST_F(Skills, ThatAreFastPassThroughNobody) {
    const struct {
        const char* shape;
        // A cube with size_x 2 reaches 1 to either side, so 1 and -1 lie right on its border and 3
        // lies outside. The point has no width and misses at 1.
        FP aside; // distance of the target from the line of flight
        int hits;
    } cases[] = {
        {R"({"shape": "Point"})", 0, 1},
        {R"({"shape": "Point"})", 1, 0},
        {R"({"shape": "Fan", "size_x": 0.1})", 0, 1},
        {R"({"shape": "Cube", "size_x": 2, "size_z": 0.1})", 1, 1}, // including its edges
        {R"({"shape": "Cube", "size_x": 2, "size_z": 0.1})", -1, 1},
        {R"({"shape": "Cube", "size_x": 2, "size_z": 0.1})", 3, 0},
    };
    PlayerCreature& hero = room.Hero(1, {6, 2});
    // The shot starts at z 2 and passes 5, 8 and 11 from frame to frame, which puts 9.5 in the
    // middle of a step. Testing the end points alone would miss the monster.
    MonsterCreature& monster = room.Monster(211, {6, 9.5});
    const auto hits = CountHits(monster);
    room.battle.Run(60);
    const std::string shot =
        R"("motionType": "Linear", "velocity": {"x": 0, "y": 0, "z": 90}, "moveCollisionCount": 1, "duration": 0.19)";
    for (const auto& [shape, aside, expected] : cases) {
        // Effect 901 finds the target right before each test of the shot, which must not affect the shot.
        Define("", Record(900, shot, Window(shape)) + "," + Record(901, R"("duration": 0.3)", Window(Around)));
        *hits = 0;
        hero.transform->SetRotation(FPQuaternion::Identity);
        monster.transform->SetPosition({6 + aside, 0, 9.5});
        room.battle.Run(1);
        Use(900, hero);
        // 901 has no scan count and no collision count in its record, so it meets the monster
        // without adding to the hits: the case 3 aside still expects 0.
        Use(901, hero)->transform->SetPosition(monster.transform->Position());
        room.battle.Run(15);
        EXPECT_EQ(*hits, expected) << shape << " " << ToText(aside);
    }
}

TEST_F(Skills, WithSeveralAreasMissWhoStandsBetweenThem) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    const auto between = CountHits(room.Monster(211, {6, 8}));
    const auto inside = CountHits(room.Monster(211, {9, 8}));
    room.battle.Run(60);
    // A circle of radius 0.5, shifted x to the side and 2 ahead. For the hero at (6, 6), -3 and 3
    // give centres at (3, 8) and (9, 8); the monster at (6, 8) lies inside a box around both but
    // in neither circle.
    const auto area = [](int32_t x) {
        return Window(Format(R"({{"shape": "Fan", "size_x": 0.5, "offset_x": {0}, "offset_z": 2}})", x));
    };
    Define("", Record(900, R"("moveCollisionCount": 1)", area(-3) + "," + area(3)));
    Use(900, hero);
    room.battle.Run(10);
    EXPECT_EQ(std::pair(*between, *inside), std::pair(0, 1));
}

TEST_F(Skills, GiveWayToWhatMayFollow) {
    // The skill types that may interrupt it (moving, Normal to Amulet), before and after its action is done.
    const struct {
        SkillType running;
        const char* before;
        const char* after;
    } cases[] = {
        {SkillType::Normal, "-NPURS-", "wNPURS-"},   {SkillType::Powerful, "---U---", "w--UR--"},
        {SkillType::Ultimate, "---U---", "w--UR--"}, {SkillType::Roll, "--PU---", "wNPURSA"},
        {SkillType::Shield, "w-PUR--", "wNPURSA"},   {SkillType::Amulet, "---U---", "---U---"},
    };
    MonsterCreature& monster = room.Monster(211, {6, 6});
    room.battle.Run(60);
    for (const auto& [running, before, after] : cases) {
        Define(Record(900, Format(R"("moveInput": true, "type": "{0}")", running)), "");
        const Ref<Skill> skill = Use(900, monster, SkillGroupType::Skill);
        const auto allowed = [&] {
            std::string text = skill->CanTransferToMove() ? "w" : "-";
            // The letters stand for consecutive values of SkillType, beginning with 2 for N and
            // ending with 7 for A, so their order must match the enum. A refused type leaves a
            // dash, as in "--PU---", where a roll gives way to P and U but not to moving.
            for (int32_t type = 2; const char letter : std::string_view("NPURSA"))
                text += skill->CanTransferToSkill(1, static_cast<SkillType>(type++)) ? letter : '-';
            return text;
        };
        EXPECT_EQ(allowed(), before) << EnumName(running);
        // Setting the flag by hand takes the same skill to its second state without running a
        // frame.
        skill->SetFlag(SparkFlags::HasActionDone, true);
        EXPECT_EQ(allowed(), after) << EnumName(running);
        skill->DestroySelf(false);
        EXPECT_EQ(allowed(), "wNPURSA");
    }
}

TEST_F(Skills, ABeamEndsAtTheFirstWallOrItsLastTarget) {
    PlayerCreature& hero = room.Hero(1, {6, 2});
    const auto near = CountHits(room.Monster(211, {6, 5}));
    const auto far = CountHits(room.Monster(211, {6, 8}));
    room.battle.Run(60);
    const auto shoot = [&](const std::string& fields) {
        *near = *far = 0;
        // The beam starts at z 2 and is 12 long, so both monsters, at z 5 and 8, are within its
        // length. What cuts it shorter is crossNum or the wall.
        Define("", Record(900, R"("initiativeScanCount": 1, )" + fields,
                          Window(R"({"shape": "Cube_Cutable", "size_x": 0.5, "size_y": 1, "size_z": 12})")));
        hero.transform->SetRotation(FPQuaternion::Identity);
        Use(900, hero);
        room.battle.Run(45);
        return std::pair(*near, *far);
    };
    EXPECT_EQ(shoot(R"("crossNum": 9)"), std::pair(1, 1));
    // One hit is allowed and the monster at z 5 takes it, so the nearer target comes first.
    EXPECT_EQ(shoot(R"("crossNum": 1)"), std::pair(1, 0));
    const Ref<StaticBody> wall = PhysicsGraph::Instance().CreateStatic(Shape::Obb);
    wall->SetWidth(4);
    wall->SetHeight(0.5);
    wall->layer = LayerDef::Wall;
    wall->enabled = true;
    // Between the two monsters: with a height of 0.5, the wall fills z 6.25 to 6.75.
    wall->SetPosition(FPVector2(6, 6.5));
    EXPECT_EQ(shoot(R"("crossNum": 9)"), std::pair(1, 0));
    EXPECT_EQ(shoot(R"("crossNum": 9, "moveCross": -1)"), std::pair(1, 1));
}

// A beam that only destroys effects also ends at a wall.
TEST_F(Skills, ABeamAgainstEffectsIsMeasuredToo) {
    PlayerCreature& hero = room.Hero(1, {6, 2});
    room.battle.Run(60);
    const Ref<StaticBody> wall = PhysicsGraph::Instance().CreateStatic(Shape::Obb);
    wall->SetWidth(4);
    wall->SetHeight(1);
    wall->layer = LayerDef::Wall;
    wall->enabled = true;
    // The wall is 1 deep around z 8, so its near side is at 7.5, where the beam must end although
    // its length would take it to z 14.
    wall->SetPosition(FPVector2(6, 8));
    Define("", Record(900, R"("affectTarget": 8, "duration": 2)",
                      Window(R"({"shape": "Cube_Cutable", "size_x": 0.5, "size_y": 1, "size_z": 12})", "0, 2")));
    hero.transform->SetRotation(FPQuaternion::Identity);
    const Ref<Skill> beam = Use(900, hero);
    room.battle.Run(10);
    EXPECT_TRUE(beam->Detection()->IsRay());
    // Ten frames have passed, yet the line is reported to the client once and not in each frame.
    EXPECT_EQ(room.battle.client->Count("SetMainEffectAsLine"), 1);
    EXPECT_LT(Abs(beam->Detection()->EndPointOfCutableCube().z - 7.5), 0.3);
}

TEST_F(Skills, EffectsDieAtWallsOrBounceOffThem) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    room.battle.Run(60);
    const Ref<StaticBody> wall = PhysicsGraph::Instance().CreateStatic(Shape::Obb);
    wall->SetWidth(6);
    wall->SetHeight(1);
    wall->layer = LayerDef::Wall;
    wall->enabled = true;
    wall->SetPosition(FPVector2(6, 9));
    // Sends an effect from z 4 with speed 6, which would reach z 11.2 in 36 frames, past the wall
    // from 8.5 to 9.5. A duration of 5 seconds rules out that it ends by age. The pair tells
    // whether it was destroyed and whether it got beyond the middle of the wall.
    const auto fly = [&](const std::string& fields) {
        Define("",
               Record(900, R"("motionType": "Linear", "velocity": {"x": 0, "y": 0, "z": 6}, "duration": 5, )" + fields,
                      Window(R"({"shape": "Fan", "size_x": 0.3})", "0, 5")));
        hero.transform->SetRotation(FPQuaternion::Identity);
        const Ref<Skill> effect = Use(900, hero);
        room.battle.Run(36);
        const auto where = std::pair(effect->destroyed, effect->transform->Position().z > 9);
        if (!effect->destroyed) effect->DestroySelf(false);
        return where;
    };
    EXPECT_EQ(fly(R"("moveCross": 3)"), std::pair(true, false));
    EXPECT_EQ(fly(R"("moveCross": 4)"), std::pair(false, true));
    // Thrown back after about 0.75 seconds, the effect is alive and on the hero's side of the
    // wall.
    EXPECT_EQ(fly(R"("reflectOnHitWall": true)"), std::pair(false, false));
}

TEST_F(Skills, ShieldsBlockMovesAndSendEffectsBack) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    MonsterCreature& monster = room.Monster(211, {6, 7});
    room.battle.Run(60);
    room.LetSkillsMeet();
    const auto shield = [](const std::string& fields) {
        return Record(900, R"("type": "Shield", "duration": 5, "affectTarget": 12, )" + fields,
                      Window(R"({"shape": "Fan", "size_x": 1})", "0, 5"));
    };
    // From z 7, a reach of 2.5 ends at z 4.5. It overlaps the shield, which extends from z 4 to 5,
    // but stops short of the hero's centre.
    const std::string blow =
        Record(901, R"("type": "Normal", "duration": 2)", Window(R"({"shape": "Fan", "size_x": 2.5})", "0, 2"));
    // At speed 4 the ball covers about 2.7 units in 20 frames, from z 7 to 4.3, enough to enter
    // the shield of radius 1 around z 4.
    const std::string ball =
        Record(901, R"("motionType": "Linear", "velocity": {"x": 0, "y": 0, "z": 4}, "duration": 3)",
               Window(R"({"shape": "Fan", "size_x": 0.3})", "0, 3"));
    const struct {
        std::string shield;
        // With 0 the hero faces the monster, with 180 it turns its back. A reflectAngle of 150
        // covers the front alone, while 360 also blocks from behind.
        FP heading; // of the hero
        bool isMove;
        bool ends;
        bool comesBack;
    } cases[] = {
        {shield(R"("reflectAngle": 150)"), 0, true, true, false},
        {shield(R"("reflectAngle": 150)"), 180, true, false, false}, // from behind
        {shield(R"("reflectAngle": 360)"), 180, true, true, false},
        {shield(R"("reflectAngle": 150)"), 0, false, true, true},
        {shield(R"("collectEffectReaction": "Destroy")"), 0, false, true, false},
        {shield(R"("crossNum": 0)"), 0, false, false, false},
    };
    for (int number = 0; const auto& one : cases) {
        Define(one.shield + "," + blow, ball);
        hero.transform->SetPosition({6, 0, 4});
        monster.transform->SetPosition({6, 0, 7});
        hero.transform->SetRotation(FPQuaternion::Euler(0, one.heading, 0));
        monster.transform->SetRotation(FPQuaternion::Euler(0, 180, 0));
        const Ref<Skill> guard = Use(900, hero, SkillGroupType::Skill);
        const Ref<Skill> attack = Use(901, monster, one.isMove ? SkillGroupType::Skill : SkillGroupType::Effect);
        room.battle.Run(20);
        EXPECT_EQ(attack->destroyed, one.ends) << number;
        // The attack isn't turned around itself: it is destroyed, and a copy with the same id
        // appears that belongs to the hero, which is why the search uses hero.ID.
        const Maybe<Skill> copy = skills->FindEffect(901, hero.ID, 0);
        EXPECT_EQ(copy.Get() != nullptr, one.comesBack) << number;
        if (copy) {
            EXPECT_GT(copy->movement->Velocity().z, 0); // back to its source
            copy->DestroySelf(false);
        }
        // Cases share the ids 900 and 901, so whatever survived is ended here; a shield or ball
        // left over could meet the skills of the next case.
        guard->DestroySelf(false);
        if (!attack->destroyed) attack->DestroySelf(false);
        room.battle.Run(2);
        number++;
    }
}

TEST_F(Skills, ShieldsMeetWhatFliesInWavesWhereItComesFrom) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    MonsterCreature& monster = room.Monster(211, {9, 7});
    room.battle.Run(60);
    room.LetSkillsMeet();
    Define(Record(900, R"("type": "Shield", "duration": 5, "affectTarget": 8)",
                  Window(R"({"shape": "Fan", "size_x": 1})", "0, 5")),
           Record(901, R"("motionType": "Sin", "velocity": {"x": 0, "y": 0, "z": 4}, "duration": 3)",
                  Window(R"({"shape": "Fan", "size_x": 0.3})", "0, 3")));
    // The monster stands diagonally ahead of a hero with heading 0, so the shield meets the wave.
    // With heading 180 it is behind the hero, and the wave passes.
    for (const auto& [heading, isMet] : {std::pair(180, false), std::pair(0, true)}) {
        hero.transform->SetRotation(FPQuaternion::Euler(0, heading, 0));
        monster.transform->LookAt(hero.transform->Position());
        const Ref<Skill> guard = Use(900, hero, SkillGroupType::Skill);
        const Ref<Skill> wave = Use(901, monster);
        // The wave has 4.24 units to go and covers 4 * 28 / 30 = 3.73, which leaves it about 0.5
        // from the middle of a shield of radius 1.
        room.battle.Run(28); // inside the shield, but not past its centre
        // Stops the test on a mismatch, because without a destroyed wave there may be no copy to
        // dereference below.
        ASSERT_EQ(wave->destroyed, isMet) << heading;
        if (isMet) {
            EXPECT_LT(Angle(skills->FindEffect(901, hero.ID, 0)->movement->Velocity(), {1, 0, 1}), 1);
        }
        guard->DestroySelf(false);
        if (!wave->destroyed) wave->DestroySelf(false);
    }
}

// The size of a room is only known after RoomLoading.
TEST_F(Skills, MeetShieldsInTheWholeRoom) {
    PlayerCreature& hero = room.Hero(1, {6, 4});
    MonsterCreature& monster = room.Monster(211, {6, 7});
    room.battle.Run(60);
    room.LetSkillsMeet();
    // Set after the battle has run for 60 frames, so whatever was sized by the bounds at the start
    // would be out of date by now.
    PhysicsGraph::Instance().SetGraphBounds({{32, 32}, {32, 32}});
    Define(
        Record(900, R"("type": "Shield", "duration": 5, "affectTarget": 8)",
               Window(R"({"shape": "Fan", "size_x": 1})", "0, 5")),
        Record(901, R"("motionType": "Linear", "velocity": {"x": 0, "y": 0, "z": 4}, "moveCross": -1, "duration": 3)",
               Window(R"({"shape": "Fan", "size_x": 0.3})", "0, 3")));
    // The same meeting is played at z 4 and again at z 40, far from where the creatures were
    // placed at first.
    for (const FP z : {4, 40}) {
        hero.transform->SetPosition({6, 0, z});
        hero.transform->SetRotation(FPQuaternion::Identity);
        monster.transform->SetPosition({6, 0, z + 3});
        monster.transform->SetRotation(FPQuaternion::Euler(0, 180, 0));
        const Ref<Skill> guard = Use(900, hero, SkillGroupType::Skill);
        const Ref<Skill> ball = Use(901, monster);
        room.battle.Run(20);
        EXPECT_TRUE(ball->destroyed) << ToText(z);
        guard->DestroySelf(false);
    }
}

TEST_F(Skills, ThatATriggerMakesSomethingOfNothingDontHeal) {
    // The trigger corrects the damage value by 7 while the target is being hurt, so a hit that the
    // immunity has reduced to nothing becomes one of 7.
    config::UseSampleWith({{"Trigger", R"({"ID": 911, "Occasion": "SkillProcessingHurtingTarget", "ConsequenceOdd": 1,
        "Result": [{"Function": "ModifyDamageValue", "DependsParam1": "DamageValue", "Correction": "ParamB",
                    "ResultParam1": 7}]})"}});
    PlayerCreature& hero = room.Hero(1, {6, 6});
    MonsterCreature& monster = room.Monster(211, {6, 7});
    room.battle.Run(60);
    hero.AddTrigger(TriggerSourceType::Relic, 0, 911);
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, &monster, &monster, nullptr, 5, 9); // immune to all damage
    // A mask of -1 has every bit set, so the skill raises its occasions and the hero's trigger can
    // run. With 0, the test on the order of triggers expects the user's own to stay silent.
    Define("",
           Record(900, R"("initiativeScanCount": 1, "triggerFactor": 1, "triggerOcasionMask": -1)", Window(Around)));
    Use(900, hero);
    room.battle.Run(5);
    const Maybe<const Call> shown = room.battle.client->Last("GetDamage");
    EXPECT_EQ(std::pair(shown->Get<FP>(1), shown->Get<FP>(2)), std::pair(FP(7), FP(0)));
    config::UseSample();
}

TEST_F(Skills, HealAndSteal) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    FriendCreature& guard = *room.creatures->CreateFriend(1, 31, {7, 0, 6}, FPQuaternion::Identity, false, {}, false);
    MonsterCreature& monster = room.Monster(211, {6, 7});
    room.battle.Run(60);
    // Half life leaves room to heal: 0.5 plus a healFactor of 0.2 gives the 0.7 expected for the
    // hero and the guard. The monster isn't on their side and stays at 0.5.
    for (BattleCreature* one : std::vector<BattleCreature*>{&hero, &guard, &monster})
        one->SetCurHP(one->BaseProperty()->RealMaxHP() / 2, false);
    Define(
        "",
        Record(900, R"("power": 0, "healFactor": 0.2, "affectTarget": 17, "initiativeScanCount": 1)", Window(Around)) +
            "," + Record(901, R"("power": 1, "bloodsuckingRate": 0.5, "initiativeScanCount": 1)", Window(Around)));
    Use(900, hero);
    room.battle.Run(5);
    EXPECT_NEAR(hero.LifeRate().ToFloat(), 0.7, 0.001);
    EXPECT_NEAR(guard.LifeRate().ToFloat(), 0.7, 0.001);
    EXPECT_EQ(monster.LifeRate(), 0.5);

    // The attacker regains half of the damage, even if it exceeds the victim's life.
    for (const FP left : {monster.BaseProperty()->RealMaxHP(), FP(1)}) {
        hero.SetCurHP(10, false);
        monster.SetCurHP(left, false);
        FP damage;
        monster.onGetDamageEvent.Add([&](FP amount, int32_t) { damage = amount; });
        Use(901, hero);
        room.battle.Run(5);
        EXPECT_GT(damage, 1);
        EXPECT_EQ(Life(hero) - 10, damage * 0.5);
    }
}

TEST_F(Skills, WearOutTheShieldThatTheyHit) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    hero.EnableBehaviorTree(false);
    MonsterCreature& monster = room.Monster(211, {6, 7});
    room.battle.Run(60);
    const std::string hit = R"("ignoreShield": true, "initiativeScanCount": 1, "takeShield": )";
    Define("", Record(900, hit + "0.25", Window(Around)) + "," + Record(901, hit + "1", Window(Around)));
    // Presses the shield button and tells after two frames whether the hero is using a skill. The
    // last call shows that a broken shield can be raised again.
    const auto shield = [&] {
        room.battle.Input(GameInputType::PlayerUseShield);
        room.battle.Run(2);
        return skills->GetUsingSkill(&hero).Get() != nullptr;
    };
    const auto lastTip = [&] {
        const Call* tip = room.battle.client->Last("ShowTips");
        return std::pair(tip->Get<TipsType>(0), tip->Get<std::string>(1));
    };
    ASSERT_TRUE(shield());
    // Takes a quarter, so the tip says 25% and the shield stays up. The second hit, with
    // takeShield 1, takes a whole shield's worth and breaks what is left.
    Use(900, monster);
    room.battle.Run(3);
    EXPECT_EQ(lastTip(), std::pair(TipsType::TakeShield, std::string("25%")));
    EXPECT_TRUE(skills->GetUsingSkill(&hero));
    Use(901, monster);
    room.battle.Run(3);
    EXPECT_EQ(lastTip(), std::pair(TipsType::BrokenShield, std::string()));
    EXPECT_FALSE(skills->GetUsingSkill(&hero));
    EXPECT_TRUE(shield()) << "it recovers at once";
}

TEST_F(Skills, AreCriticalWhenTheirConditionHolds) {
    // The two stand 3 apart: "greater than 2" holds and "greater than 3" fails, while "less than
    // 3" still holds. Conditions can be added up: 65538 is 65536 + 2, front or behind, so a hit
    // from the side meets neither.
    const struct {
        const char* fields;
        FP heading; // of the monster, which is straight ahead of the hero
        bool isCritical;
    } cases[] = {
        {R"("critCondition": 1)", 0, true},
        {R"("critCondition": 1, "critFactor": 0)", 0, false},
        {R"("critCondition": 2)", 0, true}, // from behind
        {R"("critCondition": 2)", 180, false},
        {R"("critCondition": 65536)", 180, true}, // from the front
        {R"("critCondition": 65538)", 90, false}, // from the side
        {R"("critCondition": 64, "con_distanceGreaterThan": 2)", 0, true},
        {R"("critCondition": 64, "con_distanceGreaterThan": 3)", 0, false},
        {R"("critCondition": 1024, "con_distanceLessThan": 3)", 0, true},
        {R"("critCondition": 32, "con_targetLifeRate": 0.5)", 0, true},
        {R"("critCondition": 256, "con_targetLifeRateLowerThan": 0.5)", 0, false},
        {R"("critCondition": 2048, "con_ownerDistanceGreaterThan": 2)", 0, true},
        {R"("critCondition": 16384, "con_ownerDistanceLessThan": 2)", 0, false},
        {R"("critCondition": 4096, "con_displacementGreaterThan": 0)", 0, true}, // or equal
        {R"("critCondition": 131072, "con_displacementLessThan": 0)", 0, false},
        {R"("critCondition": 8192, "con_selfLifeRateGreaterThan": 0.5)", 0, true},
        {R"("critCondition": 128, "con_selfLifeRateLowerThan": 0.5)", 0, false},
        {R"("critCondition": 8, "con_targetBuff": 14)", 0, true},
        {R"("critCondition": 8, "con_targetBuff": 14, "con_targetBuffCount": 1)", 0, false},
        {R"("critCondition": 16, "con_selfBuff": 14)", 0, false},
        {R"("critCondition": 4, "con_wallDistance": 1)", 0, false},
        {R"("critCondition": 4, "con_wallDistance": 8)", 0, true}, // the room's walls
        {R"("critCondition": 512, "con_targetMonsterRankFlag": 8)", 0, false},
        {R"("critCondition": 512, "con_targetMonsterRankFlag": -1)", 0, true},
        {R"("critCondition": 32768, "elementType": "Fire", "con_elementType": "Fire")", 0, true},
        {R"("critCondition": 32768, "elementType": "Fire", "con_elementType": "Ice")", 0, false},
    };
    PlayerCreature& hero = room.Hero(1, {6, 9});
    MonsterCreature& monster = room.Monster(211, {6, 12});
    room.battle.Run(60);
    // The monster gets the buff, as con_targetBuff 14 holds while con_selfBuff 14 fails. It is
    // given once, which isn't enough for a con_targetBuffCount of 1.
    GameSystemManager::SendMessage(GameEventDef::CreateBuff, &monster, &hero, nullptr, 14, 9);
    for (const auto& [fields, heading, isCritical] : cases) {
        // The fields come after critFactor 0.5, so the case with "critFactor": 0 can override it.
        // The record has no frame that would hit; CritDetect() is called directly.
        Define("", Record(900, R"("critFactor": 0.5, "duration": 0.5, )" + std::string(fields)));
        hero.transform->SetRotation(FPQuaternion::Identity);
        monster.transform->SetRotation(FPQuaternion::Euler(0, heading, 0));
        const Ref<Skill> effect = Use(900, hero);
        DamageAngle angle{};
        EXPECT_EQ(effect->Detection()->CritDetect(hero, monster, angle), isCritical ? FP(0.5) : FP(0)) << fields;
        // The angle is filled in whether or not the hit is critical. A monster with heading 0
        // looks the same way as the hero, away from it, and is hit in the back.
        EXPECT_EQ(angle, heading == 0 ? DamageAngle::Back : heading == 180 ? DamageAngle::Front : DamageAngle::Flank);
        effect->DestroySelf(false);
    }
}

TEST_F(Skills, HitFromTheSideOnWhichTheirUserStands) {
    PlayerCreature& hero = room.Hero(1, {6, 9});
    MonsterCreature& monster = room.Monster(211, {6, 12});
    room.battle.Run(60);
    monster.transform->SetRotation(FPQuaternion::Identity);
    Define("", Record(900, R"("duration": 0.3)") + "," + Record(901, R"("motionType": "Linear")") + "," +
                   Record(902, R"("duration": 3)"));
    // One unit behind the monster, at (6, 0, 11). Standing effects stay there while the hero
    // moves, so a change of side comes from the hero's place and not from theirs.
    const FPVector3 behind = monster.transform->Position() - monster.transform->Forward();
    const auto side = [&](const Ref<Skill>& effect) {
        DamageAngle angle{};
        effect->Detection()->CritDetect(hero, monster, angle);
        return angle;
    };
    for (const int32_t standing : {900, 902}) { // a blast, and a cloud
        const Ref<Skill> effect = Use(standing, hero);
        effect->transform->SetPosition(behind);
        hero.transform->SetPosition({6, 0, 9});
        EXPECT_EQ(side(effect), DamageAngle::Back);
        hero.transform->SetPosition({6, 0, 15});
        EXPECT_EQ(side(effect), DamageAngle::Front);
        // With the hero exactly on the monster there is no direction between them, and the result
        // is the flank.
        hero.transform->SetPosition(monster.transform->Position());
        EXPECT_EQ(side(effect), DamageAngle::Flank);
    }

    // The hero still stands on the monster, which gave the flank for standing effects. A flying
    // shot is judged by its own direction instead.
    const Ref<Skill> shot = Use(901, hero);
    shot->transform->SetForward({0, -1, 1});
    EXPECT_EQ(side(shot), DamageAngle::Back);
    // Height counts in the angle: (0, -1, 1) is 45 degrees off the monster's forward direction and
    // still hits the back, while (0, -9, 1) is about 84 degrees off and hits the flank.
    shot->transform->SetForward({0, -9, 1});
    EXPECT_EQ(side(shot), DamageAngle::Flank);
}

TEST_F(Skills, LaunchOthersThatBelongToTheirFamily) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    room.battle.Run(60);
    // 901 and 902 start together and differ in destroyWhenParentGone, which decides who survives
    // the skill. 903 hangs on the time -1, which an interrupted skill doesn't get to.
    const std::string two = At("0.1", "Skill", R"({"id": 901, "destroyWhenParentGone": true})") + "," +
                            At("0.1", "Skill", R"({"id": 902})") + "," + At("-1", "Skill", R"({"id": 903})");
    Define(Record(900, R"("type": "Powerful", "duration": 3)", two) + "," + Record(910, R"("type": "Ultimate")"),
           Record(901, R"("duration": 9)") + "," + Record(902, R"("duration": 9)") + "," +
               Record(903, R"("duration": 9)"));
    const auto has = [&](int32_t effectID) { return skills->FindEffect(effectID, hero.ID, 0).Get() != nullptr; };
    const Ref<Skill> smash = Use(900, hero, SkillGroupType::Skill);
    // Added before the frames run, so the correction is in place when the effects launch after 0.1
    // seconds. They take it over: effect 902 ends up with one correction.
    smash->AddCorrection(FieldType::S_N_Power, config::Correction::ParamA, 1);
    room.battle.Run(10);
    ASSERT_TRUE(has(901) && has(902) && !has(903));
    const Maybe<Skill> effect = skills->FindEffect(902, hero.ID, 0);
    EXPECT_EQ(effect->RootSkill(), smash.Get());
    EXPECT_EQ(effect->BindSlot(), SkillSlot::Smash);
    EXPECT_EQ(effect->corrections.size(), 1u);

    // An effect interrupted by a special skill launches nothing more, and ends the effects that depend on it.
    Use(910, hero, SkillGroupType::Skill);
    room.battle.Run(2);
    EXPECT_TRUE(smash->destroyed);
    EXPECT_FALSE(has(901));
    EXPECT_TRUE(has(902));
    EXPECT_FALSE(has(903));
}

TEST_F(Skills, LaunchTheReplacementOfAnother) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    room.battle.Run(60);
    const std::string smash = R"("type": "Powerful", "duration": 3)";
    Define(Record(900, smash, At("0.1", "Skill", R"({"id": 901, "groupType": "Skill"})")) + "," + Record(901, smash) +
               "," + Record(902, smash),
           "");
    // The record of 900 still names 901. The replacement belongs to the hero and takes effect at
    // the launch, so 902 runs although no frame mentions it.
    hero.AddSkillOverride(SkillGroupType::Skill, 901, 902);
    Use(900, hero, SkillGroupType::Skill);
    room.battle.Run(10);
    EXPECT_EQ(skills->GetUsingSkill(&hero)->DataID(), 902);
}

TEST_F(Skills, EndWithTheirRoomOrTheirOwner) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    room.Monster(211, {6, 7});
    room.battle.Run(60);
    Define("", Record(900, R"("initiativeScanCount": 1)", Window(Around) + "," + At("-2", "Skill", R"({"id": 901})")) +
                   "," + Record(901, R"("duration": 9)") + "," +
                   Record(902, R"("duration": 9, "motionType": "FollowOwner")"));
    Use(900, hero);
    // One frame is enough for 900 to find the monster and launch 901. ClearAll() then has to end a
    // skill that has had hardly any time to run.
    room.battle.Run(1);
    const Ref<Skill> justLaunched = skills->lastUsedSkill;
    ASSERT_EQ(justLaunched->DataID(), 901);
    skills->ClearAll(true);
    EXPECT_TRUE(justLaunched->destroyed);

    // A hero that is replaced doesn't die.
    const Ref<Skill> flying = Use(901, hero);
    const Ref<Skill> attached = Use(902, hero);
    // Both effects have 9 seconds to live. Losing the owner ends 902, which follows it, while 901
    // goes on without one.
    room.creatures->DestroyCreature(&hero, true);
    EXPECT_FALSE(flying->destroyed);
    EXPECT_TRUE(attached->destroyed);
}

TEST_F(Skills, MoveTheirOwnerAsFarInSeveralStepsAsInOne) {
    MonsterCreature& monster = room.Monster(211, {6, 6});
    room.battle.Run(60);
    // The param is JSON inside a JSON string, hence the escaped quotes, and braces are doubled for
    // Format(). "0, 0.4" and 4 yield a move of 4 units that begins at 0 and ends at 0.4 seconds.
    const auto step = [](const char* times, int32_t distance) {
        return Format(R"({{"times": [{0}], "triggers": [{{"type": "BeginMoving", "param": "{{\"distance\": {1}}}"}},
                                                       {{"type": "EndMoving"}}]}})",
                      times, distance);
    };
    // 900 moves 4 units in one step and 901 moves 2 units twice, back to back at 0.2. Both must
    // end at the same place, so nothing may be lost or doubled where one step meets the next.
    Define(Record(900, R"("type": "Roll")", step("0, 0.4", 4)) + "," +
               Record(901, R"("type": "Roll")", step("0, 0.2", 2) + "," + step("0.2, 0.4", 2)),
           "");
    for (const int32_t id : {900, 901})
        for (const float factor : {0.5f, 1.0f, 1.5f}) {
            monster.transform->SetPosition({6, 0, 6});
            monster.transform->SetRotation(FPQuaternion::Identity);
            const Ref<Skill> roll = Use(id, monster, SkillGroupType::Skill);
            // ParamA takes the change relative to 1: factor 1.5 is passed as 0.5 and stretches 4
            // units to 6, factor 0.5 is passed as -0.5 and leaves 2. It has to be added before the
            // frames that move the monster.
            roll->data->AddCustomParam(
                {.Type = FieldType::S_N_MoveDistance, .Correction = config::Correction::ParamA, .Value = factor - 1});
            room.battle.Run(20);
            EXPECT_NEAR((monster.transform->Position().z - 6).ToFloat(), 4 * factor, 0.1) << id << " " << factor;
            if (!roll->destroyed) roll->DestroySelf(false);
        }
}

TEST_F(Skills, ThatRenewThemselvesLetTheFrameEndAndKeepNoAncestors) {
    MonsterCreature& monster = room.Monster(211, {6, 6});
    room.battle.Run(60);
    // A launch of itself at time 0 could go on without end inside one frame; the test demands that
    // Run() returns and that no 900 is left. 901 uses -1 instead and lives for 0.1 seconds, or 3
    // frames, each time.
    Define("", Record(900, R"("duration": 0.1)", At("0", "Skill", R"({"id": 900})")) + "," +
                   Record(901, R"("duration": 0.1)", At("-1", "Skill", R"({"id": 901})")));
    Use(900, monster); // launches itself immediately
    room.battle.Run(10);
    EXPECT_FALSE(skills->FindEffect(900, 0, 0));

    // Both ancestors are held weakly, so the test itself doesn't keep them alive.
    const WeakRef<Skill> first = Use(901, monster).Get();
    room.battle.Run(5);
    const WeakRef<Skill> second = skills->lastUsedSkill.Get();
    // Enough for about 33 lifetimes. The newest effect still knows its root, while a link in
    // between is gone, so a long chain doesn't pile up in memory.
    room.battle.Run(100);
    EXPECT_EQ(skills->FindEffect(901, 0, 0)->RootSkill(), first.Get());
    EXPECT_FALSE(second);
}

TEST_F(Skills, WhoseHitsLaunchThemAgainLetTheFrameEnd) {
    // Whoever is hit by 900 launches 900 in turn. Both creatures carry the trigger and stand 1
    // apart, within the radius of 2, so each hit calls for the next one.
    config::UseSampleWith({{"Trigger", R"({"ID": 901, "Occasion": "CollectedBySkillOrEffect", "ConsequenceOdd": 1,
        "Result": [{"Function": "CreateEffectFromSender", "ResultParam1": 900}]})"}});
    MonsterCreature& user = room.Monster(211, {6, 6});
    FriendCreature& other = *room.creatures->CreateFriend(1, 31, {6, 0, 7}, FPQuaternion::Identity, false, {}, false);
    room.battle.Run(60);
    room.LetSkillsMeet();
    Define("", Record(900, R"("triggerFactor": 1, "initiativeScanCount": 1, "power": 0, "duration": 0.1)",
                      Window(Around, "0, 0.01")));
    user.AddTrigger(TriggerSourceType::Relic, 0, 901);
    other.AddTrigger(TriggerSourceType::Relic, 0, 901);
    // The number is kept and not the effect, which is over after 0.1 seconds. IDs are taken to
    // rise with each launch, so a last ID more than 16 higher means that the two answered each
    // other many times before it stopped.
    const int32_t first = Use(900, user)->ID;
    room.battle.Run(10);
    EXPECT_GT(skills->lastUsedSkill->ID, first + 16) << "the loop ran";
    EXPECT_FALSE(skills->FindEffect(900, 0, 0));
    config::UseSample();
}

TEST_F(Skills, TellTheTriggersOfBothSidesInOrder) {
    const std::vector<std::string> occasions = {"SkillProcessingBegin",     "SkillProcessingCollectTarget",
                                                "CollectedBySkillOrEffect", "SkillProcessingHurtingTarget",
                                                "SkillProcessingEnd",       "AvoidByOthers",
                                                "AvoidFromOthers",          "SkillProcessingShield"};
    std::string rows;
    // Row i gets the ID 90 followed by i + 1 and plays display i + 1, so the third occasion is
    // trigger 903 and shows up as 3. The fixed prefix leaves room for nine occasions.
    for (size_t i = 0; i < occasions.size(); i++)
        rows += Format(R"({0}{{"ID": 90{1}, "Occasion": "{2}", "ConsequenceOdd": 1,
            "Result": [{{"Function": "PlayDisplay", "DependsParam1": "Owner", "ResultParam1": {1}}}]}})",
                       i == 0 ? "" : ",", i + 1, occasions[i]);
    config::UseSampleWith({{"Trigger", rows}});
    MonsterCreature& user = room.Monster(211, {6, 6});
    FriendCreature& other = *room.creatures->CreateFriend(1, 31, {6, 0, 7}, FPQuaternion::Identity, false, {}, false);
    room.battle.Run(60);
    room.LetSkillsMeet();
    for (int32_t id = 901; id <= 908; id++) {
        user.AddTrigger(TriggerSourceType::Relic, 0, id);
        other.AddTrigger(TriggerSourceType::Relic, 0, id);
    }
    std::string told;
    // Each display is noted as u or o with its number, in the order of arrival. told is declared
    // before the subscription and so outlives the handler that writes to it.
    const Subscription listening = GameSystemManager::Subscribe(
        GameEventDef::CreateDisplay,
        [&](BattleCreature* one, int32_t number, FP) { told += Format("{0}{1} ", one == &user ? "u" : "o", number); });
    // Without power there is nothing to hurt with and 4 is missing; healing brings it back. Under
    // the mask 0 the user's own occasions are silent, but the target still learns that it was
    // collected. A target that evades adds 6 and 7 and isn't hurt.
    const struct {
        const char* fields;
        bool evades;
        bool strikes;
        const char* told; // occasions raised for the user (u) and the other creature (o), by number
    } cases[] = {
        {R"("power": 0.01)", false, false, "u1 u2 o3 u4 u5 "},
        {R"("power": 0, "healFactor": 0.1)", false, false, "u1 u2 o3 u4 u5 "},
        {R"("power": 0)", false, false, "u1 u2 o3 u5 "},
        {R"("triggerOcasionMask": 0)", false, false, "o3 "},
        {R"("power": 0.01)", true, false, "u1 u6 o7 u2 o3 u5 "},
        {R"("affectTarget": 4)", false, true, "u1 u2 o3 u4 u8 u5 "}, // blocks the attack
    };
    for (const auto& one : cases) {
        // The skill is a shield in every case so that the last one can block a blow. The attack
        // 901 has the mask 0, which keeps its own occasions out of the text.
        Define(Record(900,
                      R"("type": "Shield", "triggerFactor": 1, "initiativeScanCount": 1, "reflectAngle": 360, )" +
                          std::string(one.fields),
                      Window(Around, "0, 0.5")) +
                   "," + Record(901, R"("type": "Normal", "triggerOcasionMask": 0)", Window(Around)),
               "");
        if (one.evades) other.AddAttribute(CreatureFlag::EvadingDamage);
        Use(900, user, SkillGroupType::Skill);
        if (one.strikes) Use(901, other, SkillGroupType::Skill);
        // 45 frames outlast the duration of 1.2 seconds, so the end of the skill, number 5, is
        // part of what was told.
        room.battle.Run(45);
        other.RemoveAttribute(CreatureFlag::EvadingDamage);
        EXPECT_EQ(std::exchange(told, ""), one.told) << one.fields;
    }
    config::UseSample();
}

TEST_F(Skills, AreFoundAndEndedAmongManyEffects) {
    MonsterCreature& monster = room.Monster(211, {6, 6});
    PlayerCreature& hero = room.Hero(1, {6, 20});
    room.battle.Run(60);
    Define("", Record(900, R"("duration": 99)"));
    std::vector<Ref<Skill>> effects;
    // Seen from z 7, the effects are 1, 3, 4, 1 and 5 away. A duration of 99 seconds keeps age
    // from ending one of them.
    for (const int32_t z : {8, 4, 11, 8, 2}) {
        effects.push_back(Use(900, monster));
        effects.back()->transform->SetPosition({6, 0, z});
        room.battle.Run(2);
    }
    // The hero asks, so effects of the monster count as Oppsite. The distance isn't a plain
    // filter: with 0.5 nothing is in reach, and the nearest effect is still returned.
    const auto find = [&](Target side, SkillTargetPosType which, float distance) -> const Skill* {
        return skills->FindEffect({}, &hero, {6, 0, 7}, side, 900, which, {}, distance);
    };
    EXPECT_EQ(find(Target::Oppsite, SkillTargetPosType::Nearest, 9), effects[0].Get()); // the first of equal ones
    EXPECT_EQ(find(Target::Oppsite, SkillTargetPosType::Farest, 9), effects[4].Get());
    EXPECT_EQ(find(Target::Oppsite, SkillTargetPosType::Farest, 4.5), effects[2].Get());
    EXPECT_EQ(find(Target::Oppsite, SkillTargetPosType::Nearest, 0.5), effects[0].Get()); // all are out of reach
    EXPECT_EQ(find(Target::OwnSide, SkillTargetPosType::Nearest, 9), nullptr);
    EXPECT_EQ(find(Target::Player, SkillTargetPosType::Nearest, 9), nullptr);

    const auto left = [&] {
        std::vector<size_t> numbers;
        for (size_t i = 0; i < effects.size(); i++)
            if (!effects[i]->destroyed) numbers.push_back(i);
        return numbers;
    };
    // Effects are ended from the oldest on: a count of 0 takes number 0, and -2 then takes 1 and
    // 2.
    skills->DestroyEffect(900, 0, 0, 0); // always destroys at least one
    EXPECT_EQ(left(), (std::vector<size_t>{1, 2, 3, 4}));
    skills->DestroyEffect(900, monster.ID, 0, -2);
    EXPECT_EQ(left(), (std::vector<size_t>{3, 4}));
    skills->RemoveEntities(monster.ID); // effects outlive their owner
    EXPECT_EQ(left().size(), 2u);
}

TEST_F(Skills, ChangeWithTheirAlterationsAtOnce) {
    // The same alteration reaches the effect in two ways: through affix 911 of its owner, whose
    // Alter list names it, and directly by AddAlter(). It raises crossNum by 2, from 1 to 3, and
    // switches one kind of target on.
    config::UseSampleWith({{"SkillAlter", R"({"ID": 911, "Params": [
                                {"Type": "S_N_CrossNum", "Correction": "ParamO", "Value": 2},
                                {"Type": "S_T_AffectTarget", "Option": "OwnSideCreature", "Switch": "On"}]})"},
                           {"Affixes", R"({"ID": 911, "Alter": [911]})"}});
    PlayerCreature& hero = room.Hero(1, {6, 6});
    room.battle.Run(60);
    Define("", Record(900, R"("crossNum": 1)"));
    const Ref<Skill> effect = Use(900, hero);
    // Read without a frame in between, so the values must follow each change at once, and
    // detaching must bring back those of the record.
    const auto state = [&] {
        return std::pair(effect->data->CrossNum().ToInt(),
                         effect->data->HasAffectTarget(SkillAffectTarget::OwnSideCreature));
    };
    EXPECT_EQ(state(), std::pair(1, false));
    hero.affixeTable->AttachAffixe(TriggerSourceType::Relic, 1, 911, true);
    EXPECT_EQ(state(), std::pair(3, true));
    hero.affixeTable->DetachAffixe(TriggerSourceType::Relic, 1, 911);
    EXPECT_EQ(state(), std::pair(1, false));
    effect->AddAlter(911);
    EXPECT_EQ(state(), std::pair(3, true));
    config::UseSample();
}

TEST_F(Skills, OfRoomsComeFromNobody) {
    Define("", Record(900, R"("duration": 9)") + "," + Record(901, R"("duration": 9)"));
    room.battle.Run(2);
    // Due at 0, 0 and 1 seconds. The entry with id 0 must not keep the calls below from reporting
    // in the end that nothing is left to do.
    const std::vector<RoomEffectData> effects{{900, {3, 4}, 0}, {0, {}, 0}, {901, {5, 6}, 1}};
    std::set<int32_t> done;
    const auto count = [&] {
        return (skills->FindEffect(900, 0, 0) ? 1 : 0) + (skills->FindEffect(901, 0, 0) ? 1 : 0);
    };
    EXPECT_TRUE(skills->UseSkillsByRoleID(21, effects, done, 0));
    EXPECT_EQ(count(), 1);
    EXPECT_TRUE(skills->UseSkillsByRoleID(21, effects, done, 0.5));
    EXPECT_EQ(count(), 1);
    EXPECT_TRUE(skills->UseSkillsByRoleID(21, effects, done, 1));
    EXPECT_EQ(count(), 2);
    // False comes one call after the last launch: at 1 second 901 starts, and the result is still
    // true.
    EXPECT_FALSE(skills->UseSkillsByRoleID(21, effects, done, 2));
    room.battle.Run(30);
    EXPECT_EQ(count(), 2); // they outlive the creature that used them
    EXPECT_EQ(room.creatures->ActiveOppsiteCount(), 0);
}

TEST_F(Skills, ScatterTheirPlacesOnce) {
    PlayerCreature& hero = room.Hero(1, {6, 6});
    hero.transform->SetRotation(FPQuaternion::Euler(0, 90, 0));
    const Ref<SkillArgument> argument = Make<SkillArgument>();
    argument->startOffset = FPVector3(0, 0, 2);
    // A range from 1 to 1 leaves the direction to chance but fixes the distance, so the start is 1
    // away from the point 2 ahead of the hero, (8, 0, 6).
    argument->startOffsetAddition = {1, 1};
    const auto start = [&] { return SkillTransformUtility::StartPoint({}, *argument, hero.transform, hero); };
    const FPVector3 first = start();
    EXPECT_LT(Abs(Distance(first, {8, 0, 6}) - 1), 0.001);
    // The log must not grow during the second call: the place drawn first is used again instead of
    // drawing another.
    const size_t draws = room.battle.ActionLog().size();
    EXPECT_EQ(start(), first);
    EXPECT_EQ(room.battle.ActionLog().size(), draws);

    FPVector3 born;
    argument->endOffset = FPVector3(0, 0, 3);
    EXPECT_TRUE(SkillTransformUtility::BornPoint(*argument, hero.transform, hero, born));
    EXPECT_LT(Distance(born, {9, 0, 6}), 0.001);

    argument->angleOffset = 90;
    // The hero looks along +x with yaw 90. Adding 90 gives 180 and turns (0, 0, 3) to (0, 0, -3);
    // as an absolute offset, 90 alone counts and gives (3, 0, 0).
    const auto turned = [&] { return SkillTransformUtility::ApplyAngleOffset(*argument, hero.transform, {0, 0, 3}); };
    EXPECT_LT(Distance(turned(), {0, 0, -3}), 0.001);
    argument->absoluteAngleOffset = true;
    EXPECT_EQ(turned(), FPVector3(3, 0, 0));
}

} // namespace
} // namespace battle
