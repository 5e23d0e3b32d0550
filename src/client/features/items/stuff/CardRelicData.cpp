/*
 * Looks up a relic card's table row once, on construction, and answers its texts and picture from
 * that row. The getters here read the row unchecked, so IsConfigured must be true before they are
 * called.
 */
#include "client/features/items/stuff/CardRelicData.h"

#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "config/records/CardRelicDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

STUFF_KIND(CardRelic, .Make = &MakeStuff<CardRelicData>)

CardRelicData::CardRelicData(int32_t id, bool isUnlocked, bool isViewed)
    : IconStuff(config::GoodsType::CardRelic, id),
      IsUnlocked(isUnlocked),
      IsViewed(isViewed),
      Config(battle::ConfigData().GetCardRelicByID(id)) {}

std::string CardRelicData::Name() const {
    return LocalizedStr(Config->Name);
}
std::string CardRelicData::Describe() const {
    return LocalizedStr(Config->DescText);
}
// The icon type is ignored: each size gets the same picture.
std::string CardRelicData::Icon(IconType) const {
    return ItemUtility::GetRelicImgUrl(Config->Icon);
}
std::string CardRelicData::PreviewSourceName() const {
    return std::string(Config->Icon);
}

} // namespace client
