/*
 * Keeps the device's overrides as one table of texts, backed by a JSON file. GetSettings reads the
 * file at first use and hands out a reference to the cached table, so edits made through it stay
 * in memory until Save writes the whole table back. Reset only empties the cache: unsaved edits
 * are lost, and the next access reads the file again.
 */
#include "client/services/TestEnv.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "client/services/BundleResLoader.h"
#include "client/session/NetworkHelper.h"
#include "framework/common/PathUtils.h"
#include "framework/time/TimeUtility.h"
#include "network/ServerEntry.h"

namespace client {

namespace {

constexpr const char* EnvFilename = "account/testenv.json";

// Empty before the first GetSettings call and again after Reset, so a reference from GetSettings
// must not be kept across a Reset.
std::optional<TestEnv::Settings> settings;

TestEnv::Settings Read() {
    const auto text = PathUtils::ReadPersistentText(EnvFilename);
    // A missing or empty file is normal and isn't logged.
    if (!text || text->empty()) return {};
    try {
        return FromJson<TestEnv::Settings>(*text);
    } catch (const FormatException& error) {
        EngineLog::Error(std::string(EnvFilename) + " can't be read: " + error.what());
        return {};
    }
}

} // namespace

// An empty text reads as no value.
std::optional<std::string> TestEnv::Settings::Get(const std::string& key) const {
    const std::string value = Kv.GetOr(key);
    return value.empty() ? std::nullopt : std::optional(value);
}

void TestEnv::Settings::Set(const std::string& key, std::optional<std::string> value) {
    if (value)
        Kv[key] = std::move(*value);
    else
        Kv.Remove(key);
}

TestEnv::Settings& TestEnv::GetSettings() {
    if (!settings) settings = Read();
    return *settings;
}

void TestEnv::Reset() {
    settings.reset();
}

void TestEnv::Save() {
    PathUtils::SafeWriteAllText(PathUtils::PersistentPath() / EnvFilename, ToJson(GetSettings()));
    network::ServerEntry::Initialize(NetworkHelper::GetServerAddress());
}

// The number is tried first, so digits alone, such as 20240131, are taken as the version itself
// and not as a date. A text that fits neither form is logged and counts as no override.
std::optional<int64_t> TestEnv::TryGetTestResVersion() {
    const std::string text = GetSettings().Get(KeyBuildInResVersion).value_or("");
    GAME_LOG_T("测试", "[TryGetTestResVersion] resVersionStr: {0}", text);
    if (text.empty()) return std::nullopt;
    if (const auto number = base::ParseNumber<int64_t>(text)) {
        GAME_LOG_T("测试", "[TryGetTestResVersion] 直接填的时间戳 resVersion: {0}", *number);
        return number;
    }
    if (const auto time = TryGetTimeByBundleFormat(text)) {
        const int64_t number = TimeUtility::ToTimestamp(*time);
        GAME_LOG_T("测试", "[TryGetTestResVersion] 填的时间，date: {0}. 解析成时间戳 resVersion: {1}",
                   time->ToString("yyyy-MM-dd HH:mm:ss"), number);
        return number;
    }
    EngineLog::Error("填写的测试资源版本不符合格式: " + text);
    return std::nullopt;
}

} // namespace client
