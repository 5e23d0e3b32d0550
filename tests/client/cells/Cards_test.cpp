#include "battle/config/ConfigData.h"
#include "battle/rundata/RelicProto.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/EquipmentCards.h"
#include "client/features/heroes/cards/GeneralCompareView.h"
#include "client/features/heroes/cards/SkillStonePopup.h"
#include "client/features/heroes/cards/WeaponCards.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/cards/RelicCard.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/popups/GeneralNotePopup.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/popups/PopupEvents.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/support/GameTest.h"
#include "client/support/SampleItems.h"
#include "client/support/ShownRun.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

namespace client {
namespace {

using CardsTest = AdvancedTest;

template <class Card>
Ref<Card> CardOnScreen() {
    const auto card = ui::Package::Create<Card>();
    ui::Root::Inst().AddChild(card);
    return card;
}

TEST_F(CardsTest, TheBagCardEnhancesAndShowsTheNewValues) {
    const auto card = CardOnScreen<ui::General::UI_SkillStonePopup>();
    const Ref<Weapon> weapon = HeroController::Instance().GetFightHeroData()->CurEquippedWeapon();
    const int32_t level = weapon->StrengthenLevel;
    card->RefreshInBagType(weapon);
    const std::string before = game.Text("ListAttributes/0/TxtNum");

    game.RefuseNext("WeaponStrengthen");
    game.Tap("ListBtn/1");
    EXPECT_EQ(weapon->StrengthenLevel, level);
    game.Tap("ListBtn/2");
    game.Run(1);
    EXPECT_GT(weapon->StrengthenLevel, level);
    EXPECT_TRUE(game.Text("TxtEnhanceLv").starts_with(Format("{0}/", weapon->StrengthenLevel)));
    EXPECT_NE(game.Text("ListAttributes/0/TxtNum"), before);

    game.Tap("ListBtn/3");
    EXPECT_TRUE(game.IsOpen("GeneralCompareView"));
    card->Dispose();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(CardsTest, TheMorphTabOffersTheMorphOnlyToTheOwnerAndGivesTheButtonsBack) {
    const auto card = CardOnScreen<ui::General::UI_SkillStonePopup>();
    const Ref<StuffData> weapon = SampleItems::MorphableWeapon();
    card->RefreshInBagType(weapon);
    EXPECT_FALSE(game.Find("LoaderEquippedHero"));
    game.Tap("BtnTabMorph");
    EXPECT_TRUE(game.Find("BtnMorph"));
    card->RefreshInBagType(weapon);
    EXPECT_TRUE(game.Find("BtnMorph"));
    game.Tap("BtnTabQuality");
    EXPECT_FALSE(game.Find("BtnMorph"));
    EXPECT_TRUE(game.Find("ListUpgradeConsume"));

    card->RefreshNotInBagType(weapon, ui::General::UI_SkillStonePopup::ButtonTypes(), true);
    game.Tap("BtnTabMorph");
    EXPECT_FALSE(game.Find("BtnMorph"));
    card->Dispose();
}

TEST_F(CardsTest, ASourceLinkLeadsToItsOfferAndClosesTheCard) {
    GoodsPopupView::Show(*StuffFactory::GenerateFodder(11, 1));
    game.Tap("listJump/0");
    EXPECT_TRUE(game.IsOpen("GeneralPurchasePopupView"));
    EXPECT_FALSE(game.IsOpen("GoodsPopupView"));
}

TEST_F(CardsTest, AMaterialSlotShowsItsShortfallAndAddsWhileItIsHeld) {
    const auto slot = CardOnScreen<ui::General::UI_CultivateCom>();
    slot->SetXY(400, 800);
    const Ref<StuffData> material = StuffFactory::GenerateFodder(4, 5);
    slot->RefreshAsMorphMat(material, 3);
    EXPECT_EQ(game.Text("TxtFodderMultipleNum"), "3/5");
    slot->RefreshAsTransformMat(material, 0, 0, false);
    EXPECT_EQ(game.Text("TxtFodderNum"), "5");

    int32_t added = 0;
    slot->RefreshByEquipmentStrengthenBag(material, [&](StuffData*, int32_t count) { added += count; });
    game.Tap("BtnClick");
    EXPECT_EQ(added, 1);
    game.Hold("BtnClick", 3);
    const int32_t onRelease = added;
    game.Run(2);
    EXPECT_GT(onRelease, 3);
    EXPECT_EQ(added, onRelease);
    slot->Dispose();
}

TEST_F(CardsTest, ALockChangesOnlyWhenTheServerAgrees) {
    const auto expectLock = [&](const char* message, ui::Button& button, const bool& isLocked) {
        const bool wasLocked = isLocked;
        game.RefuseNext(message);
        game.Tap(button);
        EXPECT_EQ(isLocked, wasLocked) << message;
        EXPECT_EQ(button.IsSelected(), wasLocked) << message;
        game.Tap(button);
        EXPECT_NE(isLocked, wasLocked) << message;
        EXPECT_NE(button.IsSelected(), wasLocked) << message;
    };
    const Ref<SkillStone> stone = SkillStoneController::Instance().GetAllSkillStones().back();
    const auto stoneCard = CardOnScreen<ui::General::UI_SkillStonePopup>();
    stoneCard->RefreshInBagType(stone);
    expectLock("LockSkillStone", *stoneCard->m_BtnLocker, stone->IsLock);
    stoneCard->RefreshInBagType(WeaponController::Instance().GetWeapons().back().Get());
    EXPECT_FALSE(stoneCard->m_BtnLocker->IsShown()); // weapons have no lock
    stoneCard->Dispose();

    const Ref<EquipData> piece = EquipmentBagController::Instance().GetOwnAllEquip().back();
    const auto pieceCard = CardOnScreen<ui::General::UI_EquipmentPopupItem>();
    pieceCard->Refresh(*piece, false, false);
    expectLock("LockEquip", *pieceCard->m_BtnLock, piece->IsLocked);
    pieceCard->Dispose();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(CardsTest, APieceIsPutOnAndTakenFromAnotherHeroAfterAQuestion) {
    const EquipmentBagController& bag = EquipmentBagController::Instance();
    const Ref<EquipData> piece = bag.GetOwnAllEquip([&](const EquipData& one) { return !bag.GetWearerID(one); }).at(0);
    for (const int32_t heroID : {1, 2}) {
        HeroController::Instance().SetCurSelectedHero(heroID);
        const auto card = CardOnScreen<ui::General::UI_EquipmentPopupItem>();
        card->Refresh(*piece, true, false);
        game.Tap("BtnMultiple");
        card->Dispose();
        if (heroID == 2) game.Tap("btnYes");
        EXPECT_EQ(bag.GetWearerID(*piece), heroID);
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(CardsTest, TheWeaponBlockShowsThePriceOfTheNextLevelAndTheWearer) {
    const auto block = Make<ui::Component>();
    for (const char* name : {"CtrlEquipped", "CtrlShowResetBtn"})
        block->AddController(Make<ui::Controller>(name, std::vector<std::string>{"off", "on"}));
    const auto add = [&](const char* name, const Ref<ui::Element>& member) { block->AddChild(member)->SetName(name); };
    add("ComWeaponIcon", ui::Package::Create("General", "CultivateCom"));
    add("ComQuality", ui::Package::Create("General", "ComQuality"));
    add("BtnReset", ui::Package::Create("General", "BtnCompare"));
    add("ComAttr", ui::Package::Create("General", "ComAttr"));
    add("TxtWeaponName", Make<ui::TextField>());
    add("TxtWeaponType", Make<ui::TextField>());
    add("LoaderEquippedHero", Make<ui::Loader>());
    add("ListUpgradeConsume", Make<ui::List>());
    ui::Root::Inst().AddChild(block);
    const auto info = ComponentDecorator::Create<WeaponInfoDecorator>(block);
    const auto costs = block->GetChild<ui::List>("ListUpgradeConsume");

    const Ref<Weapon> worn = HeroController::Instance().GetFightHeroData()->CurEquippedWeapon();
    info->Refresh(worn->UID);
    EXPECT_EQ(game.Text("TxtWeaponName"), worn->Name());
    EXPECT_EQ(block->GetController("CtrlEquipped")->SelectedIndex(), 1);
    EXPECT_EQ(costs->NumChildren(), 2);
    EXPECT_EQ(game.Find("ComAttr/ListAffixes")->AsComponent()->NumChildren(), std::ssize(worn->AffixesIDs()));

    info->Refresh(
        *Make<Weapon>(11, 0, WeaponData::LogicMaxStrengthenLevel(), WeaponData::MaxAscendID(), 0, false, false));
    EXPECT_EQ(block->GetController("CtrlEquipped")->SelectedIndex(), 0);
    EXPECT_EQ(costs->NumChildren(), 0);
    block->Dispose();
}

TEST_F(CardsTest, AHeldRelicShowsItsRolledAttributeOnlyFromAWholePointOn) {
    ShownRun run(game);
    const auto card = CardOnScreen<ui::General::UI_EquipmentProperty_relic>();
    const auto relic = Make<battle::RelicProto>();
    relic->SetCfg(battle::ConfigData().GetRelicByID(11));
    relic->Attribute = config::Attribute::MaxHP;
    const auto shownValue = [&](FP value) {
        relic->AttributeParam = value;
        card->RefreshUI(*relic);
        return game.Find("SecondaryPropertyList_relic") ? game.Text("SecondaryPropertyList_relic/0/desc") : "hidden";
    };
    EXPECT_EQ(shownValue(FP(12)), "+12");
    EXPECT_EQ(shownValue(FP(1) / FP(2)), "hidden");
    EXPECT_EQ(shownValue(FP(-3)), "-3");
    EXPECT_FALSE(game.Find("txtTriggerCount"));
    card->Dispose();
    run.Leave();
}

TEST_F(CardsTest, ARetinueLeavesItsSlotOnlyWhenTheServerAgrees) {
    const auto fighter = RetinueController::Instance().GetAllRetinueData().back();
    RetinueController::Instance().RequestRetinueFight(0, *fighter);
    game.Settle();
    GeneralRetinuePopup::Show(*fighter, 0, true, true);
    game.RefuseNext("SetRetinue");
    game.Tap("ListBtn/0");
    EXPECT_TRUE(fighter->IsFightRetinue());
    game.Tap("ListBtn/0");
    EXPECT_FALSE(fighter->IsFightRetinue());
    EXPECT_FALSE(game.IsOpen("GeneralRetinuePopup"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(CardsTest, TheComparisonOffersToReplaceOnlyOnRequest) {
    const Ref<StuffData> other = SampleItems::MorphableWeapon();
    GeneralCompareView::ShowFightHeroStuffCompareTo(*other);
    int replaced = 0;
    HeroController::Instance().SendCmd(UICMD::TurnOnReplaceBtnInGeneralCompareView, Action([&] { replaced++; }));
    game.Tap("Right/BtnReplace");
    EXPECT_EQ(replaced, 1);
    game.PressBack();
    GeneralCompareView::ShowFightHeroStuffCompareTo(*other);
    game.Run(0.5);
    EXPECT_FALSE(game.Find("Right/BtnReplace"));
}

TEST_F(CardsTest, TheGoodsCardKeepsItsBottomEdgeOnlyForOneShowing) {
    const auto bottom = [&] {
        game.Run(0.3);
        const ui::Element* card = game.Find("GoodsMsgCom");
        return card->Y() + card->Height();
    };
    GoodsPopupView::Show(*StuffFactory::GenerateFodder(1, 1), true, 900);
    EXPECT_NEAR(bottom(), 900, 1);
    game.PressBack();
    GoodsPopupView::Show(*StuffFactory::GenerateFodder(1, 1));
    EXPECT_GT(bottom(), 1000);
}

TEST_F(CardsTest, ANoteSurvivesTheTapThatOpensItAndStaysOnTheScreen) {
    const auto term = CardOnScreen<ui::General::UI_BtnCompare>();
    term->SetXY(860, 300);
    term->OnClick().Set([](ui::EventContext& tap) { GeneralNotePopup::ShowNote("Burn", tap); });
    game.Tap(*term);
    const ui::Element* bubble = game.Find("ComNote");
    ASSERT_TRUE(bubble);
    EXPECT_NEAR(bubble->LocalToRoot().x + bubble->Width(), ui::Root::Inst().Width() - 20, 1);
    game.Tap("ComNote");
    EXPECT_TRUE(game.IsOpen("GeneralNotePopup"));
    term->OnClick().Clear();
    term->SetY(1200);
    game.Tap(*term);
    EXPECT_FALSE(game.IsOpen("GeneralNotePopup"));
    term->Dispose();
}

} // namespace
} // namespace client
