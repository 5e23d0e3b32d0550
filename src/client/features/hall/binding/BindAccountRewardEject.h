// Shows the reward for binding the account at the next turn of the hall's pop-ups. The reward is already granted.
#pragma once

#include "client/features/hall/autopopups/IAutoEject.h"
#include "client/features/items/stuff/StuffData.h"

namespace client {

class BindAccountRewardEject final : public Object, public IAutoEject {
public:
    explicit BindAccountRewardEject(StuffData::Stuffs rewards) : rewards_(std::move(rewards)) {}

    AutoEjectGroup Group() const override { return AutoEjectGroup::Activity; }
    std::string AutoEjectName() const override { return "BindAccountReward"; }
    bool OnlyEjectOnce() const override { return true; }
    void Eject(ShowEnd end) override;

private:
    const StuffData::Stuffs rewards_;
};

} // namespace client
