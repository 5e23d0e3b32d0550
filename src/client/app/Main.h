// The client's root object, alive from the first frame to the last. It starts the stages and forwards pauses, the back
// key and the quit.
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

    // Adds the developer aids: frame rate, server time, the panel with the log, and the keys. Repeating it adds
    // nothing.
    static void EnableHeadInfo();
    static void DisableHeadInfo();
    // Shows which servers are in use.
    static void EnablePreReleaseEnv();

private:
    void OnCreate() override { ins_ = this; }
    void OnStart() override;
    void OnLateUpdate() override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;
    void OnFocusChanged(bool isFocused);
    static void OpenPausePage();
    void PauseBattle(double secondsSinceLastPause);
    static Task<> ResetResolutions();

    static inline WeakRef<Main> ins_;
    OwnerScope scope_;
    Subscription background_;   // holds the run while the program is in the background
    Subscription unfocused_;    // or another window has the focus
    double pauseGameTime_ = -1; // of the last pause, in real seconds since the start
};

} // namespace client
