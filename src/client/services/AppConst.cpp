/*
 * Stores the device's size and the cut-out's height for the static getters, and picks the logic
 * frame rate by the mode of the last started run.
 */
#include "client/services/AppConst.h"

#include "base/Logger.h"
#include "client/Names.h"
#include "client/run/RogueLikeGame.h"
#include "platform/screen/Screen.h"

namespace client {

void AppConst::Init() {
    deviceScreenWidth_ = Screen::Width();
    deviceScreenHeight_ = Screen::Height();
    GAME_LOG_T("设备", "Device resolution:[{0} x {1}]", deviceScreenWidth_, deviceScreenHeight_);
}

void AppConst::CheckNotch() {
    const Rect safe = Screen::SafeArea();
    // A safe area that starts at y = 44 gives 44. If it starts at 0, the missing height counts:
    // 1920 - 1840 = 80.
    notchHeight_ = safe.y > 0 ? safe.y : static_cast<float>(Screen::Height()) - safe.height;
    GAME_LOG_T("设备", "刘海高度: {0}", notchHeight_);
}

int AppConst::CurGameLogicFPS() {
    const bool isMultiPlayer = RogueLikeGame::IsLastGameStartedWithOption(BootGameOption::MultiPlayer);
    return isMultiPlayer ? MultiGameLogicFPS : GameLogicFPS;
}

} // namespace client
