/*
 * Lets a level's challenge settings be edited in place and still be taken back. Open keeps a
 * snapshot, and Leave compares it with the level's current settings to decide whether to ask the
 * player. Open has to come first, because the level and the snapshot come from it.
 */
#include "client/features/adventure/map/views/ChallengeEditor.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/ChallengeSetting.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"

namespace client {

void ChallengeEditor::Open(Ref<LevelData> level) {
    level_ = std::move(level);
    saved_ = level_->CustomChallengeItems();
}

bool ChallengeEditor::HasMaxPoints() const {
    return level_->GetSumChallengeValue() >= level_->LevelDefine().PPmax;
}

bool ChallengeEditor::TryPass() const {
    // A level without challenges has no points to reach, so it passes at once.
    if (level_->LevelDefine().LevelChallengeID.empty() || HasMaxPoints()) return true;
    MessageBoxView::ShowTips(config::MessageType::BranchChallengeNeedMaxPP);
    return false;
}

void ChallengeEditor::Leave(OwnerScope& window, Action leave) {
    if (!IsChanged()) return leave();
    // Saving renews the snapshot before leaving, so IsChanged is false again by the time `leave`
    // runs.
    const Action save = window.Guard([this, leave] {
        AdventureController::Instance().SaveChallengeData(level_->ID());
        saved_ = level_->CustomChallengeItems();
        leave();
    });
    const Action discard = window.Guard([this, leave] {
        level_->SetCustomChallengeItemList(saved_);
        AdventureController::Instance().SaveChallengeDataByLevelID(level_->ID(), level_);
        leave();
    });
    MessageBoxView::ShowWithCloseBtn(
        config::MessageType::SaveChallengeSettingNotice, save, [] {}, discard);
}

void ChallengeEditor::AddInfoButton(ui::Element* button, int32_t challengeID, ui::Element* info, ui::TextField* title) {
    const auto show = [this, button, challengeID, info, title](bool isOn) {
        info->SetVisible(isOn);
        if (!isOn) return;
        // The point (0, height) is the button's lower left corner. Converted to the coordinates of
        // the panel's parent, it puts the panel directly below the button.
        info->SetPosition(button->LocalTo(info->Parent(), {0, button->Height()}));
        title->SetText(ChallengeSetting(level_->ID(), challengeID).Desc());
    };
    infoSwitches_.Add(SwitchManager::Instance().Add(button, show));
}

} // namespace client
