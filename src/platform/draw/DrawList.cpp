#include "platform/draw/DrawList.h"

namespace platform {

void DrawList::Clear() {
    vertices.clear();
    indices.clear();
    commands.clear();
}

void DrawList::Append(const DrawList& other) {
    const auto firstVertex = static_cast<uint32_t>(vertices.size());
    const auto firstIndex = static_cast<uint32_t>(indices.size());
    vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
    indices.reserve(indices.size() + other.indices.size());
    for (const uint32_t index : other.indices) indices.push_back(index + firstVertex);
    for (Command command : other.commands) {
        command.firstIndex += firstIndex;
        commands.push_back(std::move(command));
    }
}

} // namespace platform
