// A message of the battle's bus: its number, its name, and what it carries.
//
//   static constexpr Message<void(int32_t choiceIndex)> StoryChoice{36, "StoryChoice"};
//
// What is sent, and who hears it, is checked against the signature while compiling. A handler may take a base class of
// what the message carries.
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
