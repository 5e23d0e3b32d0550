#include "client/app/UIPackageManager.h"

#include "base/EngineLog.h"
#include "client/app/UIPackageManualDepend.h"
#include "platform/assets/AssetPackage.h"
#include "platform/assets/TextAsset.h"
#include "platform/ui/Package.h"

namespace client {

namespace {

// The toolkit keeps what it read, so the files needn't stay loaded.
std::optional<std::string> LoadFile(const std::string& path, const std::string& extension) {
    AssetPackage& assets = AssetPackage::Default();
    const std::string location = "Assets/Res/FGUI/" + path + extension;
    if (!assets.Exists(location)) return std::nullopt;
    const Ref<AssetHandle> handle = assets.Load(location);
    const auto* text = handle->As<TextAsset>();
    return text ? std::optional(text->Bytes) : std::nullopt;
}

} // namespace

int UIPackageManager::RefCount(std::string_view pkgName) const {
    const auto found = pkgRefs_.find(pkgName);
    return found == pkgRefs_.end() ? 0 : found->second.refCount;
}

std::string UIPackageManager::GetPackagePathWithResource(const std::string& packageName) {
    return packageName + "/" + packageName;
}

Maybe<ui::Package> UIPackageManager::AddPackage(const std::string& pkgName) {
    if (const auto found = pkgRefs_.find(pkgName); found != pkgRefs_.end()) {
        found->second.refCount++;
        return found->second.package;
    }
    ui::Package* package = ui::Package::Add(GetPackagePathWithResource(pkgName), LoadFile);
    pkgRefs_[pkgName].package = package;
    return package;
}

void UIPackageManager::RemovePackage(const std::string& pkgName) {
    const auto found = pkgRefs_.find(pkgName);
    if (found == pkgRefs_.end()) {
        EngineLog::Error("已被移除, " + pkgName);
        return;
    }
    if (--found->second.refCount > 0) return;
    pkgRefs_.erase(found);
    ui::Package::Remove(pkgName);
}

void UIPackageManager::AddPackageWithDependency(const std::string& pkgName) {
    if (const ui::Package* package = AddPackage(pkgName))
        for (const std::string& needed : package->Dependencies()) AddPackageWithDependency(needed);
}

void UIPackageManager::RemovePackageWithDependency(const std::string& pkgName) {
    if (const ui::Package* package = ui::Package::Find(pkgName))
        for (const std::string& needed : package->Dependencies()) RemovePackageWithDependency(needed);
    RemovePackage(pkgName);
}

void UIPackageManager::TryAddManualDependencyPackage(std::string_view key) {
    for (const std::string_view name : UIPackageManualDepend::Find(key)) AddPackageWithDependency(std::string(name));
}

void UIPackageManager::TryRemoveManualDependencyPackage(std::string_view key) {
    for (const std::string_view name : UIPackageManualDepend::Find(key)) RemovePackageWithDependency(std::string(name));
}

} // namespace client
