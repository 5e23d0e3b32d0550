// A rift's portal: a base ring, and an effect that opens and closes.
#pragma once

#include "base/Subscription.h"
#include "battle/shell/IPortalDoll.h"
#include "client/presentation/dolls/DollBody.h"
#include "framework/resource/EffectResource.h"

namespace client {

class PortalDoll final : public SyncedDoll<battle::IPortalDoll> {
public:
    PortalDoll();
    ~PortalDoll() override;

    // Replaces the portal effect; the base stays.
    void Load(std::string_view portalEfName) override;
    void Unload() override;
    // Close takes effect after 0.7 s, unless another state is set meanwhile.
    void SetState(battle::PortalState state) override;

private:
    void Show(std::string_view baseState, std::string_view portalState);

    Ref<EffectResource> baseEf_;
    Ref<EffectResource> portalEf_;
    Subscription closing_;
};

} // namespace client
