// Covers the screen while the client loads a stage or a battle.
//
//   const Maybe<LoadingView> loading = LoadingView::Show(true);
//   loading->SetProgressVisible(true);
//   loading->SetProgress(40);
//   co_await LoadingView::Close();                                 back when it is gone
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Loading {
class UI_Main;
}

namespace client {

class LoadingView : public FGUIBase {
public:
    static Maybe<LoadingView> Show(bool showTips);
    static Task<> Close();
    static void CloseImmediately();

    // In per cent.
    void SetProgress(int32_t progress);
    int32_t GetProgress() const;
    void SetProgressVisible(bool visible);
    void SetTipVisible(bool visible);

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    Maybe<ui::Loading::UI_Main> main_;
    TaskSource<> closed_;
};

} // namespace client
