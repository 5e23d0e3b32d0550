// Refreshes data that changes on the server by itself: energy, shops, daily quests and so on. All refreshes requested
// during a frame are sent as one request at its end.
//
//   GameDataRefresh refresh_{&ApplyRefresh};       distributes the reply to the features
//
//   refresh_.Ask(GameDataRefreshType::RefreshEnergy);
//   refresh_.Ask(GameDataRefreshType::RefreshShop, {.shopIds = {3, 4}});
//   refresh_.Ask(GameDataRefreshType::RefreshAutoCombatEvent, {.done = Bind<&AfkEventView::Close>(this)});
//
// After each refresh, EventDef::OnRefreshGameData is raised. A failed refresh is repeated with the next heartbeats.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "network/HeartbeatRetry.h"
#include "protocol/Types.h"

#include <cstdint>
#include <vector>

namespace protocol {
struct RefreshGameDataS2C;
}

namespace network {

struct RefreshOptions {
    bool isForce = false;         // shows the waiting mask
    std::vector<int32_t> shopIds; // also refresh these shops; implies isForce. The last list wins.
    // Called once: after the next refresh, or when the server rejects this one.
    base::Action done;
};

class GameDataRefresh {
public:
    explicit GameDataRefresh(base::Delegate<void(const protocol::RefreshGameDataS2C&)> apply);

    void Ask(protocol::GameDataRefreshType types, RefreshOptions options = {});

private:
    struct Waiting {
        uint32_t request;
        base::Action done;
    };

    void Send();
    void AskAgain();
    void Answer(uint32_t lastRequest);

    const base::Delegate<void(const protocol::RefreshGameDataS2C&)> apply_;
    // State of the next request.
    int32_t types_ = 0;
    bool isForce_ = false;
    std::vector<int32_t> shopIds_;
    uint32_t request_ = 1;

    std::vector<Waiting> waiting_; // in request order
    int32_t failedTypes_ = 0;
    HeartbeatRetry retry_{base::Bind<&GameDataRefresh::AskAgain>(this)};
    base::OwnerScope scope_;
};

} // namespace network
