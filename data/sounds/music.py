"""The music. A piece that loops has two or more sections: each is a melody, and patterns over its chords. The fights' pieces
have a second one, "<name>_Crowd", which is heard on top while many monsters are in the room."""
from synth import accompany, bass, bell, drum, flute, harp, marimba, music, music_box, pad, shaker, strings, voice

# The bass note, its fifth, and three notes above.
CHORDS = {"C": "C3 G2 G3 C4 E4", "Cm": "C3 G2 G3 C4 Eb4", "Dm": "D3 A2 A3 D4 F4", "D": "D3 A2 A3 D4 F#4", "Eb": "Eb3 Bb2 G3 Bb3 Eb4",
          "Em": "E3 B2 G3 B3 E4", "E": "E3 B2 G#3 B3 E4", "F": "F2 C3 A3 C4 F4", "Fm": "F2 C3 Ab3 C4 F4", "G": "G2 D3 G3 B3 D4",
          "Gm": "G2 D3 G3 Bb3 D4", "Ab": "Ab2 Eb3 Ab3 C4 Eb4", "Am": "A2 E3 A3 C4 E4", "A": "A2 E3 A3 C#4 E4",
          "Bb": "Bb2 F3 Bb3 D4 F4", "B": "B2 F#3 B3 D#4 F#4"}


UNDER_FIGHTS = -27.5  # the loudness that leaves room for blows


def section(chords, *lines, drums=None):
    """A line is (instrument, level, notes): either a melody, whose bars end with "|", or the pattern of one bar, in which digits
    are notes of the chord. Returns its bars, and a function that plays it."""
    bars = len(chords.split())
    patterns = [(instrument, level, notes if "|" in notes else accompany(notes, chords, CHORDS)) for instrument, level, notes in lines]
    if drums:
        patterns.append((drum, 0.5, f"{drums} " * bars))
    counts = {len(notes.replace("|", " ").split()) for _, _, notes in patterns}
    if len(counts) != 1 or counts.pop() % bars:
        raise ValueError(f"the lines over {chords} differ in length")
    steps = len(patterns[0][2].replace("|", " ").split())
    return steps, lambda step, start: [voice(*line[:2], step, line[2], start) for line in patterns]


def piece(name, step, *sections, loops=True, **level):
    voices, steps = [], 0
    for count, play in sections:
        voices += play(step, steps * step)
        steps += count
    music(name, *voices, loop=steps * step if loops else None, **level)


piece("BGM_Login", 0.6, section(
    "C Am F G C Em F G Am Em F C Dm G C C",
    (music_box, 1, """E5 - G5 | A5 - E5 | F5 A5 C6 | B5 - G5 | E5 - G5 | B5 - G5 | A5 G5 F5 | D5 - - |
                      C5 E5 A5 | G5 - E5 | F5 - A5 | G5 - C5 | D5 F5 A5 | G5 - D5 | C5 - - | . G4 C5 |"""),
    (harp, 0.5, "0 2 4"), (pad, 0.35, "2+3 - -")))

