"""The short sounds. They are made of wood, felt, paper and small bells: this is a bedroom, and somebody is asleep."""
from synth import bell, drum, gain, glide, harp, hiss, marimba, mix, music_box, ring, series, sound

SWELL = (0, 1, 0.5, 0)


def tune(instrument, gap, pitches, held=0.05):
    return series(gap, (instrument(pitch, held) for pitch in pitches.split()))


def knock(pitch, level=1):
    return ring(pitch, 0.09, (2.3, 0.45, 0.5), level=level, attack=0.001)


def clink(pitch, seconds=0.2, level=1):
    return ring(pitch, seconds, (1.51, 0.5, 0.7), (2.74, 0.25, 0.4), level=level, attack=0.001)


def thump(pitch, seconds):
    """Its overtones are what small speakers play of it."""
    return mix(glide((pitch * 2.2, pitch * 1.2, pitch, pitch * 0.8), seconds, (1, 0.45, 0.15, 0), bright=0.8),
               gain(glide((pitch * 5, pitch * 3.2, pitch * 3), seconds * 0.7, (1, 0.3, 0), bright=0.8), 0.4), gain(hiss((800, 250), seconds * 0.7), 0.6))


def pop(pitch):
    return glide((pitch, pitch * 2), 0.07, (1, 0.6, 0))


def rattle(count, gap):
    return series(gap, (knock(520 + i * 277 % 390, 1 - 0.6 * i / count) for i in range(count)))


# Menus

sound("Click", 0.28, knock("A5"), gain(pop(330), 0.4))
sound("SFX_UI_button_enter", 0.2, tune(marimba, 0.05, "G5 C6"))
sound("Open", 0.2, tune(marimba, 0.06, "C5 G5"))
sound("Close", 0.24, knock("E5"), (0.05, knock("C5")))
sound("Confirm", 0.22, tune(marimba, 0.06, "C5 E5 G5"))
sound("Refuse", 0.22, tune(marimba, 0.11, "E4 C#4"))
sound("Empty", 0.16, thump(125, 0.07), gain(knock(190), 0.35))
sound("Reward", 0.26, tune(music_box, 0.07, "C5 E5 G5 C6 E6"))
sound("Coin", 0.12, clink("E6", 0.12), (0.04, clink("A6", 0.16)))
sound("QuestDone", 0.26, tune(music_box, 0.1, "G4 C5 E5 G5"))
sound("QuestFailed", 0.22, tune(harp, 0.16, "E4 D4 A3"))
sound("Capsule", 0.24, rattle(7, 0.08), (0.65, thump(170, 0.14)))
sound("Capsules", 0.24, rattle(18, 0.055), (1.05, series(0.09, [thump(170, 0.14)] * 3)))
sound("CapsuleOpen", 0.26, pop(300), (0.08, tune(music_box, 0.06, "G5 C6 E6")))
sound("CapsulesOpen", 0.26, series(0.07, map(pop, (260, 300, 350, 400))), (0.3, tune(music_box, 0.06, "C5 E5 G5 C6 E6 G6")))

# Growth: one tune that climbs further the more was gained. It is in the key of the hall's music.

for steps, (notes, held) in enumerate((("C5 F5", 0.1), ("A4 C5 F5", 0.15), ("F4 A4 C5 F5 A5", 0.2), ("F4 A4 C5 F5 A5 C6", 0.3), ("F4 C5 A4 F5 C5 A5 F5 C6 F6", 0.4)), 1):
    end = 0.06 * notes.count(" ")
    sound(f"Grow_{steps}", 0.22 + 0.02 * steps, gain(hiss((300, 900 + 250 * steps), end + 0.15, SWELL), 0.25), tune(harp, 0.06, notes),
          gain(tune(music_box, 0.06, notes, held), 0.6), (end, gain(bell("F5", held), 0.15 * steps)))

# The concert: what the player's hands add to it

CLAP = mix(thump(180, 0.07), gain(hiss((1300, 800), 0.06), 0.8))
sound("Beat_Miss", 0.2, thump(130, 0.07))
sound("Beat_Hit", 0.48, CLAP)
sound("Beat_Perfect", 0.46, CLAP, (0.005, gain(clink(2600, 0.3), 0.45)))
sound("Beat_Streak", 0.45, CLAP, series(0.045, (gain(clink(pitch, 0.35), 0.4) for pitch in (2600, 2900, 3200, 2600, 2900, 3200))))

