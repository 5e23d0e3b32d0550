// UI packages: their items, and the creation of objects from them.
//
//   Package* hall = Package::Add("Hall/Hall", load);                 from the package's files
//   Ref<Component> wnd = Package::Create("Hall", "HallMain");        null when the package or the item is missing
//   auto bar = Package::Create<General::UI_TopBar>();                typed, with bound members
//   loader->SetUrl(Package::ItemUrl("General", "WeaponCom"));        "" if there is no such item
//
// Once a class is registered for an item's address, every object of the item is created as that class: by name, by
// address, inside another item, in a list and in a loader.
#pragma once

#include "base/Exceptions.h"
#include "platform/draw/Picture.h"
#include "platform/ui/Component.h"

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace base {
class Json;
}

namespace platform::ui {

struct ItemDesign;
struct ItemDescription;
struct PackageDescription;

class Package;

class PackageItem {
public:
    std::string Name;
    std::string Id;
    const Package* Owner = nullptr;
    std::string Url() const;
    bool IsPicture() const { return !description; }

    const ItemDescription* description = nullptr;
};

class Package {
public:
    // Reads a file of the package, given its path without extension and the extension. Returns nullopt if it is
    // missing.
    using LoadFile = base::Delegate<std::optional<std::string>(const std::string& path, const std::string& extension)>;
    // Loads files from a folder on disk, for tools and tests.
    static LoadFile FromFolder(const std::filesystem::path& folder);

    // Adds the package, or returns it if it is loaded. Logs and returns null if its description can't be read.
    static Maybe<Package> Add(const std::string& path, const LoadFile& load);
    static Maybe<Package> Find(std::string_view name);
    // Existing objects created from the package stay valid.
    static void Remove(std::string_view name);
    static std::vector<Package*> All();

    const std::string& Name() const { return name_; }
    const std::string& Id() const { return id_; }
    const std::vector<std::string>& Dependencies() const;
    const std::vector<std::unique_ptr<PackageItem>>& Items() const { return items_; }
    const PackageItem* FindItem(std::string_view name) const;
    // The item's design: generated from the theme, then overridden by the package's layout file.
    const ItemDesign& DesignOf(const PackageItem& item) const;
    // Reads the layout file again; affects objects created afterwards.
    void Reload();
    // Reloads the theme, the icon table and all layouts.
    static void ReloadAll();

    // Returns the address of an item, or "" if there is none.
    static std::string ItemUrl(std::string_view package, std::string_view item);
    // Accepts "ui://" with the ids, "ui://Package/Item" or "Package/Item"; "art/Name" is the picture generated for a
    // name.
    static const PackageItem* FindByUrl(std::string_view url);

    static Ref<Component> Create(std::string_view package, std::string_view item);
    static Ref<Component> CreateFromUrl(std::string_view url);
    // Returns null if the package isn't loaded. Throws InvalidCastException if the class isn't registered.
    template <class T>
    static Ref<T> Create() {
        const Ref<Component> made = CreateFromUrl(T::URL);
        if (!made) return nullptr;
        auto* typed = dynamic_cast<T*>(made.Get());
        if (!typed) throw base::InvalidCastException(std::string(T::URL) + " is not made as its class");
        return Ref<T>(typed);
    }
    static Sprite PictureOf(const PackageItem& item);

    using Factory = Ref<Component> (*)();
    // A later registration replaces the earlier one.
    static void Register(std::string_view url, std::string_view className, Factory make);
    template <class T>
    static void Register(std::string_view className) {
        Register(T::URL, className, []() -> Ref<Component> { return base::Make<T>(); });
    }
    // Sets the class of all loaders or text fields; null restores the toolkit's class.
    static void Replace(ElementKind kind, Ref<Element> (*make)());
    // Called for each component once it is built.
    static void SetBuiltHook(base::Delegate<void(Component*)> hook);

    ~Package();

private:
    friend class ItemBuilder;
    static Package& Art();
    Package();

    std::string name_;
    std::string id_;
    std::string path_;
    LoadFile load_;
    std::unique_ptr<PackageDescription> description_;
    mutable std::vector<std::unique_ptr<PackageItem>> items_;
    mutable std::map<std::string, const PackageItem*, std::less<>> byName_;
    mutable std::map<const PackageItem*, std::shared_ptr<const ItemDesign>> designs_;
    std::shared_ptr<const base::Json> layout_;
};

} // namespace platform::ui
