// Explains the player's prosperity: one row for each quantity that counts, and the details of two of them.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Ranking {
class UI_ArtifactRepairDetailView;
class UI_DpCollectDetailView;
class UI_ProsperityDetailView;
} // namespace platform::ui::Ranking

namespace client {

class ProsperityDetailView final : public FGUIBase {
public:
    // The share is in thousandths of all players.
    static void Show(int32_t rank, int32_t rankPercent);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::Ranking::UI_ProsperityDetailView> main_;
};

// The levels of the workshops.
class ArtifactRepairDetailForProsperityRankView final : public FGUIBase {
public:
    static void Show(int32_t points);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::Ranking::UI_ArtifactRepairDetailView> main_;
};

// The quests done in each region.
class DpCollectDetailForProsperityRankView final : public FGUIBase {
public:
    static void Show(int32_t points);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::Ranking::UI_DpCollectDetailView> main_;
};

} // namespace client
