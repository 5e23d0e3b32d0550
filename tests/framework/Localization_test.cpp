/*
 * Checks how texts are found by ID and language and how names, references and numbers are put into
 * them. The fixture loads small tables, starts the shared manager in English and gives it a player
 * whose name the texts can show. Looking up a text only fills in names and references, while the
 * formatting calls go on to replace numbered placeholders and doubled braces. Further tests cover
 * the notice to holders when the language changes and the way numbers are written for a currency.
 */
#include "config/DataTableManager.h"
#include "config/Sample.h"
#include "config/records/I18n.h"
#include "config/records/RoleDefine.h"
#include "framework/localization/CultureInfo.h"
#include "framework/localization/LocalizationManager.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

struct Player : IPlayerNameGetter {
    std::string PlayerName() const override { return name; }
    std::string name = "Mia";
};

struct LocalizationTest : testing::Test {
    LocalizationTest() {
        config::UseTables({{"Localization", R"([
            {"ID": 1, "ChineseSimplified": "你好，<name:player>！", "English": "Hello <name:player>, <name:player>!", "Korean": ""},
            {"ID": 2, "ChineseSimplified": "甲", "English": "{i18n0} beat {i18n1} in {0} of {1:00} {{rounds}}"},
            {"ID": 3, "ChineseSimplified": "乙", "English": "the {i18n0} king"}
        ])"},
                           {"Role", R"([
            {"ID": 7, "NameText": {"ID": 2, "Params": ["Tom", "[3]"]}}, {"ID": 8, "NameText": {"ID": 2, "Params": ["", "[x]"]}}
        ])"}});
        // The manager gets a pointer to player and asks it for the name when a text is made, so a
        // later change of name shows.
        texts.Init(SystemLanguage::English, &player);
    }
    // Releases the manager before player, which it points to, is destroyed.
    ~LocalizationTest() override { LocalizationManager::Release(); }
    static const config::I18n& NameOf(int32_t role) {
        return config::DataTableManager::Instance().ConfigData()->GetRoleByID(role)->NameText;
    }

    Player player;
    LocalizationManager& texts = LocalizationManager::Instance();
};

TEST_F(LocalizationTest, TakesTheColumnOfTheLanguage) {
    // Languages without a text of their own fall back: Traditional Chinese to the simplified
    // column, the others to English. Placeholders stay as they are, since nothing is formatted
    // here.
    const std::pair<SystemLanguage, std::string> cases[] = {
        {SystemLanguage::Chinese, "chs 甲"},
        {SystemLanguage::French, "fr {i18n0} beat {i18n1} in {0} of {1:00} {{rounds}}"},
        {SystemLanguage::Korean, "ko {i18n0} beat {i18n1} in {0} of {1:00} {{rounds}}"},
        {SystemLanguage::ChineseTraditional, "cht 甲"},
        {SystemLanguage::Thai, " {i18n0} beat {i18n1} in {0} of {1:00} {{rounds}}"},
    };
    for (const auto& [language, text] : cases) {
        texts.SetLanguage(language);
        EXPECT_EQ(std::string(texts.GetCurrentLocalLanguageCode()) + " " + LocalizedStr(2), text);
    }
    EXPECT_EQ(LocalizedStr(1), "Hello Mia, Mia!");
    texts.SetLanguage(SystemLanguage::Korean);
    EXPECT_EQ(LocalizedStr(1), "Hello Mia, Mia!"); // its own text is empty
    // An unknown ID gives a fixed mark, with or without arguments, instead of failing.
    EXPECT_EQ(LocalizedStr(99), "^_^");
    EXPECT_EQ(LocalizedFormatStr(99, 1), "^_^");
}

TEST_F(LocalizationTest, FillsInTheParametersOfAReference) {
    // The parameter [3] refers to text 3, which is inserted with its own {i18n0} left open: the
    // parameters belong to the outer text only.
    EXPECT_EQ(LocalizedStr(NameOf(7)), "Tom beat the {i18n0} king in {0} of {1:00} {{rounds}}");
    // Formatting turns {1:00} with 3 into 03 and the doubled braces into single ones. The {i18n0}
    // that came in with text 3 still stays.
    EXPECT_EQ(LocalizedFormatStr(NameOf(7), "2", 3), "Tom beat the {i18n0} king in 2 of 03 {rounds}");
    // [x] holds no number, so it isn't a reference and goes in as plain text.
    EXPECT_EQ(LocalizedStr(NameOf(8)), "{i18n0} beat [x] in {0} of {1:00} {{rounds}}");
    EXPECT_EQ(LocalizedStr(config::I18n{}, "none"), "none");
}

// Player names may contain any text.
TEST_F(LocalizationTest, InsertsNamesLiterally) {
    // The names look like placeholders, escapes, references and tags. Inserted text must not be
    // read again, or a name could pull in other texts or break the format.
    for (const char* name : {"{0}", "{{1}}", "}", "{", "[3]", "{i18n1}", "<name:player>", "{0:X9999}"}) {
        SCOPED_TRACE(name);
        player.name = name;
        EXPECT_EQ(LocalizedStr(1), "Hello " + player.name + ", " + player.name + "!");
        EXPECT_EQ(LocalizedFormatStr(1, "never"), LocalizedStr(1));
        // Here [3] stays literal, although the same parameter in a table row refers to a text:
        // only parameters from the tables are looked up.
        EXPECT_EQ(LocalizedStr(3, {name}), "the " + player.name + " king");
        const config::I18n& reference = NameOf(7);
        EXPECT_EQ(LocalizedFormatStr(reference, name, 3),
                  "Tom beat the {i18n0} king in " + player.name + " of 03 {rounds}");
    }
}

TEST_F(LocalizationTest, TellsHoldersUntilTheyGo) {
    struct Label : base::Object, ILocalizer {
        explicit Label(int& calls) : calls(calls) {}
        void OnLanguageChanged() override { calls++; }
        void ChangeLocalID(int32_t) override {}
        int& calls;
    };
    int calls = 0;
    auto label = base::Make<Label>(calls);
    // Registering calls the label once straight away, so the change of language brings the second
    // call.
    texts.Register(label);
    texts.SetLanguage(SystemLanguage::Japanese);
    EXPECT_EQ(calls, 2);
    // The manager doesn't keep the label alive, so dropping the last reference is enough to end
    // the calls.
    label = nullptr;
    texts.SetLanguage(SystemLanguage::Korean);
    EXPECT_EQ(calls, 2);
}

TEST(CultureInfo, WritesNumbersAsTheCurrencysPlacesDo) {
    // The currency decides the separators, here a dot for thousands and a comma for decimals, and
    // .891 is cut to two places.
    EXPECT_EQ(CultureInfo::FindByCurrency("EUR")->FormatNumber(-1234567.891), "-1.234.567,89");
    EXPECT_EQ(CultureInfo::FindByCurrency("USD")->FormatNumber(9.98), "9.98");
    // An unknown currency gives null, so callers have to check before they format.
    EXPECT_EQ(CultureInfo::FindByCurrency("XXX"), nullptr);
}

} // namespace
} // namespace framework
