// The effects of a battle that belong to no single doll: screen effects, effects that several buffs of one creature
// share, and stage effects that last until the next room.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/presentation/PresentationTables.h"
#include "client/presentation/effects/ScreenEffectType.h"
#include "engine/core/Singleton.h"
#include "framework/resource/EffectResource.h"
#include "platform/tween/Tween.h"

#include <map>
#include <string>
#include <vector>

namespace battle {
enum class BossComeStyle : int32_t;
}

namespace client {

class SharedEffectManager final : public Object, public engine::Singleton<SharedEffectManager> {
public:
    // One looping effect for each owner and name, for as long as somebody has taken it and not returned it.
    Ref<EffectResource> GetSharedEffect(int32_t ownerID, const std::string& effectName);
    void ReturnSharedEffect(int32_t ownerID, const std::string& effectName);
    // It is unloaded when the next room starts loading.
    void AddStageEffect(EffectResource& effect);
    void PlayBossComeEffect(battle::BossComeStyle style, Vector3 position);

private:
    struct ReferenceCounterEffect {
        int32_t refCount = 0;
        Ref<EffectResource> efRes;
    };

    void OnInitialize() override;
    void OnUninitialize() override;
    void UnloadStageEffects();

    void PlayScreenEffect(ScreenEffectType type, int32_t param);
    void PlayBash(EffectResource& effect);
    void PlayDarkEffect(EffectResource& effect, int32_t darkID);
    void StopDarkEffect();
    void EndDarkAnimation();

    std::map<std::pair<int32_t, std::string>, ReferenceCounterEffect> fxMap_;
    std::map<ScreenEffectType, Ref<EffectResource>> screenFx_;
    std::vector<WeakRef<EffectResource>> stageFx_;
    DarkEffectConfig darkCfgTable_;
    Ref<Tween> darkEffectTween_;
    int32_t lastFlashIndex_ = -1;
    OwnerScope scope_;
};

} // namespace client
