"""Draws the second skin, "Moonlight", into assets/art/Segment/1002: chapter pictures, grounds, and what the lobby is made of.

    python3 tools/art/moonlight.py [chapters] [grounds] [lobby]

Everything by night: petrol blue, a large moon, yellow as the only warm colour. The far boss of a chapter is a shadow with
burning eyes; the other one is already here.
"""
import colorsys, math, os, random, re, sys
from kit import *

OUT = f'{ART}/Segment/1002'
EYES = {'fff7b0', 'f2b53a', '8a1230', 'fff6d0'}
NIGHT, MOON = '#0f2533', '#fff1b8'


def mix(a, b, t):
    p, q = (tuple(int(c[i:i + 2], 16) for i in (1, 3, 5)) for c in (a, b))
    return '#' + ''.join(f'{round(x + (y - x) * t):02x}' for x, y in zip(p, q))


def recoloured(part, new, other):
    """a part whose colours are exchanged: other(hex without #) gives the new one"""
    s = open(f'{ART}/{part}.svg').read()
    VIRT[new] = re.sub(r'#([0-9a-fA-F]{6})\b', lambda m: '#' + other(m[1].lower()).lstrip('#'), s)
    return new


def shadow_of(part, colour):
    """a silhouette that keeps its eyes; what is light in it stays a little lighter, so that it can be read"""
    def other(c):
        if c in EYES:
            return c
        r, g, b = (int(c[i:i + 2], 16) / 255 for i in (0, 2, 4))
        return mix(colour, '#9fd8d0', 0.13 * (0.3 * r + 0.59 * g + 0.11 * b)) if c != '1c1228' else mix(colour, '#000010', 0.25)
    return recoloured(part, f'{part}@{colour}', other)


def smooth_hill(a, y, wave, colour, seed):
    r = random.Random(seed)
    top = [(x, y + r.uniform(-wave, wave)) for x in range(-40, 721, 95)]
    a.p(sm(top, closed=False) + 'V700H-40Z', colour)


# number: colour of the glow, ground, final boss, the one in front, small ones, props far and near, layout
CHAPTERS = [
    (1, '#2f8f8a', '#3d5f74', 1230000, 1230010, [1210000, 1210002, 1210003], ['01-burnt-road/prop-pump', '01-burnt-road/prop-signal'], '01-burnt-road/prop-bus', 'a'),
    (2, '#2f7fa8', '#2f6075', 1230001, 1230011, [1210004, 1210006, 1210007], ['02-flooded-metro/prop-clock', '02-flooded-metro/prop-tickets'], '02-flooded-metro/prop-train', 'b'),
    (3, '#4fa0c8', '#7fa3bd', 1230002, 1230012, [1210008, 1210009, 1210011], ['03-frozen-depot/prop-snowman', '03-frozen-depot/prop-container'], '03-frozen-depot/prop-forklift', 'c'),
    (4, '#3f9c74', '#2f5f58', 1230003, 1230013, [1210012, 1210013, 1210014], ['04-fungus-woods/prop-signpost', '04-fungus-woods/prop-mushroom'], '04-fungus-woods/prop-tent', 'a'),
    (5, '#a8884a', '#5a5a62', 1230004, 1230014, [1210017, 1210018, 1210015], ['05-scrap-yard/prop-tvs', '05-scrap-yard/prop-claw'], '05-scrap-yard/prop-carcubes', 'b'),
    (6, '#c09a50', '#7d7768', 1230005, 1230015, [1210019, 1210020, 1210021], ['06-desert-fort/prop-well', '06-desert-fort/prop-bullskull'], '06-desert-fort/prop-wagon', 'c'),
    (7, '#5fb83f', '#3a6a66', 1230006, 1230016, [1210026, 1210027, 1210028], ['07-toxic-lab/prop-coil', '07-toxic-lab/prop-shelf'], '07-toxic-lab/prop-tank', 'a'),
    (8, '#9a5fc0', '#4f5580', 1230007, 1230017, [1210029, 1210030, 1210031], ['08-haunted-fairground/prop-striker', '08-haunted-fairground/prop-booth'], '08-haunted-fairground/prop-teacup', 'b'),
    (9, '#d0683a', '#54505e', 1230008, 1230018, [1210032, 1210033, 1210034], ['09-volcano-rim/prop-idol', '09-volcano-rim/prop-vent'], '09-volcano-rim/prop-minecart', 'c'),
    (10, '#5a66c8', '#434f78', 1230019, 1230009, [1210035, 1210016, 1210025], ['10-dark-citadel/prop-candles', '10-dark-citadel/prop-gargoyle'], '10-dark-citadel/prop-coffin', 'a'),
]

