// The ears in the world: sounds at a place are as loud as it is near to them.
#pragma once

#include "platform/scene/Behaviour.h"

namespace platform {

class AudioListener final : public Behaviour {};

} // namespace platform
