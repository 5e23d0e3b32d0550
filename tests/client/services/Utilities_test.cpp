// Conversions of texts, numbers, durations and archives.
#include "base/Files.h"
#include "client/Names.h"
#include "client/ui/common/UIFeelConfig.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/utility/StringUtility.h"
#include "client/utility/TimeFormulateHelper.h"
#include "client/utility/ZipUtil.h"
#include "config/Sample.h"
#include "framework/localization/LocalizationManager.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace client {
namespace {

TEST(Durations, EachLayout) {
    using namespace TimeFormulateHelper;
    config::UseTables({{"Localization", R"([{"ID": 158, "English": "day"}, {"ID": 159, "English": "days"},
        {"ID": 160, "English": "h"}, {"ID": 161, "English": "m"}, {"ID": 162, "English": "s"}])"}});
    LocalizationManager::Instance().Init(SystemLanguage::English, nullptr);
    constexpr int64_t day = 86400;
    const struct {
        std::string (*format)(int64_t);
        int64_t seconds;
        std::string text;
    } cases[] = {
        {&TimeFormulate, 3725, "1h 2m"},
        {&TimeFormulate, 125, "2m 5s"},
        {&TimeFormulate, 120, "2m"},
        {&TimeFormulate, 0, "0s"},
        {&TimeFormulate, -90, "-30s"},
        {&TimeFormulateToMinutes, 3725, "62m"},
        {&TimeFormulate1, day + 3661, "1day 1h"},
        {&TimeFormulate1, 2 * day, "2days"},
        {&TimeFormulate2, day + 3661, "25:01:01"},
        {&TimeFormulate3, 3605, "1h0m5s"},
        {&TimeFormulate3, 3660, "1h1m"},
        {&TimeFormulate4, 65, "01m05s"},
        {&TimeFormulate4, 3725, "01h02m"},
        {&TimeFormulate5, day + 1, "1day1h"},
        {&TimeFormulate5, 2 * day - 1, "2day"},
        {&TimeFormulate5, 3660, "1h"},
        {&TimeFormulate5, 3720, "1h2m"},
        {&TimeFormulate5, 30, "0m30s"},
        {&TimeFormulate6, 61, "00h02m"},
        {&TimeFormulateDayAndHour, day + 5 * 3600, "1day5h"},
        {&TimeFormulateDayAndHour, 5 * 3600, "5h"},
        {&TimeFormulateDayAndHour, -5 * 3600, "19h"},
        {&TimeFormulateDayAndHour, -day, "0h"},
        {&TimeFormulateDayAndHour, -day - 5 * 3600, "19h"},
    };
    for (const auto& [format, seconds, text] : cases) EXPECT_EQ(format(seconds), text) << seconds;
    LocalizationManager::Release();
}

TEST(Texts, PlacesAndNumbers) {
    config::UseTables({{"Localization", R"([{"ID": 100, "English": "one"}, {"ID": 200, "English": "two {5}"}])"}});
    LocalizationManager::Instance().Init(SystemLanguage::English, nullptr);
    const Value values[] = {10, "{0}"};
    EXPECT_EQ(StringUtility::ParseContent("200"), "two {5}");
    EXPECT_EQ(StringUtility::ParseContent("[100] and [100][200], [x]"), "one and two {5}, [x]");
    EXPECT_THROW(StringUtility::ParseContent("none"), FormatException);
    EXPECT_EQ(StringUtility::FormatValues("{2} of {5}", values), "10 of {0}");
    EXPECT_EQ(StringUtility::FormatValues("{1}{0}", values), "10");
    EXPECT_EQ(StringUtility::TryFormatLocalizedStr("[200]", values), "two 10");
    EXPECT_TRUE(StringUtility::IsAttribute("Attack"));
    EXPECT_FALSE(StringUtility::IsAttribute("1"));

    const std::pair<float, std::string> shares[] = {
        {0.01234f, "1.2%"}, {0.0129f, "1.2%"}, {-0.0129f, "-1.3%"}, {-0.0125f, "-1.2%"}, {0.029f, "2.9%"}};
    for (const auto& [share, text] : shares) EXPECT_EQ(FloatUtility::ToAttributePercentStr(share), text);
    const std::pair<int64_t, std::string> counts[] = {
        {9999, "9999"}, {12345, "12.3K"}, {12000, "12K"}, {15250000, "15.2M"}, {-20000, "-20000"}};
    for (const auto& [count, text] : counts) EXPECT_EQ(UiFormatExtension::ToAbbr(count), text);
    EXPECT_EQ(UiFormatExtension::RemoveRichTextTags("[b]x[/b] [y"), "x [y");
    LocalizationManager::Release();
}

TEST(Archives, KeepWhatIsPutIn) {
    const std::string text = std::string(100000, 'a') + "end";
    for (const std::string& one : {std::string(), text}) {
        EXPECT_EQ(ZipUtil::DecompressData(ZipUtil::CompressData(one)), one);
        const std::string lzma = ZipUtil::CompressLzma(one);
        EXPECT_TRUE(ZipUtil::IsLzmaFile(lzma));
        EXPECT_EQ(static_cast<uint8_t>(lzma[5]) + 256 * static_cast<uint8_t>(lzma[6]),
                  static_cast<int>(one.size() % 65536));
        EXPECT_EQ(ZipUtil::DecompressLzma(lzma), one);
    }
    const auto folder = std::filesystem::temp_directory_path() / ("archives" + std::to_string(getpid()));
    WriteFile(folder / "a.txt.txt", text);
    WriteFile(folder / "b.txt", "b");
    const std::filesystem::path files[] = {folder / "a.txt.txt", folder / "b.txt"};
    const std::string zip = ZipUtil::ZipFilesToStream(files, true);
    EXPECT_NE(zip.find("a.lzma.lzma"), std::string::npos);
    const auto entries = ZipUtil::UnzipToByteArray(zip);
    ASSERT_EQ(entries.size(), 2U);
    EXPECT_EQ(ZipUtil::DecompressLzma(entries[0]), text);
    WriteFile(folder / "b.log", "of the same name once it is packed");
    const std::filesystem::path alike[] = {folder / "b.txt", folder / "b.log"};
    EXPECT_EQ(ZipUtil::UnzipToByteArray(ZipUtil::ZipFilesToStream(alike, true)).size(), 2U);
    EXPECT_EQ(ZipUtil::DecompressData(ZipUtil::ZipFilesToStream({}, false)), std::nullopt);
    ZipUtil::ZipFiles(folder / "secret.zip", files, "word");
    EXPECT_TRUE(ZipUtil::IsZipFile(folder / "secret.zip"));
    EXPECT_THROW(ZipUtil::UnzipToByteArray(*ReadFile(folder / "secret.zip")), IOException);
    std::filesystem::remove_all(folder);

    // Data from other players.
    EXPECT_THROW(ZipUtil::DecompressData("PK\3\4 no archive"), IOException);
    EXPECT_THROW(ZipUtil::IsZipFile(std::string_view("PK")), ArgumentException);
    std::string lzma = ZipUtil::CompressLzma(text);
    EXPECT_THROW(ZipUtil::DecompressLzma(lzma.substr(0, 40)), IOException);
    lzma[12] = '\x7F';
    EXPECT_THROW(ZipUtil::DecompressLzma(lzma), IOException);
}

TEST(Feel, EasingReachesItsEnd) {
    UIFeelConfig::Load();
    for (UIFeelConfig::EaseType = 1; UIFeelConfig::EaseType <= 5; UIFeelConfig::EaseType++) {
        EXPECT_NEAR(UIFeelConfig::EaseFunc(0, 2), 0, 1e-6) << UIFeelConfig::EaseType;
        EXPECT_EQ(UIFeelConfig::EaseFunc(2, 2), 1) << UIFeelConfig::EaseType;
    }
    UIFeelConfig::Load();
}

} // namespace
} // namespace client
