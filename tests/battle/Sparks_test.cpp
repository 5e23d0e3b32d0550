// The common behaviour of all timed effects: frames, display and clean-up.
#include "battle/TestRoom.h"

#include "battle/creatures/HumanBody.h"
#include "battle/sparks/Display.h"
#include "battle/sparks/DisplaySubSystem.h"
#include "battle/sparks/SparkUtility.h"
#include "battle/sparks/TriggerParam.h"
#include "battle/sparks/TriggerParamTools.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// Each test writes its own display config as JSON, plays it on one owner and reads the effects
// back from the client's call log or the owner's state. Show replaces the global config tables, so
// UseBattleSample is called after the suite as well as before it.
class Sparks : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }
    static void TearDownTestSuite() { UseBattleSample(); }

    // A trigger that shakes the camera; the id identifies it in the log.
    static std::string Shake(int32_t id) { return Trigger("Shake", R"({\"shakeID\": )" + std::to_string(id) + "}"); }
    // The param is JSON inside a JSON string and goes in as it is, so callers must escape its
    // quotes. Their raw literals keep the backslashes for this.
    static std::string Trigger(const std::string& type, const std::string& param) {
        return R"({"type": ")" + type + R"(", "param": ")" + param + R"("})";
    }
    static std::string Frame(const std::string& times, const std::vector<std::string>& triggers) {
        std::string text = R"({"times": [)" + times + R"(], "triggers": [)";
        for (const std::string& trigger : triggers) text += (text.back() == '[' ? "" : ", ") + trigger;
        return text + "]}";
    }
    // Installs fresh sample tables plus one display with id 900, then starts it on the owner. The
    // message carries only the id, so the tables must be set first. Passing fields drops the
    // default bodyType, so callers repeat it.
    Ref<Display> Show(const std::vector<std::string>& frames, FP duration = 9,
                      const std::string& fields = R"("bodyType": "Effect")") {
        std::string json = R"([{"id": 900, "name": "test", )" + fields + R"(, "frames": [)";
        for (const std::string& frame : frames) json += (json.back() == '[' ? "" : ", ") + frame;
        BattleTables tables = SampleTables();
        for (DisplayConfig& display : FromJson<std::vector<DisplayConfig>>(json + "]}]"))
            tables.displays.push_back(std::move(display));
        ConfigManager::Instance().SetConfigs(std::move(tables));
        GameSystemManager::SendMessage(GameEventDef::CreateDisplay, &owner, 900, duration);
        // The new display is taken from the end of the owner's list, which may still hold earlier
        // ones.
        const auto& displays = this->displays->GetEntities(owner.ID);
        return displays[displays.size() - 1];
    }
    std::vector<int32_t> Shakes() const {
        std::vector<int32_t> shakes;
        for (const Call& call : room.battle.client->Calls())
            if (call.operation == "CameraShake") shakes.push_back(call.Get<int32_t>(0));
        return shakes;
    }

    TestRoom room;
    MonsterCreature& owner = room.Monster(201, {6, 10});
    const Maybe<DisplaySubSystem> displays = GameSystemManager::Get<DisplaySubSystem>();
};

TEST_F(Sparks, RunThroughTheirFrames) {
    // Times and triggers are paired by index, and triggers run by time: in the first case 2 runs
    // at 0.1, then 1 and 3 at 0.5 in frame order. Three times for two triggers fit no rule, so
    // nothing runs. Time -1 stands for the end and -2 for a hit.
    const struct {
        std::vector<std::string> frames;
        std::vector<int32_t> shakes;
    } cases[] = {
        {{Frame("0.5", {Shake(1)}), Frame("0.1", {Shake(2)}), Frame("0.5", {Shake(3)})}, {2, 1, 3}},
        {{Frame("0.1, 0.2, 0.3", {Shake(1)})}, {1, 1, 1}}, // one for all times
        {{Frame("0.2, 0.1", {Shake(1), Shake(2)})}, {2, 1}},
        {{Frame("0.1", {Shake(1), Shake(2)})}, {1}}, // the second one would need an animation event
        {{Frame("0.1, 0.2, 0.3", {Shake(1), Shake(2)})}, {}},
        {{Frame("", {Shake(1)}), Frame("0.1", {})}, {}},
        {{Frame("-1", {Shake(1)}), Frame("-1", {Shake(2)}), Frame("-2", {Shake(3)}), Frame("0", {Shake(4)})},
         {4, 2, 1}}, // at the end, in reverse order; there was no hit
    };
    for (size_t i = 0; i < std::size(cases); i++) {
        room.battle.client->Clear();
        const Ref<Display> display = Show(cases[i].frames, 1);
        // 35 steps outlast the duration of 1, so the triggers for the end have run too.
        room.battle.Run(35);
        EXPECT_TRUE(display->destroyed);
        EXPECT_EQ(Shakes(), cases[i].shakes) << "case " << i;
    }
}

