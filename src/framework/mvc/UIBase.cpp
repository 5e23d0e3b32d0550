/*
 * Runs a view's hooks and tracks whether it is active. Each hook goes through Call, so an
 * exception is logged under the view's name and the steps after the hook still run. Commands and
 * model events reach a view only between the end of OnShow and the start of Hide.
 */
#include "framework/mvc/UIBase.h"

#include "base/EngineLog.h"
#include "base/Text.h"

namespace framework {

template <class Hook>
void UIBase::Call(const char* name, Hook hook) {
    try {
        hook();
    } catch (...) {
        base::EngineLog::CurrentException(Name() + "." + name);
    }
}

std::string UIBase::Name() const {
    return base::TypeName(typeid(*this));
}

void UIBase::ReportParamType(int32_t index, std::string_view expected) const {
    if (index < 0 || static_cast<size_t>(index) >= showParams_.size()) return;
    // A missing or null parameter is normal and stays silent.
    if (const base::Value& param = showParams_[static_cast<size_t>(index)])
        base::EngineLog::Error(
            base::Format("{0}: parameter {1} is {2}, but is read as {3}", Name(), index, param.TypeText(), expected));
}

void UIBase::Show(ViewParams paramArr) {
    showParams_ = std::move(paramArr);
    isShowing_ = true;
    Call("OnShow", [this] { OnShow(); });
    // Hide clears isShowing_, so a view closed in its own OnShow ends up inactive here.
    isActive_ = std::exchange(isShowing_, false); // unless it closed itself
}

void UIBase::ShowDone() {
    Call("OnShowDone", [this] { OnShowDone(); });
}

void UIBase::Hide() {
    isShowing_ = false;
    isActive_ = false;
    Call("OnHide", [this] { OnHide(); });
    // Ended after OnHide, so that the hook can still use what was added to Shown().
    shown_.End();
}

void UIBase::Resume() {
    Call("OnResume", [this] { OnResume(); });
}

void UIBase::DestroySelf() {
    isDestroyed_ = true;
    showParams_.clear();
}

void UIBase::SetFocus(bool focus) {
    if (focus)
        Call("OnGetFocus", [this] { OnGetFocus(); });
    else
        Call("OnLoseFocus", [this] { OnLoseFocus(); });
}

// These ignore views that were closed meanwhile.
void UIBase::HandleCmd(const ViewCmd& cmd) {
    if (isActive_) Call("OnCmd", [&] { OnCmd(cmd); });
}
void UIBase::HandleModelEvent(const ModelEventArgs& args) {
    if (isActive_) Call("OnModelChangedEvent", [&] { OnModelChangedEvent(args); });
}

} // namespace framework
