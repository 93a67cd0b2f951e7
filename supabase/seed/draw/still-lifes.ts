/*
 * Composes a list of pictures as SVG text, built once when the module loads. Drawing helpers
 * return strings of elements, at moves, scales and turns a piece into place, and the pieces are
 * joined with +. SVG paints in document order, so whatever comes later in a sum covers what came
 * before it: backdrop first, then the things at the back, then those in front. Most entries take
 * their backdrop from scene, while a few paint their own full-size boxes. picture then puts the
 * joined text in a record with its name and size. Coordinates are absolute numbers on a canvas 900
 * units wide, not shares of the width.
 */
import * as o from './objects.ts';
import {
  at,
  box,
  circle,
  darker,
  ellipse,
  lighter,
  line,
  type Picture,
  repeat,
  shape,
  soft,
} from './svg.ts';

/** A wall, a table and what stands on it. */
function scene(
  wall: string,
  table: string,
  things: string,
  { arch = '', height = 900 } = {},
): string {
  // The line where the wall ends and the table begins: 630 for the default height of 900. The
  // optional arch hangs from it, between x 210 and 690, with straight sides up to 330 and a half
  // circle of radius 240 that peaks at y 90; an empty arch colour leaves it out. Order matters
  // below: the arch lies under the sunlight, the table is painted after both and covers whatever
  // reaches below the edge, and the blurred strip must follow the table to darken its far rim. The
  // table colour goes through darker, so it must be written with six hex digits.
  const edge = height * 0.7;
  return (
    box(0, 0, 900, height, 0, wall) +
    (arch
      ? shape(`M210 ${edge}V${edge - 300}A240 240 0 0 1 690 ${edge - 300}V${edge}Z`, arch)
      : '') +
    o.sunlight(900, edge) +
    box(0, edge, 900, height - edge, 0, table) +
    soft(box(0, edge, 900, 20, 0, darker(table, 0.5)), 8, 0.25) +
    things
  );
}

/**
 * A round stand whose x and y give the centre of its top face, so an object placed with at on the
 * same point stands on it, as the dropper at 450, 640 does in serum. There a width of 360 puts the
 * sides at 270 and 630, and a height of 120 ends them at 760, from where the front bulges down to
 * 786. Top and bottom share the vertical radius 26, which keeps both curves in the same
 * perspective. The top ellipse comes last to hide the straight upper edge of the body, and the
 * shadow comes first, shifted 30 to the right.
 */
const plinth = (x: number, y: number, w: number, h: number, colour: string) =>
  soft(ellipse(x + 30, y + h, w * 0.62, 22, '#3b1620'), 12, 0.3) +
  shape(
    `M${x - w / 2} ${y}V${y + h}A${w / 2} 26 0 0 0 ${x + w / 2} ${y + h}V${y}Z`,
    darker(colour, 0.12),
  ) +
  ellipse(x, y, w / 2, 26, lighter(colour, 0.25));

/**
 * Wraps finished content without adding an svg element around it. The width is fixed at 900
 * because scene and the hand-made backdrops draw exactly that wide. The height is not read from
 * the content: a scene drawn with another height needs the same number here. With scene at 1200
 * and this left at 900, the table would start at 840 and only 60 units of it would fall within the
 * stated size. Both defaults are 900, so the entries below can leave the height out in both
 * places.
 */
const picture = (name: string, content: string, height = 900): Picture => ({
  name,
  width: 900,
  height,
  content,
});

/**
 * Several entries compute positions from an index. In vernis, x runs from 125 to 775 in steps of
 * 130 and odd bottles stand 34 higher, giving two rows; in teints, swatches step down by 112 and
 * alternate between x 200 and 270. In maillots, the outer two hang at y 236 and the middle one at
 * 252, following the sag of the rope, which is near 247 at its centre; change the curve and the
 * offsets must change too. Pieces drawn inline, such as the vials in injection, rise into negative
 * y from their base, so the y given to at is where they stand.
 */
