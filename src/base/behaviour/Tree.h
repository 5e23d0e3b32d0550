// The internal representation of loaded and running trees.
#pragma once

#include "base/behaviour/Node.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace base::behaviour {

// A condition as a tree writes it: `Life() < 0.3`, `HasFlag("angry", 1)`.
struct Comparison {
    enum class Operator : uint8_t { None, Equal, NotEqual, Less, LessOrEqual, Greater, GreaterOrEqual };

    Operand left;
    Operator op = Operator::None;
    Operand right;

    Status Test(Agent& agent) const;
};

// A parsed tree file, shared by all agents of one class.
class Tree {
public:
    struct Binding {
        const Property* property;
        Operand value;
    };
    struct Entry {
        const NodeType* type;
        std::vector<Binding> bindings;
        std::unique_ptr<Comparison> comparison;
        std::vector<uint16_t> children;
        uint16_t end = 0;  // index after its last descendant
        size_t offset = 0; // of its node in the memory of a run
    };

    std::string name;
    std::vector<Entry> nodes; // each before its children; the first is the root
    size_t memory = 0;
};

// One agent's running instance of a tree.
class TreeRun {
public:
    TreeRun(std::shared_ptr<const Tree> tree, Agent& agent, const Workspace& workspace);
    ~TreeRun();
    TreeRun(const TreeRun&) = delete;
    TreeRun& operator=(const TreeRun&) = delete;

    const std::shared_ptr<const Tree>& GetTree() const { return tree_; }
    const Workspace& GetWorkspace() const { return workspace_; }
    const Tree::Entry& GetEntry(uint16_t index) const { return tree_->nodes[index]; }

    Status Step() { return Run(0); }
    Status Run(uint16_t index);
    // Stops the current step: no further node starts or continues.
    void Interrupt() { isInterrupted_ = true; }
    // Aborts all running nodes, children first. The next step begins at the root.
    void Abort() {
        Abort(0, static_cast<uint16_t>(tree_->nodes.size()));
        isInterrupted_ = false;
    }

private:
    void Enter(uint16_t index, Node& node);
    void Exit(uint16_t index, Status status);
    void Abort(uint16_t from, uint16_t to);

    std::shared_ptr<const Tree> tree_;
    Agent& agent_;
    const Workspace& workspace_;
    std::unique_ptr<std::byte[]> memory_;
    std::vector<Node*> nodes_;
    std::vector<uint8_t> isRunning_;
    bool isInterrupted_ = false;
};

} // namespace base::behaviour
