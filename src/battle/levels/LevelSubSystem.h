// The course of a run through its rooms.
#pragma once

#include "base/NotBuilt.h"
#include "battle/levels/Room.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/shell/GameSystemBase.h"
#include "config/enums/PlayMode.h"

namespace config {
enum class PlayMode : int32_t;
struct InfiniteModeDefine;
} // namespace config

namespace battle {

class LevelSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::Level;

    Ref<Room> room;
    int32_t MonsterLv = 1;
    const InfiniteModeDefine* InfiniteModeDef = nullptr; // of an endless run

    config::PlayMode PlayMode() const { return NotBuilt("LevelSubSystem.PlayMode"); }
    bool IsStoryForbidden() const { return NotBuilt("LevelSubSystem.IsStoryForbidden"); }
    // The snapshot that the run went on from, or has made since.
    Ref<BreakPoint> GetBreakPointData() const { return NotBuilt("LevelSubSystem.GetBreakPointData"); }
    void SaveAndSetBreakPoint() { NotBuilt("LevelSubSystem.SaveAndSetBreakPoint"); }
};

} // namespace battle
