/*
 * Fills the score panel of a competitive run and lets the player unfold its rows. Init gathers the
 * recorded figures and the fight hero's rates into a RunScore, which BreakScoreDown turns into
 * rows; rows_ then has AddRow build them, and ToggleRow answers taps on them. Controller pages are
 * chosen by casting enum values, so enums and pages have to stay in step. OnEffectFinished must be
 * set before Init, which hands it to the opening animation.
 */
#include "client/ui/battle/results/RacingScoreWnd.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/run/PlayerRecordController.h"
#include "client/ui/battle/LevelTitle.h"
#include "client/ui/battle/results/BalanceContext.h"
#include "client/ui/battle/results/ScoreBreakdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/Attribute.h"
#include "config/enums/Gameplay.h"
#include "config/records/LevelDefine.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleBalance {

COMPONENT(UI_RacingScoreWnd)

namespace {

constexpr float FoldSeconds = 0.1f;
constexpr int DoesNotCountPage = 3; // of m_ctrlIsTop, after those of SettlementScore::TopState

// Falls back to 1 if there is no such property. The rows subtract 1 from the rate, so that gives a
// bonus of 0%.
float FightHeroRate(config::Attribute attribute) {
    const int32_t heroID = client::HeroController::Instance().FightHeroID();
    const auto property = client::AttributeUtility::GetPropertyByAttribute(heroID, attribute);
    return property ? property->Value : 1;
}

// Turns the recorded death reduction negative, so that PerceptionRow can simply add it to the
// other parts.
client::RunScore ReadRunScore(const client::SettlementScore& bonus) {
    const client::PlayerRecordController& record = client::PlayerRecordController::Instance();
    return {.NotBoss = record.ScoreNotBoss(),
            .Boss = record.ScoreBoss(),
            .Quick = record.ScoreQuick(),
            .ReviveReduction = -record.ScoreDeathReduction(),
            .Special = record.ScoreSpecial(),
            .Detail = record.ScoreStructure,
            .BossKillRate = FightHeroRate(config::Attribute::BossKillScoreRate),
            .QuickKillRate = FightHeroRate(config::Attribute::QuickKillScoreRate),
            .SpecialKillRate = FightHeroRate(config::Attribute::SpecialKillScoreRate),
            .Bonus = bonus};
}

// Only logs a missing rule; Init fills the panel regardless. An unknown level is looked up as rule
// 0.
void CheckScoreRule(int32_t levelID) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    const int32_t ruleID = level ? level->GameplayID.Get(level->GameplayType.IndexOf(config::Gameplay::Score)) : 0;
    if (!battle::ConfigData().GetGameplayScoreByID(ruleID))
        GAME_ERROR("找不到对应的得分规则配置, _levelID: {0}, gameplayScoreID: {1}", levelID, ruleID);
}

// The type selects the page, and each count goes to that page's own text field. Types that reach
// the default show nothing but the score text.
void FillScoreLine(UI_DetailScoreItem& item, const client::ScoreLine& line) {
    using client::UiToolkitExtension::RefreshValue;
    item.m_CtrlType->SetSelectedIndex(static_cast<int>(line.Type));
    item.m_TxtScore->SetText(line.Score);
    const auto setCount = [&](TextField* field) { RefreshValue(field, "count", line.Count); };
    switch (line.Type) {
    case client::ScoreLineType::NormalKills: return setCount(item.m_TxtKillNormalMonsterCount);
    case client::ScoreLineType::BossKills: return setCount(item.m_TxtKillBossCount);
    case client::ScoreLineType::QuickKills: return setCount(item.m_TxtGetQuickKillScoreCount);
    case client::ScoreLineType::SpecialKills: return setCount(item.m_TxtSpecialKillCount);
    case client::ScoreLineType::ReviveFloor: return RefreshValue(item.m_TxtReviveFloor, "floor", line.Count);
    case client::ScoreLineType::Perception:
        RefreshValue(item.m_TxtPerceptionScore, "rate", line.Rate);
        RefreshValue(item.m_TxtPerceptionScore, "value", line.Score);
        return setCount(item.m_TxtPerceptionCount);
    default: return;
    }
}

void SetScoreRowHeight(UI_RacingScoreItem& row, float height) {
    row.m_Bg->SetHeight(height);
    row.SetHeight(height);
}

} // namespace

