// The up to four boss bars of the main battle view, and which boss each of them shows.
#pragma once

#include "base/OrderedMap.h"
#include "base/OwnerScope.h"
#include "client/Names.h"

#include <array>

namespace battle {
class ICreatureInfo;
}
namespace platform::ui::BattleInside {
class UI_BossState;
class UI_GameMain;
} // namespace platform::ui::BattleInside

namespace client {

class BossBars {
public:
    explicit BossBars(platform::ui::BattleInside::UI_GameMain& main);

    // Listens to the bosses' events until `shown` ends.
    void OnShow(OwnerScope& shown);
    void OnHide();
    // By slot, 0 to 3; other slots aren't shown.
    void Init(const OrderedMap<int32_t, battle::ICreatureInfo*>& bosses);
    void OnEnableBattleHUD(bool enabled);

private:
    struct Slot {
        platform::ui::BattleInside::UI_BossState* bar;
        WeakRef<battle::ICreatureInfo> boss = {};
    };

    // Null for a creature without a bar.
    platform::ui::BattleInside::UI_BossState* BarOf(const battle::ICreatureInfo* boss) const;
    bool HasLivingBoss() const;
    void PlaceBar(platform::ui::BattleInside::UI_BossState& bar, size_t index, size_t count) const;
    void ForgetBosses();

    platform::ui::BattleInside::UI_GameMain& main_;
    std::array<Slot, 4> slots_;
};

} // namespace client
