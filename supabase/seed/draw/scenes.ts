/*
 * Composes the larger illustrations, the hairstyle pictures, the covers and the round-looking page
 * signs as SVG strings. Each scene is a backdrop followed by its parts from far to near, as later
 * markup covers earlier. Objects, people and cloth come from the other modules and are placed with
 * at, by a position, a scale and sometimes a turn. Everything is computed once on loading, and
 * what looks scattered comes from remainders of i, so those positions repeat exactly on each run.
 */
import { LOOKS } from './looks.ts';
import * as o from './objects.ts';
import { bust, type Look } from './people.ts';
import {
  at,
  box,
  circle,
  clipped,
  darker,
  ellipse,
  lighter,
  line,
  type Picture,
  repeat,
  rounded,
  shape,
  soft,
} from './svg.ts';
import { type Cloth, type Motif, wax } from './wax.ts';

/**
 * Sizes are in pixels, and the content has to use the same space, since nothing rescales it here.
 */
const picture = (name: string, width: number, height: number, content: string): Picture => ({
  name,
  width,
  height,
  content,
});

/** A hairstyle to look at: larger than a portrait, before a quiet wall. */
const style = (name: string, look: Partial<Look>, wall: string, glow: string): Picture =>
  picture(
    name,
    800,
    1000,
    box(0, 0, 800, 1000, 0, wall) +
      circle(400, 430, 330, glow) +
      o.sunlight(800, 1000) +
      at(0, 190, bust({ ...LOOKS.christelle!, earrings: 'hoops', smile: true, ...look }), 1.5625),
  );

/**
 * A blurred disc of one and a half times the radius makes the glow, and the sharp one goes over
 * it: 84 gets a halo of 126.
 */
const sun = (x: number, y: number, r: number, colour: string) =>
  soft(circle(x, y, r * 1.5, colour), 40, 0.5) + circle(x, y, r, colour);

/**
 * The foot stands at 0, 0 and the palm grows upwards into negative y, so the caller places it by
 * its base.
 */
function palm(height: number, colour: string): string {
  // All measures follow the height, and the trunk leans right by 0.12 of it. At 430 the crown sits
  // near 56, -430, and each of the seven leaves is about 224 long. They are the same shape, turned
  // about the crown from -146 to 66 degrees.
  return (
    shape(
      `M-9 0Q${height * 0.05} ${-height * 0.5} ${height * 0.12} ${-height}H${height * 0.12 + 9}Q${height * 0.08} ${-height * 0.5} 11 0Z`,
      colour,
    ) +
    [-128, -96, -58, -22, 14, 50, 84]
      .map((turn) =>
        at(
          height * 0.12 + 4,
          -height,
          shape(
            `M0 0C${height * 0.2} ${-height * 0.14} ${height * 0.42} ${-height * 0.06} ${height * 0.52} ${height * 0.12}C${height * 0.34} ${height * 0.02} ${height * 0.16} ${height * 0.03} 0 0Z`,
            colour,
          ),
          1,
          turn - 18,
        ),
      )
      .join('')
  );
}

/**
 * The gradient must be defined in the same markup, because the sky's fill refers to it by its id,
 * dusk. The glints spread by remainders: i = 1 starts at 137, 533 and i = 2 at 274, 586, and none
 * lies above 480, where the water has begun. The sun's reflection sits straight below it at x 640
 * and narrows from 92 to 32.
 */