# The hall is where players spend hours: the tune passes from the flute to the music box and back, and never hurries.
piece("BGM_Hall", 0.31, section(
    "F Dm Bb C F Am Bb C Bb F Gm Dm Bb C F F",
    (flute, 1, """A4 - C5 - F5 - | E5 - D5 - A4 - | Bb4 - D5 - F5 D5 | C5 - - - . . | A4 - C5 - F5 G5 | A5 - E5 - C5 - |
                  D5 - F5 - E5 D5 | E5 - - - . . | F5 - - - D5 - | C5 - - - A4 - | Bb4 - D5 - G5 - | F5 - - - D5 - |
                  D5 - F5 - Bb4 - | C5 - E5 - G5 - | F5 - - - - - | . . . . . . |"""),
    (music_box, 0.4, """. . . . . . | . . . . . . | . . . . . . | . . . . G5 E5 | . . . . . . | . . . . . . |
                        . . . . . . | . . . . C6 G5 | . . . . . . | . . . . . . | . . . . . . | . . . . . . |
                        . . . . . . | . . . . . . | . . . A5 - C6 | F5 - - C5 - E5 |"""),
    (strings, 0.1, "2+3 - - - - -"), (harp, 0.65, "0 - - - . ."), (harp, 0.28, ". . 2+4 . 3+4 .")), section(
    "Dm Am Bb F Gm Dm Bb C Dm Am Bb F Gm C F F",
    (music_box, 0.8, """A5 - F5 D5 - F5 | E5 - - C5 - E5 | F5 - D5 Bb4 - D5 | C5 - - - . . | D5 - G5 Bb5 - G5 | A5 - - F5 - D5 |
                        F5 - G5 F5 - D5 | E5 - - - . . | A5 - F5 D5 - F5 | E5 - - C5 - E5 | F5 - D5 Bb4 - F5 | A5 - - - . . |
                        Bb5 - A5 G5 - D5 | E5 - F5 G5 - C5 | A4 - C5 F5 - - | . . . C5 - E5 |"""),
    (strings, 0.18, "2+3 - - - - -"), (harp, 0.5, "0 - 2 3 - 4")), section(
    "F C Dm Am Bb F Gm C F C Dm Am Bb C F F",
    (flute, 0.9, """F5 - - A5 - F5 | G5 - - E5 - C5 | D5 - F5 A5 - F5 | E5 - - C5 - - | D5 - - F5 - Bb4 | A4 - C5 F5 - - |
                    D5 - F5 G5 - D5 | E5 - - - . . | F5 - - A5 - F5 | G5 - - E5 - G5 | A5 - F5 D5 - F5 | E5 - - A4 - C5 |
                    D5 - F5 Bb5 - F5 | G5 - - E5 - C5 | F5 - - - - - | . . . . . . |"""),
    (music_box, 0.35, """. . . . . . | . . . . . . | . . . . . . | . . . . A5 E5 | . . . . . . | . . . . . . |
                         . . . . . . | . . . G5 C6 G5 | . . . . . . | . . . . . . | . . . . . . | . . . . . . |
                         . . . . . . | . . . . . . | . . . A5 - C6 | A5 - F5 C5 - - |"""),
    (strings, 0.1, "2+3 - - - - -"), (harp, 0.6, "0 - 1 - . ."), (harp, 0.28, ". . 2+4 . 3+4 .")))

piece("BGM_Woods", 0.25, section(
    "Am Am F G Am C Dm Em F C Dm Am F G Am Am",
    (marimba, 0.9, """A4 . C5 E5 . D5 C5 . | E5 . . A4 . . . . | F4 . A4 C5 . D5 C5 . | B4 . . G4 . . . . |
                      A4 . C5 E5 . G5 E5 . | G5 . E5 C5 . . . . | D5 . F5 A5 . F5 D5 . | E5 - - . B4 . . . |
                      A5 . . F5 . . C5 . | G5 . . E5 . . C5 . | F5 . E5 D5 . . A4 . | C5 . D5 E5 - - . . |
                      F5 . E5 C5 . . A4 . | B4 . C5 D5 . . G4 . | A4 - - . . E5 . C5 | A4 . . . . . E5 G5 |"""),
    (strings, 0.13, "2+4 - - - - - - -"), (harp, 0.6, "0 . . 0 1 . . ."), (harp, 0.22, ". . 3 . . 2 4 ."), drums="G2 . . . A5 . . E6"), section(
    "F C G Am F C Dm E F C G Am Dm Am E Am",
    (flute, 0.75, """C5 - - F5 - - A5 - | G5 - - - E5 - C5 - | D5 - - G5 - - B5 - | A5 - - - - - . . |
                     A5 - - F5 - - C5 - | E5 - - - G5 - E5 - | F5 - - D5 - - A4 - | B4 - - - E5 - - - |
                     C5 - - F5 - - A5 - | G5 - - - E5 - G5 - | B5 - - G5 - - D5 - | E5 - - - C5 - - - |
                     D5 - - F5 - - A5 - | E5 - - - C5 - E5 - | G#4 - - B4 - - E5 - | A4 - - - - - . . |"""),
    (strings, 0.1, "2+4 - - - - - - -"), (marimba, 0.4, "2 . 4 . 3 . 4 ."), (harp, 0.6, "0 . . 0 1 . . ."), drums="G2 . . . A5 . . E6"), loudness=UNDER_FIGHTS)

