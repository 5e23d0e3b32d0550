// The rule of one kind of jump link. The feature that a link leads to registers it in its own source file:
//
//   JUMPER(HeroMain, .IsUnlocked = [](const JumpLink&) { return LockGate::Of(Feature::HeroTab).IsOpen(); },
//          .JumpWnd = [](const JumpLink& link) { ... })
//
// Callers use UiJumper.h; hall/home/HallJumps.h has the steps that most rules share.
#pragma once

#include "client/Names.h"
#include "config/records/UIJumpWnd.h"

namespace client {

using JumpLink = config::UIJumpWnd;

struct Jumper {
    bool CloseAllWnd = false; // closes everything above the hall before the jump
    bool (*IsUnlocked)(const JumpLink&) = [](const JumpLink&) { return true; };
    void (*ShowLockTips)(const JumpLink&) = [](const JumpLink&) {};
    void (*JumpWnd)(const JumpLink&) = [](const JumpLink&) {};
};

struct JumperFactory {
    // Throws ArgumentOutOfRangeException for an unknown type.
    static const Jumper& Generate(const JumpLink& link);
    // For JUMPER.
    static bool Add(config::UIJumpWndType type, const Jumper& jumper);
};

} // namespace client

#define JUMPER(type, ...) \
    [[maybe_unused]] static const bool type##_jumper_is_registered = \
        ::client::JumperFactory::Add(::config::UIJumpWndType::type, ::client::Jumper{__VA_ARGS__});
