// The buff icons of a state bar or boss bar. It offers each kind of buff to its rows (BuffLines.h); a kind that no row
// takes waits until a removal frees a place.
#pragma once

#include "client/ui/battle/hud/BuffInfoManager.h"

#include <memory>

namespace battle {
class IBuffInfo;
}
namespace platform::ui {
class Component;
}

namespace client {

class BaseBuffLine;

class BuffBar {
public:
    BuffBar();
    BuffBar(const BuffBar&) = delete;
    BuffBar& operator=(const BuffBar&) = delete;
    ~BuffBar();

    // One row for each widget. The widgets must outlive the bar.
    void Init(const std::vector<platform::ui::Component*>& buffBarList);
    // Buffs without an icon are ignored.
    void CreateBuff(const battle::IBuffInfo* buff);
    void DestroyBuff(const battle::IBuffInfo* buff);
    void AddBuffs(const BuffIcon& kind, int32_t num);
    void RemoveBuffs(const BuffIcon& kind, int32_t num);
    void Clear();

private:
    bool TryShow(const BuffIcon& kind, int32_t num);
    void AddBuffFromUnDisplayIcons();
    void HandleDiscardBuff(const BuffIcon& kind, int32_t num);

    BuffInfoManager displayedBuffs_;
    BuffInfoManager unDisplayBuffs_;
    std::vector<std::unique_ptr<BaseBuffLine>> lines_; // in the order in which they are asked
};

} // namespace client
