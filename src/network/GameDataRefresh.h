// Reads anew what changes without the client's doing: energy, shops, daily quests and the like. Everybody asks as often
// as he likes; what is asked for during a frame goes out as one request at its end.
//
//   GameDataRefresh refresh_{Bind<&PlayerController::OnRefreshed>(this)};       hands each part to its feature
//
//   refresh_.Ask(GameDataRefreshType::RefreshEnergy);
//   refresh_.Ask(GameDataRefreshType::RefreshShop, {.shopIds = {3, 4}});
//   refresh_.Ask(GameDataRefreshType::RefreshAutoCombatEvent, {.done = Bind<&AfkEventView::Close>(this)});
//
// After each refresh, EventDef::OnRefreshGameData is raised.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "protocol/Types.h"

#include <cstdint>
#include <vector>

namespace protocol {
struct RefreshGameDataS2C;
}

namespace network {

struct RefreshOptions {
    bool isForce = false;         // the player waits for it, behind a mask
    std::vector<int32_t> shopIds; // these too; forces it. The last ones asked for count.
    // Called once: after the next refresh, or when the server refuses this one. Whoever waits has to go on.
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
    void Answer(uint32_t lastRequest);

    const base::Delegate<void(const protocol::RefreshGameDataS2C&)> apply_;
    // Of the next request.
    int32_t types_ = 0;
    bool isForce_ = false;
    std::vector<int32_t> shopIds_;
    uint32_t request_ = 1;

    std::vector<Waiting> waiting_; // in the order of asking
    base::OwnerScope scope_;
};

} // namespace network
