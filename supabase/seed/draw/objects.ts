/*
 * Builds packs, tools, food and plants as strings of SVG markup, which the caller places in a
 * picture. Coordinates follow SVG, where y grows downwards, so whatever stands on the table has
 * negative heights. Later elements cover earlier ones, which is why the parts are joined from back
 * to front, usually with the shadow first and the print near the end. Where a shape is filled
 * through rounded, its definitions have to be in the same markup as the fill. Tones for edges, ink
 * and highlights are derived from the colours passed in.
 */
import {
  at,
  box,
  chance,
  circle,
  clipped,
  darker,
  ellipse,
  lighter,
  line,
  newId,
  repeat,
  rounded,
  shape,
  soft,
} from './svg.ts';

/** Things on a table. Each stands on y = 0 around x = 0, and brings its shadow. */

const shadow = (w: number) =>
  soft(ellipse(w * 0.28, 2, w * 0.86, w * 0.11, '#3b1620'), 9, 0.34) +
  soft(ellipse(4, 0, w * 0.52, 8, '#2a0e16'), 3, 0.4);

/** What is printed on a pack: a sign and three lines, as one sees it from afar. */
function print(sign: 'leaf' | 'sun' | 'drop' | 'flower' | 'moon', ink: string, size = 1): string {
  // All signs are drawn around the origin and stay above y = 27, where the printed lines begin.
  // The rays of the sun are 36 degrees apart, the petals of the flower 72.
  const signs = {
    leaf:
      line('M0 16V-14', ink, 3) +
      shape('M0 -22C16 -12 14 6 0 12C-14 6 -16 -12 0 -22Z', ink, 'opacity=".85"'),
    sun:
      circle(0, -4, 9, ink) +
      repeat(
        10,
        (i) => `<g transform="translate(0 -4) rotate(${i * 36})">${line('M0 -14V-20', ink, 3)}</g>`,
      ),
    drop: shape('M0 -24C12 -8 15 -2 15 4A15 15 0 0 1 -15 4C-15 -2 -12 -8 0 -24Z', ink),
    flower:
      repeat(
        5,
        (i) =>
          `<g transform="translate(0 -4) rotate(${i * 72})">${ellipse(0, -11, 6.5, 10, ink)}</g>`,
      ) + circle(0, -4, 4, '#fff', 'opacity=".8"'),
    moon: shape('M8 -22A18 18 0 1 0 16 6A16 16 0 0 1 8 -22Z', ink),
  };
  // The scale covers the sign and the lines together, so a pack sets one size for its whole print.
  return `<g transform="scale(${size})">${signs[sign]}${box(-30, 27, 60, 6, 3, ink)}${box(-20, 40, 40, 4, 2, ink, 'opacity=".6"')}${box(-24, 50, 48, 4, 2, ink, 'opacity=".6"')}</g>`;
}
/**
 * Taken from the parameter of print, so that a new sign is named in one place.
 */
export type Sign = Parameters<typeof print>[0];

/**
 * Unless an ink is given, the print is a much darker tone of the body.
 */
export function jar(
  body: string,
  lid: string,
  sign: Sign = 'leaf',
  ink = darker(body, 0.65),
): string {
  // Each call gives definitions and a fill that belong together; both pairs are needed because
  // body and lid differ in colour.
  const [b, l] = [rounded(body), rounded(lid)];
  return (
    shadow(112) +
    `<defs>${b.defs}${l.defs}</defs>` +
    shape('M-104 -120H104V-22Q104 0 80 0H-80Q-104 0 -104 -22Z', b.fill) +
    box(-110, -176, 220, 62, 12, l.fill) +
    box(-110, -122, 220, 5, 0, '#000', 'opacity=".16"') +
    at(0, -78, print(sign, ink, 0.95))
  );
}

/**
 * Three flat ellipses make the opening: a light rim, a darker hollow inside it, and then the
 * cream, whose outline rises above the rim at -104.
 */