const river = picture(
  'fleuve',
  1000,
  750,
  `<defs><linearGradient id="dusk" x2="0" y2="1"><stop stop-color="#F9A26C"/><stop offset=".55" stop-color="#FBC687"/><stop offset="1" stop-color="#FFE4A8"/></linearGradient></defs>` +
    box(0, 0, 1000, 460, 0, 'url(#dusk)') +
    sun(640, 350, 84, '#FFF3C9') +
    shape(
      'M0 420C120 360 210 402 330 380C470 352 560 410 700 388C820 368 910 398 1000 380V470H0Z',
      '#B5566A',
    ) +
    shape('M0 446C200 414 360 452 560 430C760 410 880 448 1000 430V480H0Z', '#7E3A5C') +
    box(0, 460, 1000, 290, 0, '#E98A6B') +
    repeat(26, (i) =>
      line(
        `M${(i * 137) % 960} ${480 + ((i * 53) % 250)}h${50 + ((i * 31) % 90)}`,
        i % 3 ? '#FBC687' : '#C9627A',
        5,
        'opacity=".6"',
      ),
    ) +
    repeat(7, (i) => ellipse(640, 478 + i * 24, 92 - i * 10, 6, '#FFF3C9', 'opacity=".75"')) +
    shape(
      'M250 566C330 600 470 600 560 560C540 614 470 632 392 630C320 628 270 606 250 566Z',
      '#3C1E33',
    ) +
    circle(420, 486, 19, '#3C1E33') +
    shape('M392 590C392 530 400 508 420 508C442 508 450 530 452 590Z', '#3C1E33') +
    line('M450 524L520 470M520 470L352 668', '#3C1E33', 7) +
    at(930, 750, palm(430, '#3C1E33')) +
    at(60, 750, palm(330, '#4A2440')),
);

/**
 * goods is markup in the stall's own space, where x 0 is its middle and the counter's top is at y
 * 454. Place things with their foot at 454, or they will float or sink.
 */
function stall(x: number, colours: [string, string], goods: string): string {
  // The six awning panels alternate two colours. Each is 60 wide at the lower edge, from -180 to
  // 180 in total, and narrower at the top. The goods are painted last, in front of posts and
  // counter.
  return at(
    x,
    0,
    box(-150, 470, 300, 170, 6, '#8A5539') +
      box(-164, 454, 328, 26, 6, '#A4693F') +
      line('M-140 470V240M140 470V240', '#6B4230', 10) +
      repeat(6, (i) =>
        shape(
          `M${-180 + i * 60} 250Q${-150 + i * 60} 290 ${-120 + i * 60} 250L${-120 + i * 50 + 10} 170H${-160 + i * 53}Z`,
          colours[i % 2]!,
        ),
      ) +
      goods,
  );
}
/**
 * The seller follows both stalls, so she stands before them. Her bust is drawn at half size and
 * ends at y 612, which is why the skirt, starting at 590, comes after it and hides that edge. The
 * skirt's outline is used twice, first as a plain fill and then as the clip for the patterned
 * cloth. Of the two soaps, the second stands 24 higher, on top of the first.
 */
const market = picture(
  'marche',
  1000,
  750,
  box(0, 0, 1000, 750, 0, '#FCE0B8') +
    sun(820, 130, 70, '#FFD067') +
    repeat(8, (i) =>
      box(i * 130 - 20, 220 + (i % 3) * 36, 120, 300, 4, i % 2 ? '#F2BE92' : '#EDAE86'),
    ) +
    box(0, 600, 1000, 150, 0, '#D98E5F') +
    stall(
      220,
      ['#D7263D', '#FFF6EA'],
      at(-80, 454, o.jar('#F7EBD8', '#A4693F'), 0.42) +
        at(10, 454, o.pump('#7FB3A8', '#FFFFFF'), 0.34) +
        at(90, 454, o.soap('#4A3029'), 0.36) +
        at(90, 430, o.soap('#5B3C30'), 0.34),
    ) +
    stall(
      760,
      ['#1F7A6B', '#FFF6EA'],
      at(-86, 454, o.dropper('#C77A32', '#FFFFFF'), 0.42) +
        at(0, 454, o.jar('#EFA7A7', '#FFFFFF', 'flower'), 0.42) +
        at(92, 454, o.tube('#FFB52E', '#FFFFFF'), 0.36),
    ) +
    at(382, 352, bust(LOOKS.mireille!), 0.5) +
    at(560, 330, '', 1) +
    shape('M412 590H612L640 750H384Z', '#1F4E79') +
    clipped(
      'M412 590H612L640 750H384Z',
      at(380, 586, wax('suns', ['#1F4E79', '#F2B33D', '#E4572E'], 270, 170, 52)),
    ),
);

/**
 * The two outer figures are centred near 232 and 772, and the third, at 500, is painted last so
 * that her shoulders overlap both. All three reach below y 800, so no body ends inside the
 * picture.
 */
