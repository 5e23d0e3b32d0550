// Rules that need only tables.
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/EquipValueAttribute.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "config/Sample.h"

#include <gtest/gtest.h>

namespace client {
namespace {

TEST(TalentGrid, LinesThatFormARingEnd) {
    config::UseTables({{"TalentSet", R"([
        {"ID": 1, "TalentGroupID": 1, "X": 3, "Y": 1},
        {"ID": 2, "TalentGroupID": 1, "X": 1, "Y": 2, "FrontNodeID": [1]},
        {"ID": 3, "TalentGroupID": 1, "X": 2, "Y": 3, "FrontNodeID": [1]},
        {"ID": 4, "TalentGroupID": 1, "X": 3, "Y": 3, "FrontNodeID": [2]},
        {"ID": 5, "TalentGroupID": 1, "X": 7, "Y": -1}])"}});
    // Each subset is a bit pattern with bit 0 for talent 1: 5 is binary 101 and activates 1 and 3.
    // All 16 are tried, also those where a talent is active without the one before it, and
    // RefreshAllState must return for each.
    for (int32_t subset = 0; subset < 16; subset++) {
        std::vector<int32_t> activated;
        for (int32_t id = 1; id <= 4; id++)
            if (subset >> (id - 1) & 1) activated.push_back(id);
        const Ref<TalentSetData> tree = TalentSetData::ForHero(1, activated);
        // Talents 1 to 4 span 3 columns and 3 rows, hence 9 cells; talent 5 at (7, -1) adds none.
        ASSERT_EQ(tree->Count(), 9);
        tree->RefreshAllState();
        const auto stateOf = [&](int32_t id) { return tree->GetTalentNodeData(id)->ActivateState(); };
        if (subset <= 1) {
            EXPECT_EQ(stateOf(2), subset == 1 ? ActivateState::CanActivate : ActivateState::CannotActivate);
        }
        // A reset of talent 1 takes all that depend on it, directly or not. From talent 2 it takes
        // 2 and 4, while 3 hangs on talent 1 and stays.
        if (subset == 15) {
            EXPECT_EQ(PublicTalentController::GetResetNodeIDs(*tree, 1).size(), 4u);
            EXPECT_EQ(PublicTalentController::GetResetNodeIDs(*tree, 2), (std::vector{2, 4}));
        }
    }
}

TEST(TalentGrid, AClosedTalentDoesNotCloseTheOnesAfterIt) {
    config::UseTables({{"TalentSet", R"([
        {"ID": 1, "TalentGroupID": 1, "X": 2, "Y": 1},
        {"ID": 2, "TalentGroupID": 1, "X": 1, "Y": 2, "FrontNodeID": [1], "NeedCharacterLv": 99},
        {"ID": 3, "TalentGroupID": 1, "X": 3, "Y": 2, "FrontNodeID": [1]}])"}});
    // Talent 1 is active, so both followers are reached, but 2 still needs character level 99. The
    // refresh has to go on to 3 after it.
    const Ref<TalentSetData> tree = TalentSetData::ForHero(1, std::array{1});
    tree->RefreshAllState();
    EXPECT_EQ(tree->GetTalentNodeData(2)->ActivateState(), ActivateState::CannotActivate);
    EXPECT_EQ(tree->GetTalentNodeData(3)->ActivateState(), ActivateState::CanActivate);
}

TEST(Avatars, AnEmptyFrameTableHasNoEmptyFrame) {
    config::UseTables({});
    EXPECT_EQ(AvatarAndPortraitController::GetEmptyAvatarFrameID(), 0);
}

TEST(AttributeTexts, AreCutInDecimal) {
    using enum config::Attribute;
    config::UseTables({{"AttributeDefaultValue", R"([{"Type": "Attack"}, {"Type": "RunSpeed"},
        {"Type": "DmgRate", "IsPercentage": true},
        {"Type": "GetHurtRate", "IsPercentage": true, "ValueShowType": 1, "Value": 1}])"}});
    // Attack is cut to a whole number and run speed to one decimal: 12.36 gives 12.3. A rate of
    // -0.0005 shows no digit but zeros and loses its sign as well. GetHurtRate has ValueShowType
    // 1, and its sign is turned.
    const std::tuple<config::Attribute, float, std::string_view> cases[] = {
        {Attack, 1234.9f, "1234"},   {RunSpeed, 12.36f, "12.3"},    {DmgRate, 0.3f, "30.0%"},
        {DmgRate, 0.1235f, "12.3%"}, {DmgRate, -0.1235f, "-12.3%"}, {DmgRate, -0.1236f, "-12.4%"},
        {DmgRate, -0.0005f, "0.0%"}, {GetHurtRate, -0.1f, "10.0%"}};
    for (const auto& [attribute, value, text] : cases)
        EXPECT_EQ(AttributeUtility::GetEquipPropertyShowString(attribute, value), text) << value;
    // This function rounds the run speed that the other one cuts: 12.36 gives 12.4 here.
    EXPECT_EQ(AttributeUtility::GetPropertyShowString(RunSpeed, 12.36f), "12.4");
    EXPECT_EQ(AttributeUtility::GetPropertyShowString(GetHurtRate, -0.1f), "10.0%");
    // 0.75 is 0.25 below the default of 1, and with the sign turned it reads as 25.0%.
    EXPECT_EQ((PlayerPropertyData{GetHurtRate, 0.75f, 1}.AttrString()), "25.0%");
    EXPECT_EQ((EquipValueAttribute{GetHurtRate, FP(0.05f)}.DisplayValue()), "-5.0%");
}

} // namespace
} // namespace client
