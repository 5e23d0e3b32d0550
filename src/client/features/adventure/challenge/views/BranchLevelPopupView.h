// Tells at the start of a run what is special about its level. The run is paused meanwhile.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class BranchLevelPopupView final : public FGUIBase {
public:
    // Does nothing for a level without descriptions.
    static void Show(int32_t levelID);

private:
    void OnShow() override;
};

} // namespace client
