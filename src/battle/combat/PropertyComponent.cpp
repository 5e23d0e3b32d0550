/*
 * Combines a creature's base properties with the effects of its buffs and its own effects,
 * separately for each skill slot. A property change only clears the flags; the next request for a
 * slot then recomputes it into the same object. GetNewProperty runs the same computation on a
 * fresh object and leaves the cached results alone. Both paths share `effects_` as scratch space,
 * so one computation must end before another starts.
 */
#include "battle/combat/PropertyComponent.h"

#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "config/enums/SkillSlot.h"
#include "engine/core/Actor.h"

namespace battle {

// The creature is looked up on the same actor and used at once, so it must already be there when
// this component is initialised.
void PropertyComponent::OnInit() {
    Component::OnInit();
    owner_ = actor->GetComponent<BattleCreature>();
    owner_->onPropertyChanged.Add(Bind<&PropertyComponent::OnPropertyChanged>(this));
}
void PropertyComponent::OnUninit() {
    Component::OnUninit();
    owner_->onPropertyChanged.Remove(Bind<&PropertyComponent::OnPropertyChanged>(this));
}

void PropertyComponent::OnPropertyChanged(BattleCreature*) {
    computedPropertyFlags_ = 0;
}

GeneralProperty& PropertyComponent::GetAffectedProperty(SkillSlot bind) {
    const auto slot = static_cast<size_t>(bind);
    Ref<GeneralProperty>& computed = computedProperty_.at(slot);
    // Each slot has one bit: slot 3 is tested as `flags >> 3 & 1` and marked with 8. A slot number
    // of 8 or more has already thrown in `at` above.
    if ((computedPropertyFlags_ >> slot & 1) == 0) {
        if (!computed) computed = Make<GeneralProperty>();
        ComputeProperty(bind, *computed);
        computedPropertyFlags_ |= 1u << slot;
    }
    // Life and rage are copied on every call, even on a cache hit, because they may change in the
    // base without the flags being cleared.
    computed->SetCurHP(baseProperty->CurHP());
    computed->SetRealMaxHP(baseProperty->RealMaxHP());
    computed->SetCurAnger(baseProperty->CurAnger());
    return *computed;
}

Ref<GeneralProperty> PropertyComponent::GetNewProperty(SkillSlot bind) {
    const GameCoreProcessRecorder::Pause silence;
    const Ref<GeneralProperty> property = Make<GeneralProperty>();
    ComputeProperty(bind, *property);
    return property;
}

void PropertyComponent::ComputeProperty(SkillSlot bind, GeneralProperty& target) {
    effects_.clear();
    // Without a buff system only the owner's own effects count.
    if (const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>())
        buffs->TryGetAllPropertyChanges(owner_, effects_);
    owner_->GetPropertyEffects(effects_, bind);
    CalculationUtility::ComputePropertyChanges(*baseProperty, effects_, target);
}

} // namespace battle
