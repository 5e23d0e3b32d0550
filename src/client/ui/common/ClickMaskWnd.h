// Blocks all touches while something is shown that must not be interrupted.
//
//   const Subscription mask = ClickMaskWnd::ShowWhile();      in a coroutine: lifted on every way out
#pragma once

#include "base/Subscription.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class ClickMaskWnd : public FGUIBase {
public:
    static void Show();
    // Does nothing while a handle of ShowWhile is alive.
    static void Close();
    // The mask stays until the last handle is dropped.
    [[nodiscard]] static Subscription ShowWhile();

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
};

} // namespace client
