/*
 * Empties the plot regions kept by hero ID on reset.
 */
#include "client/features/adventure/PlotRegionModel.h"

namespace client {

MODEL(PlotRegionModel)

void PlotRegionModel::Reset() {
    HeroIDToPlotRegions.Clear();
}

} // namespace client
