/*
 * Turns a request for a hero or a weapon into a loaded model and calls back once it is ready.
 * ShowModel picks a new model object or the one already loading, Supersede retires whatever no
 * longer fits, and the coroutine Load finishes the work. They share current_, loading_ and
 * serial_: a Load whose number is no longer the latest stops at its next check and leaves these
 * fields to its successor.
 */
#include "client/presentation/models/ModelLoadController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/WeaponDefine.h"

namespace client {

int32_t ModelLoadController::ShowModelID(int32_t heroID, int32_t heroSkinID) {
    // The skin decides alone if it is known; the hero's role is the fallback.
    if (const auto skin = battle::ConfigData().GetHeroSkinByID(heroSkinID)) return skin->ShowModel;
    const auto hero = battle::ConfigData().GetHeroByID(heroID);
    const auto role = hero ? battle::ConfigData().GetRoleByID(hero->RoleID) : nullptr;
    return role ? role->Show : 0;
}

void ModelLoadController::ShowModel(ModelType type, int32_t heroID, int32_t weaponID, Action onLoaded,
                                    ModelAnimatorType animatorType, bool showWeapon, int32_t weaponMorphLevel) {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID);
    // Without data for the hero the skin ID is 0, so unless a skin has that ID, ShowModelID falls
    // back to the role.
    const int32_t skinID = hero ? hero->CurrentSkinID : 0;
    ShowModel(type, heroID, skinID, weaponID, std::move(onLoaded), animatorType, showWeapon, weaponMorphLevel);
}

void ModelLoadController::ShowModel(ModelType type, int32_t heroID, int32_t heroSkinID, int32_t weaponID,
                                    Action onLoaded, ModelAnimatorType animatorType, bool showWeapon,
                                    int32_t weaponMorphLevel) {
    const auto weapon = battle::ConfigData().GetWeaponByID(weaponID);
    // Morph needs both a weapon that has a morph and a level above 0: MorphID 7 at level 0 gives
    // false, and so does an unknown weapon.
    Request request{nullptr, std::nullopt, weapon && weapon->MorphID != 0 && weaponMorphLevel > 0, std::move(onLoaded)};
    // A load that is under way is taken over if it brings the same model.
    if (type == ModelType::Hero) {
        const int32_t id = ShowModelID(heroID, heroSkinID);
        const Ref<HeroModelData> pending = Cast<HeroModelData>(loading_);
        const bool fits = pending && pending->ID == id && pending->LoadAnimatorType == animatorType &&
                          (showWeapon || !pending->Loaded); // a loaded one has begun to take its weapon
        request.model = fits ? pending : Make<HeroModelData>(id, animatorType);
        if (showWeapon) request.weaponID = weaponID;
    } else if (type == ModelType::Weapon) {
        const Ref<WeaponModelData> pending = Cast<WeaponModelData>(loading_);
        const bool fits = pending && pending->ID == weaponID && pending->Morph == request.morph;
        request.model = fits ? pending : Make<WeaponModelData>(weaponID, request.morph);
    }
    // Must come before Load, which is given the raised serial_. For a type other than Hero and
    // Weapon the model is null: the old one is still unloaded, but nothing loads and the callback
    // is dropped.
    Supersede(request.model);
    if (request.model) scope_.Run(Load(std::move(request), serial_));
}

void ModelLoadController::ClearAllModelData() {
    Supersede(nullptr);
}

void ModelLoadController::Supersede(Ref<ModelData> next) {
    serial_++;
    if (current_) current_->Unload();
    // A load that the new request takes over must not be unloaded here, since the new Load waits
    // for it.
    if (loading_ && loading_ != next) loading_->Unload();
    loading_ = std::move(next);
}

Task<> ModelLoadController::Load(Request request, uint32_t serial) {
    // The reference stays valid across the waits because the coroutine's own request holds the
    // model, even after Supersede has let go of it.
    ModelData& model = *request.model;
    co_await model.Load();
    if (serial != serial_) co_return;
    auto* hero = dynamic_cast<HeroModelData*>(&model);
    if (!model.Loaded) {
        if (hero) GAME_ERROR("英雄加载模型失败");
        loading_ = nullptr;
        co_return;
    }
    if (hero && request.weaponID) co_await hero->SwitchWeapon(*request.weaponID, request.morph);
    // Checked again because another request may have come in while the weapon was loading.
    if (serial != serial_) co_return;
    if (hero) hero->LoadAnimator();
    model.Avaliable = true;
    // Done before the callback, so that CurModelData() already returns this model and a ShowModel
    // from inside the callback doesn't find it as pending.
    current_ = std::exchange(loading_, nullptr);
    if (request.onLoaded && model.Model->Object()) request.onLoaded();
}

} // namespace client
