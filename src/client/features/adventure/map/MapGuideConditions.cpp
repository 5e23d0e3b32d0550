// What the tutorial asks about levels, regions and races.
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideConditions.h"

#include <algorithm>

namespace client {

// Answers a tutorial question by its type, reading the current state from the map and racing
// controllers and leaving the comparison with the expected value to the query object. Questions
// about a particular level or region go through With, which hands the id to the lambda. A result
// of false means that the condition doesn't hold, while nullopt means that the type isn't handled
// here.
GUIDE_CONDITIONS(Map) {
    using enum config::GuideConditionType;
    RegionController& regions = RegionController::Instance();
    switch (q.Type()) {
    case TodayHighestScore:
        if (const auto race = BaseRacingController::Find(config::PlayMode{q.Number()}))
            return q.Compare(race->MaxScoreToday());
        // A play mode without a racing controller has no score to compare, so the condition fails.
        return false;
    case RacingTaskRewardCount:
        return q.Compare(
            static_cast<int32_t>(std::ranges::count(RacingController::Instance().GetPresentTasksByMaxScoreToday(),
                                                    RacingTaskStatus::Awarded, &MinRacingTask::Status)));
    case LevelProgress:
        return q.With([&](int32_t id) {
            return q.Compare(AdventureController::Instance().GetLevelData(id)->GetForemostProgress());
        });
    case LevelUnlocked:
        return q.With([&](int32_t id) { return q.Fact(AdventureController::Instance().IsUnlocked(id)); });
    case CurrentRegion: return q.With([&](int32_t id) { return q.Fact(regions.SelectedRegionID() == id); });
    case CurrentRegionDifficulty:
        return q.With([&](int32_t id) {
            // The difficulty is compared only while the region in question is the selected one.
            // For any other region the answer is false.
            return regions.SelectedRegionID() == id &&
                   q.Compare(static_cast<int32_t>(regions.GetRegionDifficultyType(id)));
        });
    case SelectedChapterDifficulty: {
        const Maybe<ChapterDifficulty> selected = regions.SelectedChapterDifficulty();
        if (!selected) return false;
        int32_t level = selected->DifficultyLevel;
        // Number 0 accepts whichever chapter is selected and compares its difficulty. Any other
        // number must equal the selected chapter's ID, and then a value held by
        // ConditionTypeParamHelper takes precedence over the selected difficulty.
        if (q.Number() == 0) return q.Compare(level);
        if (selected->ID != q.Number()) return false;
        if (int32_t shown = 0; ConditionTypeParamHelper::TryGet(q.Type(), shown)) level = shown;
        return q.Compare(level);
    }
    default: return std::nullopt;
    }
}

} // namespace client
