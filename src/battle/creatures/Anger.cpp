/*
 * Keeps a hero's rage in the player's base property and shows it through the doll's rage bar and
 * RageChangeEvent. AddAnger raises the value and requests the rage buff at the maximum; OnTick
 * drains the value after a pause and removes the buff at 0. In between, the buff stays while the
 * value falls. CheckIfStartTimer restarts the pause. OnInit must run first, because the other
 * methods use player_.
 */
#include "battle/creatures/Anger.h"

#include "base/math/FPMath.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/ICharacterDoll.h"
#include "config/enums/Attribute.h"
#include "engine/core/Actor.h"

namespace battle {

namespace {

constexpr FP Stopped = -9999999; // a timer value that never expires

int32_t RageBuffOf(const GeneralProperty& property) {
    return property.Get(Attribute::AngerBuff).ToInt();
}

} // namespace

void Anger::OnInit() {
    Component::OnInit();
    player_ = actor->GetComponent<PlayerCreature>();
}

bool Anger::IsUltimateSkillAvailable() const {
    return player_->SpecialID() > 0;
}
bool Anger::IsInRage(int32_t rageBuffID) const {
    return GameSystemManager::Get<BuffSubSystem>()->HasBuff(player_, rageBuffID);
}

void Anger::AddAnger(FP rageDetla, bool byProportion) {
    if (!IsUltimateSkillAvailable() || player_->IsDead()) return;
    GeneralProperty& base = *player_->BaseProperty();
    const FP maxRage = base.MaxAnger();
    // With a maximum of 100 and a current value of 90, a proportion of 0.2 adds 20, and the clamp
    // stores 100 instead of 110.
    base.SetCurAnger(Clamp(base.CurAnger() + (byProportion ? maxRage * rageDetla : rageDetla), 0, maxRage));

    const int32_t rageBuff = RageBuffOf(base);
    // Read before the buff is requested, so a full bar doesn't request it again while it is
    // active.
    const bool isInRage = IsInRage(rageBuff);
    player_->doll->UpdateRageBar(base.CurAnger(), maxRage, isInRage);
    GameSystemManager::SendMessage(GameEventDef::RageChangeEvent, base.CurAnger(), maxRage, isInRage);
    if (!isInRage && base.CurAnger() >= maxRage)
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, player_, player_, nullptr, rageBuff,
                                       CommonDef::BUFF_MAX_DURATION);
}

void Anger::SetAnger(FP rage) {
    GeneralProperty& base = *player_->BaseProperty();
    base.SetCurAnger(rage);
    player_->doll->UpdateRageBar(rage, base.MaxAnger(), IsInRage(RageBuffOf(base)));
}

void Anger::OnUltimateSkillChanged(int32_t) {
    GeneralProperty& base = *player_->BaseProperty();
    if (!IsUltimateSkillAvailable()) {
        base.SetCurAnger(0);
        GameSystemManager::SendMessage(GameEventDef::RemoveBuff, player_, RageBuffOf(base), -1, false);
    }
    // Without a skill this returns at once. With one it updates the display and requests the buff
    // if the rage is already full.
    AddAnger(0, false);
}

void Anger::CheckIfStartTimer() {
    timer_ = IsUltimateSkillAvailable() ? FP(0) : Stopped;
}

void Anger::Refresh() {
    CheckIfStartTimer();
    const GeneralProperty& affected = player_->AffectedProperty();
    const GeneralProperty& base = *player_->BaseProperty();
    player_->doll->UpdateRageBar(affected.CurAnger(), base.MaxAnger(), IsInRage(RageBuffOf(base)));
    GameSystemManager::SendMessage(GameEventDef::RageChangeEvent, affected.CurAnger(), affected.MaxAnger(), false);
}

void Anger::OnTick(FP deltaTime) {
    Component::OnTick(deltaTime);
    if (player_->IsDead() || !IsUltimateSkillAvailable()) return;
    timer_ += deltaTime;
    GeneralProperty& base = *player_->BaseProperty();
    // The timer isn't reset here, so after the gap each tick drains: a damping of 10 with a
    // deltaTime of 0.02 takes 0.2.
    if (timer_ < base.Get(Attribute::AngerGap)) return;

    const GeneralProperty& affected = player_->AffectedProperty();
    const int32_t rageBuff = RageBuffOf(affected);
    const bool isInRage = IsInRage(rageBuff);
    const FP maxRage = base.MaxAnger();
    base.SetCurAnger(Clamp(base.CurAnger() - affected.Get(Attribute::AngerDamping) * deltaTime, 0, maxRage));
    GameSystemManager::SendMessage(GameEventDef::RageChangeEvent, base.CurAnger(), maxRage, isInRage);
    AddAnger(0, false);
    // isInRage is the state before the drain. The buff is removed only if it was active and the
    // value has now reached 0.
    if (!isInRage || player_->BaseProperty()->CurAnger() > 0) return;
    GameSystemManager::SendMessage(GameEventDef::RageChangeEvent, 0, maxRage, false);
    GameSystemManager::SendMessage(GameEventDef::RemoveBuff, player_, rageBuff, -1, false);
}

} // namespace battle
