#include "platform/scene/Scene.h"

#include "platform/scene/World.h"

#include <algorithm>

namespace platform {

Ref<Scene> Scene::Create(std::string name) {
    auto scene = Ref<Scene>::Adopt(new Scene(std::move(name)));
    World::Get().scenes_.push_back(scene);
    return scene;
}

Scene& Scene::Active() {
    World& world = World::Get();
    if (!world.active_) world.active_ = Create("Main");
    return *world.active_;
}

Maybe<Scene> Scene::Find(std::string_view name) {
    for (const auto& scene : World::Get().Scenes())
        if (scene->Name() == name) return scene;
    return nullptr;
}

void Scene::MakeActive() {
    if (isLoaded_) World::Get().active_ = this;
}

void Scene::Unload() {
    World& world = World::Get();
    const bool isKept = world.scenes_.front().Get() == this;
    if (isKept || !std::exchange(isLoaded_, false)) return;
    const Ref<Scene> hold(this);
    for (SceneObject* root : Roots()) root->Destroy();
    std::erase_if(world.scenes_, [this](const auto& scene) { return scene.Get() == this; });
    if (world.active_.Get() != this) return;
    // Activate another scene. The first one isn't used, because it only contains the objects kept across scenes.
    world.active_ = world.scenes_.size() > 1 ? world.scenes_.back() : nullptr;
}

void Scene::UnloadOthers() {
    const auto scenes = World::Get().scenes_;
    for (size_t i = 1; i < scenes.size(); i++)
        if (scenes[i].Get() != this) scenes[i]->Unload();
}

std::vector<SceneObject*> Scene::Roots() const {
    std::vector<SceneObject*> roots;
    for (const auto& root : roots_)
        if (!root->IsDestroyed()) roots.push_back(root);
    return roots;
}

} // namespace platform
