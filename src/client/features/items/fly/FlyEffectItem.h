// One flying icon: it pops out, drifts, flies to its target and returns its component to the pool. If the pool has no
// component for it, nothing is drawn and its reach callback runs at once. Positions are in units of the UI root.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "config/enums/GoodsType.h"
#include "platform/math/Vector2.h"

namespace config {
struct FlyEffectDefine;
}
namespace framework {
class Recyclable;
}
namespace platform::ui {
class Component;
namespace General {
class UI_FlyEffectCom;
}
} // namespace platform::ui

namespace client {

class StuffData;

class FlyEffectItem final : public Object {
public:
    // Shows the item's reward cell without its count.
    FlyEffectItem(StuffData& stuff, const config::FlyEffectDefine& define, platform::ui::Component* parent,
                  int32_t scaleType);
    // Shows the icon of the fly-effect row, or the item's own if the row names none.
    FlyEffectItem(config::GoodsType type, int32_t id, const config::FlyEffectDefine& define,
                  platform::ui::Component* parent, int32_t scaleType);
    ~FlyEffectItem() override;

    void SetStartPos(Vector2 position);
    void PlayShow(Vector2 offset, float showTime);
    void FlyToEnd(Vector2 end, float moveTime, Action onReach);
    void Clear();
    bool IsCleared() const { return !handle_; }

private:
    void Build(platform::ui::Component* parent, int32_t scaleType);
    void MoveTo(Vector2 local, float seconds, Action onDone);

    const config::FlyEffectDefine& define_;
    Ref<Recyclable> handle_;
    Maybe<platform::ui::General::UI_FlyEffectCom> com_;
    float endScale_;
};

} // namespace client
