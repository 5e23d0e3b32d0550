// How a player is shown in the windows of friends and of the chat: the head with its frame and level, and the row of
// head, name, server, progress and presence.
#pragma once

#include "client/Names.h"
#include "ui/Social.h"

namespace client {
struct UserBaseInfo;
}

namespace platform::ui::Social {

class UI_ComPlayerIcon : public UI_ComPlayerIconBase {
public:
    void Refresh(const client::UserBaseInfo& user);
};

// A tap on the head opens the player's profile.
class UI_ComUserBaseInfo : public UI_ComUserBaseInfoBase {
public:
    void Refresh(const client::Ref<client::UserBaseInfo>& user);
    // Null before the first refresh.
    const client::Ref<client::UserBaseInfo>& UserInfo() const { return user_; }

private:
    void RefreshProgress();
    void RefreshXLineStatus();

    client::Ref<client::UserBaseInfo> user_;
};

} // namespace platform::ui::Social
