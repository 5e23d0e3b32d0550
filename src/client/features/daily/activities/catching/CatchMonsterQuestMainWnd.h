// The quests of a hunt: those of each day, and those for catching.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class CatchMonsterQuestMainWnd final : public FGUIBase {
public:
    static void Show();

private:
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh();

    OwnerScope filled_;
};

} // namespace client
