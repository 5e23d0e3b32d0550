// A resource that is a scene object. Properties set before loading are applied when it is loaded.
//
//   model->SetPosition({0, 0, 5});
//   model->SetParent(&hall);
//   if (auto* follow = model->GetComponent<FollowTarget>(true)) ...        null before it is loaded
#pragma once

#include "framework/resource/GameResource.h"
#include "platform/scene/SceneObject.h"

namespace framework {

class SceneObjectResource : public GameResource {
public:
    ~SceneObjectResource() override;

    void SetName(std::string name) override;
    int Layer() const { return layer_; }
    void SetLayer(int layer);

    // The world position once loaded; before that, the pending position relative to the parent.
    platform::Vector3 Position() const { return position_; }
    void SetPosition(platform::Vector3 position);
    platform::Quaternion Rotation() const { return rotation_; }
    void SetRotation(platform::Quaternion rotation);
    platform::Vector3 LocalPosition() const { return localPosition_; }
    void SetLocalPosition(platform::Vector3 position);
    platform::Vector3 LocalScale() const { return localScale_; }
    void SetLocalScale(platform::Vector3 scale);
    virtual bool Visible() const { return visible_; }
    virtual void SetVisible(bool isVisible);
    // Either keeps the world position or applies the set position relative to the parent.
    void SetParent(platform::SceneObject* parent, bool stayCurrentTransformation = false);

    // Null before loading and after the object was destroyed.
    platform::SceneObject* Object() const { return object_.Get(); }

    // Behaviours added here are removed on unloading.
    template <class T>
    T* AddComponent() {
        if (!object_) return nullptr;
        T& added = object_->Add<T>();
        components_.emplace_back(&added);
        return &added;
    }
    // Only finds behaviours added with AddComponent.
    template <class T>
    T* GetComponent(bool addIfNotExist) {
        if (!object_) return nullptr;
        for (const auto& one : components_)
            if (T* found = dynamic_cast<T*>(one.Get())) return found;
        return addIfNotExist ? AddComponent<T>() : nullptr;
    }
    // Finds any behaviour on the object.
    template <class T>
    bool TryGetComponent(T*& component) const {
        component = object_ ? object_->Get<T>().Get() : nullptr;
        return component != nullptr;
    }

protected:
    void OnLoad() override;
    void BeforeUnload() override;
    void OnUnload() override;

private:
    void Place();

    base::WeakRef<platform::SceneObject> object_;
    base::WeakRef<platform::SceneObject> parent_;
    std::vector<base::WeakRef<platform::Behaviour>> components_;
    int layer_ = 0;
    platform::Vector3 position_;
    platform::Vector3 localPosition_;
    platform::Quaternion rotation_;
    platform::Vector3 localScale_ = platform::Vector3::One();
    bool visible_ = true;
    bool stayCurrentTransformation_ = false;
};

using GameObjectResource = SceneObjectResource;

} // namespace framework
