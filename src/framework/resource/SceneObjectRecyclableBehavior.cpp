/*
 * Moves scene objects in and out of a pool by switching them on and off and detaching them from
 * their parents. Each hook gets its object through ObjectOf, so an entry whose object was
 * destroyed or is of another class is skipped, and IsWhole reports it as unusable.
 */
#include "framework/resource/Recyclable.h"
#include "platform/scene/SceneObject.h"

namespace framework {

namespace {
// Returns null if the object was destroyed.
platform::SceneObject* ObjectOf(const Recyclable& entry) {
    auto* object = entry.As<platform::SceneObject>();
    return object && !object->IsDestroyed() ? object : nullptr;
}
} // namespace

// One instance can serve all pools because the class has no fields; the state is in the entries.
SceneObjectRecyclableBehavior& SceneObjectRecyclableBehavior::Instance() {
    static SceneObjectRecyclableBehavior instance;
    return instance;
}

// Returns null if there is nothing left to copy, so callers must check the result.
base::Ref<base::Object> SceneObjectRecyclableBehavior::OnClone(Recyclable& entry) {
    platform::SceneObject* object = ObjectOf(entry);
    if (!object) return nullptr;
    platform::SceneObject& clone = object->Clone();
    clone.SetParent(nullptr, false); // KeepAcrossScenes would also keep the original's parents
    clone.KeepAcrossScenes();
    return &clone;
}

// Only activates the object. It comes back without a parent, so its user has to place it.
void SceneObjectRecyclableBehavior::OnReusing(Recyclable& entry) {
    if (auto* object = ObjectOf(entry)) object->SetActive(true);
}

void SceneObjectRecyclableBehavior::OnReturning(Recyclable& entry) {
    auto* object = ObjectOf(entry);
    if (!object) return;
    // Detaching comes before KeepAcrossScenes for the same reason as in OnClone: otherwise the
    // former parents would be kept too.
    object->SetActive(false);
    object->SetParent(nullptr);
    object->KeepAcrossScenes();
}

void SceneObjectRecyclableBehavior::OnReleasing(Recyclable& entry) {
    if (auto* object = ObjectOf(entry)) object->Destroy();
}

bool SceneObjectRecyclableBehavior::IsWhole(const Recyclable& entry) const {
    return ObjectOf(entry) != nullptr;
}

} // namespace framework
