// Room events: trading with keepers, room challenges, and the rules of play modes.
#include "battle/PlayedRun.h"

#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/RoomChallengeSubSystem.h"
#include "battle/levels/events/SkillEnhanceEvent.h"
#include "config/enums/RoomClearEvent.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/RelicDefine.h"
#include "engine/shell/Settings.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

// The hero stands in front of the keeper or in the fight, and is only controlled by the test.
class RoomEvents : public testing::Test {
protected:
    // GoogleTest runs this once, before the first test of the fixture. Tests that load other
    // records rely on TearDown to bring the sample back for the next one.
    static void SetUpTestSuite() { UseBattleSample(); }

    // Starts a new run whose first room is the given one. More than one player switches the fight
    // type to Pve, and prepare may change a player's belongings before the run begins. Enter may
    // be called several times within a test, but pointers and references taken from the previous
    // run are invalid afterwards.
    void Enter(int32_t roomID, const std::function<void(RGPlayer&)>& prepare = {}, int32_t levelID = 2,
               int32_t players = 1) {
        // The old run has to be gone before the next one is built. Without this line, make_unique
        // would construct the new run first, and the assignment would destroy the old one only
        // then.
        run = nullptr;
        run = std::make_unique<PlayedRun>(
            levelID, PlayedRun::Options{.playerCount = players,
                                        .fightType = players > 1 ? FightType::Pve : FightType::Single,
                                        .firstRoomID = roomID,
                                        .prepare = prepare});
        // A plain pointer into the current run, renewed here for each new one. Tests that
        // construct the run themselves skip this step, so player is still null there, and Silver()
        // and the like can't be used.
        player = run->battle.run->Players[0].Get();
        // Many tests check the status or go to a keeper directly after Enter, so these few frames
        // have to suffice for the room to set up its first event.
        run->battle.Run(5);
    }
    // Enters a room with this event; the JSON of its record lacks the closing part.
    void EnterWith(const std::string& event, const std::function<void(RGPlayer&)>& prepare = {}, int32_t players = 1,
                   int32_t levelID = 2) {
        // Enter would also end the old run, but that is too late here: the records are replaced
        // first, and no run should be alive while that happens.
        run = nullptr;
        // The event text must begin with an opening brace and leave its object open. The pieces
        // added behind it supply the weight, count and position and then close the object, the
        // list and the room. The ID 901 has to match the one that is passed to Enter below.
        config::UseSampleWith(
            {{"Room", R"({"ID": 901, "LayoutID": [5], "Landform": "PillowClearing", "AppearRace": [1], "RoomSize": 1, )"
                      R"("RoomEvent": [)" +
                          event +
                          R"(, "Weight": [1], "EventCounts": 1, "ClearEventPosX": 6, "ClearEventPosY": 10}]})"}});
        Enter(901, prepare, levelID, players);
    }
    // The order matters here as well: the run ends before the records that it was started with are
    // exchanged. Restoring the sample after each test keeps special rooms out of the tests that
    // follow.
    void TearDown() override {
        run = nullptr;
        config::UseSample();
    }
    // Waits until the player has reached the keeper. The computer player stops there.
    RogueEventBase& Reach(int32_t eventIndex = 0, int32_t playerIndex = 0) {
        const auto events = GameSystemManager::Get<RogueEventSubSystem>();
        const auto event = events->GetEvent(eventIndex);
        auto& transform = *GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(playerIndex)->transform;
        // Places the player 0.8 in front of the keeper. Further players are shifted sideways by
        // 0.3 for each index, so that player 1 stands at -0.3 instead of inside player 0.
        transform.SetPosition(event->shopKeeper->transform->Position() - FPVector3(0.3 * playerIndex, 0, 0.8));
        // Stops at the first frame in which the trade has begun, and gives up after 60. A trade
        // that is already going on costs no frame at all.
        for (int i = 0; i < 60 && !event->IsInteractingWithKeeper(playerIndex); i++) run->battle.Run(1);
        EXPECT_TRUE(event->IsInteractingWithKeeper(playerIndex));
        // The event belongs to the current run, so the reference must not be used after another
        // Enter.
        return *event;
    }
    // The meaning of the argument depends on the action: a slot or choice for Select, a slot or a
    // special value such as NewOffers for Dice. With an event index of -1, Finish applies to all
    // keepers of the room instead of a single one.
    void Purchase(PurchaseAction action, int32_t argument, int32_t eventIndex = 0, int32_t playerIndex = 0) {
        run->battle.Input(GameInputType::Purchase, {.playerIndex = playerIndex,
                                                    .integer0 = static_cast<int32_t>(action),
                                                    .integer1 = argument,
                                                    .integer2 = eventIndex});
        // The input takes effect when the battle advances. One frame is enough, so callers can
        // check the result right after the call.
        run->battle.Run(1);
    }
    // Tells the keeper which relics the player hands over, by their unique ids. Unlike Purchase,
    // this doesn't advance the battle: the input waits for the frame that the next call runs,
    // where it precedes a Select sent after it.
    void Give(RogueEventInputParamType purpose, const std::vector<int32_t>& relics) {
        InputArguments gives{.integer0 = static_cast<int32_t>(PurchaseAction::SetParam),
                             .integer1 = static_cast<int32_t>(purpose)};
        gives.SetArrayLength(static_cast<int32_t>(relics.size()));
        for (size_t i = 0; i < relics.size(); i++) gives.Set(static_cast<int32_t>(i), relics[i]);
        run->battle.Input(GameInputType::Purchase, gives);
    }
    // The balance may be negative, because shops sell on credit.
    int32_t Silver() const { return player->Inventory.GetToken(Token::Silver); }
    // Asks for the current price in the first event of the room. The original price is also filled
    // in by the call, but is not needed.
    int32_t Price(int32_t index) const {
        int32_t original = 0, price = 0;
        GameCoreFacade::RogueEvent.GetPrice(0, index, original, price);
        return price;
    }

    std::unique_ptr<PlayedRun> run;
    RGPlayer* player = nullptr;
};

constexpr int32_t CountdownFrames = 30 * 34;            // until players who wait for the others go on
// The order of the keepers in these rooms matters to the tests: in the shop room, event 0 sells
// relics and event 1 is the healer. In the altar room, event 1 is the smith. The watchman is event
// 0 and exchanges the hero.
constexpr int32_t Shop = 11, Altar = 13, Watchman = 14; // room ids
// The object stays open at its end, as EnterWith expects.
constexpr const char* RelicChange = R"({"EventTimingType": 1, "RoomEventType": [3], "EventID": [1])";

