#include "sandbox/Rooms.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Faults.h"
#include "sandbox/Gateway.h"
#include "sandbox/rules/Fights.h"
#include "sandbox/rules/Inventory.h"

#include "base/Exceptions.h"

#include <algorithm>
#include <chrono>
#include <functional>
#include <ranges>
#include <span>
#include <utility>

namespace sandbox {

namespace {

constexpr std::chrono::seconds LongestLoading(30);
constexpr std::chrono::minutes LongestEmptiness(5); // before a room without anybody is forgotten
constexpr std::chrono::seconds WatchInterval(10);

// No player can hold up the others for long by reporting doors that don't exist, by never being ready, or with a flood
// of inputs. What these limits refuse to a slow player is made up for by catching up.
constexpr int64_t ShortestRoom = 3 * 15; // in frames; an earlier door waits
constexpr int MostWaits = 2;             // for the same player, of LongestLoading each
constexpr int64_t MostInputs = 1000;     // of a player, in one frame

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
    const uint64_t number = NumberFor(creator.PlayerId);
    Room& room = rooms_[++lastRoom_];
    room.id = lastRoom_;
    room.number = number;
    room.run = run;
    room.members.push_back({creator.PlayerId, nullptr});
    StartIfFull(room);
    loop_.After(WatchInterval, [this, id = room.id] { WatchCreator(id, true); });
    return room.number;
}

// Friends who play again need no new number. A run that somebody may still return to keeps its own.
uint64_t Rooms::NumberFor(int64_t creator) {
    uint64_t& number = numbers_[creator];
    const bool isTaken =
        std::ranges::any_of(rooms_, [&](const auto& one) { return one.second.number == number && !one.second.isOver; });
    if (number == 0 || isTaken) number = ++lastNumber_;
    return number;
}

Code Rooms::Join(Account& player, uint64_t number) {
    const auto found = std::ranges::find_if(
        rooms_, [&](const auto& one) { return one.second.number == number && !one.second.isOver; });
    if (found == rooms_.end()) return Code::NotFound;
    Room& room = found->second;
    if (room.isStarted) return Return(room, player);
    if (!IsOnline(room.members.front())) return Code::NotFound; // the creator is offline
    if (Contains(room.members, player.PlayerId, &Member::player)) return Code::Success;
    Quit(player);
    room.members.push_back({player.PlayerId, nullptr});
    StartIfFull(room);
    return Code::Success;
}

// A player whose program has ended computes the run from its beginning.
Code Rooms::Return(Room& room, Account& player) {
    const auto member = std::ranges::find(room.members, player.PlayerId, &Member::player);
    if (member == room.members.end()) return Code::VerifyUserFailed; // began without this player
    *member = {.player = player.PlayerId, .connection = nullptr, .isLeftBehind = true, .waits = member->waits};
    player.Push<MessageID::MultiBattleLoading>(room.loading);
    return Code::Success;
}

// Leaves the rooms that haven't started yet. A room ends with its creator.
Code Rooms::Quit(Account& player) {
    for (auto& [id, room] : rooms_) {
        if (room.isStarted) {
            StopExpecting(room, player.PlayerId);
            continue;
        }
        if (room.members.front().player == player.PlayerId)
            CloseWaiting(room);
        else
            std::erase_if(room.members, [&](const Member& member) { return member.player == player.PlayerId; });
    }
    std::erase_if(rooms_, [](const auto& one) { return one.second.isOver && !one.second.isStarted; });
    return Code::Success;
}

// A player who has left just when the run began won't load it.
void Rooms::StopExpecting(Room& room, int64_t player) {
    const auto member = std::ranges::find(room.members, player, &Member::player);
    if (member == room.members.end() || member->connection || member->isLeftBehind) return;
    member->isLeftBehind = true;
    RunIfReady(room.id);
}

bool Rooms::IsOnline(const Member& member) {
    return Commands::gateway->IsOnline(member.player);
}

void Rooms::CloseWaiting(Room& room) {
    room.isOver = true;
    for (const Member& guest : std::span(room.members).subspan(1)) TellOfEnd(guest);
}

void Rooms::TellOfEnd(const Member& member) {
    Players::Instance().Find(member.player)->Push<MessageID::SyncMultiBattleState>({.State = MultiFightState::Quit});
}

// Closes a room that hasn't started if its creator doesn't come back. Short interruptions don't count.
void Rooms::WatchCreator(uint64_t id, bool wasOnline) {
    const auto found = rooms_.find(id);
    if (found == rooms_.end() || found->second.isStarted) return;
    const Member creator = found->second.members.front();
    const bool isOnline = IsOnline(creator);
    if (isOnline || wasOnline) return loop_.After(WatchInterval, [this, id, isOnline] { WatchCreator(id, isOnline); });
    Players::Instance().Change([&] {
        Quit(*Players::Instance().Find(creator.player));
        TellOfEnd(creator); // arrives if the connection was only interrupted
    });
    Commands::gateway->Deliver();
}

void Rooms::OnReturn(Account& player) {
    for (auto& [id, room] : rooms_)
        if (!room.isStarted && Contains(room.members, player.PlayerId, &Member::player)) StartIfFull(room);
}

// Members whose connection is interrupted keep their place until others have filled the room.
void Rooms::StartIfFull(Room& room) {
    const bool isDuel = room.run.Type == FightType::PVP;
    const size_t size = isDuel ? std::min<size_t>(size_, 2) : size_;
    if (static_cast<size_t>(std::ranges::count_if(room.members, IsOnline)) < size) return;
    for (const Member& member : room.members)
        if (!IsOnline(member)) TellOfEnd(member);
    std::erase_if(room.members, std::not_fn(IsOnline));
    room.isStarted = true;
    room.loading = {.RandSeed = room.run.RandSeed, .Ip = "127.0.0.1", .Port = port_};
    RGData& data = room.loading.Data.Make();
    data.Level = FightLevel{
        .LevelId = room.run.LevelId, .ModeId = room.run.ModeId, .Mode = room.run.Mode, .FightType = room.run.Type};
    for (const Member& member : room.members)
        data.Players.push_back(FightPlayer(*Players::Instance().Find(member.player)));
    for (const Member& member : room.members)
        Players::Instance().Find(member.player)->Push<MessageID::MultiBattleLoading>(room.loading);
    LimitLoading(room);
    ForgetWhenEmpty(room);
}

// Players who aren't ready in time are left behind. They catch up, and are waited for again once they are ready.
void Rooms::LimitLoading(const Room& room) {
    loop_.After(LongestLoading, [this, id = room.id, starts = room.starts] {
        const auto found = rooms_.find(id);
        if (found == rooms_.end() || found->second.starts != starts) return;
        for (Member& member : found->second.members) {
            if (member.isReady || member.isLeftBehind) continue;
            member.isLeftBehind = true;
            if (member.IsHere()) member.waits++;
        }
        RunIfReady(id);
    });
}

// The others go on at once. A player who comes back catches up.
void Rooms::OnDeparture(uint64_t id) {
    const auto found = rooms_.find(id);
    if (found == rooms_.end()) return;
    RunIfReady(id);
    ForgetWhenEmpty(found->second);
}

void Rooms::ForgetWhenEmpty(Room& room) {
    loop_.After(LongestEmptiness, [this, id = room.id, departures = ++room.departures] {
        const auto found = rooms_.find(id);
        if (found == rooms_.end() || found->second.departures != departures ||
            std::ranges::any_of(found->second.members, &Member::IsHere))
            return;
        if (!found->second.isOver) numbers_.erase(found->second.members.front().player);
        rooms_.erase(found);
    });
}

void Rooms::Cut(int64_t player) {
    std::vector<uint64_t> left;
    for (auto& [id, room] : rooms_)
        for (const Member& member : room.members)
            if (member.player == player && member.IsHere()) {
                member.connection->Cut();
                clients_.erase(member.connection.get());
                left.push_back(id);
            }
    for (const uint64_t room : left) OnDeparture(room);
}

bool Rooms::IsPlayingIn(const Room& room, int64_t player) {
    return !room.isOver && std::ranges::any_of(room.members, [&](const Member& member) {
        return member.player == player && member.IsHere();
    });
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
        OnDeparture(room);
    };
    clients_[connection.get()] = std::move(client);
}

