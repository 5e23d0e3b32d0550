// The world channel's page, and the keypad on which the player picks another channel.
#pragma once

#include "client/features/social/chat/views/ChatMsgList.h"
#include "ui/Social.h"

#include <functional>

namespace platform::ui::Social {

class UI_BtnNumber : public UI_BtnNumberBase {
public:
    void Refresh(int32_t number, std::function<void(int32_t)> onClick);
};

class UI_ChannelInputPopup : public UI_ChannelInputPopupBase {
public:
    void Init(const std::function<void(int32_t)>& onNumber, EventHandler onBackspace, EventHandler onConfirm);
};

class UI_ComChannelInput : public UI_ComChannelInputBase {
public:
    void Refresh();
    void OnSwitchWorldChannel();
    void UpdateText(const std::string& text);
    void ClearText() { m_TextInputer->Clear(); }
};

class UI_ComWorldChannel : public UI_ComWorldChannelBase {
public:
    void Refresh();
    // The player has changed to this page.
    void OnSwitch() { ReadAll(); }

protected:
    void OnConstruct() override;

private:
    void ReadAll();
    void RefreshUnread();
    void CheckIsUnlockWorldChannel();
    void OnBtnSendClick();

    void OnBtnChannelInputerClick();
    void OnShowingChannelInputerClickView(EventContext& context);
    void OnPlayerInputWorldChannel();
    void OnClickChannelInputerNumberButton(int32_t number);
    void OnClickChannelInputerBackspaceButton();
    void OnClickChannelInputerConfirmButton();

    client::ChatMsgList messages_;
    int32_t curInputChannel_ = 0; // as keyed in; 0: nothing yet
};

} // namespace platform::ui::Social
