/*
 * Holds the operations on one challenge of a level: which level it is taken at, what a step up or
 * down changes in points, and the step itself. The chosen level is stored among the custom items
 * of the LevelData, while texts and points come from the LevelChallenge table, so each query looks
 * them up afresh. Down and Up only describe a step, Reduce and Increase carry it out through
 * SetLevel, which then announces the change.
 */
#include "client/features/adventure/map/ChallengeSetting.h"

#include "base/Logger.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

ChallengeSetting::ChallengeSetting(int32_t levelID, int32_t challengeID)
    : level_(AdventureController::Instance().GetLevelData(levelID)), id_(challengeID) {}

int32_t ChallengeSetting::Level() const {
    const auto item = std::ranges::find(level_->CustomChallengeItems(), id_, &ChallengeItemData::ID);
    return item == level_->CustomChallengeItems().end() ? 0 : item->Level;
}

const config::LevelChallengeDefine* ChallengeSetting::RowAt(int32_t level) const {
    if (level <= 0) return nullptr;
    for (const auto& row : config::DataTableManager::Instance().ConfigData()->LevelChallenge)
        if (row.ID == id_ && row.Level == level) return &row;
    return nullptr;
}

// A missing row counts as 0 points, so differences also work from level 0: if level 1 is worth 3,
// the first step up gives 3 - 0 = 3.
int32_t ChallengeSetting::PointsAt(int32_t level) const {
    const auto* row = RowAt(level);
    return row ? row->PP : 0;
}

std::string ChallengeSetting::Name() const {
    const auto* row = RowAt(std::max(1, Level()));
    return row ? LocalizedStr(row->NameText) : std::string();
}

std::string ChallengeSetting::Desc() const {
    const auto* row = RowAt(std::max(1, Level()));
    return row ? LocalizedStr(row->DecText) : std::string();
}

// LevelChallengeID and LevelChallengeIDMaxLv run in parallel: the position of the ID in the first
// picks the maximum in the second. A second list that is too short is treated like an unlisted
// challenge.
std::optional<int32_t> ChallengeSetting::MaxLevel() const {
    const config::LevelDefine& define = level_->LevelDefine();
    const int32_t index = define.LevelChallengeID.IndexOf(id_);
    if (index >= 0 && index < define.LevelChallengeIDMaxLv.Count()) return define.LevelChallengeIDMaxLv[index];
    GAME_WARNING("Level表中ID:{0}没有对应的挑战ID{1}", level_->ID(), id_);
    return std::nullopt;
}

ChallengeSetting::Step ChallengeSetting::Down() const {
    return {PointsAt(Level()) - PointsAt(Level() - 1), Level() > 0};
}

ChallengeSetting::Step ChallengeSetting::Up() const {
    if (!RowAt(Level() + 1)) return {};
    return {PointsAt(Level() + 1) - PointsAt(Level()), Level() < MaxLevel().value_or(0)};
}

void ChallengeSetting::Reduce() {
    SetLevel(std::max(0, Level() - 1));
}

void ChallengeSetting::Increase() {
    const std::optional<int32_t> maxLevel = MaxLevel();
    if (!maxLevel) return;
    // Stays at the current level if the table has no next row or the maximum is reached. With a
    // maximum of 3, level 2 leads to 3, and 3 stays 3.
    const int32_t next = std::min(*maxLevel, RowAt(Level() + 1) ? Level() + 1 : Level());
    // The sum already holds the points of the current level, so these are taken off again. With a
    // sum of 10 and a step from 3 to 5 points, 12 is compared; a total equal to PPmax still
    // passes.
    if (level_->GetSumChallengeValue() + PointsAt(next) - PointsAt(Level()) > level_->LevelDefine().PPmax)
        return MessageBoxView::ShowTips(config::MessageType::CannotOverPPMax);
    SetLevel(next);
}

void ChallengeSetting::SetLevel(int32_t level) {
    // The lookup yields the level's own stored item, so the assignment changes it in place. The
    // other branch covers a challenge that has no item yet.
    if (const auto item = level_->GetCusChallengeItemData(id_))
        item->Level = level;
    else
        level_->AddCustomChallengeItem({id_, level});
    AdventureController::Instance().NoticeChange(level_->ID());
}

} // namespace client
