// Loads arbitrary text as a behaviour tree: it must be rejected with an error, or give a tree that runs.
#include "base/Exceptions.h"
#include "base/behaviour/Nodes.h"
#include "base/behaviour/TreeFile.h"
#include "base/behaviour/Workspace.h"

using namespace base;
using namespace base::behaviour;

namespace {

// Offers the tree two properties and two methods with different argument types, so that text can
// refer to each of them.
class Fighter : public Agent {
public:
    FP life = 1;
    std::string name;
    FP Range(int32_t level) const { return FP(1.5) * level; }
    // A negative count becomes a huge unsigned number, so the answer is then false.
    bool HasFlag(const std::string& flag, int32_t count) const { return flag.size() > static_cast<size_t>(count); }
    BEHAVIOUR_AGENT(Fighter, Agent, life, name, Range, HasFlag)
};

// Has a parameter of each of three kinds: a fixed-point number, a text and an integer.
struct Aim : NodeOn<Fighter> {
    FP Range;
    std::string At;
    int32_t Count = 0;
    BEHAVIOUR_NODE(Aim, Range, At, Count)
};

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Built once and shared by the inputs that follow.
    static const NodeTypes types = {{"Sequence", &Sequence::Describe()},
                                    {"Selector", &Selector::Describe()},
                                    {"Loop", &Loop::Describe()},
                                    {"Not", &Not::Describe()},
                                    {"Aim", &Aim::Describe()}};
    Context battle;
    // The context must be current before the tree is read and run, and stays so until the run is
    // gone.
    const Context::Scope scope(battle);
    try {
        const auto tree = ReadTree("fuzz", {reinterpret_cast<const char*>(data), size}, Fighter::Class(), types);
        const auto agent = Make<Fighter>();
        // The run refers to the agent, so it is declared later and destroyed earlier. Only a
        // format error is an accepted refusal; other exceptions end the program.
        TreeRun run(tree, *agent, Workspace::Current());
        run.Step();
        run.Step();
        run.Abort();
    } catch (const FormatException&) {}
    return 0;
}
