// Behaviour trees: the tree file format, the order in which nodes run, and nodes that end their own tree.
#include "base/EngineLog.h"
#include "base/behaviour/Workspace.h"

#include <gmock/gmock.h>

#include <map>

namespace game { // in a separate namespace, like the game's code
namespace {

using namespace base;
using behaviour::Agent;
using behaviour::FileManager;
using behaviour::Status;
using behaviour::Workspace;
using testing::HasSubstr;

// The order of the values counts, because trees compare sides with < and >: Own is 0 and Other is
// 1, so "side > Own" holds for a Fighter by default.
enum class Side : int32_t { Own, Other };
BASE_ENUM(Side, Own, Other)

std::string trace;

// The agent whose members the tree texts name. The defaults are part of the expectations: life 1,
// done false, name Ann and side Other appear in the traces and decide the conditions below.
class Fighter : public Agent {
public:
    FP life = 1;
    bool done = false;
    std::string name = "Ann";
    Side side = Side::Other;
    FP Range(int32_t level) const { return FP(1.5) * level; }
    // The flag contains a comma and a space, so it matches only if a quoted argument reaches the
    // method as one piece.
    bool HasFlag(const std::string& flag) const { return flag == "angry, at last"; }
    BEHAVIOUR_AGENT(Fighter, Agent, life, done, name, side, Range, HasFlag)
};

// Returns Running `Steps` times, then Success.
struct Step : behaviour::NodeOn<> {
    std::string Name;
    int32_t Steps = 0;
    BEHAVIOUR_NODE(Step, Name, Steps)
    void Enter() override {
        // Counting starts afresh on each entry, so a node that was cut off or is run again takes
        // its full number of steps.
        left_ = Steps;
        trace += "+" + Name;
    }
    // With Steps=1 the first call sees 1 and answers Running, the second sees 0 and answers
    // Success.
    Status Update() override { return left_-- > 0 ? Status::Running : Status::Success; }
    // Invalid stands for a node that was ended before it finished, which the trace shows as "!"
    // instead of "-".
    void Exit(Status status) override { trace += (status == Status::Invalid ? "!" : "-") + Name; }

private:
    int32_t left_ = 0;
};

// Runs only on a Fighter, since it reads agent->done. Its properties may be constants or members
// of the agent.
struct Aim : behaviour::NodeOn<Fighter> {
    FP Range;
    Side Target = Side::Own;
    std::string At;
    BEHAVIOUR_NODE(Aim, Range, Target, At)
    Status Update() override {
        trace += Format("{0} {1} {2};", Range, Target, At);
        // The bool becomes the status. As done is false by default, Aim fails, and the trees below
        // put it under Not so that their Sequence goes on.
        return agent->done;
    }
};
struct AimHigh : Aim {
    int32_t Height = 0;
    BEHAVIOUR_NODE_OF(AimHigh, Aim, Height)
    Status Update() override {
        trace += Format("{0} {1};", Range, Height);
        return true;
    }
};

// Runs whatever the test puts into `what`, in the middle of a tree's step. The function is shared
// by all Call nodes and has to be set before a tree reaches one.
struct Call : behaviour::NodeOn<> {
    static inline std::function<void(Agent&)> what;
    BEHAVIOUR_NODE(Call)
    Status Update() override {
        what(*agent);
        return true;
    }
    // A node whose function throws ends with another status than Success and leaves "!call".
    void Exit(Status status) override { trace += status == Status::Success ? "-call" : "!call"; }
};

// Serves tree files from memory. The keys are path and extension together, such as "main.tree".
struct Files : FileManager {
    std::map<std::string, std::string> texts;
    // The path that was handed out and not yet released. A file that isn't found leaves it empty,
    // so it needs no release.
    std::optional<std::string> open;