const friends = picture(
  'amies',
  1000,
  800,
  box(0, 0, 1000, 800, 0, '#FFD9C2') +
    circle(500, 430, 360, '#FF9F7A') +
    o.sunlight(1000, 800) +
    at(-70, 200, bust(LOOKS.fatou!), 1.18) +
    at(470, 200, bust(LOOKS.christelle!), 1.18) +
    at(226, 262, bust(LOOKS.aicha!), 1.07),
);

/**
 * The mirror is a gold box with a rounded glass laid in it. Glass and reflection share one clip,
 * which cuts the shoulders off at its edge. Bottles and jars stand at y 600, the top of the table,
 * and the chair's back comes last because it is nearest.
 */
const salon = picture(
  'salon',
  900,
  900,
  box(0, 0, 900, 900, 0, '#E5DCEF') +
    box(0, 690, 900, 210, 0, '#B99BC9') +
    o.sunlight(900, 690) +
    box(270, 120, 360, 440, 180, '#D9A441') +
    clipped(
      'M286 300A164 164 0 0 1 614 300V380A164 164 0 0 1 286 380Z',
      box(270, 120, 360, 440, 0, '#F6EEFB') + at(168, 88, bust(LOOKS.odile!), 1.1),
    ) +
    repeat(7, (i) => {
      // Seven bulbs over half a circle, from pi to twice pi, which is the upper half as y grows
      // downwards: i = 0 gives 236, 300, i = 3 the top at 450, 86, and i = 6 gives 664, 300.
      const a = Math.PI * (1 + i / 6);
      return (
        circle(450 + Math.cos(a) * 214, 300 + Math.sin(a) * 214, 13, '#FFF4C9') +
        soft(circle(450 + Math.cos(a) * 214, 300 + Math.sin(a) * 214, 20, '#FFE48A'), 10, 0.7)
      );
    }) +
    box(130, 600, 640, 26, 8, '#7A4F8C') +
    box(150, 626, 600, 90, 6, '#8F63A3') +
    circle(450, 668, 9, '#D9A441') +
    at(210, 600, o.pump('#F4EBDD', '#7A4F8C'), 0.42) +
    at(300, 600, o.jar('#E9B5C8', '#FFFFFF', 'flower'), 0.4) +
    at(640, 600, o.polish('#C8447A'), 0.6) +
    at(710, 600, o.pot(o.aloe()), 0.45) +
    shape('M330 900V800Q330 730 400 730H500Q570 730 570 800V900Z', '#5A2F6C') +
    shape('M352 900V806Q352 752 404 752H496Q548 752 548 806V900Z', '#6F3F84'),
);

/**
 * x is the left edge and y the bottom, so the box rises from where it stands. The darker side, the
 * tape and the heart's position are shares of w and h, while the heart itself keeps its size.
 */
const parcel = (x: number, y: number, w: number, h: number, colour = '#D6A06C') =>
  soft(ellipse(x + w * 0.55, y + 4, w * 0.6, 14, '#3b1620'), 8, 0.35) +
  box(x, y - h, w, h, 6, colour) +
  box(x + w * 0.72, y - h, w * 0.28, h, 6, darker(colour, 0.1)) +
  box(x + w * 0.42, y - h, w * 0.14, h, 0, lighter(colour, 0.35)) +
  at(
    x + w * 0.2,
    y - h * 0.4,
    shape(
      'M0 14C-22 0 -18 -20 -6 -18C0 -17 0 -12 0 -12C0 -12 0 -17 6 -18C18 -20 22 0 0 14Z',
      '#C8447A',
    ),
  );
/**
 * The stack depends on bottom edges: the first parcel stands at 690 and is 210 high, so the second
 * stands at 480. Change that height and the upper y must follow. The board's four lines take their
 * lengths from a list, which needs as many entries as repeat counts.
 */
const parcels = picture(
  'colis',
  900,
  900,
  box(0, 0, 900, 900, 0, '#CFE7E0') +
    box(0, 640, 900, 260, 0, '#F4E6D0') +
    o.sunlight(900, 640) +
    box(120, 180, 250, 190, 10, '#8CC2BA') +
    repeat(4, (i) => line(`M150 ${220 + i * 36}h${[180, 130, 160, 90][i]}`, '#FFFFFF', 9)) +
    parcel(420, 690, 330, 210) +
    parcel(470, 480, 230, 150, '#E4B584') +
    parcel(130, 790, 280, 170, '#E4B584') +
    at(660, 850, o.jar('#F7EBD8', '#A4693F'), 0.85) +
    at(820, 840, o.lipstick('#C8447A'), 0.8),
);

