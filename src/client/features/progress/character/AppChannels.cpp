/*
 * Tests a list of channels against a channel name, either given or read from the build's own info.
 */
#include "client/features/progress/character/AppChannels.h"

#include "client/services/BuildInfoUtility.h"

#include <algorithm>

namespace client {

bool IsShownInChannel(config::List<config::AppChannel> showChannels, std::string channelName) {
    constexpr std::string_view Development = "_dev";
    // Once the name ends with the suffix, each occurrence goes: "a_dev_b_dev" becomes "a_b", while
    // "a_dev_b" stays whole.
    if (channelName.ends_with(Development))
        for (size_t at = 0; (at = channelName.find(Development, at)) != std::string::npos;)
            channelName.erase(at, Development.size());
    // An empty list matches no channel.
    return std::ranges::any_of(showChannels, [&](config::AppChannel channel) {
        return channel == config::AppChannel::Default || BuildInfoUtility::ToChannelName(channel) == channelName;
    });
}

bool IsShownInThisChannel(config::List<config::AppChannel> showChannels) {
    return showChannels.Contains(config::AppChannel::Default) || // spares reading the build's files
           IsShownInChannel(showChannels, BuildInfoUtility::GetAppInfoForServer().Channel);
}

} // namespace client
