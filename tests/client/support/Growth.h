// What strengthens a player's heroes between the runs, through the client's controllers.
#pragma once

namespace client {

class HeroData;
class TestGame;

// Claims the rewards of all quests that are complete.
void ClaimQuests(TestGame& game);

// Wears the weapon, the stones and the pieces of equipment that are worth most. The levels of replaced weapons and
// stones come back.
void WearBest(TestGame& game, const HeroData& hero);

} // namespace client
