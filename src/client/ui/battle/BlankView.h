// An empty window above all others. A developer console opens it so that the game's windows take no input.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class BlankView final : public FGUIBase {
public:
    static void Show();
};

} // namespace client
