// A pool entry, and the hooks that run when an object enters or leaves a pool.
#pragma once

#include "framework/resource/IRes.h"

#include <cstdint>
#include <string>

namespace framework {

class Recyclable final : public base::Object {
public:
    Recyclable(std::string url, base::Ref<base::Object> obj, int32_t poolType)
        : url_(std::move(url)), obj_(std::move(obj)), poolType_(poolType) {}

    const std::string& Url() const { return url_; }
    int32_t PoolType() const { return poolType_; }
    base::Object* Obj() const { return obj_; }
    template <class T>
    T* As() const {
        return dynamic_cast<T*>(obj_.Get());
    }

    base::Ref<IRes> res; // the entry's own handle to the asset, or null

private:
    std::string url_;
    base::Ref<base::Object> obj_;
    int32_t poolType_;
};

class IRecyclableBehavior {
public:
    virtual ~IRecyclableBehavior() = default;
    virtual base::Ref<base::Object> OnClone(Recyclable& entry) = 0;
    virtual void OnReusing(Recyclable& entry) = 0;
    virtual void OnReturning(Recyclable& entry) = 0;
    virtual void OnReleasing(Recyclable& entry) = 0;
    // Whether the object is still usable; it may have been destroyed.
    virtual bool IsWhole([[maybe_unused]] const Recyclable& entry) const { return true; }
};

// For scene objects: an idle one is inactive, has no parent, and is kept across scenes.
class SceneObjectRecyclableBehavior final : public IRecyclableBehavior {
public:
    static SceneObjectRecyclableBehavior& Instance();

    base::Ref<base::Object> OnClone(Recyclable& entry) override;
    void OnReusing(Recyclable& entry) override;
    void OnReturning(Recyclable& entry) override;
    void OnReleasing(Recyclable& entry) override;
    bool IsWhole(const Recyclable& entry) const override;
};

} // namespace framework
