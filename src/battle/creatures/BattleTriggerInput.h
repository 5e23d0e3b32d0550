// The facts of an occasion, for the triggers of a creature.
//
//   if (creature->HasTrigger(TriggerOccasion::SummonedCreature)) {
//       const TriggerInput input;                                  from a pool, back there at the end of the block
//       input->SetValue(TriggerInputParam::TargetCreature, token);
//       creature->Trigger(TriggerOccasion::SummonedCreature, input);
//   }
//
// A value is read as the type that was set: conditions know bool, int32_t, float and FP, creatures, skills, buffs, and
// a Ref<ObjectValue<FP>> that results may change.
#pragma once

#include "base/Object.h"
#include "base/Value.h"
#include "battle/Names.h"
#include "config/enums/TriggerInputParam.h"
#include "engine/core/SimpleObjectPool.h"

#include <utility>
#include <vector>

namespace battle {

// What results tell whoever raised the occasion.
enum class TriggerFeedBack : int32_t { HasModifiedDamageValue };
BASE_ENUM(TriggerFeedBack, HasModifiedDamageValue)

class BattleTriggerInput final : public Object, public IRecycleableObject {
public:
    void SetValue(TriggerInputParam param, Value value);
    // As its number.
    template <class E>
    requires std::is_enum_v<E>
    void SetValue(TriggerInputParam param, E value) { SetValue(param, Value(static_cast<int32_t>(value))); }
    // None when it wasn't set.
    const Value& GetValue(TriggerInputParam param) const;
    template <class T>
    bool TryGet(TriggerInputParam param, T& value) const {
        return GetValue(param).TryGet(value);
    }

    void SetFeedBack(TriggerFeedBack type, Value value) { feedbacks_.emplace_back(type, std::move(value)); }
    bool TryGetFeedBack(TriggerFeedBack type, Value& value) const; // the last one

    BattleTriggerInput& Clear();
    Ref<BattleTriggerInput> Copy() const; // for whoever needs the facts later: the pool takes this one back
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
