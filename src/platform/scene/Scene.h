// A set of objects that come and go together. Several can be loaded beside one another.
//
//   Ref<Scene> room = Scene::Create("Room");       its objects come from code
//   room->MakeActive();                            new objects belong to it
//   room->Unload();
#pragma once

#include "platform/scene/SceneObject.h"

namespace platform {

class Scene final : public base::Object {
public:
    static Ref<Scene> Create(std::string name);
    // Where new objects go. There always is one.
    static Scene& Active();
    static Maybe<Scene> Find(std::string_view name);

    const std::string& Name() const { return name_; }
    void MakeActive();
    // All its objects are destroyed; whatever is kept across scenes stays.
    void Unload();
    bool IsLoaded() const { return isLoaded_; }
    std::vector<SceneObject*> Roots() const;
    // Destroys the objects of all other scenes: what loading a scene in place of the others does.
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