# where things stand: moon, far boss, near boss, gunner, prop
LAYOUTS = {
    'a': dict(moon=(250, 215, 176), far=(232, 452, 400, False), near=(468, 590, 300, True), gunner=(150, 604, 196, False), prop=(610, 452, 190)),
    'b': dict(moon=(400, 200, 170), far=(420, 446, 400, True), near=(176, 592, 300, False), gunner=(496, 606, 196, True), prop=(46, 452, 190)),
    'c': dict(moon=(320, 190, 184), far=(330, 430, 380, False), near=(470, 596, 290, True), gunner=(170, 516, 180, False), prop=(160, 590, 250)),
}


def craters(a, x, y, r):
    for cx, cy, cr in ((-0.45, -0.35, 0.2), (0.36, -0.52, 0.13), (0.55, 0.1, 0.22), (-0.15, 0.62, 0.16), (-0.66, 0.2, 0.1)):
        a.p(ell(x + cx * r, y + cy * r, cr * r), '#e9c773', op=0.55)
        a.p(ell(x + cx * r + 3, y + cy * r + 4, cr * r * 0.86), '#f7df9a', op=0.7)


def sky(a, w, h, glow, moon, horizon):
    x, y, r = moon
    a.p(f'M0 0H{w}V{h}H0Z', a.lin([(0, NIGHT), (0.55, mix(NIGHT, glow, 0.55)), (1, mix(glow, MOON, 0.25))], 0, 0, 0, horizon, user=True))
    rays = ''
    for i in range(14):
        t, d = i * math.tau / 14 + 0.1, math.pi / 28
        rays += f'M{f(x)} {f(y)}L{f(x + 2400 * math.cos(t - d))} {f(y + 2400 * math.sin(t - d))}L{f(x + 2400 * math.cos(t + d))} {f(y + 2400 * math.sin(t + d))}Z'
    a.p(rays, MOON, op=0.07)
    a.p(ell(x, y, r * 1.9), a.rad([(0, MOON, 0.55), (0.5, MOON, 0.2), (1, MOON, 0)]))
    a.p(ell(x, y, r), a.rad([(0, '#fffbe0'), (0.75, '#ffeeb0'), (1, '#f4cf78')]))
    craters(a, x, y, r)


