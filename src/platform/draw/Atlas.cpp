/*
 * Packs many small pictures into large shared pages, so that sprites can refer to areas of one
 * picture. Add copies pixels into the area that Reserve finds, and Reserve opens a new page when
 * Place finds no room on the last one. Earlier pages aren't searched again.
 */
#include "platform/draw/Atlas.h"

namespace platform {

namespace {
constexpr int Gap = 1; // keeps smoothed edges from sampling neighbours
constexpr int WhiteSide = 4;
} // namespace

Atlas& Atlas::Common() {
    static Atlas atlas(2048);
    return atlas;
}

Sprite Atlas::Add(const Picture& picture) {
    Sprite sprite = Reserve(picture.Width(), picture.Height());
    const int left = static_cast<int>(sprite.area.x);
    const int top = static_cast<int>(sprite.area.y);
    for (int y = 0; y < picture.Height(); y++)
        std::copy_n(picture.Row(y), picture.Width(), sprite.picture->Row(top + y) + left);
    // Reports just the rows that were written, from top up to but not including the end.
    sprite.picture->Touch(top, top + picture.Height());
    return sprite;
}

Sprite Atlas::Reserve(int width, int height) {
    const auto sprite = [&](const Page& page, int x, int y) {
        return Sprite(page.picture, {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
                                     static_cast<float>(height)});
    };
    // On a page of 2048 the limit is 2042 per side: 4 for the white block, 1 for its gap and 1 for
    // the picture's own. Anything larger gets a picture to itself.
    if (width + WhiteSide + Gap * 2 > pageSize_ || height + WhiteSide + Gap * 2 > pageSize_)
        return Sprite(base::Make<Picture>(width, height));
    int x = 0;
    int y = 0;
    if (!pages_.empty() && Place(pages_.back(), width, height, x, y)) return sprite(pages_.back(), x, y);
    AddPage();
    // Can't fail: the size check above ensures that the picture fits on an empty page.
    Place(pages_.back(), width, height, x, y);
    return sprite(pages_.back(), x, y);
}

const Ref<Picture>& Atlas::LastPage() {
    if (pages_.empty()) AddPage();
    return pages_.back().picture;
}

void Atlas::AddPage() {
    // The first shelf starts with the white block already used, so Place always has a last shelf
    // to measure from.
    Page page{base::Make<Picture>(pageSize_, pageSize_), {{0, WhiteSide + Gap, WhiteSide + Gap}}};
    for (int row = 0; row < WhiteSide; row++) std::fill_n(page.picture->Row(row), WhiteSide, Color::White());
    // The middle of the block, (2, 2), where smoothed sampling meets only white.
    page.picture->SetWhite({WhiteSide / 2.0f, WhiteSide / 2.0f});
    pages_.push_back(std::move(page));
}

// Shelf packing: each picture goes to the shelf whose height fits best.
bool Atlas::Place(Page& page, int width, int height, int& x, int& y) const {
    width += Gap;
    height += Gap;
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves) {
        if (shelf.height < height || shelf.used + width > pageSize_) continue;
        if (!best || shelf.height < best->height) best = &shelf;
    }
    const int bottom = page.shelves.back().y + page.shelves.back().height;
    // A picture 20 high needs 21 with its gap, and 21 * 3 / 2 is 31, so a shelf of 32 is wasteful.
    // It is still used if the page has no room for a new shelf.
    const bool isWasteful = best && best->height > height * 3 / 2;
    if ((!best || isWasteful) && bottom + height <= pageSize_) {
        page.shelves.push_back({bottom, height, 0});
        // Set anew, because push_back may move the shelves in memory.
        best = &page.shelves.back();
    }
    if (!best) return false;
    x = best->used;
    y = best->y;
    best->used += width;
    return true;
}

} // namespace platform
