// Only the server unlocks levels. This asks it to, when a locked level's conditions hold, and hands out the result.
// The wishes of one frame share a request, and one request is in flight at a time.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"
#include "client/services/FrameBatch.h"

#include <vector>

namespace network {
template <class M>
class Reply;
}
namespace protocol {
struct TryUnlockLevelS2C;
}

namespace client {

class LevelUnlocker final : public UnlockerBase {
public:
    using Callback = Delegate<void(bool hasUnlocked)>;

    void RequestTryUnlockLevel(Callback callback = {});

private:
    void InitWithDefine() override;
    void OnUnInit() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
    void Send();
    void ReceiveTryUnlockLevel(const network::Reply<protocol::TryUnlockLevelS2C>& reply);
    static bool ApplyUnlockedLevels(const std::vector<int32_t>& levelIDs);

    std::vector<Callback> callbacks_;
    bool isWanted_ = false;
    bool isRequesting_ = false;
    FrameBatch batch_{Bind<&LevelUnlocker::Send>(this)};
};

} // namespace client
