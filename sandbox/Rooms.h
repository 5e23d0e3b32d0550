// Multi-player runs: the rooms in which players meet, and the battle server that synchronises them.
#pragma once

#include "protocol/Packet.h"
#include "sandbox/Loop.h"
#include "sandbox/Players.h"

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace sandbox {

class Rooms {
public:
    explicit Rooms(Loop& loop);
    static Rooms& Instance();

    void Accept(std::shared_ptr<Connection> connection);
    void SetPort(int port) { port_ = port; }
    // Number of players needed to start a room.
    void SetSize(size_t players) { size_ = players; }
    void SetFrameTime(std::chrono::milliseconds time) { frameTime_ = time; }

    // Ends the player's connection to the battle server.
    void Cut(int64_t player);

    // Counts actions that are limited for all players of a run together, including this one. Returns 0 if the player
    // isn't in a room.
    int32_t CountInRun(int64_t player, const std::string& action);
    bool IsPlaying(int64_t player) const;

    // Used by the gateway's request handlers.
    uint64_t Create(Account& creator, const StartMultiBattleC2S& run);
    Code Join(Account& player, uint64_t number);
    Code Quit(Account& player);
    // Called when the player's connection to the gateway is back.
    void OnReturn(Account& player);

private:
    struct Member {
        int64_t player;
        std::shared_ptr<Connection> connection;
        bool isReady = false;      // for the current room of the run
        bool isLeftBehind = false; // loads for too long; the others have begun
        int waits = 0;             // how often the others have waited in vain
        int64_t framesRun = 0;     // at least

        bool IsHere() const { return connection && connection->IsOpen(); }
    };
    struct Sent {
        int64_t frame; // the latest frame at that time
        std::string bytes;
    };
    struct Room {
        uint64_t id;     // never used again, so that timers can't mean a later room
        uint64_t number; // what players type
        StartMultiBattleC2S run;
        std::vector<Member> members;
        MultiBattleLoadingS2C loading; // sent again to members who come back
        bool isStarted = false;
        bool isRunning = false;
        bool isOver = false; // kept for members whose connection is interrupted
        int starts = 0;      // detects outdated timers from before the last pause
        int64_t frame = 0;
        int64_t firstFrame = 0;          // of the current room of the run
        bool isPauseDue = false;         // a player has reported a door
        std::vector<BattleInput> inputs; // received since the last frame
        std::vector<Sent> history;       // the frames and pauses of the whole run
        std::map<std::string, int32_t> actionCounts;
        int departures = 0; // detects outdated timers of ForgetWhenEmpty
    };
    struct Client {
        std::shared_ptr<Connection> connection;
        FrameCutter frames{RequestFrame::HeaderSize};
        uint64_t room = 0;
        int64_t player = 0;
    };

    uint64_t NumberFor(int64_t creator);
    static bool IsPlayingIn(const Room& room, int64_t player);
    static Code Return(Room& room, Account& player);
    void StopExpecting(Room& room, int64_t player);
    static bool IsOnline(const Member& member);
    static void CloseWaiting(Room& room);
    static void TellOfEnd(const Member& member);
    void WatchCreator(uint64_t room, bool wasOnline);
    void StartIfFull(Room& room);
    void OnBytes(Client& client, std::string_view bytes);
    void OnRequest(Client& client, const RequestFrame& request);
    Code Connect(Client& client, const ConnectBattleC2S& request);
    void SendMissed(const Client& client);
    void OnDeparture(uint64_t room);
    void ForgetWhenEmpty(Room& room);
    void LimitLoading(const Room& room);
    void RunIfReady(uint64_t room);
    void OnStateChange(Room& room, const Member& sender, MultiFightState state);
    void Stop(Room& room, MultiFightState state);
    void Tick(uint64_t room, int starts);
    static std::string SendToAll(const Room& room, MessageID id, std::string_view body = {});

    Loop& loop_;
    int port_ = 0;
    size_t size_ = 2;
    std::chrono::milliseconds frameTime_{1000 / 15};
    uint64_t lastRoom_ = 0;
    uint64_t lastNumber_ = 1000;
    std::map<int64_t, uint64_t> numbers_; // of each creator's rooms
    std::map<uint64_t, Room> rooms_;
    std::map<Connection*, std::unique_ptr<Client>> clients_;
};

} // namespace sandbox
