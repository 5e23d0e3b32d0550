/*
 * The fillers first check that the field supports localized templates, and log an error instead of
 * changing it if it doesn't or is null. Single values and times end up in RefreshValues, which
 * sets the named places and then applies them together.
 */
#include "client/ui/common/UiToolkitExtension.h"

#include "base/EngineLog.h"
#include "client/ui/common/LocalizedTextField.h"
#include "framework/time/DateTimeWithZone.h"

#include <cstdlib>

namespace client::UiToolkitExtension {

namespace {

// Only fields made by a package have a template.
void ReportField(const ui::TextField* field) {
    EngineLog::Error("This is no localized text field: " +
                     (field ? TypeName(typeid(*field)) + " " + field->Name() : "none"));
}

} // namespace

void detail::SetField(ui::TextField* field, std::string_view text) {
    // The cast only tests the type; the text is set through the ordinary field.
    if (dynamic_cast<ILocalizedText*>(field))
        field->SetText(text);
    else
        ReportField(field);
}

void detail::RefreshField(ui::TextField* field, std::span<const FormatArg> values) {
    if (auto* localized = dynamic_cast<ILocalizedText*>(field))
        localized->RefreshText(values);
    else
        ReportField(field);
}

void RefreshValue(ui::TextField* field, std::string_view key, const Value& value) {
    // A missing value or key returns before the field is checked, so a wrong field isn't reported
    // in that case.
    if (value && !key.empty()) RefreshValues(field, {{key, value}});
}

void RefreshValues(ui::TextField* field, const std::vector<NamedValue>& values) {
    if (!dynamic_cast<ILocalizedText*>(field)) {
        ReportField(field);
        return;
    }
    for (const auto& [key, value] : values) field->SetVar(key, value);
    // Called once after the loop, so that the field is updated for all values together.
    field->FlushVars();
}

void RefreshTime(ui::TextField* field, const DateTimeWithZone& time) {
    // The zone's offset is the difference between the two clock readings, in whole minutes.
    const int64_t minutes = (time.ServerTime() - time.UtcTime()).Seconds() / 60;
    // A negative number brings its own sign, so only the plus is added. 330 minutes give "+5" and
    // then ":30"; -210 give "-3" and ":30", as the division truncates towards zero and the
    // remainder loses its sign.
    std::string zone = (minutes > 0 ? "+" : "") + std::to_string(minutes / 60);
    if (minutes % 60 != 0) zone += ":" + std::to_string(std::abs(minutes % 60));
    RefreshValues(field, {{"Y", time.ToString("yyyy")},
                          {"M", time.ToString("MM")},
                          {"D", time.ToString("dd")},
                          {"h", time.ToString("HH")},
                          {"m", time.ToString("mm")},
                          {"UTC", zone}});
}

std::string GetParsedText(const ui::TextField* field) {
    // Stricter than the fillers: only a localized rich text field will do, and another field or
    // null gives an empty string and an error in the log.
    if (dynamic_cast<const LocalizedRichTextField*>(field)) return field->ParsedText();
    ReportField(field);
    return {};
}

} // namespace client::UiToolkitExtension
