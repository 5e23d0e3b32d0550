#include "platform/scene/SceneObject.h"

#include "base/EngineLog.h"
#include "platform/scene/World.h"

#include <algorithm>

namespace platform {

namespace {

// Follows a path downwards; `find` returns the child with a given name.
template <class Find>
SceneObject* Walk(std::string_view path, Find find) {
    SceneObject* at = nullptr;
    while (!path.empty()) {
        const size_t end = std::min(path.find('/'), path.size());
        at = find(at, path.substr(0, end));
        if (!at) return nullptr;
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return at;
}

SceneObject* FindNamed(const std::vector<Ref<SceneObject>>& list, std::string_view name) {
    for (const auto& one : list)
        if (!one->IsDestroyed() && one->Name() == name) return one;
    return nullptr;
}

} // namespace

SceneObject::SceneObject(std::string name) : name_(std::move(name)), id_(++World::Get().lastId_), transform_(*this) {}
SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string name, SceneObject* parent) {
    const auto made = Ref<SceneObject>::Adopt(new SceneObject(std::move(name)));
    made->MoveTo(parent, &Scene::Active());
    return *made;
}

Maybe<SceneObject> SceneObject::Find(std::string_view path) {
    return Walk(path, [](SceneObject* at, std::string_view name) -> SceneObject* {
        if (at) return FindNamed(at->children_, name);
        for (const auto& scene : World::Get().Scenes())
            if (SceneObject* found = FindNamed(scene->roots_, name)) return found;
        return nullptr;
    });
}

Maybe<SceneObject> SceneObject::FindChild(std::string_view path) const {
    return Walk(path, [this](SceneObject* at, std::string_view name) {
        return FindNamed(at ? at->children_ : children_, name);
    });
}

Maybe<SceneObject> SceneObject::Child(size_t index) const {
    for (const auto& child : children_)
        if (!child->isDestroyed_ && index-- == 0) return child;
    return nullptr;
}

size_t SceneObject::ChildCount() const {
    return static_cast<size_t>(
        std::count_if(children_.begin(), children_.end(), [](const auto& child) { return !child->isDestroyed_; }));
}

std::vector<SceneObject*> SceneObject::Children() const {
    std::vector<SceneObject*> children;
    for (const auto& child : children_)
        if (!child->isDestroyed_) children.push_back(child);
    return children;
}

bool SceneObject::Visit(bool withInactive, const std::function<bool(const SceneObject&)>& visit) const {
    if (isDestroyed_ || (!withInactive && !isActive_)) return true;
    if (!visit(*this)) return false;
    return std::all_of(children_.begin(), children_.end(),
                       [&](const auto& child) { return child->Visit(withInactive, visit); });
}

void SceneObject::Attach(Ref<Behaviour> behaviour) {
    if (isDestroyed_) throw base::InvalidOperationException("the scene object " + name_ + " is destroyed");
    behaviour->owner_ = this;
    behaviours_.push_back(behaviour);
    behaviour->Refresh();
}

void SceneObject::SetActive(bool isActive) {
    if (isActive == isActive_) return;
    isActive_ = isActive;
    Refresh();
}

bool SceneObject::IsActive() const {
    for (const SceneObject* at = this; at; at = at->parent_)
        if (!at->isActive_) return false;
    return true;
}

void SceneObject::Refresh() {
    const Ref<SceneObject> hold(this);
    const auto behaviours = behaviours_; // a copy, because hooks may add and remove behaviours
    for (const auto& one : behaviours) one->Refresh();
    const auto children = children_;
    for (const auto& child : children) child->Refresh();
}

void SceneObject::MoveTo(SceneObject* parent, Scene* scene) {
    const Ref<SceneObject> hold(this);
    Detach();
    parent_ = parent;
    if (parent) {
        parent->children_.push_back(hold);
    } else {
        scene_ = scene;
        scene->roots_.push_back(hold);
    }
}

void SceneObject::Detach() {
    const auto remove = [this](std::vector<Ref<SceneObject>>& list) {
        const auto found = std::find(list.begin(), list.end(), this);
        if (found != list.end()) list.erase(found);
    };
    if (parent_) remove(std::exchange(parent_, nullptr)->children_);
    if (scene_) remove(std::exchange(scene_, nullptr)->roots_);
}

void SceneObject::SetParent(SceneObject* parent, bool keepsWorldPlace) {
    if (parent == parent_) return;
    for (const SceneObject* at = parent; at; at = at->parent_)
        if (at == this) throw base::ArgumentException("the scene object " + name_ + " can't be put below itself");
    const Vector3 position = transform_.Position();
    const Quaternion rotation = transform_.Rotation();
    const Vector3 scale = transform_.Scale();
    const Ref<Scene> scene = parent ? nullptr : Ref<Scene>(&Scene::Active());
    MoveTo(parent, scene);
    if (keepsWorldPlace) {
        transform_.SetPosition(position);
        transform_.SetRotation(rotation);
        const Vector3 above = parent ? parent->transform_.Scale() : Vector3::One();
        const auto divide = [](float a, float b) { return b == 0 ? a : a / b; };
        transform_.SetLocalScale({divide(scale.x, above.x), divide(scale.y, above.y), divide(scale.z, above.z)});
    }
    Refresh();
}

// Keeps the whole hierarchy that contains the object.
void SceneObject::KeepAcrossScenes() {
    SceneObject* top = this;
    while (top->parent_) top = top->parent_;
    top->MoveTo(nullptr, World::Get().Scenes().front());
}

void SceneObject::Forget() {
    if (isDestroyed_) return;
    isDestroyed_ = true;
    EndWeakReferences();
    for (const auto& one : behaviours_) one->Forget();
    for (const auto& child : children_) child->Forget();
}

void SceneObject::Destroy() {
    if (isDestroyed_) return;
    Forget();
    World::Get().Doom(Ref<SceneObject>(this));
}

void SceneObject::DestroyNow() {
    Forget();
    End();
}

// Ends behaviours first, then children, and detaches the object. Remaining references can still read it.
void SceneObject::End() {
    const Ref<SceneObject> hold(this);
    const auto behaviours = behaviours_;
    for (const auto& one : behaviours) one->End();
    const auto children = children_;
    for (const auto& child : children) child->End();
    behaviours_.clear();
    Detach();
}

SceneObject& SceneObject::Clone(SceneObject* parent) const {
    const auto copy = Ref<SceneObject>::Adopt(new SceneObject(name_));
    copy->isActive_ = false; // hooks run once the copy is complete
    copy->MoveTo(parent ? parent : parent_, scene_ ? scene_.Get() : &Scene::Active());
    CopyTo(*copy);
    copy->SetActive(isActive_);
    return *copy;
}

void SceneObject::CopyTo(SceneObject& copy) const {
    copy.tag_ = tag_;
    copy.layer_ = layer_;
    copy.transform_.SetLocalPosition(transform_.LocalPosition());
    copy.transform_.SetLocalRotation(transform_.LocalRotation());
    copy.transform_.SetLocalScale(transform_.LocalScale());
    for (const auto& one : behaviours_) {
        if (one->isDestroyed_) continue;
        const Behaviour& original = *one;
        auto behaviour = original.copy_(original);
        if (!behaviour) {
            base::EngineLog::Error("A copy of " + name_ + " lacks its " + base::TypeName(typeid(original)) +
                                   ": it can't be made without arguments.");
            continue;
        }
        behaviour->isEnabled_ = original.isEnabled_;
        copy.Attach(std::move(behaviour));
    }
    for (const auto& child : children_) {
        if (child->isDestroyed_) continue;
        const auto below = Ref<SceneObject>::Adopt(new SceneObject(child->name_));
        below->isActive_ = child->isActive_;
        below->MoveTo(&copy, nullptr);
        child->CopyTo(*below);
    }
}

} // namespace platform
