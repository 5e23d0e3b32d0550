// A full-size configuration: all tables, 300,000 texts in five languages, 60 MB unpacked.
#include "base/MessagePack.h"
#include "base/TypeInfo.h"
#include "benchmarks/Bench.h"
#include "config/Archive.h"
#include "config/records/HeroDefine.h"

#include <malloc.h>

#include <cstdlib>
#include <fstream>
#include <random>

namespace {

using namespace config;

constexpr int TextCount = 300'000;
constexpr size_t TableSize = 120'000; // size of every other table, in bytes

// Makes up table rows from type descriptions and collects them as MessagePack. The generator has a
// fixed seed, so a table gets the same content in each run and timings stay comparable.
class Rows {
public:
    // Writes a typical table row: half of the fields have their default, numbers are small, lists are short.
    void Write(const base::TypeInfo& type, int32_t key) {
        const auto fields = type.fields();
        out_.Array(fields.size());
        for (const base::FieldInfo& field : fields) {
            // The first field is taken as the key. It gets the caller's number instead of a random
            // value, so that rows can be looked up and don't collide.
            if (&field == &fields.front())
                WriteKey(field.type(), key);
            else
                WriteValue(field.type());
        }
    }
    void WriteText(int32_t id) {
        // Six entries: the ID and one text of four words for each of the five languages.
        out_.Array(6);
        out_.Int(id);
        for (const int words : {4, 4, 4, 4, 4}) out_.Text(Words(words));
    }
    // MessagePack puts the length of a list before its elements, but the number of rows is known
    // only at the end, so the head is written separately and put in front. The count must equal
    // the rows written, or a reader would misread the bytes.
    std::string Take(size_t count) {
        base::MessagePackWriter head;
        head.Array(count);
        return head.Take() + out_.Take();
    }
    size_t Size() const { return out_.Bytes().size(); }

private:
    void WriteKey(const base::TypeInfo& type, int32_t key) {
        if (type.kind == base::Kind::Custom)
            out_.Text(std::to_string(key));
        else
            out_.Int(key);
    }

    void WriteValue(const base::TypeInfo& type) {
        // Drawn anew in each call, so the elements of a list and the target of a pointer decide
        // for themselves whether they are empty.
        const bool saysNothing = random_() % 2;
        switch (type.kind) {
        case base::Kind::Int32: return out_.Int(saysNothing ? 0 : random_() % 20'000);
        case base::Kind::Float: return out_.Float(saysNothing ? 0 : static_cast<float>(random_() % 100) / 4);
        case base::Kind::Double: return out_.Double(1);
        case base::Kind::Bool: return out_.Bool(saysNothing);
        case base::Kind::Custom: return out_.Text(saysNothing ? "" : Words(2));
        case base::Kind::Pointer: return WriteValue(type.element());
        case base::Kind::List: {
            // A list that isn't empty has one to four elements.
            const size_t count = saysNothing ? 0 : 1 + random_() % 4;
            out_.Array(count);
            for (size_t i = 0; i < count; i++) WriteValue(type.element());
            return;
        }
        default:
            // Nested records have all their fields written in order, without the special treatment
            // of the first field that Write gives to a key.
            out_.Array(type.fields().size());
            for (const base::FieldInfo& field : type.fields()) WriteValue(field.type());
        }
    }

    std::string Words(int count) {
        static constexpr const char* words[] = {"iron ",  "sword ",  "deals ",   "damage to ", "the ",
                                                "enemy ", "within ", "seconds ", "of a ",      "smash ",
                                                "and ",   "heals ",  "woods"};
        std::string text;
        for (int i = 0; i < count; i++) text += words[random_() % std::size(words)];
        return text;
    }

    std::mt19937 random_{7};
    base::MessagePackWriter out_;
};

struct FullSize {
    size_t unpacked = 0;
    std::string archive;

    FullSize() {
        Config::TableMap tables;
        for (const TableInfo& table : AllTables()) {
            Rows rows;
            // Also serves as the key of the last row, so keys run from 1 without gaps. A single
            // table stops after one row, the others when they reach TableSize.
            int32_t count = 0;
            if (table.name == "Localization") {
                while (count < TextCount) rows.WriteText(++count);
            } else {
                while (rows.Size() < TableSize && (count == 0 || !table.isSingle)) rows.Write(table.record(), ++count);
            }
            std::string& bytes = tables[std::string(table.name)] = rows.Take(static_cast<size_t>(count));
            // MessagePack needs just one byte for the head of a list with one element, so removing
            // it leaves the bare record.
            if (table.isSingle) bytes.erase(0, 1); // a single record isn't stored as a list
            unpacked += bytes.size();
        }
        archive = WriteArchive(tables);
    }

    void Load(Config& config) const {
        // Stands in for the file reader: it answers "manifest" with a text that names the archive
        // and any other name with the archive itself. Each answer is a new string, so copying the
        // archive is part of the load.
        config.Init([&](std::string_view name,
                        std::string_view) { return name == "manifest" ? R"({"Path": "data.zip"})" : archive; },
                    0);
    }
};

const FullSize& Full() {
    // Built on the first call and then shared, so the benchmarks must call this before they start
    // to measure.
    static const FullSize full;
    return full;
}

// Returns the peak memory use since the last call, in bytes.
size_t PeakMemory() {
    size_t peak = 0;
    std::ifstream status("/proc/self/status");
    // The kernel gives the value in kB after the six characters of "VmHWM:", hence the offset and
    // the factor 1024.
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmHWM:")) peak = std::strtoull(line.c_str() + 6, nullptr, 10) * 1024;
    // Writing 5 resets the peak to the memory in use now, which is where the next call starts
    // from.
    std::ofstream("/proc/self/clear_refs") << "5";
    return peak;
}

} // namespace

BENCH("config_full_load_ms", "ms") {
    const FullSize& full = Full();
    return bench::Fastest(3,
                          [&] {
                              // A new Config for each round, so that no round finds tables of the
                              // previous one. Its destruction falls into the round as well.
                              Config config;
                              full.Load(config);
                          }) *
           1e3;
}

BENCH("config_memory_ratio", "x") {
    const FullSize& full = Full();
    malloc_trim(0); // releases memory of earlier loads
    // This call drops the peak left by building the archive. The next one then returns the current
    // use as the baseline, and resets the peak again before the load.
    PeakMemory();
    const size_t before = PeakMemory();
    Config config;
    full.Load(config);
    // With 60 MB of tables, a peak 120 MB above the baseline gives 2.
    return static_cast<double>(PeakMemory() - before) / static_cast<double>(full.unpacked);
}

BENCH("config_lookup_ns", "ns") {
    Rows rows;
    for (int32_t id = 1; id <= 1000; id++) rows.Write(base::TypeOf<HeroDefine>(), id * 7);
    Config config;
    config.InitWithKVs({{"Hero", rows.Take(1000)}});
    constexpr int count = 1'000'000;
    return bench::Fastest(5,
                          [&] {
                              // As 373 and 1000 have no common factor, 1000 steps visit all the
                              // keys in scattered order: i = 0, 1, 2 look up 7, 2618 and 5229. The
                              // largest product is about 373 million, which fits an int.
                              for (int i = 0; i < count; i++)
                                  bench::Keep(config.GetHeroByID((i * 373 % 1000 + 1) * 7).Get());
                          }) *
           1e9 / count;
}
