/*
 * Implements the part of a creature that its kinds share: setup, property access, visible model
 * nodes, taunting and summoning. Init stores the doll and configurations and adds the components
 * that the other methods use without checking, so it has to run before them. Property changes are
 * collected by GetPropertyEffects and announced by TriggerPropertyChanged, which updates life and
 * display. Summoning goes through Attendant for players and through CreatureSubSystem for others,
 * and both ways end in RaiseSummoned, which informs the summoner's triggers.
 */
#include "battle/creatures/BattleCreature.h"

#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "battle/ai/CreatureBehaviorTree.h"
#include "battle/ai/CreatureNavigator.h"
#include "battle/ai/RoguelikeCreatureAgent.h"
#include "battle/buffs/BuffResistanceTable.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/PropertyComponent.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/CreatureDeathProcess.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/FriendCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/Relic.h"
#include "battle/creatures/SyncComponent.h"
#include "battle/rundata/NPCProto.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/rundata/StuffProto.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "battle/util/GameUtils.h"
#include "config/Global.h"
#include "config/enums/TriggerOccasion.h"
#include "config/records/AffixesDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Actor.h"
#include "engine/core/Animation.h"
#include "engine/core/Transform.h"

#include <algorithm>

namespace battle {

namespace {

// Splits node names separated by |.
std::vector<std::string_view> SplitNodes(std::string_view names) {
    // The results are views into names, so the caller's string must outlive them. "a|b" gives "a"
    // and "b", and an empty string gives one empty node.
    std::vector<std::string_view> nodes;
    for (size_t from = 0;;) {
        const size_t to = names.find('|', from);
        // For the last node, to is npos and the length becomes huge; substr cuts it at the end of
        // the string.
        nodes.push_back(names.substr(from, to - from));
        if (to == std::string_view::npos) return nodes;
        from = to + 1;
    }
}

bool IsNumber(std::string_view text) {
    return base::ParseNumber<float>(text).has_value();
}

} // namespace

// Constructor and destructor are defined here because the header only declares the types held by
// unique_ptr, and deleting them needs the complete types.
BattleCreature::BattleCreature() = default;
BattleCreature::~BattleCreature() = default;

const std::string& BattleCreature::ActorName() const {
    return actor->name;
}
Maybe<ICharacterDoll> BattleCreature::Doll() const {
    return doll;
}
ITransformInfo* BattleCreature::TransformInfo() const {
    return transform;
}
Maybe<IHumanBodyInfo> BattleCreature::HumanBodyInfo() const {
    return humanBody.Get();
}
Maybe<ICreaturePropertyInfo> BattleCreature::BasicProperty() const {
    return BaseProperty().Get();
}
Ref<ICreaturePropertyInfo> BattleCreature::VarietyProperty() const {
    return property->GetNewProperty();
}

// Appends in table order without clearing the list, and repeated IDs stay.
void BattleCreature::GetAffixeList(std::vector<int32_t>& list) const {
    for (const Ref<Affixe>& affixe : affixeTable->affixes) list.push_back(affixe->config->ID);
}

void BattleCreature::GetAffixeListSorted(std::vector<int32_t>& list) const {
    // Sorts pointers, so the table keeps its own order. The stable sort leaves affixes of the same
    // source type in table order.
    std::vector<const Affixe*> affixes(affixeTable->affixes.begin(), affixeTable->affixes.end());
    std::ranges::stable_sort(affixes, {}, &Affixe::sourceType);
    const Maybe<const GlobalDefine> global = Global::Define();
    for (const Affixe* affixe : affixes) {
        const int32_t text = affixe->config->DecText.ID;
        // Affixes are hidden by their description text, not by their own ID, so all that share a
        // hidden text are left out.
        if (std::ranges::none_of(global->HideAffixesDecTextID, [=](const I18n& hidden) { return hidden.ID == text; }))
            list.push_back(affixe->config->ID);
    }
}

void BattleCreature::AddDieAnimationFinishListener(Listener listener) {
    // Client listeners have their own multicast, separate from onDieAnimationFinishEvent, which
    // passes a BattleCreature.
    onDieAnimationFinishEvent_Ext_.Add(std::move(listener));
}
void BattleCreature::RemoveDieAnimationFinishListener(const Listener& listener) {
    onDieAnimationFinishEvent_Ext_.Remove(listener);
}

int32_t BattleCreature::GetRelicTriggerCount(const RelicProto& relic) const {
    const Maybe<const PlayerCreature> player = AsPlayer();
    if (!player) return -1;
    const std::vector<Ref<Relic>>& relics = player->equipmentBar->relics;
    // Compares addresses: a different RelicProto object with the same content isn't found and
    // gives -1.
    const auto held = std::ranges::find_if(relics, [&](const Ref<Relic>& one) { return one->proto == &relic; });
    return held == relics.end() ? -1 : (*held)->TriggerCount();
}

// The doll, internal and baseProperty must not be null. external may be: the creature then has no
// role affixes, is recorded with ID 0 and gets no nickname here.
void BattleCreature::Init(const Ref<ICharacterDoll>& newDoll, const CharacterConfig* internal,
                          const RoleDefine* external, const Ref<GeneralProperty>& baseProperty, CharacterGroup side) {
    if (GameEnvironment::Mode() == GameMode::Game)
        GameCoreProcessRecorder::RecordAction(LogRecordType::GenCreature, PlayerIndex(),
                                              {external ? external->ID : 0, 0, 0});
    if (external) costValue_ = external->CostValue;
    doll = newDoll;
    internalCfg = internal;
    externalCfg = external;
    group = side;
    animationCfg = ConfigManager::Instance().GetAnimationConfig(internal->animatorName);
    // A missing animation configuration is only logged. Setup continues and animationCfg stays
    // null.
    if (!animationCfg)
        GAME_WARNING("CharacterConfigTable中没有找到对应的动画配置. ID：{0}, animatorName: {1}", internal->id,
                     internal->animatorName);

    // Reuses the property component if SetProperty was already called before Init.
    SetProperty(baseProperty);
    humanBody = actor->AddComponent<HumanBody>();
    humanBody->AssembleRigidbody(external);
    animator = actor->AddComponent<Animator>();
    skillDevice = actor->AddComponent<CreatureSkill>();
    actor->AddComponent<SyncComponent>()->SetSyncTransform(doll);
    resistanceTable = std::make_unique<BuffResistanceTable>();
    affixeTable = actor->AddComponent<AffixeTable>();
    // Needs the affix table created just above. Affixes of the role use the source ID 0.
    if (external)
        for (const int32_t affixe : external->Affix)
            affixeTable->AttachAffixe(TriggerSourceType::Role, 0, affixe, false);

    // Gives listeners that registered before Init the starting life.
    onCurHPChanged.Raise(baseProperty->CurHP());
    // Uses doll and internalCfg, so both must be set by now.
    ShowDefaultNodes(true);
    ResetNickName();
    ReAssembleNavigator();
}

void BattleCreature::ResetNickName() {
    // Without a role the nickname stays as it was.
    if (externalCfg) actorNickName = std::to_string(externalCfg->ID);
}

void BattleCreature::GetPropertyEffects(std::vector<PropertyEffect>& effects, SkillSlot bind) const {
    for (const BindedPropertyEffect& effect : affixeTable->propertyEffects)
        if (effect.binds.empty() || (bind != SkillSlot::None && effect.binds.Contains(bind)))
            effects.push_back(effect.propEffect);
    // Extra effects have no slot, so they are added for each request.
    effects.insert(effects.end(), extraPropertyEffects_.begin(), extraPropertyEffects_.end());
}

void BattleCreature::SetBattle(FP) {
    // Informs the listeners that AddOnBattleReadyListener has stored. The state isn't changed
    // here, and the base version ignores the fade time.
    onBattleReadyEvent.Raise(this);
}

void BattleCreature::OnTick(FP deltaTime) {
    Component::OnTick(deltaTime);
    // A disabled creature, for example during an exhibition, can still die.
    if (IsRunning()) UpdateMovement(deltaTime);
    CheckDeathFlag(deltaTime);
}

void BattleCreature::OnUninit() {
    Component::OnUninit();
    // The counterpart of the GenCreature record in Init, with the same arguments.
    if (GameEnvironment::Mode() == GameMode::Game)
        GameCoreProcessRecorder::RecordAction(LogRecordType::DesCreature, PlayerIndex(),
                                              {externalCfg ? externalCfg->ID : 0, 0, 0});
}

void BattleCreature::Release() {
    // The doll is released separately because it isn't destroyed by this creature's actor call; it
    // may be null if none was set.
    if (doll) doll->DestroySelf();
    actor->DestroySelf();
}

void BattleCreature::SetProperty(const Ref<GeneralProperty>& baseProperty) {
    // The component is added once. Later calls only replace the base property in it.
    if (!property) property = actor->AddComponent<PropertyComponent>();
    property->baseProperty = baseProperty;
}
void BattleCreature::SetDoll(const Ref<ICharacterDoll>& value) {
    doll = value;
}

void BattleCreature::InitOwnBuffs() {
    // The creature is passed as both creature arguments of the message. Init doesn't call this, so
    // whoever sets up the creature has to.
    if (!externalCfg) return;
    for (const int32_t buffID : externalCfg->Buff)
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, this, this, nullptr, buffID,
                                       CommonDef::BUFF_MAX_DURATION);
}

