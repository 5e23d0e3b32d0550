// The base of behaviours that depend on the graphics quality. Each adopts the stored quality before its first frame.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "engine/shell/Settings.h"
#include "platform/scene/SceneObject.h"

namespace client {

class GraphicsQualityAdjustable : public Behaviour {
protected:
    void OnCreate() override;
    virtual void OnQualityChanged(engine::GraphicsQuality quality) = 0;
    virtual void OnRoomLoaded() {}

private:
    void OnStart() final;
    void OnDestroy() final;

    OwnerScope scope_;
};

} // namespace client
