#include "base/TypeName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace base {

namespace detail {

// GCC prints "... [with T = X; std::string_view = ...]", Clang "... [T = X]".
std::string_view CutTypeName(std::string_view text) {
    const size_t start = text.find("T = ") + 4;
    int depth = 0;
    size_t end = start;
    for (; end < text.size(); end++) {
        const char c = text[end];
        if (c == '<' || c == '(' || c == '[') depth++;
        if (depth == 0 && (c == ';' || c == ']')) break;
        if (c == '>' || c == ')' || c == ']') depth--;
    }
    return text.substr(start, end - start);
}

std::string_view ShortName(std::string_view name) {
    int depth = 0;
    for (size_t i = name.size(); i > 0; i--) {
        const char c = name[i - 1];
        if (c == '>') depth++;
        if (c == '<') depth--;
        if (depth == 0 && c == ':') return name.substr(i);
    }
    return name;
}

} // namespace detail

namespace {

struct Names {
    std::string full;
    std::string plain;
};

const Names& NamesOf(const std::type_info& type) {
    static std::mutex mutex;
    static std::unordered_map<std::type_index, Names> names;
    const std::lock_guard lock(mutex);
    auto [at, isNew] = names.try_emplace(type);
    if (isNew) {
        int status = 0;
        char* full = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
        at->second.full = status == 0 ? full : type.name();
        at->second.plain = detail::ShortName(at->second.full);
        std::free(full);
    }
    return at->second;
}

} // namespace

const std::string& FullTypeName(const std::type_info& type) {
    return NamesOf(type).full;
}
const std::string& TypeName(const std::type_info& type) {
    return NamesOf(type).plain;
}

} // namespace base
