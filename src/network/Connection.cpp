/*
 * Runs an open connection with one thread per direction and a bounded queue between each thread
 * and the main thread. Frames go from TrySend through toSend_ to the socket; received bytes are
 * cut into frames, decoded and put into received_. Each of the three threads can close the
 * connection, but OnClosed is raised on the main thread, by Close or Update. Closing ends both I/O
 * threads, and the destructor waits for them.
 */
#include "network/Connection.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "platform/system/Device.h"
#include "platform/time/Time.h"
#include "protocol/MsgRegister.h"
#include "protocol/Packet.h"

#include <vector>

namespace network {

using base::EngineLog;
using base::Logger;
using protocol::Code;
using protocol::MessageID;

namespace {

// 3 s times 3 lost heartbeats gives 9 s.
constexpr double TimeoutSeconds = Define::HeartbeatIntervalSeconds * Define::MaxHeartbeatLostCount;

std::atomic<int> counter = 0;

// Returns false if the body can't be decoded, which ends the connection. A reply with an
// unregistered id passes if its body is empty, and Value then stays empty.
bool Unpack(std::string_view frame, Message& message) {
    const protocol::ReplyFrame reply = protocol::Packet::UnpackReply(frame);
    message = {reply.id, reply.code, reply.seqNo, reply.microseconds, {}, std::chrono::system_clock::now()};
    const protocol::ExchangeInfo* exchange = protocol::MsgRegister::Find(reply.id);
    if (!exchange || !exchange->reply) {
        if (!reply.body.empty()) EngineLog::Error(base::Format("null parser: {0}", reply.id));
        return reply.body.empty();
    }
    message.Value = protocol::AnyMessage(*exchange->reply);
    try {
        protocol::Decode(*exchange->reply, message.Value.Data(), reply.body);
        if (message.Code == Code::Success && !exchange->needs.empty() &&
            !protocol::HasPart(*exchange->reply, message.Value.Data(), exchange->needs)) {
            EngineLog::Error(base::Format("{0} was granted without {1}", reply.id, exchange->needs));
            // A success without the part it needs becomes a failure, so whoever handles a success
            // can rely on that part.
            message.Code = Code::ServerError;
        }
        return true;
    } catch (const base::FormatException& failure) {
        EngineLog::Write(base::LogKind::Error, base::Format("parse exception: {0}", reply.id), failure.what());
        return false;
    }
}

} // namespace

// The threads are declared last in the class, so they start when the members they use are ready.
Connection::Connection(Socket socket)
    : id_(++counter),
      socket_(std::move(socket)),
      lastArrival_(platform::Time::RealSinceStart()),
      lastSend_(lastArrival_),
      sender_(&Connection::SendThread, this),
      receiver_(&Connection::ReceiveThread, this) {
    GAME_LOG(base::Tag::Network, "Connection#{0}.Open reachability: {1}", id_, platform::Device::GetReachability());
}

Connection::~Connection() {
    CloseOnce();
    sender_.join();
    receiver_.join();
}

bool Connection::TrySend(std::string frame) {
    if (!toSend_.TryPut(frame)) return false;
    lastSend_ = platform::Time::RealSinceStart();
    return true;
}

void Connection::SendThread() {
    GAME_LOG(base::Tag::Network, "Connection#{0}.ThreadSend", id_);
    std::string frame;
    // Take fails as soon as the queue is closed, so frames still queued then are not sent.
    while (toSend_.Take(frame))
        if (!socket_.Write(frame)) return Stop("ThreadSend stop", "write socket error");
}

void Connection::ReceiveThread() {
    GAME_LOG(base::Tag::Network, "Connection#{0}.ThreadReceive", id_);
    Stop("ThreadReceive stop", Receive());
}

std::string Connection::Receive() {
    protocol::FrameCutter frames(protocol::ReplyFrame::HeaderSize);
    std::vector<char> buffer(64 << 10);
    while (const size_t size = socket_.Read(buffer.data(), buffer.size())) {
        arrivals_++;
        frames.Add({buffer.data(), size});
        std::string_view frame;
        try {
            while (frames.Next(frame)) {
                Message message;
                if (!Unpack(frame, message)) return "unpack error";
                if (IsLogged(message.Id))
                    GAME_LOG(base::Tag::Network, "Connection#{0}.Receive: {1}] {2}", id_, message.Id, message.Value);
                // Set before Put, which can block until the main thread takes a message; Update
                // doesn't count this wait as silence.
                isFull_ = true;
                if (!received_.Put(std::move(message))) return "";
                isFull_ = false;
                // Counts the end of the wait as an arrival, so the time-out starts anew even if no
                // Update saw isFull_.
                arrivals_++;
            }
        } catch (const base::FormatException&) {
            GAME_LOG("ReadPacket: body size failed!");
            return "read socket error";
        }
    }
    GAME_LOG(frames.Rest() < sizeof(uint32_t) ? "ReadPacket header failed!" : "ReadPacket body failed!");
    return "read socket error";
}

void Connection::Stop(std::string_view thread, std::string_view info) {
    if (CloseOnce()) GAME_LOG(base::Tag::Network, "Connection#{0}.Stop {1}, {2}", id_, thread, info);
}

void Connection::Close() {
    CloseOnce();
    TellClosed();
}

bool Connection::CloseOnce() {
    // The exchange lets only the first caller through. Closing the queues wakes threads that wait
    // in them; Shutdown is for those blocked on the socket.
    if (isClosed_.exchange(true)) return false;
    GAME_LOG(base::Tag::Network, "Connection#{0}.Close", id_);
    toSend_.Close();
    received_.Close();
    socket_.Shutdown();
    return true;
}

void Connection::TellClosed() {
    // Set before the callback, so a Close from inside it doesn't raise OnClosed again.
    if (std::exchange(isClosedTold_, true)) return;
    GAME_LOG(base::Tag::Network, "Connection#{0} is closed: {1}", id_, IsClosed());
    if (OnClosed) OnClosed();
}

void Connection::Update() {
    if (IsClosed()) return TellClosed();
    const double now = platform::Time::RealSinceStart();
    const uint32_t arrivals = arrivals_;
    if (arrivals != seenArrivals_ || isFull_) {
        seenArrivals_ = arrivals;
        lastArrival_ = now;
    }
    // With the last arrival at 100.0, the first Update from 109.0 on closes the connection. The
    // same limit applies if no frame was queued for as long.
    if (now - lastArrival_ >= TimeoutSeconds)
        Stop("ThreadReceive stop", "read socket error");
    else if (now - lastSend_ >= TimeoutSeconds)
        Stop("ThreadSend stop", "");
    if (IsClosed()) TellClosed();
}

} // namespace network
