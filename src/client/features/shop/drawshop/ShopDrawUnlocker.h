// Announces that the draw shop opens.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"

namespace client {

class ShopDrawUnlocker final : public UnlockerBase {
public:
    bool ShopDrawUnlockState = false;

private:
    void InitWithDefine() override;
};

} // namespace client
