/*
 * Checks how a lit node lights the nodes above it and when listeners hear of it. Changes are noted
 * as a name with + or -, so the expected strings give both the number and the order of the
 * notifications, from the lower node up to the root.
 */
#include "framework/reddot/RPath.h"
#include "framework/reddot/RedPointManager.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

TEST(RedPointManager, LightsAllAboveAnActiveNodeThatIsUnlocked) {
    RedPointManager dots;
    std::string changes;
    const RedPoint::ChangeAction note = [&](IRedPoint* point) {
        changes += point->Name() + (point->Active() ? "+ " : "- ");
    };
    dots.Subscribe(RPath::Mail, note);
    dots.Subscribe("", note);
    dots.Active(RPath::Mail_Important);
    dots.Active(RPath::Mail_Important);
    // Mail is already lit by its first child, so neither this call nor the repeated one before it
    // notifies anyone.
    dots.Active(RPath::Mail_Normal);
    EXPECT_EQ(std::exchange(changes, ""), "Mail+ root+ ");
    dots.InActive(RPath::Mail_Important);
    EXPECT_TRUE(dots.IsActive(RPath::Mail));
    // Locking darkens Mail and thereby the root, while the child below stays active. Unlocking
    // lights both again.
    dots.Lock(RPath::Mail);
    EXPECT_TRUE(dots.IsActive(RPath::Mail_Normal));
    dots.Unlock(RPath::Mail);
    dots.InActive(RPath::Mail_Normal);
    EXPECT_EQ(std::exchange(changes, ""), "Mail- root- Mail+ root+ Mail- root- ");

    EXPECT_EQ(dots.Search("Quest"), nullptr);
    EXPECT_FALSE(dots.Active("Quest", true));
    dots.Active(RPath::Activity_FestivalActivity_PersonalActivity_101);
    EXPECT_EQ(dots.Search("Activity/FestivalActivity")->Children().size(), 1u);
    // Only the Activity branch is lit now. It lies to the right of Mail, has no lit neighbour on
    // either side, and doesn't count itself.
    EXPECT_TRUE(dots.IsRightActive(RPath::Mail));
    EXPECT_FALSE(dots.IsLeftActive(RPath::Activity));
    EXPECT_FALSE(dots.IsRightActive(RPath::Activity));

    const base::Ref<RedPoint> kept = dots.Search("Activity/FestivalActivity");
    dots.Uninitialize();
    EXPECT_EQ(dots.Search(RPath::Activity), nullptr);
    kept->SetActive(false);
    kept->SetActive(true); // no longer affects its former ancestors
    EXPECT_FALSE(dots.IsActive(""));
}

TEST(RedPoint, ServesEveryoneWhenAListenerRemovesTheNode) {
    const auto root = base::Make<RedPoint>("root");
    int calls = 0;
    RedPoint* child = root->AddChild("child");
    // Removes the node while it is still going through its listeners. The second listener must be
    // called all the same, and the root must not stay lit by a child it no longer has.
    child->Subscribe([&](IRedPoint*) { root->RemoveChild("child"); });
    child->Subscribe([&](IRedPoint*) { calls++; });
    child->SetActive(true);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(root->Active());
    EXPECT_TRUE(root->Children().empty());
}

} // namespace
} // namespace framework
