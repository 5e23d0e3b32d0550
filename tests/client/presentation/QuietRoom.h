// A shown run that stands in a room without monsters, for tests that call the presentation themselves.
#pragma once

#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/Shows.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/support/GameTest.h"
#include "client/support/ShownRun.h"
#include "framework/event/EventDispatcher.h"
#include "platform/scene/World.h"

namespace client {

class QuietRoomTest : public AdvancedTest {
protected:
    // The run is a member with its own initializer, so it already exists here; three seconds let
    // the room settle.
    QuietRoomTest() { game.Run(3); }

    static battle::IPlayerCreatureInfo* Player() { return battle::GameCoreFacade::Creature.GetPlayerCreatureInfo(); }
    static CharacterDoll& Hero() { return *CharacterDoll::Of(Player()); }
    static battle::IGameShows& Shows() { return *battle::Shows::GameShows(); }

    // The objects of that name that are seen, anywhere in the world.
    static std::vector<SceneObject*> Shown(std::string_view name) {
        std::vector<SceneObject*> found;
        const std::function<void(SceneObject&)> visit = [&](SceneObject& object) {
            // An inactive object hides everything below it, so its children are skipped too.
            if (!object.IsActiveSelf()) return;
            if (object.Name() == name) found.push_back(&object);
            for (SceneObject* child : object.Children()) visit(*child);
        };
        for (const Ref<Scene>& scene : World::Get().Scenes())
            for (SceneObject* root : scene->Roots()) visit(*root);
        return found;
    }

    ShownRun run{game, {.rooms = {11}}};
    // Declared after the run and so destroyed first: a test's listeners are gone before the run
    // ends.
    OwnerScope scope;
};

// Takes the coordinates as variable arguments, so both three numbers and a finished Vector3 can be
// passed. Places closer than 0.02 count as equal.
#define EXPECT_AT(actual, ...) EXPECT_LT((Vector3::Distance(actual, Vector3{__VA_ARGS__})), 0.02f) << PrintPlace(actual)

inline std::string PrintPlace(Vector3 place) {
    return Format("{0}, {1}, {2}", place.x, place.y, place.z);
}

} // namespace client
