// One creature on screen: its model, its state bar, its numbers and its own effects. It takes every call in any state;
// after DestroySelf, calls do nothing.
#pragma once

#include "base/OwnerScope.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/ShowTypes.h"
#include "client/presentation/BattleFigureDesc.h"
#include "client/presentation/dolls/DollBody.h"

#include <memory>
#include <optional>
#include <vector>

namespace battle {
enum class CreatureType : int32_t;
struct CharacterConfig;
struct ShakeConfig;
} // namespace battle
namespace config {
struct RoleDefine;
}
namespace framework {
class EffectResource;
class ModelResource;
} // namespace framework

namespace client {

class CharacterExhibition;
class CharacterSkeleton;
class CharacterSkin;
class HUDCreatureStateBase;
class HUDNpcStateBase;
class HUDPlayerState;
class LineEffectResource;
class ShieldNum;

class CharacterDoll final : public SyncedDoll<battle::ICharacterDoll> {
public:
    // Null for null, for an empty doll and for a released one.
    static CharacterDoll* From(battle::ICharacterDoll* doll);
    static CharacterDoll* Of(const battle::ICreatureInfo* creature);

    CharacterDoll();
    ~CharacterDoll() override;
    // The model is loaded. The creature and its role may be null.
    void Init(Ref<ModelResource> model, battle::CreatureType type, battle::ICreatureInfo* creature,
              const battle::CharacterConfig& cfg, const config::RoleDefine* extCfg, FP maxHP);
    void DestroySelf() override;

    // --- Anchors. These need a doll that isn't released.

    float Height() const { return height_; }
    SceneObject* HPRoot() const { return hpRoot_ ? hpRoot_.Get() : GetObject(); }
    Vector3 GetLocalPosition(battle::CharacterLocalPos pos) const;
    Vector3 GetLocalPositionInWorldSpace(battle::CharacterLocalPos pos) const;
    static bool IsRealBone(battle::CharacterLocalPos pos);
    // The doll's own object stands in for a bone that the model lacks.
    SceneObject& GetBone(battle::CharacterLocalPos pos) const;
    void SetAsChild(SceneObject& child, battle::CharacterLocalPos pos, Vector3 offset, float angleOffset,
                    float scale) const;
    // It is stopped when the doll is released.
    void AddFollowingEffect(EffectResource& effect);

    // --- Bars, numbers and buffs: CharacterDollBars.cpp

    void PlayAngryEffect() override;
    void UpdateHPBar(FP curHP, FP maxHP) override;
    void UpdatePowerBar(FP power, FP maxPower, int32_t useCount, float overflowCount) override;
    void UpdateShieldBar(FP shieldValue) override;
    void UpdateShieldState(int32_t state) override;
    void UpdateProerties() override;
    void UpdateCountdown(float percent) override;
    void UpdateRageBar(FP curAnger, FP maxAnger, bool isInRage) override;
    void UpdateRescueProgress(float progress) override;
    void EnableStateBar(bool enabled) override;
    void SetKnockdown(bool isInKnockdownState) override;
    void ShowTips(battle::TipsType type, std::string_view text, const FPVector3& fromPosition) override;
    void GetDamage(battle::ICreatureProperty* prop, FP baseDamage, FP electriDamage, const FPVector3& fromPosition,
                   int32_t damageAttributes) override;
    void GetHeal(battle::ICreatureProperty* prop, FP recovery, bool dot) override;
    void BossGetDamage(battle::ICreatureInfo* boss, FP curHP, FP maxHP) override;
    void CreateBuff(battle::IBuffInfo* buff) override;
    void DestroyBuff(battle::IBuffInfo* buff) override;
    void CreateBuff(int32_t buffID, std::string_view icon) override;
    void DestroyBuff(int32_t buffID) override;
    void EnableBuffProg(bool enabled, battle::BuffProgressBarType progType) override;
    void UpdateBuffProg(int32_t buffDataID, int32_t curCount, int32_t maxCount) override;

    // --- Skin, nodes, animator and exhibition: CharacterDoll.cpp

