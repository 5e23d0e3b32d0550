#include "client/ui/common/FGUIBase.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Split.h"
#include "base/Text.h"
#include "client/features/items/topbar/views/TopBar.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/services/AppConst.h"
#include "client/services/UIPackageManager.h"
#include "client/ui/battle/rooms/RoomTopBar.h"
#include "client/ui/common/BlurEffectView.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/WindowEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"
#include "framework/mvc/ViewCmd.h"
#include "framework/mvc/ViewTable.h"
#include "platform/draw/Picture.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Package.h"
#include "platform/ui/Relations.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"
#include "platform/ui/Transition.h"
#include "ui/General.h"

namespace client {

namespace {

void TriggerGuide() {
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

Maybe<ui::BattleInside::UI_RoomTopBar> RoomTopBarOf(const ui::Component* pane) {
    return pane ? pane->GetChild<ui::BattleInside::UI_RoomTopBar>("topbar") : nullptr;
}

// The settings in a component's custom data, with white space removed.
std::vector<std::string> SettingsOf(const ui::Component& component) {
    std::string data = component.CustomData();
    std::erase_if(data, [](char letter) { return std::string_view("\n\r\t ").find(letter) != std::string_view::npos; });
    const std::vector<std::string_view> settings = Split(data, ";");
    return {settings.begin(), settings.end()};
}

} // namespace

void FGUIBase::BaseWindow::OnInit() {
    const Ref<FGUIBase> view(view_.Get());
    const Ref<ui::Component> pane = ui::Package::Create(view->packageName_, view->componentName_);
    if (!pane) {
        EngineLog::Error("创建contentPane失败, pkgName: " + view->packageName_ +
                         ", componentName: " + view->componentName_);
        return;
    }
    SetContentPane(pane);
    HandleScreenSize();
    SetPivot({0.5f, 0.5f}, false);
    // The player can resize the game's window
    Relations().Add(nullptr, {.own = ui::Edge::Middle, .to = ui::Edge::Middle});
    Relations().Add(nullptr, {.isVertical = true, .own = ui::Edge::Size});
    view->BindSharedChildren(*pane);
    view->OnBind(*pane);
    view->BindRoomTopBar(*pane);
}

void FGUIBase::BaseWindow::HandleScreenSize() {
    const ui::Root& root = ui::Root::Inst();
    screen_ = root.Size();
    const float width = ContentPane()->DesignSize().x;
    SetSize(width, root.Height());
    SetTopLeft({static_cast<float>((static_cast<int>(root.Width()) - static_cast<int>(width)) / 2), 0});
}

// A hidden window stops following the screen's size.
void FGUIBase::BaseWindow::OnWindowHidden() {
    screen_ = ui::Root::Inst().Size();
}

void FGUIBase::BaseWindow::FollowScreen() {
    if (ContentPane() && screen_ != ui::Root::Inst().Size()) HandleScreenSize();
}

void FGUIBase::BaseWindow::Dispose() {
    if (IsDisposed()) return;
    if (FGUIBase* view = view_.Get(); view && ContentPane()) {
        view->OnUnbind();
        view->UnbindSharedChildren(*ContentPane());
    }
    Window::Dispose();
}

FGUIBase::FGUIBase() = default;

FGUIBase::~FGUIBase() {
    if (win_) win_->Dispose();
}

void FGUIBase::OnInitialize(const ViewAttribute& attribute) {
    packageName_ = attribute.PackageName;
    componentName_ = attribute.ComponentName;
    win_ = Make<BaseWindow>(*this);
    AddDependencies();
    try {
        ShowWindow();
    } catch (...) { // a half-opened window would cover the others permanently
        DestroySelf();
        throw;
    }
}

void FGUIBase::AddDependencies() {
    UIPackageManager& packages = UIPackageManager::Instance();
    packages.AddPackageWithDependency(packageName_);
    packages.TryAddManualDependencyPackage(packageName_);
    packages.TryAddManualDependencyPackage(PkgAndCom());
}

void FGUIBase::RemoveDependencies() {
    UIPackageManager& packages = UIPackageManager::Instance();
    packages.TryRemoveManualDependencyPackage(PkgAndCom());
    packages.TryRemoveManualDependencyPackage(packageName_);
    packages.RemovePackageWithDependency(packageName_);
}

Maybe<ui::Component> FGUIBase::ContentPanel() const {
    return win_ ? win_->ContentPane() : nullptr;
}

void FGUIBase::ShowWindow() {
    if (!win_ || win_->IsShowing()) return;
    win_->Show();
    win_->FollowScreen();
}

void FGUIBase::HideWindow() {
    if (win_ && win_->IsShowing()) win_->Hide();
}

void FGUIBase::Show(ViewParams params) {
    if (IsActive()) return;
    ShowWindow();
    FGUIHelper::HandleOrder(*this);
    ShowRoomTopBar();
    UIBase::Show(std::move(params));
    if (!IsActive() || UIID::HasFlag(ID, ViewFlags::Independent)) return;
    if (const ui::Component* pane = ContentPanel()) FGUIHelper::ResetControllerOnShow(*pane);
    TriggerGuideOnShow();
}

void FGUIBase::ShowDone() {
    UIBase::ShowDone();
    if (!IsActive() || !hasBlur_) return;
    TryShowBlur();
    Shown().Add(EventDispatcher::Listen(UICMD::RefreshBlurWnd, [this](const ViewCmd&) {
        if (FGUIHelper::GetTopUI(*this, false, false).Get() != this) return;
        TryCloseBlur(); // what is behind was changing under the loading screen or the transition
        TryShowBlur();
    }));
}

void FGUIBase::Hide() {
    TryCloseBlur();
    HideWindow();
    UIBase::Hide();
}

void FGUIBase::Resume() {
    UIBase::Resume();
    if (!IsActive() || UIID::HasFlag(ID, ViewFlags::Independent)) return;
    SetGuideConditionValue();
    TriggerGuideOnResume();
    TryShowBlur();
}

void FGUIBase::DestroySelf() {
    if (win_) win_->Dispose();
    RemoveDependencies();
    UIBase::DestroySelf();
}

void FGUIBase::CloseSelf() {
    UIManager::Instance().Close(ID);
}

bool FGUIBase::OnEscapeButtonDown() {
    CloseSelf();
    return false;
}

void FGUIBase::BindSharedChildren(ui::Component& pane) {
    if (ui::Element* background = pane.GetChild("BlackBackground"))
        background->OnClick().Add(Bind<&FGUIBase::CloseSelf>(this));
    if (ui::Element* close = pane.GetChild("FrameClose"))
        close->OnClick().Set(Bind(this, [this] {
            if (ui::Element* background = ContentPanel()->GetChild("BlackBackground"))
                background->FireClick();
            else
                CloseSelf();
        }));
    hasBlur_ = pane.GetChild("Blur") != nullptr;
    for (const auto& transition : pane.Transitions())
        if (FGUIHelper::BelongsToGuide(transition->Name())) transition->TrySetHook("UIChanged", &TriggerGuide);
    FindTopBar(pane);
}

void FGUIBase::FindTopBar(const ui::Component& content) {
    topBar_ = nullptr;
    for (const auto& child : content.Children()) {
        if (const auto bar = child->As<ui::General::UI_TopBar>())
            topBar_ = bar->m_TopBarCom;
        else if (const auto com = child->As<ui::General::UI_TopBarCom>())
            topBar_ = com;
        else
            continue;
        GAME_LOG_T("顶部栏", "{0}找到了一个TopBarCom组件", componentName_);
        return;
    }
}

void FGUIBase::UnbindSharedChildren(ui::Component& pane) {
    if (ui::Element* background = pane.GetChild("BlackBackground"))
        background->OnClick().Remove(Bind<&FGUIBase::CloseSelf>(this));
    topBar_ = nullptr;
    if (const auto bar = RoomTopBarOf(&pane)) bar->OnUnBind();
}

void FGUIBase::BindRoomTopBar(ui::Component& pane) {
    if (const auto bar = RoomTopBarOf(&pane)) bar->OnBind(UIID::GetMeta(ID)->Name);
    for (const std::string& setting : SettingsOf(pane))
        if (!setting.starts_with("notch"))
            EngineLog::Error("未定义自定义数据配置: " + setting);
        else if (AppConst::NotchHeight() > 0)
            ParseNotchSetting(pane, setting);
}

void FGUIBase::ShowRoomTopBar() {
    try {
        if (const auto bar = RoomTopBarOf(ContentPanel())) bar->OnShow();
    } catch (...) {
        EngineLog::CurrentException(Name() + ".topbar");
    }
}

void FGUIBase::ApplyNotchSettings(ui::Component& component) {
    if (AppConst::NotchHeight() <= 0) return;
    for (const std::string& setting : SettingsOf(component))
        if (setting.starts_with("notch")) ParseNotchSetting(component, setting);
}

void FGUIBase::ParseNotchSetting(ui::Component& component, std::string_view notchCode) {
    const size_t equals = std::min(notchCode.find('='), notchCode.size());
    const std::string_view method = notchCode.substr(0, equals);
    const std::string_view argument = notchCode.substr(std::min(equals + 1, notchCode.size()));
    if (method == "notch")
        ApplyNotch(component, argument);
    else if (method == "notchSub")
        ApplySubNotch(component, argument);
    else
        EngineLog::Error("未定义刘海设置方法, 组件名: " + component.Name() + ", 刘海配置: " + std::string(notchCode));
}

void FGUIBase::ApplyNotch(ui::Component& component, std::string_view notchChildren) {
    for (const std::string_view name : Split(notchChildren, "|")) {
        const std::string place = UiComponentExtension::PkgAndComName(&component) + "/" + std::string(name);
        if (ui::Element* child = component.GetChild(name)) {
            child->SetY(child->Y() + AppConst::NotchHeight());
            GAME_LOG_T("适配刘海", "组件: {0}", place);
        } else {
            EngineLog::Warning("【设置刘海适配】找不到子组件: " + place);
        }
    }
}

void FGUIBase::ApplySubNotch(ui::Component& component, std::string_view subChildren) {
    for (const std::string_view name : Split(subChildren, "|")) {
        const std::vector<std::string_view> item = Split(name, "-");
        const std::string url = item.size() == 2 ? ui::Package::ItemUrl(item[0], item[1]) : "";
        ui::Element* found = UiComponentExtension::GetChildRecursionByURL(component, url, false);
        ui::Component* part = found ? found->AsComponent() : nullptr;
        if (!part) {
            EngineLog::Warning("【设置刘海适配】找不到子组件：" + std::string(subChildren));
            continue;
        }
        for (const std::string& setting : SettingsOf(*part)) ParseNotchSetting(*part, setting);
    }
}

void FGUIBase::TriggerGuideOnShow() {
    SetGuideConditionValue();
    TriggerGuide();
}

void FGUIBase::TriggerGuideOnResume() {
    TriggerGuide();
}

void FGUIBase::SetGuideConditionValue() {
    if (FGUIHelper::GetTopUI(*this, false, false).Get() != this) return;
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::UIShow, PkgAndCom());
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::UIComponentShow, PkgAndCom());
}

