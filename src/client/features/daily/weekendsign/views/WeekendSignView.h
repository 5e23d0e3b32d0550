// The weekend's benefits: both days' rewards, what else is granted, and the exchange of a weapon or skill stone.
#pragma once

#include "client/features/daily/weekendsign/WeaponExchange.h"
#include "client/ui/common/FGUIBase.h"
#include "config/enums/Week.h"

namespace platform::ui {
class List;
class Loader;
namespace WeekendSign {
class UI_WeekendSignMain;
}
} // namespace platform::ui

namespace client {

class WeekendSignView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void RefreshRewards();
    void FillRewards(ui::List& list, config::Week day, const StuffData::Stuffs& rewards);
    void RefreshOtherPrivilegeText();

    void RefreshWeaponChange();
    static void FillInput(ui::Loader& input, IMorphable* item, bool isMasked);
    void OnInput1Clicked();
    void OnInput2Clicked();
    void OnReselectClicked();
    void OnWeaponChangeClicked();
    void OnWeaponChangeAnnulClicked();

    Maybe<ui::WeekendSign::UI_WeekendSignMain> main_;
    // What the two slots show.
    WeaponExchange::Item left_;
    WeaponExchange::Item right_;
};

} // namespace client
