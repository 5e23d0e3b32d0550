/*
 * Hands out spark dolls and line points built on pooled bare scene objects, and plays the one-off
 * shows of ultimates and critical hits. TakeBareObject prefers an idle object and makes a new one
 * only while the pool has space. The way back runs through the doll or point itself, which returns
 * its entry when it is released or destroyed. Effects reported to StopInNextRoom are held weakly
 * and stopped at the next RoomLoaded event.
 */
#include "client/presentation/dolls/SparkShows.h"

#include "base/Logger.h"
#include "battle/levels/MapData.h"
#include "battle/shell/Doubles.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "client/presentation/EffectEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/dolls/SparkDoll.h"
#include "client/presentation/effects/BattleEffects.h"
#include "client/services/ARPGBasicConfig.h"
#include "config/Global.h"
#include "config/records/EffectDefine.h"
#include "config/records/SoundDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/resource/PoolManager.h"

namespace client {

namespace {

constexpr std::string_view SparkUrl = "Spark";
constexpr std::string_view SmoothUrl = "Smooth";

// A point that only follows something of the battle.
class SyncParticle final : public SyncedDoll<battle::ISyncTransform> {
public:
    explicit SyncParticle(Ref<Recyclable> recyclable) : recyclable_(std::move(recyclable)) {
        Attach(*recyclable_->As<SceneObject>(), SyncTransformBase::AllAxes);
    }
    ~SyncParticle() override { Return(); }

    // Can run twice, from DestroyParticle and again from the destructor. The exchange leaves
    // recyclable_ null, so the entry goes back once.
    void Return() {
        sync_ = nullptr;
        if (const Ref<Recyclable> entry = std::exchange(recyclable_, nullptr)) PoolManager::Instance().Return(entry);
    }

private:
    Ref<Recyclable> recyclable_;
};

// Null when the pool is full.
Ref<Recyclable> TakeBareObject(int32_t poolType, std::string_view url, std::string_view name) {
    PoolManager& pools = PoolManager::Instance();
    // An idle object still has the name of its last use, as `name` is applied only to a new one.
    if (Ref<Recyclable> idle = pools.Get(poolType, url)) return idle;
    if (!pools.HasFreeSpace(poolType)) return nullptr;
    SceneObject& object = SceneObject::Create(std::string(name));
    // The pool may hand the object out again after a scene change, so it has to outlive the scene.
    object.KeepAcrossScenes();
    return pools.AddAndGet(poolType, url, &object);
}

void PlaySparkSound(const FPVector3& position, std::string_view name) {
    if (!name.empty()) battle::Shows::GameShows()->ComplexShows()->PlaySoundAt(position, name, false, -1, 0);
}

} // namespace

// One empty doll is made up front and shared by all callers that get no pooled object.
SparkShows::SparkShows() : emptyDoll_(Make<battle::SparkDollDouble>(Make<battle::CallLog>())) {}
SparkShows::~SparkShows() = default;

void SparkShows::OnInit() {
    scope_.Add(EventDispatcher::Listen(EventDef::RoomLoaded, [this](battle::IRoomInfo*, bool, bool) {
        // The list is taken out before the loop, so each effect is stopped for one room change
        // only. Those that ended on their own are null and skipped.
        for (const WeakRef<EffectResource>& effect : std::exchange(roomFollowers_, {}))
            if (effect) BattleEffects::DetachAndStop(*effect.Lock());
    }));
}

void SparkShows::StopInNextRoom(EffectResource& effect) {
    // Drops the effects that are already gone, so the list does not keep growing during a long
    // stay in one room.
    std::erase(roomFollowers_, nullptr);
    roomFollowers_.emplace_back(&effect);
}

Ref<battle::ISyncTransform> SparkShows::CreateParticle() {
    Ref<Recyclable> entry = TakeBareObject(PoolType::SMOOTH_POINT, SmoothUrl, "SyncParticle");
    if (!entry) return nullptr;
    return Make<SyncParticle>(std::move(entry));
}

void SparkShows::DestroyParticle(battle::ISyncTransform* syncTrans) {
    // Null or a transform of another type fails the cast and is ignored.
    if (auto* particle = dynamic_cast<SyncParticle*>(syncTrans)) particle->Return();
}

Ref<battle::ISparkDoll> SparkShows::CreateDoll(std::string_view name, battle::SparkType type) {
    // Buffs have a pool of their own, so a crowd of them cannot use up the space for skills and
    // displays.
    const int32_t pool = type == battle::SparkType::Buff ? PoolType::BATTLE_BUFF_SPARK : PoolType::BATTLE_SKILL_SPARK;
    Ref<Recyclable> entry = TakeBareObject(pool, SparkUrl, name);
    if (!entry) return emptyDoll_;
    SceneObject& object = *entry->As<SceneObject>();
    // A reused object has to come back bare, as leftover children would appear under the new
    // spark. They are reported and destroyed, and the doll is still made.
    if (object.ChildCount() > 0) {
        GAME_ERROR("SparkDoll hasn't cleaned last time uesed. name:{0}", object.Name());
        for (SceneObject* child : object.Children()) child->Destroy();
    }
    // Comes after the check above, so that the error names the spark that left the children
    // behind.
    object.SetName(std::string(name));
    return Make<SparkDoll>(std::move(entry));
}

void SparkShows::ReturnDoll(battle::ISparkDoll* doll) {
    // The room stays, so the effects may fade out. The pooled entry goes back at once, even if the
    // caller still holds the doll.
    if (doll) doll->DestroySelf(false);
}

void SparkShows::PlayUltimateEffect(const FPVector3& ownerPosition) {
    PlaySparkSound(ownerPosition, config::Global::Sound()->UltimateSkillSound);
    BattleEffects::PlayOnce(config::Global::Effect()->UltimateSkillEffect,
                            FixedPointExtension::ToEngineVector3(ownerPosition));
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    // Only announces the slow motion with its tuned curve and length; applying it is up to the
    // listeners.
    EventDispatcher::TriggerEvent(EventDef::BulletTime, tuning.BulletTimeCurve, tuning.BulletTimeLength, 0);
}

void SparkShows::PlayCritEffect(const FPVector3& actorPosition) {
    PlaySparkSound(actorPosition, config::Global::Sound()->CritSound);
}

} // namespace client
