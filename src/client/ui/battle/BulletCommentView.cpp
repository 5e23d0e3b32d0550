#include "client/ui/battle/BulletCommentView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/ui/battle/BulletCommentPlacement.h"
#include "config/Global.h"
#include "config/records/BulletCommentDefine.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Random.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"
#include "platform/ui/Root.h"
#include "ui/BattleInside.h"

#include <numeric>

namespace client {

VIEW(BulletCommentView)

namespace {

constexpr int CommentStyles = 3;
// A later comment may catch up with one that reaches past this share of the window.
constexpr float WayOfTheSlowest = 0.7f;

// In UI units a second. The draw includes the sum of the weights, which falls to the last class.
float DrawCommentSpeed(config::List<int32_t> weights) {
    constexpr int32_t Slowest = 30; // a comment without a speed would never leave
    int32_t draw = Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0) + 1);
    size_t speedClass = 0;
    while (speedClass + 1 < weights.size() && draw >= weights[speedClass]) draw -= weights[speedClass++];
    const config::List<int32_t> speeds = config::Global::Define()->BulletCommentSpeed;
    return static_cast<float>(std::max(speedClass < speeds.size() ? speeds[speedClass] : 0, Slowest));
}

} // namespace

void BulletCommentView::Show(int32_t id) {
    if (const auto view = UIManager::Instance().GetUI<BulletCommentView>())
        view->Shown().Run(view->PlayBurst(id));
    else
        UIManager::Instance().Show<BulletCommentView>(id);
}

void BulletCommentView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_BulletCommentView>();
    main_->SetTouchable(false);
}

void BulletCommentView::OnShow() {
    sendingBursts_ = 0;
    Shown().Add(EventDispatcher::Listen(EventDef::RoomLoading, [this](battle::IRoomInfo*) { CloseSelf(); }));
    Shown().Run(PlayBurst(Param<int32_t>(0)));
    Shown().Run(CloseWhenDone());
}

void BulletCommentView::OnHide() {
    for (const Ref<ui::Element>& comment : std::exchange(flying_, {})) comment->Dispose();
}

Task<> BulletCommentView::CloseWhenDone() {
    co_await Frames();
    co_await Until([this] { return sendingBursts_ == 0 && flying_.empty(); });
    CloseSelf();
}

// There is one wave for each time; the first is sent at once, each further one at the time of the wave before.
Task<> BulletCommentView::PlayBurst(int32_t id) {
    GAME_LOG_T("BulletComment", "Init");
    const config::BulletCommentDefine* define = battle::ConfigData().GetBulletCommentByID(id);
    if (!define || define->CommentText.empty()) co_return;
    sendingBursts_++;
    const size_t waves = std::min(define->Time.size(), define->Quantity.size());
    for (size_t wave = 0; wave < waves; wave++) {
        if (wave > 0) co_await Seconds(define->Time[wave - 1] - (wave > 1 ? define->Time[wave - 2] : 0));
        SendWave(*define, define->Quantity[wave]);
    }
    sendingBursts_--;
}

void BulletCommentView::SendWave(const config::BulletCommentDefine& define, int32_t quantity) {
    const ui::Graph& band = *main_->m_BulletRange;
    std::vector<float> taken;
    for (const Ref<ui::Element>& comment : flying_)
        if (comment->X() + comment->Width() > main_->Width() * WayOfTheSlowest) taken.push_back(comment->Y());
    for (const float y : BulletCommentPlacement::Positions(quantity, {band.Y(), band.Y() + band.Height()},
                                                           {define.MinInterval, define.MaxInterval}, taken)) {
        const auto text = static_cast<size_t>(Random::Range(0, static_cast<int>(define.CommentText.size())));
        Shown().Run(SendComment(y, DrawCommentSpeed(define.BulletSpeedWeight), define.CommentText[text].ID));
    }
}

Task<> BulletCommentView::SendComment(float y, float speed, int32_t textID) {
    const auto comment = ui::Package::Create<ui::BattleInside::UI_BulletComment>();
    flying_.push_back(comment);
    main_->AddChildAt(comment, main_->GetChildIndex(main_->m_BulletRange) + 1);
    comment->m_CtrlStyle->SetSelectedIndex(Random::Range(0, CommentStyles));
    comment->m_TxtComment->SetText(LocalizedStr(textID));
    // The screen may be wider than the window.
    const float margin = (ui::Root::Inst().Width() - main_->Width()) / 2;
    comment->SetXY(main_->Width() + margin, y);
    while (comment->X() > -margin - comment->Width()) {
        co_await Frames();
        comment->SetX(comment->X() - speed * Time::Delta());
    }
    std::erase(flying_, Ref<ui::Element>(comment));
    comment->Dispose();
}

} // namespace client