    void NPCShowBorn(FP fadeTime) override;
    void NPCShowBattle(FP) override {}
    void EnableGhostShadow(battle::GhostShadowType type, float param) override;
    void EnableRendering(bool enabled) override;
    void EnableOutline(bool enabled) override;
    void EnableRimLight(bool enabled) override;
    void EnableCoverOutline(battle::CoverOutlineColor color) override;
    void EnableFrozen(bool enabled) override;
    bool IsOutlineShowing() override;
    void HighLight(battle::HighLightType type, FP duration) override;
    void AbortHighLight(battle::HighLightType type) override;
    void EnableNode(std::string_view nodeName, bool enabled) override;
    void PlayNodeAnim(std::string_view nodeName, std::string_view animName) override;
    void SwitchAnimator(config::AnimatorType type) override;
    void AnimSetDefaultState() override;
    void AnimCrossToIdle() override;
    void AnimMoveSpeed(FP speed, FP scale) override;
    void AnimForceToMove() override;
    void AnimStateSpeedAdjust(std::string_view stateName, FP speed) override;
    void AnimPlayAction(std::string_view stateName, FP speed, FP transitionTime) override;
    void AnimTransferState(std::string_view condition, bool value) override;
    void AnimEnable(bool enabled) override;
    void Exh_SetShowData(const Value& data, const battle::ExhibitDesc& desc) override;
    void Exh_FlyItems() override;
    void Exh_ShowItems() override;
    void Exh_ShowEffect() override;
    void Exh_ShowNonWeaponEffect() override;
    void Exh_CloseItems() override;

    // --- Motion, own effects and entrances: CharacterDollMotion.cpp

    void Levitate(FP duration, FP height) override;
    void SetModelScale(FP scale) override;
    void CreatureShake(int32_t shakeID) override;
    void PlayRelayAnim() override;
    void Die(const FPVector3& fromDir, bool deadShows, const battle::HurtingReason& reason) override;
    void EnableTargetRing(bool enabled, int32_t bodyIndex) override;
    void ShowRay() override;
    void HideRay(bool withHighlight) override;
    void ShowPath(const std::vector<FPVector2>& path, bool volume) override;
    void HidePath() override;
    void StopPerformance() override;
    void PausePerformance() override;
    void ContinuePerformance() override;
    // Of bosses that come together, only one entrance has the camera, so each shows the place between them.
    void ShareEntrance(Vector3 middle) const;
    // The sounds and the effect of a death, away from a killer at `from` if there is one.
    void ShowDeath(Vector3 from = {}) const;

private:
    struct Levitation {
        float rising; // also the time of the fall
        float floating;
        float height;
        float timer = 0;
    };

    bool IsBoss() const;
    bool IsLocalPlayer() const;
    // Null unless the doll has that kind of bar.
    HUDPlayerState* PlayerBar() const;
    HUDNpcStateBase* NpcBar() const;
    SceneObject& Anchor(const std::string& name) const;
    void AssembleStateBar(FP maxHP);
    Ref<HUDCreatureStateBase> AddStateBar();
    void RemoveStateBar();
    void SetBarHP(FP curHP, FP maxHP);
    void OnBuffChanged(battle::IBuffInfo& buff, bool isAdded);
    bool ShowsNumbers() const;
    BattleFigureDesc MakeHurtNumber() const;

    void InitPerformance();
    void ShowPerformance(bool isPlaying);
    void PlayDeathSounds() const;
    Vector3 RayStart() const;
    void LateUpdate();
    void ReportBody() const;
    void UpdateShaking();
    void UpdateLevitation();

    Ref<ModelResource> model_;
    battle::CreatureType type_{};
    WeakRef<battle::ICreatureInfo> creature_; // weak: the presentation keeps no battle object alive
    const battle::CharacterConfig* inCfg_ = nullptr;
    const config::RoleDefine* exCfg_ = nullptr;
    float height_ = 2;
    WeakRef<SceneObject> top_;
    WeakRef<SceneObject> hpRoot_;
    WeakRef<SceneObject> performance_;

    Ref<HUDCreatureStateBase> stateBar_;
    WeakRef<CharacterSkin> skin_;
    Ref<CharacterSkeleton> skeleton_;
    Ref<CharacterExhibition> exhibition_;
    std::unique_ptr<ShieldNum> shieldNum_; // for a doll without a state bar

    Ref<EffectResource> angry_;
    Ref<EffectResource> ring_;
    int32_t ringBodyIndex_ = 0;
    Ref<EffectResource> otherPlayerSymbol_;
    Ref<EffectResource> pathEffect_;
    Ref<LineEffectResource> lineEffect_;
    std::vector<WeakRef<EffectResource>> followingEffects_;

    std::optional<Levitation> levitation_;
    const battle::ShakeConfig* shake_ = nullptr; // while it shakes
    double shakeStartTime_ = 0;
    OwnerScope scope_;
};

} // namespace client
