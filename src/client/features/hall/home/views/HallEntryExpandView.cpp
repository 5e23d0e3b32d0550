/*
 * Unfolds one group of entries, gift bags or activities, over the entry that was tapped. Show
 * passes the group and the entry's corner as window parameters, and OnShow selects that group,
 * fills it and moves it to the corner. Refresh does the filling for OnShow, OnResume and OnCmd
 * alike, and closes the window when the group's list comes out empty.
 */
#include "client/features/hall/home/views/HallEntryExpandView.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/views/ThemeActivityEntry.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/shop/offers/views/GiftEntries.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"

#include <algorithm>

namespace client {

VIEW(HallEntryExpandView, UICMD::RefreshActivity, UICMD::RefreshHallViewEntryList)

void HallEntryExpandView::Show(const ui::Element& trigger, EntryType type) {
    // Root coordinates carry the corner from the trigger's parent to this window, where OnShow
    // converts them back with RootToLocal. Param reads by position: 0 is the group, 1 and 2 are x
    // and y.
    const Vector2 corner = trigger.LocalToRoot();
    UIManager::Instance().Show<HallEntryExpandView>(type, corner.x, corner.y);
}

void HallEntryExpandView::FitToEntries(ui::List& entries) {
    constexpr int MostColumns = 3;
    const int columns = std::min(entries.NumChildren(), MostColumns);
    // Without entries there is no first child to measure below.
    if (columns == 0) return;
    const float gap = entries.ColumnGap();
    // Each column takes an entry and one gap, and a last gap completes the rim. Five entries 100
    // wide with a gap of 10 make three columns: 3 * 110 + 10 = 340.
    entries.SetWidth(static_cast<float>(columns) * (entries.GetChildAt(0)->Width() + gap) + gap);
    entries.ResizeToFit();
    entries.SetHeight(entries.Height() + 2 * entries.LineGap());
}

ui::Component& HallEntryExpandView::GroupEntry(EntryType type) const {
    return *ContentPanel()->GetChild<ui::Component>(type == EntryType::Activity ? "BtnThemeActivityEntry"
                                                                                : "BtnGiftBagEntry");
}

ui::Hall::UI_BtnGiftBagEntry& HallEntryExpandView::GiftBags() const {
    return dynamic_cast<ui::Hall::UI_BtnGiftBagEntry&>(GroupEntry(EntryType::GiftBag));
}

ui::Hall::UI_BtnThemeActivityEntry& HallEntryExpandView::Activities() const {
    return dynamic_cast<ui::Hall::UI_BtnThemeActivityEntry&>(GroupEntry(EntryType::Activity));
}

void HallEntryExpandView::OnShow() {
    const auto type = Param<EntryType>(0);
    // The enum value is the controller page, so the order of EntryType must match the pages of
    // CtrlType.
    ContentPanel()->GetController("CtrlType")->SetSelectedIndex(static_cast<int>(type));
    Refresh();
    GroupEntry(type).GetController("CtrlExpand")->SetSelectedIndex(1);
    GroupEntry(type).SetTopLeft(ContentPanel()->RootToLocal({Param<float>(1), Param<float>(2)}));
}

// A window that was opened from here has closed.
void HallEntryExpandView::OnResume() {
    Refresh();
}

void HallEntryExpandView::OnCmd(const ViewCmd&) {
    Refresh();
}

// An activity or offer may have ended.
void HallEntryExpandView::Refresh() {
    const bool isActivity = Param<EntryType>(0) == EntryType::Activity;
    if (isActivity)
        Activities().InitByHallEntryExpandView();
    else
        GiftBags().InitByHallEntryExpandView();
    if ((isActivity ? Activities().m_ListEntry : GiftBags().m_ListEntry)->NumChildren() == 0) CloseSelf();
}

void HallEntryExpandView::OnHide() {
    GiftBags().UnInit();
    Activities().UnInit();
}

} // namespace client
