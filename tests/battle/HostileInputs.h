// Inputs, layouts, snapshots and tables as an attacker could send them: mutations of valid ones. They are sent to two
// machines with different local players, which have to stay in sync.
//
//   HostileInputs hostile(7);
//   EXPECT_EQ(hostile.SendInputs(2, {}, 1000), "");       or a description of the error and its cause
//   EXPECT_EQ(hostile.SendAll(1000), "");                 everything, in every play mode
//
// Invalid data must be rejected with a FormatException or a line in the log.
#pragma once

#include "base/EngineLog.h"
#include "battle/BattleState.h"
#include "battle/PlayedRun.h"

#include <bit>
#include <cmath>
#include <limits>
#include <random>
#include <sstream>

namespace battle {

// All randomness comes from one generator, so a seed fixes the whole series of cases, and an added
// or removed draw changes the cases after it. The Send methods return "" or the first fault. A
// rejection isn't a fault: layouts, snapshots and tables that fail while they are read or loaded
// are skipped. An exception from a later frame is one, and so is a difference between two runs
// that got the same data.
class HostileInputs {
public:
    using PlayerInput = std::pair<GameInputType, InputArguments>;

    explicit HostileInputs(uint32_t seed) : random_(seed) {}

    // Sends at least `count` inputs, and some tables.
    std::string SendAll(int32_t count) {
        // The shares are fractions of count, rounded down. With 5000, each of the 18 combinations
        // of level and player number gets 125 inputs, the duel another 125 and level 181 gets
        // 1250; then come 1000 layouts, 500 snapshots and 20 sets of tables. A count below 250
        // bends no tables.
        constexpr int32_t levels[] = {2, 3, 51, 101, 111, 121, 131, 141, 151};
        for (const int32_t level : levels)
            for (const int32_t players : {1, 2})
                if (std::string fault = SendInputs(level, Several(players), count / 40); !fault.empty()) return fault;
        LevelRun::Options duel = Several(2);
        duel.fightType = FightType::Pvp;
        if (std::string fault = SendInputs(182, duel, count / 40); !fault.empty()) return fault;
        if (std::string fault = SendInputs(181, Several(3), count / 4); !fault.empty()) return fault;
        if (std::string fault = SendLayouts(3, count / 5); !fault.empty()) return fault;
        if (std::string fault = SendSnapshots(3, count / 10); !fault.empty()) return fault;
        return SendTables(count / 250);
    }

    // Each turn of the outer loop starts a new pair of runs with a common seed. heard_ is kept
    // from pair to pair, so once it has entries, later runs can get bent inputs from their first
    // frame.
    std::string SendInputs(int32_t levelID, LevelRun::Options options, int32_t count) {
        while (count > 0) {
            options.seed = Below(1000);
            PlayedRun one(levelID, options);
            // The second machine belongs to the last player: player 1 of two, player 2 of three.
            // With a single player it is 0 again, and the runs are set up alike.
            options.localPlayer = options.playerCount - 1;
            PlayedRun other(levelID, options);
            options.localPlayer = 0;
            one.onInputs = [&] { Listen(one.battle.Inputs()); };
            // left only goes down while the run is over, so ten more frames with inputs follow its
            // end. A pair is also given up after 6000 frames, which are 200 seconds.
            for (int32_t left = 10; count > 0 && left > 0 && one.frames < 6000; left -= one.IsOver()) {
                sent_.clear();
                // Up to seven inputs per frame. While heard_ is empty nothing is sent and count
                // stays as it is.
                for (int32_t i = Below(8); i > 0 && !heard_.empty(); i--, count--) {
                    sent_.push_back(Bend(heard_[Pick(heard_)]));
                    // Both machines get the identical input before the same frame, so a difference
                    // can only come from how they handle it.
                    for (PlayedRun* run : {&one, &other}) run->battle.Input(sent_.back().first, sent_.back().second);
                }
                if (std::string fault = StepBoth(one, other); !fault.empty()) return fault;
            }
        }
        return {};
    }