void FGUIBase::TryShowBlur() {
    ui::Component* pane = ContentPanel();
    if (!hasBlur_ || !pane || pane->IsDisposed()) return;
    ui::Root& root = ui::Root::Inst();
    if (behind_ && !BlurEffectView::FitsScreen(*behind_)) TryCloseBlur();
    if (!behind_) { // without the window itself and what is above it
        std::vector<std::pair<Ref<ui::Element>, float>> above;
        for (int i = root.GetChildIndex(win_); i < root.NumChildren(); i++) {
            const Ref<ui::Element> one(root.GetChildAt(i));
            above.emplace_back(one, one->Alpha());
            one->SetAlpha(0);
        }
        behind_ = root.Capture(BlurEffectView::CaptureScale);
        for (const auto& [one, alpha] : above) one->SetAlpha(alpha);
    }
    const BlurEffectView* blur = BlurEffectView::Show(behind_);
    if (!blur || !win_->IsShowing()) return;
    root.SetChildIndex(blur->Win(), 0);
    root.SetChildIndex(blur->Win(), root.GetChildIndex(win_) - 1);
}

void FGUIBase::TryCloseBlur() {
    const Ref<Picture> behind = std::exchange(behind_, nullptr);
    const auto blur = UIManager::Instance().GetUI<BlurEffectView>();
    if (!behind || !blur || !blur->Shows(*behind)) return; // it belongs to a window above
    blur->CloseSelf();
    // The window below a stacked one is resumed, and shows its own again.
    if (!UIID::HasFlag(ID, ViewFlags::Independent)) return;
    if (FGUIBase* below = FGUIHelper::GetTopUI(*this, true, false)) below->TryShowBlur();
}

void FGUIBase::SetDefaultText(int32_t localizeID) {
    SetDefaultText(LocalizedStr(localizeID));
}

void FGUIBase::SetDefaultText(std::string_view text) {
    const ui::Component* pane = ContentPanel();
    if (!pane) return;
    if (ui::TextField* field = pane->GetChild<ui::TextField>("text")) field->SetText(text);
}

void FGUIBase::SetDefaultImg(std::string_view imgName) {
    const ui::Component* pane = ContentPanel();
    if (!pane) return;
    if (ui::Loader* image = pane->GetChild<ui::Loader>("img"))
        image->SetUrl(ui::Package::ItemUrl("BattleInside", imgName));
}

} // namespace client
