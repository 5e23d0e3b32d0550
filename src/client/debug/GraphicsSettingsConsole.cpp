/*
 * Draws a panel of radio buttons for rendering settings and applies a choice to the running scene
 * at once. A table of rows ties a setting to its labels, its apply function and its note, while
 * chosen_ remembers the picked index per setting. Clicks and the developer command both go through
 * Choose, which checks the index, stores it and calls the row's function. ApplyAll sends the
 * stored choices again, for instance after the scene has changed. The starting choices are only
 * recorded; nothing is applied until one of these two runs.
 */
#include "client/debug/GraphicsSettingsConsole.h"

#include "client/debug/DebuggerManager.h"
#include "client/debug/DeveloperCommands.h"
#include "client/ui/battle/BlankView.h"
#include "engine/shell/Settings.h"
#include "framework/mvc/UIManager.h"
#include "platform/render/ShaderGlobals.h"
#include "platform/render/Volume.h"
#include "platform/scene/Animator.h"
#include "platform/scene/World.h"

#include <imgui/imgui.h>

#include <vector>

namespace client {

namespace {

template <class T>
void ForEachInScene(const std::function<void(T&)>& use) {
    // Matches are collected before the first call, so a callback that adds or removes behaviours
    // doesn't disturb the walk over the world's list.
    std::vector<Ref<T>> found;
    for (const auto& behaviour : World::Get().Behaviours())
        if (auto* one = dynamic_cast<T*>(behaviour.Get()); one && !one->IsDestroyed()) found.emplace_back(one);
    for (const Ref<T>& one : found) use(*one);
}

void ApplyShadow(int32_t option) {
    // The keyword is only on or off, so options 1 and 2 have the same result.
    ShaderGlobals::Get().Keywords["_MAIN_LIGHT_SHADOWS"] = option > 0;
}

// The first running Volume decides. If its profile has no bloom the result is null, even if a
// later Volume has one, and the setting is then silently not applied.
Bloom* FindBloom() {
    for (const auto& behaviour : World::Get().Behaviours())
        if (auto* volume = dynamic_cast<Volume*>(behaviour.Get()); volume && volume->IsRunning())
            return volume->Profile().Bloom ? &*volume->Profile().Bloom : nullptr;
    return nullptr;
}

void ApplyBloomInitSize(int32_t option) {
    // The index is cast straight to BloomSize, so the labels in the row must stay in the order of
    // that enum's values.
    if (Bloom* bloom = FindBloom()) bloom->StartSize = static_cast<BloomSize>(option);
}
void ApplyBloomSkipIterCount(int32_t option) {
    // Here the index is itself the count, which is why the labels run from 0 upwards without gaps.
    if (Bloom* bloom = FindBloom()) bloom->SkipIterations = option;
}
void ApplyBloomHQ(int32_t option) {
    if (Bloom* bloom = FindBloom()) bloom->HighQualityFiltering = option != 0;
}

void ApplyAnimator(int32_t option) {
    ForEachInScene<Animator>([option](Animator& animator) { animator.SetEnabled(option != 0); });
}

// The position of a label in options is the number stored in chosen_ and passed to apply.
struct Row {
    const char* title;
    std::vector<const char*> options;
    void (*apply)(int32_t option); // null: nothing to act on
    std::string_view note;         // what the row doesn't do
};

const Row& RowOf(GraphicsSetting setting) {
    static constexpr const char* SmoothEdges = "无效果：所有边缘始终平滑";
    // Indexed by GraphicsSetting, so the rows must keep the order of that enum. The table is built
    // on the first call and stays, so references to its rows remain valid.
    static const Row Rows[] = {
        {"阴影质量", {"无", "1536", "2048"}, &ApplyShadow, "阴影不用贴图，1536与2048相同"},
        {"Bloom大小", {"Half", "Third", "Quarter"}, &ApplyBloomInitSize, ""},
        {"Bloom跳过迭代次数", {"0", "1", "2", "3"}, &ApplyBloomSkipIterCount, ""},
        {"BloomHQ", {"关闭", "开启"}, &ApplyBloomHQ, ""},
        {"着色模型", {"PBR", "Blinn-Phong", "NPR1", "NPR2"}, nullptr, "无效果：材质只有一种着色模型"},
        {"骨骼动画", {"关闭", "开启"}, &ApplyAnimator, ""},
        {"MSAA", {"Disable", "2x", "4x", "8x"}, nullptr, SmoothEdges},
        {"FXAA", {"关闭", "Low", "Medium", "High"}, nullptr, SmoothEdges},
        {"SMAA", {"关闭", "Low", "Medium", "High"}, nullptr, SmoothEdges},
    };
    return Rows[static_cast<size_t>(setting)];
}

} // namespace

void GraphicsSettingsConsole::OnInitialize() {
    IMGUIManager::Instance().Add(this);
    const bool isHigh = engine::Settings::Instance().GraphicsQuality() == engine::GraphicsQuality::High;
    // In the order of GraphicsSetting. High quality starts with shadow option 1, other qualities
    // with 0; bones are animated and the last three settings are off.
    chosen_ = {isHigh ? 1 : 0, static_cast<int32_t>(BloomSize::Quarter), 3, 0, 0, 1, 0, 0, 0};
}

void GraphicsSettingsConsole::OnUninitialize() {
    SetOpen(false);
    if (IMGUIManager::HasInstance()) IMGUIManager::Instance().Remove(this);
}

void GraphicsSettingsConsole::SetOpen(bool isOpen) {
    // Returns if nothing changes, so BlankView is shown or closed once per real change.
    if (std::exchange(isOpen_, isOpen) == isOpen) return;
    if (isOpen)
        BlankView::Show();
    else
        UIManager::Instance().Close<BlankView>();
}

bool GraphicsSettingsConsole::Choose(GraphicsSetting setting, int32_t option) {
    const Row& row = RowOf(setting);
    // Checked before storing, so chosen_ keeps valid indices: BloomSize has three labels, so 2 is
    // accepted and 3 is refused.
    if (option < 0 || option >= static_cast<int32_t>(row.options.size())) return false;
    chosen_[static_cast<size_t>(setting)] = option;
    // A row without a function still records the choice and counts as a success.
    if (row.apply) row.apply(option);
    return true;
}

void GraphicsSettingsConsole::ApplyAll() const {
    // Relies on FXAA and SMAA being the last two values of the enum.
    for (int i = 0; i <= static_cast<int>(GraphicsSetting::MSAA); i++)
        if (const Row& row = RowOf(static_cast<GraphicsSetting>(i)); row.apply)
            row.apply(Chosen(static_cast<GraphicsSetting>(i)));
}

std::string_view GraphicsSettingsConsole::WhyWithoutEffect(GraphicsSetting setting) {
    const Row& row = RowOf(setting);
    // The shadow row has a note too, but it does have an effect, so its note isn't returned here.
    return row.apply ? "" : row.note;
}

void GraphicsSettingsConsole::DrawIMGUI() {
    if (!DebuggerManager::IsEnabled()) return Release();
    const float unit = IMGUIManager::Instance().Unit();
    ImGui::SetNextWindowPos({0, 0});
    // While closed the background is invisible and only the button remains to be seen.
    ImGui::SetNextWindowBgAlpha(isOpen_ ? 0.75f : 0);
    constexpr auto Flags = ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_AlwaysAutoResize;
    if (ImGui::Begin("GraphicsSettingsConsole", nullptr, Flags)) {
        ImGui::Dummy({0, 100 * unit});
        // isOpen_ is read again below, so the rows appear or vanish in the same frame as the
        // click.
        if (ImGui::Button(isOpen_ ? "关闭设置" : "打开设置")) SetOpen(!isOpen_);
        if (isOpen_) {
            for (int i = 0; i <= static_cast<int>(GraphicsSetting::SMAA); i++)
                DrawRow(static_cast<GraphicsSetting>(i), unit);
            if (ImGui::Button("全部应用")) ApplyAll();
        }
    }
    // ImGui wants End after Begin even when Begin returned false.
    ImGui::End();
}

void GraphicsSettingsConsole::DrawRow(GraphicsSetting setting, float unit) {
    const Row& row = RowOf(setting);
    // Labels such as "Low" occur in several rows; the pushed ID keeps their buttons apart.
    ImGui::PushID(row.title);
    ImGui::TextUnformatted(row.title);
    for (int32_t i = 0; i < static_cast<int32_t>(row.options.size()); i++) {
        // Columns are 200 units wide after 250 for the title, so option 2 starts at 650 units.
        ImGui::SameLine((250 + 200 * static_cast<float>(i)) * unit);
        if (ImGui::RadioButton(row.options[static_cast<size_t>(i)], Chosen(setting) == i)) Choose(setting, i);
    }
    if (setting == GraphicsSetting::FXAA) {
        ImGui::TextUnformatted("FXAA对比度阈值");
        ImGui::SameLine(250 * unit);
        ImGui::SliderFloat("##threshold", &fxaaThreshold_, 0, 1);
    }
    // The note has to end in a null character for "%s", which holds because the notes are
    // literals.
    if (!row.note.empty()) ImGui::TextDisabled("%s", row.note.data());
    ImGui::PopID();
}

namespace {

DEVELOPER_COMMAND(graphicsSettings) {
    auto& console = GraphicsSettingsConsole::Instance();
    if (arguments.empty()) return console.SetOpen(!console.IsOpen());
    const auto* name = arguments[0].As<std::string>();
    const auto* option = arguments.size() > 1 ? arguments[1].As<float>() : nullptr;
    const auto setting = name ? ParseEnum<GraphicsSetting>(*name) : std::nullopt;
    // The order matters: Choose applies the setting, so it runs only once both arguments have been
    // read. The number is truncated, so 2.7 selects option 2. Any failure answers with an example
    // call and the names of the settings.
    if (!setting || !option || !console.Choose(*setting, static_cast<int32_t>(*option))) {
        std::string names;
        for (const EnumValue& one : ValuesOf<GraphicsSetting>()) names += " " + std::string(one.name);
        tips.push_back("graphicsSettings(BloomSize, 2):" + names);
    } else if (const auto reason = GraphicsSettingsConsole::WhyWithoutEffect(*setting); !reason.empty()) {
        tips.emplace_back(reason);
    }
}

} // namespace

} // namespace client
