// Runs the test scenes. Each scene is a source file in a folder beside this one.
#include "devtools/scenes/TestScene.h"

#include "base/EngineLog.h"
#include "base/Files.h"
#include "client/debug/DebuggerManager.h"
#include "platform/Application.h"
#include "platform/draw/Picture.h"
#include "platform/gui/Gui.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Scene.h"
#include "platform/screen/Screen.h"
#include "platform/time/TimeScale.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <deque>
#include <iostream>
#include <mutex>
#include <span>

namespace scenes {
namespace {

constexpr const char* Usage = R"(Runs the test scenes.

  scenes [NAME]                   in a window
  scenes --pictures FOLDER [NAME...]
                                  draws each scene, or all, to FOLDER/NAME.png; fails if one is blank or logs an error
)";

constexpr int Width = 1100;
constexpr int Height = 800;
constexpr int ListWidth = 300; // beside the scene, in the window

// Shows the last lines of the program's log at the bottom of the screen.
class LogView {
public:
    LogView()
        : token_(EngineLog::Listen([this](const std::string& message, const std::string&, LogKind kind) {
              // Messages may come from another thread, as in SharedContainerTest, while the GUI
              // draws the lines.
              const std::lock_guard lock(mutex_);
              // Any kind other than a plain message or a warning makes a scene count as failed
              // when pictures are drawn.
              if (kind != LogKind::Log && kind != LogKind::Warning) errors_++;
              lines_.push_back(message);
              if (lines_.size() > MostLines) lines_.pop_front();
          })) {}
    // The listener holds this object's address, so it has to go before the members do. For the
    // same reason the class cannot be copied.
    ~LogView() { EngineLog::Unlisten(token_); }
    LogView(const LogView&) = delete;
    LogView& operator=(const LogView&) = delete;

    void Clear() {
        const std::lock_guard lock(mutex_);
        lines_.clear();
        errors_ = 0;
    }
    int Errors() const { return errors_; }

    void Draw() {
        const std::lock_guard lock(mutex_);
        std::string text;
        for (const std::string& line : lines_) text += line + "\n";
        const ImVec2 size = ImGui::CalcTextSize(text.c_str());
        // Placed by the height of the text, so that the newest line stays at the bottom edge. The
        // foreground list draws it over the windows.
        ImGui::GetForegroundDrawList()->AddText({8, Screen::Size().y - size.y}, IM_COL32(190, 210, 190, 255),
                                                text.c_str());
    }

private:
    static constexpr size_t MostLines = 6;
    std::mutex mutex_;
    std::deque<std::string> lines_;
    int errors_ = 0;
    // Must stay the last member: its initializer registers the listener, which uses the members
    // above as soon as a message arrives.
    int token_;
};

class Stage {
public:
    // Replaces the current scene. The old one is unloaded and the time scale reset first, so that
    // a pause or speed does not carry over. The new scene must be active before objects are
    // created, and the camera stands before build() runs, so that a scene can choose its own view.
    // The stage keeps the address of the wanted scene, which must therefore outlive it.
    void Open(const TestScene& wanted) {
        if (scene_) scene_->Unload();
        TimeScale::Reset();
        scene_ = Scene::Create(std::string(wanted.name));
        scene_->MakeActive();
        SceneObject& eye = SceneObject::Create("Main Camera");
        eye.SetTag("MainCamera");
        eye.Add<Camera>().settings.FieldOfView = 30;
        eye.GetTransform().SetPosition({0, 17, -7});
        eye.GetTransform().LookAt({0, 0, 0});
        wanted.build();
        current_ = &wanted;
    }

