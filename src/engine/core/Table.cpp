/*
 * Implements the look-up by key and the collection interface.
 */
#include "engine/core/Table.h"

namespace engine {

const base::Value& Table::operator[](const std::string& key) const {
    // Static, so that the reference returned for a missing key stays valid after the call.
    static const base::Value none{};
    const base::Value* found = values_.Find(key);
    return found ? *found : none;
}

std::mutex& Table::SyncRoot() {
    static std::mutex root;
    return root;
}

void Table::CopyTo(std::span<base::Value>, int32_t) const {
    throw base::NotSupportedException("A table can't be copied into a list.");
}

} // namespace engine
