// The client without a window. Its clock only advances with Run. By default no server is reachable.
#pragma once

#include "client/app/Main.h"
#include "client/archive/ArchiveManager.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/HotPatchManager.h"
#include "client/services/Prefs.h"
#include "client/services/SceneLoadManager.h"
#include "client/services/TestEnv.h"
#include "client/services/UIPackageManager.h"
#include "client/session/InitDataProtoManager.h"
#include "client/session/NetworkHelper.h"
#include "client/session/NetworkRequestDelegator.h"
#include "client/session/PlayerController.h"
#include "client/session/SplitPackageManager.h"
#include "framework/EngineLogCapture.h"
#include "framework/mvc/ControllerManager.h"
#include "framework/mvc/ModelManager.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "network/NetManager.h"
#include "platform/Application.h"
#include "platform/ui/Root.h"

#include <chrono>
#include <functional>
#include <thread>

namespace client {

struct Client {
    explicit Client(ApplicationOptions options = {}, std::string server = "http://127.0.0.1:9/")
        : application(std::move(options)) {
        NetworkHelper::UseServer(std::move(server));
        Main::Start();
    }
    ~Client() {
        UIManager::Release();
        application.Quit(); // its listeners still use what Forget releases
        application.Step();
        Forget();
    }
    Client(const Client&) = delete;

    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.05) application.Step(0.05);
    }
    // For results of servers and threads, which run in real time.
    bool RunUntil(const std::function<bool()>& condition) {
        using std::chrono::steady_clock;
        const auto end = steady_clock::now() + std::chrono::seconds(30);
        while (!condition()) {
            if (steady_clock::now() > end) return false;
            application.Step(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return true;
    }
    // Taps the middle of an element, as a finger would. False when something else lies there.
    static bool Tap(const platform::ui::Element& element) {
        platform::ui::Root& root = platform::ui::Root::Inst();
        const Vector2 at = element.GetMiddlePos();
        root.Touch(0, TouchPhase::Began, at);
        const bool isHit = root.TouchTarget() && root.TouchTarget()->IsInside(&element);
        root.Touch(0, TouchPhase::Ended, at);
        return isHit;
    }
    bool HasLogged(std::string_view text) const {
        for (const std::string& line : log.lines)
            if (line.find(text) != line.npos) return true;
        return false;
    }

    // Releases the state that outlives an application.
    static void Forget() {
        platform::ui::Root::Reset();
        RogueLikeGame::Release(); // a running battle still uses the other services
        engine::InClient::ReleaseAll();
        TimeUtility::Reset();
        Prefs::Reset();
        TestEnv::Reset();
    }

    framework::EngineLogCapture log;
    Application application;
};

} // namespace client
