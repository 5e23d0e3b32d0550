// The windows on the screen: which lies above which, and who gets the back key.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client::FGUIHelper {

// Puts a view's window above those of its own and of lower places (its group, then its order), and below the others.
void HandleOrder(const FGUIBase& view);
// The back key went down: offered to the visible windows from the top on, until one uses it up.
void OnEscapeButtonCall();

// The highest window's view, in one group or, with `includeAllGroup`, of all; none when there is none.
Maybe<FGUIBase> GetTopUI(Group group);
Maybe<FGUIBase> GetTopUI(const FGUIBase& target, bool includeAllGroup, bool includeIndependent);

// Into the children "text" and "img" of a window.
void SetDefaultText(UIBase& view, int32_t localizeID);
void SetDefaultText(UIBase& view, std::string_view text);
void SetDefaultImg(UIBase& view, std::string_view imgName);

bool IsChinese(char32_t ch);

// Whether the name of a controller or transition says that it is the tutorial's.
bool BelongsToGuide(std::string_view name);
// The tutorial's controllers go back to their first page.
void ResetControllerOnShow(const platform::ui::Component& component);

} // namespace client::FGUIHelper
