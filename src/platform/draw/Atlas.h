// Packs many small pictures into a few large pages, so that they are drawn in one batch. Meant for letters and
// single-colour icons, which are stored white and tinted when drawn.
//
//   Sprite sword = icons.Add(*picture);
#pragma once

#include "platform/draw/Picture.h"

#include <vector>

namespace platform {

class Atlas {
public:
    explicit Atlas(int pageSize = 1024) : pageSize_(pageSize) {}
    // The atlas of all letters. Icons should use it too, because sprites on the same page are drawn together.
    static Atlas& Common();

    // A picture larger than a page gets its own page.
    Sprite Add(const Picture& picture);
    // Reserves space for a picture that the caller paints: write to Row() of the sprite's picture, then call Touch().
    Sprite Reserve(int width, int height);
    // The page that is currently being filled. Its white area is used to draw plain shapes.
    const Ref<Picture>& LastPage();

private:
    struct Shelf {
        int y;
        int height;
        int used;
    };
    struct Page {
        Ref<Picture> picture;
        std::vector<Shelf> shelves;
    };
    void AddPage();
    bool Place(Page& page, int width, int height, int& x, int& y) const;

    int pageSize_;
    std::vector<Page> pages_;
};

} // namespace platform