TEST_F(RoomEvents, AShopSellsEachRelicOnceEvenOnCredit) {
    Enter(Shop);
    ASSERT_EQ(GameEnvironment::Status(), GameStatus::ClearEvent);
    Reach();
    // This is a copy of the list, so it still holds the first offers after slots have been sold or
    // rerolled.
    const auto goods = GameCoreFacade::RogueEvent.GetShowcaseGoodsList(0);
    ASSERT_EQ(goods.size(), 3u);
    // With one silver and a price above one, the purchase has to end in debt: a price of 50 would
    // leave -49.
    player->Inventory.SetToken(Token::Silver, 1);
    const int32_t price = Price(0);
    ASSERT_GT(price, 1);
    Purchase(PurchaseAction::Select, 0);
    EXPECT_EQ(Silver(), 1 - price);
    EXPECT_EQ(player->Relics.back(), goods[0]->RelicProto);
    // Slot 0 is empty now. Neither this purchase nor the one from a slot that doesn't exist may
    // change the balance or add a relic.
    Purchase(PurchaseAction::Select, 0);
    Purchase(PurchaseAction::Select, 7); // no such slot
    EXPECT_EQ(Silver(), 1 - price);
    EXPECT_EQ(player->Relics.size(), 1u);

    player->Inventory.SetToken(Token::Dice, 0);
    Purchase(PurchaseAction::Dice, 1);
    EXPECT_EQ(GameCoreFacade::RogueEvent.GetShowcaseGoodsList(0)[1], goods[1]); // no dice left
    player->Inventory.SetToken(Token::Dice, 5);
    // Slots outside the showcase, on either side, must be refused before a die is taken. The
    // balance of 5 afterwards shows that none was.
    for (const int32_t missing : {-2, 7, 1000}) Purchase(PurchaseAction::Dice, missing);
    EXPECT_EQ(player->Inventory.GetToken(Token::Dice), 5);
    Purchase(PurchaseAction::Dice, 1);
    EXPECT_NE(GameCoreFacade::RogueEvent.GetShowcaseGoodsList(0)[1], goods[1]);
    EXPECT_EQ(player->Inventory.GetToken(Token::Dice), 5 - GameCoreFacade::RogueEvent.GetDiceCost(0));

    // The healer hasn't been visited in this test, and the room only counts as cleared when its
    // event is finished, too.
    Purchase(PurchaseAction::Finish, 0, -1); // also finishes the healer's event
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Cleared);
    EXPECT_FALSE(GameEnvironment::InteractingWithKeeper());
}

TEST_F(RoomEvents, AKeeperWithNothingForOnePlayerStillServesTheOthers) {
    // Slot 0 holds a relic at both kinds of keeper, so the same purchase and the same check fit
    // both. The second player has no cards, from which relics could be offered, while the first
    // one keeps the full set.
    for (const int32_t kind : {1, 2}) { // a shop and a healer
        EnterWith(
            Format(R"({{"EventTimingType": 1, "RoomEventType": [{0}], "EventID": [1])", kind),
            [](RGPlayer& client) {
                if (client.PlayerIndex == 1) client.OwnCards.clear();
            },
            2);
        Reach();
        Purchase(PurchaseAction::Select, 0);
        EXPECT_EQ(player->Relics.size(), 1u);
    }
}

TEST_F(RoomEvents, AGhostPassesAKeeper) {
    EnterWith(R"({"EventTimingType": 1, "RoomEventType": [1], "EventID": [1])", {}, 2);
    const auto event = GameSystemManager::Get<RogueEventSubSystem>()->GetEvent(0);
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    // Does not use Reach, which expects the trade to begin. This waits the full 60 frames instead,
    // because a refusal can only be seen by giving the keeper enough time.
    const auto stand = [&](int32_t index) {
        creatures->GetPlayerCreature(index)->transform->SetPosition(event->shopKeeper->transform->Position() -
                                                                    FPVector3(0, 0, 0.8));
        run->battle.Run(60);
        return event->IsInteractingWithKeeper(index);
    };
    // Changing the hero id is enough to make the keeper treat this player as a ghost; nobody has
    // to die for it.
    run->battle.run->Players[1]->HeroID = Global::Define()->GhostHeroID;
    // The ghost goes first. The second check then shows that the place and the waiting time are
    // sufficient for a hero, so the refusal was not due to either of them.
    EXPECT_FALSE(stand(1));
    EXPECT_TRUE(stand(0));
}

TEST_F(RoomEvents, APlayerBetweenTwoKeepersTradesWithOneAtATime) {
    Enter(Shop);
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    const auto place = [&](int32_t index) { return events->GetEvent(index)->shopKeeper->transform->Position(); };
    const auto isTrading = [&](int32_t index) { return events->GetEvent(index)->IsInteractingWithKeeper(0); };
    // Halfway between the two, the player is within reach of both keepers at once.
    GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(0)->transform->SetPosition((place(0) + place(1)) /
                                                                                              2);
    for (int i = 0; i < 60 && !events->IsInteractingWithKeeper(0); i++) run->battle.Run(1);
    // Once one trade has begun, a few more frames give the other keeper the opportunity to start a
    // second one, which the next checks rule out.
    run->battle.Run(5);
    ASSERT_TRUE(isTrading(0));
    EXPECT_FALSE(isTrading(1));
    // These inputs name the second keeper while the player trades with the first. Both must be
    // dropped: no selection is counted, and the event isn't finished for this player.
    Purchase(PurchaseAction::Select, 0, 1);
    Purchase(PurchaseAction::Finish, 0, 1);
    EXPECT_EQ(events->GetEvent(1)->GetContext(0)->selectCount, 0);
    EXPECT_EQ(events->GetEvent(1)->GetFinishedPlayerCount(), 0) << "a purchase that came late ended the next trade";
    // Finishing the first trade frees the player, and only then may the second keeper begin. Reach
    // checks that it does.
    Purchase(PurchaseAction::Finish, 0);
    Reach(1);
}

TEST_F(RoomEvents, AHealerNeverPaysForATreatment) {
    Enter(Shop);
    auto& healer = Reach(1);
    ASSERT_EQ(healer.clearEvent, RoomClearEvent::Therapist);
    // With a debt, a price that depends on the balance could turn negative and add silver. The
    // balance has to stay at exactly -30 through all three treatments.
    player->Inventory.SetToken(Token::Silver, -30);
    const auto hero = GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer();
    for (int i = 0; i < 3; i++) {
        // Life is reset to 1 in each round. Otherwise a hero who is already healed would hide a
        // treatment that does nothing.
        hero->SetCurHP(1, false);
        Purchase(PurchaseAction::Select, HealEvent::Heal, 1);
        EXPECT_GT(hero->BaseProperty()->CurHP(), 1);
        EXPECT_EQ(Silver(), -30);
    }
    player->Inventory.SetToken(Token::Silver, 1000);
    // The price is determined before the purchase, not during it. This treatment still costs
    // nothing although the player is rich by now, and the one after it is the first to be paid
    // for.
    Purchase(PurchaseAction::Select, HealEvent::Heal, 1); // at the old price
    EXPECT_EQ(Silver(), 1000);
    Purchase(PurchaseAction::Select, HealEvent::Heal, 1);
    // The total covers all treatments in this event. As the earlier ones were free, it equals the
    // price of the last one.
    EXPECT_EQ(Silver(), 1000 - healer.GetContext(0)->totalSpendedSilver);
    EXPECT_LT(Silver(), 1000);
}

TEST_F(RoomEvents, TheNextHeroOwesTheDebtAsWell) {
    Enter(Watchman);
    player->Inventory.SetToken(Token::Silver, -60);
    run->battle.Run(5);
    const auto creatures = GameSystemManager::Get<CreatureSubSystem>();
    // Looks up the player's creature at each call, so that the second reading comes from the new
    // hero and not from the one who was replaced.
    const auto healing = [&] { return creatures->MyOwnPlayer()->AffectedProperty().Get(Attribute::GetTreatRate); };
    const FP owing = healing();
    // The debt must reduce healing in the first place. If the rate were still 1, the comparison
    // after the switch would prove nothing.
    EXPECT_LT(owing, 1);
    // Takes whichever of heroes 1 and 2 isn't in play, as switching to the current one would be no
    // change.
    ASSERT_TRUE(creatures->SwitchHero(0, player->HeroID == 1 ? 2 : 1));
    run->battle.Run(30);
    EXPECT_EQ(healing(), owing);
}

