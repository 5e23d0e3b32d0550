// The body of a skill, a buff or a display. It carries one main effect for as long as the spark lives, the sub-effects
// that the spark's frames start, a warning ray and debug shapes.
#pragma once

#include "base/OwnerScope.h"
#include "battle/shell/ISparkDoll.h"
#include "client/presentation/dolls/DollBody.h"
#include "framework/resource/EffectResource.h"

#include <string>
#include <vector>

namespace framework {
class Geometry;
}

namespace client {

class CharacterDoll;
class LineEffect;
class LineEffectResource;
class SharedEffectManager;

class SparkDoll final : public SyncedDoll<battle::ISparkDoll> {
public:
    // The entry holds a scene object.
    explicit SparkDoll(Ref<Recyclable> recyclable);
    ~SparkDoll() override;

    void CreateEffect(battle::ISparkInfo* spark, std::string_view effectName, FP scale) override;
    void CreateSubEffect(battle::ISparkInfo* spark, const battle::PlayEffectCls& param) override;
    void SetMainEffectAsLine(battle::ISyncTransform* startTrans, battle::ISyncTransform* endTrans) override;
    void ShowTips(battle::TipsType type, std::string_view text, const FPVector3& fromPosition) override;
    void ShowShape(int32_t index, battle::GeometryShape shape, const FPVector3& position, const FPVector3& forward,
                   const FPVector3& size, FP inRadius, FP outRadius, FP angle) override;
    void HideShape(int32_t index) override;
    void ShowWarningRay(battle::CharacterGroup group) override;
    void HideWarningRay(bool withHighlight) override;
    void SetVisible(bool visible) override;
    void DestroyFollowers() override;
    // Effects fade out, unless the room is unloading. Those still loading are given up.
    void DestroySelf(bool roomUnloading) override;

private:
    using Effects = std::vector<Ref<EffectResource>>;
    struct SharedEffect {
        int32_t ownerID;
        std::string name; // as it was asked for: the graphics quality may load another
    };

    void OnMainEffectLoaded(float scale);
    void UpdateLine();
    void AdoptLine(EffectResource& effect);
    void OnSubEffectLoaded(EffectResource& effect, battle::ISparkInfo& spark, const battle::PlayEffectCls& param);
    void PlaceSubEffect(EffectResource& effect, battle::ISparkInfo& spark, const battle::PlayEffectCls& param);
    void PlaceOnOwner(EffectResource& effect, battle::ISparkInfo& spark, const battle::PlayEffectCls& param,
                      CharacterDoll& owner, float scale);
    void HideIfSparksAreHidden();

    Ref<Recyclable> recyclable_; // null once it is released
    Ref<EffectResource> mainEf_;
    WeakRef<LineEffect> line_; // in the main effect, or in a sub-effect where there is none
    WeakRef<battle::ISyncTransform> startTrans_;
    WeakRef<battle::ISyncTransform> endTrans_;
    bool asLine_ = false;
    Ref<LineEffectResource> warningRay_;
    Effects loadingEffects_;
    Effects playingEffects_;   // end with the spark
    Effects unbindEffects_;    // outlive it
    Effects followingEffects_; // follow a bone or this doll
    std::vector<SharedEffect> sharedEffects_;
    WeakRef<SharedEffectManager> sharedFrom_;
    std::vector<WeakRef<Geometry>> geometryList_;
    OwnerScope scope_;
};

} // namespace client
