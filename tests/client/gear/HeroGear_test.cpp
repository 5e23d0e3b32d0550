// The screens on which a hero's equipment, weapons, stones and talents are improved, played with taps.
#include "client/features/heroes/equipment/EquipStrengthenRules.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentStrengthenController.h"
#include "client/features/heroes/equipment/views/EquipmentBagView.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/views/AbilityFocusView.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentSetData.h"
#include "client/features/heroes/talents/views/PublicTalentPage.h"
#include "client/features/heroes/talents/views/TalentView.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/support/GameTest.h"
#include "config/records/WeaponDefine.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

using HeroGearTest = AdvancedTest;

TEST_F(HeroGearTest, APieceIsPutOnFromTheBagAndTakenOffAgain) {
    const int32_t hero = HeroController::Instance().FightHeroID();
    game.Command("give $player Equip 1000001 1"); // a helmet
    game.Tap("BtnHero");
    game.Run(1);
    game.Tap("BtnEquip");
    game.Tap("EquipmentTab/Helmet");
    ASSERT_TRUE(game.IsOpen("EquipmentBagView"));
    game.Tap("ListBag/0");
    game.RefuseNext("AttachEquip");
    game.Tap("BtnMultiple");
    EXPECT_TRUE(game.IsOpen("EquipmentBagView"));
    game.Tap("BtnMultiple");
    EXPECT_FALSE(game.IsOpen("EquipmentBagView"));
    EXPECT_TRUE(EquipmentController::Instance().GetWearEquip(hero, config::EquipType::Helmet));

    game.Command("give $player Equip 1000001 1");
    game.Tap("EquipmentTab/Helmet");
    game.Tap("ListBag/0"); // beside the worn one
    const std::string takeOff = game.Text("WearEquipment/BtnMultiple");
    game.RefuseNext("DetachEquip");
    game.Tap("WearEquipment/BtnMultiple");
    EXPECT_EQ(game.Text("WearEquipment/BtnMultiple"), takeOff) << "it is still worn";
    game.Tap("WearEquipment/BtnMultiple");
    EXPECT_FALSE(EquipmentController::Instance().GetWearEquip(hero, config::EquipType::Helmet));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroGearTest, StrengtheningSpendsWhatWasPutInOnlyWhenTheServerAgrees) {
    EquipmentStrengthenController& strengthening = EquipmentStrengthenController::Instance();
    game.Command("give $player Fodder 4 500");
    const int64_t uid = EquipmentBagController::Instance().GetOwnAllEquip().front()->UniqueID;
    const auto piece = [uid] { return EquipmentBagController::Instance().GetOwnEquipByUid(uid); };
    const int32_t level = piece()->StrengthenLv;
    const int32_t gold = TokenController::Instance().GetToken(config::Token::Gold);
    EquipmentStrengthenView::Show(*piece());
    game.Settle();
    game.Tap("BtnStrengthen");
    EXPECT_EQ(game.RequestCount("StrengthenEquip"), 0) << "nothing was put in";

    game.Tap("BtnQuicklyRule");
    const std::vector<std::string> qualities = {"BtnOne", "BtnTwo", "BtnThree", "BtnFour", "BtnFive", "BtnSix"};
    for (size_t i = 0; i < qualities.size(); i++)
        EXPECT_EQ(dynamic_cast<const ui::Button&>(*game.Find("BtnQuicklyRule/" + qualities[i])).IsSelected(),
                  static_cast<size_t>(piece()->Quality()) == i);
    game.Tap("BtnQuicklyRule");

    game.Tap("BtnQuickly");
    const int32_t reached = strengthening.GetEquipStrengthenCurLevel();
    const int32_t price = strengthening.GetStrengthenCostGold();
    EXPECT_GT(reached, level);
    const float promised = EquipStrengthenRules::BasicAttributeAtLevel(*piece(), reached);
    game.RefuseNext("StrengthenEquip");
    game.Tap("BtnStrengthen");
    EXPECT_FALSE(strengthening.StrengthenMats.empty());
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gold), gold);

    game.Tap("BtnStrengthen");
    game.Run(1.5);
    EXPECT_EQ(piece()->StrengthenLv, reached);
    EXPECT_NEAR(piece()->ValueAttributeList[0].Value(), promised, 0.01f * promised);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gold), gold - price);
    EXPECT_TRUE(game.IsOpen("EquipmentStrengthenSuccessPopup"));

    // The forecast for a piece that was strengthened before.
    game.PressBack();
    game.Tap("BtnQuickly");
    const float next =
        EquipStrengthenRules::BasicAttributeAtLevel(*piece(), strengthening.GetEquipStrengthenCurLevel());
    EXPECT_GT(next, piece()->ValueAttributeList[0].Value());
    game.Tap("BtnStrengthen");
    if (game.IsOpen("MessageBoxView"))
        game.Tap("MessageBoxView/btnYes"); // the last scrap may be worth more than needed
    game.Run(1.5);
    EXPECT_NEAR(piece()->ValueAttributeList[0].Value(), next, 0.01f * next);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroGearTest, ThePageListsEachAttributeThatThePieceWillHaveAtItsCap) {
    game.Command("give $player Fodder 4 100000");
    game.Command("give $player Equip 1 1"); // far from the highest cap
    const int64_t uid = EquipmentBagController::Instance().GetOwnAllEquip().back()->UniqueID;
    const auto piece = [uid] { return EquipmentBagController::Instance().GetOwnEquipByUid(uid); };
    EquipmentStrengthenView::Show(*piece());
    game.Settle();
    const auto& list = dynamic_cast<const ui::List&>(*game.Find("EquipmentStrengthenView/ListAddAttr"));
    const int listed = list.NumItems();
    EXPECT_LT(listed, 4);
    while (!piece()->IsMaxStrengthen()) {
        const size_t before = piece()->ValueAttributeList.size();
        game.Tap("BtnQuickly");
        game.Tap("BtnStrengthen");
        if (game.IsOpen("MessageBoxView")) game.Tap("MessageBoxView/btnYes");
        game.Run(1.5);
        game.BackOutUntil([&] { return !game.IsOpen("EquipmentStrengthenSuccessPopup"); });
        if (const size_t now = piece()->ValueAttributeList.size(); now > before)
            EXPECT_TRUE(
                list.GetChildAt(static_cast<int>(now) - 2)->AsComponent()->GetTransition("AnimUnlock")->IsPlaying())
                << "a new attribute is marked once its pop-up is closed";
    }
    EXPECT_EQ(piece()->ValueAttributeList.size(), static_cast<size_t>(listed) + 1);
}

