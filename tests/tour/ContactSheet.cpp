/*
 * Arranges pictures in a grid with their file names above them and saves each group of up to
 * twelve as one PNG. The first picture of a sheet decides the number of columns and the shape of
 * the thumbnails; the others are drawn into rectangles of the same size.
 */
#include "tour/ContactSheet.h"

#include "base/Files.h"
#include "platform/draw/Canvas.h"
#include "platform/draw/Painter.h"
#include "tour/QuickPng.h"

#include <algorithm>
#include <filesystem>
#include <span>

namespace client {

namespace {

constexpr size_t PicturesPerSheet = 12;
constexpr float SheetWidth = 2208;

std::string DrawSheet(std::span<const std::string> files) {
    const auto first = platform::Picture::Load(files.front());
    // Upright and square pictures go six to a row. For 720x1280 a thumbnail is 2208 / 6 - 8 = 360
    // wide and 640 high, its cell is 368x676, and twelve pictures make a sheet of 2208x1352.
    const size_t columns = first->Width() > first->Height() ? 3 : 6;
    const float width = SheetWidth / static_cast<float>(columns) - 8;
    const platform::Vector2 thumbnail{width,
                                      width * static_cast<float>(first->Height()) / static_cast<float>(first->Width())};
    const platform::Vector2 cell{thumbnail.x + 8, thumbnail.y + 36};
    // Rounds up, so that a last row that isn't full gets its space: 7 pictures in 6 columns need 2
    // rows.
    const size_t rows = (files.size() + columns - 1) / columns;
    const platform::Vector2 size{cell.x * static_cast<float>(std::min(files.size(), columns)),
                                 cell.y * static_cast<float>(rows)};
    platform::DrawList list;
    platform::Canvas canvas(list, size);
    for (size_t i = 0; i < files.size(); i++) {
        const platform::Vector2 corner{cell.x * static_cast<float>(i % columns) + 4,
                                       cell.y * static_cast<float>(i / columns) + 32};
        canvas.Text(std::filesystem::path(files[i]).stem().string(), {corner.x, corner.y - 8}, {.size = 19});
        canvas.Image(platform::Picture::Load(files[i]), platform::Rect::Of(corner, thumbnail));
    }
    const auto sheet = base::Make<platform::Picture>(static_cast<int>(size.x), static_cast<int>(size.y),
                                                     platform::Color::Hex(0x404040));
    PaintOn(*sheet, list);
    return QuickPng(*sheet);
}

} // namespace

void WriteContactSheets(const std::string& stem, const std::vector<std::string>& pictures) {
    for (size_t first = 0; first < pictures.size(); first += PicturesPerSheet) {
        // The second sheet starts at picture 12, and 12 / 12 + 1 gives "-2". An empty list writes
        // no file.
        const std::string number = first == 0 ? "" : "-" + std::to_string(first / PicturesPerSheet + 1);
        const size_t count = std::min(PicturesPerSheet, pictures.size() - first);
        base::WriteFile(stem + number + ".png", DrawSheet(std::span(pictures).subspan(first, count)));
    }
}

} // namespace client
