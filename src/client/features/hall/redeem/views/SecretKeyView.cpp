#include "client/features/hall/redeem/views/SecretKeyView.h"

#include "base/Logger.h"
#include "base/Utf8.h"
#include "client/features/hall/redeem/RewardSecretController.h"
#include "client/features/hall/redeem/RewardSecretUtility.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "platform/system/Device.h"
#include "ui/SecretKey.h"

#include <algorithm>

namespace client {

VIEW(SecretKeyView)

namespace {

constexpr int MostLetters = 2000; // of the whole input: a pasted book isn't a code

} // namespace

void SecretKeyView::Show() {
    UIManager::Instance().Show<SecretKeyView>();
}

void SecretKeyView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SecretKey::UI_SecretKeyMain>();
    maxSecretKeyNumber_ = config::Global::Define()->SingleExchangeCodeMax;
    main_->m_BtnBack->OnClick().Set(Bind<&SecretKeyView::CloseSelf>(this));
    main_->m_InputSecretKey->SetMultiline(true);
    main_->m_InputSecretKey->SetMaxLength(MostLetters);
    main_->m_InputSecretKey->OnChanged().Set(Bind<&SecretKeyView::CheckSecretKeyNumber>(this));
    main_->m_BtnPaste->OnClick().Set(Bind<&SecretKeyView::PasteClipboard>(this));
    main_->m_BtnCheck->OnClick().Set(Bind<&SecretKeyView::SubmitSecretKey>(this));
}

void SecretKeyView::OnShow() {
    std::string unanswered; // codes whose request was refused
    for (const std::string& code : RewardSecretController::Instance().InputList()) unanswered += code + "\n";
    main_->m_InputSecretKey->SetText(unanswered);
    CheckSecretKeyNumber();
    ShowCooldown();
}

void SecretKeyView::CheckSecretKeyNumber() {
    const int32_t count = RewardSecretUtility::GetCount(main_->m_InputSecretKey->Text());
    const int32_t remain = std::max(0, maxSecretKeyNumber_ - count);
    UiToolkitExtension::RefreshValues(main_->m_TextSecretKeyNumber,
                                      {{"maxCount", maxSecretKeyNumber_}, {"count", count}, {"remainCount", remain}});
    GAME_LOG("maxCount:{0},count:{1},remainCount:{2}", maxSecretKeyNumber_, count, remain);
}

void SecretKeyView::PasteClipboard() {
    std::string text = main_->m_InputSecretKey->Text();
    if (!text.empty()) text += "\r\n";
    const std::u32string letters = ToLetters(text + Device::Clipboard());
    main_->m_InputSecretKey->SetText(FromLetters(std::u32string_view(letters).substr(0, MostLetters)));
    CheckSecretKeyNumber();
}

void SecretKeyView::SubmitSecretKey() {
    if (main_->m_BtnCheck->m_CtrlActive->SelectedIndex() == 1) return;
    lastTimeClickReward_ = TimeController::Instance().GetGameTime();
    ShowCooldown();
    std::vector<std::string> codes = RewardSecretUtility::String2Set(main_->m_InputSecretKey->Text());
    if (codes.empty()) return MessageBoxView::ShowTips(config::MessageType::SecretKeyEmptyWarning);
    const bool isSingle = codes.size() == 1;
    if (codes.size() > static_cast<size_t>(maxSecretKeyNumber_)) codes.resize(static_cast<size_t>(maxSecretKeyNumber_));
    RewardSecretController::Instance().RewardSecret(std::move(codes));
    if (!isSingle) CloseSelf();
}

void SecretKeyView::ShowCooldown() {
    const int64_t end = lastTimeClickReward_ + config::Global::Define()->SingleExchangeCodeCD;
    cooldown_ = Countdown::Run(end, Bind(this, [this](int64_t secondsLeft) {
                                   main_->m_BtnCheck->m_CtrlActive->SetSelectedIndex(secondsLeft > 0);
                                   UiToolkitExtension::RefreshValue(main_->m_BtnCheck->m_TxtTime, "time", secondsLeft);
                               }));
}

} // namespace client
