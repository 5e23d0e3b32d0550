// The end of a round: the final ranking, from which the trophies are claimed, and the show of the group that they lead
// to.
#pragma once

#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/ui/common/CountingNumber.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::RaceRoyal {
class UI_SeasonClearMain;
class UI_SeasonClearShow;
} // namespace platform::ui::RaceRoyal

namespace client {

class SeasonClearMainView final : public FGUIBase {
public:
    static void Show();
    // Only after a refused claim.
    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshRankList();
    void Claim();

    Maybe<ui::RaceRoyal::UI_SeasonClearMain> main_;
    bool isRefused_ = false;
};

class SeasonClearShowView final : public FGUIBase {
public:
    SeasonClearShowView();
    // With the group before the claim.
    static void Show(config::GroupType type, config::GroupClass groupClass);
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void RefreshRankType(config::GroupType lastType, config::GroupClass lastClass);
    void OnTapped();

    Maybe<ui::RaceRoyal::UI_SeasonClearShow> main_;
    bool isTouchable_ = false;
    bool isAllShown_ = false;
    int32_t trophies_ = 0; // after the claim
    CountingNumber total_;
    HostedEffect fxLight_;
    HostedEffect fxChange_;
};

} // namespace client
