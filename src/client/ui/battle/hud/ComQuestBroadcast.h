// The banner that announces the state of a quest that a character gave during the run.
#pragma once

#include "base/OwnerScope.h"
#include "ui/BattleInside.h"

namespace client {
class QuestData;
}

namespace platform::ui::BattleInside {

class UI_ComQuestBroadcast : public UI_ComQuestBroadcastBase {
public:
    // Every broadcast hides the banner two seconds of game time later.
    void PlayBroadcast(const client::QuestData& quest);

private:
    base::Task<> FadeOut();

    base::OwnerScope timers_;
};

} // namespace platform::ui::BattleInside
