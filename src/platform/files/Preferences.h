// Small persistent settings. Changes are written to disk at the end of the frame. The file is replaced atomically, so a
// crash can't leave half of it.
//
//   Preferences::Set("_GraphicsQuality_", 2);
//   const int quality = Preferences::Get("_GraphicsQuality_", 1);
#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

class Preferences {
public:
    // Returns the default if the stored value has another type. A bool is stored as the integer 0 or 1.
    template <std::integral T>
    static T Get(std::string_view key, T none) {
        return static_cast<T>(GetInt(key, static_cast<int64_t>(none)));
    }
    static double Get(std::string_view key, double none);
    static std::string Get(std::string_view key, std::string_view none);

    template <std::integral T>
    static void Set(std::string_view key, T value) {
        SetInt(key, static_cast<int64_t>(value));
    }
    static void Set(std::string_view key, double value);
    static void Set(std::string_view key, std::string_view value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();
    // Writes changes now. The frame loop calls it.
    static void Save();

private:
    static int64_t GetInt(std::string_view key, int64_t none);
    static void SetInt(std::string_view key, int64_t value);
};

} // namespace platform
