// Heroes, their talents and what they wear, against the sandbox server. Heroes 1 and 2 are owned, hero 3 is locked.
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroLevelCalculator.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/support/GameTest.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "network/NetManager.h"

namespace client {
namespace {

using Ids = std::vector<int32_t>;

struct HeroTest : AdvancedTest {
    static HeroController& Heroes() { return HeroController::Instance(); }
    static HeroData& Hero(int32_t id) { return *Heroes().GetHeroData(id); }

    // Makes the request twice, of which the server refuses the first.
    void RefusedThenAccepted(std::string_view message, const std::function<void()>& request) {
        // Holdings are compared after both rounds: a refusal must leave client and server equal,
        // and so must the success. Whether the request had its effect is left to the caller, since
        // two requests that do nothing would pass here.
        SCOPED_TRACE(message);
        game.RefuseNext(message);
        for (int i = 0; i < 2; i++) {
            request();
            game.Settle();
            EXPECT_EQ(game.HoldingsDifferences(), "");
        }
    }
    // Builds the payment for a talent reset from the configured fodder and the given amount.
    static Ref<StuffData> ResetPrice(int32_t num) {
        return StuffFactory::Generate(config::GoodsType::Fodder, config::Global::Define()->PublicTalentResetFodderID,
                                      num);
    }
};

TEST_F(HeroTest, IsUnlockedAndSentToFight) {
    // A locked hero has level 0 but already a weapon to show. It belongs to no hero until the
    // unlock makes it the player's own.
    EXPECT_EQ(Hero(3).Level, 0);
    EXPECT_TRUE(Hero(3).CurEquippedWeapon());
    RefusedThenAccepted("UnlockHero", [] { Heroes().RequestActivateHero(3); });
    EXPECT_EQ(Heroes().GetActiveHeroNum(), 3);
    EXPECT_TRUE(Hero(3).CurEquippedWeapon()->EquippedHero()) << "the initial weapon is the player's own";
    EXPECT_EQ(Hero(3).GetSkillStones().size(), 2u);
    RefusedThenAccepted("SetFightHero", [] { Heroes().RequestSwitchFightingHero(3); });
    EXPECT_EQ(Heroes().FightHeroID(), 3);
    // Hero 1 was the fighter before and must step back, so that two heroes never fight at once.
    EXPECT_EQ(Hero(1).ActiveState, HeroActiveState::Activated);
}

TEST_F(HeroTest, TheFightingHeroSurvivesASyncAndBadRecordsAreSkipped) {
    // Dispatching is set on the client and isn't part of the record below, so the sync must not
    // reset it.
    Hero(1).Dispatch(2);
    // Holds one valid talent and one unknown, and an awakening index far past the end. The talent
    // 9999 is dropped, and the index 50 yields just the four awakenings that exist.
    Heroes().SyncHeroData({.Id = 1, .Level = 17, .Talent = {101, 9999}, .AwakenIdx = 50});
    // A record for an unknown hero must not create one.
    Heroes().SyncHeroData({.Id = 777});
    EXPECT_EQ(Heroes().HeroLevel(), 17);
    EXPECT_EQ(Heroes().GetFightHeroData()->ActiveState, HeroActiveState::Fight);
    EXPECT_TRUE(Hero(1).Dispatching());
    EXPECT_EQ(Hero(1).AwakenedList, (Ids{11, 12, 13, 14}));
    EXPECT_EQ(Hero(1).ActiveTalentNum(), 1);
    EXPECT_FALSE(Heroes().TryGetHeroData(777));
}

TEST_F(HeroTest, LevelsUpAndReturnsItsFodder) {
    const int32_t fodder = HeroDataHelper::GetHeroExpCostFodderID(&Hero(1));
    RefusedThenAccepted("PurchaseHeroUpgradeFodder", [&] { Heroes().RequestBuyHeroExpFodder(1, fodder, 3); });
    game.Command(Format("give $player Fodder {0} 100000", fodder));
    // First one level, then three with a single request.
    for (const int32_t target : {11, 14}) {
        ASSERT_TRUE(Heroes().CanUpgrade(1));
        // Computed once per target, outside the request, so the refused and the accepted attempt
        // send the same amount.
        const int32_t num = HeroDataHelper::GetNeedFodderNumUpToLv(&Hero(1), target);
        RefusedThenAccepted("UpgradeHero", [&] { (void)Heroes().RequestUpgradeHero(1, fodder, num); });
        EXPECT_EQ(Hero(1).Level, target);
    }
    // The preview of the return has to name the level that the recycling below really leads to.
    EXPECT_EQ(HeroDataHelper::GetLevelAfterReturn(&Hero(1)), 10);
    RefusedThenAccepted("RecycleHeroExp", [] { Heroes().RequestReturnAllHeroExpCostFodder(1); });
    EXPECT_EQ(Hero(1).Level, 10);
}

TEST_F(HeroTest, ExperienceFillsLevelsUpToTheCap) {
    const int32_t twoLevels = HeroDataHelper::GetNeedExpNumUpToLv(&Hero(1), 12);
    // One point short of two levels stays at 11, the exact amount reaches 12, and the largest int
    // must end at the cap without overflowing.
    for (const auto& [exp, level] :
         {std::pair{twoLevels - 1, 11}, {twoLevels, 12}, {INT32_MAX, HeroData::HeroMaxLevel()}}) {
        const HeroLevelUpgradeInfo info = HeroLevelCalculator::GetUpgradeInfo(1, 10, 0, exp);
        EXPECT_EQ(info.EndLv(), level);
        EXPECT_EQ(HeroDataHelper::GetUpToLvByExpNum(&Hero(1), exp), level);
        // The other overload goes the opposite way, from the end level and its rest back to the
        // experience, and must give the same total.
        EXPECT_EQ(HeroLevelCalculator::GetUpgradeInfo(1, 10, 0, info.EndLv(), info.EndExp()).AddExp, info.TotalExp());
    }
    EXPECT_TRUE(HeroLevelCalculator::GetUpgradeInfo(1, 10, 0, 0).GrowLvs.empty());
}

TEST_F(HeroTest, GrantedExperienceLevelsTheHeroUp) {
    const int32_t exp = HeroDataHelper::GetNeedExpNumUpToLv(&Hero(2), 12) + 1;
    const auto type = config::GoodsType::HeroExp;
    // Hero 404 doesn't exist. Its share is skipped and must not stop the one for hero 2, who gets
    // two levels and keeps the one point left over.
    SettlementController::Instance().AddStuffs(
        {StuffFactory::Generate(type, 404, exp), StuffFactory::Generate(type, 2, exp)},
        config::ItemChangeReason::Other);
    EXPECT_EQ(std::pair(Hero(2).Level, Hero(2).CurExp), std::pair(12, 1));
}

TEST_F(HeroTest, ExperienceFromTheServerEndsAtTheSameLevelOnBothSides) {
    const int32_t oneLevel = HeroDataHelper::GetNextLvNeedExpNum(&Hero(2));
    // The grants build on each other: one point short of a level, the point that completes it,
    // several levels at once, more than the cap can take, and a little more at the cap. Both sides
    // have to treat the surplus alike.
    for (const int32_t exp : {oneLevel - 1, 1, 3 * oneLevel, INT32_MAX, 5}) {
        game.Command(Format("give $player HeroExp 2 {0}", exp));
        EXPECT_EQ(game.HoldingsDifferences(), "") << exp;
    }
    EXPECT_TRUE(Hero(2).IsCurrentMaxLevel());
}

TEST_F(HeroTest, APreviewLooksLikeTheHero) {
    const Ref<StuffData> preview = StuffFactory::Generate(config::GoodsType::Hero, 1, 1);
    EXPECT_EQ(preview->Name(), Hero(1).Name());
    EXPECT_EQ(preview->Icon(IconType::MiniIcon), Hero(1).Icon(IconType::MiniIcon));
    // An unknown ID still gives an object, which reports that it has no configuration.
    EXPECT_FALSE(StuffFactory::Generate(config::GoodsType::Hero, 404, 1)->IsConfigured());
}

TEST_F(HeroTest, RedDotsShowWhatARichPlayerCanImprove) {
    EXPECT_TRUE(Heroes().HasAnyHeroCanActivate() && Heroes().HasFreeEquip(1) && Heroes().HasAnyRetinueRedPoint());
    EXPECT_TRUE(HeroDataHelper::HeroAbilityTabShowStrongRedDot());
    EXPECT_TRUE(Hero(1).HasActivableTalent() && Heroes().CanActivateHeroTalent(1));
    EXPECT_TRUE(Heroes().CanAwaken(Hero(1), 0));
    // Awakenings count from 0 and go in order, so the second has to wait for the first. A locked
    // hero has none to offer.
    EXPECT_FALSE(Heroes().CanAwaken(Hero(1), 1) || Heroes().CanAwaken(Hero(3), 0));
    EXPECT_GT(Heroes().GetTotalHeroRating(), AttributeUtility::GetHeroFightCapacity(1));
}

TEST_F(HeroTest, AwakensOnceForADoubleTapAndLendsAffixesToTheOthers) {
    // Asks twice before any answer. If both were sent, the refusal would hit just the first of
    // them, and the second round would add another awakening, so the single 21 below shows that
    // one request went out each round.
    RefusedThenAccepted("AwakenHero", [&] {
        Heroes().RequestAwakenHero(2);
        Heroes().RequestAwakenHero(2);
    });
    EXPECT_EQ(Hero(2).AwakenedList, Ids{21});
    // The first awakening of hero 2 lends nothing to others. The second brings affix 31, which
    // counts for hero 1 but is left out for hero 2, its source.
    EXPECT_EQ(Heroes().GetAllHeroAffectAwakenAffixExcludeHeroID(1), Ids{});
    Heroes().RequestAwakenHero(2);
    game.Settle();
    EXPECT_EQ(Heroes().GetAllHeroAffectAwakenAffixExcludeHeroID(1), Ids{31});
    EXPECT_EQ(Heroes().GetAllHeroAffectAwakenAffixExcludeHeroID(2), Ids{});
    EXPECT_FALSE(Heroes().CanAwaken(Hero(2), 2));
}

TEST_F(HeroTest, OnePrerequisiteIsEnoughAndAResetTakesWhatDependsOnItAlone) {
    const auto activate = [](int32_t node) {
        TalentController::Instance().RequestActivateTalent(Hero(1).TalentSetData.Get(), node,
                                                           protocol::TalentType::HeroTalent, 1);
    };
    const float attack = AttributeUtility::GetHeroAtk(1).Value;
    const float power = AttributeUtility::GetHeroFightCapacity(1);
    // 104 comes before 103, so it has to open with 102 as its single active prerequisite.
    for (const int32_t node : {101, 102, 104, 103}) RefusedThenAccepted("ActivateTalent", [&] { activate(node); });
    EXPECT_GT(AttributeUtility::GetHeroFightCapacity(1), power);
    EXPECT_EQ(Hero(1).ActiveTalentNum(), 4);
    // The active talents add 3 percent to the attack.
    EXPECT_FLOAT_EQ(AttributeUtility::GetHeroAtk(1).Value, attack * 1.03f);

    const auto reset = [&](int32_t node, const Ids& expected, int32_t spent) {
        // The client works out which nodes fall with this one, and the same list goes into the
        // request.
        const Ids ids = PublicTalentController::GetResetNodeIDs(*Hero(1).TalentSetData, node);
        EXPECT_EQ(ids, expected);
        const int32_t price = PublicTalentController::GetResetTalentCostFodderNum(spent);
        RefusedThenAccepted("ResetTalent", [&] {
            (void)TalentController::Instance().RequestResetTalent(1, {ResetPrice(price)}, ids, node);
        });
    };
    // 104 stays, because 103 still leads to it. Once 103 goes as well, nothing supports 104 and it
    // is reset too, which leaves 101.
    reset(102, {102}, 2);
    reset(103, {103, 104}, 7);
    EXPECT_EQ(Hero(1).ActiveTalentNum(), 1);

    activate(103); // the second of the two talents that lead to 104
    game.Settle();
    EXPECT_TRUE(Hero(1).TalentSetData->GetTalentNodeData(104)->CanActivateNow());
}

TEST_F(HeroTest, SharedTalentsAreActivatedAndReset) {
    PublicTalentController& shared = PublicTalentController::Instance();
    EXPECT_TRUE(shared.HasAnyCanActive(TalentSizeFilter::All));
    Ids rows; // level rows by their level, rows of nodes by their negated length
    // One number describes a row: the level minus the count of nodes. A row for level 54 without
    // nodes gives 54, three nodes without a level give -3, and a row with neither gives 0.
    for (const PublicTalentLineData& row : shared.LineDataList())
        rows.push_back(row.CharacterLv - static_cast<int32_t>(row.Nodes.size()));
    EXPECT_EQ(rows, (Ids{0, 0, 0, -3, 54, -3, 46, -3, 38, -3, 30, -3, 20, -3, -3, 10, -3, 5, -3}));
    for (const int32_t node : {1001, 1003}) {
        TalentController::Instance().RequestActivateTalent(shared.TalentSetData(), node,
                                                           protocol::TalentType::PublicTalent, 0);
        game.Settle();
    }
    EXPECT_EQ(shared.GetActivatedNum(TalentSizeFilter::All), 2);
    const Ids ids = PublicTalentController::GetResetAllNodeIDs(*shared.TalentSetData());
    const int32_t price = PublicTalentController::GetResetTalentCostFodderNum(3);
    RefusedThenAccepted("ResetPublicTalent",
                        [&] { (void)shared.RequestResetPublicTalent({ResetPrice(price)}, ids, 0); });
    EXPECT_EQ(shared.GetActivatedNum(TalentSizeFilter::All), 0);
    // The log would say that the nodes to reset don't match, so the client's list has to agree
    // with the one it is checked against.
    EXPECT_FALSE(game.HasLogged("重置节点不一致"));
}

TEST_F(HeroTest, HeroesSwapStonesWhateverTheQuestSyncDoes) {
    // The first that both can use, of a type for which the second hero has one that the first can use, or not.
    const auto find = [](bool canSwap) {
        // Skips stones that are worn already. With canSwap, hero 1 must be able to use what hero 2
        // wears of that type, since the two would trade places. 0 means that no stone fits.
        for (const Ref<SkillStone>& stone : SkillStoneController::Instance().GetAllSkillStones())
            if (HeroDataHelper::CanEquipSkillStone(&Hero(1), stone.Get()) &&
                HeroDataHelper::CanEquipSkillStone(&Hero(2), stone.Get()) && !Heroes().GetStoneWearer(stone->UID) &&
                canSwap == HeroDataHelper::CanEquipSkillStone(
                               &Hero(1), Hero(2).GetEquippedSkillStoneByType(stone->SkillStoneType())))
                return stone->UID;
        return int64_t{0};
    };
    const int64_t shared = find(true);
    ASSERT_NE(shared, 0);
    int changes = 0;
    for (const int32_t hero : {1, 2}) {
        RefusedThenAccepted("SetSkillStone", [&] {
            // The count becomes 1 once hero 1 has the stone, so the quest sync is refused while
            // hero 2 takes it over. The swap and its callback must not depend on that sync.
            if (changes == 1) game.RefuseNext("SyncQuest");
            Heroes().RequestAttachSkillStone(hero, shared, [&] { changes++; });
        });
        EXPECT_EQ(Heroes().GetStoneWearer(shared)->ID, hero);
    }
    // The callback runs once for each accepted request and not for the refused ones.
    EXPECT_EQ(changes, 2);

    const int64_t kept = find(false);
    ASSERT_NE(kept, 0);
    Heroes().RequestAttachSkillStone(1, kept);
    game.Settle();
    const int sent = game.RequestCount("SetSkillStone");
    // The client recognises this by itself, so the number of requests stays the same.
    Heroes().RequestAttachSkillStone(2, kept); // the first hero can't use what it would get
    EXPECT_EQ(game.RequestCount("SetSkillStone"), sent);
    std::optional<protocol::Code> code;
    // Sends the same request past the controller, to show that the server refuses it too and
    // doesn't rely on the client's check.
    network::NetManager::Call<protocol::MessageID::SetSkillStone>({.Hero = 2, .Stone = kept},
                                                                  [&](const auto& reply) { code = reply.Code; });
    game.Settle();
    EXPECT_EQ(code, protocol::Code::ParamError);
    EXPECT_EQ(Heroes().GetStoneWearer(kept)->ID, 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroTest, AGrantedSkinStaysNewUntilItIsSeen) {
    game.Command("give $player HeroSkin 11 1");
    EXPECT_TRUE(Heroes().HeroHasNewSkin(1));
    EXPECT_EQ(game.HoldingsDifferences(), "");
    // Still new after the comparison: nothing but looking at the skin may clear the mark.
    EXPECT_TRUE(Heroes().HeroHasNewSkin(1));
    Heroes().GetHeroSkinBySkinID(11)->SetNew(false);
    game.Settle();
    // The new login loads the player again from the server, so the mark stays cleared only if the
    // server was told.
    game.LogInAgain();
    EXPECT_FALSE(Heroes().HeroHasNewSkin(1));
}

} // namespace
} // namespace client
