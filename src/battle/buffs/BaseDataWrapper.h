// The numbers of a skill or buff aren't read from its record directly, because affixes, relics and buffs alter them. A
// data wrapper combines the record with all alterations for one skill or buff. This base class stores the alterations
// that were added to this one alone.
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

    // Adds this object's own alterations of a field to `addition`.
    void ComputeAddition(BattleNumbericAddition& addition, FieldType fieldType, int32_t relicCount,
                         const AlterContext& context) const;
    bool HasToggle(FieldType fieldType, FieldOption option, OptionSwitch& optionSwitch) const;
    size_t OwnCount() const { return alters_.size() + customParams_.size(); }

private:
    std::vector<int32_t> alters_;
    std::vector<AlterParam> customParams_;
};

} // namespace battle
