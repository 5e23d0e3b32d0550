// The screen on which a piece of equipment is strengthened with other pieces and with fodder.
#pragma once

#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Forge {
class UI_EquipStrengthenMain;
}

namespace client {

class EquipmentStrengthenView final : public FGUIBase {
public:
    static void Show(EquipData& piece);

    bool OnEscapeButtonDown() override;
    // Not while a result is playing.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void TriggerGuideOnResume() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void Refresh();
    void RefreshLevel();
    void RefreshEquipIcon();
    void RefreshStrengthenBag();
    void RefreshAttributeList();
    void RefreshStrengthenTips();
    void RefreshButton();

    void OnClickBagItemCallback(StuffData* item, int32_t count);
    void QuickPut();
    void RequestStrengthen();
    void ReallyRequestStrengthen();
    void ReceiveStrengthen(EquipData& after);
    Task<> PlayEquipStrengthenAnim(Ref<EquipData> before, Ref<EquipData> after);

    void ShowInfoPopup(StuffData& item);
    void CloseAllGoodsPopup();
    void CloseGoodsPopup(ui::EventContext& context);
    void OnEquipmentLockCallback(const EquipData& piece);

    Maybe<ui::Forge::UI_EquipStrengthenMain> main_;
    Ref<EquipData> equip_;
    int32_t addLv_ = 0; // levels that the materials would add
    double lastPreviewExp_ = 0;
    config::Quality quickRule_{}; // the best quality that the quick selection takes
};

} // namespace client