export const STILL_LIFES: Picture[] = [
  picture(
    'karite',
    scene(
      '#F3D9B8',
      '#C98F5C',
      at(225, 690, o.frond('#7C9A5B', 400), 1, -24) +
        at(655, 690, o.jar('#F7EBD8', '#A4693F'), 1.25) +
        at(355, 770, o.openJar('#F7EBD8', '#FFF7DE'), 1.35) +
        at(640, 850, o.nuts(), 1.05),
      { arch: '#EABF8F' },
    ),
  ),
  picture(
    'coco',
    scene(
      '#BFE0DA',
      '#F2EAD9',
      at(690, 700, o.frond('#4E9C86', 460, 12), 1, 20) +
        at(450, 790, o.pump('#FBF7EC', '#2F7F6F', 'drop'), 1.3) +
        at(215, 815, o.coconut(), 1.25) +
        at(690, 800, o.dropper('#E9C46A', '#FFFBEF', 'leaf'), 1.05),
      { arch: '#93CCC2' },
    ),
  ),
  picture(
    'savon-noir',
    scene(
      '#D8CFC4',
      '#8B6B58',
      at(180, 740, o.frond('#6E8B5A', 380), 1, -18) +
        at(455, 835, o.soap('#4A3029'), 1.7) +
        at(440, 708, o.soap('#5B3C30', false), 1.5) +
        at(480, 598, o.soap('#3C2722'), 1.3) +
        at(770, 820, o.nuts('#5B3C30', 5), 0.9),
      { arch: '#C0AE9D' },
    ),
  ),
  picture(
    'serum',
    scene(
      '#FFE3B0',
      '#F6B65A',
      plinth(450, 640, 360, 120, '#FFD48A') +
        at(450, 640, o.dropper('#B65A1E', '#FFF8EA', 'sun'), 1.35) +
        at(185, 760, o.orange(96)) +
        at(725, 790, o.orange(74)) +
        at(640, 820, circle(0, 0, 44, '#EE8B2D') + ellipse(-14, -16, 12, 8, '#FFD08A')),
      { arch: '#FFCB78' },
    ),
  ),
  picture(
    'aloe',
    scene(
      '#DCEBD3',
      '#A8CBA0',
      at(255, 790, o.pot(o.aloe()), 1.25) +
        at(610, 790, o.tube('#6FB089', '#F4F8EF', 'leaf'), 1.35) +
        [
          [420, 800, 17],
          [460, 836, 11],
          [380, 842, 9],
          [780, 830, 13],
        ]
          .map(([x, y, r]) => ellipse(x!, y!, r! * 1.4, r!, '#F2FBF2', 'opacity=".85"'))
          .join(''),
      { arch: '#BBD8B2' },
    ),
  ),
  picture(
    'rouges',
    scene(
      '#F6C9CF',
      '#B8405E',
      plinth(270, 660, 250, 110, '#E8899C') +
        plinth(610, 600, 290, 170, '#D9607C') +
        at(270, 662, o.lipstick('#A8122F'), 1.35) +
        at(560, 602, o.lipstick('#C8447A'), 1.4) +
        at(675, 602, o.lipstick('#7B2D26'), 1.2) +
        at(420, 840, o.lipstick('#E2674A'), 1.1),
      { arch: '#F0A7B4' },
    ),
  ),
  picture(
    'lait',
    scene(
      '#EADFF2',
      '#BFA3D6',
      at(640, 790, o.pump('#8E6BB0', '#F8F1FF', 'moon'), 1.35) +
        at(350, 800, o.jar('#C9B0E0', '#F8F1FF', 'flower'), 1.15) +
        at(170, 650, o.hibiscus('#E9E1F2'), 0.9) +
        at(200, 800, o.hibiscus('#D98CB3'), 0.7),
      { arch: '#D5C0E6' },
    ),
  ),
  picture(
    'barbe',
    scene(
      '#C7CEC2',
      '#5C4033',
      plinth(430, 650, 380, 100, '#8A6A55') +
        at(380, 652, o.dropper('#5A3A22', '#E9DCC3', 'leaf'), 1.2) +
        at(535, 652, o.jar('#2F3A34', '#C08A3E', 'leaf', '#E9DCC3'), 0.72) +
        at(760, 790, o.comb('#A46A3C'), 1.1, 28) +
        at(130, 760, o.frond('#56705A', 420), 1, -8),
      { arch: '#A9B5A4' },
    ),
  ),
  picture(
    'solaire',
    scene(
      '#BDE3F2',
      '#F7DFA8',
      circle(690, 200, 110, '#FFD25E') +
        at(430, 800, o.tube('#FFB52E', '#FFFFFF', 'sun'), 1.5) +
        at(720, 800, o.tube('#EF7F45', '#FFFFFF', 'sun'), 0.95) +
        at(
          180,
          820,
          shape(
            'M0 0C-70 -20 -90 -80 -40 -110C-10 -140 50 -130 66 -90C92 -50 60 0 0 0Z',
            '#F3B7A0',
          ) +
            repeat(5, (i) =>
              shape(`M0 -6L${-56 + i * 28} -108`, 'none', 'stroke="#D98B72" stroke-width="6"'),
            ),
        ),
    ),
  ),
  picture(
    'palette',
    scene(
      '#FBD7C6',
      '#E59A7D',
      at(
        450,
        770,
        o.palette(['#5A2A27', '#A24A3A', '#D9825B', '#E9B36C', '#F4D8A8', '#B85C7C']),
        1.75,
      ) +
        at(770, 760, o.brush('#2c1a22'), 1.15, 16) +
        at(120, 740, o.brush('#2c1a22', '#A0522D'), 1, -14),
      { arch: '#F5BBA2' },
    ),
  ),
  picture(
    'masque',
    scene(
      '#E7EBC5',
      '#B98B5E',
      at(430, 780, o.bowl('#E9DCC8', '#B7CC6A'), 1.6) +
        at(745, 730, o.avocado(), 1.05, 24) +
        at(560, 590, o.brush('#C98F5C', '#F3E6D6'), 1.05, 62) +
        at(
          160,
          820,
          shape('M-50 0C-60 -60 -40 -100 0 -100C40 -100 60 -60 50 0Z', '#E9A13B') +
            box(-40, -124, 80, 28, 8, '#8A5539') +
            box(-30, -66, 60, 36, 4, '#FFF6E0'),
          1.1,
        ),
      { arch: '#D3DB9E' },
    ),
  ),
  picture(
    'hibiscus',
    scene(
      '#FCE1E4',
      '#F1B6BF',
      at(470, 790, o.bowl('#FFFFFF', '#B3324F'), 1.5) +
        at(430, 590, o.hibiscus('#D9334F'), 0.85) +
        at(175, 700, o.hibiscus('#E5566D'), 1.25, 20) +
        at(765, 790, o.hibiscus('#F28A9A'), 1, 50),
      { arch: '#F8C6CD' },
    ),
  ),
  picture(
    'teints',
    box(0, 0, 900, 900, 0, '#F7EBDD') +
      o.sunlight(900, 900) +
      ['#F0C9A0', '#DBA676', '#C08552', '#A0653D', '#7F4B30', '#5F3526', '#432419']
        .map((tone, i) => at(200 + (i % 2) * 70, 130 + i * 112, o.swatch(tone, 420), 0.96, -6))
        .join(''),
  ),
  picture(
    'vernis',
    scene(
      '#D4E7F7',
      '#F4F0E8',
      ['#D7263D', '#F46036', '#F2B33D', '#2E9C8A', '#1F4E79', '#8E4A9E']
        .map((colour, i) => at(125 + i * 130, 790 - (i % 2) * 34, o.polish(colour), 1.18))
        .join(''),
      { arch: '#A9CDEB' },
    ),
  ),
  picture(
    'routine',
    scene(
      '#F6E7DA',
      '#E5C7AC',
      box(90, 350, 720, 22, 6, '#A4693F') +
        soft(box(90, 372, 720, 16, 0, '#3b1620'), 8, 0.3) +
        at(200, 350, o.jar('#EFA7A7', '#FFFFFF', 'flower'), 0.7) +
        at(365, 350, o.dropper('#C77A32', '#FFF8EA', 'drop'), 0.78) +
        at(520, 350, o.tube('#7FB3A8', '#FFFFFF', 'leaf'), 0.7) +
        at(690, 350, o.pot(o.aloe('#6E9E6A')), 0.5) +
        at(250, 800, o.pump('#E8B4A0', '#7B2D26', 'sun'), 0.95) +
        at(480, 800, o.bowl('#FFFFFF', '#F2E2C6'), 0.82) +
        at(720, 800, o.jar('#F7EBD8', '#A4693F'), 0.9),
    ),
  ),
  picture(
    'nuit',
    scene(
      '#2A2F5B',
      '#1B1E40',
      shape('M250 560V270A200 200 0 0 1 650 270V560Z', '#39407A') +
        circle(500, 250, 66, '#FBE7B2') +
        circle(474, 236, 60, '#39407A') +
        [
          [330, 210],
          [380, 330],
          [590, 380],
          [430, 150],
          [320, 420],
        ]
          .map(([x, y]) => circle(x!, y!, 4, '#fff'))
          .join('') +
        at(300, 800, o.jar('#8C7BC9', '#E3D9FF', 'moon', '#2A2F5B'), 1.05) +
        at(520, 790, o.dropper('#4C5FB0', '#E3D9FF', 'moon'), 1.1) +
        at(720, 800, o.bowl('#E3B04B', '#FFE9A8'), 0.55),
    ),
  ),
  // What the automatic look at pictures tells apart: one picture for each of its signals but the normal one.
  picture(
    'maillots',
    box(0, 0, 900, 900, 0, '#BFE6F2') +
      box(0, 560, 900, 150, 0, '#3FA7BF') +
      box(0, 700, 900, 200, 0, '#F3DDA8') +
      circle(730, 150, 70, '#FFD35C') +
      line('M0 200Q450 300 900 190', '#8A5539', 8) +
      ['#E2574C', '#7B3FA0', '#F2A33A']
        .map((colour, i) =>
          at(
            180 + i * 270,
            252 - Math.abs(i - 1) * 16,
            shape(
              'M-62 0L-40 0Q-34 74 0 78Q34 74 40 0L62 0Q60 96 50 150Q78 196 74 250Q34 262 12 330H-12Q-34 262 -74 250Q-78 196 -50 150Q-60 96 -62 0Z',
              colour,
            ) + line('M-50 152Q0 172 50 152', lighter(colour, 0.5), 9),
          ),
        )
        .join('') +
      at(190, 860, o.coconut(), 0.9),
  ),
  picture(
    'blessure',
    box(0, 0, 900, 900, 0, '#E6EEF0') +
      soft(ellipse(450, 610, 470, 90, '#3b1620'), 24, 0.25) +
      shape('M-20 330Q300 270 920 380V640Q420 680 -20 600Z', '#8A5539') +
      shape('M-20 330Q300 270 920 380V430Q420 340 -20 400Z', '#A56A48') +
      shape(
        'M300 400Q450 350 590 420Q640 500 560 560Q420 590 310 540Q250 470 300 400Z',
        '#C9564A',
      ) +
      shape(
        'M350 430Q450 390 550 440Q585 500 520 530Q420 550 350 515Q310 470 350 430Z',
        '#8E1B22',
      ) +
      line('M370 440L540 525M430 420L400 535M500 425L470 540', '#5E0E14', 9) +
      line('M470 545Q480 620 470 690', '#9E1F28', 14) +
      circle(470, 716, 20, '#9E1F28') +
      at(
        735,
        790,
        box(-90, -46, 180, 92, 12, '#FFFFFF') +
          box(-14, -32, 28, 64, 0, '#D7263D') +
          box(-32, -14, 64, 28, 0, '#D7263D'),
      ),
  ),
  picture(
    'injection',
    box(0, 0, 900, 900, 0, '#33363F') +
      box(0, 630, 900, 270, 0, '#22242B') +
      [210, 420]
        .map((x) =>
          at(
            x,
            780,
            box(-70, -250, 140, 250, 18, '#DDE9EC') +
              box(-44, -310, 88, 64, 8, '#B9302F') +
              box(-70, -180, 140, 120, 0, '#FFFFFF') +
              circle(0, -130, 30, '#1E1E1E') +
              box(-16, -112, 32, 24, 4, '#1E1E1E') +
              circle(-11, -132, 8, '#FFFFFF') +
              circle(11, -132, 8, '#FFFFFF'),
          ),
        )
        .join('') +
      at(
        650,
        430,
        box(-44, -190, 88, 300, 10, '#E8F4F6') +
          box(-36, -60, 72, 164, 4, '#F5D565') +
          box(-14, -300, 28, 130, 0, '#AEB8BC') +
          box(-56, -316, 112, 22, 8, '#AEB8BC') +
          box(-70, -200, 140, 20, 8, '#CBD6DA') +
          line('M0 112V290', '#D8DEE0', 8),
        1,
        24,
      ),
  ),
];
