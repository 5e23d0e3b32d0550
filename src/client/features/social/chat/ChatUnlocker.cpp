// Tells the server when private chat may open.
#include "battle/config/ConfigData.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "config/records/ChatSetDefine.h"
#include "network/NetManager.h"

namespace client {

namespace {

// Registers the unlock condition from the private chat settings and passes its trigger on to the
// server, without changing any state here.
class ChatUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
};

} // namespace

UNLOCKER(ChatUnlocker)

void ChatUnlocker::InitWithDefine() {
    constexpr int32_t PrivateChatRow = 1;
    const auto& settings = battle::ConfigData().ChatSet;
    // Index 1 is the second row, so the table needs at least two. With fewer, no condition is
    // registered.
    if (settings.Count() > PrivateChatRow) RegisteredTypes.Add(settings[PrivateChatRow].UnlockCondition);
}

// The server decides.
void ChatUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    network::NetManager::Send<protocol::MessageID::UnlockPrivateChat>();
}

} // namespace client
