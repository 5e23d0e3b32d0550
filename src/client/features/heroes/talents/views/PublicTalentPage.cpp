/*
 * Shows the shared talent tree as a scrolling list of talent lines, level lines and empty lines,
 * with a card for the selected talent and a background that marks progress. The controller's line
 * data is the single source: the index of a list item is its index there, counted from the top. A
 * tap selects a node and opens the card; its buttons request an activation or open the reset
 * preview. After an activation the page redraws the list, moves the background, closes the card
 * and plays the cell's effect. The card and the background lie outside the list, so PlaceOverlays
 * moves them with every scroll.
 */
#include "client/features/heroes/talents/views/PublicTalentPage.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/heroes/talents/TalentEvents.h"
#include "client/features/heroes/talents/views/ResetPreviewBox.h"
#include "client/features/heroes/talents/views/TalentCell.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/items/topbar/views/TopBar.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/ViewCmd.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace platform::ui::PublicTalent {

using client::ActivateState;
using client::PublicTalentController;
using client::PublicTalentLineData;
using client::SelectPage;
using client::TalentNodeData;
using config::MessageType;

COMPONENT(UI_TalentSet)
COMPONENT(UI_TalentLine)
COMPONENT(UI_CharacterLvLimit)
COMPONENT(UI_PublicTalentMain)

namespace {

const std::vector<PublicTalentLineData>& Lines() {
    return PublicTalentController::Instance().LineDataList();
}

int32_t CharacterLv() {
    return client::CharacterController::Instance().CharacterLv();
}

// The heights of the three kinds of lines are part of their designs.
struct LineHeights {
    // The heights are read from a sample of each component, so a change of design needs no change
    // here.
    float talent = Package::Create<UI_TalentLine>()->Height();
    float level = Package::Create<UI_CharacterLvLimit>()->Height();
    float empty = Package::Create("PublicTalent", "EmptyLine")->Height();

    // IsEmpty is tested first, in the same order as in LineProvider, so that the height belongs to
    // the component that is shown.
    float Of(const PublicTalentLineData& line) const { return line.IsEmpty ? empty : line.IsLvLine() ? level : talent; }
    static const LineHeights& Get() {
        // The samples are created once, at the first use, and the numbers are kept from then on.
        static const LineHeights heights;
        return heights;
    }
};

// Empty for a talent that is active or can be activated.
std::string MissingFor(const TalentNodeData& node) {
    constexpr int32_t NeedsLevelText = 46191;
    constexpr int32_t NeedsTalentText = 46192;
    if (node.ActivateState() == ActivateState::Activated || node.ActivateState() == ActivateState::CanActivate)
        return {};
    // If both the level and a prerequisite are missing, only the level is named.
    return CharacterLv() < node.NeedLv() ? framework::LocalizedFormatStr(NeedsLevelText, node.NeedLv())
                                         : framework::LocalizedStr(NeedsTalentText);
}

// Searches from the top line down and skips empty cells, so the first match is the highest one.
// Returns -1 if nothing matches; callers must handle that before using it as an index.
template <class Match>
int32_t FindLine(Match match) {
    const auto found = std::ranges::find_if(Lines(), [&](const PublicTalentLineData& line) {
        return std::ranges::any_of(line.Nodes, [&](const auto& node) { return !node->IsEmpty() && match(*node); });
    });
    return found == Lines().end() ? -1 : static_cast<int32_t>(found - Lines().begin());
}

} // namespace

// --- cells and lines

