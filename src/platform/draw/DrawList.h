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

// What differs between two frames.
struct FrameChanges {
    std::vector<Rect> areas; // in whole pixels and disjoint; none if the frames look the same
    size_t sameIndices = 0;  // how many indices at the start of the lists draw the same
};

struct DrawList {
    struct Command {
        Ref<Picture> picture; // null: plain colour
        Rect clip;            // whole pixels
        Blend blend = Blend::Normal;
        uint32_t firstIndex = 0;
        uint32_t indexCount = 0;
        uint32_t version = 0; // of the picture, as of NoteVersions
    };

    // A large opaque area. What the list draws there before `index` isn't seen.
    struct Wall {
        Rect area; // whole pixels
        uint32_t index;
    };

    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Command> commands;
    std::vector<Wall> walls;
    // How often something opaque has filled the whole list, so that what was drawn before was dropped.
    uint32_t covers = 0;

    // A stretch of the list, whose triangles only use vertices inside it.
    struct Place {
        uint32_t vertex = 0;
        uint32_t index = 0;
        constexpr Place operator+(Place by) const { return {vertex + by.vertex, index + by.index}; }
        constexpr Place operator-(Place by) const { return {vertex - by.vertex, index - by.index}; }
        bool operator==(const Place&) const = default;
    };
    struct Part {
        Place start;
        Place size;
    };

    Place End() const { return {static_cast<uint32_t>(vertices.size()), static_cast<uint32_t>(indices.size())}; }
    void Clear();
    void Cover();
    void Append(const DrawList& other);
    void Append(const DrawList& other, const Part& part);
    // Call when the list is shown, so that later changes of its pictures are found.
    void NoteVersions();
    FrameChanges ChangesSince(const DrawList& before) const;
    // Takes over a part of the same size that begins at `start` of the other list, if no corner is further than
    // `pixels` from there and the colours look the same.
    bool KeepIfNear(const Part& part, const DrawList& other, Place start, float pixels);
};

} // namespace platform
