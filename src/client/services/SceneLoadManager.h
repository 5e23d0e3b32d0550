// Loads and unloads the scenes that are packaged with the game.
//
//   co_await SceneLoadManager::Instance().LoadSceneAsync(SceneLoadManager::HallScene);
//   SceneLoadManager::Instance().UnloadScene(SceneLoadManager::HallScene);
#pragma once

#include "base/Task.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"
#include "platform/scene/Scene.h"

#include <map>
#include <string>
#include <string_view>

namespace client {

class SceneLoadManager final : public engine::Singleton<SceneLoadManager, engine::InClient> {
public:
    static constexpr std::string_view HallScene = "Assets/Scenes/Hall";
    static constexpr std::string_view LoginScene = "Assets/Scenes/Login";
    static constexpr std::string_view GachaScene = "Assets/Scenes/Gacha";

    // A missing or broken scene loads as an empty one. A scene that is already loaded is unchanged.
    Task<> LoadSceneAsync(std::string_view path, bool isAdditive = true, bool makeActive = true);
    void UnloadScene(std::string_view path);
    bool IsLoaded(std::string_view path) const { return scenes_.contains(path); }

private:
    std::map<std::string, Ref<Scene>, std::less<>> scenes_;
};

} // namespace client
