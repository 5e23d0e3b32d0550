#include "client/features/hall/newfeatures/views/OnlyFlyMain.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/newfeatures/UnlockFeatureShow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "config/records/UniversalUnlockDefine.h"
#include "framework/mvc/Registry.h"

namespace client {

VIEW(OnlyFlyMain)

void OnlyFlyMain::Show(const UnlockFeatureShow& show, ShowEnd onPlayEnd) {
    Open<OnlyFlyMain>({&show}, std::move(onPlayEnd));
}

void OnlyFlyMain::Present() {
    ShowIcon(ItemUtility::GetUniversalUnlockIcon(Shows().front()->Define()->PicIcon), 1);
    GAME_LOG_T(LogTag::FeatureUnlock, "开始播放");
    Leave();
}

} // namespace client
