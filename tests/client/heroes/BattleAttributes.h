#pragma once

#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/support/GameTest.h"

#include <cmath>

namespace client {

// Waits for the run that is starting, and compares its hero with the attributes that the hall computed.
inline void ExpectTheHallsAttributesInBattle(TestGame& game, const AttributeUtility::Properties& shown) {
    ASSERT_FALSE(shown.empty());
    const auto player = [] { return battle::GameCoreFacade::Creature.GetPlayerCreatureInfo(); };
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle() && player(); }));
    const Ref<battle::ICreaturePropertyInfo> inBattle = player()->VarietyProperty();
    for (const PlayerPropertyData& entry : shown)
        EXPECT_NEAR(inBattle->Get(entry.Type).ToFloat(), entry.Value, 1e-3 + 1e-5 * std::abs(entry.Value))
            << EnumName(entry.Type);
}

} // namespace client
