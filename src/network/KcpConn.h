// A UDP connection. Unused, because no server supports it: Connection uses TCP.
#pragma once

namespace network {

class KcpConn {};

} // namespace network
