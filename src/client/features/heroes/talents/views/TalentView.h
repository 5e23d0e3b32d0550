// The talent trees of the heroes, and the window for a talent that was just activated.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "client/ui/common/ListMarker.h"

#include <vector>

namespace platform::ui::Talent {
class UI_TalentActiveWnd;
class UI_TalentMain;
} // namespace platform::ui::Talent

namespace client {

class HeroData;
class TalentNodeData;

class TalentView final : public FGUIBase {
public:
    static void Show(int32_t heroID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void RefreshAll();
    void RefreshTopBar();
    void RefreshResetBtn();
    void CheckLastCanActivateTalent();
    void OnHeroItemClicked(int32_t heroID);
    void OnBtnResetClicked();
    Maybe<HeroData> Hero() const;

    Maybe<ui::Talent::UI_TalentMain> main_;
    int32_t heroID_ = 0;
    std::vector<int32_t> heroIDSet_;
    HostedEffect background_;
    ListMarker guideMarker_;
};

class TalentActiveWndView final : public FGUIBase {
public:
    static void Show(TalentNodeData& node);
    // Not before the opening animation has ended.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    Maybe<ui::Talent::UI_TalentActiveWnd> main_;
    HostedEffect light_;
};

} // namespace client