def chapter(n, glow, ground, far, near, small, back, prop, layout):
    a = Scene(str(999999 + n), 640, 640, f'Chapter {n} by moonlight')
    at = LAYOUTS[layout]
    r = random.Random(n)
    sky(a, 640, 640, glow, at['moon'], 470)
    for _ in range(26):
        x, y = r.uniform(0, 640), r.uniform(0, 300)
        if math.hypot(x - at['moon'][0], y - at['moon'][1]) > at['moon'][2] + 12:
            a.p(ell(x, y, r.choice((1.6, 2.2, 3))), MOON, op=round(r.uniform(0.4, 0.9), 2))
    # the far side: ruins as one tone
    haze = mix(NIGHT, glow, 0.62)
    for part, x, size in (('world/common/outside-house', 70, 230), ('world/common/outside-gable', 590, 190), ('world/common/outside-tree', 520, 150)):
        a.use(shadow_of(part, haze), x, 440, size, anchor=(0.5, 1))
    smooth_hill(a, 418, 9, mix(NIGHT, glow, 0.45), n)
    dark = mix(NIGHT, glow, 0.16)
    x, y, size, flip = at['far']
    a.use(shadow_of(f'figures/bosses/{far}', dark), x, y, size, flip=flip, anchor=(0.5, 0.93))
    for i, part in enumerate(back):
        a.use(shadow_of('world/' + part, mix(NIGHT, glow, 0.26)), (36, 604)[i], 470, 150, anchor=(0.5, 1), flip=i == 1)
    a.p('M0 380H640V520H0Z', a.lin([(0, mix(glow, MOON, 0.4), 0), (0.6, mix(glow, MOON, 0.4), 0.42), (1, mix(glow, MOON, 0.4), 0)]))
    # the near side
    smooth_hill(a, 452, 7, mix(ground, MOON, 0.25), n + 50)
    smooth_hill(a, 460, 6, a.lin([(0, ground), (1, mix(ground, NIGHT, 0.55))], 0, 450, 0, 640, user=True), n + 50)
    for _ in range(9):
        x, y, w = r.uniform(20, 620), r.uniform(490, 630), r.uniform(14, 34)
        a.line(f'M{f(x)} {f(y)}l{f(w)} {f(r.uniform(-4, 4))}l{f(w * 0.4)} {f(r.uniform(3, 9))}', mix(ground, NIGHT, 0.42), 4)
    gx, gy, gs, gflip = at['gunner']
    px, py, ps = at['prop']
    bx, by, bs, bflip = at['near']

    def stand(part, x, y, size, flip=False, foot=0.93):
        a.p(ell(x, y - 3, size * 0.36, size * 0.07), NIGHT, op=0.45)
        a.use(part, x, y, size, flip=flip, anchor=(0.5, foot))
    stand('world/' + prop, px, py, ps, foot=0.97)
    stand(f'figures/bosses/{near}', bx, by, bs, bflip)
    stand('figures/player', gx, gy, gs, gflip)
    side = -1 if gflip else 1
    a.use('effects/muzzle', gx + side * gs * 0.53, gy - gs * 0.31, gs * 0.4, flip=gflip, anchor=(0.3, 0.5))
    for i, (x, y, s) in enumerate(((320, 636, 120), (46 if gx > 320 else 596, 640, 112), (250 if gx > 320 else 398, 652, 104))):
        stand(f'figures/mobs/{small[i]}', x, y, s, flip=x > gx)
    a.p('M0 0H640V640H0Z', a.rad([(0, NIGHT, 0), (0.72, NIGHT, 0), (1, NIGHT, 0.5)], r=0.72))
    a.save(OUT + '/Stages')


# ---- grounds: tilings of 512 x 512 that go on in both directions

def rounded(points, corner):
    out = ''
    n = len(points)
    for i, (x, y) in enumerate(points):
        (ax, ay), (bx, by) = points[i - 1], points[(i + 1) % n]
        da, db = math.hypot(ax - x, ay - y), math.hypot(bx - x, by - y)
        p, q = min(corner, da / 2) / da, min(corner, db / 2) / db
        out += f"{'L' if out else 'M'}{f(x + (ax - x) * p)} {f(y + (ay - y) * p)}Q{f(x)} {f(y)} {f(x + (bx - x) * q)} {f(y + (by - y) * q)}"
    return out + 'Z'


def inset(points, by):
    cx, cy = sum(x for x, _ in points) / len(points), sum(y for _, y in points) / len(points)
    return [(x + (cx - x) * by / max(1, math.hypot(x - cx, y - cy)), y + (cy - y) * by / max(1, math.hypot(x - cx, y - cy))) for x, y in points]


def box(x, y, w, h):
    return [(x, y), (x + w, y), (x + w, y + h), (x, y + h)]


def around(x, y, r, n, turn=0.0, ry=None):
    return [(x + r * math.cos(turn + i * math.tau / n), y + (ry or r) * math.sin(turn + i * math.tau / n)) for i in range(n)]


def slabs():
    return [box(x * 256 + (y % 2) * 128, y * 128, 256 if (x + y) % 3 else 150, 128) for y in range(4) for x in range(2)] + \
        [box(x * 256 + (y % 2) * 128 + 150, y * 128, 106, 128) for y in range(4) for x in range(2) if not (x + y) % 3]


def mosaic():
    return [box(x * 64, y * 64, 64, 64) for x in range(8) for y in range(8)]


def planks():
    return [box(x * 64, y * 256 + (x * 112) % 256, 64, 256) for x in range(8) for y in range(2)]


def cobbles():
    return [around(x * 85.33 + (y % 2) * 42.67, y * 64, 44, 8, 0.2, 36) for y in range(8) for x in range(6)]