// The second Abort and the second DestroySelf must leave no trace, neither a callback nor another
// shake.
TEST_F(Sparks, EndOnce) {
    const std::vector frames = {Frame("-1", {Shake(1)}), Frame("-2", {Shake(2)}),
                                Frame("0", {Trigger("BeginAccumulation", R"({\"type\": \"Frozen\"})")})};
    const Ref<Display> display = Show(frames);
    std::vector<std::string> heard;
    display->SetTarget(nullptr, nullptr, {}, false);
    SparkArgument& argument = *display->Argument();
    argument.onAbort.Add([&](Spark*, int32_t skill) { heard.push_back(Format("aborted by {0}", skill)); });
    argument.onActionComplete.Add([&] { heard.push_back("complete"); });
    argument.onDestroy.Add([&](Spark*) { heard.push_back("destroyed"); });
    room.battle.Run(1);
    // Runs the -2 trigger, so shake 2 comes before shake 1, which waits for DestroySelf.
    display->HandleAllHitTriggers(&owner, {});
    display->ApplyAvoiding();
    EXPECT_TRUE(owner.HasAttribute(CreatureFlag::EvadingDamage));

    display->Abort(7, false);
    display->Abort(8, false);
    display->ApplyAvoiding(); // ignored after Abort
    EXPECT_FALSE(owner.HasAttribute(CreatureFlag::EvadingDamage));
    display->DestroySelf(false);
    display->DestroySelf(false);
    EXPECT_EQ(heard, (std::vector<std::string>{"aborted by 7", "complete", "destroyed"}));
    EXPECT_EQ(Shakes(), (std::vector{2, 1}));
    // No EndAccumulation is configured, so the clean-up itself has to switch the freezing off.
    EXPECT_FALSE(room.battle.client->Last("EnableFrozen")->Get<bool>(0));

    // Cleared so that the first display's shakes do not count. With true the -1 trigger is
    // skipped, but the client is still told.
    room.battle.client->Clear();
    Show(frames)->DestroySelf(true); // when the room is unloaded
    EXPECT_TRUE(Shakes().empty());
    EXPECT_TRUE(room.battle.client->Last("DestroySelf")->Get<bool>(0));
}

TEST_F(Sparks, TakeBackInOrderAllThatTheyShowed) {
    // The five effects below begin at 0 and would end at 5, but only two steps run. All are still
    // on when the display is stopped, so Abort and DestroySelf must take them back.
    std::vector frames = {Frame("-1", {Shake(1)}), Frame("5", {Trigger("HideWeapon", R"({\"weapon\": \"pan\"})")})};
    // The loop variable is a std::string because + cannot join a raw literal to a const char*.
    for (const std::string type : {"Line", "Outline", "Avoid", "Invisibility", "Frozen"})
        frames.push_back(Frame("0, 5", {Trigger("BeginAccumulation", R"({\"type\": \")" + type + R"(\"})"),
                                        Trigger("EndAccumulation", R"({\"type\": \")" + type + R"(\"})")}));
    const Ref<Display> display = Show(frames, 9, R"("bodyType": "Effect", "darkID": 3, "coverOutline": "Red")");
    room.battle.Run(2);
    display->EnableNodeTempTemporarily(true, "hat");
    const Ref<CallLog>& client = room.battle.client;
    SparkArgument& argument = *display->Argument();
    // The callbacks write to the client's own log, so one text shows their order among the client
    // calls.
    argument.onAbort.Add([&](Spark*, int32_t) { client->Add({"aborted", nullptr, {}}); });
    argument.onActionComplete.Add([&] { client->Add({"complete", nullptr, {}}); });
    argument.onDestroy.Add([&](Spark*) { client->Add({"destroyed", nullptr, {}}); });

    client->Clear();
    display->Abort(7, false);
    // Abort runs the pending HideWeapon without waiting for time 5, tells its listeners and ends
    // Avoid. The other effects stay on until DestroySelf.
    EXPECT_EQ(client->Text(), "EnableNode(pan, False)\naborted()\nAbortHighLight(Avoid)\n");
    client->Clear();
    display->DestroySelf(false);
    // The -1 shake still runs before the listeners hear of completion and destruction. The
    // client's own DestroySelf comes last.
    EXPECT_EQ(client->Text(),
              "StopDarkEffect()\nEnableFrozen(False)\nEnableCoverOutline(None)\n"
              "CameraShake(1)\nEnableNode(_ALL_, False)\ncomplete()\ndestroyed()\n"
              "HideWarningRay(False)\nEnableOutline(False)\nEnableRendering(True)\n"
              "DestroyFollowers()\nDestroySelf(False)\n");
}

