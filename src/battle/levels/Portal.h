// A side door of a room that leads into a rift or out of one.
#pragma once

#include "base/Multicast.h"
#include "battle/Names.h"
#include "battle/shell/IPortalDoll.h"
#include "battle/shell/ShowTypes.h"
#include "engine/core/Component.h"

namespace engine {
class Body;
class StaticRigidbody;
} // namespace engine

namespace battle {

class Portal final : public Component {
public:
    // Raised with the portal's index when the local player enters or leaves the open portal.
    Multicast<int32_t> onEnterPortal;
    Multicast<int32_t> onLeavePortal;
    int32_t index = 0;
    int32_t riftID = 0; // destination; 0: leaves the rift
    PortalState state = PortalState::NotOpened;
    Ref<IPortalDoll> doll;

    void Load(std::string_view portalName);
    // A player who already stands in the portal enters it when it opens.
    void SetState(PortalState value);

    bool NeedTick() const override { return false; }
    void OnUninit() override;

private:
    void OnEnter(Body* body);
    void OnLeave(Body* body);

    Maybe<StaticRigidbody> rigidbody_;
};

} // namespace battle