def plates():
    return [box(0, 0, 256, 170), box(256, 0, 256, 86), box(256, 86, 128, 170), box(384, 86, 128, 170), box(0, 170, 128, 172), box(128, 170, 128, 172),
            box(256, 256, 256, 128), box(0, 342, 256, 170), box(256, 384, 256, 128)]


def herringbone():
    out = []
    for i in range(4):
        for j in range(8):
            x, y = i * 128 + j * 64, j * 64
            out += [box(x, y, 128, 64), box(x + 128, y - 64, 64, 128)] if j % 1 == 0 else []
    seen, tiles = set(), []
    for t in out:
        key = (round(t[0][0]) % 512, round(t[0][1]) % 512, round(t[1][0] - t[0][0]))
        if key not in seen:
            seen.add(key)
            tiles.append([(x - t[0][0] + key[0], y - t[0][1] + key[1]) for x, y in t])
    return tiles


def octagons():
    out = []
    for x in range(4):
        for y in range(4):
            out += [around(x * 128 + 64, y * 128 + 64, 68, 8, math.pi / 8), around(x * 128, y * 128, 36, 4, 0)]
    return out


def scales():
    out = []
    for y in range(8):
        for x in range(4):
            cx, cy = x * 128 + (y % 2) * 64, y * 64
            out.append([(cx - 62, cy - 30)] + [(cx - 62 * math.cos(t * math.pi / 8), cy + 62 * math.sin(t * math.pi / 8)) for t in range(9)] + [(cx + 62, cy - 30)])
    return out[::-1]


def columns():
    return [around(x * 102.4 + (y % 2) * 51.2, y * 85.33, 57, 6, math.pi / 6) for y in range(6) for x in range(5)]


def stars():
    out = []
    for x in range(4):
        for y in range(4):
            cx, cy = x * 128 + 64, y * 128 + 64
            out.append([(cx + (62 if i % 2 == 0 else 30) * math.cos(i * math.pi / 4), cy + (62 if i % 2 == 0 else 30) * math.sin(i * math.pi / 4)) for i in range(8)])
            out.append(around(x * 128, y * 128, 50, 4, math.pi / 4))
    return out


# number: tiling, its colour, joints (0 = as dark as usual), patches: colour, how many
GROUNDS = [
    (0, slabs, '#5d6580', None, '#6f7a94', 5), (1, mosaic, '#4a7388', None, '#7fb0bd', 6), (2, planks, '#7c93ad', None, '#b4cadb', 8),
    (3, cobbles, '#4a6a6c', None, '#4f8468', 8), (4, plates, '#62616f', None, '#7a6a62', 4), (5, herringbone, '#8b8078', None, '#a89a86', 6),
    (6, octagons, '#4c7474', None, '#5f9a72', 5), (7, scales, '#665f8a', None, '#7d6ea0', 4), (8, columns, '#585566', '#8a5a50', '#676274', 5),
    (9, stars, '#515a84', None, '#6470a0', 4),
]


def ground(n, tiling, colour, joint, patch, patches):
    a = Art(str(1430000 + n), 512, 512, f'Chapter {n + 1} by moonlight: seamless in both directions')
    r = random.Random(n + 7)
    a.p('M0 0H512V512H0Z', joint or mix(colour, NIGHT, 0.2))

    def everywhere(points, draw):
        for dx in (-512, 0, 512):
            for dy in (-512, 0, 512):
                moved = [(x + dx, y + dy) for x, y in points]
                if max(x for x, _ in moved) > -4 and min(x for x, _ in moved) < 516 and max(y for _, y in moved) > -4 and min(y for _, y in moved) < 516:
                    draw(moved)
    tiles = []
    for tile in tiling():
        tone = mix(colour, r.choice((NIGHT, MOON)), r.uniform(0, 0.045))
        everywhere(tile, lambda points: tiles.append((points, tone)))
    for points, tone in sorted(tiles, key=lambda tile: -tile[0][0][1]):      # scales lie over those below them
        a.p(rounded(inset(points, 3), 9), mix(tone, MOON, 0.13))
        a.p(rounded([(x + 1, y + 2) for x, y in inset(points, 5)], 9), tone)
    for _ in range(patches):
        x, y, w = r.uniform(0, 512), r.uniform(0, 512), r.uniform(34, 84)
        blob = [(x + w * r.uniform(0.75, 1.15) * math.cos(i * math.tau / 9), y + w * 0.5 * r.uniform(0.75, 1.15) * math.sin(i * math.tau / 9)) for i in range(9)]
        everywhere(blob, lambda points: a.p(sm(points), patch, op=0.34))
        everywhere([(px * 0.5 + x * 0.5 - w * 0.15, py * 0.5 + y * 0.5 - w * 0.08) for px, py in blob], lambda points: a.p(sm(points), mix(patch, MOON, 0.3), op=0.25))
    for _ in range(9):
        x, y = r.uniform(0, 512), r.uniform(0, 512)
        crack = [(x, y)]
        for _ in range(r.choice((2, 3, 4))):
            crack.append((crack[-1][0] + r.uniform(-22, 26), crack[-1][1] + r.uniform(8, 24)))
        everywhere(crack, lambda points: a.line('M' + 'L'.join(f'{f(px)} {f(py)}' for px, py in points), mix(colour, NIGHT, 0.28), 3))
    a.save(OUT + '/BackgroundMap')


