// The root of the client: the one object that is there from the first frame to the last. It starts the stages, and
// tells the rest of pauses, of the back key and of the end.
//
//   platform::Application application({.hasWindow = true});
//   client::Main::Start();
//   application.Run();
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "platform/scene/Behaviour.h"

namespace client {

class Main final : public Behaviour {
public:
    static void Start();
    // Takes effect after the current frame.
    static void Quit();

    // For developers, over all else: how fast it runs, the server's time, and the console that holds the log.
    static void EnableHeadInfo();
    static void DisableHeadInfo();
    // And which servers these are.
    static void EnablePreReleaseEnv();

private:
    void OnCreate() override { ins_ = this; }
    void OnStart() override;
    void OnLateUpdate() override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;
    void PauseBattle(double secondsSinceLastPause);
    static Task<> ResetResolutions();

    static inline WeakRef<Main> ins_;
    OwnerScope scope_;
    double pauseGameTime_ = -1; // of the last pause, in real seconds since the start
};

} // namespace client
