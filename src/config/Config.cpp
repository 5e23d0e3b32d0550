/*
 * Loads the tables and builds the lookups that need more than one row. Init reads the raw bytes,
 * decodes the tables in parallel and only then builds the indexes on the calling thread. The
 * decoded data is held by `data_`, and the inherited table fields are merely pointers into it. A
 * table that can't be decoded is logged and skipped, whereas an unsound index ends loading with an
 * exception.
 */
#include "config/Config.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/TypeInfo.h"
#include "config/DataTableManager.h"
#include "config/Manifest.h"
#include "config/Parallel.h"
#include "config/records/FloorDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/ModeDefine.h"

#include <algorithm>
#include <cstring>
#include <set>

namespace config {

void Config::Init(const Loader& loader, int32_t groups) {
    const Manifest manifest(loader);
    TableMap tables = manifest.ReadCustom(0);
    if (groups != 0) {
        // The groups can only replace tables that the first read returned; additional ones are
        // ignored.
        for (auto& [key, bytes] : manifest.ReadCustom(groups))
            if (const auto replaced = tables.find(key); replaced != tables.end()) replaced->second = std::move(bytes);
    }
    InitWithKVs(std::move(tables));
    InitUniqueIndexes();
}

// Takes the map by value because the threads move the bytes out of it. Each one uses only its own
// entry.
void Config::InitWithKVs(TableMap kvs) {
    std::vector<TableMap::value_type*> entries;
    for (auto& entry : kvs) entries.push_back(&entry);
    // Start with the largest table, so that no thread has to finish it alone at the end.
    std::stable_sort(entries.begin(), entries.end(),
                     [](auto* a, auto* b) { return a->second.size() > b->second.size(); });
    ForEachInParallel(entries.size(),
                      [&](size_t i) { DeserializeObject(entries[i]->first, std::move(entries[i]->second)); });
}

// Runs on several threads at once. Keys are unique in the map, so no two calls write the same slot
// or field. Unknown names are ignored.
void Config::DeserializeObject(const std::string& key, std::string value) {
    const std::span<const TableInfo> all = AllTables();
    const auto info = std::find_if(all.begin(), all.end(), [&](const TableInfo& one) { return one.name == key; });
    if (info == all.end()) return;
    const size_t table = static_cast<size_t>(info - all.begin());
    try {
        data_[table] =
            pool_ ? pool_->Get(table, std::move(value)) : std::make_shared<const TableData>(table, std::move(value));
    } catch (...) {
        const std::string error =
            "加载Messagepack表报错了,错误为" + key + ": " + base::EngineLog::DescribeCurrentException();
        if (const auto logger = DataConfigLogger::Logger)
            logger->Error(error);
        else
            base::EngineLog::Error(error);
        // Neither the slot nor the field has been changed, and the other tables still load.
        return;
    }
    // Lists and single records are both stored as one pointer.
    const void* content = data_[table]->Content();
    std::memcpy(DescribeFields()[table].In(this), &content, sizeof content);
}

// Must follow the decoding of all tables, as it reads their rows. Tables that weren't loaded are
// skipped.
void Config::InitUniqueIndexes() {
    for (size_t table = 0; table < TableCount; table++)
        if (data_[table] && !data_[table]->IndexError().empty())
            throw base::ArgumentException("the table " + std::string(AllTables()[table].name) +
                                          " has no sound index: " + data_[table]->IndexError());
    IndexModes();
    for (const LevelChallengeDefine& level : LevelChallenge)
        if (level.PP > 0) challengeLevels_[level.ID] = level.Level;
}

// Turns the floor ranges into a sorted list of sections, each valid until the next begins. If row
// 0 has floors 1 to 5 and row 1 has 4 to 8, the sections start at 1 and 4 with row 0, at 6 with
// row 1 and at 9 with null.
void Config::IndexModes() {
    struct Bound {
        int64_t floor;
        int32_t mode;
        bool isFirst;
    };
    std::vector<Bound> bounds;
    for (int32_t i = 0; i < Mode.Count(); i++) {
        if (Mode[i].FirstFloor > Mode[i].LastFloor) continue;
        bounds.push_back({Mode[i].FirstFloor, i, true});
        // The first floor after the mode, in 64 bits because LastFloor + 1 may not fit into 32.
        bounds.push_back({int64_t{Mode[i].LastFloor} + 1, i, false});
    }
    std::sort(bounds.begin(), bounds.end(), [](const Bound& a, const Bound& b) { return a.floor < b.floor; });
    std::set<int32_t> open; // if modes overlap, the earlier row is used
    for (size_t i = 0; i < bounds.size(); i++) {
        if (bounds[i].isFirst)
            open.insert(bounds[i].mode);
        else
            open.erase(bounds[i].mode);
        // Bounds at the same floor give one section, added after the last of them, so their order
        // doesn't matter.
        if (i + 1 == bounds.size() || bounds[i + 1].floor != bounds[i].floor)
            modes_.emplace_back(bounds[i].floor, open.empty() ? nullptr : &Mode[*open.begin()]);
    }
}

// Finds the last section that starts at or before the floor. Floors before the first section have
// no mode, and gaps contain null.
base::Maybe<const ModeDefine> Config::ModeOfFloor(int32_t floorID) const {
    const auto next = std::upper_bound(modes_.begin(), modes_.end(), floorID,
                                       [](int64_t floor, const auto& mode) { return floor < mode.first; });
    return next == modes_.begin() ? nullptr : std::prev(next)->second;
}

// Returns 0 for a challenge without a level that has a positive PP.
int32_t Config::MaxChallengeLevel(int32_t challengeID) const {
    const auto found = challengeLevels_.find(challengeID);
    return found == challengeLevels_.end() ? 0 : found->second;
}

// `fill` is called only if there is a logger and the table has a warning, so the text costs
// nothing otherwise.
void LookUps::WarnMissing(size_t table, const std::function<std::string(std::string_view)>& fill) const {
    const auto logger = DataConfigLogger::Logger;
    const std::string_view warning = AllTables()[table].warning;
    if (logger && !warning.empty()) logger->Warning(fill(warning));
}

// Searches all rows, so their order doesn't matter; an empty table gives 1.
int32_t Config::HeroMaxLevel() {
    int32_t level = 1;
    for (const HeroGrowDefine& grow : DataTableManager::Instance().ConfigData()->HeroGrow)
        level = std::max(level, grow.Level);
    return level;
}

// Currently, no card weapon unlocks relic cards.
bool Config::IsCardRelicUnlockedByCardWeapon(int32_t) const {
    return false;
}

// The index starts at 0: with a FirstFloor of 101, index 2 is floor 103. It isn't compared with
// LastFloor.
base::Maybe<const FloorDefine> Config::GetFloorByIndexInMode(int32_t modeID, int32_t floorIdx) const {
    return GetFloorByID(GetModeByID(modeID)->FirstFloor + floorIdx);
}

} // namespace config
