// Shows what the new morph level of an item has changed.
#pragma once

#include "client/features/heroes/morph/IMorphable.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "client/ui/common/RowCascade.h"

namespace platform::ui::Morph {
class UI_MorphSuccessWnd;
}

namespace client {

class MorphSuccessView final : public FGUIBase {
public:
    // `closeCall` runs when the window closes.
    static void Show(IMorphable& stuff, Action closeCall);
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void ShowRows(const IMorphable& stuff);
    void StartRows();

    Maybe<ui::Morph::UI_MorphSuccessWnd> main_;
    Action closeCall_;
    HostedEffect resetEffect_;
    RowCascade rows_;
};

} // namespace client
