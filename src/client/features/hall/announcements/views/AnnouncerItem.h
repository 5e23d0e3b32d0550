// One row of the announcement board.
#pragma once

#include "ui/Announcer.h"

namespace client {
class AnnounceData;
}

namespace platform::ui::Announcer {

class UI_AnnouncerItem : public UI_AnnouncerItemBase {
public:
    // Shows the unread mark of an unread entry, then marks the entry as read.
    void Refresh(client::AnnounceData& data);
    // For measuring: marks nothing.
    void VirtualRefresh(const client::AnnounceData& data);
    // On the login screen: marks the entry as read and shows no mark.
    void OutsideRefresh(client::AnnounceData& data);
};

} // namespace platform::ui::Announcer
