// An asset kept as raw bytes: texts, tables, binary data.
#pragma once

#include "base/Object.h"

#include <string>

namespace platform {

struct TextAsset final : base::Object {
    explicit TextAsset(std::string bytes) : Bytes(std::move(bytes)) {}
    std::string Bytes;
};

} // namespace platform
