/*
 * Checks that GetIconUrl falls back to the error icon for names without one, and that a configured
 * item's icon is a different one.
 */
#include "ItemTest.h"
#include "client/ui/common/IconLookup.h"
#include "platform/ui/Package.h"

namespace client {
namespace {

using IconTest = BeginnerTest;

TEST_F(IconTest, AnUnknownNameGivesTheErrorIcon) {
    const std::string errorIcon = ui::Package::ItemUrl("General", "Error_Icon");
    // If the error icon itself were missing, the comparisons below would prove nothing.
    ASSERT_NE(errorIcon, "");
    for (const char* name : {"", "Hero/NoSuchIcon", "NoSuchPackage/Icon"})
        EXPECT_EQ(GetIconUrl(name), errorIcon) << name;

    const std::string known = Item(GoodsType::Fodder, 1)->Icon(IconType::MiniIcon);
    EXPECT_NE(known, "");
    EXPECT_NE(known, errorIcon);
}

} // namespace
} // namespace client
