/*
 * Answers the questions about one upgrade material from its table row, which the constructor looks
 * up once. The count is the only part that changes; FodderModel keeps one such object per id as
 * the stock entry and writes its Num. Apart from NumToAbbr, the getters here need a row, so check
 * IsConfigured first.
 */
#include "client/features/items/stuff/Fodder.h"

#include "battle/config/ConfigData.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/ui/common/IconLookup.h"
#include "config/records/FodderDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

STUFF_KIND(Fodder, .Make = &MakeStuff<Fodder>)

Fodder::Fodder(int32_t id, int32_t num)
    : IconStuff(config::GoodsType::Fodder, id, num), fodderDefine_(battle::ConfigData().GetFodderByID(id)) {
    // Construction goes on with a null row. FodderModel checks the table before it makes an entry,
    // so its entries don't get here.
    if (!fodderDefine_) GAME_ERROR("Fodder表查询失败, ID: {0}", id);
}

int32_t Fodder::Exp() const {
    return fodderDefine_->Exp;
}
config::BagType Fodder::BagType() const {
    return fodderDefine_->BagType;
}
std::string Fodder::Name() const {
    return LocalizedStr(fodderDefine_->NameText);
}
std::string Fodder::Describe() const {
    return LocalizedStr(fodderDefine_->DecText);
}
std::string Fodder::DetailDescribe() const {
    return LocalizedStr(fodderDefine_->TaleText);
}
config::Quality Fodder::Quality() const {
    return fodderDefine_->Quality;
}
// Only MediumIcon uses the plain icon; every other type gets WaveIcon.
std::string Fodder::Icon(IconType iconType) const {
    return GetIconUrl(iconType == IconType::MediumIcon ? fodderDefine_->Icon : fodderDefine_->WaveIcon);
}
std::string Fodder::PreviewSourceName() const {
    return std::string(fodderDefine_->Icon);
}
// One global switch decides this for all materials; the row has no say.
bool Fodder::NumToAbbr() const {
    return ARPGDebugConfig::IsEnableNumToAbbr;
}
std::vector<config::UIJumpWnd> Fodder::UIJumpWnds() const {
    return {fodderDefine_->UIJumpWnds.begin(), fodderDefine_->UIJumpWnds.end()};
}
bool Fodder::ShowS() const {
    return fodderDefine_->ShowS;
}

} // namespace client
