/*
 * Offers command templates, collects the chosen ones in a text box and passes the whole text to
 * ConsoleController. A tap on a row goes through Insert, which appends, so several commands can be
 * gathered one per line and applied together. The button and the keyboard shortcut both end in
 * Apply. OnShow starts the updates that watch for the shortcut, and OnHide ends them.
 */
#include "client/debug/views/BattleConsoleView.h"

#include "client/app/Stages.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/GMInstructionConfig.h"
#include "client/run/ScopedPause.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UIFeelConfig.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/input/Input.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(BattleConsoleView)

namespace {

// The templates of the commands for the feel of lists come with the current values.
std::string FillTemplate(const std::string& text) {
    // The comparisons are exact down to the spaces: one two-value template has a space after its
    // comma, the other has none. A template spelled differently in the catalogue falls through and
    // is inserted with its placeholders.
    if (text == "pagingSensitive(value)") return Format("pagingSensitive({0})", UIFeelConfig::PagingSensitive());
    if (text == "pagingDuration(value)") return Format("pagingDuration({0})", UIFeelConfig::PagingDuration());
    if (text == "pageViewDragFeel(value1, value2)")
        return Format("pageViewDragFeel({0}, {1})", UIFeelConfig::PageQuickDragThreshold(),
                      UIFeelConfig::PageSlowMoveTolerance());
    if (text == "scrollDampingRate(value)") return Format("scrollDampingRate({0})", UIFeelConfig::ScrollDampingRate());
    if (text == "easeType(type)") return Format("easeType({0})", UIFeelConfig::EaseType);
    if (text == "customScrollSensitive(hValue,vValue)")
        return Format("customScrollSensitive({0},{1})", UIFeelConfig::HCustomScrollSensitive(),
                      UIFeelConfig::VCustomScrollSensitive());
    return text;
}

} // namespace

void BattleConsoleView::Show() {
    UIManager::Instance().Show<BattleConsoleView>();
}

void BattleConsoleView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_ConsoleWnd>();
    main_->m_input->SetMultiline(true);
    main_->m_btnApply->OnClick().Set(Bind<&BattleConsoleView::Apply>(this));
    main_->m_btnClear->OnClick().Set([this] {
        main_->m_input->Clear();
        main_->m_input->RequestFocus();
    });
    main_->m_btnClose->OnClick().Set(Bind<&BattleConsoleView::CloseSelf>(this));
}

void BattleConsoleView::OnShow() {
    main_->m_templates->SetVisible(true);
    // Done before the early returns, so that no rows of an earlier show remain when there is
    // nothing to list. In those cases the run is not paused here and the shortcut is not listened
    // for.
    main_->m_list->RemoveChildrenToPool();
    if (!IsInBattleStage()) return;
    const auto catalogue = ResLoaderManager::Instance().LoadConfigSync<GMInstructionConfig>("GMBattle");
    if (!catalogue) return;
    FillList<ui::BattleInside::UI_ConsoleItem>(
        main_->m_list, catalogue->Descriptions,
        [this](ui::BattleInside::UI_ConsoleItem& row, const GMDescription& command) {
            row.m_txtName->SetText(command.instruction);
            row.m_txtDesc->SetText(command.desc);
            // The handler owns a copy of the template, as it is called long after this function
            // has returned.
            row.OnClick().Set([this, text = command.template_] { Insert(text); });
        });
    main_->m_input->Clear();
    main_->m_input->RequestFocus();
    // The hold is handed to what belongs to the current show, so OnHide has no pause to end
    // itself.
    Shown().Add(ScopedPause::Hold());
    UpdateRunner::Instance().AddUpdate(this);
}

void BattleConsoleView::OnHide() {
    UpdateRunner::Instance().RemoveUpdate(this);
}

void BattleConsoleView::Update() {
    // Held for the modifier but down for Return, so that one press applies the text once.
    if (Input::IsKeyHeld(Key::LeftControl) && Input::IsKeyDown(Key::Return)) Apply();
}

void BattleConsoleView::Insert(const std::string& command) {
    const std::string& text = main_->m_input->Text();
    // A first command stands alone; later ones go on a new line, and the joined text is finished
    // before SetText replaces the old one.
    main_->m_input->SetText(text.empty() ? FillTemplate(command) : text + "\r\n" + FillTemplate(command));
    main_->m_input->RequestFocus();
}

void BattleConsoleView::Apply() {
    main_->m_input->RequestFocus(); // otherwise what is typed next would be the run's keys
    // A copy, so the commands can change the box while they run. The text is cleared only if
    // HandleAll succeeds; otherwise it stays to be corrected.
    const std::string text = main_->m_input->Text();
    if (!text.empty() && ConsoleController::Instance().HandleAll(text)) main_->m_input->Clear();
}

} // namespace client
