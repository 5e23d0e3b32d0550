#include "platform/draw/DrawList.h"

namespace platform {

void DrawList::Clear() {
    vertices.clear();
    indices.clear();
    commands.clear();
    covers = 0;
}

void DrawList::Cover() {
    const uint32_t before = covers;
    Clear();
    covers = before + 1;
}

void DrawList::Append(const DrawList& other) {
    if (other.covers > 0) Cover();
    const auto firstVertex = static_cast<uint32_t>(vertices.size());
    const auto firstIndex = static_cast<uint32_t>(indices.size());
    vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
    indices.insert(indices.end(), other.indices.begin(), other.indices.end());
    if (firstVertex != 0)
        for (size_t i = firstIndex; i < indices.size(); i++) indices[i] += firstVertex;
    for (Command command : other.commands) {
        command.firstIndex += firstIndex;
        commands.push_back(std::move(command));
    }
}

namespace {

// Indexes the triangles of a list together with their commands.
class Triangles {
public:
    explicit Triangles(const DrawList& list) : list_(list) {
        for (const DrawList::Command& command : list.commands)
            owners_.insert(owners_.end(), command.indexCount / 3, &command);
    }
    size_t Count() const { return owners_.size(); }
    bool IsSame(size_t at, const Triangles& other, size_t otherAt) const {
        const DrawList::Command& command = *owners_[at];
        const DrawList::Command& theirs = *other.owners_[otherAt];
        if (command.picture != theirs.picture || command.blend != theirs.blend || command.clip != theirs.clip)
            return false;
        for (size_t i = 0; i < 3; i++)
            if (Corner(at, i) != other.Corner(otherAt, i)) return false;
        return true;
    }
    void AddTo(Rect& area, size_t at) const {
        Vector2 low = Corner(at, 0).position;
        Vector2 high = low;
        for (size_t i = 1; i < 3; i++) {
            const Vector2 corner = Corner(at, i).position;
            low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
            high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
        }
        const Rect seen = Rect::Of(low, high - low).Grown(1).Common(owners_[at]->clip);
        if (seen.IsEmpty()) return;
        if (area.IsEmpty()) area = seen;
        const float left = std::min(area.x, seen.x);
        const float top = std::min(area.y, seen.y);
        area = {left, top, std::max(area.Right(), seen.Right()) - left, std::max(area.Bottom(), seen.Bottom()) - top};
    }

private:
    const Vertex& Corner(size_t at, size_t corner) const { return list_.vertices[list_.indices[at * 3 + corner]]; }

    const DrawList& list_;
    std::vector<const DrawList::Command*> owners_;
};

} // namespace

Rect DrawList::ChangesSince(const DrawList& before) const {
    const Triangles now(*this);
    const Triangles then(before);
    Rect area;
    if (now.Count() == then.Count()) {
        for (size_t i = 0; i < now.Count(); i++) {
            if (now.IsSame(i, then, i)) continue;
            now.AddTo(area, i);
            then.AddTo(area, i);
        }
    } else { // triangles were added or removed: compare the common start and end
        const size_t fewest = std::min(now.Count(), then.Count());
        size_t start = 0;
        while (start < fewest && now.IsSame(start, then, start)) start++;
        size_t end = 0;
        while (end < fewest - start && now.IsSame(now.Count() - 1 - end, then, then.Count() - 1 - end)) end++;
        for (size_t i = start; i < now.Count() - end; i++) now.AddTo(area, i);
        for (size_t i = start; i < then.Count() - end; i++) then.AddTo(area, i);
    }
    const float left = std::floor(area.x);
    const float top = std::floor(area.y);
    return {left, top, std::ceil(area.Right()) - left, std::ceil(area.Bottom()) - top};
}

} // namespace platform
