/*
 * Plays one sentence of a story in a bubble that follows its speaker. Show fills the content and
 * places it, and from then on Update drives placing, typing and waiting in that order at each
 * frame. The state moves one way: typingEffect_ becomes null when the text is complete, then
 * stayTimeCounter_ runs, then allEnd_ is set and the next sentence requested. An ordinary bubble
 * closes itself at the following update, while one with closeUntilChoose waits for its owner to
 * close it.
 */
#include "client/ui/battle/story/DramaDialogBubble.h"

#include "base/Logger.h"
#include "battle/creatures/IHumanBodyInfo.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/battle/hud/WorldAnchor.h"
#include "client/ui/battle/story/StoryControl.h"
#include "client/ui/common/ComponentDecorator.h"
#include "client/ui/common/IconLookup.h"
#include "engine/core/Transform.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/input/Input.h"
#include "platform/loop/Loop.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"
#include "platform/ui/Completion.h"
#include "platform/ui/TypingEffect.h"

#include <algorithm>

namespace client {

// The parts of a bubble's content. A face has no text, and a symbol has no arrows either.
class DramaBubbleDecorator : public ComponentDecorator {
public:
    // The two marks bound the image's way: SlideArrow keeps its x between theirs.
    struct Arrow {
        Maybe<ui::Element> image;
        Maybe<ui::Element> leftmost;
        Maybe<ui::Element> rightmost;
        bool IsComplete() const { return image && leftmost && rightmost; }
    };

    // The placing code uses both arrows without further checks, so one missing part turns arrows
    // off altogether.
    bool HasArrowState() const { return m_CtrlArrowState && upArrow.IsComplete() && downArrow.IsComplete(); }

    Maybe<ui::Controller> m_CtrlEmoji;
    Maybe<ui::Controller> m_CtrlArrowState;
    Maybe<ui::Loader> m_LoaderEmoji;
    Maybe<ui::TextField> m_TxtContent;
    Maybe<ui::Element> m_bg;
    Maybe<ui::Transition> m_shake;
    Arrow downArrow;
    Arrow upArrow;

private:
    void OnInitializeComponent() override {
        const auto part = [this](std::string_view name) { return TryGetComponent<ui::Element>(name); };
        m_CtrlEmoji = TryGetController("CtrlEmoji");
        m_CtrlArrowState = TryGetController("CtrlArrowState");
        // This loader and the background are used without a check, so every bubble layout must
        // have them. The parts fetched with Try may be absent.
        m_LoaderEmoji = GetComponent<ui::Loader>("LoaderEmoji");
        m_TxtContent = TryGetComponent<ui::TextField>("TxtContent");
        m_bg = GetComponent<ui::Element>("bg");
        downArrow = {part("DownArrow"), part("BottomLeftmost"), part("BottomRightmost")};
        upArrow = {part("UpArrow"), part("TopLeftmost"), part("TopRightmost")};
        m_shake = GetTransition("shake");
    }
};

} // namespace client

