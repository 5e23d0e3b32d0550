// The healer's window: the first heal is free, further ones cost silver. A hero at full life gets a relic instead.
#pragma once

#include "client/ui/battle/rooms/RoomView.h"

namespace platform::ui::BattleRoom {
class UI_HealRoomView;
}

namespace client {

class HealRoomView final : public RoomView {
private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void TakeOffer(int32_t index) override;
    void OnSelected(const engine::Table& args) override;
    void OnRegenerated(int32_t) override { ShowFreeRelic(); }

    void ShowFreeRelic();
    void HealPlayer();
    void OnAcceptBtnCall();

    Maybe<ui::BattleRoom::UI_HealRoomView> main_;
    bool isGift_ = false;
};

} // namespace client
