// The skin that rooms are drawn in. It paints the ground, loads the skin's lighting scene, and tells the objects that
// depend on the skin.
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"
#include "base/Task.h"
#include "base/TypeInfo.h"
#include "client/Names.h"

#include <string>
#include <vector>

namespace platform {
class Material;
class SceneObject;
} // namespace platform

namespace client {

struct GroundSkin {
    int32_t skinID = 0;
    std::string flatMaterial; // names for SceneSkinManager::LoadMaterial
    std::string edgeMaterial;
    std::string lightingSceneName; // may be empty
    BASE_RECORD(GroundSkin, skinID, flatMaterial, edgeMaterial, lightingSceneName)
};

struct GroundSkinConfig {
    std::vector<GroundSkin> skins;
    BASE_RECORD(GroundSkinConfig, skins)
};

class SceneSkinManager {
public:
    static int32_t SkinID();
    [[nodiscard]] static Subscription AddSkinChangedListener(Delegate<void(int32_t)> listener);

    // Reads "Battle/GroundSkinConfig". If that is missing, the skins known so far stay.
    static void LoadGroundSkinConfig();
    static void SetGroundSkinConfig(GroundSkinConfig config);

    // Paints its children "Flat" and "Edge". Null does nothing.
    static void SetGroundObject(const SceneObject* ground);
    static void ApplyGroundSkin();
    static void SetSceneSkin(int32_t skinID);

    // Replaces the loaded lighting scene; for a negative id it is added. An unknown skin does nothing.
    static Task<> LoadScene(int32_t skinID);
    static void UnloadLoadedScene();

    // From Assets/Res/Scenes/Materials/. Null if it is missing.
    static Ref<Material> LoadMaterial(std::string_view name);
};

} // namespace client
