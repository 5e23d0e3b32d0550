// An engine object with an id. Ids ascend in order of creation, which is the order in which actors, components and
// bodies are iterated. Only this order may matter, never the id's value.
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
