/*
 * Remembers which weapon and hero the weapon screens work on, by UID or hero ID, and looks them up
 * in WeaponController and HeroController on each call. A result is therefore good for the moment,
 * and callers have to ask again and handle none. The popup weapon is held as an object instead,
 * because a preview has no entry to look up.
 */
#include "client/features/heroes/weapons/WeaponSelection.h"

#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "platform/scene/SceneObject.h"
#include "platform/time/Time.h"

namespace client {

// Each fodder unit counts like one weapon: 2 fodder, 1 general fodder and 3 weapons give 6.
int32_t WeaponSelection::AscendUseMaterialCount() const {
    return AscendUseFodderNum + AscendUseGeneralFodderNum + static_cast<int32_t>(AscendUseWeapons.size());
}

Maybe<Weapon> WeaponSelection::WeaponChangeViewSelectWeapon() const {
    return WeaponController::Instance().GetWeaponByUid(changeViewWeaponUID_);
}

Maybe<HeroData> WeaponSelection::WeaponChangeViewHero() const {
    return HeroController::Instance().GetHeroData(changeViewHeroID_);
}

Maybe<Weapon> WeaponSelection::CurSelectWeapon() const {
    return WeaponController::Instance().GetWeaponByUid(curSelectWeaponUID_);
}

void WeaponSelection::SetCurSelectWeapon(const Weapon* weapon) {
    // -1 stands for no weapon. The guide condition below has to change along with this field.
    curSelectWeaponUID_ = weapon ? weapon->UID : -1;
    if (weapon)
        ConditionTypeParamHelper::SetValue(config::GuideConditionType::PutAscendWeapon, weapon->UID);
    else
        ConditionTypeParamHelper::RemoveValue(config::GuideConditionType::PutAscendWeapon);
}

Maybe<Weapon> WeaponSelection::CurWeaponInPopup() const {
    if (!curWeaponInPopup_) return nullptr;
    // The owned weapon with the same UID wins over the held object, which may be outdated.
    const Maybe<Weapon> owned = WeaponController::Instance().Owned().Find(curWeaponInPopup_->UID);
    return owned ? owned : Maybe<Weapon>(curWeaponInPopup_);
}

void WeaponSelection::RotateWeaponModel(SceneObject& model) const {
    if (!CanRotateModel) return;
    Transform& transform = model.GetTransform();
    Vector3 angles = transform.LocalEuler();
    angles.y += config::Global::Define()->WeaponRotationSpeed * Time::FixedDelta();
    transform.SetLocalEuler(angles);
}

} // namespace client
