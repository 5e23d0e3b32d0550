// The advanced player has three copies each of the retinues 1 to 3. One copy pays for the first step.
#include "client/features/heroes/retinues/RetinueController.h"

#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/support/GameTest.h"
#include "config/Sample.h"
#include "framework/event/EventDispatcher.h"

namespace client {
namespace {

// These tests call the controller directly and skip the views. Get dereferences its lookup, so the
// uid must belong to a retinue that still exists.
struct RetinueTest : AdvancedTest {
    static RetinueController& Retinues() { return RetinueController::Instance(); }
    static RetinueData& Get(int64_t uid) { return *Retinues().GetRetinueDataByUID(uid); }
    // Uids are returned, not references, so a test can go on naming a copy after requests that
    // change or use up retinues.
    static std::vector<int64_t> CopiesOf(int32_t id) {
        std::vector<int64_t> uids;
        for (const auto& retinue : Retinues().GetAllRetinueData([id](const RetinueData& one) { return one.ID == id; }))
            uids.push_back(retinue->UID);
        return uids;
    }
    void ExpectServerAgrees() {
        game.Settle();
        EXPECT_EQ(game.HoldingsDifferences(), "");
    }
};

TEST_F(RetinueTest, TakesOnePlaceInTheLineUp) {
    const int64_t uid = CopiesOf(1).at(0);
    game.RefuseNext("SetRetinue");
    // The first request is refused and must change nothing, the second puts the copy into support
    // slot 1, and the third moves it to fight slot 0. It has to leave slot 1 on the way.
    for (const int32_t slot : {1, 1, 0}) {
        Retinues().RequestRetinueFight(slot, Get(uid));
        ExpectServerAgrees();
    }
    EXPECT_TRUE(Get(uid).IsFightRetinue() && !Get(uid).IsSupportRetinue());
    const float alone = Get(uid).TotalRetinueAttr().at(0).FightValue;
    const int64_t helper = CopiesOf(2).at(0);
    Retinues().RequestRetinueFight(1, Get(helper));
    game.Settle();
    // A supporter's SupportValue is added to the fighter's rate: 0.10 alone and 0.02 from the
    // helper make 0.12.
    EXPECT_FLOAT_EQ(Get(uid).TotalRetinueAttr().at(0).FightValue,
                    alone + Get(helper).BaseAttributes().at(0).SupportValue);
    const auto inherited = AttributeUtility::GetAllPropertyDataEffectFromExternal(&Get(uid), {});
    const RetinueAttr rate = Get(uid).TotalRetinueAttr().at(0);
    const auto entry = std::ranges::find(inherited, rate.AttributeType, &PlayerPropertyData::Type);
    ASSERT_NE(entry, inherited.end());
    // The inherited value is the attribute times that rate, so 1000 at a rate of 0.12 gives 120.
    EXPECT_FLOAT_EQ(entry->Value,
                    AttributeUtility::GetPropertyByAttribute(1, rate.AttributeType)->Value * rate.FightValue);

    // The helper that would be used up stands in a support slot, which is why a question comes
    // before the request.
    Retinues().RequestAscendRetinueData(CopiesOf(2).at(1), {helper}, {});
    game.Settle();
    EXPECT_EQ(game.RequestCount("RetinueAscend"), 0); // the player is asked first
    Retinues().RetinueLeave(Get(uid));
    ExpectServerAgrees();
    EXPECT_FALSE(Retinues().FightRetinue());
}

TEST_F(RetinueTest, AscendsAndIsReset) {
    const std::vector<int64_t> copies = CopiesOf(1);
    const int64_t uid = copies.at(0);
    game.RefuseNext("RetinueAscend");
    // The refused first request leaves the retinue at step 1 and the other copy unspent, so the
    // same call succeeds in the second round.
    for (const int32_t step : {1, 2}) {
        Retinues().RequestAscendRetinueData(uid, {copies.at(1)}, {});
        ExpectServerAgrees();
        EXPECT_EQ(Get(uid).AscendID(), step);
    }
    Retinues().RequestAscendRetinueData(uid, {}, {Make<Fodder>(24, 3)});
    ExpectServerAgrees();
    ASSERT_TRUE(Get(uid).CanResetAscendID());
    EXPECT_TRUE(Retinues().IsFirstHighestAscendRetinue(Get(uid)));
    Retinues().RequestResetQuality(Get(uid));
    ExpectServerAgrees();
    EXPECT_EQ(Get(uid).AscendID(), 2);
}

TEST_F(RetinueTest, AQuickAscensionTellsWhetherItWouldUseUpASupporter) {
    const std::vector<int64_t> copies = CopiesOf(1);
    for (int32_t slot = 0; slot < 3; slot++) {
        // The simulation is asked with no copy placed and with one placed, and both times a free
        // copy can pay. With all three copies in the line-up, a supporter would have to go.
        EXPECT_FALSE(slot < 2 && Retinues().SimulateQuickAscend());
        Retinues().RequestRetinueFight(slot, Get(copies.at(slot)));
        game.Settle();
    }
    EXPECT_TRUE(Retinues().SimulateQuickAscend());
    EXPECT_TRUE(Retinues().HasCanQuickAscend());
    Retinues().RequestRetinueQuickAscend();
    ExpectServerAgrees();
    EXPECT_EQ(CopiesOf(2).size(), 2u);
    EXPECT_FALSE(Retinues().HasCanQuickAscend());
}

TEST_F(RetinueTest, ARefusedQuickAscensionStillEndsTheAnimation) {
    int results = 0;
    const Subscription listening =
        EventDispatcher::Listen(UICMD::GotQuickAscendResult, [&](const ViewCmd&) { results++; });
    game.RefuseNext("RetinueQuickAscend");
    // The second call comes before the first is answered and must not produce a result of its own.
    // The callback is for success, so it must not run.
    for (int i = 0; i < 2; i++) Retinues().RequestRetinueQuickAscend([] { ADD_FAILURE(); });
    game.Settle();
    EXPECT_EQ(results, 1);
}

TEST_F(RetinueTest, APreviewKeepsItsBaseRowWhenListsAreMerged) {
    config::UseSampleBut({{"RetinueBase", R"([{"ID": 1, "RetinueID": 1, "AscendID": 1},
                                              {"ID": 7, "RetinueID": 1, "AscendID": 3}])"}});
    const auto preview = [](int32_t id) { return StuffFactory::Generate(config::GoodsType::Retinue, id, 1); };
    std::vector<int32_t> steps;
    // Both rows belong to retinue 1 and differ in their step, so a preview that fell back to
    // another row of the retinue would lose step 3.
    for (const Ref<StuffData>& one : StuffFactory::CombineNew({preview(7)}, {preview(1), preview(7)}))
        steps.push_back(dynamic_cast<const RetinueBase&>(*one).AscendID());
    EXPECT_EQ(steps, (std::vector{3, 3, 1}));
}

TEST_F(RetinueTest, LoginDataReplacesEverythingAndBadRecordsAreSkipped) {
    // Records 2 and 3 carry a 404 that matches no row and are dropped, so slot 1 points at
    // nothing. Slots -1 and 99 are outside the line-up, and copy 1 is left as the fighter in slot
    // 0.
    Retinues().InitByServerData(
        {.Own = {{1, {1, 1, 1}}, {2, {2, 404, 1}}, {3, {3, 1, 404}}}, .Retinue = {{0, 1}, {1, 2}, {-1, 1}, {99, 1}}});
    EXPECT_EQ(Retinues().GetAllRetinueData().size(), 1u);
    EXPECT_TRUE(Get(1).IsFightRetinue() && !Get(1).IsSupportRetinue());
    Retinues().InitByServerData({});
    EXPECT_TRUE(Retinues().GetAllRetinueData().empty());
}

} // namespace
} // namespace client
