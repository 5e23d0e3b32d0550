// An object in the world: a name, a transform, behaviours and child objects.
//
//   SceneObject& hero = SceneObject::Create("Hero");
//   hero.GetTransform().SetPosition({0, 0, 5});
//   hero.Add<Figure>();
//   WeakRef<SceneObject> target = &hero;     becomes null as soon as the object is destroyed
//
// The world owns all objects. A new one belongs to the active scene and is destroyed with it unless it is kept across
// scenes.
#pragma once

#include "platform/scene/Behaviour.h"

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

class Scene;

class SceneObject final : public base::Object {
public:
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    // Finds an object by its path from the root, "Entry/CameraControl/Main Camera"; inactive ones too.
    static Maybe<SceneObject> Find(std::string_view path);
    // A deep copy with children and behaviours, beside the original unless a parent is given. Behaviours are copied
    // with their `settings` (scene/Template.h).
    SceneObject& Clone(SceneObject* parent = nullptr) const;
    ~SceneObject() override;

    // IsDestroyed() is true at once. Destroy runs the hooks of its behaviours at the end of the frame, DestroyNow
    // immediately.
    void Destroy();
    void DestroyNow();
    bool IsDestroyed() const { return isDestroyed_; }
    void KeepAcrossScenes();

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    int32_t Id() const { return id_; }
    int Layer() const { return layer_; }
    void SetLayer(int layer) { layer_ = layer; }
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }

    Transform& GetTransform() { return transform_; }
    const Transform& GetTransform() const { return transform_; }

    void SetActive(bool isActive);
    bool IsActiveSelf() const { return isActive_; }
    // Whether it and all its ancestors are active.
    bool IsActive() const;

    Maybe<SceneObject> Parent() const { return parent_; }
    void SetParent(SceneObject* parent, bool keepsWorldPlace = true);
    size_t ChildCount() const;
    Maybe<SceneObject> Child(size_t index) const;
    // Finds a descendant by relative path, "Root/Head"; inactive ones too.
    Maybe<SceneObject> FindChild(std::string_view path) const;
    std::vector<SceneObject*> Children() const;

    template <std::derived_from<Behaviour> T, class... Args>
    T& Add(Args&&... args) {
        auto made = base::Make<T>(std::forward<Args>(args)...);
        made->copy_ = &CopyOf<T>;
        Attach(made);
        return *made;
    }
    // Returns the first behaviour of type T.
    template <class T>
    Maybe<T> Get() const {
        for (const auto& one : behaviours_)
            if (T* found = As<T>(one)) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        if (T* found = Get<T>()) return *found;
        return Add<T>();
    }
    // Returns the behaviours of type T on this object and its descendants, parents first.
    template <class T>
    std::vector<T*> GetAll(bool withInactive = false) const {
        std::vector<T*> found;
        Visit(withInactive, [&found](const SceneObject& object) {
            for (const auto& one : object.behaviours_)
                if (T* fitting = As<T>(one)) found.push_back(fitting);
            return true;
        });
        return found;
    }
    template <class T>
    Maybe<T> GetBelow(bool withInactive = false) const {
        T* found = nullptr;
        Visit(withInactive, [&found](const SceneObject& object) { return !(found = object.Get<T>()); });
        return found;
    }
    const std::vector<Ref<Behaviour>>& Behaviours() const { return behaviours_; }

private:
    friend class Behaviour;
    friend class Scene;
    friend class Template;
    friend class World;

    explicit SceneObject(std::string name);
    template <class T>
    static T* As(const Ref<Behaviour>& one) {
        return one->IsDestroyed() ? nullptr : dynamic_cast<T*>(one.Get());
    }
    // Returns null for classes without a default constructor.
    template <class T>
    static Ref<Behaviour> CopyOf([[maybe_unused]] const Behaviour& original) {
        if constexpr (std::is_default_constructible_v<T>) {
            auto copy = base::Make<T>();
            if constexpr (requires { copy->settings; }) copy->settings = static_cast<const T&>(original).settings;
            copy->copy_ = &CopyOf<T>;
            return copy;
        } else {
            return nullptr;
        }
    }
    void Attach(Ref<Behaviour> behaviour);
    void CopyTo(SceneObject& copy) const;
    // Visits parents before children, until `visit` returns false.
    bool Visit(bool withInactive, const std::function<bool(const SceneObject&)>& visit) const;
    void Refresh();
    void MoveTo(SceneObject* parent, Scene* scene);
    void Forget();
    void Detach();
    void End();

    std::string name_;
    std::string tag_;
    int32_t id_;
    int layer_ = 0;
    bool isActive_ = true;
    bool isDestroyed_ = false;
    Transform transform_;
    SceneObject* parent_ = nullptr;
    Ref<Scene> scene_; // only set for root objects
    std::vector<Ref<SceneObject>> children_;
    std::vector<Ref<Behaviour>> behaviours_;
};

} // namespace platform
