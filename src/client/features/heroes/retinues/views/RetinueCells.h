// The cells of the retinue screens: the slots of the line-up, and the cards from which a slot is filled.
#pragma once

#include "client/features/heroes/retinues/RetinueBase.h"
#include "ui/Retinue.h"

namespace platform::ui::Retinue {

// An attribute with its rates in a fight and as support.
class UI_ComRetinueAttr : public UI_ComRetinueAttrBase {
public:
    void Refresh(const client::RetinueAttr& attr);
};

class UI_ComRetinueSlot : public UI_ComRetinueSlotBase {
public:
    // A tap shows the retinue, or offers those that fit into the empty slot.
    void Refresh(client::RetinueBase* retinue, int32_t modifyIndex, bool showBtnReset);
};

class UI_ComRetinueSlotDetail : public UI_ComRetinueSlotDetailBase {
public:
    void Refresh(int32_t affixesID, std::string_view iconUrl, bool isFight);
};

// A retinue offered for the slot `modifyIndex`.
class UI_ComRetinueSelector : public UI_ComRetinueSelectorBase {
public:
    enum class State : int32_t { None, HoldsSlot, CanFill, CanReplace };

    void Refresh(client::RetinueBase& retinue, int32_t modifyIndex, State state);

private:
    void RequestFight();

    Ref<client::RetinueBase> data_;
    int32_t modifyIndex_ = 0;
};

// The retinue that holds the slot now.
class UI_ComMainRetinueSelector : public UI_ComMainRetinueSelectorBase {
public:
    void Refresh(client::RetinueBase& retinue, int32_t modifyIndex);
};

} // namespace platform::ui::Retinue