    // Each layout must either be rejected or be playable.
    std::string SendLayouts(int32_t levelID, int32_t count) {
        // Every mutation starts from this valid layout, so changes don't add up.
        const std::string sound = PlayedRun(levelID).layout;
        for (; count > 0; count--) {
            const std::string layout = BendText(sound);
            try {
                // A trial in a battle of its own. Only a FormatException counts as a rejection
                // here; any other exception leaves the method and fails the test.
                Context battle;
                const Context::Scope inside(battle);
                Mode::FromJson(layout);
            } catch (const FormatException&) {
                continue;
            }
            PlayedRun one(levelID, {.layout = layout});
            PlayedRun other(levelID, {.layout = layout});
            try {
                // A load that has failed by now is a rejection too. If it fails later, Tick
                // rethrows the error and StepBoth reports it as a fault.
                if (one.loading.IsDone()) one.loading.Result();
            } catch (const Exception&) {
                continue;
            }
            for (const RoomTopologyLocation& next : Places(*one.mode)) {
                for (PlayedRun* run : {&one, &other}) {
                    const Context::Scope inside(run->battle.context);
                    // Has the effect of an entered gate: Tick loads this place in the next frame
                    // in which creature AI runs.
                    run->client->next = {next, false};
                }
                // With a rift there are two places and thus 16 frames, which is when StepBoth
                // compares the states.
                for (int32_t i = 0; i < 8; i++)
                    if (std::string fault = StepBoth(one, other); !fault.empty()) return fault + " in " + layout;
            }
        }
        return {};
    }

    // One run goes on through all the snapshots, so they show different moments. It plays up to
    // 899 frames, about 30 seconds, between them, and each moment gives up to 20 mutations.
    std::string SendSnapshots(int32_t levelID, int32_t count) {
        PlayedRun run(levelID);
        while (count > 0) {
            for (int32_t i = Below(900); i > 0 && !run.IsOver(); i--) run.Step();
            std::string sound;
            {
                // GenArchive isn't told which battle to save; it depends on the current context.
                const Context::Scope inside(run.battle.context);
                if (const Ref<BreakPoint> saved = GameArchive::GenArchive(BreakPointType::OpenDoor))
                    sound = ToJson(*saved);
            }
            for (int32_t i = 0; i < 20 && count > 0; i++, count--) {
                const std::string snapshot = BendText(sound);
                if (std::string fault = Resume(snapshot, run.layout); !fault.empty()) return fault + " in " + snapshot;
            }
        }
        return {};
    }

    // Both machines must either reject the run, or stay in sync for half a minute without exceptions.
    std::string SendTables(int32_t count) {
        constexpr int32_t levels[] = {2, 3, 4, 5, 22, 51, 101, 111, 121, 131, 141, 151};
        std::string fault;
        for (; count > 0 && fault.empty(); count--) {
            const std::string bent = UseBentTables();
            // The number of floors isn't known before the layout exists, so floor is a raw number
            // that Outcome reduces.
            const int32_t level = levels[Pick(levels)], floor = Below(1000);
            LevelRun::Options options = Several(1 + Below(2));
            options.seed = Below(1000);
            options.infiniteModeID = Below(4) == 0;
            try {
                // An outcome is the hash of the final state or the text of a loading error. Two
                // equal rejections therefore match, while a rejection by one machine alone
                // doesn't.
                const std::string one = Outcome(level, options, floor);
                options.localPlayer = options.playerCount - 1;
                if (const std::string other = Outcome(level, options, floor); other != one)
                    fault = one + " and " + other;
            } catch (const std::exception& error) {
                // Gets exceptions thrown during play, and std::bad_alloc, which Outcome passes on.
                fault = error.what();
            }
            if (!fault.empty()) fault += Format(" in level {0} with {1}", level, bent);
        }
        // The configuration is shared by all battles, so the sample has to come back after a fault
        // as well.
        UseBattleSample();
        return fault;
    }

private:
    static LevelRun::Options Several(int32_t players) {
        return {.playerCount = players, .fightType = players > 1 ? FightType::Pve : FightType::Single};
    }

