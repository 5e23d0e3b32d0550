// The windows that only frame one item's card.
#pragma once

#include "client/features/heroes/cards/SkillStonePopup.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class RetinueBase;

class GeneralEquipmentPopupView final : public FGUIBase {
public:
    // An owned piece, a fixed one, or the preview of one that has yet to be rolled.
    static void Show(StuffData* stuff);

private:
    void OnShow() override;
    void ShowUnrolled(ui::General::UI_GeneralEquipmentPopup& main, StuffData& stuff);
};

// Also for weapons.
class GeneralSkillStonePopupView final : public FGUIBase {
public:
    using ButtonTypes = ui::General::UI_SkillStonePopup::ButtonTypes;

    static void Show(StuffData* stuff, std::optional<ButtonTypes> buttons = {}, bool isAnother = false);

private:
    void OnShow() override;
};

class GeneralRetinuePopup final : public FGUIBase {
public:
    static void Show(RetinueBase& retinue, int32_t modifyIndex = 0, bool showButton = false,
                     bool showResetButton = false);

private:
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh();
};

class RelicPopupInfoView final : public FGUIBase {
public:
    static void ShowRelicInfo(int32_t relicID);

private:
    void OnShow() override;
};

} // namespace client
