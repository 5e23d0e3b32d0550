/*
 * Draws the tracker's timer text from a scene object that survives scene changes and is destroyed
 * when the subscription from Show ends.
 */
#include "client/run/tracking/StopWatchOverlay.h"

#include "client/run/tracking/RoomTrackController.h"
#include "platform/scene/SceneObject.h"

#include <imgui/imgui.h>

namespace client {

Subscription StopWatchOverlay::Show() {
    SceneObject& object = SceneObject::Create("StopWatch");
    object.KeepAcrossScenes();
    object.Add<StopWatchOverlay>();
    return Subscription([shown = WeakRef<SceneObject>(&object)] {
        if (shown) shown->Destroy();
    });
}

void StopWatchOverlay::OnGui() {
    constexpr float FontSize = 24;
    const std::string text = RoomTrackController::Instance().GetStopWatchText();
    ImDrawList* screen = ImGui::GetForegroundDrawList();
    // Ten lines of 24 make the box 240 high: GetStopWatchText gives nine, or ten in Beat mode.
    screen->AddRectFilled({0, 200}, {400, 200 + 10 * FontSize}, IM_COL32(0, 0, 0, 160));
    screen->AddText(nullptr, FontSize, {0, 200}, IM_COL32_WHITE, text.c_str());
}

} // namespace client
