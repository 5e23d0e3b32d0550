// Whole runs with their presentation.
#include "base/EngineLog.h"
#include "battle/BattleState.h"
#include "battle/Sample.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreDebug.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/GameShows.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/RunEvents.h"
#include "client/support/Client.h"
#include "client/support/GameTest.h"
#include "client/support/ShownRun.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/LayerDef.h"
#include "framework/event/EventDispatcher.h"
#include "framework/resource/PoolManager.h"
#include "network/SandboxServer.h"
#include "platform/scene/Camera.h"
#include "platform/scene/CameraBrain.h"
#include "platform/scene/World.h"
#include "platform/time/TimeScale.h"

#include <map>
#include <set>

namespace client {
namespace {

using ShownRunsTest = AdvancedTest;

// Adds the state of the logic frame that was just played.
void NoteState(std::map<int32_t, uint64_t>& hashes) {
    // Outside a running battle there is no state worth comparing, so such frames are left out.
    if (!battle::GameSystemManager::Initialized() || battle::GameEnvironment::Status() != battle::GameStatus::Battle)
        return;
    // The key is the number of the logic frame. When several drawn frames fall into one logic
    // frame, emplace keeps the first hash and ignores the rest.
    hashes.emplace(engine::GameTime::FrameCount(),
                   battle::BattleState(*battle::RGDataManager::Instance().RGData).Hash());
}

// Includes inactive objects, and keeps duplicates, so that one extra object of a common name is
// noticed.
std::multiset<std::string> SceneObjectNames() {
    std::multiset<std::string> names;
    const std::function<void(const SceneObject&)> add = [&](const SceneObject& object) {
        names.insert(object.Name());
        for (const SceneObject* child : object.Children()) add(*child);
    };
    for (const Ref<Scene>& scene : World::Get().Scenes())
        for (const SceneObject* root : scene->Roots()) add(*root);
    names.erase("AudioChannel"); // a pool that grows to the most sounds ever played at once
    return names;
}

std::string PoolState() {
    constexpr int32_t Pools[] = {
        PoolType::BATTLE_ROLE,        PoolType::BATTLE_PLAYER_ROLE, PoolType::BATTLE_SHOPKEEPER_ROLE,
        PoolType::BATTLE_EFFECT,      PoolType::BATTLE_ARTICLE,     PoolType::BATTLE_GHOST_SHADOW,
        PoolType::BATTLE_SKILL_SPARK, PoolType::BATTLE_BUFF_SPARK,  PoolType::SMOOTH_POINT};
    return PoolManager::Instance().GetDebugInfo(Pools);
}

// Plays a whole level with its presentation, hashing the battle's state in each logic frame, then
// plays the uploaded record without presentation and compares the hashes. A difference means that
// showing the run has influenced its result.
TEST_F(ShownRunsTest, AShownRunComputesTheSameAsItsHeadlessPlayback) {
    std::map<int32_t, uint64_t> shown;
    std::optional<QuitReason> reason;
    const Subscription quitting =
        EventDispatcher::Listen(EventDef::QuitingBattle, [&](QuitReason why) { reason = why; });
    ShownRun run(game, {.level = 3});
    const std::string fight = CurrentRun::Instance().FightID;
    bool hasSlowedDown = false;
    run.PlayUntil(
        [&] {
            NoteState(shown);
            // Slow motion changes how drawn and logic frames relate, so the test insists that it
            // happened at least once.
            hasSlowedDown |= TimeScale::Get() < 1;
            return game.IsOpen("BattleResultView");
        },
        900);
    ASSERT_TRUE(game.BackOutUntil([&] { return reason.has_value(); }));
    ASSERT_EQ(reason, QuitReason::Pass);
    EXPECT_TRUE(hasSlowedDown);
    EXPECT_FALSE(game.HasLogged("a stand-in is shown"));
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall(); }));
    // The playback fetches the record from the server. It may start only after the upload is done,
    // which shows in an empty task list and a deleted local record.
    ASSERT_TRUE(game.Client().RunUntil([&] {
        return RoguelikeRecordUploader::Instance().TaskCount() == 0 &&
               !std::filesystem::exists(RoguelikeRecorder::GetRecordPath(fight + "_0"));
    }));

    RogueLikeGame::MakeShows = [] {
        const auto headless = Make<battle::HeadlessShows>();
        headless->loadScene = battle::SampleScene;
        return Ref<battle::IGameShows>(headless);
    };
    // Puts the usual shows back even when an assertion leaves the test early; later tests would
    // otherwise run without presentation.
    const Subscription restoring([] { RogueLikeGame::MakeShows = {}; });
    RoguelikePlaybackManager::PlayPlaybackWithCode(
        RoguelikePlaybackManager::GenShareCode({game.Server().Url() + "fights/" + fight + "/records.zip"}),
        [](bool) {});
    ASSERT_TRUE(game.Client().RunUntil([&] { return game.IsInBattle(); }));
    std::map<int32_t, uint64_t> headless;
    for (int i = 0; i < 30 * 900 && game.IsInBattle(); i++) {
        // One step is as long as a logic frame, so no frame is skipped between two notes.
        game.Step(1.0 / 30);
        NoteState(headless);
    }

    size_t compared = 0;
    for (const auto& [frame, hash] : shown) {
        // The two runs needn't begin and end noting at the same frame, so frames known to one side
        // only are passed over.
        if (!headless.contains(frame)) continue;
        ASSERT_EQ(headless[frame], hash) << "in frame " << frame;
        compared++;
    }
    EXPECT_GT(compared, 1000u);
    // Keeps the skipping above from hiding a failure: of 2000 shown frames, more than 1800 must
    // have been compared.
    EXPECT_GT(compared, shown.size() * 9 / 10);
}

