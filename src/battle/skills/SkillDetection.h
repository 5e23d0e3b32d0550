// Detects what a skill touches, and decides which creatures it hits, when and how often.
//
// The timeline of a skill opens hit windows, each with a collider on the main body. In every logic frame, the active
// colliders are tested against creatures, obstacles and other skills. Creatures are hit by scans, which are spread
// evenly over the time from the first window to the last, and by contact with a moving collider. A shielding skill
// blocks other skills (SkillShields.cpp). A cuttable cube is a beam: it ends at the first wall or at its last target.
#pragma once

#include "base/OrderedMap.h"
#include "battle/combat/CombatDesc.h"
#include "battle/skills/SkillCollider.h"
#include "engine/containers/ListPool.h"
#include "engine/core/Component.h"
#include "engine/physics/SceneHitResult.h"

#include <span>
#include <vector>

namespace battle {

class SkillDataWrapper;
class SyncComponent;
namespace TriggerParam {
struct BeginDamageDetectionCls;
}

class SkillDetection final : public Component {
public:
    SkillDetection();
    ~SkillDetection() override;
    void OnInit() override;
    void OnUninit() override;
    bool NeedTick() const override { return false; } // called by SkillSubSystem

    // The frames that open hit windows. Call once.
    void SetFrameList(std::span<const FrameData* const> frames);
    void BeginDamageDetection(const FrameData* frame, const TriggerParam::BeginDamageDetectionCls& param, FP duration);
    void EndDamageDetection(const FrameData* frame);
    void DetectCollisions(FP deltaTime);

    // Returns what a critical hit adds, or 0, and the side on which the target is hit.
    FP CritDetect(BattleCreature& selfChr, BattleCreature& targetChr, DamageAngle& angle) const;

    // From the start of the first window to the end of the last, in seconds.
    FP BeginTime() const { return beginTime_; }
    FP EndTime() const { return endTime_; }
    bool IsRay() const { return isRay_; }                                             // a beam has been tested
    const FPVector3& EndPointOfCutableCube() const { return endPointOfCutableCube_; } // end of the beam, on the ground

    // The collider that was opened first.
    bool HasEnabledCollider() const { return !colliders_.empty(); }
    AABB2D GetBounds() const;
    bool TryGetShape(SkillShape& shape) const;
    // Returns the first window that is a full circle, even before it opens.
    bool TryGetFirstCircle(Circle& circle) const;

private:
    // The state of a creature and a collider that have touched.
    struct Contact {
        FP lastTime;              // time of the last check for a hit
        bool isInContact = false; // since the last hit
        int32_t seenInPass = 0;
    };
    using Hits = std::vector<SceneHitResult>;
    // Shared by all skills of the battle.
    struct Scratch {
        ListPool<SceneHitResult> hits;
        ListPool<SkillHitResult> creatures;
    };

    const SkillDataWrapper& Data() const;
    Transform* MainBody() const;
    BattleCreature* Owner() const;
    bool IsEffect() const;
    bool IsSpent() const; // it has reached its maximum number of targets
    // In degrees. The vectors aren't normalised: short ones give angles closer to 90 degrees.
    static FP AngleBetween(const FPVector3& a, const FPVector3& b) { return AcosDegrees(Dot(a, b)); }

    void DetectCollision(int32_t index, SkillCollider& collider, SkillHits& creatures);
    void DetectCollisionsWithEnvironments(int32_t index, SkillCollider& collider, SkillHits& creatures);
    void Sweep(const SkillCollider& collider, FPVector2 from, SkillHits& creatures);
    bool CanHitWall(const SceneHitResult& hit) const;
    void OnMainBodyChanged();
    void Close(size_t index);
    void FinalSweep();

    // The shapes (SkillDetectionShapes.cpp).
    void DetectResults(Hits& results, int32_t index, const SkillCollider& collider);
    void CubeDetect(Hits& results, int32_t index, const SkillCollider& collider) const;
    void FanDetect(Hits& results, int32_t index, const SkillCollider& collider) const;
    FP CubeCutableDetect(Hits& results, int32_t index, const SkillCollider& collider) const;
    void ShowBeam(const FPVector3& start, const FPVector3& end);

    // Hits on creatures.
    void Scan(const SkillHits& creatures);
    void TackleCreatures(const SkillHits& creatures, bool contact);
    void Collect(const SkillHits& creatures, bool contact, std::vector<SkillHitResult>& collected);
    bool CanHurtCreature(const BattleCreature& creature) const;
    void HurtCreature(const SkillHitResult& hit, int32_t totalHitCount);
    void RewardHits();

    // Hit direction (SkillCrits.cpp).
    static DamageAngle IsDifDirection(const FPVector3& direction, const FPVector3& targetForward);
    static DamageAngle IsBehindOfTarget(const FPVector3& place, Transform& targetTrans);

    // Other skills (SkillShields.cpp).
    void TackleSkills();
    void TackleSkill(Skill& hit);
    void BlockMove(Skill& hit);
    bool Reflect(Skill& hit);
    void TellShielding(BattleCreature* attacker);
    bool CheckIsAvailableSheildingAngle(const Skill& target) const;

    Skill* skill_ = nullptr;
    std::span<const FrameData* const> collectionFrames_; // frames that open hit windows
    std::vector<Ref<SkillCollider>> colliders_;          // in order of opening
    std::vector<Ref<SkillCollider>> closed_;             // hits may still refer to them
    FP beginTime_;
    FP endTime_;
    FP scanInterval_;
    FP timer_; // since the last scan
    int32_t initiativeScanCounter_ = 0;
    int32_t totalAffectedCount_ = 0; // creatures hit and skills blocked
    int32_t addRageCount_ = 0;

    std::vector<Skill*> collidedSkills_;                 // in this pass
    OrderedMap<int64_t, Contact> contacts_;              // by creature and collider
    OrderedMap<int32_t, int32_t> moveCollisionHitCount_; // by creature
    int32_t pass_ = 0;

    bool isRay_ = false;
    FPVector3 endPointOfCutableCube_;
    Ref<Actor> beamStart_; // the client draws the beam between these two
    Ref<Actor> beamEnd_;
};

} // namespace battle
