// The relic cards that the player owns. A card with a negative priority goes into runs but is never listed.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/items/stuff/CardRelicData.h"
#include "framework/mvc/BaseModel.h"

#include <vector>

namespace client {

class CardRelicModel final : public BaseModel {
public:
    using Cards = std::vector<Ref<CardRelicData>>;

    void InitWith(const std::vector<int32_t>& ownedIDs);
    void Reset() override { ownCards_.clear(); }

    bool Has(int32_t id) const { return ownCards_.Contains(id); }
    // Returns false if the card is already owned.
    bool Add(int32_t id);
    void View(int32_t id);

    // The owned cards themselves.
    Cards GetAvailableList() const;
    // New records of the cards that aren't owned, in table order.
    Cards GetUnavailableList() const;
    // All owned ids, in the server's order.
    std::vector<int32_t> GenBattleCards() const;
    // The owned card or a new record; null for an id without a row.
    Ref<CardRelicData> GetRelicCardByID(int32_t id) const;

private:
    OrderedMap<int32_t, Ref<CardRelicData>> ownCards_;
};

} // namespace client
