/*
 * Keeps created views in pool_ and lists the open ones in stack_ or independentList_. Show takes a
 * view from the pool or creates it, lists it and runs its opening hooks. Close takes it off its
 * list through Remove, which starts a countdown that OnLateUpdate uses to destroy it. Hooks run
 * inside these calls and may open or close views themselves, so the code checks IsOpen again after
 * them and holds a Ref to a view that it still needs.
 */
#include "framework/mvc/UIManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/ViewOpening.h"
#include "platform/loop/Loop.h"
#include "platform/time/Time.h"

#include <algorithm>
#include <chrono>
#include <unordered_map>

namespace framework {

using base::Ref;

namespace {

// Limits the rounds of closing views. Each view is open at most once, so more rounds mean that closing views open
// others.
size_t MostClosings() {
    return AllViews().size();
}

int32_t HallID() {
    static const int32_t id = UIID::GetIDByName("HallView");
    return id;
}

// Message boxes stay open when the stack is cleared for another scene, because they wait for an answer.
bool IsQuestion(const UIBase* view) {
    return view->LayerGroup() == Group::AlwaysOverOthers && view->LayerOrder() == UIConst::MessageBoxOrder;
}

} // namespace

// The views that listen to a model, by the model's class name.
struct UIManager::Models {
    // The keys point to the names in the view table, which must outlive this map.
    std::unordered_map<std::string_view, base::Multicast<const ModelEventArgs&>> listeners;
};

// Defined here because unique_ptr needs the complete Models to destroy it.
UIManager::UIManager() : modelRegistered_(std::make_unique<Models>()) {}
UIManager::~UIManager() = default;

// Counts instead of setting a flag, since a closing view's hook may start another bulk close: the
// count goes 1, 2, 1, 0, and ClosingUI stays true until the outermost one ends.
struct UIManager::Closing {
    explicit Closing(UIManager& manager) : manager(manager) { manager.closing_++; }
    ~Closing() { manager.closing_--; }
    UIManager& manager;
};

Ref<UIBase> UIManager::GetPooledUIByID(int32_t id) const {
    const auto found = std::ranges::find_if(pool_, [id](const auto& view) { return view->ID == id; });
    return found == pool_.end() ? nullptr : *found;
}

bool UIManager::IsOpen(const UIBase* view) const {
    return std::ranges::count(stack_, view) + std::ranges::count(independentList_, view) > 0;
}

Ref<UIBase> UIManager::CreateUI(int32_t id) {
    const ViewDeclaration* meta = UIID::GetMeta(id);
    if (!meta) {
        base::EngineLog::Error(base::Format("No meta data for ui, id: {0}", id));
        return nullptr;
    }
    const ViewClass* type = Registry::FindView(meta->Name);
    if (!type) {
        base::EngineLog::Error(base::Format("The view {0} has no class", meta->Name));
        return nullptr;
    }
    try {
        Ref<UIBase> view = type->Make();
        view->ID = id;
        view->OnInitialize(meta->Attribute);
        view->SetLayer(meta->Attribute.LayerOrder);
        // Pooled only after OnInitialize has succeeded, so a view that throws there is dropped and
        // the next Show tries again.
        pool_.push_back(view);
        return view;
    } catch (...) {
        base::EngineLog::CurrentException("The view " + std::string(meta->Name) + " can't be made");
        return nullptr;
    }
}

base::Maybe<UIBase> UIManager::Show(int32_t id, ViewParams paramArr) {
    const auto start = std::chrono::steady_clock::now();
    // An independent view never equals Top, so showing an open one again closes and reopens it
    // too.
    if (const UIBase* open = GetUI(id); open && open != Top()) Close(id); // this may destroy it
    Ref<UIBase> view = GetPooledUIByID(id);
    if (!view) view = CreateUI(id);
    if (!view) return nullptr;
    if (IsOpen(view)) return view.Get();

    // Stops the countdown of a cached view; otherwise OnLateUpdate would destroy it while it is
    // open.
    view->secondsToLive_.reset();
    if (UIID::HasFlag(id, ViewFlags::Independent)) {
        independentList_.push_back(view);
    } else {
        if (UIBase* covered = Top()) covered->SetFocus(false);
        if (IsOpen(view) || view->IsDestroyed()) return view.Get(); // changed by the covered view's hook
        stack_.push_back(view);
    }
    OpenUI(*view, std::move(paramArr));
    if (OnViewOpened)
        OnViewOpened(*view, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    return view.Get();
}

// Every hook may close the view.
void UIManager::OpenUI(UIBase& view, ViewParams params) {
    if (!view.IsActive()) view.Show(std::move(params));
    // If OnShow closed the view, Remove has already ended registrations_, and listeners added now
    // would stay on a closed view.
    if (!IsOpen(&view)) return;
    RegisterCmd(view);
    RegisterModel(view);
    view.SetFocus(true);
    if (IsOpen(&view)) view.ShowDone();
}

void UIManager::RegisterCmd(UIBase& view) {
    for (const std::string_view cmd : Registry::FindView(UIID::GetMeta(view.ID)->Name)->Commands)
        view.registrations_.Add(EventDispatcher::Listen(ViewCmdEvent(cmd), base::Bind<&UIBase::HandleCmd>(&view)));
}

void UIManager::RegisterModel(UIBase& view) {
    for (const std::string_view model : UIID::GetMeta(view.ID)->ModelTypes)
        view.registrations_.Add(
            modelRegistered_->listeners[model].Subscribe(base::Bind<&UIBase::HandleModelEvent>(&view)));
}

void UIManager::NotifyModelChange(std::string_view eventID, BaseModel& model) {
    // Looks for the model's exact class name, so a view that declares a base class isn't notified.
    const auto found = modelRegistered_->listeners.find(base::TypeName(typeid(model)));
    if (found != modelRegistered_->listeners.end()) found->second.RaiseSafely({eventID, &model});
}

void UIManager::Close(int32_t id) {
    const Ref<UIBase> view = GetPooledUIByID(id);
    if (!view || !IsOpen(view)) return;
    // Read before Remove changes the stack. Closing a lower or an independent view resumes
    // nothing.
    const bool wasTop = view.Get() == Top();
    Remove(*view, false);
    if (wasTop) HandleResume();
}

void UIManager::CloseAndDestroyImmediately(int32_t id) {
    const Ref<UIBase> view = GetPooledUIByID(id);
    if (!view) return;
    // Already closed and counting down: 0 makes the next OnLateUpdate destroy it. A closed
    // IsPoolOnLoad view has no countdown and goes on to Remove.
    if (view->secondsToLive_) {
        view->secondsToLive_ = 0;
        return;
    }
    const bool isStacked = std::ranges::count(stack_, view.Get()) > 0;
    Remove(*view, true);
    if (isStacked) HandleResume();
}

void UIManager::CloseAndDestroyImmediately(ViewFlags flag) {
    // Collected first, because destroying a view changes pool_.
    std::vector<int32_t> ids;
    for (const auto& view : pool_)
        if (UIID::HasFlag(view->ID, flag)) ids.push_back(view->ID);
    for (const int32_t id : ids) CloseAndDestroyImmediately(id);
}

void UIManager::Remove(UIBase& view, bool destroyNow) {
    const Ref<UIBase> held = &view;
    if (IsOpen(&view)) {
        // Off the lists before the hooks run, so a hook that calls Close on this view finds it
        // closed and does nothing.
        std::erase(stack_, &view);
        std::erase(independentList_, &view);
        view.registrations_.End();
        view.SetFocus(false);
        view.Hide();
    }
    if (IsOpen(&view)) return; // a hook has opened it again
    // Tested before the flag, so both conditions destroy an IsPoolOnLoad view as well.
    if (destroyNow || UIReleaseCD <= 0)
        Destroy(held);
    else if (!UIID::HasFlag(view.ID, ViewFlags::IsPoolOnLoad))
        view.secondsToLive_ = UIReleaseCD;
}

void UIManager::Destroy(const Ref<UIBase>& view) {
    if (std::erase(pool_, view) == 0) return; // one of its own hooks has already destroyed it
    destroyed_.push_back(view);
    platform::Loop::Fence(view->Name(), [&] { view->DestroySelf(); });
}

void UIManager::HandleResume() {
    // Skips views that are on the stack but haven't finished OnShow.
    const auto found = std::ranges::find_if(stack_.rbegin(), stack_.rend(), &UIBase::IsActive);
    if (found == stack_.rend()) return;
    const Ref<UIBase> view = *found;
    view->Resume();
    if (IsOpen(view)) view->SetFocus(true);
}

void UIManager::CloseAllInStack(bool destroyImmediately) {
    const Closing closing(*this);
    GAME_LOG_T("UIManager", "关闭所有非独立UI");
    const UIBase* const top = Top();
    for (size_t left = MostClosings(); left > 0; left--) {
        // Searches afresh each round, since hooks change the stack. With Hall, Shop and a message
        // box on top, Shop goes, then Hall; the box is still the top, so nothing resumes.
        const auto next = std::find_if_not(stack_.rbegin(), stack_.rend(), &IsQuestion);
        if (next == stack_.rend()) break;
        Remove(**next, false);
    }
    if (Top() != top) HandleResume();
    if (!destroyImmediately) return;
    // Covers all closed views that are counting down, not just those closed here.
    for (const auto& view : pool_)
        if (view->secondsToLive_) view->secondsToLive_ = 0;
}

void UIManager::CloseAbove(int32_t id) {
    const Closing closing(*this);
    // Each view uncovered on the way resumes: with Hall, Shop and Help, it closes Help, resumes
    // Shop, closes Shop and resumes Hall.
    for (size_t left = MostClosings(); left > 0 && Top() && Top()->ID != id; left--) Close(Top()->ID);
}

void UIManager::CloseCurrentAllUIAboveHall() {
    const Closing closing(*this);
    // A snapshot: views that hooks open meanwhile stay, whereas CloseAllUiAboveHall looks at the
    // top again each time.
    std::vector<int32_t> above;
    for (auto view = stack_.rbegin(); view != stack_.rend() && (*view)->ID != HallID(); ++view)
        above.push_back((*view)->ID);
    for (const int32_t id : above) Close(id);
}

void UIManager::CloseAllUiAboveHall() {
    CloseAbove(HallID());
}

void UIManager::CloseAllUIAboveUI(int32_t id) {
    // Without this check, the id of a closed view would empty the stack.
    if (GetUI(id)) CloseAbove(id);
}

base::Maybe<UIBase> UIManager::GetUI(int32_t viewID) const {
    const Stack& open = UIID::HasFlag(viewID, ViewFlags::Independent) ? independentList_ : stack_;
    const auto found = std::ranges::find(open, viewID, &UIBase::ID);
    return found == open.end() ? nullptr : *found;
}

base::Maybe<UIBase> UIManager::PeekUI(const std::function<bool(const UIBase&)>& filter) const {
    const auto found =
        std::find_if(stack_.rbegin(), stack_.rend(), [&](const UIBase* view) { return !filter || filter(*view); });
    return found == stack_.rend() ? nullptr : *found;
}

bool UIManager::UIIsShowingByID(int32_t viewID) const {
    const UIBase* view = GetUI(viewID);
    return view && view->IsActive();
}

void UIManager::OnLateUpdate() {
    const float passed = platform::Time::UnscaledDelta();
    // With 15 s and updates 0.5 s apart, a view is due at the 30th.
    for (const auto& view : pool_)
        if (view->secondsToLive_) *view->secondsToLive_ -= passed;
    const auto isDue = [](const Ref<UIBase>& view) { return view->secondsToLive_ && *view->secondsToLive_ <= 0; };
    // Destroy erases from pool_, and hooks may change it further, so the search restarts each
    // time. The Ref is copied because due points into pool_.
    for (auto due = pool_.begin(); (due = std::ranges::find_if(pool_, isDue)) != pool_.end();)
        Destroy(Ref<UIBase>(*due));
    const auto gone = std::exchange(destroyed_, {}); // destroyed last, because a destructor may close other views
}

void UIManager::OnUninitialize() {
    // Cleared first, so that OnDestroy finds no view open. OnHide isn't called here.
    stack_.clear();
    independentList_.clear();
    for (const auto& view : std::exchange(pool_, {})) platform::Loop::Fence(view->Name(), [&] { view->OnDestroy(); });
}

} // namespace framework
