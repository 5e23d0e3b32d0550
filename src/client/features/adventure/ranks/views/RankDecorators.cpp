/*
 * Draws the parts that ranking rows and panels share: a portrait with its frame, a place, and a
 * score. The two decorators find their elements by name, so they fit components of different
 * classes. Each then selects a controller page and writes the text that goes with it, with page 0
 * standing for nothing to show.
 */
#include "client/features/adventure/ranks/views/RankDecorators.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/ranks/PublicRankHelper.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Ranking {

COMPONENT(UI_PlayerIcon)

void UI_PlayerIcon::Rfs(int32_t headID, int32_t frameID) {
    // A player without a frame has a reserved frame id, which selects page 1. The frame loader
    // then keeps its old URL.
    const bool hasFrame = frameID != client::AvatarAndPortraitController::GetEmptyAvatarFrameID();
    m_CtrlNoFrame->SetSelectedIndex(!hasFrame);
    if (hasFrame) m_LoaderPlayerAvatarFrame->SetUrl(client::ItemUtility::GetPlayerAvatarFrameIconURL(frameID));
    m_LoaderPlayerIcon->SetUrl(client::ItemUtility::GetPlayerPortraitIconURL(headID));
}

} // namespace platform::ui::Ranking

namespace client {

void PublicRankPositionDecorator::OnInitializeComponent() {
    m_CtrlRankPos = TryGetController("CtrlRankPos");
    m_TxtRank = TryGetComponent<ui::TextField>("TxtRank");
    m_TxtRankPercent = TryGetComponent<ui::TextField>("TxtRankPercent");
}

void PublicRankPositionDecorator::RfsRankPos(int32_t rank, int32_t rankPercent) {
    enum { NoPlace, Rank, Percent };
    m_CtrlRankPos->SetSelectedIndex(rank >= 1 ? Rank : rankPercent >= 1 ? Percent : NoPlace);
    if (rank >= 1)
        UiToolkitExtension::RefreshValue(m_TxtRank, "value", rank);
    else if (rankPercent >= 1)
        UiToolkitExtension::RefreshValue(m_TxtRankPercent, "value",
                                         Format("{0:P1}", static_cast<float>(rankPercent) / 1000));
}

PublicRankTypeInfoDecorator::PublicRankTypeInfoDecorator(const ui::Component& component)
    : m_CtrlRankType(component.GetController("CtrlRankType")) {
    // Element names count from 1 and the array from 0, so texts_[0] holds TxtPoints1.
    for (size_t i = 0; i < texts_.size(); i++)
        texts_[i] = dynamic_cast<ui::TextField*>(component.GetChild(Format("TxtPoints{0}", i + 1)).Get());
}

void PublicRankTypeInfoDecorator::RfsPublicRankTypeInfo(config::PublicRankType rankType, int64_t score) {
    if (!IsNamed(rankType)) throw ArgumentOutOfRangeException("rankType");
    m_CtrlRankType->SetSelectedIndex(static_cast<int>(rankType));
    // The enum value serves as page number and, less one, as array index: value 3 selects page 3
    // and writes TxtPoints3. A new type therefore needs both a page and a text, and a larger array
    // once its value passes 5.
    ui::TextField* text = texts_[static_cast<size_t>(rankType) - 1];
    const auto packed = static_cast<int32_t>(score);
    if (rankType == config::PublicRankType::LevelProgress) {
        const auto progress = PublicRankHelper::GetPublicRankLevelProgressInfoFromScore(packed);
        // The page was already selected above, so a score without a level has to switch it back to
        // 0.
        if (packed < 1 || progress.LevelID == 0) return RfsAsNone();
        PublicRankHelper::RefreshLevelProgressText(text, progress.LevelID, progress.Floor);
    } else if (rankType == config::PublicRankType::AfkAutoCombat) {
        if (packed < 1) return RfsAsNone();
        const auto errand = PublicRankHelper::GetPublicRankAfkAutoCombatInfoFromScore(packed);
        // An errand without a level, or with one the configuration lacks, still shows its event
        // id, with an empty level name.
        const auto level = errand.LevelID == 0 ? nullptr : battle::ConfigData().GetLevelByID(errand.LevelID);
        UiToolkitExtension::RefreshValues(
            text, {{"eventid", errand.EventID}, {"levelname", level ? LocalizedStr(level->NameText) : std::string()}});
    } else {
        UiToolkitExtension::RefreshValue(text, "value", score);
    }
}

void PublicRankTypeInfoDecorator::RfsAsNone() {
    m_CtrlRankType->SetSelectedIndex(0);
}

} // namespace client
