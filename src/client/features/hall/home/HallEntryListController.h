// Finds the hall's side entries for unlock shows, fly effects and guides. Without a hall it finds nothing.
#pragma once

#include "client/features/hall/home/EntryManager.h"
#include "framework/mvc/BaseController.h"
#include "platform/math/Vector2.h"

#include <map>

namespace client {

class EntryList;
class IEntry;

// Picks one of several buttons of a kind.
using EntryFilter = std::function<bool(const IEntry&)>;

class HallEntryListController final : public BaseController<HallEntryListController> {
public:
    void RegisterEntryListInstance(config::LeftOrRightType side, EntryList* list) { lists_[side] = list; }
    // Does nothing if another list has replaced this one.
    void UnRegisterEntryListInstance(const EntryList* list);

    bool IsLeftExpand() const { return IsExpanded(config::LeftOrRightType::Left); }
    bool IsRightExpand() const { return IsExpanded(config::LeftOrRightType::Right); }
    bool IsHallEntryListVisible(config::LeftOrRightType side) const;
    bool IsUnlockAndVisible(const EntryManager& manager) const;
    // The entry's unlock show waits or plays; its button is invisible meanwhile.
    static bool IsFirstUnlock(const EntryManager& manager);

    // The lookups refresh the entry's list first.
    Maybe<ui::Component> TryGetHallEntryComponent(config::HallSideEntryType type, const EntryFilter& filter = {}) const;
    // The middle of the button, in units of the UI root. Returns false with the place of the list's fold button if the
    // entry is folded away, and with zero if it is locked.
    bool TryGetHallEntryComponentPosition(config::HallSideEntryType type, Vector2& position,
                                          const EntryFilter& filter = {}) const;
    // Unfolds the list of an unlocked entry that is folded away.
    void TryShowHallEntryComponent(config::HallSideEntryType type) const;
    // Reveals the entry's button with its transition "Unlock".
    void TriggerEntryUnlocked(config::HallSideEntryType type) const;

private:
    EntryList* ListAt(config::LeftOrRightType side) const;
    // Null for a locked entry.
    EntryList* ListOf(const EntryManager& manager) const;
    bool IsExpanded(config::LeftOrRightType side) const;

    std::map<config::LeftOrRightType, EntryList*> lists_;
};

} // namespace client
