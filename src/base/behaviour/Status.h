// The result of a behaviour-tree node. A condition may simply return true or false.
#pragma once

#include <concepts>
#include <cstdint>

namespace base::behaviour {

class Status {
public:
    static const Status Invalid; // no tree; in Exit: the node was aborted
    static const Status Success;
    static const Status Failure;
    static const Status Running;

    constexpr Status() = default;
    template <std::same_as<bool> B>
    constexpr Status(B isSuccess) : Status(isSuccess ? Success : Failure) {}

    friend constexpr bool operator==(Status, Status) = default;

private:
    explicit constexpr Status(int value) : value_(static_cast<uint8_t>(value)) {}
    uint8_t value_ = 0;
};

inline constexpr Status Status::Invalid = Status(0);
inline constexpr Status Status::Success = Status(1);
inline constexpr Status Status::Failure = Status(2);
inline constexpr Status Status::Running = Status(3);

} // namespace base::behaviour
