/*
 * Fills a row through VirtualRefresh, on which the other two methods build. Refresh draws the row
 * before it sets the flag, so the unread mark stays visible on this drawing and is gone on the
 * next.
 */
#include "client/features/hall/announcements/views/AnnouncerItem.h"

#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/NewPlayerController.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/time/DateTimeWithZone.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Announcer {

COMPONENT(UI_AnnouncerItem)

void UI_AnnouncerItem::VirtualRefresh(const client::AnnounceData& data) {
    using client::UiToolkitExtension::Set;
    Set(m_title, data.Title);
    Set(m_desc, data.Content);
    const auto device = framework::TimeZoneInfo::Device(); // the game's zone isn't known before the login
    const auto created = device.FromUtc(framework::DateTime::FromUnixSeconds(data.CreatedTime));
    client::UiToolkitExtension::RefreshTime(m_timestamp, {created, device});
    // Index 1 shows the unread mark and index 0 hides it.
    m_ctrlRead->SetSelectedIndex(!data.IsRead());
    m_CtrlShowTime->SetSelectedIndexSilently(!client::NewPlayerController::Instance().CanNewPlayerAnnouncerPopup());
}

void UI_AnnouncerItem::Refresh(client::AnnounceData& data) {
    VirtualRefresh(data);
    // Without this return, each drawing of a read row would save the archive and raise the change
    // event again.
    if (data.IsRead()) return;
    data.SetIsRead(true);
    client::AnnounceController::Instance().RefreshAnnounceState();
}

void UI_AnnouncerItem::OutsideRefresh(client::AnnounceData& data) {
    Refresh(data);
    m_ctrlRead->SetSelectedIndex(0);
}

} // namespace platform::ui::Announcer
