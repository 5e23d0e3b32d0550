// Many small pictures on few large pages, so that they are drawn in one go. For letters and icons of one colour:
// white ones, tinted as they are drawn.
//
//   Sprite sword = icons.Add(*picture);
#pragma once

#include "platform/draw/Picture.h"

#include <vector>

namespace platform {

class Atlas {
public:
    explicit Atlas(int pageSize = 1024) : pageSize_(pageSize) {}
    // Letters lie here, and icons should: what shares a page is drawn together.
    static Atlas& Common();

    // A picture larger than a page gets one of its own.
    Sprite Add(const Picture& picture);
    // Room for a picture that the caller paints: Row() of the sprite's picture, then Touch().
    Sprite Reserve(int width, int height);
    // The page that is being filled. Plain shapes are drawn from its white place.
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
