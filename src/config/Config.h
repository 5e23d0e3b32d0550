// One configuration: all tables of one configuration group, with their look-ups (config/Tables.h).
//
//   base::Maybe<const HeroDefine> hero = config->GetHeroByID(id);
//   for (const ShieldedFontDefine& font : config->ShieldedFont) ...
#pragma once

#include "config/Tables.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace config {

class Config : public LookUps {
public:
    // Returns the content of a configuration file by name and extension, or nullopt if it doesn't exist.
    using Loader = std::function<std::optional<std::string>(std::string_view name, std::string_view ext)>;
    // The bytes of each table by key.
    using TableMap = std::map<std::string, std::string, std::less<>>;

    class Manifest;
    class MessagePackConverter;

    // With a pool, tables are shared through it and outlive this configuration; without one, they are freed with it.
    explicit Config(std::shared_ptr<TablePool> pool = nullptr) : pool_(std::move(pool)) {}

    // Reads the tables of the base group 0, overridden by those of `groups`. A table that can't be read is logged and
    // stays empty. Throws if there is no manifest, an archive is damaged, or a table has a duplicate key.
    void Init(const Loader& loader, int32_t groups);
    void InitWithKVs(TableMap kvs);
    void InitUniqueIndexes();

    // Reads the current configuration, which may not be this one.
    static int32_t HeroMaxLevel();
    bool IsCardRelicUnlockedByCardWeapon(int32_t relicCardID) const;
    base::Maybe<const FloorDefine> GetFloorByIndexInMode(int32_t modeID, int32_t floorIdx) const;
    // Returns the first mode whose floors include the id, or null.
    base::Maybe<const ModeDefine> ModeOfFloor(int32_t floorID) const;
    // Returns the last level of a challenge that gives points, or 0.
    int32_t MaxChallengeLevel(int32_t challengeID) const;

    // Text ids for units of time.
    static int32_t DayTextID(double val) { return val > 1 ? 159 : 158; }
    static int32_t HourTextID(double) { return 160; }
    static int32_t MinuteTextID(double) { return 161; }
    static int32_t SecondTextID(double) { return 162; }

private:
    void DeserializeObject(const std::string& key, std::string value);

    void IndexModes();

    std::shared_ptr<TablePool> pool_;
    std::vector<std::pair<int64_t, const ModeDefine*>> modes_; // (floor, mode from this floor on or null), ascending
    std::unordered_map<int32_t, int32_t> challengeLevels_;
};

} // namespace config
