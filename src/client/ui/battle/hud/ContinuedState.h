// A follower or an affix that lasts for a number of rooms: its icon and the rooms that are left.
#pragma once

#include "ui/BattleInside.h"

namespace battle {
struct CountedAffixeProto;
struct NPCProto;
} // namespace battle

namespace platform::ui::BattleInside {

class UI_ContinuedState : public UI_ContinuedStateBase {
public:
    void Refresh(const battle::NPCProto& npc);
    void Refresh(const battle::CountedAffixeProto& affixe);

private:
    void ShowState(std::string_view icon, int32_t rooms);
};

} // namespace platform::ui::BattleInside
