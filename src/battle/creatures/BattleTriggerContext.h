// The values that a trigger's conditions and results can read: the occasion's input and the state of the battle.
#pragma once

#include "base/Enum.h"
#include "base/Value.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "config/enums/TriggerInputParam.h"
#include "config/records/ValueType.h"

#include <optional>
#include <utility>

namespace battle {

class BattleTrigger;
class BattleTriggerInput;
enum class TriggerFeedBack : int32_t;
template <class T>
class ObjectValue;

enum class BattleInputParamObjectType : int32_t { None, RealNumber, Boolean, List, Creature, Skill, Buff, Weapon };
BASE_ENUM(BattleInputParamObjectType, None, RealNumber, Boolean, List, Creature, Skill, Buff, Weapon)

struct BattleTriggerHelper {
    static BattleInputParamObjectType GetParamObjectType(TriggerInputParam param);
    // Returns the member with this number, or the member 0.
    template <NamedEnum E>
    static E ToEnum(const ValueType& value) {
        const E member{value.GetIntValue()};
        return IsNamed(member) ? member : E{};
    }
};

class BattleTriggerContext {
public:
    // Selects the creature whose value is read, and one of several values.
    struct Filter {
        TriggerInputParam ownerParam = TriggerInputParam::None; // None: the trigger's owner
        ValueType filterValue{};
    };

    explicit BattleTriggerContext(BattleTrigger& trigger) : trigger_(trigger) {}

    // Sets the input of an occasion while it is raised. Scopes can be nested.
    class InputScope {
    public:
        InputScope(BattleTriggerContext& context, BattleTriggerInput* input)
            : context_(context), before_(std::exchange(context.input_, input)) {}
        ~InputScope() { context_.input_ = before_; }
        InputScope(const InputScope&) = delete;
        InputScope& operator=(const InputScope&) = delete;

    private:
        BattleTriggerContext& context_;
        BattleTriggerInput* const before_;
    };
    void SetFeedBack(TriggerFeedBack type, Value value);

    // Returns true if there is a value of exactly this type.
    template <class T>
    bool TryGet(TriggerInputParam param, const Filter& filter, T& value) const {
        return Get(param, filter).TryGet(value);
    }
    bool TryGetBool(TriggerInputParam param, bool& value) const;
    bool TryGetInteger(TriggerInputParam param, int32_t& value) const;
    bool TryGetFPReference(TriggerInputParam param, Ref<ObjectValue<FP>>& value) const;
    bool TryGetCreature(TriggerInputParam param, Ref<BattleCreature>& value) const;
    bool TryGetSkill(TriggerInputParam param, Ref<Skill>& value) const;
    bool TryGetBuff(TriggerInputParam param, Ref<Buff>& value) const;
    bool TryGetWeapon(TriggerInputParam param, Ref<SkillProto>& value) const;
    // Converts any number.
    bool TryGetFloat(TriggerInputParam param, const Filter& filter, float& value) const;
    // Counts the elements of a list with this id; returns nullopt if the value isn't a list.
    std::optional<int32_t> CountInList(TriggerInputParam param, const Filter& filter, int32_t id) const;

private:
    Value Get(TriggerInputParam param, const Filter& filter) const;
    Value GetOfSkill(TriggerInputParam param) const;
    Ref<BattleCreature> OwnerOf(const Filter& filter) const;

    BattleTrigger& trigger_;
    BattleTriggerInput* input_ = nullptr;
};

} // namespace battle