piece("BGM_Castle", 0.23, section(
    "G G C D G Em Am D C G Am Em C D G G",
    (flute, 1, """G4 . B4 . D5 - B4 . | G5 - D5 . B4 - . . | C5 . E5 . G5 - E5 . | F#5 - A5 . D5 - . . |
                  G4 . B4 . D5 - G5 . | E5 - G5 . B4 - . . | A4 B4 C5 . E5 . C5 . | D5 - - . D5 . D5 . |
                  E5 - - G5 E5 . C5 . | D5 - - G5 D5 . B4 . | C5 . B4 . A4 . C5 . | B4 - - . E5 - . . |
                  E5 . G5 . E5 . C5 . | A4 . D5 . F#5 . A5 . | G5 - . D5 G5 - . . | . . D5 . G5 - . . |"""),
    (strings, 0.1, "2+3 - - - - - - -"), (harp, 0.65, "0 . . . 1 . . ."),
    (marimba, 0.22, ". . 2+4 . . . 3+4 ."), drums="G2 . B5 . G2 . B5 B5"), section(
    "Em Em C D Em Em Am B C G Am Em Am C D D",
    (music_box, 0.55, """E5 . E5 . G5 . B5 . | A5 . G5 . E5 - . . | C5 . E5 . G5 . E5 . | F#5 - D5 . A4 - . . |
                         E5 . E5 . G5 . B5 . | G5 . F#5 . E5 - . . | A4 . C5 . E5 . C5 . | D#5 - . B4 F#5 - . . |
                         G5 . E5 . C5 . E5 . | D5 - . B4 G4 - . . | A4 . C5 . E5 . A5 . | G5 - . E5 B4 - . . |
                         C5 . E5 . A5 . E5 . | G5 . E5 . C5 . G5 . | F#5 . A5 . F#5 . D5 . | A4 . D5 . F#5 . A5 . |"""),
    (strings, 0.1, "2+3 - - - - - - -"), (marimba, 0.4, "2 . 3 . 4 . 3 ."), (harp, 0.6, "0 . . . 1 . . ."), drums="G2 . B5 . G2 . B5 B5"), loudness=UNDER_FIGHTS)

# A ghost's waltz beside the bed, where the clock can be heard.
piece("BGM_Bedside", 0.26, section(
    "Cm Cm Fm Cm Ab Eb Fm G Cm Cm Fm Cm Ab G Cm Cm",
    (marimba, 0.85, """C5 . Eb5 . G5 . | G5 - - . Eb5 . | F5 . Ab5 . F5 . | Eb5 - - . G4 . | C5 . Eb5 . Ab5 . | G5 - - . Eb5 . |
                       F5 . Eb5 . C5 . | D5 - - . B4 . | C5 . Eb5 . G5 . | C6 - - . G5 . | Ab5 . F5 . C5 . | Eb5 - - . G4 . |
                       Ab4 . C5 . Eb5 . | D5 . G5 . F5 . | Eb5 . D5 . C5 . | C5 - - . . . |"""),
    (strings, 0.13, "2+4 - - - - -"), (bass, 0.4, "0 - - . . ."), (harp, 0.26, ". . 2+4 . 3+4 ."), drums="G2 . E6 . B5 ."), section(
    "Eb Bb Cm Gm Ab Eb Fm G Eb Bb Cm Gm Ab Fm G G",
    (flute, 0.75, """G5 - - - Bb5 - | F5 - - - D5 - | Eb5 - G5 - Eb5 - | D5 - - - Bb4 - | C5 - Eb5 - Ab5 - | G5 - - - Eb5 - |
                     F5 - Ab5 - F5 - | D5 - - - - - | G5 - - - Bb5 - | Bb5 - F5 - D5 - | Eb5 - C5 - Eb5 - | G5 - - - D5 - |
                     C5 - Ab5 - Eb5 - | F5 - - - C5 - | B4 - D5 - G5 - | F5 - D5 - B4 - |"""),
    (strings, 0.1, "2+4 - - - - -"), (bass, 0.4, "0 - - . . ."), (harp, 0.3, "2 . 3 . 4 ."), drums="G2 . E6 . B5 ."), loudness=UNDER_FIGHTS)

