// The main door of a room. It opens after a short delay when the room is done; when all players except ghosts and
// knocked-down ones have entered it, the run continues.
#pragma once

#include "base/Delegate.h"
#include "base/OrderedMap.h"
#include "battle/Names.h"
#include "battle/config/Points.h"
#include "battle/shell/IEffectDoll.h"
#include "engine/containers/BitSet.h"
#include "engine/core/Component.h"
#include "engine/physics/Shapes.h"

namespace engine {
class GridMap2D;
}

namespace battle {

class Gate final : public Component {
public:
    enum class Style : int32_t { Normal, Boss, RacingFirst, Rift };

    Action onEnterGate; // raised when all players are inside

    void InitGate(const GridMap2D& map, Point2DF cell);
    void ShowGate(bool show, Style style);
    void SetDelay(FP delay) { delay_ = delay; }
    void ForceEnter(); // treats missing players as inside
    void SetAsForbid();
    int32_t GetReadyPlayerCount() const;
    FP GetMinZRange() const { return gate_.center.y - gate_.extents.y; }

    void OnTick(FP deltaTime) override;
    void OnUninit() override;

private:
    bool IsFastMode() const;
    bool IsInside(const PlayerCreature& player) const;
    bool AreAllPlayersReady(const std::vector<Ref<PlayerCreature>>& players) const;
    Ref<IEffectDoll> PlaceEffect(std::string_view name) const;

    Obb2D gate_;
    FP timer_;
    FP delay_;
    Style style_ = Style::Normal;
    bool isFastMode_ = false;
    OrderedMap<Style, Ref<IEffectDoll>> effects_;
    Ref<IEffectDoll> forbidEffect_;
    BitSet32 readyPlayerFlags_; // by player index
    bool forceEnter_ = false;
    bool isPassed_ = false; // the players have left the room
    bool forbid_ = false;
};

} // namespace battle
