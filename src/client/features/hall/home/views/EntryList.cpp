/*
 * Builds and refreshes one side column of the hall, with an optional main entry in a header above
 * it. The table gives the kinds of the side in order of priority; RefreshView then decides which
 * are unlocked, allowed on the page and not folded away, and reuses the buttons already there.
 * Folding, unfolding and the lookups of HallEntryListController all lead to RefreshView, while a
 * change of a red dot only recomputes the dot of the fold button. The constructor doesn't fill the
 * column itself, so a first RefreshView must follow.
 */
#include "client/features/hall/home/views/EntryList.h"

#include "client/features/hall/home/IEntry.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"

#include <algorithm>

namespace client {

EntryList::EntryList(ui::Component& main, config::LeftOrRightType side, bool expand)
    : main_(&main),
      column_(main.GetChild<ui::List>("listEntry")),
      header_(main.GetChild<ui::Loader>("loaderMainEntry")),
      managers_(EntryManager::OfSide(side)),
      expand_(expand) {
    // The main entry is the kind with priority 0, and only a side with a header has one.
    if (const auto found = std::ranges::find(managers_, 0, &EntryManager::Priority);
        header_ && found != managers_.end())
        mainEntryManager_ = *found;
    // Each button is named after the state in which it shows.
    main.GetChild("btnExpanding")->OnClick().Set(Action(scope_.Guard([this] { SetExpand(false); })));
    main.GetChild("btnFolding")->OnClick().Set(Action(scope_.Guard([this] { SetExpand(true); })));
    // Any change recomputes the whole answer, since the fold button's dot sums up several kinds.
    for (const EntryManager* manager : managers_)
        scope_.Add(
            RedPointController::Instance().Subscribe(manager->RedPointPath, [this](IRedPoint*) { RefreshRedPoint(); }));
    HallEntryListController::Instance().RegisterEntryListInstance(side, this);
}

EntryList::~EntryList() {
    // HasInstance keeps the destructor from creating the controller anew at shutdown.
    if (HallEntryListController::HasInstance()) HallEntryListController::Instance().UnRegisterEntryListInstance(this);
}

void EntryList::SetExpand(bool expand) {
    if (std::exchange(expand_, expand) != expand) RefreshView();
}

bool EntryList::IsMainEntryUnlockedAndVisible() const {
    // A side without a main entry has nothing to wait for and counts as unlocked.
    return !mainEntryManager_ || mainEntryManager_->IsUnlock();
}

bool EntryList::IsInColumn(const EntryManager& manager) const {
    // With a header, priority 0 is shown there, so the column starts at 1; without one it starts
    // at 0. Negative priorities fail both limits.
    return manager.Priority() >= (header_ ? 1 : 0) && manager.IsUnlock();
}

bool EntryList::FoldsAway(const EntryManager& manager) const {
    return !manager.ShowInAll() && IsInColumn(manager);
}

void EntryList::RefreshView() {
    const HallView* hall = HallView::Current();
    // Takes the page the hall is heading for, so the column already fits it during a switch.
    const HallNavItem page = hall ? hall->NextItem() : HallNavItem::Adventure;
    main_->SetVisible(IsMainEntryUnlockedAndVisible());
    main_->GetController("ctrlState")->SetSelectedPage(expand_ ? "Expanding" : "Folding");
    SelectPage("CtrlShowExpanding", page == HallNavItem::PublicTalent);
    // The fold buttons are offered only if folding would hide at least one button on this page.
    const bool canFold = std::ranges::any_of(
        managers_, [&](const EntryManager* manager) { return FoldsAway(*manager) && !manager->IsHideInNavItem(page); });
    for (const std::string_view button : {"btnExpanding", "btnFolding"}) main_->GetChild(button)->SetVisible(canFold);
    if (header_) RefreshHeaderEntry();
    RefreshEntryList(page);
    RefreshRedPoint();
}

void EntryList::RefreshHeaderEntry() {
    header_->SetUrl(mainEntryManager_ ? mainEntryManager_->ComponentUrl() : "");
    ui::Component* entry = header_->Component();
    const bool isUnlocked = entry && mainEntryManager_->IsUnlock();
    // The button is initialised even while its unlock show hides it, so that it is ready when
    // TriggerEntryUnlocked reveals it.
    if (isUnlocked) mainEntryManager_->InitEntry(*entry);
    const bool isShown = isUnlocked && !HallEntryListController::IsFirstUnlock(*mainEntryManager_);
    if (entry) entry->SetVisible(isShown);
    // Index 1 means that there is a main entry but it isn't shown; a side without one gets 0.
    SelectPage("CtrlVisible", mainEntryManager_ && !isShown);
}

// Buttons that stay in the column stay on the screen, so that a refresh doesn't cut their transitions short.
void EntryList::RefreshEntryList(HallNavItem page) {
    const EntryManager::Entries entries = MakeEntries(page);
    // Walks over a copy, because removing a child changes the column's own list.
    for (const Ref<ui::Element>& child : std::vector(column_->Children()))
        if (std::ranges::none_of(entries, [&](const auto& entry) { return entry.Get() == child.Get(); }))
            column_->RemoveChildToPool(child);
    for (const Ref<ui::Component>& entry : entries) column_->AddChild(entry);

    SelectPage("CtrlShowBG", !entries.empty());
    column_->ResizeToFit();
    // The column ends at the item's bottom or at bottomLimit_, whichever is higher on the screen.
    // With a main height of 900, a limit of 1000, a main Y of 200 and a column Y of 100, the room
    // is min(900, 800) - 100 = 700: content of 850 is cut to 700 and content of 500 stays.
    // Negative room gives 0.
    const float room = std::min(main_->Height(), bottomLimit_ - main_->Y()) - column_->Y();
    column_->SetHeight(std::clamp(room, 0.0f, column_->Height()));
}

EntryManager::Entries EntryList::MakeEntries(HallNavItem page) {
    // Each child can be handed out once. Taking it off this list gives two buttons with the same
    // address two separate components.
    std::vector<Ref<ui::Element>> unused = column_->Children();
    const auto create = [&](const std::string& url) {
        const auto found = std::ranges::find(unused, url, [](const auto& child) { return child->ResourceUrl(); });
        if (found == unused.end()) return Cast<ui::Component>(column_->GetFromPool(url));
        const Ref<ui::Component> reused = Cast<ui::Component>(*found);
        unused.erase(found);
        return reused;
    };
    EntryManager::Entries entries;
    for (const EntryManager* manager : managers_) {
        if (manager->IsHideInNavItem(page) || (!expand_ && !manager->ShowInAll()) || !IsInColumn(*manager)) continue;
        for (const Ref<ui::Component>& entry : manager->GetEntries(create)) {
            const auto* gift = dynamic_cast<const ITriggerGiftEntry*>(entry.Get());
            if (gift && gift->Gift && gift->Gift->HasTriggerDuration() &&
                TriggerGiftController::Instance().ShowTriggerGiftEntry()) {
                // Timed gifts are left out while the gift group stands for them. One fresh from
                // the pool has no parent and goes back here; one from the column is removed by
                // RefreshEntryList, as it isn't among the entries.
                if (!entry->Parent()) column_->ReturnToPool(entry);
                continue;
            }
            // A button whose unlock or first show is pending keeps its place but is invisible, so
            // lookups can still find its position.
            entry->SetVisible(!(gift && gift->Gift && gift->Gift->IsFirstTriggered) &&
                              !HallEntryListController::IsFirstUnlock(*manager));
            entries.push_back(entry);
        }
    }
    return entries;
}

void EntryList::RefreshRedPoint() {
    // Counts only kinds that folding hides, since the others show their own dots. The result
    // doesn't depend on whether the list is folded now.
    const bool isActive = std::ranges::any_of(managers_, [this](const EntryManager* manager) {
        return RedPointController::Instance().IsActive(manager->RedPointPath) && FoldsAway(*manager);
    });
    main_->GetController("ctrlRedPoint")->SetSelectedPage(isActive ? "Active" : "InActive");
}

// The two items have different controllers.
void EntryList::SelectPage(std::string_view controller, int index) {
    if (ui::Controller* found = main_->GetController(controller)) found->SetSelectedIndex(index);
}

Maybe<ui::Component> EntryList::GetComponent(config::HallSideEntryType type, const EntryFilter& filter) const {
    // The filter isn't applied to the main entry. header_ needs no test, because mainEntryManager_
    // is set only if there is a header.
    if (mainEntryManager_ && mainEntryManager_->Type == type) return header_->Component();
    for (const Ref<ui::Element>& child : column_->Children()) {
        const auto* entry = dynamic_cast<const IEntry*>(child.Get());
        if (entry && entry->EntryType == type && (!filter || filter(*entry))) return child->AsComponent();
    }
    return nullptr;
}

Vector2 EntryList::FoldButtonPosition() const {
    return main_->GetChild(expand_ ? "btnFolding" : "btnExpanding")->GetMiddlePos();
}

} // namespace client
