/*
 * Picks a title form from the level's play mode and, for adventure levels, from the region's two
 * lists of levels, then writes the name and the form's own values into the matching text field.
 * The plain field is filled before the form is known, so it holds the name whichever form comes
 * back.
 */
#include "client/ui/battle/LevelTitle.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/PlayMode.h"
#include "config/records/LevelDefine.h"

#include <algorithm>

namespace client {

namespace {

LevelTitleForm TitleFormOf(const LevelData& level, const RegionData* region) {
    switch (level.LevelDefine().PlayMode) {
    case config::PlayMode::Racing: return LevelTitleForm::Racing;
    case config::PlayMode::BossRush: return LevelTitleForm::BossRush;
    case config::PlayMode::Trophy: return LevelTitleForm::Trophy;
    case config::PlayMode::Adventure:
        // The main list is tested first, so a level in both lists gets the region form. Without a
        // region, an adventure level gets the plain one.
        if (region && region->AdventureLevelIDList().Contains(level.ID())) return LevelTitleForm::Region;
        if (region && std::ranges::count(region->AllBranchLevelIDs, level.ID()) > 0) return LevelTitleForm::Branch;
        return LevelTitleForm::Plain;
    default: return LevelTitleForm::Plain;
    }
}

} // namespace

LevelTitleForm FillLevelTitle(int32_t levelID, const LevelTitleFields& fields) {
    using UiToolkitExtension::RefreshValue;
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    const auto region = RegionController::Instance().GetRegionDataByLevelID(levelID);
    RefreshValue(fields.plain, "name", level->Name());

    const LevelTitleForm form = TitleFormOf(*level, region);
    // The order must follow LevelTitleForm, whose value is the index: Racing is 3 and takes the
    // fourth entry.
    ui::TextField* const byForm[] = {fields.plain,  fields.region,   fields.branch,
                                     fields.racing, fields.bossRush, fields.trophy};
    ui::TextField* field = byForm[static_cast<size_t>(form)];
    if (!field) return LevelTitleForm::Plain;

    RefreshValue(field, "name", level->Name());
    if (form == LevelTitleForm::Region) {
        RefreshValue(field, "regionid", level->LevelNumInfo().Region);
        RefreshValue(field, "levelnum", level->LevelNumInfo().Level);
    }
    // The region can't be null here, as TitleFormOf chooses the branch form only with one.
    if (form == LevelTitleForm::Branch) RefreshValue(field, "regionid", region->RegionIndex);
    if (form == LevelTitleForm::BossRush) RefreshValue(field, "value", level->GetSumChallengeValue());
    return form;
}

} // namespace client
