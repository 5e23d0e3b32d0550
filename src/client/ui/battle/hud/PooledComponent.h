// A component borrowed from one of the UI pools. It leaves its parent and returns to the pool with this handle.
//
//   auto icon = PooledComponent<UI_BuffIcon>::Take(PoolType::FGUI_ICON, "UI_BuffIcon");
//   if (icon) bar->AddChild(icon.Get());                 empty when the pool is exhausted
#pragma once

#include "client/Names.h"
#include "framework/resource/PoolManager.h"
#include "framework/resource/PoolType.h"
#include "framework/resource/Recyclable.h"
#include "platform/ui/Package.h"
#include "platform/ui/Transition.h"

namespace client {

template <class T>
class PooledComponent {
public:
    PooledComponent() = default;
    PooledComponent(PooledComponent&& other) noexcept : entry_(std::exchange(other.entry_, nullptr)) {}
    PooledComponent& operator=(PooledComponent&& other) noexcept {
        std::swap(entry_, other.entry_);
        return *this;
    }
    ~PooledComponent() {
        if (!entry_) return;
        for (const Ref<ui::Transition>& transition : Element().Transitions()) transition->Stop();
        if (PoolManager::HasInstance()) PoolManager::Instance().Return(entry_);
    }

    static PooledComponent Take(int32_t pool, std::string_view key) {
        PooledComponent taken;
        taken.entry_ = PoolManager::Instance().Get(pool, key, []() -> Ref<Object> { return ui::Package::Create<T>(); });
        return taken;
    }

    explicit operator bool() const { return entry_ != nullptr; }
    T* Get() const { return static_cast<T*>(entry_->Obj()); }
    T* operator->() const { return Get(); }

private:
    ui::Component& Element() const { return *static_cast<ui::Component*>(entry_->Obj()); }

    Ref<Recyclable> entry_;
};

} // namespace client
