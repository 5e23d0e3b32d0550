// The order of the windows on the screen, and the routing of the back key.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client::FGUIHelper {

// Places a view's window by its group, then its order, above windows of the same rank.
void HandleOrder(const FGUIBase& view);
// Offers the back key to the visible windows from the top down, until one handles it.
void OnEscapeButtonCall();

// The topmost view of a group or, with `includeAllGroup`, of all groups. Null if there is none.
Maybe<FGUIBase> GetTopUI(Group group);
Maybe<FGUIBase> GetTopUI(const FGUIBase& target, bool includeAllGroup, bool includeIndependent);

// Sets the children "text" and "img" of a window.
void SetDefaultText(UIBase& view, int32_t localizeID);
void SetDefaultText(UIBase& view, std::string_view text);
void SetDefaultImg(UIBase& view, std::string_view imgName);

bool IsChinese(char32_t ch);

// Whether a controller or transition belongs to the tutorial, judging by its name.
bool BelongsToGuide(std::string_view name);
// Resets the tutorial's controllers to their first page.
void ResetControllerOnShow(const platform::ui::Component& component);

} // namespace client::FGUIHelper
