// Everything of the engine that has a number. Numbers ascend in the order of creation, which is the order in which
// actors, components and bodies are walked; only that order may matter, never the number itself.
#pragma once

#include "base/Context.h"

#include <cstdint>

namespace engine {

class Identified : public base::ContextObject {
public:
    const int32_t ID;

protected:
    Identified() : ID(static_cast<int32_t>(OwningContext().NextId())) {}
};

} // namespace engine
