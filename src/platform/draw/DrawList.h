// The triangles of a frame or a part of it, in pixels. Canvas fills draw lists; Painter and Window render them.
#pragma once

#include "platform/draw/Picture.h"

#include <cstdint>
#include <vector>

namespace platform {

struct Vertex {
    Vector2 position;
    Vector2 texture; // 0 to 1
    Color color;
    bool operator==(const Vertex&) const = default;
};

enum class Blend : uint8_t { Normal, Add };

struct DrawList {
    struct Command {
        Ref<Picture> picture; // null: plain colour
        Rect clip;            // whole pixels
        Blend blend = Blend::Normal;
        uint32_t firstIndex = 0;
        uint32_t indexCount = 0;
        uint32_t version = 0; // of the picture, as of NoteVersions
    };

    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Command> commands;
    // How often something opaque has filled the whole list, so that what was drawn before was dropped.
    uint32_t covers = 0;

    void Clear();
    void Cover();
    void Append(const DrawList& other);
    // Call when the list is shown, so that later changes of its pictures are found.
    void NoteVersions();
    // The areas, in whole pixels and disjoint, that look different from a list that was shown; none if they are equal.
    std::vector<Rect> ChangesSince(const DrawList& before) const;
};

} // namespace platform
