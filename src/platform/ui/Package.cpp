/*
 * Loads package descriptions and layouts through a LoadFile delegate, resolves names and addresses
 * to items, and has ItemBuilder make components from them. Loaded packages, removed packages and
 * registered classes are shared through PackageState. Add creates the items of a description once,
 * whereas DesignOf makes a design on first request and Reload drops it. Items hold plain pointers
 * to their package and description, so a removed package is set aside instead of destroyed.
 */
#include "platform/ui/Package.h"

#include "base/Context.h"
#include "base/EngineLog.h"
#include "base/Files.h"
#include "base/Json.h"
#include "base/Text.h"
#include "platform/ui/Art.h"
#include "platform/ui/Completion.h"
#include "platform/ui/PackageState.h"
#include "platform/ui/Theme.h"
#include "platform/ui/layout/Description.h"
#include "platform/ui/layout/Design.h"
#include "platform/ui/layout/Frames.h"
#include "platform/ui/layout/ItemBuilder.h"
#include "platform/ui/layout/LayoutFile.h"
#include "platform/ui/layout/LayoutMaker.h"

namespace platform::ui {

namespace {

constexpr std::string_view Prefix = "ui://";
// FindByUrl cuts an address with ids after this many characters, so package ids must have exactly
// this length.
constexpr size_t PackageIdLength = 8;

// A missing theme file is skipped. The icon delegate holds its own copy of `load`, so it can still
// be called after this function has returned.
void LoadTheme(const Package::LoadFile& load) {
    if (const auto theme = load("Theme/Theme", ".json")) Theme::Load(*theme);
    if (const auto frames = load("Theme/Frames", ".json")) Frames::Load(*frames);
    if (const auto art = load("Theme/Art", ".json"))
        ui::Art::Load(*art, [load] { return load("Theme/Icons", ".json"); });
}

} // namespace

PackageState& PackageState::Get() {
    return base::Context::Client().Get<PackageState>();
}

std::string PackageItem::Url() const {
    return std::string(Prefix) + Owner->Id() + Id;
}

Package::Package() = default;
Package::~Package() = default;

Package::LoadFile Package::FromFolder(const std::filesystem::path& folder) {
    return [files = base::Folder(folder)](const std::string& path, const std::string& extension) {
        return files.Read(path + extension);
    };
}

Maybe<Package> Package::Add(const std::string& path, const LoadFile& load) {
    // "Hall/Hall" gives "Hall". Without a slash, rfind returns npos, and npos + 1 is 0, so the
    // whole path is the name.
    const std::string name = path.substr(path.rfind('/') + 1);
    if (Package* known = Find(name)) return known;
    PackageState& state = PackageState::Get();
    // A removed package returns as the same object, so old pointers to its items stay valid. Its
    // layout is read again with the new loader, but its description is not.
    for (std::unique_ptr<Package>& one : state.removed)
        if (one->name_ == name) {
            state.packages.push_back(std::move(one));
            // The move left a null entry behind. Erasing it invalidates the loop's iterators, so
            // the function has to return without continuing the loop.
            std::erase(state.removed, nullptr);
            Package* back = state.packages.back().get();
            back->load_ = load;
            back->Reload();
            return back;
        }
    if (!Theme::IsLoaded()) LoadTheme(load);
    const std::optional<std::string> text = load(path, ".json");
    if (!text) {
        base::EngineLog::Error(base::Format("The UI package {0} is missing.", path));
        return nullptr;
    }
    std::unique_ptr<Package> package(new Package());
    try {
        package->description_ = std::make_unique<PackageDescription>(base::FromJson<PackageDescription>(*text));
    } catch (const std::exception& error) {
        base::EngineLog::Error(base::Format("The UI package {0} can't be read: {1}", path, std::string(error.what())));
        return nullptr;
    }
    package->name_ = name;
    package->id_ = package->description_->id;
    package->path_ = path;
    package->load_ = load;
    // Items point into description_->items, so that vector must not change afterwards. An image
    // gets no description, which is what makes IsPicture true. If two items share a name, byName_
    // keeps the first, and the second is still found by its id.
    for (const ItemDescription& description : package->description_->items) {
        auto item = std::make_unique<PackageItem>();
        item->Name = description.item;
        item->Id = description.id;
        item->Owner = package.get();
        item->description = description.base == "image" ? nullptr : &description;
        package->byName_.emplace(item->Name, item.get());
        package->items_.push_back(std::move(item));
    }
    package->Reload();
    return state.packages.emplace_back(std::move(package)).get();
}

// A missing or unreadable layout leaves layout_ null, and designs then come from LayoutMaker
// alone. Clearing designs_ makes the next DesignOf build them again.
void Package::Reload() {
    designs_.clear();
    layout_ = nullptr;
    const std::optional<std::string> text = load_(path_ + "_layout", ".json");
    if (!text) return;
    try {
        layout_ = std::make_shared<base::Json>(base::Json::Parse(*text));
    } catch (const std::exception& error) {
        base::EngineLog::Error(
            base::Format("The layout of the UI package {0} can't be read: {1}", path_, std::string(error.what())));
    }
}

// The pictures that layouts request by name, in a package without real items.
Package& Package::Art() {
    // This package is created on first use and isn't in `packages`, so Find, All and ReloadAll
    // pass over it. Its `pictures` flag lets FindItem create an item for any name that isn't
    // empty.
    std::unique_ptr<Package>& art = PackageState::Get().art;
    if (!art) {
        art.reset(new Package());
        art->name_ = "art";
        art->description_ = std::make_unique<PackageDescription>();
        art->description_->pictures = true;
    }
    return *art;
}

void Package::ReloadAll() {
    const auto& packages = PackageState::Get().packages;
    if (!packages.empty()) LoadTheme(packages.front()->load_);
    for (const auto& package : packages) package->Reload();
}

Maybe<Package> Package::Find(std::string_view name) {
    for (const auto& package : PackageState::Get().packages)
        if (package->name_ == name) return package.get();
    return nullptr;
}

void Package::Remove(std::string_view name) {
    // Objects on the screen still refer to their items, so the package is kept aside and reused when it is added again.
    std::erase_if(PackageState::Get().packages, [&](std::unique_ptr<Package>& package) {
        if (package->name_ != name) return false;
        PackageState::Get().removed.push_back(std::move(package));
        return true;
    });
}

// The list is a copy, so the caller can add or remove packages while going through it.
std::vector<Package*> Package::All() {
    std::vector<Package*> all;
    for (const auto& package : PackageState::Get().packages) all.push_back(package.get());
    return all;
}

const std::vector<std::string>& Package::Dependencies() const {
    return description_->needs;
}

const PackageItem* Package::FindItem(std::string_view name) const {
    if (const auto known = byName_.find(name); known != byName_.end()) return known->second;
    if (!description_->pictures || name.empty()) return nullptr;
    auto item = std::make_unique<PackageItem>();
    item->Name = name;
    item->Id = "/" + item->Name;
    item->Owner = this;
    byName_.emplace(item->Name, item.get());
    return items_.emplace_back(std::move(item)).get();
}

const ItemDesign& Package::DesignOf(const PackageItem& item) const {
    // References into a std::map survive insertions, so `design` stays valid even if Make leads to
    // DesignOf for other items.
    std::shared_ptr<const ItemDesign>& design = designs_[&item];
    if (!design) {
        std::vector<const PackageItem*>& inWork = PackageState::Get().inWork;
        inWork.push_back(&item);
        ItemDesign made = LayoutMaker::Make(item);
        if (layout_) ApplyLayout(made, (*layout_)[item.Name], item);
        inWork.pop_back();
        design = std::make_shared<ItemDesign>(std::move(made));
    }
    return *design;
}

std::string Package::ItemUrl(std::string_view package, std::string_view item) {
    const Package* found = Find(package);
    const PackageItem* one = found ? found->FindItem(item) : nullptr;
    return one ? one->Url() : std::string();
}

const PackageItem* Package::FindByUrl(std::string_view url) {
    if (url.starts_with(Prefix)) url.remove_prefix(Prefix.size());
    if (url.empty()) return nullptr;
    // Ids are tried first: with package id "abcd1234", "abcd1234x1" looks for the item id "x1",
    // and "abcd1234/Sword" for the name "Sword". The length check guarantees at least one
    // character after the package id, which front() needs. If no id matches, the address is split
    // at its first slash, as in "Hall/HallMain".
    for (const auto& package : PackageState::Get().packages) {
        if (url.size() <= PackageIdLength || !url.starts_with(package->id_)) continue;
        const std::string_view id = url.substr(PackageIdLength);
        if (id.front() == '/') return package->FindItem(id.substr(1));
        for (const auto& item : package->items_)
            if (item->Id == id) return item.get();
    }
    const size_t slash = url.find('/');
    if (slash == std::string_view::npos) return nullptr;
    // This is checked before the package names, so a package called "art" can't be reached in this
    // form.
    if (url.starts_with("art/")) return Art().FindItem(url.substr(slash + 1));
    const Package* package = Find(url.substr(0, slash));
    return package ? package->FindItem(url.substr(slash + 1)) : nullptr;
}

Ref<Component> Package::Create(std::string_view package, std::string_view item) {
    const Package* found = Find(package);
    const PackageItem* one = found ? found->FindItem(item) : nullptr;
    return one && !one->IsPicture() ? ItemBuilder::Build(*one) : nullptr;
}

Ref<Component> Package::CreateFromUrl(std::string_view url) {
    const PackageItem* item = FindByUrl(url);
    return item && !item->IsPicture() ? ItemBuilder::Build(*item) : nullptr;
}

Sprite Package::PictureOf(const PackageItem& item) {
    return ui::Art::Picture(item.Name);
}

void Package::Register(std::string_view url, std::string_view className, Factory make) {
    // A factory that Completion has for the address takes precedence over the one passed in.
    if (const Factory completed = Completion::Find(url)) make = completed;
    PackageState::Get().classes.insert_or_assign(std::string(url), PackageState::Class{std::string(className), make});
}

void Package::Replace(ElementKind kind, Ref<Element> (*make)()) {
    if (make)
        PackageState::Get().replaced[kind] = make;
    else
        PackageState::Get().replaced.erase(kind);
}

void Package::SetBuiltHook(base::Delegate<void(Component*)> hook) {
    PackageState::Get().built = std::move(hook);
}

} // namespace platform::ui