TEST_F(Sparks, AreFoundByTheirOwner) {
    const Ref<Display> first = Show({});
    // A duration of -1 does not run out with time, which the 600 steps below check.
    const Ref<Display> second = Show({}, -1);
    // Both displays have the id 900, yet one message ends just the older one. The next message,
    // for 901, matches nothing and must leave the second alone.
    GameSystemManager::SendMessage(GameEventDef::RemoveDisplay, &owner, 900);
    GameSystemManager::SendMessage(GameEventDef::RemoveDisplay, &owner, 901);
    EXPECT_TRUE(first->destroyed);
    room.battle.Run(600);
    EXPECT_FALSE(second->destroyed);
    ASSERT_EQ(displays->GetEntities(owner.ID).size(), 1u);
    EXPECT_EQ(displays->GetEntities(owner.ID)[0], second);
    GameSystemManager::SendMessage(GameEventDef::EnemyDestroyed, &owner, 0);
    EXPECT_TRUE(second->destroyed);
    EXPECT_TRUE(displays->GetEntities(owner.ID).empty());
}

TEST_F(Sparks, MoveTheirOwner) {
    // Returns how far one display moved the owner. The position is reset first and 35 steps
    // outlast the display, so no move carries over into the next.
    const auto move = [&](const std::string& param) {
        owner.transform->SetPosition({6, 0, 10});
        const Ref<Display> display =
            Show({Frame("0, 0.5", {Trigger("BeginMoving", param), Trigger("EndMoving", "")})}, 1);
        room.battle.Run(35);
        return owner.transform->Position() - FPVector3(6, 0, 10);
    };
    const FPVector3 ahead = move(R"({\"distance\": 2})");
    EXPECT_NEAR(ahead.z.ToFloat(), 2, 0.1);
    const FPVector3 aside = move(R"({\"distance\": 2, \"angle\": 90})");
    EXPECT_NEAR(aside.x.ToFloat(), 2, 0.1);
    // Comes last because the buff holds the owner in place: the parameter that moved it by 2 now
    // moves it by exactly zero.
    GameSystemManager::Get<BuffSubSystem>()->CreateBuff(&owner, &owner, nullptr, 23, 9);
    EXPECT_EQ(move(R"({\"distance\": 2})"), FPVector3::Zero);
}

TEST_F(Sparks, LetAnOwnerWithoutADynamicBodyEvade) {
    owner.humanBody->ClearRigidbody(false);
    Show({Frame("0, 0.5", {Trigger("BeginMoving", R"({\"distance\": 2, \"avoid\": true})"), Trigger("EndMoving", "")})},
         1);
    // 5 steps stop short of EndMoving at 0.5 and 20 go past it, so evading is seen both on and
    // off.
    room.battle.Run(5);
    EXPECT_TRUE(owner.HasAttribute(CreatureFlag::EvadingDamage));
    room.battle.Run(15);
    EXPECT_FALSE(owner.HasAttribute(CreatureFlag::EvadingDamage));
}

