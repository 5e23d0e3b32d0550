// Logs records and messages as indented text, with their secrets hidden.
//
//   Dumper::Print(reply, Tag::Network, "LoginS2C", true, Color::Hex(0x66CCFF));
//
// Does nothing while logging is off.
#pragma once

#include "base/Json.h"
#include "base/Logger.h"
#include "platform/math/Color.h"

#include <string>
#include <string_view>

namespace framework {

// Chooses at compile time how an object becomes JSON and leaves the formatting and logging to
// functions that aren't templates. Print wraps the dump in a callback and checks for a logger
// first, so without one the object is never converted.
class Dumper {
public:
    // Builds the text even without a logger. With no class name, the text opens with a brace
    // instead.
    template <class T>
    static std::string Dump(const T& obj, bool showClassName) {
        return Write(FieldsOf(obj), showClassName ? base::TypeName<T>() : std::string_view());
    }
    template <class T>
    static void Print(const T& obj, std::string_view title) {
        if (base::Logger::Inst) PrintPlain([&] { return Dump(obj, true); }, title);
    }
    template <class T>
    static void Print(const T& obj, base::Tag tag, std::string_view title = {}, bool showClassName = true,
                      platform::Color color = platform::Color::White()) {
        if (base::Logger::Inst) PrintTagged([&] { return Dump(obj, showClassName); }, tag, title, color);
    }

private:
    // Counted in bytes, not characters.
    static constexpr size_t MAXLENGTH = 16384;

    // A type without a description needs a ToText that gives JSON; it is parsed again so that both
    // kinds share one writer.
    template <class T>
    static base::Json FieldsOf(const T& obj) {
        if constexpr (base::DescribedRecord<T>)
            return base::WriteJson(&obj, base::TypeOf<T>(), true);
        else
            return base::Json::Parse(ToText(obj)); // a message
    }
    static std::string Write(const base::Json& fields, std::string_view className);
    static void PrintPlain(const std::function<std::string()>& dump, std::string_view title);
    static void PrintTagged(const std::function<std::string()>& dump, base::Tag tag, std::string_view title,
                            platform::Color color);
};

} // namespace framework
