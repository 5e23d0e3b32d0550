// The named nodes of a character's model and the accessories that hang on them, from the table Skeleton. A name without
// a row is logged, and the call does nothing.
#pragma once

#include "base/Task.h"
#include "client/Names.h"
#include "framework/resource/ModelResource.h"

#include <map>
#include <span>
#include <string>

namespace config {
struct SkeletonDefine;
}

namespace client {

class CharacterSkeleton final : public Object {
public:
    CharacterSkeleton(SceneObject& root, std::string skeletonName);
    ~CharacterSkeleton() override;

    SceneObject* GetNodeTransform(std::string_view nodeName);
    // Starts loading it on first use. Null for a plain node.
    ModelResource* GetAccessory(std::string_view accesName);
    // Shows or hides an accessory, or a plain node.
    void EnableAccessory(std::string_view name, bool enabled);
    void PlayAccessoryAnim(std::string_view name, std::string_view animName);
    // Loads the variant for views. A failed load is tried twice more; then the accessory is left out.
    Task<> LoadAccessory(int32_t weaponID, std::string accesName);

    bool HasAcces(std::string_view accesName) const { return accessories_.contains(accesName); }
    bool HasAcces(std::span<const std::string> names) const;
    void Disable(std::string_view accesName);
    void DisableAll();
    // Switches the plain nodes back to how the model came, before it returns to its pool.
    void RestoreNodes();

    // These also apply to accessories that are added later.
    void EnableFrozen(bool enabled);
    void EnableRendering(bool enabled);

private:
    const config::SkeletonDefine* FindAccessoryRow(std::string_view accesName) const;
    void Mount(ModelResource& accessory, const config::SkeletonDefine& row);
    void ApplyLook(const ModelResource& accessory, bool isFrozen, bool isRendered) const;

    WeakRef<SceneObject> root_;
    std::string skeletonName_;
    std::map<std::string, Ref<ModelResource>, std::less<>> accessories_;
    std::map<std::string, WeakRef<SceneObject>, std::less<>> bones_; // missing ones too
    std::map<std::string, bool, std::less<>> switchedNodes_;         // whether they were active at first
    bool frozenEnabled_ = false;
    bool renderingEnabled_ = true;
};

} // namespace client
