// The layer of floating numbers. It shows one figure for each CreateNumeric event and keeps those of one owner apart.
#pragma once

#include "client/ui/battle/hud/BattleFigureItem.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class BattleFigureView final : public FGUIBase {
public:
    static void Show();

    // Runs once a frame, after the scene and the camera have moved.
    void LateUpdate();
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnShow() override;
    void OnHide() override;
    void OnCreateNumeric(const BattleFigureDesc& desc);
    void MakeRoomFor(const BattleFigureItemBase& figure, float pushFactor);

    std::vector<std::unique_ptr<BattleFigureItemBase>> activeItems_; // the oldest first
};

} // namespace client
