// A side door of a room: it leads into a rift, or out of one.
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
    // A player steps into the open portal, or out of it. They carry its index.
    Multicast<int32_t> onEnterPortal;
    Multicast<int32_t> onLeavePortal;
    int32_t index = 0;
    int32_t riftID = 0; // where it leads; 0: out of the rift
    PortalState state = PortalState::NotOpened;
    Ref<IPortalDoll> doll;

    void Load(std::string_view portalName);
    // A player who stands in it as it opens enters it anew.
    void SetState(PortalState value);

    bool NeedTick() const override { return false; }
    void OnUninit() override;

private:
    void OnEnter(Body* body);
    void OnLeave(Body* body);

    Maybe<StaticRigidbody> rigidbody_;
};

} // namespace battle