    void DrawList() {
        // The pivot {1, 0} pins the window's top right corner to that of the screen, whatever its
        // width.
        ImGui::SetNextWindowPos({Screen::Size().x, 0}, ImGuiCond_Always, {1, 0});
        ImGui::Begin("Scenes", nullptr, ImGuiWindowFlags_AlwaysAutoResize | ImGuiWindowFlags_NoMove);
        // The choice is only noted here and opened after End(), so the scene does not change in
        // the middle of the list.
        const TestScene* chosen = nullptr;
        for (const TestScene* one : TestScene::All()) {
            if (ImGui::Selectable(std::string(one->name).c_str(), one == current_, 0, {190, 0})) chosen = one;
            // The text goes through "%s", so a percent sign in it is not read as a format.
            if (ImGui::IsItemHovered()) ImGui::SetTooltip("%s", std::string(one->about).c_str());
        }
        ImGui::End();
        if (chosen) Open(*chosen);
    }

private:
    Ref<Scene> scene_;
    const TestScene* current_ = nullptr;
};

// Returns the scenes in the order of All(), not in that of the names; no names means all scenes.
// The count check relies on names that are known and distinct, since each scene is found at most
// once.
std::vector<const TestScene*> Find(const std::vector<std::string>& names) {
    std::vector<const TestScene*> found = TestScene::All();
    if (names.empty()) return found;
    std::erase_if(found, [&names](const TestScene* one) { return std::ranges::find(names, one->name) == names.end(); });
    if (found.size() < names.size()) throw ArgumentException("There is no such scene. --help lists them.");
    return found;
}

// A picture is blank if each pixel equals the first one, whatever the colour. The span assumes
// that the rows follow one another without gaps. An empty picture counts as blank, and pixels[0]
// is then never read.
bool IsBlank(const Picture& picture) {
    const std::span pixels(picture.Row(0),
                           static_cast<size_t>(picture.Width()) * static_cast<size_t>(picture.Height()));
    return std::ranges::all_of(pixels, [&pixels](Color pixel) { return pixel == pixels[0]; });
}

// Returns 1 if any scene failed and 0 otherwise, as an exit code, not the number of failures.
int DrawPictures(const std::filesystem::path& folder, const std::vector<const TestScene*>& wanted) {
    int failures = 0;
    std::filesystem::create_directories(folder);
    for (const TestScene* one : wanted) {
        // Each scene gets an application, log and stage of its own, so errors are counted for that
        // scene alone. The locals are destroyed in reverse order: drawing goes before the log that
        // its callback refers to, and the application goes last.
        Application application({.name = "scenes", .width = Width, .height = Height});
        Gui::LoadAllLetters();
        LogView log;
        Stage stage;
        const auto drawing = Gui::OnDraw([&log] { log.Draw(); });
        stage.Open(*one);
        constexpr double Frame = 1.0 / 60;
        // Time advances in fixed steps and not by the clock, so a scene gets the same number of
        // steps on each run: one second takes about 60.
        for (double time = 0; time < one->seconds; time += Frame) application.Step(Frame);
        const Ref<Picture> picture = Screen::Capture();
        WriteFile(folder / (std::string(one->name) + ".png"), picture->EncodePng());
        const bool isBlank = IsBlank(*picture);
        // The picture has been written by now, so a failed scene leaves one to look at. If a scene
        // is blank and also logged an error, only the blankness is reported.
        if (log.Errors() == 0 && !isBlank) continue;
        std::cerr << one->name << (isBlank ? " is blank\n" : " logged an error\n");
        failures++;
    }
    return failures > 0;
}

int Run(std::vector<std::string> arguments) {
    // Comes first, so that the logger is in place before any scene or application runs.
    DebuggerManager::InstallLogger();
    if (!arguments.empty() && arguments[0] == "--help") {
        std::cout << Usage << "\n";
        for (const TestScene* one : TestScene::All()) std::cout << "  " << one->name << ": " << one->about << "\n";
        return 0;
    }
    // Without a folder, --pictures is taken as the name of a scene, and Find throws.
    if (arguments.size() > 1 && arguments[0] == "--pictures")
        return DrawPictures(arguments[1], Find({arguments.begin() + 2, arguments.end()}));

    // A window opens with one scene only: of several names, the one that comes first in All().
    // With no name it is the first scene of all.
    const TestScene& first = *Find(arguments).front();
    // The window is wider than the pictures by the list: 1100 + 300 = 1400.
    Application application({.name = "scenes", .hasWindow = true, .width = Width + ListWidth, .height = Height});
    LogView log;
    Stage stage;
    const auto drawing = Gui::OnDraw([&] {
        log.Draw();
        stage.DrawList();
    });
    // The stage can open a scene only once the application exists, and Run() then keeps control
    // until the window's loop ends.
    stage.Open(first);
    application.Run();
    return 0;
}

} // namespace
} // namespace scenes

// The try covers the whole function, so an unknown scene name ends as a line on the error stream
// and exit code 1.
int main(int count, char** arguments) try {
    return scenes::Run({arguments + 1, arguments + count});
} catch (const std::exception& exception) {
    std::cerr << "scenes: " << exception.what() << "\n";
    return 1;
}
