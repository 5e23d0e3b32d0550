// The analytics channels, and the enumerations whose numbers are sent as property values.
#pragma once

#include <cstdint>

namespace config {
enum class AdventureQuitType : int32_t;
enum class ItemChangeReason : int32_t;
} // namespace config

namespace client {

// Bit flags. Each recorder serves one.
enum class SDKChannel : int32_t { None = 0, EventLog = 1, Attribution = 2, AppAnalytics = 8 };

constexpr bool HaveCommonBit(SDKChannel a, SDKChannel b) {
    return (static_cast<int32_t>(a) & static_cast<int32_t>(b)) != 0;
}

enum class AdsType : int32_t { RealAds = 1, FakeAds, SkipAds };
enum class QuestStateClient : int32_t { Success = 1, Fail };

} // namespace client
