// The client as players start it, but without a window: time goes on only with Run.
#pragma once

#include "client/app/HotPatchManager.h"
#include "client/app/Main.h"
#include "client/app/Prefs.h"
#include "client/app/TestEnv.h"
#include "client/app/UIPackageManager.h"
#include "client/archive/ArchiveManager.h"
#include "client/run/ARPGBasicConfig.h"
#include "framework/EngineLogCapture.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "framework/time/TimeEventController.h"
#include "platform/Application.h"
#include "platform/ui/Root.h"

namespace client {

struct Client {
    explicit Client(ApplicationOptions options = {}) : application(std::move(options)) { Main::Start(); }
    ~Client() {
        UIManager::Release();
        application.Step();
        Forget();
    }
    Client(const Client&) = delete;

    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.05) application.Step(0.05);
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

    // What outlives an application.
    static void Forget() {
        platform::ui::Root::Reset();
        UIPackageManager::Release();
        ArchiveManager::Release();
        TimeEventController::Release();
        ResLoaderManager::Release();
        HotPatchManager::Release();
        ARPGBasicConfig::Release();
        Prefs::Reset();
        TestEnv::Reset();
    }

    framework::EngineLogCapture log;
    Application application;
};

} // namespace client
