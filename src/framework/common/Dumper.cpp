/*
 * Turns a JSON tree into indented text, with one entry per plain value and braces around nested
 * ones, and logs it. Writer works depth first and checks the length before each entry, so a long
 * dump stops early with a marker. The print methods receive the dump as a callback and run it
 * inside PrintSafely, so an exception while dumping is logged and doesn't reach the caller.
 */
#include "framework/common/Dumper.h"

#include "base/EngineLog.h"
#include "framework/common/EngineExtension.h"

namespace framework {

namespace {

struct Writer {
    size_t longest;
    std::string text;

    // Checked between entries, so one long entry can carry the text past the limit. The marker is
    // added once, as later calls find it at the end.
    bool IsFull() {
        if (text.size() <= longest) return false;
        if (!text.ends_with("...to long...")) text += "...to long...";
        return true;
    }
    void Append(const std::string& name, const base::Json& value, size_t depth, bool isElement) {
        if (IsFull()) return;
        const std::string indent(depth * 4, ' ');
        if (!value.IsObject() && !value.IsArray()) {
            text += indent + name + " : " + (value.IsString() ? value.AsString() : value.Write()) + "\n";
            return;
        }
        text += indent + name + (isElement ? " : {\n" : "{\n");
        AppendAll(value, depth + 1);
        if (!IsFull()) text += indent + "}\n";
    }
    // Runs both loops for either kind, relying on the one that doesn't apply being empty.
    void AppendAll(const base::Json& value, size_t depth) {
        for (const auto& [name, field] : value.AsObject()) Append(name, field, depth, false);
        for (size_t i = 0; i < value.AsArray().size(); i++)
            Append("[" + std::to_string(i) + "]", value.AsArray()[i], depth, true);
    }
};

template <class Log>
void PrintSafely(const Log& log) {
    try {
        log();
    } catch (...) {
        base::EngineLog::Error(base::Format("Dump失败, error: {0}", base::EngineLog::DescribeCurrentException()));
    }
}

} // namespace

std::string Dumper::Write(const base::Json& fields, std::string_view className) {
    Writer writer{MAXLENGTH, (className.empty() ? "{" : std::string(className)) + "\n"};
    writer.AppendAll(fields, 1);
    return writer.IsFull() ? writer.text : writer.text + "}";
}

void Dumper::PrintPlain(const std::function<std::string()>& dump, std::string_view title) {
    PrintSafely([&] { GAME_LOG("{0}:{1}", title, dump()); });
}

void Dumper::PrintTagged(const std::function<std::string()>& dump, base::Tag tag, std::string_view title,
                         platform::Color color) {
    PrintSafely([&] { GAME_LOG(tag, "<color=#{0:X6}>{1}</color>:{2}", ColorToHexRGB(color), title, dump()); });
}

} // namespace framework
