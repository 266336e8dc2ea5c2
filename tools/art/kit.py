"""Drawing kit for the game's art: writes SVG files in the house style (see assets/art/STYLE.md).

    from kit import *
    a = Art('name', 256, 256, 'what it is, faces right, feet at y=238')
    a.g('head', (128, 136))                     # a movable group with its pivot
    a.sh(sm([(x, y), ...]), BASE, shade=.., light=.., rim=.., sd=.., ld=.., rd=.., ow=6.5, inner=[...])
    a.e()
    a.save('folder')

sm   smooth outline through points; a point with a third element 'c' is a corner
sh   one body shape with its shading layers made from the shifted silhouette
ell, rr, poly, path   ellipse, rounded rectangle, polygon, plain path element
Scene                 composes drawings to a picture by their paths ('effects/hit'): use, nine, three, t (text as outlines)
Needs python3; text in pictures needs python3-fonttools and fonts-inter.
"""
import re, math, os
INK = '#1c1228'

def f(v):
    s = f'{v:.1f}'
    if s.endswith('.0'):
        s = s[:-2]
    return '0' if s == '-0' else s

def sm(pts, closed=True, t=0.36):
    """smooth path through points; a point with a third element 'c' is a corner; number as 3rd = tension"""
    n = len(pts)
    P = [(p[0], p[1]) for p in pts]
    C = [len(p) > 2 and p[2] == 'c' for p in pts]

    def tan(i):
        if closed:
            a, b = (P[(i - 1) % n], P[(i + 1) % n])
        else:
            a = P[max(i - 1, 0)]
            b = P[min(i + 1, n - 1)]
        dx, dy = (b[0] - a[0], b[1] - a[1])
        l = math.hypot(dx, dy) or 1
        return (dx / l, dy / l)
    out = f'M{f(P[0][0])} {f(P[0][1])}'
    rng = range(n if closed else n - 1)
    for i in rng:
        j = (i + 1) % n
        a, b = (P[i], P[j])
        L = math.hypot(b[0] - a[0], b[1] - a[1])
        if C[i] and C[j]:
            out += f'L{f(b[0])} {f(b[1])}'
            continue
        ta = tan(i)
        tb = tan(j)
        c1 = (a[0] + ta[0] * L * t, a[1] + ta[1] * L * t) if not C[i] else (a[0] + (b[0] - a[0]) * 0.3, a[1] + (b[1] - a[1]) * 0.3)
        c2 = (b[0] - tb[0] * L * t, b[1] - tb[1] * L * t) if not C[j] else (b[0] - (b[0] - a[0]) * 0.3, b[1] - (b[1] - a[1]) * 0.3)
        out += f'C{f(c1[0])} {f(c1[1])} {f(c2[0])} {f(c2[1])} {f(b[0])} {f(b[1])}'
    return out + ('Z' if closed else '')

def ell(cx, cy, rx, ry=None):
    ry = rx if ry is None else ry
    return f'M{f(cx - rx)} {f(cy)}A{f(rx)} {f(ry)} 0 1 1 {f(cx + rx)} {f(cy)}A{f(rx)} {f(ry)} 0 1 1 {f(cx - rx)} {f(cy)}Z'

def rr(x, y, w, h, r):
    r = min(r, w / 2, h / 2)
    return f'M{f(x + r)} {f(y)}H{f(x + w - r)}A{f(r)} {f(r)} 0 0 1 {f(x + w)} {f(y + r)}V{f(y + h - r)}A{f(r)} {f(r)} 0 0 1 {f(x + w - r)} {f(y + h)}H{f(x + r)}A{f(r)} {f(r)} 0 0 1 {f(x)} {f(y + h - r)}V{f(y + r)}A{f(r)} {f(r)} 0 0 1 {f(x + r)} {f(y)}Z'

def poly(*pts):
    return 'M' + 'L'.join((f'{f(x)} {f(y)}' for x, y in pts)) + 'Z'

def path(d, fill='none', stroke=None, sw=0, op=None, extra=''):
    s = f'<path d="{d}" fill="{fill}"'
    if stroke:
        s += f' stroke="{stroke}" stroke-width="{f(sw)}" stroke-linejoin="round" stroke-linecap="round"'
    if op is not None:
        s += f' opacity="{op}"'
    return s + (' ' + extra if extra else '') + '/>'

