// Four numbers that a table may contain.
#pragma once

#include <cstdint>
#include <span>

namespace base {
struct FieldInfo;
}

namespace config {

struct Fixed {
    int32_t S = 0;
    int32_t I = 0;
    int32_t F = 0;
    int32_t N = 0;

    static std::span<const base::FieldInfo> DescribeFields();
};

} // namespace config
