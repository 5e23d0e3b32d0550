// Keeps a presentation object in sync with an actor's position and rotation.
//
//   actor->AddComponent<SyncComponent>()->SetSyncTransform(doll);
#pragma once

#include "battle/Names.h"
#include "battle/shell/ISyncTransform.h"
#include "engine/core/Component.h"

namespace battle {

class SyncComponent final : public Component {
public:
    Maybe<ISyncTransform> SyncTransform() const { return syncTransform_; }
    // The object starts at the actor's position. Null ends the synchronisation.
    void SetSyncTransform(Ref<ISyncTransform> syncTransform);

    bool NeedTick() const override { return false; }
    void OnInit() override;
    void OnUninit() override;
    void OnPositionChanged(bool smooth) override;
    void OnRotationChanged(bool smooth) override;

private:
    void OnPositionBufferClear();

    Ref<ISyncTransform> syncTransform_;
};

} // namespace battle
