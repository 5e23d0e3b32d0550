// Target selection, and counts of the remaining monsters.
#include "base/math/FPMath.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/GetTargetCreatureParams.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/util/GameUtils.h"
#include "config/enums/MonsterRank.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"

#include <algorithm>

namespace battle {

namespace {

// Stands in for no limit, but bodies farther away than this are still left out.
constexpr FP Everywhere = 999;

// The creature that is looking for a target never finds itself. With ignoreSpawningCreatures set,
// only creatures in the Fighting state remain.
bool IsCandidate(const BattleCreature* creature, const GetTargetCreatureParams& param) {
    return creature->CanBeFoundToAttack() && creature != param.creature &&
           CreatureSubSystem::IsRoleIDMatched(creature, param.targetRoleID) &&
           std::ranges::find(param.ignoreList, creature) == param.ignoreList.end() &&
           (!param.ignoreSpawningCreatures || creature->IsState(CharacterState::Fighting));
}
bool PassesFilter(BattleCreature* creature, const GetTargetCreatureParams& param) {
    return !param.filter || param.filter(creature);
}

// A null creature means that nothing was found; the distance is then still the starting value.
struct Pick {
    BattleCreature* creature = nullptr;
    FP distance;
    int32_t bodyIndex = 0;
};

// Returns the candidate whose body has the best distance. The filter may be expensive, so it is only called for
// candidates that would win.
template <class Better>
Pick PickByDistance(const std::vector<BattleCreature*>& chrs, const GetTargetCreatureParams& param, FP worst,
                    Better better) {
    // Any accepted body must beat this value. With a strict comparison, ties keep the earlier
    // creature, or the earlier body of the same creature.
    Pick best{.distance = worst};
    for (BattleCreature* creature : chrs) {
        if (!IsCandidate(creature, param)) continue;
        const std::span<Rigidbody* const> bodies = creature->humanBody->Bodies();
        for (size_t i = 0; i < bodies.size(); i++) {
            const FP distance = (bodies[i]->transform->Position() - param.selfPos).Length();
            // Each body is measured by itself: with a limit of 4 and bodies at 5 and 3, the first
            // is skipped and the second can win with index 1.
            if (distance > param.maxDistance || !better(distance, best.distance)) continue;
            // A creature that is already the best has passed the filter and is not asked again.
            // One that fails is left at once, as its other bodies would fail too.
            if (best.creature != creature && !PassesFilter(creature, param)) break;
            best = {creature, distance, static_cast<int32_t>(i)};
        }
    }
    return best;
}

} // namespace

// A role id of 0 matches every creature; a creature without externalCfg matches only that.
bool CreatureSubSystem::IsRoleIDMatched(const BattleCreature* creature, int32_t roleID) {
    return roleID == 0 || (creature->externalCfg && creature->externalCfg->ID == roleID);
}

// Returns the side of a creature, or the opposite side.
const CreatureMap& CreatureSubSystem::SideOf(const BattleCreature* creature, bool own) const {
    // Comparing with own flips the choice: for subGroup 1 and own false, both sides of the
    // comparison are false, so the result is ownSideChars0_, the opposite side.
    if (IsPVP()) return (creature->subGroup == 0) == own ? ownSideChars0_ : ownSideChars1_;
    return (creature->group == CharacterGroup::OwnSide) == own ? ownSideChars0_ : monsters_;
}

// Returns a list of the caller's own, unlike the borrowed lists used by the queries below. The
// pointers in it do not keep the creatures alive.
std::vector<BattleCreature*> CreatureSubSystem::GetTargetCreatures(const BattleCreature* creature,
                                                                   Target targetType) const {
    std::vector<BattleCreature*> targets;
    AddTargets(creature, targetType, targets);
    return targets;
}

// Appends without clearing, so the caller passes an empty list. Empty player slots are skipped,
// and target types without a case, such as Self, add nothing.
void CreatureSubSystem::AddTargets(const BattleCreature* creature, Target targetType,
                                   std::vector<BattleCreature*>& targets) const {
    const auto add = [&](const CreatureMap& side) {
        // Walks in id order, which is therefore also the order that decides ties between equal
        // distances.
        for (BattleCreature* one : side) targets.push_back(one);
    };
    switch (targetType) {
    case Target::Player:
        for (const Ref<PlayerCreature>& player : playerManager->players)
            if (player) targets.push_back(player);
        break;
    case Target::Monster: add(monsters_); break;
    case Target::Oppsite: add(SideOf(creature, false)); break;
    case Target::OwnSide: add(SideOf(creature, true)); break;
    default: break;
    }
}

Maybe<BattleCreature> CreatureSubSystem::GetNearestCreature(const std::vector<BattleCreature*>& chrs,
                                                            const GetTargetCreatureParams& param, FP& distance,
                                                            int32_t& bodyIndex) const {
    // Starting from the largest value lets any body in range win. If none does, the result is
    // null, distance stays at that value and bodyIndex is 0.
    const Pick nearest = PickByDistance(chrs, param, FP::MaxValue, std::less<FP>());
    distance = nearest.distance;
    bodyIndex = nearest.bodyIndex;
    return nearest.creature;
}
Maybe<BattleCreature> CreatureSubSystem::GetFarestCreature(const std::vector<BattleCreature*>& chrs,
                                                           const GetTargetCreatureParams& param, FP& distance,
                                                           int32_t& bodyIndex) const {
    // Starts from 0 and looks for larger distances; 0 is also the distance reported when nothing
    // is found.
    const Pick farthest = PickByDistance(chrs, param, 0, std::greater<FP>());
    distance = farthest.distance;
    bodyIndex = farthest.bodyIndex;
    return farthest.creature;
}

// Unlike the searches by distance, this calls the filter for every candidate, and measures the
// range to the creature's own position instead of its bodies.
Maybe<BattleCreature> CreatureSubSystem::GetRandomCharacter(const std::vector<BattleCreature*>& chrs,
                                                            const GetTargetCreatureParams& param,
                                                            int32_t& bodyIndex) const {
    bodyIndex = 0;
    // GetTargetCreature calls this with a borrowed list as chrs, so this has to be a second,
    // separate one.
    const auto borrowed = lists_.Borrow();
    std::vector<BattleCreature*>& candidates = *borrowed;
    for (BattleCreature* creature : chrs)
        if (IsCandidate(creature, param) && PassesFilter(creature, param) &&
            (creature->transform->Position() - param.selfPos).Length() < param.maxDistance)
            candidates.push_back(creature);
    if (candidates.empty()) return nullptr;
    // The upper bound has to be exclusive, because the result is used as an index: three
    // candidates allow 0 to 2.
    const int32_t index = RandomExtensions::Range(param.source, 0, static_cast<int32_t>(candidates.size()));
    BattleCreature* const picked = candidates[static_cast<size_t>(index)];
    const int32_t bodyCount = picked->humanBody->GetBodyCount();
    // A creature with a single body keeps index 0 without another call on param.source.
    if (bodyCount > 1) bodyIndex = RandomExtensions::Range(param.source, 0, bodyCount);
    return picked;
}

Maybe<BattleCreature> CreatureSubSystem::GetTargetCreature(GetTargetCreatureParams& param, int32_t& bodyIndex) const {
    bodyIndex = 0;
    // Self skips all the candidate checks and the filter.
    if (param.targetType == Target::Self) return param.creature;
    // A maxDistance of 0 means no limit. The replacement is written into the caller's param and
    // stays there after the call.
    if (param.maxDistance == 0) param.maxDistance = Everywhere;
    const auto targets = lists_.Borrow();
    AddTargets(param.creature, param.targetType, *targets);
    FP distance;
    switch (param.posType) {
    case SkillTargetPosType::Nearest: return GetNearestCreature(*targets, param, distance, bodyIndex);
    case SkillTargetPosType::Random: return GetRandomCharacter(*targets, param, bodyIndex);
    case SkillTargetPosType::Farest: return GetFarestCreature(*targets, param, distance, bodyIndex);
    }
    return nullptr;
}

// Returns 0 for Self and the largest value when there is no target, so a check for being close
// enough fails without a special case.
FP CreatureSubSystem::GetNearestTargetDistance(BattleCreature* creature, Target targetType) const {
    if (targetType == Target::Self) return 0;
    const GetTargetCreatureParams param{
        .creature = creature, .selfPos = creature->transform->Position(), .maxDistance = Everywhere};
    FP distance;
    int32_t bodyIndex = 0;
    const auto targets = lists_.Borrow();
    AddTargets(creature, targetType, *targets);
    const Maybe<BattleCreature> nearest = GetNearestCreature(*targets, param, distance, bodyIndex);
    // The nearest body is chosen by its position, and its radius is taken off afterwards: a body 5
    // away with a radius of 1.5 gives 3.5.
    return nearest ? Abs(distance - nearest->humanBody->GetPartWithIndex(bodyIndex)->Radius()) : FP::MaxValue;
}

// Adds up the monsters in the map and those still spawning, each monster counted once.
int32_t CreatureSubSystem::GetOppsitesCount(int32_t creatureAttributes, FlagsRelation attributesRelation,
                                            bool live) const {
    int32_t count = 0;
    int32_t spawning = 0;
    const auto counts = [&](const BattleCreature* creature) {
        return creature->HasAttributes(creatureAttributes, attributesRelation) && (!live || !creature->IsDead());
    };
    for (const BattleCreature* monster : monsters_) count += counts(monster);
    // Some spawning monsters may already be in monsters_.
    for (const Ref<BattleCreature>& monster : spawningMonsters_)
        spawning += !monsters_.Contains(monster->ID) && counts(monster);
    // Loading monsters are known only as a number, so they can count only when no attributes or
    // life are asked for.
    const bool countsAll = creatureAttributes == 0 && !live;
    // Takes the larger number instead of the sum, so that spawning and loading monsters are not
    // added together. With 2 in the map, 1 more spawning and 3 loading, the full count is 5, but
    // with live set it is 3.
    return count + (countsAll ? std::max(spawning, loadingMonsterCount_) : spawning);
}

// A boss already counts while it is spawning, before it enters monsters_. Dead bosses and monsters
// without externalCfg do not count.
bool CreatureSubSystem::HasBoss() const {
    const auto isBoss = [](const BattleCreature* monster) {
        return monster->externalCfg && monster->externalCfg->Rank == MonsterRank::Boss && !monster->IsDead();
    };
    for (const BattleCreature* monster : monsters_)
        if (isBoss(monster)) return true;
    return std::ranges::any_of(spawningMonsters_, [&](const Ref<BattleCreature>& monster) { return isBoss(monster); });
}

// Returns the fighting monster with the lowest id, as the map is walked in id order; no random
// number is drawn.
Maybe<BattleCreature> CreatureSubSystem::GetRandomOppsiteCharacter() const {
    for (BattleCreature* monster : monsters_)
        if (monster->IsState(CharacterState::Fighting)) return monster;
    return nullptr;
}

// One player is enough, and empty slots are skipped. Rows count as 0.5 here, so for 10 rows z must
// be at least 5.
bool CreatureSubSystem::IsPlayerStandOnTopSideOfMap(int32_t rowCount) const {
    return std::ranges::any_of(playerManager->players, [=](const Ref<PlayerCreature>& player) {
        return player && player->transform->Position().z >= rowCount * FP(0.5);
    });
}

// Goes through all the monsters, so the ring of the previous target is switched off in the same
// pass. A null target leaves none on.
void CreatureSubSystem::SetMonsterAsTarget(MonsterCreature* target, int32_t bodyIndex) {
    for (BattleCreature* monster : monsters_) monster->doll->EnableTargetRing(monster == target, bodyIndex);
}
void CreatureSubSystem::DisableTargetRings() {
    for (BattleCreature* monster : monsters_) monster->doll->EnableTargetRing(false, 0);
}

} // namespace battle
