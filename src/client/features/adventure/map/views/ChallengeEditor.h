// The list in which the player sets a level's challenges, and the question about changes that aren't saved.
//
//   editor_.Open(level_);
//   editor_.Fill<ui::Level::UI_CustomLevelItem>(main_->m_ListCustomChallenge, main_->m_ChallengeInfo.Get());
//   editor_.Leave(Shown(), Bind(this, [this] { ShowPage(MainPage); }));
#pragma once

#include "base/OwnerScope.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/ui/common/FillList.h"
#include "config/List.h"
#include "config/records/LevelDefine.h"
#include "platform/ui/TextField.h"

namespace client {

class ChallengeEditor {
public:
    // Takes the level's current settings for the saved ones.
    void Open(Ref<LevelData> level);
    // `Row` is a ChallengeSettingRow, and `info` the panel that explains a challenge.
    template <class Row, class Info>
    void Fill(ui::List* list, Info* info) {
        CloseInfo();
        FillList<Row>(list, level_->LevelDefine().LevelChallengeID, [&](Row& row, int32_t challengeID) {
            row.Refresh(level_->ID(), challengeID);
            AddInfoButton(row.m_btnInfo, challengeID, info, info->m_title);
        });
    }
    void CloseInfo() { infoSwitches_.End(); }

    bool IsChanged() const { return level_->CustomChallengeItems() != saved_; }
    bool HasMaxPoints() const;
    // Without the highest possible points it tells the player and returns false.
    bool TryPass() const;
    // Calls `leave` once the player has saved or discarded the changes. The question can also be dismissed.
    void Leave(OwnerScope& window, Action leave);

private:
    void AddInfoButton(ui::Element* button, int32_t challengeID, ui::Element* info, ui::TextField* title);

    Ref<LevelData> level_;
    std::vector<ChallengeItemData> saved_;
    OwnerScope infoSwitches_;
};

} // namespace client
