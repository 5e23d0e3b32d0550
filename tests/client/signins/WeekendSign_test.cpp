#include "client/features/daily/weekendsign/WeekendSignController.h"
#include "client/features/daily/weekendsign/views/WeekendSignView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/support/GameTest.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"
#include "network/SandboxServer.h"

namespace client {
namespace {

// The server's clock starts on a Wednesday.
class WeekendTest : public GameTest {
protected:
    WeekendTest() : GameTest(TestAccount::Advanced) {
        game.PassServerTime(3 * TimeUtility::DaySeconds);
        game.Run(2);
        game.ReturnToHall();
        Open();
    }

    static WeekendSignController& Weekend() { return WeekendSignController::Instance(); }
    // Those that have ascended far enough.
    static bool CanBeGiven(const Ref<Weapon>& one) { return !WeaponExchange::Wishable(*one).empty(); }
    void Open() {
        WeekendSignView::Show();
        game.Settle();
    }
    void Pick(std::string_view input, int place) {
        game.Tap(input);
        game.Tap(Format("WeaponChangeInputView/list/{0}", place));
        game.Tap("WeaponChangeInputView/BtnNext");
    }
    void Confirm(std::string_view button) {
        game.Tap(button);
        game.Tap("WeaponChangeDialogView/BtnConfirm");
    }
};

TEST_F(WeekendTest, EachDaysRewardIsClaimedOnItsDay) {
    game.Tap("ListSundayReward/0");
    EXPECT_TRUE(game.Shows("现在不能领"));
    game.PressBack(); // what it would have been
    game.Tap("ListSaturdayReward/0");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    EXPECT_FALSE(Weekend().RedPointState());
    game.ReturnToHall();
    game.PassServerTime(TimeUtility::DaySeconds);
    game.Run(2);
    EXPECT_TRUE(Weekend().RedPointState());
    EXPECT_EQ(game.HoldingsDifferences(), "");
    Open();
    game.PassServerTime(TimeUtility::DaySeconds);
    game.Run(2);
    EXPECT_FALSE(game.IsOpen("WeekendSignView"));
    EXPECT_FALSE(Weekend().IsActive());
}

// Only the server knows for which day it took the claim.
TEST_F(WeekendTest, AClaimAtMidnightCountsForTheServersDay) {
    game.Server().Command(Format("time {0}", TimeUtility::DaySeconds));
    Weekend().RequestReward(config::Week::Saturday);
    TimeController& clock = TimeController::Instance();
    clock.CalibrateTime(clock.GetMillisecondsGameTime() + TimeUtility::DaySeconds * 1000);
    game.Settle();
    EXPECT_EQ(Weekend().GetRewardState(config::Week::Sunday), WeekendReward::Claimed);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(WeekendTest, AWornWeaponIsSwappedAndTakenBack) {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    const Ref<Weapon> worn = *std::ranges::find_if(WeaponController::Instance().GetWeapons(), CanBeGiven);
    WeaponController::Instance().RequestTakeOnWeapon(hero->ID, worn->UID);
    game.Settle();
    Weekend().SetWeaponChangeWishFrom(worn);
    const WeaponExchange::Item wished = WeaponExchange::Wishable(*worn).front();
    Weekend().SetWeaponChangeWishTo(wished);
    game.RefuseNext("WeaponSkillCareReplace", "WeaponSkillCareNotOpen");
    Weekend().RequestWeaponChangeReplace();
    game.Settle();
    EXPECT_TRUE(game.Shows("周末签到结束了"));
    EXPECT_EQ(hero->CurEquippedWeapon()->UID, worn->UID);

    Weekend().RequestWeaponChangeReplace();
    game.Settle();
    EXPECT_TRUE(game.IsOpen("WeaponChangeResultView"));
    EXPECT_EQ(HeroController::Instance().GetFightHeroData()->CurEquippedWeapon()->ID, wished->ID);
    EXPECT_FALSE(WeaponController::Instance().GetWeaponByUid(worn->UID));
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");

    Open();
    Confirm("BtnAnnul");
    EXPECT_EQ(HeroController::Instance().GetFightHeroData()->CurEquippedWeapon()->ID, worn->ID);
    EXPECT_GT(Weekend().WeaponChangeCDEnd(), 0);
    game.PressBack();
    // The next one has to wait.
    Pick("weaponChange/input1", 0);
    Pick("weaponChange/input2", 0);
    game.Tap("BtnChange");
    EXPECT_FALSE(game.Find("WeaponChangeDialogView/BtnConfirm")->IsEnabled());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(WeekendTest, AnUndoIsRefusedWhileTheWearerCantUseTheGivenWeapon) {
    const Ref<Weapon> given = *std::ranges::find_if(WeaponController::Instance().GetWeapons(), [](const auto& one) {
        return CanBeGiven(one) && !one->EquippedHero();
    });
    Weekend().SetWeaponChangeWishFrom(given);
    Maybe<HeroData> other;
    for (const WeaponExchange::Item& wish : WeaponExchange::Wishable(*given))
        for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
            if (!other && hero->IsActivated() && WeaponExchange::Suits(hero.Get(), wish) &&
                !WeaponExchange::Suits(hero.Get(), given)) {
                other = hero.Get();
                Weekend().SetWeaponChangeWishTo(wish);
            }
    ASSERT_TRUE(other);
    Weekend().RequestWeaponChangeReplace();
    game.Settle();
    WeaponController::Instance().RequestTakeOnWeapon(other->ID, Weekend().Model().WeaponChangeTo->UID);
    game.ReturnToHall();
    Weekend().RequestWeaponChangeRestore();
    game.Settle();
    EXPECT_TRUE(game.Shows(other->Name() + " 不会用 " + given->Name() + "，换不了"));
    EXPECT_TRUE(Weekend().Model().HasChange());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The player owns another copy of the received stone, and wears it.
TEST_F(WeekendTest, AnUndoTakesTheReceivedStoneAndReturnsTheGivenOneAsItWas) {
    auto& stones = SkillStoneController::Instance();
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    const Ref<SkillStone> worn(stones.GetSkillStone(31));
    const Ref<SkillStone> given(stones.GetSkillStone(29));
    HeroController::Instance().RequestAttachSkillStone(hero->ID, worn->UID);
    stones.RequestLockSkillStone(given->UID, true);
    game.Settle();
    const auto affixes = given->GetAllActiveAffixes();
    Weekend().SetWeaponChangeWishFrom(given);
    for (const WeaponExchange::Item& wish : WeaponExchange::Wishable(*given))
        if (wish->ID == worn->ID) Weekend().SetWeaponChangeWishTo(wish);
    ASSERT_TRUE(Weekend().Model().WeaponChangeWishTo);
    Weekend().RequestWeaponChangeReplace();
    game.ReturnToHall();
    game.LogInAgain(); // the device remembers which one it was
    game.ReturnToHall();
    Open();
    Confirm("BtnAnnul");
    game.ReturnToHall();
    EXPECT_EQ(HeroController::Instance().GetFightHeroData()->GetEquippedSkillStoneByType(worn->SkillStoneType())->UID,
              worn->UID);
    const Maybe<SkillStone> back = stones.GetSkillStone(given->UID);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->GetAllActiveAffixes(), affixes);
    EXPECT_TRUE(back->IsLock);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(WeekendTest, AReceivedWeaponThatWasAscendedEndsTheExchange) {
    auto& weapons = WeaponController::Instance();
    const Ref<Weapon> given = *std::ranges::find_if(weapons.GetWeapons(), CanBeGiven);
    Weekend().SetWeaponChangeWishFrom(given);
    Weekend().SetWeaponChangeWishTo(WeaponExchange::Wishable(*given).front());
    Weekend().RequestWeaponChangeReplace();
    game.ReturnToHall();
    const WeaponExchange::Item received = WeaponExchange::FindOwned(Weekend().Model().WeaponChangeTo.Get());
    ASSERT_TRUE(received);
    for (const int32_t fodder : {21, 22}) game.Command(Format("give $player Fodder {0} 50", fodder));
    game.LogInAgain();
    game.ReturnToHall();
    const auto needs = weapons.GetWeaponByUid(received->UID)->Needs();
    weapons.RequestAscendWeapon(received->UID, {}, {StuffFactory::GenerateFodder(needs.FodderID, needs.Num)});
    game.ReturnToHall();
    Open();
    EXPECT_FALSE(Weekend().Model().HasChange());
    Pick("weaponChange/input1", 0);
    Pick("weaponChange/input2", 0);
    Confirm("BtnChange");
    EXPECT_TRUE(Weekend().Model().HasChange());
}

TEST_F(WeekendTest, AWishedItemStaysOnlyWhileItFits) {
    const auto stones = [](config::SkillStoneType type) {
        return SkillStoneController::Instance().GetSkillStonesByType(type);
    };
    const Ref<SkillStone> smash(SkillStoneController::Instance().GetSkillStone(29));
    Weekend().SetWeaponChangeWishFrom(smash);
    const auto wishable = WeaponExchange::Wishable(*smash);
    ASSERT_FALSE(wishable.empty());
    Weekend().SetWeaponChangeWishTo(wishable.front());
    for (const auto& other : stones(config::SkillStoneType::Smash)) {
        if (other->ID == wishable.front()->ID) continue;
        Weekend().SetWeaponChangeWishFrom(other);
        const bool isPlain = other->AscendID < smash->AscendID;
        ASSERT_EQ(!Weekend().Model().WeaponChangeWishTo, isPlain);
        if (isPlain) {
            Weekend().SetWeaponChangeWishFrom(smash);
            Weekend().SetWeaponChangeWishTo(wishable.front());
            continue;
        }
        EXPECT_EQ(WeaponExchange::LevelOf(*Weekend().Model().WeaponChangeWishTo), other->EnhanceLv);
    }
    Weekend().SetWeaponChangeWishFrom(stones(config::SkillStoneType::Amulet).front());
    EXPECT_FALSE(Weekend().Model().WeaponChangeWishTo);
}

TEST_F(WeekendTest, TheBagIsFilteredAndASelectedItemStaysSelected) {
    game.Tap("weaponChange/input1");
    game.Tap("WeaponChangeInputView/BtnNext");
    EXPECT_TRUE(game.IsOpen("WeaponChangeInputView")); // nothing is selected yet
    game.Tap("BtnFilterFold/BtnFold");
    game.Tap("ListFilterPanel/2");
    game.Tap("WeaponChangeInputView/list/0");
    EXPECT_FALSE(game.Find("ListFilterPanel"));
    game.Tap("BtnFilterFold/BtnFold");
    game.Tap("ListFilterPanel/1"); // weapons only
    game.Tap("WeaponChangeInputView/BtnNext");
    EXPECT_TRUE(game.IsOpen("WeaponChangeInputView"));
    game.Tap("BtnFilterFold/BtnFold");
    game.Tap("ListFilterPanel/0");
    game.Tap("WeaponChangeInputView/BtnNext");
    const auto* picked = dynamic_cast<const SkillStone*>(Weekend().Model().WeaponChangeWishFrom.Get());
    ASSERT_TRUE(picked);
    EXPECT_EQ(picked->SkillStoneType(), config::SkillStoneType::Smash);
}

} // namespace
} // namespace client
