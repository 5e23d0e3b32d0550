/*
 * Defines the events that carry guide commands to the screens. Each constant binds an event's name
 * to the types of its arguments, so sender and listener share one signature.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>
#include <string>

namespace framework::GuideEventDef {
// The events with a string take three arguments, the others two. The string arrives by reference,
// so a listener that keeps it needs a copy.
inline constexpr Event<int32_t, const std::string&, int32_t> GuideShopCommodityCtrl{
    "GuideEventDef.GuideShopCommodityCtrl"};
inline constexpr Event<int32_t, const std::string&, int32_t> GuideShopCtrl{"GuideEventDef.GuideShopCtrl"};
inline constexpr Event<int32_t, int32_t> GuideHeroCtrl{"GuideEventDef.GuideHeroCtrl"};
inline constexpr Event<int32_t, int32_t> GuideQuestGuideCtrl{"GuideEventDef.GuideQuestGuideCtrl"};
inline constexpr Event<int32_t, int32_t> GuideHallNewHeroCtrl{"GuideEventDef.GuideHallNewHeroCtrl"};
inline constexpr Event<int32_t, int32_t> GuideGachaPoolCtrl{"GuideEventDef.GuideGachaPoolCtrl"};
inline constexpr Event<int32_t, int32_t> GuideSkillStoneCtrl{"GuideEventDef.GuideSkillStoneCtrl"};
inline constexpr Event<int32_t, const std::string&, int32_t> GuideAfkRegionCtrl{"GuideEventDef.GuideAfkRegionCtrl"};
inline constexpr Event<int32_t, int32_t> GuideRaceRoyalDailyReward{"GuideEventDef.GuideRaceRoyalDailyReward"};
} // namespace framework::GuideEventDef
