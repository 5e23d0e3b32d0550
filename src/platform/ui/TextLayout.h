// Computes the positions of a text's letters, with lines, styles, links and pictures.
#pragma once

#include "platform/draw/Canvas.h"
#include "platform/ui/TextField.h"

#include <string>
#include <vector>

namespace platform::ui {

// A run of text in one style, or a picture.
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
        Rect place; // from the first letter to the last; its height is that of the line
        float baseLine;
    };

    std::vector<TextRun> runs;
    std::vector<std::string> links;
    std::vector<Piece> pieces;
    Vector2 size; // of all lines
    int letterCount = 0;
    float shrink = 1; // scale factor that makes the text fit

    void Read(std::string_view text, const TextFormat& format, bool readsMarkup);
    // Without a width, lines only end at line breaks in the text.
    void Place(const TextFormat& format, float width, bool wraps);
    // Truncates the last line with an ellipsis if it is wider than `width`.
    void Cut(const TextFormat& format, float width);
    // Aligns the lines in a box.
    void Align(const TextFormat& format, Vector2 box);
    void Draw(Canvas& canvas, const TextFormat& format, int letters) const;
};

} // namespace platform::ui