// A healer without a relic for the player doesn't appear, which must not block the room.
TEST_F(RoomEvents, AKeeperWhoDoesntComeIsNotWaitedFor) {
    Enter(Shop, [](RGPlayer& client) { client.OwnCards.clear(); });
    // The room has two keepers, but without cards the healer has nothing to offer and isn't
    // counted.
    EXPECT_EQ(GameSystemManager::Get<RogueEventSubSystem>()->GetNotFinishedEventsCount(), 1); // the shop
    Reach();
    // Finishes event 0 alone instead of all with -1. The room could not be cleared here if it
    // still waited for the healer.
    Purchase(PurchaseAction::Finish, 0, 0);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Cleared);
}

TEST_F(RoomEvents, WhoWaitsWhileAnotherTakesOverRecovers) {
    for (const int32_t players : {1, 2}) {
        SCOPED_TRACE(players); // the second one passes the keeper by
        Enter(Watchman, {}, 2, players);
        Reach();
        // Refers to the record of the first hero itself. After the exchange, player->CurrentHero
        // leads to the other hero, so it can't be used to watch the first one recover.
        HeroProto& first = *player->CurrentHero;
        Purchase(PurchaseAction::Select, 2);
        EXPECT_EQ(player->HeroID, 2);
        EXPECT_EQ(first.Status, HeroStatus::Substitution);
        // Lowers the life to a tenth of the maximum, which leaves room for a recovery that can be
        // measured without reaching the limit.
        first.BattleData.CurHP = first.BattleData.MaxHP / 10;
        const int64_t before = first.BattleData.CurHP;
        Purchase(PurchaseAction::Finish, 0);
        // The second player doesn't go to the keeper, so the event isn't over when the first one
        // finishes. The recovery comes when the countdown ends it.
        if (players > 1) run->battle.Run(CountdownFrames);
        EXPECT_GT(first.BattleData.CurHP, before);
        EXPECT_LE(first.BattleData.CurHP, first.BattleData.MaxHP);
    }
}

TEST_F(RoomEvents, AShopTakesNoDiceWithoutAnotherRelic) {
    int rerolls = 0;
    int refusals = 0;
    // Pools of different sizes: a small one has nothing left beyond the relics on display, while a
    // larger one still has replacements. Both outcomes have to occur for the test to mean
    // something.
    for (const size_t cards : {3, 6, 9}) {
        Enter(Shop, [=](RGPlayer& client) { client.OwnCards.resize(cards); });
        Reach();
        const auto offer = [](size_t slot) { return GameCoreFacade::RogueEvent.GetShowcaseGoodsList(0).at(slot); };
        // Each pass first tries to reroll slot 0 and then buys from the given slot. The purchases
        // of slots 1 and 2 shrink the supply, the third pass buys slot 0, and the fourth one
        // therefore tries to reroll an empty slot.
        for (const int slot : {1, 2, 0, 0}) { // the last one has been sold
            const auto before = offer(0);
            player->Inventory.SetToken(Token::Dice, 9);
            Purchase(PurchaseAction::Dice, 0);
            const bool isRerolled = offer(0) != before;
            // Dice must be taken exactly when the offer has changed: neither a refused roll that
            // costs something nor a free one passes this check.
            EXPECT_EQ(player->Inventory.GetToken(Token::Dice) < 9, isRerolled);
            (isRerolled ? rerolls : refusals)++;
            Purchase(PurchaseAction::Select, slot);
        }
    }
    EXPECT_GT(rerolls, 0);
    // The sold slot accounts for one refusal in each of the three pools. A count above three shows
    // that a roll was also refused because no other relic was left.
    EXPECT_GT(refusals, 3);
}

TEST_F(RoomEvents, AnAltarGivesARelicOfTheSameQualityOnce) {
    EnterWith(RelicChange, [](RGPlayer& client) {
        Random random(3);
        for (const RelicDefine& relic : ConfigData().Relic)
            if (client.Relics.size() < 2) client.Relics.push_back(ItemGenerator::GenerateRelic(relic.ID, 1, random));
    });
    Reach();
    // Keeps a reference, because the relic leaves the player's list and is compared with its
    // replacement later.
    const Ref<RelicProto> given = player->Relics[0];
    // Names the same relic twice on purpose. It must count once: two relics minus one given plus
    // one received makes two, while a double exchange would give another number or a free relic.
    Give(RogueEventInputParamType::SetRelicChangeList, {given->UniqueID(), given->UniqueID()});
    Purchase(PurchaseAction::Select, 0);
    ASSERT_EQ(player->Relics.size(), 2u);
    EXPECT_EQ(std::ranges::find(player->Relics, given), player->Relics.end());
    // The replacement is added at the end, so it has index 1 after the other relic has moved up to
    // 0.
    EXPECT_EQ(player->Relics[1]->Quality(), given->Quality());
    const int32_t silver = Silver();
    // The altar has already served this player, so a repeated selection must not pay out again.
    Purchase(PurchaseAction::Select, 0);
    EXPECT_EQ(Silver(), silver);
}

TEST_F(RoomEvents, AnAltarThatHasNothingTakesNothing) {
    EnterWith(RelicChange, [](RGPlayer& client) {
        Random random(3);
        client.Relics.push_back(ItemGenerator::GenerateRelic(31, 1, random));
        // Without cards there is nothing to exchange the relic for. The offering must then stay
        // with the player, and no silver may change hands.
        client.OwnCards.clear();
    });
    Reach();
    Give(RogueEventInputParamType::SetRelicChangeList, {player->Relics[0]->UniqueID()});
    Purchase(PurchaseAction::Select, 0);
    EXPECT_EQ(player->Relics.size(), 1u);
    EXPECT_EQ(Silver(), 0);
}

TEST_F(RoomEvents, WhatASmithMadeIsWhatTheHeroFightsWith) {
    Enter(Altar);
    auto& smith = Reach(1);
    ASSERT_EQ(smith.clearEvent, RoomClearEvent::WeaponEnhance);
    const auto offers = GameCoreFacade::RogueEvent.GetShowcaseGoodsList(1);
    ASSERT_FALSE(offers.empty());
    Purchase(PurchaseAction::Select, 0, 1);
    // The weapon in use has to be the very skill that was shown in the offer, not merely a similar
    // one.
    EXPECT_EQ(player->GetSkill(SkillSlot::Attack), offers[0]->SkillProto);

    const Ref<SkillProto> smash = player->GetSkill(SkillSlot::Smash);
    GameCoreFacade::SwitchSmash(run->Hero().Get(), static_cast<int32_t>(player->CurrentHero->EquipedSpecialStoneID));
    EXPECT_EQ(player->GetSkill(SkillSlot::Attack), offers[0]->SkillProto) << "another stone doesn't undo the work";
    // Confirms that changing the stone had an effect. Without this, the attack skill staying the
    // same would say little.
    EXPECT_NE(player->GetSkill(SkillSlot::Smash), smash);
}

