// The base of every view: the state that the view manager needs, and the hooks to override. The game's views derive
// from FGUIBase, which adds the window; see docs/client.md.
//
//   OnShow, OnShowDone                     opened; the parameters are available
//   OnGetFocus, OnLoseFocus, OnResume      covered by another view, and back on top
//   OnCmd                                  for the commands in its VIEW line (Registry.h)
//   OnModelChangedEvent                    for the models in its row of data/framework/views.tsv
//   OnHide                                 closed; the same object may be shown again within 15 s
//
// An exception in a hook is logged and the view stays open, so that the player can leave it. Listeners, timers, tweens
// and tasks added to Shown() end when the view is closed.
#pragma once

#include "base/OwnerScope.h"
#include "base/Value.h"
#include "framework/mvc/BaseModel.h"
#include "framework/mvc/ViewCmd.h"
#include "framework/mvc/ViewDeclaration.h"

#include <optional>
#include <vector>

namespace framework {

using ViewParams = std::vector<base::Value>;

class UIBase : public base::Object {
public:
    int32_t ID = -1;

    virtual std::string Name() const;
    // Called once, before it is first shown.
    virtual void OnInitialize(const ViewAttribute& attribute) = 0;
    virtual void Show(ViewParams paramArr);
    virtual void ShowDone();
    virtual void Hide();
    virtual void Resume();
    virtual void DestroySelf();
    // Returns false if it consumed the key; true passes it to the window behind.
    virtual bool OnEscapeButtonDown() = 0;
    // Called when the client quits.
    virtual void OnDestroy() {}

    bool IsActive() const { return isActive_; }
    bool IsDestroyed() const { return isDestroyed_; }
    Group LayerGroup() const { return layer_.LayerGroup; }
    int32_t LayerOrder() const { return layer_.Order; }
    void SetLayer(framework::LayerOrder layer) { layer_ = layer; }
    void SetFocus(bool focus);
    void HandleCmd(const ViewCmd& cmd);
    void HandleModelEvent(const ModelEventArgs& args);
    const ViewParams& GetParams() const { return showParams_; }

protected:
    bool HasParams() const { return !showParams_.empty(); }
    // Returns false and sets the type's default if there is no parameter of exactly this type.
    template <class T>
    bool TryGetParam(int32_t index, T& value) const {
        if (index >= 0 && static_cast<size_t>(index) < showParams_.size())
            return showParams_[static_cast<size_t>(index)].TryGet(value);
        value = T();
        return false;
    }
    // Returns `def` for a missing or null parameter. A parameter of another type also logs an error.
    template <class T>
    T Param(int32_t index, T def = T()) const {
        if (T value; TryGetParam(index, value)) return value;
        ReportParamType(index, base::TypeName<T>());
        return def;
    }
    // Ends when the view is closed.
    base::OwnerScope& Shown() { return shown_; }

    virtual void OnCmd([[maybe_unused]] const ViewCmd& cmd) {}
    virtual void OnModelChangedEvent([[maybe_unused]] const ModelEventArgs& args) {}
    virtual void OnShow() {}
    virtual void OnShowDone() {}
    virtual void OnHide() {}
    virtual void OnResume() {}
    virtual void OnGetFocus() {}
    virtual void OnLoseFocus() {}

private:
    friend class UIManager;
    template <class Hook>
    void Call(const char* name, Hook hook);
    void ReportParamType(int32_t index, std::string_view expected) const;

    ViewParams showParams_;
    framework::LayerOrder layer_{Group::Common, 0};
    base::OwnerScope shown_;
    bool isShowing_ = false;
    bool isActive_ = false;
    bool isDestroyed_ = false;

    // Used by the view manager: an open view's listeners, and how long a closed view is kept.
    base::OwnerScope registrations_;
    std::optional<float> secondsToLive_;
};

} // namespace framework
