/*
 * Turns asset names into typed assets, text and parsed records by passing requests to the one
 * installed loader. Typed loads go through LoadSync and are cast in LoadAs; text goes on from
 * LoadText to JSON parsing or to a signature check. Until a loader is installed, these loads find
 * nothing instead of failing. Shader names don't use the loader at all, as they are matched
 * against an enum.
 */
#include "framework/resource/ResLoaderManager.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "battle/levels/MapData.h"
#include "engine/navigation/AStar.h"
#include "framework/common/FollowTarget.h"
#include "framework/common/LookAtCamera.h"
#include "framework/common/SelfDestruct.h"
#include "framework/resource/EffectDetails.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/PatchSeal.h"
#include "platform/assets/TextAsset.h"
#include "platform/render/Material.h"
#include "platform/scene/AnimatorController.h"
#include "platform/scene/Template.h"
#include "platform/sound/AudioClip.h"

namespace framework {

using base::Ref;

namespace {

// Root and name are joined without a separator, so the root has to end with its own. Null stands
// both for an asset that wasn't found and for one of another type; callers can't tell them apart.
template <class T>
Ref<T> LoadAs(const ResLoaderManager& resources, std::string_view root, std::string_view name, std::string_view ext) {
    const Ref<IRes> handle = resources.LoadSync(std::string(root) + std::string(name), ext);
    return handle ? dynamic_cast<T*>(handle->Asset()) : nullptr;
}

// The nullptr_t result converts to a Ref as well as to a unique_ptr, so callers can log and return
// null in one statement.
std::nullptr_t Missing(std::string_view root, std::string_view name) {
    base::EngineLog::Warning(base::Format("The resource {0}{1} is missing.", root, name));
    return nullptr;
}

[[noreturn]] void ThrowBroken(std::string_view root, std::string_view name, std::string_view why) {
    throw base::FormatException(base::Format("{0}{1} can't be read: {2}", root, name, why));
}

// Rethrows a syntax error with the asset's path, which the parser doesn't know. ThrowBroken is
// marked noreturn, so the catch block needs no return value.
base::Json Parse(std::string_view text, std::string_view root, std::string_view name) {
    try {
        return base::Json::Parse(text);
    } catch (const base::FormatException& error) {
        ThrowBroken(root, name, error.what());
    }
}

Ref<platform::AudioClip> LoadClip(const ResLoaderManager& resources, std::string_view root, std::string_view name) {
    const auto clip = LoadAs<platform::AudioClip>(resources, root, name, "wav");
    if (!clip) return Missing(root, name);
    return clip;
}

} // namespace

// Registers the behaviours that templates of scene objects can use.
void ResLoaderManager::OnInitialize() {
    platform::Template::Register<EffectDetails>("EffectDetails");
    platform::Template::Register<FollowTarget>("FollowTarget");
    platform::Template::Register<LookAtCamera>("LookAtCamera");
    platform::Template::Register<ReEnable>("ReEnable");
    platform::Template::Register<SelfDestruct>("SelfDestruct");
    platform::Template::Register<SelfDisable>("SelfDisable");
}

// Without a loader nothing exists, so callers needn't check for one first.
bool ResLoaderManager::Exist(std::string_view path, std::string_view extName) const {
    return loader_ && loader_->Exist(path, extName);
}

Ref<IRes> ResLoaderManager::LoadSync(std::string_view path, std::string_view extName) const {
    return loader_ ? loader_->LoadSync(path, extName) : nullptr;
}

// Takes its strings by value because the coroutine can outlive the caller's arguments; a
// string_view could dangle by the time the task runs.
base::Task<Ref<IRes>> ResLoaderManager::LoadAsync(std::string path, std::string extName) const {
    if (!loader_) co_return nullptr;
    co_return co_await loader_->LoadAsync(std::move(path), std::move(extName));
}

void ResLoaderManager::ReleaseUnusedAssets() const {
    if (loader_) loader_->ReleaseUnusedAssets();
}

// The result owns its bytes, so it stays valid after the asset is released. An empty file gives an
// empty string, which differs from nullopt for a missing one.
std::optional<std::string> ResLoaderManager::LoadText(std::string_view root, std::string_view name,
                                                      std::string_view extName) const {
    const auto text = LoadAs<platform::TextAsset>(*this, root, name, extName);
    return text ? std::optional(text->Bytes) : std::nullopt;
}

// The part of LoadConfigSync that doesn't depend on the record's class: the template passes an
// untyped pointer with matching type information. False means that there is no such file and the
// record is untouched; broken JSON throws instead.
bool ResLoaderManager::LoadConfig(std::string_view assetName, void* record, const base::TypeInfo& type) const {
    const auto text = LoadText(GameResConst::ConfigPath, assetName, "asset");
    if (text) base::ReadJson(record, type, Parse(*text, GameResConst::ConfigPath, assetName));
    return text.has_value();
}

// Accepts names with a leading slash and extensions with a leading dot: "/Item" and ".json" become
// "Item" and "json". Only one such character is removed from each.
std::optional<std::string> ResLoaderManager::LoadRawDefineSync(std::string_view name, std::string_view ext) const {
    if (name.starts_with('/')) name.remove_prefix(1);
    if (ext.starts_with('.')) ext.remove_prefix(1);
    return LoadText(GameResConst::RawConfigPath, name, ext);
}

std::unique_ptr<battle::MapData> ResLoaderManager::LoadMapSync(std::string_view assetName) const {
    const auto text = LoadText(GameResConst::MapPath, assetName, "json");
    if (!text) return Missing(GameResConst::MapPath, assetName);
    auto map = std::make_unique<battle::MapData>();
    base::ReadJson(*map, Parse(*text, GameResConst::MapPath, assetName));
    constexpr int32_t largest = engine::AStar::LargestSide;
    // Checks the smaller side against 1 and the larger against the limit, which covers both sides:
    // 0 × 5 fails the first test, while a side of exactly the largest size passes. It has to run
    // after ReadJson, which fills in the dimensions. If it throws, the unique_ptr frees the map.
    if (std::min(map->ColCount, map->GetRowCount()) < 1 || std::max(map->ColCount, map->GetRowCount()) > largest)
        ThrowBroken(GameResConst::MapPath, assetName,
                    base::Format("it has {0} × {1} cells, and a side takes 1 to {2}.", map->ColCount,
                                 map->GetRowCount(), largest));
    return map;
}

std::optional<std::string> ResLoaderManager::LoadBehaviourTreeSync(std::string_view name,
                                                                   std::string_view extName) const {
    return LoadText(GameResConst::BehaviourTreePath, name, extName);
}

Ref<platform::AnimatorController> ResLoaderManager::LoadAnimatorSync(std::string_view resName) const {
    // The order sets the precedence: if both files exist for a name, the override controller is
    // returned and the plain one isn't loaded. The warning comes only after both have failed.
    for (const std::string_view ext : {"overrideController", "controller"}) {
        auto found = LoadAs<platform::AnimatorController>(*this, GameResConst::AnimatorPath, resName, ext);
        if (found) return found;
    }
    return Missing(GameResConst::AnimatorPath, resName);
}

// A parsed value counts only if the enum has a name for it; anything else gives nullopt, without a
// log entry.
std::optional<platform::Shader> ResLoaderManager::LoadShader(std::string_view shaderName) const {
    const auto shader = base::ParseEnum<platform::Shader>(shaderName);
    return shader && base::IsNamed(*shader) ? shader : std::nullopt;
}

Ref<platform::AudioClip> ResLoaderManager::LoadBGMSync(std::string_view bgmName) const {
    return LoadClip(*this, GameResConst::BGMEffectPath, bgmName);
}
Ref<platform::AudioClip> ResLoaderManager::LoadSoundSync(std::string_view sfxName) const {
    return LoadClip(*this, GameResConst::SoundEffectPath, sfxName);
}

// The signature is looked up under the same name with the extension "sig", and is checked against
// the name as well as the bytes. A missing signature is treated like a wrong one: it is logged and
// gives nullopt. A missing patch file also gives nullopt, but isn't logged.
std::optional<std::string> ResLoaderManager::LoadSealed(std::string_view name, std::string_view extName) const {
    auto bytes = LoadText(GameResConst::ILPath, name, extName);
    if (!bytes || bytes->empty()) return bytes; // an empty file needs no signature
    const auto signature = LoadText(GameResConst::ILPath, name, "sig");
    if (signature && PatchSeal::IsGenuine(name, *bytes, *signature)) return bytes;
    base::EngineLog::Error("The patch file " + std::string(name) + " isn't signed by the publisher.");
    return std::nullopt;
}

} // namespace framework
