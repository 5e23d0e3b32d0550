/*
 * Clicks on registered targets go through OnSwitchClick to OnSwitchCall, which switches the
 * wrapper on or off and remembers the one opened last in lastOnWrapper_. While a toggle is on,
 * listeners on the UI root wait for a tap elsewhere or a swipe, and BecomeIdle removes them again.
 * wrappers_ owns the registered toggles, while lastOnWrapper_ is only a weak reference. Each
 * change of state runs a callback that may call back into the manager, so the methods hold
 * references and loop over copies.
 */
#include "client/ui/common/SwitchManager.h"

#include "base/Logger.h"
#include "base/TypeName.h"
#include "platform/ui/Gesture.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client {

namespace {

constexpr std::string_view SwitchLogTag = "切换器";

bool IsTouchInside(const ui::Element* element) {
    const ui::Element* touched = ui::Root::Inst().TouchTarget();
    return touched && element && touched->IsInside(element);
}

bool IsTouchIgnored(const SwitchIgnoreList& ignoreList) {
    for (const auto& ignored : ignoreList) {
        if (!IsTouchInside(ignored.Get())) continue;
        GAME_LOG_T(SwitchLogTag, "{0} 被忽略", ignored->Name());
        return true;
    }
    return false;
}

} // namespace

// The callback is stored before Start, because a wrapper that starts on runs it there.
Ref<SwitchWrapper> SwitchWrapper::Create(ui::Element* target, ValueChanged onValueChanged, bool isOn,
                                         SwitchIgnoreList ignoreList) {
    const auto wrapper = Make<SwitchWrapper>();
    wrapper->OnValueChanged = std::move(onValueChanged);
    wrapper->Start(target, isOn, std::move(ignoreList));
    return wrapper;
}

Ref<SwitchWrapper> SwitchWrapper::Create(ui::Element* target, TargetValueChanged onTargetValueChanged, bool isOn,
                                         SwitchIgnoreList ignoreList) {
    const auto wrapper = Make<SwitchWrapper>();
    wrapper->OnTargetValueChanged = std::move(onTargetValueChanged);
    wrapper->Start(target, isOn, std::move(ignoreList));
    return wrapper;
}

void SwitchWrapper::Start(ui::Element* target, bool isOn, SwitchIgnoreList ignoreList) {
    Target = target;
    SetIsOn(isOn);
    // Checks isOn_ rather than the parameter, since the callback may already have switched the
    // wrapper off. OnSwitchCall then closes the previous toggle and records this one; its own
    // SetIsOn(true) changes nothing, so the callback doesn't run twice.
    if (isOn_) SwitchManager::Instance().OnSwitchCall(*this);
    IgnoreList = std::move(ignoreList);
}

void SwitchWrapper::SetIsOn(bool isOn) {
    // The new state is stored before the callback runs, so the callback sees it in IsOn, and
    // setting the same state again ends here without a second call.
    if (std::exchange(isOn_, isOn) == isOn) return;
    // The callback may drop the last other reference to this wrapper.
    const Ref<SwitchWrapper> keep(this);
    if (OnValueChanged)
        OnValueChanged(isOn);
    else if (OnTargetValueChanged)
        OnTargetValueChanged(Target.Get(), isOn);
}

SwitchManager::SwitchManager() = default;
SwitchManager::~SwitchManager() = default;

Subscription SwitchManager::Add(ui::Element* target, SwitchWrapper::ValueChanged onValueChanged,
                                SwitchIgnoreList ignoreList) {
    // InitAsSwitch keeps a wrapper that is already registered, so the old one has to go first,
    // with its callback told that it is off.
    RemoveSwitch(target, true);
    const auto wrapper = SwitchWrapper::Create(target, std::move(onValueChanged), false, std::move(ignoreList));
    InitAsSwitch(wrapper);
    return Subscription([weak = WeakRef<SwitchWrapper>(wrapper)] {
        if (!HasInstance() || !weak) return;
        const Ref<SwitchWrapper> own(weak.Get());
        // The handle removes only its own wrapper. If Add was called again for the same target,
        // dropping the first handle finds the second wrapper here and leaves it alone.
        if (Instance().Find(own->Target.Get()) == own.Get()) Instance().RemoveSwitch(own->Target.Get(), true);
    });
}

Maybe<SwitchWrapper> SwitchManager::Find(const ui::Element* target) const {
    for (const auto& wrapper : wrappers_)
        if (target && wrapper->Target.Get() == target) return wrapper.Get();
    return nullptr;
}

