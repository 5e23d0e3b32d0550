// The relic swapper's window: the player puts relics into slots, pays, and gets others for them, once.
#pragma once

#include "client/ui/battle/rooms/RelicSlots.h"
#include "client/ui/battle/rooms/RoomView.h"

namespace client {

class RelicChangeView final : public RoomView {
public:
    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnParamSet() override { RefreshCost(); }
    void OnSelected(const engine::Table& args) override;

    void RefreshCost();
    void SetPurchaseParam();
    void StartChanging();
    void OnExitCall();

    Maybe<ui::BattleRoom::UI_WndChangeRoom> main_;
    Ref<RelicSlots> slots_;
    int32_t changeCount_ = 0; // the relics in the slots at the last tap on the change button
};

} // namespace client
