/*
 * Splits the frames of a record and its display into lists by the meaning of their begin time, and
 * caches the result per pair of records. The first call of Of for a pair fills the lists through
 * Add, then sorts or reverses them; later calls return the same object. The lists point into the
 * records' own vectors, so those must not change afterwards.
 */
#include "battle/sparks/SparkFrames.h"

#include "base/Context.h"
#include "battle/config/DisplayConfig.h"
#include "battle/config/SkillData.h"
#include "battle/sparks/SparkUtility.h"

#include <algorithm>
#include <map>
#include <memory>

namespace battle {

void SparkFrames::Add(const std::vector<FrameData>& frames) {
    for (const FrameData& frame : frames) {
        switch (SparkUtility::GetOccasion(frame.BeginTime())) {
        case Occasion::Timeline: timeline.push_back(&frame); break;
        case Occasion::End: end.push_back(&frame); break;
        case Occasion::Hit: hit.push_back(&frame); break;
        case Occasion::Block: block.push_back(&frame); break;
        case Occasion::BrokenShield: brokenShield.push_back(&frame); break;
        }
    }
}

const SparkFrames& SparkFrames::Of(const SkillData* skill, const DisplayConfig& display) {
    // Pointers are valid keys, because records are never freed.
    struct Known {
        std::map<std::pair<const SkillData*, const DisplayConfig*>, std::unique_ptr<SparkFrames>> frames;
    };
    std::unique_ptr<SparkFrames>& known = Context::Local<Known>().frames[{skill, &display}];
    if (known) return *known;

    known = std::make_unique<SparkFrames>();
    if (skill) known->Add(skill->frames);
    known->Add(display.frames);
    SparkUtility::SortFrames(known->timeline);
    // Copied after the sort, so the hit windows are in timeline order. Only a frame's first
    // trigger is checked.
    std::ranges::copy_if(known->timeline, std::back_inserter(known->detections), [](const FrameData* frame) {
        return !frame->triggers.empty() && frame->triggers[0].type == TriggerType::BeginDamageDetection;
    });
    // Once reversed, a forward walk meets the display's frames before those of the record.
    for (List* occasion : {&known->end, &known->hit, &known->block, &known->brokenShield})
        std::ranges::reverse(*occasion);
    // Frames with the times {0.1, 0.3} and {0.2} give 0.1, 0.3, 0.2, so the moments aren't sorted
    // by time.
    for (int32_t frame = 0; const FrameData* one : known->timeline) {
        for (int32_t i = 0; const float time : one->times) known->moments.push_back({time, frame, i++});
        frame++;
    }
    return *known;
}

} // namespace battle
