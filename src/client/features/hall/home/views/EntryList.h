// A column of entries at one side of the hall. It folds down to the entries that always show, and then has a red dot
// while a hidden entry has one.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/hall/home/HallEntryListController.h"

#include <limits>

namespace platform::ui {
class List;
class Loader;
} // namespace platform::ui

namespace client {

class EntryList {
public:
    // `main` is a component of the item EntryList1 or EntryList2. The first has a header for the side's main entry.
    EntryList(ui::Component& main, config::LeftOrRightType side, bool expand);
    EntryList(const EntryList&) = delete;
    EntryList& operator=(const EntryList&) = delete;
    ~EntryList();

    void RefreshView();
    bool Expand() const { return expand_; }
    void SetExpand(bool expand);
    // The column scrolls instead of growing beyond this y of the list's parent.
    void SetBottomLimit(float y) { bottomLimit_ = y; }

    // A list with a header is hidden while its main entry is locked.
    bool IsMainEntryUnlockedAndVisible() const;
    Maybe<ui::Component> GetComponent(config::HallSideEntryType type, const EntryFilter& filter) const;
    Vector2 FoldButtonPosition() const;

private:
    bool IsInColumn(const EntryManager& manager) const;
    bool FoldsAway(const EntryManager& manager) const;
    void RefreshHeaderEntry();
    void RefreshEntryList(HallNavItem page);
    EntryManager::Entries MakeEntries(HallNavItem page);
    void RefreshRedPoint();
    void SelectPage(std::string_view controller, int index);

    const Ref<ui::Component> main_;
    const Maybe<ui::List> column_;
    const Maybe<ui::Loader> header_;
    const std::vector<const EntryManager*> managers_;
    const EntryManager* mainEntryManager_ = nullptr;
    bool expand_;
    float bottomLimit_ = std::numeric_limits<float>::max();
    OwnerScope scope_;
};

} // namespace client
