// Shows the items of the UI packages.
#include "Browser.h"
#include "Sample.h"
#include "base/Files.h"
#include "platform/Application.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/Font.h"
#include "platform/draw/Painter.h"
#include "platform/loop/Loop.h"
#include "platform/screen/Screen.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Package.h"
#include "platform/ui/Root.h"
#include "platform/ui/Theme.h"
#include "ui/AllPackages.h"

#include <filesystem>
#include <iostream>
#include <string>
#include <vector>

using namespace platform;

namespace {

constexpr const char* Usage = R"(Shows the items of the UI packages.

  gallery [Hall/Main]                         in a window; changes of layouts show at once
  gallery [Hall/Main] --self gallery.png      that window as a picture
  gallery Hall/Main --picture hall.png [--page CtrlName=2]... [--plain]
  gallery A/B C/D... --picture sheet.png      several on one picture
  gallery --sheets FOLDER [PACKAGE...]        all items, a picture for each package
  with [--scale 0.4] [--views]                how large; only what fills the screen
)";

// Renders one item off the tree of ui::Root and returns null if it cannot be created. The root is
// reset first, so nothing of an earlier item gets into the picture. At scale 0.4 an item of 1080
// by 1920 becomes a picture of 432 by 768.
Ref<Picture> DrawItem(const ui::PackageItem& item, float scale, const std::vector<std::string>& pages, bool isPlain) {
    ui::Root::Reset();
    const Ref<ui::Component> object = ui::Package::CreateFromUrl(item.Url());
    if (!object) return nullptr;
    // At least 8 units a side, so an item without a size still gives a picture: 3 pixels a side at
    // scale 0.4.
    const Vector2 size{std::max(8.0f, object->Width()), std::max(8.0f, object->Height())};
    ui::Root& root = ui::Root::Inst();
    root.SetScreen(static_cast<int>(size.x * scale), static_cast<int>(size.y * scale), size);
    root.AddChild(object);
    if (!isPlain) gallery::FillWithSamples(object);
    // Each entry has the form "CtrlName=2", where the number is the page's index from 0. Entries
    // without "=" or with a controller the item lacks are passed over.
    for (const std::string& page : pages)
        if (const size_t equals = page.find('='); equals != std::string::npos)
            if (ui::Controller* controller = object->GetController(page.substr(0, equals)))
                controller->SetSelectedIndex(std::stoi(page.substr(equals + 1)));
    // Advances the UI by 60 * 0.02 = 1.2 seconds, so that transitions which start by themselves
    // can move on before the drawing.
    for (int i = 0; i < 60; i++) root.Update(0.02f);
    // Computes the size exactly as for SetScreen above, so that both round down alike.
    const auto picture = base::Make<Picture>(static_cast<int>(size.x * scale), static_cast<int>(size.y * scale),
                                             ui::Theme::Get().Color("dusk"));
    PaintOn(*picture, root.DrawFrame());
    return picture;
}

// Draws several items with their names into one picture.
void DrawSheet(const std::vector<const ui::PackageItem*>& items, float scale, bool onlyViews,
               const std::filesystem::path& file) {
    constexpr float width = 2400;
    struct Cell {
        // Keeps the picture alive until the sheet is painted at the very end.
        Ref<Picture> picture;
        std::string name;
        Rect place;
    };
    // Two passes are needed, as the sheet's height is known only when every item has its place.
    // The first loop draws the items and arranges them in rows; the second puts pictures and names
    // on the canvas.
    std::vector<Cell> cells;
    float x = 10;
    float y = 10;
    // Height of the tallest picture in the current row.
    float row = 0;
    for (const ui::PackageItem* item : items) {
        const Ref<Picture> picture = DrawItem(*item, scale, {}, false);
        // An item counts as filling the screen from a height of 1900 units. At scale 0.4 the limit
        // is 760 pixels, so 1920 units (768) stay and 1800 (720) are dropped.
        if (!picture || (onlyViews && static_cast<float>(picture->Height()) < 1900 * scale)) continue;
        // Narrow pictures still take 150 pixels, which leaves room for the name below. The picture
        // itself is drawn at its real width.
        const auto w = static_cast<float>(std::max(picture->Width(), 150));
        const auto h = static_cast<float>(picture->Height());
        // Pictures 432 wide start at 10, 456, 902, 1348 and 1794; a sixth would end at 2672, so it
        // opens a new row. The 34 pixels between rows hold the names.
        if (x + w > width) {
            x = 10;
            y += row + 34;
            row = 0;
        }
        cells.push_back({picture, item->Name, {x, y, static_cast<float>(picture->Width()), h}});
        x += w + 14;
        row = std::max(row, h);
    }
    DrawList list;
    // The last row needs room for its names too, hence the extra 40. The sheet below must have the
    // same size.
    Canvas canvas(list, {width, y + row + 40});
    for (const Cell& cell : cells) {
        canvas.Image(Sprite(cell.picture), cell.place);
        canvas.Text(cell.name, {cell.place.x, cell.place.Bottom() + 18}, {.size = 16, .color = Color::Hex(0xE0E0E0)});
    }
    Picture sheet(static_cast<int>(width), static_cast<int>(y + row + 40), Color::Hex(0x303038));
    PaintOn(sheet, list);
    base::WriteFile(file, sheet.EncodePng());
}

} // namespace

