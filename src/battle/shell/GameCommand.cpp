/*
 * Runs console and key commands that manipulate a running battle. HandleCommand finds the word in
 * the Commands table, checks the number of arguments, opens a BattleCall and runs the entry's
 * function with an Arguments reader. The functions then act on the own player, the current room or
 * the subsystems, and most of them need these to exist. Messages go to the optional tips list, and
 * so do the texts of standard exceptions, so that bad input ends a command with a message.
 */
#include "battle/shell/GameCommand.h"

#include "base/Exceptions.h"
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "base/Text.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/SkillTypes.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/Relic.h"
#include "battle/levels/ItemGenerator.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Portal.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/BattleCall.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/SubSystems.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/enums/Token.h"
#include "config/records/CardRelicDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Navigator.h"
#include "engine/navigation/NavigationGraph.h"
#include "engine/shell/Settings.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace battle {

namespace {

// Reads arguments by index from 0. A missing one or one of the wrong type throws, which
// HandleCommand turns into a tip. The values aren't copied, so they must outlive the reader.
class Arguments {
public:
    explicit Arguments(std::span<const Value> values) : values_(values) {}

    size_t Count() const { return values_.size(); }
    // Accepts only a stored float, not a number in a text. The message counts from 1, so index 0
    // is reported as argument 1.
    float Float(size_t index) const {
        const float* number = At(index).As<float>();
        if (!number) throw FormatException(Format("第{0}个参数应为数字", index + 1));
        return *number;
    }
    // Int truncates; Nearest rounds halves to even. Numbers in texts are accepted too.
    int32_t Int(size_t index) const { return FP(Float(index)).ToInt(); }
    // A text must parse as an int32_t; everything else goes through Float and is rounded.
    int32_t Nearest(size_t index) const {
        const std::string* text = At(index).As<std::string>();
        if (!text) return ToNearest(Float(index));
        const auto number = base::ParseNumber<int32_t>(*text);
        return number ? *number : throw FormatException("\"" + *text + "\" is no number");
    }

private:
    const Value& At(size_t index) const {
        if (index >= values_.size()) ThrowOutOfRange(static_cast<long long>(index), values_.size());
        return values_[index];
    }
    // Rounds on the floor, so negative numbers work too: 2.5 has the even floor 2 and stays 2, 3.5
    // has the odd floor 3 and becomes 4, and -2.5 has the odd floor -3 and becomes -2.
    static int32_t ToNearest(float number) {
        const float whole = std::floor(number);
        const float rest = number - whole;
        const bool isUp = rest > 0.5f || (rest == 0.5f && FP(whole).ToInt() % 2 != 0);
        return FP(isUp ? whole + 1 : whole).ToInt();
    }
    std::span<const Value> values_;
};

// Returns true even for a failure message, because the command counts as handled. Without a tips
// list the text is dropped.
bool Answer(std::vector<std::string>* tips, std::string text) {
    if (tips) tips->push_back(std::move(text));
    return true;
}

// HandleCommand calls run only after the check against leastCount. Further arguments are passed on
// as they are, so run itself must check the count before it reads an optional one.
struct Command {
    std::string_view word;
    size_t leastCount; // minimum number of arguments
    bool (*run)(const Arguments& arguments, std::vector<std::string>* tips);
};

// Needs a battle with an own player, as nothing is checked here. CreateMonster does its own lookup
// to be able to answer without one.
PlayerCreature& Own() {
    return *GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer();
}

// Jumping between floors. In an endless run, floor numbers continue across loops.

Room& CurrentRoom() {
    return *GameSystemManager::Get<LevelSubSystem>()->room;
}
// In an endless run the floor number is first converted into a location, and one with a Cycle
// below 1 is ignored. In other modes the number is used directly.
void JumpTo(int32_t floor) {
    if (!GameCoreFacade::Level.IsInfiniteMode()) return GameCoreDebug::EnterFloor(floor);
    const RoomTopologyLocation location = CurrentRoom().GetLocationByInfiniteFloor(floor);
    if (location.Cycle >= 1) GameCoreDebug::EnterFloor(location);
}
// Returns false only on the first floor of an endless run. In other modes it returns true even if
// there was no floor to go back to.
bool JumpBack() {
    const int32_t floor = CurrentRoom().GetInfiniteFloor();
    if (floor > 1) JumpTo(floor - 1);
    return floor > 1 || !GameCoreFacade::Level.IsInfiniteMode();
}
// Jumps to the last floor, or to one before it.
void JumpToEnd(int32_t floorsLeft) {
    const Room& room = CurrentRoom();
    if (GameCoreFacade::Level.IsInfiniteMode())
        return JumpTo(room.GetInfiniteFloorByLocation(room.GetMaxInfiniteFloorLocation()) - floorsLeft);
    // With 10 floors, floorsLeft 0 jumps to floor 10 and 1 jumps to floor 9. From index 9 on,
    // nothing happens, so the command can't lead back from the end.
    const auto count = static_cast<int32_t>(GameCoreFacade::Level.GetMode()->FloorList.size());
    if (room.location.mainPathFloorIndex < count - 1) JumpTo(count - floorsLeft);
}

void HurtOwn(FP damage) {
    Own().GetDamage(damage, 0, {}, 0, true, {});
}
void GiveBuff(BattleCreature* creature, int32_t buffID, float duration) {
    GameCoreDebug::CreateBuff(creature, creature, buffID, duration);
}
// Looks on the own side first and stops at the first creature with this ID. False means that
// neither side has it, and becomes the result of the command.
bool GiveBuffTo(int32_t creatureID, int32_t buffID, float duration) {
    for (const CreatureMap* side : {&Creatures().OwnSideCreatures0(), &Creatures().MonsterCreatures()}) {
        if (const Maybe<BattleCreature> creature = side->Find(creatureID)) {
            GiveBuff(creature, buffID, duration);
            return true;
        }
    }
    return false;
}
void GiveBuffTo(const CreatureMap& side, const Arguments& a) {
    for (BattleCreature* creature : side) GiveBuff(creature, a.Int(0), a.Float(1));
}

// One argument attaches the affix directly. A second one makes it a counted affix: 12 and 3 give
// AffixeID 12 with RemainsRoomCount 3.
void AddAffixe(const Arguments& a) {
    if (a.Count() == 1) {
        Own().affixeTable->AttachAffixe(TriggerSourceType::Role, 0, a.Int(0), true);
        return;
    }
    const Ref<CountedAffixeProto> affixe = Make<CountedAffixeProto>();
    affixe->AffixeID = a.Int(0);
    affixe->RemainsRoomCount = a.Int(1);
    affixe->SourceType = TriggerSourceType::Role;
    GameCoreFacade::AttachCountedAffixe(&Own(), TriggerSourceType::Role, 0, affixe, true);
}
// The first argument is the trigger, and those after it are skill types. With a single argument,
// limits stays empty.
void AddTrigger(const Arguments& a) {
    std::vector<SkillType> limits;
    for (size_t i = 1; i < a.Count(); i++) limits.push_back(static_cast<SkillType>(a.Int(i)));
    Own().AddTrigger(TriggerSourceType::Role, 0, a.Int(0), limits);
}

bool CreateMonster(const Arguments& a, std::vector<std::string>* tips) {
    const Maybe<PlayerCreature> own = Creatures().MyOwnPlayer();
    if (!own) return Answer(tips, "creatureMonster 没找到Player");
    // Two units in front of the player, along its facing direction.
    const FPVector3 position = own->transform->Position() + own->transform->Forward() * 2;
    Creatures().CreateMonster(1, a.Nearest(0), position, FPQuaternion::Identity, {.bornEffect = true});
    return true;
}
// A random monster acts as the summoner, so without one there is only a tip. The coordinates stay
// fractional, while SummonFriend rounds its own to a whole cell.
bool SummonMonster(const Arguments& a, std::vector<std::string>* tips) {
    const Maybe<BattleCreature> monster = Creatures().GetRandomOppsiteCharacter();
    if (!monster) return Answer(tips, "sommonMonster 没有敌方怪物所以不能由敌方怪物召唤");
    const FPVector3 position =
        BehaviourTreeUtil::ExtendedCoordToWorld({a.Float(1), a.Float(2)}, *NavigationGraph::Instance().Map());
    monster->SummonCreatureToken(a.Nearest(0), SpawnReason::Normal, position, FPQuaternion::Identity, false);
    return true;
}
// Takes the creature, then the column and row of a cell. The own player is the summoner.
void SummonFriend(const Arguments& a) {
    const FPVector2 cell = NavigationGraph::Instance().Map()->CellToWorldSpacePos(a.Nearest(1), a.Nearest(2));
    Own().SummonCreatureToken(a.Nearest(0), SpawnReason::Normal, ToVector3XZ(cell), FPQuaternion::Identity, false);
}

void AttachRelic(int32_t relicID, int32_t level) {
    // A new generator starts from the room's event seed on each call, so repeating the command
    // doesn't advance a shared random sequence.
    Random random(CurrentRoom().GetEventRandomSeed());
    GameCoreFacade::AttachRelic(&Own(), ItemGenerator::GenerateRelic(relicID, level, random));
}
// Matches the ID of the relic's card, so relics without a card are passed over. It returns right
// after the first match and thus doesn't go on iterating over a list that detaching may have
// changed.
bool DetachRelic(const Arguments& a, std::vector<std::string>* tips) {
    const int32_t cardID = a.Nearest(0);
    for (const Ref<Relic>& relic : Own().equipmentBar->relics) {
        if (!relic->proto->CardCfg() || relic->proto->CardCfg()->ID != cardID) continue;
        GameCoreFacade::DetachRelic(&Own(), relic->proto);
        return true;
    }
    return Answer(tips, "没有对应的圣物卡可以取下");
}

// Creates an effect on each cell of the room.
void PutEffects(int32_t effectID) {
    // The skill is created first and moved afterwards: lastUsedSkill must be read right after a
    // successful UseSkill, before the next cell replaces it. The cost grows with the map, as 20 by
    // 30 cells mean 600 calls.
    const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
    const GridMap2D& map = *NavigationGraph::Instance().Map();
    for (int32_t y = 0; y < map.RowCount; y++)
        for (int32_t x = 0; x < map.ColCount; x++)
            if (skills->UseSkill(effectID, SkillGroupType::Effect, &Own(), Make<SkillArgument>()))
                skills->lastUsedSkill->transform->SetPosition(ToVector3XZ(map.CellToWorldSpacePos(x, y)));
}
// The first argument is the role, the others are the effects: 7, 101, 102 uses effects 101 and 102
// for role 7.
void UseEffects(const Arguments& a) {
    std::vector<int32_t> effects;
    for (size_t i = 1; i < a.Count(); i++) effects.push_back(a.Int(i));
    GameSystemManager::Get<SkillSubSystem>()->UseSkillsByRoleID(a.Int(0), effects);
}

// Benchmarks the path search to a point: many searches now, or in every frame.
void FindPaths(const Arguments& a) {
    // Changes the global setting and doesn't restore it, so later searches keep this mode.
    Settings::Instance().PathFindingMode = static_cast<PathFindingMode>(a.Int(2));
    NavigationGraph& graph = NavigationGraph::Instance();
    const int32_t count = a.Int(3);
    const Ref<NavigationAgent> agent = Own().navigator->Agent().Get();
    const FPVector2 from = XZToVector2(Own().transform->Position());
    const FPVector2 to(a.Float(0), a.Float(1));
    const FP radius = Own().humanBody->Radius();
    const PathFindingMode mode = Settings::Instance().PathFindingMode;
    // A nonzero fifth argument only hands the test data to the graph and measures nothing here.
    if (a.Float(4) != 0) {
        graph.SetTestData({.agent = agent, .from = from, .to = to, .radius = radius, .count = count});
        GAME_LOG("[PathFinding] mode:{0} count:{1} for per frame.", mode, count);
        return;
    }
    for (int32_t i = 0; i < count; i++) graph.FindPathAsync(agent, from, to, radius, -1, false, nullptr);
    // The clock starts after all requests are queued, so the cost covers their execution and the
    // wait for the worker threads, but not the queueing.
    const auto start = std::chrono::steady_clock::now();
    graph.ExecuteRequests();
    graph.WaitForWorkThreadDone();
    const std::chrono::duration<double, std::milli> cost = std::chrono::steady_clock::now() - start;
    GAME_LOG("[PathFinding] mode:{0} count:{1} cost:{2:f2}ms", mode, count, cost.count());
}

// A command without output that always returns true.
#define DO(word, count, ...) \
    { \
        word, count, [](const Arguments& a, std::vector<std::string>*) { \
            (void)a; \
            __VA_ARGS__; \
            return true; \
        } \
    }

// Entries written with DO discard the results of their calls. Those whose result or tips matter,
// such as key.cf1, buffOne and detachRelic, are written out in full. The functions capture
// nothing, which lets them convert to plain function pointers. reducePercentLife takes a fraction
// of the maximum: 0.25 with a maximum of 200 takes 50 HP.
constexpr Command Commands[] = {
    DO("jumpTo", 1, JumpTo(a.Nearest(0))),
    DO("jumpToRift", 1, GameCoreDebug::EnterRiftFloor(a.Nearest(0))),
    {"key.cf1", 0, [](const Arguments&, std::vector<std::string>*) { return JumpBack(); }},
    DO("key.cf7", 0, JumpToEnd(1)),
    DO("key.f7", 0, JumpToEnd(0)),
    DO("key.f2", 0, Creatures().KillAllMonsters()),
    DO("key.f3", 0, Own().anger->AddAnger(10000, false); Own().JoystickInput({}); Own().playerSkill->OnSpecialInput()),
    DO("maxanger", 0, Own().anger->AddAnger(10000, false)),
    DO("die", 0, Own().Kill()),
    DO("dmg", 1, HurtOwn(a.Float(0))),
    DO("reducehalflife", 0, HurtOwn(Own().BaseProperty()->CurHP() * 0.5)),
    DO("reducePercentLife", 1, const GeneralProperty& now = Own().AffectedProperty();
       Own().SetCurHP(now.CurHP() - now.RealMaxHP() * a.Float(0), false)),
    DO("buff", 2, GiveBuff(&Own(), a.Int(0), a.Float(1))),
    {"buffOne", 3,
     [](const Arguments& a, std::vector<std::string>*) { return GiveBuffTo(a.Int(0), a.Int(1), a.Float(2)); }},
    DO("buffAllE", 2, GiveBuffTo(Creatures().MonsterCreatures(), a)),
    DO("buffAllU", 2, GiveBuffTo(Creatures().OwnSideCreatures0(), a)),
    DO("addAffixe", 1, AddAffixe(a)),
    DO("removeAffixe", 1, if (a.Count() == 1) Own().affixeTable->DetachAffixe(TriggerSourceType::Role, 0, a.Int(0))),
    DO("addtrigger", 1, AddTrigger(a)),
    DO("removetrigger", 0, Own().RemoveAllTriggers()),
    DO("putef", 1, PutEffects(a.Int(0))),
    DO("extraef", 2, UseEffects(a)),
    {"createMonster", 1, CreateMonster},
    DO("sommonFriend", 3, SummonFriend(a)),
    {"sommonMonster", 3, SummonMonster},
    DO("attachRelic", 2, AttachRelic(a.Nearest(0), a.Nearest(1))),
    {"detachRelic", 0, DetachRelic},
    DO("switchWeapon", 1, GameCoreFacade::SwitchWeapon(&Own(), a.Nearest(0))),
    DO("switchSmash", 1, GameCoreFacade::SwitchSmash(&Own(), a.Nearest(0))),
    DO("switchSpecial", 1, GameCoreFacade::SwitchSpecial(&Own(), a.Nearest(0))),
    DO("addAdventureToken", 2,
       RGDataManager::Instance().MyOwnPlayer()->Inventory.AddToken(static_cast<Token>(a.Int(0)), a.Int(1), true)),
    DO("addBeatScore", 1, GameSystemManager::Get<RacingSubSystem>()->AddBeatScore(a.Int(0))),
    DO("portal", 0, CurrentRoom().SetPortalState(static_cast<PortalState>(a.Nearest(0)))),
    DO("behavior", 1, Creatures().EnableAllBehaviors(a.Float(0) != 0)),
    DO("reload", 0, GameCoreDebug::ReloadAllBehaviors()),
    DO("killAllMyOwnAttendants", 0, GameCoreDebug::KillPlayerAllAttendant()),
    DO("pf", 5, FindPaths(a)),
};

#undef DO

} // namespace

// Compares the whole word, case included, and says nothing about whether the arguments would
// suffice.
bool GameCommand::IsCommand(std::string_view cmd) {
    return std::ranges::count(Commands, cmd, &Command::word) > 0;
}

// False means an unknown word or a command that itself returned false. Too few arguments count as
// handled: the result is true, with a tip.
bool GameCommand::HandleCommand(std::string_view cmd, std::span<const Value> opParams, std::vector<std::string>* tips) {
    for (const Command& command : Commands) {
        if (command.word != cmd) continue;
        if (!CheckParams(opParams, command.leastCount))
            return Answer(tips, Format("{0} 参数数量小于了{1}个", cmd, command.leastCount));
        // Keeps the battle alive while the command runs. If the command causes an end that is
        // deferred, it happens when this scope closes, after the result or the error tip is ready.
        const BattleCall call;
        try {
            return command.run(Arguments(opParams), tips);
        } catch (const std::exception& error) {
            return Answer(tips, Format("{0} {1}", cmd, error.what()));
        }
    }
    return false;
}

} // namespace battle
