/*
 * Answers questions about a chapter by passing them down: the chapter asks its difficulty
 * variants, and these ask their regions. For the dp totals the variant goes on to
 * AdventureController for each level. No result is stored here, so the answers follow the present
 * state of the regions.
 */
#include "client/features/adventure/map/ChapterData.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "config/records/ChapterDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

// Keeps a reference to the table row, not a copy, so the row must outlive this object.
ChapterDifficulty::ChapterDifficulty(const config::ChapterDefine& define)
    : ID(define.ID), DifficultyLevel(define.HardLevel), define_(define) {}

bool ChapterDifficulty::ContainsRegionID(int32_t regionID) const {
    return std::ranges::any_of(Regions, [regionID](const auto& region) { return region->ID == regionID; });
}

// One open region is enough. A variant without regions counts as locked, and IsNoProgress is true
// for it.
bool ChapterDifficulty::IsUnlocked() const {
    return std::ranges::any_of(Regions, [](const auto& region) { return region->IsUnlocked(); });
}

bool ChapterDifficulty::IsNoProgress() const {
    return std::ranges::none_of(Regions, [](const auto& region) { return region->HasProgress(); });
}

// The loop doesn't stop at the first match, so a later region replaces an earlier one: progress in
// the first and third of four regions selects the third. Without regions the result is 0.
int32_t ChapterDifficulty::SelectRegion() const {
    int32_t selected = Regions.empty() ? 0 : Regions[0]->ID;
    for (const Ref<RegionData>& region : Regions)
        if (region->HasProgress()) selected = region->ID;
    return selected;
}

DpCollection ChapterDifficulty::GetDpProgress() const {
    DpCollection sum;
    for (const Ref<RegionData>& region : Regions) {
        for (const int32_t levelID : region->AdventureLevelIDList()) {
            const DpCollection level = AdventureController::Instance().GetLevelDpCollection(levelID);
            sum.Collected += level.Collected;
            sum.Total += level.Total;
        }
    }
    return sum;
}

// Walks all levels of the variant, as MaxDpNum does. A caller that needs both numbers gets them in
// one walk from GetDpProgress.
int32_t ChapterDifficulty::CurDpNum() const {
    return GetDpProgress().Collected;
}

int32_t ChapterDifficulty::MaxDpNum() const {
    return GetDpProgress().Total;
}

// The chapter's own text comes first, and a text ID of 0 means that it has none. Then the lock
// text of the first level in the first region is used, since that level is the way into the
// variant.
std::string ChapterDifficulty::UnlockConditionText() const {
    if (define_.UnlockConditionText.ID != 0) return LocalizedStr(define_.UnlockConditionText);
    if (Regions.empty()) return {};
    const Ref<LevelData> first =
        AdventureController::Instance().GetLevelData(Regions[0]->AdventureLevelIDList().Get(0));
    return LockGate::Of(first->LevelDefine()).LockedText();
}

bool ChapterData::ContainsRegion(int32_t regionID) const {
    return std::ranges::any_of(DifficultyLevel,
                               [regionID](const auto& one) { return one->ContainsRegionID(regionID); });
}

bool ChapterData::IsUnlocked() const {
    return std::ranges::any_of(DifficultyLevel, [](const auto& one) { return one->IsUnlocked(); });
}

std::vector<const config::ChapterDefine*> ChapterData::GetChapterDefines() const {
    std::vector<const config::ChapterDefine*> rows;
    for (const Ref<ChapterDifficulty>& difficulty : DifficultyLevel) rows.push_back(&difficulty->GetChapterDefine());
    return rows;
}

} // namespace client