// This smith can reroll a result for dice, starting from the original weapon. The castle's wheel accepts each weapon
// only once.
TEST_F(RoomEvents, ASmithsWorkCanBeRolledAnew) {
    // Returns a copy, so the list taken before the work doesn't change along with the skill.
    const auto affixes = [&] { return player->GetSkill(SkillSlot::Attack)->Affixs; };
    Enter(Altar, [](RGPlayer& client) { client.Inventory.SetToken(Token::Dice, 3); });
    Reach(1);
    const auto before = affixes();
    const auto offers = [&](int32_t event) { return GameCoreFacade::RogueEvent.GetShowcaseGoodsList(event).size(); };
    // The number of weapons on offer serves as the reference for both smiths below: here it must
    // not shrink, at the castle's wheel it falls by one with each purchase.
    const size_t weapons = offers(1);
    Purchase(PurchaseAction::Select, 0, 1);
    const int32_t silver = Silver();
    // Four attempts with three dice, so the last one finds none left. The number of affixes stays
    // at one more than before, because a roll replaces the previous result instead of adding to
    // it. Silver isn't charged again either.
    for (int i = 0; i < 4; i++) {
        EXPECT_EQ(affixes().size(), before.size() + 1);
        Purchase(PurchaseAction::Dice, 0, 1);
    }
    EXPECT_EQ(player->Inventory.GetToken(Token::Dice), 0);
    EXPECT_EQ(Silver(), silver);
    // No dice are left at this point, so asking for new offers has to work without them. The next
    // purchase builds on the improved weapon, which is why it ends up with two additional affixes.
    Purchase(PurchaseAction::Dice, SkillEnhanceEvent::NewOffers, 1);
    Purchase(PurchaseAction::Select, 0, 1);
    EXPECT_EQ(affixes().size(), before.size() + 2);
    EXPECT_EQ(offers(1), weapons);

    EnterWith(R"({"EventTimingType": 1, "RoomEventType": [4], "EventID": [2])");
    Reach();
    // Buys slot 0 until nothing is left. The list closes up after each purchase, so the index can
    // stay the same while the count goes down to zero.
    for (size_t left = weapons; left > 0; left--) {
        EXPECT_EQ(offers(0), left);
        Purchase(PurchaseAction::Select, 0);
    }
    EXPECT_EQ(offers(0), 0u);
}

// A keeper prepares offers only for the player who arrives or asks for new ones.
TEST_F(RoomEvents, TheOffersOfATradingPlayerStayAsTheyAre) {
    // Enough silver, dice and relics for each of the trades below, so that none of them fails for
    // lack of means. Both players get the same.
    const auto rich = [](RGPlayer& client) {
        client.Inventory.SetToken(Token::Silver, 1000);
        client.Inventory.SetToken(Token::Dice, 9);
        Random random(3);
        for (const int32_t relic : {31, 81}) client.Relics.push_back(ItemGenerator::GenerateRelic(relic, 1, random));
    };
    // Pairs a part of an event record with a trade that makes this keeper change its offers. The
    // text lacks the opening brace and the timing, which the loop puts in front of it.
    struct Keeper {
        const char* event;
        std::function<void(int32_t)> trade; // by the player with this index
    };
    const Keeper keepers[] = {
        {R"("RoomEventType": [1], "EventID": [1])", // re-rolls a relic
         [&](int32_t player) { Purchase(PurchaseAction::Dice, 1, 0, player); }},
        {R"("RoomEventType": [4], "EventID": [2])", // buys a weapon
         [&](int32_t player) { Purchase(PurchaseAction::Select, 0, 0, player); }},
        {R"("RoomEventType": [4], "EventID": [1])", // asks the smith for new offers
         [&](int32_t player) {
             Purchase(PurchaseAction::Select, 0, 0, player);
             Purchase(PurchaseAction::Dice, SkillEnhanceEvent::NewOffers, 0, player);
         }},
    };
    for (const auto& [event, trade] : keepers) {
        SCOPED_TRACE(event);
        EnterWith(std::string(R"({"EventTimingType": 1, )") + event, rich, 2);
        // Returns the list by value. The copies taken below keep the state of that moment and can
        // be compared with what the keeper offers later.
        const auto offers = [&](const RogueEventBase& keeper, int32_t of) {
            return keeper.GetContext(of)->showcaseGoodsList;
        };
        const auto& keeper = Reach();
        trade(0);
        const auto first = offers(keeper, 0);
        // The arrival of the second player makes the keeper prepare offers, which must not touch
        // those of the first one. The trade after that checks the opposite direction.
        Reach(0, 1);
        EXPECT_EQ(offers(keeper, 0), first);
        const auto second = offers(keeper, 1);
        trade(0);
        EXPECT_EQ(offers(keeper, 1), second);
        // Two empty lists would also be equal, so the comparison above needs at least one offer to
        // be worth anything.
        EXPECT_FALSE(second.empty());
    }

    // The relics on an altar stay there, too.
    EnterWith(RelicChange, rich, 2);
    Reach();
    const Ref<RelicProto> given = player->Relics[0];
    // The first player puts a relic on the altar, and the second one arrives before the exchange
    // is made. The exchange must still use this relic: it is gone afterwards, and the replacement
    // brings the count back to two.
    Give(RogueEventInputParamType::SetRelicChangeList, {given->UniqueID()});
    Reach(0, 1);
    Purchase(PurchaseAction::Select, 0);
    EXPECT_EQ(std::ranges::count(player->Relics, given), 0);
    EXPECT_EQ(player->Relics.size(), 2u);
}

TEST_F(RoomEvents, BuffsWaitUntilEveryKeeperHasFinished) {
    Enter(Shop, {}, 2, 2);
    // Walks a player to a keeper and ends the trade at once, for this player and this keeper only.
    const auto trade = [&](int32_t event, int32_t trader) {
        Reach(event, trader);
        Purchase(PurchaseAction::Finish, 0, event, trader);
    };
    trade(1, 0);
    Reach(0, 0);
    // Both players are done with the healer now, while player 0 is still trading in the shop. One
    // event ending must not clear the flag that holds for the whole room.
    trade(1, 1); // the healer leaves
    EXPECT_TRUE(GameEnvironment::InteractingWithKeeper()) << "the first player is still in the shop";
    trade(0, 1);
    Purchase(PurchaseAction::Finish, 0, 0, 0);
    EXPECT_FALSE(GameEnvironment::InteractingWithKeeper());
}

// In multiplayer, a player who has finished waits for the others, but not indefinitely.
TEST_F(RoomEvents, NobodyHoldsTheOthersUp) {
    for (const bool isBefore : {true, false}) {
        SCOPED_TRACE(isBefore ? "before the fight" : "after it");
        // The negated flag becomes the timing as a number: 0 puts the keeper before the fight, 1
        // after it.
        EnterWith(R"({"RoomEventType": [2], "EventID": [1], "EventTimingType": )" + std::to_string(!isBefore), {}, 2);
        Reach();
        Purchase(PurchaseAction::Finish, 0);
        // With one of two players finished, the room has to stay in its event until the countdown
        // is over.
        const GameStatus status = GameEnvironment::Status();
        EXPECT_EQ(status, isBefore ? GameStatus::StartEvent : GameStatus::ClearEvent);
        // Before a fight, the end of the countdown lets the room proceed towards it. After a
        // fight, it makes the client receive the next room.
        run->battle.Run(CountdownFrames);
        if (isBefore)
            EXPECT_GT(GameEnvironment::Status(), GameStatus::StartEvent);
        else
            EXPECT_TRUE(run->client->next);
    }

    // The last floor of a rift has no gate, so its exit has to open.
    Enter(1, {}, 2, 2);
    // Turns the second floor of the rift into a shop. This has to happen before the floor is
    // entered. The location consists of the cycle, the floor of the main path, the rift and the
    // floor within the rift, so the last two values match the indices used here.
    run->mode->FindRift(1)->FloorList[1]->RoomList[0]->RoomID = Shop;
    run->level->EnterFloor({1, 3, 1, 1}, false);
    run->battle.Run(5);
    Reach();
    Purchase(PurchaseAction::Finish, 0, -1);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::ClearEvent);
    run->battle.Run(CountdownFrames);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Cleared);
    EXPECT_EQ(run->battle.client->Count("OnRequestShowingGate"), 1);

    // A player who is still at the keeper gets the free offer.
    EnterWith(R"({"EventTimingType": 1, "RoomEventType": [2], "EventID": [1])", {}, 2);
    const auto other = GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(1);
    auto& healer = Reach();
    other->transform->SetPosition(healer.shopKeeper->transform->Position() - FPVector3(0, 0, 0.8));
    // With a single point of life, a healing that happens without any purchase by this player
    // becomes visible.
    other->SetCurHP(1, false);
    run->battle.Run(5);
    ASSERT_TRUE(healer.IsInteractingWithKeeper(1));
    // Only the first player finishes. The other one stays at the healer without choosing until the
    // countdown ends the trade.
    Purchase(PurchaseAction::Finish, 0);
    run->battle.Run(CountdownFrames);
    EXPECT_GT(other->BaseProperty()->CurHP(), 1);
    EXPECT_TRUE(run->client->next);
}

