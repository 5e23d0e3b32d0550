// The keys, addresses and folders of the SDK side: SdkSettings.json among the packaged files.
#pragma once

#include "base/TypeInfo.h"

#include <string>

namespace client {

struct SdkSettings {
    std::string AnalyticsAppId;
    std::string LogUploadUrl;     // empty: the entry server
    std::string ScreenshotFolder; // empty: "screenshots" in the player's folder
    std::string AdsAppKey;
    BASE_RECORD(SdkSettings, AnalyticsAppId, LogUploadUrl, ScreenshotFolder, AdsAppKey)

    // Tests may change it.
    static SdkSettings& Instance();
};

} // namespace client
