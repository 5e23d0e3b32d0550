// What all dolls with a scene object share. Scene objects are pooled; dolls are not, so a call that the core makes on a
// released doll can't reach the object's next user.
//
//   if (SceneObject* hero = DollBody::ObjectOf(player)) ...
#pragma once

#include "client/presentation/dolls/SyncTransformBase.h"
#include "client/run/FixedPointExtension.h"

namespace battle {
class ICreatureInfo;
class ISyncTransform;
} // namespace battle

namespace client {

class DollBody {
public:
    virtual ~DollBody() = default;

    // Null once the doll is released.
    SceneObject* GetObject() const { return sync_ ? &sync_->Owner() : nullptr; }
    // Null also for null, and for a doll without an object.
    static SceneObject* ObjectOf(const battle::ISyncTransform* doll);
    static SceneObject* ObjectOf(const battle::ICreatureInfo* creature);

protected:
    void Attach(SceneObject& object, int32_t positionMask);

    WeakRef<SyncTransformBase> sync_;
};

// Answers ISyncTransform for one of the core's doll interfaces.
template <class Interface>
class SyncedDoll : public Interface, public DollBody {
public:
    using Interface::Interface;

    void SetPosition(const FPVector3& position, bool smooth) override {
        if (sync_) sync_->SetPosition(FixedPointExtension::ToEngineVector3(position), smooth);
    }
    void SetRotation(const FPQuaternion& rotation, bool smooth) override {
        if (sync_) sync_->SetRotation(FixedPointExtension::ToEngineQuaternion(rotation), smooth);
    }
    // A new position replaces the one before, so none ever waits.
    void ClearPositionBuffer() override {}
    // As drawn: these must never flow back into the battle.
    FPVector3 GetPosition() override {
        return FixedPointExtension::ToFixedVector(sync_ ? sync_->Position() : Vector3());
    }
    FPQuaternion GetRotation() override {
        return FixedPointExtension::ToFixedQuaternion(sync_ ? sync_->Rotation() : Quaternion());
    }
    void SetMask(int32_t mask) override {
        if (sync_) sync_->SetMask(mask);
    }
};

} // namespace client
