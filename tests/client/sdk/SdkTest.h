#pragma once

#include "base/Files.h"
#include "client/analytics/EventLogRecorder.h"
#include "client/sdk/SdkSettings.h"
#include "client/support/GameTest.h"
#include "client/support/ScriptedHost.h"

#include <sstream>

namespace client {

// Restores the settings that a test changes.
struct KeptSdkSettings {
    ~KeptSdkSettings() { SdkSettings::Instance() = before; }
    const SdkSettings before = SdkSettings::Instance();
};

// The lines of the analytics file that report this event.
inline std::vector<Json> TrackedEvents(TestGame& game, std::string_view name) {
    game.Run(0.1);
    std::vector<Json> events;
    std::istringstream file(ReadFile(EventLogRecorder::File()).value_or(""));
    for (std::string line; std::getline(file, line);)
        if (Json event = Json::Parse(line); event["event"].AsString() == name) events.push_back(std::move(event));
    return events;
}

struct SdkTest : BeginnerTest {
    std::vector<Json> Events(std::string_view name) { return TrackedEvents(game, name); }
    void Reply(std::string_view reply, const std::string& text = "{}") {
        platform.Receive(reply, text);
        game.Settle();
    }

    KeptSdkSettings kept;
    PlatformUtil& platform = PlatformUtil::Instance();
    ScriptedHost& host = ScriptedHost::Install();
};

} // namespace client
