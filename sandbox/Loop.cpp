#include "sandbox/Loop.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"

#include <event2/buffer.h>
#include <event2/bufferevent.h>
#include <event2/event.h>
#include <event2/http.h>
#include <event2/listener.h>

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <utility>
#include <vector>

namespace sandbox {

namespace {

constexpr ev_ssize_t LargestBody = 256 << 20; // uploads

template <class T, void (*Free)(T*)>
struct Freed {
    void operator()(T* one) const { Free(one); }
};

int PortOf(evutil_socket_t socket) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

std::string TakeAll(evbuffer* buffer) {
    std::string bytes(evbuffer_get_length(buffer), '\0');
    evbuffer_remove(buffer, bytes.data(), bytes.size());
    return bytes;
}

// Catches exceptions, so that a failing call doesn't end the server.
template <class F>
void CatchAll(F&& work) {
    try {
        work();
    } catch (...) {
        base::EngineLog::CurrentException("A handler of the sandbox failed");
    }
}

class TcpConnection final : public Connection, public std::enable_shared_from_this<TcpConnection> {
public:
    TcpConnection(event_base* base, evutil_socket_t socket)
        : buffer_(bufferevent_socket_new(base, socket, BEV_OPT_CLOSE_ON_FREE | BEV_OPT_DEFER_CALLBACKS)) {
        const int on = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        bufferevent_setcb(buffer_, &TcpConnection::OnRead, nullptr, &TcpConnection::OnEvent, this);
        bufferevent_enable(buffer_, EV_READ | EV_WRITE);
    }
    ~TcpConnection() override { Cut(); }

    void Send(std::string_view bytes) override {
        if (buffer_) bufferevent_write(buffer_, bytes.data(), bytes.size());
    }
    void Cut() override {
        if (buffer_) bufferevent_free(std::exchange(buffer_, nullptr));
    }
    bool IsOpen() const override { return buffer_ != nullptr; }

private:
    static void OnRead(bufferevent* buffer, void* connection) {
        const auto self = static_cast<TcpConnection*>(connection)->shared_from_this();
        const std::string bytes = TakeAll(bufferevent_get_input(buffer));
        CatchAll([&] { self->OnBytes(bytes); });
    }
    static void OnEvent(bufferevent*, short, void* connection) {
        const auto self = static_cast<TcpConnection*>(connection)->shared_from_this();
        self->Cut();
        CatchAll([&] {
            if (self->OnEnd) self->OnEnd();
        });
    }

    bufferevent* buffer_;
};

} // namespace

struct Loop::Impl {
    using Listener = std::unique_ptr<evconnlistener, Freed<evconnlistener, &evconnlistener_free>>;
    using ConnectionHandler = std::function<void(std::shared_ptr<Connection>)>;
    using CallHandler = std::function<HttpAnswer(const HttpCall&)>;

    std::unique_ptr<event_base, Freed<event_base, &event_base_free>> base{event_base_new()};
    std::unique_ptr<evhttp, Freed<evhttp, &evhttp_free>> http;
    std::vector<std::unique_ptr<ConnectionHandler>> connectionHandlers;
    std::vector<Listener> listeners;
    CallHandler onCall;

    static void OnAccept(evconnlistener* listener, evutil_socket_t socket, sockaddr*, int, void* handler) {
        (*static_cast<ConnectionHandler*>(handler))(
            std::make_shared<TcpConnection>(evconnlistener_get_base(listener), socket));
    }

    static void OnRequest(evhttp_request* request, void* impl) {
        static const std::pair<evhttp_cmd_type, const char*> methods[] = {
            {EVHTTP_REQ_GET, "GET"}, {EVHTTP_REQ_POST, "POST"}, {EVHTTP_REQ_PUT, "PUT"}, {EVHTTP_REQ_HEAD, "HEAD"}};
        HttpCall call;
        for (const auto& [command, name] : methods)
            if (evhttp_request_get_command(request) == command) call.method = name;
        const std::string_view uri = evhttp_request_get_uri(request);
        call.path = uri.substr(0, uri.find('?'));
        call.body = TakeAll(evhttp_request_get_input_buffer(request));
        HttpAnswer answer{500, ""};
        CatchAll([&] { answer = static_cast<Impl*>(impl)->onCall(call); });
        evbuffer* const out = evhttp_request_get_output_buffer(request);
        evbuffer_add(out, answer.body.data(), answer.body.size());
        evhttp_send_reply(request, answer.status, nullptr, nullptr);
    }
};

Loop::Loop() : impl_(std::make_unique<Impl>()) {}
Loop::~Loop() = default;

void Loop::Run() {
    event_base_dispatch(impl_->base.get());
}

void Loop::Stop() {
    event_base_loopbreak(impl_->base.get());
}

void Loop::After(std::chrono::milliseconds delay, std::function<void()> work) {
    const timeval time{delay.count() / 1000, delay.count() % 1000 * 1000};
    const auto run = [](evutil_socket_t, short, void* data) {
        const std::unique_ptr<std::function<void()>> owned(static_cast<std::function<void()>*>(data));
        CatchAll(*owned);
    };
    event_base_once(impl_->base.get(), -1, EV_TIMEOUT, run, new std::function<void()>(std::move(work)), &time);
}

int Loop::Listen(int port, std::function<void(std::shared_ptr<Connection>)> onConnection) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<uint16_t>(port));
    auto& handler =
        impl_->connectionHandlers.emplace_back(std::make_unique<Impl::ConnectionHandler>(std::move(onConnection)));
    Impl::Listener listener(evconnlistener_new_bind(impl_->base.get(), &Impl::OnAccept, handler.get(),
                                                    LEV_OPT_CLOSE_ON_FREE | LEV_OPT_REUSEABLE, -1,
                                                    reinterpret_cast<sockaddr*>(&address), sizeof address));
    if (!listener) throw base::IOException("the port " + std::to_string(port) + " is taken");
    const int bound = PortOf(evconnlistener_get_fd(listener.get()));
    impl_->listeners.push_back(std::move(listener));
    return bound;
}

int Loop::ListenHttp(int port, std::function<HttpAnswer(const HttpCall&)> onCall) {
    impl_->onCall = std::move(onCall);
    impl_->http.reset(evhttp_new(impl_->base.get()));
    evhttp_set_allowed_methods(impl_->http.get(), EVHTTP_REQ_GET | EVHTTP_REQ_POST | EVHTTP_REQ_PUT | EVHTTP_REQ_HEAD);
    evhttp_set_max_body_size(impl_->http.get(), LargestBody);
    evhttp_set_gencb(impl_->http.get(), &Impl::OnRequest, impl_.get());
    evhttp_bound_socket* const socket =
        evhttp_bind_socket_with_handle(impl_->http.get(), "127.0.0.1", static_cast<uint16_t>(port));
    if (!socket) throw base::IOException("the port " + std::to_string(port) + " is taken");
    return PortOf(evhttp_bound_socket_get_fd(socket));
}

} // namespace sandbox
