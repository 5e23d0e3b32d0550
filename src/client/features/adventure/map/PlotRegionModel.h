// The regions that tell each hero's story. PlotRegionController fills it at login.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "framework/mvc/BaseModel.h"

#include <vector>

namespace config {
struct RegionPlotDefine;
}

namespace client {

class PlotRegionModel final : public BaseModel {
public:
    OrderedMap<int32_t, std::vector<const config::RegionPlotDefine*>> HeroIDToPlotRegions; // in table order

    void Reset() override;
};

} // namespace client
