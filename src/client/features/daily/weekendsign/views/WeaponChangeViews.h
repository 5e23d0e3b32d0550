// The windows of the weekend's exchange: picking an item, confirming, and the result.
#pragma once

#include "client/features/daily/weekendsign/WeaponExchange.h"
#include "client/features/heroes/morph/MorphController.h"
#include "client/ui/common/BagGrid.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui {
namespace General {
class UI_CultivateCom;
}
namespace WeekendSign {
class UI_WeaponChangeDialogWnd;
class UI_WeaponChangeInputWnd;
} // namespace WeekendSign
} // namespace platform::ui

namespace client {

class WeaponChangeInputView final : public FGUIBase {
public:
    using Picked = Delegate<void(const WeaponExchange::Item& item)>;

    // Without `given` the player picks an item of the bag, otherwise what to get for it. `last` is selected already.
    static void Show(Picked onPicked, WeaponExchange::Item given, WeaponExchange::Item last);

private:
    using Cell = ui::General::UI_CultivateCom;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Refresh();
    std::vector<WeaponExchange::Item> ItemsToGive() const;
    void DrawCell(Cell& cell, IMorphable* item);
    void Select(IMorphable* item);
    bool IsSelected(const IMorphable& item) const;
    void ShowFilter(FilterPart filter);
    void OnNext();

    Maybe<ui::WeekendSign::UI_WeaponChangeInputWnd> main_;
    BagGrid<Cell, IMorphable> grid_;
    Picked onPicked_;
    WeaponExchange::Item given_;
    WeaponExchange::Item selected_;
    FilterPart filter_{};
};

class WeaponChangeDialogView final : public FGUIBase {
public:
    // `isUndo`: the left item comes back for the right one.
    static void Show(WeaponExchange::Item left, WeaponExchange::Item right, bool isUndo, Action onConfirmed);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Refresh();

    Maybe<ui::WeekendSign::UI_WeaponChangeDialogWnd> main_;
};

class WeaponChangeResultView final : public FGUIBase {
public:
    static void Show(const StuffData::Stuffs& items, bool isUndo);

private:
    void OnShow() override;
};

} // namespace client
