#include "battle/shell/GameCommand.h"

#include "base/Exceptions.h"
#include "base/NotBuilt.h"
#include "base/Text.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreDebug.h"
#include "config/enums/Token.h"

#include <charconv>
#include <cmath>

namespace battle {

namespace {

class Arguments {
public:
    explicit Arguments(std::span<const Value> values) : values_(values) {}

    size_t Count() const { return values_.size(); }
    float Float(size_t index) const { return At(index).Unbox<float>(); }
    // Cut off, or to the nearest, halves to the even one. Digits in a text are a number too.
    int32_t Int(size_t index) const { return FP(Float(index)).ToInt(); }
    int32_t Nearest(size_t index) const {
        const std::string* text = At(index).As<std::string>();
        if (!text) return ToNearest(Float(index));
        int32_t number = 0;
        const auto [end, error] = std::from_chars(text->data(), text->data() + text->size(), number);
        if (error != std::errc() || end != text->data() + text->size())
            throw FormatException("\"" + *text + "\" is no number");
        return number;
    }

private:
    const Value& At(size_t index) const {
        if (index >= values_.size()) ThrowOutOfRange(static_cast<long long>(index), values_.size());
        return values_[index];
    }
    static int32_t ToNearest(float number) {
        const float whole = std::floor(number);
        const float rest = number - whole;
        const bool isUp = rest > 0.5f || (rest == 0.5f && FP(whole).ToInt() % 2 != 0);
        return FP(isUp ? whole + 1 : whole).ToInt();
    }
    std::span<const Value> values_;
};

struct Command {
    std::string_view word;
    size_t leastCount; // of arguments
    bool (*run)(const Arguments& arguments);
};

// A command whose deed is still to come.
#define MISSING(word, count, call) \
    { \
        word, count, [](const Arguments&) { \
            NotBuilt(call); \
            return true; \
        } \
    }

constexpr Command Commands[] = {
    {"jumpTo", 1,
     [](const Arguments& a) {
         GameCoreDebug::EnterFloor(a.Nearest(0));
         return true;
     }},
    {"jumpToRift", 1,
     [](const Arguments& a) {
         GameCoreDebug::EnterRiftFloor(a.Nearest(0));
         return true;
     }},
    MISSING("key.cf1", 0, "Room.GetInfiniteFloor"),
    MISSING("key.cf7", 0, "Room.GetMaxInfiniteFloorLocation"),
    MISSING("key.f7", 0, "Room.GetMaxInfiniteFloorLocation"),
    MISSING("key.f2", 0, "CreatureSubSystem.KillAllMonsters"),
    MISSING("key.f3", 0, "PlayerSkill.SpecialInput"),
    MISSING("maxanger", 0, "Anger.AddAnger"),
    MISSING("die", 0, "PlayerCreature.OnDie"),
    MISSING("dmg", 1, "PlayerCreature.GetDamage"),
    MISSING("reducehalflife", 0, "PlayerCreature.GetDamage"),
    MISSING("reducePercentLife", 1, "BattleCreature.SetCurHP"),
    MISSING("buff", 2, "BuffSubSystem.CreateBuff"),
    MISSING("buffOne", 3, "BuffSubSystem.CreateBuff"),
    MISSING("buffAllE", 2, "BuffSubSystem.CreateBuff"),
    MISSING("buffAllU", 2, "BuffSubSystem.CreateBuff"),
    MISSING("addAffixe", 1, "AffixeTable.AttachAffixe"),
    MISSING("removeAffixe", 1, "AffixeTable.DetachAffixe"),
    MISSING("addtrigger", 1, "BattleCreature.AddTrigger"),
    MISSING("removetrigger", 0, "BattleCreature.RemoveAllTriggers"),
    MISSING("putef", 1, "SkillSubSystem.UseSkill"),
    MISSING("extraef", 2, "SkillSubSystem.UseSkillsByRoleID"),
    MISSING("createMonster", 1, "CreatureSubSystem.CreateMonster"),
    MISSING("sommonFriend", 3, "BattleCreature.SummonCreatureToken"),
    MISSING("sommonMonster", 3, "BattleCreature.SummonCreatureToken"),
    MISSING("attachRelic", 2, "ItemGenerator.GenerateRelic"),
    MISSING("detachRelic", 0, "EquipmentBar.relics"),
    MISSING("switchWeapon", 1, "PlayerManager.myOwnPlayer"),
    MISSING("switchSmash", 1, "PlayerManager.myOwnPlayer"),
    MISSING("switchSpecial", 1, "PlayerManager.myOwnPlayer"),
    {"addAdventureToken", 2,
     [](const Arguments& a) {
         RGDataManager::Instance().MyOwnPlayer()->Inventory.AddToken(static_cast<Token>(a.Int(0)), a.Int(1), true);
         return true;
     }},
    MISSING("addBeatScore", 1, "RacingSubSystem.AddBeatScore"),
    MISSING("portal", 0, "Room.SetPortalState"),
    MISSING("behavior", 1, "CreatureSubSystem.EnableAllBehaviors"),
    {"reload", 0,
     [](const Arguments&) {
         GameCoreDebug::ReloadAllBehaviors();
         return true;
     }},
    {"killAllMyOwnAttendants", 0,
     [](const Arguments&) {
         GameCoreDebug::KillPlayerAllAttendant();
         return true;
     }},
    MISSING("pf", 5, "PlayerManager.myOwnPlayer"),
};

#undef MISSING

void Answer(std::vector<std::string>* tips, std::string text) {
    if (tips) tips->push_back(std::move(text));
}

} // namespace

bool GameCommand::HandleCommand(std::string_view cmd, std::span<const Value> opParams, std::vector<std::string>* tips) {
    for (const Command& command : Commands) {
        if (command.word != cmd) continue;
        if (opParams.size() < command.leastCount) {
            Answer(tips, Format("{0} 参数数量小于了{1}个", cmd, command.leastCount));
            return true;
        }
        try {
            return command.run(Arguments(opParams));
        } catch (const std::exception& error) {
            Answer(tips, Format("{0} {1}", cmd, error.what()));
            return true;
        }
    }
    return false;
}

} // namespace battle
