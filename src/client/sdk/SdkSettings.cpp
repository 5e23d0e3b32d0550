/*
 * Loads the SDK settings once, on first use, and shares that one changeable object.
 */
#include "client/sdk/SdkSettings.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "client/Names.h"
#include "framework/common/PathUtils.h"

namespace client {

namespace {

SdkSettings ReadSdkSettings() {
    try {
        // A missing file reads as "{}".
        return FromJson<SdkSettings>(PathUtils::ReadStreamingAssetsText("SdkSettings.json").value_or("{}"));
    } catch (const std::exception& error) {
        // A broken file is logged and the defaults apply, so start-up goes on.
        EngineLog::Error("SdkSettings.json can't be read: " + std::string(error.what()));
        return {};
    }
}

} // namespace

SdkSettings& SdkSettings::Instance() {
    static SdkSettings settings = ReadSdkSettings();
    return settings;
}

} // namespace client
