// Lets the battle core use the names of the lower layers without a prefix, and declares the classes that its parts
// exchange. Names that exist in two of those layers (config::Collider and engine::Collider) still need a prefix.
#pragma once

namespace base {
struct FieldInfo;
}
namespace engine {}
namespace config {
struct CardRelicDefine;
struct HeroDefine;
struct LevelDefine;
struct RelicDefine;
struct RoleDefine;
struct RoomDefine;
struct SkillCollectionDefine;
} // namespace config

namespace battle {

using namespace base;
using namespace engine;
using namespace config;

// Creatures.
class BattleCreature;
class CreatureSubSystem;
class MonsterCreature;
class PlayerCreature;
class PlayerManager;
class ICreatureInfo;
class ICreaturePropertyInfo;
class IPlayerCreatureInfo;
struct HurtingReason;

// Sparks, buffs and skills.
class Buff;
class BuffSubSystem;
class DisplaySubSystem;
class IBuffInfo;
class ISkillInfo;
class ISparkInfo;
class Skill;
class SkillArgument;
class SkillSubSystem;
class Spark;

// The run.
class BreakPoint;
class RGData;
class RGPlayer;
struct RelicProto;
struct SkillProto;

// Levels.
class ChallengeSubSystem;
class IRoomInfo;
class LevelSubSystem;
class Mode;
class RacingSubSystem;
class RogueEventSubSystem;
class Room;
class RoomChallengeSubSystem;
class StorySubSystem;

} // namespace battle