    // Returns 0 to count - 1; count must be positive. The standard fixes the output of mt19937 but
    // not that of the distributions, so the plain remainder gives the same cases with every
    // library.
    int32_t Below(int32_t count) { return static_cast<int32_t>(random_() % static_cast<uint32_t>(count)); }
    size_t Pick(const auto& list) { return static_cast<size_t>(Below(static_cast<int32_t>(std::size(list)))); }

    // Keeps at most 500 inputs. Once the list is full, a new one takes a random place, so recent
    // inputs prevail while some old ones stay.
    void Listen(const std::vector<PlayerInput>& inputs) {
        for (const PlayerInput& input : inputs) {
            if (input.first == GameInputType::PlayerMove && Below(20) != 0) continue; // limits their share
            if (heard_.size() < 500)
                heard_.push_back(input);
            else
                heard_[Pick(heard_)] = input;
        }
    }

    int32_t Bend(int32_t number) {
        constexpr int32_t limits[] = {
            0, 1, -1, 2, 3, 5, 100, 65535, std::numeric_limits<int32_t>::max(), std::numeric_limits<int32_t>::min()};
        switch (Below(4)) {
        case 0: return limits[Pick(limits)];
        // Changes the number by up to 3. The sum needs 64 bits, as it could overflow at the
        // limits: 2147483647 + 3 becomes -2147483646 in the cast.
        case 1: return static_cast<int32_t>(int64_t{number} + Below(7) - 3);
        case 2: return Below(1000); // a typical id
        default: return static_cast<int32_t>(random_());
        }
    }
    float Bend(float number) {
        constexpr float limits[] = {0,
                                    -1,
                                    1e-40f,
                                    1e9f,
                                    -1e30f,
                                    std::numeric_limits<float>::infinity(),
                                    -std::numeric_limits<float>::infinity(),
                                    std::numeric_limits<float>::quiet_NaN()};
        switch (Below(3)) {
        case 0: return limits[Pick(limits)];
        case 1: return -number * 3;
        // Any bit pattern can come up, also NaNs and subnormal numbers.
        default: return std::bit_cast<float>(static_cast<uint32_t>(random_()));
        }
    }

    // Some inputs are only late, or come from another player.
    PlayerInput Bend(PlayerInput input) {
        // These names refer to the parameter, which is a copy, so the entry in heard_ stays as it
        // was.
        auto& [type, arguments] = input;
        // A quarter of the inputs get no change at all; these are the ones that are only late.
        for (int32_t i = Below(4); i > 0; i--) {
            FVector3& vector = Below(2) == 0 ? arguments.vector0 : arguments.vector1;
            switch (Below(8)) {
            case 0: type = static_cast<GameInputType>(Below(26)); break;
            // Usually 0 to 2, even if the run has fewer players.
            case 1: arguments.playerIndex = Below(8) == 0 ? Bend(arguments.playerIndex) : Below(3); break;
            case 2:
            case 3: arguments.integer0 = Bend(arguments.integer0); break;
            case 4: arguments.integer1 = Bend(arguments.integer1); break;
            case 5: arguments.integer2 = Bend(arguments.integer2); break;
            case 6: vector.x = Bend(vector.x); break;
            default: vector.y = Bend(vector.y); break;
            }
        }
        if (type == GameInputType::Quit && Below(50) != 0) type = GameInputType::PlayerRoll; // or runs end too early
        return input;
    }

