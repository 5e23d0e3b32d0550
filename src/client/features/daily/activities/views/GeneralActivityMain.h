// Windows that lead back through what they showed before: one module, or one component of a module.
#pragma once

#include "client/features/daily/activities/ActivityComponent.h"
#include "client/features/daily/activities/views/ActivityHostView.h"
#include "framework/mvc/UIManager.h"

namespace client {

// Opening another page while the window is open puts the current one below it.
template <class Page>
class PagedActivityView : public ActivityHostView {
public:
    void CloseSelf() override {
        if (pages_.Back())
            Refresh();
        else
            ActivityHostView::CloseSelf();
    }

protected:
    void OnShow() override {
        ActivityHostView::OnShow();
        pages_.Clear();
        Open(*Param<Ref<Page>>(0));
    }
    // A covered window is opened again, because the player wouldn't see the page.
    template <class View>
    static void ShowPage(Page& page) {
        UIManager& views = UIManager::Instance();
        const Maybe<View> open = views.GetUI<View>();
        if (open && views.PeekUI() == open)
            open->Open(page);
        else
            views.Show<View>(Ref<Page>(&page));
    }
    void Open(Page& page) {
        pages_.Open(page);
        Refresh();
    }
    Page& Current() const { return *pages_.Current(); }

private:
    PageStack<Page> pages_;
};

class GeneralActivityMain final : public PagedActivityView<ActivityModuleBase> {
public:
    static void Show(ActivityModuleBase& module);

private:
    void Refresh() override;
};

class GeneralActivityComponentMain final : public PagedActivityView<ActivityComponent> {
public:
    static void Show(ActivityComponent& component);

private:
    void OnBind(ui::Component& pane) override;
    void Refresh() override;
};

} // namespace client
