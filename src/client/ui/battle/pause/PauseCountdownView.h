// Counts down before a paused fight goes on. The run stays paused while it is open.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class PauseCountdownView final : public FGUIBase {
public:
    static void Show();

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnShow() override;
    void OnHide() override;
    Task<> DelayContinue();
};

} // namespace client
