// The suits, or the sort orders, that the equipment bag can be narrowed down to.
#pragma once

#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/Hero.h"

#include <vector>

namespace client {

class EquipmentSiftPopupView final : public FGUIBase {
public:
    static void Show(bool isSuit, config::EquipType type);
    // Also applies the chosen filter to the bag.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    std::vector<EquipmentSift> SuitSifts(config::EquipType type) const;
    std::vector<EquipmentSift> SortSifts() const;
    void Choose(const EquipmentSift& sift);

    Maybe<ui::Hero::UI_EquipmentSiftPopup> main_;
    bool isSuit_ = false;
};

} // namespace client

namespace platform::ui::Hero {

class UI_BtnEquipmentSift : public UI_BtnEquipmentSiftBase {
public:
    void Refresh(const client::EquipmentSift& sift, bool isSelected);
};

} // namespace platform::ui::Hero
