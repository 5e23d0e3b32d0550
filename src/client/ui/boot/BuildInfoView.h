// The build's version on the screens of the start-up. A tap on it unfolds all there is to know, and copies it.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::PreLoad {
class UI_BuildInfo;
}

namespace client {

class BuildInfoView final : public FGUIBase {
public:
    // Not for this view.
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(platform::ui::Component& pane) override;
    void OnShow() override;
    void OnTap(platform::ui::EventContext& context);
    void OnTxtVersionClick(bool isOn);

    Maybe<platform::ui::PreLoad::UI_BuildInfo> info_;
    bool isOn_ = false;
};

} // namespace client