class Art:

    def __init__(s, name, w, h, note=''):
        s.name, s.w, s.h, s.note = (name, w, h, note)
        s.defs = []
        s.body = []
        s.n = 0
        s.ind = 1

    def add(s, *x):
        for l in x:
            s.body.append('  ' * s.ind + l)

    def id(s, p='c'):
        s.n += 1
        return f'{p}{s.n}'

    def lin(s, stops, x1=0, y1=0, x2=0, y2=1, user=False):
        i = s.id('g')
        u = ' gradientUnits="userSpaceOnUse"' if user else ''
        st = ''.join((f'<stop offset="{o}" stop-color="{c}"' + (f' stop-opacity="{a[0]}"' if a else '') + '/>' for o, c, *a in stops))
        s.defs.append(f'<linearGradient id="{i}" x1="{(f(x1) if user else x1)}" y1="{y1}" x2="{x2}" y2="{y2}"{u}>{st}</linearGradient>')
        return f'url(#{i})'

    def rad(s, stops, cx=0.5, cy=0.5, r=0.5, user=False, tr=None):
        i = s.id('g')
        u = ' gradientUnits="userSpaceOnUse"' if user else ''
        if tr:
            u += f' gradientTransform="{tr}"'
        st = ''.join((f'<stop offset="{o}" stop-color="{c}"' + (f' stop-opacity="{a[0]}"' if a else '') + '/>' for o, c, *a in stops))
        s.defs.append(f'<radialGradient id="{i}" cx="{cx}" cy="{cy}" r="{r}"{u}>{st}</radialGradient>')
        return f'url(#{i})'

    def blur(s, sd):
        i = s.id('b')
        s.defs.append(f'<filter id="{i}" x="-60%" y="-60%" width="220%" height="220%"><feGaussianBlur stdDeviation="{sd}"/></filter>')
        return f'filter="url(#{i})"'

    def g(s, id=None, pivot=None, tr=None, extra=''):
        a = ''
        if id:
            a += f' id="{id}"'
        if pivot:
            a += f' data-pivot="{pivot[0]} {pivot[1]}"'
        if tr:
            a += f' transform="{tr}"'
        if extra:
            a += ' ' + extra
        s.add(f'<g{a}>')
        s.ind += 1

    def e(s):
        s.ind -= 1
        s.add('</g>')

    def sh(s, d, fill, shade=None, light=None, rim=None, sd=(-5, -8), ld=(4, 6), rd=(-4, -1), ow=8, inner=(), over=(), stroke=INK, so=None, lo=None, ro=None):
        W = 'M-400-400H1400V1400H-400Z'
        if not (shade or light or rim or inner or over):
            s.add(path(d, fill, stroke if ow else None, ow))
            return
        s.n += 1
        q, c = (f's{s.n}', f'c{s.n}')
        s.defs.append(f'<path id="{q}" d="{d}"/><clipPath id="{c}"><use href="#{q}"/></clipPath>')
        s.add(f'<use href="#{q}" fill="{fill}"/>')
        s.add(f'<g clip-path="url(#{c})">')
        for x in inner:
            s.add('  ' + x)

        def cres(col, dd, o):
            s.add('  ' + path(W + d, col, None, 0, o, f'fill-rule="evenodd" transform="translate({f(dd[0])} {f(dd[1])})"'))
        if light:
            cres(light, ld, lo)
        if shade:
            cres(shade, sd, so)
        if rim:
            cres(rim, rd, ro)
        for x in over:
            s.add('  ' + x)
        s.add('</g>')
        if ow:
            s.add(f'<use href="#{q}" fill="none" stroke="{stroke}" stroke-width="{f(ow)}" stroke-linejoin="round" stroke-linecap="round"/>')

    def line(s, d, col=INK, w=5, op=None):
        s.add(path(d, 'none', col, w, op))

    def p(s, d, fill, stroke=None, sw=0, op=None, extra=''):
        s.add(path(d, fill, stroke, sw, op, extra))

    def svg(s):
        o = f'<svg xmlns="http://www.w3.org/2000/svg" width="{s.w}" height="{s.h}" viewBox="0 0 {s.w} {s.h}">\n'
        if s.note:
            o += f'  <!-- {s.note} -->\n'
        if s.defs:
            o += '  <defs>\n' + ''.join(('    ' + d + '\n' for d in s.defs)) + '  </defs>\n'
        return o + '\n'.join(s.body) + '\n</svg>\n'

    def save(s, dir='.'):
        os.makedirs(dir, exist_ok=True)
        open(f'{dir}/{s.name}.svg', 'w').write(s.svg())

