// What every part of the battle core names without a prefix: the layers below it, and the classes that its parts
// hand to one another. Where two of those layers share a name (config::Collider and engine::Collider), it keeps its
// own.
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
