/*
 * Composes the example photos for skin and for products as SVG strings, from a backdrop, a subject
 * and sometimes a fault such as glare or blur. Small helpers return markup and nest freely: a
 * label goes into a carton, the carton is turned, and the result is laid on wood. Subjects may
 * reach beyond the frame, because the export at the end clips each picture to it. The slash in a
 * name becomes a folder when the pictures are saved.
 */
import { encode } from 'uqr';
import { LOOKS } from './looks.ts';
import * as o from './objects.ts';
import { bust } from './people.ts';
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
  shape,
  soft,
} from './svg.ts';

// What the scanner shows as photos to take, and to avoid: 360 by 480.

const picture = (name: string, content: string): Picture => ({
  name,
  width: 360,
  height: 480,
  content,
});

/**
 * y is the baseline. The text is not escaped, and more is pasted in as further attributes.
 */
const words = (x: number, y: number, size: number, text: string, ink: string, more = '') =>
  `<text x="${x}" y="${y}" font-family="sans-serif" font-size="${size}" fill="${ink}" ${more}>${text}</text>`;
/**
 * Makes x the middle of the text instead of its start.
 */
const centred = 'text-anchor="middle"';

// Skin ------------------------------------------------------------------------------------------------

const wall = (colour: string, light = '#ffffff') =>
  box(0, 0, 360, 480, 0, colour) + soft(shape('M0 0H170L40 480H0Z', light), 30, 0.5);

/**
 * The name must be a key of LOOKS. Setting earrings to undefined after the spread removes them
 * whatever the look says. At 1.08 the face's middle falls at 256 * 1.08 - 97, about 180, half the
 * frame's width.
 */
const facing = (name: string) => at(-97, 10, bust({ ...LOOKS[name]!, earrings: undefined }), 1.08);

/**
 * width is half the eye: 19 draws one 38 wide. The iris sits 2 to the left and 2 up, for a gaze to
 * the left, and keeps its size, so a narrow eye shows less white.
 */
const eye = (x: number, y: number, width: number) =>
  shape(
    `M${x - width} ${y}Q${x} ${y - 17} ${x + width} ${y}Q${x} ${y + 13} ${x - width} ${y}Z`,
    '#fffaf3',
  ) +
  circle(x - 2, y - 2, 8.5, '#3a2019') +
  circle(x - 2, y - 2, 4, '#1c1013') +
  line(`M${x - width} ${y}Q${x} ${y - 19} ${x + width} ${y - 1}`, '#1c1013', 4);

/** Somebody seen from the side, looking to the left. */
function fromTheSide(skin: string, hair: string, top: string): string {
  const lips = darker('#a8484f', 0.1);
  // Only the three colours vary; the outline is fixed. The knot of hair comes first, to sit behind
  // the head, and the hair over the skull comes after the skin, so that it forms the hairline.
  return (
    circle(290, 150, 46, hair) +
    shape('M30 490C40 420 120 392 170 384H260C320 392 350 430 356 490Z', top) +
    shape('M158 300H262V392Q214 424 158 392Z', darker(skin, 0.12)) +
    shape(
      'M120 120C160 74 262 84 276 180C282 250 262 316 206 330C168 338 128 336 118 318C110 306 116 296 112 288C104 284 104 276 110 270C102 264 104 256 110 250C92 246 78 242 84 232C96 214 104 200 104 184C102 160 106 138 120 120Z',
      skin,
    ) +
    shape(
      'M112 132C140 62 262 58 284 150C294 196 282 232 262 250C254 220 250 196 236 176C200 168 150 160 112 132Z',
      hair,
    ) +
    ellipse(232, 222, 15, 24, darker(skin, 0.1)) +
    line('M226 210q14 6 8 24', darker(skin, 0.3), 3) +
    shape('M112 200Q130 184 146 200Q130 212 112 200Z', '#fffaf3') +
    circle(121, 199, 7, '#3a2019') +
    line('M110 199Q128 180 148 199', '#1c1013', 4) +
    line('M108 176Q128 160 152 172', hair, 6) +
    shape('M112 268C122 264 134 270 144 278C134 288 122 290 112 286Z', lips) +
    line('M112 276L142 278', darker(lips, 0.4), 2)
  );
}

