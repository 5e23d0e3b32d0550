// The talent tree of one hero, with the card of the selected talent.
#pragma once

#include "client/features/heroes/talents/TalentSetData.h"
#include "client/ui/common/HostedModel.h"
#include "ui/Talent.h"

namespace platform::ui::Talent {

class UI_TalentSet : public UI_TalentSetBase {
public:
    Maybe<client::TalentNodeData> Data() const { return node_.Get(); }
    void Refresh(client::TalentNodeData* node);
    void Selected(bool isSelected);
    void ActiveEffect();
    void UnloadEffect();

private:
    Ref<client::TalentNodeData> node_;
    client::HostedEffect bling_;
    client::HostedEffect glow_;
};

class UI_TalentTreeCom : public UI_TalentTreeComBase {
public:
    void InitAndRefresh(int32_t heroID);
    void OnClose() { UnloadAllEffect(); }
    void UnloadAllEffect();
    // The cell that shows the node, if it is in view.
    Maybe<UI_TalentSet> CellOf(const client::TalentNodeData& node) const;

protected:
    void OnConstruct() override;

private:
    void TalentTreeItemRenderer(int index, Element* item);
    void Select(client::TalentNodeData* node);
    void RefreshTalentNodeInfoPanel();
    void OnActivateBtnCall();
    void OnResetBtnCall();
    void OnReceivedActivateTalent(int32_t nodeID);

    int32_t heroID_ = 0;
    Ref<client::TalentSetData> set_;
    Ref<client::TalentNodeData> selected_; // null only for a tree without talents
};

// An entry of the list of heroes.
class UI_HeroItem : public UI_HeroItemBase {
public:
    void Refresh(int32_t heroID, bool isSelected);
};

} // namespace platform::ui::Talent
