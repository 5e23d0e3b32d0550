// Everything that the core shows apart from characters and sparks: sounds, free effects, shakes, slow motion and the
// battle's views.
#pragma once

#include "battle/shell/IComplexShows.h"
#include "battle/shell/ShowTypes.h"
#include "client/presentation/GameShowsBase.h"
#include "client/ui/battle/hud/HUDRiftInteraction.h"
#include "platform/scene/SceneObject.h"

#include <vector>

namespace client {

class ComplexShows final : public GameShowsBase, public battle::IComplexShows {
public:
    // A word such as "Miss" that floats over `owner`, at the offset `relative`.
    static void ShowTips(battle::TipsType type, std::string_view text, const FPVector3& fromPosition,
                         const SceneObject& owner, Vector3 relative);
    // Queues a line on the guide's top tip.
    void ShowTips(std::string_view tips);

    void PlaySound(std::string_view soundType, bool isLooping, float volume, float pitchRange) override;
    void PlaySoundAt(const FPVector3& worldPos, std::string_view soundType, bool isLooping, float volume,
                     float pitchRange) override;
    void PlayBgMusic(std::string_view clipName, bool isLooping) override;
    void StopBgMusic() override;

    void CameraShake(int32_t shakeID) override;
    void PlayEffect(std::string_view effectName, float delay, const FPVector3& position, const FPQuaternion& rotation,
                    const FPVector3& scale) override;
    void PlayEffect(std::string_view effectName, battle::ISparkInfo* spark, battle::ICharacterDoll* doll,
                    battle::CharacterLocalPos localPos, const FPQuaternion& rotation, const FPVector3& scale,
                    const FPVector3& offset) override;
    void PlayBashScreenEffect() override;
    void PlayDarkEffect(int32_t darkID) override;
    void StopDarkEffect() override;
    void PlayBarrage(int32_t barrageID) override;
    void PlayBossComeEffect(battle::BossComeStyle style, const FPVector3& worldPos) override;
    void BlockFrame(float frameCount) override;
    void BulletTime(int32_t curveID, int32_t priority) override;
    Ref<battle::IEffectDoll> CreateEffect(std::string_view effectName) override;
    Ref<battle::IPortalDoll> CreatePortal(std::string_view portalName) override;
    void DebugPoint(std::string_view name, const FPVector3& position, float size, bool clearOthers) override;

    void CloseLoadingUI() override;
    void PauseGame() override;
    void ContinueGame() override;
    void OpenUI(battle::UIType uiType, int32_t localizerID, std::string_view imgName) override;
    void CloseUI(battle::UIType uiType) override;
    void CloseAllUI() override;
    void ShowNarrationUI(const std::vector<int32_t>& localizers) override;
    void ShowBattleUI(bool showJoystick, bool showSpecialButton, bool showOtherUI) override;
    void ShowBeatNum(battle::ICreatureInfo* actor, const FPVector3& worldPos, std::string_view num) override;
    void EnableInput(battle::InputType inputType, bool enabled) override;
    void ShowReadyCountdown(bool show, int32_t countdown) override;
    void ShowDecisionCountdown(bool show, int32_t countdown) override;
    void ShowChallengeAdded(const battle::ChallengeProto& challenge) override;
    void UpdateQuickKillTimer(FP ratio) override;
    void UpdateQuickKillFigure(int32_t killCount, int32_t nextBonusCount) override;
    void OpenRiftInteractionUI(int32_t portalIndex, battle::IPortalDoll* portal, int32_t riftID) override;
    void CloseRiftInteractionUI(bool immediately) override;
    void CloseNPCDialogUI() override;
    void ShowTrophyUI(battle::TrophySwitchType type) override;
    void ShowRelicTips(const std::vector<Ref<battle::RelicProto>>& protos) override;

    void OnUninit() override;

private:
    void ClearDebugPoints();
    void ShowCountdown() const;

    int32_t secondsToGo_ = 0;     // until all players go on; 0: no countdown
    int32_t secondsToDecide_ = 0; // of a fallen player
    std::vector<int32_t> openUI_; // view ids in opening order; may repeat
    std::vector<WeakRef<SceneObject>> points_;
    Ref<HUDRiftInteraction> riftInteractionHud_;
};

} // namespace client
