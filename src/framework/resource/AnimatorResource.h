// The animator controller of a hero's skin, falling back to the default skin's.
//
//   auto show = Make<AnimatorResource>("Archer", 1);
//   show->Load(PoolType::INVALID, show->AnimatorInfo.ToString(), true);
//   model->Animator()->SetController(show->Animator());
#pragma once

#include "framework/resource/GameResource.h"
#include "platform/scene/AnimatorController.h"

namespace framework {

// "Archer_03_UI": the hero's name may hold more "_".
struct HeroAnimatorInfo {
    std::string HeroName; // with its "_"
    std::string HeroSkinIndex;
    std::string ModelAnimatorType;

    std::string ToString() const { return HeroName + HeroSkinIndex + "_" + ModelAnimatorType; }
};

class AnimatorResource final : public GameResource {
public:
    // A name with fewer than two parts throws.
    explicit AnimatorResource(std::string_view animatorName);
    // 0: as in views; else as when it is shown.
    AnimatorResource(std::string_view characterConfigName, int32_t animatorType);

    HeroAnimatorInfo AnimatorInfo;
    platform::AnimatorController* Animator() const { return dynamic_cast<platform::AnimatorController*>(UObject()); }
    bool Exits(std::string_view resName) const;

protected:
    AssetDesc Desc() const override;
};

} // namespace framework
