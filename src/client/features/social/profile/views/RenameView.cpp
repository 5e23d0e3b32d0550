/*
 * Lets the player type a name, checks it locally and passes it on to CharacterController. OnShow
 * prepares the button with the price and whether it can be paid; the button and the field's submit
 * both lead to OnConfirmCall. There the checks run one after another and the first that fails
 * shows its tip and leaves the window open. Lengths are measured in widths, not in bytes or
 * letters.
 */
#include "client/features/social/profile/views/RenameView.h"

#include "base/Utf8.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/services/GameFunctionController.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/utility/IllegalWordDetection.h"
#include "config/GameDefEnumExtension.h"
#include "config/Global.h"
#include "config/enums/Token.h"
#include "config/records/GlobalDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "ui/PlayerInfo.h"

#include <algorithm>

namespace client {

VIEW(RenameView)

namespace {

// Widths, not letters: 4 is four Latin letters or two Chinese characters, 14 is fourteen or seven.
constexpr int ShortestName = 4;
constexpr int LongestName = 14;

// Chinese characters, and those outside the basic plane, count twice.
int WidthOf(char32_t letter) {
    return FGUIHelper::IsChinese(letter) || letter > 0xFFFF ? 2 : 1;
}

// TakeLetter cuts one letter off the front of the local view, so the loop ends and the caller's
// text stays whole. "Ab" and one Chinese character make 1 + 1 + 2 = 4, just long enough.
int WidthOf(std::string_view text) {
    int width = 0;
    while (!text.empty()) width += WidthOf(TakeLetter(text));
    return width;
}

bool IsDigit(char32_t letter) {
    return letter >= '0' && letter <= '9';
}
bool IsCapital(char32_t letter) {
    return letter >= 'A' && letter <= 'Z';
}

// An empty name passes here; the check for the shortest width has to come first.
bool HasOnlyAllowedLetters(std::string_view name) {
    while (!name.empty()) {
        const char32_t letter = TakeLetter(name);
        // ASCII digits and letters, and the characters from U+4E00 to U+9FA5. Spaces, punctuation
        // and emoji fail.
        const bool isAllowed = IsDigit(letter) || IsCapital(letter) || (letter >= 'a' && letter <= 'z') ||
                               (letter >= U'一' && letter <= U'龥');
        if (!isAllowed) return false;
    }
    return true;
}

// Reads as the name that a player without one has.
bool HasDefaultFormat(std::string_view name) {
    // Formatting with an empty argument leaves the fixed text of the default name, in the current
    // language.
    const std::string prefix = LocalizedFormatStr(config::Global::Define()->PlayerDefaultNameLoc, std::string());
    // The bare prefix is no default name, as something has to follow it.
    if (!name.starts_with(prefix) || name.size() == prefix.size()) return false;
    // With a prefix of "Player", "PlayerA1" is taken for a default name but "Playera1" isn't,
    // since lower case doesn't match. Bytes of non-ASCII letters don't match either.
    return std::ranges::all_of(name.substr(prefix.size()), [](char letter) {
        return IsCapital(static_cast<unsigned char>(letter)) || IsDigit(static_cast<unsigned char>(letter));
    });
}

} // namespace

void RenameView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PlayerInfo::UI_RenameMain>();
    main_->m_sureBtn->OnClick().Set(Bind<&RenameView::OnConfirmCall>(this));
    main_->m_closeBtn->OnClick().Set(Bind<&RenameView::CloseSelf>(this));
    // The field measures with the same widths as OnConfirmCall, so both agree on what is too long.
    main_->m_Name->SetMaxLength(LongestName, &WidthOf);
    main_->m_Name->On(ui::EventType::Submit).Set(Bind<&RenameView::OnConfirmCall>(this));
}

void RenameView::OnShow() {
    main_->m_Name->SetText("");
    const auto button = main_->m_sureBtn;
    // Page 1 while the first, free change is still to be had.
    button->m_CtrlFirstTime->SetSelectedIndex(!CharacterController::Instance().HaveRenamed());
    button->m_TxtNum->SetText(std::to_string(config::Global::Define()->ModifyCharacterNameFodderBuyPrice));
    button->m_LoaderTokenIcon->SetUrl(ItemUtility::GetMiniIconByToken(config::Token::Gem));
    // Page 1 when the player can't pay.
    button->m_CtrlState->SetSelectedIndex(!IsRenameCostEnough());
}

// The first change passes without a look at the balance; after that a balance equal to the price
// is enough.
bool RenameView::IsRenameCostEnough() {
    return !CharacterController::Instance().HaveRenamed() ||
           TokenController::Instance().GetToken(config::Token::Gem) >=
               config::Global::Define()->ModifyCharacterNameFodderBuyPrice;
}

void RenameView::OnConfirmCall() {
    using enum config::MessageType;
    const std::string name = main_->m_Name->Text();
    CharacterController& character = CharacterController::Instance();
    if (GameFunctionController::Instance().IsFunctionDisable(DisableType::OpinionEntry))
        return MessageBoxView::ShowTips(GameFunctionInactive);
    if (!IsRenameCostEnough())
        return MessageBoxView::ShowTips(RenameCostFail,
                                        LocalizedStr(config::GameDefEnumExtension::Text(config::Token::Gem)));
    // Comes before the other name checks, so that retyping the current name gets its own tip.
    if (name == character.Name()) return MessageBoxView::ShowTips(RenameFailedByExist);
    if (WidthOf(name) < ShortestName) return MessageBoxView::ShowTips(RenameLengthShort);
    if (WidthOf(name) > LongestName) return MessageBoxView::ShowTips(RenameLengthLong);
    if (!HasOnlyAllowedLetters(name)) return MessageBoxView::ShowTips(RenameFailedByInvalid);
    // A name that looks like a default one gets the same tip as one with forbidden words. An empty
    // result from the detection means that nothing was found.
    if (HasDefaultFormat(name) || !IllegalWordDetection::DetectIllegalWords(name).empty())
        return MessageBoxView::ShowTips(RenameFailedByIllegal);
    // CloseSelf is handed over rather than called, so the window stays open until
    // CharacterController calls it.
    character.RequestRename(name, Bind<&RenameView::CloseSelf>(this));
}

} // namespace client