// Times are divided by the speed when written and multiplied when read: 0.5 at speed 2 becomes
// "0.25" and comes back as 0.5. Named codes are not scaled, so -1 at speed 2 is still _END_.
TEST(SparkUtility, WritesTimesAsAuthorsDo) {
    const struct {
        FP time;
        float speed;
        const char* flag;
    } cases[] = {{-1, 2, "_END_"}, {-4, 1, "_BROKEN_SHIELD_"}, {0.5, 2, "0.25"}, {-1.5, 1, "-1.5"}, {3, 1, "3"}};
    for (const auto& [time, speed, flag] : cases) {
        EXPECT_EQ(SparkUtility::Time2Flag(time, speed), flag);
        EXPECT_EQ(SparkUtility::Flag2Time(flag, speed), time.ToFloat());
    }
    EXPECT_EQ(SparkUtility::Flag2Time(" 0.125 ", 1), 0.12f);
    // Text must be a number as a whole: "1s" gives 0, not 1.
    for (const char* none : {"", " ", "soon", "1s"}) EXPECT_EQ(SparkUtility::Flag2Time(none, 1), 0);
}

TEST(TriggerParam, ReadsWhatTheTextSays) {
    using namespace TriggerParam;
    const auto turn = [](const char* json) { return Unpack<RotateOwenrCls>(json).angle; };
    EXPECT_EQ(turn(R"({"angle": 30})"), 30);
    EXPECT_EQ(turn(R"({"Angle": 30, "else": []})"), 30);
    // Any malformed text gives the default object, even if a good value comes before the error, as
    // in the 3 followed by x.
    for (const char* json : {"", "{}", "null", "[]", R"({"angle": null})", R"({"angle": 3} x)", R"({"angle")"})
        EXPECT_EQ(turn(json), 0) << json;
    // Equal texts yield the same object, so callers share it and do not get a copy of their own.
    EXPECT_EQ(&Unpack<RotateOwenrCls>(R"({"angle": 30})"), &Unpack<RotateOwenrCls>(R"({"angle": 30})"));

    const PlayEffectCls effect;
    EXPECT_TRUE(effect.space == Space::OwnerSpace && effect.duration == 4);
    // A null string leaves the other fields intact, whereas the null number in startOffset below
    // resets the whole object, so id is 0 and not 3.
    EXPECT_EQ(Unpack<NodeCls>(R"({"playType": "hide", "nodeName": null})").playType, NodePlay::Hide);
    const SkillCls& skill = Unpack<SkillCls>(R"({"angleOffsets": [10, 20], "startOffset": {"X": 1}})");
    EXPECT_EQ(skill.startOffset.x, 1);
    EXPECT_EQ(Unpack<SkillCls>(R"({"id": 3, "startOffset": {"x": null}})").id, 0);
    // Indexes outside the list are clamped to its ends: -1 gives 10 and 7 gives 20.
    for (const auto& [index, angle] : {std::pair(-1, 10), {0, 10}, {1, 20}, {7, 20}})
        EXPECT_EQ(skill.GetAngleOffset(index), angle);
    EXPECT_EQ(SkillCls().GetAngleOffset(0), 0);
    EXPECT_EQ(Unpack<BeginDamageDetectionCls>(R"({"size_x": 3, "angleOffset": 15})").Radius(), 3);

    // Setting one field rewrites the whole object: names get their declared spelling, defaults
    // such as animName appear and Hide becomes 1.
    EXPECT_EQ(SetFieldValue(TriggerType::Node, R"({"PlayType": "Hide"})", "nodeName", "cape"),
              R"({"nodeName":"cape","animName":"","playType":1})");
    const Json fan = Json::Parse(SetFieldValue(TriggerType::ColliderPose, R"({"size_x": 3})", "shape", "Fan"));
    EXPECT_EQ(std::pair(fan["shape"].AsInt(), fan["radius"].AsInt()), (std::pair<int64_t, int64_t>(1, 3)));
    for (const char* none : {"", "null"})
        EXPECT_EQ(GetFieldValue(TriggerType::RemoveBuffSelf, none, "count"), Json(99));
    EXPECT_EQ(Unpack(TriggerType::Shake, R"({"shakeid": 2})").Write(), R"({"shakeID":2})");
    EXPECT_TRUE(Unpack(TriggerType::Shake, "{").IsNull());
    EXPECT_TRUE(GetFieldValue(TriggerType::Shake, "{}", "count").IsNull());
    // Broken text throws here, while Unpack above turns it into null.
    EXPECT_THROW(GetFieldValue(TriggerType::Shake, "{", "shakeID"), Exception);
    EXPECT_THROW(GetFieldValue(TriggerType::EndStiff, "{}", "id"), ArgumentException);
}

} // namespace
} // namespace battle