TEST(ShownModes, EachIsShownWithoutAnError) {
    // A race, the bosses in a row, trophies, an errand, a hunt, the concert and a dream.
    for (const int32_t level : {101, 111, 121, 131, 141, 151, 51}) {
        SCOPED_TRACE(level);
        TestGame game(TestAccount::Advanced);
        const int listening = EngineLog::Listen([](const std::string& message, const std::string&, LogKind kind) {
            if (kind == LogKind::Error) ADD_FAILURE() << message;
            if (message.find(" is missing") != message.npos) ADD_FAILURE() << message;
        });
        // Declared after the game and so destroyed before it: messages from the game's own
        // shutdown aren't counted.
        const Subscription unlistening([listening] { EngineLog::Unlisten(listening); });
        // The run is a temporary that ends with this statement, so errors from its release are
        // part of the check on the next line.
        EXPECT_NO_THROW(ShownRun(game, {.level = level}).Play(20));
        EXPECT_EQ(game.TakeExceptions(), std::vector<std::string>());
    }
}

TEST_F(ShownRunsTest, TenRunsLeaveNothingBehind) {
    // Leaves the run at a chosen moment and waits until what fades by itself is gone; without the
    // wait, leftovers would depend on timing.
    const auto play = [&](int32_t room, double seconds) {
        ShownRun run(game, {.rooms = {room}});
        run.Play(seconds);
        run.Leave();
        game.Run(6); // effects that unload themselves
    };
    // This run must come before the measurements, or the managers it creates would look like leaks
    // of the first run compared.
    play(2, 8); // creates the managers that stay
    const auto objects = SceneObjectNames();
    const std::string pools = PoolState();
    const uint32_t layers = Camera::Main()->settings.LayerMask;

    // They end during fights, an entrance, a room change and a visit to keepers.
    const std::pair<int32_t, double> runs[] = {{21, 1.5}, {21, 9}, {11, 5},   {2, 3.3}, {3, 14},
                                               {4, 6},    {5, 8},  {121, 12}, {102, 20}};
    for (const auto& [room, seconds] : runs) {
        play(room, seconds);
        EXPECT_EQ(SceneObjectNames(), objects) << "after room " << room;
        EXPECT_EQ(PoolState(), pools);
        EXPECT_EQ(Camera::Main()->settings.LayerMask, layers);
        EXPECT_EQ(TimeScale::Get(), 1);
    }
    // Asks whether a listener is still registered for this event; with all runs over, there must
    // be none.
    EXPECT_FALSE(EventDispatcher::ContainsEvent(EventDef::PlayScreenEffect.name));
}

