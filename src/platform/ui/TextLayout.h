// Where the letters of a text go: lines, styles, links and pictures.
#pragma once

#include "platform/draw/Canvas.h"
#include "platform/ui/TextField.h"

#include <string>
#include <vector>

namespace platform::ui {

// A stretch of text in one style, or a picture.
struct TextRun {
    std::string text;
    std::string picture;
    Color color;
    float size = 0;
    bool bold = false;
    bool italic = false;
    bool underline = false;
    bool strikethrough = false;
    int link = -1;
};

struct TextLayout {
    struct Piece {
        int run;
        std::vector<PlacedLetter> letters;
        Rect place; // from its first letter to its last, and the height of its line
        float baseLine;
    };

    std::vector<TextRun> runs;
    std::vector<std::string> links;
    std::vector<Piece> pieces;
    Vector2 size; // of all lines together
    int letterCount = 0;
    float shrink = 1; // what letters were scaled by to fit

    void Read(std::string_view text, const TextFormat& format, bool readsMarkup);
    // No width: lines end only where the text says so.
    void Place(const TextFormat& format, float width, bool wraps);
    // Ends the last line with dots if it is wider than that.
    void Cut(const TextFormat& format, float width);
    // Moves the lines to where they stand in a box.
    void Align(const TextFormat& format, Vector2 box);
    void Draw(Canvas& canvas, const TextFormat& format, int letters) const;
};

} // namespace platform::ui
