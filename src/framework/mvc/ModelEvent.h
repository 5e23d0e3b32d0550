// The events that models raise (BaseModel::SendEvent).
#pragma once

#include <string_view>

namespace framework::ModelEvent {
// Names the events that a model passes to BaseModel::SendEvent, which hands them to the UI manager
// together with the model. The string, not the constant's name, travels as the event id, so sender
// and receiver should both use the constant, and two events must not share a string. The views
// point to string literals, which live for the whole run, so an id can be kept without copying it.
// Being inline, each constant is one object across all sources that include the header.
inline constexpr std::string_view OnAnnounceChanged{"ModelEvent.OnAnnounceChanged"};
inline constexpr std::string_view OnBagChanged{"ModelEvent.OnBagChanged"};
inline constexpr std::string_view OnCardRelicChanged{"ModelEvent.OnCardRelicChanged"};
inline constexpr std::string_view OnCharacterLvChanged{"ModelEvent.OnCharacterLvChanged"};
inline constexpr std::string_view OnElementRegionModelChanged{"ModelEvent.OnElementRegionModelChanged"};
inline constexpr std::string_view OnEquipmentChanged{"ModelEvent.OnEquipmentChanged"};
inline constexpr std::string_view OnFodderChanged{"ModelEvent.OnFodderChanged"};
inline constexpr std::string_view OnFriendModelBlacklistChanged{"ModelEvent.OnFriendModelBlacklistChanged"};
inline constexpr std::string_view OnFriendModelFriendListChanged{"ModelEvent.OnFriendModelFriendListChanged"};
inline constexpr std::string_view OnFriendModelFriendRequestListChanged{
    "ModelEvent.OnFriendModelFriendRequestListChanged"};
inline constexpr std::string_view OnFriendRequestGateChanged{"ModelEvent.OnFriendRequestGateChanged"};
inline constexpr std::string_view OnMailChanged{"ModelEvent.OnMailChanged"};
inline constexpr std::string_view OnPlayerProfileChanged{"ModelEvent.OnPlayerProfileChanged"};
inline constexpr std::string_view OnPointsRaceModelChanged{"ModelEvent.OnPointsRaceModelChanged"};
inline constexpr std::string_view OnQuestChanged{"ModelEvent.OnQuestChanged"};
inline constexpr std::string_view OnTokenChanged{"ModelEvent.OnTokenChanged"};
inline constexpr std::string_view OnWorldLvChanged{"ModelEvent.OnWorldLvChanged"};
inline constexpr std::string_view OnHeroChanged{"ModelEvnet.OnHeroChanged"};
// This id has no "ModelEvent." prefix, so code must not rely on the prefix to recognise model
// events.
inline constexpr std::string_view OnWeaponChangeGetInfo{"OnWeaponChangeGetInfo"};
} // namespace framework::ModelEvent