void SwitchManager::InitAsSwitch(Ref<SwitchWrapper> wrapper) {
    std::erase_if(wrappers_, [](const auto& one) { return !one->Target || one->Target->IsDisposed(); });
    ui::Element* target = wrapper->Target.Get();
    if (!target) return GAME_ERROR("未处理类型, type: null");
    // The handler captures nothing and looks the wrapper up by the sender, so it stays valid when
    // the target's wrapper is replaced.
    target->OnClick().Set([](ui::EventContext& context) { Instance().OnSwitchClick(context); });
    if (!Find(target)) return wrappers_.push_back(std::move(wrapper));
    GAME_LOG_T(SwitchLogTag, "已存在切换器, name: {0}, type: {1}, 如果要添加新的，先移除之前的", target->Name(),
               TypeName(typeid(*target)));
}

bool SwitchManager::RemoveSwitch(const ui::Element* target, bool reset) {
    // Holds the wrapper while its callback runs, as that callback may itself remove it from
    // wrappers_. The erase below goes by value, so it doesn't matter if the list has changed by
    // then.
    const Ref<SwitchWrapper> wrapper(Find(target).Get());
    if (!wrapper) return false;
    if (reset) wrapper->SetIsOn(false);
    std::erase(wrappers_, wrapper);
    return true;
}

void SwitchManager::OnSwitchClick(ui::EventContext& context) {
    ui::Element* sender = context.Sender();
    if (SwitchWrapper* wrapper = Find(sender)) return OnSwitchCall(*wrapper);
    GAME_ERROR("找不到切换器, name: {0}, type: {1}", sender->Name(), TypeName(typeid(*sender)));
}

// With A on, a tap on B switches A off, then B on, and makes B the last one. A second tap on B
// switches it off and leaves the manager idle, unless the touch is inside an ignored element.
void SwitchManager::OnSwitchCall(SwitchWrapper& wrapper) {
    const Ref<SwitchWrapper> keep(&wrapper);
    const Ref<SwitchWrapper> open(lastOnWrapper_.Get());
    // A toggle that its owner switched off needs one tap to open again, not two.
    if (open == keep && wrapper.IsOn()) {
        if (IsTouchIgnored(wrapper.IgnoreList) || IsTouchIgnored(ignoreList_)) return;
        wrapper.SetIsOn(false);
        return BecomeIdle();
    }
    // The old toggle closes before the new one opens, so their callbacks don't see both on.
    if (open) open->SetIsOn(false);
    wrapper.SetIsOn(true);
    lastOnWrapper_ = &wrapper;
    AddRootListeners();
}

// Unlike a tap or a swipe, this doesn't consult the ignore lists.
bool SwitchManager::SwitchOffIn(const ui::Element& window) {
    const Ref<SwitchWrapper> open(lastOnWrapper_.Get());
    if (!open || !open->IsOn() || !open->Target || !open->Target->IsInside(&window)) return false;
    open->SetIsOn(false);
    BecomeIdle();
    return true;
}

void SwitchManager::AddRootListeners() {
    ui::Root& root = ui::Root::Inst();
    // Must come before the new swipe is made: the subscription disposes whatever swipeGesture_
    // holds when it is cancelled, which would otherwise be the new gesture.
    rootListeners_.Cancel();
    root.OnClick().Add(Bind<&SwitchManager::OnRootClicked>(this));
    swipeGesture_ = Make<ui::Swipe>(&root);
    swipeGesture_->OnEnd().Add(Bind<&SwitchManager::SwitchOffUnlessIgnored>(this));
    rootListeners_ = Subscription([this, root = WeakRef<ui::Root>(&root)] {
        if (root) root->OnClick().Remove(Bind<&SwitchManager::OnRootClicked>(this));
        swipeGesture_->Dispose();
    });
}

void SwitchManager::BecomeIdle() {
    rootListeners_.Cancel();
    lastOnWrapper_ = nullptr;
}

void SwitchManager::OnRootClicked() {
    // A tap inside a registered target belongs to OnSwitchClick. Handling it here too could close
    // the toggle which that tap has just opened.
    const auto isClicked = [](const auto& wrapper) { return IsTouchInside(wrapper->Target.Get()); };
    if (std::ranges::none_of(wrappers_, isClicked)) SwitchOffUnlessIgnored();
}

void SwitchManager::SwitchOffUnlessIgnored() {
    if (IsTouchIgnored(ignoreList_)) return;
    const Ref<ui::Swipe> keep = swipeGesture_; // a callback may open another toggle while the swipe is being handled
    // Loops over a copy, because a callback may add or remove toggles.
    for (const auto& wrapper : std::vector(wrappers_))
        if (!IsTouchIgnored(wrapper->IgnoreList)) wrapper->SetIsOn(false);
    // Asked again after the callbacks: a toggle that its ignore list kept on, or that a callback
    // opened, still needs the root listeners.
    if (std::ranges::none_of(wrappers_, [](const auto& wrapper) { return wrapper->IsOn(); })) BecomeIdle();
}

} // namespace client
