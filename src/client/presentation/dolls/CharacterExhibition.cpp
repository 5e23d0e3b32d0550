/*
 * Shows what a hero has gained as a row of cards on a looping panel effect. SetShowData stores the
 * data, ShowItems turns it into cards cloned from the panel's hidden template, and tweens then
 * shrink or fly the panel until CloseItems hides it. Cards wander between pool_ and items_, so a
 * clone is reused in later showings. The panel's tweens are bound to this object, which lets one
 * call end them before a new showing or at the close.
 */
#include "client/presentation/dolls/CharacterExhibition.h"

#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameEnvironment.h"
#include "client/presentation/ComplexShows.h"
#include "client/presentation/GameShows.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/run/FixedPointExtension.h"
#include "client/ui/battle/HudEvents.h"
#include "config/Global.h"
#include "config/records/EffectDefine.h"
#include "config/records/SoundDefine.h"
#include "engine/core/Transform.h"
#include "framework/event/EventDispatcher.h"
#include "platform/tween/Tween.h"

namespace client {

CharacterExhibition::CharacterExhibition(battle::IPlayerCreatureInfo* player)
    : player_(player), panel_(BattleEffects::Load(config::Global::Effect()->Exhibition, true)) {
    panel_->Loop();
    panel_->SetVisible(false);
    if (panel_->Object()) itemTemplate_ = panel_->Object()->FindChild("root/item").Get();
    // The template is only there to be cloned and never shown itself. Without it ShowItems makes
    // no cards.
    if (itemTemplate_) itemTemplate_->SetActive(false);
}

// The panel goes back to its pool as it came.
CharacterExhibition::~CharacterExhibition() {
    // Cards on show go to the pool first, so that the loop below reaches every clone.
    ReturnShowingItems();
    for (ExhibitItem& item : pool_) item.Destroy();
    BattleEffects::Unload(subEffect_);
}

bool CharacterExhibition::IsLocalPlayer() const {
    return player_ && player_->Client() && player_->Client()->IsMe();
}

Vector3 CharacterExhibition::PlayerPosition() const {
    return player_ ? FixedPointExtension::ToEngineVector3(player_->TransformInfo()->Position()) : Vector3();
}

void CharacterExhibition::SetShowData(const Value& data, std::string_view effectName) {
    // Earlier cards leave even if the new data is then ignored, in which case data_ keeps its old
    // value.
    ReturnShowingItems();
    if (!player_ || !player_->IsState(battle::CharacterState::Fighting)) return;
    // The old effect goes before the name is tested, so an empty name leaves the panel without
    // one.
    BattleEffects::Unload(subEffect_);
    if (!effectName.empty() && panel_->Object()) {
        subEffect_ = BattleEffects::Load(effectName);
        subEffect_->SetParent(panel_->Object());
        subEffect_->Loop();
    }
    data_ = data;
}

// Goods count as their relic if they have one, otherwise as their skill. A value of a kind that no
// card can show gives an empty list.
std::vector<Value> CharacterExhibition::Entries() const {
    std::vector<Value> entries;
    if (const auto* goodsList = data_.As<std::vector<Ref<battle::GoodsProto>>>()) {
        for (const Ref<battle::GoodsProto>& goods : *goodsList)
            entries.push_back(goods->RelicProto ? Value(goods->RelicProto) : Value(goods->SkillProto));
    } else if (const auto* relics = data_.As<std::vector<Ref<battle::RelicProto>>>()) {
        entries.assign(relics->begin(), relics->end());
    } else if (ExhibitItem::CanShow(data_)) {
        entries.push_back(data_);
    }
    return entries;
}

void CharacterExhibition::ShowItems() {
    constexpr float CardPitch = 3.1f;
    constexpr float AppearDelay = 0.5f;
    Tween::KillAllOf(this); // an earlier showing may still be moving the panel
    isFlying_ = false;
    // An empty list without a template keeps GetItem from cloning nothing.
    const std::vector<Value> entries = itemTemplate_ ? Entries() : std::vector<Value>();
    // Centres the row: three cards stand at 3.1, 0 and -3.1, a single one at 0. The size is made a
    // float before 1 is taken off, so an empty list can't wrap around.
    float x = CardPitch * (static_cast<float>(entries.size()) - 1) / 2;
    for (const Value& entry : entries) {
        ExhibitItem& card = GetItem();
        card.SetData(entry, player_->Client());
        card.SetPosition({x, 0, 0});
        card.PlayAnim(AppearDelay);
        x -= CardPitch;
    }
    if (const auto complex = GameShows::Find<ComplexShows>(); complex && IsLocalPlayer())
        complex->PlaySoundAt(player_->TransformInfo()->Position(), config::Global::Sound()->Gain, false, -1, 0);
    // Place, turn and scale are all set again, because ShowNonWeaponEffect and FlyItems leave the
    // panel moved and small.
    panel_->SetPosition(PlayerPosition() + Vector3{0, 5.2f, -1.87f});
    panel_->SetRotation(Quaternion::Euler({0, 180, 0}));
    panel_->SetLocalScale(Vector3::One());
}

void CharacterExhibition::ShowEffect() {
    // The panel is needed for later showings, so it must not be unloaded when the time is over.
    panel_->Play(999, false);
}

void CharacterExhibition::ShowNonWeaponEffect() {
    const auto resize = [this](Vector3 scale) { panel_->SetLocalScale(scale); };
    const auto move = [this](Vector3 position) { panel_->SetPosition(position); };
    // The panel has shrunk to nothing after 0.2 seconds, before the move of 0.5 seconds ends.
    Tween::Value(panel_->LocalScale(), Vector3(), 0.2f, resize).SetEase(Ease::InQuad).BindTo(this);
    Tween::Value(panel_->Position(), PlayerPosition() + Vector3{0, 0.2f, 0}, 0.5f, move).BindTo(this);
}

void CharacterExhibition::FlyItems() {
    ShowItems();
    // Set after ShowItems, which clears the flag and kills the tweens of an earlier flight.
    isFlying_ = true;
    const auto approach = [this](float share) {
        // Both ends are read anew at each step, so the panel follows a hero who walks on. Past a
        // share of 0.75 CloseItems ends the flight, and with it both tweens.
        panel_->SetPosition(Vector3::Lerp(panel_->Position(), PlayerPosition() + Vector3{0, 0.5f, 0}, share));
        if (share > 0.75f) CloseItems();
    };
    const auto resize = [this](float scale) { panel_->SetLocalScale(Vector3::One() * scale); };
    Tween::Run(1, approach).SetDelay(1).SetEase(Ease::InCubic).BindTo(this);
    Tween::Value(1.0f, 0.2f, 0.75f, resize).SetDelay(1).SetEase(Ease::InQuad).BindTo(this);
}

void CharacterExhibition::CloseItems() {
    Tween::KillAllOf(this);
    // Sent before the panel is hidden and its cards go back, with the place that the panel has
    // reached. Only a single skill as data sends it; a list doesn't.
    if (auto* weapon = data_.AsObject<battle::SkillProto>())
        EventDispatcher::TriggerEvent(EventDef::PlayUIGetWeaponEffect, weapon, panel_->Position());
    panel_->SetVisible(false);
    ReturnShowingItems();
    // The flag must be read before it is cleared below: a flight leaves the joystick as it is.
    if (IsLocalPlayer() && !battle::GameEnvironment::InteractingWithKeeper() && !isFlying_)
        EventDispatcher::TriggerEvent(EventDef::ShowVirtualJoystick, true);
    isFlying_ = false;
}

ExhibitItem& CharacterExhibition::GetItem() {
    if (pool_.empty()) pool_.emplace_back(itemTemplate_->Clone());
    // The reference is good only until the next card is added, since items_ may then move its
    // elements.
    ExhibitItem& card = items_.emplace_back(pool_.front());
    pool_.pop_front();
    card.SetActive(true);
    return card;
}

void CharacterExhibition::ReturnShowingItems() {
    // The exchange empties items_ before the loop, so no card is in both containers afterwards.
    for (ExhibitItem& card : std::exchange(items_, {})) {
        card.SetActive(false);
        pool_.push_back(card);
    }
}

} // namespace client
