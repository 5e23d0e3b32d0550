"""A small synthesiser. A signal is a list of samples; times are in seconds, pitches in hertz or as names like "C#5"."""
import array
import functools
import io
import itertools
import math
import operator
import random
import wave

import assets

RATE = 22050


def hertz(pitch):
    if not isinstance(pitch, str):
        return pitch
    semitones = "C D EF G A B".index(pitch[0]) + {"#": 1, "b": -1}.get(pitch[1], 0) + 12 * int(pitch[-1])
    return 440 * 2 ** ((semitones - 57) / 12)


def _count(seconds):
    return round(seconds * RATE)


def _between(steps, share):
    at = share * (len(steps) - 1)
    index = min(int(at), len(steps) - 2)
    return steps[index] + (steps[index + 1] - steps[index]) * (at - index)


def _add(target, start, signal):
    end = start + len(signal)
    target.extend([0.0] * (end - len(target)))
    target[start:end] = map(operator.add, target[start:end], signal)


def gain(signal, factor):
    return [sample * factor for sample in signal]


def softened(signal, attack=0.004, release=0.02):
    """Fades both ends in place, to avoid clicks."""
    for seconds, place in ((attack, lambda i: i), (release, lambda i: -1 - i)):
        count = min(_count(seconds), len(signal))
        for i in range(count):
            signal[place(i)] *= i / count
    return signal


def mix(*parts):
    """Each part is a signal, or (start, signal)."""
    result = []
    for part in parts:
        start, signal = part if isinstance(part, tuple) else (0, part)
        _add(result, _count(start), signal)
    return result


def series(gap, signals):
    return mix(*((i * gap, signal) for i, signal in enumerate(signals)))


def ring(pitch, seconds, *overtones, level=1, attack=0.004, release=0.02, decay=5):
    """A struck tone that fades out, to e^-decay of its level. An overtone is (frequency ratio, level, fraction of the duration)."""
    result = []
    for ratio, strength, share in ((1, 1, 1), *overtones):
        turn = math.tau * hertz(pitch) * ratio / RATE
        if turn > 2:  # too high to sound pleasant
            continue
        count = _count(seconds * share)
        step = complex(math.cos(turn), math.sin(turn)) * math.exp(-decay / count)
        points = itertools.accumulate(itertools.repeat(step, count - 1), operator.mul, initial=complex(strength * level))
        _add(result, 0, softened([point.imag for point in points], attack, release))
    return result


def glide(pitches, seconds, levels=(1, 0.3, 0), wobble=(0, 0), bright=0):
    """A tone that passes through pitches and levels at equal steps. `wobble` is a rate and a depth; `bright` adds
    overtones."""
    pitches, count, phase, result = [hertz(one) for one in pitches], _count(seconds), 0, []
    for i in range(count):
        phase += math.tau / RATE * _between(pitches, i / count) * (1 + wobble[1] * math.sin(math.tau * wobble[0] * i / RATE))
        result.append(math.sin(phase + bright * math.sin(phase)) * _between(levels, i / count))
    return softened(result)


def hiss(pitches, seconds, levels=(1, 0.25, 0), width=0.8, seed=1):
    """Band-pass noise whose centre frequency passes through `pitches`."""
    chance, count, result = random.Random(seed), _count(seconds), []
    low = band = smooth = 0
    for i in range(count):
        pull = 2 * math.sin(math.pi * _between(pitches, i / count) / RATE)
        low += pull * band
        band += pull * (chance.uniform(-1, 1) - low - width * band)
        smooth += min(pull * 1.5, 1) * (band - smooth)
        result.append(smooth * _between(levels, i / count) * math.sqrt(width / pull))
    return softened(result)


# Instruments. Each takes a pitch and the time for which the note is held.

def music_box(pitch, seconds=0.3):
    return ring(pitch, 1 + seconds, (2, 0.18, 0.6), (4.1, 0.1, 0.15))


def marimba(pitch, seconds=0.1):
    return ring(pitch, 0.35 + seconds, (3.98, 0.22, 0.2))


def harp(pitch, seconds=0.3):
    return ring(pitch, 0.6 + seconds, (2, 0.4, 0.6), (3, 0.16, 0.35))


def bell(pitch, seconds=0.3):
    return ring(pitch, seconds * 2, (2, 0.5, 0.7), (2.4, 0.3, 0.5), (3, 0.2, 0.4), (4.2, 0.12, 0.2))


@functools.cache
def _breath(count):
    """The times of the samples of a tone that wavers a little, five times a second."""
    return [i / RATE - 0.004 / (5 * math.tau) * math.cos(5 * math.tau * i / RATE) for i in range(count)]


