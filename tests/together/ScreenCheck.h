// Compares the player's own screen with the battle, in each frame. A difference counts when it lasts: the screen may be
// some moments late.
#pragma once

#include "base/math/FPVector3.h"
#include "client/support/TestGame.h"
#include "together/Journal.h"

#include <map>
#include <set>
#include <string>

namespace battle {
class PlayerCreature;
}

namespace client {

class ScreenCheck {
public:
    ScreenCheck(const TestGame& game, const Journal& journal) : game_(game), journal_(journal) {}

    // After each frame of a run. `isSteering`: the player holds the stick.
    void Look(bool isSteering);
    void EnterRoom();

    // The windows in which players trade.
    static const std::set<std::string>& KeepersWindows();

private:
    void Expect(const std::string& fault, bool isWrong, double patience, const std::string& details = "");
    bool Shows(std::string_view path) const { return game_.Find(path) != nullptr; }

    void CheckWindows(const battle::PlayerCreature& hero);
    void CheckHero(const battle::PlayerCreature& hero, bool isSteering);
    void CheckNumbers(const battle::PlayerCreature& hero);

    const TestGame& game_;
    const Journal& journal_;
    std::map<std::string, double> since_; // faults that are going on
    std::set<std::string> reported_;
    int64_t frame_ = 0;
    double frameTime_ = 0;
    double roomTime_ = 0;
    base::FPVector3 place_;
    double placeTime_ = 0;
    bool isPlain_ = false; // nothing lies over the battle
};

} // namespace client