void UI_TalentSet::Refresh(TalentNodeData* node) {
    // The virtual list reuses its cells, so an effect left from the previous node would otherwise
    // show on another talent.
    if (node != node_.Get()) UnloadEffect();
    node_ = node;
    const auto lines = node ? client::TalentLinesOf(*node) : std::array<client::TalentLine, 4>();
    client::DrawTalent(*this, node);
    // The line down to another level passes the level line between them.
    const bool isLong = lines[static_cast<size_t>(client::LineDirection::Down)].CrossesLevel;
    // With a level line of 60 and a line of 120, the scale is 1.5, so the line covers both
    // heights. The scale goes back to 1 in the other case because the cell may have been stretched
    // for an earlier node.
    const float scale = isLong ? 1 + LineHeights::Get().level / m_line3->Height() : 1;
    m_line3->SetScale(1, scale);
    m_cross->m_Down->SetScale(1, scale);
    if (!node || node->IsEmpty()) return;
    // Page 1 is for activated talents and page 2 for those that can be activated and paid for. A
    // talent that is open but too expensive shows page 0, like a closed one.
    SelectPage(m_ctrlActivated, node->ActivateState() == ActivateState::Activated ? 1 : node->CanActivateNow() ? 2 : 0);
}

void UI_TalentSet::ActiveEffect() {
    bling_.Play(m_fx, "UEF_Bling_00", 0.9f);
    m_activateAni->Play();
    m_ShowSound->Play();
}

void UI_TalentLine::Refresh(const PublicTalentLineData& line) {
    const Maybe<UI_TalentSet> cells[] = {m_TalentSet1, m_TalentSet2, m_TalentSet3};
    for (int32_t x = 1; x <= TalentNodeData::Columns; x++) {
        // Looks nodes up by column, as a line need not hold all three; a missing one clears its
        // cell.
        const auto node = std::ranges::find(line.Nodes, x, [](const auto& each) { return each->X; });
        cells[x - 1]->Refresh(node == line.Nodes.end() ? nullptr : node->Get());
    }
}

void UI_TalentLine::UnloadAllEffect() {
    for (const auto& cell : {m_TalentSet1, m_TalentSet2, m_TalentSet3}) cell->UnloadEffect();
}

Maybe<UI_TalentSet> UI_TalentLine::GetTalentSetByID(int32_t nodeID) const {
    for (const auto& cell : {m_TalentSet1, m_TalentSet2, m_TalentSet3})
        if (cell->Data() && cell->Data()->ID == nodeID) return cell;
    return nullptr;
}

// Compares with the current account level at each draw, so a level gained since then shows only
// after the list is refreshed.
void UI_CharacterLvLimit::Refresh(const PublicTalentLineData& line) {
    client::UiToolkitExtension::Refresh(m_TxtLv, line.CharacterLv);
    SelectPage(m_CtrlState, CharacterLv() >= line.CharacterLv);
    SelectPage(m_CtrlIsCurrentLv, CharacterLv() == line.CharacterLv);
    m_line3->SetScale(1, line.LineScale);
}

// --- the page

void UI_PublicTalentMain::Init() {
    // Only lines near the view have items, so code that needs a certain line must go by its index
    // and expect that it has no item.
    m_List->SetVirtual();
    m_List->SetItemProvider(Bind<&UI_PublicTalentMain::LineProvider>(this));
    m_List->SetItemRenderer(Bind<&UI_PublicTalentMain::OnLineRenderer>(this));
    // Leaves the items at the heights of their designs, which TopOfLine adds up.
    m_List->SetItemMeasurer([](int, Element*) {});
    m_List->OnClickItem().Set(Bind<&UI_PublicTalentMain::OnClickLine>(this));
    // Without this the card and the background would stay in place while the talents move beneath
    // them.
    m_List->OnScroll().Set(Bind<&UI_PublicTalentMain::PlaceOverlays>(this));
    m_TalentInfo->m_BtnActivate->OnClick().Set(Bind<&UI_PublicTalentMain::OnActivateBtnCall>(this));
    m_TalentInfo->m_BtnReset->OnClick().Set(Bind<&UI_PublicTalentMain::OnResetBtnCall>(this));
    // These also run when the index goes back to 0, which PointGuideAt ignores.
    m_CtrlGuidetanlent->OnChanged().Set(
        Bind(this, [this] { PointGuideAt(*m_CtrlGuidetanlent, *m_Guidetanlent, false); }));
    m_CtrlGuideBigtanlent->OnChanged().Set(
        Bind(this, [this] { PointGuideAt(*m_CtrlGuideBigtanlent, *m_GuideBigtanlent, true); }));
    // A changed token can make a cost affordable or not, which changes the page of the cells.
    events_.Add(framework::EventDispatcher::Listen(framework::EventDef::OnTokenChanged,
                                                   Bind(this, [this](auto&&...) { redraw_.Request(); })));
}

