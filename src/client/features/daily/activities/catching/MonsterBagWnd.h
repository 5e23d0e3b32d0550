// The monsters that the player holds, with the details of one.
#pragma once

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/items/stuff/Monster.h"
#include "client/ui/common/BagGrid.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/CatchMonster.h"

namespace platform::ui::CatchMonster {

class UI_ComMonsterDesc : public UI_ComMonsterDescBase {
public:
    // Null shows that there is nothing to tell.
    void Rfs(client::Monster* monster);
};

} // namespace platform::ui::CatchMonster

namespace client {

class MonsterBagWnd final : public FGUIBase {
public:
    static void Show();

private:
    enum class SortType { Quality, Power };
    using Cell = ui::General::UI_CultivateCom;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void SortBy(SortType type);
    void Select(Monster* monster);
    void DrawCell(Cell& cell, Monster* monster);

    BagGrid<Cell, Monster> grid_;
    Ref<Monster> selected_;
    SortType sortType_ = SortType::Quality;
    Maybe<ui::CatchMonster::UI_MonsterBagWnd> main_;
};

} // namespace client
