// Draws models and effects side by side into a PNG. tools/sheet builds the program and explains its arguments.
#include "base/EngineLog.h"
#include "base/Files.h"
#include "platform/Application.h"
#include "platform/assets/AssetPackage.h"
#include "platform/draw/Painter.h"
#include "platform/files/Folders.h"
#include "platform/render/LineRenderer.h"
#include "platform/render/MeshRenderer.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Template.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <regex>

using namespace platform;

namespace {

struct SheetOptions {
    std::string file;
    std::vector<std::string> templates; // relative to Res/, without the extension
    // Also the list of valid options: ReadOptions assigns through at(), which throws for a name
    // that isn't here. A new option therefore needs a default.
    std::map<std::string, std::string> values{
        {"cell", "200"},  {"units", "4"}, {"pitch", "45"}, {"turn", "160"}, {"frames", "1"},      {"seconds", "0.5"},
        {"columns", "8"}, {"state", ""},  {"holding", ""}, {"speed", "0"},  {"ground", "565A86"}, {"animator", ""}};

    float Number(const char* name) const { return std::stof(values.at(name)); }
    // Raises 0 and negative numbers to 1, because main divides by the frames and columns.
    int Count(const char* name) const { return std::max(1, std::stoi(values.at(name))); }
};

std::vector<std::string> TemplatesMatching(const std::string& pattern) {
    const auto root = Folders::Packaged().Root() / "Res";
    const std::regex wanted(pattern);
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root)) {
        // The path below Res without its extension: Res/Models/Box.template becomes Models/Box.
        // Instantiate adds both ends again.
        const std::string name = entry.path().lexically_relative(root).replace_extension().string();
        // Searches instead of matching the whole name, so a pattern can also hit a folder or a
        // part of a name.
        if (entry.path().extension() == ".template" && std::regex_search(name, wanted)) names.push_back(name);
    }
    // Directories are listed in no defined order; sorting makes the sheet the same each time.
    std::ranges::sort(names);
    return names;
}

SheetOptions ReadOptions(std::span<char*> arguments) {
    SheetOptions options;
    for (const std::string argument : arguments) {
        const size_t equals = argument.find('=');
        // For "--cell=100" the sign is at 6, so the name is the 4 characters from 2 on, and the
        // value is the rest. Of the other arguments, the first is the output file and the later
        // ones are patterns. Their matches are appended in turn, so a template that fits two
        // patterns appears twice.
        if (argument.starts_with("--") && equals != argument.npos)
            options.values.at(argument.substr(2, equals - 2)) = argument.substr(equals + 1);
        else if (options.file.empty())
            options.file = argument;
        else
            std::ranges::copy(TemplatesMatching(argument), std::back_inserter(options.templates));
    }
    return options;
}

SceneObject& Instantiate(const std::string& name, SceneObject* parent) {
    const auto handle = AssetPackage::Default().Load("Assets/Res/" + name + ".template");
    const auto* found = handle->As<Template>();
    // Without a template, an empty object of that name takes its place, so the caller always has
    // an object to work with.
    return found ? found->Instantiate(parent) : SceneObject::Create(name, parent);
}

SceneObject& SetUp(const std::string& name, const SheetOptions& options) {
    SceneObject& object = Instantiate(name, nullptr);
    object.GetTransform().SetEuler({0, options.Number("turn"), 0});
    for (LineRenderer* line : object.GetAll<LineRenderer>()) line->Points = {{-1.5f, 0.5f, 0}, {1.5f, 0.5f, 1}};
    if (SceneObject* hand = object.FindChild("Mesh/Root/Hips/Body/ArmR/RightHand");
        hand && !options.values.at("holding").empty())
        Instantiate("Models/" + options.values.at("holding"), hand);
    if (Animator* animator = object.GetBelow<Animator>()) {
        // The controller is exchanged before the parameter is set and the state is played, so that
        // both apply to the new one.
        if (const std::string& other = options.values.at("animator"); !other.empty())
            animator->SetController(
                AssetPackage::Default().Load("Assets/Res/" + other + ".controller")->As<AnimatorController>());
        if (options.values.at("state") == "Move") animator->SetFloat("Speed", 1);
        animator->Play(options.values.at("state"));
    }
    return object;
}

} // namespace

