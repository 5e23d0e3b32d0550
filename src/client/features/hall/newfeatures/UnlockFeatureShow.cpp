/*
 * Carries out what a table row describes: it looks up the row's configuration, asks the current
 * hall whether the show fits, and opens the row's own windows or the common one. Without a hall,
 * nothing can play and the target is zero.
 */
#include "client/features/hall/newfeatures/UnlockFeatureShow.h"

#include "client/features/hall/home/views/HallView.h"
#include "client/features/hall/newfeatures/views/NewFeatureUnlockMain.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "config/DataTableManager.h"
#include "config/records/UniversalUnlockDefine.h"

namespace client {

Maybe<const config::UniversalUnlockDefine> UnlockFeatureShow::Define() const {
    return config::DataTableManager::Instance().ConfigData()->GetUniversalUnlockByType(UniversalType);
}

bool UnlockFeatureShow::CanPlayShow() const {
    const HallView* hall = HallView::Current();
    return hall && hall->IsOnTop() && CanPlayIn(*hall);
}

void UnlockFeatureShow::PlayShow(ShowEnd onPlayEnd) const {
    if (Before) Before();
    if (Present)
        Present(*this, std::move(onPlayEnd));
    else
        NewFeatureUnlockMain::Show({this}, std::move(onPlayEnd));
}

Vector2 UnlockFeatureShow::GetPosition() const {
    const HallView* hall = HallView::Current();
    return hall ? Target(*hall) : Vector2();
}

// The suffix selects a variant of the configured icon; chapter 2 on hard level 1 appends "_2_1".
std::string UnlockFeatureShow::GetUniversalUnlockIcon() const {
    const std::string_view icon = Define()->PicIcon;
    return ItemUtility::GetUniversalUnlockIcon(std::string(icon) + (IconSuffix ? IconSuffix() : ""));
}

} // namespace client
