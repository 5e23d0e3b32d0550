// The hero page and its windows, by taps against the sandbox server. Each first request is refused, and the page must
// stay usable.
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/heroes/roster/HeroSkin.h"
#include "client/features/heroes/roster/views/HeroExpWindows.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/run/RogueLikeGame.h"
#include "client/support/GameTest.h"
#include "client/support/HeadlessRuns.h"
#include "framework/reddot/RPath.h"
#include "platform/scene/SceneObject.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"
#include "platform/ui/ModelWrapper.h"
#include "platform/ui/Root.h"
#include "platform/ui/Shapes.h"

namespace client {
namespace {

// Starts each test on the hero page with hero 1 selected at level 10. Hero 2 is owned and hero 3
// is still locked.
struct HeroPageTest : AdvancedTest {
    HeroPageTest() {
        game.Tap("BtnHero");
        game.Run(1); // until the page has slid in
    }
    static HeroController& Heroes() { return HeroController::Instance(); }
    static HeroData& Hero(int32_t id) { return *Heroes().GetHeroData(id); }

    // Taps twice; the server refuses the first request, which must change nothing.
    void TapRefusedThenAccepted(std::string_view message, std::string_view button) {
        SCOPED_TRACE(message);
        // Both taps are compared with this one snapshot. The state is read right after each tap,
        // with no further wait.
        const std::string before = SelectedHero();
        game.RefuseNext(message);
        game.Tap(button);
        EXPECT_EQ(SelectedHero(), before);
        game.Tap(button);
        EXPECT_NE(SelectedHero(), before);
    }
    // Puts the values that the tested requests change into one string: level, state, number of
    // awakenings and skin. A request that changes none of them would fail TapRefusedThenAccepted
    // even when it works.
    static std::string SelectedHero() {
        const HeroData& hero = *Heroes().CurSelectedHeroData();
        return Format("{0} {1} {2} {3} {4}", hero.ID, hero.Level, hero.ActiveState, hero.AwakenedList.size(),
                      hero.CurrentSkinID);
    }
};

TEST_F(HeroPageTest, AHeroIsWokenAndSentToFight) {
    // List entries count from 0, so this is hero 3.
    game.Tap("ListHero/2");
    // A locked hero has no button for improvement. It appears once the hero is unlocked.
    EXPECT_FALSE(game.Find("BtnImprove"));
    TapRefusedThenAccepted("UnlockHero", "BtnActivate");
    EXPECT_TRUE(Hero(3).IsActivated());
    EXPECT_TRUE(game.Find("BtnImprove"));
    TapRefusedThenAccepted("SetFightHero", "BtnFightState");
    EXPECT_EQ(Heroes().FightHeroID(), 3);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroPageTest, ADragOnTheHeroTurnsTheHeroAndNotThePage) {
    // The hero page is itself an entry of this scrolling list, so a sideways drag could be taken
    // by either the list or the model.
    const ui::List& pages = *game.Find("HallView/list")->As<ui::List>();
    const ui::Graph& hero = *game.Find("list/1/Model")->AsComponent()->GetChild<ui::Graph>("Model");
    // Reads the rotation of the wrapped model, because the drag turns that and not the wrapper
    // around it.
    const auto facing = [&] {
        return dynamic_cast<ui::ModelWrapper&>(*hero.NativeObject()).WrapTarget()->GetTransform().LocalRotation();
    };
    const auto before = facing();
    const float page = pages.ScrollPane()->PosX();
    ui::Root& root = ui::Root::Inst();
    const Vector2 from = game.Find("list/1/Touch")->GetMiddlePos();
    root.Touch(0, TouchPhase::Began, from);
    // Ten steps of 20 to the left, with time for a frame between them. The position is checked at
    // each step, because a page that moved and snapped back would look untouched at the end.
    for (float x = 20; x <= 200; x += 20) {
        game.Run(0.02);
        root.Touch(0, TouchPhase::Moved, from - Vector2{x, 0});
        EXPECT_EQ(pages.ScrollPane()->PosX(), page);
    }
    root.Touch(0, TouchPhase::Ended, from - Vector2{200, 0});
    EXPECT_NE(facing(), before);
}

TEST_F(HeroPageTest, ALevelShowsItsGainBeforehandAndCanBeTakenBack) {
    game.Tap("BtnImprove");
    // The promised gain and the price are read before the tap, since the page shows those of the
    // following level afterwards.
    const int32_t life = std::stoi(game.Text("ImproveTab/AttrHP/TxtValue"));
    const int32_t gain = std::stoi(game.Text("ImproveTab/AttrHP/TxtAdd"));
    const int32_t fodder = FodderController::Instance().GetCount(HeroDataHelper::GetHeroExpCostFodderID(&Hero(1)));
    const int32_t cost = std::stoi(game.Text("BtnUpgrade/TxtFodderCost"));
    TapRefusedThenAccepted("UpgradeHero", "BtnUpgrade");
    game.Run(1);
    EXPECT_EQ(Hero(1).Level, 11);
    EXPECT_EQ(std::stoi(game.Text("ImproveTab/AttrHP/TxtValue")), life + gain);
    // The experience fodder of this hero has the ID 1.
    EXPECT_EQ(FodderController::Instance().GetCount(1), fodder - cost);

    game.Tap("BtnReturnUpgrade");
    TapRefusedThenAccepted("RecycleHeroExp", "HeroExpFodderReturnView/BtnYes");
    // This closes the windows above the hall. The hero page is part of the hall, so its texts can
    // still be read.
    game.ReturnToHall();
    EXPECT_EQ(Hero(1).Level, 10);
    // Taking the level back must restore the exact value from before the upgrade.
    EXPECT_EQ(std::stoi(game.Text("ImproveTab/AttrHP/TxtValue")), life);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroPageTest, AHeroAtTheCapIsOfferedNoLevel) {
    game.Tap("BtnImprove");
    EXPECT_TRUE(game.Find("BtnUpgrade/TxtFodderCost"));
    // Sets the level on the client alone, so nothing tells the page about it and the refresh has
    // to be sent by hand. The server still has the old level, which is why holdings aren't
    // compared here.
    HeroController::Instance().GetHeroData(1)->Level = HeroData::HeroMaxLevel();
    SendViewCmd(UICMD::RefreshHeroInfo);
    game.Run(0.1);
    EXPECT_FALSE(game.Find("BtnUpgrade/TxtFodderCost"));
    // The button asks to raise the sleep level first, in place of a price.
    EXPECT_EQ(game.Text("BtnUpgrade/title2"), "先提升睡眠等级");
}

TEST_F(HeroPageTest, AWeaponAtTheCapAsksForTheSleepLevelAndNotForGold) {
    const Ref<Weapon> weapon = Hero(1).CurEquippedWeapon();
    weapon->StrengthenLevel = weapon->MaxStrengthenLevel();
    // With no gold either, both obstacles hold at once, and the message shows which of them is
    // reported.
    TokenController::Instance().SetToken(config::Token::Gold, 0);
    game.Tap("AttackCom");
    game.Tap("StuffInfo/BtnWeaponPopupUpgrade");
    EXPECT_TRUE(game.Shows("先提升睡眠等级"));
}

TEST_F(HeroPageTest, AwakeningsFollowOneAnother) {
    game.Tap("BtnImprove");
    game.Tap("BtnAwaken");
    TapRefusedThenAccepted("AwakenHero", "AwakenMainView/BtnAwaken");
    // 11 is the first awakening of hero 1.
    EXPECT_EQ(Hero(1).AwakenedList, std::vector<int32_t>{11});
    EXPECT_FALSE(game.Find("AwakenMainView/BtnAwaken")) << "nothing to buy twice";
    game.Tap("AwakenMainView/Item2");
    // The next awakening names its condition, any hero at level 20, which this player doesn't meet
    // yet.
    EXPECT_EQ(game.Text("AwakenMainView/TxtLockDesc1"), "任一英雄 20 级");
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroPageTest, ASkinIsPutOnOnceTheServerAgrees) {
    game.Command("give $player HeroSkin 11 1");
    game.Tap("BtnHeroCostume");
    EXPECT_FALSE(game.Find("HeroCostumeView/BtnWearSkin")) << "the worn skin is in the middle";
    // Moves another skin to the middle. Looking at it is enough to clear its new mark, before it
    // is worn.
    game.Tap("HeroCostumeView/ListPreview/3");
    game.Run(1);
    EXPECT_FALSE(Heroes().GetHeroSkinBySkinID(11)->IsNew());
    TapRefusedThenAccepted("SetHeroSkin", "HeroCostumeView/BtnWearSkin");
    EXPECT_EQ(Hero(1).CurrentSkinID, 11);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroPageTest, WhatTheHeroGainsShowsAtOnce) {
    // Compares the page with freshly computed values, so no numbers have to be kept here when the
    // configuration changes.
    const auto expectShown = [&](std::string_view after) {
        game.Run(0.5); // until the numbers have changed
        EXPECT_EQ(game.Text("powerNum"), Format("{0:F0}", AttributeUtility::GetHeroFightCapacity(1))) << after;
        EXPECT_EQ(game.Text("AttrATK/TxtValue"), AttributeUtility::GetHeroAtk(1).AttrString()) << after;
    };
    game.Tap("BtnEquip");
    expectShown("opening the tab");
    game.Command("give $player Equip 1000002 1");
    // The piece just granted is the last in the list. The request goes past the page, which must
    // notice the change without a tap of its own.
    EquipmentController::Instance().RequestAttachEquipNoReplaceCall(
        EquipmentBagController::Instance().GetOwnAllEquip().back(), 1);
    game.Settle();
    expectShown("new boots");
    game.Command("give $player HeroExp 1 5000");
    expectShown("levels from a reward");
}

TEST_F(HeroPageTest, RedDotsFollowWhatTheyPointAt) {
    // The selected page of the controller is 1 while the dot shows and 0 while it is hidden.
    const auto dotOf = [&](const std::string& button) {
        return dynamic_cast<ui::Component&>(*game.Find(button)).GetController("CtrlRedDot")->SelectedIndex();
    };
    EXPECT_TRUE(RedPointController::Instance().IsActive(RPath::HallHeroBtn_TabEquip));
    EXPECT_EQ(dotOf("BtnEquip"), 1);

    // Opening a slot marks its contents as seen. All four have to be visited, because one unseen
    // slot keeps the tag on the tab.
    for (const std::string slot :
         {"AttackCom/WeaponCom", "SmashCom/StoneCom", "SpecialCom/StoneCom", "AmuletCom/StoneCom"}) {
        game.Tap("AbilityTab/" + slot);
        game.ReturnToHall();
    }
    EXPECT_FALSE(HeroDataHelper::HeroAbilityTabShowNewTag()) << "new stones that no hero can use were seen too";

    (void)SkillStoneController::Instance().RequestQuickAscend(config::SkillStoneType::Amulet);
    game.Run(0.5);
    // Ascending the amulets leaves stones of other types that can still ascend, so the shared
    // point stays active while the dot of the amulet slot goes out.
    EXPECT_TRUE(RedPointController::Instance().IsActive(RPath::HasAnyCanQuickAscend_SkillStone)) << "by other stones";
    EXPECT_EQ(dotOf("AbilityTab/AmuletCom/StoneCom"), 0);
}

TEST_F(HeroPageTest, ATrialFightReturnsToTheHeroAndTheTab) {
    // Each step of the run advances the whole game by a thirtieth of a second.
    HeadlessRuns runs([&] { game.Run(1.0 / 30); });
    // Hero 2 and the tab for improvement are both chosen by hand. Were they what the page opens
    // with, the return could pass without remembering anything.
    game.Tap("ListHero/1");
    game.Tap("BtnImprove");
    game.Tap("BtnHeroTest");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    // The player's creature is read below, so the fight must have begun.
    runs.Play([] { return battle::GameEnvironment::Status() == battle::GameStatus::Battle; });
    game.Run(0.2);
    const battle::GeneralProperty& property =
        *battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(0)->BaseProperty();
    EXPECT_EQ(property.CurAnger(), property.MaxAnger()) << "the special can be tried at once";
    RogueLikeGame::Instance().RequestQuit(QuitReason::Manual, false);
    runs.Play();
    // Leaving the fight may put windows in between, so the test goes back step by step until the
    // hall is there.
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall(); }));
    game.ReturnToHall();
    EXPECT_EQ(Heroes().CurSelectedHeroData()->ID, 2);
    EXPECT_TRUE(game.Find("ImproveTab/BtnUpgrade"));
}

