// The party matching of the racing and boss-rush zones. It waits four to eight seconds, asks no server, and then marks
// the next run as one for three players. A start that fails takes the mark off again.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Team {
class UI_MatchingMain;
}

namespace client {

class MatchingView final : public FGUIBase {
public:
    static void Show(Action matchSuccessCall);
    // Cancels the matching.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    int FirstAnimatedLetter() const;
    Task<> Match();

    Maybe<ui::Team::UI_MatchingMain> main_;
};

} // namespace client
