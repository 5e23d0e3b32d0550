// A logged-in client with the developer aids switched on.
#pragma once

#include "client/debug/DebuggerManager.h"
#include "client/support/GameTest.h"
#include "client/support/ShownRun.h"
#include "platform/input/Devices.h"

#include <initializer_list>

namespace client {

class DeveloperTest : public GameTest {
protected:
    DeveloperTest() : GameTest(TestAccount::Advanced) { DebuggerManager::EnableDebugger(); }
    ~DeveloperTest() override { DebuggerManager::DisableDebugger(); }

    // Holds all but the last key while that one is pressed.
    void Press(std::initializer_list<Key> keys) {
        for (const Key key : keys) Devices::Press(key, true);
        game.Run(0.1);
        for (const Key key : keys) Devices::Press(key, false);
        game.Run(0.1);
    }
};

} // namespace client
