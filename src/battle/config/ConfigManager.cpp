#include "battle/config/ConfigManager.h"

#include "battle/sparks/SparkUtility.h"
#include "battle/sparks/TriggerParam.h"
#include "battle/util/CoreExtension.h"

#include <algorithm>
#include <optional>

namespace battle {

namespace {

using Movement = TriggerParam::BeginMovingCls;

struct MovingFrame {
    FrameData* frame;
    Movement param;
};

// The movements of a skill that can be merged, in the order in which they run.
std::vector<MovingFrame> MergeableFrames(SkillData& skill) {
    std::vector<FrameData*> frames;
    for (FrameData& frame : skill.frames) {
        const bool isMovement = !frame.triggers.empty() && frame.triggers[0].type == TriggerType::BeginMoving;
        if (isMovement && frame.moving.empty()) frames.push_back(&frame); // others were merged before
    }
    if (frames.size() < 2) return {};
    SparkUtility::SortFrames(frames);

    std::vector<MovingFrame> mergeable;
    for (FrameData* frame : frames) {
        const std::optional<Movement> param = TriggerParam::TryUnpack<Movement>(frame->triggers[0].param);
        if (param && param->CanMerge()) mergeable.push_back({frame, *param});
    }
    return mergeable;
}

void MergeMovements(SkillData& skill) {
    const std::vector<MovingFrame> mergeable = MergeableFrames(skill);
    std::vector<FrameData> merged;
    Movement first;
    for (const auto& [frame, param] : mergeable) {
        if (!merged.empty() && param.CanMergeWith(first) && Approxi(merged.back().EndTime(), frame->BeginTime())) {
            merged.back().SetEndTime(frame->EndTime());
        } else {
            merged.push_back(*frame);
            merged.back().moving.clear();
            first = param;
        }
        merged.back().moving.push_back({FP(frame->EndTime()) - FP(frame->BeginTime()), param.distance, param.avoid});
    }
    std::erase_if(skill.frames, [&](const FrameData& frame) {
        return std::ranges::find(mergeable, &frame, &MovingFrame::frame) != mergeable.end();
    });
    std::ranges::move(merged, std::back_inserter(skill.frames));
}

} // namespace

void ConfigManager::SetConfigs(BattleTables tables) {
    SetSkillConfigs(std::move(tables.skills), std::move(tables.effects), std::move(tables.buffs),
                    std::move(tables.displays));
    characters_.Set(std::move(tables.characters));
    rooms_.Set(std::move(tables.rooms));
    animations_.Set(std::move(tables.animations));
    monsterGroups_.Set(std::move(tables.monsterGroups));
    shakes_.Set(std::move(tables.shakes));
}

void ConfigManager::SetSkillConfigs(std::vector<SkillData> skills, std::vector<SkillData> effects,
                                    std::vector<BuffData> buffs, std::vector<DisplayConfig> displays) {
    std::ranges::for_each(skills, MergeMovements);
    skills_.Set(std::move(skills));
    effects_.Set(std::move(effects));
    buffs_.Set(std::move(buffs));
    displays_.Set(std::move(displays));
}

Maybe<const SkillData> ConfigManager::GetSkillOrEffectConfig(int32_t dataID, SkillGroupType type) const {
    return type == SkillGroupType::Effect ? GetEffectConfig(dataID) : GetSkillConfig(dataID);
}

} // namespace battle
