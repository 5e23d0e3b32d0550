"""Effects: layers of particles, sprites, trails and lines. docs/platform.md explains every argument."""
from assets import behaviour, colour, thing, write

GROUND, UNDER, OVER = -10, -1, 6  # orders: on the ground, behind characters, over other effects
POP, GROW, SHRINK, STEADY = (0.3, 1, 1, 0.7, 0.2), (0.25, 0.7, 0.9, 1), (1, 0.8, 0.1), (1,)  # sizes over the lifetime
FADE, LATE, PULSE = (1, 0), (1, 1, 1, 0), (0, 1, 1, 0)  # opacities over the lifetime


def _range(value):
    return None if value is None else list(value) if isinstance(value, (tuple, list)) else [value]


def _material(rgb, opacity, add):
    return {"Shader": "Additive" if add else "Unlit", "_BaseColor": colour(rgb, opacity)}


def particles(stamp, rgb, size, *, count=0, rate=0, seconds=0.1, loop=False, delay=None, life=0.5, speed=0, spread=None,
              flat=None, radius=None, rise=None, gravity=None, drag=None, follow=None, facing=None, add=None, order=None,
              vary=None, stretch=None, thickness=None, arc=None, angle=None, spin=None, to=None, sizes=STEADY, fade=FADE,
              sudden=None, at=None, turn=None):
    palette = rgb if isinstance(rgb, (tuple, list)) else None
    return thing(stamp, behaviour(
        "Particles", Stamp=stamp, Color=None if palette else rgb, Palette=palette, EndColor=to, Size=size, Burst=count,
        Rate=_range(rate), Duration=seconds, IsLooping=loop, Delay=_range(delay), Lifetime=_range(life), Speed=_range(speed),
        Spread=spread, IsFlat=flat, Radius=_range(radius), Rise=_range(rise), Gravity=gravity, Drag=drag, Follows=follow,
        Facing=facing, IsAdditive=add, Order=order, SizeSpread=vary, Stretch=stretch, Thickness=thickness, Arc=arc,
        Angle=_range(angle), Spin=_range(spin), Sizes=sizes, Opacities=fade, EndsAtOnce=sudden), at=at, turn=turn)


def burst(stamp, rgb, size, count, **options):
    """Particles emitted at once, in all directions."""
    usual = dict(life=(0.3, 0.55), speed=(2, 5), drag=4, vary=0.4, sizes=SHRINK, fade=LATE)
    return particles(stamp, rgb, size, count=count, **{**usual, **options})


def stream(stamp, rgb, size, rate, **options):
    """Particles emitted until the effect is stopped."""
    usual = dict(loop=True, seconds=1, life=(0.5, 0.9), speed=(0.1, 0.5), vary=0.4, sizes=POP, fade=LATE)
    return particles(stamp, rgb, size, rate=rate, **{**usual, **options})


def sparks(rgb, count, **options):
    """Short streaks that fly out of a hit."""
    return burst("Streak", rgb, 0.14, count, speed=(5, 9), drag=7, life=(0.15, 0.3), facing="Motion", stretch=2, **options)


def scatter(stamp, rgb, size, count, **options):
    """Debris that flies up, tumbles and falls."""
    usual = dict(spread=65, speed=(4, 7), drag=1.5, gravity=16, life=(0.4, 0.65), angle=(0, 360), spin=(-400, 400), sizes=(1, 1, 0.6))
    return burst(stamp, rgb, size, count, **{**usual, **options})


def dust(rgb, reach, **options):
    """Puffs that spread over the ground up to `reach`."""
    usual = dict(flat=True, radius=reach * 0.3, speed=(reach * 2.2, reach * 3.2), rise=(0.2, 1), sizes=POP)
    return burst("Puff", rgb, 0.18 + reach * 0.07, round(4 + reach * 3), **{**usual, **options})


def flash(stamp, rgb, size, life=0.15, **options):
    """One stamp that grows and fades in place."""
    return particles(stamp, rgb, size, count=1, life=life, **{**dict(follow=True, sizes=GROW, fade=(1, 1, 0)), **options})


def wave(rgb, size, life=0.35, **options):
    """A ring that spreads over the ground."""
    return flash("Ring", rgb, size, life, **{**dict(facing="Ground", order=GROUND), **options})


def swing(rgb, size, arc=150, life=0.2, backhand=False, **options):
    """The arc of a melee attack, from left to right around the forward axis; a backhand goes the other way."""
    way = -1 if backhand else 1
    usual = dict(facing="Ground", arc=arc, thickness=0.45, stretch=way, angle=-25 * way, spin=50 * way / life,
                 sizes=(0.85, 1, 1), at=(0, 0.8, 0))
    return flash("Slash", rgb, size, life, **{**usual, **options})


def sprite(stamp, rgb, size, *, opacity=1, add=False, facing=None, order=None, stretch=1, thickness=None, name=None, **place):
    """A stamp that is visible as long as the effect plays: the body of a projectile."""
    return thing(name or stamp, behaviour("SpriteRenderer", Stamp=stamp, Size=(size * 2, size * 2 * stretch), Facing=facing,
                                          Order=order, Thickness=thickness, Material=_material(rgb, opacity, add)), **place)


def trail(rgb, width, seconds=0.2, *, opacity=0.8, add=False, **place):
    return thing("Trail", behaviour("TrailRenderer", Width=width, Seconds=seconds, Material=_material(rgb, opacity, add)), **place)


def beam(rgb, width, *, opacity=1, add=False, core=True, jitter=None, dash=None):
    """A line whose points are set by code."""
    return behaviour("LineRenderer", Width=width, HasCore=core, Jitter=jitter, Dash=dash, Material=_material(rgb, opacity, add))


def solid(model, **place):
    """A `model.Model` as a layer."""
    return thing("Model", *model.parts(), **place)


def sound(name, volume=1):
    """Plays whenever the effect is shown."""
    return behaviour("AudioSource", Clip=f"Assets/Res/Sounds/SFX/{name}.wav", Volume=volume)


def moving(*loops, states=None):
    """Clips (clips.py) for the effect's named layers: loops that always play, and states that code plays by name."""
    return behaviour("Animator", Always=loops or None, Controller=states and {"States": states})


def effect(name, *layers):
    write(f"Res/Effects/{name}.template", thing(name, *layers))
