/*
 * Remembers how to release each client singleton, in order of creation.
 */
#include "engine/core/Singleton.h"

#include <vector>

namespace engine {

namespace {

std::vector<void (*)()>& ClientSingletons() {
    static auto* const releases = new std::vector<void (*)()>();
    return *releases;
}

} // namespace

void InClient::NoteCreated(void (*release)()) {
    // A singleton created again after its release moves to the end, and is listed once.
    std::erase(ClientSingletons(), release);
    ClientSingletons().push_back(release);
}

void InClient::ReleaseAll() {
    // Releasing a singleton may create another one.
    while (!ClientSingletons().empty()) {
        const auto release = ClientSingletons().back();
        // Removed before the call, because release() may append another entry.
        ClientSingletons().pop_back();
        release();
    }
}

} // namespace engine
