/*
 * Tries out an object pool by hand. OnStart sets up one pool in the shared PoolManager, the
 * buttons in OnGui add, take and return objects under three names, and the label shows the pool's
 * state after the presses of that frame. The manager does not belong to this object, so OnDestroy
 * releases the pool.
 */
#include "base/Text.h"
#include "devtools/scenes/TestScene.h"
#include "framework/resource/PoolManager.h"

#include <imgui/imgui.h>

#include <array>

namespace scenes {
namespace {

class ObjectPoolTest final : public Behaviour {
    static constexpr int32_t TypeRoleModel = 0;
    static constexpr const char* Names[] = {"Paladin1", "Paladin2", "Paladin3"};

    void OnStart() override {
        PoolManager::Instance().InitPool(TypeRoleModel, {5, &SceneObjectRecyclableBehavior::Instance(), false});
    }
    void OnDestroy() override { PoolManager::Instance().Release(TypeRoleModel); }

    void OnGui() override {
        const ScenePanel panel;
        PoolManager& pools = PoolManager::Instance();
        // ImGui tells buttons apart by their titles, so each title includes the object's name.
        const auto isPressed = [](const std::string& title) { return ImGui::Button(title.c_str(), {300, 60}); };
        for (const std::string name : Names)
            if (isPressed("添加" + name)) pools.Add(TypeRoleModel, name, &SceneObject::Create(name));
        for (size_t i = 0; i < taken_.size(); i++) {
            const std::string name = Names[i];
            if (isPressed("使用" + name)) taken_[i] = pools.Get(TypeRoleModel, name);
            // The button is asked first, because the call also draws it; the other way round it
            // would vanish while nothing is taken.
            if (isPressed("归还" + name) && taken_[i]) {
                pools.Return(taken_[i]);
                // Cleared so that a second press cannot return the same object again.
                taken_[i] = nullptr;
            }
        }
        const std::array<int32_t, 1> types{TypeRoleModel};
        ScenePanel::Label(pools.GetDebugInfo(types));
    }

    // What was taken for Names[i], or null; both arrays must keep the same length.
    std::array<Ref<Recyclable>, 3> taken_;
};

const TestScene objectPoolTest{"ObjectPoolTest", "Adds objects to a pool, and takes and returns them.",
                               [] { SceneObject::Create("Test").Add<ObjectPoolTest>(); }};

} // namespace
} // namespace scenes
