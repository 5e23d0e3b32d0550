/*
 * Pages through the available levels of one element region and starts the fight on the level
 * shown. Refresh loads the region's config first, because the text, the level list and the
 * starting page are all read through it. After that Turn moves curPage_ and RefreshAll redraws
 * from it. Both callers of RefreshAll first bring curPage_ inside the list, or to 0 when the list
 * is empty.
 */
#include "client/features/adventure/challenge/views/ElementRegionItems.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/ElementRegionController.h"
#include "client/features/adventure/map/views/LevelStart.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ElementRegionDefine.h"
#include "config/records/ModeDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::ZoneElementRegion {

using namespace client;

COMPONENT(UI_ElementLevelItem)
COMPONENT(UI_ElementRegionInfo)

void UI_ElementLevelItem::Refresh(client::LevelData* level) {
    LevelData = level;
}

void UI_ElementRegionInfo::OnConstruct() {
    UI_ElementRegionInfoBase::OnConstruct();
    m_BtnPrev->OnClick().Set(Bind(this, [this] { Turn(-1); }));
    m_BtnNext->OnClick().Set(Bind(this, [this] { Turn(1); }));
    m_BtnGo->OnClick().Set(Bind(this, [this] {
        // With an empty list curPage_ is still 0, and at() would throw.
        if (!levelDataList_.empty())
            ElementRegionController::Instance().RequestStartFight(levelDataList_.at(curPage_)->ID());
    }));
}

void UI_ElementRegionInfo::Dispose() {
    // The switches call back into this component and its bubble, so they end before the base is
    // disposed.
    infoSwitch_.End();
    UI_ElementRegionInfoBase::Dispose();
}

void UI_ElementRegionInfo::Refresh(int32_t elementRegionID) {
    elementRegionCfg_ = battle::ConfigData().GetElementRegionByID(elementRegionID);
    // An unknown ID stops here, before anything reads the config; the level list and the page stay
    // as they were.
    if (!elementRegionCfg_) return;
    RefreshDesc();
    InitLevels();
    LocateDefault();
}

void UI_ElementRegionInfo::InitLevels() {
    const ElementRegionController& regions = ElementRegionController::Instance();
    levelDataList_ = regions.GetLevelDataByElementRegionID(elementRegionCfg_->ID);
    // Unavailable levels leave the list, so the pager cannot stop on one.
    std::erase_if(levelDataList_, [&](const Ref<client::LevelData>& level) {
        return !regions.IsLevelAvailable(elementRegionCfg_->ID, level->ID());
    });
}

void UI_ElementRegionInfo::LocateDefault() {
    const int32_t recorded = ElementRegionController::Instance().GetElementRegionInitLevel(elementRegionCfg_->ID);
    // With levels 11, 12 and 14 and 14 recorded, the page is 2. A recorded level that is not in
    // the filtered list gives page 0.
    const auto page = std::ranges::find(levelDataList_, recorded, [](const auto& level) { return level->ID(); });
    curPage_ = page == levelDataList_.end() ? 0 : static_cast<int>(page - levelDataList_.begin());
    RefreshAll();
}

void UI_ElementRegionInfo::Turn(int step) {
    // With three levels the range is 0 to 2, so a step past either end stays put. The inner max
    // keeps the upper bound at 0 for an empty list, since clamp needs it to be no lower than the
    // lower bound.
    curPage_ = std::clamp(curPage_ + step, 0, std::max(0, static_cast<int>(std::ssize(levelDataList_)) - 1));
    RefreshAll();
}

void UI_ElementRegionInfo::RefreshAll() {
    m_BtnPrev->SetVisible(curPage_ > 0);
    m_BtnNext->SetVisible(curPage_ + 1 < std::ssize(levelDataList_));
    m_BtnGo->SetEnabled(!levelDataList_.empty());
    // Without levels the buttons above are already hidden or disabled, and there is no level to
    // read for the rest.
    if (levelDataList_.empty()) return;
    const client::LevelData& level = *levelDataList_.at(curPage_);
    const auto mode = level.FirstModeDefine();
    m_TxtLevelName->m_TxtLevelName->SetText(level.Name());
    m_TxtLevelName->m_TxtModeName->SetText(mode ? LocalizedStr(mode->NameText) : std::string());
    UiToolkitExtension::Set(m_BtnGo->m_TxtEnergyCost, level.ActualEnergyCost());
    RefreshRewardList(level);
}

void UI_ElementRegionInfo::RefreshRewardList(const client::LevelData& level) {
    std::vector<LevelStart::Reward> rewards;
    LevelStart::AddRewards(rewards, level.ProgressQuestID());
    m_ListReward->ScrollPane()->SetClickWhileScrolling(true);
    FillList<UI_ComElementReward>(
        m_ListReward, rewards, [](UI_ComElementReward& row, const LevelStart::Reward& reward) {
            GeneralStuffShow::RefreshAsReward(row.m_RewardItem, reward.Stuff, {.isReceived = reward.IsRewarded});
            row.m_TxtTitle->SetText(reward.Quest->Desc());
        });
    // The same list serves each level, so a new page must not keep the scroll position of the last
    // one.
    m_ListReward->ScrollToView(0);
}

void UI_ElementRegionInfo::RefreshDesc() {
    // The fill below adds a switch for its row, so the earlier ones end first instead of piling
    // up.
    infoSwitch_.End();
    // An array of one, so that the single description can go through FillList.
    const config::ElementRegionDefine* regions[] = {elementRegionCfg_.Get()};
    FillList<UI_ComElementRegionDesc>(
        m_ListDesc, regions, [this](UI_ComElementRegionDesc& row, const config::ElementRegionDefine* region) {
            row.m_TxtDescText->SetText(LocalizedStr(region->DecText));
            row.m_TxtSpecialDecText->SetText(LocalizedStr(region->SpecialDecText));
            Element* button = row.m_BtnSpecialInfo;
            infoSwitch_.Add(SwitchManager::Instance().Add(button, [this, button](bool isOn) {
                m_SpecialInfoBubble->SetVisible(isOn);
                // With a button 40 wide and 30 high and a bubble 200 wide, the point is (-160, 30)
                // from the button, converted to this component's coordinates.
                if (isOn) // its right edge below the button's
                    m_SpecialInfoBubble->SetPosition(
                        button->LocalTo(this, {button->Width() - m_SpecialInfoBubble->Width(), button->Height()}));
            }));
        });
}

} // namespace platform::ui::ZoneElementRegion
