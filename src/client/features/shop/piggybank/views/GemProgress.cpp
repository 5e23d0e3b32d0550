#include "client/features/shop/piggybank/views/GemProgress.h"

#include "base/EngineLog.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/items/cells/CellParts.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::PiggyBank {

using namespace client;

COMPONENT(UI_GemProgress)

void UI_GemProgress::Init(PiggyBankData& bank) {
    bank_ = &bank;
    const PiggyBankData::GemRange gems = bank.ShowGemNum();
    UiToolkitExtension::Set(m_TxtNum1, gems.Empty);
    UiToolkitExtension::Set(m_TxtNum2, gems.Full);
    ShowRate(bank.Rate());
    RefreshBubbleState();
}

void UI_GemProgress::Refresh(bool animation, Action onDone) {
    if (!bank_) return EngineLog::Error("未初始化数据");
    bank_->UpdateProcess();
    // A full bank may pop up again today.
    if (bank_->IsCompleted() && bank_->IsOnOffer())
        AutoEjectManager::Instance().RemoveAutoEjectTimeRecord(bank_->AutoEjectName());
    const auto finish = [this, onDone] {
        ShowRate(bank_->Rate());
        RefreshBubbleState();
        if (onDone) onDone();
    };
    if (!animation || bank_->Rate() >= 1) return finish();
    const auto showGems = [this](double percent) { ShowGems(static_cast<float>(percent / 100)); };
    TweenValue(bank_->Rate() * 100, 1, showGems, finish);
}

void UI_GemProgress::ShowRate(float rate) {
    SetValue(rate * 100);
    ShowGems(rate);
}

void UI_GemProgress::ShowGems(float rate) {
    UiToolkitExtension::Set(m_CurrentBubble->m_TxtName, bank_->ShowGemNum().At(rate));
}

void UI_GemProgress::RefreshBubbleState() {
    SelectPage(m_CurrentBubble->m_CtrlComplete, bank_->IsCompleted());
}

} // namespace platform::ui::PiggyBank
