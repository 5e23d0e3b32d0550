// Opens and closes the client's views.
//
//   UIManager::Instance().Show<HeroStoryView>(hero->ID);      Param<int32_t>(0) in the view
//   UIManager::Instance().Close<HeroStoryView>();
//
// A forward declaration of the view's class is enough, except for GetUI. Where code chooses a view at run time, it uses
// the views' ids (ViewTable.h): UIID::GetID<HeroStoryView>().
//
// Ordinary views form a stack: the top one has the focus, and the one below resumes when it closes. Independent views
// are outside the stack. A closed view is cached for a while and reused as it is; then it is destroyed.
#pragma once

#include "framework/common/MonoSingleton.h"
#include "framework/mvc/UIBase.h"
#include "framework/mvc/ViewTable.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace framework {

class UIManager final : public MonoSingleton<UIManager> {
public:
    UIManager();
    ~UIManager() override;

    // Real seconds that a closed view is kept; 0: not at all.
    static inline float UIReleaseCD = 15;

    // A view that is on top already is left unchanged; one lower in the stack is closed and reopened. Logs and returns
    // null if the view doesn't exist or can't be created.
    template <class View, class... Args>
    base::Maybe<UIBase> Show(Args&&... args) {
        return Show(UIID::GetID<View>(), ViewParams{base::Value(std::forward<Args>(args))...});
    }
    base::Maybe<UIBase> Show(int32_t id, ViewParams paramArr = {});
    template <class View>
    void Close() {
        Close(UIID::GetID<View>());
    }
    void Close(int32_t id);
    template <class View>
    void CloseAndDestroyImmediately() {
        CloseAndDestroyImmediately(UIID::GetID<View>());
    }
    void CloseAndDestroyImmediately(int32_t id);
    // All views with this flag.
    void CloseAndDestroyImmediately(ViewFlags flag);

    // Independent views stay open.
    void CloseAllInStack(bool destroyImmediately);
    void CloseCurrentAllUIAboveHall();
    void CloseAllUiAboveHall();
    template <class View>
    void CloseAllUIAboveUI() {
        CloseAllUIAboveUI(UIID::GetID<View>());
    }
    void CloseAllUIAboveUI(int32_t id);
    // True while views are being closed in bulk; don't open new ones then.
    bool ClosingUI() const { return closing_ > 0; }

    // Finds open views only.
    template <class View>
    base::Maybe<View> GetUI() const {
        return GetUI<View>(UIID::GetID<View>());
    }
    base::Maybe<UIBase> GetUI(int32_t viewID) const;
    template <class T>
    base::Maybe<T> GetUI(int32_t viewID) const {
        UIBase* found = GetUI(viewID);
        T* view = dynamic_cast<T*>(found);
        if (found && !view)
            throw base::InvalidCastException(found->Name() + " is no " + std::string(base::TypeName<T>()));
        return view;
    }
    // Returns the topmost view of the stack that the filter accepts.
    base::Maybe<UIBase> PeekUI(const std::function<bool(const UIBase&)>& filter = nullptr) const;
    template <class View>
    bool IsOpen() const {
        return static_cast<bool>(GetUI(UIID::GetID<View>()));
    }
    // Unlike IsOpen, false until the view's OnShow has run.
    template <class View>
    bool IsShowing() const {
        return UIIsShowingByID(UIID::GetID<View>());
    }
    bool UIIsShowingByID(int32_t viewID) const;
    // Every view that was created and isn't destroyed, open or not.
    const std::vector<base::Ref<UIBase>>& PooledUIList() const { return pool_; }

    // Notifies the open views that declared the model's class.
    void NotifyModelChange(std::string_view eventID, BaseModel& model);

private:
    using Stack = std::vector<UIBase*>; // the top last
    struct Models;
    struct Closing;

    void OnLateUpdate() override;
    void OnUninitialize() override;

    base::Ref<UIBase> GetPooledUIByID(int32_t id) const;
    base::Ref<UIBase> CreateUI(int32_t id);
    UIBase* Top() const { return stack_.empty() ? nullptr : stack_.back(); }
    bool IsOpen(const UIBase* view) const;
    void OpenUI(UIBase& view, ViewParams params);
    void RegisterCmd(UIBase& view);
    void RegisterModel(UIBase& view);
    void Remove(UIBase& view, bool destroyNow);
    void HandleResume();
    void CloseAbove(int32_t id);
    void Destroy(const base::Ref<UIBase>& view);

    Stack stack_;
    Stack independentList_;
    std::vector<base::Ref<UIBase>> pool_;
    std::vector<base::Ref<UIBase>> destroyed_; // kept until the frame ends, since a view may destroy itself
    std::unique_ptr<Models> modelRegistered_;
    int closing_ = 0;
};

} // namespace framework
