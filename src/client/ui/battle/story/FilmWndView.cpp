// Open while a story plays: it lets the player fast-forward by holding a finger down.
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/ui/battle/story/StoryControl.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "platform/loop/Loop.h"

namespace client {

// Drives StoryControl, whose state is static and so outlives this view. The view feeds it once a
// frame while it is shown, and resets it at both ends.
class FilmWndView final : public FGUIBase {
public:
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnShow() override {
        // A death, like a passed room below, drops the fast-forward even if the finger stays down;
        // it takes a new press to start again.
        Shown().Add(EventDispatcher::Listen(EventDef::PlayerDieEvent,
                                            [](battle::IPlayerCreatureInfo*) { StoryControl::Reset(); }));
        Shown().Add(EventDispatcher::Listen(EventDef::RoomCleaned,
                                            [](battle::IRoomInfo*, bool passed, config::RoomClearEvent, int32_t) {
                                                if (passed) StoryControl::Reset();
                                            }));
        Shown().Add(Loop::On(Phase::Update, &StoryControl::UpdateInput));
        StoryControl::Reset();
    }

    // Without this the game could stay at the raised speed, with no UpdateInput left to notice the
    // finger lifting.
    void OnHide() override { StoryControl::Reset(); }
};

VIEW(FilmWndView)

} // namespace client
