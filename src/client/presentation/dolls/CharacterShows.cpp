/*
 * Creates what stands for a creature on the screen. Create first tries a CharacterDoll around a
 * pooled model, and falls back to a bare scene object that follows the creature undrawn. Either
 * way the object gets the same place, turn, scale and layer, so callers need not tell the two
 * apart.
 */
#include "client/presentation/dolls/CharacterShows.h"

#include "base/Logger.h"
#include "battle/config/CharacterConfig.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/ICreatureInfo.h"
#include "battle/levels/MapData.h"
#include "battle/shell/Doubles.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "config/records/RoleDefine.h"
#include "framework/resource/ModelResource.h"
#include "platform/scene/Layers.h"

namespace client {

namespace {

// Follows the creature without drawing anything, so the camera and effects can still find it.
class CharacterEmptyDoll final : public SyncedDoll<battle::CharacterDollDouble> {
public:
    explicit CharacterEmptyDoll(SceneObject& object) : SyncedDoll(Make<battle::CallLog>()) {
        Attach(object, SyncTransformBase::AllAxes);
    }
    // This object comes from no pool, so the doll must destroy it when it goes itself.
    ~CharacterEmptyDoll() override { DestroySelf(); }

    void DestroySelf() override {
        // The doll holds its object weakly, so a call after the object is gone does nothing.
        if (SceneObject* object = GetObject()) object->Destroy();
    }
};

} // namespace

int32_t CharacterShows::GetPoolType(battle::CreatureType type) {
    // Players and shopkeepers have pools of their own; all other types share BATTLE_ROLE.
    if (type == battle::CreatureType::Player) return PoolType::BATTLE_PLAYER_ROLE;
    return type == battle::CreatureType::ShopKeeper ? PoolType::BATTLE_SHOPKEEPER_ROLE : PoolType::BATTLE_ROLE;
}

Ref<battle::ICharacterDoll> CharacterShows::Create(battle::CreatureType type, battle::ICreatureInfo* creature,
                                                   const battle::CharacterConfig* cfg, const config::RoleDefine* extCfg,
                                                   const FPVector3& position, const FPQuaternion& rotation, float scale,
                                                   FP maxHP, bool emptyDoll) {
    const Vector3 place = FixedPointExtension::ToEngineVector3(position);
    const Quaternion turn = FixedPointExtension::ToEngineQuaternion(rotation);
    if (!emptyDoll) {
        const Ref<ModelResource> model = Make<ModelResource>();
        // Place, turn, scale and layer are given to the resource before Load.
        model->SetPosition(place);
        model->SetRotation(turn);
        model->SetLocalScale(Vector3::One() * scale);
        model->SetLayer(Layers::BattleActor);
        model->Load(GetPoolType(type), cfg->modelName, true);
        // Without an object the load has failed: a warning is logged and control falls through to
        // the empty doll. The role record may be null, and is then logged as 0.
        if (model->Object()) {
            Ref<CharacterDoll> doll = Make<CharacterDoll>();
            doll->Init(model, type, creature, *cfg, extCfg, maxHP);
            return doll;
        }
        GAME_WARNING("角色 ID:{0}  ShowID:{1} 模型加载失败", extCfg ? extCfg->ID : 0, cfg->id);
    }

    // The model's name serves when there is no creature, so cfg must not be null then.
    SceneObject& object = SceneObject::Create(creature ? creature->ActorName() : cfg->modelName);
    // The object outlives a change of scene and lasts until its doll destroys it.
    object.KeepAcrossScenes();
    object.SetLayer(Layers::BattleActor);
    object.GetTransform().SetPosition(place);
    object.GetTransform().SetRotation(turn);
    object.GetTransform().SetLocalScale(scale);
    return Make<CharacterEmptyDoll>(object);
}

} // namespace client
