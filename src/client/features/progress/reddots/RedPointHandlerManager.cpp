/*
 * Holds a process-wide table of handler descriptions, filled before the login, and builds live
 * handlers from it whenever Initialize runs.
 */
#include "client/features/progress/reddots/RedPointHandlerManager.h"

#include "client/features/progress/reddots/RedPointHandler.h"

#include <map>

namespace client {

namespace {

// Filled during static initialisation; never freed.
std::multimap<std::string_view, RedPointHandler::Description>& RedPointDescriptions() {
    // A function-local static exists by the first registration, whatever order the source files
    // are initialised in.
    static auto* const descriptions = new std::multimap<std::string_view, RedPointHandler::Description>();
    return *descriptions;
}

} // namespace

bool RegisterRedPointHandler(std::string_view name, RedPointHandler::Description describe) {
    RedPointDescriptions().emplace(name, describe);
    return true;
}

RedPointHandlerManager::RedPointHandlerManager() = default;
RedPointHandlerManager::~RedPointHandlerManager() = default;

void RedPointHandlerManager::Initialize() {
    // Without this, a second call would leave two handlers for each description.
    Uninitialize();
    for (const auto& [name, describe] : RedPointDescriptions())
        handlers_.emplace_back(std::make_unique<RedPointHandler>())->OnInitialize(describe);
}

void RedPointHandlerManager::Uninitialize() {
    handlers_.clear();
}

} // namespace client