export function openJar(body: string, cream: string): string {
  const b = rounded(body);
  return (
    shadow(112) +
    `<defs>${b.defs}</defs>` +
    shape('M-108 -104V-22Q-108 0 -82 0H82Q108 0 108 -22V-104Z', b.fill) +
    ellipse(0, -104, 108, 30, lighter(body, 0.5)) +
    ellipse(0, -102, 96, 24, darker(cream, 0.08)) +
    shape(
      'M-92 -106C-60 -136 -34 -112 -8 -138C16 -160 30 -124 52 -126C78 -126 92 -112 92 -102C80 -80 -70 -78 -92 -106Z',
      cream,
    ) +
    line('M-52 -104C-20 -122 10 -100 44 -112', darker(cream, 0.14), 5, 'opacity=".7"') +
    at(0, -46, print('leaf', darker(body, 0.6), 0.7))
  );
}

/**
 * The label is as wide as the glass, from -70 to 70. The dark strip over its right end, from 34
 * on, makes it look bent around the bottle, and the print sits slightly left to balance it.
 */
export function dropper(glass: string, label: string, sign: Sign = 'drop'): string {
  const [g, c] = [rounded(glass), rounded('#2c2026')];
  return (
    shadow(74) +
    `<defs>${g.defs}${c.defs}</defs>` +
    shape(
      'M-70 -150Q-70 -178 -34 -184V-202H34V-184Q70 -178 70 -150V-16Q70 0 54 0H-54Q-70 0 -70 -16Z',
      g.fill,
    ) +
    box(-58, -146, 10, 120, 5, '#fff', 'opacity=".3"') +
    box(-70, -128, 140, 92, 0, label) +
    box(34, -128, 36, 92, 0, '#000', 'opacity=".08"') +
    at(-4, -92, print(sign, darker(glass, 0.3), 0.8)) +
    box(-38, -236, 76, 42, 6, c.fill) +
    shape('M-20 -236V-282Q-20 -300 0 -300Q20 -300 20 -282V-236Z', '#4a343c') +
    box(-12, -286, 6, 44, 3, '#fff', 'opacity=".22"')
  );
}

/**
 * The parts overlap by 4 so that no gap shows: the collar ends at -286 below the shoulder at -290,
 * and the stem at -312 below the top of the collar at -316. The spout points to the left.
 */
export function pump(body: string, ink: string, sign: Sign = 'flower'): string {
  const [b, c] = [rounded(body), rounded('#F3E6D6')];
  return (
    shadow(88) +
    `<defs>${b.defs}${c.defs}</defs>` +
    shape(
      'M-84 -250Q-84 -286 -40 -290H40Q84 -286 84 -250V-20Q84 0 64 0H-64Q-84 0 -84 -20Z',
      b.fill,
    ) +
    box(-30, -316, 60, 30, 5, c.fill) +
    box(-8, -350, 16, 38, 0, c.fill) +
    shape('M-84 -356Q-84 -376 -60 -376H28Q36 -376 36 -366V-348H-58L-66 -340H-84Z', c.fill) +
    at(0, -160, print(sign, ink, 1.25))
  );
}

/**
 * Stands on its cap: the body narrows from 156 at the sealed end to 120 at the bottom, where the
 * cap covers its last 4 units. The 13 lines of the seal run evenly from x = -72 to 72.
 */
export function tube(body: string, cap: string, sign: Sign = 'sun', ink = '#fffaf0'): string {
  const [b, c] = [rounded(body), rounded(cap)];
  return (
    shadow(74) +
    `<defs>${b.defs}${c.defs}</defs>` +
    shape('M-78 -330H78L60 -56H-60Z', b.fill) +
    box(-82, -348, 164, 24, 4, lighter(body, 0.2)) +
    repeat(13, (i) => line(`M${-72 + i * 12} -344V-328`, darker(body, 0.2), 2)) +
    box(-56, -60, 112, 60, 8, c.fill) +
    repeat(9, (i) => line(`M${-44 + i * 11} -50V-10`, darker(cap, 0.2), 2, 'opacity=".6"')) +
    at(-3, -206, print(sign, ink, 1.15))
  );
}

