// The base of the items that ascend and can be morphed: weapons and skill stones.
#pragma once

#include "client/features/heroes/morph/MorphData.h"
#include "client/features/items/stuff/IconStuff.h"

namespace client {

class IMorphable : public IconStuff {
public:
    // The row of its ascension table. For an owned item, change it through OwnedItems::SetAscendID.
    int32_t AscendID = 0;

    const client::MorphData& MorphData() const { return morphData_; }
    int32_t MorphID() const { return morphData_.ID(); }
    int32_t MorphLv() const { return morphData_.Lv; }
    void SetMorphLv(int32_t lv) { morphData_.Lv = lv; }
    bool IsMorphed() const { return morphData_.IsMorphed(); }
    // It has a morph and is ascended far enough.
    bool UnlockMorph() const;
    // The next level is open and affordable.
    bool CanMorph() const;
    // How far its ascension lets it morph: each active affix opens one level.
    virtual int32_t OpenMorphLevels() const = 0;
    // The special mark of a morphed item. StuffData::ShowS stays false for these items.
    bool ShowMorphS() const { return UnlockMorph() && MorphLv() > 0; }

    // For another player's item: the character level that caps its level. 0 is the local player.
    void SetOwnerCharacterLv(int32_t lv) { ownerCharacterLv_ = lv; }

protected:
    using IconStuff::IconStuff;

    client::MorphData morphData_;
    int32_t ownerCharacterLv_ = 0;
};

} // namespace client
