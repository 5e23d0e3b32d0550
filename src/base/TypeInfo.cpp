/*
 * Concatenates two field lists in order; offsets are copied unchanged, relative to one record
 * start.
 */
#include "base/TypeInfo.h"

namespace base {

std::vector<FieldInfo> JoinFields(std::span<const FieldInfo> first, std::span<const FieldInfo> then) {
    std::vector<FieldInfo> all(first.begin(), first.end());
    all.insert(all.end(), then.begin(), then.end());
    return all;
}

} // namespace base