// Fodder is worth more than one point of experience.
TEST_F(HeroPageTest, MissingFodderForSeveralLevelsIsBought) {
    HeroLvFastForwardWnd::Show(1);
    // Raises the target until it needs more fodder than the player owns, so that confirming has to
    // buy the rest. The text has a prefix of six bytes before the number, and substr counts bytes,
    // not characters.
    while (HeroDataHelper::GetNeedFodderNumUpToLv(&Hero(1), std::stoi(game.Text("TxtLv").substr(6))) <=
           FodderController::Instance().GetCount(1))
        game.Tap("HeroLvFastForwardWnd/BtnInCrease");
    const int32_t target = std::stoi(game.Text("TxtLv").substr(6));
    const int32_t gold = TokenController::Instance().GetToken(config::Token::Gold);
    // Read before confirming, because the window closes once the upgrade succeeds.
    const int32_t price = std::stoi(game.Text("ListCost/1/TxtNum"));
    game.RefuseNext("PurchaseHeroUpgradeFodder");
    game.Tap("HeroLvFastForwardWnd/BtnYes");
    // With the purchase refused, the upgrade must not be tried with the fodder at hand.
    EXPECT_EQ(Hero(1).Level, 10);
    // A single tap now does both: it buys what is missing and then raises the hero to the target.
    game.Tap("HeroLvFastForwardWnd/BtnYes");
    EXPECT_EQ(Hero(1).Level, target);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gold), gold - price);
    EXPECT_FALSE(game.IsOpen("HeroLvFastForwardWnd"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroPageTest, HoldingAStepButtonStopsAtTheLimit) {
    HeroExpFodderPurchasePopupView::Show(1);
    // Four seconds are long enough for the held button to repeat many times, and the count must
    // stop at one step instead of reaching 0.
    game.Hold("HeroExpFodderPurchasePopupView/BtnDecrease", 4);
    EXPECT_EQ(game.Text("TxtUseNum"), "20") << "a step is 20, and one at least is bought";
    game.Hold("HeroExpFodderPurchasePopupView/BtnInCrease", 1);
    const std::string count = game.Text("TxtUseNum");
    EXPECT_GT(std::stoi(count), 20);
    // The button has been released, so another second must not move the count any further.
    game.Run(1);
    EXPECT_EQ(game.Text("TxtUseNum"), count);
    game.Tap("HeroExpFodderPurchasePopupView/BtnPurchase");
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroPageTest, TheMostFodderCostsNoMoreThanTheGoldOfARichPlayer) {
    // Between 2^28 and 2^29 a float can hold only multiples of 32, so this amount would round up
    // by one and the largest purchase could be computed with gold that the player doesn't have.
    constexpr int32_t Gold = 500000031; // 500000032 in single precision
    // Grants the difference to what is owned already, which makes the total exact. Token 2 is
    // gold.
    game.Command(Format("give $player Token 2 {0}", Gold - TokenController::Instance().GetToken(config::Token::Gold)));
    ASSERT_EQ(TokenController::Instance().GetToken(config::Token::Gold), Gold);
    HeroExpFodderPurchasePopupView::Show(1);
    game.Tap("HeroExpFodderPurchasePopupView/BtnMax");
    game.Tap("HeroExpFodderPurchasePopupView/BtnPurchase");
    // The window closes after a successful purchase. An amount above the player's gold would be
    // refused and leave it open.
    EXPECT_FALSE(game.IsOpen("HeroExpFodderPurchasePopupView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
