// The ascension and reset screens, through taps. Each test ends with the holdings that the server has.
#include "battle/config/ConfigData.h"
#include "client/features/heroes/ascension/views/AscendBag.h"
#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/ascension/views/AscendRows.h"
#include "client/features/heroes/ascension/views/GeneralReturnView.h"
#include "client/features/heroes/ascension/views/SkillStoneResetViews.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/CultivatePopupInfoHelper.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/support/Elements.h"
#include "client/support/GameTest.h"
#include "config/Sample.h"
#include "config/records/SkillStoneDefine.h"
#include "framework/reddot/RPath.h"
#include "network/NetManager.h"
#include "protocol/Types.h"

#include <gmock/gmock.h>

namespace client {
namespace {

using Bag = ui::SkillStoneCultivation::UI_AscendBag;

struct AscensionTest : AdvancedTest {
    static WeaponController& Weapons() { return WeaponController::Instance(); }
    static SkillStoneController& Stones() { return SkillStoneController::Instance(); }

    int64_t GiveWeapon(int32_t baseID) {
        game.Command(Format("give $player Weapon {0} 1", baseID));
        return Weapons().GetWeapons().back()->UID;
    }
    int64_t GiveStone(int32_t baseID) {
        game.Command(Format("give $player SkillStone {0} 1", baseID));
        return Stones().GetAllSkillStones().back()->UID;
    }
    void Open(AscendPart part) {
        AscendMainView::Show(part);
        game.Settle();
    }
    Bag& OpenBag() const { return *dynamic_cast<Bag*>(game.Find("AscendMainView/Bag")); }
    // The position of an item in the bag, behind the units of fodder.
    int PlaceOf(int64_t uid) const {
        const auto& listed = OpenBag().ListedItems();
        const auto found = std::ranges::find(listed, uid, [](const auto& one) { return one->Stuff->UID; });
        return found == listed.end() ? -1 : static_cast<int>(found - listed.begin()) + OpenBag().FodderUnits();
    }
    void TapItem(int64_t uid) { TapPlace(PlaceOf(uid)); }
    void TapPlace(int place) {
        ui::List& list = *OpenBag().m_ListBag;
        ASSERT_TRUE(list.ScrollToView(place));
        game.Tap(*list.GetItem(place));
    }
    void Choose(int64_t uid) {
        TapItem(uid);
        game.Run(0.6); // it flies to its place
    }
    // The account has copies of epic weapons, so it is asked.
    void AscendAll() {
        game.Tap("BtnQuickAscend");
        game.Tap("MessageBoxView/btnYes");
    }
    void CloseResult(NamedView view) {
        EXPECT_TRUE(game.IsOpen(view));
        game.PressBack();
        game.Settle();
        EXPECT_FALSE(game.IsOpen(view)); // nothing else was in front of it
    }
    void ExpectServerAgrees() { EXPECT_EQ(game.HoldingsDifferences(), ""); }
};

TEST_F(AscensionTest, AWeaponAscendsWithACopyOrWithFodderAfterARefusal) {
    const int64_t uid = GiveWeapon(1);
    const int64_t copy = GiveWeapon(1);
    const int64_t worn = HeroController::Instance().GetFightHeroData()->CurEquippedWeaponUID();
    const int32_t fodder = FodderController::Instance().GetCount(21);
    Open(AscendPart::Weapon);
    Choose(uid);
    EXPECT_EQ(OpenBag().FodderUnits(), std::min(fodder, 10));
    game.Tap("BtnAscend");
    EXPECT_EQ(game.RequestCount("WeaponAscend"), 0); // nothing is put in yet

    TapItem(copy);
    EXPECT_TRUE(OpenBag().MaterialsIsFull());
    TapPlace(0);
    EXPECT_EQ(OpenBag().MaterialStuffInputList().size(), 1u); // the slot is taken
    game.RefuseNext("WeaponAscend");
    game.Tap("BtnAscend");
    EXPECT_TRUE(OpenBag().MaterialsIsFull()); // a refusal leaves everything in place
    game.Tap("BtnAscend");
    EXPECT_EQ(Weapons().GetWeaponByUid(uid)->AscendID, 2);
    CloseResult("WeaponAscendAttrView");
    EXPECT_FALSE(OpenBag().TargetAscendItem());

    Choose(uid);
    TapPlace(1);
    game.Tap("BtnAscend");
    EXPECT_EQ(Weapons().GetWeaponByUid(uid)->AscendID, 3);
    EXPECT_EQ(FodderController::Instance().GetCount(21), fodder - 1);
    CloseResult("WeaponAscendAttrView");

    // Any weapon of the step would do, but not one that a hero wears.
    Choose(uid);
    TapItem(worn);
    EXPECT_TRUE(OpenBag().MaterialStuffInputList().empty());
    ExpectServerAgrees();
}

TEST_F(AscensionTest, AMaterialThatWasWorkedOnIsNamedBeforeItIsUsedUp) {
    const int64_t uid = GiveWeapon(1);
    const int64_t copy = GiveWeapon(1);
    Weapons().RequestStrengthenWeapon(copy, false);
    game.Settle();
    Open(AscendPart::Weapon);
    Choose(uid);
    TapItem(copy);
    game.Tap("BtnAscend");
    EXPECT_THAT(game.Text("MessageBoxView/txtContent"), testing::HasSubstr(Weapons().GetWeaponByUid(copy)->Name()));
    game.Tap("MessageBoxView/btnNo");
    EXPECT_TRUE(Weapons().GetWeaponByUid(copy));
    game.Tap("BtnAscend");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_FALSE(Weapons().GetWeaponByUid(copy));
    ExpectServerAgrees();
}

TEST_F(AscensionTest, AscendAllNamesThePreciousItemsThatItUsesUp) {
    const auto question = [this] { return game.Text("MessageBoxView/txtContent"); };
    // The oldest copy ascends, and the next one is used up.
    const auto& staplers = Weapons().GetWeapons([](const Weapon& one) { return one.ID == 4; });
    Weapons().RequestStrengthenWeapon(staplers[1]->UID, false);
    const auto& pins = Weapons().GetWeapons([](const Weapon& one) { return one.ID == 2; });
    Weapons().RequestStrengthenWeapon(pins[0]->UID, false);
    game.Settle();
    Open(AscendPart::Weapon);
    game.Tap("BtnQuickAscend");
    EXPECT_THAT(question(), testing::HasSubstr(staplers[1]->Name()));
    EXPECT_THAT(question(), testing::Not(testing::HasSubstr(pins[0]->Name())));
    game.Tap("MessageBoxView/btnNo");
    game.ReturnToHall();

    RetinueController& retinues = RetinueController::Instance();
    game.Command("give $player Retinue 2 5");
    game.Command("give $player Fodder 24 20");
    const auto slow = retinues.GetAllRetinueData([](const RetinueData& one) { return one.ID == 2; });
    for (size_t i = 0; i < 4; i++) {
        retinues.RequestAscendRetinueData(slow[i]->UID, {}, {StuffFactory::GenerateFodder(24, 1)});
        game.Settle();
        game.ReturnToHall();
    }
    Open(AscendPart::Retinue);
    game.Tap("BtnQuickAscend");
    EXPECT_THAT(question(), testing::HasSubstr(slow[0]->Name()));
    EXPECT_EQ(game.RequestCount("RetinueQuickAscend"), 0);
    game.Tap("MessageBoxView/btnYes");
    EXPECT_FALSE(retinues.Model().Find(slow[3]->UID));
    game.ReturnToHall();
    ExpectServerAgrees();
}

TEST_F(AscensionTest, AStoneAndARetinueAscend) {
    const int64_t stone = GiveStone(1);
    const int64_t copy = GiveStone(1);
    Stones().RequestLockSkillStone(copy, true);
    Open(AscendPart::Smash);
    Choose(stone);
    TapItem(copy);
    EXPECT_FALSE(OpenBag().MaterialsIsFull()); // the server wouldn't take it
    TapPlace(0);
    game.Tap("BtnAscend");
    EXPECT_EQ(Stones().GetSkillStone(stone)->AscendID, 2);
    CloseResult("SkillStoneAscendSuccessView");
    EXPECT_FALSE(OpenBag().TargetAscendItem());
    game.ReturnToHall();

    const int64_t retinue = RetinueController::Instance().Model().UIDToRetinueData().begin()->first;
    Open(AscendPart::Retinue);
    Choose(retinue);
    TapPlace(0);
    game.Tap("BtnAscend");
    game.Tap("MessageBoxView/btnYes"); // its quality changes
    EXPECT_EQ(RetinueController::Instance().GetRetinueDataByUID(retinue)->AscendID(), 2);
    CloseResult("RetinueAscendAttrView");
    ExpectServerAgrees();
}

TEST_F(AscensionTest, TheBagIsOrderedAndFiltered) {
    GiveWeapon(1);
    GiveWeapon(1);
    GiveStone(1);
    Open(AscendPart::Amulet);
    const auto& all = OpenBag().CurrentStuffList();
    for (size_t i = 1; i < all.size(); i++) {
        const AscendWrapper& before = *all[i - 1];
        const AscendWrapper& after = *all[i];
        EXPECT_TRUE(before.CanAscend() || !after.CanAscend());
        if (before.CanAscend() != after.CanAscend()) continue;
        EXPECT_GE(before.AscendID(), after.AscendID());
        if (before.AscendID() != after.AscendID()) continue;
        EXPECT_TRUE(before.Part == AscendPart::Amulet || after.Part != AscendPart::Amulet);
    }
    const size_t count = all.size();
    Choose(all.front()->Stuff->UID);
    const AscendPart part = OpenBag().TargetAscendItem()->Part;
    game.Tap("BtnFilter");
    game.Tap(Format("ListFilterPanel/{0}", part == AscendPart::Weapon ? 2 : 1));
    EXPECT_FALSE(OpenBag().TargetAscendItem()); // it isn't listed any longer
    for (const Ref<AscendWrapper>& one : OpenBag().CurrentStuffList()) EXPECT_NE(one->Part, part);
    game.Tap("BtnFilter");
    game.Tap("ListFilterPanel/0");
    EXPECT_EQ(OpenBag().CurrentStuffList().size(), count);

    // The tutorial asks for a pointer at the first item that can ascend.
    OpenBag().Parent()->GetController("CtrlGuideSelected")->SetSelectedIndex(1);
    game.Run(0.3);
    const ui::Element* pointer = game.Find("AscendMainView/GuideBag");
    ASSERT_TRUE(pointer);
    EXPECT_NEAR(pointer->LocalToRoot().x, OpenBag().m_ListBag->GetItem(0)->GetMiddlePos().x, 5);
}

TEST_F(AscensionTest, TheCardOfAnItemClosesWithATapBesideIt) {
    Open(AscendPart::Weapon);
    game.Tap("ListBag/0/BtnInfo");
    ASSERT_TRUE(game.Find("LoaderPopup/TxtName"));
    game.Tap("LoaderPopup/ComStuffIcon");
    EXPECT_TRUE(game.Find("LoaderPopup/TxtName"));
    const Vector2 above = game.Find("EmptySlot")->LocalToRoot();
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Elements::Touch(phase, above);
        game.Run(0.1);
    }
    EXPECT_FALSE(game.Find("LoaderPopup/TxtName"));
}

TEST_F(AscensionTest, AQuickAscensionReportsWhatSucceededAndFreesTheScreen) {
    game.Command("give $player Weapon 4 4");
    game.Command("give $player SkillStone 2 4");
    game.Command("give $player Weapon 11 1"); // enough for a step of precious ones
    Open(AscendPart::Weapon);
    game.RefuseNext("WeaponQuickAscend");
    AscendAll();
    game.Run(2);
    EXPECT_FALSE(Stones().HasStoneTypeCanQuickAscend(config::SkillStoneType::Smash));
    CloseResult("QuickAscendSuccessWnd");
    EXPECT_FALSE(game.IsOpen("QuickAscendFxWnd"));

    // Nothing succeeds: the effect ends by itself.
    for (const char* request : {"WeaponQuickAscend", "SkillStoneQuickAscend"})
        game.Command(Format("refuse {0} ServerError", request));
    AscendAll();
    game.Run(3);
    EXPECT_FALSE(game.IsOpen("QuickAscendFxWnd"));
    game.Tap("AscendMainView/BtnClose");
    EXPECT_FALSE(game.IsOpen("AscendMainView"));
    ExpectServerAgrees();

    for (const char* request : {"WeaponQuickAscend", "SkillStoneQuickAscend"})
        game.Command(Format("refuse {0} Success", request));
    Open(AscendPart::Weapon);
    EXPECT_TRUE(RedPointController::Instance().IsActive(RPath::HasAnyCanQuickAscend));
    AscendAll();
    game.Run(2);
    CloseResult("QuickAscendSuccessWnd");
    EXPECT_FALSE(RedPointController::Instance().IsActive(RPath::HasAnyCanQuickAscend));
    game.Tap("BtnQuickAscend"); // only tells why not
    EXPECT_FALSE(game.IsOpen("QuickAscendFxWnd"));
    game.ReturnToHall();

    Open(AscendPart::Retinue);
    game.Tap("BtnQuickAscend");
    game.Run(2);
    game.Tap("QuickAscendSuccessWnd/ListResult/0");
    CloseResult("GeneralRetinuePopup");
    CloseResult("QuickAscendSuccessWnd");
    EXPECT_FALSE(RetinueController::Instance().HasCanQuickAscend());
    ExpectServerAgrees();
}

TEST_F(AscensionTest, AQuickAscensionAsksBeforeItUsesUpPreciousItems) {
    const auto count = [] { return Weapons().GetWeapons().size(); };
    game.Command("give $player Weapon 11 1");
    Open(AscendPart::Weapon);
    const size_t before = count();
    game.Tap("BtnQuickAscend");
    game.Tap("MessageBoxView/btnNo");
    game.Run(2);
    EXPECT_EQ(game.RequestCount("WeaponQuickAscend"), 0);
    EXPECT_EQ(count(), before);
    AscendAll();
    game.Run(2);
    EXPECT_LT(count(), before);
    CloseResult("QuickAscendSuccessWnd");
    ExpectServerAgrees();
}

// Each reply lists all stones as they were when the server wrote it.
TEST_F(AscensionTest, TheRepliesOfAQuickAscensionMayComeInAnyOrder) {
    for (const int32_t id : {2, 11}) game.Command(Format("give $player SkillStone {0} 4", id));
    game.Command("misbehave reorder=1");
    auto smash = Stones().RequestQuickAscend(config::SkillStoneType::Smash);
    auto special = Stones().RequestQuickAscend(config::SkillStoneType::Special);
    game.Settle();
    game.Command("misbehave");
    EXPECT_FALSE(smash.Result().Ascended.empty() || special.Result().Ascended.empty());
    ExpectServerAgrees();
}

TEST_F(AscensionTest, ThePreviewListsWhatThePlayerSeesRise) {
    config::UseSampleBut({{"Weapon", R"([{"ID": 1, "Attack": 1, "AttackScale": 1, "AffixesID": [21]}])"},
                          {"WeaponGrow", R"([{"Level": 1, "Attack": 1, "AttackScale": 1}])"},
                          {"WeaponAscend", R"([{"ID": 1, "Quality": 1, "Mul_Attack": 10.4, "Mul_AttackScale": 0.1},
                              {"ID": 2, "Quality": 1, "Mul_Attack": 10.9, "Mul_AttackScale": 0.1005},
                              {"ID": 3, "Quality": 2, "Mul_Attack": 11, "Mul_AttackScale": 0.102, "AffixesNum": 2}])"}});
    const Ref<AscendWrapper> item = AscendWrapper::Of(*Make<Weapon>(1, -1, 1, 1, 0, false, false));
    EXPECT_TRUE(AscendRows::Growth(*item, 1, 2).empty());
    EXPECT_EQ(AscendRows::Growth(*item, 2, 3).size(), 2u);
    // The step opens two affixes, but the weapon has one.
    ASSERT_EQ(item->NewAffixesInfo(2, 3).size(), 1u);
    EXPECT_EQ(item->NewAffixesInfo(2, 3)[0].ID, 21);
    EXPECT_TRUE(item->PropertiesAt(99).empty());
}

TEST_F(AscensionTest, AStonePromisesOnlyAffixesThatItCanHave) {
    config::UseSampleBut({{"SkillStone", R"([{"ID": 1, "RandCoreAffixes": [34], "RandAdvancedAffixes": [36]},
                                             {"ID": 11, "RandCoreAffixes": [39]}])"}});
    for (const auto& [stoneID, listed, opened] : {std::tuple{1, 2u, 1u}, {11, 1u, 0u}}) {
        const auto stone = Make<SkillStone>(-1, stoneID, 3, 1, false, std::vector<SkillStoneAffix>(), 0);
        EXPECT_EQ(ICultivatePopupInfoHelper::Of(*stone)->AffixesInfo().size(), listed);
        EXPECT_EQ(AscendWrapper::Of(*stone)->NewAffixesInfo(3, 4).size(), opened);
    }
}

TEST_F(AscensionTest, EveryStoneSaysWhatItDoesAndGainsAffixes) {
    for (const config::SkillStoneDefine& row : battle::ConfigData().SkillStone) {
        SCOPED_TRACE(row.ID);
        const auto stone = Make<SkillStone>(-1, row.ID, 1, 1, false, std::vector<SkillStoneAffix>(), 0);
        EXPECT_NE(stone->Describe(), "");
        EXPECT_EQ(AscendWrapper::Of(*stone)->NewAffixesInfo(1, 6).size(), 4u);
    }
}

TEST_F(AscensionTest, AStoneGetsTheAffixesThatWereAddedAfterItsAscension) {
    const int64_t uid = GiveStone(101);
    auto owned = protocol::FromJson<protocol::StuffCollection>(game.Command("state $player StuffCollection"));
    owned.SkillStone.Make().Own.At(uid).InitAffixes = {{static_cast<int32_t>(config::AffixesType::Core), 35}};
    game.Command("state $player StuffCollection " + protocol::ToJson(owned));
    game.LogInAgain();
    EXPECT_EQ(Stones().GetSkillStone(uid)->GetActiveAffixesNum(), 5);
    EXPECT_EQ(Stones().GetSkillStone(uid)->GetAffixInitialIDByType(config::AffixesType::Core), 35);
}

TEST_F(AscensionTest, AResetGivesBackWhatTheWindowShows) {
    const int64_t uid = GiveWeapon(1);
    Weapons().RequestAscendWeapon(uid, {}, {StuffFactory::GenerateFodder(21, 1)});
    game.Settle();
    const int32_t gold = TokenController::Instance().GetToken(config::Token::Gold);
    Weapons().RequestStrengthenWeapon(uid, true);
    game.Settle();
    GeneralReturnView::Show(*Weapons().GetWeaponByUid(uid));
    game.Settle();
    const auto& first = dynamic_cast<const ui::General::UI_CultivateCom&>(*game.Find("ListReturnReward/0"));
    const auto& preview = dynamic_cast<const Weapon&>(*first.Stuff());
    EXPECT_EQ(std::pair(preview.AscendID, preview.StrengthenLevel), std::pair(2, 1));
    game.RefuseNext("WeaponRecycle");
    game.Tap("BtnConfirm");
    EXPECT_TRUE(game.IsOpen("GeneralReturnView"));
    game.Tap("BtnConfirm");
    EXPECT_FALSE(game.IsOpen("GeneralReturnView"));
    EXPECT_EQ(Weapons().GetWeaponByUid(uid)->StrengthenLevel, 1);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gold), gold);
    game.ReturnToHall();

    const int64_t stone = GiveStone(1);
    Stones().RequestEnhanceSkillStone(stone, false);
    game.Settle();
    GeneralReturnView::Show(*Stones().GetSkillStone(stone));
    game.Settle();
    game.Tap("BtnConfirm");
    EXPECT_FALSE(game.IsOpen("GeneralReturnView"));
    EXPECT_EQ(Stones().GetSkillStone(stone)->EnhanceLv, 1);
    game.ReturnToHall();

    // An ascended weapon opens on the tab for its quality.
    const int64_t ascended = GiveWeapon(1);
    for (const int32_t fodder : {1, 1, 1, 2}) {
        Weapons().RequestAscendWeapon(ascended, {}, {StuffFactory::GenerateFodder(21, fodder)});
        game.Settle();
    }
    game.ReturnToHall();
    const int32_t before = FodderController::Instance().GetCount(21);
    GeneralReturnView::Show(*Weapons().GetWeaponByUid(ascended));
    game.Settle();
    const auto& refund = dynamic_cast<const ui::General::UI_CultivateCom&>(*game.Find("ListReturnReward/1"));
    const int32_t shown = refund.Stuff()->Num; // the weapon itself comes first
    game.Tap("BtnConfirm");
    EXPECT_EQ(Weapons().GetWeaponByUid(ascended)->AscendID, 3);
    EXPECT_EQ(shown, 3);
    EXPECT_EQ(FodderController::Instance().GetCount(21), before + shown);
    game.ReturnToHall();

    const int64_t morphed = GiveWeapon(11);
    network::NetManager::Call<protocol::MessageID::WeaponMorph>({.Uid = morphed}, {});
    game.Settle();
    game.LogInAgain();
    const int32_t fodder = FodderController::Instance().GetCount(22);
    GeneralReturnView::Show(*Weapons().GetWeaponByUid(morphed));
    game.Settle();
    game.Tap("BtnResetMorph");
    game.Tap("BtnConfirm");
    EXPECT_FALSE(Weapons().GetWeaponByUid(morphed)->IsMorphed());
    EXPECT_GT(FodderController::Instance().GetCount(22), fodder);
    game.ReturnToHall();

    // At the first step of its quality there is nothing to give back, and nothing is sent.
    GeneralReturnView::Show(*RetinueController::Instance().Model().UIDToRetinueData().begin()->second);
    game.Settle();
    game.Tap("BtnConfirm");
    EXPECT_EQ(game.RequestCount("RetinueRecycle"), 0);
    ExpectServerAgrees();
}

TEST_F(AscensionTest, AnAffixIsDrawnAnewAndChosen) {
    const int64_t uid = GiveStone(5);
    const int64_t locked = GiveStone(6);
    Stones().RequestLockSkillStone(locked, true);
    game.Settle();
    SkillStoneResetMainView::Show(uid);
    game.Settle();
    game.Tap("ListAffix/1");
    game.Tap("BtnReset");
    EXPECT_EQ(game.RequestCount("ResetSkillStone"), 0); // without materials

    // The locked stone is the last entry, behind the fodder. It is unlocked first.
    auto& list = dynamic_cast<ui::List&>(*game.Find("ResetBag/ListBag"));
    const int last = list.NumItems() - 1;
    list.ScrollToView(last);
    game.Tap(*list.GetItem(last));
    game.RefuseNext("LockSkillStone");
    game.Tap("MessageBoxView/btnYes");
    game.Tap("BtnReset");
    EXPECT_EQ(game.RequestCount("ResetSkillStone"), 0); // still locked
    game.Tap(*list.GetItem(last));
    game.Tap("MessageBoxView/btnYes");
    game.Tap("BtnReset");
    game.Run(3);
    EXPECT_FALSE(Stones().HasSkillStone(locked));
    ASSERT_TRUE(game.IsOpen("SkillStoneResetResultView"));
    game.PressBack();
    EXPECT_TRUE(game.IsOpen("SkillStoneResetResultView")); // the choice can't be skipped
    game.LogInAgain();
    SkillStoneResetMainView::Show(uid);
    game.Settle();
    ASSERT_TRUE(game.IsOpen("SkillStoneResetResultView")); // it still awaits the choice
    const int32_t drawn = Stones().GetSkillStone(uid)->GetReplaceTemporaryInitialID(config::AffixesType::Core);
    game.Tap("BtnChooseNew");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_FALSE(game.IsOpen("SkillStoneResetResultView"));
    EXPECT_EQ(Stones().GetSkillStone(uid)->GetAffixInitialIDByType(config::AffixesType::Core), drawn);
    ExpectServerAgrees();
}

TEST_F(AscensionTest, ARefusedChoiceOfAnAffixDoesNotHoldThePlayer) {
    const int64_t uid = GiveStone(5);
    const auto draw = [&] {
        Stones().RequestResetSkillStoneAffix(uid, config::AffixesType::Core, {}, {StuffFactory::GenerateFodder(23, 1)});
        game.Settle();
        SkillStoneResetMainView::Show(uid);
        game.Settle();
        ASSERT_TRUE(game.IsOpen("SkillStoneResetResultView"));
    };
    const auto choose = [&](const char* button) {
        game.Tap(button);
        game.Tap("MessageBoxView/btnYes");
    };
    draw();
    EXPECT_FALSE(game.Find("SkillStoneResetResultView/FrameClose"));
    for (int i = 0; i < 2; i++) {
        game.RefuseNext("ChoiceResetSkillStoneAffix");
        choose("BtnChooseNew");
        EXPECT_TRUE(game.IsOpen("SkillStoneResetResultView")); // for another try
    }
    game.Tap("SkillStoneResetResultView/FrameClose");
    EXPECT_FALSE(game.IsOpen("SkillStoneResetResultView"));
    EXPECT_FALSE(game.IsOpen("SkillStoneResetMainView")); // which can do nothing until the player has chosen
    game.LogInAgain();
    SkillStoneResetMainView::Show(uid);
    game.Settle();
    choose("BtnChooseOrigin");
    EXPECT_FALSE(game.IsOpen("SkillStoneResetResultView"));
    EXPECT_TRUE(game.IsOpen("SkillStoneResetMainView"));
    game.ReturnToHall();

    // The server knows of no draw.
    draw();
    game.RefuseNext("ChoiceResetSkillStoneAffix", "ParamError");
    choose("BtnChooseNew");
    EXPECT_FALSE(game.IsOpen("SkillStoneResetResultView"));
    EXPECT_FALSE(Stones().GetSkillStone(uid)->HasReplaceTemporaryInitialID());
}

TEST_F(AscensionTest, AResetOfQualityShowsTheRefundOfTheLevelsOnce) {
    const int64_t uid = GiveWeapon(1);
    for (const int32_t fodder : {1, 1, 1, 2}) {
        Weapons().RequestAscendWeapon(uid, {}, {StuffFactory::GenerateFodder(21, fodder)});
        game.Settle();
    }
    Weapons().RequestStrengthenWeapon(uid, true);
    game.ReturnToHall();
    GeneralReturnView::Show(*Weapons().GetWeaponByUid(uid));
    game.Settle();
    game.Tap("BtnResetQuality");
    game.Tap("ListReturnReward/0");
    EXPECT_TRUE(game.IsOpen("GeneralSkillStonePopupView")); // the card of this very weapon
    game.PressBack();
    int32_t shown = 0;
    for (const auto& cell : dynamic_cast<ui::List&>(*game.Find("ListReturnReward")).Children())
        if (const auto stuff = cell->As<ui::General::UI_CultivateCom>()->Stuff();
            stuff->Type == config::GoodsType::Token)
            shown += stuff->Num;
    const int32_t gold = TokenController::Instance().GetToken(config::Token::Gold);
    game.Tap("BtnConfirm");
    EXPECT_GT(shown, 0);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gold), gold + shown);
}

