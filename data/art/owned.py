"""Icons of what players can own, and how it lies on the ground: both show the same model."""
from assets import behaviour, thing, write
from clips import clip, sway
from model import Model, times
from motion import squash

DROP_STATES = {
    "States": [clip("Flying", 1, (0, {})),
               clip("Drop", 0.45, (0, dict(Mesh_size=squash(0.35))), (0.4, dict(Mesh_at=(0, 0.35, 0), Mesh_size=squash(-0.15))), (1, {})),
               sway("Lying", 1.6, {}, dict(Mesh_at=(0, 0.12, 0))),
               clip("Pick", 0.6, (0, {}), (0.3, dict(Mesh_size=squash(0.3))), (1, dict(Mesh_at=(0, 0.6, 0), Mesh=(0, 360, 0))))],
    "Rules": [{"From": "Drop", "To": "Lying", "AtEnd": True}]}


def picture(model, *icons, turn=(24, 205, 0), size=0.94):
    """Icons that show the model, turned, and as large as fits."""
    left, right, bottom, top = model.bounds(turn)
    scale = size / max(right - left, top - bottom)
    middle = times((left + right, bottom + top, 0), -scale / 2)
    for icon in icons:
        write(f"Res/UIModels/Portraits/{icon}.template", thing(icon, thing("Mesh", *model.parts(), at=middle, turn=turn, scale=scale)))


def owned(*icons, drop=None, **options):
    """Makes icons, and the model "Drop_<drop>", of what the function adds to a model of any size."""
    def make(build):
        m = Model()
        build(m)
        picture(m, *icons, **options)
        if drop:
            left, right, bottom, top = m.bounds((0, 180, 0))
            scale = min(1.25, 0.95 / max(right - left, top - bottom))
            write(f"Res/Models/Drop_{drop}.template", thing(
                f"Drop_{drop}", behaviour("Animator", Controller=DROP_STATES), thing("Mesh", *m.parts(), scale=scale)))
        return build
    return make