    std::optional<std::string> FileOpen(const std::string& path, std::string_view ext) override {
        EXPECT_FALSE(open) << "a file has to be released before the next is opened";
        const auto found = texts.find(path + std::string(ext));
        if (found == texts.end()) return std::nullopt;
        open = path;
        return found->second;
    }
    void FileRelease(const std::string&, std::string_view) override { open = std::nullopt; }
};

class Trees : public testing::Test {
protected:
    void SetUp() override {
        trace.clear();
        FileManager::Install(files_);
        // Time stands still unless a test changes now_.
        trees_.Clock = [this] { return now_; };
        // Picks the last child: with two children the answer is index 1.
        trees_.Random = [](int32_t count) { return count - 1; };
        trees_.Register<Step, Aim, AimHigh, Call>();
        log_ =
            EngineLog::Listen([this](const std::string& message, const std::string&, LogKind) { errors_ += message; });
        // Quiet mode and the installed file manager outlast a test, so TearDown has to undo both,
        // along with the listener.
        EngineLog::SetQuiet(true);
    }
    void TearDown() override {
        EngineLog::SetQuiet(false);
        EngineLog::Unlisten(log_);
        FileManager::Install(nullptr);
    }

    // Loads by force, because "main" may already be loaded from an earlier text. The result of
    // Load is not looked at, so a text that can't be read still gives an agent.
    Ref<Fighter> Run(const std::string& text) {
        files_->texts["main.tree"] = text;
        auto agent = Make<Fighter>();
        agent->Load("main", true);
        agent->SetCurrent("main");
        return agent;
    }
    // Returns the trace of the next step.
    std::string Next() {
        // Drops whatever was traced between steps, such as the end of nodes caused by a reset.
        trace.clear();
        trees_.Update();
        return trace;
    }

