// Makes the dolls of skills, buffs and displays, and the points that lines are stretched between.
#pragma once

#include "battle/shell/ISparkDoll.h"
#include "battle/shell/ISparkShows.h"
#include "client/presentation/GameShowsBase.h"

#include <vector>

namespace framework {
class EffectResource;
}

namespace client {

class SparkShows final : public GameShowsBase, public battle::ISparkShows {
public:
    // Null when the pool is full.
    Ref<battle::ISyncTransform> CreateParticle() override;
    void DestroyParticle(battle::ISyncTransform* syncTrans) override;
    // The empty doll when the pool is full.
    Ref<battle::ISparkDoll> CreateDoll(std::string_view name, battle::SparkType type) override;
    Ref<battle::ISparkDoll> CreateEmptyDoll() override { return emptyDoll_; }
    void ReturnDoll(battle::ISparkDoll* doll) override;
    void PlayUltimateEffect(const FPVector3& ownerPosition) override;
    void PlayCritEffect(const FPVector3& actorPosition) override;

    // For an effect that follows a character and may outlast its skill.
    void StopInNextRoom(EffectResource& effect);

    SparkShows();
    ~SparkShows() override;
    void OnInit() override;

private:
    Ref<battle::ISparkDoll> emptyDoll_;
    std::vector<WeakRef<EffectResource>> roomFollowers_;
};

} // namespace client