/**
 * Drawn from the inside out: the ring hides the lower end of the stick, and the base hides the
 * lower end of the ring. The lighter face is the slanted cut at the tip.
 */
export function lipstick(colour: string, metal = '#E3B04B'): string {
  const [m, c, base] = [rounded(metal), rounded(colour), rounded('#2c1a22')];
  return (
    shadow(42) +
    `<defs>${m.defs}${c.defs}${base.defs}</defs>` +
    shape('M-26 -130V-214Q-22 -250 26 -262V-130Z', c.fill) +
    shape('M-26 -214Q-22 -250 26 -262Q22 -228 -26 -214Z', lighter(colour, 0.25)) +
    box(-31, -152, 62, 60, 3, m.fill) +
    box(-40, -98, 80, 98, 6, base.fill) +
    box(-40, -98, 80, 9, 2, m.fill)
  );
}

/**
 * The cap begins at -104, just where the shoulders of the bottle end.
 */
export function polish(colour: string): string {
  const [g, c] = [rounded(colour), rounded('#2c1a22')];
  return (
    shadow(52) +
    `<defs>${g.defs}${c.defs}</defs>` +
    shape('M-50 -84Q-50 -100 -24 -104H24Q50 -100 50 -84V-14Q50 0 36 0H-36Q-50 0 -50 -14Z', g.fill) +
    box(-40, -84, 10, 62, 5, '#fff', 'opacity=".45"') +
    shape('M-22 -104L-16 -218Q0 -228 16 -218L22 -104Z', c.fill)
  );
}

/**
 * The same block twice, the darker one 14 lower, so that its lower edge shows as the side of the
 * bar. Without the mark the top stays plain.
 */
export function soap(colour: string, mark = true): string {
  return (
    shadow(104) +
    box(-104, -62, 208, 62, 16, darker(colour, 0.2)) +
    box(-104, -76, 208, 58, 18, colour) +
    box(-92, -72, 184, 12, 6, lighter(colour, 0.3), 'opacity=".5"') +
    (mark
      ? at(
          0,
          -38,
          `<g transform="rotate(90)">${shape('M0 -26C14 -12 14 12 0 26C-14 12 -14 -12 0 -26Z', darker(colour, 0.26))}</g>`,
        )
      : '')
  );
}

/**
 * Needs at least two shades, since they are spread over a width of 296 divided by their number
 * less one. Five shades are 74 apart, at -148, -74, 0, 74 and 148; a single one would get NaN as
 * its position.
 */
export function palette(shades: string[]): string {
  return (
    shadow(176) +
    box(-172, -24, 344, 24, 8, '#2c1a22') +
    shape('M-166 -26L-150 -196Q-148 -206 -138 -206H138Q148 -206 150 -196L166 -26Z', '#3a2430') +
    shape('M-136 -192H136L150 -44H-150Z', '#F2D8CE') +
    shape('M-136 -192H-40L-98 -44H-150Z', '#fff', 'opacity=".45"') +
    `<g transform="translate(0 30)">${box(-184, -56, 368, 74, 10, '#3a2430')}${shades
      .map(
        (shade, i) =>
          ellipse(-148 + i * (296 / (shades.length - 1)), -20, 25, 19, shade) +
          ellipse(
            -152 + i * (296 / (shades.length - 1)),
            -25,
            13,
            7,
            lighter(shade, 0.4),
            'opacity=".5"',
          ),
      )
      .join('')}</g>`
  );
}

/**
 * The filling lies 6 higher than the dark ellipse beneath it and is a little smaller, which leaves
 * a shaded edge. The crumbs are finished markup in the bowl's own coordinates and are drawn last,
 * on top.
 */
