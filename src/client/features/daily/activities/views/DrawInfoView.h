// Explains a draw: what it is about, and the chance of each prize.
#pragma once

#include "client/features/daily/activities/local/Activity.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class DrawInfoView final : public FGUIBase {
public:
    struct Prize {
        Ref<StuffData> Stuff;
        float Probability = 0; // a share of 1
        bool operator==(const Prize&) const = default;
    };
    static void Show(Activity& activity, std::vector<Prize> prizes);

private:
    void OnShow() override;
};

} // namespace client
