#include "client/utility/IllegalWordDetection.h"

#include <gtest/gtest.h>

namespace client {
namespace {

TEST(WordFilter, FindsAndMasksWordsAcrossCaseAndSeparators) {
    IllegalWordDetection::Init({"QZ", "qzj", "", "坏", "坏蛋", "дом", "jjjkkkjjjw", "😈z"});
    struct Case {
        std::string_view text;
        std::map<int32_t, int32_t> matches;
        std::string_view masked;
    };
    const Case cases[] = {
        {"", {}, ""},
        {"Qz", {{0, 2}}, "##"},
        {"a q 【z!", {{2, 4}}, "a ####!"},
        {"q,z", {}, "q,z"},
        {"ｑｚ", {}, "ｑｚ"},
        {"qzj", {{0, 2}}, "##j"},
        {"qqzqz", {{1, 2}, {3, 2}}, "q####"},
        {"坏人坏蛋坏", {{0, 1}, {2, 2}, {4, 1}}, "#人###"},
        {"ДОМ", {}, "ДОМ"},
        {"ДОМ A", {{0, 3}}, "### A"},
        {"jjjkkkjjjw", {{0, 10}}, "##########"},
        {"😀😈z.", {{2, 3}}, "😀##."},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.text);
        EXPECT_EQ(IllegalWordDetection::DetectIllegalWords(one.text), one.matches);
        EXPECT_EQ(IllegalWordDetection::Filter(one.text, "#*"), one.masked);
    }
}

} // namespace
} // namespace client