void UI_PublicTalentMain::UnInit() {
    events_.End();
    m_List->OnScroll().Clear();
    m_List->OnClickItem().Clear();
}

void UI_PublicTalentMain::OnShow() {
    // The number of lines must be set before the list can scroll to one of them.
    RefreshList();
    LocateScrollPosition();
}

void UI_PublicTalentMain::OnHide() {
    // Only lines that are children of the list at this moment can hold a running effect on screen.
    for (const Ref<Element>& child : m_List->Children())
        if (auto* line = dynamic_cast<UI_TalentLine*>(child.Get())) line->UnloadAllEffect();
    Unselected();
    LocateScrollPosition();
    // Ends the tutorial marks, so that HasTalentNodeGuide doesn't hold when the page is shown
    // again.
    m_CtrlGuidetanlent->SetSelectedIndex(0);
    m_CtrlGuideBigtanlent->SetSelectedIndex(0);
}

void UI_PublicTalentMain::OnPageEntered(client::HallNavItem) {
    RefreshTopBar();
    RefreshList();
    LocateScrollPosition();
}

void UI_PublicTalentMain::OnCmd(const framework::ViewCmd& cmd) {
    if (cmd.Cmd != framework::UICMD::RefreshPublicTalent) return;
    Unselected();
    OnShow();
}

void UI_PublicTalentMain::OnModelChangedEvent(const framework::ModelEventArgs& args) {
    // Fodder pays for some talents, so the cells that can be afforded may differ now.
    if (args.EventID == framework::ModelEvent::OnFodderChanged) redraw_.Request();
}

// The URL chosen here decides the type of the item, which OnLineRenderer finds out again by its
// casts.
std::string UI_PublicTalentMain::LineProvider(int index) const {
    const PublicTalentLineData& line = Lines()[static_cast<size_t>(index)];
    return line.IsEmpty      ? Package::ItemUrl("PublicTalent", "EmptyLine")
           : line.IsLvLine() ? std::string(UI_CharacterLvLimit::URL)
                             : std::string(UI_TalentLine::URL);
}

void UI_PublicTalentMain::OnLineRenderer(int index, Element* item) {
    const PublicTalentLineData& line = Lines()[static_cast<size_t>(index)];
    // An empty line fits neither cast and has nothing to fill in.
    if (auto* level = dynamic_cast<UI_CharacterLvLimit*>(item)) level->Refresh(line);
    if (auto* talents = dynamic_cast<UI_TalentLine*>(item)) talents->Refresh(line);
}

void UI_PublicTalentMain::RefreshList() {
    m_List->SetNumItems(static_cast<int>(Lines().size()));
}

// Gems, gold and what the first talents cost.
void UI_PublicTalentMain::RefreshTopBar() {
    const auto hall = client::HallView::Current();
    const auto talents = PublicTalentController::Instance().TalentSetData();
    if (!hall) return base::EngineLog::Error("HallView界面找不到");
    client::StuffData::Stuffs stuffs;
    if (talents) {
        // The first node in row order that costs fodder outside the first column supplies the
        // extra entry. Without one the bar holds only gems and gold.
        const auto costsFodder = [](const TalentNodeData* node) { return node->X != 1 && node->IsCostFodder(); };
        const auto node = std::ranges::find_if(talents->NodeDataList(), costsFodder);
        if (node != talents->NodeDataList().end()) stuffs.emplace_back((*node)->CostStuff());
    }
    for (const config::Token token : {config::Token::Gem, config::Token::Gold})
        stuffs.emplace_back(client::StuffFactory::GenerateToken(token, 0));
    hall->GetTopBar()->InitBar(std::move(stuffs), false);
    hall->GetTopBar()->SetSettingVisible(false);
    hall->GetTopBar()->SetResetVisible(true);
}

// --- scrolling

