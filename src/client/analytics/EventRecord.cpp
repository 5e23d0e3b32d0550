/*
 * Builds event records and writes their properties as JSON. CreateFromCommon takes the channel and
 * the first-only flag from the definition table and lets the common part add its properties; Set
 * then adds or replaces single ones. AppendJsonMembers walks the finished list and picks the form
 * of each value by its type.
 */
#include "client/analytics/EventRecord.h"

#include "base/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace client {

namespace {

// Events are reported during fights, so their JSON is written directly instead of through a tree.
struct EventValueWriter {
    std::string& json;

    void operator()(bool value) const { json += value ? "true" : "false"; }
    void operator()(const std::string& text) const { AppendJsonString(json, text); }
    void operator()(const framework::DateTimeWithZone& time) const {
        AppendJsonString(json, time.ToString("yyyy-MM-dd HH:mm:ss.fff"));
    }
    // Takes the types without an overload above. Bools have their own, so they come out as true or
    // false, not as 1 or 0.
    template <class Number>
    void operator()(Number number) const {
        // JSON has no form for NaN or infinity.
        if (!std::isfinite(static_cast<double>(number))) {
            json += "null";
            return;
        }
        // Enough for a 64-bit integer (20 characters) or a double in its shortest form (24).
        // to_chars adds no terminator, so the end comes from the returned pointer.
        char digits[32];
        json.append(digits, std::to_chars(std::begin(digits), std::end(digits), number).ptr);
    }
};

} // namespace

EventRecord EventRecord::CreateFromCommon(std::string_view name, const IEventCommon* common) {
    constexpr size_t MostProperties = 30;
    EventRecord record;
    record.Name = name;
    const auto table = EventDefinitions();
    // The binary search needs a table sorted by name. It returns the first name not below the one
    // sought, hence the comparison that follows; an unlisted event keeps the record's defaults.
    const auto found = std::ranges::lower_bound(table, name, {}, &EventDefinition::name);
    if (found != table.end() && found->name == name) {
        record.Channel = found->channel;
        record.IsOnlyRecordFirst = found->isOnlyRecordFirst;
    }
    record.Properties.reserve(MostProperties);
    if (common) common->AddTo(record.Properties);
    return record;
}

void EventRecord::Set(std::string_view key, EventValue value) {
    const auto found = std::ranges::find(Properties, key, &EventProperties::value_type::first);
    if (found == Properties.end())
        Properties.emplace_back(key, std::move(value));
    else
        found->second = std::move(value);
}

void AppendJsonString(std::string& json, std::string_view text) {
    // With a signed char, the bytes of non-ASCII UTF-8 text would be negative and count as control
    // characters.
    const auto needsEscape = [](unsigned char c) { return c < ' ' || c == '"' || c == '\\'; };
    if (std::ranges::any_of(text, needsEscape)) {
        json += base::Json(text).Write();
        return;
    }
    json += '"';
    json += text;
    json += '"';
}

// Writes no braces, so callers can join several lists: an int a and a bool b give "a":1,"b":true.
// An empty list adds nothing.
void AppendJsonMembers(std::string& json, const EventProperties& properties) {
    bool isFirst = true;
    for (const auto& [key, value] : properties) {
        if (!std::exchange(isFirst, false)) json += ',';
        AppendJsonString(json, key);
        json += ':';
        std::visit(EventValueWriter{json}, value);
    }
}

} // namespace client
