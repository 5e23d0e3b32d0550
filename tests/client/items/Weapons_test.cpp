/*
 * Takes weapons through taking on, strengthening, ascending, morphing and the matching resets,
 * then checks the helpers that derive attributes, idle rates and marks. Requests are answered
 * while game.Settle runs, so state and task results are read after it, except where a request is
 * turned down on the spot. RefuseThenAccept is handed an action whose effect has to show once, as
 * if the refusal had left nothing behind. Weapons are followed by uid, because a reply may put a
 * new object in the place of the old one.
 */
#include "ItemTest.h"
#include "client/features/heroes/roster/HeroController.h"

#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "config/Sample.h"
#include "network/NetManager.h"

namespace client {
namespace {

struct WeaponTest : GearTest {
    static WeaponController& Weapons() { return WeaponController::Instance(); }
    // Looks the weapon up on each call, so a reference should not be kept across a request or a
    // login. The uid must belong to a held weapon, since the result is dereferenced at once.
    static Weapon& Owned(int64_t uid) { return *Weapons().GetWeaponByUid(uid); }

    // Relies on a new weapon being added at the end of the list, and so gives one at a time.
    int64_t Give(int32_t baseID) {
        game.Command(Format("give $player Weapon {0} 1", baseID));
        return Weapons().GetWeapons().back()->UID;
    }
};

TEST_F(WeaponTest, HeroesSwapWeaponsOnlyIfBothCanWieldThem) {
    const auto worn = [](int32_t heroID) {
        return HeroController::Instance().GetHeroData(heroID)->CurEquippedWeaponUID();
    };
    int successes = 0;
    const auto takeOn = [&](int32_t heroID, int64_t uid) {
        Weapons().RequestTakeOnWeapon(heroID, uid, [&] { successes++; });
        game.Settle();
    };
    const int64_t dagger = Give(11);
    RefuseThenAccept("WeaponTakeOn", [&] { takeOn(1, dagger); });
    EXPECT_EQ(worn(1), dagger);

    game.Command("give $player Hero 3 1");
    game.LogInAgain();
    const int64_t ofThird = worn(3);
    // A refused quest sync next to the swap must not undo it: hero 1 ends with the third hero's
    // weapon and hero 3 with the dagger.
    game.RefuseNext("SyncQuest");
    takeOn(3, dagger);
    EXPECT_EQ(std::pair(worn(1), worn(3)), std::pair(ofThird, dagger));

    const int sent = game.RequestCount("WeaponTakeOn");
    // Stopped before sending, as hero 2 would get the weapon that hero 1 took over from hero 3.
    // The message names hero 2, and the successes stay at 2: the dagger and the swap.
    takeOn(1, worn(2)); // the archer can't wield what she would get
    EXPECT_EQ(game.RequestCount("WeaponTakeOn"), sent);
    EXPECT_TRUE(game.Shows(HeroController::Instance().GetHeroData(2)->Name()));
    EXPECT_EQ(successes, 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(WeaponTest, StrengtheningCostsWhatALevelResetGivesBack) {
    const int64_t uid = Give(1);
    const int32_t gold = Held(Token::Gold);
    const int32_t fodder = HeldFodder(2);
    int successes = 0;
    RefuseThenAccept("WeaponStrengthen", [&] { Weapons().RequestStrengthenWeapon(uid, false, [&] { successes++; }); });
    EXPECT_EQ(successes, 1);
    EXPECT_EQ(Owned(uid).StrengthenLevel, 2);

    RefuseThenAccept("WeaponStrengthen", [&] { Weapons().RequestStrengthenWeapon(uid, true); });
    EXPECT_GT(Owned(uid).StrengthenLevel, 3);
    EXPECT_FALSE(Owned(uid).CanStrengthen());
    // The baselines were read before the first level, so the differences are the sum of both
    // strengthenings, and the refund has to match it to the last coin.
    EXPECT_EQ(Listed(WeaponController::GetWeaponResetLevelReturnStuffDatas(Owned(uid), true)),
              Format("Weapon 1 x1, Fodder 2 x{0}, Token 2 x{1}", fodder - HeldFodder(2), gold - Held(Token::Gold)));

    RefuseThenAccept("WeaponRecycle", [&] { Weapons().RequestResetLevel(Owned(uid)); });
    EXPECT_EQ(Owned(uid).StrengthenLevel, 1);
    EXPECT_EQ(Held(Token::Gold), gold);

    // With enough to pay, the character's level is the limit.
    game.Command("give $player Fodder 2 1000000");
    game.Command("give $player Token 2 100000000");
    Weapons().RequestStrengthenWeapon(uid, true);
    game.Settle();
    EXPECT_EQ(Owned(uid).StrengthenLevel, 31);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(WeaponTest, AscendsWithWeaponsOrFodderAndGoesBackToTheStartOfItsQuality) {
    const int64_t uid = Give(1);
    const int64_t material = Give(1);
    Weapons().RequestStrengthenWeapon(material, false); // its levels come back
    game.Settle();
    EXPECT_TRUE(WeaponController::CheckIsAscendMat(Owned(uid), &Owned(material)));
    EXPECT_FALSE(WeaponController::CheckIsAscendMat(Owned(uid), &Owned(uid)));
    EXPECT_FALSE(WeaponController::CheckIsAscendMat(Owned(uid), &Owned(Give(2))));
    RefuseThenAccept("WeaponAscend", [&] { Weapons().RequestAscendWeapon(uid, {material}, {}); });
    EXPECT_FALSE(Weapons().Owned().Find(material));

    // A better weapon serves as well, whatever it is. Otherwise nothing could use up those at the top.
    const int64_t cheap = Give(1);
    const int64_t better = Give(12);
    EXPECT_TRUE(WeaponController::CheckIsAscendMat(Owned(cheap), &Owned(better)));
    Weapons().RequestAscendWeapon(cheap, {better}, {});
    game.Settle();
    EXPECT_FALSE(Weapons().Owned().Find(better));
    EXPECT_EQ(Owned(cheap).AscendID, 2);

    const int64_t spare = Give(12);
    // Three passes raise the weapon from step 2 to 5, the last with a spare weapon besides the
    // fodder. The reset goes back to 3, so it repays the passes from 3 to 4 and from 4 to 5, two
    // fodder and the spare, but not the one from 2 to 3.
    for (const std::vector<int64_t>& pieces : std::vector<std::vector<int64_t>>{{}, {}, {spare}}) {
        EXPECT_TRUE(Owned(uid).CanAscend());
        Weapons().RequestAscendWeapon(uid, pieces, {StuffFactory::GenerateFodder(21, 1)});
        game.Settle();
    }
    EXPECT_EQ(Owned(uid).AscendID, 5);
    EXPECT_TRUE(Owned(uid).CanResetQuality());
    auto preview = Weapons().RequestResetQualityPreviewStuff(uid);
    game.Settle();
    EXPECT_EQ(Listed(preview.Result().value()), "Fodder 21 x2, Weapon 12 x1") << "as it was paid";

    const int32_t held = HeldFodder(21);
    RefuseThenAccept("WeaponRecycle", [&] { Weapons().RequestResetQuality(Owned(uid)); });
    EXPECT_EQ(Owned(uid).AscendID, 3);
    EXPECT_FALSE(Owned(uid).CanResetQuality());
    EXPECT_EQ(HeldFodder(21), held + 2);
    // The spare is back under its old uid and does not count as a new find.
    EXPECT_FALSE(Owned(spare).IsNew());
}

TEST_F(WeaponTest, AQuickAscensionTakesEffectEvenIfNobodyAwaitsIt) {
    game.Command("give $player Weapon 4 4");
    game.Command("give $player Weapon 12 1"); // with these, none is left for the one below
    RefuseThenAccept("WeaponQuickAscend", [&] { (void)Weapons().RequestQuickAscendWeapon(); });
    EXPECT_FALSE(Weapons().HasAnyWeaponCanQuickAscend());
    // With nothing to ascend the task is finished at once, so its result can be read without
    // settling.
    EXPECT_FALSE(Weapons().RequestQuickAscendWeapon().Result().IsDone);

    const int64_t untouched = Give(2);
    network::NetManager::Call<protocol::MessageID::WeaponLock>({.WeaponUid = untouched, .Lock = true}, {});
    game.Settle();
    game.Command("give $player Weapon 4 2");
    for (const Ref<Weapon>& weapon : Weapons().GetWeapons()) weapon->Dispatch(2);
    auto task = Weapons().RequestQuickAscendWeapon();
    game.Settle();
    const QuickAscendResult result = task.Result();
    ASSERT_FALSE(result.Ascended.empty());
    // Compares addresses: the result must hand out the stored weapon and no copy of it.
    EXPECT_EQ(result.Ascended[0].Get(), &Owned(result.Ascended[0]->UID));
    EXPECT_TRUE(Owned(result.Ascended[0]->UID).Dispatching());
    EXPECT_TRUE(Owned(untouched).IsNew());
}

TEST_F(WeaponTest, AMorphAddsAffixesAndItsResetRefundsTheFodder) {
    const int64_t uid = Give(11);
    const std::string plainName = Owned(uid).Name();
    const int32_t fodder = HeldFodder(22);
    EXPECT_TRUE(Owned(uid).CanMorph());
    EXPECT_FALSE(Weapons().RequestResetMorphLv(uid).Result());
    for (int i = 0; i < 2; i++) {
        network::NetManager::Call<protocol::MessageID::WeaponMorph>({.Uid = uid}, {});
        game.Settle();
    }
    game.LogInAgain();
    EXPECT_NE(Owned(uid).Name(), plainName);
    EXPECT_FALSE(Owned(uid).CanMorph()) << "its step opens two affixes";
    EXPECT_EQ(WeaponHelper::GetFullAffixesID(&Owned(uid)), (std::vector{25, 21, 22, 21, 22}));
    EXPECT_EQ(WeaponHelper::GetFullAffixesID(&Owned(uid), 2), (std::vector{25, 21, 21}));

    RefuseThenAccept("WeaponMorphReset", [&] { (void)Weapons().RequestResetMorphLv(uid); });
    EXPECT_EQ(Owned(uid).MorphLv(), 0);
    EXPECT_EQ(HeldFodder(22), fodder);
}

TEST_F(WeaponTest, AttributesAndIdleRatesFollowTheTables) {
    config::UseSampleBut(
        {{"Weapon", R"([{"ID": 1, "Attack": 2, "AttackScale": 0}])"},
         {"WeaponGrow", R"([{"Level": 1, "Attack": 100.3, "AttackScale": 1}])"},
         {"WeaponAscend", R"([{"ID": 1, "Mul_Attack": 1.5, "Add_Attack": 10}])"},
         {"AfkRate", R"([{"Type": 1, "Level": 2, "AscendID": 1, "RewardRate": 1}, {"Type": 0, "Level": 9},
                         {"Type": 1, "Level": 5, "AscendID": 1, "RewardRate": 2},
                         {"Type": 1, "Level": 5, "AscendID": 3, "RewardRate": 3},
                         {"Type": 1, "Level": 10, "AscendID": 1, "RewardRate": 4}])"}});
    // Attack is 2 * (100.3 * 1.5 + 10) = 320.9, shown without its fraction. AttackScale comes to 0
    // through the weapon's own factor and is left out, hence the single entry.
    const std::vector<WeaponAttr> attrs = WeaponHelper::GetWeaponAttrs(1, 1, 1);
    ASSERT_EQ(attrs.size(), 1u);
    EXPECT_EQ(attrs[0].AttrString(), "320"); // 320.9
    EXPECT_EQ((WeaponAttr{config::Attribute::AttackScale, 0.1234f}.AttrString()), "12.3%");
    EXPECT_TRUE(WeaponHelper::GetWeaponAttrs(1, 2, 1).empty());

    // Each entry is level, step and expected rate. The highest table level not above the weapon's
    // is chosen first, then the highest step within it: level 7, step 2 uses the row of level 5,
    // step 1 and gives 2, while level 99, step 4 uses level 10 and gives 4. Level 1 lies below the
    // first row and gives 0.
    const std::tuple<int32_t, int32_t, float> rates[] = {{1, 1, 0}, {5, 3, 3}, {7, 2, 2}, {7, 4, 3}, {99, 4, 4}};
    for (const auto& [level, step, rate] : rates)
        EXPECT_EQ(Make<Weapon>(1, -1, level, step, 0, false, false)->GetAfkAddRate(), rate) << level << ' ' << step;
}

TEST_F(WeaponTest, ExclusionsRemoveOneEntryEach) {
    const Ref<StuffData> weapon = &Owned(Give(1));
    StuffData::Stuffs list{Item(GoodsType::Fodder, 21), &Owned(Give(1)), weapon, Item(GoodsType::Fodder, 21, 2)};
    // The weapon is matched through a copy, so its twin of the same id stays. Fodder 21 x5 removes
    // the first fodder entry and leaves the x2, since the amount plays no part.
    WeaponHelper::GetExcludedStuffs(list, {StuffFactory::Generate(*weapon, true), Item(GoodsType::Fodder, 21, 5)});
    EXPECT_EQ(Listed(list), "Weapon 1 x1, Fodder 21 x2");
    EXPECT_NE(list[0], weapon);
}

TEST_F(WeaponTest, TheSelectionFollowsAReplacedWeaponAndIsPublishedForTheTutorial) {
    const int64_t uid = Weapons().WornUIDs().at(0);
    WeaponSelection& selection = Weapons().Selection;
    selection.SetCurSelectWeapon(&Owned(uid));
    selection.SetCurWeaponInPopup(&Owned(uid));
    (void)Weapons().RequestQuickAscendWeapon();
    game.Settle();
    EXPECT_GT(selection.CurSelectWeapon()->AscendID, 1);
    EXPECT_EQ(selection.CurWeaponInPopup().Get(), &Owned(uid));

    int64_t published = 0;
    ConditionTypeParamHelper::TryGet(config::GuideConditionType::PutAscendWeapon, published);
    EXPECT_EQ(published, uid);
    // Clearing the selection also withdraws the published uid, so the tutorial finds no value
    // instead of a stale one.
    selection.SetCurSelectWeapon(nullptr);
    EXPECT_FALSE(ConditionTypeParamHelper::TryGet(config::GuideConditionType::PutAscendWeapon, published));
}

using WeaponMarksTest = BeginnerTest;

TEST_F(WeaponMarksTest, OnlyTheFirstOfTheBestNewKindHasTheStrongRedDot) {
    // One sign for each of the last four weapons: ! for the strong dot, n for merely new, - for
    // neither. At least four must be owned, or the subtraction wraps and substr throws.
    const auto dots = [] {
        std::string text;
        for (const Ref<Weapon>& weapon : WeaponController::Instance().GetWeapons())
            text += WeaponHelper::HasStrongRedDot(weapon) ? '!' : weapon->IsNew() ? 'n' : '-';
        return text.substr(text.size() - 4);
    };
    for (const char* gift : {"4 1", "11 2", "12 1"}) game.Command(Format("give $player Weapon {0}", gift));
    game.Settle();
    EXPECT_EQ(dots(), "n!nn");

    // Once 11 counts as shown, its strong dot is not passed on to its twin or to weapon 4.
    WeaponController::Instance().AddShownNewWeaponID(11);
    KnapsackController::Instance().RemoveNew(*WeaponController::Instance().GetWeapons().back());
    EXPECT_EQ(dots(), "nnn-");
    game.Settle();
    game.LogInAgain();
    WeaponController::Instance().RequestWeaponIDFirstUID();
    game.Settle();
    EXPECT_EQ(dots(), "nnn-");
    EXPECT_FALSE(WeaponController::Instance().GetWeapons().front()->IsNew()) << "a worn weapon never stays new";
}

} // namespace
} // namespace client