void UI_PublicTalentMain::LocateScrollPosition() {
    if (Lines().empty()) return;
    const int32_t highest = FindLine([](const TalentNodeData& node) { return node.IsActivatedTalent(); });
    // With nothing activated yet the view starts at the bottom, where the tree begins.
    const int32_t line = highest >= 0 ? highest : static_cast<int32_t>(Lines().size()) - 1;
    m_List->ScrollToMiddleView(std::max(line - 2, 0));
    RefreshProgressBg(false);
}

float UI_PublicTalentMain::TopOfLine(int32_t line) const {
    float top = 0;
    for (int32_t i = 0; i < line; i++) top += LineHeights::Get().Of(Lines()[static_cast<size_t>(i)]);
    return top;
}

// The dawn rises to the highest activated talent that the account level still reaches, and half way into a level line
// above it.
void UI_PublicTalentMain::RefreshProgressBg(bool isAnimated) {
    // An empty line, a level line above the account level or a talent that needs more stops the
    // climb.
    const auto closes = [level = CharacterLv()](const PublicTalentLineData& line) {
        return line.IsEmpty || line.CharacterLv > level || std::ranges::any_of(line.Nodes, [level](const auto& node) {
                   return !node->IsEmpty() && node->NeedLv() > level;
               });
    };
    // Starts below the last line, which stands for no progress, and climbs until a line closes.
    // Lines without an activated talent are passed but don't move the mark.
    int32_t reached = static_cast<int32_t>(Lines().size());
    for (int32_t i = reached - 1; i >= 0 && !closes(Lines()[static_cast<size_t>(i)]); i--)
        if (std::ranges::any_of(Lines()[static_cast<size_t>(i)].Nodes, &TalentNodeData::IsActivatedTalent,
                                [](const auto& node) -> const TalentNodeData& { return *node; }))
            reached = i;
    progressPosY_ = TopOfLine(reached);
    if (reached > 0 && reached < static_cast<int32_t>(Lines().size()) &&
        Lines()[static_cast<size_t>(reached) - 1].IsLvLine())
        progressPosY_ -= LineHeights::Get().level / 2;
    // The old place must be read first, as PlaceOverlays puts the background straight at its new
    // one.
    const float from = m_ProgressBg->Y();
    PlaceOverlays();
    if (!isAnimated) return;
    // From 300 to 200, a share of 0.5 gives 250. The animation is kept in events_, so UnInit ends
    // it before the page goes away.
    events_.Add(Root::Inst().Animate(
        0.2f, [this, from, to = m_ProgressBg->Y()](float share) { m_ProgressBg->SetY(from + (to - from) * share); }));
}

void UI_PublicTalentMain::PlaceOverlays() {
    constexpr float HighestProgress = -175;
    // The stored positions count from the top of the list's content, so the current offset has to
    // be added each time.
    const float content = m_List->Y() + m_List->ContentOffset().y;
    m_TalentInfo->SetY(content + infoPosY_);
    m_ProgressBg->SetY(std::max(content + progressPosY_, HighestProgress));
}

// --- the selected talent

// Any tap that isn't on another talent closes the card.
void UI_PublicTalentMain::OnClickLine(EventContext& context) {
    // Empty cells and other elements are passed over, so a tap on them ends at the last line and
    // closes the card. A second tap on the selected talent closes it too.
    for (const Ref<Element>& element : context.Path()) {
        auto* cell = dynamic_cast<UI_TalentSet*>(element.Get());
        if (!cell || !cell->Data() || cell->Data()->IsEmpty()) continue;
        const bool isShown = m_CtrlShowInfo->SelectedIndex() == 1 && cell->Data().Get() == selected_.Get();
        return isShown ? Unselected() : ShowTalentInfo(*cell);
    }
    Unselected();
}