    std::string BendText(const std::string& json) {
        if (Below(10) == 0) { // truncated or damaged
            // Keeps at least one character and possibly all of them, so json must not be empty.
            std::string text = json.substr(0, Pick(json) + 1);
            if (Below(2) == 0) return text;
            text = json;
            text[Pick(text)] = static_cast<char>(random_());
            return text;
        }
        Json bent = Json::Parse(json);
        // The loop includes 0, so there are one to three mutations, each applied to the result of
        // the one before.
        for (int32_t i = Below(3); i >= 0; i--) bent = Bend(bent);
        return bent.Write();
    }
    // Walks down at random and changes one value. A container with contents is entered in 5 of 6
    // cases, otherwise it is changed itself. Each level works on a copy and returns it with the
    // new child in place, so json stays as it is.
    Json Bend(const Json& json) {
        if (json.Size() > 0 && Below(6) != 0) {
            if (json.IsArray()) {
                Json::Array items = json.AsArray();
                Json& item = items[Pick(items)];
                item = Bend(item);
                return items;
            }
            Json::Object members = json.AsObject();
            Json& member = members[Pick(members)].second;
            member = Bend(member);
            return members;
        }
        // The number is reduced to a whole one of 32 bits before it is bent. One in eight goes on
        // to the replacements at the end.
        if (json.IsNumber() && Below(8) != 0) return Bend(static_cast<int32_t>(json.AsInt()));
        if (json.IsBool()) return !json.AsBool();
        if (json.IsArray() && json.Size() > 0 && Below(4) != 0) {
            Json::Array items = json.AsArray();
            const size_t at = Pick(items);
            switch (Below(4)) {
            case 0: items.erase(items.begin() + static_cast<ptrdiff_t>(at)); break;
            case 1: items.push_back(items[at]); break;
            case 2: std::swap(items[at], items[Pick(items)]); break;
            // Drops this element and all after it; if at is 0, nothing remains.
            default: items.resize(at);
            }
            return items;
        }
        // Nonempty objects get here too if they weren't entered. 1 << 40 is a whole number that
        // doesn't fit in 32 bits.
        const Json others[] = {nullptr, Json::Array(), Json::Object(), "x", int64_t{1} << 40, -0.5};
        return others[Pick(others)];
    }

    // Keeps the type of the value, so that the table can still be read.
    Json BendField(const Json& field) {
        if (field.IsNumber()) return Bend(static_cast<int32_t>(field.AsInt()));
        if (field.IsBool()) return !field.AsBool();
        if (field.IsString()) return Below(2) == 0 ? "" : "x";
        if (field.Size() == 0) return field;
        if (field.IsObject()) {
            Json::Object members = field.AsObject();
            auto& [name, member] = members[Pick(members)];
            // Rows keep their ids, so that references to them still lead somewhere. If the pick
            // falls on an id, the object stays unchanged.
            if (name != "ID" && name != "id") member = BendField(member);
            return members;
        }
        Json::Array items = field.AsArray();
        const size_t at = Pick(items);
        switch (Below(5)) {
        case 0: items.resize(at); break;
        case 1: items.push_back(items[at]); break;
        default: items[at] = BendField(items[at]);
        }
        return items;
    }
    // About half of the rows are passed to BendField, which changes at most one place in each.
    Json BendRows(const Json& table) {
        Json::Array rows = table.AsArray();
        for (Json& row : rows)
            if (Below(2) == 0) row = BendField(row);
        return rows;
    }
    // Mutates some of the tables for rooms, events and play modes. Returns their names.
    std::string UseBentTables() {
        std::istringstream keys(
            "Level Mode Floor Rift RoomType Room InfiniteMode CatchMonsterRegion LevelChallenge "
            "GameplayBeat GameplayCycle GameplayEnter GameplayLife GameplayOnline GameplayRacing "
            "GameplayScore GameplayMonsterDropPerform Beat BeatLine RoomChallenge RoomEffect "
            "RoomAffixesMonster RoomMonsterEvent RoomChoice RoomChoiceEvent RoomHeal RoomRelay "
            "RoomRelicChange RoomRelicShop RoomEnhancedSkill RoomDebt Relic CardRelic "
            "CardRelicsConflict Role");
        std::string names;
        config::JsonTables tables;
        for (std::string key; keys >> key;) {
            if (Below(3) != 0) continue;
            const std::string table = BendRows(Json::Parse(config::SampleTable(key))).Write();
            try {
                // Each table is tried alone first, so one that can't be converted doesn't make
                // UseSampleBut reject the others.
                config::Config::MessagePackConverter::ConvertTable(key, table);
            } catch (const Exception&) { // can't be converted at all
                continue;
            }
            tables[key] = table;
            names += key + " ";
        }
        try {
            config::UseSampleBut(tables);
        } catch (const Exception&) {} // rejected; the previous tables stay

        // These two tables are bent in every call and aren't among the returned names.
        Json own = Json::Parse(SampleFile("tables.json").value());
        for (const char* key : {"rooms", "monsterGroups"}) own.Set(key, BendRows(own[key]));
        try {
            ConfigManager::Instance().SetConfigs(FromJson<BattleTables>(own.Write()));
        } catch (const Exception&) {}
        return names;
    }
    static std::string Outcome(int32_t levelID, const LevelRun::Options& options, int32_t floor) {
        // The optional lets the constructor run inside the try block while the run outlives it.
        std::optional<PlayedRun> run;
        try {
            run.emplace(levelID, options);
            if (run->loading.IsDone()) run->loading.Result();
        } catch (const std::bad_alloc&) {
            // This type derives from std::exception, so its handler has to come first. Otherwise
            // running out of memory would pass as a rejection.
            throw;
        } catch (const std::exception& error) { // a client logs this and returns to the hall
            return error.what();
        }
        // For example, 437 in a mode with 5 floors becomes floor 2. From here on exceptions leave
        // the method, because a run that has started may not fail.
        run->client->next = {{1, floor % static_cast<int32_t>(run->mode->FloorList.size()), 0, 0}, false};
        run->Play(30);
        return std::to_string(BattleState(run->battle).Hash());
    }

