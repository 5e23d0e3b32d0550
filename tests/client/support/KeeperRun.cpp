/*
 * Prepares sample configuration in which each keeper has a room of its own, starts a shown run
 * through chosen rooms, and lets a test walk to a keeper and alter the hero's state. The room rows
 * must be in place before the base class builds the run, so WithKeeperRooms installs them while it
 * makes the base's options. Meet drives the run; the Give functions and SetLife act on the running
 * battle through its global managers, so they need a run that has started.
 */
#include "client/support/KeeperRun.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/ItemGenerator.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/Random.h"
#include "config/Sample.h"

#include <stdexcept>

namespace client {

namespace {

// `more` is pasted right after the ID, so it must be empty or start with a comma: `, "EndStory":
// "B"` gives `{"ID": 901, "EndStory": "B", "LayoutID": ...`.
std::string KeeperRoomRow(int32_t id, const std::string& kind, int32_t eventID, const std::string& more = {}) {
    return R"({"ID": )" + std::to_string(id) + more +
           R"(, "LayoutID": [5], "Landform": "PillowClearing", "Icon": "Helper", "AppearRace": ["Woods"], "RoomSize": "S",
              "RoomEvent": [{"EventTimingType": "ClearEvent", "Weight": [1], "EventCounts": 1, "ClearEventPosX": 6,
                             "ClearEventPosY": 10, "RoomEventType": [")" +
           kind + R"("], "EventID": [)" + std::to_string(eventID) + "]}]}";
}

// Runs as an argument of the base constructor, so the configuration changes before ShownRun
// starts.
ShownRunOptions WithKeeperRooms(std::vector<int32_t> rooms) {
    std::string rows =
        KeeperRoomRow(KeeperRun::WithComics, "Therapist", 1, R"(, "OpeningStory": "A", "EndStory": "B")");
    // Writing std::tuple in the first entry fixes the type of the whole list, so the others can be
    // bare braces. Events 900 and 901 have their rows in the tables below; a new one needs a row
    // there too.
    for (const auto& [room, kind, eventID] : {std::tuple{KeeperRun::Shop, "RelicShop", 1},
                                              {KeeperRun::Healer, "Therapist", 1},
                                              {KeeperRun::Swapper, "RelicChange", 1},
                                              {KeeperRun::Enhancer, "WeaponEnhance", 1},
                                              {KeeperRun::WeaponShop, "WeaponEnhance", 2},
                                              {KeeperRun::FreeEnhancer, "WeaponEnhance", 900},
                                              {KeeperRun::FreeWeaponShop, "WeaponEnhance", 901},
                                              {KeeperRun::Pillow, "Select", 1},
                                              {KeeperRun::RelicBuyer, "Select", 3},
                                              {KeeperRun::Relay, "Relay", 900},
                                              {KeeperRun::SilentChoice, "Select", 900},
                                              {KeeperRun::RelicGiver, "Select", 901}})
        rows += ", " + KeeperRoomRow(room, kind, eventID);
    config::UseSampleWith(
        {{"Room", rows},
         {"RoomRelay", R"({"ID": 900, "StageDifficulty": [1, 2, 3, 4, 5, 6, 7, 8], "NPCID": 14,
                               "Element": "Lightning", "RestHeal": 0.25, "IncludeRelicCard": [1, 2, 3, 4, 5, 6],
                               "RelicLevel": 1, "CardWeight": [100, 0]})"},
         {"RoomEnhancedSkill", R"({"ID": 900, "StageDifficulty": [1, 2, 3, 4, 5, 6, 7, 8], "NPCID": 16,
                               "Type": 1}, {"ID": 901, "StageDifficulty": [1, 2, 3, 4, 5, 6, 7, 8], "NPCID": 16,
                               "Type": 2, "DiceNeed": 1})"},
         {"RoomChoice", R"({"ID": 900, "StageDifficulty": [1, 2, 3, 4, 5, 6, 7, 8], "NPCID": 15,
                               "EffectiveCondition": ["PayRelic", "None"], "EffectiveConditionValue": [6, 0],
                               "EffectiveResultID_0": [8], "EffectiveResultID_1": [6]},
                              {"ID": 901, "StageDifficulty": [1, 2, 3, 4, 5, 6, 7, 8], "NPCID": 15,
                               "EffectiveCondition": ["None"], "EffectiveConditionValue": [0],
                               "EffectiveResultID_0": [3]})"}});
    return {.level = 3, .rooms = std::move(rooms)};
}

battle::PlayerCreature& OwnHero() {
    return *battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MyOwnPlayer();
}

} // namespace

KeeperRun::KeeperRun(TestGame& game, std::vector<int32_t> rooms)
    : ShownRun(game, WithKeeperRooms(std::move(rooms))), game_(game) {}

void KeeperRun::Meet(NamedView view) {
    // An open window isn't enough: the current room must also lie in the main path, or a keeper in
    // a rift would end the walk.
    const auto isThere = [&] {
        return game_.IsOpen(view) && battle::GameCoreFacade::Level.GetCurrentRoomInfo()->Location().IsInMainPath();
    };
    if (!PlayUntil(isThere, 300)) throw std::runtime_error("The keeper's window didn't open.");
    // One more step after the condition first holds, before the test touches the window.
    game_.Run(1);
}

void KeeperRun::Give(config::Token token, int32_t amount) {
    battle::RGDataManager::Instance().MyOwnPlayer()->Inventory.AddToken(token, amount, true);
}

void KeeperRun::GiveRelics(int32_t count) {
    battle::Random random;
    // Relic IDs follow from the card number: a count of 3 gives 11, 21 and 31. Each call starts
    // again at card 1, and a count of 0 gives nothing.
    for (int32_t card = 1; card <= count; card++)
        battle::GameCoreFacade::AttachRelic(&OwnHero(), battle::ItemGenerator::GenerateRelic(card * 10 + 1, 1, random));
}

void KeeperRun::SetLife(float share) {
    // `share` is a fraction of the maximum, not an amount: 0.25 of 200 leaves 50.
    OwnHero().SetCurHP(OwnHero().BaseProperty()->RealMaxHP() * FP(share), false);
}

} // namespace client
