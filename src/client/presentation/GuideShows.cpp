/*
 * Passes the requests of the guide and story trees on to the client's own systems. Joystick
 * settings and text positions go out as events, switches go to GuideTrigger, and choices and
 * dialog lines open story views. The methods hold no state of their own: the names of finished
 * trees are kept by ConditionTypeParamHelper under the FinishedBehavic condition.
 */
#include "client/presentation/GuideShows.h"

#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideTrigger.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/story/DramaDialogMainView.h"
#include "client/ui/battle/story/DramaLine.h"
#include "client/ui/battle/story/StoryChoiceMainView.h"
#include "client/ui/battle/story/StoryControl.h"
#include "framework/event/EventDispatcher.h"

#include <algorithm>

namespace client {

// The stored list is read, extended and written back whole, so that the names of earlier trees are
// kept. A tree that finishes twice appears once.
void GuideShows::FinishBehaviourTree(std::string_view rootTaskName) {
    std::vector<std::string> finished;
    ConditionTypeParamHelper::TryGet(config::GuideConditionType::FinishedBehavic, finished);
    if (std::ranges::find(finished, rootTaskName) == finished.end()) finished.emplace_back(rootTaskName);
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::FinishedBehavic, finished);
}

void GuideShows::BindGuideTextPosition(FPVector2 pos) {
    EventDispatcher::TriggerEvent(EventDef::BindGuideTextPosition, FixedPointExtension::ToEngineVector3XZ(pos));
}

void GuideShows::ResetSettings() {
    EventDispatcher::TriggerEvent(EventDef::EnableJoystickDragging, true);
    EventDispatcher::TriggerEvent(EventDef::EnableJoystickClicking, true);
    EventDispatcher::TriggerEvent(EventDef::EnableJoystickSliding, true);
}

void GuideShows::ExecuteSwitchControl(int32_t param1, std::string_view param2, std::string_view param3) {
    GuideTrigger::ExecuteSwitchControl(param1, param2, param3);
}

// Playback is tested first, so a playback neither opens the view nor sends a choice from here,
// even when the story is sped up. Otherwise a sped-up story takes option 0 at once, without
// showing the view.
void GuideShows::ShowChoice(const std::vector<int32_t>& optionsLocalizerID) {
    if (RogueLikeGame::IsStartedWithOption(BootGameOption::Playback)) return;
    if (StoryControl::isSpeedUp()) return InputDispacher::StoryChoice(0);
    StoryChoiceMainView::Show(optionsLocalizerID);
}

void GuideShows::ShowDialogSentence(battle::ICreatureInfo* speaker, battle::ActorDialogUI uiType, int32_t localizerID,
                                    float span, float stayTime, std::string_view fillImageName,
                                    const FPVector3& bubblePos, bool closeUntilChoose) {
    // The division is done in float, so fractions survive: a span of 1500 becomes 1.5. The image
    // name is copied because the caller's string_view doesn't own its text.
    DramaDialogMainView::ShowDramaDialog({.speaker = speaker,
                                          .uiType = uiType,
                                          .localizerID = localizerID,
                                          .span = span / 1000, // the trees give milliseconds
                                          .stayTime = stayTime / 1000,
                                          .fillImageName = std::string(fillImageName),
                                          .roomPos = bubblePos,
                                          .closeUntilChoose = closeUntilChoose});
}

} // namespace client