namespace platform::ui::BattleInside {

COMPONENT(UI_DramaDialogBubble)

namespace {

constexpr std::string_view DramaLogTag = "剧情对话";
enum ArrowPage { ArrowDown, ArrowUp };

} // namespace

// The constructor and destructor stand here because the header only declares the decorator and the
// typing effect, which are complete types in this file.
UI_DramaDialogBubble::UI_DramaDialogBubble() = default;
UI_DramaDialogBubble::~UI_DramaDialogBubble() = default;

void UI_DramaDialogBubble::Show(client::DramaLine line) {
    GAME_LOG_T(DramaLogTag, "开始对话,locID:{0}", line.localizerID);
    line_ = std::move(line);
    // A line without a speaker stays at roomPos. With one, UpdatePosition overwrites both points.
    head_ = foot_ = client::FixedPointExtension::ToEngineVector3(line_.roomPos);
    // The content must exist before the first placement, which measures its background.
    ShowContent();
    UpdatePosition();
    update_ = Loop::On(Phase::Update, Bind<&UI_DramaDialogBubble::Update>(this));
}

void UI_DramaDialogBubble::ShowContent() {
    m_CtrlStyle->SetSelectedIndex(static_cast<int>(line_.uiType));
    content_ = client::ComponentDecorator::Create<client::DramaBubbleDecorator>(m_LoaderBubble->Component());
    const std::string image = client::FindIconUrl("BattleInside", line_.fillImageName);
    // The comparison serves as a page index: 1 with a picture, 0 without.
    if (content_->m_CtrlEmoji) content_->m_CtrlEmoji->SetSelectedIndex(!image.empty());
    content_->m_LoaderEmoji->SetUrl(image);
    content_->Component()->SetX(0);
    if (content_->m_TxtContent) {
        content_->m_TxtContent->SetText(framework::LocalizedStr(line_.localizerID));
        typingEffect_ = base::Make<TypingEffect>(content_->m_TxtContent);
        typingEffect_->Start();
    }
    if (line_.uiType == battle::ActorDialogUI::Talk_Sharp && content_->m_shake) content_->m_shake->Play();
}

void UI_DramaDialogBubble::Close() {
    // Dispose may let go of the last outside reference while this method is still running.
    const Ref<Element> keep(this);
    update_ = {};
    typingEffect_ = nullptr;
    Dispose();
}

// --- typing and waiting

void UI_DramaDialogBubble::Update() {
    // After the end, a question's bubble stops here at each frame, so it neither moves nor reacts
    // to taps.
    if (IsDisposed() || (allEnd_ && !line_.closeUntilChoose)) return Close();
    if (allEnd_) return;
    UpdatePosition();
    UpdateTyping();
    UpdateWaiting();
    const bool isPlayback = client::RogueLikeGame::IsStartedWithOption(client::BootGameOption::Playback);
    // During a pause the taps are for its view.
    if (Input::IsPointerDown() && !TimeScale::IsPaused() && !isPlayback) OnScreenTap();
}

void UI_DramaDialogBubble::UpdateTyping() {
    if (!typingEffect_) return;
    // Time left over is carried to the next frame: with a span of 0.05 and a frame of 0.12, two
    // steps are made and 0.02 remains. A span of 0 types the whole text in one frame, as the loop
    // then ends only when Step returns false.
    for (spanCounter_ += Time::Delta(); spanCounter_ >= line_.span; spanCounter_ -= line_.span) {
        if (typingEffect_->Step()) continue;
        typingEffect_ = nullptr;
        GAME_LOG_T(DramaLogTag, "开始等待下一句");
        return;
    }
}

void UI_DramaDialogBubble::UpdateWaiting() {
    // A bubble without text never has a typing effect, so its wait starts at once.
    if (typingEffect_) return;
    stayTimeCounter_ += Time::Delta();
    // Speeding up skips the wait but not the typing.
    if (stayTimeCounter_ < line_.stayTime && !client::StoryControl::isSpeedUp()) return;
    // Set before the request, so that AllEnd() is already true for whatever the request sets off,
    // and so that it is made only once.
    allEnd_ = true;
    client::InputDispacher::NextSentenceDialog();
}

void UI_DramaDialogBubble::OnScreenTap() {
    GAME_LOG_T(DramaLogTag, "点击跳过");
    GAME_WARNING("现在没有默认音效了，稍后补充，先打印这个警告留档");
    if (typingEffect_)
        typingEffect_ = nullptr; // shows the whole text
    else
        stayTimeCounter_ += line_.stayTime;
}

// --- placing

void UI_DramaDialogBubble::UpdatePosition() {
    // When the speaker is gone, head_ and foot_ keep their last values and the bubble stays there.
    if (const battle::ICreatureInfo* speaker = line_.speaker.Get()) {
        const client::ARPGBasicConfig& tuning = client::ARPGBasicConfig::Instance();
        const auto body = speaker->HumanBodyInfo();
        head_ = foot_ = client::FixedPointExtension::ToEngineVector3(speaker->TransformInfo()->Position());
        head_.y += (body ? body->Height().ToFloat() : 0) + tuning.BubbleTopOffset;
        foot_.y += tuning.BubbleFootOffset;
    }
    // The layout's TargetPoint stands on the head.
    const Vector2 pivot{m_TargetPoint->X() / Width(), m_TargetPoint->Y() / Height()};
    SetPivot(pivot, true);
    SetPosition(ViewPoint(head_));

    // The bubble is first put above the head at every frame, even while it is shown below, because
    // whether it fits there is measured from that place.
    const bool fitsAbove = BackgroundCorner().y >= saveArea_->Y();
    RequestTargetPosType(fitsAbove ? TargetPosType::Top : TargetPosType::Bottom);
    const bool isBelow = targetPosType_ == TargetPosType::Bottom;
    if (content_->HasArrowState()) content_->m_CtrlArrowState->SetSelectedIndex(isBelow ? ArrowUp : ArrowDown);
    if (isBelow) {
        // Moves the pivot to one background height above the lower edge: with heights of 200 and
        // 150 it is 0.25, or 50 from the top.
        SetPivot({pivot.x, (Height() - content_->m_bg->Height()) / Height()}, true);
        SetPosition(ViewPoint(foot_));
    }
    // The arrow comes after this shift, so that it still points at the head when the bubble has
    // been pushed aside.
    StayInSaveArea();
    if (content_->HasArrowState()) SlideArrow(ViewPoint(head_));
    lastTargetPosTypeSpanTime_ += Time::Delta();
}

// The bubble flips only when its place has been wrong for a moment, so that it doesn't flicker at the border.
void UI_DramaDialogBubble::RequestTargetPosType(TargetPosType type) {
    // A request for the current side passes and sets the time back to 0, so the time tells how
    // long the other side has been wanted. With frames of 0.04 seconds, the third such request in
    // a row, at 0.12, flips the bubble.
    if (type != targetPosType_ && lastTargetPosTypeSpanTime_ <= TopBottomChangeCD) return;
    targetPosType_ = type;
    lastTargetPosTypeSpanTime_ = 0;
}

void UI_DramaDialogBubble::StayInSaveArea() {
    const Vector2 corner = BackgroundCorner();
    const Vector2 before = saveArea_->Position() - corner; // how far it reaches over the left and top borders
    const Vector2 beyond = corner + content_->m_bg->Size() - saveArea_->Position() - saveArea_->Size();
    // In an area from 0 to 1000, a background 200 wide at -30 moves by 30, and one at 900 by -100.
    // One that fits doesn't move. If it is too large for the area, the left and top borders win.
    const auto shift = [](float over, float under) { return over > 0 ? over : std::min(-under, 0.0f); };
    SetPosition(Position() + Vector2{shift(before.x, beyond.x), shift(before.y, beyond.y)});
}

void UI_DramaDialogBubble::SlideArrow(Vector2 target) {
    const auto& arrow =
        content_->m_CtrlArrowState->SelectedIndex() == ArrowUp ? content_->upArrow : content_->downArrow;
    // The target is converted to the loader's coordinates, in which the arrow and its marks lie,
    // and half the width centres the arrow on it.
    const float x = Parent()->LocalTo(m_LoaderBubble, target).x - arrow.image->Width() / 2;
    arrow.image->SetX(std::max(arrow.leftmost->X(), std::min(x, arrow.rightmost->X())));
}

Vector2 UI_DramaDialogBubble::BackgroundCorner() const {
    // The result is in the parent's coordinates, as is the position of saveArea_, so the two can
    // be compared.
    return content_->m_bg->LocalTo(Parent(), {});
}

Vector2 UI_DramaDialogBubble::ViewPoint(Vector3 world) const {
    return client::WorldAnchor::Project(world, *Parent());
}

} // namespace platform::ui::BattleInside
