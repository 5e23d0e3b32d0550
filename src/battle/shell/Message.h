// A message type: its number, its name and its arguments.
//
//   static constexpr Message<void(int32_t choiceIndex)> StoryChoice{36, "StoryChoice"};
//
// The arguments and handlers are checked against the signature at compile time. A handler may take a base class of an
// argument.
#pragma once

#include "base/Delegate.h"

#include <cstdint>
#include <string_view>

namespace battle {

template <class Signature>
struct Message;

template <class... Args>
struct Message<void(Args...)> {
    using Handler = base::Delegate<void(Args...)>;

    int32_t id;
    std::string_view name;
};

} // namespace battle
