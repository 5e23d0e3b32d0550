#include "client/presentation/DeathShows.h"

#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "config/enums/Gameplay.h"
#include "engine/core/Transform.h"
#include "engine/shell/LayerDef.h"
#include "framework/common/CommonTools.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/scene/Camera.h"
#include "platform/scene/CameraBrain.h"
#include "platform/time/Waits.h"
#include "platform/tween/Tween.h"

#include <cmath>
#include <numbers>

namespace client {

class BattleFigureView;
class BeatMainView;
class BulletCommentView;
class ChatBubbleView;
class GameMainView;
class VirtualJoystickView;

using battle::GameCoreFacade;

namespace {

constexpr uint32_t OnlyHero = Layers::Mask(engine::LayerDef::TransparentFX) | Layers::Mask(engine::LayerDef::Death);

} // namespace

bool DeathShows::HasTimeLimitEndedRun() {
    const auto me = battle::RGDataManager::Instance().MyOwnPlayer();
    return GameCoreFacade::Racing.HasModeEnabled(config::Gameplay::BattleTimeLimit) &&
           GameCoreFacade::Racing.GetTimeLimitCountdown() <= 0 && me &&
           me->CurrentHero->Status == battle::HeroStatus::Dead;
}

bool DeathShows::IsOnlyHeroShown() {
    const auto camera = Camera::Main();
    return camera && camera->settings.LayerMask == OnlyHero;
}

void DeathShows::OnInit() {
    scope_.Add(EventDispatcher::Listen(EventDef::PlayerDieEvent, Bind<&DeathShows::OnPlayerDieEvent>(this)));
}

void DeathShows::OnUninit() {
    Tween::KillAllOf(this);
    if (!camera_) return;
    camera_->settings.LayerMask = cameraDefaultCullingMask_;
    if (const auto brain = camera_->Owner().Get<CameraBrain>()) brain->SetEnabled(true);
}

void DeathShows::OnPlayerDieEvent(battle::IPlayerCreatureInfo*) {
    if (handledDeathMsg_ || HasTimeLimitEndedRun()) return;
    handledDeathMsg_ = true;
    const auto player = GameCoreFacade::Creature.GetPlayerCreatureInfo();

    camera_ = Camera::Main().Get();
    if (camera_) cameraDefaultCullingMask_ = std::exchange(camera_->settings.LayerMask, OnlyHero);
    if (const CharacterDoll* doll = CharacterDoll::Of(player)) SetLayer(*doll->GetObject(), engine::LayerDef::Death);

    BattleHUDView::Clear();
    for (const int32_t view :
         {UIID::GetID<VirtualJoystickView>(), UIID::GetID<GameMainView>(), UIID::GetID<BattleFigureView>(),
          UIID::GetID<ChatBubbleView>(), UIID::GetID<BeatMainView>(), UIID::GetID<BulletCommentView>()})
        UIManager::Instance().Close(view);
    if (camera_ && player) {
        constexpr float BelowHead = 0.9f; // when a teammate has ended the run, this hero still stands
        const Vector3 feet = FixedPointExtension::ToEngineVector3(player->TransformInfo()->Position());
        MoveCamera(*camera_.Get(), feet + Vector3{0, player->LifeRate() > 0 ? BelowHead : 0, 0});
    }

    const bool hasQuit = player && player->DeadReason() != battle::PlayerDeadReason::GetDamage;
    const QuitReason reason = hasQuit ? QuitReason::Manual : QuitReason::Die;
    scope_.Add(CallLater(
        ARPGBasicConfig::Instance().DeathBackHallDelay,
        [reason] { RogueLikeGame::Instance().RequestQuit(reason, false); }, TimeKind::Unscaled));
}

// Shows the body between the title and the advice of BattleResultView.
void DeathShows::MoveCamera(Camera& camera, Vector3 body) {
    constexpr float AboveMiddle = 0.11f; // of the screen's height
    // The brain would put the camera back in every frame.
    if (const auto brain = camera.Owner().Get<CameraBrain>()) brain->SetEnabled(false);
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    const Transform& eye = camera.GetTransform();
    const float height = 2 * std::tan(camera.settings.FieldOfView * std::numbers::pi_v<float> / 360);
    const Vector3 away = (-eye.Forward() - eye.Up() * (height * AboveMiddle)).Normalized();
    const auto move = [this](Vector3 position) {
        if (camera_) camera_->GetTransform().SetPosition(position);
    };
    Tween::Value(eye.Position(), body + away * tuning.DeathCameraDistance, tuning.DeathCameraTime, move)
        .SetEase(Ease::InQuad)
        .BindTo(this);
}

} // namespace client
