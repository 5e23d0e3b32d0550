/*
 * Names the events that the rooms' windows and their keepers exchange, each with the types of the
 * data it carries. The data types are only declared here, which keeps this header light, so code
 * that triggers an event with such data must include the full type, as HealRoomView does.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
struct CloseDoctorData;
struct CloseShopRecordData;
struct RelicChangeCloseData;
struct SelectiveRoomCloseData;
struct ShowNpcDialogArgs;
struct SkillEnhanceType1CloseData;
struct SkillEnhanceType2CloseData;
} // namespace client
namespace config {
// The underlying type must match the one in the full definition, or the two declarations conflict.
enum class RoomClearEvent : int32_t;
}
namespace engine {
class Table;
}

namespace framework::EventDef {
inline constexpr Event<bool> ShoppingFinished{"ShoppingFinished"};
inline constexpr Event<int32_t, client::ShowNpcDialogArgs> ShowNPCDialog{"ShowNPCDialog"};
inline constexpr Event<config::RoomClearEvent> OpenShopUI{"OpenShopUI"};
inline constexpr Event<client::CloseDoctorData> CloseDoctorUI{"CloseDoctorUI"};
inline constexpr Event<client::CloseShopRecordData> CloseShopUI{"CloseShopUI"};
inline constexpr Event<client::SelectiveRoomCloseData> CloseSelectiveUI{"CloseSelectiveUI"};
inline constexpr Event<client::RelicChangeCloseData> CloseRelicChange{"CloseRelicChange"};
inline constexpr Event<client::SkillEnhanceType1CloseData> CloseSkillEnhance1{"CloseSkillEnhance1"};
inline constexpr Event<client::SkillEnhanceType2CloseData> CloseSkillEnhance2{"CloseSkillEnhance2"};
inline constexpr Event<> PlayerGetHealFromNPC{"PlayerGetHealFromNPC"};
inline constexpr Event<engine::Table*> ShowDramaDialogBubble{"ShowDramaDialogBubble"};
} // namespace framework::EventDef

namespace framework::ViewEventDef {
// Unlike the names above, this one carries its namespace as a prefix.
inline constexpr Event<> StoryChoiceMainViewClose{"ViewEventDef.StoryChoiceMainViewClose"};
} // namespace framework::ViewEventDef