// The gate takes all players along. A trade that began then would go on in the next room.
TEST_F(RoomEvents, NobodyIsServedOnceTheOthersGoOn) {
    Enter(Shop, {}, 2, 3);
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    const auto place = [&](int32_t index) { return events->GetEvent(index)->shopKeeper->transform->Position(); };
    const auto put = [](int32_t playerIndex, const FPVector3& at) {
        GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(playerIndex)->transform->SetPosition(at);
    };
    // Stores the position early, because the keeper is only approached again after the countdown
    // has ended its event.
    const FPVector3 second = place(1);
    const RGPlayer& looker = *run->battle.run->Players[1];
    Reach(0);
    put(1, (place(0) + second) / 2); // within reach of both
    Purchase(PurchaseAction::Finish, 0);
    ASSERT_TRUE(events->IsInteractingWithKeeper(1));
    // Player 1 merely looks at an offer. When the countdown closes the trade, this must not be
    // taken for a choice.
    Purchase(PurchaseAction::Watch, 1, 0, 1);
    for (int i = 0; i < CountdownFrames && !run->client->next; i++) run->battle.Run(1);
    ASSERT_TRUE(run->client->next);
    // Player 2 arrives at the second keeper when the next room has already been announced. In the
    // following frames, no trade may begin, and those that were open have to be closed.
    put(2, second);
    run->battle.Run(10);
    for (const int32_t trader : {0, 1, 2}) EXPECT_FALSE(events->IsInteractingWithKeeper(trader)) << trader;
    EXPECT_TRUE(looker.Relics.empty()) << "looking at a relic doesn't buy it";
}

// A room with keepers before and after its fight, and a story at every point.
TEST_F(RoomEvents, StoriesHoldNobodyUpForGood) {
    // The three story lists belong together by position and need the same length: nine points in
    // time, nine parameters and nine behavior trees.
    config::UseSampleWith({{"Room", R"({"ID": 902, "LayoutID": [1], "Landform": "PillowClearing", "AppearRace": [3],
        "StoryTimeline": [1, 2, 3, 4, 5, 7, 8, 9, 10], "StoryTimelineParam": [0, 0, 0, 1, 1, 0, 0, 0, 0],
        "StoryBehaviorTree": ["OldStory", "OldStory", "OldStory", "OldStory", "OldStory", "OldStory", "OldStory",
                              "OldStory", "OldStory"], "RoomSize": 1, "RoomEvent": [
        {"EventTimingType": 0, "RoomEventType": [2], "EventID": [1], "Weight": [1], "EventCounts": 1,
         "ClearEventPosX": 6, "ClearEventPosY": 6},
        {"EventTimingType": 1, "RoomEventType": [2], "EventID": [1], "Weight": [1], "EventCounts": 1,
         "ClearEventPosX": 6, "ClearEventPosY": 10}]})"}});
    Enter(902);
    // Leaving the room is the only criterion. A story that doesn't give control back would keep
    // the run here until the 18000 steps are used up.
    for (int i = 0; i < 30 * 600 && run->level->room->extRoomDef->ID == 902; i++) run->Step();
    EXPECT_NE(run->level->room->extRoomDef->ID, 902) << run->Describe();
}

// The level is won when the last keeper has finished.
TEST_F(RoomEvents, TheLastRoomMayHaveAKeeper) {
    Enter(1);
    // The room is exchanged in the plan of the level, which only has an effect if it comes before
    // the floor is entered.
    run->mode->FloorList.back()->RoomList[0]->RoomID = Shop;
    run->level->EnterLastFloor();
    run->battle.Run(5);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::ClearEvent);
    // Reaching the last room isn't enough: as long as the keeper waits, the level must not count
    // as won.
    EXPECT_FALSE(run->client->passed);
    run->LeaveKeepers();
    run->battle.Run(2);
    EXPECT_TRUE(run->client->passed);
    EXPECT_EQ(run->battle.client->Count("OnRequestShowingGate"), 1);
    // Quitting normally gives up the run, which must have no effect on the hero after the victory.
    run->battle.Input(GameInputType::Quit);
    run->battle.Run(1);
    EXPECT_FALSE(run->Hero()->IsDead()); // the run is won already
}

// Nobody could go to the keeper. The last blows of a fallen hero are still under way.
TEST_F(RoomEvents, AHeroWhoFallsWithTheLastMonsterWinsWithoutAKeeper) {
    config::UseSampleWith({{"Room", R"({"ID": 906, "LayoutID": [1], "Landform": "PillowClearing", "AppearRace": [3],
        "RoomSize": 1, "RoomEvent": [{"EventTimingType": 1, "RoomEventType": [2], "EventID": [1], "Weight": [1],
        "EventCounts": 1, "ClearEventPosX": 6, "ClearEventPosY": 10}]})"}});
    Enter(1);
    run->mode->FloorList.back()->RoomList[0]->RoomID = 906;
    run->level->EnterLastFloor();
    for (int i = 0; i < 600 && GameEnvironment::Status() != GameStatus::Battle; i++) run->battle.Run(1);
    // Lets the fight go on for a while, so that the hero falls in its midst and not at the moment
    // it begins.
    run->battle.Run(90);
    run->Hero()->GetDamage(1000000, 0, {}, 0, true, {});
    // Killing the monsters once may not end the fight, as more can appear. The loop repeats it
    // every 60 frames, at most 20 times, until the status changes.
    for (int i = 0; i < 20 && GameEnvironment::Status() == GameStatus::Battle; i++) {
        GameSystemManager::Get<CreatureSubSystem>()->KillAllMonsters();
        run->battle.Run(60);
    }
    ASSERT_TRUE(run->Hero()->IsDead());
    // The room has a keeper after the fight, yet the status must be End and not ClearEvent,
    // because no living player could finish that event.
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::End);
    EXPECT_TRUE(run->client->passed);
}

