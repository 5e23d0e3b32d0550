// The input values of an occasion for a creature's triggers.
//
//   if (creature->HasTrigger(TriggerOccasion::SummonedCreature)) {
//       const TriggerInput input;                                  from a pool; returned at the end of the block
//       input->SetValue(TriggerInputParam::TargetCreature, token);
//       creature->Trigger(TriggerOccasion::SummonedCreature, input);
//   }
//
// A value is read as the type that was set. Conditions support bool, int32_t, float and FP, creatures, skills, buffs,
// and a Ref<ObjectValue<FP>>, which results can modify.
#pragma once

#include "base/Object.h"
#include "base/Value.h"
#include "battle/Names.h"
#include "config/enums/TriggerInputParam.h"
#include "engine/core/SimpleObjectPool.h"

#include <utility>
#include <vector>

namespace battle {

// Values that results return to the code that raised the occasion.
enum class TriggerFeedBack : int32_t { HasModifiedDamageValue };
BASE_ENUM(TriggerFeedBack, HasModifiedDamageValue)

class BattleTriggerInput final : public Object, public IRecycleableObject {
public:
    void SetValue(TriggerInputParam param, Value value);
    // Stores an enumeration as its number.
    template <class E>
    requires std::is_enum_v<E>
    void SetValue(TriggerInputParam param, E value) { SetValue(param, Value(static_cast<int32_t>(value))); }
    // Returns a null value if it wasn't set.
    const Value& GetValue(TriggerInputParam param) const;
    template <class T>
    bool TryGet(TriggerInputParam param, T& value) const {
        return GetValue(param).TryGet(value);
    }

    void SetFeedBack(TriggerFeedBack type, Value value) { feedbacks_.emplace_back(type, std::move(value)); }
    bool TryGetFeedBack(TriggerFeedBack type, Value& value) const; // returns the last one

    BattleTriggerInput& Clear();
    Ref<BattleTriggerInput> Copy() const; // for later use, because this object returns to the pool
    void OnUse() override {}
    void OnRestore() override { Clear(); }

private:
    std::vector<std::pair<TriggerInputParam, Value>> params_;
    std::vector<std::pair<TriggerFeedBack, Value>> feedbacks_;
};

class TriggerInput {
public:
    TriggerInput() : input_(SimpleObjectPool<BattleTriggerInput>::Instance().Get()) {}
    ~TriggerInput() { SimpleObjectPool<BattleTriggerInput>::Instance().Restore(input_.Get()); }
    TriggerInput(const TriggerInput&) = delete;
    TriggerInput& operator=(const TriggerInput&) = delete;

    BattleTriggerInput* operator->() const { return input_.Get(); }
    operator BattleTriggerInput*() const { return input_.Get(); }

private:
    const Ref<BattleTriggerInput> input_;
};

} // namespace battle