/** Somebody turned halfway to the left. */
function halfTurned(skin: string, hair: string, top: string): string {
  const shade = darker(skin, 0.3);
  // The turn shows in the uneven halves: the far eye is 13 in half width against 19 for the near
  // one, the nose leans left, and a single ear shows on the right. As in the profile, the knot of
  // hair is painted before the head.
  return (
    circle(190, 92, 62, hair) +
    shape('M20 490C30 420 110 396 160 386H230C300 396 340 424 350 490Z', top) +
    shape('M146 300H246V390Q196 424 146 390Z', darker(skin, 0.12)) +
    shape('M92 200C84 108 270 104 274 206C276 262 244 326 184 332C132 334 96 262 92 200Z', skin) +
    shape('M92 204C80 96 284 92 278 224C264 196 256 170 236 158C188 146 120 152 92 204Z', hair) +
    ellipse(268, 230, 13, 22, darker(skin, 0.1)) +
    line('M104 184Q118 172 134 180M172 180Q194 166 218 182', hair, 6) +
    eye(121, 212, 13) +
    eye(196, 212, 19) +
    line('M142 200Q132 230 126 244Q134 256 152 248', shade, 4.5, 'opacity=".75"') +
    shape('M124 282Q138 270 148 274Q160 270 186 284Q160 304 144 302Q132 298 124 282Z', '#9c4148') +
    line('M126 283Q148 290 184 284', '#5c1f27', 2.4)
  );
}

/** A cheek from near, with its pores and a few marks. */
const cheek = (skin: string) =>
  box(0, 0, 360, 480, 0, skin) +
  soft(ellipse(110, 180, 170, 220, lighter(skin, 0.35)), 40, 0.6) +
  repeat(420, (i) =>
    circle(
      (i * 137.5) % 360,
      (i * 61.8) % 480,
      1.3 + (i % 3) * 0.4,
      darker(skin, 0.2),
      'opacity=".5"',
    ),
  ) +
  [
    [210, 210],
    [250, 290],
    [170, 320],
    [280, 200],
  ]
    .map(([x, y]) => soft(circle(x!, y!, 11, darker('#a3493f', 0.1)), 3, 0.6))
    .join('') +
  soft(shape('M360 60C300 120 296 300 360 380Z', darker(skin, 0.4)), 12, 0.5);

/**
 * The good and the bad examples reuse the same subject, so only the fault differs. Against the
 * light, the figure alone is darkened to 0.32 while the glow behind stays bright; in the blurry
 * one, soft wraps wall and person together.
 */
const SKIN = [
  picture('skin/front', wall('#DDE7EC') + facing('aicha')),
  picture('skin/left', wall('#DDE7EC') + fromTheSide('#A4693F', '#3A1F1A', '#2E7D6B')),
  picture('skin/close-up', cheek('#A4693F')),
  picture(
    'skin/bad-backlight',
    box(0, 0, 360, 480, 0, '#fffdf2') +
      soft(circle(180, 130, 210, '#ffe9a8'), 30) +
      `<g style="filter:brightness(.32)">${facing('aicha')}</g>`,
  ),
  picture('skin/bad-blurry', soft(wall('#DDE7EC') + facing('aicha'), 9)),
  picture('skin/real-front', wall('#E9DCCB') + facing('fatou')),
  picture('skin/real-profile', wall('#E9DCCB') + fromTheSide('#5A3325', '#1d1214', '#E86A92')),
  picture('skin/real-three-quarter', wall('#E9DCCB') + halfTurned('#5A3325', '#1d1214', '#E86A92')),
  picture('skin/real-close-up', cheek('#6F4230')),
];

// Products --------------------------------------------------------------------------------------------

const INK = '#4a2a1c';
/**
 * The back is a paler tint of the same colour, and the surface starts at y 350. Things that stand
 * on it need their foot below that, as the jar has at 400.
 */