bool BattleCreature::InPreviewMode() const {
    const GameMode mode = GameEnvironment::Mode();
    return mode == GameMode::RolePreview || mode == GameMode::SkillPreview || mode == GameMode::EffectPreview;
}

Maybe<PlayerCreature> BattleCreature::AsPlayer() {
    // The type value replaces a dynamic cast, so only classes derived from PlayerCreature, or that
    // class itself, may return CreatureType::Player.
    return GetCreatureType() == CreatureType::Player ? static_cast<PlayerCreature*>(this) : nullptr;
}
Maybe<const PlayerCreature> BattleCreature::AsPlayer() const {
    return GetCreatureType() == CreatureType::Player ? static_cast<const PlayerCreature*>(this) : nullptr;
}

int32_t BattleCreature::PlayerIndex() const {
    const Maybe<const PlayerCreature> player = AsPlayer();
    // A player whose client isn't set yet also gives -1.
    return player && player->client ? player->client->PlayerIndex : -1;
}
Maybe<GeneralProperty> BattleCreature::BaseProperty() const {
    // Null until SetProperty has been called. AffectedProperty has no such check and needs the
    // component.
    return property ? property->baseProperty.Get() : nullptr;
}
GeneralProperty& BattleCreature::AffectedProperty(SkillSlot bind) const {
    return property->GetAffectedProperty(bind);
}
FP BattleCreature::LifeRate() const {
    const Maybe<GeneralProperty> base = BaseProperty();
    // Returns 0 for a maximum of 0 or less, which leaves no meaningful rate.
    return base->RealMaxHP() > 0 ? base->LifeRate() : 0;
}
Maybe<CreatureNavigator> BattleCreature::CNavigator() const {
    // Null if there is no navigator or if it is of another kind.
    return dynamic_cast<CreatureNavigator*>(navigator.Get());
}
int32_t BattleCreature::NextNormalAttack() const {
    return skillDevice->NextNormalAttack();
}