void Rooms::OnBytes(Client& client, std::string_view bytes) {
    const std::shared_ptr<Connection> connection = client.connection;
    client.frames.Add(bytes);
    std::string_view frame;
    try {
        while (connection->IsOpen() && client.frames.Next(frame)) OnRequest(client, Packet::UnpackRequest(frame));
    } catch (const base::FormatException&) {
        connection->Cut();
    }
    if (connection->IsOpen()) return;
    const uint64_t room = client.room;
    clients_.erase(connection.get());
    OnDeparture(room);
}

void Rooms::OnRequest(Client& client, const RequestFrame& request) {
    const auto answer = [&](Code code) {
        client.connection->Send(Packet::Pack(ReplyFrame{request.seqNo, request.id, code, 0, {}}));
    };
    if (request.id == MessageID::ConnectBattle) {
        const auto connect = Decode<ConnectBattleC2S>(request.body);
        if (Faults::IsIn(Commands::faults->battleOutages, connect.PlayerId)) return client.connection->Cut();
        const Code code = Connect(client, connect);
        answer(code);
        if (code == Code::Success) SendMissed(client);
        return;
    }
    const auto found = rooms_.find(client.room);
    if (found == rooms_.end()) return answer(Code::NotFound);
    Room& room = found->second;
    const auto sender = std::ranges::find(room.members, client.connection, &Member::connection);
    if (sender == room.members.end()) return answer(Code::NotFound); // the player has connected anew
    switch (request.id) {
    case MessageID::MultiBattleReady:
        sender->isReady = true;
        sender->isLeftBehind = sender->waits >= MostWaits;
        RunIfReady(room.id);
        break;
    case MessageID::MultiBattleHeartBeat: answer(Code::Success); break;
    case MessageID::MultiBattleStateChange: {
        const MultiFightState state = Decode<MultiBattleStateChangeC2S>(request.body).State;
        if (state != MultiFightState::Pause && state != MultiFightState::Quit) return answer(Code::ParamError);
        answer(Code::Success);
        OnStateChange(room, *sender, state);
        break;
    }
    case MessageID::SendBattleOperation: {
        SendBattleOperationC2S operation = Decode<SendBattleOperationC2S>(request.body);
        sender->framesRun = std::clamp(operation.NextFrame, sender->framesRun, room.frame);
        const auto index = static_cast<int32_t>(sender - room.members.begin()); // not the client's value
        int64_t count = std::ranges::count(room.inputs, index, &BattleInput::PlayerIndex);
        for (BattleInput& input : operation.Input) {
            if (++count > MostInputs) break;
            input.PlayerIndex = index;
            room.inputs.push_back(std::move(input));
        }
        break;
    }
    default: answer(Code::NotFound);
    }
}

