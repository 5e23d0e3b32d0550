// The lists of the friends' windows.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/social/friends/views/FriendRows.h"

#include <vector>

namespace platform::ui::Social {

// The friends, with the energy that they give one another.
class UI_FriendsTab : public UI_FriendsTabBase {
public:
    void Init();
    void Refresh();
    // The buttons of the shown rows, today's count and the time until it starts again.
    void RefreshEnergyPart();

private:
    void RefreshBtnSendAndGain();

    base::OwnerScope listeners_;
    base::Subscription countdown_;
};

// Players whom the server recommends, and the search for a player by the id code.
class UI_AddFriendsTab : public UI_AddFriendsTabBase {
public:
    void Init();
    void Refresh();

private:
    using Users = std::vector<client::Ref<client::UserBaseInfo>>;
    enum class Result { Recommended, Found };

    void LoadRecommended(bool isRefresh);
    void InitBtnRefresh();
    client::Task<> Find();
    void Show(Users users);
    void AddButton(UI_ComSliceItem& row);

    Users users_;
    int load_ = 0; // the latest; replies to earlier ones are dropped
    base::Subscription countdown_;
    base::OwnerScope search_;
};

// The players who want to become friends.
class UI_FriendRequestsTab : public UI_FriendRequestsTabBase {
public:
    void Rfs();
};

class UI_BlacklistTab : public UI_BlacklistTabBase {
public:
    void Refresh();
};

} // namespace platform::ui::Social