piece("BGM_Boss", 0.19, section(
    "Dm Dm Bb A Dm Dm Gm A Bb F Gm Dm Bb A Dm A",
    (bell, 0.6, """D5 - - A4 D5 - F5 - | E5 - D5 - A4 - - - | D5 - - Bb4 D5 - F5 - | E5 - C#5 - A4 - - - |
                   D5 - - A4 D5 - F5 - | A5 - - - F5 - D5 - | G5 - - F5 D5 - Bb4 - | A4 - C#5 - E5 - - - |
                   F5 - - - D5 - F5 - | A5 - - - F5 - C5 - | Bb4 - D5 - G5 - F5 - | F5 - E5 - D5 - - - |
                   D5 - F5 - Bb5 - - - | A5 - E5 - C#5 - E5 - | D5 - - - . . . . | A4 - . . C#5 - E5 - |"""),
    (harp, 0.55, "0 . 0 0 . 0 1 ."), (marimba, 0.3, "2 3 4 3 2 3 4 3"), drums="E2 . E6 E2 . . B5 ."), section(
    "F C Gm Dm Bb F Gm A F C Gm Dm Bb Gm A A",
    (flute, 0.8, """C5 - F5 - A5 - F5 - | G5 - - E5 C5 - E5 - | D5 - G5 - Bb5 - G5 - | A5 - - F5 D5 - - - |
                    D5 - F5 - Bb5 - F5 - | A5 - - F5 C5 - F5 - | G5 - Bb5 - G5 - D5 - | E5 - - C#5 A4 - - - |
                    A5 - F5 - C5 - F5 - | E5 - - G5 E5 - C5 - | Bb4 - D5 - G5 - D5 - | F5 - - A5 F5 - D5 - |
                    F5 - D5 - Bb4 - D5 - | G5 - - D5 Bb4 - D5 - | E5 - C#5 - A4 - C#5 - | E5 - - - A5 - - - |"""),
    (harp, 0.55, "0 . 0 0 . 0 1 ."), (marimba, 0.3, "2 3 4 3 2 3 4 3"), drums="E2 . E6 E2 . . B5 ."), loudness=UNDER_FIGHTS)

# The dream's last and largest lump knows the lullaby of the login, in the minor.
LULLABY = "Cm Ab Fm G Cm Eb Fm G Ab Eb Fm Cm Fm G Cm Cm"
piece("BGM_LastBoss", 0.165, section(
    "Cm Cm Ab G Cm Cm Fm G",
    (music_box, 0.5, """G5 - - - . . | . . . . Eb5 - | C5 - - - . . | . . . . D5 - | G5 - - - . . | . . . . C6 - | Ab5 - - - F5 - | D5 - - - B4 - |"""),
    (bass, 0.55, "0 . 0 . 1 ."), drums="C2 . E6 . B5 ."), section(
    LULLABY,
    (bell, 0.6, """Eb5 - - - G5 - | Ab5 - - - Eb5 - | F5 - Ab5 - C6 - | B5 - - - G5 - | Eb5 - - - G5 - | Bb5 - - - G5 - |
                   Ab5 - G5 - F5 - | D5 - - - - - | C5 - Eb5 - Ab5 - | G5 - - - Eb5 - | F5 - - - Ab5 - | G5 - - - C5 - |
                   C5 - F5 - Ab5 - | G5 - - - D5 - | C5 - - - - - | . . G4 - B4 - |"""),
    (bass, 0.55, "0 . 0 . 1 ."), (marimba, 0.3, "2 3 4 3 4 3"), drums="C2 . E6 C2 B5 ."), section(
    "Ab Bb Cm Cm Ab Bb Eb G Ab Bb Cm Cm Fm Fm G G",
    (flute, 0.8, """C5 - Eb5 - Ab5 - | F5 - - - Bb5 - | G5 - - - - - | Eb5 - G5 - C6 - | C6 - Ab5 - Eb5 - | D5 - F5 - Bb5 - |
                    G5 - - - Bb5 - | B5 - G5 - D5 - | C5 - Eb5 - Ab5 - | Bb5 - - - F5 - | G5 - - - C6 - | G5 - Eb5 - C5 - |
                    Ab5 - F5 - C5 - | F5 - Ab5 - C6 - | B5 - - - G5 - | D5 - F5 - B4 - |"""),
    (bass, 0.55, "0 . 0 . 1 ."), (marimba, 0.3, "2 3 4 3 4 3"), drums="C2 . E6 C2 B5 E6"), section(
    LULLABY,
    (flute, 0.65, """Eb5 - - - G5 - | Ab5 - - - Eb5 - | F5 - Ab5 - C6 - | B5 - - - G5 - | Eb5 - - - G5 - | Bb5 - - - G5 - |
                     Ab5 - G5 - F5 - | D5 - - - - - | C5 - Eb5 - Ab5 - | G5 - - - Eb5 - | F5 - - - Ab5 - | G5 - - - C5 - |
                     C5 - F5 - Ab5 - | G5 - - - D5 - | C5 - - - - - | . . . . . . |"""),
    (music_box, 0.3, ". . 4 . 3 4"), (bass, 0.55, "0 . 0 . 1 ."), (marimba, 0.3, "2 3 4 3 4 3"), drums="C2 . E6 C2 B5 ."), loudness=UNDER_FIGHTS)

