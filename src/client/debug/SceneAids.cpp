/*
 * Turns objects and doubles the game's speed. The speed switch has no flag of its own: the
 * existence of a named scene object is the state, which Enable creates or destroys and IsEnabled
 * looks up.
 */
#include "client/debug/SceneAids.h"

#include "client/debug/ConsoleController.h"
#include "client/run/RogueLikeGame.h"
#include "platform/scene/Template.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"

namespace client {

namespace {

constexpr std::string_view MultiplierName = "GameSpeedMultiplier";

// The comma expression runs the registration during static initialisation; the constant only gives
// it a place to stand.
[[maybe_unused]] const bool isRotRegistered = (Template::Register<Rot>("Rot"), true);

} // namespace

void Rot::OnUpdate() {
    const float seconds = Time::Delta();
    // The turns follow one another about local axes, so each starts from the axes the one before
    // has left.
    GetTransform().RotateLocal({1, 0, 0}, settings.RotSpeedX * seconds);
    GetTransform().RotateLocal({0, 1, 0}, settings.RotSpeed * seconds);
    GetTransform().RotateLocal({0, 0, 1}, settings.RotSpeedZ * seconds);
}

void GameSpeedMultiplier::Enable(bool enabled) {
    const auto object = SceneObject::Find(MultiplierName);
    if (enabled && !object) {
        SceneObject& created = SceneObject::Create(std::string(MultiplierName));
        created.KeepAcrossScenes();
        created.Add<GameSpeedMultiplier>();
    } else if (!enabled && object) {
        object->Destroy();
    }
}

bool GameSpeedMultiplier::IsEnabled() {
    return static_cast<bool>(SceneObject::Find(MultiplierName));
}

void GameSpeedMultiplier::OnUpdate() {
    // Set again in each update, so a speed set elsewhere does not last. Outside a run the doubling
    // applies too.
    if (!RogueLikeGame::IsRunning() || ConsoleController::CanChangeRun()) TimeScale::SetSpeed(2);
}

void GameSpeedMultiplier::OnDestroy() {
    TimeScale::SetSpeed(1);
}

namespace {

DEVELOPER_COMMAND(doubleSpeed) {
    GameSpeedMultiplier::Enable(!GameSpeedMultiplier::IsEnabled());
}

} // namespace

} // namespace client
