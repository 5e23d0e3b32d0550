// The game's own log and profiling samples. Both are off until the client installs a sink, and cost nothing while off:
//
//   GAME_WARNING("skill {0} has no target", skillId);
//
// The arguments are only evaluated while logging is on. Every line begins with the logic frame in square brackets.
// Calls may come from several threads.
#pragma once

#include "base/Enum.h"
#include "base/Text.h"

#include <memory>
#include <string>
#include <string_view>

namespace base {

enum class Tag : int32_t { Network, Archive, EventTrackInside, BehaviourTree, Purchase, RacingScore };
EnumValues DescribeEnum(Tag);

using LogArgs = std::span<const FormatArg>;

class ILogger {
public:
    virtual ~ILogger() = default;
    virtual void Assert(bool condition, const std::string& information) = 0;
    virtual void Log(const std::string& log, LogArgs args) = 0;
    virtual void LogT(const std::string& tag, const std::string& log, LogArgs args) = 0;
    virtual void LogWarning(const std::string& log, LogArgs args) = 0;
    virtual void LogError(const std::string& log, LogArgs args) = 0;
};

class IProfiler {
public:
    virtual ~IProfiler() = default;
    virtual void BeginSample(const char* name) = 0;
    virtual void EndSample() = 0;
};

class Logger {
public:
    // Null while logging is off.
    static inline Logger* Inst = nullptr;

    static void InitLogger(std::shared_ptr<ILogger> logger);
    static void UnInitLogger();

    template <class... Args>
    void Log(std::string_view log, const Args&... args) {
        Send(&ILogger::Log, log, {MakeArg(args)...});
    }
    template <class... Args>
    void Log(Tag tag, std::string_view log, const Args&... args) {
        SendTagged(GetTagDescription(tag), log, {MakeArg(args)...});
    }
    template <class... Args>
    void LogT(std::string_view customTag, std::string_view log, const Args&... args) {
        SendTagged(std::string(customTag), log, {MakeArg(args)...});
    }
    template <class... Args>
    void LogC(std::string_view log, std::string_view color, const Args&... args) {
        SendColored(color, Format(log, args...));
    }
    template <class... Args>
    void Warning(std::string_view log, const Args&... args) {
        Send(&ILogger::LogWarning, log, {MakeArg(args)...});
    }
    template <class... Args>
    void Error(std::string_view log, const Args&... args) {
        Send(&ILogger::LogError, log, {MakeArg(args)...});
    }
    void Assert(bool condition, std::string_view information);

private:
    using Level = void (ILogger::*)(const std::string&, LogArgs);

    static std::string GetTagDescription(Tag tag);
    void Send(Level level, std::string_view log, std::initializer_list<FormatArg> args);
    void SendTagged(const std::string& tag, std::string_view log, std::initializer_list<FormatArg> args);
    void SendColored(std::string_view color, const std::string& text);

    std::shared_ptr<ILogger> logger_;
};

class Profiler {
public:
    // Null while profiling is off.
    static inline Profiler* Inst = nullptr;

    static void InitProfiler(std::shared_ptr<IProfiler> profiler);
    void BeginSample(const char* name);
    void EndSample();

    // A sample that ends with its block.
    class Sample {
    public:
        explicit Sample(const char* name) : profiler_(Inst) {
            if (profiler_) profiler_->BeginSample(name);
        }
        ~Sample() {
            if (profiler_) profiler_->EndSample();
        }
        Sample(const Sample&) = delete;
        Sample& operator=(const Sample&) = delete;

    private:
        Profiler* profiler_;
    };

private:
    std::shared_ptr<IProfiler> profiler_;
};

} // namespace base

#define BASE_LOGGER_CALL(method, ...) (::base::Logger::Inst ? ::base::Logger::Inst->method(__VA_ARGS__) : void())
#define GAME_LOG(...) BASE_LOGGER_CALL(Log, __VA_ARGS__)    // ([Tag,] format, args...)
#define GAME_LOG_T(...) BASE_LOGGER_CALL(LogT, __VA_ARGS__) // (tag text, format, args...)
#define GAME_LOG_C(...) BASE_LOGGER_CALL(LogC, __VA_ARGS__) // (format, colour, args...)
#define GAME_WARNING(...) BASE_LOGGER_CALL(Warning, __VA_ARGS__)
#define GAME_ERROR(...) BASE_LOGGER_CALL(Error, __VA_ARGS__)
#define GAME_ASSERT(...) BASE_LOGGER_CALL(Assert, __VA_ARGS__) // (condition, information)
