// A chapter of the campaign map. It has one variant for each hard level, each with its own regions. A chapter's hard
// level is not the DifficultyType by which a region groups its levels.
#pragma once

#include "client/features/adventure/map/RegionData.h"

namespace config {
struct ChapterDefine;
}

namespace client {

struct DpCollection;

class ChapterDifficulty final : public Object {
public:
    explicit ChapterDifficulty(const config::ChapterDefine& define);

    const int32_t ID;
    const int32_t DifficultyLevel;
    std::vector<Ref<RegionData>> Regions;

    const config::ChapterDefine& GetChapterDefine() const { return define_; }
    bool ContainsRegionID(int32_t regionID) const;
    bool IsUnlocked() const;
    bool IsNoProgress() const;
    // The region to show when the player picks this variant: the last one with progress, else the first.
    int32_t SelectRegion() const;
    DpCollection GetDpProgress() const;
    int32_t CurDpNum() const;
    int32_t MaxDpNum() const;
    std::string UnlockConditionText() const;

private:
    const config::ChapterDefine& define_;
};

class ChapterData final : public Object {
public:
    explicit ChapterData(int32_t id) : ID(id) {}

    const int32_t ID;
    std::vector<Ref<ChapterDifficulty>> DifficultyLevel;

    bool ContainsRegion(int32_t regionID) const;
    bool IsUnlocked() const;
    std::vector<const config::ChapterDefine*> GetChapterDefines() const;
};

} // namespace client
