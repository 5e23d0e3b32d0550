#include "battle/shell/GameCoreFacade.h"

#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "base/behaviour/Workspace.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameInputHandler.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/Headless.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/Shows.h"
#include "battle/util/UniqueID.h"
#include "engine/core/ActorManager.h"
#include "engine/core/SimpleObjectPool.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"

namespace battle {

namespace {

// Trees go by the battle's clock and draw from its random numbers.
void PrepareTrees() {
    behaviour::Workspace& trees = behaviour::Workspace::Current();
    trees.Clock = [] { return GameTime::Time(); };
    trees.Random = [](int32_t count) {
        return RandomExtensions::Range({-1, RandomSourceType::RandomSelector}, 0, count);
    };
}

} // namespace

void GameCoreFacade::Launch(Ref<RGData> data, GameMode gameMode, Ref<IGameShows> gameShows,
                            Ref<IGameEventHandler> handler, int32_t initSeq, GameSystemSet systems) {
    if (Logger::Inst) {
        Logger::Inst->Log("GameCore launchs in Release Mode.");
        Logger::Inst->Log("The behaviour trees run in release mode.");
    }
    GameEnvironment::Reset();
    BattleSettings::Instance().Reset();
    SimpleObjectPoolManager::ReleaseAll();
    UniqueID::SetInitNo(initSeq);
    RGDataManager::Instance().RGData = std::move(data);
    GameEnvironment::SetMode(gameMode);
    GameTime::Reset();

    Shows::SetGameShows(gameShows ? std::move(gameShows) : Ref<IGameShows>(Make<HeadlessShows>()));
    Shows::GameShows()->InitAll();
    ActorManager::CreateInstance();
    PrepareTrees();
    GameRisingEvent::AddHandler(std::move(handler));
    GameCoreProcessRecorder::Init();
    GameSystemManager::Install(systems);
}

Task<void> GameCoreFacade::LoadLevel(const Ref<Mode>&, const Ref<BreakPoint>&, bool) {
    NotBuilt("LevelSubSystem.LoadMode");
    throw InvalidOperationException("There is no level to load.");
    co_return;
}

void GameCoreFacade::HandleInput(GameInputType inputType, const InputArguments& arguments) {
    GameInputHandler::HandleInput(inputType, arguments);
}

void GameCoreFacade::Tick(FP deltaTime, bool updateAI) {
    {
        const Profiler::Sample sample("ActorManager");
        ActorManager::Instance().Tick(deltaTime);
    }
    {
        const Profiler::Sample sample("GameSystemManager");
        GameSystemManager::Tick(deltaTime);
    }
    if (updateAI) behaviour::Workspace::Current().Update();
}

void GameCoreFacade::Quit() {
    GameSystemManager::Uninstall();
    ActorManager::Release();
    if (const Maybe<IGameShows> shows = Shows::GameShows()) shows->ReleaseAll();
    Shows::SetGameShows(nullptr);
    GameRisingEvent::Release();
    RGDataManager::Release();
    GameCoreProcessRecorder::UnInit();
}

void GameCoreFacade::ShowGate() {
    GameCoreProcessRecorder::RecordAction(LogRecordType::ShowGate, -1, NotBuilt("Room.location"));
    GameSystemManager::SendMessage(GameEventDef::ShowGate);
}

} // namespace battle
