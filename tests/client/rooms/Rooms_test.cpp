#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RelicProto.h"
#include "battle/rundata/SkillProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/rooms/PlayBack.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/RunEvents.h"
#include "client/run/tracking/RoomCloseData.h"
#include "client/support/Elements.h"
#include "client/support/GameTest.h"
#include "client/support/KeeperRun.h"
#include "client/ui/battle/GameMainView.h"
#include "client/ui/battle/hud/WorldAnchor.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/battle/rooms/NPCDialogView.h"
#include "client/ui/battle/rooms/RunCurrencies.h"
#include "config/Global.h"
#include "config/enums/SkillSlot.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RelicDefine.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/files/Folders.h"
#include "platform/input/Devices.h"
#include "ui/BattleInside.h"

namespace client {
namespace {

using battle::GameCoreFacade;
using config::Token;

class RoomsTest : public AdvancedTest {
protected:
    static battle::RGPlayer& Me() { return *battle::RGDataManager::Instance().MyOwnPlayer(); }
    static int32_t Silver() { return RunTokens(Token::Silver); }
    static void SetSilver(int32_t amount) { KeeperRun::Give(Token::Silver, amount - Silver()); }
    static void SetDice(int32_t amount) { KeeperRun::Give(Token::Dice, amount - RunTokens(Token::Dice)); }
    static float Life() {
        return GameCoreFacade::Creature.GetPlayerCreatureInfo()->BasicProperty()->LifeRate().ToFloat();
    }
    static auto Offers() { return GameCoreFacade::RogueEvent.GetShowcaseGoodsList(0); }
    static size_t Affixes(config::SkillSlot slot) { return Me().GetSkill(slot)->Affixs.size(); }
    static bool Carries(const Ref<battle::RelicProto>& relic) { return std::ranges::count(Me().Relics, relic) > 0; }

    // Taps, and waits for the reply of the battle core.
    void Tap(std::string_view path) {
        game.Tap(path);
        game.Run(0.2);
    }
    void Answer(bool isYes) { Tap(isYes ? "MessageBoxView/btnYes" : "MessageBoxView/btnNo"); }
    void PressShoulder() {
        for (const bool isDown : {true, false}) {
            platform::Devices::ControllerButton(0, 4, isDown);
            game.Run(0.1);
        }
    }
    void PutRelic(int slot, int entry) {
        Tap(Format("showcaseList/{0}", slot));
        Tap(Format("RelicChooseView/list/{0}", entry));
        Tap("BtnChoose");
    }
    bool Closes(NamedView view) {
        return game.RunUntil([&] { return !game.IsOpen(view); }, 5);
    }
    bool Appears(std::string_view path) {
        return game.RunUntil([&] { return game.Find(path) != nullptr; }, 5);
    }
    template <class Record>
    void Collect(const Event<Record>& event, std::vector<Record>& records) {
        scope.Add(EventDispatcher::Listen(event, [&records](const Record& record) { records.push_back(record); }));
    }

