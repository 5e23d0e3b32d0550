/*
 * Keeps windows in order within the UI root's child list, where a later child lies above an
 * earlier one, and answers questions about that order. No state is stored here: HandleOrder
 * arranges the list, and the back key and both GetTopUI overloads read it back through
 * ViewsOnScreen. The other functions pass default texts and images on to views that are windows,
 * and pick out tutorial controllers by name.
 */
#include "client/ui/common/FGUIHelper.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/ui/common/SwitchManager.h"
#include "framework/mvc/ViewTable.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client::FGUIHelper {

namespace {

// Ordered from the top down. The list is a copy, so views may open and close while it is walked.
std::vector<Ref<FGUIBase>> ViewsOnScreen(bool onlyVisible = false) {
    std::vector<Ref<FGUIBase>> views;
    for (const auto& child : ui::Root::Inst().Children()) {
        const auto* window = dynamic_cast<const FGUIBase::BaseWindow*>(child.Get());
        // A window holds its view weakly, so one whose view is gone can still be among the
        // children; it is skipped.
        if (!window || !window->BaseView() || (onlyVisible && !window->IsVisible())) continue;
        views.emplace_back(window->BaseView().Get());
    }
    std::reverse(views.begin(), views.end());
    return views;
}

} // namespace

void HandleOrder(const FGUIBase& view) {
    ui::Root& root = ui::Root::Inst();
    const auto place = [](const FGUIBase& one) { return std::pair(one.LayerGroup(), one.LayerOrder()); };
    // Moving the window to the end first keeps it from shifting the indices of the others. With
    // others ranked (1,0), (1,5), (2,0) at 0 to 2 and a view of (1,5), the window goes to 3, index
    // becomes 2, and (2,0) ends up above it at 3.
    root.SetChildIndex(view.Win(), root.NumChildren() - 1);
    int index = 0;
    for (const auto& other : ViewsOnScreen())
        if (other.Get() != &view && place(*other) <= place(view))
            index = std::max(index, root.GetChildIndex(other->Win()) + 1);
    root.SetChildIndex(view.Win(), index);
}

void OnEscapeButtonCall() {
    ui::Root::Inst().ForgetSceneTaps();
    for (const auto& view : ViewsOnScreen(true)) {
        // A switch turned off in this window, such as an open FoldFilter panel, uses up the key
        // before the view is asked.
        if (SwitchManager::HasInstance() && SwitchManager::Instance().SwitchOffIn(*view->Win())) return;
        const bool passes = view->OnEscapeButtonDown();
        GAME_LOG_T("UIManager", "[OnEscapeButtonCall] {0} {1}", view->Name(), passes ? "执行后穿透" : "执行后拦截");
        if (!passes) return;
    }
}

Maybe<FGUIBase> GetTopUI(Group group) {
    // Hidden windows count here too, unlike for the back key.
    for (const auto& view : ViewsOnScreen())
        if (view->LayerGroup() == group) return view.Get();
    return nullptr;
}

Maybe<FGUIBase> GetTopUI(const FGUIBase& target, bool includeAllGroup, bool includeIndependent) {
    // Within a single group, includeIndependent has no effect.
    if (!includeAllGroup) return GetTopUI(target.LayerGroup());
    for (const auto& view : ViewsOnScreen())
        if (includeIndependent || !UIID::HasFlag(view->ID, ViewFlags::Independent)) return view.Get();
    return nullptr;
}

namespace {

template <class F>
void OfWindow(UIBase& view, F change) {
    if (auto* window = dynamic_cast<FGUIBase*>(&view))
        change(*window);
    else
        EngineLog::Error("ui不是fgui, type: " + view.Name());
}

} // namespace

void SetDefaultText(UIBase& view, int32_t localizeID) {
    OfWindow(view, [&](FGUIBase& window) { window.SetDefaultText(localizeID); });
}

void SetDefaultText(UIBase& view, std::string_view text) {
    OfWindow(view, [&](FGUIBase& window) { window.SetDefaultText(text); });
}

void SetDefaultImg(UIBase& view, std::string_view imgName) {
    OfWindow(view, [&](FGUIBase& window) { window.SetDefaultImg(imgName); });
}

bool IsChinese(char32_t ch) {
    return ch >= 0x4E00 && ch <= 0x9FBB;
}

bool BelongsToGuide(std::string_view name) {
    // Only these two spellings match: "GUIDE" does not.
    return name.find("guide") != name.npos || name.find("Guide") != name.npos;
}

void ResetControllerOnShow(const ui::Component& component) {
    if (component.Controllers().empty()) return;
    if (const ui::PackageItem* item = component.Item(); item)
        GAME_LOG_T("UIManager", "重置控制器, obj.PkgAndComName: {0}/{1}", item->Owner->Name(), item->Name);
    // Only the component's own controllers are reset, not those of its children.
    for (const auto& controller : component.Controllers())
        if (BelongsToGuide(controller->Name())) controller->SetSelectedIndex(0);
}

} // namespace client::FGUIHelper