void UI_PublicTalentMain::ShowTalentInfo(UI_TalentSet& cell) {
    constexpr float Overlap = 55;
    selected_ = cell.Data().Get();
    m_CtrlShowInfo->SetSelectedIndex(1);
    const Vector2 corner = RootToLocal(cell.LocalToRoot());
    // With a page of 1000, a card of 400 and a corner at 700, the card would start at 645 and is
    // moved back to 600 to stay inside.
    m_TalentInfo->SetX(std::clamp(corner.x - Overlap, 0.0f, Width() - m_TalentInfo->Width()));
    // Takes the list's place and offset out again, which PlaceOverlays adds. With a corner at 600
    // and a card of 300, the card spans 355 to 655 and covers 55 of the cell.
    infoPosY_ = corner.y - m_TalentInfo->Height() + Overlap - m_List->Y() - m_List->ContentOffset().y;
    RefreshTalentInfo();
    PlaceOverlays();
    const int32_t line = FindLine([&](const TalentNodeData& node) { return node.ID == selected_->ID; });
    // A card that rises above the list needs the talent moved down, so its line is brought towards
    // the middle. Otherwise it is enough that the line above it is visible.
    if (m_TalentInfo->Y() < m_List->Y())
        m_List->ScrollToMiddleView(std::max(line - 1, 0), true);
    else
        m_List->ScrollToView(std::max(line - 1, 0), true);
    client::TalentController::Instance().AddViewTalentInfoCount();
    // Tells the tutorial that the card is open, as its next mark may lie on the card.
    if (HasTalentNodeGuide()) TriggerUIChanged();
}

void UI_PublicTalentMain::RefreshTalentInfo() {
    // Needs a selected talent; ShowTalentInfo sets it before the call.
    const TalentNodeData& node = *selected_;
    // Page 1 goes with a talent that can be activated, page 2 with an activated one that cost
    // fodder and so can be reset. The rest get page 0.
    SelectPage(m_TalentInfo->m_CtrlState, node.ActivateState() == ActivateState::CanActivate ? 1
                                          : node.IsActivatedTalent() && node.IsCostFodder()  ? 2
                                                                                             : 0);
    // Pages count from 0, so a size of 1 selects page 0.
    SelectPage(m_TalentInfo->m_CtrlSize, static_cast<int32_t>(node.Size()) - 1);
    client::UiToolkitExtension::Set(m_TalentInfo->m_TxtName, node.Name());
    const std::string missing = MissingFor(node);
    client::UiToolkitExtension::Set(m_TalentInfo->m_TxtDesc, node.Desc() + (missing.empty() ? "" : "\n" + missing));
    const auto cost = node.CostStuff();
    // Without a cost there is nothing to write on the button, and the name and description are
    // already set.
    if (!cost) return;
    const auto button = m_TalentInfo->m_BtnActivate;
    button->m_LoaderIcon->SetUrl(cost->Icon(client::IconType::MediumIcon));
    client::UiToolkitExtension::RefreshValue(button->m_text, "point", client::UiFormatExtension::ToAbbr(cost->Num));
    SelectPage(button->m_CtrlCostEnough, node.CostStuffEnough());
}

void UI_PublicTalentMain::Unselected() {
    // The selection goes before the card closes, so whatever reacts to TriggerUIChanged finds no
    // selected talent.
    selected_ = nullptr;
    HideTalentInfo();
}

// Keeps selected_, unlike Unselected. A card that is already closed sends nothing, so repeated
// calls are harmless.
void UI_PublicTalentMain::HideTalentInfo() {
    if (m_CtrlShowInfo->SelectedIndex() == 0) return;
    m_CtrlShowInfo->SetSelectedIndex(0);
    // Asked after the card's page has changed, because a mark on the activate button counts only
    // while the card is open.
    if (!HasTalentNodeGuide()) TriggerUIChanged();
}

void UI_PublicTalentMain::OnActivateBtnCall() {
    const auto cost = selected_ ? selected_->CostStuff() : nullptr;
    if (!cost) return;
    // A missing cost ends in a tip and, if the goods have windows to jump to, the click handler
    // for them; no request is sent.
    if (!selected_->CostStuffEnough()) {
        client::MessageBoxView::ShowTips(MessageType::RequireStuffNotEnough, cost->Name());
        if (!cost->UIJumpWnds().empty()) client::GeneralStuffShow::GeneralClickCallBack(cost);
        return;
    }
    // The id is copied into the callback, since the player may select another talent or close the
    // card before the answer arrives.
    client::TalentController::Instance().RequestActivateTalent(
        PublicTalentController::Instance().TalentSetData(), selected_->ID, protocol::TalentType::PublicTalent, 0,
        Bind(this, [this, nodeID = selected_->ID] { OnReceivedActivateTalent(nodeID); }));
}

