// Ready-made players for tests and demonstrations: the command "account". A feature adds what its well-advanced player
// should have in its own file:
//
//   ADVANCED_PLAYER(Talents) { account.Change<GetPublicTalentS2C>()... }
#pragma once

#include "sandbox/Account.h"

namespace sandbox {

class AdvancedPlayer {
public:
    // Steps run in no fixed order, after levels, heroes, items and tokens were added.
    static bool Register(NewPlayer::Step step);
};

#define ADVANCED_PLAYER(feature) \
    static void Advance##feature(Account& account); \
    [[maybe_unused]] static const bool advances##feature = AdvancedPlayer::Register(&Advance##feature); \
    static void Advance##feature(Account& account)

} // namespace sandbox
