/*
 * Checks the queue that plays shows one at a time. A listener writes + when a show begins, - when
 * it is taken back and | when a group is done, and keeps the ShowEnd with which a test finishes
 * the show. The whole order can so be compared as one string.
 */
#include "client/services/shows/ShowSystemRefactor.h"
#include "client/support/GameTest.h"

#include <map>

namespace client {

namespace {

struct NamedShow final : BaseShowData {
    explicit NamedShow(char name) : name(name) {}
    char name;
};
struct UnheardShow final : BaseShowData {};

struct ShowQueueTest : BeginnerTest {
    Ref<ShowDataGroup> Play(std::string_view names, int32_t priority = 1) {
        const auto group = Make<ShowDataGroup>(priority);
        for (const char name : names) group->Append(Make<NamedShow>(name).Get());
        group->AllShowsDone.Add([this](ShowDataGroup*) { log += "|"; });
        queue.Play(group);
        return group;
    }
    void OnShow(NamedShow& show, DataOperator op, const ShowEnd& end) {
        log += (op == DataOperator::Add ? "+" : "-") + std::string(1, show.name);
        if (show.name == '!') throw Exception("broken");
        if (op == DataOperator::Add)
            playing[show.name] = end;
        else
            playing.clear();
    }

    ShowSystemRefactor& queue = ShowSystemRefactor::Instance();
    std::string log;
    std::map<char, ShowEnd> playing;
    Subscription listening = queue.Subscribe<NamedShow>(Bind<&ShowQueueTest::OnShow>(this));
};

} // namespace

TEST_F(ShowQueueTest, GroupsPlayOneAfterAnotherByPriority) {
    Play("ab");
    Play("c");
    Play("d", 5);
    queue.PlayImmediately(Make<NamedShow>('x'));
    // Calling the end of a twice mustn't skip b. The immediate x joins the running group after b,
    // and d overtakes c by its priority.
    for (const char name : {'a', 'a', 'b', 'x', 'd', 'c'}) playing.at(name)();
    EXPECT_EQ(log, "+a+b+x|+d|+c|");
    EXPECT_EQ(queue.GroupCount(), 0);
}

TEST_F(ShowQueueTest, NothingBlocksTheQueue) {
    Play("a");
    Play("");
    queue.Play(Make<UnheardShow>());
    Play("!");
    Play("b");
    Play("c");
    // Letting go of the ShowEnd counts as ending the show. The empty group, the show without a
    // listener and the one whose listener throws then pass by themselves, up to b.
    playing['a'] = {}; // dropped without being called
    EXPECT_EQ(log, "+a||+!|+b");
    listening.Cancel();
    playing.at('b')();
    EXPECT_EQ(queue.GroupCount(), 0);
}

TEST_F(ShowQueueTest, StoppedGroupsDoNotReportThatTheyAreDone) {
    const Ref<ShowDataGroup> first = Play("ab");
    Play("c");
    Play("d");
    // Stopping the first group lets c begin; stopping all takes c back and drops d before it was
    // shown. No | may appear.
    queue.StopGroup(first);
    queue.StopAll();
    EXPECT_EQ(log, "+a+b-a-b-a-b+c-c");
    EXPECT_EQ(queue.GroupCount(), 0);
}

} // namespace client
