/*
 * Loads UI packages on first use and counts their users by name. The first AddPackage creates the
 * entry, binds the item classes and lets the toolkit fetch the files through the entry's
 * OnLoadedPackage; later calls only raise the count. The variants with dependencies repeat this
 * for every package they reach, so each add needs a matching remove of the same kind.
 */
#include "client/services/UIPackageManager.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/services/UIPackageManualDepend.h"
#include "platform/assets/AssetPackage.h"
#include "platform/assets/TextAsset.h"
#include "platform/ui/Package.h"
#include "ui/AllPackages.h"

#include <algorithm>

namespace client {

namespace {

// Registers the classes of the package's items.
void BindClasses(std::string_view package) {
    const auto found = std::ranges::find(ui::AllPackages, package, &ui::PackageBinder::package);
    if (found != ui::AllPackages.end()) found->bindAll();
}

} // namespace

// An absent file gives no value. So does an asset that isn't a text asset, though its handle may
// still be kept.
std::optional<std::string> UIPackageRef::OnLoadedPackage(const std::string& name, const std::string& extension) {
    AssetPackage& assets = AssetPackage::Default();
    const std::string location = "Assets/Res/FGUI/" + name + extension;
    if (!assets.Exists(location)) return std::nullopt;
    const Ref<AssetHandle> handle = assets.Load(location);
    // The slash makes the match cover the whole folder name: for "Hall", "Hall/Hall" matches and
    // "HallExtra/HallExtra" doesn't. A file outside the package's own folder gives up this handle
    // on return.
    if (name.starts_with(Name + '/')) handles_.emplace_back(handle); // the theme is large, and the toolkit keeps it
    const auto* text = handle->As<TextAsset>();
    return text ? std::optional(text->Bytes) : std::nullopt;
}

std::string UIPackageRef::ToString() const {
    return Format("{0} ({1})", Name, RefCount);
}

Maybe<UIPackageRef> UIPackageManager::Find(std::string_view pkgName) const {
    const auto found = pkgRefs_.find(pkgName);
    return found == pkgRefs_.end() ? nullptr : found->second.Get();
}

int UIPackageManager::RefCount(std::string_view pkgName) const {
    const UIPackageRef* package = Find(pkgName);
    return package ? package->RefCount : 0;
}

std::string UIPackageManager::GetPackagePathWithResource(const std::string& packageName) {
    return packageName + "/" + packageName;
}

Maybe<ui::Package> UIPackageManager::AddPackage(const std::string& pkgName) {
    if (UIPackageRef* known = Find(pkgName)) {
        known->RefCount++;
        return known->Package;
    }
    // The entry is stored with a count of 1 before anything is loaded. If the load then fails,
    // later calls find the entry and return its null package without trying again, until
    // RemovePackage has dropped it.
    const Ref<UIPackageRef> package = pkgRefs_[pkgName] = Make<UIPackageRef>(pkgName);
    BindClasses(pkgName);
    package->Package =
        ui::Package::Add(GetPackagePathWithResource(pkgName), Bind<&UIPackageRef::OnLoadedPackage>(package.Get()));
    return package->Package;
}

void UIPackageManager::RemovePackage(const std::string& pkgName) {
    const Ref<UIPackageRef> package(Find(pkgName).Get());
    if (!package) {
        EngineLog::Error("已被移除, " + pkgName);
        return;
    }
    // With two users, the first call lowers the count from 2 to 1 and stops here; the second
    // reaches 0 and goes on to unload.
    if (--package->RefCount > 0) return;
    package->ReleaseHandles();
    pkgRefs_.erase(pkgName);
    ui::Package::Remove(pkgName);
}

// The dependencies are walked even when the package was already loaded, so their counts rise with
// every add: if two packages need a third, adding both leaves it at 2. Visited packages aren't
// remembered, so dependencies must not form a cycle.
void UIPackageManager::AddPackageWithDependency(const std::string& pkgName) {
    if (const ui::Package* package = AddPackage(pkgName))
        for (const std::string& needed : package->Dependencies()) AddPackageWithDependency(needed);
}

// The dependencies are released first, because the list is read from the package itself, which
// RemovePackage may unload. A package that the toolkit doesn't have gives up only its own count.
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
