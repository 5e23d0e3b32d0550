// The behaviour trees of a battle: node types, tree files, agents and the services that nodes need.
//
//   Workspace& trees = Workspace::Current();
//   trees.Clock = [] { return GameTime::time(); };
//   trees.Random = [](int32_t count) { return Range(source, 0, count); };
//   trees.Register<MoveForward, UseSkill>();
//   trees.Update();                             one step for every active agent, in order of creation
//
// A tree file is text. Children are indented further than their parent, and run in order:
//
//   Selector                                  # the first child that doesn't fail
//       Sequence                              # all children, until one fails
//           If Life() < 0.3                   # tests an agent member; also `If HasFlag("angry", 1)`, `If done`
//           Do LogMessage("I give up")        # calls the agent
//           MoveForward ForwardSpeed=1.5 Cross=Pit
//       Loop Count=2                          # endless without a count
//           UseSkill SkillSlot=Smash Range=WeaponRange()
//       Wait Seconds=0.5
//
// Also Not; Until, which repeats its child until it succeeds; RandomChild, which runs one of its children; and
// Parallel, which runs all of them until one ends.
// A property is the name of an enumeration's value, a number, true, false, a text (quoted if it contains spaces), or a
// field or method of the agent, read when the node starts.
#pragma once

#include "base/Delegate.h"
#include "base/OrderedMap.h"
#include "base/behaviour/Node.h"
#include "base/math/FP.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace base::behaviour {

class Tree;

// The source of tree files. The client installs its own, the ClientFileManager.
class FileManager {
public:
    static constexpr std::string_view Extension = ".tree";

    virtual ~FileManager() = default;
    // A file is released before it is opened again.
    virtual std::optional<std::string> FileOpen(const std::string& filePath, std::string_view ext) = 0;
    virtual void FileClose(const std::string&, std::string_view, const std::string& /*content*/) {}
    virtual void FileRelease(const std::string&, std::string_view) {}
    virtual void ReleaseAll() {}
    // Returns the contents of all files in a folder. Supporting this and FileExist is optional.
    virtual std::vector<std::string> DirOpen(const std::string& /*folder*/, std::string_view /*ext*/) { return {}; }
    virtual bool FileExist(const std::string&, std::string_view) { return false; }

    static void Install(std::shared_ptr<FileManager> manager);
    static std::shared_ptr<FileManager> Installed();
};

class Workspace {
public:
    Workspace();
    ~Workspace();

    static Workspace& Current() { return Context::Local<Workspace>(); }

    Delegate<FP()> Clock;                                                              // seconds
    Delegate<int32_t(int32_t count)> Random;                                           // 0 to count - 1
    Delegate<void(const Agent& agent, std::string_view node, bool isEntering)> OnNode; // for the action log

    template <class... Nodes>
    void Register() {
        (types_.TryAdd(Nodes::Describe().name, &Nodes::Describe()), ...);
    }

    void Update();
    // Drops all loaded trees so that they are read again; running trees continue.
    void UnloadAllTrees() { trees_.Clear(); }
    // Ends all agents, and forgets the trees and their files.
    void Cleanup();

private:
    friend class Agent;

    std::shared_ptr<const Tree> Load(const std::string& name, const AgentClass& agent, bool force);
    std::shared_ptr<const Tree> Find(const std::string& name, const AgentClass& agent) const;
    void Remove(Agent* agent);

    OrderedMap<std::string_view, const NodeType*> types_;
    OrderedMap<std::string, std::shared_ptr<const Tree>> trees_; // by agent class and name
    std::vector<Agent*> agents_;                                 // null for an agent removed during an update
    bool isUpdating_ = false;
};

} // namespace base::behaviour
