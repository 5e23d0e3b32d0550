// The pop-up that announces a newly unlocked region. It waits until the hall shows that region's chapter.
#pragma once

#include "base/Object.h"
#include "client/features/hall/autopopups/IAutoEject.h"

#include <vector>

namespace config {
struct LevelDefine;
}

namespace client {

class RegionUnlockShowData final : public Object, public IAutoEject {
public:
    explicit RegionUnlockShowData(int32_t regionID) : RegionID(regionID) {}

    struct Announced {
        int32_t RegionID;
        const config::LevelDefine& FirstLevel;
    };
    // The regions that get this pop-up: neither the first of the table nor the first of a chapter.
    static std::vector<Announced> AllAnnounced();

    const int32_t RegionID;

    AutoEjectGroup Group() const override { return AutoEjectGroup::UnlockRegion; }
    int32_t PriorityID() const override { return RegionID; }
    std::string AutoEjectName() const override { return "RegionUnlockShowData" + std::to_string(RegionID); }
    bool OnlyEjectOnce() const override { return true; }
    bool CheckValid(HallNavItem page) const override;
    void Eject(ShowEnd end) override;
};

} // namespace client
