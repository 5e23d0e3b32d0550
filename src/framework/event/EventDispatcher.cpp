/*
 * Holds the table from event names to listener lists, without knowing the argument types. The
 * header's templates look up a list here, compare its signature and only then cast it to the typed
 * list. An entry appears with the first listener and is dropped when the last one is removed.
 */
#include "framework/event/EventDispatcher.h"

#include "base/Text.h"

#include <unordered_map>

namespace framework::detail {

namespace {

struct Hash {
    using is_transparent = void;
    // Together with equal_to<>, this allows lookups by string_view without building a string.
    size_t operator()(std::string_view name) const { return std::hash<std::string_view>()(name); }
};
using Router = std::unordered_map<std::string, std::unique_ptr<Listeners>, Hash, std::equal_to<>>;

// Never destroyed, because owners may still unregister listeners during process exit.
Router& Events() {
    static Router* const events = new Router();
    return *events;
}

} // namespace

Listeners* FindListeners(std::string_view event) {
    const auto found = Events().find(event);
    return found == Events().end() ? nullptr : found->second.get();
}

Listeners* AddListeners(std::string_view event, std::unique_ptr<Listeners> listeners) {
    // The key is a copy of the name. The returned pointer survives rehashing, because the table
    // owns the list through a unique_ptr, and stays valid until DropListeners.
    return Events().emplace(event, std::move(listeners)).first->second.get();
}

void DropListeners(std::string_view event) {
    const auto found = Events().find(event);
    // Extract the entry before destroying it: the destructors of its handlers may access the table.
    if (found != Events().end()) Events().extract(found);
}

// A signature holds a function, so the type names are only requested once a call has failed.
void ThrowCannotAdd(std::string_view event, const Signature& current, const Signature& added) {
    throw EventException("Try to add not correct event " + std::string(event) + ". Current type is " +
                         std::string(current.name()) + ", adding type is " + std::string(added.name()));
}

void ThrowCannotRemove(std::string_view event, const Signature& current, const Signature& removed) {
    throw EventException(base::Format("Remove listener {0}\" failed, Current type is {1}, adding type is {2}.", event,
                                      current.name(), removed.name()));
}

void ThrowCannotTrigger(std::string_view event) {
    throw EventException("TriggerEvent " + std::string(event) + " error: types of parameters are not match.");
}

} // namespace framework::detail
