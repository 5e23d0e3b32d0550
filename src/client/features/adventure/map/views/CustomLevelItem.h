// The row in which the player raises and lowers one challenge. The main and the branch levels each have an item for it.
#pragma once

#include "client/features/adventure/map/ChallengeSetting.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "ui/Level.h"

namespace client {

template <class Base>
class ChallengeSettingRow : public Base {
public:
    void Refresh(int32_t levelID, int32_t challengeID) {
        const ChallengeSetting setting(levelID, challengeID);
        UiToolkitExtension::RefreshValue(this->m_txtName1, "name", setting.Name());
        this->m_ctrlIsInfluence->SetSelectedIndex(setting.Level() != 0);
        const auto showStep = [&](ui::Button& button, const char* sign, ChallengeSetting::Step step, auto change) {
            button.SetTitle(step.Points == 0 ? std::string(sign) : sign + std::to_string(step.Points));
            button.SetEnabled(step.IsAllowed);
            button.OnClick().Set(Bind(this, [this, levelID, challengeID, change] {
                (ChallengeSetting(levelID, challengeID).*change)();
                Refresh(levelID, challengeID);
            }));
        };
        showStep(*this->m_btnDifficultyReduce, "-", setting.Down(), &ChallengeSetting::Reduce);
        showStep(*this->m_btnDifficultyIncrease, "+", setting.Up(), &ChallengeSetting::Increase);
    }
};

} // namespace client

namespace platform::ui::Level {
class UI_CustomLevelItem : public client::ChallengeSettingRow<UI_CustomLevelItemBase> {};
} // namespace platform::ui::Level
