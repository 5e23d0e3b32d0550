// Animation clips of creatures, as far as the battle needs them: they trigger the frames of skills.
#include "base/Logger.h"
#include "base/math/FPMath.h"
#include "battle/config/AnimationConfig.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/ConfigManager.h"
#include "battle/config/FrameData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/sparks/SparkUtility.h"
#include "engine/core/Animation.h"

#include <algorithm>

namespace battle {

namespace {

constexpr FP Moment = 0.00001; // offset, because events at the exact start or end of a clip are skipped

// Adds the clip on first use, so the player holds one clip for each name and all skills that share
// it add their events to the same object.
Maybe<Animation> ClipOf(AnimationPlayer& player, const AnimationClipInfo& info) {
    if (!player.GetClip(info.clipName)) player.AddClip(Make<Animation>(info.clipName, info.clipLength));
    return player.GetClip(info.clipName);
}

bool Contains(const std::vector<int32_t>& list, int32_t id) {
    return std::ranges::find(list, id) != list.end();
}

} // namespace

// Without a reset only skills that aren't bound yet get events. A reset also forgets the extra
// skills, which must then be passed to BindExtraSkills again. Outside a real game every configured
// skill is bound, since there FillUpSkillList isn't used.
void BattleCreature::RebindAnimEvent(bool resetAll) {
    if (!animator) return;
    if (resetAll) {
        extraBindSkills_.clear();
        animator->player.Stop();
        // The events and the list of bound skills must be cleared together. Clearing only the
        // events would leave skills without hits, and clearing only the list would bind their
        // events a second time.
        animator->player.ClearEvents();
        bindedSkills_.clear();
    }
    std::vector<int32_t> skills;
    if (GameEnvironment::Mode() == GameMode::Game)
        FillUpSkillList(skills);
    else
        for (const SkillData& skill : ConfigManager::Instance().Skills()) skills.push_back(skill.id);
    BindSkills(std::move(skills));
}

// Appends without checking for duplicates; BindSkills skips repeated skills.
void BattleCreature::FillUpSkillList(std::vector<int32_t>& skills) const {
    skills.insert(skills.end(), normalAttacks.begin(), normalAttacks.end());
    for (const auto& [oldSkillID, override] : skillOverrides_) skills.push_back(override.newSkillID);
}

// Takes the list by value because the dependencies are added to it.
void BattleCreature::BindSkills(std::vector<int32_t> skills) {
    const Maybe<SkillSubSystem> skillSys = GameSystemManager::Get<SkillSubSystem>();
    if (!skillSys) return;
    skillSys->GetSkillsDependencies(skills); // includes skills that these launch
    for (const int32_t skillID : skills) {
        if (Contains(bindedSkills_, skillID)) continue;
        // Marked before the clip is looked up, so a skill whose state has no clip isn't tried
        // again until a reset.
        bindedSkills_.push_back(skillID);
        std::string state;
        int32_t displayID = 0;
        const std::span<const FrameData* const> frames =
            skillSys->GetSkillAllFramesWithDataID(skillID, displayID, state);
        const Maybe<const AnimationClipInfo> clip = animationCfg ? animationCfg->GetClipInfoByState(state) : nullptr;
        if (!clip) continue;
        // Binds one event for each time of each frame. Two frames with one and two times give the
        // index pairs (0,0), (1,0) and (1,1).
        for (size_t frame = 0; frame < frames.size(); frame++)
            for (size_t time = 0; time < frames[frame]->times.size(); time++)
                BindEvent(*clip, frames[frame]->times[time], skillID, static_cast<int32_t>(frame),
                          static_cast<int32_t>(time));
    }
}

void BattleCreature::BindExtraSkills(const std::vector<int32_t>& skills) {
    extraBindSkills_.insert(extraBindSkills_.end(), skills.begin(), skills.end());
    BindSkills(skills);
}

// Returns false for occasions that aren't tied to the timeline or the end of the clip. The time is
// moved slightly inside the clip: with a length of 1.2 the end becomes 1.19999, and a time of 0
// becomes 0.00001.
bool BattleCreature::BindEvent(const AnimationClipInfo& info, FP time, int32_t skillID, int32_t frameIndex,
                               int32_t triggerIndex) {
    const Occasion occasion = SparkUtility::GetOccasion(time);
    if (occasion != Occasion::Timeline && occasion != Occasion::End) return false; // the skill itself handles others
    const Maybe<Animation> clip = ClipOf(animator->player, info);
    if (occasion == Occasion::End)
        time = clip->length - Moment;
    else if (time < 0.0001)
        time = Moment;
    // Packs the skill into the upper 32 bits, the frame into the next 16 and the trigger into the
    // lowest 16. Skill 5, frame 1 and trigger 2 give 5 * 2^32 + 65536 + 2. The frame index must
    // stay below 32768, or the sign would spill into the skill's bits, and the trigger index below
    // 65536.
    const int64_t name = static_cast<int64_t>(skillID) << 32 | frameIndex << 16 | triggerIndex;
    clip->AddEvent(name, time, Bind(this, [=, this](const Value&) {
                       GameSystemManager::SendMessage(GameEventDef::AnimFrameHit, skillID, frameIndex, triggerIndex,
                                                      this);
                   }));
    return true;
}

Maybe<Animation> BattleCreature::GetAnimClip(const std::string& clipName) const {
    return animator->player.GetClip(clipName);
}

// Plays the action twice: the animator's player raises the hit events and the doll shows the
// movement, both at the same speed. The transition time concerns only the doll. A state without a
// clip logs an error and plays on neither.
void BattleCreature::PlayAction(std::string_view stateName, FP speed, FP transitionTime) {
    const Maybe<const AnimationClipInfo> clip = animationCfg ? animationCfg->GetClipInfoByState(stateName) : nullptr;
    if (!clip) {
        GAME_ERROR("clip [{0}] doesn't exist.", stateName);
        return;
    }
    // The clip may not have been added yet, because BindEvent adds only those with skill events.
    ClipOf(animator->player, *clip);
    animator->player.speed = speed;
    animator->player.Play(clip->clipName);
    doll->AnimPlayAction(stateName, speed, transitionTime);
}

void BattleCreature::TransferAnim(std::string_view condition, bool value) {
    doll->AnimTransferState(condition, value);
}

// Compares clips rather than states, so two states that share a clip can't be told apart.
bool BattleCreature::IsInAnimState(std::string_view stateName) const {
    const Maybe<const AnimationClipInfo> clip = animationCfg ? animationCfg->GetClipInfoByState(stateName) : nullptr;
    return clip && animator->player.IsPlaying(clip->clipName);
}

// Looks at the extra skills and normal attacks only, not at the replacements in skillOverrides_.
bool BattleCreature::ContainsSkill(int32_t skillID) const {
    return Contains(extraBindSkills_, skillID) || Contains(normalAttacks, skillID);
}

// Returns -1 for an index outside the configured list.
int32_t BattleCreature::GetSkillIDByIndex(int32_t index) const {
    const std::vector<int32_t>& skills = internalCfg->skills;
    return index >= 0 && index < static_cast<int32_t>(skills.size()) ? skills[static_cast<size_t>(index)] : -1;
}

} // namespace battle