bool BattleCreature::HasAttributes(int32_t mask, FlagsRelation relation) const {
    // Without this line an empty mask would fail for the Or relation. For example, attributes 0101
    // with mask 0110 share only 0100, so And is false and Or is true.
    if (mask == 0) return true;
    return relation == FlagsRelation::And ? (attributes_ & mask) == mask : (attributes_ & mask) != 0;
}

void BattleCreature::AddOnBattleReadyListener(Delegate<void(BattleCreature*)> listener) {
    // A listener that comes too late for the event is called once, at once, and isn't stored. An
    // empty one is ignored in that case.
    if (state != CharacterState::Fighting)
        onBattleReadyEvent.Add(std::move(listener));
    else if (listener)
        listener(this);
}

void BattleCreature::TriggerPropertyChanged(bool applylife) {
    onPropertyChanged.Raise(this);
    // Life is applied before the doll and the power bar are updated, so they show the new maximum.
    // Without applylife the life isn't touched.
    if (applylife) ApplyLife();
    if (doll) doll->UpdateProerties();
    const Maybe<PlayerCreature> player = AsPlayer();
    if (player && player->playerSkill) player->playerSkill->UpdatePowerBar();
}

void BattleCreature::TrigerAffixeChanged() {
    if (onAffixeChanged_) onAffixeChanged_(this);
}

void BattleCreature::SetExtraPropertyEffects(std::vector<PropertyEffect> effects) {
    // Replaces the earlier extra effects, while AddExtraPropertyEffects appends to them. Neither
    // announces the change, so call TriggerPropertyChanged afterwards if it should take effect on
    // life and display.
    extraPropertyEffects_ = std::move(effects);
}
void BattleCreature::AddExtraPropertyEffects(const std::vector<PropertyEffect>& effects) {
    extraPropertyEffects_.insert(extraPropertyEffects_.end(), effects.begin(), effects.end());
}

void BattleCreature::ShowBody(bool show) {
    // A dead creature keeps its collision and state bar as they are, so showing a corpse doesn't
    // make it solid again.
    if (!IsDead()) {
        humanBody->EnableCollision(show);
        doll->EnableStateBar(show);
    }
    // The ring is only switched off here. Showing the body again doesn't bring it back.
    if (!show) doll->EnableTargetRing(false, 0);
    doll->EnableRendering(show);
    if (show)
        ShowWeapons(SkillSlot::Attack);
    else
        HideWeapons(SkillSlot::Attack);
    ShowDefaultNodes(show);
}

