// An asset that is read as it was packaged: texts, tables, bytes.
#pragma once

#include "base/Object.h"

#include <string>

namespace platform {

struct TextAsset final : base::Object {
    explicit TextAsset(std::string bytes) : Bytes(std::move(bytes)) {}
    std::string Bytes;
};

} // namespace platform
