/*
 * Names the signals for changes in friends, friend requests and energy. Most carry no data, so a
 * listener has to read the new state itself; GainFriendsEnergy brings a list of items along.
 */
#pragma once

#include "base/Object.h"
#include "framework/event/Event.h"

#include <vector>

namespace client {
class StuffData;
}

namespace framework::EventDef {
inline constexpr Event<> OnRequestFriendListChanged{"ChatEventDef.OnRequestFriendListChanged"};
inline constexpr Event<> OnFriendListChanged{"FriendDef.OnFriendListChanged"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshAllFriendsEnergyInfo{"UICMD.RefreshAllFriendsEnergyInfo"};
inline constexpr Command<std::vector<base::Ref<client::StuffData>>> GainFriendsEnergy{"UICMD.GainFriendsEnergy"};
inline constexpr Command<> GiveEnergyToFriend{"UICMD.GiveEnergyToFriend"};
} // namespace framework::UICMD
