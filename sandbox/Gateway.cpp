/*
 * Serves the framed requests of connected clients and sends them replies and pushes, spoiling some
 * on purpose as Faults demands. OnBytes cuts the stream into frames for OnRequest; Connect must
 * come first and ties the client to a session and a player, after which requests run through
 * Players::Once. Pushes that a request causes leave through Deliver, after its reply. clients_
 * owns the clients, and lost_ remembers when a player's connection broke.
 */
#include "sandbox/Gateway.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"

#include "base/Exceptions.h"

#include <chrono>
#include <utility>

namespace sandbox {

namespace {

// A local static, because steps register during static initialisation, in no fixed order across
// source files.
std::vector<NewPlayer::Step>& StepsOnConnect() {
    static std::vector<NewPlayer::Step> steps;
    return steps;
}

} // namespace

bool ConnectSteps::Register(NewPlayer::Step step) {
    StepsOnConnect().push_back(step);
    return true;
}

void ConnectSteps::Run(Account& account) {
    for (const NewPlayer::Step step : StepsOnConnect()) step(account);
}

void Gateway::Accept(std::shared_ptr<Connection> connection) {
    const auto client = std::make_shared<Client>();
    client->connection = connection;
    clients_[client.get()] = client;
    // The client holds the connection, which holds these callbacks; a shared pointer in them would
    // close a cycle that is never freed.
    const std::weak_ptr<Client> weak = client;
    connection->OnBytes = [this, weak](std::string_view bytes) { OnBytes(weak.lock(), bytes); };
    connection->OnEnd = [this, weak] { End(weak.lock()); };
}

void Gateway::End(const ClientRef& client) {
    client->connection->Cut();
    // The player is 0 before Connect and after LogOut, so only a connection in session starts the
    // 1800 seconds of IsInSession: an offline player still counts at 1799, but not at 1800.
    if (client->player != 0) lost_[client->player] = Clock::Seconds();
    clients_.erase(client.get());
}

bool Gateway::IsInSession(int64_t player) const {
    const auto lost = lost_.find(player);
    return IsOnline(player) || (lost != lost_.end() && Clock::Seconds() - lost->second < SessionValidSeconds);
}

Gateway::ClientRef Gateway::Find(int64_t player) const {
    for (const auto& [key, client] : clients_)
        if (client->player == player) return client;
    return nullptr;
}

void Gateway::OnBytes(const ClientRef& client, std::string_view bytes) {
    client->frames.Add(bytes);
    std::string_view frame;
    try {
        // One read can hold several frames or part of one. IsOpen is asked again each time because
        // a request may have ended the connection.
        while (client->connection->IsOpen() && client->frames.Next(frame))
            OnRequest(client, Packet::UnpackRequest(frame));
    } catch (const base::FormatException&) {
        End(client);
    }
}

void Gateway::OnRequest(const ClientRef& client, const RequestFrame& request) {
    if (faults_.Happens(faults_.lose)) return;
    if (request.id == MessageID::Connect) return Connect(client, request);
    if (client->session.empty()) return End(client); // other requests aren't allowed before Connect
    if (request.id == MessageID::Heartbeat) {
        const HeartbeatS2C heartbeat{.GameTimeMilliseconds = Clock::Milliseconds()};
        return Answer(client, request, Code::Success, Encode(heartbeat));
    }
    if (request.id == MessageID::SyncPush) {
        // Goes back to the client's own number, so pushes that it missed are sent again: with 7
        // sent and 5 confirmed, 6 and 7 follow.
        client->pushed = Decode<SyncPushC2S>(request.body).PushSeqNo;
        return SendPushes(client, client->pushed);
    }

    counts_.requests++;
    const auto carryOut = [&]() -> Players::Answer {
        counts_.byMessage[request.id]++;
        // extract removes the refusal it finds, which makes it count once. It is tried before the
        // permanent refusals, and those before the random ones.
        if (const auto once = faults_.nextRefusals.extract(request.id)) return {once.mapped(), {}};
        const auto refusal = faults_.refusals.find(request.id);
        if (refusal != faults_.refusals.end()) return {refusal->second, {}};
        if (faults_.Happens(faults_.refuse)) return {Code::ServerError, {}};
        Players::Answer answer;
        answer.code = Answers::Answer(*players_.Find(client->player), request.id, request.body, answer.body);
        return answer;
    };
    const Players::Answer answer = players_.Once(client->session, request.seqNo, request.id, carryOut);
    Answer(client, request, answer.code, answer.body);
    Deliver();
}

void Gateway::Connect(const ClientRef& client, const RequestFrame& request) {
    const std::string session = Decode<ConnectC2S>(request.body).GameSessionId;
    const auto player = players_.PlayerOfSession(session);
    if (!player) return Answer(client, request, Code::VerifyUserFailed);
    if (Faults::IsIn(faults_.outages, *player)) return End(client);
    // Find returns the first match, so a player must not have two clients. A second Connect on the
    // same connection is let through.
    if (const ClientRef before = Find(*player); before && before != client) End(before);
    client->session = session;
    client->player = *player;
    Answer(client, request, Code::Success);
    players_.Change([&] { ConnectSteps::Run(*players_.Find(*player)); });
    Deliver();
}

void Gateway::Answer(const ClientRef& client, const RequestFrame& request, Code code, std::string_view body) {
    if (request.id != MessageID::Heartbeat && request.id != MessageID::Connect) counts_.answers++;
    std::string frame = Packet::Pack(ReplyFrame{request.seqNo, request.id, code, 0, body});
    if (faults_.Happens(faults_.drop)) return;
    if (faults_.Happens(faults_.cut)) return End(client);
    if (faults_.Happens(faults_.lie)) frame = "this is not a frame";
    if (faults_.Happens(faults_.repeat)) Send(client, frame);
    // At most one reply is held. With reorder at 1, reply A is kept, B is sent because the slot is
    // taken, and then A follows and empties it.
    if (client->heldBack.empty() && faults_.Happens(faults_.reorder)) {
        client->heldBack = std::move(frame);
        return;
    }
    Send(client, std::move(frame));
    if (!client->heldBack.empty()) Send(client, std::exchange(client->heldBack, {}));
}

void Gateway::Send(const ClientRef& client, std::string frame) {
    const int delay = faults_.Delay();
    if (delay == 0 && client->delayed.empty()) return client->connection->Send(frame);
    client->delayed.push_back(std::move(frame)); // delays don't change the order
    // Each queued frame adds a timer, but a timer sends whichever frame is in front. If A draws 50
    // ms and B 10 ms, A leaves at 10 and B at 50. Capturing the client keeps it alive after End.
    loop_.After(std::chrono::milliseconds(delay), [client] {
        client->connection->Send(client->delayed.front());
        client->delayed.pop_front();
    });
}

void Gateway::SendPushes(const ClientRef& client, uint32_t confirmed) {
    for (const Players::Push& push : players_.PushesAfter(client->session, confirmed)) {
        if (push.seqNo <= client->pushed) continue;
        // Advances even if the push is then dropped, so on this connection it is sent again only
        // when SyncPush reports a lower number.
        client->pushed = push.seqNo;
        if (!faults_.Happens(faults_.drop))
            Send(client, Packet::Pack(ReplyFrame{push.seqNo, push.id, Code::Success, 0, push.body}));
    }
}

void Gateway::Deliver() {
    for (const int64_t player : players_.TakeNewlyPushed())
        if (const ClientRef client = Find(player)) SendPushes(client, 0); // other players get them when they connect
}

void Gateway::LogOut(int64_t player, LogoutType reason) {
    const ClientRef client = Find(player);
    if (!client) return;
    client->connection->Send(
        Packet::Pack(ReplyFrame{0, MessageID::Logout, Code::Success, 0, Encode(LogoutS2C{.Type = reason})}));
    // With the session cleared, OnRequest accepts only Connect from this client, and End records
    // no loss for the player.
    client->player = 0;
    client->session.clear();
}

void Gateway::Cut(int64_t player) {
    if (const ClientRef client = Find(player)) End(client);
}

} // namespace sandbox
