// What a reward for many draws may be.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class DrawTimesRewardView final : public FGUIBase {
public:
    // `idx` is a position in the group's list of draws.
    static void Show(int32_t idx);

private:
    void OnShow() override;
};

} // namespace client
