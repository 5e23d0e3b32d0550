/*
 * Stages a duel inside a shown run where neither side acts by itself. The constructor plays until
 * the first fight and then switches the creatures' behaviors off. SetUp places a monster of the
 * wanted role and the hero, and MonsterUses or HeroUses starts a single skill, which plays out as
 * the caller lets time pass. SetUp must come first, since there is no monster to refer to before
 * it.
 */
#include "client/support/Sparring.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillSubSystem.h"
#include "client/run/InputDispacher.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/shell/Settings.h"

#include <stdexcept>

namespace client {

namespace {

battle::CreatureSubSystem& SparringCreatures() {
    return *battle::GameSystemManager::Get<battle::CreatureSubSystem>();
}

void UseSkillOn(battle::BattleCreature& user, int32_t skillID, battle::BattleCreature& target) {
    const Ref<battle::SkillArgument> argument = Make<battle::SkillArgument>();
    argument->target =
        battle::SparkTarget(&target, target.humanBody->MainRigidbody().Get(), target.transform->Position());
    if (!battle::GameSystemManager::Get<battle::SkillSubSystem>()->UseSkill(skillID, battle::SkillGroupType::Skill,
                                                                            &user, argument))
        throw std::runtime_error("The skill " + std::to_string(skillID) + " can't be used.");
}

} // namespace

Sparring::Sparring(TestGame& game) : game_(game), run_(game, {.rooms = {1}}) {
    run_.PlayUntil(ShownRun::IsFighting);
    engine::BattleSettings::Instance().IsCreatureBehaviorsEnabled = false;
    SparringCreatures().EnableMonsterBehaviors(false);
    Hero().DestroyBehaviorTree();
    InputDispacher::HandleInput(battle::GameInputType::PlayerMove, {}, false); // lets go of the joystick
    // Run and not run_.Play, because the computer player would act again in the latter.
    game.Run(2);
    // The room's own monsters wait in a corner: without them it would be cleared.
    for (battle::BattleCreature* monster : SparringCreatures().MonsterCreatures())
        monster->transform->SetPosition({1, 0, 1}, true);
}

battle::BattleCreature& Sparring::Hero() {
    return *SparringCreatures().GetPlayerCreature(0);
}

void Sparring::SetUp(int32_t roleID, platform::Vector2 heroOffset) {
    const FPVector3 place(6, 0, 11);
    const FPQuaternion toCamera = FPQuaternion::Euler(0, 180, 0);
    // A living monster of the same role is kept, so repeated calls just put both back in place.
    if (!monster_ || monster_->ExternalCfg()->ID != roleID) {
        if (monster_) SparringCreatures().DestroyCreature(monster_.Get(), true);
        monster_ = SparringCreatures().CreateMonster(1, roleID, place, toCamera).Get();
        game_.RunUntil([this] { return monster_->IsState(battle::CharacterState::Fighting); });
        // The constructor's switches came before this monster existed, so its own tree is removed
        // too, once it is ready to fight.
        monster_->DestroyBehaviorTree();
    }
    game_.Run(1.5);
    monster_->transform->SetPosition(place, true);
    monster_->transform->SetRotation(toCamera, true);
    // The offset is turned by 180 degrees with the monster: {0, 1.5} puts the hero at (6, 0, 9.5),
    // and {1, 0} at (5, 0, 11).
    Hero().transform->SetPosition(place + toCamera * FPVector3(heroOffset.x, 0, heroOffset.y), true);
    Hero().transform->SetRotation(FPQuaternion::Identity, true);
    game_.Run(0.5);
}

void Sparring::MonsterUses(int32_t skillID) {
    UseSkillOn(Monster(), skillID, Hero());
}

void Sparring::HeroUses(int32_t skillID) {
    // Bound first, so that a skill the hero doesn't own can be used.
    Hero().BindExtraSkills({skillID});
    UseSkillOn(Hero(), skillID, Monster());
}

} // namespace client
