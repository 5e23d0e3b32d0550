/*
 * Supplies the client side of a battle that runs without output. HeadlessShows hands out one
 * double for each kind of show, all of them writing to the same log, and the scene double gets its
 * maps from the replaceable loadScene function. HeadlessEvents does the same for events and task
 * events.
 */
#include "battle/shell/Headless.h"

#include "battle/config/CharacterConfig.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/rundata/ChallengeProto.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/rundata/StuffProto.h"
#include "battle/shell/Doubles.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/ShowTypes.h"
#include "config/enums/AnimatorType.h"
#include "config/enums/BeatUIEffect.h"
#include "config/enums/RoomClearEvent.h"
#include "engine/core/Table.h"

namespace battle {

namespace {

class SceneDouble final : public LevelShowsDouble {
public:
    SceneDouble(Ref<CallLog> log, const HeadlessShows& shows) : LevelShowsDouble(std::move(log)), shows_(shows) {}
    Task<MapData> RequestSceneAsset(int32_t skinID, const RoomDefine* roomData) override {
        Note("RequestSceneAsset", skinID, roomData);
        // Calls whatever function loadScene holds at this moment, so it can be replaced between
        // rooms. It must not be empty, or the call throws.
        co_return shows_.loadScene(skinID, roomData);
    }

private:
    // Refers back to the object that owns this double through `parts_`, and therefore outlives it.
    const HeadlessShows& shows_;
};

class EventsDouble final : public GameEventHandlerDouble {
public:
    explicit EventsDouble(const Ref<CallLog>& log) : GameEventHandlerDouble(log), tasks_(log) {}
    IDPTaskEventHandler* DPTaskEvent() override { return &tasks_; }

private:
    DPTaskEventHandlerDouble tasks_;
};

} // namespace

struct HeadlessShows::Parts {
    Parts(const Ref<CallLog>& log, const HeadlessShows& shows)
        : level(log, shows), character(log), spark(log), complex(log), camera(log), guide(log) {}
    SceneDouble level;
    CharacterShowsDouble character;
    SparkShowsDouble spark;
    ComplexShowsDouble complex;
    CameraShowsDouble camera;
    GuideShowsDouble guide;
};

// Members are initialized in the order of their declaration: `calls` has been moved away by the
// time the parts are made, so they take `log`.
HeadlessShows::HeadlessShows(Ref<CallLog> calls)
    : log(std::move(calls)),
      loadScene([](int32_t, const RoomDefine*) { return MapData(24, 13); }),
      parts_(std::make_unique<Parts>(log, *this)) {}
// Defined here because deleting `parts_` needs the complete type Parts.
HeadlessShows::~HeadlessShows() = default;

ILevelShows* HeadlessShows::LevelShows() {
    return &parts_->level;
}
ICharacterShows* HeadlessShows::CharacterShows() {
    return &parts_->character;
}
ISparkShows* HeadlessShows::SparkShows() {
    return &parts_->spark;
}
IComplexShows* HeadlessShows::ComplexShows() {
    return &parts_->complex;
}
ICameraShows* HeadlessShows::CameraShows() {
    return &parts_->camera;
}
IGuideShows* HeadlessShows::GuideShows() {
    return &parts_->guide;
}

Ref<IGameEventHandler> HeadlessEvents(Ref<CallLog> log) {
    return Make<EventsDouble>(log);
}

} // namespace battle
