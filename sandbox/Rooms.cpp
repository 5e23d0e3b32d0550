#include "sandbox/Rooms.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Gateway.h"
#include "sandbox/rules/Fights.h"

#include "base/Exceptions.h"

#include <algorithm>
#include <chrono>
#include <utility>

namespace sandbox {

namespace {

constexpr std::chrono::seconds LongestWait(30); // for absent and slow players

Rooms* theRooms = nullptr;

} // namespace

Rooms::Rooms(Loop& loop) : loop_(loop) {
    theRooms = this;
}

Rooms& Rooms::Instance() {
    return *theRooms;
}

// --- meeting

uint64_t Rooms::Create(Account& creator, const StartMultiBattleC2S& run) {
    Quit(creator);
    Room& room = rooms_[++lastRoom_];
    room.id = lastRoom_;
    room.run = run;
    room.members.push_back({creator.PlayerId, nullptr});
    StartIfFull(room);
    return room.id;
}

Code Rooms::Join(Account& player, uint64_t id) {
    const auto found = rooms_.find(id);
    if (found == rooms_.end() || found->second.isStarted) return Code::NotFound;
    Room& room = found->second;
    if (!Commands::gateway->IsOnline(room.members.front().player)) return Code::NotFound; // the creator is offline
    if (std::ranges::find(room.members, player.PlayerId, &Member::player) != room.members.end())
        return Code::ParamError;
    Quit(player);
    room.members.push_back({player.PlayerId, nullptr});
    StartIfFull(room);
    return Code::Success;
}

// Leaves the rooms that haven't started yet. A room ends with its creator.
Code Rooms::Quit(Account& player) {
    std::erase_if(rooms_, [&](const auto& one) {
        return !one.second.isStarted && one.second.members.front().player == player.PlayerId;
    });
    for (auto& [id, room] : rooms_)
        if (!room.isStarted)
            std::erase_if(room.members, [&](const Member& member) { return member.player == player.PlayerId; });
    return Code::Success;
}

void Rooms::StartIfFull(Room& room) {
    const bool isDuel = room.run.Type == FightType::PVP;
    if (room.members.size() < (isDuel ? std::min<size_t>(size_, 2) : size_)) return;
    room.isStarted = true;
    MultiBattleLoadingS2C loading{.RandSeed = room.run.RandSeed, .Ip = "127.0.0.1", .Port = port_};
    RGData& data = loading.Data.Make();
    data.Level = FightLevel{
        .LevelId = room.run.LevelId, .ModeId = room.run.ModeId, .Mode = room.run.Mode, .FightType = room.run.Type};
    for (const Member& member : room.members)
        data.Players.push_back(FightPlayer(*Players::Instance().Find(member.player)));
    for (const Member& member : room.members)
        Players::Instance().Find(member.player)->Push<MessageID::MultiBattleLoading>(loading);
    WaitForAbsent(room);
    LimitLoading(room);
}

// Players who aren't ready in time are left behind. They catch up, and are waited for again once they are ready.
void Rooms::LimitLoading(const Room& room) {
    loop_.After(LongestWait, [this, id = room.id, starts = room.starts] {
        const auto found = rooms_.find(id);
        if (found == rooms_.end() || found->second.starts != starts) return;
        for (Member& member : found->second.members) member.isLeftBehind |= !member.isReady;
        RunIfReady(id);
    });
}

// The next room waits for absent players for a limited time, so that they can catch up.
void Rooms::WaitForAbsent(Room& room) {
    room.waitsForAll = true;
    loop_.After(LongestWait, [this, id = room.id, absences = ++room.absences] {
        const auto found = rooms_.find(id);
        if (found == rooms_.end() || found->second.absences != absences) return;
        found->second.waitsForAll = false;
        RunIfReady(id);
    });
}

void Rooms::Cut(int64_t player) {
    for (auto& [id, room] : rooms_)
        for (const Member& member : room.members)
            if (member.player == player && member.IsHere()) {
                member.connection->Cut();
                clients_.erase(member.connection.get());
                WaitForAbsent(room);
            }
}

bool Rooms::IsPlayingIn(const Room& room, int64_t player) {
    return std::ranges::any_of(room.members,
                               [&](const Member& member) { return member.player == player && member.IsHere(); });
}

bool Rooms::IsPlaying(int64_t player) const {
    return std::ranges::any_of(rooms_, [&](const auto& one) { return IsPlayingIn(one.second, player); });
}

int32_t Rooms::CountInRun(int64_t player, const std::string& action) {
    for (auto& [id, room] : rooms_)
        if (IsPlayingIn(room, player)) return ++room.actionCounts[action];
    return 0;
}

// --- playing

void Rooms::Accept(std::shared_ptr<Connection> connection) {
    auto client = std::make_unique<Client>();
    client->connection = connection;
    connection->OnBytes = [this, client = client.get()](std::string_view bytes) { OnBytes(*client, bytes); };
    connection->OnEnd = [this, client = client.get()] {
        const uint64_t room = client->room;
        clients_.erase(client->connection.get());
        if (const auto found = rooms_.find(room); found != rooms_.end()) WaitForAbsent(found->second);
    };
    clients_[connection.get()] = std::move(client);
}

void Rooms::OnBytes(Client& client, std::string_view bytes) {
    client.frames.Add(bytes);
    std::string_view frame;
    try {
        while (client.frames.Next(frame)) OnRequest(client, Packet::UnpackRequest(frame));
    } catch (const base::FormatException&) {
        const std::shared_ptr<Connection> connection = client.connection;
        connection->Cut();
        clients_.erase(connection.get());
    }
}

void Rooms::OnRequest(Client& client, const RequestFrame& request) {
    const auto answer = [&](Code code) {
        client.connection->Send(Packet::Pack(ReplyFrame{request.seqNo, request.id, code, 0, {}}));
    };
    if (request.id == MessageID::ConnectBattle) {
        const Code code = Connect(client, Decode<ConnectBattleC2S>(request.body));
        answer(code);
        // After a reconnect the client skips the frames that it already has.
        if (code == Code::Success && !rooms_.at(client.room).sent.empty())
            client.connection->Send(rooms_.at(client.room).sent);
        return;
    }
    const auto found = rooms_.find(client.room);
    if (found == rooms_.end()) return answer(Code::NotFound);
    Room& room = found->second;
    switch (request.id) {
    case MessageID::MultiBattleReady:
        for (Member& member : room.members) {
            if (member.player != client.player) continue;
            member.isReady = true;
            member.isLeftBehind = false;
        }
        RunIfReady(room.id);
        break;
    case MessageID::MultiBattleHeartBeat: answer(Code::Success); break;
    case MessageID::MultiBattleStateChange:
        answer(Code::Success);
        OnStateChange(room, Decode<MultiBattleStateChangeC2S>(request.body).State);
        break;
    case MessageID::SendBattleOperation:
        for (BattleInput& input : Decode<SendBattleOperationC2S>(request.body).Input) {
            const auto sender = std::ranges::find(room.members, client.player, &Member::player);
            input.PlayerIndex = static_cast<int32_t>(sender - room.members.begin()); // not the client's value
            room.inputs.push_back(std::move(input));
        }
        break;
    default: answer(Code::NotFound);
    }
}

Code Rooms::Connect(Client& client, const ConnectBattleC2S& request) {
    const auto found = rooms_.find(request.RoomId);
    if (found == rooms_.end() || !found->second.isStarted) return Code::NotFound;
    const auto member = std::ranges::find(found->second.members, request.PlayerId, &Member::player);
    if (member == found->second.members.end()) return Code::VerifyUserFailed;
    member->connection = client.connection;
    client.room = request.RoomId;
    client.player = request.PlayerId;
    return Code::Success;
}

void Rooms::RunIfReady(uint64_t id) {
    const auto found = rooms_.find(id);
    if (found == rooms_.end() || found->second.isRunning) return;
    Room& room = found->second;
    if (!room.waitsForAll && std::ranges::none_of(room.members, &Member::IsHere)) {
        rooms_.erase(found);
        return;
    }
    const auto isMissed = [&](const Member& one) {
        return !one.isReady && !one.isLeftBehind && (room.waitsForAll || one.IsHere());
    };
    if (std::ranges::any_of(room.members, isMissed) || std::ranges::none_of(room.members, &Member::isReady)) return;
    room.isRunning = true;
    room.sent.clear();
    SendToAll(room, MessageID::SyncMultiBattleReady);
    loop_.After(frameTime_, [this, id, starts = ++room.starts] { Tick(id, starts); });
}

// Pauses or ends the run for all players when one of them reports it.
void Rooms::OnStateChange(Room& room, MultiFightState state) {
    // All clients report the same door, and some may already be ready behind it, so ignore later reports.
    if (state == MultiFightState::Pause && !room.isRunning) return;
    room.isRunning = false;
    room.inputs.clear();
    for (Member& member : room.members) member.isReady = false;
    SendToAll(room, MessageID::SyncMultiBattleState, Encode(SyncMultiBattleStateS2C{.State = state}));
    if (state == MultiFightState::Quit)
        rooms_.erase(room.id);
    else
        LimitLoading(room);
}

void Rooms::Tick(uint64_t id, int starts) {
    const auto found = rooms_.find(id);
    if (found == rooms_.end() || !found->second.isRunning || found->second.starts != starts) return;
    Room& room = found->second;
    if (std::ranges::none_of(room.members, &Member::IsHere)) {
        rooms_.erase(found);
        return;
    }
    const SyncBattleFrameS2C step{
        .Frame = ++room.frame, .Inputs = std::exchange(room.inputs, {}), .Timestamp = Clock::Milliseconds()};
    SendToAll(room, MessageID::SyncBattleFrame, Encode(step));
    loop_.After(frameTime_, [this, id, starts] { Tick(id, starts); });
}

void Rooms::SendToAll(Room& room, MessageID id, std::string_view body) {
    const std::string frame = Packet::Pack(ReplyFrame{0, id, Code::Success, 0, body});
    room.sent += frame;
    for (const Member& member : room.members)
        if (member.connection) member.connection->Send(frame);
}

ANSWER(StartMultiBattle) {
    reply.RoomId = Rooms::Instance().Create(account, request);
    return Code::Success;
}
ANSWER(JoinMultiBattle) {
    return Rooms::Instance().Join(account, request.RoomId);
}
ANSWER(MultiBattleQuitRoom) {
    return Rooms::Instance().Quit(account);
}

} // namespace sandbox
