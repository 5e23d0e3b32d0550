// Searching effects, and effects without a visible owner.
#include "base/Logger.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/config/RoomData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/skills/SkillSubSystem.h"

#include <algorithm>

namespace battle {

namespace {

// Searches and destroys running effects, and uses effects that have no visible owner. IsEffect is
// the common filter: it passes only skills that aren't destroyed, aren't moves and have the wanted
// id. One FindEffect chooses by side and distance, while the other shares the ForEachEffect walk
// with DestroyEffect. For ownerless effects, CreateEmitter makes a monster to act as owner, both
// UseSkillsByRoleID methods use the effects through it, and then they kill it.
bool IsEffect(const Skill& skill, int32_t effectID) {
    return !skill.destroyed && !skill.IsMoves() && skill.DataID() == effectID;
}

// Returns the best effect within reach.
template <class Beats>
Skill* Best(const std::vector<Skill*>& effects, const FPVector3& from, FP maxDistance, FP start, Beats beats) {
    // The list must not be empty. The first effect is also the answer when none is within
    // maxDistance, so the result is never null.
    Skill* best = effects.front();
    FP bestDistance = start;
    for (Skill* effect : effects) {
        const FP distance = Distance(from, effect->transform->Position());
        // Callers pass strict comparisons, so the earlier of two equal effects wins. For the
        // nearest within 10, distances of 12, 7 and 7 give the first 7.
        if (distance > maxDistance || !beats(distance, bestDistance)) continue;
        best = effect;
        bestDistance = distance;
    }
    return best;
}

} // namespace

Maybe<Skill> SkillSubSystem::FindEffect(const RandomSource& source, const BattleCreature* creature,
                                        const FPVector3& selfPos, Target target, int32_t effectID,
                                        SkillTargetPosType posType, const std::function<bool(Skill*)>& filter,
                                        float maxDistance) const {
    // Only these two sides can be told apart by the group test below. Other targets are logged and
    // find nothing.
    if (target != Target::Oppsite && target != Target::OwnSide) {
        GAME_ERROR("{0} is not supported in FindEffect.", target);
        return nullptr;
    }
    std::vector<Skill*> found;
    ForEachList([&](int32_t, const List& skills) {
        for (Skill* skill : skills) {
            // Leaves the whole list, not just this skill, so it relies on the skills of one list
            // having owners of the same group.
            if ((skill->owner->group == creature->group) != (target == Target::OwnSide)) return;
            // The filter runs before IsEffect, so it must cope with destroyed skills, moves and
            // other ids.
            if ((!filter || filter(skill)) && IsEffect(*skill, effectID)) found.push_back(skill);
        }
    });
    if (found.empty()) return nullptr;
    switch (posType) {
    case SkillTargetPosType::Nearest: return Best(found, selfPos, maxDistance, FP::MaxValue, std::less<>());
    case SkillTargetPosType::Farest: return Best(found, selfPos, maxDistance, 0, std::greater<>());
    case SkillTargetPosType::Random:
        // Random ignores maxDistance. The size is passed as the upper bound, so the index is valid
        // only if Range excludes that bound.
        return found[static_cast<size_t>(RandomExtensions::Range(source, 0, static_cast<int32_t>(found.size())))];
    }
    return nullptr;
}

// Calls `call` for each effect until it returns true.
template <class Call>
void SkillSubSystem::ForEachEffect(int32_t effectID, int32_t ownerID, int32_t targetCreatureID, Call call) const {
    // Returns true once the callback asks to stop, which also ends the loop over the lists below.
    // A targetCreatureID of 0 accepts effects whatever they follow.
    const auto walk = [&](const List& skills) {
        for (Skill* skill : skills)
            if (IsEffect(*skill, effectID) && (targetCreatureID == 0 || skill->IsFollowedTarget(targetCreatureID)) &&
                call(skill))
                return true;
        return false;
    };
    // A positive ownerID limits the search to that owner's list. Zero or less searches the lists
    // of all owners.
    if (ownerID > 0) {
        walk(GetEntities(ownerID));
        return;
    }
    for (const List* skills : Lists())
        if (walk(*skills)) return;
}

Maybe<Skill> SkillSubSystem::FindEffect(int32_t effectID, int32_t ownerID, int32_t targetCreatureID) const {
    Skill* found = nullptr;
    ForEachEffect(effectID, ownerID, targetCreatureID, [&](Skill* effect) {
        found = effect;
        return true;
    });
    return found;
}

void SkillSubSystem::DestroyEffect(int32_t effectID, int32_t ownerID, int32_t targetCreatureID, int32_t count) {
    // A positive count destroys up to that many effects in walking order. A negative count says
    // how many to leave, and the ones that have lived longest go first.
    if (count >= 0) {
        int32_t destroyed = 0;
        ForEachEffect(effectID, ownerID, targetCreatureID, [&](Skill* effect) {
            effect->DestroySelf(false);
            return ++destroyed >= count;
        });
        return;
    }
    // Collects the matches before destroying, so the walk has ended and the references keep the
    // effects alive while DestroySelf runs.
    std::vector<Ref<Skill>> found;
    ForEachEffect(effectID, ownerID, targetCreatureID, [&](Skill* effect) {
        found.emplace_back(effect);
        return false;
    });
    std::ranges::stable_sort(found, std::greater<>(), [](const Ref<Skill>& effect) { return effect->liveTime; });
    // With 5 effects and a count of -2, the surplus is 3 and the 3 oldest are destroyed. With 1
    // effect it is -1 and the loop doesn't run.
    const int32_t surplus = static_cast<int32_t>(found.size()) + count;
    for (int32_t i = 0; i < surplus; i++) {
        const Ref<Skill>& effect = found[static_cast<size_t>(i)];
        // Destroying an earlier effect may already have destroyed this one.
        if (!effect->destroyed) effect->DestroySelf(false);
    }
}

// ------------------------------------------------------------------------------------------------ ownerless effects

Maybe<MonsterCreature> SkillSubSystem::CreateEmitter(int32_t roleID, int32_t firstEffectID) {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    // The flag is shared by the subsystem, so it is on for this one creation only. It is turned
    // off before the null check, so a failed creation doesn't leave it on.
    creatures->EnableFlag(CreatureSubSystemFlag::EmptyDoll, true);
    const Maybe<MonsterCreature> emitter = creatures->CreateMonster(
        level->MonsterLv, roleID, level->room->GetGatePosition(), FPQuaternion::Euler(0, 180, 0));
    creatures->EnableFlag(CreatureSubSystemFlag::EmptyDoll, false);
    if (emitter)
        emitter->AddAttribute(CreatureFlag::Emitter);
    else
        GAME_LOG("no monsters created for using effect:{0}", firstEffectID);
    return emitter;
}

namespace {
Ref<SkillArgument> EmitterArgument(const BattleCreature& emitter) {
    const Ref<SkillArgument> argument = Make<SkillArgument>();
    // The emitter's own transform with zero offsets makes the effects start from its pose.
    argument->parentPose = emitter.transform;
    argument->startOffset = FPVector3::Zero;
    argument->angleOffset = 0;
    return argument;
}
} // namespace

void SkillSubSystem::UseSkillsByRoleID(int32_t roleID, const std::vector<int32_t>& effectList) {
    if (effectList.empty()) return;
    const Maybe<MonsterCreature> emitter = CreateEmitter(roleID, effectList.front());
    if (!emitter) return;
    const Ref<SkillArgument> argument = EmitterArgument(*emitter);
    for (const int32_t effectID : effectList) UseSkill(effectID, SkillGroupType::Effect, emitter, argument);
    // The emitter owns the effects, so it is killed only after the last UseSkill call.
    emitter->Kill(false);
}

bool SkillSubSystem::UseSkillsByRoleID(int32_t roleID, const std::vector<RoomEffectData>& effectList,
                                       std::set<int32_t>& flags, FP timer) {
    // The flags hold list positions, not effect ids, so the same effect can be listed twice and
    // run twice. Entries with an id of 0 are skipped.
    const auto isToCome = [&](size_t i) {
        return effectList[i].EffectID != 0 && !flags.contains(static_cast<int32_t>(i));
    };
    bool hasMore = false;
    Maybe<MonsterCreature> emitter;
    Ref<SkillArgument> argument;
    for (size_t i = 0; i < effectList.size(); i++) {
        if (!isToCome(i)) continue;
        // Counts entries that are still to come when the call begins, including those started now.
        // With delays of 0 and 2, the calls at 0, 1 and 2 return true and the next one returns
        // false.
        hasMore = true;
        const RoomEffectData& effect = effectList[i];
        if (timer < effect.Delay) continue;
        // The emitter is created only when an effect is due, and the effects due in the same call
        // share it. If creation fails, false ends the sequence for the caller.
        if (!emitter) {
            emitter = CreateEmitter(roleID, effectList.front().EffectID);
            if (!emitter) return false;
            argument = EmitterArgument(*emitter);
        }
        // lastUsedSkill must be read right after a successful UseSkill, before the next one can
        // replace it.
        if (UseSkill(effect.EffectID, SkillGroupType::Effect, emitter, argument))
            lastUsedSkill->transform->SetPosition(BehaviourTreeUtil::ExtendedCoordToWorld(
                effect.CoordF.ToVector2(), *GameSystemManager::Get<LevelSubSystem>()->room->map));
        // Set even if UseSkill failed, so each entry is tried once.
        flags.insert(static_cast<int32_t>(i));
    }
    if (emitter) emitter->Kill(false);
    return hasMore;
}

} // namespace battle
