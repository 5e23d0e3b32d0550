// The relic shop's window: the player inspects, buys and re-rolls relics.
#pragma once

#include "client/ui/battle/rooms/RoomView.h"

namespace platform::ui::BattleRoom {
class UI_GoodsItem;
class UI_ShopRoomView;
} // namespace platform::ui::BattleRoom

namespace client {

class RelicRoomView final : public RoomView {
public:
    bool IsFreeShop() const { return isFreeShop_; }
    // Also known while the window opens.
    bool IsFirstRelicFree() const { return PriceOf(0).original == 0; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void TakeOffer(int32_t index) override;
    void OnSelected(const engine::Table& args) override;
    void OnRegenerated(int32_t index) override;
    void OnPurchasingFinished(const GoodsList& purchased) override;

    void ShowGoods();
    void RefreshPrice();
    bool CanReroll(int32_t index) const;
    Maybe<ui::BattleRoom::UI_GoodsItem> ItemAt(int32_t index) const;
    void OnGoodsItemClickCall(ui::EventContext& context);
    void OnBuyBtnCall(int32_t index);
    void OnDiceBtnCall(int32_t index);
    void OnExitCall();

    Maybe<ui::BattleRoom::UI_ShopRoomView> main_;
    Maybe<ui::BattleRoom::UI_GoodsItem> lastClickedGoodsItem_;
    bool isFreeShop_ = false;
};

} // namespace client
