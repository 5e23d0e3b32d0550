// Fetches the daily quests when they open.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"

namespace client {

class DailyQuestUnlocker final : public UnlockerBase {
public:
    bool DailyQuestUnlockState = false;

private:
    void InitWithDefine() override;
};

} // namespace client