/**
 * Four bands of 225 fill the 900. Each cloth is clipped to its own band, so its motifs don't run
 * into the next, and gets a pale strip on top and a dark one below to look folded. The type
 * assertion keeps the entries as pairs of motif and cloth, which wax needs. The disc with the
 * earrings comes last, its middle at 560 - 110, which is 450, the centre of the picture.
 */
const cloths = picture(
  'pagnes',
  900,
  900,
  (
    [
      ['suns', ['#1F4E79', '#F2B33D', '#E4572E']],
      ['leaves', ['#B3324F', '#FBE3B5', '#2E7D6B']],
      ['shells', ['#0F766E', '#F8D477', '#E4572E']],
      ['steps', ['#F2B33D', '#7B1E3A', '#FFF6EA']],
    ] as [Motif, Cloth][]
  )
    .map(
      ([motif, cloth], i) =>
        soft(box(-20, 222 * i + 214, 940, 30, 0, '#1a0d12'), 12, 0.5) +
        clipped(
          `M0 ${225 * i}H900V${225 * i + 225}H0Z`,
          at(0, 225 * i, wax(motif, cloth, 900, 225, 190)) +
            box(0, 225 * i, 900, 16, 0, '#FFFFFF', 'opacity=".25"') +
            box(0, 225 * i + 200, 900, 25, 0, '#1a0d12', 'opacity=".18"'),
        ),
    )
    .join('') +
    at(
      450,
      560,
      circle(0, -110, 150, '#FFF6EA') +
        `<circle cx="-60" cy="-96" r="52" fill="none" stroke="#D9A441" stroke-width="13"/><circle cx="62" cy="-96" r="52" fill="none" stroke="#D9A441" stroke-width="13"/>` +
        circle(-60, -152, 8, '#8A5A2B') +
        circle(62, -152, 8, '#8A5A2B'),
    ),
);

/**
 * nails holds five colours: four fingers from left to right, then the thumb. They are read without
 * a check, so a shorter list would leave a nail with no colour.
 */
function hand(skin: string, nails: string[]): string {
  // Each finger runs from top down to y 420, inside the palm, and turns about a point at y 300, so
  // that the fingers fan out while their lower ends stay hidden. The nail is 0.68 of the finger's
  // width, and its curved tip rises 17 above top.
  const finger = (x: number, top: number, w: number, turn: number, nail: string) =>
    `<g transform="rotate(${turn} ${x} 300)">${box(x - w / 2, top, w, 420 - top, w / 2, skin)}${shape(`M${x - w * 0.34} ${top + 44}V${top + 6}Q${x} ${top - 40} ${x + w * 0.34} ${top + 6}V${top + 44}Q${x} ${top + 58} ${x - w * 0.34} ${top + 44}Z`, nail)}${ellipse(x - w * 0.12, top + 14, 4, 15, '#FFFFFF', 'opacity=".5"')}</g>`;
  // Palm and fingers have the same colour and no outline, so they merge into one shape. The thumb
  // is drawn upright around 0 and then turned by -48 degrees, and the creases and bracelets go on
  // top.
  return (
    shape(
      'M-124 310C-134 420 -96 520 -74 560V900H106V560C132 500 146 420 127 300Q0 250 -124 310Z',
      skin,
    ) +
    finger(-94, 92, 58, -7, nails[0]!) +
    finger(-30, 40, 62, -2, nails[1]!) +
    finger(36, 58, 61, 3, nails[2]!) +
    finger(98, 130, 54, 9, nails[3]!) +
    at(
      -96,
      500,
      box(-31, -176, 62, 220, 31, skin) +
        shape('M-21 -132V-164Q0 -210 21 -164V-132Q0 -118 -21 -132Z', nails[4]!),
      1,
      -48,
    ) +
    line('M-62 400q14 34 8 60M70 396q-6 40 6 60', darker(skin, 0.25), 4, 'opacity=".6"') +
    box(-74, 640, 186, 22, 10, '#D9A441') +
    box(-74, 676, 186, 10, 5, '#F3D27A')
  );
}
/**
 * Placed 60 down, the arm ends at y 960, past the lower edge, so it seems to come in from below.
 * The two bottles take the colours of the first and third nails.
 */
