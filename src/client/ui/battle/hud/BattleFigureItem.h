// One floating number or label over a point of the scene.
#pragma once

#include "client/Names.h"
#include "client/presentation/BattleFigureDesc.h"
#include "client/ui/battle/hud/WorldAnchor.h"
#include "platform/math/Vector2.h"

#include <memory>

namespace platform::ui {
class Component;
}

namespace client {

class BattleFigureItemBase {
public:
    // A cast figure is thrown sideways on an arc; a vertical one (`linearTrace`) rises and fades in place.
    // Returns null when the pool of that kind is exhausted.
    static std::unique_ptr<BattleFigureItemBase> Go(const BattleFigureDesc& desc, platform::ui::Component& parent);
    virtual ~BattleFigureItemBase() = default;

    void Update(float seconds);
    virtual bool IsDone() const = 0;
    // What is gained counts up when the same thing is gained again. Returns false if this is something else.
    virtual bool CountUp([[maybe_unused]] const BattleFigureDesc& desc) { return false; }
    // While one of a stack waits for more of its kind, the others wait too, or it would be in their way.
    virtual void WaitOn() {}
    // The same owner and the same kind.
    bool StacksWith(const BattleFigureItemBase& other) const;
    // How far this new figure covers an earlier one, which has to glide away from it.
    float Cover(const BattleFigureItemBase& previous) const;
    // It glides by that distance: numbers upwards, labels downwards.
    void Push(float distance) { endGlide_ += distance; }

protected:
    BattleFigureItemBase(const BattleFigureDesc& desc, platform::ui::Component& comp, platform::ui::Component& parent);
    virtual void Animate([[maybe_unused]] float seconds) {}
    bool IsOwnedBy(int32_t ownerID) const { return ownerID_ == ownerID; }

private:
    void Place();

    platform::ui::Component& comp_;
    platform::ui::Component& parent_;
    WorldAnchor carrier_;
    Vector3 relative_;
    Vector3 worldPoint_;
    int32_t ownerID_;
    bool linearMoved_;
    bool isLabel_; // of something gained: it is shown below the player's bars, and stays on the screen
    float glide_ = 0;
    float endGlide_ = 0;
};

} // namespace client