// A run's end empties the pools anyway, so this looks at them while it lasts.
TEST_F(ShownRunsTest, EffectsAndModelsReturnToTheirPoolsBetweenRooms) {
    const auto available = [](int32_t type) {
        // The free places are the number after the last colon of the debug text, so this depends
        // on that text's format.
        const std::string info = PoolManager::Instance().GetDebugInfo({&type, 1});
        return std::stoi(info.substr(info.rfind(':') + 1));
    };
    // The first and the last room are the same, so the pools can be expected to hold equally much
    // in both.
    ShownRun run(game, {.rooms = {11, 2, 4, 3, 11}});
    game.Run(8);
    const int32_t effects = available(PoolType::BATTLE_EFFECT);
    const int32_t monsters = available(PoolType::BATTLE_ROLE);
    const int32_t sparks = available(PoolType::BATTLE_SKILL_SPARK);
    const int32_t keepers = available(PoolType::BATTLE_SHOPKEEPER_ROLE);
    // The index counts from 0, so 4 is the fifth and last of the rooms above.
    ASSERT_TRUE(run.PlayUntil(
        [] { return battle::GameCoreFacade::Level.GetCurrentRoomInfo()->Location().mainPathFloorIndex == 4; }, 600));
    game.Run(10);
    EXPECT_EQ(available(PoolType::BATTLE_ROLE), monsters);
    EXPECT_EQ(available(PoolType::BATTLE_SKILL_SPARK), sparks);
    EXPECT_EQ(available(PoolType::BATTLE_SHOPKEEPER_ROLE), keepers);
    EXPECT_GE(available(PoolType::BATTLE_EFFECT),
              effects - 8); // a rift's portal, and the buffs that the hero has gained
}

TEST_F(ShownRunsTest, ADefeatShowsOnlyTheHeroAndEndsTheRun) {
    const uint32_t layers = Camera::Main()->settings.LayerMask;
    std::vector<QuitReason> reasons;
    const Subscription quitting =
        EventDispatcher::Listen(EventDef::QuitingBattle, [&](QuitReason why) { reasons.push_back(why); });
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    // Noted before quitting, as the camera's distance is measured from it later.
    const Vector3 hero = SceneObject::Find("AimPoint")->GetTransform().Position();
    InputDispacher::Quit();
    // The defeat is shown some time after the quit, and the changed layer mask is the sign that it
    // has begun.
    ASSERT_TRUE(game.RunUntil([&] { return Camera::Main()->settings.LayerMask != layers; }));
    // Bits 1 and 20: just two layers are still drawn.
    EXPECT_EQ(Camera::Main()->settings.LayerMask, 0x100002u);
    game.Run(1.5);
    EXPECT_NEAR(Vector3::Distance(Camera::Main()->GetTransform().Position(), hero), 17, 1);

    EXPECT_TRUE(game.RunUntil([&] { return !game.IsInBattle(); }));
    // Comparing the whole list also makes sure that the quit is announced only once.
    EXPECT_EQ(reasons, std::vector{QuitReason::Manual});
    // The mask must be restored when the run ends, or the hall would be drawn with the defeat's
    // two layers.
    EXPECT_EQ(Camera::Main()->settings.LayerMask, layers);
    EXPECT_TRUE(Camera::Main()->Owner().Get<CameraBrain>()->IsEnabled());
}

TEST_F(ShownRunsTest, AShowThatFailsDoesNotKeepTheOthersFromBeingReleased) {
    struct Failing final : GameShowsBase {
        void OnUpdate(FP) override { throw std::runtime_error("update"); }
        void OnUninit() override { throw std::runtime_error("release"); }
    };
    struct Counting final : GameShowsBase {
        void OnInit() override { calls += "i"; }
        void OnUpdate(FP) override { calls += "u"; }
        void OnUninit() override { calls += "r"; }
        std::string calls;
    };
    const Ref<GameShows> shows = Make<GameShows>();
    // The failing show is created first, so its exceptions come up before the other show has had
    // its turn.
    shows->CreateGameShows<Failing>();
    // This reference keeps the show alive after ReleaseAll, so that its calls can still be read.
    const Ref<Counting> counting = &shows->CreateGameShows<Counting>();
    EXPECT_EQ(&shows->CreateGameShows<Counting>(), counting.Get());
    shows->UpdateAll(0.1);
    shows->ReleaseAll();
    // One letter per call: initialized once although it was requested twice, then updated and
    // released despite the exceptions.
    EXPECT_EQ(counting->calls, "iur");
    EXPECT_EQ(shows->GetGameShows<Counting>(), nullptr);
    EXPECT_TRUE(game.HasLogged("release"));
    // Takes out the exceptions that were thrown on purpose, so they don't stay with the game as
    // unexpected ones.
    game.TakeExceptions();
}

} // namespace
} // namespace client
