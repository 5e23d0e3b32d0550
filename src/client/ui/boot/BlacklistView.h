// Stands in place of the login while the account is banned. The player can appeal once.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::PreLoad {
class UI_Blacklist;
}

namespace client {

struct BlacklistViewStartupInfo {
    int64_t EndTime = 0; // in game time; -1: for ever
    std::string Content; // {0} is the time left
    int64_t PlayerID = 0;
};

class BlacklistView final : public FGUIBase {
public:
    static void Show(const BlacklistViewStartupInfo& info);
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshBanState();
    void RefreshTime();
    void OnAppealClick();
    Task<> Appeal();

    Maybe<ui::PreLoad::UI_Blacklist> main_;
    BlacklistViewStartupInfo info_;
    bool isAppealing_ = false;
};

} // namespace client
