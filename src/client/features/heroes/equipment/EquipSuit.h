// How many pieces of one suit a hero wears, and which of the suit's affixes that activates.
#pragma once

#include "base/Object.h"

#include <cstdint>
#include <vector>

namespace config {
struct AffixesDefine;
struct EquipSuitDefine;
} // namespace config

namespace client {

class EquipSuit {
public:
    explicit EquipSuit(int32_t id, int32_t number = 0) : id_(id), number_(number) {}

    int32_t ID() const { return id_; }
    int32_t Number() const { return number_; }
    void AddNumber() { number_++; }
    void ReduceNumber() { number_ -= number_ > 0 ? 1 : 0; }

    // Null for a suit without a row, which has no affixes.
    base::Maybe<const config::EquipSuitDefine> GetCurrentEquipSuitDefine() const;
    // One for each threshold; null where the affix has no row.
    std::vector<base::Maybe<const config::AffixesDefine>> AffixesDefines() const;
    // The ids of the thresholds that are reached.
    std::vector<int32_t> ActivatedAffixes() const;
    bool Activated() const { return !ActivatedAffixes().empty(); }

private:
    int32_t id_;
    int32_t number_;
};

} // namespace client
