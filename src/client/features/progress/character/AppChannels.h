// Skins, portraits and frames may be limited to some distribution channels.
#pragma once

#include "config/List.h"
#include "config/enums/AppChannel.h"

#include <string>

namespace client {

// True if the list has AppChannel::Default or the named channel. A development build counts as its channel.
bool IsShownInChannel(config::List<config::AppChannel> showChannels, std::string channelName);
bool IsShownInThisChannel(config::List<config::AppChannel> showChannels);

} // namespace client
