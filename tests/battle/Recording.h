// A run as a list of player inputs, which can be replayed with the same result.
//
//   Recording recording = ReadRecording("tests/replays/race-1-1p.run");     throws FormatException if it is invalid
//   EXPECT_EQ(Replay(recording), "");                                       or a description of the first difference
//
//   recording.inputs[100].arguments.integer0 = -1;                          modified inputs are possible too
//   recording.options.layout = "{...}";
//   ReplayedRun run(recording);
//   while (run.frames < recording.frames) run.Step();
//
// `./test replays` plays all of tests/replays/, `./test replays record` records them again (tests/replays/Main.cpp).
#pragma once

#include "battle/BattleState.h"
#include "battle/PlayedRun.h"

#include "base/MessagePack.h"
#include "engine/shell/Settings.h"

#include <zlib.h>

#include <bit>

namespace battle {

// Records a run's inputs together with hashes of its state, replays them and reports where the
// hashes part. Record plays a PlayedRun, whose hook collects the inputs; ReplayedRun feeds them
// back in at the same frames. Both go through PlayWithChecks, so their hashes are taken at the
// same points and can be compared one by one. PackRecording and UnpackRecording turn a recording
// into bytes and back. Inputs have to stay sorted by frame, since playing them and storing them
// both rely on it.
struct RecordedInput {
    int32_t frame; // the frame that it precedes
    GameInputType type;
    InputArguments arguments;
};

struct Recording {
    int32_t levelID = 0;
    LevelRun::Options options; // including the run's layout
    int32_t frames = 0;        // number of frames played
    std::string end;           // result of the run, for humans
    std::vector<RecordedInput> inputs;
    // Hashes of the battle's state and action log so far, every CheckInterval frames and at the end.
    std::vector<uint32_t> checks;

    // Not stored in the files: with another value, the hashes of longer existing recordings no
    // longer match.
    static constexpr int32_t CheckInterval = 300;
};

class ReplayedRun final : public LevelRun {
public:
    // The recording must outlive the run. The local player only changes what is displayed, not the result.
    explicit ReplayedRun(const Recording& recording, int32_t localPlayer = 0)
        : LevelRun(recording.levelID, WithLocal(recording.options, localPlayer)), recording_(recording) {
        battle.client->Stop();
    }

    void Step() override {
        // Inputs of one frame go in together and in order, before that frame is played. The test
        // is <= and not ==, so that an input whose frame has already gone by can't block those
        // after it.
        for (; next_ < recording_.inputs.size() && recording_.inputs[next_].frame <= frames; next_++)
            battle.Input(recording_.inputs[next_].type, recording_.inputs[next_].arguments);
        Tick();
    }

private:
    static Options WithLocal(Options options, int32_t localPlayer) {
        options.localPlayer = localPlayer;
        return options;
    }

