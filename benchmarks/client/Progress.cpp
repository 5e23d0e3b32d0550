#include "benchmarks/Bench.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/support/Client.h"
#include "client/support/TestGame.h"
#include "config/Sample.h"
#include "protocol/Request.h"

namespace {

// Adds a chain of 1,000 levels, of which the player has passed half, and 2,000 quests, 200 of them guide quests.
void EnlargeProgress() {
    constexpr int32_t FirstID = 100'000;
    const auto afterLevel = [](int32_t index) {
        return R"(, "UnlockConditionOperation": 1, "UnlockCondition": [{"ConditionType": 1, "LevelID": )" +
               std::to_string(FirstID + index) + "}]}";
    };
    config::JsonTables rows;
    const auto add = [&](const std::string& table, int32_t index, const std::string& fields) {
        rows[table] += (index == 0 ? R"({"ID": )" : R"(, {"ID": )") + std::to_string(FirstID + index) + fields;
    };
    protocol::InitGamePlayDataS2C play;
    protocol::QuestData quests;
    for (int32_t i = 0; i < 1000; i++) {
        add("Level", i, R"(, "Modes": [1])" + afterLevel(i - 1));
        if (i <= 500) play.Level.Make().Levels[FirstID + i].IsPassed = i < 500;
    }
    for (int32_t i = 0; i < 2000; i++) {
        add("Quest", i, R"(, "CompleteQuestCondition": 1})");
        quests.Quests.push_back({.Id = FirstID + i});
    }
    for (int32_t i = 0; i < 200; i++)
        add("QuestGuide", i, R"(, "QuestID": )" + std::to_string(FirstID + i) + afterLevel(i * 5));
    // Placed before the sample's rows, so that those don't end a search early.
    for (auto& [table, json] : rows) {
        const std::string sample = config::SampleTable(table);
        json = "[" + json + "," + sample.substr(sample.find('[') + 1);
    }
    config::UseSampleBut(rows);
    client::AdventureController::Instance().InitWithGamePlayData(play);
    client::QuestController::Instance().InitByQuest(quests);
    client::UnlockManager::Instance().Init();
}

// The frames in between complete pending requests, which would otherwise shorten the next report.
BENCH("unlock_change_ms", "ms") {
    client::TestGame game(client::TestAccount::Advanced);
    EnlargeProgress();
    double best = 1;
    for (int round = 0; round < 20; round++) {
        game.Settle();
        best =
            std::min(best, bench::Fastest(1, [] {
                         client::UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::PassLevel);
                     }));
    }
    return best * 1e3;
}

// A whole frame of the idle client without drawing: an upper bound for the cost of its controllers.
BENCH("controllers_idle_frame_us", "us") {
    client::TestGame game(client::TestAccount::Advanced);
    EnlargeProgress();
    game.Settle();
    constexpr int Frames = 60;
    const auto runFrames = [&] {
        for (int frame = 0; frame < Frames; frame++) game.Client().application.Step(1.0 / Frames);
    };
    return bench::Fastest(3, runFrames) / Frames * 1e6;
}

} // namespace