# Drums that join while a room is full. Four bars fit any place in their pieces.
for name, step, drums, shakers in (
        ("Woods", 0.25, "C3 . . G2 . C3 G2 . C3 . . G2 . C3 G2 G2 C3 . . G2 . C3 G2 . C3 . C3 G2 . C3 G2 G2", "C7 A6 C7 A6"),
        ("Castle", 0.23, "D3 . D3 D3 G2 . D3 . D3 . D3 D3 G2 . G2 . D3 . D3 D3 G2 . D3 . D3 D3 D3 D3 G2 . G2 G2", "C7 . A6 A6"),
        ("Bedside", 0.26, "C3 . . G2 . G2 C3 . G2 G2 . . C3 . . G2 . G2 C3 . G2 G2 G2 .", "C7 A6 A6")):
    steps = len(drums.split())
    music(f"BGM_{name}_Crowd", voice(drum, 0.7, step, drums), voice(shaker, 0.25, step, f"{shakers} " * (steps // len(shakers.split()))),
          loop=steps * step, loudness=UNDER_FIGHTS)

piece("BGM_Victory", 0.16, section(
    "C F G C", (music_box, 1, "C5 E5 G5 C6 - - | A5 - F5 A5 C6 - | B5 - G5 B5 D6 - | C6+E6 - - - - - |"), (harp, 0.5, "0+2+4 - - 3 - -")), loops=False)
piece("BGM_Fail", 0.42, section("Am Dm Em Am", (music_box, 1, "E5 - C5 | D5 - A4 | B4 - G4 | A4 - - |"), (pad, 0.5, "0+3 - -")), loops=False)

# Lies under the results of a run, won or lost.
piece("BGM_Rest", 0.7, section(
    "F C Dm Am F C G C Am Em F C Dm Am F G",
    (music_box, 0.4, """. . C5 - | E5 - - - | . . A4 - | C5 - - - | . . A4 C5 | G5 - E5 - | D5 - - - | . . . . |
                        . . C5 E5 | B4 - - - | . . A4 C5 | G5 - - - | . . F5 D5 | E5 - C5 - | A4 - - - | D5 - - - |"""),
    (strings, 0.3, "2+3+4 - - -"), (harp, 0.4, "0 - 1 -")), loudness=-27)

# The concert: three taps count in, then a note falls on each of the 32 beats of data/config/BeatLine (80 a minute from 2.75 s).
count_in, (_, song) = voice(drum, 0.8, 0.75, "A5 A5 A5", 0.5), section(
    "C G Am F C F G C",
    (music_box, 1, "E5 G5 E5 C5 | D5 G5 D5 B4+G5 | C5 E5 A5 E5 | F5 A5 G5 F5+C6 | E5 G5 C6 G5 | A5 F5 C5 F5+A5 | G5 D5 B4 D5 | E5 D5 E5 C5+C6 |"),
    (harp, 0.5, "0 3 1 4"), (drum, 0.3, "0 . 0 ."))
music("BGM_Lullaby", count_in, *song(0.75, 2.75), loop=28.5, loudness=-26)

# Chords under the tune of the opening story's video. The view adds the language to the name; English serves all.
piece("BGM_NodfordEnglish", 0.5, section("G Em G G", (pad, 1, "0+2+3+4 - - -")), loops=False, loudness=-25.5)
