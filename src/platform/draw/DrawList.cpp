/*
 * Joins triangle lists and finds the areas in which two of them look different. ChangesSince skips
 * the triangles that are equal at the start and at the end of both lists, then marks the bounds of
 * those in between as changed tiles, for the old list as well as the new one. Pictures that were
 * painted on are found by their versions, which NoteVersions must have stored in the older list.
 * Indices, commands and walls refer to positions in their list, so Append shifts them when it
 * copies a part.
 */
#include "platform/draw/DrawList.h"

#include "platform/draw/ChangedTiles.h"

#include <algorithm>
#include <cstring>

namespace platform {

namespace {
// Leaves out the index range and the version, so that commands can be merged or compared wherever
// they stand in their lists.
bool PaintsAlike(const DrawList::Command& one, const DrawList::Command& other) {
    return one.picture == other.picture && one.blend == other.blend && one.clip == other.clip;
}
} // namespace

void DrawList::Clear() {
    vertices.clear();
    indices.clear();
    commands.clear();
    walls.clear();
    covers = 0;
}

void DrawList::Cover() {
    // Clear resets the count, so it has to be saved first.
    const uint32_t before = covers;
    Clear();
    covers = before + 1;
}

void DrawList::Append(const DrawList& other) {
    // If the other list has filled everything, what was drawn here before is hidden and can be
    // dropped. The count grows by one, however often the other list was covered.
    if (other.covers > 0) Cover();
    Append(other, {{}, other.End()});
}

void DrawList::Append(const DrawList& other, const Part& part) {
    // An empty part may have no command at its start, and the search below steps back to one.
    if (part.size.index == 0) return;
    // Has to be taken before anything is copied, because the new indices, walls and commands are
    // placed relative to the old end.
    const Place to = End();
    const Place end = part.start + part.size;
    const auto copy = [](auto& list, const auto& from, uint32_t first, uint32_t last) {
        list.insert(list.end(), from.begin() + first, from.begin() + last);
    };
    copy(vertices, other.vertices, part.start.vertex, end.vertex);
    copy(indices, other.indices, part.start.index, end.index);
    if (const uint32_t moved = to.vertex - part.start.vertex; moved != 0) // wraps around if the part moves forward
        for (size_t i = to.index; i < indices.size(); i++) indices[i] += moved;

    for (const Wall& wall : other.walls)
        if (wall.index >= part.start.index && wall.index < end.index)
            walls.push_back({wall.area, to.index + wall.index - part.start.index});
    // Finds the first command that begins after the part's start. The one before it contains the
    // start.
    auto next = std::ranges::upper_bound(other.commands, part.start.index, {}, &Command::firstIndex);
    for (--next; next != other.commands.end() && next->firstIndex < end.index; ++next) {
        // Commands that reach beyond the part are cut: indices 0 to 30 and a part from 12 to 24
        // give first 12 and count 12.
        const uint32_t first = std::max(next->firstIndex, part.start.index);
        const uint32_t count = std::min(next->firstIndex + next->indexCount, end.index) - first;
        if (count == 0) continue;
        // Extending the last command is enough here, because its indices end where the copied ones
        // begin.
        if (!commands.empty() && PaintsAlike(commands.back(), *next)) {
            commands.back().indexCount += count;
            continue;
        }
        commands.push_back(*next);
        commands.back().firstIndex = to.index + first - part.start.index;
        commands.back().indexCount = count;
    }
}

namespace {

// Compares whole blocks at first, since most of a frame is like the last one.
size_t CountSameVertices(const std::vector<Vertex>& one, const std::vector<Vertex>& other) {
    constexpr size_t Block = 128;
    const size_t most = std::min(one.size(), other.size());
    size_t count = 0;
    // The loop after this one finds the exact count inside the first block that differs. It also
    // gets past values that are equal but have different bytes, such as 0 and -0.
    while (count + Block <= most && std::memcmp(&one[count], &other[count], Block * sizeof(Vertex)) == 0)
        count += Block;
    while (count < most && one[count] == other[count]) count++;
    return count;
}
size_t CountSameLastVertices(const std::vector<Vertex>& one, const std::vector<Vertex>& other) {
    constexpr size_t Block = 128;
    const size_t most = std::min(one.size(), other.size());
    size_t count = 0;
    // Both blocks are measured back from the ends, so lists of different lengths can be compared.
    while (count + Block <= most &&
           std::memcmp(&*(one.end() - static_cast<ptrdiff_t>(count + Block)),
                       &*(other.end() - static_cast<ptrdiff_t>(count + Block)), Block * sizeof(Vertex)) == 0)
        count += Block;
    while (count < most && one[one.size() - 1 - count] == other[other.size() - 1 - count]) count++;
    return count;
}

bool AreSame(const DrawList& one, const DrawList& other) {
    // The data of an empty vector may be null, which memcmp must not get even for a size of 0.
    const auto haveSameBytes = [](const auto& some, const auto& others) {
        return some.size() == others.size() &&
               (some.empty() || std::memcmp(some.data(), others.data(), some.size() * sizeof some[0]) == 0);
    };
    return haveSameBytes(one.vertices, other.vertices) && haveSameBytes(one.indices, other.indices) &&
           std::ranges::equal(one.commands, other.commands, [](const auto& command, const auto& theirs) {
               // Versions aren't compared here, since AddRepainted looks for changed pictures
               // separately.
               return command.indexCount == theirs.indexCount && PaintsAlike(command, theirs);
           });
}

// How many indices at the start of two lists draw the same.
size_t CountSameIndices(const DrawList& one, const DrawList& other) {
    // An upper limit from the commands alone. If two commands differ only in length, the shorter
    // length still counts, but what follows is no longer aligned: lengths of 30 and 36 add 30 and
    // end the search.
    size_t most = 0;
    for (size_t i = 0; i < std::min(one.commands.size(), other.commands.size()); i++) {
        const DrawList::Command& command = one.commands[i];
        if (!PaintsAlike(command, other.commands[i])) break;
        most += std::min(command.indexCount, other.commands[i].indexCount);
        if (command.indexCount != other.commands[i].indexCount) break;
    }
    const size_t vertices = CountSameVertices(one.vertices, other.vertices);
    // An equal index draws the same only if it points into the vertices that are equal, too.
    size_t count = 0;
    while (count < most && one.indices[count] == other.indices[count] && one.indices[count] < vertices) count++;
    // Rounds down to whole triangles: 10 equal indices give 9.
    return count / 3 * 3;
}

// The same at their ends.
size_t CountSameLastIndices(const DrawList& one, const DrawList& other) {
    size_t most = 0;
    for (size_t i = 1; i <= std::min(one.commands.size(), other.commands.size()); i++) {
        const DrawList::Command& command = one.commands[one.commands.size() - i];
        const DrawList::Command& theirs = other.commands[other.commands.size() - i];
        if (!PaintsAlike(command, theirs)) break;
        most += std::min(command.indexCount, theirs.indexCount);
        if (command.indexCount != theirs.indexCount) break;
    }
    const size_t vertices = CountSameLastVertices(one.vertices, other.vertices);
    // Counts from the end of the vertices, so that triangles still match after something was
    // inserted before them. Index 98 of 100 vertices and index 102 of 104 both give 2.
    const auto fromEnd = [](const DrawList& list, size_t at) {
        return list.vertices.size() - list.indices[list.indices.size() - 1 - at];
    };
    size_t count = 0;
    while (count < most && fromEnd(one, count) == fromEnd(other, count) && fromEnd(one, count) <= vertices) count++;
    return count / 3 * 3;
}

// Walks through the triangles of a list.
class TriangleCursor {
public:
    // Keeps a reference to the list, which must outlive the cursor. The other methods that read a
    // triangle need an index before the end of the list.
    TriangleCursor(const DrawList& list, size_t firstIndex) : list_(list), index_(firstIndex) { FindCommand(); }
    size_t Index() const { return index_; }
    void Next() {
        index_ += 3;
        FindCommand();
    }
    // Compares the corners by value, so equal triangles match even if their vertices have
    // different numbers.
    bool DrawsLike(const TriangleCursor& other) const {
        return Corner(0) == other.Corner(0) && Corner(1) == other.Corner(1) && Corner(2) == other.Corner(2) &&
               PaintsAlike(list_.commands[command_], other.list_.commands[other.command_]);
    }
    Rect Bounds() const {
        const Vector2 a = Corner(0).position;
        const Vector2 b = Corner(1).position;
        const Vector2 c = Corner(2).position;
        const Vector2 low{std::min({a.x, b.x, c.x}), std::min({a.y, b.y, c.y})};
        const Vector2 high{std::max({a.x, b.x, c.x}), std::max({a.y, b.y, c.y})};
        // Adds a margin of one pixel, then cuts it to the clip, outside of which nothing is
        // painted.
        return Rect::Of(low, high - low).Grown(1).Common(list_.commands[command_].clip);
    }
    // Texture coordinates times the height give rows. One more row on each side counts, because
    // blending between neighbouring pixels reads beyond the exact place.
    bool ReadsRows(const Picture& picture, Picture::Rows rows) const {
        if (list_.commands[command_].picture.Get() != &picture) return false;
        const float a = Corner(0).texture.y;
        const float b = Corner(1).texture.y;
        const float c = Corner(2).texture.y;
        const auto height = static_cast<float>(picture.Height());
        return std::max({a, b, c}) * height + 1 >= static_cast<float>(rows.top) &&
               std::min({a, b, c}) * height - 1 <= static_cast<float>(rows.bottom);
    }

private:
    const Vertex& Corner(size_t corner) const { return list_.vertices[list_.indices[index_ + corner]]; }
    // Only moves forward, which is enough because the index only grows. The loop also steps over
    // commands without indices.
    void FindCommand() {
        while (command_ < list_.commands.size() &&
               index_ >= list_.commands[command_].firstIndex + list_.commands[command_].indexCount)
            command_++;
    }