const table = (colour: string) =>
  box(0, 0, 360, 480, 0, lighter(colour, 0.55)) + box(0, 350, 360, 130, 0, colour);
/**
 * Nine grain lines, 56 apart from y 20 to 468, each sagging in the middle and ending 6 higher than
 * it began.
 */
const wood =
  box(0, 0, 360, 480, 0, '#C79A6B') +
  repeat(9, (i) =>
    line(`M0 ${i * 56 + 20}Q180 ${i * 56 + 34} 360 ${i * 56 + 14}`, '#A97C50', 3, 'opacity=".5"'),
  );

/**
 * The two spreads flatten into one list of six lines. They are broken by hand because SVG text
 * doesn't wrap.
 */
const INGREDIENTS = [
  ...[
    'Ingrédients : Aqua, Glycerin,',
    'Butyrospermum Parkii Butter,',
    'Helianthus Annuus Seed Oil,',
  ],
  ...[
    'Cetearyl Alcohol, Panthenol,',
    'Tocopherol, Parfum, Linalool.',
    'Pour la peau. Ne pas avaler.',
  ],
];
/**
 * Lines lie 1.6 times the size apart: at size 16 from y 140, the next baselines are 165.6 and
 * 191.2.
 */
const smallPrint = (x: number, y: number, size: number, lines = INGREDIENTS) =>
  lines.map((text, i) => words(x, y + i * size * 1.6, size, text, INK)).join('');

/** Bars as a shop's till reads them; they say nothing. */
function bars(x: number, y: number, width: number, height: number): string {
  const pattern = '101001100110100111011100100110101110101010110110011001010111001001110101';
  // One character of the pattern is one bar's width: 260 over 72 characters is about 3.6.
  const bar = width / pattern.length;
  // Each bar is 0.3 wider than its step, so neighbouring ones overlap and no pale hairline shows
  // between them. The white plate reaches 14 past the bars at the sides and top, and 36 below,
  // where the digits go.
  return (
    box(x - 14, y - 14, width + 28, height + 50, 4, '#fff') +
    [...pattern]
      .map((bit, i) => (bit === '1' ? box(x + i * bar, y, bar + 0.3, height, 0, '#111') : ''))
      .join('') +
    words(x + width / 2, y + height + 24, 20, '6 170001 234019', '#111', centred)
  );
}

function qr(x: number, y: number, size: number): string {
  // The count that comes back is taken as the side of the whole grid, with the border of 2 asked
  // for here.
  const { data, size: count } = encode('https://ndolobeaute.example/p/1', { border: 2 });
  // Derived from the count, so the code fills the given size however many modules the text needs:
  // 30 across in 180 would make each 6.
  const dot = size / count;
  return (
    box(x, y, size, size, 4, '#fff') +
    data
      .flatMap((row, r) =>
        row.map((dark, c) =>
          dark ? box(x + c * dot, y + r * dot, dot + 0.2, dot + 0.2, 0, '#111') : '',
        ),
      )
      .join('')
  );
}

const label = (text: string, y: number) =>
  words(180, y, 34, 'Ndolo', INK, `${centred} font-weight="700"`) +
  words(180, y + 34, 17, text, INK, centred);

/**
 * A tube with its cap at the bottom, narrowing from 220 to 188. The blurred shadow is painted
 * first and the content last, so print passed in lies on the tube.
 */
const lying = (content: string) =>
  soft(box(76, 56, 226, 380, 26, '#3b1620'), 12, 0.35) +
  shape('M70 40H290L274 392H86Z', '#F7E3C4') +
  shape('M70 40H290L289 66H71Z', '#E3C79C') +
  box(108, 388, 144, 64, 8, '#8D3F2B') +
  content;
/**
 * The shadow has the carton's height but starts 12 further right and down, which lifts the carton
 * off the wood.
 */
const carton = (content: string) =>
  soft(box(66, 46, 248, 404, 6, '#3b1620'), 14, 0.4) +
  box(54, 34, 252, 404, 3, '#F7E3C4') +
  box(54, 34, 252, 16, 0, '#8D3F2B') +
  content;
