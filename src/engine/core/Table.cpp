#include "engine/core/Table.h"

namespace engine {

const base::Value& Table::operator[](const std::string& key) const {
    static const base::Value none{};
    const base::Value* found = values_.Find(key);
    return found ? *found : none;
}

} // namespace engine
