#include "battle/combat/BattleAlter.h"

#include "config/records/AlterParam.h"

namespace battle {

namespace {

void AddTo(BattleNumbericAddition& addition, Correction correction, FP value) {
    switch (correction) {
    case Correction::ParamO: addition.paramO += value; break;
    case Correction::ParamA: addition.paramA += value; break;
    case Correction::ParamB: addition.paramB += value; break;
    case Correction::ParamC: addition.paramC += value; break;
    }
}

} // namespace

void BattleAlter::Add(const AlterParam& item) {
    if (IsNumbericType(item.Type))
        AddTo(numerics_[item.Type], item.Correction, item.Value);
    else
        options_.TryAdd(item.Type, item.Option);
}

void BattleAlter::Remove(const AlterParam& item) {
    if (!IsNumbericType(item.Type))
        options_.Remove(item.Type);
    else if (BattleNumbericAddition* known = numerics_.Find(item.Type))
        AddTo(*known, item.Correction, -FP(item.Value));
}

std::optional<FieldOption> BattleAlter::GetOption(FieldType type) const {
    const FieldOption* option = options_.Find(type);
    return option ? std::optional(*option) : std::nullopt;
}

} // namespace battle
