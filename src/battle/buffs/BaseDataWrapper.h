// The numbers of a skill or a buff are never read from its record alone: affixes, relics and altering buffs correct
// them. A wrapper is the record with all that corrects it for one skill or buff. This is what the wrappers of both
// share: the alterations given to this one alone.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"
#include "config/records/AlterParam.h"

#include <span>
#include <vector>

namespace battle {

struct AlterContext;
struct BattleNumbericAddition;

class BaseDataWrapper {
public:
    void AddAlter(int32_t alterID) { alters_.push_back(alterID); }
    void AddAlters(std::span<const int32_t> alters) { alters_.insert(alters_.end(), alters.begin(), alters.end()); }
    void AddCustomParam(const AlterParam& param) { customParams_.push_back(param); }
    const std::vector<int32_t>& GetAlters() const { return alters_; }

protected:
    BaseDataWrapper() = default;
    ~BaseDataWrapper() = default;

    // Adds its own alterations of a number to those of others.
    void ComputeAddition(BattleNumbericAddition& addition, FieldType fieldType, int32_t relicCount,
                         const AlterContext& context) const;
    bool HasToggle(FieldType fieldType, FieldOption option, OptionSwitch& optionSwitch) const;
    size_t OwnCount() const { return alters_.size() + customParams_.size(); }

private:
    std::vector<int32_t> alters_;
    std::vector<AlterParam> customParams_;
};

} // namespace battle
