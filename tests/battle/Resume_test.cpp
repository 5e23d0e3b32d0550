// A run that is interrupted behind a cleared room and resumed, also on another day, ends as if nothing had happened.
#include "battle/BattleState.h"
#include "battle/PlayedRun.h"

#include <gtest/gtest.h>

#include <sstream>

namespace battle {
namespace {

std::string Snapshot(LevelRun& run, BreakPointType type) {
    const Context::Scope inside(run.battle.context);
    const Ref<BreakPoint> snapshot = GameArchive::GenArchive(type);
    snapshot->KeyData.BuffCount = 0; // buffs that come back are counted again
    return ToJson(*snapshot, true);
}
Ref<BreakPoint> Load(const std::string& snapshot) {
    return Make<BreakPoint>(FromJson<BreakPoint>(snapshot));
}

// The first line that isn't the same.
std::string Difference(const std::string& one, const std::string& other) {
    std::istringstream ones(one), others(other);
    for (std::string line, otherLine; std::getline(ones, line) && std::getline(others, otherLine);)
        if (line != otherLine) return line + " and " + otherLine;
    return {};
}

bool IsGateShowing(LevelRun& run) {
    const Context::Scope inside(run.battle.context);
    return GameEnvironment::Status() == GameStatus::Cleared && run.level->room->IsGateShowing();
}

// Until the gate of the room shows, or the run is over.
void ClearRoom(PlayedRun& run) {
    for (int i = 0; i < 30 * 300 && !run.IsOver() && !IsGateShowing(run); i++) run.Step();
}

// At once, by players who forget what they were about to do.
void EnterNext(PlayedRun& run) {
    const Context::Scope inside(run.battle.context);
    const RoomTopologyLocation before = run.level->room->location;
    run.level->room->SetAtGatePos(run.Hero()->transform, true);
    for (int i = 0; i < 30 * 60 && run.level->room->location == before; i++) run.Step();
    EXPECT_NE(run.level->room->location, before) << run.Describe();
    // Both change with time.
    run.Hero()->SetCurRage(30);
    run.Hero()->playerSkill->SetPower(5);
    run.SeatPlayers();
}

TEST(Resume, GoesOnFromEveryKindOfRoom) {
    UseBattleSample();
    // What burns does so on a clock that isn't kept: Posy fights, without the hot-water bottle.
    const LevelRun::Options options{.heroes = {2, 1},
                                    .prepare = [](RGPlayer& player) { std::erase(player.OwnCards, 4); }};
    for (const int32_t levelID : {2, 3, 4, 31, 61, 111, 121, 131, 141}) {
        PlayedRun run(levelID, options);
        for (ClearRoom(run); !run.IsOver(); ClearRoom(run)) {
            SCOPED_TRACE("level " + std::to_string(levelID) + " " + run.Describe());
            // What lasts for seconds isn't kept, and of the rage only whole numbers are.
            run.battle.Run(15 * 30);
            run.Hero()->SetCurRage(run.Hero()->BaseProperty()->CurAnger().ToInt());
            const std::string saved = Snapshot(run, BreakPointType::OpenDoor);
            PlayedRun resumed(Load(saved), run.layout);
            ClearRoom(resumed);
            ASSERT_EQ(Difference(Snapshot(resumed, BreakPointType::OpenDoor), saved), "");

            EnterNext(run);
            EnterNext(resumed);
            ASSERT_EQ(BattleState(resumed.battle).DifferenceTo(BattleState(run.battle)), "");
            ClearRoom(run);
            ClearRoom(resumed);
            ASSERT_EQ(Difference(Snapshot(resumed, BreakPointType::Pass), Snapshot(run, BreakPointType::Pass)), "");
        }
        EXPECT_TRUE(run.client->passed);
    }
}

// Who has fallen can't come back by resuming: the run ends, in the last room that was won.
TEST(Resume, RevivesNobody) {
    UseBattleSample();
    PlayedRun run(2);
    RoomTopologyLocation won;
    const auto& room = run.level->room;
    while (GameEnvironment::Status() != GameStatus::Battle || room->location.IsFirstFloor() ||
           !room->location.IsInMainPath()) {
        if (GameEnvironment::Status() == GameStatus::Cleared && room->location.IsInMainPath()) won = room->location;
        run.Step();
    }
    run.Hero()->Kill();
    run.battle.Run(60);
    for (const BreakPointType type : {BreakPointType::Dead, BreakPointType::Resurgence, BreakPointType::Default}) {
        PlayedRun resumed(Load(Snapshot(run, type)), run.layout);
        EXPECT_EQ(resumed.level->room->location, won);
        EXPECT_TRUE(resumed.Play(10) && !resumed.client->passed) << EnumName(type) << " " << resumed.Describe();
    }
}

} // namespace
} // namespace battle