/**
 * Turns about 180, 240, the middle of the frame, so the thing stays in place. The wood is left
 * outside and keeps its level.
 */
const turned = (content: string, degrees: number) =>
  `<g transform="rotate(${degrees} 180 240)">${content}</g>`;

/**
 * Kept apart because two pictures use it: the plain front, and the bad one, which lays white glare
 * over the same jar.
 */
const jarFront = table('#C98F5C') + at(180, 400, o.jar('#F7EBD8', '#8D3F2B', 'leaf', INK), 1.35);

/**
 * The pictures named real show a tube or a carton on wood at a tilt of 2 to 4 degrees, as if
 * photographed by hand. The close view of the details is not turned; its tube runs from -10 to 370
 * instead, beyond both sides.
 */
const PRODUCT = [
  picture('product/front', jarFront),
  picture(
    'product/back',
    table('#C98F5C') +
      box(40, 90, 280, 320, 14, '#F7EBD8') +
      smallPrint(58, 140, 16) +
      circle(90, 340, 24, 'none', `stroke="${INK}" stroke-width="3"`) +
      words(90, 346, 16, '12M', INK, centred) +
      words(130, 346, 16, 'Douala, Cameroun', INK),
  ),
  picture('product/barcode', box(0, 0, 360, 480, 0, '#F7EBD8') + bars(50, 140, 260, 170)),
  picture(
    'product/batch',
    box(0, 0, 360, 480, 0, '#DDE7EC') +
      shape('M20 110H340L326 480H34Z', '#F2A541') +
      box(16, 84, 328, 64, 4, '#F6C27C') +
      repeat(26, (i) => line(`M${26 + i * 12.4} 90V142`, '#D98E2B', 2)) +
      words(180, 126, 30, 'LOT NB2406', '#40240f', `${centred} font-weight="700"`) +
      words(180, 196, 26, 'EXP 06/2029', '#40240f', centred),
  ),
  picture(
    'product/seal',
    table('#C98F5C') +
      soft(ellipse(190, 300, 150, 120, '#3b1620'), 14, 0.35) +
      ellipse(180, 280, 150, 118, '#F7EBD8') +
      ellipse(180, 270, 132, 102, '#C9CED3') +
      soft(ellipse(140, 240, 70, 36, '#ffffff'), 12, 0.8) +
      shape('M296 236L346 214L340 262Z', '#AEB5BB') +
      words(180, 284, 20, 'Tirer pour ouvrir', '#6b7278', centred),
  ),
  picture(
    'product/bad-blurry',
    jarFront +
      soft(ellipse(190, 320, 110, 66, '#ffffff'), 16, 0.96) +
      soft(circle(90, 90, 60, '#ffffff'), 30),
  ),
  picture('product/real-tube-front', wood + turned(lying(label('Lait de karité', 210)), -4)),
  picture('product/real-tube-back', wood + turned(lying(smallPrint(92, 120, 12.5)), 3)),
  picture(
    'product/real-tube-details',
    wood +
      box(-10, 60, 380, 360, 0, '#F7E3C4') +
      smallPrint(24, 130, 24, [
        'Fabriqué par :',
        'Ndolo Beauté SARL',
        'Rue des Palmiers, Douala',
        'Cameroun',
        'contact@ndolobeaute',
      ]),
  ),
  picture('product/real-box-front', wood + turned(carton(label('Lait de karité', 200)), 3)),
  picture('product/real-box-barcode', wood + turned(carton(bars(84, 170, 192, 120)), -3)),
  picture('product/real-box-qr', wood + turned(carton(qr(90, 130, 180)), 2)),
];

/**
 * The clip is needed because parts overreach, such as shoulders and blurred shadows. The spread
 * keeps name and size and replaces only the content.
 */
export const SCAN_EXAMPLES: Picture[] = [...SKIN, ...PRODUCT].map((each) => ({
  ...each,
  content: clipped('M0 0H360V480H0Z', each.content),
}));
