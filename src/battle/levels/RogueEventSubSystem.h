// What a room offers at its start and once it is cleared.
#pragma once

#include "battle/shell/GameSystemBase.h"

namespace config {
enum class RoomClearEvent : int32_t;
}

namespace battle {

class RogueEventSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::RogueEvent;

    bool hasStartEventThisRoom = false;

    void Initialize() override { Register<&RogueEventSubSystem::OnRoomStartEvent>(GameEventDef::RoomStartEvent); }

    // Whether the cleared room has an event, and which; the status is then ClearEvent.
    bool InitClearEvents(RoomClearEvent& /*type*/, int32_t& /*eventID*/) { return false; }
    bool AreAllEventsFinished(bool /*includeRoomChallenges*/) const { return true; }
    bool HasFinishedClearEvent() const { return true; }
    void DestroyShopKeeper() {}

private:
    void OnRoomStartEvent();
};

} // namespace battle