    const Recording& recording_;
    size_t next_ = 0;
};

// Plays a run for this many frames or to its end, and returns its hashes.
inline std::vector<uint32_t> PlayWithChecks(LevelRun& run, int32_t frames) {
    std::vector<uint32_t> checks;
    // Carried on from check to check, so that a difference also shows in later hashes.
    uint64_t hash = 0;
    const auto check = [&] {
        const Context::Scope inside(run.battle.context);
        // The log has to be read before Init starts it anew, so each check adds only the letters
        // since the one before. The cast keeps the result the same whether char is signed or not.
        for (const char letter : GameCoreProcessRecorder::BuildLog())
            hash = (hash ^ static_cast<uint8_t>(letter)) * 1099511628211u;
        GameCoreProcessRecorder::Init(); // limits the memory for the log
        hash ^= BattleState(run.battle).Hash();
        // The shift binds tighter than the xor: the upper half is folded into the lower one, so
        // all 64 bits count in the 32 that are kept.
        checks.push_back(static_cast<uint32_t>(hash ^ hash >> 32));
    };
    while (run.frames < frames && !run.IsOver()) {
        run.Step();
        if (run.frames % Recording::CheckInterval == 0) check();
    }
    // Taken even if the last frame just had a check: 600 frames give three hashes, 150 frames give
    // one.
    check();
    return checks;
}

inline Recording Record(int32_t levelID, const LevelRun::Options& options, int32_t seconds) {
    PlayedRun run(levelID, options);
    Recording recording{.levelID = levelID, .options = options};
    // The given options may leave the layout empty. A replay needs the one that was really played,
    // and UnpackRecording refuses an empty one.
    recording.options.layout = run.layout;
    run.onInputs = [&] {
        for (const auto& [type, arguments] : run.battle.Inputs())
            recording.inputs.push_back({run.frames, type, arguments});
    };
    recording.checks = PlayWithChecks(run, seconds * 30);
    // Less than what was asked for if the run ended early.
    recording.frames = run.frames;
    const RoomTopologyLocation& last = run.level->room->location;
    recording.end = Format("{0} on floor {1} of loop {2}",
                           run.client->passed ? "won"
                           : run.IsOver()     ? "lost"
                                              : "still plays",
                           last.mainPathFloorIndex + 1, last.Cycle);
    return recording;
}

// Returns "" if the result matches the recording.
inline std::string Replay(const Recording& recording) {
    ReplayedRun run(recording);
    const std::vector<uint32_t> checks = PlayWithChecks(run, recording.frames);
    // Compares up to the end of the shorter list. If the hash at index 2 is the first to differ,
    // the one before it still matched after 600 frames, so the text says second 2 * 300 / 30 = 20.
    const auto differs = std::ranges::mismatch(recording.checks, checks).in1 - recording.checks.begin();
    if (checks == recording.checks) return {};
    return Format("goes another way from second {0} on; it ends {1}", differs * Recording::CheckInterval / 30,
                  run.Describe());
}

// The same with every path-finding mode.
inline std::string ReplayInEveryWay(const Recording& recording) {
    PathFindingMode& mode = Settings::Instance().PathFindingMode;
    // A copy, since mode refers to the setting itself, which the loop overwrites.
    const PathFindingMode usual = mode;
    std::string difference;
    for (const PathFindingMode way :
         {PathFindingMode::SingleWorkThread, PathFindingMode::MainThread, PathFindingMode::MultiThreads}) {
        mode = way;
        difference = Replay(recording);
        if (!difference.empty()) difference = std::string(EnumName(way)) + " " + difference;
        // Without leaving here, the next way would overwrite the difference.
        if (!difference.empty()) break;
    }
    mode = usual;
    return difference;
}

// Files.

namespace detail {

constexpr std::string_view RecordingKind = "run";
constexpr int32_t RecordingVersion = 1;
constexpr uint32_t LongestRecording = 64 << 20; // bytes, uncompressed

inline void CheckRecording(bool isSound, const char* fault) {
    if (!isSound) throw FormatException(std::string("This recording can't be replayed: ") + fault + ".");
}

// Calls `each` for all numbers of an input, in file order.
template <class Input, class Each>
void ForNumbers(Input& input, const Each& each) {
    // Const when packing and changeable when reading. Both use this one order, so changing it
    // makes existing files read wrongly.
    auto& arguments = input.arguments;
    for (auto* number : {&arguments.playerIndex, &arguments.integer0, &arguments.integer1, &arguments.integer2})
        each(*number);
    for (auto* vector : {&arguments.vector0, &arguments.vector1})
        for (auto* number : {&vector->x, &vector->y, &vector->z}) each(*number);
}

} // namespace detail

inline std::string PackRecording(const Recording& recording) {
    MessagePackWriter inner;
    inner.Int(recording.levelID);
    inner.Text(ToJson(recording.options));
    inner.Int(recording.frames);
    inner.Text(recording.end);
    inner.Array(recording.inputs.size());
    int32_t frame = 0;
    for (const RecordedInput& input : recording.inputs) {
        // Stores the distance from the input before: frames 100, 100 and 130 become 100, 0 and 30.
        // A distance has to fit into 16 bits, as it is read as uint16_t.
        inner.Int(input.frame - std::exchange(frame, input.frame));
        inner.Int(static_cast<int32_t>(input.type));
        // Keeps the raw bits, so fractions come back exactly.
        detail::ForNumbers(input, [&](const auto& number) { inner.Int(std::bit_cast<int32_t>(number)); });
    }
    inner.Array(recording.checks.size());
    for (const uint32_t check : recording.checks) inner.UInt(check);

    // Room for the worst case; compress2 then sets size to the length really used.
    uLongf size = compressBound(inner.Bytes().size());
    std::string packed(size, 0);
    compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(inner.Bytes().data()),
              inner.Bytes().size(), Z_BEST_COMPRESSION);
    MessagePackWriter writer;
    writer.Text(detail::RecordingKind);
    writer.Int(detail::RecordingVersion);
    // The uncompressed size, which the reader needs to make room before it unpacks.
    writer.UInt(inner.Bytes().size());
    writer.Binary(std::string_view(packed).substr(0, size));
    return writer.Take();
}

inline Recording UnpackRecording(std::string_view bytes) {
    MessagePackReader outer(bytes);
    detail::CheckRecording(outer.Text() == detail::RecordingKind, "it is something else");
    detail::CheckRecording(outer.Int<int32_t>() == detail::RecordingVersion, "it is of another version");
    uLongf size = outer.Int<uint32_t>();
    // Checked before the memory is taken, as 32 bits could ask for almost 4 GiB.
    detail::CheckRecording(size <= detail::LongestRecording, "it is too long");
    const std::string_view packed = outer.Binary();
    std::string unpacked(size, 0);
    const int result = uncompress(reinterpret_cast<Bytef*>(unpacked.data()), &size,
                                  reinterpret_cast<const Bytef*>(packed.data()), packed.size());
    // uncompress sets size to what it wrote, so data shorter than announced is refused too.
    detail::CheckRecording(result == Z_OK && size == unpacked.size(), "it is damaged");

    MessagePackReader reader(unpacked);
    Recording recording;
    recording.levelID = reader.Int<int32_t>();
    recording.options = FromJson<LevelRun::Options>(reader.Text());
    const LevelRun::Options& options = recording.options;
    detail::CheckRecording(options.playerCount >= 1 && options.playerCount <= 3, "1 to 3 can play");
    detail::CheckRecording(!options.heroes.empty() && !options.layout.empty(), "heroes or rooms are missing");
    recording.frames = reader.Int<int32_t>();
    recording.end = reader.Text();
    recording.inputs.resize(reader.Array());
    int32_t frame = 0;
    for (RecordedInput& input : recording.inputs) {
        // Adds the distances up again. They are unsigned, so the inputs come out in the order that
        // Step needs.
        input.frame = frame += reader.Int<uint16_t>();
        input.type = static_cast<GameInputType>(reader.Int<int32_t>());
        detail::ForNumbers(input, [&](auto& number) {
            number = std::bit_cast<std::decay_t<decltype(number)>>(reader.Int<int32_t>());
        });
    }
    recording.checks.resize(reader.Array());
    for (uint32_t& check : recording.checks) check = reader.Int<uint32_t>();
    return recording;
}

inline Recording ReadRecording(const std::filesystem::path& file) {
    const std::optional<std::string> bytes = ReadFile(file);
    if (!bytes) throw FormatException("There is no recording " + file.string() + ".");
    return UnpackRecording(*bytes);
}

} // namespace battle
