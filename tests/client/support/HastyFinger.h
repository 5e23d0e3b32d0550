// Taps that don't wait for the server in between, as TestGame::Tap does.
#pragma once

#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/support/TestGame.h"

#include <stdexcept>
#include <string>

namespace client {

inline void TapHastily(TestGame& game, std::string_view path, int times) {
    ui::Element* target = game.Find(path);
    const auto point = target ? Elements::ReachablePoint(*target) : std::nullopt;
    if (!point) throw std::runtime_error("can't reach " + std::string(path));
    for (int tap = 0; tap < times; tap++)
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Elements::Touch(phase, *point);
            game.Client().application.Step(1.0 / 60);
        }
}

} // namespace client
