// A loadable visual: a model, an effect, an animator. It is taken from its pool or loaded.
//
//   Ref<EffectResource> hit = Make<EffectResource>();
//   hit->Load(PoolType::BATTLE_EFFECT, "Hit_01", false, [](GameResource& self) { if (self.HasLoaded()) ... });
//   co_await hit->Loaded();
//   hit->Unload();                      back into the pool, or destroyed; so does dropping it
//
// Callbacks and awaiting tasks run whether or not loading succeeded: check State() or HasLoaded().
#pragma once

#include "base/Delegate.h"
#include "base/Enum.h"
#include "base/Task.h"
#include "framework/resource/PoolType.h"
#include "framework/resource/Recyclable.h"

#include <string>
#include <string_view>
#include <vector>

namespace framework {

enum class ResourceState : int32_t { Loading, Aborting, Normal, Error, Released };
BASE_ENUM(ResourceState, Loading, Aborting, Normal, Error, Released)

// The location of a kind of resource.
struct AssetDesc {
    std::string_view assetPath;
    std::string_view assetExt;
};

class GameResource : public base::Object {
public:
    using GameResourceLoaded = base::Delegate<void(GameResource&)>;

    ~GameResource() override;

    void Load(int32_t poolType, std::string_view resName, bool useSync, GameResourceLoaded onloaded = nullptr);
    void Unload();
    // Called immediately if no load is in progress.
    void AddLoadedCallback(GameResourceLoaded del);
    base::Task<> Loaded();

    ResourceState State() const { return state_; }
    bool IsCompleted() const { return state_ != ResourceState::Loading; }
    bool HasLoaded() const { return static_cast<bool>(uObject_); }
    base::Object* UObject() const { return uObject_; }
    const std::string& ResName() const { return resName_; }
    float LoadingCost() const { return loadingCost_; } // real seconds that the last load took

    std::string ToString() const override;
    virtual const std::string& Name() const { return name_; }
    virtual void SetName(std::string name) { name_ = std::move(name); }

    // Preloads an idle instance if the pool has room.
    static void Cache(int32_t poolType, std::string_view resName, const AssetDesc& desc);

protected:
    friend class GameResRoller;

    virtual AssetDesc Desc() const = 0;
    virtual bool HasUpdateFunction() const { return false; }
    // Whether it will unload itself when it ends (GameResRoller::Keep).
    virtual bool UnloadsItself() const { return false; }
    virtual void OnUpdate() {} // each frame while it is loaded
    virtual std::string GetResName(std::string_view resName) const { return std::string(resName); }
    virtual void OnLoad() {}
    virtual void BeforeUnload() {}
    virtual void OnUnload() {}

private:
    base::Task<> LoadAsset(int32_t poolType);
    bool Take(int32_t poolType, const base::Ref<IRes>& handle);
    void EndLoad(bool hasSucceeded);
    void GiveBack();

    std::string name_;
    std::string resName_;
    base::Ref<IRes> asset_;
    base::Ref<Recyclable> recyclable_;
    base::Ref<base::Object> uObject_;
    ResourceState state_ = ResourceState::Loading;
    double loadStart_ = 0;
    float loadingCost_ = 0;
    std::vector<GameResourceLoaded> loadedCallbacks_;
    std::vector<base::TaskSource<>> waiting_;
    base::Task<> loading_;
};

} // namespace framework
