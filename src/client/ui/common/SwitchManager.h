// Buttons that open something small, such as a tip or a drop-down, which closes again on a tap elsewhere or a swipe.
// At most one toggle of the client is on at a time.
//
//   Shown().Add(SwitchManager::Instance().Add(main_->m_BtnHelp, [this](bool isOn) { tip_->SetVisible(isOn); }));
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"
#include "platform/ui/Event.h"

#include <vector>

namespace platform::ui {
class Swipe;
}

namespace client {

// Taps inside these elements don't switch a toggle off.
using SwitchIgnoreList = std::vector<WeakRef<ui::Element>>;

class SwitchWrapper final : public Object {
public:
    using ValueChanged = Delegate<void(bool isOn)>;
    using TargetValueChanged = Delegate<void(ui::Element* target, bool isOn)>;

    // A wrapper that starts on runs its callback and becomes the open toggle. Neither form registers the wrapper.
    static Ref<SwitchWrapper> Create(ui::Element* target, ValueChanged onValueChanged, bool isOn = false,
                                     SwitchIgnoreList ignoreList = {});
    static Ref<SwitchWrapper> Create(ui::Element* target, TargetValueChanged onTargetValueChanged, bool isOn = false,
                                     SwitchIgnoreList ignoreList = {});

    bool IsOn() const { return isOn_; }
    void SetIsOn(bool isOn);

    WeakRef<ui::Element> Target;
    SwitchIgnoreList IgnoreList;
    ValueChanged OnValueChanged;
    TargetValueChanged OnTargetValueChanged;

private:
    void Start(ui::Element* target, bool isOn, SwitchIgnoreList ignoreList);

    bool isOn_ = false;
};

class SwitchManager final : public engine::Singleton<SwitchManager, engine::InClient> {
public:
    SwitchManager();
    ~SwitchManager() override;

    // Registers a toggle that is off. Dropping the handle switches it off and removes it.
    [[nodiscard]] Subscription Add(ui::Element* target, SwitchWrapper::ValueChanged onValueChanged,
                                   SwitchIgnoreList ignoreList = {});
    // Replaces the target's click handlers. A target that is already registered keeps its first wrapper.
    void InitAsSwitch(Ref<SwitchWrapper> wrapper);
    // With `reset` the toggle is switched off first. Returns false if the target wasn't registered.
    bool RemoveSwitch(const ui::Element* target, bool reset);
    Maybe<SwitchWrapper> Find(const ui::Element* target) const;

    void InitGlobalIgnoreList(SwitchIgnoreList ignoreList) { ignoreList_ = std::move(ignoreList); }
    void RemoveGlobalIgnoreList() { ignoreList_.clear(); }

    // Closes what a button in the window has opened. Returns false if nothing is open.
    bool SwitchOffIn(const ui::Element& window);

    // What a click on the wrapper's target does.
    void OnSwitchCall(SwitchWrapper& wrapper);

private:
    void OnSwitchClick(ui::EventContext& context);
    void OnRootClicked();
    void SwitchOffUnlessIgnored();
    void AddRootListeners();
    void BecomeIdle();

    std::vector<Ref<SwitchWrapper>> wrappers_;
    WeakRef<SwitchWrapper> lastOnWrapper_;
    SwitchIgnoreList ignoreList_;
    Ref<ui::Swipe> swipeGesture_;
    Subscription rootListeners_;
};

} // namespace client
