/*
 * Keeps the loaded scenes by path, and raises an event after each load and unload.
 */
#include "client/services/SceneLoadManager.h"

#include "base/EngineLog.h"
#include "client/services/SceneEventArgs.h"
#include "framework/event/EventDispatcher.h"
#include "platform/assets/AssetPackage.h"

namespace client {

Task<> SceneLoadManager::LoadSceneAsync(std::string_view path, bool isAdditive, bool makeActive) {
    // Copied before the first suspension, since the caller's characters may be gone when the
    // coroutine resumes.
    const std::string name(path);
    Ref<Scene> scene;
    // An entry whose scene is no longer loaded doesn't count; the scene is loaded again and
    // replaces it.
    if (const auto known = scenes_.find(name); known != scenes_.end() && known->second->IsLoaded()) {
        scene = known->second;
    } else {
        scenes_[name] = scene = co_await AssetPackage::Default().LoadScene(name + ".scene", isAdditive);
        EventDispatcher::TriggerEvent(SceneEventArgs(name, true));
    }
    if (makeActive) scene->MakeActive();
}

void SceneLoadManager::UnloadScene(std::string_view path) {
    const auto found = scenes_.find(path);
    if (found == scenes_.end()) {
        EngineLog::Warning("UnloadScene: " + std::string(path) + " 不存在或已被卸载");
        return;
    }
    // The reference and the event's copy of the path are taken before the entry is erased, which
    // destroys both originals. Listeners then already find IsLoaded false.
    const Ref<Scene> scene = found->second;
    const SceneEventArgs unloaded(found->first, false);
    scenes_.erase(found);
    scene->Unload();
    EventDispatcher::TriggerEvent(unloaded);
}

} // namespace client