    const DrawList& list_;
    size_t index_;
    size_t command_ = 0;
};

void AddChanges(const DrawList& now, const DrawList& before, size_t start, ChangedTiles& tiles) {
    const auto add = [&tiles](const TriangleCursor& triangle, const DrawList& list) {
        const Rect bounds = triangle.Bounds();
        // A triangle needn't be painted again if a later wall of its own list covers its bounds
        // completely.
        const auto hides = [&](const DrawList::Wall& wall) {
            return wall.index > triangle.Index() && wall.area.x <= bounds.x && wall.area.y <= bounds.y &&
                   wall.area.Right() >= bounds.Right() && wall.area.Bottom() >= bounds.Bottom();
        };
        if (std::ranges::none_of(list.walls, hides)) tiles.Add(bounds);
    };
    const size_t fewest = std::min(now.indices.size(), before.indices.size());
    // The equal ends must not overlap the equal start in the shorter list. If a third copy is
    // added to two equal triangles, both counts are 6, but the end is cut to 6 - 6 = 0, so that
    // the added triangle is still found.
    const size_t end = std::min(CountSameLastIndices(now, before), fewest - start);
    TriangleCursor ours(now, start);
    TriangleCursor then(before, start);
    // If none were added or removed, triangles in between can be equal, too.
    const bool arePairs = now.indices.size() == before.indices.size();
    for (; arePairs && ours.Index() < now.indices.size() - end; ours.Next(), then.Next()) {
        if (ours.DrawsLike(then)) continue;
        add(ours, now);
        add(then, before);
    }
    // After a comparison in pairs both cursors are at the end already, and these loops do nothing.
    // Otherwise all triangles in between count as changed, in both lists.
    for (; ours.Index() < now.indices.size() - end; ours.Next()) add(ours, now);
    for (; then.Index() < before.indices.size() - end; then.Next()) add(then, before);
}

// Adds what shows pictures that were painted on since. Returns whether there were any.
bool AddRepainted(const DrawList& now, const DrawList& before, ChangedTiles& tiles) {
    std::vector<const Picture*> known;
    // The versions come from the older list, but the triangles from the new one. Those that have
    // vanished were already added by AddChanges.
    for (const DrawList::Command& command : before.commands) {
        const Picture* picture = command.picture.Get();
        if (!picture || picture->Version() == command.version || std::ranges::count(known, picture)) continue;
        known.push_back(picture);
        const Picture::Rows rows = picture->ChangedSince(command.version);
        for (TriangleCursor triangle(now, 0); triangle.Index() < now.indices.size(); triangle.Next())
            if (triangle.ReadsRows(*picture, rows)) tiles.Add(triangle.Bounds());
    }
    return !known.empty();
}

} // namespace

FrameChanges DrawList::ChangesSince(const DrawList& before) const {
    // The grid reaches to the furthest clip of either list, so that things which have disappeared
    // are inside it, too.
    Vector2 size;
    for (const DrawList* list : {this, &before})
        for (const Command& command : list->commands)
            if (!command.clip.IsEmpty())
                size = {std::max(size.x, command.clip.Right()), std::max(size.y, command.clip.Bottom())};
    ChangedTiles tiles(Rect::Of({}, size));

    size_t same = indices.size();
    if (!AreSame(*this, before)) {
        same = CountSameIndices(*this, before);
        AddChanges(*this, before, same, tiles);
    }
    // Equal indices don't draw the same if their picture has changed, so none at the start can be
    // relied on.
    if (AddRepainted(*this, before, tiles)) same = 0;
    return {tiles.Areas(), same};
}

bool DrawList::KeepIfNear(const Part& part, const DrawList& other, Place start, float pixels) {
    constexpr int Shades = 2; // that can't be told apart
    const auto isNear = [pixels](const Vertex& one, const Vertex& two) {
        // The bytes are widened to int before subtracting, so 3 - 5 gives -2 and not a large
        // number.
        const auto areAlike = [](uint8_t a, uint8_t b) { return std::abs(a - b) <= Shades; };
        return std::abs(one.position.x - two.position.x) <= pixels &&
               std::abs(one.position.y - two.position.y) <= pixels && one.texture == two.texture &&
               areAlike(one.color.r, two.color.r) && areAlike(one.color.g, two.color.g) &&
               areAlike(one.color.b, two.color.b) && areAlike(one.color.a, two.color.a);
    };
    const auto ours = vertices.begin() + part.start.vertex;
    const auto theirs = other.vertices.begin() + start.vertex;
    // Nothing is written until all vertices have passed. The indices aren't compared, and neither
    // range is checked, so both parts must lie within their lists and have the same size.
    if (!std::equal(ours, ours + part.size.vertex, theirs, isNear)) return false;
    std::copy_n(theirs, part.size.vertex, ours);
    // Indices count from the start of the whole list, so they are moved along with the vertices:
    // 105 in a part that starts at vertex 100 becomes 45 in one that starts at 40.
    for (uint32_t i = 0; i < part.size.index; i++)
        indices[part.start.index + i] = other.indices[start.index + i] - start.vertex + part.start.vertex;
    return true;
}

// Plain colours have no picture and keep their version as it is.
void DrawList::NoteVersions() {
    for (Command& command : commands)
        if (command.picture) command.version = command.picture->Version();
}

} // namespace platform
