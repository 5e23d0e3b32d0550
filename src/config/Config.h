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
    // The content of a configuration file by name and extension, or nothing when there is none.
    using Loader = std::function<std::optional<std::string>(std::string_view name, std::string_view ext)>;
    // The bytes of tables by their keys.
    using TableMap = std::map<std::string, std::string, std::less<>>;

    class Manifest;
    class MessagePackConverter;

    // Tables come from the pool, and stay in it, where there is one; else they end with this configuration.
    explicit Config(std::shared_ptr<TablePool> pool = nullptr) : pool_(std::move(pool)) {}

    // Reads the tables of the base group 0, with those of `groups` laid over them. A table that can't be read is logged
    // and stays empty. Throws when there is no manifest, an archive is damaged, or a table has a key twice.
    void Init(const Loader& loader, int32_t groups);
    void InitWithKVs(TableMap kvs);
    void InitUniqueIndexes();

    // Of the current configuration, also when another one is asked.
    static int32_t HeroMaxLevel();
    bool IsCardRelicUnlockedByCardWeapon(int32_t relicCardID) const;
    base::Maybe<const FloorDefine> GetFloorByIndexInMode(int32_t modeID, int32_t floorIdx) const;
    // The first mode whose floors include the id, or none.
    base::Maybe<const ModeDefine> ModeOfFloor(int32_t floorID) const;
    // The last level of a challenge that gives points; 0 when there is none.
    int32_t MaxChallengeLevel(int32_t challengeID) const;

    // The ids of the texts for units of time.
    static int32_t DayTextID(double val) { return val > 1 ? 159 : 158; }
    static int32_t HourTextID(double) { return 160; }
    static int32_t MinuteTextID(double) { return 161; }
    static int32_t SecondTextID(double) { return 162; }

private:
    void DeserializeObject(const std::string& key, std::string value);

    void IndexModes();

    std::shared_ptr<TablePool> pool_;
    std::vector<std::pair<int64_t, const ModeDefine*>> modes_; // from this floor on: the mode, or none
    std::unordered_map<int32_t, int32_t> challengeLevels_;
};

} // namespace config
