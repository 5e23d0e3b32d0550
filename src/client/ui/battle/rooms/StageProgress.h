// The top bar's floor counter. It also fills the bar's texts for rifts and endless runs.
#pragma once

#include "base/Subscription.h"
#include "ui/BattleInside.h"

namespace platform::ui::BattleInside {

class UI_StageProgress : public UI_StageProgressBase {
public:
    void OnBind();
    void OnUnBind() { roomLoading_ = {}; }
    void OnShow(TextField* riftProgress, TextField* infiniteProgress, Controller* ctrlProg);

private:
    void Refresh();

    Maybe<TextField> riftProgress_;
    Maybe<TextField> infiniteProgress_;
    Maybe<Controller> ctrlProg_;
    base::Subscription roomLoading_;
};

} // namespace platform::ui::BattleInside
