// The party matching of the racing and boss-rush zones. It waits four to eight seconds and asks no server: the partners
// are computer players. Closing it cancels the matching.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Team {
class UI_MatchingMain;
}

namespace client {

class MatchingView final : public FGUIBase {
public:
    static void Show(Action matchSuccessCall);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    int FirstAnimatedLetter() const;
    Task<> Match();

    Maybe<ui::Team::UI_MatchingMain> main_;
};

} // namespace client
