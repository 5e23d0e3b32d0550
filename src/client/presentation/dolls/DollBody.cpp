/*
 * Finds the scene object behind a core doll or creature, and ties a doll to its object through the
 * object's SyncTransformBase.
 */
#include "client/presentation/dolls/DollBody.h"

#include "battle/creatures/ICreatureInfo.h"
#include "battle/shell/ICharacterDoll.h"

namespace client {

SceneObject* DollBody::ObjectOf(const battle::ISyncTransform* doll) {
    // The cast gives null for a null doll too.
    const auto* body = dynamic_cast<const DollBody*>(doll);
    return body ? body->GetObject() : nullptr;
}

SceneObject* DollBody::ObjectOf(const battle::ICreatureInfo* creature) {
    return creature ? ObjectOf(creature->Doll().Get()) : nullptr;
}

void DollBody::Attach(SceneObject& object, int32_t positionMask) {
    sync_ = &object.GetOrAdd<SyncTransformBase>();
    sync_->SetMask(positionMask);
}

} // namespace client
