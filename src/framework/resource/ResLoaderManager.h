// The single entry point for loading packaged assets.
//
//   ResLoaderManager& resources = ResLoaderManager::Instance();
//   resources.CreateLoader<BundleResLoader>();                                     once, at start-up
//   std::optional<CameraConfig> camera = resources.LoadConfigSync<CameraConfig>("Camera");
//   Ref<IRes> handle = resources.LoadSync("Assets/Res/Models/Hero", "template");   hold it while you use the asset
//
// A missing asset, or one of another type, loads as null; missing sounds, animators and maps are logged. An invalid
// settings file or map throws FormatException with its name.
#pragma once

#include "base/Json.h"
#include "engine/core/Singleton.h"
#include "framework/resource/IResLoader.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace battle {
struct MapData;
}
namespace platform {
class AnimatorController;
class AudioClip;
enum class Shader : int32_t;
} // namespace platform

namespace framework {

class ResLoaderManager final : public engine::Singleton<ResLoaderManager, engine::InClient> {
public:
    // Replaces the current loader.
    template <std::derived_from<IResLoader> T, class... Args>
    T& CreateLoader(Args&&... args) {
        auto loader = std::make_unique<T>(std::forward<Args>(args)...);
        T& made = *loader;
        loader_ = std::move(loader);
        return made;
    }
    // Null before a loader is installed. Throws if it is of another class.
    template <class T>
    T* GetLoader() const {
        return loader_ ? &dynamic_cast<T&>(*loader_) : nullptr;
    }

    bool Exist(std::string_view path, std::string_view extName) const;
    base::Ref<IRes> LoadSync(std::string_view path, std::string_view extName) const;
    base::Task<base::Ref<IRes>> LoadAsync(std::string path, std::string extName) const;
    void ReleaseUnusedAssets() const;

    // Loads a settings file into a record.
    template <class T>
    std::optional<T> LoadConfigSync(std::string_view assetName) const {
        T record{};
        if (!LoadConfig(assetName, &record, base::TypeOf<T>())) return std::nullopt;
        return record;
    }
    // Loads a file of the configuration tables, for config::DataTableManager.
    std::optional<std::string> LoadRawDefineSync(std::string_view name, std::string_view ext) const;
    std::unique_ptr<battle::MapData> LoadMapSync(std::string_view assetName) const;
    std::optional<std::string> LoadBehaviourTreeSync(std::string_view name, std::string_view extName) const;
    // A model-specific controller takes precedence over the general one of that name.
    base::Ref<platform::AnimatorController> LoadAnimatorSync(std::string_view resName) const;
    // Shaders are built in (platform/render/Material.h). Nullopt for an unknown name.
    std::optional<platform::Shader> LoadShader(std::string_view shaderName) const;
    base::Ref<platform::AudioClip> LoadBGMSync(std::string_view bgmName) const;
    base::Ref<platform::AudioClip> LoadSoundSync(std::string_view sfxName) const;

    // Hot-patch files load only with a valid signature (PatchSeal.h).
    std::optional<std::string> LoadILFileList(std::string_view fileName) const { return LoadSealed(fileName, "txt"); }
    std::optional<std::string> LoadIlVersionFile(std::string_view fileName) const {
        return LoadSealed(fileName, "txt");
    }
    std::optional<std::string> LoadILPatch(std::string_view name) const { return LoadSealed(name, "bytes"); }

private:
    void OnInitialize() override;
    std::optional<std::string> LoadText(std::string_view root, std::string_view name, std::string_view extName) const;
    bool LoadConfig(std::string_view assetName, void* record, const base::TypeInfo& type) const;
    std::optional<std::string> LoadSealed(std::string_view name, std::string_view extName) const;

    std::unique_ptr<IResLoader> loader_;
};

} // namespace framework
