// A test with a sandbox server and a player who can log in.
#pragma once

#include "network/SandboxServer.h"
#include "network/TestGateway.h"
#include "protocol/Entry.h"

#include <string>

namespace network {

using namespace protocol;

class SandboxTest : public testing::Test {
protected:
    SandboxTest() { ServerEntry::Initialize(server.Url()); }
    ~SandboxTest() override {
        NetManager::Release();
        application.Step();
    }

    template <class T>
    T Wait(base::Task<T> task) {
        Until([&] { return task.IsDone(); });
        return task.Result();
    }
    template <class M, class R>
    R Post(const std::string& url, const M& message) {
        const HttpRsp rsp = Wait(NetManager::PostMessage(url, message));
        EXPECT_TRUE(rsp) << rsp.ErrorCode << rsp.ErrorMsg << rsp.RspContent;
        return Decode<R>(rsp.RspContent);
    }
    template <MessageID Id>
    auto Call(const NetManager::RequestOf<Id>& request = {}) {
        return Wait(NetManager::CallAsync<Id>(request));
    }

    // Requests entry, user and player; returns the id of the game session.
    std::string LogIn(const std::string& user) {
        const auto entry = Post<EntryReq, EntryRsp>(ServerEntry::EntryUrl(), {.AppInfo = AppInfo{.Version = "1.2"}});
        EXPECT_EQ(entry.Version->AppVersion, "1.2");
        ServerEntry::SetLogin(*entry.LoginServer, entry.EnvType);
        const auto loggedIn = Post<LoginC2S, LoginS2C>(
            ServerEntry::LoginUrl(), {.UserParam = LoginUserParam{.AccessToken = "any", .UserId = user}});
        EXPECT_EQ(loggedIn.Code, Code::Success);
        const auto inGame = Post<LoginC2S, LoginS2C>(
            ServerEntry::LoginUrl(),
            {.Action = LoginAction::LoginPlayerAction,
             .PlayerParam = LoginPlayerParam{.UserLoginToken = loggedIn.UserResult->UserLoginToken,
                                             .LogicServerId = loggedIn.UserResult->LogicServers.at(0).Id}});
        EXPECT_EQ(inGame.Code, Code::Success);
        player = inGame.PlayerResult->PlayerId;
        ServerEntry::SetGateway(*inGame.PlayerResult->Gateway, inGame.PlayerResult->SessionValidSeconds);
        return inGame.PlayerResult->SessionId;
    }
    void Connect(const std::string& session) {
        NetManager::RegisterListener(&listener);
        bool isConnected = false;
        NetManager::Start(session, [&] { isConnected = true; });
        Until([&] { return isConnected; });
    }

    platform::Application application;
    SandboxServer server{1'700'000'000}; // a Wednesday, because some rules depend on the weekday
    Listener listener;
    int64_t player = 0;
};

} // namespace network
