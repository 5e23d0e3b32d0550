/*
 * Builds and moves the pieces of an item drop. CreateEntity loads a model by the kind of item and
 * throws it on an arc, and OnLanded adds glow, name tag and animation. After Gather, the update of
 * DropObject calls Fly for each piece until it returns true. The pieces' state is in DropEntity,
 * which has to stay at one address while the arc runs.
 */
#include "client/presentation/drops/DropItem.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/shell/GameEnvironment.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/presentation/effects/Movement.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "config/GameDefEnumExtension.h"
#include "config/Global.h"
#include "config/enums/Token.h"
#include "config/records/EffectDefine.h"
#include "config/records/EquipAttrTypeDefine.h"
#include "config/records/EquipSuitDefine.h"
#include "config/records/FodderDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/resource/ModelResource.h"
#include "platform/time/Random.h"
#include "platform/time/Time.h"
#include "platform/tween/Tween.h"

#include <algorithm>

namespace client {

using config::EffectDefine;
using config::GameDefEnumExtension;
using config::GoodsType;

namespace {

constexpr float PickDelay = 0.6f;

// By quality.
using QualityEffects = config::Text EffectDefine::*[6];
// The numeric quality is the index, so the order here must follow the enum.
constexpr QualityEffects Glows = {&EffectDefine::Drop_Poor, &EffectDefine::Drop_Common, &EffectDefine::Drop_Uncommon,
                                  &EffectDefine::Drop_Rare, &EffectDefine::Drop_Epic,   &EffectDefine::Drop_Legendary};
constexpr QualityEffects Trails = {&EffectDefine::Trail_Poor,     &EffectDefine::Trail_Common,
                                   &EffectDefine::Trail_Uncommon, &EffectDefine::Trail_Rare,
                                   &EffectDefine::Trail_Epic,     &EffectDefine::Trail_Legendary};

// Null if the table names none.
Ref<EffectResource> AttachQualityEffect(const QualityEffects& names, const DropEntity& entity, Vector3 offset) {
    // A negative quality becomes a huge index, so this one test catches both ends.
    const auto index = static_cast<size_t>(entity.quality);
    if (index >= std::size(names) || (*config::Global::Effect().*names[index]).empty()) return nullptr;
    Ref<EffectResource> effect = BattleEffects::Load(*config::Global::Effect().*names[index], true);
    effect->SetPosition(offset);
    effect->SetParent(entity.resource->Object());
    effect->Loop();
    return effect;
}

// The cast is unchecked. It holds because CreateEntity stores nothing but a ModelResource.
void PlayModelState(const DropEntity& entity, std::string_view state) {
    if (const auto animator = static_cast<const ModelResource&>(*entity.resource).Animator()) animator->Play(state);
}

std::string_view DescribeEquipment(const StuffData& item, DropEntity& entity) {
    // An item that is no EquipData, or has no attribute config, gets an empty model name and
    // leaves name and quality as they were.
    const auto* equip = dynamic_cast<const EquipData*>(&item);
    const auto part = equip ? equip->EquipAttrTypeCfg() : nullptr;
    if (!part) return {};
    entity.name = equip->Name();
    entity.quality = static_cast<config::Quality>(equip->RarityColor());
    return part->DropModel;
}

// Sets the piece's name and quality, and returns the name of its model.
std::string_view Describe(const StuffData& item, DropEntity& entity) {
    switch (item.Type) {
    case GoodsType::Token:
        // Tokens set no quality, so they keep Poor, the default of DropEntity.
        entity.name = LocalizedStr(GameDefEnumExtension::Text(static_cast<config::Token>(item.ID)));
        return GameDefEnumExtension::DropModel(static_cast<config::Token>(item.ID));
    case GoodsType::Equip: return DescribeEquipment(item, entity);
    case GoodsType::Fodder:
        if (const auto fodder = battle::ConfigData().GetFodderByID(item.ID)) {
            entity.name = LocalizedStr(fodder->NameText);
            entity.quality = fodder->Quality;
            return fodder->DropModel;
        }
        GAME_ERROR("there is no fodder config with id {0}", item.ID);
        return {};
    case GoodsType::Weapon:
    case GoodsType::SkillStone:
        entity.name = item.Name();
        entity.quality = item.Quality();
        return GameDefEnumExtension::DropModel(item.Type);
    default: return {};
    }
}

} // namespace

bool DropItem::CreateEntity(size_t index, const CreateDropDesc& desc, DropEntity& entity) {
    // The description may ask for more pieces than it has items; the surplus ones are refused and
    // Create drops them.
    if (index >= desc.resources.size()) return false;
    entity.goods = desc.resources[index];
    entity.pickDelay = PickDelay;
    const Ref<ModelResource> model = Make<ModelResource>();
    // Loaded synchronously, because the object is tested and posed right below. Describe also
    // fills in the name and quality that OnLanded shows later.
    model->Load(PoolType::BATTLE_ARTICLE, Describe(*entity.goods, entity), true);
    if (!model->Object()) return false;
    entity.resource = model;
    model->SetRotation(Quaternion::Look(desc.direction));
    model->SetPosition(desc.worldPosition);
    model->SetParent(&Owner());

    // Only the direction is random. The distance is the full radius, so with the default of 3 the
    // pieces aim at points on a circle 3 units around the start.
    const Vector3 outwards = Quaternion::About(Vector3::Up(), Random::Range(0.0f, 360.0f)) * Vector3::Forward();
    FixedTimeProjectileMovement& arc = *model->GetComponent<FixedTimeProjectileMovement>(true);
    // The reference stays valid although Create moves the entity into its list afterwards: only
    // the unique_ptr moves, not what it points to. No failure may return below this line, or the
    // callback would refer to a destroyed entity.
    arc.onComplete = Bind(this, [&entity] { OnLanded(entity); });
    arc.GoByHeight(desc.worldPosition + outwards * desc.radius, desc.dropProcessingHeight, desc.dropProcessingGravity);

    const float yaw = model->Rotation().ToEuler().y;
    // A plain pointer, so the tween must not outlive the model. It is bound to the model, and
    // DestroyEntity kills the model's tweens before unloading it.
    const auto spin = [piece = model.Get()](float degrees) {
        piece->SetRotation(Quaternion::About(Vector3::Up(), degrees));
    };
    // 36000 degrees are a hundred turns, spread over a duration of 500, to either side by chance.
    Tween::Value(yaw, Random::Range(0, 2) == 0 ? 36000.0f : -36000.0f, 500, spin).BindTo(model);
    return true;
}

void DropItem::OnLanded(DropEntity& entity) {
    entity.qualityFx = AttachQualityEffect(Glows, entity, {});
    entity.title = BattleHUDView::AddHud<HUDStuffTitle>(entity.resource->Object(),
                                                        {0, ARPGBasicConfig::Instance().DropTitleHeight, 0});
    if (entity.title) {
        // A piece that lands after the fight gets the cleared look at once; the others are
        // switched by OnRoomClean.
        const bool isInBattle = battle::GameEnvironment::Status() == battle::GameStatus::Battle;
        entity.title->SetName(entity.name);
        entity.title->SetState(isInBattle ? HUDStuffTitle::State::InBattle : HUDStuffTitle::State::Cleared);
        entity.title->SetQuality(entity.quality);
    }
    PlayModelState(entity, "Drop");
}

void DropItem::Gather(engine::ITransformInfo* target) {
    DropObject::Gather(target);
    for (const auto& entity : entities_) {
        if (!entity->resource || !entity->resource->Object()) continue;
        // The arc would go on setting the position against Fly.
        if (auto* arc = entity->resource->GetComponent<FixedTimeProjectileMovement>(false)) arc->Destroy();
        // Gather can run twice for a group, once after its delay and once for the room, so an
        // existing trail is kept.
        if (!entity->trail) entity->trail = AttachQualityEffect(Trails, *entity, {0, 0.1f, 0});
        BattleEffects::Unload(entity->qualityFx);
    }
}

bool DropItem::Fly(DropEntity& entity, Vector3 target) {
    // Two waits in a row: first the minimum age since the drop, then the pick delay, which only
    // counts down from there.
    if (Time::Now() - entity.bornTime < ARPGBasicConfig::Instance().DropMinGatheringDelay) return false;
    if (entity.pickDelay > 0) {
        // Exact comparison works, as the field still holds the very constant until the first
        // subtraction. So the animation starts once.
        if (entity.pickDelay == PickDelay) PlayModelState(entity, "Pick");
        entity.pickDelay -= Time::Delta();
        return false;
    }
    const float distance = MoveTowards(entity, target);
    // Shrinks over the stretch from 3 to 2 units: full size at 3, 0.65 at 2.5, and 0.3 from 2
    // inwards.
    entity.resource->SetLocalScale(Vector3::One() * (1 - 0.7f * std::clamp(3 - distance, 0.0f, 1.0f)));
    if (distance >= ArrivalDistance) return false;
    if (entity.goods) ItemUtility::ShowGetItemTips(*entity.goods);
    return true;
}

} // namespace client
