// The catalogue of what the player has collected: its entrance, the relic cards, and one card.
#pragma once

#include "client/features/heroes/collection/CardRelicModel.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui {
class List;
}
namespace platform::ui::Manual {
class UI_BrochureCatalogView;
class UI_CardRelicBrochureMain;
class UI_ComLayoutList;
} // namespace platform::ui::Manual

namespace client {

class BrochureCatalogView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RefreshSummary();

    Maybe<ui::Manual::UI_BrochureCatalogView> main_;
};

class CardRelicBrochureMainView final : public FGUIBase {
private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    static void FillCards(Maybe<ui::List> list, const CardRelicModel::Cards& cards);

    Maybe<ui::Manual::UI_CardRelicBrochureMain> main_;
    Maybe<ui::Manual::UI_ComLayoutList> lists_;
};

class CardRelicPopupView final : public FGUIBase {
public:
    // Also marks an owned card as seen.
    static void Show(int32_t cardID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
};

} // namespace client
