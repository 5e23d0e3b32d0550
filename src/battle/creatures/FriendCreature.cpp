/*
 * Extends the base creature by writing its life and countdown into its run record on each change,
 * and by taking them from there again in Init.
 */
#include "battle/creatures/FriendCreature.h"

#include "battle/rundata/NPCProto.h"

namespace battle {

FriendCreature::FriendCreature() = default;
FriendCreature::~FriendCreature() = default;

void FriendCreature::SetProto(Ref<NPCProto> npcProto) {
    npcProto_ = std::move(npcProto);
}

void FriendCreature::Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
                          const Ref<GeneralProperty>& baseProperty, CharacterGroup group) {
    NPCCreature::Init(doll, internal, external, baseProperty, group);
    if (!npcProto_) return;
    // Subscribed after the base Init, so changes made in there can't overwrite the stored values
    // before they are read below.
    onCurHPChanged.Add(Bind<&FriendCreature::RecordHP>(this));
    onCountdownChanged.Add(Bind<&FriendCreature::RecordCountdown>(this));
    // The two special values mean that nothing was stored, and the results of the base Init stay.
    // Otherwise the raw fixed-point number is restored, which loses no precision.
    if (npcProto_->Fixed_Countdown != NPCProto::NO_COUNTDOWN) SetCountdown(FP::FromRaw(npcProto_->Fixed_Countdown));
    if (npcProto_->Fixed_CurHP != NPCProto::FULL_HP) SetCurHP(FP::FromRaw(npcProto_->Fixed_CurHP), false);
}

void FriendCreature::RecordHP(FP curHP) {
    npcProto_->Fixed_CurHP = curHP.raw;
}
void FriendCreature::RecordCountdown(FP countdown) {
    npcProto_->Fixed_Countdown = countdown.raw;
}

} // namespace battle
