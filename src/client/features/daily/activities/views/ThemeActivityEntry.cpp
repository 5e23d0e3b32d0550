/*
 * Drives two entries of the hall. The activity group has a folded form, whose button opens the
 * expand view, and an unfolded form, which fills its list with a row for each activity entry and
 * whose button closes that view again. UnInit takes the rows down. The shop button keeps its shops
 * and a repeating tick, which updates the time left until the first shop ends and then asks the
 * hall to rebuild its entries.
 */
#include "client/features/daily/activities/views/ThemeActivityEntry.h"

#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/views/ActivitySubEntry.h"
#include "client/features/hall/home/views/HallEntryExpandView.h"
#include "client/ui/common/FillList.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEventController.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Hall {

using namespace client;

COMPONENT(UI_BtnThemeActivityEntry)
COMPONENT(UI_BtnFestivalShopEntry)

// --- the group

void UI_BtnThemeActivityEntry::Init() {
    m_BtnActivity->OnClick().Set(
        Bind(this, [this] { HallEntryExpandView::Show(*this, HallEntryExpandView::EntryType::Activity); }));
    m_CtrlExpand->SetSelectedIndex(0);
    m_BtnActivity->m_CtrlRedPoint->SetSelectedIndex(ActivityEntries::RedPointState());
}

// Turns the group into its unfolded form: page 1 instead of 0, and a tap that closes the view
// where Init's tap opens it.
void UI_BtnThemeActivityEntry::InitByHallEntryExpandView() {
    const ActivityEntries::List entries = ActivityEntries::All();
    FillList<UI_ComActivitySubEntry>(m_ListEntry, entries, [](UI_ComActivitySubEntry& row, const auto& entry) {
        row.SetVisible(true);
        row.Init(entry, entry->IsLocked());
    });
    client::HallEntryExpandView::FitToEntries(*m_ListEntry);
    m_BtnActivity->OnClick().Set([] { UIManager::Instance().Close<client::HallEntryExpandView>(); });
    m_BtnActivity->m_CtrlRedPoint->SetSelectedIndex(ActivityEntries::RedPointState());
    m_CtrlExpand->SetSelectedIndex(1);
}

void UI_BtnThemeActivityEntry::UnInit() {
    // The rows go back to a pool instead of being destroyed, so their time events have to be
    // unregistered first, or they would go on for rows that are no longer shown.
    for (const Ref<Element>& row : m_ListEntry->Children())
        if (const auto entry = row->As<UI_ComActivitySubEntry>()) entry->UnRegisterTimeEvent();
    m_ListEntry->RemoveChildrenToPool();
}

void UI_BtnThemeActivityEntry::Dispose() {
    // Has to come before the base's Dispose, while the list and its rows can still be used.
    UnInit();
    UI_BtnThemeActivityEntryBase::Dispose();
}

// Compares addresses, so only the very object that a row was filled with matches. Null if no row
// shows it, as in the folded form, whose list Init doesn't fill.
Maybe<UI_ComActivitySubEntry> UI_BtnThemeActivityEntry::GetActivityEntryByData(const IActivityEntry& activity) const {
    for (const Ref<Element>& row : m_ListEntry->Children())
        if (const auto entry = row->As<UI_ComActivitySubEntry>(); entry && entry->EntryData().Get() == &activity)
            return entry;
    return nullptr;
}

void UI_BtnThemeActivityEntry::SetEntryActive(const IActivityEntry& activity, bool active) {
    if (const auto entry = GetActivityEntryByData(activity)) entry->SetVisible(active);
}

// --- the festival shop

void UI_BtnFestivalShopEntry::Refresh(std::vector<Shop> shops) {
    // An empty list never replaces the shops, so shops_.front() is valid wherever the tick runs.
    if (shops.empty()) return;
    shops_ = std::move(shops);
    OnClick().Set(Bind(this, [this] {
        // Chosen at the tap and not at the refresh: once the first shop has ended, the same button
        // opens the next active one.
        const auto open = std::ranges::find_if(shops_, [](const Shop& shop) { return shop.Module->IsActive(); });
        if (open != shops_.end()) open->Open();
    }));
    if (!shops_.front().Module->IsActive()) return;
    tick_ = framework::TimeEventController::Every(1, base::Bind<&UI_BtnFestivalShopEntry::OnCDTick>(this));
    // Shows the time at once instead of leaving the text as it was until the first tick.
    OnCDTick();
}

void UI_BtnFestivalShopEntry::OnCDTick() {
    const ActivityModuleBase& first = *shops_.front().Module;
    if (first.IsActive()) return m_TxtTime->SetText(first.EndTimeText());
    // Cancelled before the command goes out, so the end of the shop is reported by one tick and
    // not by each that follows.
    tick_.Cancel();
    framework::SendViewCmd(framework::UICMD::RefreshHallViewEntryList);
}

void UI_BtnFestivalShopEntry::Dispose() {
    tick_.Cancel();
    UI_BtnFestivalShopEntryBase::Dispose();
}

} // namespace platform::ui::Hall
