/*
 * Sends waves of text comments across the screen from right to left and closes itself when the
 * last has left. PlayBurst times the waves and starts a SendComment task for each comment, which
 * draws its text and speed, takes a lane and moves until it is out of sight. flying_ lists the
 * comments on the way; lane choice, text choice and closing all depend on it. The tasks run in the
 * Shown() scope, and OnHide disposes of whatever is still flying.
 */
#include "client/ui/battle/BulletCommentView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/presentation/RoomLoadEvents.h"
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
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "ui/BattleInside.h"

#include <limits>
#include <numeric>

namespace client {

VIEW(BulletCommentView)

namespace {

constexpr int CommentStyles = 3;

// In UI units a second. The draw includes the sum of the weights, which falls to the last class.
float DrawCommentSpeed(config::List<int32_t> weights) {
    constexpr int32_t Slowest = 30; // a comment without a speed would never leave
    // With weights 50, 30 and 20 the draw is 0 to 100. A draw of 60 passes the first class with 10
    // left and stops at the second; 100 ends in the third.
    int32_t draw = Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0) + 1);
    size_t speedClass = 0;
    while (speedClass + 1 < weights.size() && draw >= weights[speedClass]) draw -= weights[speedClass++];
    const config::List<int32_t> speeds = config::Global::Define()->BulletCommentSpeed;
    return static_cast<float>(std::max(speedClass < speeds.size() ? speeds[speedClass] : 0, Slowest));
}

} // namespace

void BulletCommentView::Show(int32_t id) {
    // An open view takes the new burst alongside those it is playing; otherwise the id travels as
    // the parameter that OnShow reads.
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
    // A burst cut off by hiding never reaches its decrement, so the count can't be carried over.
    sendingBursts_ = 0;
    Shown().Add(EventDispatcher::Listen(EventDef::RoomLoading, [this](battle::IRoomInfo*) { CloseSelf(); }));
    Shown().Run(PlayBurst(Param<int32_t>(0)));
    Shown().Run(CloseWhenDone());
}

void BulletCommentView::OnHide() {
    // Their tasks won't get to dispose of them once the view is hidden.
    for (const Comment& comment : std::exchange(flying_, {})) comment.element->Dispose();
}

Task<> BulletCommentView::CloseWhenDone() {
    // Keeps the view from closing within OnShow when the burst has nothing to send.
    co_await Frames();
    // Both are needed: between waves the screen may be empty, and after the last wave comments are
    // still flying.
    co_await Until([this] { return sendingBursts_ == 0 && flying_.empty(); });
    CloseSelf();
}

// There is one wave for each time; the first is sent at once, each further one at the time of the wave before.
Task<> BulletCommentView::PlayBurst(int32_t id) {
    GAME_LOG_T("BulletComment", "Init");
    const config::BulletCommentDefine* define = battle::ConfigData().GetBulletCommentByID(id);
    // Returns before the burst is counted; DrawText also relies on there being at least one text.
    if (!define || define->CommentText.empty()) co_return;
    sendingBursts_++;
    const size_t waves = std::min(define->Time.size(), define->Quantity.size());
    for (size_t wave = 0; wave < waves; wave++) {
        // Times count from the start of the burst, so the wait is a difference: times 2, 5 and 9
        // send waves at 0, 2 and 5 seconds.
        if (wave > 0) co_await Seconds(define->Time[wave - 1] - (wave > 1 ? define->Time[wave - 2] : 0));
        for (int32_t i = 0; i < define->Quantity[wave]; i++) Shown().Run(SendComment(*define));
    }
    sendingBursts_--;
}

// One that isn't on the screen, while there are any.
int32_t BulletCommentView::DrawText(const config::BulletCommentDefine& define) const {
    std::vector<int32_t> all, unsaid;
    for (const auto& text : define.CommentText) {
        all.push_back(text.ID);
        if (std::ranges::find(flying_, text.ID, &Comment::text) == flying_.end()) unsaid.push_back(text.ID);
    }
    const std::vector<int32_t>& texts = unsaid.empty() ? all : unsaid;
    return texts[static_cast<size_t>(Random::Range(0, static_cast<int>(texts.size())))];
}

// Comments fly in lanes. One joins the lane that is free first, behind its last comment and no faster, so none touch.
void BulletCommentView::JoinLane(Comment& comment, float distance) const {
    const ui::Graph& band = *main_->m_BulletRange;
    // The screen may be wider than the window.
    const float edge = main_->Width() + SideMargin();
    // A band 200 high holds 4 lanes of comments 45 high; a band that is too low still gets one.
    const int lanes = std::max(1, static_cast<int>(band.Height() / comment.element->Height()));
    float x = std::numeric_limits<float>::max(), y = 0, speed = 0;
    for (int lane = 0; lane < lanes; lane++) {
        const float top = band.Y() + static_cast<float>(lane) * comment.element->Height();
        float start = edge, limit = comment.speed;
        for (const Comment& other : flying_) {
            // A lane is recognised by its exact Y, which works as long as the comments have equal
            // heights.
            if (other.element->Y() != top) continue;
            // Behind a comment at x 1000 that is 200 wide, a distance of 40 gives 1240, further
            // out than the edge at 1100.
            start = std::max(start, other.element->X() + other.element->Width() + distance);
            limit = std::min(limit, other.speed);
        }
        // On a tie the upper lane stays chosen.
        if (start >= x) continue;
        x = start;
        y = top;
        speed = limit;
    }
    comment.element->SetXY(x, y);
    comment.speed = speed;
}

float BulletCommentView::SideMargin() const {
    return (ui::Root::Inst().Width() - main_->Width()) / 2;
}

Task<> BulletCommentView::SendComment(const config::BulletCommentDefine& define) {
    const auto element = ui::Package::Create<ui::BattleInside::UI_BulletComment>();
    Comment comment{element, DrawText(define), DrawCommentSpeed(define.BulletSpeedWeight)};
    element->m_CtrlStyle->SetSelectedIndex(Random::Range(0, CommentStyles));
    element->m_TxtComment->SetText(LocalizedStr(comment.text));
    // Later comments in the lane queue behind this width, and the loop below needs it to tell when
    // the comment is out of sight.
    element->SetWidth(element->m_TxtComment->TextWidth());
    // Comes before the comment enters flying_, or it would queue behind itself.
    JoinLane(comment, Random::Range(define.MinInterval, define.MaxInterval));
    main_->AddChildAt(element, main_->GetChildIndex(main_->m_BulletRange) + 1);
    flying_.push_back(comment);
    // Runs until the right end of the comment has passed the left edge of the screen, not just of
    // the window.
    while (element->X() > -SideMargin() - element->Width()) {
        co_await Frames();
        element->SetX(element->X() - comment.speed * Time::Delta());
    }
    // Leaves the list before it is disposed of, so that JoinLane and OnHide don't touch a dead
    // element.
    std::erase_if(flying_, [&](const Comment& one) { return one.element == element; });
    element->Dispose();
}

} // namespace client
