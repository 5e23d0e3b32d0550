// Two weapons or two skill stones side by side. The command TurnOnReplaceBtnInGeneralCompareView, with an Action, adds
// a replace button to the right one.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_GeneralCompareView;
}

namespace client {

class StuffData;

class GeneralCompareView final : public FGUIBase {
public:
    static void Show(StuffData& left, StuffData& right);
    // On the left is what the fighting hero wears in that slot. Logs and opens nothing if the slot is empty.
    static void ShowFightHeroStuffCompareTo(StuffData& right);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;

    Maybe<ui::General::UI_GeneralCompareView> main_;
};

} // namespace client