# ---- the lobby

# the evening sky, and the houses in its light
EVENING = {'2a1f5c': NIGHT, '5f2f86': '#173c4c', 'c2456f': '#21606c', 'ff7a45': '#3c8b8c', 'ffce62': '#7fbfae', 'cf4f66': '#245f6b', 'f0705e': '#2c6f7a', 'ff9d5c': '#3a858a', 'ff9a6a': '#9fe0d0', 'ffb95a': '#ffe45a'}


def by_night(c):
    """violet and pink turn to petrol, the warm light of the fires to that of the moon"""
    if c in EYES:
        return c
    if c in EVENING:
        return EVENING[c][1:]
    h, l, v = colorsys.rgb_to_hls(*(int(c[i:i + 2], 16) / 255 for i in (0, 2, 4)))
    h *= 360
    if 215 <= h <= 345:
        h, v = 178 + (h - 215) * 0.2, v * 0.85
    elif (h > 345 or h < 40) and v > 0.3:
        h = 44 + (h if h < 40 else 0) * 0.1
    return ''.join(f'{round(x * 255):02x}' for x in colorsys.hls_to_rgb(h / 360, l, v))


def same_by_night(part, name, more=lambda a: None, note=None):
    s = open(f'{ART}/{part}.svg').read()
    s = re.sub(r'#([0-9a-fA-F]{6})\b', lambda m: '#' + ('1c1228' if m[1].lower() == '1c1228' else by_night(m[1].lower())), s)
    w, h = (float(v) for v in re.search(r'viewBox="[\d.]+ [\d.]+ ([\d.]+) ([\d.]+)"', s).groups())
    if note:
        s = re.sub('<!-- .*? -->', f'<!-- {note} -->', s, count=1)
    a = Scene(name, w, h)
    a.ind = 1
    more(a)
    s = s.replace('</svg>', ''.join(line + '\n' for line in a.body) + '</svg>')
    if a.defs:
        s = s.replace('</svg>', '<defs>' + ''.join(a.defs) + '</defs></svg>')
    os.makedirs(f'{OUT}/{os.path.dirname(name)}', exist_ok=True)
    open(f'{OUT}/{name}.svg', 'w').write(s)


def skull(a, x, y, k, colour, op):
    """a small skull, as it is painted on the panels"""
    d = sm([(x - 20 * k, y - 4 * k), (x - 14 * k, y - 20 * k), (x, y - 25 * k), (x + 14 * k, y - 20 * k), (x + 20 * k, y - 4 * k), (x + 15 * k, y + 8 * k),
            (x + 11 * k, y + 10 * k, 'c'), (x + 10 * k, y + 21 * k, 'c'), (x - 10 * k, y + 21 * k, 'c'), (x - 11 * k, y + 10 * k, 'c'), (x - 15 * k, y + 8 * k)])
    holes = ell(x - 8 * k, y - 2 * k, 5.6 * k, 6.4 * k) + ell(x + 8 * k, y - 2 * k, 5.6 * k, 6.4 * k) + poly((x, y + 5 * k), (x + 3 * k, y + 10 * k), (x - 3 * k, y + 10 * k))
    a.p(d + holes, colour, op=op, extra='fill-rule="evenodd"')