# Keepers and rooms

sound("RareDraw", 0.3, pop(300), (0.08, tune(music_box, 0.06, "C5 E5 G5 C6 E6 G6")), (0.5, gain(tune(bell, 0.12, "C5 G5", 0.8), 0.5)))
sound("Buy", 0.22, series(0.06, (clink(pitch) for pitch in ("C6", "E6", "D6", "G6"))))
sound("Bye", 0.18, tune(marimba, 0.14, "G5 E5", 0.15))
sound("Gain", 0.24, tune(music_box, 0.06, "E5 G5 C6"))
sound("Swap", 0.2, glide((350, 700), 0.14, SWELL), (0.15, glide((800, 450), 0.16, SWELL)))
sound("Sip", 0.2, series(0.09, map(pop, (280, 340, 310, 420))), (0.4, clink("E6", 0.3, 0.4)))
sound("Grind", 0.18, series(0.2, [hiss((1300, 2400), 0.17, SWELL, 0.25)] * 2), (0.42, clink("A6", 0.4, 0.5)))
sound("Rummage", 0.18, series(0.11, (hiss((700, 1200), 0.12, SWELL, seed=i) for i in range(4))), (0.5, pop(380)))
sound("Whistle", 0.14, glide((900, 1300), 0.13, SWELL), (0.16, glide((900, 1100, 1500), 0.24, SWELL, (18, 0.015))))
sound("GateOpen", 0.2, gain(hiss((250, 700), 0.45, SWELL), 0.5), (0.1, tune(harp, 0.07, "G4 C5 E5")))
sound("Door", 0.24, gain(hiss((300, 1200), 0.5, SWELL), 0.6), tune(harp, 0.06, "C4 G4 C5 E5 G5"))
for number, pitch in enumerate((330, 390, 290), 1):
    sound(f"Step_{number}", 0.06, hiss((pitch * 1.5, pitch), 0.07, seed=number))

# Attacks

sound("Swish", 0.14, hiss((600, 1800, 900), 0.15, SWELL))
sound("SwishHeavy", 0.18, hiss((250, 900, 350), 0.26, SWELL))
sound("Throw", 0.14, hiss((500, 1400), 0.16, SWELL), gain(glide((300, 620), 0.14, SWELL), 0.4))
sound("Dodge", 0.14, hiss((1100, 350), 0.22, (0.3, 1, 0.4, 0)))
sound("Twang", 0.16, glide((250, 196, 196, 196), 0.2, (1, 0.35, 0.1, 0), bright=1.6), gain(hiss((1600, 900), 0.08), 0.4))
sound("Staple", 0.13, knock(900), (0.035, clink(1300, 0.06, 0.7)))
sound("Zap", 0.14, glide((900, 500, 260), 0.24, (1, 0.6, 0), (45, 0.25), 1.2))
sound("Beam", 0.12, glide((330, 345, 330), 1.2, (0, 1, 0.9, 0.9, 0.8, 0), (9, 0.02), 1.1))
sound("Blast", 0.34, thump(85, 0.35), hiss((1100, 220), 0.45))
sound("Thud", 0.29, thump(105, 0.22))
sound("Stomp", 0.38, thump(75, 0.4), gain(hiss((700, 250), 0.25), 0.5), (0.06, gain(rattle(5, 0.05), 0.35)))
sound("Rumble", 0.24, hiss((160, 260, 180), 0.8, (0, 1, 1, 0.8, 0), 0.4), gain(rattle(11, 0.065), 0.35))
sound("Puff", 0.12, hiss((900, 400), 0.2, (0.5, 1, 0.3, 0)))
sound("Rustle", 0.14, series(0.07, (hiss((1500, 2100), 0.1, SWELL, seed=i) for i in range(4))))
sound("Breath", 0.2, gain(hiss((400, 900, 350), 0.9, SWELL), 0.8), (0.2, tune(harp, 0.08, "D4 A4 D5 F#5")))
sound("Ultimate", 0.3, hiss((300, 1800), 0.4, SWELL), tune(music_box, 0.045, "C4 G4 C5 E5 G5 C6"))
sound("Ready", 0.2, tune(music_box, 0.08, "G5 D6"))

