// Reports the outcome of every entry check and login attempt, for diagnosing failed start-ups.
#pragma once

#include "base/OwnerScope.h"
#include "engine/core/Singleton.h"

namespace client {

class TrackDebugManager final : public engine::Singleton<TrackDebugManager, engine::InClient> {
private:
    void OnInitialize() override;

    base::OwnerScope scope_;
};

} // namespace client
