/*
 * Answers pointer questions from the platform's current input state; a press is looked for on
 * buttons 0 to 2, then on the first touch only.
 */
#include "client/ui/common/InputHelper.h"

#include "platform/input/Input.h"

namespace client::InputHelper {

using platform::Input;

bool IsOverGUI() {
    return Input::IsPointerOverUi();
}

bool IsPressedOnGUI() {
    for (int button = 0; button <= 2; button++)
        if (Input::IsButtonDown(button) && IsOverGUI()) return true;
    const auto& touches = Input::Touches();
    return !touches.empty() && touches[0].phase == platform::TouchPhase::Began && touches[0].isOverUi;
}

} // namespace client::InputHelper
