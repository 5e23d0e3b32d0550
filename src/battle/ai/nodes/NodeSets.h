// The nodes of the battle's trees, in addition to those that every tree has. They are registered when a battle starts.
// Their properties are documented in the files of this folder:
//
//   BuffNodes, ControlNodes, CreatureNodes, MemoryNodes, MovementNodes, SkillNodes, SparkNodes, TargetNodes
//   GuideActorNodes, GuideFlowNodes, GuideShowNodes                                             for stories and guides
#pragma once

namespace base::behaviour {
class Workspace;
}

namespace battle {

struct BattleRegister {
    static void RegisterAll();
};
struct GuideRegister {
    static void RegisterAll();
};

namespace nodes {

using base::behaviour::Workspace;

void RegisterBuffNodes(Workspace& trees);
void RegisterControlNodes(Workspace& trees);
void RegisterCreatureNodes(Workspace& trees);
void RegisterMemoryNodes(Workspace& trees);
void RegisterMovementNodes(Workspace& trees);
void RegisterSkillNodes(Workspace& trees);
void RegisterSparkNodes(Workspace& trees);
void RegisterTargetNodes(Workspace& trees);
void RegisterGuideActorNodes(Workspace& trees);
void RegisterGuideFlowNodes(Workspace& trees);
void RegisterGuideShowNodes(Workspace& trees);

} // namespace nodes
} // namespace battle
