// Reads the text of a tree file; its form is described in base/behaviour/Workspace.h.
#pragma once

#include "base/OrderedMap.h"
#include "base/behaviour/Tree.h"

#include <memory>
#include <string>
#include <string_view>

namespace base::behaviour {

using NodeTypes = OrderedMap<std::string_view, const NodeType*>;

// Throws FormatException with the invalid line.
std::shared_ptr<const Tree> ReadTree(const std::string& name, std::string_view text, const AgentClass& agent,
                                     const NodeTypes& types);

} // namespace base::behaviour
