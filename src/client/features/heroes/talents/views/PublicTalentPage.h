// The hall's page with the talent tree that all heroes share. It grows from the bottom up, and level lines part it.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/hall/home/views/HallPage.h"
#include "client/features/heroes/talents/PublicTalentModel.h"
#include "client/services/FrameBatch.h"
#include "client/ui/common/HostedModel.h"
#include "client/ui/common/ListMarker.h"
#include "ui/PublicTalent.h"

namespace platform::ui::PublicTalent {

// Data() hands out the node as a Maybe, so a cell that was cleared answers null and callers must
// check before they use it.
class UI_TalentSet : public UI_TalentSetBase {
public:
    Maybe<client::TalentNodeData> Data() const { return node_.Get(); }
    // Null clears the cell.
    void Refresh(client::TalentNodeData* node);
    void ActiveEffect();
    void UnloadEffect() { bling_.Clear(); }

private:
    Ref<client::TalentNodeData> node_;
    client::HostedEffect bling_;
};

class UI_TalentLine : public UI_TalentLineBase {
public:
    void Refresh(const client::PublicTalentLineData& line);
    void UnloadAllEffect();
    // Null if the line has no such talent.
    Maybe<UI_TalentSet> GetTalentSetByID(int32_t nodeID) const;
};

// Takes the same PublicTalentLineData as UI_TalentLine, so rows of both kinds can be fed from one
// sequence of lines.
class UI_CharacterLvLimit : public UI_CharacterLvLimitBase {
public:
    void Refresh(const client::PublicTalentLineData& line);
};

// One object is both the component and the hall's page. Its fields live as long as the object, not
// as long as one showing, so the selection and the two positions outlast OnHide unless a method
// resets them.
class UI_PublicTalentMain : public UI_PublicTalentMainBase, public client::HallPage {
public:
    void Init() override;
    void UnInit() override;
    void OnShow() override;
    void OnHide() override;
    void OnPageEntered(client::HallNavItem previous) override;
    // Leaving the page runs the same code as hiding it, so OnHide has to bear a second run if the
    // page is left first and hidden later.
    void OnPageLeft() override { OnHide(); }
    void OnCmd(const framework::ViewCmd& cmd) override;
    void OnModelChangedEvent(const framework::ModelEventArgs& args) override;

private:
    std::string LineProvider(int index) const;
    void OnLineRenderer(int index, Element* item);
    void RefreshTopBar();
    void RefreshList();
    void LocateScrollPosition();
    float TopOfLine(int32_t line) const;
    void RefreshProgressBg(bool isAnimated);
    void PlaceOverlays();

    void OnClickLine(EventContext& context);
    void ShowTalentInfo(UI_TalentSet& cell);
    void RefreshTalentInfo();
    void Unselected();
    void HideTalentInfo();
    void OnActivateBtnCall();
    void OnReceivedActivateTalent(int32_t nodeID);
    void OnResetBtnCall();

    bool HasTalentNodeGuide() const;
    void PointGuideAt(Controller& page, Element& marker, bool skipsSmall);
    void TriggerUIChanged();

    Ref<client::TalentNodeData> selected_;
    float infoPosY_ = 0; // within the list's content, as is the next
    float progressPosY_ = 0;
    client::ListMarker guideMarker_;
    // The callback captures the page itself, which holds because the batch is a member and goes
    // when the page goes.
    client::FrameBatch redraw_{[this] { RefreshList(); }};
    // Declared last and so destroyed first, while the fields above still exist.
    base::OwnerScope events_;
};

} // namespace platform::ui::PublicTalent
