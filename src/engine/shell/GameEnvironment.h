// The kind of battle that the current context runs.
#pragma once

#include "base/Context.h"
#include "base/Enum.h"

#include <cstdint>

namespace engine {

enum class GameMode : int32_t {
    Game, // a run
    RolePreview,
    SkillPreview,
    EffectPreview,
    Free,
};
BASE_ENUM(GameMode, Game, RolePreview, SkillPreview, EffectPreview, Free)

class GameEnvironment {
public:
    static GameMode Mode() { return base::Context::Local<State>().mode; }
    // Ignored in GameMode::Game, which is never left.
    static void SetMode(GameMode mode) {
        if (Mode() != GameMode::Game) base::Context::Local<State>().mode = mode;
    }

private:
    struct State {
        GameMode mode = GameMode::Free;
    };
};

} // namespace engine
