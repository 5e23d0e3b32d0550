/*
 * Lists the interface languages that have a text in the localization table and switches to the one
 * picked. The list is rebuilt on each show and after a declined change. A pick runs as a task that
 * asks for confirmation, stores the language and then restarts the client.
 */
#include "client/features/hall/settings/views/LanguageSwitchWnd.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/app/Restart.h"
#include "client/services/Prefs.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/GameDefEnumExtension.h"
#include "config/Tables.h"
#include "config/records/LocalizationDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "ui/SettingsView.h"

#include <algorithm>
#include <vector>

namespace client {

VIEW(LanguageSwitchWnd)

using config::GameDefEnumExtension;
using config::LanguageSwitch;
using ui::SettingsView::UI_BtnLanguageItem;

void LanguageSwitchWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SettingsView::UI_LanguageSwitchWnd>();
}

void LanguageSwitchWnd::OnShow() {
    RefreshLanguageList();
}

void LanguageSwitchWnd::RefreshLanguageList() {
    struct Language {
        LanguageSwitch value;
        std::string name; // in the language itself
    };
    std::vector<Language> languages;
    for (const EnumValue& one : ValuesOf<LanguageSwitch>()) {
        const auto value = static_cast<LanguageSwitch>(one.value);
        const auto text = config::DataTableManager::Instance().ConfigData()->GetLocalizationByID(
            GameDefEnumExtension::Text(value).ID);
        // A language without a text is left out with a warning, so a position in the list need not
        // equal the enum value. That is why the current language is looked up by value below.
        if (text)
            languages.push_back({value, std::string(std::string_view(text->ChineseSimplified))});
        else
            EngineLog::Warning(Format("未定义{0}", one.name));
    }
    FillList<UI_BtnLanguageItem>(
        main_->m_ListLanguages, languages,
        [this](UI_BtnLanguageItem& item, const Language& language) {
            item.m_TxtLanguage->SetText(language.name);
            // The value is copied into the handler, since the local list of languages is gone by
            // the time of a click.
            item.OnClick().Set(Bind(this, [this, value = language.value] { Shown().Run(Choose(value)); }));
        },
        {.resize = true});
    const auto current = std::ranges::find(languages, Prefs::UILanguage(), &Language::value);
    main_->m_ListLanguages->SetSelectedIndex(static_cast<int>(current - languages.begin()));
}

Task<> LanguageSwitchWnd::Choose(LanguageSwitch language) {
    // Picking the language already in use neither asks nor restarts.
    if (language == Prefs::UILanguage()) co_return;
    const MsgBoxChoice choice = co_await MessageBoxView::ShowASyncForChoice(
        config::MessageType::ChangeUILanguageNeedRestart, LocalizedStr(GameDefEnumExtension::Text(language)));
    if (choice != MsgBoxChoice::Yes) {
        // Puts the selection back on the language still in use, whatever the click did to it.
        RefreshLanguageList();
        co_return;
    }
    // Has to be stored before Restart, so that the client comes up again with the new language.
    Prefs::Set(&GameSetting::UILanguage, language);
    Restart();
}

} // namespace client
