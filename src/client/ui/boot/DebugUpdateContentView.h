// For developers: a text to confirm before the client goes on.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class DebugUpdateContentView final : public FGUIBase {
public:
    static void Show(std::string content, Action confirmCall);
    using FGUIBase::Show;

private:
    void OnBind(platform::ui::Component& pane) override;
    void OnShow() override;
    void Confirm();
};

} // namespace client
