// A switch for each tag of the game's log (LogTag.h). Those of ARPGLogConfig.json, which is packaged with the program,
// replace the tags' defaults; the developers' panel changes them until the program ends.
#pragma once

#include "base/TypeInfo.h"

#include <string>
#include <string_view>
#include <vector>

namespace client {

struct LogTagData {
    std::string Tag;
    bool Enabled = true;
    BASE_RECORD(LogTagData, Tag, Enabled)
};

struct ARPGLogConfigData {
    std::vector<LogTagData> LogTags;
    BASE_RECORD(ARPGLogConfigData, LogTags)

    // Adds tags that are missing, with their defaults, and removes unknown and repeated ones.
    void SelfCheck();
    // Also true for a text that isn't a tag.
    bool IsEnabled(std::string_view tag) const;
};

struct ARPGLogConfig {
    static ARPGLogConfigData& Instance();
};

} // namespace client
