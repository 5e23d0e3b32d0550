// Starts every red-dot handler after the login, by name, and ends them at a restart.
#pragma once

#include <memory>
#include <vector>

namespace client {

class RedPointHandler;

class RedPointHandlerManager {
public:
    RedPointHandlerManager();
    ~RedPointHandlerManager();

    void Initialize();
    void Uninitialize();

private:
    std::vector<std::unique_ptr<RedPointHandler>> handlers_;
};

} // namespace client