    OwnerScope scope;
};

TEST_F(RoomsTest, TheShopSellsRerollsAndLendsOnce) {
    std::vector<CloseShopRecordData> records;
    Collect(EventDef::CloseShopUI, records);
    KeeperRun run(game, {KeeperRun::Shop});
    SetDice(1);
    run.Meet("RelicRoomView");
    EXPECT_FALSE(game.Find("GameMainView/topbar"));
    EXPECT_EQ(game.Text("txtFloor"), "1 / 9");

    const auto before = Offers();
    Tap("showcaseList/1/changeButton");
    EXPECT_NE(Offers()[1], before[1]);
    EXPECT_FALSE(game.Find("showcaseList/0/changeButton")); // no dice are left

    const auto offers = Offers();
    const int32_t price = std::stoi(game.Text("showcaseList/0/price/price"));
    SetSilver(price + 1);
    ui::Element* buy = game.Find("showcaseList/0/buyButton");
    buy->FireClick();
    buy->FireClick(); // before the core has answered
    game.Run(1.5);
    EXPECT_EQ(game.Text("txtSilver"), "1");
    EXPECT_EQ(Me().Relics.size(), 1u);
    EXPECT_TRUE(game.Find("showcaseList/0/txtSold"));
    const int32_t nextPrice = Offers()[2]->GetPrice(GameCoreFacade::Creature.GetPlayerCreatureInfo());
    EXPECT_LT(nextPrice, Offers()[2]->OriginPrice.ToInt()); // for the hero's perception
    EXPECT_EQ(game.Text("showcaseList/2/price/price"), std::to_string(nextPrice));

    Tap("showcaseList/2/buyButton");
    Answer(false);
    EXPECT_EQ(Silver(), 1);
    Tap("showcaseList/2/buyButton");
    Answer(true);
    ASSERT_TRUE(Closes("RelicRoomView"));
    EXPECT_LT(Silver(), 0);
    EXPECT_EQ(game.Text("GameMainView/txtSilver"), std::to_string(Silver()));
    ASSERT_EQ(records.size(), 1u);
    EXPECT_EQ(records[0].Cost, price + 1 - Silver());
    EXPECT_EQ(records[0].Selected2ID, offers[2]->RelicProto->Cfg()->ID);
    EXPECT_EQ(records[0].Dropped1ID, offers[1]->RelicProto->Cfg()->ID);
    EXPECT_EQ(records[0].Dropped2ID, 0);
    EXPECT_TRUE(Closes("NPCDialogView")); // with the keeper
}

// In a shared run the keeper waits for the others.
TEST_F(RoomsTest, AFarewellEndsThoughTheKeeperStays) {
    KeeperRun run(game, {KeeperRun::Shop});
    run.Meet("RelicRoomView");
    const auto args = Make<engine::Table>();
    args->Set("playerIndex", Me().PlayerIndex).Set("shopKeeper", GameCoreFacade::Creature.GetShopKeeperCreatureInfo(0));
    EventDispatcher::TriggerEvent(EventDef::RogueEvent, 0, battle::RogueEventStage::PurchasingFinished, args.Get());
    EXPECT_TRUE(game.IsOpen("NPCDialogView"));
    EXPECT_TRUE(Closes("NPCDialogView"));
}

TEST_F(RoomsTest, AShoulderButtonTakesAnOfferOfTheOpenKeeperOnly) {
    KeeperRun run(game, {KeeperRun::Shop});
    PressShoulder();
    run.Meet("RelicRoomView");
    SetSilver(1000);
    const size_t before = Me().Relics.size();
    PressShoulder();
    EXPECT_TRUE(Closes("RelicRoomView"));
    EXPECT_EQ(Me().Relics.size(), before + 1);
}

TEST_F(RoomsTest, AShoulderButtonDoesWhatATapOnTheOfferDoes) {
    KeeperRun run(game, {KeeperRun::Shop, KeeperRun::Healer, KeeperRun::Pillow});
    run.Meet("RelicRoomView");
    SetSilver(0);
    const size_t relics = Me().Relics.size();
    PressShoulder();
    PressShoulder(); // the question is open
    EXPECT_EQ(Silver(), 0);
    Answer(true);
    ASSERT_TRUE(Closes("RelicRoomView"));
    EXPECT_LT(Silver(), 0);
    EXPECT_EQ(Me().Relics.size(), relics + 1);

    run.SetLife(0.3f);
    run.Meet("HealRoomView");
    PressShoulder();
    EXPECT_GT(Life(), 0.3f);
    EXPECT_EQ(Me().Relics.size(), relics + 1);
    InputDispacher::FinishPurchasing(0);
    ASSERT_TRUE(Closes("HealRoomView"));

    run.Meet("SelectiveRoomView");
    PressShoulder();
    ASSERT_TRUE(Appears("BtnFinish"));
    game.Run(2);
    PressShoulder();
    EXPECT_TRUE(Closes("SelectiveRoomView"));
}

TEST_F(RoomsTest, ATaskBoardOverAKeeperBecomesTransparent) {
    KeeperRun run(game, {KeeperRun::Shop});
    const auto keeper = [] { return GameCoreFacade::Creature.GetShopKeeperCreatureInfo(0); };
    ASSERT_TRUE(game.RunUntil([&] { return keeper() && battle::GameEnvironment::IsInEventState(); }, 20));
    ui::Component& main = *UIManager::Instance().GetUI<GameMainView>()->ContentPanel();
    const auto board = main.GetChild("DpTaskBoardFolder");
    game.Run(0.1);
    EXPECT_EQ(board->Alpha(), 1);
    const Vector2 home = board->Position();
    board->SetPosition(WorldAnchor::ProjectHead(*keeper(), main) + Vector2{0, 20});
    game.Run(0.1);
    EXPECT_LT(board->Alpha(), 1);
    board->SetPosition(home);
    game.Run(0.1);
    EXPECT_EQ(board->Alpha(), 1);
}

TEST_F(RoomsTest, TheTallestKeeperSpeaksAboveTheHat) {
    KeeperRun run(game, {KeeperRun::Shop});
    run.Meet("RelicRoomView");
    const auto speech = UIManager::Instance().GetUI<NPCDialogView>()->ContentPanel();
    const Vector2 hat = WorldAnchor::ProjectHead(*GameCoreFacade::Creature.GetShopKeeperCreatureInfo(0), *speech);
    const auto box = speech->GetChild<ui::Component>("Dialog");
    EXPECT_LE(box->Y() + box->GetChild("bg")->Height(), hat.y);
}

TEST_F(RoomsTest, OnlyHeroesWhomAKeeperServesAreSentThere) {
    KeeperRun run(game, {KeeperRun::Shop});
    const auto isMarked = [] {
        const auto isMark = [](ui::Element* one) {
            return one->IsVisible() && one->As<ui::BattleInside::UI_Emoji_Mark_Ex>();
        };
        ui::Component& main = *UIManager::Instance().GetUI<GameMainView>()->ContentPanel();
        return std::ranges::any_of(Elements::ShownChildren(main), isMark);
    };
    ASSERT_TRUE(game.RunUntil([this] { return game.IsOpen("NPCDialogView"); }, 20));
    UIManager::Instance().Close<NPCDialogView>(); // the speech box is sign enough
    ASSERT_TRUE(game.RunUntil(isMarked, 5));
    const int32_t hero = std::exchange(Me().HeroID, config::Global::Define()->GhostHeroID);
    game.Run(0.1);
    EXPECT_FALSE(isMarked());
    Me().HeroID = hero;
    game.Run(0.1);
    EXPECT_TRUE(isMarked());
}

TEST_F(RoomsTest, TheHealerHealsForFreeThenForSilverAndGivesTheHealthyARelic) {
    std::vector<CloseDoctorData> records;
    Collect(EventDef::CloseDoctorUI, records);
    KeeperRun run(game, {KeeperRun::Healer, KeeperRun::WithComics});
    SetDice(1);
    run.Meet("HealRoomView");
    Tap("changeButton");
    const auto gift = Offers()[0]->RelicProto;
    Tap("buyButton");
    ASSERT_TRUE(Closes("HealRoomView"));
    EXPECT_TRUE(Carries(gift));

    run.SetLife(0.05f);
    SetSilver(25);
    run.Meet("HealRoomView");
    EXPECT_TRUE(game.HasLogged("漫画功能未开启")); // and the room went on without its comics
    Tap("cancelBtn");
    Answer(false);
    Tap("freeBtn");
    EXPECT_EQ(Silver(), 25);
    const float healed = Life();
    EXPECT_GT(healed, 0.3f);
    const int32_t price = std::stoi(game.Text("payBtn/price_1"));
    Tap("payBtn");
    EXPECT_EQ(Silver(), 25 - price);
    EXPECT_GT(Life(), healed);
    Tap("payBtn"); // for the last of the silver
    EXPECT_TRUE(Closes("HealRoomView"));
    ASSERT_EQ(records.size(), 2u);
    EXPECT_EQ(records[1].costSilverNum, 25);
}

TEST_F(RoomsTest, TheSwapperTakesExactlyTheRelicsInTheSlots) {
    std::vector<RelicChangeCloseData> records;
    Collect(EventDef::CloseRelicChange, records);
    KeeperRun run(game, {KeeperRun::Swapper});
    run.GiveRelics(3);
    SetSilver(100);
    const auto owned = Me().Relics;
    run.Meet("RelicChangeView");
    Tap("BtnBuy"); // with empty slots
    PutRelic(0, 0);
    PutRelic(0, 1); // the slot's own relic is listed first: owned[1] replaces owned[0]
    PutRelic(1, 0); // owned[2]
    PutRelic(2, 0); // owned[0] again
    Tap("showcaseList/2");
    Tap("BtnCancel");
    const int32_t price = std::stoi(game.Text("BtnBuy/price_1"));
    Tap("BtnBuy");
    ASSERT_TRUE(Appears("BtnGet"));
    EXPECT_EQ(Silver(), 100 - price);
    EXPECT_TRUE(Carries(owned[0]));
    EXPECT_FALSE(Carries(owned[1]) || Carries(owned[2]));
    EXPECT_FALSE(game.Find("showcaseList/2"));
    Tap("BtnGet");
    ASSERT_TRUE(Closes("RelicChangeView"));
    ASSERT_EQ(records.size(), 1u);
    EXPECT_EQ(records[0].changeRelicNum, 2);
}

TEST_F(RoomsTest, AWindowThatIsClosedFromOutsideTakesItsPopupsAlong) {
    KeeperRun run(game, {KeeperRun::Swapper, KeeperRun::Shop, KeeperRun::Shop});
    run.GiveRelics(1);
    run.Meet("RelicChangeView");
    Tap("showcaseList/0");
    ASSERT_TRUE(game.IsOpen("RelicChooseView"));
    InputDispacher::FinishPurchasing(0);
    EXPECT_TRUE(Closes("RelicChooseView"));

    run.Meet("RelicRoomView");
    SetSilver(1);
    Tap("showcaseList/0/buyButton");
    ASSERT_TRUE(game.IsOpen("MessageBoxView")); // buy on credit?
    InputDispacher::FinishPurchasing(0);
    EXPECT_TRUE(Closes("MessageBoxView"));
    EXPECT_EQ(Me().Relics.size(), 1u);

    run.Meet("RelicRoomView");
    SetSilver(1000);
    Tap("exit");
    ASSERT_TRUE(game.IsOpen("MessageBoxView"));
    EventDispatcher::TriggerEvent(EventDef::PlayerDieEvent, GameCoreFacade::Creature.GetPlayerCreatureInfo().Get());
    for (const NamedView view : {"RelicRoomView", "MessageBoxView", "NPCDialogView"}) EXPECT_TRUE(Closes(view)) << view;
}

TEST_F(RoomsTest, WeaponsAreEnchantedAndBought) {
    using enum config::SkillSlot;
    std::vector<SkillEnhanceType1CloseData> enchanted;
    std::vector<SkillEnhanceType2CloseData> bought;
    Collect(EventDef::CloseSkillEnhance1, enchanted);
    Collect(EventDef::CloseSkillEnhance2, bought);
    KeeperRun run(game, {KeeperRun::WeaponShop, KeeperRun::Enhancer});
    SetSilver(1000);
    SetDice(2);
    run.Meet("WeaponEnhanceView");
    Tap("showcaseList/0/ResetBtn");
    const auto offer = Offers()[0]->SkillProto;
    Tap("showcaseList/0/GetBtn");
    EXPECT_EQ(Me().GetSkill(offer->Slot)->Affixs, offer->Affixs);
    if (game.IsOpen("WeaponEnhanceView")) game.PressBack();
    game.Run(0.2);
    ASSERT_EQ(bought.size(), 1u);
    EXPECT_EQ(bought[0].selectedAffixe1, offer->Affixs.back());
    EXPECT_EQ(bought[0].selectedAffixe2, 0);

    run.Meet("WeaponEnhanceView");
    EXPECT_FALSE(game.Find("EnchantBtn"));
    int32_t enchantments = 0;
    for (; Affixes(Attack) < 3; enchantments++) {
        const size_t affixes = Affixes(Attack);
        Tap("showcaseList/0");
        Tap("EnchantBtn");
        ASSERT_EQ(Affixes(Attack), affixes + 1);
        Tap("WeaponEnhanceView/GetBtn");
    }
    Tap("showcaseList/0");
    Tap("ResetBtn");
    const int32_t silver = Silver();
    Tap("WeaponChangeButton");
    EXPECT_EQ(Silver(), silver);
    EXPECT_FALSE(game.Find("WeaponChangeButton")); // that was the last die
    SetSilver(-1);
    Tap("WeaponEnhanceView/GetBtn");
    ASSERT_TRUE(Closes("WeaponEnhanceView"));
    ASSERT_EQ(enchanted.size(), 1u);
    EXPECT_EQ(enchanted[0].enchantCountSlot1, enchantments);
}

TEST_F(RoomsTest, AFreeEnhancerCanBeLeftByTouchAfterItsGift) {
    KeeperRun run(game, {KeeperRun::FreeEnhancer});
    run.Meet("WeaponEnhanceView");
    EXPECT_FALSE(game.Find("exit"));
    Tap("showcaseList/0");
    Tap("EnchantBtn");
    Tap("WeaponEnhanceView/GetBtn");
    Tap("exit");
    EXPECT_TRUE(Closes("WeaponEnhanceView"));
}

TEST_F(RoomsTest, OnlyACustomerWhoGivesSomethingUpIsAskedBeforeLeaving) {
    const struct {
        const char* what;
        int32_t silver;
        bool buys, isAsked;
    } cases[] = {
        {"could buy", 1000, false, true},
        {"can't afford anything", 1, false, false},
        {"has bought", 1000, true, false},
    };
    KeeperRun run(game, {KeeperRun::Shop, KeeperRun::Shop, KeeperRun::Shop});
    for (const auto& visit : cases) {
        SCOPED_TRACE(visit.what);
        SetSilver(visit.silver);
        run.Meet("RelicRoomView");
        if (visit.buys) Tap("showcaseList/0/buyButton");
        ui::Element* exit = game.Find("exit");
        ASSERT_TRUE(exit);
        exit->FireClick();
        exit->FireClick(); // an impatient player
        game.Run(0.2);
        ASSERT_EQ(game.IsOpen("MessageBoxView"), visit.isAsked);
        if (visit.isAsked) Answer(true);
        EXPECT_TRUE(Closes("RelicRoomView"));
    }
}

TEST_F(RoomsTest, AFreeWeaponShopNamesNoPrices) {
    KeeperRun run(game, {KeeperRun::FreeWeaponShop});
    run.Meet("WeaponEnhanceView");
    Tap("showcaseList/0/goodsHold");
    EXPECT_FALSE(game.Find("showcaseList/0/price"));
    Tap("showcaseList/0/GetBtn");
    EXPECT_TRUE(Closes("WeaponEnhanceView"));
}

TEST_F(RoomsTest, ChoicesCheckTheirCostsAndCanRepeat) {
    std::vector<SelectiveRoomCloseData> records;
    Collect(EventDef::CloseSelectiveUI, records);
    KeeperRun run(game, {KeeperRun::RelicBuyer, KeeperRun::Pillow});
    run.GiveRelics(1);
    run.Meet("SelectiveRoomView");
    const int32_t silver = Silver();
    Tap("BtnChoice0");
    Tap("BtnBack");
    Tap("BtnChoice0");
    Tap("BtnGive"); // with an empty slot
    PutRelic(0, 0);
    Tap("BtnGive");
    ASSERT_TRUE(Appears("BtnFinish"));
    EXPECT_TRUE(Me().Relics.empty());
    EXPECT_GT(Silver(), silver);
    game.Run(3);
    EXPECT_EQ(game.Text("txtSilver"), std::to_string(Silver())); // after the coins' flight
    Tap("BtnFinish");
    Tap("BtnChoice0"); // no relic is left
    EXPECT_FALSE(game.Find("BtnGive"));
    InputDispacher::FinishPurchasing(0);
    ASSERT_TRUE(Closes("SelectiveRoomView"));

    run.SetLife(0.1f);
    run.Meet("SelectiveRoomView");
    Tap("BtnChoice2");
    game.Run(2);
    EXPECT_FALSE(game.Find("BtnFinish"));
    run.SetLife(1);
    Tap("BtnChoice2");
    EXPECT_NEAR(Life(), 0.85, 0.02);
    Tap("BtnFinish");
    ASSERT_TRUE(Closes("SelectiveRoomView"));
    ASSERT_EQ(records.size(), 2u);
    EXPECT_EQ(records[1].eventID, 1);
    EXPECT_EQ(records[1].optionIndex, 3);
}

// The hero reaches the keeper while the player still taps as in the fight.
TEST_F(RoomsTest, TapsOfAFightTakeNoOffer) {
    KeeperRun run(game, {KeeperRun::Pillow});
    SetSilver(100);
    int frame = 0;
    const auto tapOn = [&] { // five times a second
        constexpr Vector2 OnSecondOffer{540, 1430};
        if (frame % 6 == 0) Elements::Touch(TouchPhase::Began, OnSecondOffer);
        if (frame++ % 6 == 2) Elements::Touch(TouchPhase::Ended, OnSecondOffer);
    };
    const auto isOffering = [&] {
        tapOn();
        return game.IsOpen("SelectiveRoomView");
    };
    ASSERT_TRUE(run.PlayUntil(isOffering));
    for (int i = 0; i < 45; i++) {
        game.Step(1.0 / 30);
        tapOn();
    }
    EXPECT_EQ(Silver(), 100);
    EXPECT_TRUE(game.Find("BtnChoice1"));
}

TEST_F(RoomsTest, AChoiceWithoutTextsOrWithTooManyRelicsDoesNotTrapThePlayer) {
    std::vector<SelectiveRoomCloseData> records;
    Collect(EventDef::CloseSelectiveUI, records);
    KeeperRun run(game, {KeeperRun::SilentChoice, KeeperRun::Pillow});
    run.GiveRelics(7);
    run.Meet("SelectiveRoomView");
    Tap("BtnChoice0");
    game.Run(0.5);
    EXPECT_FALSE(game.Find("BtnGive"));
    Tap("BtnChoice1");
    Tap("BtnFinish");
    ASSERT_TRUE(Closes("SelectiveRoomView"));

    run.Meet("SelectiveRoomView");
    InputDispacher::FinishPurchasing(0); // as the core does when a race's countdown ends
    ASSERT_TRUE(Closes("SelectiveRoomView"));
    ASSERT_EQ(records.size(), 2u);
    EXPECT_EQ(records[1].optionIndex, 0);
}

TEST_F(RoomsTest, TheRelicsThatAChoiceGivesLeaveTheWayOnOpen) {
    KeeperRun run(game, {KeeperRun::RelicGiver});
    run.Meet("SelectiveRoomView");
    Tap("BtnChoice0");
    ASSERT_TRUE(Appears("RelicWnd/showcaseList/0"));
    game.Run(1);
    Tap("BtnFinish");
    EXPECT_TRUE(Closes("SelectiveRoomView"));
}

TEST_F(RoomsTest, ARelayGivesARelicToTheRightElementAndOtherwiseTheHeroRests) {
    KeeperRun run(game, std::vector<int32_t>(4, KeeperRun::Relay));
    run.Meet("RelayView");
    Tap("BtnResurgence");
    Tap("RelayView/buyButton");
    ASSERT_TRUE(Closes("RelayView"));
    EXPECT_EQ(Me().HeroID, 2);
    EXPECT_EQ(Me().Relics.size(), 1u);

    run.Meet("RelayView");
    Tap("BtnResurgence");
    ASSERT_TRUE(Closes("RelayView"));
    EXPECT_NE(Me().HeroID, 2);
    EXPECT_EQ(Me().Relics.size(), 1u);

    for (const std::string_view rest : {"BtnAbandon", "freeBtn"}) {
        run.Meet("RelayView");
        run.SetLife(0.5f);
        Tap(rest);
        ASSERT_TRUE(Closes("RelayView"));
        EXPECT_FALSE(game.IsOpen("RelaySelectionPopupView"));
        EXPECT_GT(Life(), 0.7f);
        Me().DropHerosExceptCurrent();
    }
}

TEST_F(RoomsTest, AHeroWhoFallsAtTheRelayKeeperMayComeBack) {
    KeeperRun run(game, std::vector<int32_t>(4, KeeperRun::Relay));
    run.Meet("RelayView");
    battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MyOwnPlayer()->Kill();
    game.Run(6);
    Tap("BtnAbandon"); // no relay
    ASSERT_TRUE(game.IsOpen("ReviveSelectionPopupView"));
    Tap("BtnFodderRevive");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("RelaySelectionPopupView"); })) << "the keeper's offer";
    Tap("BtnResurgence");
    Tap("RelayView/buyButton");
    ASSERT_TRUE(Closes("RelayView"));
    EXPECT_EQ(Me().HeroID, 2);
    EXPECT_EQ(Me().RelayCount, 2) << "declined, so none is left";
    EXPECT_EQ(battle::Shows::GameShows()->CameraShows()->GetCameraState(), battle::CameraStatus::Normal);
}

