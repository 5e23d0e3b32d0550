// A client without output, for running the battle core by itself. Tests read the calls and events from its log.
//
//   const Ref<HeadlessShows> shows = Make<HeadlessShows>();
//   shows->log->Start();
//   GameCoreFacade::Launch(runData, GameMode::Game, shows, HeadlessEvents(shows->log), 1);
#pragma once

#include "battle/levels/MapData.h"
#include "battle/shell/CallLog.h"
#include "battle/shell/IGameEventHandler.h"
#include "battle/shell/IGameShows.h"

#include <functional>
#include <memory>

namespace battle {

class HeadlessShows final : public IGameShows {
public:
    explicit HeadlessShows(Ref<CallLog> log = Make<CallLog>());
    ~HeadlessShows() override;

    const Ref<CallLog> log;
    // Returns the map of a room's scene. The default is an empty map of 13 columns and 24 rows.
    std::function<MapData(int32_t skinID, const RoomDefine* room)> loadScene;

    ILevelShows* LevelShows() override;
    ICharacterShows* CharacterShows() override;
    ISparkShows* SparkShows() override;
    IComplexShows* ComplexShows() override;
    ICameraShows* CameraShows() override;
    IGuideShows* GuideShows() override;
    void InitAll() override {}
    void UpdateAll(FP) override {}
    void ReleaseAll() override {}

private:
    struct Parts;
    const std::unique_ptr<Parts> parts_;
};

// Only records the events.
Ref<IGameEventHandler> HeadlessEvents(Ref<CallLog> log);

} // namespace battle
