// Who plays.
#pragma once

#include "client/Names.h"
#include "framework/mvc/BaseController.h"

#include <cstdint>

namespace client {

class PlayerController final : public BaseController<PlayerController> {
public:
    int64_t PlayerID = 0; // 0 before the login
};

} // namespace client
