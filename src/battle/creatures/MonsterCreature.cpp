/*
 * Adds to the common creature what is particular to monsters: the display of bosses and elites,
 * and the record of a death. The overrides here call the base method first, except OnDie, which
 * stores the reason and its skill and buff beforehand. These stay until OnUninit clears them.
 */
#include "battle/creatures/MonsterCreature.h"

#include "battle/buffs/Buff.h"
#include "battle/combat/CreatureProperties.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/skills/Skill.h"
#include "config/enums/MonsterRank.h"
#include "config/records/RoleDefine.h"

namespace battle {

namespace {

// Shows the boss's death if no key monster is left.
void ShowBossDeath() {
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    if (level && level->room && !level->room->HasKeyMonsterNotKilled()) level->room->playBossDead = true;
}

} // namespace

bool MonsterCreature::IsBoss() const {
    return externalCfg->Rank == MonsterRank::Boss;
}

bool MonsterCreature::IsTokenProperty() const {
    return dynamic_cast<const TokenProperty*>(BaseProperty().Get()) != nullptr;
}

void MonsterCreature::SetBorn(FP fadeTime) {
    NPCCreature::SetBorn(fadeTime);
    if (IsBoss()) Shows::GameShows()->ComplexShows()->CloseLoadingUI();
}

void MonsterCreature::SetBattle(FP fadeTime) {
    NPCCreature::SetBattle(fadeTime);
    doll->EnableRimLight(externalCfg->Rank == MonsterRank::Elite);
}

bool MonsterCreature::GetDamage(FP baseDamage, FP electriDamage, const FPVector3& fromPosition,
                                int32_t damageAttributes, bool playDeathEffect, const HurtingReason& reason) {
    const bool isHurt =
        NPCCreature::GetDamage(baseDamage, electriDamage, fromPosition, damageAttributes, playDeathEffect, reason);
    doll->HighLight(HighLightType::Hurt, 0);
    // Must follow the base call, so that the life bar gets the life left after the hit.
    if (IsBoss()) doll->BossGetDamage(this, BaseProperty()->CurHP(), AffectedProperty().RealMaxHP());
    return isHurt;
}

// Releases a reference cycle: the skill refers to the creatures that it hit.
void MonsterCreature::OnUninit() {
    NPCCreature::OnUninit();
    deadReason = {};
    for (Ref<Object>& one : killer_) one = nullptr;
}

void MonsterCreature::OnDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason,
                            int32_t damageAttributes) {
    // Checked before anything is stored, so a refused death doesn't overwrite deadReason.
    if (!CanDie()) return;
    deadReason = reason;
    killer_[0] = reason.skill.Get();
    killer_[1] = reason.buff.Get();
    NPCCreature::OnDie(fromDir, deadShows, reason, damageAttributes);
    const bool isInRun = GameEnvironment::Mode() == GameMode::Game;
    // The state is read after the base call, which decides whether the monster is really dying.
    // Emitters vanish without an event.
    if (state == CharacterState::Dying && !HasAttribute(CreatureFlag::Emitter)) {
        // Set before the event, so that its handlers already see playBossDead.
        if (isInRun && IsBoss()) ShowBossDeath();
        GameRisingEvent::RiseMonsterDying(this, reason);
    }
    if (isInRun) DestroyBehaviorTree();
    // Passes 0 outright, so the bar is emptied whatever life is left in the properties.
    if (IsBoss() && deadShows) doll->BossGetDamage(this, 0, BaseProperty()->RealMaxHP());
}

} // namespace battle
