// All characters of the sample world: in battle, and their portraits.
#include "battle/config/ConfigManager.h"
#include "platform/assets/AssetPackage.h"
#include "platform/files/Folders.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Template.h"
#include "platform/screen/Screen.h"
#include "platform/ui/Art.h"
#include "tour/Tour.h"

#include <set>

namespace client {

// Camera and models are all children of the stage, so destroying the stage at the end removes them
// together.
TOUR(Characters, Models, Beginner) {
    constexpr int Columns = 5;
    SceneObject& stage = SceneObject::Create("Stage");
    Camera& camera = SceneObject::Create("Camera", &stage).Add<Camera>();
    // An orthographic camera draws the rear rows as large as the front ones, so the models can be
    // compared by size.
    camera.settings = {.IsOrthographic = true, .OrthographicSize = 14, .Background = 0x565A86};
    camera.GetTransform().SetPosition({6, 30, -42.5f});
    camera.GetTransform().SetEuler({45, 0, 0});
    int index = 0;
    for (const battle::CharacterConfig& character : battle::ConfigManager::Instance().Characters()) {
        const auto model = AssetPackage::Default().Load("Assets/Res/Models/" + character.modelName + ".template");
        Transform& place = model->As<Template>()->Instantiate(&stage).GetTransform();
        // Five models to a row, 3 apart, with rows 3.4 apart: index 7 stands at x 6 and z -3.4.
        // The columns run from x 0 to 12, and the camera's x of 6 is their middle.
        place.SetPosition({static_cast<float>(index % Columns) * 3, 0, static_cast<float>(index / Columns) * -3.4f});
        place.SetEuler({0, 160, 0});
        place.SetLocalScale(character.scale);
        index++;
    }
    game.Run(0.2);
    const auto shown = Screen::AddLayer(Layer::Ui, [&](Canvas& canvas) { camera.Draw(canvas, Screen::Size()); });
    tour.Scene("models");
    stage.Destroy();
}

TOUR(Characters, Portraits, Beginner) {
    constexpr int Columns = 6;
    // The set sorts the names, as a directory is listed in no fixed order, and merges files that
    // differ only in their extension.
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(Folders::Packaged().Root() / "Res/UIModels/Portraits"))
        names.insert(file.path().stem().string());
    // The names are captured by reference and are declared before the layer's handle, so they
    // outlive it. The index starts at 0 inside the function because each drawing lays out the grid
    // anew.
    const auto shown = Screen::AddLayer(Layer::Ui, [&](Canvas& canvas) {
        canvas.Fill(Screen::SafeArea(), Color::Hex(0x565A86));
        // Six cells fill the width: on a screen 1080 wide a side is 180, and index 8 is drawn at
        // (360, 180). Grown(-3) leaves a gap around each picture.
        const float side = Screen::Size().x / Columns;
        int index = 0;
        for (const std::string& name : names) {
            const Vector2 cell{static_cast<float>(index % Columns), static_cast<float>(index / Columns)};
            canvas.Image(platform::ui::Art::Picture(name), Rect::Of(cell * side, {side, side}).Grown(-3));
            index++;
        }
    });
    tour.Scene("portraits");
}

} // namespace client