// Also with a story when the keeper appears or leaves, and when resuming a snapshot there.
TEST_F(RoomEvents, TheLastKeeperComesOnceAndLetsTheLevelBeWon) {
    config::UseSampleWith({{"Room", R"({"ID": 903, "LayoutID": [5], "Landform": "PillowClearing", "AppearRace": [1],
        "StoryTimeline": [7, 9], "StoryTimelineParam": [0, 0], "StoryBehaviorTree": ["OldStory", "OldStory"],
        "RoomSize": 1, "RoomEvent": [{"EventTimingType": 1, "RoomEventType": [2], "EventID": [1], "Weight": [1],
        "EventCounts": 1, "ClearEventPosX": 6, "ClearEventPosY": 10}]})"}});
    // The second round enters the room as if its waves were already done, which is the state in
    // which a snapshot resumes.
    for (const bool hasDoneWaves : {false, true}) {
        SCOPED_TRACE(hasDoneWaves);
        Enter(1);
        run->mode->FloorList.back()->RoomList[0]->RoomID = 903;
        // Floors count from zero, so the last one has the index size - 1. The leading 1 is the
        // first cycle.
        run->level->EnterFloor({1, static_cast<int32_t>(run->mode->FloorList.size()) - 1, 0, 0}, hasDoneWaves);
        EXPECT_TRUE(run->Play(120) && run->client->passed) << run->Describe();
        const std::string log = run->battle.ActionLog();
        // Searching from the front and from the back must lead to the same place, which rules out
        // a second creation of the keeper.
        EXPECT_EQ(log.find("RogueEvent.CreateNpc"), log.rfind("RogueEvent.CreateNpc"));
    }
}

// The gate is requested again when a story ends, but the monsters only grow once.
TEST_F(RoomEvents, AnEndlessRunGrowsOnceForEachBoss) {
    config::UseSampleWith({{"Room", R"({"ID": 905, "LayoutID": [5], "Landform": "PillowClearing", "AppearRace": [1],
        "StoryTimeline": [7], "StoryTimelineParam": [0], "StoryBehaviorTree": ["OldStory"], "RoomSize": 1})"}});
    // Constructed directly, because Enter has no parameter for the endless mode.
    run = std::make_unique<PlayedRun>(1, PlayedRun::Options{.infiniteModeID = 1});
    run->mode->FloorList.back()->RoomList[0]->RoomID = 905;
    run->level->EnterLastFloor();
    // Plays on until the cycle changes. The boss room lies on the last floor, so leaving it leads
    // into the second cycle.
    for (int i = 0; i < 30 * 120 && run->level->room->location.Cycle == 1; i++) run->Step();
    EXPECT_EQ(run->level->room->location.Cycle, 2) << run->Describe();
    // One boss adds two entries. If the repeated request for the gate counted as another victory,
    // there would be four.
    EXPECT_EQ(run->battle.run->MonsterPropertyAdditions.size(), 2u); // life and attack
}

TEST_F(RoomEvents, AnEndlessRunAlsoGrowsWhenTheCountdownEndsATrade) {
    run = std::make_unique<PlayedRun>(
        1, PlayedRun::Options{.playerCount = 2, .fightType = FightType::Pve, .infiniteModeID = 1});
    run->mode->FloorList.back()->RoomList[0]->RoomID = Shop;
    run->level->EnterLastFloor();
    run->battle.Run(5);
    // Player 1 remains at the keeper while player 0 finishes all events. The room is therefore
    // ended by the countdown and not by the last player's input, and the monsters must grow on
    // this path, too.
    Reach(0, 1);
    Purchase(PurchaseAction::Finish, 0, -1);
    run->battle.Run(CountdownFrames);
    EXPECT_TRUE(run->client->next);
    EXPECT_EQ(run->battle.run->MonsterPropertyAdditions.size(), 2u);
}

// What a single player's client sends for its own battle would stop all others in a shared run.
TEST_F(RoomEvents, NoMemberStopsOrReopensTheRoomOfTheOthers) {
    Enter(1, {}, 2, 2);
    run->ClearRoom();
    ASSERT_EQ(run->battle.client->Count("OnRequestShowingGate"), 1);
    // Repeats the three inputs as the second player. Creatures must keep acting, and the gate,
    // which was requested and opened once when the room was cleared, must not be opened again.
    for (int i = 0; i < 3; i++) {
        run->battle.Input(GameInputType::EnableCreaturesBehaviors, {.playerIndex = 1});
        run->battle.Input(GameInputType::UpdateQuestProgress, {.playerIndex = 1});
        run->battle.Input(GameInputType::TryShowingGate, {.playerIndex = 1});
        run->battle.Run(1);
    }
    EXPECT_TRUE(BattleSettings::Instance().IsCreatureBehaviorsEnabled);
    EXPECT_EQ(run->battle.client->Count("OnRequestShowingGate"), 1);
    EXPECT_EQ(run->battle.client->Count("OpenGate"), 1);
}

TEST_F(RoomEvents, ATrialLastsAsLongAsItsCountdown) {
    Enter(6);
    Purchase(PurchaseAction::Finish, 0, -1); // players can't finish it
    EXPECT_FALSE(GameSystemManager::Get<RogueEventSubSystem>()->GetEvent(0)->isFinished);
    // Gives the announcement of the trial time to pass before the fight is checked.
    run->battle.Run(300);
    const auto trial = GameSystemManager::Get<RoomChallengeSubSystem>();
    ASSERT_EQ(trial->GetCurRoomChallengeDefines().size(), 1u);
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Battle);
    EXPECT_FALSE(trial->HasChallengeDone());
    EXPECT_GT(run->battle.client->Count("OnRoomChallengeEvent"), 2);
    // Keeps removing monsters twice as often as once per 60 frames. An empty arena alone doesn't
    // finish a trial, so the loop goes on until the status changes by itself.
    for (int i = 0; i < 300 && GameEnvironment::Status() == GameStatus::Battle; i++) {
        GameSystemManager::Get<CreatureSubSystem>()->KillAllMonsters();
        run->battle.Run(30);
    }
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Cleared);
    // Accepts both ways of being over: the challenge is marked as done, or it has been removed
    // from the list.
    EXPECT_TRUE(trial->GetCurRoomChallengeDefines().empty() || trial->HasChallengeDone());
}

// A quest from a rift's keeper. If it fails, the gate is blocked and another exit opens.
TEST_F(RoomEvents, AnErrandThatFailsClosesTheGate) {
    Enter(1);
    run->mode->FindRift(1)->FloorList[0]->RoomList[0]->RoomID = 15;
    const auto& floors = run->mode->FloorList;
    // Looks for the floor of the main path that has a rift, instead of assuming its index. The
    // index is needed twice: to enter the rift, and to check that the exit leads back to this
    // floor.
    const auto entrance =
        std::ranges::find_if(floors, [](const Ref<Floor>& floor) { return !floor->RiftList.empty(); });
    const auto index = static_cast<int32_t>(entrance - floors.begin());
    run->level->EnterFloor({1, index, 1, 0}, false);
    run->battle.Run(5);
    ASSERT_EQ(GameEnvironment::Status(), GameStatus::StartEvent);
    Reach();
    Purchase(PurchaseAction::Select, 0);
    EXPECT_EQ(run->battle.client->Count("OnAcceptNPCQuest"), 1);
    Purchase(PurchaseAction::Finish, 0);
    run->battle.Run(30 * 4); // the keeper leaves first
    ASSERT_EQ(GameEnvironment::Status(), GameStatus::Battle);
    EXPECT_EQ(GameSystemManager::Get<RoomChallengeSubSystem>()->GetCurRoomChallengeDefines().size(), 1u);

    run->ClearRoom();
    EXPECT_EQ(run->battle.client->Count("OnRequestShowingGate"), 0); // the quest is still undecided
    // Reports a progress of zero, which settles the errand as failed. Only now may the room ask
    // for its exit.
    run->battle.Input(GameInputType::UpdateQuestProgress, {.integer0 = 0});
    run->battle.Run(1);
    EXPECT_EQ(run->battle.client->Count("OnRequestShowingGate"), 1);
    run->battle.Input(GameInputType::TryShowingGate);
    run->battle.Run(1);
    // Holds on to the room itself, since its portals are examined after the battle has run on.
    const Ref<Room> room = run->level->room;
    // Standing at the gate would normally lead to the next room. After 200 frames without an
    // announcement, the gate can be taken as closed.
    room->SetAtGatePos(run->Hero()->transform, true);
    run->battle.Run(200);
    EXPECT_FALSE(run->client->next);
    const auto& portals = room->Portals();
    // A rift id of 0 stands for the main path, so this finds the open portal that leads out of the
    // rift.
    const auto exit = std::ranges::find_if(
        portals, [](const Ref<Portal>& portal) { return portal->riftID == 0 && portal->state == PortalState::Open; });
    ASSERT_NE(exit, portals.end());
    run->battle.Input(GameInputType::ConfirmRiftInteraction, {.integer0 = (*exit)->index});
    run->battle.Run(1);
    ASSERT_TRUE(run->client->next);
    EXPECT_EQ(run->client->next->first, (RoomTopologyLocation{1, index, 0, 0}));
    EXPECT_TRUE(run->client->next->second);
}

