// The views that the battle's guide and story trees name.
#pragma once

#include "battle/shell/ShowTypes.h"
#include "framework/mvc/UIID.h"

namespace client::RoomGuideHelper {

// -1 for a type without a view.
constexpr int32_t GetUIID(battle::UIType type) {
    namespace UIID = framework::UIID;
    switch (type) {
    case battle::UIType::GuidePopup_0: return UIID::GuidePopup_0View;
    case battle::UIType::GuidePopup_1: return UIID::GuidePopup_1View;
    case battle::UIType::GuidePopup_2: return UIID::GuidePopup_2View;
    case battle::UIType::Black: return UIID::StoryBlackView;
    case battle::UIType::StoryTitle: return UIID::StoryTitleView;
    case battle::UIType::StoryOpen_0: return UIID::StoryOpen_0View;
    case battle::UIType::StoryClose_0: return UIID::StoryClose_0View;
    case battle::UIType::StoryOpen_1: return UIID::StoryOpen_1View;
    case battle::UIType::StoryClose_1: return UIID::StoryClose_1View;
    case battle::UIType::GuideTips_Top: return UIID::GuideTips_TopView;
    case battle::UIType::GuideTips_Mid: return UIID::GuideTips_MidView;
    }
    return -1;
}

} // namespace client::RoomGuideHelper
