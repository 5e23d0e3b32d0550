// The short animation of a draw: capsules fall, and then burst open in the colours of what is in them.
//
//   Ref<GachaShow> show = GachaShowManager::CreatGachaShow(results);
//   show->StartPlay(onStartEnd, onShowEnd);         onShowEnd always comes, unless the show is dropped first
//
// The animation is a model with the states "Start" and "End". Below its child "Frag" are the places of the
// capsules: "0" gets the best one, and "0Boom" its burst.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

#include <string>
#include <string_view>
#include <vector>

namespace framework {
class EffectResource;
class UIModelResource;
} // namespace framework

namespace client {

class GachaShow final : public Object {
public:
    GachaShow(std::string path, StuffData::Stuffs results);
    ~GachaShow() override;

    const std::string Path;
    const StuffData::Stuffs StuffList; // in the order in which the results are listed

    void StartPlay(Action onStartEnd, Action onShowEnd);
    // Goes on with the end.
    void Skip();

private:
    void AddCapsules();
    void StartEnd();
    Task<> WaitForStart();
    Task<> WaitForEnd();
    // Returns the seconds that the state takes; 0 if the model has no such state.
    float PlayState(std::string_view state);

    Ref<UIModelResource> model_;
    std::vector<Ref<UIModelResource>> capsules_;
    std::vector<Ref<EffectResource>> bursts_;
    Action onStartEnd_;
    Action onShowEnd_;
    OwnerScope waits_;
};

struct GachaShowManager {
    // Shuffles the results.
    static Ref<GachaShow> CreatGachaShow(StuffData::Stuffs results);
    static config::Quality GetStuffListTopQuality(const StuffData::Stuffs& results);
};

} // namespace client
