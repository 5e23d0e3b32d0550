// A connection over UDP. No server speaks it: all connections are Connection's, over TCP.
#pragma once

namespace network {

class KcpConn {};

} // namespace network
