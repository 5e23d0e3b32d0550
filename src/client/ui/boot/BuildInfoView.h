// Shows the build's version on the start-up screens. A tap unfolds the details and copies them.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::PreLoad {
class UI_BuildInfoBase;
}

namespace client {

class BuildInfoView final : public FGUIBase {
public:
    static void Show();

    // Not for this view.
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(platform::ui::Component& pane) override;
    void OnShow() override;
    void OnTap(platform::ui::EventContext& context);
    void OnTxtVersionClick(bool isOn);

    Maybe<platform::ui::PreLoad::UI_BuildInfoBase> info_;
    bool isOn_ = false;
};

} // namespace client
