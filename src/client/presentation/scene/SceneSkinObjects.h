// Behaviours for the objects of a room that depend on the scene's skin.
#pragma once

#include "base/Subscription.h"
#include "base/TypeInfo.h"
#include "client/Names.h"
#include "platform/scene/SceneObject.h"

#include <string>
#include <vector>

namespace client {

// Hears of the current skin when it is created, and of every change, also while its object is inactive.
class SceneSkinListener : public Behaviour {
protected:
    virtual void OnSkinChanged(int32_t skinID) = 0;

private:
    void OnCreate() final;
    void OnStart() final;
    void OnDestroy() final { listening_.Cancel(); }

    Subscription listening_;
};

// Swaps the material of the renderer on its object. Under a skin without an entry the material stays.
class SceneSkinAdjustable final : public SceneSkinListener {
public:
    struct SceneSkinInfo {
        int32_t ID = 0;
        std::string material; // a name for SceneSkinManager::LoadMaterial
        BASE_RECORD(SceneSkinInfo, ID, material)
    };
    struct Settings {
        std::vector<SceneSkinInfo> sceneSkinInfos;
        BASE_RECORD(Settings, sceneSkinInfos)
    } settings;

private:
    void OnSkinChanged(int32_t skinID) override;
};

// Its object is active only under the listed skins.
class SceneSkinFilter final : public SceneSkinListener {
public:
    struct SceneSkinFilterInfo {
        int32_t ID = 0;
        BASE_RECORD(SceneSkinFilterInfo, ID)
    };
    struct Settings {
        std::vector<SceneSkinFilterInfo> filterInfo;
        BASE_RECORD(Settings, filterInfo)
    } settings;

private:
    void OnSkinChanged(int32_t skinID) override;
};

} // namespace client
