/*
 * Draws short status texts in one line at the top of the screen, just below the notch. Each
 * overlay checks its own condition per frame and then leaves font size and placing to DrawLine.
 * Positions are given in units and scaled by the GUI manager's factor.
 */
#include "client/debug/Overlays.h"

#include "base/Text.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/services/AppConst.h"
#include "client/session/PlayerController.h"
#include "engine/shell/GameTime.h"
#include "framework/common/IMGUIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"
#include "platform/screen/Screen.h"

#include <imgui/imgui.h>

namespace client {

namespace {

// x is in units, not pixels. The null font means ImGui's current one, and the foreground list puts
// the text above the windows.
void DrawLine(float x, const std::string& text) {
    const float unit = IMGUIManager::Instance().Unit();
    ImGui::GetForegroundDrawList()->AddText(nullptr, 24 * unit, {x * unit, AppConst::NotchHeight() * unit},
                                            IM_COL32_WHITE, text.c_str());
}

} // namespace

void PreReleaseEnv::OnGui() {
    if (PlayerController::Instance().ServerEnv == protocol::EnvType::EnvPreRelease) DrawLine(0, "预发布环境");
}

void FPS::OnGui() {
    if (Show)
        DrawLine(0, Format("FPS:{0:f2} FRAME:{1}", engine::GameTime::RealtimeRenderingAvgFPS(),
                           engine::GameTime::FrameCount()));
}

void Timer::OnGui() {
    // A player ID of 0 counts as not logged in, so no time is shown yet.
    if (PlayerController::Instance().PlayerID == 0 || !ARPGDebugConfig::Instance()->ShowServerTime) return;
    const float unit = IMGUIManager::Instance().Unit();
    const float top = AppConst::NotchHeight() * unit;
    // Behind the frame rate, which is in the same line.
    ImGui::GetBackgroundDrawList()->AddRectFilled({0, top}, {Screen::Size().x, top + 30 * unit},
                                                  IM_COL32(0, 0, 0, 160));
    const int64_t now = TimeController::Instance().GetGameTime();
    // Starts 400 units to the right to leave room for the frame rate at 0.
    DrawLine(400, TimeUtility::ToLocalDateTime(now).ToString("yyyy/M/d H:mm:ss"));
}

} // namespace client
