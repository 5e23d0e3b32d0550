// Shows one model at a time in the hall's windows: a hero, with or without a weapon, or a weapon alone.
//
//   ModelLoadController::Instance().ShowModel(ModelType::Hero, heroID, weaponID, Bind<&HeroView::OnModel>(this),
//                                             ModelAnimatorType::NormalUI, true, morphLevel);
//
// The callback finds the model in CurModelData(), hidden, and shows and places it. A later request supersedes an
// earlier one, whose callback never runs. Nor does it run if the model fails to load; the same request can then be made
// again.
#pragma once

#include "base/OwnerScope.h"
#include "client/presentation/models/ModelData.h"
#include "framework/common/MonoSingleton.h"

namespace client {

class ModelLoadController final : public MonoSingleton<ModelLoadController> {
public:
    // In the hero's current skin.
    void ShowModel(ModelType type, int32_t heroID, int32_t weaponID, Action onLoaded, ModelAnimatorType animatorType,
                   bool showWeapon, int32_t weaponMorphLevel);
    void ShowModel(ModelType type, int32_t heroID, int32_t heroSkinID, int32_t weaponID, Action onLoaded,
                   ModelAnimatorType animatorType, bool showWeapon, int32_t weaponMorphLevel);

    // The character configuration that shows the hero in that skin; 0 for an unknown hero.
    static int32_t ShowModelID(int32_t heroID, int32_t heroSkinID);

    // Null before the first. Until a requested model arrives, this is the one before it, unloaded.
    Maybe<ModelData> CurModelData() const { return current_.Get(); }
    // Unloads the current model, and gives up the one that is loading.
    void ClearAllModelData();

private:
    struct Request {
        Ref<ModelData> model;
        std::optional<int32_t> weaponID; // for a hero's hands
        bool morph;
        Action onLoaded;
    };

    Task<> Load(Request request, uint32_t serial);
    void Supersede(Ref<ModelData> next);

    Ref<ModelData> current_;
    Ref<ModelData> loading_;
    uint32_t serial_ = 0; // of the latest request
    OwnerScope scope_;
};

} // namespace client
