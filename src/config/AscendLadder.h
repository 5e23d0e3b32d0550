// The ascension steps of weapons, skill stones and retinues: one table of rows with ascending ids. A row has the price
// of the step to the next row.
//
//   const AscendLadder ladder(config->WeaponAscend);
//   if (!ladder.IsTop(weapon.ascendID)) Pay(ladder.Find(weapon.ascendID)->NeedNum);
#pragma once

#include "base/Object.h"
#include "config/List.h"

namespace config {

enum class Quality : int32_t;

template <class Row>
class AscendLadder {
public:
    explicit AscendLadder(List<Row> rows) : rows_(rows) {}

    base::Maybe<const Row> Find(int32_t ascendID) const {
        for (const Row& row : rows_)
            if (row.ID == ascendID) return &row;
        return nullptr;
    }
    // Returns null at the top.
    base::Maybe<const Row> Next(int32_t ascendID) const { return IsTop(ascendID) ? nullptr : Find(ascendID + 1); }
    bool IsTop(int32_t ascendID) const { return rows_.empty() || ascendID >= rows_[rows_.Count() - 1].ID; }
    // Returns the first step of a quality, to which a reset goes back.
    base::Maybe<const Row> FirstOf(Quality quality) const {
        const Row* first = nullptr;
        for (const Row& row : rows_)
            if (row.Quality == quality && (!first || row.Level < first->Level)) first = &row;
        return first;
    }

private:
    List<Row> rows_;
};

} // namespace config
