/*
 * Turns story lines into bubbles and decides when they go. ShowDramaDialog makes sure that the
 * view is open, packs the line into a table and triggers an event, and the view's listener unpacks
 * it and adds a bubble. The view must be open before the event, since it listens only from OnShow
 * on. No list of bubbles is kept: the children of main_ are the record, with the newest last.
 */
#include "client/ui/battle/story/DramaDialogMainView.h"

#include "client/presentation/RoomEvents.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/battle/story/DramaDialogBubble.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Package.h"

namespace client {

VIEW(DramaDialogMainView)

void DramaDialogMainView::ShowDramaDialog(const DramaLine& line) {
    // Showing it again under another view would close it first, and with it a question's bubble.
    if (!UIManager::Instance().IsOpen<DramaDialogMainView>()) UIManager::Instance().Show<DramaDialogMainView>();
    // The keys must match those that OnShowDramaDialogBubble reads.
    const auto args = Make<engine::Table>();
    if (line.speaker) args->Set("Speaker", line.speaker.Get());
    args->Set("UIType", line.uiType)
        .Set("LocalizerID", line.localizerID)
        .Set("Span", line.span)
        .Set("StayTime", line.stayTime)
        .Set("FillImageName", line.fillImageName)
        .Set("RoomPos", line.roomPos)
        .Set("CloseUntilChoose", line.closeUntilChoose);
    EventDispatcher::TriggerEvent(EventDef::ShowDramaDialogBubble, args.Get());
}

void DramaDialogMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_DramaDialogMain>();
    // Bubbles read taps from Input directly, so the view needs no touches and leaves them to what
    // lies beneath.
    main_->SetTouchable(false);
}

void DramaDialogMainView::OnShow() {
    Shown().Add(EventDispatcher::Listen(EventDef::ShowDramaDialogBubble,
                                        Bind<&DramaDialogMainView::OnShowDramaDialogBubble>(this)));
    Shown().Add(EventDispatcher::Listen(ViewEventDef::StoryChoiceMainViewClose,
                                        Bind<&DramaDialogMainView::OnStoryChoiceMainViewClosed>(this)));
    // When the story stops, a question's bubble closes too, even if nothing was chosen.
    Shown().Add(EventDispatcher::Listen(EventDef::OnStoryStageChanged, Bind(this, [this](bool isPlaying) {
                                            if (!isPlaying) CloseBubbles();
                                        })));
}

void DramaDialogMainView::OnShowDramaDialogBubble(engine::Table* args) {
    DramaLine line{.speaker = (*args)["Speaker"].AsObject<battle::ICreatureInfo>(),
                   .localizerID = args->GetInt32("LocalizerID"),
                   .span = args->GetFloat("Span"),
                   .stayTime = args->GetFloat("StayTime"),
                   .closeUntilChoose = args->GetBool("CloseUntilChoose")};
    args->TryGet("UIType", line.uiType);
    args->TryGet("FillImageName", line.fillImageName);
    args->TryGet("RoomPos", line.roomPos);

    // A playback shows no choices, so there a question's bubble goes with the next sentence too.
    const bool isPlayback = RogueLikeGame::IsStartedWithOption(BootGameOption::Playback);
    // The earlier bubbles are closed before the new one is added, or it would be among them.
    for (const Ref<Bubble>& earlier : Bubbles())
        if (isPlayback || !earlier->CloseUntilChoose()) earlier->Close();
    const Ref<Bubble> bubble = ui::Package::Create<Bubble>();
    // The area and the parent must both be set before Show, which places the bubble at once and
    // uses them.
    bubble->SetSaveArea(main_->m_SafeArea);
    main_->AddChild(bubble);
    bubble->Show(std::move(line));
}

void DramaDialogMainView::OnStoryChoiceMainViewClosed() {
    const std::vector<Ref<Bubble>> bubbles = Bubbles();
    // A question's bubble that has finished its wait has already requested the next sentence, and
    // a second request would be one too many. If the choice came earlier, the request is made
    // here, because closing the bubble ends its wait.
    if (!bubbles.empty() && !bubbles.back()->AllEnd() && bubbles.back()->CloseUntilChoose())
        InputDispacher::NextSentenceDialog();
    CloseBubbles();
}

std::vector<Ref<DramaDialogMainView::Bubble>> DramaDialogMainView::Bubbles() const {
    // The result is a separate list that holds references, so callers can close bubbles while they
    // walk through it without disturbing the children of main_.
    std::vector<Ref<Bubble>> bubbles;
    for (const Ref<ui::Element>& child : main_->Children())
        if (const auto bubble = child->As<Bubble>()) bubbles.emplace_back(bubble.Get());
    return bubbles;
}

void DramaDialogMainView::CloseBubbles() {
    for (const Ref<Bubble>& bubble : Bubbles()) bubble->Close();
}

} // namespace client
