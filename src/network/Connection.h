// An open TCP connection with a send thread and a receive thread. The main thread queues whole frames and takes decoded
// messages without blocking. Only the main thread handles time-outs; the other threads block on I/O.
#pragma once

#include "base/Delegate.h"
#include "network/BoundedQueue.h"
#include "network/Define.h"
#include "network/Message.h"
#include "network/Socket.h"

#include <atomic>
#include <string>
#include <string_view>
#include <thread>

namespace network {

class Connection {
public:
    explicit Connection(Socket socket);
    ~Connection();
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    // Returns false if too many frames are queued or the connection is closed.
    bool TrySend(std::string frame);
    // Messages received before the connection closed can still be taken afterwards.
    bool TryReceive(Message& message) { return received_.TryTake(message); }

    // Call every frame: closes a silent connection, and raises OnClosed once.
    void Update();
    void Close();
    bool IsClosed() const { return isClosed_; }

    base::Action OnClosed;

private:
    void SendThread();
    void ReceiveThread();
    // Returns why the thread ended, or an empty text for a normal close.
    std::string Receive();
    void Stop(std::string_view thread, std::string_view info);
    bool CloseOnce();
    void TellClosed();

    const int id_;
    Socket socket_;
    BoundedQueue<std::string> toSend_{Define::QueueLength};
    BoundedQueue<Message> received_{Define::QueueLength};
    std::atomic<bool> isClosed_ = false;
    std::atomic<uint32_t> arrivals_ = 0; // counts successful reads
    std::atomic<bool> isFull_ = false;   // the receive queue is full, so silence isn't the server's fault

    // Main thread
    uint32_t seenArrivals_ = 0;
    double lastArrival_;
    double lastSend_;
    bool isClosedTold_ = false;

    std::thread sender_;
    std::thread receiver_;
};

} // namespace network
