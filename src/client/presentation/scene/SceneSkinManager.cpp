/*
 * Paints the ground of a room and loads its lighting scene by a numbered skin. The static methods
 * share one SkinState, which the application holds: the table of skins, the current id, the two
 * ground renderers and the path of the loaded scene. A change of skin goes first to the listeners
 * and then to the ground, and a new ground is painted as soon as it is set. The lighting is a
 * separate step: SetSceneSkin doesn't touch it, LoadScene does.
 */
#include "client/presentation/scene/SceneSkinManager.h"

#include "base/Logger.h"
#include "base/Multicast.h"
#include "client/presentation/PresentationTables.h"
#include "client/services/SceneLoadManager.h"
#include "platform/Application.h"
#include "platform/render/Renderer.h"

namespace client {

namespace {

struct SkinState {
    int32_t skinID = 0;
    Multicast<int32_t> onSkinChanged;
    GroundSkinConfig config;
    WeakRef<Renderer> groundFlat;
    WeakRef<Renderer> groundEdge;
    std::string loadedScenePath;
};

SkinState& Skins() {
    return Application::Service<SkinState>();
}

// Null if the id isn't listed. The pointer goes into the shared config, so it must not be used
// after SetGroundSkinConfig.
const GroundSkin* FindSkin(int32_t skinID) {
    return FindRecord(Skins().config.skins, &GroundSkin::skinID, skinID);
}

Renderer* RendererOfChild(const SceneObject& parent, std::string_view name) {
    const auto child = parent.FindChild(name);
    return child ? child->Get<Renderer>().Get() : nullptr;
}

// A part whose material is missing keeps the one it has.
void PaintGround(Renderer* part, std::string_view materialName, std::string_view missingError) {
    if (!part) return;
    if (Ref<Material> material = SceneSkinManager::LoadMaterial(materialName))
        return part->SetMaterial(std::move(material));
    GAME_ERROR(missingError, Skins().skinID);
}

} // namespace

int32_t SceneSkinManager::SkinID() {
    return Skins().skinID;
}

Subscription SceneSkinManager::AddSkinChangedListener(Delegate<void(int32_t)> listener) {
    return Skins().onSkinChanged.Subscribe(std::move(listener));
}

void SceneSkinManager::LoadGroundSkinConfig() {
    if (auto config = LoadPresentationTable<GroundSkinConfig>("Battle/GroundSkinConfig"))
        SetGroundSkinConfig(std::move(*config));
}

void SceneSkinManager::SetGroundSkinConfig(GroundSkinConfig config) {
    Skins().config = std::move(config);
}

Ref<Material> SceneSkinManager::LoadMaterial(std::string_view name) {
    const Ref<IRes> handle =
        ResLoaderManager::Instance().LoadSync("Assets/Res/Scenes/Materials/" + std::string(name), "mat");
    return handle ? dynamic_cast<Material*>(handle->Asset()) : nullptr;
}

void SceneSkinManager::SetGroundObject(const SceneObject* ground) {
    if (!ground) return;
    Skins().groundFlat = RendererOfChild(*ground, "Flat");
    Skins().groundEdge = RendererOfChild(*ground, "Edge");
    ApplyGroundSkin();
}

void SceneSkinManager::ApplyGroundSkin() {
    const GroundSkin* skin = FindSkin(SkinID());
    if (!skin) return;
    PaintGround(Skins().groundEdge.Get(), skin->edgeMaterial, "skin id {0} edgeMaterial is NULL");
    PaintGround(Skins().groundFlat.Get(), skin->flatMaterial, "skin id {0} flatMaterial is NULL");
}

void SceneSkinManager::SetSceneSkin(int32_t skinID) {
    GAME_LOG("SetSceneSkin: {0}", skinID);
    // The new id is stored before anyone is told, so a listener that asks SkinID gets it. Setting
    // the same id again does nothing.
    if (std::exchange(Skins().skinID, skinID) == skinID) return;
    Skins().onSkinChanged.RaiseSafely(skinID);
    ApplyGroundSkin();
}

Task<> SceneSkinManager::LoadScene(int32_t skinID) {
    const GroundSkin* skin = FindSkin(skinID);
    if (!skin) co_return;
    // An unknown skin has returned by now and keeps the old lighting. A known one with an id from
    // 0 up unloads it, even if it has no lighting scene of its own.
    if (skinID >= 0) UnloadLoadedScene();
    if (skin->lightingSceneName.empty()) co_return;
    // A copy, because skin would dangle after the wait if the config were replaced meanwhile.
    const std::string path = "Assets/Res/Scenes/Scenes/" + skin->lightingSceneName;
    // It doesn't become the active scene: whatever was made meanwhile would be unloaded with it.
    co_await SceneLoadManager::Instance().LoadSceneAsync(path, true, false);
    Skins().loadedScenePath = path;
}

void SceneSkinManager::UnloadLoadedScene() {
    // The path is cleared as it is taken, so a second call unloads nothing.
    const std::string path = std::exchange(Skins().loadedScenePath, {});
    if (!path.empty()) SceneLoadManager::Instance().UnloadScene(path);
}

} // namespace client