export function bowl(colour: string, filling: string, crumbs = ''): string {
  const b = rounded(colour);
  return (
    shadow(150) +
    `<defs>${b.defs}</defs>` +
    shape('M-160 -116C-154 -30 -86 0 0 0C86 0 154 -30 160 -116Z', b.fill) +
    ellipse(0, -116, 160, 40, lighter(colour, 0.35)) +
    ellipse(0, -112, 144, 32, darker(filling, 0.16)) +
    ellipse(0, -106, 138, 27, filling) +
    line(
      'M-84 -108C-40 -124 -10 -96 40 -110C70 -118 86 -108 96 -104',
      lighter(filling, 0.4),
      7,
      'opacity=".7"',
    ) +
    crumbs
  );
}

/**
 * Has no shadow of its own. The handle ends at the origin and the hair points up to -312, so a
 * caller can turn the brush around the end of its handle.
 */
export function brush(handle: string, hair = '#6b4230'): string {
  return (
    shape('M-9 0L-7 -170H7L9 0Q0 12 -9 0Z', handle) +
    box(-12, -206, 24, 40, 2, '#E3B04B') +
    shape('M-12 -206C-38 -262 -22 -300 0 -312C22 -300 38 -262 12 -206Z', hair) +
    line('M-4 -214C-14 -256 -8 -284 0 -300', lighter(hair, 0.3), 3, 'opacity=".6"')
  );
}

/**
 * The teeth hang down from y = 0 to 118 and the back rises above it, so the origin lies where the
 * two meet. Each tooth is 8 wide and leans 4 to the right; the next follows after 15.
 */
export function comb(colour: string): string {
  return (
    repeat(9, (i) =>
      shape(`M${-64 + i * 15} 0L${-60 + i * 15} 118H${-52 + i * 15}L${-56 + i * 15} 0Z`, colour),
    ) +
    shape(
      'M-70 6V-30C-70 -72 -34 -70 -26 -104C-16 -146 16 -146 26 -104C34 -70 70 -72 70 -30V6Z',
      colour,
    ) +
    circle(0, -100, 11, darker(colour, 0.5), 'opacity=".55"') +
    line('M-44 -24H44M-34 -38H34', darker(colour, 0.35), 4)
  );
}

/** Growing things. */

export function frond(colour: string, length = 260, leaves = 9): string {
  // Leaves sit in pairs on a stem that grows up from the origin. The stem is added last and covers
  // the points where they join.
  return (
    repeat(leaves, (i) => {
      // The lowest pair starts at 16 percent of the length: with the defaults at about -42, and
      // the topmost at about -227.
      const y = -length * 0.16 - (i * length * 0.8) / leaves;
      // A half sine makes the middle leaves longest. The offsets 1.2 and 1.4 keep both ends away
      // from zero and equal: with 9 leaves of a frond 260 long, the first and last measure about
      // 33 and the fifth about 94.
      const size = length * 0.36 * Math.sin(((i + 1.2) / (leaves + 1.4)) * Math.PI);
      // The side is -1 for left and 1 for right; it turns the leaf by 56 degrees and picks the
      // darker tone for the right.
      const leaf = (side: number) =>
        `<g transform="translate(0 ${y}) rotate(${side * 56})">${shape(`M0 0C${size * 0.16} ${-size * 0.3} ${size * 0.14} ${-size * 0.8} 0 ${-size}C${-size * 0.14} ${-size * 0.8} ${-size * 0.16} ${-size * 0.3} 0 0Z`, side > 0 ? darker(colour, 0.15) : colour)}</g>`;
      return leaf(-1) + leaf(1);
    }) + line(`M0 0V${-length * 0.96}`, darker(colour, 0.25), 5)
  );
}

