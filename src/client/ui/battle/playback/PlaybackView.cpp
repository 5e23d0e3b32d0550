/*
 * Lists the recorded runs and starts the chosen one, or one entered in the paste window. A record
 * with an address is played from there, one without it from its local file, and entered text
 * counts as a share code unless a direct address is wanted. All ways end in the callback of
 * CloseOrTell, which closes the view on success and shows a tip on failure.
 */
#include "client/ui/battle/playback/PlaybackView.h"

#include "base/Logger.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"
#include "platform/system/Device.h"
#include "ui/Hall.h"

namespace client {

VIEW(PlaybackView)

namespace {

// The code is already on the clipboard when the window opens; the window only tells the player so.
// The empty title leaves it without a second choice.
void ShareRecord(const RecordFileInfo& record) {
    Device::SetClipboard(RoguelikePlaybackManager::GenShareCode(record.downloadURL));
    MessageBoxView::DirectText text;
    text.title = TextOf(BuiltInText::ReplayShareTitle);
    text.content = TextOf(BuiltInText::ReplayShared);
    text.yesTitle = TextOf(BuiltInText::ReplayShareDone);
    text.noTitle = "";
    MessageBoxView::DirectShowWnd(std::move(text));
}

// The tip is copied into the callback, which may run long after this function has returned. On
// failure the view stays open for another try.
RoguelikePlaybackManager::Callback CloseOrTell(BuiltInText tip) {
    return [tip](bool success) {
        if (success) return UIManager::Instance().Close<PlaybackView>();
        MessageBoxView::ShowTips(TextOf(tip));
    };
}

// Only with the developer aids on, since it reads any file of the device.
bool WantsDirectAddress() {
    return Logger::Inst && Input::IsKeyHeld(Key::LeftControl);
}

} // namespace

void PlaybackView::Show() {
    UIManager::Instance().Show<PlaybackView>();
}

void PlaybackView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hall::UI_Playback>();
    main_->m_btnOpenPlayback->OnClick().Set(Bind(this, [this] { ShowPasteWindow(true); }));
    main_->m_btnViewPlayback->OnClick().Set(Bind<&PlaybackView::OnViewPlaybackClick>(this));
    // Submitting the text field does the same as the button.
    main_->m_inputField->On(ui::EventType::Submit).Set(Bind<&PlaybackView::OnViewPlaybackClick>(this));
    main_->m_inputBg->OnClick().Set(Bind(this, [this] { ShowPasteWindow(false); }));
    main_->m_btnOpenPlayback->SetVisible(false);
}

void PlaybackView::OnShow() {
    ShowPasteWindow(false);
    // If the list can't be had, the view shows no records.
    const auto records = RoguelikeRecorder::GetFileList().value_or(std::vector<RecordFileInfo>());
    FillList<ui::Hall::UI_PlaybackItem>(main_->m_list, records,
                                        [this](auto& item, const RecordFileInfo& record) { FillItem(item, record); });
}

void PlaybackView::FillItem(ui::Hall::UI_PlaybackItem& item, const RecordFileInfo& record) {
    item.m_txtLevel->SetText(record.levelInfo);
    item.m_txtTime->SetText(record.startTime);
    item.m_txtDuration->SetText(record.battleTime);
    item.m_txtFile->SetText(record.fileName);
    item.m_txtFile->SetVisible(false);

    // The item may have been filled before, so the icons of its former record go first.
    item.m_heroList->RemoveChildrenToPool();
    // A hero that the roster doesn't know is left out, and the others move up.
    for (const int32_t heroID : record.presentedHerosID)
        if (const auto hero = HeroController::Instance().TryGetHeroData(heroID))
            item.m_heroList->AddItemFromPool()->As<ui::Hall::UI_PlaybackHeroIcon>()->m_icon->SetUrl(
                hero->Icon(IconType::MiniIcon));

    // Both handlers hold a copy of the record, because the list in OnShow is gone when they run.
    item.m_button->OnClick().Set(Bind(this, [this, record] { OnItemClick(record); }));
    item.m_btnShare->OnClick().Set([record] { ShareRecord(record); });
    item.m_btnShare->SetVisible(!record.downloadURL.empty()); // nobody could play a code without an address
}

// Opening always starts with an empty field; closing leaves the text as it is.
void PlaybackView::ShowPasteWindow(bool isShown) {
    main_->m_input->SetVisible(isShown);
    if (isShown) main_->m_inputField->SetText("");
}

void PlaybackView::OnItemClick(const RecordFileInfo& record) {
    const auto onResult = CloseOrTell(BuiltInText::BadReplay);
    if (!record.downloadURL.empty()) return RoguelikePlaybackManager::PlayPlaybackWithURL(record.downloadURL, onResult);
    // The local way gives its result at once, so the callback is called here and not by the
    // manager.
    onResult(RoguelikePlaybackManager::LoadLocalRecord(record.fileName) == PlayPlaybackResult::Success);
}

void PlaybackView::OnViewPlaybackClick() {
    const std::string text = main_->m_inputField->Text();
    // Nothing entered: the window stays open without a tip.
    if (text.empty()) return;
    const auto onResult = CloseOrTell(BuiltInText::BadShareCode);
    if (!WantsDirectAddress()) return RoguelikePlaybackManager::PlayPlaybackWithCode(text, onResult);
    // Any text containing "http" is taken as an address, wherever it stands; the rest is taken as
    // a local file.
    if (text.find("http") != std::string::npos) return RoguelikePlaybackManager::PlayPlaybackWithURL({text}, onResult);
    RoguelikePlaybackManager::LoadFromLocal(text, onResult);
}

} // namespace client
