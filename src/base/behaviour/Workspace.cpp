#include "base/behaviour/Workspace.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/behaviour/Nodes.h"
#include "base/behaviour/Tree.h"
#include "base/behaviour/TreeFile.h"

#include <algorithm>

namespace base::behaviour {

void FileManager::Install(std::shared_ptr<FileManager> manager) {
    Context::Client().Get<std::shared_ptr<FileManager>>() = std::move(manager);
}

std::shared_ptr<FileManager> FileManager::Installed() {
    return Context::Client().Get<std::shared_ptr<FileManager>>();
}

Workspace::Workspace() {
    Register<Sequence, Selector, Parallel, RandomChild, Loop, Until, Not, Wait>();
}

// The context is being destroyed, so the nodes' Exit functions must not run.
Workspace::~Workspace() {
    for (Agent* agent : agents_) {
        agent->workspace_ = nullptr;
        agent->run_ = nullptr;
    }
}

void Workspace::Update() {
    struct Walk {
        explicit Walk(Workspace& workspace) : workspace(workspace) { workspace.isUpdating_ = true; }
        ~Walk() {
            workspace.isUpdating_ = false;
            std::erase(workspace.agents_, nullptr);
        }
        Workspace& workspace;
    };
    const Walk walk(*this);
    const size_t count = agents_.size(); // new agents start with the next update
    for (size_t i = 0; i < count; i++) {
        const Ref<Agent> agent = agents_[i];
        if (!agent || !agent->IsActive()) continue;
        try {
            agent->ExecuteTree();
        } catch (...) {
            EngineLog::CurrentException("The behaviour tree " + agent->TreeName());
        }
    }
}

void Workspace::Remove(Agent* agent) {
    const auto found = std::ranges::find(agents_, agent);
    if (found == agents_.end()) return;
    if (isUpdating_)
        *found = nullptr;
    else
        agents_.erase(found);
}

void Workspace::Cleanup() {
    const std::vector<Ref<Agent>> agents(agents_.begin(), agents_.end());
    for (const Ref<Agent>& agent : agents)
        if (agent) agent->Destroy();
    UnloadAllTrees();
    if (const auto files = FileManager::Installed()) files->ReleaseAll();
}

std::shared_ptr<const Tree> Workspace::Find(const std::string& name, const AgentClass& agent) const {
    return trees_.GetOr(std::string(agent.name) + ":" + name);
}

std::shared_ptr<const Tree> Workspace::Load(const std::string& name, const AgentClass& agent, bool force) {
    if (!force)
        if (auto known = Find(name, agent)) return known;
    const auto files = FileManager::Installed();
    const auto text = files ? files->FileOpen(name, FileManager::Extension) : std::nullopt;
    if (files) files->FileRelease(name, FileManager::Extension);
    if (!text) {
        EngineLog::Error("There is no behaviour tree " + name + ".");
        return nullptr;
    }
    try {
        return trees_[std::string(agent.name) + ":" + name] = ReadTree(name, *text, agent, types_);
    } catch (const FormatException& error) {
        EngineLog::Error(error.what());
        return nullptr;
    }
}

} // namespace base::behaviour
