// What the brochure tells about a kind of monster that was caught.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class MonsterBrochureInfo final : public FGUIBase {
public:
    static void Show(int32_t manualID);

private:
    void OnShow() override;
};

} // namespace client