// Nobody reports the result of an errand in a shared run, so its keeper stays away.
TEST_F(RoomEvents, AGroupIsSentOnNoErrands) {
    Enter(1, {}, 2, 2);
    run->mode->FindRift(1)->FloorList[0]->RoomList[0]->RoomID = 15;
    run->level->EnterFloor({1, 3, 1, 0}, false);
    run->battle.Run(30 * 4); // the room's challenge is announced first
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Battle);
    // The one challenge is the room's own. An accepted errand would have been added to it, and the
    // gate would then wait for a result.
    EXPECT_EQ(GameSystemManager::Get<RoomChallengeSubSystem>()->GetCurRoomChallengeDefines().size(), 1u);
    run->ClearRoom();
    EXPECT_EQ(run->battle.client->Count("OnRequestShowingGate"), 1);
}

// A choice can be repeated if its result allows it. It is free if its condition isn't met.
TEST_F(RoomEvents, RelicsAreTakenForSilverAgainAndAgain) {
    EnterWith(R"({"EventTimingType": 1, "RoomEventType": [5], "EventID": [3])", [](RGPlayer& client) {
        Random random(3);
        for (const int32_t relic : {31, 81}) client.Relics.push_back(ItemGenerator::GenerateRelic(relic, 1, random));
    });
    Reach();
    // No relic has been handed over yet, so this choice must pay nothing.
    Purchase(PurchaseAction::Select, 0); // without relics
    EXPECT_EQ(Silver(), 0);
    int32_t silver = 0;
    for (size_t left = 2; left > 0; left--) {
        // Index 0 is right in both rounds, because the relic that was given away has left the
        // list.
        const Ref<RelicProto> given = player->Relics[0];
        Give(RogueEventInputParamType::SetInvestRelic, {given->UniqueID()});
        Purchase(PurchaseAction::Select, 0);
        // Each relic brings half of its price: 60 would add 30. The expected sum is accumulated,
        // so the second round also checks that the first payment was kept.
        silver += given->Cfg()->GoldPrice / 2;
        EXPECT_EQ(Silver(), silver);
        EXPECT_EQ(player->Relics.size(), left - 1);
        // A Dice input with -1 is what returns to the choices. Without it, the keeper would still
        // be showing the result of the last one.
        Purchase(PurchaseAction::Dice, -1); // continues with the next one
    }
}

// Costs and results of choices. A hired follower also appears if the player has already left the room.
TEST_F(RoomEvents, ChoicesArePaidWithSilverLifeOrDice) {
    config::UseSampleWith(
        {{"Room", R"({"ID": 904, "LayoutID": [5], "Landform": "PillowClearing", "AppearRace": [1], "RoomSize": 1,
             "RoomEvent": [{"EventTimingType": 1, "RoomEventType": [5], "EventID": [9], "Weight": [1], "EventCounts": 1,
             "ClearEventPosX": 6, "ClearEventPosY": 10}]})"},
         {"RoomChoice", R"({"ID": 9, "StageDifficulty": [1, 2, 3, 4, 5, 6, 7, 8], "NPCID": 15,
             "EffectiveCondition": ["PaySilver", "PayHP", "PayDice"], "EffectiveConditionValue": [40, 0.25, 2],
             "EffectiveResultID_0": [91], "EffectiveResultID_1": [5], "EffectiveResultID_2": [7]})"},
         {"RoomChoiceEvent", R"({"ID": 91, "EffectiveResult": "GetSilver", "Weight": -1, "Odds": 1, "EffectiveNum": 3,
             "Multiple": 0.5, "AdditionalGain": 10})"}});
    Enter(904);
    player->Inventory.SetToken(Token::Dice, 3);
    Reach();
    for (int32_t option = 0; option < 3; option++) {
        Purchase(PurchaseAction::Select, option);
        Purchase(PurchaseAction::Dice, -1);
    }
    // The first option costs 40 silver and pays three times. Each payment is half of the price
    // plus 10, so 20 + 10 = 30, and the balance is -40 + 90 = 50. It starts at zero, so this
    // choice is also made on credit.
    EXPECT_EQ(Silver(), -40 + 3 * (20 + 10));
    // The second option takes a quarter of the life, and the third one two of the three dice.
    EXPECT_NEAR(run->Hero()->LifeRate().ToFloat(), 0.75, 0.01);
    EXPECT_EQ(player->CountedAffixes.size(), 1u);
    EXPECT_EQ(player->Inventory.GetToken(Token::Dice), 1);

    Purchase(PurchaseAction::Finish, 0);
    // Changes the room directly after the trade. The follower must still arrive, and exactly once.
    run->level->EnterFloor({1, 1, 0, 0}, false);
    run->battle.Run(60);
    EXPECT_EQ(run->battle.client->Count("OnPlayerSummoned"), 1);
}

// When the time is up, the next room is the boss's.
TEST_F(RoomEvents, ARaceEndsWithItsBoss) {
    Enter(0, {}, 101);
    const auto racing = GameSystemManager::Get<RacingSubSystem>();
    const FP start = racing->GetRacingCountdown();
    ASSERT_GT(start, 0);
    // Nobody controls the hero here, so it has to evade damage to stay alive until the time is up.
    GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer()->AddAttribute(CreatureFlag::EvadingDamage);
    for (int i = 0; i < 60 * 30 * 10 && !racing->IsBossCharged(); i++) run->battle.Run(1);
    EXPECT_TRUE(racing->IsBossCharged());
    EXPECT_EQ(racing->GetBossFloorIndex(), 1);
    // Relies on the order of the status values: the room must be cleared or in a later state.
    EXPECT_GE(GameEnvironment::Status(), GameStatus::Cleared);
}