    std::shared_ptr<Files> files_ = std::make_shared<Files>();
    Context battle_;
    // Members are built in the order they are declared: the scope has to make battle_ current
    // before Workspace::Current() is asked below.
    const Context::Scope scope_{battle_};
    Workspace& trees_ = Workspace::Current();
    FP now_ = 0;
    std::string errors_;
    int log_ = 0;
};

TEST_F(Trees, GoOnWhereTheyAreAndBeginAgainAtTheEnd) {
    const auto agent = Run(R"(
# comments and blank lines are skipped
Selector
    Sequence
        Step Name=a
        Step Name=b Steps=1   # runs twice
        Not
            Step Name=c
        Step Name=never
    Sequence
        Loop Count=2
            Step Name=d
        Wait Seconds=0.5
        RandomChild
            Step Name=never
            Step Name=e
)");
    EXPECT_EQ(Next(), "+a-a+b");
    // b ends and c succeeds, so Not fails and with it the first Sequence. The Selector goes on to
    // the second one in the same step, where Loop does one round per step.
    EXPECT_EQ(Next(), "-b+c-c+d-d");
    // An inactive agent keeps its place: once active again, it goes on with the second round of
    // the loop.
    agent->SetActive(false);
    EXPECT_EQ(Next(), "");
    agent->SetActive(true);
    EXPECT_EQ(Next(), "+d-d");
    // Wait began at time 0 in the step before, so 0.25 is too early and 0.5 is just enough.
    now_ = 0.25;
    EXPECT_EQ(Next(), "");
    now_ = 0.5;
    EXPECT_EQ(Next(), "+e-e");
    EXPECT_EQ(Next(), "+a-a+b");
    // Without the reset the next step would go on with "-b" instead of beginning again at a.
    agent->ResetCurrent();
    EXPECT_EQ(Next(), "+a-a+b");
    EXPECT_EQ(errors_, "");
}

// Range(3) gives 1.5 * 3 = 4.5. The third Aim shows the defaults for what isn't set, and that a #
// within quotes begins no comment. An unknown property is reported, yet its node runs with the
// others; its line is 4 because the text begins with an empty line.
TEST_F(Trees, ReadPropertiesAsConstantsOrFromTheAgent) {
    const auto agent = Run(R"(
Sequence
    Not
        Aim Range=2.25 Target=Other At=Bob Colour=Red
    Not
        Aim Range=Range(3) Target=side At=name
    Not
        Aim At="a \"b\" # c"
    AimHigh Range=1 Height=-7
)");
    EXPECT_EQ(Next(), "2.25 Other Bob;4.5 Other Ann;0 Own a \"b\" # c;1 -7;");
    EXPECT_THAT(errors_, HasSubstr("line 4: Aim has no property Colour"));
}

TEST_F(Trees, CompareMembersOfTheAgent) {
    // With life 1, "life >= Range(1)" compares 1 with 1.5 and "Range(2) != 3" compares 3 with 3,
    // so both are false. In the last case both sides are false and therefore equal.
    const std::pair<const char*, bool> cases[] = {
        {"life < 1.5", true},        {"life < 1", false},
        {"life >= Range(1)", false}, {"Range(2) != 3", false},
        {"side == Other", true},     {"side > Own", true},
        {"name == \"Ann\"", true},   {"done", false},
        {"done == false", true},     {"HasFlag(\"angry, at last\")", true},
        {"LogMessage(hello)", true}, {"HasFlag(x) == done", true},
    };
    for (const auto& [condition, isTrue] : cases) {
        const auto agent = Run(std::string("If ") + condition);
        EXPECT_EQ(agent->ExecuteTree(), Status(isTrue)) << condition << errors_;
    }
}

TEST_F(Trees, StopWhereANodeEndsThem) {
    files_->texts["other.tree"] = "Step Name=other";
    const auto sequence = R"(
Sequence
    Step Name=a
    Call
    Step Name=b Steps=1
)";
    struct Case {
        const char* name;
        std::function<void(Agent&)> what;
        const char* thisStep;
        const char* nextStep;
    };
    // Call still exits with success when it ends its own tree, but b is no longer entered in that
    // step. Freezing differs: the step is finished first, so b begins and only the next step is
    // empty. A replacement runs from the next step on.
    const Case cases[] = {
        {"nothing", [](Agent&) {}, "+a-a-call+b", "-b"},
        {"reset", [](Agent& agent) { agent.ResetCurrent(); }, "+a-a-call", "+a-a-call"},
        {"unload", [](Agent& agent) { agent.Unload("main"); }, "+a-a-call", ""},
        {"destroy", [](Agent& agent) { agent.Destroy(); }, "+a-a-call", ""},
        {"freeze", [](Agent& agent) { agent.SetActive(false); }, "+a-a-call+b", ""},
        {"replace",
         [](Agent& agent) {
             agent.Unload("main");
             agent.Load("other");
             agent.SetCurrent("other");
             agent.ResetCurrent();
         },
         "+a-a-call", "+other-other"},
    };
    for (const Case& one : cases) {
        const auto agent = Run(sequence);
        Call::what = one.what;
        EXPECT_EQ(Next(), one.thisStep) << one.name;
        EXPECT_EQ(Next(), one.nextStep) << one.name;
        // Keeps this agent out of the traces of the next case.
        agent->Destroy();
    }
}

TEST_F(Trees, EndWhatRunsWithItsParentsChildrenFirst) {
    // Runs both children in each step and takes its status from the second, so it can finish while
    // the first is still running.
    struct Both : behaviour::Composite<> {
        BEHAVIOUR_NODE(Both)
        Status Update() override {
            RunChild(0);
            return RunChild(1);
        }
        void Exit(Status) override { trace += "-both"; }
    };
    trees_.Register<Both>();
    const auto text = R"(
Both
    Loop
        Step Name=a Steps=9
    Step Name=b Steps=1
)";
    const auto agent = Run(text);
    EXPECT_EQ(Next(), "+a+b");
    // b succeeds and so does Both, which cuts off a inside the Loop before Both itself exits.
    EXPECT_EQ(Next(), "-b!a-both");
    EXPECT_EQ(Next(), "+a+b");
    trace.clear();
    agent->Unload("main");
    // Children end before their parent, and the later child before the earlier one.
    EXPECT_EQ(trace, "!b!a-both");
    EXPECT_EQ(agent->ExecuteTree(), Status::Invalid);
}

