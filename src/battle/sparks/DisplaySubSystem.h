// Manages the displays of a battle.
//
//   GameSystemManager::SendMessage(GameEventDef::CreateDisplay, creature, displayID, seconds);
#pragma once

#include "battle/sparks/SparkManager.h"

#include <string>

namespace battle {

class Display;

extern template class SparkManager<Display>;

class DisplaySubSystem final : public SparkManager<Display> {
public:
    static constexpr SubSytemType Type = SubSytemType::Display;

    DisplaySubSystem();
    ~DisplaySubSystem() override;
    void Initialize() override;

    void CreateDisplay(BattleCreature* owner, int32_t displayID, FP duration);
    void RemoveDisplay(BattleCreature* owner, int32_t displayID); // removes the oldest one with this id
    void RemoveEntities(int32_t chrID) override;

    void GetDebugStr(std::string& text) const; // appends to `text`
};

} // namespace battle
