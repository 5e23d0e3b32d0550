// Story actors, which stories refer to by nickname.
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/ICharacterDoll.h"
#include "config/enums/AnimatorType.h"
#include "config/records/WeaponDefine.h"

#include <algorithm>

namespace battle {

namespace {

// In a query, this name matches any monster, whatever nickname the monster has.
constexpr std::string_view AnyMonster = "Monster";

bool IsCreatureNamed(const BattleCreature* creature, std::string_view name) {
    return creature->actorNickName == name;
}
// For creatures from lists that only contain monsters.
bool IsNamedMonster(const BattleCreature* monster, std::string_view name) {
    return name == AnyMonster || IsCreatureNamed(monster, name);
}
// The list of the dead can hold players as well as monsters, so the general name counts here only
// if the cast finds a monster.
bool IsNamedBody(const BattleCreature* body, std::string_view name) {
    return IsCreatureNamed(body, name) || (name == AnyMonster && dynamic_cast<const MonsterCreature*>(body));
}

} // namespace

// Null if the group is neither of the two sides or if the creation fails; in both cases nothing is
// registered. Created actors are kept in actors_ until DestroyActors.
Maybe<BattleCreature> CreatureSubSystem::CreateActor(const std::string& actorNickName, int32_t roleID, int32_t weaponID,
                                                     int32_t roleLevel, const FPVector3& position,
                                                     const FPQuaternion& rotation, ActorGroup group) {
    Maybe<BattleCreature> creature;
    if (group == ActorGroup::Ownsides)
        creature = CreateFriend(roleLevel, roleID, position, rotation, false, {}, true).Get();
    else if (group == ActorGroup::Oppsites)
        creature = CreateMonster(roleLevel, roleID, position, rotation, {.isStoryActor = true}).Get();
    if (!creature) return nullptr;
    actors_.emplace_back(creature);
    // Without a nickname the actor goes by its role's ID: role 1203 is then found as "1203".
    creature->actorNickName = actorNickName.empty() ? std::to_string(roleID) : actorNickName;

    const Maybe<const WeaponDefine> weapon = ConfigData().GetWeaponByID(weaponID);
    // An unknown weapon isn't a failure. The actor is returned with the nodes and the animator
    // that it was created with.
    if (!weapon) return creature;
    creature->EnableNodes(weapon->WeaponModel, true);
    creature->doll->SwitchAnimator(static_cast<AnimatorType>(weapon->WeaponType));
    return creature;
}

// Searches the living, the spawning and the dead of both sides, in this order. The check against
// the found ones keeps a creature that is in two lists from appearing twice.
std::vector<BattleCreature*> CreatureSubSystem::GetActors(std::string_view actorNickName) const {
    std::vector<BattleCreature*> found;
    const auto add = [&](const auto& creatures, auto isNamed) {
        for (BattleCreature* creature : creatures)
            if (isNamed(creature, actorNickName) && std::ranges::find(found, creature) == found.end())
                found.push_back(creature);
    };
    add(ownSideChars0_, IsCreatureNamed);
    add(ownSideChars1_, IsCreatureNamed);
    add(monsters_, IsNamedMonster);
    add(spawningFriends_, IsCreatureNamed);
    add(spawningMonsters_, IsNamedMonster);
    add(deadChars_, IsNamedBody);
    return found;
}

// Searches actors_ first, so an actor made by CreateActor wins over another creature with the same
// nickname. In that list the general monster name has no special meaning.
Maybe<BattleCreature> CreatureSubSystem::GetActorFirstlyMatched(std::string_view actorNickName) const {
    BattleCreature* found = nullptr;
    const auto find = [&](const auto& creatures, auto isNamed) {
        for (BattleCreature* creature : creatures)
            if (!found && isNamed(creature, actorNickName)) found = creature;
    };
    find(actors_, IsCreatureNamed);
    find(ownSideChars0_, IsCreatureNamed);
    find(ownSideChars1_, IsCreatureNamed);
    find(monsters_, IsNamedMonster);
    find(deadChars_, IsNamedBody);
    return found;
}

void CreatureSubSystem::DestroyActors() {
    // The member is emptied before the first kill, so the loop runs over its own list even if a
    // kill leads back to actors_. The references last until the loop ends.
    for (const Ref<BattleCreature>& actor : std::exchange(actors_, {})) actor->Kill(false);
}

void CreatureSubSystem::ShowAllCreaturesThoseArentActor(bool show) {
    const auto showThose = [=](const auto& creatures) {
        for (BattleCreature* creature : creatures)
            if (!creature->HasAttribute(CreatureFlag::Actor)) creature->ShowBody(show);
    };
    showThose(spawningFriends_);
    showThose(spawningMonsters_);
    showThose(ownSideChars0_);
    showThose(ownSideChars1_);
    showThose(monsters_);
    for (const Ref<BattleCreature>& body : Creatures(deadChars_)) {
        const Maybe<PlayerCreature> player = body->AsPlayer();
        // The body of a hero that no player uses any more follows the switch even if it's marked
        // as an actor.
        const bool isFormerHero = player && !RGDataManager::Instance().IsCurrentUsingHeroByAnyPlayers(player->heroID);
        if (isFormerHero || !body->HasAttribute(CreatureFlag::Actor)) body->ShowBody(show);
    }
}

} // namespace battle
