// All that the draw shop may give, the best first.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class RewardPoolView final : public FGUIBase {
public:
    static void Show();

private:
    void OnShow() override;
};

} // namespace client
