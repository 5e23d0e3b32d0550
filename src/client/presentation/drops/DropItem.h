// Awarded items: they jump out of a creature, lie around with a glow and a name tag, and fly to the player.
#pragma once

#include "client/presentation/drops/DropObject.h"

namespace client {

class DropItem final : public DropObject {
public:
    void Gather(engine::ITransformInfo* target) override;

private:
    bool CreateEntity(size_t index, const CreateDropDesc& desc, DropEntity& entity) override;
    bool Fly(DropEntity& entity, Vector3 target) override;
    static void OnLanded(DropEntity& entity);
};

} // namespace client
