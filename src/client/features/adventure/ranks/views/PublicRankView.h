// A server-wide leaderboard: the first three on a podium, the others in a list, and the player's own place.
#pragma once

#include "client/features/adventure/ranks/PublicRankController.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

#include <array>

namespace platform::ui::Ranking {
class UI_ComRankItem;
class UI_PublicRankView;
} // namespace platform::ui::Ranking

namespace client {

struct PublicRankListParam final : Object {
    explicit PublicRankListParam(const PublicRankController::RankList& list) : List(list) {}
    const PublicRankController::RankList List;
};

class PublicRankView final : public FGUIBase {
public:
    // Opens once the list has arrived.
    static void Show(config::PublicRankType rankType);

private:
    static constexpr size_t PodiumPlaces = 3;

    void OnBind(ui::Component& pane) override;
    void OnUnbind() override;
    void OnShow() override;
    void OnHide() override;

    void RfsPodium();
    void RfsRankList();
    void RfsSelfRank();
    void RfsRow(ui::Ranking::UI_ComRankItem& row, const protocol::RankMember& member, int32_t rank,
                int32_t rankPercent) const;

    Maybe<ui::Ranking::UI_PublicRankView> main_;
    config::PublicRankType rankType_{};
    Ref<PublicRankListParam> list_;
    std::array<HostedModel, PodiumPlaces> heroModels_;
    std::array<HostedEffect, PodiumPlaces> placeEffects_;
    std::array<HostedEffect, 2> globalEffects_;
};

} // namespace client
