// The files of a run, records from other players, and the gestures of a battle.
#include "battle/Sample.h"
#include "battle/levels/RoguelikeGenerator.h"
#include "battle/rundata/RGData.h"
#include "client/run/BattleArchive.h"
#include "client/run/BeatInput.h"
#include "client/run/CityHash.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/KeyboardMouseInput.h"
#include "client/run/MsgTranslator.h"
#include "client/run/Record.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/SyncMessages.h"
#include "client/run/TouchInput.h"
#include "client/services/BuildInfoUtility.h"
#include "client/session/PlayerController.h"
#include "client/support/Client.h"
#include "client/utility/ZipUtil.h"
#include "config/enums/PlayMode.h"
#include "platform/files/Folders.h"
#include "platform/input/Devices.h"
#include "protocol/Fight.h"

#include <gtest/gtest.h>

#include <fstream>

namespace client {
namespace {

using config::PlayMode;

// Writes a record of two frames, then reads back each prefix of its bytes, from none to all of
// them. The header and both texts must be whole, while the list of frames may stop anywhere, so a
// recording that was cut short still plays up to its last whole frame.
TEST(RunFiles, RecordsKeepEveryBitAndEndWhereTheyWereCut) {
    battle::InputArguments arguments{.playerIndex = 0, .integer0 = 4, .vector1 = {0, 0, -0.5f}};
    arguments.SetArrayLength(1);
    // Minus one has all 32 bits set, which is a NaN pattern. The value has to travel as raw bits,
    // because float conversions and comparisons do not reliably preserve or recognise such a
    // pattern.
    arguments.Set(0, -1); // as a float it is no number
    Record record;
    record.fightID = "7-1_0";
    record.playerData = "{}";
    record.frames = {{12, Util::GetInstruction(battle::GameInputType::Purchase, arguments)}, {90, {}}};
    Stream written;
    record.OnSerialize(written);
    // The fixed part takes 112 bytes, the name "7-1_0" five and the player data "{}" two, so the
    // frames begin at byte 119.
    EXPECT_EQ(written.bytes.size(), 112 + 5 + 2 + 2 * FrameData::Size);

    for (size_t size = 0; size <= written.bytes.size(); size++) {
        Stream cut{written.bytes.substr(0, size)};
        Record read;
        if (size < 112 + 7) {
            EXPECT_THROW(read.OnDeserialize(cut), FormatException) << size;
            continue;
        }
        read.OnDeserialize(cut);
        // The division rounds down, so a frame of which only some bytes are there is dropped
        // without an error. With 119 + Size - 1 bytes there are no frames, with 119 + Size there
        // is one.
        EXPECT_EQ(read.frames.size(), (size - 119) / FrameData::Size);
        EXPECT_TRUE(read.frames.empty() || Util::GetInput(read.frames[0].instruction).second.Get(0) == -1);
    }
    Stream hostile{written.bytes};
    // The length is stored low byte first and this is its top byte, so 5 becomes 0x7F000005, which
    // is 2130706437. Reading must end in a FormatException although the rest of the bytes are
    // unchanged.
    hostile.bytes[107] = '\x7f'; // a name of two thousand million letters
    EXPECT_THROW(Record().OnDeserialize(hostile), FormatException);
}

TEST(RunFiles, MessagesComeInFrames) {
    using namespace SyncProtocol;
    // Three messages go into one stream back to back. Deserialize takes one whole message at a
    // time from the front, so they must be read in the order in which they were written.
    Stream stream;
    JoinGameS2C joined;
    joined.ID = 1;
    joined.Seed = 2;
    MetaInfo::Serialize(joined, stream);
    // Two bytes hold the message's number, 11, and two the length of the body, 12, both low byte
    // first. The body is ID, Seed and four more bytes that are zero here. The explicit 16 is
    // needed because the text contains zero bytes and would otherwise end at the first.
    EXPECT_EQ(stream.bytes, std::string("\x0B\0\x0C\0\1\0\0\0\2\0\0\0\0\0\0\0", 16));
    DispacherMsg step;
    step.frame = 258;
    step.instructions = {{.inputType = 1, .float0 = 0.5f}, {.inputType = 2}};
    MetaInfo::Serialize(step, stream);
    MetaInfo::Serialize(StartGameMsg(), stream);
    // The cast to a reference throws if the message has another type, so this line checks the type
    // as well as the seed.
    EXPECT_EQ(dynamic_cast<JoinGameS2C&>(*MetaInfo::Deserialize(stream)).Seed, 2);
    EXPECT_EQ(dynamic_cast<DispacherMsg&>(*MetaInfo::Deserialize(stream)).instructions, step.instructions);
    EXPECT_EQ(MetaInfo::Deserialize(stream)->GetMsgID(), MsgID::START_GAME);
    // All three messages are used up. An empty stream is an error for the reader and not a null
    // result.
    EXPECT_THROW(MetaInfo::Deserialize(stream), FormatException);
    for (const char* bad : {"\x0C\0\0", "\x05\0\x02"}) { // an unknown one, and one that isn't whole
        // The literals contain zeros, so three characters are taken by count and the last zero
        // completes a header of four bytes. The first header is number 12 with an empty body, the
        // second is number 5 promising two bytes that don't follow.
        Stream hostile{std::string(bad, 3) + '\0'};
        EXPECT_THROW(MetaInfo::Deserialize(hostile), FormatException);
    }
}

// The sums were made with an independent implementation of the hash.
TEST(RunFiles, HashesOfEveryLengthAreTheStandardOnes) {
    using namespace SyncProtocol;
    // One running sum for each kind of result. Unsigned addition wraps around by definition, so
    // 401 hashes fold into five numbers; a mismatch tells which function differs, but not at which
    // length.
    std::array<uint64_t, 5> sums{};
    std::string bytes;
    for (int size = 0; size <= 400; size++) {
        sums[0] += CityHash32(bytes);
        sums[1] += CityHash64(bytes);
        sums[2] += CityHash64(bytes, 5);
        sums[3] += CityHash128(bytes).low;
        sums[4] += CityHash128(bytes).high;
        // The byte is appended after hashing, so the text has exactly size bytes in each round,
        // starting with the empty one. The cast keeps the low eight bits: 200 for size 0, then 351
        // - 256 = 95 for size 1.
        bytes += static_cast<char>(size * 151 + 200);
    }
    EXPECT_EQ(sums, (std::array<uint64_t, 5>{0xcf7238114f, 0x5c2bb9949f54215c, 0xd5143ff0fd88db9c, 0x389da95e74668955,
                                             0x45444bd4b5deada7}));
}

TEST(RunFiles, AnArchiveIsWholeWhateverEndsTheProgram) {
    constexpr auto Mode = PlayMode::Adventure;
    constexpr auto Data = BattleArchive::Type::Data;
    const std::string key(32, 'k');
    Client client;
    client.Run(0.5);
    const auto save = [&](std::string_view bytes) { BattleArchive::SaveArchiveData(2, Mode, bytes, Data, false, key); };
    const auto load = [&] { return BattleArchive::LoadArchiveData(2, Mode, Data, false, key); };
    save("first room");
    client.Run(0.1); // the disk has it
    // The client doesn't run between this save and the load, so loading has to return the newest
    // data even when it was saved only a moment ago.
    save("second room");
    EXPECT_EQ(load(), "second room");
    const auto file = BattleArchive::ARCHIVE_PATH() / BattleArchive::GetArchiveFileName(2, Mode, Data, false);
    // An empty file counts as damaged and not as an archive without content. Loading then falls
    // back to the save before it, which must therefore outlive the newer one.
    WriteFile(file, ""); // as a power failure can leave it
    EXPECT_EQ(load(), "first room");

    save("third room");
    // Removing comes straight after a save. Neither that save nor the older copy used as a
    // fallback may come back afterwards.
    BattleArchive::Remove(2, Mode);
    EXPECT_EQ(load(), std::nullopt);
    save("another run");
    client.Run(0.1);
    EXPECT_EQ(load(), "another run");
    // A default iterator marks the end of a directory, so the distance is the number of entries.
    // Only the new run's file may be there, with no copy left from the removed run.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(file.parent_path()), {}), 1);
}

TEST(RunFiles, PlayersOfTwoServersShareANumberButNoRuns) {
    constexpr auto Mode = PlayMode::Racing;
    constexpr auto Result = BattleArchive::Type::Result;
    const std::string key(32, 'k');
    const std::vector<std::pair<int32_t, PlayMode>> one{{101, Mode}};
    Client client;
    client.Run(0.5);
    PlayerController& player = PlayerController::Instance();
    player.PlayerID = 10001;
    // Only the register time differs between the two logins; the player's number stays 10001. The
    // archive folder is named after both, as in "7_0" for player 7 with time 0.
    const auto logIn = [&](int64_t registerTime) { player.RegisterTime = registerTime; };
    logIn(1);
    BattleArchive::SaveArchiveData(101, Mode, "kept by an earlier version", Result, false, key);
    client.Run(0.1); // the disk has it
    const auto folder = BattleArchive::ARCHIVE_PATH();
    // The folder gets a name without a register time, which is how the runs of an earlier version
    // are found. It must already exist on disk, hence the run of the client before.
    std::filesystem::rename(folder, folder.parent_path() / "10001");
    for (const int64_t server : {1, 2}) {
        logIn(server);
        EXPECT_EQ(BattleArchive::WithResult(), one);
        EXPECT_EQ(BattleArchive::LoadArchiveData(101, Mode, Result, false, key), "kept by an earlier version");
    }
    // This happens while the second login is active. Its list becomes empty, yet the first login
    // still finds the run, so removing for one must not touch what the other sees.
    BattleArchive::Remove(101, Mode, Result);
    EXPECT_TRUE(BattleArchive::WithResult().empty());
    logIn(1);
    EXPECT_EQ(BattleArchive::WithResult(), one);
}

TEST(RunFiles, OnlyRecordsOfThisBuildArePlayed) {
    Client client;
    client.Run(0.5);
    const UInt128 hash = BuildInfoUtility::GetConfigCityHash();
    RecordInfo info{.gamecoreVersion = 1, .resVersionLow = hash.low, .resVersionHigh = hash.high};
    EXPECT_TRUE(RoguelikePlaybackManager::CheckVersion(info));
    // The low half still matches, so this shows that the high half of the hash is compared too.
    info.resVersionHigh++;
    EXPECT_FALSE(RoguelikePlaybackManager::CheckVersion(info));
    // Assigning a new value resets gamecoreVersion to its default. The hash is right again, so the
    // version alone makes the check fail.
    info = {.resVersionLow = hash.low, .resVersionHigh = hash.high};
    EXPECT_FALSE(RoguelikePlaybackManager::CheckVersion(info));

    Record empty;
    empty.info = {.gamecoreVersion = 1, .resVersionLow = hash.low, .resVersionHigh = hash.high};
    empty.playerData = R"({"mode":{},"bp":{}})";
    Stream stream;
    empty.OnSerialize(stream);
    // The version and hash match here, so what is refused is the content: a record without a name
    // or frames. The result is an error code, and no record counts as loaded afterwards.
    EXPECT_EQ(RoguelikePlaybackManager::LoadRecord(stream.bytes), PlayPlaybackResult::IOError);
    EXPECT_EQ(RoguelikePlaybackManager::LoadLocalRecord("../archive/1.bin"), PlayPlaybackResult::IOError);
    EXPECT_FALSE(RoguelikePlaybackManager::IsRecordLoaded());

    // However it was packed.
    WriteFile(Folders::Persistent().Root() / "a.bin", "first");
    const std::vector<std::filesystem::path> files{Folders::Persistent().Root() / "a.bin"};
    EXPECT_EQ(RoguelikePlaybackManager::Unpack(ZipUtil::ZipFilesToStream(files, true)),
              std::vector<std::string>{"first"});
    // Bytes that are no zip archive come back unchanged as the only entry, so callers handle
    // packed and plain records alike.
    EXPECT_EQ(RoguelikePlaybackManager::Unpack("plain"), std::vector<std::string>{"plain"});

    // Starting with true makes the last check meaningful: it passes only if the callback really
    // ran and reported false. For a text that is no code, the callback must not run at all.
    bool isPlaying = true;
    RoguelikePlaybackManager::PlayPlaybackWithCode("no code", [](bool) { ADD_FAILURE() << "only a tip is shown"; });
    const std::string localFile = RoguelikePlaybackManager::GenShareCode({"file:///etc/passwd"});
    RoguelikePlaybackManager::PlayPlaybackWithCode(localFile, [&](bool result) { isPlaying = result; });
    EXPECT_FALSE(isPlaying);
}

TEST(RunFiles, ARecordWhoseTablesAreDamagedLeavesThePlayersOwnInPlace) {
    Client client;
    client.Run(0.5);
    config::DataTableManager& tables = config::DataTableManager::Instance();
    // The loader returns unreadable data for "data7" and the sample for other names. Group 0 loads
    // normally, and the record below asks for group 7 through ABTestGroup, so the failure comes
    // when its tables are loaded. The player's group and tables must then still be the ones from
    // before.
    tables.Init([](std::string_view name,
                   std::string_view ext) { return name == "data7" ? "damaged" : config::SampleLoader()(name, ext); },
                0);
    const UInt128 hash = BuildInfoUtility::GetConfigCityHash();
    Record record;
    record.info = {.gamecoreVersion = 1, .resVersionLow = hash.low, .resVersionHigh = hash.high};
    record.playerData = R"({"mode":{},"bp":{},"ABTestGroup":7})";
    Stream stream;
    record.OnSerialize(stream);
    EXPECT_EQ(RoguelikePlaybackManager::LoadRecord(stream.bytes), PlayPlaybackResult::IOError);
    EXPECT_EQ(tables.CurrentGroup(), 0);
    EXPECT_TRUE(tables.ConfigData());
}

TEST(RunFiles, SnapshotsAreReadWithTheirKeyOnly) {
    Client client;
    client.Run(0.5);
    battle::UseBattleSample();
    PlayerController::Instance().PlayerID = 7;
    const std::string key(32, 'k');
    const auto save = [](const std::string& data, const std::string& with) {
        BattleArchive::SaveArchiveData(3, PlayMode::Adventure, data, BattleArchive::Type::Data, false, with);
    };
    const auto load = [](const std::string& with) {
        return BattleArchive::LoadArchiveData(3, PlayMode::Adventure, BattleArchive::Type::Data, false, with);
    };
    EXPECT_FALSE(BattleArchive::HasArchive(3, PlayMode::Adventure));
    save("first", key);
    save("second", key);
    EXPECT_TRUE(std::filesystem::exists(Folders::Persistent().Root() / "archive/7_0/3_Adventure_Data_False.bin"));
    EXPECT_EQ(load(key), "second");
    // With another key the test only demands that the text differs; LoadInfo below is held to more
    // and must return nothing.
    EXPECT_NE(load(std::string(32, 'x')), "second");
    save("third", ""); // without a key nothing is written, and nothing lost
    EXPECT_EQ(load(key), "second");
    EXPECT_FALSE(BattleArchive::CoverNormalArchiveByPrivilege(3, PlayMode::Adventure));

    const BattleArchive::BattleInfo info{"7-1", {0, 1}, battle::RoguelikeGenerator::GenerateMode(1, 0, 5)};
    BattleArchive::SaveInfo(3, PlayMode::Adventure, info, key);
    const auto loaded = BattleArchive::LoadInfo(3, PlayMode::Adventure, key);
    // An assertion that ends the test, because the next lines dereference the result.
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->validFightNums, info.validFightNums);
    // The modes are separate objects behind pointers, so their contents are compared as JSON.
    EXPECT_EQ(ToJson(*loaded->mode), ToJson(*info.mode));
    EXPECT_FALSE(BattleArchive::LoadInfo(3, PlayMode::Adventure, std::string(32, 'x')));
}

TEST(RunFiles, TheServersRunBecomesTheBattles) {
    battle::UseBattleSample();
    protocol::RGHero hero{.HeroId = 1, .HeroLv = 9};
    hero.Weapons[1] = {.WeaponId = 2, .StrengthenLv = 3};
    // Slot 1 is filled before slot 0, with weapon 2 before weapon 1. The main weapon must be the
    // one in slot 0, whatever the order of filling.
    hero.Weapons[0] = {.WeaponId = 1, .StrengthenLv = 4};
    hero.Stones[0] = {.StoneId = 1, .StrengthenLv = 5};
    protocol::RGPlayer player{.PlayerId = 77, .InitHeroId = 1, .IsUnlockSmashStone = false};
    player.FightHero = {hero};
    for (const int32_t slot : {3, 0, 5}) player.Retinues[slot] = {.RetinueId = slot + 1};
    player.InitCards = {{.Id = -5}}; // unknown
    // Both players are copies with the same PlayerId, so PlayerIndex has to come from the position
    // in the list. They differ only in whether the smash stone is unlocked, which decides if stone
    // 1 is equipped or 0 stands in its place.
    protocol::RGData data{.Level = protocol::FightLevel{.LevelId = 1, .ModeId = 1}, .Players = {player, player}};
    data.Players[1].IsUnlockSmashStone = true;

    battle::RGData run;
    MsgTranslator::RGDataTranslate(data, run);
    ASSERT_EQ(run.PlayerCount(), 2);
    const battle::RGPlayer& second = *run.Players[1];
    EXPECT_EQ(second.PlayerIndex, 1);
    EXPECT_EQ(second.HeroID, 1);
    EXPECT_TRUE(second.Relics.empty());
    EXPECT_EQ(second.CurrentHero->EquipedMainWeaponID, 1);
    EXPECT_EQ(second.CurrentHero->EquipedSmashStoneID, 1);
    EXPECT_EQ(run.Players[0]->CurrentHero->EquipedSmashStoneID, 0); // the slot is closed
    std::string retinues;
    // Slots 3, 0 and 5 hold retinues 4, 1 and 6. They come out in the order of their slots, and
    // only the one from slot 0 fights.
    for (const auto& retinue : second.Retinues) retinues += Format("{0}{1} ", retinue->RetinueID, retinue->IsFight);
    EXPECT_EQ(retinues, "1True 4False 6False ");
}

TEST(RunInputs, TheFirstFingerMovesAndTheSecondSwipes) {
    Application application;
    TouchInput input;
    // Step delivers the queued touches and BeginUpdate reads them. The test calls EndUpdate itself
    // after its checks, since a touch that ended is reported for one frame only.
    const auto frame = [&] {
        application.Step(0.01);
        input.BeginUpdate();
    };
    Devices::Touch(0, TouchPhase::Began, {10, 10});
    Devices::Touch(1, TouchPhase::Began, {300, 10});
    Devices::Touch(9, TouchPhase::Began, {50, 50});
    Input::SetMultiTouch(true);
    frame();
    EXPECT_EQ(input.GetPosition(DeviceInputType::Drag).x, 10);
    EXPECT_TRUE(input.GetTouchDown(DeviceInputType::Slide));
    // Finger 9 went down in the same frame but gets no part, so the last ID stays that of the
    // second finger. Later, Any also finds the second finger at 300 and not finger 9 at 50.
    EXPECT_EQ(input.GetLastID(), 1);
    input.EndUpdate();
    Devices::Touch(0, TouchPhase::Ended, {10, 10});
    frame();
    EXPECT_TRUE(input.GetTouchUp(DeviceInputType::Drag));
    input.EndUpdate();
    frame();
    EXPECT_FALSE(input.GetTouchUp(DeviceInputType::Drag));
    EXPECT_EQ(input.GetPosition(DeviceInputType::Any).x, 300); // the other one is still there
}

TEST(RunInputs, HandsThatPlayTogetherAreOneBeat) {
    struct Drums : BeatInputHandler {
        void HandleInput(config::BeatCommand command) override { played += std::to_string(static_cast<int>(command)); }
        std::string played;
    } drums;
    Application application;
    Input::SetMultiTouch(true);
    BeatInput input(&drums);
    // The time passes in the step that delivers the touch, so "after" is the gap between this
    // touch and the one before it.
    const auto touch = [&](int32_t finger, TouchPhase phase, float x, double after) {
        Devices::Touch(finger, phase, {x, 10});
        application.Step(after);
        input.Update();
    };
    touch(0, TouchPhase::Began, 10, 0.05);
    touch(1, TouchPhase::Began, 500, 0.05); // together
    touch(0, TouchPhase::Ended, 10, 0.5);
    touch(1, TouchPhase::Ended, 500, 0.05); // held too long for a common end
    touch(0, TouchPhase::Began, 10, 0.5);
    touch(1, TouchPhase::Began, 500, 0.15); // one after the other
    touch(0, TouchPhase::Ended, 500, 0.05); // slid over
    // The left hand gives 0 and the right 1, and a gap of 0.05 adds 4 for both. Lifting gives 2
    // and 3. With a gap of 0.15 the 4 is absent, and a finger that ends on the other side gives
    // nothing.
    EXPECT_EQ(drums.played,
              "014"
              "23"
              "01");

    drums.played.clear();
    for (const Key key : {Key::A, Key::Right}) Devices::Press(key, true);
    // Finger 2 never began, so it plays nothing itself; the call only lets time pass and updates
    // the input. Both keys change within one step, which makes them a common beat on pressing but
    // not on releasing after 0.5.
    touch(2, TouchPhase::Stationary, 10, 0.5);
    for (const Key key : {Key::A, Key::Right}) Devices::Press(key, false);
    touch(2, TouchPhase::Stationary, 10, 0.5);
    EXPECT_EQ(drums.played,
              "014"
              "23");
}

} // namespace
} // namespace client
