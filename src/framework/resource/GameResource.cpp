/*
 * Obtains an instance from a pool or by loading its asset, and tracks it through ResourceState
 * until it is given back. Load asks the pool first. Otherwise the synchronous and asynchronous
 * paths both pass their handle to Take, which sets up the instance, and the result to EndLoad,
 * which wakes callbacks and tasks. Unload during a load merely marks it as Aborting, and Take
 * turns that into Released when the load ends.
 */
#include "framework/resource/GameResource.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "framework/resource/GameResRoller.h"
#include "framework/resource/PoolManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Template.h"
#include "platform/time/Time.h"

namespace framework {

using base::Logger;
using base::Ref;

namespace {

// Instantiates templates of scene objects; other assets are shared.
Ref<base::Object> Instantiate(base::Object& asset) {
    const auto* form = dynamic_cast<const platform::Template*>(&asset);
    if (!form) return &asset;
    platform::SceneObject& object = form->Instantiate();
    object.KeepAcrossScenes();
    return &object;
}

void DestroyInstance(base::Object* instance) {
    // Assets that aren't scene objects are shared with other handles, so the cast lets them pass
    // untouched.
    if (auto* object = dynamic_cast<platform::SceneObject*>(instance)) object->Destroy();
}

std::string PathOf(const AssetDesc& desc, std::string_view resName) {
    return std::string(desc.assetPath) + std::string(resName);
}

} // namespace

GameResource::~GameResource() {
    // Unload can't be used here: it takes a Ref to this object and calls virtual hooks, which no
    // longer reach the derived class during destruction. The roller's weak entry expires by
    // itself.
    if (state_ == ResourceState::Normal) GiveBack();
}

void GameResource::Load(int32_t poolType, std::string_view resName, bool useSync, GameResourceLoaded onloaded) {
    if (state_ == ResourceState::Normal) Unload();
    // Drops an older asynchronous load so that it doesn't finish into this one. Callbacks still
    // queued for it stay in the list and run when the new load ends.
    loading_.Cancel();
    loadStart_ = platform::Time::RealSinceStart();
    resName_ = GetResName(resName);
    if (onloaded) loadedCallbacks_.push_back(std::move(onloaded));

    if (poolType != PoolType::INVALID) {
        try {
            recyclable_ = PoolManager::Instance().Get(poolType, resName_);
        } catch (...) {
            const std::string failure = base::EngineLog::DescribeCurrentException();
            GAME_ERROR("Load failed when get res:{0} from pool with Exception:{1}", resName_, failure);
        }
        // A pool hit ends the load at once, so the callbacks run before Load returns. After a miss
        // or an exception the asset is loaded as usual.
        if (recyclable_) {
            EndLoad(true);
            return;
        }
    }
    state_ = ResourceState::Loading;
    if (!useSync) {
        loading_ = LoadAsset(poolType);
        return;
    }
    const AssetDesc desc = Desc();
    EndLoad(Take(poolType, resName_.empty()
                               ? nullptr
                               : ResLoaderManager::Instance().LoadSync(PathOf(desc, resName_), desc.assetExt)));
}

base::Task<> GameResource::LoadAsset(int32_t poolType) {
    Ref<IRes> handle;
    try {
        const AssetDesc desc = Desc();
        if (!resName_.empty())
            handle =
                co_await ResLoaderManager::Instance().LoadAsync(PathOf(desc, resName_), std::string(desc.assetExt));
    } catch (...) {
        base::EngineLog::CurrentException("Loading " + resName_ + " failed");
    }
    // Also reached after an exception, with an empty handle, so that waiting callers are woken
    // when loading fails.
    EndLoad(Take(poolType, handle));
}

bool GameResource::Take(int32_t poolType, const Ref<IRes>& handle) {
    // Unload was called during the load, so the handle is dropped without making an instance.
    if (state_ == ResourceState::Aborting) {
        state_ = ResourceState::Released;
        return false;
    }
    state_ = ResourceState::Error; // until loading has succeeded
    if (!handle || !handle->Asset()) {
        if (!resName_.empty()) base::EngineLog::Warning("The resource " + PathOf(Desc(), resName_) + " is missing.");
        return false;
    }
    if (poolType == PoolType::INVALID) {
        // Without a pool, this resource must hold the handle itself to keep the asset loaded. With
        // one, the pool entry holds it.
        asset_ = handle;
        uObject_ = Instantiate(*handle->Asset());
        return true;
    }
    // Checked before instantiating, to spare an object that the pool would refuse.
    if (!PoolManager::Instance().HasFreeSpace(poolType)) return false;
    const Ref<base::Object> instance = Instantiate(*handle->Asset());
    recyclable_ = PoolManager::Instance().AddAndGet(poolType, resName_, instance, handle);
    // A refused object has no other owner, so it is destroyed here.
    if (!recyclable_) DestroyInstance(instance);
    return static_cast<bool>(recyclable_);
}

void GameResource::EndLoad(bool hasSucceeded) {
    const Ref<GameResource> self = this; // a callback may release the last reference
    loadingCost_ = static_cast<float>(platform::Time::RealSinceStart() - loadStart_);
    if (hasSucceeded) {
        if (recyclable_) uObject_ = recyclable_->Obj();
        // Set before OnLoad and the callbacks, which may look at State().
        state_ = ResourceState::Normal;
        platform::Loop::Fence(resName_, [this] { OnLoad(); });
        if (HasUpdateFunction()) GameResRoller::Instance().AddUpdate(this);
    }
    // The member is emptied first, so a callback that adds another or starts a new load doesn't
    // change the list being walked.
    for (const GameResourceLoaded& callback : std::exchange(loadedCallbacks_, {}))
        platform::Loop::Fence(resName_, [&] { callback(*this); });
    for (const auto& source : std::exchange(waiting_, {})) source.Complete();
}

void GameResource::AddLoadedCallback(GameResourceLoaded del) {
    if (!del) return;
    // Aborting counts as completed too: the callback then runs at once, with HasLoaded() false.
    if (IsCompleted())
        del(*this);
    else
        loadedCallbacks_.push_back(std::move(del));
}

base::Task<> GameResource::Loaded() {
    base::TaskSource<> source;
    if (IsCompleted())
        source.Complete();
    else
        waiting_.push_back(source);
    return source.GetTask();
}

void GameResource::Unload() {
    const Ref<GameResource> self = this;
    BeforeUnload();
    switch (state_) {
    // Nothing is held in these states, so OnUnload isn't run again, although BeforeUnload has
    // been.
    case ResourceState::Error:
    case ResourceState::Released: return;
    case ResourceState::Aborting: break;
    case ResourceState::Loading:
        state_ = ResourceState::Aborting;
        GAME_WARNING("[res] abort on gameres is at state:{0}", state_);
        break;
    case ResourceState::Normal:
        if (HasUpdateFunction()) GameResRoller::Instance().RemoveUpdate(this);
        GiveBack();
        state_ = ResourceState::Released;
        break;
    }
    OnUnload();
}

void GameResource::GiveBack() {
    if (const Ref<Recyclable> entry = std::exchange(recyclable_, nullptr))
        PoolManager::Instance().Return(entry);
    else
        DestroyInstance(uObject_);
    uObject_ = nullptr;
    asset_ = nullptr;
}

std::string GameResource::ToString() const {
    return base::Format("state:{0} resName:{1} object:{2}", state_, resName_, uObject_.Get());
}

void GameResource::Cache(int32_t poolType, std::string_view resName, const AssetDesc& desc) {
    // Room is checked first, so that a full pool costs no synchronous load. Idle objects count as
    // room, so preloading can evict one of them.
    if (resName.empty() || poolType == PoolType::INVALID || !PoolManager::Instance().HasFreeSpace(poolType)) return;
    const Ref<IRes> handle = ResLoaderManager::Instance().LoadSync(PathOf(desc, resName), desc.assetExt);
    if (handle && handle->Asset()) PoolManager::Instance().Add(poolType, resName, Instantiate(*handle->Asset()));
}

} // namespace framework
