// Stores the battle core's preferences with the client's own.
#pragma once

#include "engine/shell/Settings.h"
#include "platform/files/Preferences.h"

namespace client {

class EnginePlayerPrefs final : public engine::IPlayerPrefs {
public:
    void SetInt(const std::string& key, int32_t value) override { platform::Preferences::Set(key, value); }
    int32_t GetInt(const std::string& key, int32_t defaultValue) override {
        return platform::Preferences::Get(key, defaultValue);
    }
    // Stored as 0 and 1, in the same key space as integers.
    void SetBool(const std::string& key, bool value) override { SetInt(key, value); }
    bool GetBool(const std::string& key, bool defaultValue) override { return GetInt(key, defaultValue) != 0; }
};

} // namespace client
