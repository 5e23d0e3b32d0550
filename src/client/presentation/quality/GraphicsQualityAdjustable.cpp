/*
 * Connects a behaviour to quality changes and room loads from creation to destruction. A subclass
 * that overrides OnCreate must call this one, or it hears of neither.
 */
#include "client/presentation/quality/GraphicsQualityAdjustable.h"

#include "client/presentation/RoomLoadEvents.h"
#include "client/services/QualityManager.h"
#include "framework/event/EventDispatcher.h"

namespace client {

void GraphicsQualityAdjustable::OnCreate() {
    QualityManager::AddQualityChangedListener(Bind<&GraphicsQualityAdjustable::OnQualityChanged>(this));
    scope_.Add(
        EventDispatcher::Listen(EventDef::RoomLoaded, [this](battle::IRoomInfo*, bool, bool) { OnRoomLoaded(); }));
}

void GraphicsQualityAdjustable::OnStart() {
    // The listener reports changes, so the quality already in force is passed on here.
    OnQualityChanged(engine::Settings::Instance().GraphicsQuality());
}

void GraphicsQualityAdjustable::OnDestroy() {
    QualityManager::RemoveQualityChangedListener(Bind<&GraphicsQualityAdjustable::OnQualityChanged>(this));
    scope_.End();
}

} // namespace client
