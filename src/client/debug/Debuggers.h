// Panels that look into a run's battle core, drawn with ImGui. The console commands in Debuggers.cpp show and hide
// them. They go when the developer aids are switched off.
#pragma once

#include "client/Names.h"
#include "engine/core/Singleton.h"
#include "framework/common/IMGUIManager.h"
#include "framework/common/MonoSingleton.h"

#include <cstdint>
#include <string>
#include <vector>

namespace client {

// The buffs of the own player.
class BuffDebugger final : public engine::Singleton<BuffDebugger, engine::InClient>, public IIMGUI {
public:
    void DrawIMGUI() override;
    // From ids separated by "|"; other parts are left out.
    static std::vector<int32_t> ParseFilters(std::string_view text);

private:
    void OnInitialize() override { IMGUIManager::Instance().Add(this); }
    void OnUninitialize() override;

    int selectedIndex_ = 0; // brief or detailed
    char enteredText_[64] = {};
};

// The bodies of the physics world: their number, and in the scene the nodes of their tree.
class QuadTreeDebugger final : public MonoSingleton<QuadTreeDebugger>, public IIMGUI {
public:
    void DrawIMGUI() override;

private:
    void OnGui() override;
    void OnInitialize() override { IMGUIManager::Instance().Add(this); }
    void OnUninitialize() override { IMGUIManager::Instance().Remove(this); }
};

// How full the pools of the battle's shared lists are.
class SharedMemoryDebugger final : public MonoSingleton<SharedMemoryDebugger>, public IIMGUI {
public:
    void DrawIMGUI() override;

private:
    void OnInitialize() override { IMGUIManager::Instance().Add(this); }
    void OnUninitialize() override { IMGUIManager::Instance().Remove(this); }
};

// Draws the shapes of the skills that can hit, in the scene.
class SkillDebugger final : public MonoSingleton<SkillDebugger> {
    void OnGui() override;
};

// The threads of the process and the session with the game server.
class ThreadDebugger final : public MonoSingleton<ThreadDebugger>, public IIMGUI {
public:
    void DrawIMGUI() override;

private:
    void OnInitialize() override { IMGUIManager::Instance().Add(this); }
    void OnUninitialize() override { IMGUIManager::Instance().Remove(this); }

    bool open_ = false;
};

void ReleaseDebuggers();

} // namespace client
