// Rows of players with buttons.
#pragma once

#include "client/features/social/friends/views/UserRow.h"

#include <functional>

namespace platform::ui::Social {

class UI_ComSliceItem : public UI_ComSliceItemBase {
public:
    // `addButtons` adds what can be done with the player.
    void Refresh(const client::Ref<client::UserBaseInfo>& user,
                 const std::function<void(UI_ComSliceItem& row)>& addButtons);
    const client::Ref<client::UserBaseInfo>& UserInfo() const { return m_MainInfo->UserInfo(); }

    template <class Button>
    client::Maybe<Button> AddButton() {
        return m_ListFuncBtn->AddItemFromPool(Button::URL)->template As<Button>();
    }
};

// Collects the energy that a friend has sent. With nothing to do it looks disabled, but still takes taps.
class UI_BtnGetEnergy : public UI_BtnGetEnergyBase {
public:
    void Refresh(int64_t friendID);

private:
    void GetEnergy();

    int64_t playerUID_ = 0;
};

class UI_BtnGiveEnergy : public UI_BtnGiveEnergyBase {
public:
    void Refresh(int64_t friendID);

private:
    void SendEnergy();

    int64_t playerUID_ = 0;
};

// A friend in the list of those to chat with.
class UI_ComFriendSlot : public UI_ComFriendSlotBase {
public:
    void Refresh(const client::Ref<client::UserBaseInfo>& user);
    const client::Ref<client::UserBaseInfo>& Data() const { return data_; }

private:
    client::Ref<client::UserBaseInfo> data_;
};

} // namespace platform::ui::Social
