#include "client/presentation/DotShows.h"

#include "battle/creatures/IPlayerCreatureInfo.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/InputEvents.h"
#include "config/Global.h"
#include "config/records/EffectDefine.h"
#include "engine/core/Transform.h"
#include "framework/event/EventDispatcher.h"

namespace client {

void DotShows::OnInit() {
    scope_.Add(EventDispatcher::Listen(EventDef::PlayerSpawnedEvent,
                                       [this](battle::IPlayerCreatureInfo* player) { player_ = player; }));
    scope_.Add(EventDispatcher::Listen(EventDef::PlayerDieEvent,
                                       [this](battle::IPlayerCreatureInfo*) { BattleEffects::Unload(dot_); }));
    scope_.Add(EventDispatcher::Listen(EventDef::JoystickInput, Bind<&DotShows::OnJoystickInput>(this)));
    dot_ = BattleEffects::Load(config::Global::Effect()->Dot);
    dot_->Loop();
}

void DotShows::OnUninit() {
    BattleEffects::Unload(dot_);
}

void DotShows::OnJoystickInput(Vector2 direction) {
    if (!dot_) return;
    const Vector3 offset{direction.x, 0, direction.y};
    const bool isPushed = player_ && offset.SquaredLength() >= 1e-10f;
    dot_->SetVisible(isPushed);
    if (isPushed)
        dot_->SetPosition(FixedPointExtension::ToEngineVector3(player_->TransformInfo()->Position()) + offset);
}

} // namespace client
