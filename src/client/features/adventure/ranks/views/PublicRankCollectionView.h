// The server-wide leaderboards, each with its first place. A tap opens one.
#pragma once

#include "client/features/adventure/ranks/PublicRankController.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Ranking {
class UI_PublicRankCollectionView;
}

namespace client {

class PublicRankCollectionView final : public FGUIBase {
public:
    // Opens once the first places have arrived.
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnResume() override;
    void RfsRankEntranceList(const PublicRankController::TopInfo& top);

    Maybe<ui::Ranking::UI_PublicRankCollectionView> main_;
};

} // namespace client
