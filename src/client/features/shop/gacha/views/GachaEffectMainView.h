// The capsule machine at work, for a moment, before the results of a draw.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class GachaEffectMainView final : public FGUIBase {
public:
    // `closeCall` always runs, once.
    static void Show(Action closeCall);

    void CloseSelf() override;
    // It can't be cut short.
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnShow() override;
    void OnHide() override;

    Action closeCall_;
};

} // namespace client
