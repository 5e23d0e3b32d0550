// Tabs of the developers' panel: the tools, the debug configuration and the tags of the log.
#include "client/app/Stages.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/debug/ARPGLogConfig.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/DebugPanel.h"
#include "client/debug/LogTag.h"
#include "client/debug/views/BattleConsoleView.h"

#include <imgui/imgui.h>

#include <map>

namespace client {

namespace {

// Each command as a button, for devices without a keyboard.
class ToolsTab final : public DebugTab {
    void Draw() override {
        // Outside a battle the button isn't even drawn, because the stage is tested first.
        if (IsInBattleStage() && ImGui::Button("Console")) BattleConsoleView::Show();
        for (const DeveloperCommand& command : DeveloperCommand::All())
            if (ImGui::Button(std::string(command.opCode).c_str()))
                ConsoleController::Instance().HandleAll(command.opCode);
    }
};

DEBUG_TAB(ToolsTab, "Tools")

// Changes hold until the program ends.
class OptionsTab final : public DebugTab {
    void Draw() override {
        ARPGDebugConfig& config = *ARPGDebugConfig::Instance();
        for (const FieldInfo& field : ARPGDebugConfig::DescribeFields()) {
            const std::string name(field.name);
            // Points into the shared configuration, so the widgets edit it in place and nothing
            // has to be written back.
            void* value = field.In(&config);
            switch (field.type().kind) {
            case Kind::Bool: ImGui::Checkbox(name.c_str(), static_cast<bool*>(value)); break;
            case Kind::Int32: ImGui::InputInt(name.c_str(), static_cast<int*>(value)); break;
            case Kind::Int64: ImGui::InputScalar(name.c_str(), ImGuiDataType_S64, value); break;
            // Fields of other kinds are left out of the tab.
            default: break;
            }
        }
        // Comes after the fields, so a jump uses values edited in this same frame.
        if (ImGui::Button("JumpToFloor")) config.JumpToFloor();
        if (ImGui::Button("JumpToRiftFloor")) config.JumpToRiftFloor();
    }
};

DEBUG_TAB(OptionsTab, "Options")

class LogTagsTab final : public DebugTab {
    void Draw() override {
        // Starts empty, so the tags without a group at the top get no heading.
        std::string_view group;
        std::vector<LogTagData>& tags = ARPGLogConfig::Instance().LogTags; // in the order of LogTag::All
        for (size_t i = 0; i < tags.size(); i++) {
            // The same index is used for both lists, so they must have equal order and length.
            const LogTag::Setting& setting = LogTag::All()[i];
            // The exchange returns the previous row's group: going from empty to "功能" at Gacha
            // prints the heading, and the next row, with the same group, prints none.
            if (std::exchange(group, setting.group) != setting.group) ImGui::Text("%s", std::string(group).c_str());
            ImGui::Checkbox(tags[i].Tag.c_str(), &tags[i].Enabled);
        }
    }
};

DEBUG_TAB(LogTagsTab, "Log tags")

} // namespace

} // namespace client