void BattleCreature::ShowWeapons(SkillSlot slot) {
    // Kept in a local variable because the nodes below are views into it.
    const std::string names = GetWeaponName(slot);
    if (names.empty()) return;
    const std::vector<std::string_view> nodes = SplitNodes(names);
    // "sheath|0.3|sword": hides the first node and shows the third.
    if (nodes.size() >= 3 && IsNumber(nodes[1])) {
        doll->EnableNode(nodes[0], true);
        doll->EnableNode(nodes[0], false);
        doll->EnableNode(nodes[2], true);
        return;
    }
    // Without a number in second place the names are a plain list: "left|right" shows both nodes.
    EnableNodes(names, true);
}

void BattleCreature::HideWeapons(SkillSlot slot) {
    // Takes the names as a plain list, so for "sheath|0.3|sword" the sheath is hidden along with
    // the sword.
    EnableNodes(GetWeaponName(slot), false);
}
void BattleCreature::ShowDefaultNodes(bool show) {
    EnableNodes(internalCfg->defaultEnabledNodes, show);
}
void BattleCreature::EnableNodes(std::string_view names, bool enabled) {
    // Needed because SplitNodes returns one empty node for an empty string.
    if (names.empty()) return;
    for (const std::string_view node : SplitNodes(names)) doll->EnableNode(node, enabled);
}

void BattleCreature::SetTauntCreature(BattleCreature* taunter) {
    // Stored even without a behaviour tree. Null ends the taunt and leaves the agent's current
    // target alone.
    tauntCreature = taunter;
    const Maybe<RoguelikeCreatureAgent> agent = behaviorTree ? behaviorTree->CreatureAgent() : nullptr;
    if (!taunter || !agent) return;
    // Don't interrupt behaviour that targets its own side.
    const Maybe<BattleCreature> target = agent->ActorData->GetTargetCreature();
    // A monster that attacks a hero turns to the hero's follower that taunts it, while one that
    // targets its own ally keeps that target. Without a target nothing is changed here.
    if (target && target->group == taunter->group) agent->ActorData->SetTarget(taunter, 0);
}

void BattleCreature::SummonCreatureToken(int32_t roleID, SpawnReason reason, const FPVector3& position,
                                         const FPQuaternion& rotation, bool notExtendProp) {
    if (const Maybe<PlayerCreature> player = AsPlayer()) {
        // A player's token needs a proto, because Attendant stores it in the run.
        const Ref<NPCProto> proto = Make<NPCProto>(roleID);
        proto->NotExtendProp = notExtendProp;
        proto->SpawnReason = reason;
        const Maybe<FriendCreature> token =
            player->attendant->CreateFriendToken(proto, reason, position, rotation, true);
        if (IDPTaskEventHandler* tasks = player->TaskEvent(); token && tasks) tasks->OnPlayerSummoned(token);
        // Attendant::CreateFriendToken has already called RaiseSummoned, so going on would raise
        // the occasion twice.
        return;
    }

    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    Maybe<BattleCreature> token;
    if (group == CharacterGroup::OppsiteSide) {
        token =
            creatures->CreateMonsterToken(this, reason, roleID, position, rotation, true, true, notExtendProp).Get();
        // Tokens of monsters other than bosses take over these two flags if the summoner has them.
        // Its other flags aren't passed on.
        if (token && externalCfg->Rank != MonsterRank::Boss)
            token->AddAttributes(attributes_ & (CreatureFlagMask::KeyCreature | CreatureFlagMask::RoomLayoutSpawning));
    } else {
        token =
            creatures->CreateFriendToken(this, nullptr, reason, roleID, position, rotation, true, notExtendProp).Get();
    }
    if (!token) return;
    // The occasion waits until the token is ready to fight. The summoner may be gone by then,
    // hence the weak reference. If the token is already fighting, this runs immediately.
    token->AddOnBattleReadyListener([summoner = WeakRef<BattleCreature>(this), reason](BattleCreature* ready) {
        if (summoner) summoner->RaiseSummoned(ready, reason);
        // During an extermination, a token that becomes ready is killed without a death
        // performance, after the summoner's triggers have run.
        if (GameEnvironment::Exterminating()) ready->Kill(false);
    });
}

void BattleCreature::RaiseSummoned(BattleCreature* token, SpawnReason reason) {
    // Avoids building an input that no trigger would read.
    if (!HasTrigger(TriggerOccasion::SummonedCreature)) return;
    const TriggerInput input;
    input->SetValue(TriggerInputParam::TargetCreature, token);
    // The slot is derived from the spawn reason, so triggers can tell which skill summoned the
    // token.
    input->SetValue(TriggerInputParam::SkillSlot, GameUtils::GetSkillSlot(reason));
    Trigger(TriggerOccasion::SummonedCreature, input);
}

} // namespace battle