TEST_F(RoomsTest, ARunThroughEveryKindOfRoomReplaysTheSame) {
    KeeperRun run(game, {KeeperRun::Healer, KeeperRun::Pillow, KeeperRun::Swapper, KeeperRun::Relay, KeeperRun::Healer,
                         KeeperRun::Enhancer, KeeperRun::WeaponShop, KeeperRun::RelicBuyer, KeeperRun::Shop});
    const std::string fight = CurrentRun::Instance().FightID;
    const auto actionLog = [&](const std::string& kind) {
        // A playback ends the moment that its last room is cleared, in the middle of a frame.
        const std::string log = Folders::Persistent().Read("fight_log/" + kind + fight + "_0.txt").value_or("none");
        return log.substr(0, log.rfind("SetStatus Cleared"));
    };
    std::string played;
    scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, [&](QuitReason reason) {
        if (!played.empty()) return;
        EXPECT_EQ(reason, QuitReason::Pass); // the last room's keeper has left
        played = actionLog("[Game]");
    }));
    const auto pay = [&](std::string_view button) {
        Tap(button);
        if (game.IsOpen("MessageBoxView")) Answer(true);
    };
    const auto leave = [&](NamedView view) {
        if (game.IsOpen(view)) pay("exit");
        ASSERT_TRUE(Closes(view));
    };

    run.Meet("HealRoomView");
    Tap("buyButton");
    run.Meet("SelectiveRoomView");
    Tap("BtnChoice2");
    Tap("BtnFinish");
    ASSERT_TRUE(Closes("SelectiveRoomView"));
    run.Meet("RelicChangeView");
    ASSERT_FALSE(Me().Relics.empty());
    PutRelic(0, 0);
    pay("BtnBuy");
    Tap("BtnGet");
    run.Meet("RelayView");
    Tap("BtnResurgence");
    Tap("RelayView/buyButton");
    run.Meet("HealRoomView");
    Tap(game.Find("freeBtn") ? "freeBtn" : "buyButton");
    run.Meet("WeaponEnhanceView");
    Tap("showcaseList/0");
    pay("EnchantBtn");
    leave("WeaponEnhanceView");
    run.Meet("WeaponEnhanceView");
    pay("showcaseList/0/GetBtn");
    leave("WeaponEnhanceView");
    run.Meet("SelectiveRoomView");
    ASSERT_FALSE(Me().Relics.empty());
    Tap("BtnChoice0");
    PutRelic(0, 0);
    Tap("BtnGive");
    Tap("BtnFinish");
    Tap("BtnChoice1");
    Tap("BtnFinish");
    ASSERT_TRUE(Closes("SelectiveRoomView"));
    run.Meet("RelicRoomView");
    pay("showcaseList/1/buyButton");
    leave("RelicRoomView");
    game.Run(10);
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall(); }));
    ASSERT_GT(played.size(), 1000u);

    ASSERT_TRUE(PlayBack(game, fight));
    EXPECT_TRUE(game.RunUntil([&] { return !game.IsInBattle(); }, 600));
    EXPECT_EQ(actionLog("[Playback]"), played);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