// The handler belongs to the whole function, so a malformed number, an unknown option or a bad
// pattern ends with a message and exit code 1.
int main(int count, char** arguments) try {
    Application application;
    const SheetOptions options = ReadOptions(std::span(arguments + 1, static_cast<size_t>(count - 1)));
    if (options.templates.empty()) {
        std::fputs("No template matches. tools/sheet --help explains the arguments.\n", stderr);
        return 1;
    }
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    const float units = options.Number("units");
    camera.settings.FieldOfView = 10;
    camera.settings.Background = static_cast<uint32_t>(std::stoul(options.values.at("ground"), nullptr, 16));
    camera.GetTransform().SetEuler({options.Number("pitch"), 0, 0});
    // Offset from an object to the camera, which looks at a point 0.36 units-lengths above the
    // object's origin. With a field of view of 10 degrees, the visible height at the distance 5.7
    // * units is 2 * 5.7 * tan(5°), about 1 times units. For 4 units the camera is 22.8 away and a
    // cell shows about 4. Change the angle and the factor together.
    const Vector3 eye = Vector3::Up() * (units * 0.36f) - camera.GetTransform().Forward() * (units * 5.7f);

    const int cell = options.Count("cell");
    const int frames = options.Count("frames");
    // Rounds down to a multiple of the frames, so that a template's frames stay in one row: 8
    // columns with 3 frames become 6. With more frames than columns, one template fills the row.
    const int columns = std::max(1, options.Count("columns") / frames) * frames;
    const int cells = static_cast<int>(options.templates.size()) * frames;
    // A sheet with fewer cells than columns is only as wide as its cells. The rows are rounded up:
    // 10 cells in 8 columns give 17 / 8 = 2.
    const auto sheet =
        base::Make<Picture>(std::min(cells, columns) * cell, (cells + columns - 1) / columns * cell, Color::Black());
    const float side = static_cast<float>(cell);
    DrawList list;
    Canvas canvas(list, {static_cast<float>(sheet->Width()), static_cast<float>(sheet->Height())});
    int index = 0;
    for (const std::string& name : options.templates) {
        SceneObject& object = SetUp(name, options);
        Transform& transform = object.GetTransform();
        const float interval = options.Number("seconds") / static_cast<float>(frames);
        // Steps last about 1/60 s: 0.5 s in one frame gives 30. The fraction is dropped, but
        // dividing the interval by the steps still covers all of it: 0.125 s gives 7 steps of
        // about 0.018 s.
        const int steps = std::max(1, static_cast<int>(interval * 60));
        for (int frame = 0; frame < frames; frame++, index++) {
            for (int step = 0; step < steps; step++) {
                const float seconds = interval / static_cast<float>(steps);
                transform.SetPosition(transform.Position() + transform.Forward() * (options.Number("speed") * seconds));
                application.Step(seconds);
            }
            // Follows the object after its steps, so that one with a speed stays in its cell.
            camera.GetTransform().SetPosition(transform.Position() + eye);
            const Rect place{static_cast<float>(index % columns) * side, static_cast<float>(index / columns) * side,
                             side, side};
            canvas.Image(camera.Capture(cell, cell), place);
            // Only the first frame is labelled. Without a slash, rfind returns npos, and adding 1
            // wraps to 0, which keeps the whole name.
            if (frame == 0)
                canvas.Text(name.substr(name.rfind('/') + 1), place.Corner() + Vector2{4, 14},
                            {.size = 13, .outline = 1});
        }
        // Must be gone before the next template is set up, or it could show up in that one's
        // cells.
        object.DestroyNow();
    }
    PaintOn(*sheet, list);
    base::WriteFile(options.file, sheet->EncodePng());
    return 0;
} catch (const std::exception& exception) {
    std::fprintf(stderr, "sheet: %s\n", exception.what());
    return 1;
}
