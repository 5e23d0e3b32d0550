// What the tutorial asks about idle production.
#include "client/features/daily/idle/AfkController.h"
#include "client/features/progress/guide/GuideConditions.h"

namespace client {

GUIDE_CONDITIONS(Afk) {
    using enum config::GuideConditionType;
    const AfkController& idle = AfkController::Instance();
    // Yes-or-no questions go to Fact, while the two counts go to Compare as bare numbers, so no
    // threshold is set here.
    switch (q.Type()) {
    case AfkRewardCanGet: return q.Fact(!idle.Rewards().empty());
    case AfkTreasureCanUpgrade: return q.Fact(idle.TreasureCanUpgrade());
    case AfkDispatchingNum: return q.Compare(idle.GetDispatchingNum());
    case AfkCanDispatchingNum: return q.Compare(idle.GetCanDispatchingNum());
    case CanAccelerateAfk: return q.Fact(idle.CanAccelerate());
    // Not a question for this group, which is different from answering no.
    default: return std::nullopt;
    }
}

} // namespace client