const nails = picture(
  'ongles',
  900,
  900,
  box(0, 0, 900, 900, 0, '#FCE8A9') +
    circle(450, 420, 330, '#F6C04E') +
    o.sunlight(900, 900) +
    at(450, 60, hand('#7F4B30', ['#D7263D', '#F7EBD8', '#1F7A6B', '#D7263D', '#F46036'])) +
    at(150, 850, o.polish('#D7263D'), 0.9) +
    at(770, 850, o.polish('#1F7A6B'), 0.9),
);

/**
 * leaves must hold at least one colour, as the fronds cycle through it. Their feet are at y 500,
 * below the 480 edge, and they tilt by -22 + (i * 17) % 44: -22, -5, 12, then -15, always between
 * -22 and 21. The flowers step through 400, 330 and 260 and alternate the bloom with a paler tint
 * of it.
 */
const garden = (name: string, ground: string, leaves: string[], bloom: string): Picture =>
  picture(
    name,
    1200,
    480,
    box(0, 0, 1200, 480, 0, ground) +
      repeat(14, (i) =>
        at(
          i * 96 - 20,
          500,
          o.frond(leaves[i % leaves.length]!, 300 + (i % 4) * 50),
          1,
          -22 + ((i * 17) % 44),
        ),
      ) +
      repeat(6, (i) =>
        at(
          90 + i * 210,
          400 - (i % 3) * 70,
          o.hibiscus(i % 2 ? bloom : lighter(bloom, 0.3)),
          0.62,
          i * 31,
        ),
      ),
  );
/**
 * Cloth alone, at the same 1200 by 480 as garden, so the two kinds of cover are interchangeable in
 * size.
 */
const cover = (name: string, motif: Motif, cloth: Cloth): Picture =>
  picture(name, 1200, 480, wax(motif, cloth, 1200, 480, 260));

/**
 * Entries made with style change only what they name and take the rest from christelle's look,
 * with hoops and a smile added. The scale of 1.5625 widens the 512 of a bust to exactly 800, and
 * its lower end falls at about 1002, just past the edge. 'foulard' must pass wrap because its hair
 * asks for it, and it repeats the cloth for the top.
 */
export const SCENES: Picture[] = [
  river,
  market,
  friends,
  salon,
  parcels,
  cloths,
  nails,
  style('tresses', { hair: 'braids' }, '#E8DCCB', '#CBB28E'),
  style('couronne', { hair: 'crown', top: '#C8447A', skin: '#8A5539' }, '#F8D5DF', '#EFA4BC'),
  style(
    'afro',
    { hair: 'afro', top: '#2E7D6B', skin: '#5A3325', lips: '#B3324F', seed: 11 },
    '#D7E9DC',
    '#9CC9AC',
  ),
  style(
    'chignon',
    { hair: 'puff', top: '#F2B33D', skin: '#A4693F', seed: 9 },
    '#D9E3F6',
    '#A6BDE8',
  ),
  style(
    'foulard',
    {
      hair: 'wrap',
      wrap: ['leaves', ['#B3324F', '#FBE3B5', '#2E7D6B']],
      top: '#B3324F',
      topCloth: ['leaves', ['#B3324F', '#FBE3B5', '#2E7D6B']],
      skin: '#6F4230',
    },
    '#FBE3B5',
    '#F5C46B',
  ),
  garden('jardin', '#123F3A', ['#2E7D6B', '#4E9C86', '#7C9A5B'], '#E5566D'),
  garden('aurore', '#FBD7C6', ['#E59A7D', '#C9627A', '#F2B33D'], '#C8447A'),
  cover('soleils', 'suns', ['#7B1E3A', '#F2B33D', '#F7C9C0']),
  cover('coquilles', 'shells', ['#1F4E79', '#8FC1E3', '#F2B33D']),
];

/** Signs of Pages, to be known at the size of a fingertip. */
const sign = (name: string, ground: string, content: string): Picture =>
  picture(name, 512, 512, box(0, 0, 512, 512, 0, ground) + content);
/**
 * With half its stroke the ring reaches about 200 from the middle, which leaves some 55 of ground
 * around it.
 */
