/*
 * Wraps each event or purchase in one JSON object and hands it to a Java method through
 * PlatformBridge. Both recorders share SendToService and differ in the log tag, the method called
 * and the names of the members. TrackEvent ends up in LogEvent, which puts the event's name among
 * the values.
 */
#include "client/analytics/BridgeRecorders.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "client/debug/LogTag.h"
#include "client/sdk/PlatformBridge.h"

namespace client {

namespace {

void SendToService(std::string_view tag, std::string_view operation, std::string_view method,
                   const EventProperties& members) {
    // AppendJsonMembers writes no braces, so they are added around it.
    std::string json = "{";
    AppendJsonMembers(json, members);
    json += '}';
    GAME_LOG_T(tag, "[{0}] eventValueJsonStr: {1}", operation, json);
    PlatformBridge::CallJava(method, {Value(json)});
}

// Works on its own copy, so the caller's values stay as they are. The name becomes the first
// member: {"def_event":"purchase","currency":...}.
EventProperties WithEventName(std::string_view eventName, EventProperties values) {
    values.emplace(values.begin(), "def_event", std::string(eventName));
    return values;
}

} // namespace

void AttributionRecorder::LogEvent(std::string_view eventName, const EventProperties& values) {
    SendToService(LogTag::Attribution, "LogEvent", "LogEvent", WithEventName(eventName, values));
}

void AttributionRecorder::LogPurchase(const std::string& itemSku, const std::string& currency, float revenue) {
    // The price goes out as quoted text, whereas AppAnalyticsRecorder sends its "value" as a bare
    // number.
    SendToService(LogTag::Attribution, "LogPurchase", "LogPurchase",
                  {{"price", Format("{0}", revenue)}, {"sku", itemSku}, {"currency", currency}});
}

void AppAnalyticsRecorder::Login(const std::string& playerID) {
    SendToService(LogTag::Analytics, "Login", "SetAnalyticsUserProperty",
                  {{"user_property_name", std::string("userId")}, {"user_property_value", playerID}});
}

void AppAnalyticsRecorder::LogEvent(std::string_view eventName, const EventProperties& values) {
    SendToService(LogTag::Analytics, "LogEvent", "CustomAnalyticsEvent", WithEventName(eventName, values));
}

void AppAnalyticsRecorder::LogPurchase(const std::string& orderId, const std::string& currency, float revenue) {
    SendToService(LogTag::Analytics, "LogPurchase", "AnalyticsPurchase",
                  WithEventName("purchase", {{"currency", currency}, {"transaction_id", orderId}, {"value", revenue}}));
}

} // namespace client
