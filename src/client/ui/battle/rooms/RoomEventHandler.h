// The client's side of a room's events: it opens and closes the keepers' windows, shows their lines and switches camera
// and HUD. When the room is done it saves the run, and then shows the gate or the result.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "engine/core/Table.h"
#include "framework/mvc/BaseController.h"

namespace battle {
class ICreatureInfo;
enum class RogueEventStage : int32_t;
} // namespace battle

namespace client {

struct ShowNpcDialogArgs;

class RoomEventHandler final : public BaseController<RoomEventHandler> {
public:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

private:
    void OnRogueEvent(int32_t eventIndex, battle::RogueEventStage stage, engine::Table* args);
    static void OnShopKeeperShow(int32_t eventIndex, bool inRange, int32_t eventCount);
    static void OnKeeperReached(int32_t eventIndex);
    void HandlePurchasingResults(int32_t eventIndex, const engine::Table& args);
    void ShopKeeperLeaveCall(battle::ICreatureInfo* keeper);
    void HandleEventFinished();
    static void ShowNPCDialog(int32_t eventIndex, const ShowNpcDialogArgs& args);

    void OnRequestShowingGate();
    void OnSaveFightCallAfterRoomCleaned(int32_t floor) const;

    bool passed_ = false; // clearing this room wins the run
    OwnerScope listeners_;
    OwnerScope run_; // ends when the next run boots
    Subscription farewell_;
};

} // namespace client
