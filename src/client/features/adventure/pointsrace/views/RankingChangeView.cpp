/*
 * Plays the player's rise past the members just overtaken. OnShow lays out the start, with the
 * list above the player's row, and plays the Start transition; its end calls StartPlay, whose
 * tween drives ShowAt until the End transition takes over. The positions measured in OnShow are
 * the base of every step, so the list must be filled and sized before they are taken.
 */
#include "client/features/adventure/pointsrace/views/RankingChangeView.h"

#include "base/Logger.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/FillList.h"
#include "framework/mvc/UIManager.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace client {

VIEW(RankingChangeView)

namespace {

// Carries the change and the callback as a single view parameter; OnShow copies both out of it.
struct ChangeParam final : Object {
    ChangeParam(RankingRise change, Action closeCall) : Change(std::move(change)), CloseCall(std::move(closeCall)) {}
    const RankingRise Change;
    const Action CloseCall;
};

// The difference is taken in double, so distant values can't overflow. The result is cut towards
// zero: from 10 to 5 at half way gives 7, and a share of 1 gives exactly `to`.
int32_t Between(int32_t from, int32_t to, float share) {
    return static_cast<int32_t>(static_cast<double>(from) + (static_cast<double>(to) - from) * share);
}

} // namespace

void RankingChangeView::Show(RankingRise change, Action closeCall) {
    UIManager::Instance().Show<RankingChangeView>(Make<ChangeParam>(std::move(change), std::move(closeCall)));
}

// Each further player adds a shorter step when the ratio is below 1: a step of 0.5 with a ratio of
// 0.8 gives 0.5 + 0.4 + 0.32 = 1.22 for three players. At least one step and at most ten are
// counted.
float RankingChangeView::CalculateTime(int num) {
    constexpr int MostSteps = 10;
    const ARPGBasicConfig& config = ARPGBasicConfig::Instance();
    float time = 0;
    float step = config.RankingChangeAnimationTime;
    for (int i = 0; i < std::clamp(num, 1, MostSteps); i++) {
        time += step;
        step *= config.RankingChangeAnimationTimeDecayRatio;
    }
    return time;
}

void RankingChangeView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::RaceRoyal::UI_RankingChangeView>();
    main_->m_BtnClose->OnClick().Set(Bind<&RankingChangeView::CloseSelf>(this));
}

void RankingChangeView::OnShow() {
    const auto param = Param<Ref<ChangeParam>>(0);
    // Closes through the base class, so no callback runs for a showing that had no data.
    if (!param) return FGUIBase::CloseSelf();
    change_ = param->Change;
    closeCall_ = param->CloseCall;

    constexpr int MostRows = 5;
    const auto list = main_->m_ListPlayerInfo;
    // ShowAt has moved the row in an earlier showing. It goes back first, or the position measured
    // below would be the end of the last animation.
    if (playerStart_) main_->m_ComPlayerSelf->SetPosition(*playerStart_);
    main_->m_ComPlayerSelf->Refresh(change_.PreRanking, change_.PreScore, change_.Player);
    // The overtaken players now stand right below the player: after a rise from 8 to 5 the rows
    // show 6, 7 and 8.
    FillVirtualList<ui::RaceRoyal::UI_ComRankingChangeItem1>(
        list, change_.TranscendPlayers,
        [first = change_.CurRanking + 1](ui::RaceRoyal::UI_ComRankingChangeItem1& row, const GroupMemberInfo& member,
                                         int index) { row.Refresh(first + index, member); });
    const int rows = static_cast<int>(change_.TranscendPlayers.size());
    list->ResizeToFit(std::clamp(rows, 1, MostRows));
    list->ScrollToView(rows - 1);
    playerStart_ = main_->m_ComPlayerSelf->Position();
    // Puts the list one gap above the player's row: with the row at 600, a height of 300 and a gap
    // of 10, the list starts at 290.
    listStart_ = {list->X(), playerStart_->y - list->Height() - list->LineGap()};
    list->SetPosition(listStart_);

    GAME_LOG_T(PointsRaceHelper::LogTag, "开始播放Start动效");
    main_->m_Start->Play(Shown().Guard([this] { StartPlay(); }));
}

void RankingChangeView::StartPlay() {
    GAME_LOG_T(PointsRaceHelper::LogTag, "Start动效播放完毕,开始播放移动动效");
    scrollStart_ = main_->m_ListPlayerInfo->ScrollPane() ? main_->m_ListPlayerInfo->ScrollPane()->PosY() : 0;
    const auto curve = [](float share) {
        const Curve& curve = ARPGBasicConfig::Instance().RankingChangeAnimationCurve;
        // An empty curve means even movement. A share of 1 bypasses the curve, so the animation
        // ends exactly on the target whatever the last key says.
        return curve.Keys.empty() || share >= 1 ? share : std::clamp(curve.Evaluate(share), 0.0f, 1.0f);
    };
    movement_ = &Tween::Run(CalculateTime(static_cast<int>(change_.TranscendPlayers.size())),
                            [this](float share) { ShowAt(share); })
                     .SetEase(curve)
                     .SetUnscaled()
                     .BindTo(this)
                     .OnDone([this] { main_->m_End->Play(); });
}

// The player's row rises to the top of the list, which makes room and scrolls back to its first row.
void RankingChangeView::ShowAt(float share) {
    const auto player = main_->m_ComPlayerSelf;
    const auto list = main_->m_ListPlayerInfo;
    player->SetPosition({playerStart_->x, playerStart_->y + (listStart_.y - playerStart_->y) * share});
    // At the end the list lies one row and one gap below its start, which is right under the
    // player's row, now at the list's old position.
    list->SetPosition({listStart_.x, listStart_.y + (player->Height() + list->LineGap()) * share});
    player->ShowPlace(Between(change_.PreRanking, change_.CurRanking, share),
                      Between(change_.PreScore, change_.Player.Score, share));
    if (const auto pane = list->ScrollPane()) pane->SetPosY(scrollStart_ * (1 - share));
}

void RankingChangeView::CloseSelf() {
    FGUIBase::CloseSelf();
    // The callback is taken out before it runs, so it runs once even if it closes the view again,
    // and one set by a new showing isn't lost.
    if (const Action call = std::exchange(closeCall_, {})) call();
}

void RankingChangeView::OnHide() {
    // The tween must stop before change_ is emptied, since each of its steps reads it.
    if (movement_) movement_->Kill();
    movement_ = nullptr;
    change_ = {};
}

} // namespace client
