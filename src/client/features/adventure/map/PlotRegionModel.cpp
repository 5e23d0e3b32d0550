/*
 * Empties the map of heroes to story regions on reset.
 */
#include "client/features/adventure/map/PlotRegionModel.h"

namespace client {

MODEL(PlotRegionModel)

void PlotRegionModel::Reset() {
    HeroIDToPlotRegions.Clear();
}

} // namespace client
