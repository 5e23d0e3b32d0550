/*
 * Plays the animation of a quick ascension while its result is on the way, then shows what came of
 * it. Animation and result may finish in either order, so ShowResult is tried at several moments
 * and acts once gotResult_ is set. With ascended items the success window opens over the effect
 * window and closes it when it is hidden itself; without them the effect window closes at once and
 * the recycled items follow.
 */
#include "client/features/heroes/ascension/views/QuickAscendWnds.h"

#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/ascension/views/AscendRows.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/SkillStoneCultivation.h"

namespace client {

VIEW(QuickAscendFxWnd, UICMD::GotQuickAscendResult)
VIEW(QuickAscendSuccessWnd)

void QuickAscendFxWnd::Show(Action onShowResult) {
    UIManager::Instance().Show<QuickAscendFxWnd>(std::move(onShowResult));
}

void QuickAscendFxWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SkillStoneCultivation::UI_Fx>();
    main_->m_Ani_Fx->TrySetHook(
        "fx_start",
        Bind(this, [this] { fx_.Play(main_->m_Fx_QuickAscend, "UEF_AutoFuse_00", main_->m_Ani_Fx->TotalDuration()); }));
    main_->m_Ani_Fx->TrySetHook("show_result", Bind<&QuickAscendFxWnd::ShowResult>(this));
}

void QuickAscendFxWnd::OnShow() {
    onShowResultCall_ = Param<Action>(0);
    // Must be cleared before Play, whose callbacks lead to ShowResult, or a result left from an
    // earlier showing could count as the new one.
    gotResult_ = false;
    main_->m_Ani_Fx->Play(Bind<&QuickAscendFxWnd::ShowResult>(this));
}

void QuickAscendFxWnd::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::GotQuickAscendResult) return;
    ascended_ = cmd.Arg(UICMD::GotQuickAscendResult);
    recycled_ = cmd.Arg<1>(UICMD::GotQuickAscendResult);
    used_ = cmd.Arg<2>(UICMD::GotQuickAscendResult);
    gotResult_ = true;
    // While the animation runs, its label or its end will pick the result up. If the result comes
    // between the two, the end does it; after the end only this call is left.
    if (!main_->m_Ani_Fx->IsPlaying()) ShowResult();
}

// Called at the animation's label, at its end, and when the result comes later than that.
void QuickAscendFxWnd::ShowResult() {
    // Taking the flag makes the result show once: if the label has shown it, the call at the end
    // returns here.
    if (!std::exchange(gotResult_, false)) return;
    // The list moves into the lambda, since the success window may run it long after this method
    // has returned.
    const auto showRecycled = [recycled = std::exchange(recycled_, {})] {
        RewardFlow::Show(recycled, {}, RewardFlow::Window::ReturnRecycleResource2);
    };
    if (!ascended_.empty()) {
        QuickAscendSuccessWnd::Show(std::exchange(ascended_, {}), std::exchange(used_, {}), showRecycled);
        return TellHost();
    }
    CloseSelf();
    showRecycled();
}

void QuickAscendFxWnd::TellHost() {
    // The callback is emptied as it is taken, so ShowResult and OnHide together call it at most
    // once. A window closed before its result still tells the host.
    if (const Action call = std::exchange(onShowResultCall_, {})) call();
}

void QuickAscendFxWnd::OnHide() {
    main_->m_Ani_Fx->Stop();
    fx_.Clear();
    TellHost();
    SkillStoneController::Instance().SendCmd(UICMD::CheckedQuickAscendResult);
}

void QuickAscendSuccessWnd::Show(const StuffData::Stuffs& ascended, const StuffData::Stuffs& used, Action onHide) {
    if (!ascended.empty())
        UIManager::Instance().Show<QuickAscendSuccessWnd>(ascended, std::move(onHide), NamesOf(used));
}

void QuickAscendSuccessWnd::OnShow() {
    using Cell = ui::General::UI_CultivateCom;
    const auto main = ContentPanel()->As<ui::SkillStoneCultivation::UI_QuickAscendSuccessWnd>();
    FillVirtualList<Cell>(main->m_ListResult, Param<StuffData::Stuffs>(0), &AscendRows::ShowItem);
    const auto used = Param<std::string>(2);
    main->m_TxtUsed->SetVisible(!used.empty());
    UiToolkitExtension::RefreshValue(main->m_TxtUsed, "names", used);
}

void QuickAscendSuccessWnd::OnHide() {
    // The effect window is closed before onHide runs, which shows the recycled items when that
    // window opened this one.
    UIManager::Instance().Close<QuickAscendFxWnd>();
    if (const auto onHide = Param<Action>(1)) onHide();
}

} // namespace client
