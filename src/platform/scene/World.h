// Owns all scene objects of the application and calls their behaviours' hooks from the frame loop.
#pragma once

#include "platform/scene/Scene.h"

namespace platform {

class World {
public:
    World();
    ~World();
    static World& Get();

    void StartNew();
    void FixedUpdate();
    void Update();
    void LateUpdate();
    void Gui();
    void Pause(bool isPaused);
    void Quit();
    void EndFrame();
    // Destroys all objects immediately.
    void Clear();

    // Queues destroyed objects, whose hooks run at the end of the frame.
    void Doom(Ref<SceneObject> object) { doomedObjects_.push_back(std::move(object)); }
    void Doom(Ref<Behaviour> behaviour) { doomedBehaviours_.push_back(std::move(behaviour)); }

    Ref<RoutineHandle> StartRoutine(const Behaviour& owner, Routine routine);
    void StopRoutines(const Behaviour& owner);
    base::RoutineRunner& Routines() { return routines_; }

    const std::vector<Ref<Scene>>& Scenes() const { return scenes_; }
    const std::vector<Ref<Behaviour>>& Behaviours() const { return behaviours_; }

private:
    friend class Behaviour;
    friend class Scene;
    friend class SceneObject;

    template <class Hook>
    void Each(std::string_view name, Hook hook);

    struct OwnedRoutine {
        const Behaviour* owner;
        Ref<RoutineHandle> handle;
    };

    std::vector<Ref<Scene>> scenes_; // the first one contains the objects kept across scenes
    Ref<Scene> active_;
    std::vector<Ref<Behaviour>> behaviours_; // in order of creation
    std::vector<Ref<SceneObject>> doomedObjects_;
    std::vector<Ref<Behaviour>> doomedBehaviours_;
    base::RoutineRunner routines_;
    std::vector<OwnedRoutine> owned_;
    int32_t lastId_ = 0;
};

} // namespace platform
