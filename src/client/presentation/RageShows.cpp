/*
 * Loads the gauge effect in OnInit and keeps it in step with the player. Spawn and rage events
 * lead to UpdateRage, which works out the ratio and hands it to the RageBar on the effect's
 * object, while LateUpdate moves the effect to the player's doll. The player's death unloads the
 * effect, and a later spawn event doesn't load it again.
 */
#include "client/presentation/RageShows.h"

#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/dolls/DollBody.h"
#include "client/presentation/effects/BattleEffects.h"
#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/records/EffectDefine.h"
#include "framework/event/EventDispatcher.h"
#include "platform/loop/Loop.h"
#include "platform/render/SpriteRenderer.h"

namespace client {

// A ratio of 0.25 fills a quarter of the ring and turns the sparkle to -90 degrees, the end of the
// filled part. A missing child is skipped.
void RageBar::SetRatio(float ratio) {
    const auto fill = Owner().FindChild("Canvas/Fill");
    if (const auto image = fill ? fill->Get<SpriteRenderer>() : nullptr) image->FillAmount = ratio;
    if (const auto sparkle = Owner().FindChild("Canvas/Sparkle"))
        sparkle->GetTransform().SetLocalEuler({0, 0, -360 * ratio});
}

void RageShows::OnInit() {
    scope_.Add(EventDispatcher::Listen(EventDef::PlayerSpawnedEvent, Bind<&RageShows::OnPlayerReady>(this)));
    scope_.Add(EventDispatcher::Listen(EventDef::PlayerDieEvent,
                                       [this](battle::IPlayerCreatureInfo*) { BattleEffects::Unload(rageBarEf_); }));
    scope_.Add(EventDispatcher::Listen(EventDef::RageChangeEvent, [this](FP, FP, bool) { UpdateRage(); }));
    scope_.Add(EventDispatcher::Listen(EventDef::UltimateSkillChanged, [this](int32_t) { UpdateShowing(); }));
    scope_.Add(Loop::On(Phase::Late, Bind<&RageShows::LateUpdate>(this)));

    rageBarEf_ = BattleEffects::Load(config::Global::Effect()->RageBar);
    rageBarEf_->SetPosition({1000, 0, 0}); // out of view until there is a player
    rageBarEf_->Loop();
    // The player may spawn before the effect has loaded, and UpdateRage returns early until then,
    // so the ratio is set once more here. The guard ties the callback to the show's scope.
    rageBarEf_->AddLoadedCallback(scope_.Guard([this](GameResource&) { UpdateRage(); }));
}

void RageShows::OnUninit() {
    BattleEffects::Unload(rageBarEf_);
}

void RageShows::OnPlayerReady(battle::IPlayerCreatureInfo* player) {
    player_ = player;
    UpdateRage();
    UpdateShowing();
}

void RageShows::UpdateRage() {
    if (!rageBarEf_ || !rageBarEf_->Object()) return;
    float ratio = 0;
    if (const auto property = player_ ? player_->BasicProperty() : nullptr) {
        // The ratio stays 0 without a player or properties, and a maximum of 0 never becomes a
        // divisor. 50 of 200 gives 0.25.
        const FP maximum = property->Get(config::Attribute::MaxAnger);
        if (maximum > 0) ratio = (property->GetExtra(battle::ExtraAttribute::CurAnger) / maximum).ToFloat();
    }
    rageBarEf_->Object()->GetOrAdd<RageBar>().SetRatio(ratio);
}

void RageShows::UpdateShowing() {
    if (player_ && rageBarEf_) rageBarEf_->SetVisible(true);
}

// While the player has no doll, the effect stays where it was last put.
void RageShows::LateUpdate() {
    const SceneObject* doll = DollBody::ObjectOf(player_.Get());
    if (rageBarEf_ && doll) rageBarEf_->SetPosition(doll->GetTransform().Position());
}

} // namespace client