# Hits

sound("Hit_Blade", 0.34, hiss((2400, 900), 0.12), gain(thump(210, 0.13), 0.8), gain(knock(620), 0.3))
sound("Hit_Wood", 0.38, knock(340), gain(thump(140, 0.12), 0.7))
sound("Hit_Box", 0.38, knock(230), hiss((800, 400), 0.1))
sound("Hit_Paper", 0.33, hiss((1700, 1000), 0.11), gain(knock(420), 0.6), gain(thump(240, 0.08), 0.5))
sound("Hit_Leaf", 0.22, hiss((2100, 1400), 0.12, seed=2))
sound("Hit_Soft", 0.29, thump(160, 0.12))
sound("Hit_Heavy", 0.36, thump(95, 0.22), gain(knock(260), 0.5))
sound("Hit_Metal", 0.36, clink(980, 0.14), gain(thump(220, 0.1), 0.7), gain(hiss((1800, 900), 0.07), 0.4))
sound("Hit_Pan", 0.27, clink(470, 0.45))
sound("Hit_Bell", 0.23, bell("E5", 0.22))
sound("Hit_Spark", 0.18, glide((1200, 600), 0.1, wobble=(70, 0.3), bright=1))
sound("Hit_Fire", 0.22, hiss((600, 1100, 400), 0.22))
sound("Hit_Frost", 0.18, series(0.03, (clink(pitch, 0.12) for pitch in ("B6", "E6", "G6"))))
sound("Crit", 0.34, thump(130, 0.14), (0.02, clink("C6", 0.28, 0.7)))

# The castle's toys hit the hero. What the heroes hit with is made of the same, so these fall in pitch.


def ouch(*layers):
    return mix(thump(115, 0.16), gain(glide((460, 170), 0.16, (1, 0.6, 0), bright=0.8), 0.6), *layers)


sound("Hurt_Tin", 0.3, ouch(gain(clink(620, 0.1), 0.35)))
sound("Hurt_Block", 0.31, ouch(gain(knock(180), 0.6)))
sound("Hurt_Light", 0.36, ouch(gain(glide((1300, 350), 0.14, wobble=(50, 0.2)), 0.4)))
sound("Hurt_Card", 0.37, ouch(gain(hiss((1500, 600), 0.09), 0.5)))

# Creatures

sound("Death", 0.18, pop(260), gain(hiss((900, 300), 0.25), 0.7))
sound("DeathToy", 0.18, rattle(4, 0.055), gain(glide((620, 260), 0.25), 0.4))
sound("DeathBoss", 0.38, thump(70, 0.6), (0.15, gain(tune(bell, 0.2, "G4 E4 C4", 0.6), 0.4)))
sound("Yawn", 0.13, glide((230, 340, 300, 190), 0.7, SWELL, (6, 0.012), 0.9))
sound("Cat", 0.13, glide((520, 800, 720, 480), 0.36, SWELL, (7, 0.01), 1.3))
sound("Ticking", 0.15, series(0.15, (drum(("E6", "B5")[i % 2]) for i in range(6))))
sound("Alarm", 0.17, series(0.04, (clink(("B5", "D6")[i % 2], 0.14) for i in range(10))))
sound("MusicBox", 0.17, tune(music_box, 0.11, "E6 C6 D6 G5"))
sound("Boing", 0.2, glide((130, 330, 390), 0.45, (1, 0.5, 0), (17, 0.16), 0.8))
sound("Cuckoo", 0.18, glide(("F5", "F5"), 0.16, SWELL, bright=0.3), (0.22, glide(("D5", "D5"), 0.26, SWELL, bright=0.3)))
sound("Creak", 0.2, glide((95, 150, 125, 190), 0.8, (0, 1, 0.7, 1, 0), (27, 0.1), 2.6))
sound("BigBell", 0.3, bell("D4", 1), gain(ring("D3", 2), 0.6))