// If the time is up just before the fight, the room is cleared without it.
TEST_F(RoomEvents, ARaceThatEndsWhileAKeeperLeavesStartsNoFight) {
    EnterWith(R"({"EventTimingType": 0, "RoomEventType": [2], "EventID": [1])", {}, 1, 101);
    const auto racing = GameSystemManager::Get<RacingSubSystem>();
    // Stops shortly before the end of the countdown. The keeper is dismissed now, and the
    // remaining time runs out while it is leaving, which is exactly the gap between the event and
    // the fight.
    for (int i = 0; i < 30 * 200 && racing->GetRacingCountdown() > 2; i++) run->battle.Run(1);
    ASSERT_EQ(GameEnvironment::Status(), GameStatus::StartEvent);
    Reach();
    Purchase(PurchaseAction::Finish, 0);
    run->battle.Run(30 * 5);
    EXPECT_TRUE(racing->IsBossCharged());
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Cleared);
    // The status alone wouldn't show whether a short fight took place, so this also checks that
    // the client was not told of one.
    EXPECT_EQ(run->battle.client->Count("OnBattleStageBegin"), 0);
}

// If the time is up at a keeper before the fight, this keeper leaves, and so does the next one after its story.
TEST_F(RoomEvents, ARaceThatEndsAtAKeeperSendsItAway) {
    config::UseSampleWith({{"Room", R"({"ID": 906, "LayoutID": [5], "Landform": "PillowClearing", "AppearRace": [1],
        "StoryTimeline": [9], "StoryTimelineParam": [0], "StoryBehaviorTree": ["OldStory"], "RoomSize": 1,
        "RoomEvent": [
        {"EventTimingType": 0, "RoomEventType": [2], "EventID": [1], "Weight": [1], "EventCounts": 1,
         "ClearEventPosX": 6, "ClearEventPosY": 6},
        {"EventTimingType": 1, "RoomEventType": [2], "EventID": [1], "Weight": [1], "EventCounts": 1,
         "ClearEventPosX": 6, "ClearEventPosY": 10}]})"}});
    Enter(906, {}, 101);
    // Counts the keepers that exist as creatures, independently of what their events report.
    const auto keepers = [] {
        std::vector<BattleCreature*> all;
        GameSystemManager::Get<CreatureSubSystem>()->GetAllCreatures(all);
        return std::ranges::count(all, CreatureType::ShopKeeper, &BattleCreature::GetCreatureType);
    };
    EXPECT_EQ(keepers(), 1);
    const auto racing = GameSystemManager::Get<RacingSubSystem>();
    for (int i = 0; i < 30 * 200 && !racing->IsBossCharged(); i++) run->battle.Run(1);
    run->battle.Run(5);
    // The status has gone from the event before the fight to the one after it, without the fight.
    ASSERT_EQ(GameEnvironment::Status(), GameStatus::ClearEvent);
    // Still one, but another one: the first keeper must have been removed when the second
    // appeared, or there would be two.
    EXPECT_EQ(keepers(), 1);
    Reach();
    Purchase(PurchaseAction::Finish, 0);
    // Uses Step instead of Run, so that the computer player acts while the story runs after the
    // keeper's event.
    for (int i = 0; i < 30 * 60 && GameEnvironment::Status() != GameStatus::Cleared; i++) run->Step();
    EXPECT_EQ(GameEnvironment::Status(), GameStatus::Cleared);
    EXPECT_EQ(keepers(), 0);
}

TEST_F(RoomEvents, AGhostComesBackAsAHero) {
    Enter(1, {}, 181, 2);
    run->battle.Run(60);
    // Looks up the creature at each call, because the player may have a different one after
    // falling or being revived.
    const auto other = [] { return GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(1); };
    other()->Kill();
    for (int i = 0; i < 30 * 60 && !other()->IsGhost(); i++) run->battle.Run(1);
    ASSERT_TRUE(other()->IsGhost());
    // The input doesn't name a hero, so the player has to return as the former one and not remain
    // a ghost.
    run->battle.Input(GameInputType::Revive, {.playerIndex = 1}); // without a hero id
    run->battle.Run(2);
    EXPECT_EQ(other()->heroID, 1);
}

// A revival for score costs a fraction of it, which is recorded for the floor.
TEST_F(RoomEvents, ARevivalCostsScore) {
    Enter(0, {}, 2);
    const auto hero = GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer();
    player->Inventory.SetToken(Token::Score, 1000);
    hero->Kill();
    run->battle.Run(60);
    ASSERT_TRUE(hero->IsDead());
    run->battle.Input(GameInputType::Revive, {});
    run->battle.Run(2);
    // Asks for the creature again instead of using hero, which was obtained before the death.
    EXPECT_FALSE(GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer()->IsDead());
    const FP rate = GameSystemManager::Get<RacingSubSystem>()->GetLifeDefine()->ReviveDeductRate;
    // A rate of 0.1, for example, would cost 100 and leave 900. The score is compared as FP,
    // because a fraction of it needn't be a whole number.
    const FP cost = 1000 * rate;
    EXPECT_EQ(player->Inventory.GetTokenFP(Token::Score), 1000 - cost);
    // The loss is recorded as a negative amount, under the index of the floor where it happened.
    EXPECT_EQ(GameCoreFacade::Racing.GetScoreStructure().reviveFloors[1], -cost);
    EXPECT_EQ(player->RevivalCount, 1);

    // Reviving another hero costs the same.
    run->Hero()->Kill();
    run->battle.Run(60);
    // The second argument selects the hero to be revived, in contrast to the empty input above.
    run->battle.Input(GameInputType::Revive, {.integer1 = 2});
    run->battle.Run(2);
    EXPECT_EQ(run->Hero()->heroID, 2);
    EXPECT_FALSE(run->Hero()->IsDead());
    EXPECT_EQ(player->RevivalCount, 2);
}

TEST_F(RoomEvents, AnExtraEventWithoutARecordIgnoresInputs) {
    for (const RoomClearEvent kind :
         {RoomClearEvent::Therapist, RoomClearEvent::Relay, RoomClearEvent::Select, RoomClearEvent::RelicShop,
          RoomClearEvent::RelicChange, RoomClearEvent::WeaponEnhance}) {
        run = nullptr;
        // The doubled braces are for Format, which turns them into single ones and inserts the
        // name of the kind. The event id refers to a record that doesn't exist, which is the case
        // under test.
        config::UseSampleBut(
            {{"GameplayCycle",
              Format(R"([{{"ID": 1, "EventOccurGap": 1, "EventType": "{0}", "EventID": 999}}])", EnumName(kind))}});
        Enter(
            0,
            [](RGPlayer&) {
                // Sets the challenges in the shared data of the run and not in the player. It is
                // done in prepare so that they are there before the first room starts.
                RGDataManager::Instance().RGData->Challenges = {{7, 1}, {8, 1}, {11, 1}};
            },
            1);
        run->battle.Run(150);
        const auto events = GameSystemManager::Get<RogueEventSubSystem>();
        RoomClearEvent drawn;
        int32_t eventID = 0;
        // Draws the events directly. The two variables only receive the result; what matters is
        // the event that is created along the way and marked as faulty.
        events->InitClearEvents(drawn, eventID);
        ASSERT_TRUE(events->GetEvent(0) && events->GetEvent(0)->error) << EnumName(kind);
        // Sends three actions with three indices each, nine messages for each kind of event. They
        // go directly to the systems instead of through the battle's input, so no frame has to run
        // before the check.
        for (const PurchaseAction action : {PurchaseAction::Select, PurchaseAction::Dice, PurchaseAction::SetParam})
            for (const int32_t index : {0, 1, 2})
                GameSystemManager::SendMessage(
                    GameEventDef::Purchase,
                    InputArguments{.integer0 = static_cast<int32_t>(action), .integer1 = index});
        EXPECT_EQ(events->GetEvent(0)->GetContext(0)->selectCount, 0);
    }
}

} // namespace
} // namespace battle
