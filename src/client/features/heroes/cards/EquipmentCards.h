// The cards of a piece of equipment, and their rows.
#pragma once

#include "client/features/heroes/equipment/EquipData.h"
#include "ui/General.h"

namespace client {

class FixedEquipData;

// One row for each step of the suit. Those that `pieces` reach are lit. Returns false for a suit without steps.
bool FillSuitAffixes(ui::List* list, int32_t suitID, int32_t pieces);

} // namespace client

namespace platform::ui::General {

class UI_EquipmentPropertyItem : public UI_EquipmentPropertyItemBase {
public:
    void Refresh(bool isBaseAttr, config::Attribute attribute, std::string displayValue, int32_t strengthenCount);
};

class UI_EquipmentSuitAffixItem : public UI_EquipmentSuitAffixItemBase {
public:
    void Refresh(bool isBright, int32_t pieceCount, std::string affixText);
};

// Read-only.
class UI_EquipmentPreviewPopup : public UI_EquipmentPreviewPopupBase {
public:
    void Refresh(client::EquipData& piece);
    void Refresh(client::FixedEquipData& piece);
};

class UI_EquipmentPopupItem : public UI_EquipmentPopupItemBase {
public:
    // `isInEquipment` adds the buttons that dress the hero who is selected on the hero screen. `shaking` draws the eye
    // to the lock.
    void Refresh(client::EquipData& piece, bool isInEquipment, bool shaking);
    void Refresh(client::FixedEquipData& piece);
    Maybe<client::EquipData> Equip() const { return piece_.Get(); }

protected:
    void OnConstruct() override;

private:
    void RefreshForSuit();
    void RefreshForBtnMuMultiple();
    void OnLockChangeClick();
    void OnClickStrengthenCallback();
    void OnClickDetachCallback();
    void OpenBag();
    void TakeFrom(int32_t wearerID);

    Ref<client::EquipData> piece_;
    int32_t heroID_ = 0;
    bool isInEquipment_ = false;
};

} // namespace platform::ui::General