export function aloe(colour = '#5E9C76'): string {
  // Angle from upright and length of each blade. The order is the order of painting: the flat
  // outer ones come first, so the steep ones in the middle cover their bases.
  const blades: [number, number][] = [
    [-62, 190],
    [58, 200],
    [-38, 250],
    [36, 260],
    [-14, 300],
    [12, 286],
  ];
  // Width is fixed at the root and the curves scale with the length, so longer blades look
  // slimmer. Those that lean to the right are darker.
  return blades
    .map(
      ([turn, size]) =>
        `<g transform="rotate(${turn})">${shape(`M-20 0C-26 ${-size * 0.5} -10 ${-size * 0.9} 0 ${-size}C10 ${-size * 0.9} 26 ${-size * 0.5} 20 0Z`, turn > 0 ? darker(colour, 0.14) : colour)}${line(`M-6 -14C-10 ${-size * 0.5} -4 ${-size * 0.8} 0 ${-size * 0.92}`, lighter(colour, 0.35), 4, 'opacity=".6"')}</g>`,
    )
    .join('');
}

/**
 * The origin is the middle of the flower, not a foot to stand on. The petals alternate between two
 * tones, but as there are five, the last and the first are both dark. The dots of pollen gather
 * around the end of the stamen at 58, -42.
 */
export function hibiscus(colour: string): string {
  return (
    repeat(
      5,
      (i) =>
        `<g transform="rotate(${i * 72})">${shape('M0 0C-58 -26 -62 -92 -22 -108C-8 -114 8 -112 22 -108C62 -92 58 -26 0 0Z', i % 2 ? colour : darker(colour, 0.1))}${line('M0 -16V-84M-8 -22L-24 -78M8 -22L24 -78', darker(colour, 0.28), 2.5, 'opacity=".5"')}</g>`,
    ) +
    circle(0, 0, 17, darker(colour, 0.45)) +
    line('M0 0Q26 -26 58 -42', '#F6D67A', 7) +
    repeat(5, (i) => circle(46 + (i % 3) * 9, -50 + i * 7, 5, '#F2B33D'))
  );
}

/**
 * Everything scales with r around the centre. At the default of 70 the rind is about 8 wide, and
 * nine segments, 40 degrees apart, stop short of it so that a pale ring remains.
 */
export function orange(r = 70): string {
  return (
    circle(0, 0, r, '#EE8B2D') +
    circle(0, 0, r * 0.89, '#FFF1D6') +
    repeat(
      9,
      (i) =>
        `<g transform="rotate(${i * 40})">${shape(`M0 ${-r * 0.1}L${r * 0.25} ${-r * 0.68}Q0 ${-r * 0.96} ${-r * 0.25} ${-r * 0.68}Z`, '#F8A13F')}</g>`,
    )
  );
}

/**
 * Half a fruit around the origin, from -112 to 84. Skin, green flesh and pale flesh are the same
 * outline in shrinking sizes, with the stone and its gleam on top.
 */
export function avocado(): string {
  return (
    shape(
      'M0 -112C30 -112 40 -64 62 -24C86 24 60 84 0 84C-60 84 -86 24 -62 -24C-40 -64 -30 -112 0 -112Z',
      '#3E5B32',
    ) +
    shape(
      'M0 -98C22 -98 30 -58 50 -20C70 22 50 70 0 70C-50 70 -70 22 -50 -20C-30 -58 -22 -98 0 -98Z',
      '#C9D77B',
    ) +
    shape(
      'M0 -78C14 -70 22 -44 38 -14C54 20 40 56 0 56C-40 56 -54 20 -38 -14C-22 -44 -14 -70 0 -78Z',
      '#E8E9A6',
    ) +
    circle(0, 16, 31, '#7A4A2B') +
    ellipse(-10, 6, 10, 7, '#B97C50', 'opacity=".8"')
  );
}

/**
 * The fibres follow the round underside of the shell: the middle one starts at -20, the outermost
 * at -36. The small l in the path draws each relative to its start.
 */
export function coconut(): string {
  return (
    circle(0, -74, 80, '#6B4230') +
    ellipse(0, -92, 74, 58, '#FFFDF6') +
    ellipse(0, -86, 56, 40, '#E9E4D6') +
    ellipse(-6, -82, 50, 32, '#F8F5EC') +
    repeat(9, (i) =>
      line(`M${-60 + i * 14} ${-20 - Math.abs(4 - i) * 4}l6 14`, '#4A2B1F', 3, 'opacity=".6"'),
    )
  );
}

