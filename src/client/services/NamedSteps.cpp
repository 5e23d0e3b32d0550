/*
 * Keeps a table of steps keyed by name and data type. Static initialisers fill it through Add, and
 * Run calls the steps in the listed order.
 */
#include "client/services/NamedSteps.h"

#include "platform/loop/Loop.h"

#include <map>
#include <typeindex>
#include <utility>

namespace client::named_steps {

namespace {

// Filled during static initialisation; never freed.
auto& AllSteps() {
    // Created on first use, so Add works whichever source file is initialised first.
    static auto* const steps = new std::map<std::pair<std::string_view, std::type_index>, Step>();
    return *steps;
}

} // namespace

bool Add(std::string_view name, const std::type_info& dataType, Step step) {
    // A key that is already taken keeps its first step, and the result is false.
    return AllSteps().insert({{name, dataType}, step}).second;
}

void Run(std::initializer_list<std::string_view> names, const std::type_info& dataType, const void* data) {
    // The lookup is inside the fence because at() throws for a name that isn't registered with
    // this data type.
    for (const std::string_view name : names)
        platform::Loop::Fence(name, [&] { AllSteps().at({name, dataType})(data); });
}

} // namespace client::named_steps
