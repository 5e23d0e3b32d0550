// One page of the hall's adventure map: a region's model and name, and what it takes to unlock it.
#pragma once

#include "client/features/adventure/map/RegionData.h"
#include "client/ui/common/HostedModel.h"
#include "ui/Adventure.h"

namespace platform::ui::Adventure {

class UI_RegionInfo : public UI_RegionInfoBase {
public:
    void Init(client::RegionData* region);
    // Keeps the model unless the region or its lock has changed.
    void Refresh();
    void UnloadAllModel() { model_.Clear(); }
    void Dispose() override;

private:
    // Returns whether the first condition is among the unmet ones.
    bool RefreshLockTips();
    void LoadModel(bool isLocked);

    base::Ref<client::RegionData> region_;
    client::HostedModel model_;
};

} // namespace platform::ui::Adventure
