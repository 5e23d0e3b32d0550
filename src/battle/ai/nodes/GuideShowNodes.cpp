// Nodes that present stories and guides: texts, pictures, sounds and the camera.
#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/shell/CommonDef.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/IGuideShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "engine/core/MathExtensions.h"
#include "engine/shell/GameTime.h"

#include <algorithm>

namespace battle::nodes {

namespace {

// The interfaces are fetched on each call and returned as references, so the shows must already
// exist when a node runs. The same applies to the two functions below.
ICameraShows& Camera() {
    return *Shows::GameShows()->CameraShows();
}
IComplexShows& Screen() {
    return *Shows::GameShows()->ComplexShows();
}
IGuideShows& Guide() {
    return *Shows::GameShows()->GuideShows();
}
// Null if nobody has the nickname; the nodes below decide what that means for them.
Maybe<BattleCreature> FirstActor(const std::string& nickName) {
    return GameSystemManager::Get<CreatureSubSystem>()->GetActorFirstlyMatched(nickName);
}
// Turns the text of a coord into a position in the world, in the same way for all nodes here.
FPVector3 PlaceOf(const std::string& coord) {
    return PlaceOnMap(BehaviourTreeUtil::ParseCoord(coord));
}

// Runs for the duration of the action that it started.
struct TimedNode : BattleNode {
protected:
    // Starts the action. It is called once from Enter, after the start time has been taken.
    virtual void Begin() = 0;
    // A function and not a field, because the derived nodes store their time under different
    // names, Duration or Time, which the trees use.
    virtual int32_t Milliseconds() const = 0;
    // The same time in the unit of the camera calls: 1500 milliseconds are 1.5.
    float Seconds() const { return static_cast<float>(Milliseconds()) / 1000; }

private:
    // Private, since derived nodes supply Begin and Milliseconds and leave the timing to this
    // class.
    void Enter() override {
        start_ = GameTime::Time();
        Begin();
    }
    Status Update() override {
        // Only the clock counts; the action itself is not asked whether it has finished. With a
        // time of 0, the first update already succeeds.
        return GameTime::Time() - start_ >= FP(Milliseconds()) / 1000 ? Status::Success : Status::Running;
    }
    FP start_;
};

// Camera.

struct CameraAdjustDistance : TimedNode {
    float DistanceScale = 1;
    int32_t Duration = 0;
    BEHAVIOUR_NODE(CameraAdjustDistance, DistanceScale, Duration)
    void Begin() override { Camera().AdjustDistance(DistanceScale, Seconds()); }
    int32_t Milliseconds() const override { return Duration; }
};
// Moves the camera to an actor and waits until the movement should be over.
struct CameraFocusOn : TimedNode {
    std::string NickName;
    int32_t Time = 0;
    BEHAVIOUR_NODE(CameraFocusOn, NickName, Time)
    void Begin() override {
        // If nobody has the nickname, the camera stays where it is, but the node still takes its
        // full Time, so the rhythm of the story is kept.
        if (const Maybe<BattleCreature> actor = FirstActor(NickName)) Camera().FocusOn(actor, Seconds(), true);
    }
    int32_t Milliseconds() const override { return Time; }
};
struct CameraFocusOnCell : TimedNode {
    std::string Coord;
    int32_t Time = 0;
    BEHAVIOUR_NODE(CameraFocusOnCell, Coord, Time)
    void Begin() override { Camera().FocusOn(PlaceOf(Coord), Seconds(), true); }
    int32_t Milliseconds() const override { return Time; }
};
// Gives the camera back to the battle after a story has moved it, and waits for the transition.
struct CameraResetToBattle : TimedNode {
    int32_t Duration = 0;
    BEHAVIOUR_NODE(CameraResetToBattle, Duration)
    void Begin() override { BehaviourTreeUtil::ResetCameraToBattle(Seconds()); }
    int32_t Milliseconds() const override { return Duration; }
};
struct CameraAnnulFollowing : BattleNode {
    BEHAVIOUR_NODE(CameraAnnulFollowing)
    Status Update() override {
        // Passing no target ends the following. CameraApplyFollowing sets a new one.
        Camera().SetFollowTarget(nullptr, false);
        return true;
    }
};
struct CameraApplyFollowing : BattleNode {
    std::string NickName;
    BEHAVIOUR_NODE(CameraApplyFollowing, NickName)
    Status Update() override {
        // If nobody has the nickname, the camera keeps its present target and the node succeeds
        // all the same.
        if (const Maybe<BattleCreature> actor = FirstActor(NickName)) Camera().SetFollowTarget(actor, false);
        return true;
    }
};
// Starts the shake and succeeds at once; a tree that should wait for its end needs another node
// for that.
struct CameraShake : BattleNode {
    int32_t ShakeID = 0;
    BEHAVIOUR_NODE(CameraShake, ShakeID)
    Status Update() override {
        Screen().CameraShake(ShakeID);
        return true;
    }
};

// Texts. These nodes wait until the player has read the text or made a choice.

struct ActorDialog : GuideNode {
    std::string NickName;
    std::string Coord; // position if there is no speaker
    ActorDialogUI UIType = ActorDialogUI::Talk_Normal;
    int32_t LocalizerID = 0;
    float Span = 0;
    float StayTime = 0;
    std::string FillImageName;
    bool DontCloseDialogPop = false; // keeps it open until the player chooses
    BEHAVIOUR_NODE(ActorDialog, NickName, Coord, UIType, LocalizerID, Span, StayTime, FillImageName, DontCloseDialogPop)
    void Enter() override {
        // Has to be reset before the sentence is shown. Otherwise the end of the previous sentence
        // would finish this node at once, and a reset afterwards could erase an end that was
        // already reported.
        agent->SetDialogSentenceEnd(false);
        // The speaker is null if nobody has the nickname, therefore the position is passed as
        // well.
        Guide().ShowDialogSentence(FirstActor(NickName), UIType, LocalizerID, Span, StayTime, FillImageName,
                                   PlaceOf(Coord), DontCloseDialogPop);
    }
    // The agent's flag is set from outside when the sentence is over; until then the node keeps
    // running.
    Status Update() override { return agent->GetDialogSentenceEnd() ? Status::Success : Status::Running; }
};

// Removes the zeros, which stand for no text.
std::vector<int32_t> TextsOf(std::initializer_list<int32_t> ids) {
    std::vector<int32_t> texts;
    // Keeps the order of the remaining texts and closes the gaps: 12, 0, 7, 0 becomes 12, 7.
    std::ranges::copy_if(ids, std::back_inserter(texts), [](int32_t id) { return id != 0; });
    return texts;
}

// Shows up to four texts as one narration and waits for its end. Unused places stay 0 and are left
// out.
struct NarrationUI : GuideNode {
    int32_t LocalizerID1 = 0;
    int32_t LocalizerID2 = 0;
    int32_t LocalizerID3 = 0;
    int32_t LocalizerID4 = 0;
    BEHAVIOUR_NODE(NarrationUI, LocalizerID1, LocalizerID2, LocalizerID3, LocalizerID4)
    void Enter() override {
        // Reset first, for the same reason as in ActorDialog: the end of an earlier narration must
        // not count for this one.
        agent->SetNarrationEnd(false);
        Screen().ShowNarrationUI(TextsOf({LocalizerID1, LocalizerID2, LocalizerID3, LocalizerID4}));
    }
    Status Update() override { return agent->IsNarrationEnded() ? Status::Success : Status::Running; }
};

// Offers up to four options and waits for the player. The chosen index stays with the agent after
// the node has ended, so that IsChoice can test it afterwards.
struct WaitChoice : GuideNode {
    int32_t Option1 = 0;
    int32_t Option2 = 0;
    int32_t Option3 = 0;
    int32_t Option4 = 0;
    BEHAVIOUR_NODE(WaitChoice, Option1, Option2, Option3, Option4)
    void Enter() override {
        // -1 means that nothing is chosen yet. It must be set before the options appear, or the
        // answer to an earlier question would be accepted.
        agent->SetChoiceIndex(-1);
        Guide().ShowChoice(TextsOf({Option1, Option2, Option3, Option4}));
    }
    // Indices start at 0, so the first option already ends the wait.
    Status Update() override { return agent->GetChoiceIndex() >= 0 ? Status::Success : Status::Running; }
};

struct SetTextPosition : BattleNode {
    std::string Coord;
    BEHAVIOUR_NODE(SetTextPosition, Coord)
    Status Update() override {
        // The text is placed by its ground position; the height is dropped.
        Guide().BindGuideTextPosition(XZToVector2(PlaceOf(Coord)));
        return true;
    }
};

// User interface.

struct OpenUI : BattleNode {
    // The same value has to be given to CloseUI later, because this node succeeds as soon as the
    // interface is opened and does not close it.
    UIType UI = UIType::Black;
    int32_t LocalizerID = 0;
    std::string ImgName;
    BEHAVIOUR_NODE(OpenUI, UI, LocalizerID, ImgName)
    Status Update() override {
        Screen().OpenUI(UI, LocalizerID, ImgName);
        return true;
    }
};
struct CloseUI : BattleNode {
    UIType UI = UIType::Black;
    BEHAVIOUR_NODE(CloseUI, UI)
    Status Update() override {
        Screen().CloseUI(UI);
        return true;
    }
};
// Sets the visibility of all three parts at once. Parts that a tree does not mention are shown,
// because the fields default to true; to keep something hidden, it has to be given as false again.
struct ShowBattleUI : BattleNode {
    bool ShowJoystick = true;
    bool ShowSpecialButton = true;
    bool ShowOtherUI = true;
    BEHAVIOUR_NODE(ShowBattleUI, ShowJoystick, ShowSpecialButton, ShowOtherUI)
    Status Update() override {
        Screen().ShowBattleUI(ShowJoystick, ShowSpecialButton, ShowOtherUI);
        return true;
    }
};
struct SwitchController : BattleNode {
    std::string UIPath;
    int32_t Index = 0;
    BEHAVIOUR_NODE(SwitchController, UIPath, Index)
    Status Update() override {
        Guide().ExecuteSwitchControl(Index, UIPath, {});
        return true;
    }
};
// Reports the tree by its name as finished. It neither stops the tree nor sets the agent's done
// flag, which is the task of End.
struct SendFinishMessage : BattleNode {
    BEHAVIOUR_NODE(SendFinishMessage)
    void Enter() override { Guide().FinishBehaviourTree(agent->TreeName()); }
};

// Sounds and time.

struct PlayMusic : BattleNode {
    std::string BGM;
    BEHAVIOUR_NODE(PlayMusic, BGM)
    Status Update() override {
        Screen().PlayBgMusic(BGM, true);
        return true;
    }
};
// Starts a sound and succeeds at once, so the story goes on while it plays.
struct PlaySound : BattleNode {
    std::string SoundName;
    BEHAVIOUR_NODE(PlaySound, SoundName)
    Status Update() override {
        Screen().PlaySound(SoundName, false, -1, 0);
        return true;
    }
};
// Starts the slow motion described by a curve. The node does not wait for it to end.
struct EnableBulletTime : BattleNode {
    int32_t CurveID = 0;
    BEHAVIOUR_NODE(EnableBulletTime, CurveID)
    Status Update() override {
        Screen().BulletTime(CurveID, BulletTimePriority::DONT_CARE);
        return true;
    }
};

} // namespace

// Makes the nodes above available to the trees; a new node has to be added here. TimedNode is left
// out, since it is only a base.
void RegisterGuideShowNodes(Workspace& trees) {
    trees
        .Register<CameraAdjustDistance, CameraFocusOn, CameraFocusOnCell, CameraResetToBattle, CameraAnnulFollowing,
                  CameraApplyFollowing, CameraShake, ActorDialog, NarrationUI, WaitChoice, SetTextPosition, OpenUI,
                  CloseUI, ShowBattleUI, SwitchController, SendFinishMessage, PlayMusic, PlaySound, EnableBulletTime>();
}

} // namespace battle::nodes
