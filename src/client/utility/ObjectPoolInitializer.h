// Creates the client's object pools, once, before anything is shown.
#pragma once

#include "framework/resource/Recyclable.h"

namespace client {

struct ObjectPoolInitializer {
    static void Init();
};

// What happens when a UI element leaves and enters a pool.
class FGUIObjectRecyclableBehavior final : public framework::IRecyclableBehavior {
public:
    static FGUIObjectRecyclableBehavior& Instance();

    base::Ref<base::Object> OnClone(framework::Recyclable& entry) override;
    void OnReusing(framework::Recyclable& entry) override;
    void OnReturning(framework::Recyclable& entry) override;
    void OnReleasing(framework::Recyclable& entry) override;
    bool IsWhole(const framework::Recyclable& entry) const override;
};

} // namespace client
