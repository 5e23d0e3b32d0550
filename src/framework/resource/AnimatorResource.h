// The animator controller of a hero's skin, falling back to the default skin's.
//
//   auto show = Make<AnimatorResource>("Archer", 1);
//   show->Load(PoolType::INVALID, show->AnimatorInfo.ToString(), true);
//   model->Animator()->SetController(show->Animator());
#pragma once

#include "framework/resource/GameResource.h"
#include "platform/scene/AnimatorController.h"

namespace framework {

// Parts of a name such as "Archer_03_UI". The hero's name may contain "_".
struct HeroAnimatorInfo {
    std::string HeroName; // with the trailing "_"
    std::string HeroSkinIndex;
    std::string ModelAnimatorType;

    std::string ToString() const { return HeroName + HeroSkinIndex + "_" + ModelAnimatorType; }
};

class AnimatorResource final : public GameResource {
public:
    // Throws if the name has fewer than two parts.
    explicit AnimatorResource(std::string_view animatorName);
    // Uses the "_UI" controller for type 0 and "_Show" for others.
    AnimatorResource(std::string_view characterConfigName, int32_t animatorType);

    HeroAnimatorInfo AnimatorInfo;
    platform::AnimatorController* Animator() const { return dynamic_cast<platform::AnimatorController*>(UObject()); }
    bool Exits(std::string_view resName) const;

protected:
    AssetDesc Desc() const override;
};

} // namespace framework
