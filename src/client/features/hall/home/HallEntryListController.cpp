/*
 * Answers questions about the hall's side lists and finds single buttons in them for callers that
 * don't hold the hall view. Each EntryList registers itself by side and stays owned by its
 * creator; the map here holds plain pointers. A lookup goes from a kind to its EntryManager,
 * through ListOf to the list of its side, and from there to the button. A side without a list
 * counts as folded and invisible.
 */
#include "client/features/hall/home/HallEntryListController.h"

#include "client/features/hall/home/views/EntryList.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "platform/ui/Component.h"
#include "platform/ui/Transition.h"

namespace client {

using config::HallSideEntryType;
using config::LeftOrRightType;

class HallEntryListModel final : public BaseModel {
public:
    void Reset() override {}
};

MODEL(HallEntryListModel)
CONTROLLER(HallEntryListController)

void HallEntryListController::UnRegisterEntryListInstance(const EntryList* list) {
    // Matched by pointer, not by side, so that a new list that registers before the old one is
    // destroyed keeps its place.
    std::erase_if(lists_, [list](const auto& entry) { return entry.second == list; });
}

EntryList* HallEntryListController::ListAt(LeftOrRightType side) const {
    const auto found = lists_.find(side);
    return found == lists_.end() ? nullptr : found->second;
}

EntryList* HallEntryListController::ListOf(const EntryManager& manager) const {
    // Define comes first because SideType throws for a kind without a table row.
    return manager.Define() && manager.IsUnlock() ? ListAt(manager.SideType()) : nullptr;
}

bool HallEntryListController::IsExpanded(LeftOrRightType side) const {
    const EntryList* list = ListAt(side);
    return list && list->Expand();
}

bool HallEntryListController::IsHallEntryListVisible(LeftOrRightType side) const {
    const EntryList* list = ListAt(side);
    return list && list->IsMainEntryUnlockedAndVisible();
}

bool HallEntryListController::IsUnlockAndVisible(const EntryManager& manager) const {
    const EntryList* list = ListOf(manager);
    // Both must hold: the entry's own unlock, tested in ListOf, and that of the main entry, which
    // shows or hides the whole side.
    return list && list->IsMainEntryUnlockedAndVisible();
}

bool HallEntryListController::IsFirstUnlock(const EntryManager& manager) {
    return NewFeatureUnlockController::Instance().IsShow(manager.EntryComponentName);
}

Maybe<ui::Component> HallEntryListController::TryGetHallEntryComponent(HallSideEntryType type,
                                                                       const EntryFilter& filter) const {
    EntryList* list = ListOf(EntryManager::Of(type));
    if (!list) return nullptr;
    // A refresh can send buttons back to the pool, so a component from an earlier lookup may no
    // longer stand for its kind.
    list->RefreshView();
    return list->GetComponent(type, filter);
}

bool HallEntryListController::TryGetHallEntryComponentPosition(HallSideEntryType type, Vector2& position,
                                                               const EntryFilter& filter) const {
    if (const ui::Component* entry = TryGetHallEntryComponent(type, filter)) {
        position = entry->GetMiddlePos();
        return true;
    }
    // The list is asked for again to tell a locked entry, which has none, from one whose list
    // holds no matching button.
    const EntryList* list = ListOf(EntryManager::Of(type));
    position = list ? list->FoldButtonPosition() : Vector2();
    return false;
}

void HallEntryListController::TryShowHallEntryComponent(HallSideEntryType type) const {
    if (TryGetHallEntryComponent(type)) return;
    // SetExpand refreshes the list only on a change, so nothing happens if it is already unfolded.
    if (EntryList* list = ListOf(EntryManager::Of(type))) list->SetExpand(true);
}

void HallEntryListController::TriggerEntryUnlocked(HallSideEntryType type) const {
    ui::Component* entry = TryGetHallEntryComponent(type);
    if (!entry) return;
    // This must follow the lookup, whose refresh hides the button as long as IsFirstUnlock holds.
    entry->SetVisible(true);
    if (ui::Transition* unlock = entry->GetTransition("Unlock")) unlock->Play();
}

} // namespace client
