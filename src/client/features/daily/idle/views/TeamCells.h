// The idle team: its slots, and the heroes and weapons to choose from.
#pragma once

#include "base/Subscription.h"
#include "client/features/daily/idle/AfkModel.h"
#include "ui/AfkSystem.h"

namespace platform::ui::AfkSystem {

class UI_AfkSlot : public UI_AfkSlotBase {
public:
    // `index` is the place in the list.
    void Refresh(const Ref<client::AfkSlot>& slot, int index);
    const Ref<client::AfkSlot>& AfkSlot() const { return slot_; }

private:
    Ref<client::AfkSlot> slot_;
};

// What can be done with the hero of a slot.
class UI_DispatchInfo : public UI_DispatchInfoBase {
public:
    void Refresh(const Ref<client::AfkSlot>& slot);

private:
    void OnBtnRecallClick();

    Ref<client::AfkSlot> afkSlot_;
};

class UI_DispatchCom : public UI_DispatchComBase {
public:
    void Init(config::AfkTeamType type);
    void UnInit();
    void RefreshData();
    void RefreshView();
    // The team's bonus, as a fraction.
    double CurRate() const { return curRate_; }

private:
    void RefreshList();
    void ShowInfo(UI_AfkSlot& cell, bool isOn);
    void PlaceInfo(const Element& anchor, bool isVertical);

    std::vector<Ref<client::AfkSlot>> slots_;
    double curRate_ = 0;
    WeakRef<UI_AfkSlot> currentSelectedSlot_;
    std::vector<base::Subscription> switches_;
};

class UI_DispatchItem : public UI_DispatchItemBase {
public:
    void Refresh(const Ref<client::StuffData>& stuffData, config::AfkTeamType type, base::Action onClickCall);
    bool IsDispatching() const { return isDispatching_; }

private:
    bool isDispatching_ = false;
};

} // namespace platform::ui::AfkSystem
