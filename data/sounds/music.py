"""The music. A piece that loops is sixteen bars: a melody, and patterns over its chords."""
from synth import accompany, bell, drum, flute, harp, marimba, music, music_box, pad, voice

# The bass note, its fifth, and three notes above.
CHORDS = {"C": "C3 G2 G3 C4 E4", "Dm": "D3 A2 A3 D4 F4", "D": "D3 A2 A3 D4 F#4", "Em": "E3 B2 G3 B3 E4", "F": "F2 C3 A3 C4 F4",
          "G": "G2 D3 G3 B3 D4", "Gm": "G2 D3 G3 Bb3 D4", "Am": "A2 E3 A3 C4 E4", "A": "A2 E3 A3 C#4 E4", "Bb": "Bb2 F3 Bb3 D4 F4"}


def arranged(step, chords, melody, *backing):
    """The melody is (instrument, level, notes); each backing is (instrument, level, the pattern of one bar)."""
    instrument, level, notes = melody
    steps = len(backing[0][2].split())
    bars = [bar.split() for bar in notes.split("|")]
    if [len(bar) for bar in bars] != [steps] * len(chords.split()):
        raise ValueError(f"the melody needs one bar of {steps} steps for each chord: {notes}")
    return [voice(instrument, level, step, notes),
            *(voice(instrument, level, step, accompany(pattern, chords, CHORDS)) for instrument, level, pattern in backing)]


def looping(name, step, chords, melody, *backing, drums=None, **level):
    parts = arranged(step, chords, melody, *backing)
    bars = len(chords.split())
    if drums:
        parts.append(voice(drum, 0.5, step, f"{drums} " * bars))
    music(name, *parts, loop=bars * len(backing[0][2].split()) * step, **level)


looping("BGM_Login", 0.6, "C Am F G C Em F G Am Em F C Dm G C C",
        (music_box, 1, """E5 - G5 | A5 - E5 | F5 A5 C6 | B5 - G5 | E5 - G5 | B5 - G5 | A5 G5 F5 | D5 - - |
                          C5 E5 A5 | G5 - E5 | F5 - A5 | G5 - C5 | D5 F5 A5 | G5 - D5 | C5 - - | . . ."""),
        (harp, 0.5, "0 2 4"), (pad, 0.35, "2+3 - -"))

looping("BGM_Hall", 0.31, "F Dm Bb C F Am Bb C Bb F Gm Dm Bb C F F",
        (flute, 1, """A4 - C5 - F5 - | E5 - D5 - A4 - | Bb4 - D5 - F5 D5 | C5 - - - . . | A4 - C5 - F5 G5 | A5 - E5 - C5 - |
                      D5 - F5 - E5 D5 | E5 - - - . . | F5 - - - D5 - | C5 - - - A4 - | Bb4 - D5 - G5 - | F5 - - - D5 - |
                      D5 - F5 - Bb4 - | C5 - E5 - G5 - | F5 - - - - - | . . . . . ."""),
        (harp, 0.65, "0 - - - . ."), (harp, 0.28, ". . 2+4 . 3+4 ."))

looping("BGM_Woods", 0.25, "Am Am F G Am C Dm Em F C Dm Am F G Am Am",
        (marimba, 0.9, """A4 . C5 E5 . D5 C5 . | E5 . . A4 . . . . | F4 . A4 C5 . D5 C5 . | B4 . . G4 . . . . |
                          A4 . C5 E5 . G5 E5 . | G5 . E5 C5 . . . . | D5 . F5 A5 . F5 D5 . | E5 - - . B4 . . . |
                          A5 . . F5 . . C5 . | G5 . . E5 . . C5 . | F5 . E5 D5 . . A4 . | C5 . D5 E5 - - . . |
                          F5 . E5 C5 . . A4 . | B4 . C5 D5 . . G4 . | A4 - - . . . . . | . . . . . . E4 G4"""),
        (harp, 0.6, "0 . . 0 1 . . ."), (harp, 0.22, ". . 3 . . 2 4 ."), drums="G2 . . . A5 . . E6")

looping("BGM_Castle", 0.23, "G G C D G Em Am D C G Am Em C D G G",
        (flute, 1, """G4 . B4 . D5 - B4 . | G5 - D5 . B4 - . . | C5 . E5 . G5 - E5 . | F#5 - A5 . D5 - . . |
                      G4 . B4 . D5 - G5 . | E5 - G5 . B4 - . . | A4 B4 C5 . E5 . C5 . | D5 - - . D5 . D5 . |
                      E5 - - G5 E5 . C5 . | D5 - - G5 D5 . B4 . | C5 . B4 . A4 . C5 . | B4 - - . E5 - . . |
                      E5 . G5 . E5 . C5 . | A4 . D5 . F#5 . A5 . | G5 - . D5 G5 - . . | . . . . . . . ."""),
        (harp, 0.65, "0 . . . 1 . . ."), (marimba, 0.22, ". . 2+4 . . . 3+4 ."), drums="G2 . B5 . G2 . B5 B5")

looping("BGM_Boss", 0.19, "Dm Dm Bb A Dm Dm Gm A Bb F Gm Dm Bb A Dm A",
        (bell, 0.6, """D5 - - A4 D5 - F5 - | E5 - D5 - A4 - - - | D5 - - Bb4 D5 - F5 - | E5 - C#5 - A4 - - - |
                       D5 - - A4 D5 - F5 - | A5 - - - F5 - D5 - | G5 - - F5 D5 - Bb4 - | A4 - C#5 - E5 - - - |
                       F5 - - - D5 - F5 - | A5 - - - F5 - C5 - | Bb4 - D5 - G5 - F5 - | F5 - E5 - D5 - - - |
                       D5 - F5 - Bb5 - - - | A5 - E5 - C#5 - E5 - | D5 - - - . . . . | A4 - . . C#5 - E5 -"""),
        (harp, 0.55, "0 . 0 0 . 0 1 ."), (marimba, 0.3, "2 3 4 3 2 3 4 3"), drums="E2 . E6 E2 . . B5 .", loudness=-20.5)

music("BGM_Victory", *arranged(0.16, "C F G C",
      (music_box, 1, "C5 E5 G5 C6 - - | A5 - F5 A5 C6 - | B5 - G5 B5 D6 - | C6+E6 - - - - -"),
      (harp, 0.5, "0+2+4 - - 3 - -")), loop=9)
music("BGM_Fail", *arranged(0.42, "Am Dm Em Am", (music_box, 1, "E5 - C5 | D5 - A4 | B4 - G4 | A4 - -"), (pad, 0.5, "0+3 - -")), loop=10)

# The concert: three taps count in, then a note falls on each of the 32 beats of data/config/BeatLine (80 a minute from 2.75 s).
music("BGM_Lullaby", (0.5, voice(drum, 0.8, 0.75, "A5 A5 A5")),
      *((2.75, part) for part in arranged(
          0.75, "C G Am F C F G C",
          (music_box, 1, "E5 G5 E5 C5 | D5 G5 D5 B4+G5 | C5 E5 A5 E5 | F5 A5 G5 F5+C6 | E5 G5 C6 G5 | A5 F5 C5 F5+A5 | G5 D5 B4 D5 | E5 D5 E5 C5+C6"),
          (harp, 0.5, "0 3 1 4"), (drum, 0.3, "0 . 0 ."))), loop=28.5)

# Chords under the tune of the opening story's video. The view adds the language to the name; English serves all.
music("BGM_NodfordEnglish", voice(pad, 1, 0.5, accompany("0+2+3+4 - - -", "G Em G G", CHORDS)), loudness=-25.5)
