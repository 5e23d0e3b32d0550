/*
 * Declares typed event constants that name notifications about the battle server connection, ping,
 * launch steps and received messages. The first template argument fixes what a listener receives,
 * and the string is the event's name. Message types are only declared here, so including this
 * header doesn't pull in their definitions.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>
#include <string>

namespace network {
class Message;
class MsgRecord;
struct PingInfo;
} // namespace network
namespace protocol {
// An enum can be declared without its enumerators because its underlying type is given. The type
// must match the one in the definition, or files that see both won't compile.
enum class MessageID : int32_t;
}

namespace framework::BattleServerEvent {
inline constexpr Event<> StopConnection{"BattleServerEvent.StopConnection"};
inline constexpr Event<> ConnectionFailed{"BattleServerEvent.ConnectionFailed"};
inline constexpr Event<> ConnectionSuccess{"BattleServerEvent.ConnectionSuccess"};
inline constexpr Event<> ConnectionLost{"BattleServerEvent.ConnectionLost"};
inline constexpr Event<network::MsgRecord*> AddRecord{"BattleServerEvent.AddRecord"};
inline constexpr Event<network::MsgRecord*> ConsumeRecord{"BattleServerEvent.ConsumeRecord"};
} // namespace framework::BattleServerEvent

namespace framework::EventDef {
// The payload is passed by value, so code that handles it needs the full definition of PingInfo.
inline constexpr Event<network::PingInfo> OnConnectPingChange{"OnConnectPingChange"};
inline constexpr Event<> OnRefreshGameData{"OnRefreshGameData"};
} // namespace framework::EventDef

namespace framework::LaunchEventDef {
inline constexpr Event<const std::string&> GatewayTcpConnecting{"LaunchEventDef.GatewayTcpConnecting"};
inline constexpr Event<const std::string&> GatewayTcpConnected{"LaunchEventDef.GatewayTcpConnected"};
inline constexpr Event<const std::string&> ConnectGame{"LaunchEventDef.ConnectGame"};
inline constexpr Event<const std::string&> ConnectGameSuccess{"LaunchEventDef.ConnectGameSuccess"};
} // namespace framework::LaunchEventDef

namespace framework::NetEventDef {
inline constexpr Event<protocol::MessageID> OnReceivedMsg{"NetEventDef.OnReceivedMsg"};
inline constexpr Event<network::Message*> OnCheckMsgCode{"NetEventDef.OnCheckMsgCode"};
} // namespace framework::NetEventDef
