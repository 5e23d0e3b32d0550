// A hero or a weapon that ModelLoadController shows in a window.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "framework/resource/ModelResource.h"

#include <string>
#include <vector>

namespace config {
enum class WeaponType : int32_t;
}

namespace client {

class CharacterSkeleton;

enum class ModelType : int32_t { None, Hero, Weapon, ToBeContinue, ShopDraw };
enum class ModelAnimatorType : int32_t { NormalUI, Show };
enum class HeroModelAnimationState : int32_t { Idle, IdlePose, IdleToWeapon, WeaponPose, WeaponToIdle };

class ModelData : public Object {
public:
    ModelType Type = ModelType::None; // set once it has loaded
    Ref<UIModelResource> Model;
    int32_t ID = 0; // of the hero's character configuration, or of the weapon
    bool Loaded = false;
    bool Avaliable = false; // complete, with its weapon
    bool Error = false;

    // Ends with Loaded or Error, unless it is unloaded meanwhile. A second call waits for the same load.
    virtual Task<> Load() = 0;
    virtual void Unload();

protected:
    // Returns whether the object is there. It is inactive.
    Task<bool> LoadModel(int32_t poolType, std::string name);
};

class HeroModelData final : public ModelData {
public:
    HeroModelData(int32_t showModelID, ModelAnimatorType animatorType);
    ~HeroModelData() override;

    int32_t CurWeaponModelID = 0; // 0 before the first weapon, -1 once it is unloaded
    std::vector<std::string> CurWeaponModelRes;
    Ref<CharacterSkeleton> Skeleton;
    const ModelAnimatorType LoadAnimatorType;

    Task<> Load() override;
    void Unload() override;
    // Whether it carries the accessories of that weapon.
    bool Carries(int32_t weaponID, bool morph) const;
    // Replaces the accessories with those of the weapon. The last call wins; an unknown weapon changes nothing.
    Task<> SwitchWeapon(int32_t weaponID, bool morph);
    void LoadAnimator();

    // At once; or, while a pose or a change of pose plays, when that has ended. Only the last request is kept.
    void PlayAnimation(std::string_view stateName);
    void PlayAnimation(int32_t weaponID, bool switchToWeapon);
    static HeroModelAnimationState GetAnimationState(std::string_view clipName);
    static std::string GetAnimationNameByWeaponType(config::WeaponType type, bool switchToWeapon);

private:
    void OnAnimationPlayEnd(HeroModelAnimationState state, const std::string& playedState);

    std::vector<std::string> wantedAccessories_;
    std::string targetAnimationStateName_; // empty unless it waits
    Subscription animationWait_;
};

class WeaponModelData final : public ModelData {
public:
    WeaponModelData(int32_t weaponID, bool morph);

    const bool Morph;

    Task<> Load() override;
};

} // namespace client
