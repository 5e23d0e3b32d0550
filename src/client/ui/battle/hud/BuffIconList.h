// The icons of one class that a buff line shows, in order. They come from the icon pool and return to it.
#pragma once

#include "base/Logger.h"
#include "client/ui/battle/hud/BuffInfoManager.h"
#include "client/ui/battle/hud/PooledComponent.h"

#include <set>

namespace client {

template <class T>
class BuffIconList {
public:
    struct IconInfo {
        BuffIcon kind;
        PooledComponent<T> icon;
    };

    BuffIconList(ui::Component& bar, std::string_view poolKey) : bar_(bar), poolKey_(poolKey) {}

    // Appends an icon and puts it on the bar. Returns null when the pool is exhausted.
    T* AddAndGet(const BuffIcon& kind) {
        auto icon = PooledComponent<T>::Take(PoolType::FGUI_ICON, poolKey_);
        if (!icon) return nullptr;
        icon->SetIcon(kind.Icon);
        bar_.AddChild(Ref<ui::Element>(icon.Get()));
        icons_.push_back({kind, std::move(icon)});
        return icons_.back().icon.Get();
    }
    // Removes the first icon of the kind.
    void Remove(int32_t typeId) {
        if (const auto found = Find(typeId); found != icons_.end())
            icons_.erase(found);
        else
            GAME_LOG_T("BuffBar", "未找到该buff");
    }
    void RemoveAll(int32_t typeId) {
        std::erase_if(icons_, [&](const IconInfo& info) { return info.kind.TypeId == typeId; });
    }
    void Clear() { icons_.clear(); }

    // The first icon of the kind, or null.
    T* TryGet(int32_t typeId) const {
        const auto found = Find(typeId);
        return found == icons_.end() ? nullptr : found->icon.Get();
    }
    int32_t Count() const { return static_cast<int32_t>(icons_.size()); }
    size_t TypeCount() const {
        std::set<int32_t> types;
        for (const IconInfo& info : icons_) types.insert(info.kind.TypeId);
        return types.size();
    }
    const BuffIcon& FirstKind() const { return icons_.front().kind; }
    // 0 without icons.
    float IconWidth() const { return icons_.empty() ? 0 : icons_.front().icon->Width(); }
    void Arrange(float from, float step) const {
        for (size_t i = 0; i < icons_.size(); i++) icons_[i].icon->SetXY(from + step * static_cast<float>(i), 0);
    }

private:
    auto Find(int32_t typeId) const {
        return std::ranges::find(icons_, typeId, [](const IconInfo& info) { return info.kind.TypeId; });
    }

    ui::Component& bar_;
    std::string_view poolKey_;
    std::vector<IconInfo> icons_;
};

} // namespace client