/**
 * A small heap of nine in two rows; those of the upper row are painted later and lie over the
 * lower ones.
 */
export function nuts(colour = '#8A5539', seed = 2): string {
  const next = chance(seed);
  return repeat(9, (i) => {
    // The remainder gives the column, 44 apart, and the division the row, 26 higher. Nut 7 thus
    // starts from x = -4 and y = -44 before it is shifted. Changing the order of the three draws
    // would change the heap for a given seed.
    const [x, y, turn] = [
      -92 + (i % 5) * 44 + next() * 14,
      -18 - Math.floor(i / 5) * 26 - next() * 6,
      next() * 120 - 60,
    ];
    return at(
      x,
      y,
      ellipse(0, 0, 27, 19, i % 2 ? colour : darker(colour, 0.18)) +
        ellipse(-8, -7, 9, 4, lighter(colour, 0.5), 'opacity=".6"'),
      1,
      turn,
    );
  });
}

/**
 * The plant is finished markup whose foot is set at -104. It is painted before the pot, so that
 * the rim, from -128 to -96, hides where it begins.
 */
export function pot(plant: string, colour = '#C4694A'): string {
  const p = rounded(colour);
  return `${shadow(84)}<defs>${p.defs}</defs>${at(0, -104, plant)}${shape('M-70 -110H70L54 -10Q52 0 40 0H-40Q-52 0 -54 -10Z', p.fill)}${box(-80, -128, 160, 32, 8, p.fill)}`;
}

/** A dab of cream or foundation, drawn out by a finger. */
export function swatch(colour: string, length = 230): string {
  // Horizontal measures are shares of the length while vertical ones are fixed, so a longer dab
  // isn't thicker. This one outline serves the shadow, the colour and the clipping.
  const d = `M0 -46C${length * 0.2} -56 ${length * 0.45} -40 ${length * 0.7} -44C${length * 0.86} -46 ${length * 0.9} -30 ${length} -28C${length * 0.94} -20 ${length * 1.08} -10 ${length * 0.98} 0C${length * 1.04} 10 ${length * 0.9} 14 ${length * 0.94} 26C${length * 0.8} 24 ${length * 0.6} 46 ${length * 0.36} 42C${length * 0.2} 40 ${length * 0.1} 50 0 46C-56 42 -56 -42 0 -46Z`;
  // The four streaks start left of the dab and would run past its edge, so they are clipped to it.
  // They draw closer together along the way, from 19 apart to 12.
  return (
    soft(at(6, 12, shape(d, '#3b1620')), 7, 0.25) +
    shape(d, colour) +
    clipped(
      d,
      repeat(4, (i) =>
        line(
          `M-10 ${-30 + i * 19}C${length * 0.4} ${-38 + i * 19} ${length * 0.7} ${-22 + i * 15} ${length} ${-20 + i * 12}`,
          i % 2 ? darker(colour, 0.16) : lighter(colour, 0.3),
          4,
          'opacity=".5"',
        ),
      ),
    )
  );
}

/** Light falling through leaves or a window onto a wall. */
export function sunlight(width: number, height: number): string {
  // Ids count for the whole picture, so each call takes a new one for its gradient.
  const id = newId('pane');
  // Three slanted beams, each 18 percent of the width and shifted by 32 percent on the way down.
  // At a width of 1000 the first runs from 20–200 at the top to 340–520 at the bottom, and the
  // third ends exactly at 1000.
  return `<defs><linearGradient id="${id}" x2="1" y2="1"><stop stop-color="#fff" stop-opacity=".32"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient></defs>${soft(
    repeat(3, (i) =>
      shape(
        `M${width * (0.02 + i * 0.24)} 0H${width * (0.2 + i * 0.24)}L${width * (0.52 + i * 0.24)} ${height}H${width * (0.34 + i * 0.24)}Z`,
        `url(#${id})`,
      ),
    ),
    5,
  )}`;
}