// Nothing of the beginner's can ascend without it.
using AscensionDotTest = BeginnerTest;
TEST_F(AscensionDotTest, TheDotsFollowTheGeneralFodder) {
    const auto isLit = [&](std::string_view path) {
        game.Run(0.1);
        return RedPointController::Instance().IsActive(path);
    };
    game.Command("give $player Retinue 1 1");
    EXPECT_FALSE(isLit(RPath::HasRetinueCanAscend));
    EXPECT_FALSE(isLit(RPath::HasWeaponCanAscend));
    game.Command("give $player Fodder 24 1");
    EXPECT_TRUE(isLit(RPath::HasRetinueCanAscend));
    game.Command("give $player Fodder 21 1");
    EXPECT_TRUE(isLit(RPath::HasWeaponCanAscend));

    RetinueController& retinues = RetinueController::Instance();
    retinues.RequestAscendRetinueData(retinues.GetAllRetinueData()[0]->UID, {}, {StuffFactory::GenerateFodder(24, 1)});
    game.Settle();
    EXPECT_FALSE(isLit(RPath::HasRetinueCanAscend));
    WeaponController& weapons = WeaponController::Instance();
    weapons.RequestAscendWeapon(weapons.GetWeapons()[0]->UID, {}, {StuffFactory::GenerateFodder(21, 1)});
    game.Settle();
    EXPECT_FALSE(isLit(RPath::HasWeaponCanAscend));
}

} // namespace
} // namespace client