def flute(pitch, seconds):
    turn, sin = math.tau * hertz(pitch), math.sin
    phases = [turn * time for time in _breath(_count(8))[:_count(seconds + 0.04)]]
    return softened([0.55 * sin(phase + 0.45 * sin(phase)) for phase in phases], 0.035, 0.09)


def pad(pitch, seconds):
    return ring(pitch, seconds * 1.8, (1.004, 0.6, 1), (2, 0.2, 0.8), attack=seconds * 0.4)


def strings(pitch, seconds):
    """Each note fades into the next: a bed for a tune to lie on."""
    return ring(pitch, seconds * 1.3, (1.005, 0.7, 1), (2, 0.15, 1), attack=seconds * 0.35, release=seconds * 0.4, decay=0.5)


def drum(pitch, seconds=0.1):
    """A felt drum, or from A4 upwards a wood block."""
    if hertz(pitch) >= 440:
        return ring(pitch, 0.06, (1.6, 0.5, 0.6), level=0.5, attack=0.001)
    return glide((hertz(pitch) * 2, hertz(pitch) * 1.1, pitch, pitch), 0.16, (1, 0.4, 0.12, 0))


def shaker(pitch, seconds=0.05):
    """The pitch is that of the noise's middle."""
    return hiss((hertz(pitch), hertz(pitch) * 0.8), 0.05)


def bass(pitch, seconds):
    """Its overtones let small speakers play it too."""
    return ring(pitch, seconds * 1.1 + 0.15, (2, 0.5, 0.7), (3, 0.25, 0.45), (4, 0.1, 0.3), attack=0.008)


@functools.cache
def _note(instrument, pitch, seconds, level):
    """With its echo from the walls."""
    signal = gain(instrument(pitch, seconds), level)
    _add(signal, _count(0.19), gain(signal, 0.16))
    return signal


def voice(instrument, level, step, notes, start=0):
    """Notes at equal steps: "C5 - . E5+G5". "-" holds the previous note, "." is a rest, "|" is ignored. Returns the start and
    the signal of each."""
    words, result = notes.replace("|", " ").split(), []
    for i, word in enumerate(words):
        if word in "-.":
            continue
        held = 1 + len(list(itertools.takewhile("-".__eq__, words[i + 1:])))
        result += [(start + i * step, _note(instrument, pitch, round(held * step, 4), level)) for pitch in word.split("+")]
    return result


def accompany(pattern, chords, spellings):
    """Repeats the pattern for each chord, with its digits replaced by the chord's notes."""
    return " ".join("".join(spellings[chord].split()[int(sign)] if sign.isdigit() else sign for sign in pattern)
                    for chord in chords.split())


def _loudness(signal):
    """The mean level of the parts that aren't nearly silent, in decibels below full scale."""
    block = _count(0.4)
    pieces = [signal[i:i + block:3] for i in range(0, len(signal), block)]  # every third sample is enough
    powers = [sum(map(operator.mul, piece, piece)) / len(piece) for piece in pieces]
    heard = [power for power in powers if power > max(powers) / 100]
    return 10 * math.log10(sum(heard) / len(heard))


def _write(path, signal, peak):
    factor = 32767 * peak / max(max(signal), -min(signal))
    content = io.BytesIO()
    with wave.open(content, "wb") as file:
        file.setparams((1, 2, RATE, 0, "NONE", ""))
        file.writeframes(array.array("h", map(int, map(factor.__mul__, signal))).tobytes())
    assets.write(f"Res/Sounds/{path}.wav", content.getvalue())


def sound(name, peak, *parts):
    """`peak` is the level of its loudest sample, up to 1. Many sounds play at once, and the mixer clips their sum."""
    _write(f"SFX/{name}", mix(*parts), peak)


def music(name, *voices, loop=None, loudness=-23.5):
    """`loop` is the length of the piece. Sound that continues after its end is mixed into the start. `loudness` is its mean
    level in decibels: pieces with the same peaks can differ by half in how loud they seem."""
    notes = [note for notes in voices for note in notes]
    signal = [0.0] * max(_count(loop or 0), *(_count(start) + len(sound) for start, sound in notes))
    for start, sound in notes:
        _add(signal, _count(start), sound)
    if loop:
        tail = signal[_count(loop):]
        del signal[_count(loop):]
        _add(signal, 0, tail)
    highest = max(max(signal), -min(signal))
    peak = highest * 10 ** ((loudness - _loudness(signal)) / 20)
    _write(f"BGM/{name}", signal, min(peak, 0.7))
