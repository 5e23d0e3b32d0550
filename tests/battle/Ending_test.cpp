// Battles that end early, because the player leaves at any point and starts again.
#include "battle/PlayedRun.h"

#include "battle/config/SkillTypes.h"
#include "battle/shell/GameCoreDebug.h"

#include <gtest/gtest.h>

#include <string_view>

namespace battle {
namespace {

// A client whose scenes finish loading when the test says so.
class SlowShows final : public IGameShows {
    // Has two gates, loaded before the map is handed over and begun before the fight may start, so
    // that a test can stop the loading at either of them.
    struct Scenes final : LevelShowsDouble {
        using LevelShowsDouble::LevelShowsDouble;
        // Suspends here until loaded is completed, and goes on even if the battle that asked for
        // the scene has ended by then.
        Task<MapData> RequestSceneAsset(int32_t skinID, const RoomDefine* room) override {
            co_await loaded.GetTask();
            co_return SampleScene(skinID, room);
        }
        Task<void> AwaitExternalReasonToBegin() override { return begun.GetTask(); }
        TaskSource<> loaded, begun;
    };
    // Must stay declared before scenes, whose initializer takes the log from it; members are
    // initialized in the order of declaration.
    const Ref<HeadlessShows> others_ = Make<HeadlessShows>();

public:
    ILevelShows* LevelShows() override { return &scenes; }
    ICharacterShows* CharacterShows() override { return others_->CharacterShows(); }
    ISparkShows* SparkShows() override { return others_->SparkShows(); }
    IComplexShows* ComplexShows() override { return others_->ComplexShows(); }
    ICameraShows* CameraShows() override { return others_->CameraShows(); }
    IGuideShows* GuideShows() override { return others_->GuideShows(); }
    void InitAll() override {}
    void UpdateAll(FP) override {}
    void ReleaseAll() override {}

    Scenes scenes{others_->log};
};

// Prepares one player with one hero and launches the battle. The returned task stays open until
// both gates of the shows are completed, and the caller has to keep it to learn the outcome.
Task<void> Begin(const Ref<SlowShows>& shows) {
    const Ref<RGData> run = Make<RGData>(1);
    run->LevelConstData.LevelID = 1;
    run->Players[0] = Make<RGPlayer>();
    run->Players[0]->InitHeros({SampleHero(1)});
    run->Players[0]->SwitchHero(1, true);
    GameCoreFacade::Launch(run, GameMode::Game, shows, nullptr, 1);
    return GameCoreFacade::LoadLevel(RoguelikeGenerator::GenerateMode(1, 0, 7), nullptr, false);
}

TEST(Ending, WhileARoomLoadsLeavesTheNextBattleAlone) {
    UseBattleSample();
    Context context;
    const Context::Scope inside(context);
    // The first pass leaves while the map is awaited, the second while the battle waits for
    // permission to begin.
    for (const bool isLoaded : {false, true}) {
        const Ref<SlowShows> shows = Make<SlowShows>();
        Task<void> loading = Begin(shows);
        if (isLoaded) shows->scenes.loaded.Complete();
        GameCoreFacade::Quit();

        const Ref<SlowShows> nextShows = Make<SlowShows>();
        Task<void> nextLoading = Begin(nextShows);
        // Opens the gates of the abandoned battle while the next one is loading. In the second
        // pass loaded is completed for the second time, which has to do no harm.
        shows->scenes.loaded.Complete();
        shows->scenes.begun.Complete();
        ASSERT_TRUE(loading.IsDone());
        EXPECT_THROW(loading.Result(), TaskCancelledException);
        // If the old loading went on instead of being cancelled, it would put its hero into the
        // new battle, where none is expected yet.
        EXPECT_FALSE(GameCoreFacade::Creature.GetPlayerCreatureInfo());
        nextShows->scenes.loaded.Complete();
        nextShows->scenes.begun.Complete();
        ASSERT_TRUE(nextLoading.IsDone());
        // Result throws if the loading failed, so calling it is a check in itself.
        nextLoading.Result();
        EXPECT_TRUE(GameCoreFacade::Creature.GetPlayerCreatureInfo());
        GameCoreFacade::Quit();
    }
}

// Ends the battle in the callback of a certain event.
struct Leaver final : GameEventHandlerDouble {
    Leaver(const Ref<CallLog>& log, std::string_view event) : GameEventHandlerDouble(log), event(event) {}
    void OnSkillConstructed(ISkillInfo*) override { Hear("skill"); }
    void OnMonsterDestroyed(ICreatureInfo*) override { Hear("monster"); }
    void OnRoomCleaned(IRoomInfo*, bool, RoomClearEvent, int32_t) override { Hear("room"); }
    // All three callbacks end here. Once the player has left, anything further that is heard fails
    // the test, even events other than the chosen one.
    void Hear(std::string_view heard) {
        EXPECT_FALSE(hasLeft) << "and is told of a " << heard;
        if (heard != event) return;
        // Set before Quit, so that events raised by Quit itself are noticed as well.
        hasLeft = true;
        GameCoreFacade::Quit();
        EXPECT_TRUE(GameSystemManager::Initialized()) << "whoever has told it is still at work";
    }

    const std::string_view event;
    bool hasLeft = false;
};

TEST(Ending, InTheMiddleOfAFrameWaitsForItsEnd) {
    UseBattleSample();
    for (const std::string_view event : {"skill", "monster", "room"}) {
        SCOPED_TRACE(event);
        PlayedRun run(1);
        const Ref<Leaver> leaver = Make<Leaver>(run.battle.client, event);
        GameRisingEvent::AddHandler(leaver);
        // The flag is looked at between steps, so the frame in which the player left has been
        // completed when the loop ends, and with it the delayed shutdown.
        for (int i = 0; i < 1000 && !leaver->hasLeft; i++) run.Step();
        EXPECT_TRUE(leaver->hasLeft);
        EXPECT_FALSE(GameSystemManager::Initialized());
    }
}

TEST(Ending, InTheMiddleOfWhatADeveloperDoesWaitsToo) {
    UseBattleSample();
    PlayedRun run(1);
    const Ref<Leaver> leaver = Make<Leaver>(run.battle.client, "skill");
    GameRisingEvent::AddHandler(leaver);
    // No frame follows here, so the debug call itself has to carry out the delayed shutdown before
    // it returns.
    GameCoreDebug::UseSkill(1101, SkillGroupType::Skill, run.Hero().Get(), nullptr);
    EXPECT_TRUE(leaver->hasLeft);
    EXPECT_FALSE(GameSystemManager::Initialized());
}

// Takes the place of the subsystem type Buff and fails when the battle is taken down.
struct Failing final : GameSystemBase {
    static constexpr SubSytemType Type = SubSytemType::Buff;
    void Uninitialize() override { throw InvalidOperationException("on purpose"); }
};

// An exception in one subsystem must not prevent the next battle.
TEST(Ending, GoesOnWhenASubsystemFails) {
    const TestBattle battle({GameSystem<Failing>(1)});
    // The exception must not come out of Quit, and the shutdown has to reach its end all the same.
    GameCoreFacade::Quit();
    EXPECT_FALSE(GameSystemManager::Initialized());
}

} // namespace
} // namespace battle
