// Lists of the player's retinues: the bag, and the choice of a retinue for a slot of the line-up.
#pragma once

#include "client/features/heroes/retinues/RetinueController.h"
#include "client/ui/common/BagGrid.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/FoldFilter.h"

namespace platform::ui::General {
class UI_ComRetinue;
}
namespace platform::ui::Retinue {
class UI_RetinueBagView;
class UI_RetinueSelectView;
} // namespace platform::ui::Retinue

namespace client {

class RetinueBagView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RefreshList();

    Maybe<ui::Retinue::UI_RetinueBagView> main_;
    FoldFilter<config::RetinueType> filter_;
    BagGrid<ui::General::UI_ComRetinue, RetinueData> grid_;
};

class RetinueSelectView final : public FGUIBase {
public:
    // `isReplaceState`: for the slot of a retinue that is to make room, rather than for an empty one.
    static void Show(int32_t modifyIndex, bool isReplaceState);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    Maybe<RetinueData> Current() const;
    bool IsOffered(const RetinueData& retinue) const;
    void RefreshList();
    void BuildList();
    void DrawList();

    Maybe<ui::Retinue::UI_RetinueSelectView> main_;
    FoldFilter<config::RetinueType> filter_;
    RetinueController::Retinues retinueData_;
    int32_t modifyIndex_ = 0;
    bool isReplaceState_ = false;
};

} // namespace client
