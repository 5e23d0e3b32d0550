// The track of the account's levels: what each one unlocks, and its rewards.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::AdventureLv {
class UI_AdventureLvMainNew;
}

namespace client {

class AdventureLvNewView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Close();

    Maybe<ui::AdventureLv::UI_AdventureLvMainNew> main_;
};

} // namespace client
