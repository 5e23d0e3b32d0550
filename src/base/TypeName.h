// Names of types as log lines and registries print them.
#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

namespace base {

namespace detail {
template <class T>
constexpr std::string_view PrettyType() {
    return __PRETTY_FUNCTION__;
}
std::string_view CutTypeName(std::string_view prettyFunction);
std::string_view ShortName(std::string_view fullName);
} // namespace detail

// "battle::Creature" for the type Creature of namespace battle.
template <class T>
std::string_view FullTypeName() {
    static const std::string_view name = detail::CutTypeName(detail::PrettyType<T>());
    return name;
}

// "Creature"
template <class T>
std::string_view TypeName() {
    static const std::string_view name = detail::ShortName(FullTypeName<T>());
    return name;
}

// The same for a run-time type: TypeName(typeid(*creature)).
const std::string& FullTypeName(const std::type_info& type);
const std::string& TypeName(const std::type_info& type);

} // namespace base
