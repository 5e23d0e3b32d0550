// Queries on records. Those that need other tables use the current configuration.
#pragma once

#include "base/Object.h"
#include "config/List.h"

namespace config {

struct FloorDefine;
struct FlyEffectDefine;
struct LevelChallengeDefine;
struct LevelDefine;
struct ModeDefine;
struct QuestDefine;
struct RegionDefine;
struct RoomDebtDefine;
struct SkillStoneAscendDefine;
struct SkillStoneBaseDefine;
struct SkillStoneDefine;
enum class AffixesType : int32_t;
enum class GoodsType : int32_t;
enum class QuestOccasion : int32_t;

struct LevelDefineExtension {
    static int32_t GetFirstModeID(const LevelDefine& lvDefine);
};

struct RoomDebtDefineHelper {
    // Returns the highest tier that the debt reaches, or null.
    static base::Maybe<const RoomDebtDefine> GetDebtDefine(int32_t debt);
};

struct FloorDefineExtension {
    // Returns the first mode that contains the floor, or null.
    static base::Maybe<const ModeDefine> GetModeByFloor(const FloorDefine& floorDefine);
};

struct ModeDefineExtension {
    static int32_t GetTotalFloorCount(const ModeDefine& modeDefine);
};

struct LevelChallengeExtension {
    // Returns the last level of the challenge that gives points, or 0.
    static int32_t GetMaxLevel(const LevelChallengeDefine& define);
};

// The affix slots of skill stones. An unknown slot is inactive; asking for its affixes throws.
struct SkillStoneAscendExtension {
    static bool GetAffixActiveStateByType(const SkillStoneAscendDefine* define, AffixesType type);
    static int32_t GetAffixActiveCount(const SkillStoneAscendDefine* define);
};
struct SkillStoneBaseExtension {
    static int32_t GetInitAffixesIDByType(const SkillStoneBaseDefine& define, AffixesType type);
};
struct SkillStoneExtension {
    static List<int32_t> GetRandAffixesPoolByType(const SkillStoneDefine& define, AffixesType type);
};

struct DefineHelper {
    // Returns the fly effect of goods: that of their own row, else that of their type.
    static base::Maybe<const FlyEffectDefine> GetFlyEffectDefineByTypeAndID(GoodsType type, int32_t id);
};

struct RegionDefineExtension {
    static bool HasInfiniteMode(const RegionDefine& define);
};

// Quests that are evaluated during a run.
struct QuestDefineExtension {
    static bool IsDpQuest(const QuestDefine* define);
    static bool IsDpQuestOccasion(QuestOccasion occasion);
};

} // namespace config
