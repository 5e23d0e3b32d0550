/*
 * Copies a retinue's life from its run record into the creature at the start and back into the
 * record at every change.
 */
#include "battle/creatures/RetinueCreature.h"

#include "battle/rundata/RetinueProto.h"

namespace battle {

RetinueCreature::RetinueCreature() = default;
RetinueCreature::~RetinueCreature() = default;

void RetinueCreature::SetProto(Ref<RetinueProto> retinueProto) {
    retinueProto_ = std::move(retinueProto);
}

void RetinueCreature::Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
                           const Ref<GeneralProperty>& baseProperty, CharacterGroup group) {
    NPCCreature::Init(doll, internal, external, baseProperty, group);
    if (!retinueProto_) return;
    // Bound after the base Init, so that life set there can't overwrite the stored value before it
    // is read.
    onCurHPChanged.Add(Bind<&RetinueCreature::RecordHP>(this));
    if (retinueProto_->Fixed_CurHP != RetinueProto::FULL_HP) SetCurHP(FP::FromRaw(retinueProto_->Fixed_CurHP), false);
}

void RetinueCreature::RecordHP(FP curHP) {
    // The raw fixed-point number is stored, so Init restores it without rounding.
    retinueProto_->Fixed_CurHP = curHP.raw;
}

} // namespace battle