# ---- text as paths
_F = {}

def font(w):
    from fontTools.ttLib import TTFont
    if w not in _F:
        t = TTFont(f'/usr/share/fonts/opentype/inter/Inter-{w}.otf')
        _F[w] = (t, t.getGlyphSet(), t.getBestCmap(), t['head'].unitsPerEm)
    return _F[w]

def twidth(txt, size, w='Black', ls=0):
    t, gs, cm, u = font(w)
    return sum((gs[cm[ord(c)]].width * size / u + ls * size for c in txt)) - ls * size

def tpath(x, y, txt, size, w='Black', anchor='m', ls=0, skew=0):
    from fontTools.pens.svgPathPen import SVGPathPen
    from fontTools.pens.transformPen import TransformPen
    t, gs, cm, u = font(w)
    k = size / u
    W = twidth(txt, size, w, ls)
    if anchor == 'm':
        x -= W / 2
    elif anchor == 'e':
        x -= W
    out = ''
    for c in txt:
        g = gs[cm[ord(c)]]
        pen = SVGPathPen(gs, ntos=lambda v: f(v))
        g.draw(TransformPen(pen, (k, 0, skew * k, -k, x, y)))
        out += pen.getCommands()
        x += g.width * k + ls * size
    return out

def text(x, y, txt, size, fill='#fff', w='Black', anchor='m', out=INK, ow=None, drop=None, ls=0, skew=0, op=None):
    """game text: drop + outline + fill"""
    d = tpath(x, y, txt, size, w, anchor, ls, skew)
    r = ''
    ow = size * 0.16 if ow is None else ow
    drop = size * 0.07 if drop is None else drop
    if ow:
        if drop:
            r += path(d, out, out, ow, extra=f'transform="translate(0 {f(drop)})"')
        r += path(d, out, out, ow)
    r += path(d, fill)
    return f'<g opacity="{op}">{r}</g>' if op else r
VIRT = {}
ART = os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../assets/art')

def slug(part):
    return part.replace('/', '-')

def pose(part, new, moves):
    """a posed copy of a part: moves = {group: (angle, dx, dy, sx, sy)} about the group's data-pivot"""
    s = VIRT.get(part) or open(f'{ART}/{part}.svg').read()
    for g, m in moves.items():
        m = tuple(m) + (0, 0, 0, 1, 1)[len(m):] if isinstance(m, tuple) else (m, 0, 0, 1, 1)

        def r(q):
            px, py = q[1].split()
            return f'<g id="{g}" data-pivot="{q[1]}" transform="translate({f(m[1])} {f(m[2])}) translate({px} {py}) rotate({f(m[0])}) scale({m[3]} {m[4]}) translate(-{px} -{py})"'
        s, n = re.subn(f'<g id="{g}" data-pivot="([^"]+)"', r, s)
        if not n:
            print('no group', g, 'in', part)
    VIRT[new] = s

# ---- inlining of parts

def inline(name, dir=ART, pre=None):
    """returns (defs, body) of a part with ids prefixed"""
    s = VIRT.get(name) or open(f'{dir}/{name}.svg').read()
    pre = pre or slug(name)
    s = re.sub('<!--.*?-->', '', s, flags=re.S)
    s = re.sub('\\bid="([^"]+)"', lambda m: f'id="{pre}-{m[1]}"', s)
    s = re.sub('url\\(#([^)]+)\\)', lambda m: f'url(#{pre}-{m[1]})', s)
    s = re.sub('href="#([^"]+)"', lambda m: f'href="#{pre}-{m[1]}"', s)
    m = re.search('<svg[^>]*viewBox="0 0 ([\\d.]+) ([\\d.]+)"[^>]*>(.*)</svg>', s, re.S)
    w, h, b = (float(m[1]), float(m[2]), m[3])
    d = ''
    mm = re.search('<defs>(.*?)</defs>', b, re.S)
    if mm:
        d = mm[1]
        b = b.replace(mm[0], '')
    b = '\n'.join((l.strip() for l in b.strip().split('\n')))
    d = '\n'.join((l.strip() for l in d.strip().split('\n')))
    return (w, h, d, b)

