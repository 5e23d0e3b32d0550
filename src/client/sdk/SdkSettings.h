// The modules, keys, addresses and folders of the SDK side: SdkSettings.json among the packaged files.
#pragma once

#include "base/TypeInfo.h"

#include <map>
#include <string>

namespace client {

struct SdkSettings {
    // Class names; an edition is a choice of these three.
    std::string AccountModule = "AndroidAssemblyAccount";
    std::string PurchaseModule = "NVAssemblePurchase";
    std::string AdsModule = "NVAssembleAds";

    std::string AnalyticsAppId;
    std::string LogUploadUrl;     // empty: the entry server
    std::string ScreenshotFolder; // empty: the user's pictures
    std::string StoreClientId;    // of the app store that updates the game in place
    std::string StoreClientToken;
    int32_t AdsGameId = 0;
    std::map<std::string, std::map<std::string, std::string>> AdAdapters; // the settings of each adapter
    BASE_RECORD(SdkSettings, AccountModule, PurchaseModule, AdsModule, AnalyticsAppId, LogUploadUrl, ScreenshotFolder,
                StoreClientId, StoreClientToken, AdsGameId, AdAdapters)

    // Tests may change it.
    static SdkSettings& Instance();
};

} // namespace client