void UI_RacingScoreWnd::Init(const client::BalanceContext& result, const client::SettlementScore& score) {
    CheckScoreRule(result.LevelId);
    // Init may run again on the same panel, so the rows of an earlier run go back to the pool
    // first.
    m_ListScore->RemoveChildrenToPool();
    const std::vector<client::ScoreRow> rows = client::BreakScoreDown(ReadRunScore(score));
    // The action keeps its own copy of the rows, because it can still be called after Init has
    // returned.
    rows_.Start(static_cast<int>(rows.size()), "next",
                [this, rows](int index) { return AddRow(rows[static_cast<size_t>(index)]); });

    // Read from the record, not added up from the rows, which are rounded one by one: 10.4 and
    // 10.4 show as 10 and 10, but their sum 20.8 as 21.
    const base::FP total = client::PlayerRecordController::Instance().Score();
    m_ctrlIsTop->SetSelectedIndex(result.Floor < 0 ? DoesNotCountPage : score.TopState);
    client::UiToolkitExtension::Set(m_total, client::ToDisplayScore(total));
    GAME_LOG("结算面板积分:{0}", total);
    client::UiToolkitExtension::RefreshValue(m_dailyTop, "top", score.DailyTopScore);
    RefreshLevelName(result.LevelId);

    (score.SettlementPerceptionExtraRate == 0 ? m_winbynoperception : m_win)->Play(OnEffectFinished);
    m_ListScore->OnClickItem().Set(base::Bind<&UI_RacingScoreWnd::ToggleRow>(this));
}

Transition* UI_RacingScoreWnd::AddRow(const client::ScoreRow& score) {
    const auto row = m_ListScore->AddItemFromPool()->As<UI_RacingScoreItem>();
    row->m_ctrlType->SetSelectedIndex(static_cast<int>(score.Part));
    // A pooled row may come back unfolded and tall from its last use, so its page and height are
    // reset.
    row->m_CtrlShowDetial->SetSelectedIndex(0);
    SetScoreRowHeight(*row, row->DesignSize().y);
    client::UiToolkitExtension::Set(row->m_score, score.Score);

    const auto lines = row->m_DetailScoreCom->m_ListDetail;
    // The list is filled and resized first, since the detail's height is taken from it. ToggleRow
    // later reads that height to know how far to unfold.
    client::FillList<UI_DetailScoreItem>(lines, score.Lines, FillScoreLine, {.resize = true});
    row->m_DetailScoreCom->SetHeight(lines->Y() + lines->Height());
    return row->m_in;
}

void UI_RacingScoreWnd::RefreshLevelName(int32_t levelID) {
    using Form = client::LevelTitleForm;
    // FillLevelTitle reports which form the title took, and the page has to match it; a plain
    // title is page 0.
    const Form form = client::FillLevelTitle(levelID, {.plain = m_TxtLevelName,
                                                       .racing = m_TxtRacingLevelName,
                                                       .bossRush = m_TxtBossRushLevelName,
                                                       .trophy = m_TxtRaceRoyalLevelName});
    m_CtrlLevelType->SetSelectedIndex(form == Form::Racing     ? 1
                                      : form == Form::BossRush ? 2
                                      : form == Form::Trophy   ? 3
                                                               : 0);
}

void UI_RacingScoreWnd::ToggleRow(EventContext& context) {
    UI_RacingScoreItem* row = context.Data<Element>()->As<UI_RacingScoreItem>();
    if (!row || row->m_DetailScoreCom->m_ListDetail->NumChildren() == 0) return;
    const bool unfolds = row->m_CtrlShowDetial->SelectedIndex() == 0;
    row->m_CtrlShowDetial->SetSelectedIndex(unfolds ? 1 : 0);

    // A detail that starts at 80 and is 120 high unfolds the row to 200; folding goes back to the
    // design height.
    const float height = unfolds ? row->m_DetailScoreCom->Y() + row->m_DetailScoreCom->Height() : row->DesignSize().y;
    // A tap while the row is still folding replaces the running tween. The new one starts from the
    // current height, so the row turns round without a jump.
    Tween::KillAllOf(row);
    // Scrolls only when done, because until then the row hasn't reached its final height and its
    // end could stay out of view.
    Tween::Value(row->Height(), height, FoldSeconds, [row](float now) { SetScoreRowHeight(*row, now); })
        .SetUnscaled()
        .BindTo(row)
        .OnDone(base::Bind(this, [this, row] { m_ListScore->ScrollToView(m_ListScore->GetChildIndex(row), true); }));
}

} // namespace platform::ui::BattleBalance
