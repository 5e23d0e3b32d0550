#include "client/features/items/fly/views/FlyTokenRootView.h"

#include "client/features/hall/bag/views/EntryKnapsack.h"
#include "client/features/items/fly/FlyEvents.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(FlyTokenRootView, UICMD::OnFlyStuffToBagEnd)

Maybe<FlyTokenRootView> FlyTokenRootView::Show() {
    if (!Find()) UIManager::Instance().Show<FlyTokenRootView>();
    return Find();
}

Maybe<FlyTokenRootView> FlyTokenRootView::Find() {
    return UIManager::HasInstance() ? UIManager::Instance().GetUI<FlyTokenRootView>() : nullptr;
}

Maybe<ui::Component> FlyTokenRootView::Layer() {
    const FlyTokenRootView* view = Show();
    return view ? view->ContentPanel() : nullptr;
}

void FlyTokenRootView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_FlyTokenWnd>();
    Win()->SetTouchable(false);
}

void FlyTokenRootView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::OnFlyStuffToBagEnd) main_->m_BtnBag->m_Shock->Play();
}

Maybe<ui::General::UI_EntryKnapsack> FlyTokenRootView::BtnBag() const {
    return main_->m_BtnBag;
}

void FlyTokenRootView::ShowKnapsack(Action onShown) {
    main_->m_HideBag->Stop();
    main_->m_BtnBag->SetVisible(true);
    main_->m_ShowBag->Play(std::move(onShown));
}

bool FlyTokenRootView::IsBagComing() const {
    return main_->m_ShowBag->IsPlaying();
}

void FlyTokenRootView::HideKnapsack() {
    if (main_->m_BtnBag->X() >= main_->Width() || main_->m_HideBag->IsPlaying()) return;
    main_->m_ShowBag->Stop();
    main_->m_BtnBag->m_Shock->Play(); // ends a shock that still loops
    main_->m_HideBag->Play();
}

} // namespace client
