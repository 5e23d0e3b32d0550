/*
 * Runs the hooks of all behaviours in order of creation, and removes destroyed objects at the end
 * of a frame. Each() is the shared loop behind the hooks. Destruction is only queued by Doom() and
 * carried out by EndFrame(), so the list doesn't shrink while Each() walks it in the frame loop.
 */
#include "platform/scene/World.h"

#include "platform/Application.h"
#include "platform/time/Time.h"

namespace platform {

World::World() {
    scenes_.push_back(Ref<Scene>::Adopt(new Scene("Kept")));
}

World::~World() = default;

World& World::Get() {
    return Application::Service<World>();
}

// Behaviours created during the loop are included from the next one.
template <class Hook>
void World::Each(std::string_view name, Hook hook) {
    const size_t count = behaviours_.size();
    for (size_t i = 0; i < count; i++) {
        // The copy keeps the behaviour alive during its hook. The index stays valid if the hook
        // creates behaviours and the vector reallocates.
        const Ref<Behaviour> one = behaviours_[i];
        if (one->IsRunning()) one->Call(name, [&] { hook(*one); });
    }
}

void World::StartNew() {
    Each("OnStart", [](Behaviour& one) {
        // The flag is set before the call, so OnStart can't be entered twice.
        if (!std::exchange(one.isStarted_, true)) one.OnStart();
    });
}

void World::FixedUpdate() {
    Each("OnFixedUpdate", [](Behaviour& one) { one.OnFixedUpdate(); });
}
void World::Update() {
    Each("OnUpdate", [](Behaviour& one) {
        // A behaviour that was created after StartNew() waits here until its OnStart has run.
        if (one.isStarted_) one.OnUpdate();
    });
}
void World::LateUpdate() {
    Each("OnLateUpdate", [](Behaviour& one) {
        if (one.isStarted_) one.OnLateUpdate();
    });
}
void World::Gui() {
    Each("OnGui", [](Behaviour& one) { one.OnGui(); });
}
void World::Pause(bool isPaused) {
    Each("OnPause", [isPaused](Behaviour& one) { one.OnPause(isPaused); });
}
void World::Quit() {
    Each("OnQuit", [](Behaviour& one) { one.OnQuit(); });
}

void World::EndFrame() {
    // Hooks may destroy further objects, which are removed too.
    while (!doomedObjects_.empty() || !doomedBehaviours_.empty()) {
        // The queue is emptied before its entries are handled, so that hooks can add to it without
        // disturbing this loop.
        for (const auto& behaviour : std::exchange(doomedBehaviours_, {})) behaviour->DestroyNow();
        for (const auto& object : std::exchange(doomedObjects_, {})) object->End();
    }
    std::erase_if(behaviours_, [](const auto& one) { return !one->isCreated_; });
}

void World::Clear() {
    // A copy, so that hooks can't change the list under the loop.
    const auto scenes = scenes_;
    for (const auto& scene : scenes)
        for (SceneObject* root : scene->Roots()) root->Destroy();
    EndFrame();
    routines_.StopAll();
}

Ref<RoutineHandle> World::StartRoutine(const Behaviour& owner, Routine routine) {
    std::erase_if(owned_, [](const OwnedRoutine& one) { return one.handle->IsDone(); });
    auto handle = routines_.Start(std::move(routine));
    // A routine may finish during Start() and then needs no owner.
    if (!handle->IsDone()) owned_.push_back({&owner, handle});
    return handle;
}

void World::StopRoutines(const Behaviour& owner) {
    // Owners are compared by address alone and aren't kept alive by their entries.
    for (const OwnedRoutine& one : owned_)
        if (one.owner == &owner) one.handle->Stop();
    std::erase_if(owned_, [&owner](const OwnedRoutine& one) { return one.owner == &owner; });
}

} // namespace platform
