/*
 * Maps the device's locale string to a SystemLanguage by comparing prefixes in table order, with
 * Unknown if none fits.
 */
#include "framework/localization/SystemLanguage.h"

#include "platform/system/Device.h"

namespace framework {

namespace {

// A row matches all locales that start with `begin`, so longer prefixes must precede shorter ones:
// "zh_HK" finds its own row, while "zh_CN" passes the three regional rows and reaches "zh". Behind
// "zh", those rows would never be used.
struct Locale {
    std::string_view begin;
    SystemLanguage language;
};
// The first matching prefix is used.
constexpr Locale Locales[] = {
    {"zh_TW", SystemLanguage::ChineseTraditional},
    {"zh_HK", SystemLanguage::ChineseTraditional},
    {"zh_MO", SystemLanguage::ChineseTraditional},
    {"zh", SystemLanguage::ChineseSimplified},
    {"en", SystemLanguage::English},
    {"ja", SystemLanguage::Japanese},
    {"ko", SystemLanguage::Korean},
    {"fr", SystemLanguage::French},
    {"de", SystemLanguage::German},
    {"id", SystemLanguage::Indonesian},
    {"it", SystemLanguage::Italian},
    {"pt", SystemLanguage::Portuguese},
    {"ru", SystemLanguage::Russian},
    {"es", SystemLanguage::Spanish},
    {"th", SystemLanguage::Thai},
    {"vi", SystemLanguage::Vietnamese},
};

} // namespace

SystemLanguage GetSystemLanguage() {
    const std::string locale = platform::Device::Language();
    for (const Locale& one : Locales)
        if (locale.starts_with(one.begin)) return one.language;
    return SystemLanguage::Unknown;
}

} // namespace framework