    // Returns some floors of the main path and of rifts.
    std::vector<RoomTopologyLocation> Places(const Mode& mode) {
        std::vector<RoomTopologyLocation> places{{1, Below(static_cast<int32_t>(mode.FloorList.size())), 0, 0}};
        // The rift floor is drawn without regard to how many floors the rift has.
        if (!mode.RiftList.empty()) places.push_back({1, 0, mode.RiftList[Pick(mode.RiftList)]->RiftID, Below(3)});
        return places;
    }

    // Returns "" for a snapshot that can't be read, yields no player or fails to load. Only one
    // that passes all three steps is played.
    std::string Resume(const std::string& snapshot, const std::string& layout) {
        Ref<BreakPoint> saved;
        try {
            saved = Make<BreakPoint>(FromJson<BreakPoint>(snapshot));
        } catch (const FormatException&) {
            return {};
        }
        {
            Context battle;
            const Context::Scope inside(battle);
            // LevelRun builds its battle from this result, so a null has to be noticed before a
            // run is made.
            if (!GameArchive::GeneratePlayer(*saved)) return {};
        }
        PlayedRun one(saved, layout);
        try { // a failed load is reported to the caller
            if (one.loading.IsDone()) one.loading.Result();
        } catch (const Exception&) {
            return {};
        }
        PlayedRun other(saved, layout);
        // Twenty frames contain one comparison, at frame 16.
        for (int32_t i = 0; i < 20; i++)
            if (std::string fault = StepBoth(one, other); !fault.empty()) return fault;
        return {};
    }

    // Returns a description of the error, or "".
    std::string StepBoth(PlayedRun& one, PlayedRun& other) {
        std::string fault;
        try {
            // If this throws, other stays a frame behind, so callers have to drop both runs after
            // a fault.
            one.Step();
            other.Step();
            // A difference may have arisen up to 15 frames earlier, while the description lists
            // only the inputs in sent_.
            if (one.frames % 16 == 0) fault = BattleState(one.battle).DifferenceTo(BattleState(other.battle));
        } catch (const std::exception& error) {
            fault = error.what();
        }
        if (fault.empty()) return {};
        fault += " " + one.Describe();
        for (const auto& [type, arguments] : sent_)
            fault += Format("\n{0} of {1}: {2} {3} {4} {5} {6}", type, arguments.playerIndex, arguments.integer0,
                            arguments.integer1, arguments.integer2, arguments.vector0, arguments.vector1);
        return fault;
    }

    std::mt19937 random_;
    std::vector<PlayerInput> heard_; // recorded from the players
    std::vector<PlayerInput> sent_;  // in this frame
};

} // namespace battle
