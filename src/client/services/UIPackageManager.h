// Counts references to loaded UI packages. Releasing the last reference unloads a package.
//
//   UIPackageManager::Instance().AddPackageWithDependency("General");
//
// Views acquire and release their packages themselves (FGUIBase.h).
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform::ui {
class Package;
}

namespace client {

// A loaded package and its files.
class UIPackageRef final : public Object {
public:
    explicit UIPackageRef(std::string name) : Name(std::move(name)) {}

    const std::string Name;
    platform::ui::Package* Package = nullptr;
    int RefCount = 1;

    // The toolkit's file callback. It names a file as "Hall/Hall" and ".json".
    std::optional<std::string> OnLoadedPackage(const std::string& name, const std::string& extension);
    void ReleaseHandles() { handles_.clear(); }
    size_t HandleCount() const { return handles_.size(); }
    std::string ToString() const override;

private:
    std::vector<Ref<Object>> handles_;
};

class UIPackageManager final : public engine::Singleton<UIPackageManager, engine::InClient> {
public:
    bool HasAddedPkg(std::string_view pkgName) const { return RefCount(pkgName) > 0; }
    int RefCount(std::string_view pkgName) const;
    // Null if the package isn't loaded.
    Maybe<UIPackageRef> Find(std::string_view pkgName) const;

    // Returns null if its files are missing or broken. The reference is counted anyway.
    Maybe<platform::ui::Package> AddPackage(const std::string& pkgName);
    void RemovePackage(const std::string& pkgName);
    // Also adds the packages that it depends on, recursively.
    void AddPackageWithDependency(const std::string& pkgName);
    void RemovePackageWithDependency(const std::string& pkgName);
    // Adds the packages listed in UIPackageManualDepend.h.
    void TryAddManualDependencyPackage(std::string_view key);
    void TryRemoveManualDependencyPackage(std::string_view key);

    // "Hall/Hall": where the toolkit looks for its files.
    static std::string GetPackagePathWithResource(const std::string& packageName);

private:
    std::map<std::string, Ref<UIPackageRef>, std::less<>> pkgRefs_;
};

} // namespace client
