// One analytics event on its way to the recorders.
#pragma once

#include "client/analytics/AnalyticsEnums.h"
#include "framework/time/DateTimeWithZone.h"

#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace client {

using EventValue = std::variant<int32_t, int64_t, float, bool, std::string, framework::DateTimeWithZone>;
// In the order in which they were set. The keys are string literals.
using EventProperties = std::vector<std::pair<std::string_view, EventValue>>;

struct EventDefinition {
    std::string_view name;
    SDKChannel channel;
    bool isOnlyRecordFirst; // reported once per installation
};
// The rows of data/analytics/events.tsv, sorted by name.
std::span<const EventDefinition> EventDefinitions();

// Supplies the properties that every event carries.
class IEventCommon {
public:
    virtual ~IEventCommon() = default;
    virtual void AddTo(EventProperties& properties) const = 0;
};

struct EventRecord {
    // An unknown name gets no channel, so no recorder accepts it. `common` may be null.
    static EventRecord CreateFromCommon(std::string_view name, const IEventCommon* common);

    // Replaces the value if the property is already set.
    void Set(std::string_view key, EventValue value);

    std::string_view Name; // a record never outlives the call that reports it
    SDKChannel Channel = SDKChannel::None;
    bool IsOnlyRecordFirst = false;
    EventProperties Properties;
};

// Appends `"key":value` for each property, separated by commas. Times are written in the game's time zone.
void AppendJsonMembers(std::string& json, const EventProperties& properties);
void AppendJsonString(std::string& json, std::string_view text);

} // namespace client
