// A group of objects that are loaded and unloaded together. Several scenes can be loaded at the same time.
//
//   Ref<Scene> room = Scene::Create("Room");       an empty scene
//   room->MakeActive();                            new objects belong to it
//   room->Unload();
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

class Scene final : public base::Object {
public:
    static Ref<Scene> Create(std::string name);
    // The scene that new objects are added to. There always is one.
    static Scene& Active();
    static Maybe<Scene> Find(std::string_view name);

    const std::string& Name() const { return name_; }
    void MakeActive();
    // Destroys all its objects, except those kept across scenes.
    void Unload();
    bool IsLoaded() const { return isLoaded_; }
    std::vector<SceneObject*> Roots() const;
    // Destroys the objects of all other scenes, as when a scene is loaded non-additively.
    void UnloadOthers();

private:
    friend class SceneObject;
    friend class World;
    explicit Scene(std::string name) : name_(std::move(name)) {}

    std::string name_;
    bool isLoaded_ = true;
    std::vector<Ref<SceneObject>> roots_;
};

} // namespace platform
