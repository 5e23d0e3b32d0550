// How the core's tutorial and story trees reach the client.
#pragma once

#include "battle/shell/IGuideShows.h"
#include "client/presentation/GameShowsBase.h"

namespace client {

class GuideShows final : public GameShowsBase, public battle::IGuideShows {
public:
    void FinishBehaviourTree(std::string_view rootTaskName) override;
    void BindGuideTextPosition(FPVector2 pos) override;
    // Turns every joystick input on again.
    void ResetSettings() override;
    void ExecuteSwitchControl(int32_t param1, std::string_view param2, std::string_view param3) override;
    void ShowChoice(const std::vector<int32_t>& optionsLocalizerID) override;
    // `span` and `stayTime` are in milliseconds.
    void ShowDialogSentence(battle::ICreatureInfo* speaker, battle::ActorDialogUI uiType, int32_t localizerID,
                            float span, float stayTime, std::string_view fillImageName, const FPVector3& bubblePos,
                            bool closeUntilChoose) override;
};

} // namespace client
