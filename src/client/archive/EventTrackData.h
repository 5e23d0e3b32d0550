// The once-only analytics events that this installation has already reported.
#pragma once

#include "base/OrderedMap.h"
#include "base/Text.h"
#include "client/archive/Archive.h"
#include "client/archive/SaveData.h"

namespace client {

struct EventTrackData : SaveData {
    static EventTrackData& Instance() {
        static EventTrackData data;
        return data;
    }

    OrderedMap<std::string, bool> FirstTrackFlags; // by the event's name

    void ArchiveFields(ArchiveWalk& walk) {
        walk.Object(FirstTrackFlags, "FirstTrackFlags", "sdk_event_tracker", ArchiveType::Client);
    }
    std::string ToString() const {
        std::string text = "FirstTrackFlags:";
        for (const auto& [name, flag] : FirstTrackFlags) text += Format("\n\tname: {0}, value: {1}", name, flag);
        return text;
    }
};

} // namespace client
