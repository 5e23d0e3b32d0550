// What a strengthening that gained a level has changed, row by row.
#pragma once

#include "client/features/heroes/equipment/EquipData.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "client/ui/common/RowCascade.h"

namespace platform::ui::Forge {
class UI_EquipmentStrengthenSuccessPopup;
}

namespace client {

class EquipmentStrengthenSuccessPopup final : public FGUIBase {
public:
    static void Show(EquipData& before, EquipData& after);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void ShowRows(const EquipData& before, const EquipData& after);

    Maybe<ui::Forge::UI_EquipmentStrengthenSuccessPopup> main_;
    HostedEffect light_;
    RowCascade rows_;
};

} // namespace client
