/*
 * Passes the game's log lines and profiling samples on to installed sinks. InitLogger and
 * InitProfiler store the sink in one of two file-wide objects and point Inst at it, which switches
 * the macros on. The Send methods and Assert put the logic frame in front of the text; samples go
 * through unchanged.
 */
#include "base/Logger.h"

#include "base/Context.h"

namespace base {

namespace {

Logger theLogger;
Profiler theProfiler;

std::string WithFrame(std::string_view text) {
    return "[" + std::to_string(Context::Current().frameCount) + "] " + std::string(text);
}

} // namespace

EnumValues DescribeEnum(Tag) {
    static constexpr EnumValue values[] = {
        {"Network", 0, "网络"},         {"Archive", 1, "存档"},      {"EventTrackInside", 2, "局内打点"},
        {"BehaviourTree", 3, "行为树"}, {"Purchase", 4, "Purchase"}, {"RacingScore", 5, "得分"},
    };
    return values;
}

void Logger::InitLogger(std::shared_ptr<ILogger> logger) {
    // A null sink still turns Inst on: the macros then evaluate their arguments and Send drops the
    // line.
    theLogger.logger_ = std::move(logger);
    Inst = &theLogger;
}

void Logger::UnInitLogger() {
    Inst = nullptr;
    theLogger.logger_ = nullptr;
}

std::string Logger::GetTagDescription(Tag tag) {
    for (const EnumValue& value : ValuesOf<Tag>())
        if (value.value == static_cast<int64_t>(tag)) return std::string(value.description);
    // Reached for a number that is not in the table.
    return EnumName(tag);
}

void Logger::Send(Level level, std::string_view log, std::initializer_list<FormatArg> args) {
    // The local copy keeps the sink alive even if it calls UnInitLogger from inside this call.
    if (const auto logger = logger_) ((*logger).*level)(WithFrame(log), LogArgs(args.begin(), args.size()));
}

void Logger::SendTagged(const std::string& tag, std::string_view log, std::initializer_list<FormatArg> args) {
    if (const auto logger = logger_) logger->LogT(tag, WithFrame(log), LogArgs(args.begin(), args.size()));
}

void Logger::SendColored(std::string_view color, const std::string& text) {
    if (const auto logger = logger_)
        logger->Log(WithFrame("<color=" + std::string(color) + ">" + text + "</color>"), {});
}

void Logger::Assert(bool condition, std::string_view information) {
    if (const auto logger = logger_) logger->Assert(condition, WithFrame(information));
}

void Profiler::InitProfiler(std::shared_ptr<IProfiler> profiler) {
    theProfiler.profiler_ = std::move(profiler);
    Inst = &theProfiler;
}

void Profiler::BeginSample(const char* name) {
    if (profiler_) profiler_->BeginSample(name);
}

void Profiler::EndSample() {
    if (profiler_) profiler_->EndSample();
}

} // namespace base