TEST_F(HeroGearTest, AHeldMaterialStopsAtWhatIsOwnedAndALockedPieceStaysOut) {
    EquipmentStrengthenController& strengthening = EquipmentStrengthenController::Instance();
    game.Command("give $player Equip 1000001 2");
    const Ref<EquipData> spare = EquipmentBagController::Instance().GetOwnAllEquip().back();
    EquipmentController::Instance().RequestLockEquip(*spare, true);
    game.Settle();
    const auto other = EquipmentBagController::Instance().GetOwnAllEquip(
        [&](const EquipData& piece) { return piece.PartType == spare->PartType && &piece != spare.Get(); });
    const Ref<StuffData> cloth = StuffFactory::GenerateFodder(4, 0);
    const int32_t owned = ItemUtility::GetOwnNum(*cloth);
    EquipmentStrengthenView::Show(*other[0]);
    game.Settle();
    game.Hold("ListMat/0/BtnClick", 6);
    const int32_t held = strengthening.SelectedMaterialNum(*cloth);
    EXPECT_GT(held, 5);
    EXPECT_LE(held, owned);
    EXPECT_FALSE(strengthening.IsLongPressState);
    game.Tap("ListMat/0/BtnCancel");
    EXPECT_EQ(strengthening.SelectedMaterialNum(*cloth), held - 1);

    const auto& bag = strengthening.StrengthenBag;
    const auto place = std::ranges::find_if(bag, [&](const auto& stuff) { return stuff->UID == spare->UniqueID; });
    ASSERT_NE(place, bag.end());
    game.Tap("ListMat/" + std::to_string(place - bag.begin()) + "/BtnClick");
    EXPECT_EQ(strengthening.SelectedMaterialNum(*spare), 0);

    // Closing the screen while the server works doesn't lose the reply.
    strengthening.RequestStrengthen(*other[0], {});
    UIManager::Instance().Close<EquipmentStrengthenView>();
    game.Settle();
    EXPECT_EQ(ItemUtility::GetOwnNum(*cloth), owned - held + 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroGearTest, MaterialsThatFillAPieceExactlyAreUsedUpWithoutAQuestion) {
    EquipmentStrengthenController& strengthening = EquipmentStrengthenController::Instance();
    game.Command("give $player Fodder 4 10000");
    const int64_t uid = EquipmentBagController::Instance().GetOwnAllEquip().front()->UniqueID;
    const auto piece = [uid] { return EquipmentBagController::Instance().GetOwnEquipByUid(uid); };
    EquipmentStrengthenView::Show(*piece());
    game.Settle();
    const Ref<Fodder> cloth = StuffFactory::GenerateFodder(4, 1);
    const int64_t missing = strengthening.GetEquipMaxLevelExp() - strengthening.CalculateCurrentEquipTotalExp();
    ASSERT_EQ(missing % cloth->Exp(), 0);
    strengthening.AddMaterial(*cloth, static_cast<int32_t>(missing / cloth->Exp()));
    game.Tap("BtnStrengthen");
    EXPECT_FALSE(game.IsOpen("MessageBoxView")) << "no experience is lost";
    EXPECT_TRUE(piece()->IsMaxStrengthen());
}

TEST_F(HeroGearTest, AStrengthenedPieceIsNamedBeforeItIsUsedUp) {
    EquipmentStrengthenController& strengthening = EquipmentStrengthenController::Instance();
    EquipmentBagController& bag = EquipmentBagController::Instance();
    game.Command("give $player Fodder 4 500");
    game.Command("give $player Equip 1000001 2");
    const int64_t grown = bag.GetOwnAllEquip().back()->UniqueID;
    const int64_t target = (*std::prev(bag.GetOwnAllEquip().end(), 2))->UniqueID;
    EquipmentStrengthenView::Show(*bag.GetOwnEquipByUid(grown));
    game.Settle();
    strengthening.AddMaterial(*StuffFactory::GenerateFodder(4, 0), 100);
    game.Tap("BtnStrengthen"); // cloth needs no question
    game.Run(1.5);
    game.ReturnToHall();

    EquipmentStrengthenView::Show(*bag.GetOwnEquipByUid(target));
    game.Settle();
    strengthening.AddMaterial(*bag.GetOwnEquipByUid(grown), 1);
    game.Tap("BtnStrengthen");
    const std::string question = game.Text("MessageBoxView/txtContent");
    EXPECT_NE(question.find(bag.GetOwnEquipByUid(grown)->Name()), std::string::npos) << question;
    game.Tap("MessageBoxView/btnNo");
    EXPECT_TRUE(bag.GetOwnEquipByUid(grown));
}

TEST_F(HeroGearTest, UsedUpPiecesLeaveNoMarksOnTheirSlots) {
    game.Command("give $player Equip 1000001 4");
    const Ref<EquipData> piece =
        EquipmentBagController::Instance().GetOwnAllEquipByEquipType(config::EquipType::Helmet)[0];
    EquipmentStrengthenView::Show(*piece);
    game.Settle();
    const auto& bag = EquipmentStrengthenController::Instance().StrengthenBag;
    for (size_t i = 0; i < bag.size(); i++)
        if (bag[i]->Type == config::GoodsType::Equip) game.Tap("ListMat/" + std::to_string(i) + "/BtnClick");
    game.Tap("BtnStrengthen");
    if (game.IsOpen("MessageBoxView")) game.Tap("MessageBoxView/btnYes");
    game.Run(2);
    ASSERT_EQ(game.RequestCount("StrengthenEquip"), 1);
    for (const Ref<ui::Element>& child : dynamic_cast<ui::List&>(*game.Find("ListMat")).Children()) {
        const auto& slot = dynamic_cast<const ui::General::UI_CultivateCom&>(*child);
        EXPECT_EQ(slot.m_CtrlTake->SelectedIndex(), 0) << "nothing is put in now";
    }
}

TEST_F(HeroGearTest, TheQuickSelectionStopsAtTheNextAttributeAndAtThePlayersGold) {
    EquipmentStrengthenController& strengthening = EquipmentStrengthenController::Instance();
    const Ref<EquipData> piece = EquipmentBagController::Instance().GetOwnAllEquip().front();
    strengthening.CurrentStrengthenEquip = piece;
    ASSERT_TRUE(strengthening.QuickPut(config::Quality::Legendary));
    EXPECT_EQ(strengthening.GetEquipStrengthenCurLevel(), 4) << "the level that brings an attribute";
    const int32_t price = strengthening.GetStrengthenCostGold();

    strengthening.StrengthenMats.clear();
    TokenController::Instance().SetToken(config::Token::Gold, price / 3);
    strengthening.QuickPut(config::Quality::Legendary);
    EXPECT_LE(strengthening.GetStrengthenCostGold(), price / 3);
    strengthening.Clear();
}

TEST_F(HeroGearTest, ATalentIsActivatedAndTakenBack) {
    const auto hero = HeroController::Instance().GetFightHeroData();
    game.Command("give $player Fodder 31 50");
    const int32_t activated = hero->ActiveTalentNum();
    TalentView::Show(hero->ID);
    game.Settle();
    const auto lines = [&](int cell) {
        std::string shown;
        for (const std::string_view side : {"Up", "Right", "Down", "Left"}) {
            const auto talent = game.Find(Format("TalentTreeCom/list/{0}", cell))->AsComponent();
            if (talent->GetController(Format("ctrl{0}", side))->SelectedIndex() == 1) shown += Format("{0} ", side);
        }
        return shown;
    };
    EXPECT_EQ(lines(1), "Down "); // the first talent, from which two others branch off
    EXPECT_EQ(lines(3), "Right Down ");
    EXPECT_EQ(lines(5), "Down Left ");
    if (!game.Find("BtnActivate")) game.Tap("TalentTreeCom/list/3");
    game.RefuseNext("ActivateTalent");
    game.Tap("BtnActivate");
    EXPECT_EQ(hero->ActiveTalentNum(), activated);
    game.Tap("BtnActivate");
    EXPECT_EQ(hero->ActiveTalentNum(), activated + 1);
    game.Run(2); // the show that tells of it
    game.PressBack();
    game.Tap("talentInfo/BtnReset");
    ASSERT_TRUE(game.IsOpen("ResetPreviewBox"));
    // The missing reset fodder is bought with gems, which a refusal doesn't take.
    const int32_t gems = TokenController::Instance().GetToken(config::Token::Gem);
    game.RefuseNext("ResetTalent");
    game.Tap("ConfirmResetBtn");
    if (game.IsOpen("GeneralPurchasePopupView")) game.Tap("btnPurchase");
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems);
    game.Tap("ConfirmResetBtn");
    if (game.IsOpen("GeneralPurchasePopupView")) game.Tap("btnPurchase");
    EXPECT_EQ(hero->ActiveTalentNum(), activated);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroGearTest, ASharedTalentIsActivatedOnItsPage) {
    game.Command("give $player Fodder 31 50");
    PublicTalentController& talents = PublicTalentController::Instance();
    game.Tap("BtnPublicTalent");
    game.Run(1);
    const int32_t activated = talents.GetActivatedNum(TalentSizeFilter::All);
    const auto& nodes = talents.TalentSetData()->NodeDataList();
    const TalentNodeData& open = **std::ranges::find_if(nodes, &TalentNodeData::CanActivateNow);
    ui::Element* cell = nullptr;
    const auto list = dynamic_cast<ui::List*>(game.Find("PublicTalentPage/List"));
    for (const Ref<ui::Element>& line : list->Children())
        if (const auto* row = dynamic_cast<const ui::PublicTalent::UI_TalentLine*>(line.Get()))
            if (const auto found = row->GetTalentSetByID(open.ID)) cell = found;
    ASSERT_TRUE(cell) << "the page shows the lowest talents first";
    game.Tap(*cell);
    game.RefuseNext("ActivateTalent");
    game.Tap("TalentInfo/BtnActivate");
    EXPECT_EQ(talents.GetActivatedNum(TalentSizeFilter::All), activated);
    game.Tap("TalentInfo/BtnActivate");
    EXPECT_EQ(talents.GetActivatedNum(TalentSizeFilter::All), activated + 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroGearTest, AnEmptySlotShowsNothingOfTheSlotBefore) {
    const auto bars = [&] { return dynamic_cast<ui::List&>(*game.Find("AbilityFocusView/topBarListe")).NumChildren(); };
    const auto hero = HeroController::Instance().GetFightHeroData();
    ASSERT_EQ(hero->AmuletStoneUID(), 0);
    AbilityFocusView::Show(hero->ID, AscendPart::Weapon);
    game.Settle();
    EXPECT_EQ(bars(), 2) << "gold and whetstones";
    AbilityFocusView::Show(hero->ID, AscendPart::Amulet);
    game.Settle();
    EXPECT_EQ(bars(), 1);
    game.Tap("ListBagStuff/0");
    EXPECT_EQ(bars(), 2);
}

TEST_F(HeroGearTest, TheButtonForSeveralLevelsTellsHowFarItGoesAndWhatItCosts) {
    const auto hero = HeroController::Instance().GetFightHeroData();
    const Ref<Weapon> weapon = hero->CurEquippedWeapon();
    const int32_t fodder = weapon->WeaponDefine()->GrowCostFodderID;
    game.Command(Format("give $player Fodder {0} 30", fodder));
    AbilityFocusView::Show(hero->ID, AscendPart::Weapon);
    game.Settle();
    const std::string level = game.Text("ListBtn/TxtAscend");
    const std::string cost = game.Text("ListBtn/TxtCost1");
    const int32_t owned = FodderController::Instance().GetCount(fodder);
    game.Tap(*game.Find("ListBtn/TxtAscend")->Parent());
    EXPECT_EQ(level, Format("强化到 {0} 级", weapon->StrengthenLevel));
    EXPECT_EQ(cost, std::to_string(owned - FodderController::Instance().GetCount(fodder)));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HeroGearTest, AWeaponIsChosenFromTheBag) {
    const auto hero = HeroController::Instance().GetFightHeroData();
    const int64_t before = hero->CurEquippedWeaponUID();
    AbilityFocusView::Show(hero->ID, AscendPart::Weapon);
    game.Settle();
    const auto sorted = AbilityFocusView::SortWeapon(hero->ID, WeaponController::Instance().GetWeapons(),
                                                     WeaponController::Instance().Model().WeaponSortType());
    const auto useless = std::ranges::find_if(
        sorted, [&](const auto& weapon) { return !HeroDataHelper::CanEquipWeapon(hero.Get(), weapon.Get()); });
    game.Tap("ListBagStuff/" + std::to_string(useless - sorted.begin()));
    game.Tap("BtnCompare");
    game.Tap("GeneralCompareView/BtnReplace");
    EXPECT_EQ(game.RequestCount("WeaponTakeOn"), 0);
    EXPECT_TRUE(game.Shows("不会用"));
    game.PressBack();

    const auto other = std::ranges::find_if(sorted, [&](const auto& weapon) { return weapon->UID != before; });
    const int64_t chosen = (*other)->UID;
    game.Tap("ListBagStuff/" + std::to_string(other - sorted.begin()));
    game.RefuseNext("WeaponTakeOn");
    game.Tap("BtnReplace");
    EXPECT_EQ(hero->CurEquippedWeaponUID(), before);
    game.Tap("BtnReplace");
    EXPECT_EQ(hero->CurEquippedWeaponUID(), chosen);
    EXPECT_FALSE(game.IsOpen("AbilityFocusView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace client
