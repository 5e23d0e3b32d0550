/*
 * Puts the one shared hero model into a window's graph and keeps track of whether it is still
 * there. Show reuses the current model if hero, skin, weapon and animator match, and otherwise
 * asks ModelLoadController for a load that ends in the same Place. Place records the model in
 * shown_, and Model() compares that with the controller's current one. The stance, visibility and
 * flash calls go through Model(), so they do nothing once another window has taken over. Init must
 * come first, since Show and Place need the graph.
 */
#include "client/features/heroes/roster/views/HeroStand.h"

#include "battle/config/ConfigData.h"
#include "client/app/Stages.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/presentation/models/ModelLoadController.h"
#include "client/ui/common/FGUIUtility.h"
#include "config/records/HeroDefine.h"
#include "config/records/WeaponBaseDefine.h"
#include "platform/render/Material.h"
#include "platform/render/Renderer.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Shapes.h"

namespace client {

void HeroStand::Init(ui::Graph* graph, ui::Element* touchPad, ModelAnimatorType animator) {
    graph_ = graph;
    animator_ = animator;
    host_.TurnByDragging(touchPad);
}

void HeroStand::Show(const HeroData& hero, int32_t skinID, Action onLoaded) {
    const config::HeroDefine& row = *hero.HeroCfg();
    const Ref<Weapon> weapon = hero.CurEquippedWeapon();
    const auto initial = battle::ConfigData().GetWeaponBaseByID(row.InitialWearWeaponID);
    // The equipped weapon wins, then the hero's initial one, and 0 stands for no weapon. Only an
    // equipped weapon brings a morph level; the initial one is shown with 0.
    const int32_t weaponID = weapon ? weapon->WeaponID() : initial ? initial->WeaponID : 0;
    Show(hero.ID, skinID, weaponID, weapon ? weapon->MorphLv() : 0, std::move(onLoaded));
}

void HeroStand::Show(int32_t heroID, int32_t skinID, int32_t weaponID, int32_t weaponMorphLv, Action onLoaded) {
    const auto row = battle::ConfigData().GetHeroByID(heroID);
    if (!row) return Clear();
    ModelLoadController& models = ModelLoadController::Instance();
    const Ref<HeroModelData> current = Cast<HeroModelData>(Ref<ModelData>(models.CurModelData().Get()));
    // The weapon's morph level counts only as zero or above zero, so going from 1 to 2 with the
    // same weapon keeps the model, while going from 0 to 1 loads again.
    if (current && current->Model && current->Model->Object() && current->LoadAnimatorType == animator_ &&
        current->ID == ModelLoadController::ShowModelID(heroID, skinID) &&
        current->Carries(weaponID, weaponMorphLv > 0))
        return Place(row->UIScale);

    const auto place = [this, scale = row->UIScale, onLoaded = std::move(onLoaded)] {
        // The load ends later, and the player may have left the hall by then.
        if (!IsInHallStage()) return;
        ModelLoadController::Instance().CurModelData()->Model->SetVisible(true);
        Place(scale);
        if (onLoaded) onLoaded();
    };
    models.ShowModel(ModelType::Hero, heroID, skinID, weaponID, Bind(graph_.Get(), place), animator_, true,
                     weaponMorphLv);
}

void HeroStand::Place(int32_t heroScale) {
    ModelData& model = *ModelLoadController::Instance().CurModelData();
    // A hero scale below 1 counts as 1. With "scale=2" on the graph, a hero scale of 0 and a zoom
    // of 1.5, the model is shown at 2 * 1 * 1.5 = 3.
    const float scale =
        FGUIUtility::GetFloatParam(*graph_, "scale", 1) * static_cast<float>(std::max(1, heroScale)) * zoom_;
    model.Model->SetLocalPosition({});
    model.Model->SetLocalScale(Vector3::One() * scale);
    model.Model->SetRotation(Quaternion::Euler({0, 180, 0}));
    host_.Show(graph_, model.Model->Object());
    shown_ = &model;
}

Maybe<HeroModelData> HeroStand::Model() const {
    auto* model = dynamic_cast<HeroModelData*>(shown_.Get());
    const bool isHere =
        model && model == ModelLoadController::Instance().CurModelData().Get() && model->Model->Object();
    return isHere ? model : nullptr;
}

void HeroStand::TakeStance(bool holdsWeapon) {
    if (const auto model = Model()) model->PlayAnimation(model->CurWeaponModelID, holdsWeapon);
}

void HeroStand::SetVisible(bool isVisible) {
    if (const auto model = Model()) model->Model->SetVisible(isVisible);
}

void HeroStand::Flash() {
    const auto model = Model();
    if (!model) return;
    SceneObject* hero = model->Model->Object();
    const auto light = [hero](float strength) {
        for (Renderer* renderer : hero->GetAll<Renderer>(true))
            renderer->GetMaterial().SetFloat("_HighlightInt", strength);
    };
    // Ends a flash that still runs, or two tweens would write the same material value. The light
    // rises for 0.25 seconds and then falls for 0.5.
    Tween::KillAllOf(hero);
    Tween::Value(0.0f, 1.0f, 0.25f, light).SetEase(Ease::InCubic).BindTo(hero).OnDone([hero, light] {
        Tween::Value(1.0f, 0.0f, 0.5f, light).SetEase(Ease::InOutCubic).BindTo(hero);
    });
}

void HeroStand::Clear() {
    host_.Clear();
    shown_ = nullptr;
}

} // namespace client
