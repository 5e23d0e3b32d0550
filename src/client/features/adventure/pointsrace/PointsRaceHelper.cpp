#include "client/features/adventure/pointsrace/PointsRaceHelper.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/ui/common/IconLookup.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/HeroSkinDefine.h"
#include "config/records/RandomRobotDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

using config::GroupClass;
using config::GroupType;

namespace {

template <class To, class From>
To Shifted(From value, int32_t offset, To first, To last) {
    return To{
        std::clamp(static_cast<int32_t>(value) + offset, static_cast<int32_t>(first), static_cast<int32_t>(last))};
}

} // namespace

GroupType PointsRaceHelper::CastToGroupType(protocol::GroupRankType type) {
    return Shifted(type, 1, GroupType::Nova, GroupType::Master);
}

GroupClass PointsRaceHelper::CastToGroupClass(protocol::GroupRankClass groupClass) {
    return Shifted(groupClass, 0, GroupClass::Primary, GroupClass::Senior);
}

protocol::GroupRankType PointsRaceHelper::CastToGroupRankType(GroupType type) {
    return Shifted(type, -1, protocol::GroupRankType::NewStar, protocol::GroupRankType::Master);
}

protocol::GroupRankClass PointsRaceHelper::CastToGroupRankClass(GroupClass groupClass) {
    return Shifted(groupClass, 0, protocol::GroupRankClass::Beginner, protocol::GroupRankClass::Advanced);
}

std::string PointsRaceHelper::TypeText(GroupType type) {
    return LocalizedStr(config::GameDefEnumExtension::Text(type));
}

std::string PointsRaceHelper::ClassText(GroupClass groupClass) {
    return LocalizedStr(config::GameDefEnumExtension::Text(groupClass));
}

std::string PointsRaceHelper::GetRankIconUrl(GroupType rankType) {
    return FindIconUrl(UIPackageName, config::GameDefEnumExtension::MediumIcon(rankType));
}

std::string PointsRaceHelper::GetHeroVerticalDrawingIcon(int32_t heroID) {
    const auto hero = HeroController::Instance().TryGetHeroData(heroID);
    return hero ? GetHeroVerticalDrawingIconBySkinID(hero->CurrentSkinID) : std::string();
}

std::string PointsRaceHelper::GetHeroVerticalDrawingIconBySkinID(int32_t skinID) {
    const auto skin = battle::ConfigData().GetHeroSkinByID(skinID);
    return skin ? FindIconUrl(UIPackageName, skin->VerticalDrawingIcon) : std::string();
}

std::string PointsRaceHelper::GetRobotHeadIconUrl(int32_t id) {
    const auto robot = battle::ConfigData().GetRandomRobotByID(id);
    return robot ? FindIconUrl(UIPackageName, robot->HeadIcon) : std::string();
}

} // namespace client
