/*
 * Draws come from generators held in context-local state, and each draw made through these
 * functions is followed by a numbered log record. Two runs can thus be compared record by record.
 * Drawing directly from Rnd() or EventRnd() advances the sequence without leaving a record.
 */
#include "battle/shell/RandomExtensions.h"

#include "base/Context.h"
#include "base/math/FPVector3.h"
#include "battle/shell/GameCoreProcessRecorder.h"

namespace battle {

namespace {

struct State {
    Random rnd;
    Random eventRnd;
    int32_t id = 0;
};

void Log(const RandomSource& source, RandomFunc func, FP param) {
    // Incremented before use, so the first record after a restart has number 1. Draws from all
    // generators share this numbering.
    const int32_t id = ++Context::Local<State>().id;
    GameCoreProcessRecorder::RecordAction(LogRecordType::RandomLog, source.playerIndex,
                                          {id, static_cast<int32_t>(source.source), static_cast<int32_t>(func)},
                                          {param, source.param, 0});
}

bool Decide(FP drawn, FP value, const RandomSource& source) {
    // The comparison is inclusive: a value of 1 always succeeds, and a value of 0 still succeeds
    // if exactly 0 is drawn.
    const bool isTrue = drawn <= value;
    Log(source, RandomFunc::NormalizedRandom, isTrue ? 1 : 0);
    return isTrue;
}

} // namespace

Random& RandomExtensions::Rnd() {
    return Context::Local<State>().rnd;
}

Random& RandomExtensions::EventRnd() {
    return Context::Local<State>().eventRnd;
}

void RandomExtensions::SetSeed(int64_t seed) {
    // Only the low 32 bits seed the generator, while the log receives the whole seed. The event
    // generator keeps its state.
    Rnd() = battle::Random(static_cast<int32_t>(seed));
    // Must precede the log call, so that the seed itself becomes record 1.
    Context::Local<State>().id = 0;
    Log({0}, RandomFunc::SetSeed, seed);
}

FP RandomExtensions::Random(const RandomSource& source, FP min, FP max) {
    const FP drawn = Rnd().Range(min, max);
    Log(source, RandomFunc::Random, drawn);
    return drawn;
}

FP RandomExtensions::Random(const RandomSource& source) {
    const FP drawn = Rnd().NextDouble();
    Log(source, RandomFunc::Random, drawn);
    return drawn;
}

int32_t RandomExtensions::Range(const RandomSource& source, int32_t min, int32_t max) {
    return Range(source, Rnd(), min, max);
}

int32_t RandomExtensions::Range(const RandomSource& source, battle::Random& rnd, int32_t min, int32_t max) {
    // If min exceeds max, this throws before anything is logged or numbered.
    const int32_t drawn = rnd.Next(min, max);
    Log(source, RandomFunc::Range, drawn);
    return drawn;
}

bool RandomExtensions::NormalizedRandom(FP value, const RandomSource& source) {
    // Writes two records, the drawn number and then the decision; the overload with its own
    // generator writes only the decision.
    return Decide(Random(source, 0, 1), value, source);
}

bool RandomExtensions::NormalizedRandom(FP value, battle::Random& rnd, const RandomSource& source) {
    return Decide(rnd.Range(0, 1), value, source);
}

FPVector2 RandomExtensions::Circle(FP radius, const RandomSource& source) {
    const FP angle = Random(source, 0, FP::TwoPi);
    // Normalizing removes the rounding error of the fixed-point sine and cosine before scaling to
    // the radius.
    return FPVector2(Cos(angle), Sin(angle)).Normalized() * radius;
}

} // namespace battle
