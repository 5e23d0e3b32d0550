#include "client/features/adventure/map/views/MatchingView.h"

#include "base/Logger.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Random.h"
#include "platform/time/Waits.h"
#include "platform/ui/TypingEffect.h"
#include "ui/Team.h"

#include <algorithm>

namespace client {

VIEW(MatchingView)

void MatchingView::Show(Action matchSuccessCall) {
    UIManager::Instance().Show<MatchingView>(std::move(matchSuccessCall));
}

void MatchingView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Team::UI_MatchingMain>();
    main_->m_BtnCancel->OnClick().Set(Bind<&MatchingView::CloseSelf>(this));
}

void MatchingView::OnShow() {
    Shown().Run(Match());
}

// The letter before the trailing dots.
int MatchingView::FirstAnimatedLetter() const {
    const std::string text = main_->m_TxtMatching->Text();
    const auto letters = std::ranges::count_if(text, [](char c) { return c != '.' && (c & 0xC0) != 0x80; });
    if (letters == 0) GAME_WARNING("文本有误: {0}", text);
    return std::max(0, static_cast<int>(letters) - 1);
}

Task<> MatchingView::Match() {
    const auto typing = Make<ui::TypingEffect>(main_->m_TxtMatching);
    typing->Run(0.25f, 0, FirstAnimatedLetter(), true);
    const int seconds = Random::Range(4, 9);
    for (int waited = 0; waited < seconds; waited++) {
        UiToolkitExtension::RefreshValue(main_->m_TxtWaitTime, "time", waited);
        co_await Seconds(1, TimeKind::Unscaled);
    }
    UiToolkitExtension::RefreshValue(main_->m_TxtWaitTime, "time", seconds);
    if (const auto onMatched = Param<Action>(0)) onMatched();
    CloseSelf();
}

} // namespace client
