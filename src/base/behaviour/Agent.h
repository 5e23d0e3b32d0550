// The base of everything that runs a behaviour tree: a creature, a skill, a story.
//
//   class CreatureAgent : public behaviour::Agent {
//   public:
//       FP Life() const;
//       bool HasFlag(const std::string& name, int32_t count) const;
//       bool done = false;
//       BEHAVIOUR_AGENT(CreatureAgent, behaviour::Agent, Life, HasFlag, done)     the members that trees can use
//   };
//
//   agent->Load("ai/boss");          logs an error and returns false if there is no such tree
//   agent->SetCurrent("ai/boss");    Workspace::Update steps it from now on, while it is active
//
// A node may end, reset, replace or destroy its own tree, directly or indirectly. The step then stops: no further node
// starts, running nodes get their Exit, and then the request is carried out. All operations of an agent without a tree
// do nothing.
#pragma once

#include "base/Context.h"
#include "base/ForEach.h"
#include "base/behaviour/Operand.h"
#include "base/behaviour/Status.h"

#include <memory>
#include <optional>
#include <string>

namespace base::behaviour {

class Tree;
class TreeRun;
class Workspace;

class Agent : public ContextObject {
public:
    Agent();
    ~Agent() override;

    // Loads a tree unless it is loaded already; `force` reloads it.
    bool Load(const std::string& tree, bool force = false);
    // Replaces the running tree with a loaded one. An unknown tree leaves the agent without a tree.
    bool SetCurrent(const std::string& tree);
    // Restarts the current tree.
    void ResetCurrent();
    void Unload(const std::string& tree);
    // The agent is no longer updated.
    void Destroy();

    // An inactive agent is paused, and later continues where it stopped.
    void SetActive(bool isActive) { isActive_ = isActive; }
    bool IsActive() const { return isActive_; }
    // Returns the name of the current tree, or "".
    const std::string& TreeName() const;

    // Runs one step of the current tree. A finished tree restarts with the next step.
    virtual Status ExecuteTree();

    // Writes to the game's log; callable from trees.
    static void LogMessage(const std::string& message);

    static const AgentClass& Class();
    virtual const AgentClass& GetClass() const { return Class(); }

private:
    friend class Workspace;

    void Replace(std::shared_ptr<const Tree> next);

    Workspace* workspace_;
    std::unique_ptr<TreeRun> run_;
    std::optional<std::shared_ptr<const Tree>> next_; // requested while the tree was running
    bool isBusy_ = false;
    bool isActive_ = true;
};

} // namespace base::behaviour

#define BEHAVIOUR_MEMBER(member) base::behaviour::MakeMember<&AgentType::member>(#member),
#define BEHAVIOUR_AGENT(type, parent, ...) \
    static const base::behaviour::AgentClass& Class() { \
        using AgentType [[maybe_unused]] = type; \
        static const base::behaviour::AgentClass own = { \
            #type, &parent::Class(), {BASE_FOR_EACH(BEHAVIOUR_MEMBER, __VA_ARGS__)}}; \
        return own; \
    } \
    const base::behaviour::AgentClass& GetClass() const override { \
        return type::Class(); \
    }