// Registers the packages, reads the arguments and then runs the first mode that applies: sheets of
// whole packages, one sheet of several items, the browser if no picture was asked for, or a single
// picture. The order matters, because each test relies on the earlier modes having returned.
int main(int count, char** arguments) {
    const auto files = ui::Package::FromFolder("data/ui");
    for (const ui::PackageBinder& one : ui::AllPackages) {
        one.bindAll();
        // Folder and package share a name here, so a package called Hall is added as "Hall/Hall".
        ui::Package::Add(std::string(one.package) + "/" + std::string(one.package), files);
    }
    std::vector<std::string> names;
    std::vector<std::string> pages;
    std::string picture;
    std::string sheets;
    std::string self;
    float scale = 0.4f;
    bool isPlain = false;
    bool onlyViews = false;
    for (int i = 1; i < count; i++) {
        const std::string argument = arguments[i];
        // Moves i on to the value, so the loop does not read it as a name. After the last argument
        // it gives an empty string, which for --picture, --self and --sheets equals leaving the
        // option out.
        const auto next = [&] { return i + 1 < count ? std::string(arguments[++i]) : std::string(); };
        if (argument == "--picture")
            picture = next();
        else if (argument == "--self")
            self = next();
        else if (argument == "--page")
            pages.push_back(next());
        else if (argument == "--sheets")
            sheets = next();
        else if (argument == "--scale")
            scale = std::stof(next());
        else if (argument == "--plain")
            isPlain = true;
        else if (argument == "--views")
            onlyViews = true;
        else if (argument.starts_with("-")) {
            // Asking for help is a success and prints to standard output. An unknown option prints
            // the same text to standard error and returns 2.
            const bool isAsked = argument == "--help" || argument == "-h";
            (isAsked ? std::cout : std::cerr) << Usage;
            return isAsked ? 0 : 2;
        } else
            names.push_back(argument);
    }
    if (!sheets.empty()) {
        std::filesystem::create_directories(sheets);
        for (const ui::Package* package : ui::Package::All()) {
            // With --sheets the names stand for packages, not for items, and must match exactly;
            // without names all packages are drawn.
            if (!names.empty() && std::find(names.begin(), names.end(), package->Name()) == names.end()) continue;
            // Plain pointers suffice, since the packages own the items and outlive the sheet.
            std::vector<const ui::PackageItem*> items;
            for (const auto& item : package->Items())
                if (!item->IsPicture()) items.push_back(item.get());
            DrawSheet(items, scale, onlyViews, std::filesystem::path(sheets) / (package->Name() + ".png"));
        }
        return 0;
    }
    // Names that match no item are left out of the sheet. --page and --plain have no effect in
    // this mode or with --sheets.
    if (names.size() > 1) {
        std::vector<const ui::PackageItem*> items;
        for (const std::string& name : names)
            if (const ui::PackageItem* item = ui::Package::FindByUrl(name)) items.push_back(item);
        DrawSheet(items, scale, onlyViews, picture);
        return 0;
    }
    if (picture.empty()) {
        // With --self the same browser runs without a window, and its screen is captured instead.
        Application application({.name = "gallery", .hasWindow = self.empty(), .width = 860, .height = 960});
        ui::Root::Inst().Connect();
        gallery::Browser browser("data/ui", names.empty() ? "" : names[0]);
        // Declared after browser, so it is destroyed before the browser that its lambda refers to.
        // A check walks the whole folder, so it runs only in every 30th frame.
        const auto looking = Loop::On(Phase::Late, [&browser, frames = 0]() mutable {
            if (++frames % 30 == 0) browser.LookForChanges();
        });
        if (self.empty()) {
            application.Run();
            return 0;
        }
        // Runs 60 frames by hand, so the layout has time to settle before the capture.
        for (int i = 0; i < 60; i++) application.Step();
        base::WriteFile(self, Screen::Capture()->EncodePng());
        return 0;
    }
    // From here on a picture was asked for, so a missing name is an error just like an unknown
    // one.
    const ui::PackageItem* item = names.empty() ? nullptr : ui::Package::FindByUrl(names[0]);
    if (!item) {
        std::cerr << "There is no item " << (names.empty() ? "" : names[0])
                  << ". After adding a package, build the gallery again.\n";
        return 1;
    }
    // Drawn at full size; --scale counts only for sheets.
    if (const Ref<Picture> drawn = DrawItem(*item, 1, pages, isPlain)) base::WriteFile(picture, drawn->EncodePng());
}
