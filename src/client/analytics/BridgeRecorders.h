// The recorders whose services live behind the platform bridge. Each call sends one JSON text.
// The start-up registers neither; an edition that has these services adds them with SDKManager::AddEventRecorder.
#pragma once

#include "client/analytics/IEventRecorder.h"

namespace client {

class AttributionRecorder final : public IEventRecorder, public ISimpleEventLogger {
public:
    SDKChannel Channel() const override { return SDKChannel::Attribution; }
    std::string_view SDKName() const override { return "Attribution"; }
    void TrackEvent(const EventRecord& record) override { LogEvent(record.Name, record.Properties); }
    void LogEvent(std::string_view eventName, const EventProperties& values) override;
    void LogPurchase(const std::string& itemSku, const std::string& currency, float revenue);
};

class AppAnalyticsRecorder final : public IEventRecorder, public ISimpleEventLogger {
public:
    SDKChannel Channel() const override { return SDKChannel::AppAnalytics; }
    std::string_view SDKName() const override { return "AppAnalytics"; }
    void Login(const std::string& playerID) override;
    void TrackEvent(const EventRecord& record) override { LogEvent(record.Name, record.Properties); }
    void LogEvent(std::string_view eventName, const EventProperties& values) override;
    void LogPurchase(const std::string& orderId, const std::string& currency, float revenue);
};

} // namespace client
