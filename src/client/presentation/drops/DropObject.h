// The pieces of one drop. They only show what the core has granted already.
#pragma once

#include "client/Names.h"
#include "client/presentation/drops/CreateDropDesc.h"
#include "client/ui/battle/hud/HUDStuffTitle.h"
#include "framework/resource/EffectResource.h"

#include <memory>
#include <vector>

namespace engine {
class ITransformInfo;
class Transform;
} // namespace engine

namespace client {

struct DropEntity {
    Ref<SceneObjectResource> resource; // null once the piece has arrived
    Ref<StuffData> goods;
    std::string name;
    config::Quality quality = config::Quality::Poor;
    double bornTime = 0;
    float flySpeed = 0;
    float pickDelay = 0;      // seconds until it starts flying, once it is gathered
    Ref<HUDStuffTitle> title; // its name tag on the HUD
    Ref<EffectResource> qualityFx;
    Ref<EffectResource> trail;
};

class DropObject : public Behaviour {
public:
    void Create(const CreateDropDesc& desc, engine::ITransformInfo* target);
    // The pieces fly to the target. When all have arrived, the group raises DestroyDrop.
    virtual void Gather(engine::ITransformInfo* target);
    // Switches the name tags to their look after the fight.
    void OnRoomClean();
    // Destroys the pieces and the group's object.
    void DestroyGroup();

protected:
    // Returns false if the piece can't be shown.
    virtual bool CreateEntity(size_t index, const CreateDropDesc& desc, DropEntity& entity) = 0;
    // Moves a gathered piece on. Returns true once it has arrived.
    virtual bool Fly(DropEntity& entity, Vector3 target) = 0;
    // Returns the distance that is left.
    static float MoveTowards(DropEntity& entity, Vector3 target);

    static constexpr float ArrivalDistance = 0.15f;
    std::vector<std::unique_ptr<DropEntity>> entities_;

private:
    void OnUpdate() override;
    void SetTarget(engine::ITransformInfo* target);
    static void DestroyEntity(DropEntity& entity);

    WeakRef<engine::Transform> target_;
    Vector3 targetPosition_; // where it was last seen
    float gatherSpeed_ = 0;
    bool autoGather_ = false;
};

class DropCoin final : public DropObject {
    bool CreateEntity(size_t index, const CreateDropDesc& desc, DropEntity& entity) override;
    bool Fly(DropEntity& entity, Vector3 target) override;
};

} // namespace client
