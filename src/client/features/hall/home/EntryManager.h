// One kind of side entry of the hall: when it is offered, which button stands for it, and which red dot is its own.
// All kinds are rows of one table; side and order come from the table HallEntranceBtnControl.
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "client/features/hall/home/HallNavItem.h"
#include "config/enums/HallSideEntryType.h"
#include "config/enums/LeftOrRightType.h"

#include <functional>
#include <string>
#include <vector>

namespace config {
struct HallEntranceBtnControlDefine;
}
namespace platform::ui {
class Component;
}

namespace client {

struct EntryManager {
    using Entries = std::vector<Ref<ui::Component>>;
    // Makes a component from an item's address, or reuses one.
    using Factory = std::function<Ref<ui::Component>(const std::string& url)>;

    config::HallSideEntryType Type;
    std::string_view EntryComponentName;
    std::string_view RedPointPath;
    bool (*IsUnlock)();
    // For kinds with several buttons. Unset: one button.
    Entries (*MakeEntries)(const EntryManager& manager, const Factory& create) = nullptr;

    static const EntryManager& Of(config::HallSideEntryType type);
    // The highest priority first. Kinds without a table row are on neither side.
    static std::vector<const EntryManager*> OfSide(config::LeftOrRightType side);

    // Null without a table row; the four questions below then throw.
    Maybe<const config::HallEntranceBtnControlDefine> Define() const;
    config::LeftOrRightType SideType() const;
    // Also shown while its list is folded.
    bool ShowInAll() const;
    // 0 marks the main entry of a side; negative ones are never shown.
    int32_t Priority() const;
    bool IsHideInNavItem(HallNavItem page) const;

    // In the package Hall, or else in General.
    std::string ComponentUrl() const;
    // Initialised buttons. It doesn't ask IsUnlock.
    Entries GetEntries(const Factory& create) const;
    // The component must be an IEntry.
    void InitEntry(ui::Component& component) const;
};

} // namespace client