def hazard(a, y, h, colour, op, width=1080, step=54):
    a.p(''.join(poly((x, y), (x + step / 2, y), (x + step / 2 - h, y + h), (x - h, y + h)) for x in range(-step, width + step * 2, step)), colour, op=op)


def home():
    """The same city, because it stands between the same wings; but its sun is the moon."""
    same_by_night('ui/home/background', 'Block/UI_block_evolve', note='Home screen by moonlight, between its wings')
    file = f'{OUT}/Block/UI_block_evolve.svg'
    s = open(file).read()
    moon = Scene('moon', 1080, 1920)
    craters(moon, 690, 760, 210)
    # the bars before the low sun go, the disc stays
    s, found = re.subn(r'(<path d="M480 760A210[^\n]*\n)(?:  <path d="M480 [\d.]+H900V[^\n]*\n)+', lambda sun: sun[1] + ''.join(line + '\n' for line in moon.body), s)
    assert found == 1, 'the sun of ui/home/background has moved'
    open(file, 'w').write(s)


def lobby():
    home()
    same_by_night('ui/common/tabbar', 'Block/UI_Block_button_menu', lambda a: hazard(a, 12, 10, '#ffd84a', 0.5))

    def plate(a):
        hazard_clip = a.id('c')
        a.defs.append(f'<clipPath id="{hazard_clip}"><path d="M14 14H{f(a.w - 14)}V{f(a.h)}H14Z"/></clipPath>')
        a.add(f'<g clip-path="url(#{hazard_clip})">')
        for i in range(4):
            for j in range(4):
                skull(a, 34 + i * 62 + (j % 2) * 31, 52 + j * 58, 0.72, '#7a4a10', 0.2)
        a.add('</g>')
    same_by_night('ui/common/tab-on', 'Block/UI_Block_button_menu_on', plate)
    same_by_night('ui/common/panel', 'Block/UI_block_panel_event')
    same_by_night('ui/common/panel-inset', 'Block/UI_Block_panel_pattern_gray_bot')
    same_by_night('ui/common/pill', 'Block/UI_Block_panel_account')
    same_by_night('ui/common/tile-button', 'Block/UI_frame_off')
    same_by_night('ui/common/glow-rays', 'UI_FX_RotateLight')
    same_by_night('ui/gear/background', 'Block/UI_bg_equipment')

    def skulls(a):
        skull(a, 0, 0, 1, '#ffd84a', 0.07)
        a.defs.append(a.body.pop().strip().replace('<path', '<path id="skull"'))
        for i in range(10):
            for j in range(16):
                a.add(f'<use href="#skull" transform="translate({i * 120 - j % 2 * 60 + 30} {j * 120 + 60})"/>')
    same_by_night('ui/talents/background', 'Block/UI_bg_ evolepanel', skulls)
    same_by_night('ui/talents/top', 'Block/UI_Block_panel_pattern_yellow_top', lambda a: hazard(a, 0, 14, '#ffd84a', 0.6))
    same_by_night('world/common/decal-road', 'decal-road')
    same_by_night('ui/home/wing-left', 'wing-left')
    same_by_night('ui/home/wing-right', 'wing-right')
    same_by_night('ui/wide/wall-left', 'wall-left')
    same_by_night('ui/wide/wall-right', 'wall-right')
    same_by_night('ui/wide/tabbar-pier', 'tabbar-pier')
    same_by_night('ui/trials/background', 'Block/UI_Block_panel_pattern_yellow_bot')
    same_by_night('Talent/line', 'Block/UI_Talent_line')
    same_by_night('Talent/line-stat', 'Block/UI_Talent_line_load')
    same_by_night('ui/wide/strand', 'strand')


if __name__ == '__main__':
    what = sys.argv[1:] or ['chapters', 'grounds', 'lobby']
    if 'chapters' in what:
        for row in CHAPTERS:
            chapter(*row)
    if 'grounds' in what:
        for row in GROUNDS:
            ground(*row)
    if 'lobby' in what:
        lobby()