const ring = (colour: string) =>
  `<circle cx="256" cy="256" r="196" fill="none" stroke="${colour}" stroke-width="9"/>`;
/**
 * y is the baseline, not the middle, so it has to be tuned to the size by eye. The font must be
 * installed where the pictures are drawn, or the browser puts another in its place.
 */
const letters = (text: string, colour: string, size: number, y = 300) =>
  `<text x="256" y="${y}" text-anchor="middle" font-family="Liberation Serif" font-style="italic" font-weight="700" font-size="${size}" fill="${colour}">${text}</text>`;
/**
 * Comes in two parts that belong together: a picture that uses gold.fill has to include gold.defs
 * as well, as page-miroir does.
 */
const gold = rounded('#E3B04B');

/**
 * Each sign keeps to a few large shapes on one ground. Some openings are just paint in another
 * colour: the door of page-case repeats its ground, and the mirror's glass is 22 smaller each way
 * than the gold below it, which leaves the rim. In page-tresses, seven equal leaves step down by
 * 46 from y 104, moving 34 to the left and right in turn and tilting by 42 degrees either way,
 * which reads as a plait.
 */
export const SIGNS: Picture[] = [
  sign(
    'page-case',
    '#8A4B2A',
    ring('#F3D9B8') +
      at(
        256,
        330,
        shape('M-110 0V-86L0 -176L110 -86V0Z', '#F3D9B8') +
          shape('M-34 0V-56A34 34 0 0 1 34 -56V0Z', '#8A4B2A') +
          line('M-140 -78L0 -194L140 -78', '#F2B33D', 16),
      ),
  ),
  sign(
    'page-perle',
    '#0F4C5C',
    circle(256, 256, 118, '#F6E7DA') +
      circle(256, 256, 118, '#9CC3D9', 'opacity=".25"') +
      ellipse(214, 204, 40, 26, '#FFFFFF', 'transform="rotate(-32 214 204)"') +
      line('M90 376Q172 330 256 376T422 376M120 424Q188 386 256 424T392 424', '#7FC8C2', 14),
  ),
  sign(
    'page-ndolo',
    '#C8447A',
    at(
      256,
      262,
      shape(
        'M0 150C-190 20 -170 -130 -74 -130C-30 -130 0 -94 0 -72C0 -94 30 -130 74 -130C170 -130 190 20 0 150Z',
        '#FFF1E6',
      ),
    ) + letters('nd', '#C8447A', 150, 290),
  ),
  sign(
    'page-tresses',
    '#4B2A63',
    repeat(7, (i) =>
      at(
        256 + (i % 2 ? 34 : -34),
        104 + i * 46,
        shape(
          'M0 -62C38 -40 40 34 0 66C-40 34 -38 -40 0 -62Z',
          ['#F3C14B', '#E9E1F2', '#C98BD1'][i % 3]!,
        ),
        1.1,
        i % 2 ? 42 : -42,
      ),
    ) + circle(256, 442, 17, '#F3C14B'),
  ),
  sign(
    'page-grace',
    '#E7F2F4',
    circle(256, 256, 190, '#2F7F8C') +
      box(230, 136, 52, 240, 20, '#FFFFFF') +
      box(136, 230, 240, 52, 20, '#FFFFFF') +
      at(
        330,
        372,
        shape('M0 -74C34 -30 44 -10 44 8A44 44 0 0 1 -44 8C-44 -10 -34 -30 0 -74Z', '#F4A7A0'),
      ),
  ),
  sign('page-aicha', '#FF9F7A', at(-60, -14, bust({ ...LOOKS.aicha!, top: '#7B1E3A' }), 1.24)),
  sign(
    'page-miroir',
    '#1B1E40',
    `<defs>${gold.defs}</defs>` +
      ellipse(256, 214, 126, 150, gold.fill) +
      ellipse(256, 214, 104, 128, '#BFD8EE') +
      shape('M190 280L300 110L330 130L214 318Z', '#FFFFFF', 'opacity=".6"') +
      box(236, 356, 40, 110, 16, gold.fill),
  ),
  sign(
    'page-sika',
    '#F2B33D',
    circle(256, 256, 186, '#2C1A22') + at(256, 384, o.lipstick('#D7263D'), 1.02),
  ),
];