void UI_PublicTalentMain::OnReceivedActivateTalent(int32_t nodeID) {
    client::GuideManager::Trigger(client::GuideOccasion::ActivateTalent);
    RefreshList();
    // Must come before HideTalentInfo: with the card closed, a tutorial mark on its button no
    // longer counts, and the background would glide during the tutorial instead of jumping.
    RefreshProgressBg(!HasTalentNodeGuide());
    HideTalentInfo();
    const int32_t index = FindLine([nodeID](const TalentNodeData& node) { return node.ID == nodeID; });
    if (index < 0)
        return base::EngineLog::Error(
            base::Format("找不到激活的天赋点，无法表现动效, _selectedNodeData.ID: {0}", nodeID));
    // The line may be scrolled out of view and have no item; then the cast gives null and the
    // effect is left out. An existing item shows this line's nodes, so the cell is found by its
    // id.
    if (const auto* line = dynamic_cast<const UI_TalentLine*>(m_List->GetItem(index).Get()))
        line->GetTalentSetByID(nodeID)->ActiveEffect();
    TriggerUIChanged();
}

void UI_PublicTalentMain::OnResetBtnCall() {
    // The same conditions as for page 2 of the card; anything else is logged with the node's
    // state.
    if (selected_ && selected_->IsActivatedTalent() && selected_->IsCostFodder())
        return client::ResetPreviewBox::Show(*PublicTalentController::Instance().TalentSetData(), selected_->ID);
    base::EngineLog::Error(base::Format("无法被重置, nodeData: {0}, isCostFodder? {1}",
                                        selected_ ? selected_->ToString() : "",
                                        selected_ && selected_->IsCostFodder()));
}

// --- the tutorial

bool UI_PublicTalentMain::HasTalentNodeGuide() const {
    // The mark on the activate button is part of the card, so it counts only while the card is
    // shown.
    return m_CtrlGuidetanlent->SelectedIndex() == 1 || m_CtrlGuideBigtanlent->SelectedIndex() == 1 ||
           (m_CtrlShowInfo->SelectedIndex() == 1 && m_TalentInfo->m_CtrlGuideActivate->SelectedIndex() == 1);
}

// Points at the lowest talent that can be activated.
void UI_PublicTalentMain::PointGuideAt(Controller& page, Element& marker, bool skipsSmall) {
    if (page.SelectedIndex() == 0) return;
    // Line indices grow downwards, so counting down starts at the bottom of the tree. Within a
    // line the first fitting node wins.
    for (int32_t index = static_cast<int32_t>(Lines().size()) - 1; index >= 0; index--)
        for (const Ref<TalentNodeData>& node : Lines()[static_cast<size_t>(index)].Nodes) {
            if (node->IsEmpty() || node->ActivateState() != ActivateState::CanActivate) continue;
            if (skipsSmall && node->Size() == config::TalentSize::Small) continue;
            // The offset is measured from the middle column: in a list 800 wide, columns 1, 2 and
            // 3 give -200, 0 and 200.
            const float column = static_cast<float>(node->X - 2) * (m_List->Width() / 4);
            if (!guideMarker_.PointAt(m_List, &marker, index, {column, 0}))
                base::EngineLog::Error(base::Format("定位错误, lineIdx: {0}, nodeX: {1}", index, node->X));
            return;
        }
    base::EngineLog::Error("未找到合适的大节点");
}

void UI_PublicTalentMain::TriggerUIChanged() {
    // The command goes out before the tutorial is triggered, so views that listen to it are told
    // first.
    PublicTalentController::Instance().SendCmd(framework::UICMD::TalentActivated);
    client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
}

} // namespace platform::ui::PublicTalent