Code Rooms::Connect(Client& client, const ConnectBattleC2S& request) {
    Code refusal = Code::NotFound;
    for (auto& [id, room] : std::views::reverse(rooms_)) { // the latest run with this number
        if (room.number != request.RoomId || !room.isStarted) continue;
        const auto member = std::ranges::find(room.members, request.PlayerId, &Member::player);
        refusal = Code::VerifyUserFailed;
        if (member == room.members.end()) continue;
        member->connection = client.connection;
        client.room = id;
        client.player = request.PlayerId;
        return Code::Success;
    }
    return refusal;
}

// The client skips what it already has.
void Rooms::SendMissed(const Client& client) {
    const Room& room = rooms_.at(client.room);
    const auto member = std::ranges::find(room.members, client.player, &Member::player);
    for (auto sent = std::ranges::lower_bound(room.history, member->framesRun, {}, &Sent::frame);
         sent != room.history.end(); ++sent)
        client.connection->Send(sent->bytes);
}

void Rooms::RunIfReady(uint64_t id) {
    Room& room = rooms_.at(id);
    if (room.isRunning || room.isOver) return;
    const auto isMissed = [](const Member& one) {
        const bool isComing = one.connection ? one.IsHere() : IsOnline(one);
        return isComing && !one.isReady && !one.isLeftBehind;
    };
    const auto canPlay = [](const Member& one) { return one.isReady && one.IsHere(); };
    if (std::ranges::any_of(room.members, isMissed) || std::ranges::none_of(room.members, canPlay)) return;
    room.isRunning = true;
    room.firstFrame = room.frame;
    SendToAll(room, MessageID::SyncMultiBattleReady);
    loop_.After(frameTime_, [this, id, starts = ++room.starts] { Tick(id, starts); });
}

// Pauses or ends the run for all players when one of them reports it.
void Rooms::OnStateChange(Room& room, const Member& sender, MultiFightState state) {
    if (room.isOver) return;
    if (state == MultiFightState::Quit) return Stop(room, state);
    // All clients report the same door. The late ones, and clients that are catching up, mean one that lies behind the
    // run. The frames before a pause identify it, so there is at least one.
    room.isPauseDue |= room.isRunning && sender.isReady && room.frame > room.firstFrame;
}

void Rooms::Stop(Room& room, MultiFightState state) {
    room.isRunning = room.isPauseDue = false;
    room.inputs.clear();
    for (Member& member : room.members) member.isReady = false;
    const std::string change = Encode(SyncMultiBattleStateS2C{.State = state});
    room.history.push_back({room.frame, SendToAll(room, MessageID::SyncMultiBattleState, change)});
    if (state != MultiFightState::Quit) return LimitLoading(room);
    room.isOver = true;
    if (!std::ranges::all_of(room.members, &Member::IsHere)) numbers_.erase(room.members.front().player);
}

// The run stands still while nobody is connected.
void Rooms::Tick(uint64_t id, int starts) {
    const auto found = rooms_.find(id);
    if (found == rooms_.end() || !found->second.isRunning || found->second.starts != starts) return;
    Room& room = found->second;
    if (std::ranges::any_of(room.members, &Member::IsHere)) {
        const SyncBattleFrameS2C step{
            .Frame = ++room.frame, .Inputs = std::exchange(room.inputs, {}), .Timestamp = Clock::Milliseconds()};
        room.history.push_back({room.frame, SendToAll(room, MessageID::SyncBattleFrame, Encode(step))});
        if (room.isPauseDue && room.frame - room.firstFrame >= ShortestRoom) return Stop(room, MultiFightState::Pause);
    }
    loop_.After(frameTime_, [this, id, starts] { Tick(id, starts); });
}

std::string Rooms::SendToAll(const Room& room, MessageID id, std::string_view body) {
    std::string frame = Packet::Pack(ReplyFrame{0, id, Code::Success, 0, body});
    for (const Member& member : room.members)
        if (member.connection) member.connection->Send(frame);
    return frame;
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
ON_CONNECT(Rooms) {
    Rooms::Instance().OnReturn(account);
}

} // namespace sandbox
