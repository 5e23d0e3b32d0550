// A player raises a new hero and everything that the hero carries, by touch alone, and takes the hero into the next
// run.
#include "BattleAttributes.h"
#include "client/features/heroes/ascension/views/AscendBag.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/support/HeadlessRuns.h"

namespace client {
namespace {

// The helpers act on one running game, so a step starts from the view that the step before left
// open. Hero() looks hero 3 up again at each call.
struct NewHeroTest : AdvancedTest {
    static HeroData& Hero() { return *HeroController::Instance().GetHeroData(3); }

    void OpenHeroPage() {
        game.ReturnToHall();
        game.Tap("BtnHero");
        game.Run(1);
    }
    // An empty text means that client and server hold the same. A difference ends this helper
    // through ASSERT_EQ but not the test that called it, and the hero page is then not opened for
    // the next section.
    void ExpectServerAgrees(std::string_view what) {
        ASSERT_EQ(game.HoldingsDifferences(), "") << what;
        OpenHeroPage();
    }
    // Answers questions and closes results until the view is in front again.
    void ComeBackTo(NamedView view) {
        const auto isInFront = [&] {
            return UIManager::Instance().PeekUI().Get() == UIManager::Instance().GetUI(view);
        };
        // The question doesn't come up in each case, so it is answered if it is there. The two
        // seconds let the result arrive before the front view is compared.
        if (game.IsOpen("MessageBoxView")) game.Tap("MessageBoxView/btnYes");
        game.Run(2);
        EXPECT_TRUE(isInFront() || game.BackOutUntil(isInFront));
    }
    void TapItem(int64_t uid) {
        using Bag = ui::SkillStoneCultivation::UI_AscendBag;
        Bag& bag = *dynamic_cast<Bag*>(game.Find("AscendMainView/Bag"));
        // The bag lists its units of fodder before its items, so an item's place in the widget is
        // its index plus FodderUnits(). With 4 units of fodder, the item at index 2 stands at
        // place 6.
        const auto found = std::ranges::find(bag.ListedItems(), uid, [](const auto& one) { return one->Stuff->UID; });
        const auto place = static_cast<int>(found - bag.ListedItems().begin()) + bag.FodderUnits();
        ASSERT_TRUE(bag.m_ListBag->ScrollToView(place));
        game.Tap(*bag.m_ListBag->GetItem(place));
        game.Run(0.6);
    }
    // With general fodder alone.
    void Ascend(int64_t uid) {
        TapItem(uid);
        // The material slots are those of the item that TapItem has just chosen, so they are
        // counted after it. Fodder fills the first places of the bag, so 3 slots are filled by
        // taps on the places 0, 1 and 2.
        const int needed = dynamic_cast<ui::List&>(*game.Find("AscendMainView/ListMaterial")).NumItems();
        for (int unit = 0; unit < needed; unit++) game.Tap(Format("AscendMainView/ListBag/{0}", unit));
        game.Tap("BtnAscend");
        ComeBackTo("AscendMainView");
    }
    // Needs the card with BtnReset to be open and ends on AbilityFocusView, where the next step on
    // the card can follow.
    void Reset(std::string_view tab) {
        game.Tap("StuffInfo/BtnReset");
        game.Tap(Format("GeneralReturnView/{0}", tab));
        game.Tap("GeneralReturnView/BtnConfirm");
        ComeBackTo("AbilityFocusView");
    }
    // All that the card of a weapon or a stone offers. The last ascension stays within the quality.
    void Cultivate(int64_t uid, int ascensions, const std::function<Ref<IMorphable>()>& item) {
        const auto level = [&] { return AscendWrapper::Of(*item())->EnhanceLv(); };
        game.Tap("StuffInfo/ListBtn/0");
        EXPECT_EQ(level(), 2);
        Reset("BtnResetLevel");
        EXPECT_EQ(level(), 1);

        // The step is remembered because the checks below are relative: with 2 ascensions the item
        // must stand at step + 2, and at step + 1 after the reset of its quality.
        const int32_t step = item()->AscendID;
        game.Tap("BtnAscendEntry");
        for (int i = 0; i < ascensions; i++) Ascend(uid);
        EXPECT_EQ(item()->AscendID, step + ascensions);
        game.Tap("AscendMainView/BtnClose");
        if (item()->MorphID() != 0) {
            for (int morph = 1; morph <= 2; morph++) {
                game.Tap("StuffInfo/BtnTabMorph");
                game.Tap("StuffInfo/BtnMorph");
                ComeBackTo("AbilityFocusView");
                EXPECT_EQ(item()->MorphLv(), morph);
            }
            game.Tap("StuffInfo/BtnTabQuality"); // the card stays on the tab for morphs
            Reset("BtnResetMorph");
            EXPECT_FALSE(item()->IsMorphed());
        }
        Reset("BtnResetQuality");
        EXPECT_EQ(item()->AscendID, step + ascensions - 1);
        game.Tap("StuffInfo/ListBtn/1"); // as far as the player can pay
        // The level was reset to 1 above, so a value over 2 shows that this one tap bought several
        // levels.
        EXPECT_GT(level(), 2);
    }
};

// The order counts: each section before the fight ends with ExpectServerAgrees, which opens the
// hero page again for the next one, and the values compared in battle are the result of all that
// was raised on the way.
TEST_F(NewHeroTest, GoesToFightWithTheValuesThatThePageShowed) {
    OpenHeroPage();
    game.Tap("ListHero/2");
    game.Tap("BtnActivate");
    game.Tap("BtnFightState");
    game.Tap("BtnImprove");
    for (int i = 0; i < 3; i++) game.Tap("BtnUpgrade");
    EXPECT_EQ(Hero().Level, 4);
    game.Tap("BtnAwaken");
    game.Tap("AwakenMainView/BtnAwaken");
    EXPECT_EQ(Hero().AwakenedList.size(), 1u);
    game.Tap("AwakenMainView/BtnClose");
    game.Tap("ImproveTab/BtnTalent");
    game.Tap("TalentView/BtnActivate");
    EXPECT_EQ(Hero().ActiveTalentNum(), 1);
    ComeBackTo("TalentView");
    // The talent is reset and then activated a second time, so the reset is covered and the hero
    // still brings a talent into the fight.
    game.Tap("talentInfo/BtnReset");
    game.Tap("ConfirmResetBtn");
    ComeBackTo("TalentView");
    EXPECT_EQ(Hero().ActiveTalentNum(), 0);
    game.Tap("TalentView/BtnActivate");
    ComeBackTo("TalentView");
    ExpectServerAgrees("the hero");

    game.Command("give $player Equip 1000001 1"); // a helmet
    game.Tap("BtnEquip");
    game.Tap("EquipmentTab/Helmet");
    game.Tap("ListBag/0");
    game.Tap("BtnMultiple");
    const auto worn = [] { return EquipmentController::Instance().GetWearEquip(3, config::EquipType::Helmet); };
    ASSERT_TRUE(worn());
    game.Tap("EquipmentTab/Helmet");
    game.Tap("WearEquipment/BtnStrengthen");
    game.Tap("BtnQuickly");
    game.Tap("EquipmentStrengthenView/BtnStrengthen");
    ComeBackTo("EquipmentStrengthenView");
    EXPECT_GT(worn()->StrengthenLv, 0);
    ExpectServerAgrees("the equipment");

    // The equipped weapon changes when another is put on from the bag, so it is looked up at each
    // use.
    const auto weapon = [] { return Hero().CurEquippedWeapon(); };
    game.Tap("AttackCom/WeaponCom");
    game.Tap("ListBagStuff/0"); // the best one
    game.Tap("StuffInfo/ListBtn/0");
    EXPECT_EQ(weapon()->Quality(), config::Quality::Epic);
    game.Tap("AttackCom/WeaponCom");
    Cultivate(weapon()->UID, 1, [&] { return Ref<IMorphable>(weapon()); });
    ExpectServerAgrees("the weapon");

    const auto stone = [] { return Hero().GetEquippedSkillStoneByType(config::SkillStoneType::Smash); };
    game.Tap("SmashCom/StoneCom");
    game.Tap("ListBagStuff/0");
    game.Tap("StuffInfo/ListBtn/0");
    EXPECT_EQ(stone()->Quality(), config::Quality::Rare);
    game.Tap("SmashCom/StoneCom");
    Cultivate(stone()->UID, 2, [&] { return Ref<IMorphable>(stone().Get()); });
    game.Tap("StuffInfo/BtnResetEntry");
    game.Tap("ListAffix/0");
    game.Tap("ResetBag/ListBag/0");
    game.Tap("SkillStoneResetMainView/BtnReset");
    game.Run(3);
    game.Tap("BtnChooseNew");
    game.Tap("MessageBoxView/btnYes");
    game.Tap("SkillStoneResetMainView/BtnClose");
    EXPECT_FALSE(stone()->HasReplaceTemporaryInitialID());
    ExpectServerAgrees("the stone");

    game.Tap("BtnRetinue");
    game.Tap("ComMainSlot");
    game.Tap("ListSelector/0/BtnRetinueFight");
    const auto retinue = [] { return RetinueController::Instance().FightRetinue(); };
    ASSERT_TRUE(retinue());
    game.Tap("BtnRetinuieAscend");
    // BtnRetinuieAscend leads to the same AscendMainView, so the helper serves here too. Two
    // ascensions reach step 3, and the reset below takes back one.
    Ascend(retinue()->UID);
    EXPECT_EQ(retinue()->AscendID(), 2);
    Ascend(retinue()->UID);
    EXPECT_EQ(retinue()->AscendID(), 3);
    game.PressBack();
    game.Tap("ComMainSlot");
    game.Tap("GeneralRetinuePopup/BtnReturnMat");
    game.Tap("GeneralReturnView/BtnConfirm");
    ComeBackTo("RetinueMainView");
    EXPECT_EQ(retinue()->AscendID(), 2);
    ExpectServerAgrees("the retinue");

    // Numbers and texts are taken while the hero page is still open, since the text controls
    // belong to the page that ReturnToHall leaves.
    const AttributeUtility::Properties shown = AttributeUtility::GetPropertiesFromAll(3);
    const std::array texts{game.Text("AttrHP/TxtValue"), game.Text("AttrATK/TxtValue"), game.Text("AttrDEF/TxtValue")};
    game.ReturnToHall();
    game.Tap("BtnAdventure");
    game.Run(1);
    game.Tap("btnExplore");
    game.Tap("ListLevelItems/0");
    // This has to exist before the fight is started, and it stays until the end of the test. Its
    // callback moves the game on by a thirtieth of a second.
    HeadlessRuns runs([&] { game.Run(1.0 / 30); });
    game.Tap("BtnFight1_1");
    game.Tap("PopupDispatcher/BtnYes"); // the hero is weak for this level
    ExpectTheHallsAttributesInBattle(game, shown);
    using config::Attribute;
    const auto inBattle = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo()->VarietyProperty();
    // Maximum life comes ready from RealMaxHP, while attack and armour are a base times a scale.
    // An attack of 200 with a scale of 1.5 is 300 and must give the same text as the page did.
    const FP life = inBattle->GetExtra(battle::ExtraAttribute::RealMaxHP);
    const FP attack = inBattle->Get(Attribute::Attack) * inBattle->Get(Attribute::AttackScale);
    const FP armour = inBattle->Get(Attribute::Armor) * inBattle->Get(Attribute::ArmorScale);
    EXPECT_EQ(AttributeUtility::GetPropertyShowString(Attribute::MaxHP, life.ToFloat()), texts[0]);
    EXPECT_EQ(AttributeUtility::GetPropertyShowString(Attribute::Attack, attack.ToFloat()), texts[1]);
    EXPECT_EQ(AttributeUtility::GetPropertyShowString(Attribute::Armor, armour.ToFloat()), texts[2]);
}

} // namespace
} // namespace client