class Scene(Art):

    def __init__(s, name, w=1080, h=1920, note=''):
        super().__init__(name, w, h, note)
        s.parts = {}

    def use(s, part, x, y, size=None, scale=None, flip=False, rot=0, op=None, anchor=(0.5, 0.5), sy=1, extra=''):
        """places a part with its anchor point at x,y; size = width in px"""
        if part not in s.parts:
            w, h, d, b = inline(part)
            s.parts[part] = (w, h)
            if d:
                s.defs.append(d)
            s.defs.append(f'<g id="{slug(part)}">\n{b}\n</g>')
        w, h = s.parts[part]
        k = scale if scale else size / w if size else 1
        tr = f'translate({f(x)} {f(y)})'
        if rot:
            tr += f' rotate({f(rot)})'
        tr += f" scale({('-' if flip else '')}{k:.3f} {k * sy:.3f}) translate({f(-w * anchor[0])} {f(-h * anchor[1])})"
        o = f' opacity="{op}"' if op is not None else ''
        s.add(f'''<use href="#{slug(part)}" transform="{tr}"{o}{(' ' + extra if extra else '')}/>''')

    def t(s, *a, **k):
        s.add(text(*a, **k))

def _nine(s, part, x, y, w, h, l, r=None, t=None, b=None, k=1.0, op=None):
    """nine-slice: part stretched to w x h at x,y; l,r,t,b = borders in the part's units, k = border scale"""
    r = l if r is None else r
    t = l if t is None else t
    b = t if b is None else b
    if part not in s.parts:
        W, H, d, bd = inline(part)
        s.parts[part] = (W, H)
        if d:
            s.defs.append(d)
        s.defs.append(f'<g id="{slug(part)}">\n{bd}\n</g>')
    W, H = s.parts[part]
    x, y, w, h = map(round, (x, y, w, h))
    L, R_, T, B = (round(l * k), round(r * k), round(t * k), round(b * k))
    xs = [(0, l, x, L), (l, W - l - r, x + L, w - L - R_), (W - r, r, x + w - R_, R_)]
    ys = [(0, t, y, T), (t, H - t - b, y + T, h - T - B), (H - b, b, y + h - B, B)]
    if op is not None:
        s.add(f'<g opacity="{op}">')
    for sx, sw, dx, dw in xs:
        for sy, sh_, dy, dh in ys:
            if sw <= 0 or sh_ <= 0 or dw <= 0.01 or (dh <= 0.01):
                continue
            i = s.id('n')
            s.defs.append(f'<clipPath id="{i}"><path d="M{f(dx)} {f(dy)}H{f(dx + dw)}V{f(dy + dh)}H{f(dx)}Z"/></clipPath>')
            s.add(f'<g clip-path="url(#{i})"><use href="#{slug(part)}" transform="translate({f(dx)} {f(dy)}) scale({dw / sw:.4f} {dh / sh_:.4f}) translate({f(-sx)} {f(-sy)})"/></g>')
    if op is not None:
        s.add('</g>')
Scene.nine = _nine

def _sec(s, title):
    s.add(f'<!-- {title} -->')
Scene.sec = _sec

def _three(s, part, x, y, w, h, l, r=None):
    """horizontal three-slice: ends keep their shape, height is scaled as a whole"""
    if part not in s.parts:
        W, H, d, bd = inline(part)
        s.parts[part] = (W, H)
        if d:
            s.defs.append(d)
        s.defs.append(f'<g id="{slug(part)}">\n{bd}\n</g>')
    k = h / s.parts[part][1]
    s.nine(part, x, y, w, h, l, r, 0, 0, k=k)
Scene.three = _three
