// The base of every window. It opens the component that the view's row in data/framework/views.tsv names, holds its UI
// packages and provides the behaviour that all windows share.
//
//   class ClubView : public FGUIBase {
//       void OnBind(ui::Component& pane) override {
//           main_ = pane.As<ui::Club::UI_ClubMain>();
//           main_->m_BtnClose->OnClick().Set(Bind<&ClubView::CloseSelf>(this));
//       }
//       void OnShow() override { ... }
//       Maybe<ui::Club::UI_ClubMain> main_;
//   };
//
// Children with these names have the same meaning in every window:
//   BlackBackground   a tap on it closes the window
//   FrameClose        the close button that a frame adds; it does what a tap on BlackBackground does
//   Blur              the screen behind is blurred
//   topbar            the top bar of a run's rooms
//   a UI_TopBar or UI_TopBarCom of any name is TopBar(), where the player's currencies stand
// Transitions and controllers with "guide" in their names belong to the tutorial. A pane's custom data "notch=a|b"
// moves the children a and b below the screen's cut-out; "notchSub=Package-Item" applies the custom data of the child
// made from that item.
#pragma once

#include "client/Names.h"
#include "framework/mvc/UIBase.h"
#include "platform/ui/Window.h"

#include <string>
#include <string_view>

namespace platform {
class Picture;
}
namespace platform::ui::General {
class UI_TopBarCom;
}

namespace client {

class FGUIBase : public UIBase {
public:
    class BaseWindow final : public platform::ui::Window {
    public:
        explicit BaseWindow(FGUIBase& view) : view_(&view) {}
        Maybe<FGUIBase> BaseView() const { return view_.Get(); }
        // Sizes the window to its design width and the screen's height.
        void HandleScreenSize();
        // Does the same if the screen's size has changed.
        void FollowScreen();
        void Dispose() override;

    private:
        void OnInit() override;
        void OnWindowHidden() override;
        WeakRef<FGUIBase> view_;
        Vector2 screen_; // the size that the window was last fitted to
    };

    FGUIBase();
    ~FGUIBase() override;

    void OnInitialize(const ViewAttribute& attribute) override;
    void Show(ViewParams params) override;
    void ShowDone() override;
    void Hide() override;
    void Resume() override;
    void DestroySelf() override;
    // Closes the window.
    bool OnEscapeButtonDown() override;
    virtual void CloseSelf();

    Maybe<BaseWindow> Win() const { return win_.Get(); }
    // Null if the package or the component is missing.
    Maybe<platform::ui::Component> ContentPanel() const;
    Maybe<platform::ui::General::UI_TopBarCom> TopBar() const { return topBar_; }
    // For windows that load their content: the top bar is the first one among the component's children, or none.
    void FindTopBar(const platform::ui::Component& content);
    const std::string& PackageName() const { return packageName_; }
    const std::string& ComponentName() const { return componentName_; }
    // "Package/Component": the tutorial's name for the view.
    std::string PkgAndCom() const { return packageName_ + "/" + componentName_; }

    void ShowWindow();
    void HideWindow();
    // Sets the children "text" and "img", if the window has them.
    void SetDefaultText(int32_t localizeID);
    void SetDefaultText(std::string_view text);
    void SetDefaultImg(std::string_view imgName);

    // Applies the cut-out settings of the component's custom data.
    static void ApplyNotchSettings(ui::Component& component);
    static void ParseNotchSetting(platform::ui::Component& component, std::string_view notchCode);
    static void ApplyNotch(platform::ui::Component& component, std::string_view notchChildren);
    static void ApplySubNotch(platform::ui::Component& component, std::string_view subChildren);

protected:
    // Called once, when the component has been created, and before it is destroyed.
    virtual void OnBind([[maybe_unused]] platform::ui::Component& pane) {}
    virtual void OnUnbind() {}

    virtual void TriggerGuideOnShow();
    virtual void TriggerGuideOnResume();
    virtual void SetGuideConditionValue();
    virtual void TryShowBlur();

private:
    void BindSharedChildren(platform::ui::Component& pane);
    void BindRoomTopBar(platform::ui::Component& pane);
    void UnbindSharedChildren(platform::ui::Component& pane);
    void ShowRoomTopBar();
    void AddDependencies();
    void RemoveDependencies();
    void TryCloseBlur();

    Ref<BaseWindow> win_;
    std::string packageName_;
    std::string componentName_;
    bool hasBlur_ = false;
    Ref<Picture> behind_; // a picture of the screen from when the window was shown
    Maybe<platform::ui::General::UI_TopBarCom> topBar_;
};

} // namespace client
