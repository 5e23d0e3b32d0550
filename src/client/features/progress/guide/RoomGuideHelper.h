// The views that the battle's guide and story trees name.
#pragma once

#include "battle/shell/ShowTypes.h"
#include "framework/mvc/ViewTable.h"

namespace client {
// Declarations are enough, as the views serve only as template arguments here; the header doesn't
// pull in theirs.
class GuidePopup_0View;
class GuidePopup_1View;
class GuidePopup_2View;
class GuideTips_MidView;
class GuideTips_TopView;
class StoryBlackView;
class StoryClose_0View;
class StoryClose_1View;
class StoryOpen_0View;
class StoryOpen_1View;
class StoryTitleView;
} // namespace client

namespace client::RoomGuideHelper {

// -1 for a type without a view.
inline int32_t GetUIID(battle::UIType type) {
    namespace UIID = framework::UIID;
    // A new type needs a case here and its view declared above. Without a case it leaves the
    // switch and yields -1, so callers have to check for that before they use the result as a
    // view's id.
    switch (type) {
    case battle::UIType::GuidePopup_0: return UIID::GetID<GuidePopup_0View>();
    case battle::UIType::GuidePopup_1: return UIID::GetID<GuidePopup_1View>();
    case battle::UIType::GuidePopup_2: return UIID::GetID<GuidePopup_2View>();
    // The one type whose view isn't named after it with "View" added.
    case battle::UIType::Black: return UIID::GetID<StoryBlackView>();
    case battle::UIType::StoryTitle: return UIID::GetID<StoryTitleView>();
    case battle::UIType::StoryOpen_0: return UIID::GetID<StoryOpen_0View>();
    case battle::UIType::StoryClose_0: return UIID::GetID<StoryClose_0View>();
    case battle::UIType::StoryOpen_1: return UIID::GetID<StoryOpen_1View>();
    case battle::UIType::StoryClose_1: return UIID::GetID<StoryClose_1View>();
    case battle::UIType::GuideTips_Top: return UIID::GetID<GuideTips_TopView>();
    case battle::UIType::GuideTips_Mid: return UIID::GetID<GuideTips_MidView>();
    }
    return -1;
}

} // namespace client::RoomGuideHelper
