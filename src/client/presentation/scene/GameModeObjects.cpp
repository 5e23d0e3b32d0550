/*
 * Adapts scene and timeline objects when they are created in game mode: some are removed or
 * hidden, others are shifted or tied to the game's cameras. Each behaviour checks the mode in its
 * own OnCreate and works independently of the others.
 */
#include "client/presentation/scene/GameModeObjects.h"

#include "battle/levels/MapData.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/CameraBrainRunner.h"
#include "client/presentation/scene/CameraParamAsset.h"
#include "engine/shell/GameEnvironment.h"

#include <algorithm>

namespace client {

namespace {

bool IsGameMode() {
    return engine::GameEnvironment::Mode() == engine::GameMode::Game;
}

// The first one of that name.
TimelineTrack* FindTrack(TimelineDirector& director, std::string_view name) {
    const auto track = std::ranges::find(director.Tracks(), name, &TimelineTrack::Name);
    return track == director.Tracks().end() ? nullptr : &*track;
}

} // namespace

void DestroyWhenGameMode::OnCreate() {
    if (IsGameMode()) Owner().Destroy();
}

void DisableWhenGameMode::OnCreate() {
    if (IsGameMode()) Owner().SetActive(false);
}

void AutoStackedWhenGameMode::OnCreate() {
    // Removes just this behaviour; the object and its camera remain.
    if (!IsGameMode()) Destroy();
}

void AutoStackedWhenGameMode::OnEnable() {
    const auto overlay = Owner().Get<Camera>();
    // OnCreate may have destroyed this behaviour already, and then the camera must not become an
    // overlay.
    if (IsDestroyed() || !overlay) return;
    overlay->settings.IsOverlay = true;
    // Remembered so that OnDisable removes the overlay from the same camera, even if another has
    // become the main one.
    stackedOn_ = Camera::Main().Get();
    if (stackedOn_) stackedOn_->AddOverlay(*overlay);
}

void AutoStackedWhenGameMode::OnDisable() {
    const auto overlay = Owner().Get<Camera>();
    if (stackedOn_ && overlay) stackedOn_->RemoveOverlay(*overlay);
}

void SceneObjectPosAdjust::OnCreate() {
    const auto map = IsGameMode() ? battle::GameCoreFacade::Level.GetMapData() : nullptr;
    // Half the difference in columns, divided as a float: 17 columns shift it by 2, 14 by 0.5 and
    // 11 by -1.
    if (map)
        GetTransform().SetPosition(GetTransform().Position() +
                                   Vector3{static_cast<float>(map->ColCount - 13) / 2, 0, 0});
}

void DirectorCameraBindingWhenGameMode::OnCreate() {
    const auto director = Owner().Get<TimelineDirector>();
    if (!IsGameMode() || !director) return;
    const CameraBrainRunner& rig = CameraBrainRunner::Instance();
    if (TimelineTrack* shots = FindTrack(*director, "Camera Track")) {
        shots->Binding = &rig.Brain();
        // Other shots on the track keep the cameras they have.
        for (const Ref<TimelineClip>& clip : shots->Clips)
            if (const auto shot = Cast<CameraShot>(clip); shot && shot->DisplayName == "CameraEndShot")
                shot->Camera = &rig.BlendingVCamera();
    }
    // Bound before the clips start. If there is no main camera yet, the clip's camera stays null
    // and its OnStart looks for one again.
    if (const TimelineTrack* others = FindTrack(*director, "Playable Track"))
        for (const Ref<TimelineClip>& clip : others->Clips)
            if (const auto colour = Cast<CameraParamAsset>(clip)) colour->camera = Camera::Main().Get();
}

} // namespace client