TEST_F(Trees, GoOnAfterAnErrorAndWhenAgentsComeAndGo) {
    const auto first = Run("Call");
    const auto second = Run("Step Name=second");
    Call::what = [](Agent&) { throw InvalidOperationException("broken"); };
    // The error ends only the tree that threw; the second agent still gets its turn in the same
    // update.
    EXPECT_EQ(Next(), "!call+second-second");

    Ref<Fighter> made;
    // Changes the agents while they are being updated: the destroyed one no longer runs, and the
    // new one waits for the next update.
    Call::what = [&](Agent&) {
        second->Destroy();
        made = Run("Step Name=new");
    };
    EXPECT_EQ(Next(), "-call");
    Call::what = [](Agent&) {};
    EXPECT_EQ(Next(), "-call+new-new");
    trees_.Cleanup();
    EXPECT_EQ(Next(), "");
}

TEST_F(Trees, AreReadAgainByForceOnly) {
    const auto agent = Run("Step Name=old");
    files_->texts["main.tree"] = "Step Name=new";
    // Load succeeds without reading the file, as the tree is already there.
    EXPECT_TRUE(agent->Load("main"));
    EXPECT_EQ(Next(), "+old-old");
    EXPECT_TRUE(agent->Load("main", true));
    agent->SetCurrent("main");
    EXPECT_EQ(Next(), "+new-new");
    files_->texts["main.tree"] = "Oops";
    // A failed read leaves the former tree in place, so the agent can still run it.
    EXPECT_FALSE(agent->Load("main", true));
    agent->SetCurrent("main");
    EXPECT_EQ(Next(), "+new-new");
}

TEST_F(Trees, ThatCantBeReadLeaveAHarmlessAgent) {
    std::string deep;
    // Each line is indented one space more than the last, which nests 200 nodes.
    for (size_t i = 0; i < 200; i++) deep += std::string(i, ' ') + "Not\n";
    const std::pair<std::string, const char*> cases[] = {
        {"", "it has no node"},
        {"Sequence\n  Fly", "line 2: there is no node \"Fly\""},
        {"Sequence", "Sequence has nothing below it"},
        {"Not\n  Step\n  Step", "Not takes 1 nodes below it, not 2"},
        {"Step\nStep", "a second one"},
        {"Step\n  Step", "Step takes 0 nodes"},
        {"Step Steps=many", "\"many\" is no int"},
        {"Step Steps", "\"Steps\" has no value"},
        {"Step Name=\"a", "a text has no end"},
        {"Aim Range=name", "\"name\" is no FP"},
        {"Aim Range=HasFlag(a)", "HasFlag(a) answers no FP"},
        {"Aim Range=Range(1", "is no call that can be read"},
        {"If Range()", "a value is missing"},
        {"If HasFlag", "HasFlag is called with ()"},
        {"If Range(1)", "Range answers a FP, which is no condition"},
        {"If done < true", "no bool is less than another"},
        {"If life 1", "a comparison is missing before \"1\""},
        {"If luck == 1", "a Fighter has no member \"luck\""},
        {deep, "the tree is too large"},
    };
    for (const auto& [text, error] : cases) {
        errors_.clear();
        // A failed read would keep a former tree, so each case begins with none.
        trees_.UnloadAllTrees();
        const auto agent = Run(text);
        EXPECT_THAT(errors_, HasSubstr(error)) << text;
        EXPECT_EQ(agent->ExecuteTree(), Status::Invalid);
        // Has to do no harm to an agent without a tree.
        agent->ResetCurrent();
    }
    errors_.clear();
    EXPECT_FALSE(Make<Agent>()->Load("missing"));
    EXPECT_EQ(errors_, "There is no behaviour tree missing.");
    files_->texts["aim.tree"] = "Aim";
    // The text itself can be read; only the kind of agent is wrong.
    EXPECT_FALSE(Make<Agent>()->Load("aim"));
    EXPECT_THAT(errors_, HasSubstr("Aim runs on a Fighter, and this tree on a Agent"));
}

} // namespace
} // namespace game
