// One open TCP connection with a thread that sends and one that receives. The main thread hands over whole frames and
// takes decoded messages, and never waits. Time is its business alone: the threads block until something happens.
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

    // False while too many frames wait, and once the connection has closed.
    bool TrySend(std::string frame);
    // Messages that arrived before the end can still be taken after it.
    bool TryReceive(Message& message) { return received_.TryTake(message); }

    // Each frame: closes a silent connection, and tells OnClosed of the end, once.
    void Update();
    void Close();
    bool IsClosed() const { return isClosed_; }

    base::Action OnClosed;

private:
    void SendThread();
    void ReceiveThread();
    // The text says what ended the thread's work, empty when nobody is to blame.
    std::string Receive();
    void Stop(std::string_view thread, std::string_view info);
    bool CloseOnce();
    void TellClosed();

    const int id_;
    Socket socket_;
    BoundedQueue<std::string> toSend_{Define::QueueLength};
    BoundedQueue<Message> received_{Define::QueueLength};
    std::atomic<bool> isClosed_ = false;
    std::atomic<uint32_t> arrivals_ = 0; // how often bytes came
    std::atomic<bool> isFull_ = false;   // the main thread has enough to do: silence is no fault of the server

    // Main thread
    uint32_t seenArrivals_ = 0;
    double lastArrival_;
    double lastSend_;
    bool isClosedTold_ = false;

    std::thread sender_;
    std::thread receiver_;
};

} // namespace network
