/*
 * Builds the switches once, on the first call of Instance: the JSON is read, then SelfCheck
 * rebuilds the list from the program's own tags, which IsEnabled searches.
 */
#include "client/debug/ARPGLogConfig.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "client/debug/LogTag.h"
#include "framework/common/PathUtils.h"

#include <algorithm>

namespace client {

namespace {

ARPGLogConfigData ReadLogConfig() {
    ARPGLogConfigData config;
    try {
        if (const auto text = framework::PathUtils::ReadStreamingAssetsText("ARPGLogConfig.json"))
            config = base::FromJson<ARPGLogConfigData>(*text);
    } catch (const base::FormatException& error) {
        base::EngineLog::Error("ARPGLogConfig.json can't be read: " + std::string(error.what()));
    }
    // Needed after a failed read too: the list is then still empty, and this fills it with the
    // default of each known tag.
    config.SelfCheck();
    return config;
}

} // namespace

ARPGLogConfigData& ARPGLogConfig::Instance() {
    static ARPGLogConfigData config = ReadLogConfig();
    return config;
}

void ARPGLogConfigData::SelfCheck() {
    std::vector<LogTagData> checked;
    for (const LogTag::Setting& setting : LogTag::All()) {
        // Finds the first entry of a tag, so with {A, off}, {A, on} stored, A stays off.
        const auto stored = std::ranges::find(LogTags, setting.tag, &LogTagData::Tag);
        checked.push_back({std::string(setting.tag), stored == LogTags.end() ? setting.isOn : stored->Enabled});
    }
    LogTags = std::move(checked);
}

bool ARPGLogConfigData::IsEnabled(std::string_view tag) const {
    const auto found = std::ranges::find(LogTags, tag, &LogTagData::Tag);
    return found == LogTags.end() || found->Enabled;
}

} // namespace client
