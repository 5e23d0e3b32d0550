// The board of promotions: a label for each, and the picture and link of the selected one.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <string>

namespace platform::ui::ActivityView {
class UI_ExposurePositionMain;
}

namespace client {

class ExposurePositionMain final : public FGUIBase {
public:
    static void Show();
    // The address to open. A page that asks for the game's id also gets the player's identity, over https only.
    static std::string LinkFor(const std::string& url);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh();
    void Select(int32_t index);
    void Goto();

    int32_t selected_ = 0;
    Maybe<ui::ActivityView::UI_ExposurePositionMain> main_;
};

} // namespace client
