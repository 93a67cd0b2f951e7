/*
 * Turns a Look into SVG markup for a person, in a space 512 wide and high with the face centred on
 * x 256. bust asks hair for two layers and paints one before the head and one after the face, with
 * neck, clothes and ears in between; portrait then sets the result on a coloured ground. The parts
 * share fixed coordinates rather than measuring each other, so moving the head means moving hair,
 * eyes, glasses and earrings too. Whatever is joined later in a string covers what came before.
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
  mix,
  repeat,
  shape,
} from './svg.ts';
import { type Cloth, type Motif, wax } from './wax.ts';

/**
 * What varies between people; positions and outlines are fixed in the functions below. An optional
 * field left out falls back to a default where it is used, except wrap, which one hairstyle
 * requires.
 */
export interface Look {
  skin: string;
  hair:
    | 'afro'
    | 'short'
    | 'braids'
    | 'puff'
    | 'wrap'
    | 'locs'
    | 'bob'
    | 'shaved'
    | 'veil'
    | 'crown'
    | 'curls';
  /**
   * For the veil this is the colour of the cloth, and the eyebrows then keep the dark default
   * instead of following it.
   */
  hairColour?: string;
  /**
   * Must be set when hair is 'wrap': that case unpacks it without a check and would throw on
   * undefined.
   */
  wrap?: [Motif, Cloth];
  /**
   * Still needed beside topCloth, because the shadow on the shoulder and the collar take their
   * colour from it.
   */
  top: string;
  topCloth?: [Motif, Cloth];
  neckline?: 'round' | 'deep' | 'collar';
  lips?: string;
  beard?: boolean;
  glasses?: string;
  earrings?: 'hoops' | 'drops' | 'studs';
  metal?: string;
  smile?: boolean;
  /**
   * Backdrop first, then the disc behind the head. Only portrait reads it; bust leaves both out.
   */
  ground: [string, string];
  /**
   * Starts the number sequence that scatters curls and highlights; 1 is used when it is missing.
   */
  seed?: number;
}

/**
 * Serves twice in face: filled with skin, and again as the clip that keeps the side shadow from
 * spilling past the cheek.
 */
const HEAD = 'M176 206C172 118 340 118 336 206C335 262 306 322 256 324C206 322 177 262 176 206Z';
/**
 * Slightly wider than HEAD, 170 to 342 against 176 to 336, so that no skin shows beside the hair.
 */
const CAP = 'M170 214C160 96 352 96 342 214C334 176 312 158 256 156C200 158 178 176 170 214Z';

/** A cloud of curls: circles along a circle, so that the outline is soft and uneven. */
function curls(x: number, y: number, r: number, colour: string, seed: number, size = 0.2): string {
  const next = chance(seed);
  // Smaller circles need more of them to close the outline: size 0.2 gives 22, size 0.3 gives 15.
  const count = Math.round(22 / (size * 5));
  // The disc fills the middle and the circles only roughen its edge, since their centres lie at
  // about 0.9 r or beyond.
  return (
    circle(x, y, r * 0.96, colour) +
    repeat(count, (i) => {
      const angle = (i / count) * Math.PI * 2;
      // far draws from next before the radius does. Swapping the two would change the outline for
      // a given seed.
      const far = r * (0.9 + next() * 0.08);
      return circle(
        x + Math.cos(angle) * far,
        y + Math.sin(angle) * far,
        r * size * (0.8 + next() * 0.5),
        colour,
      );
    })
  );
}

function shine(x: number, y: number, r: number, colour: string, seed: number): string {
  // The added 7 gives the highlights another seed than the curls they lie on.
  const next = chance(seed + 7);
  return repeat(26, () => {
    // y grows downwards, so angles from 1.05 to 1.95 times pi fall on the upper half, where light
    // would catch the hair.
    const angle = Math.PI * (1.05 + next() * 0.9);
    const far = r * (0.35 + next() * 0.6);
    const [px, py] = [x + Math.cos(angle) * far, y + Math.sin(angle) * far];
    return line(`M${px} ${py}q6 -9 13 -2`, colour, 3.2);
  });
}

/**
 * A solid line with a narrower, paler dashed one on top, which suggests the plait. At width 20 the
 * pale line is 11 wide, with dashes of 1 and gaps of 17.
 */
const strand = (d: string, colour: string, width: number) =>
  line(d, colour, width) +
  line(d, lighter(colour, 0.2), width * 0.55, `stroke-dasharray="1 ${width * 0.85}" opacity=".75"`);

/**
 * Gives the hair in two layers, because some of it hangs behind the neck and some lies over the
 * forehead. Each name in Look.hair has its own case, and a new style needs both layers, with an
 * empty string where one has nothing to draw.
 */
function hair(look: Look): { behind: string; front: string } {
  const colour = look.hairColour ?? '#231619';
  const light = lighter(colour, 0.16);
  const seed = look.seed ?? 1;
  const cap = shape(CAP, colour);
  switch (look.hair) {
    case 'afro':
      return {
        behind: curls(256, 178, 146, colour, seed) + shine(256, 178, 140, light, seed),
        front: shape(
          'M178 196C186 150 226 140 256 142C290 140 328 150 334 196C350 130 300 92 256 92C208 92 162 130 178 196Z',
          colour,
        ),
      };
    case 'curls':
      return {
        behind:
          curls(256, 206, 136, colour, seed, 0.26) +
          curls(176, 286, 52, colour, seed + 1, 0.3) +
          curls(336, 286, 52, colour, seed + 2, 0.3),
        front:
          repeat(9, (i) =>
            circle(180 + i * 19, 158 - Math.sin((i / 8) * Math.PI) * 34, 23, colour),
          ) + shine(256, 150, 90, light, seed),
      };
    case 'puff':
      return {
        behind: curls(256, 78, 74, colour, seed, 0.24) + shine(256, 80, 68, light, seed),
        front:
          cap +
          repeat(7, (i) =>
            line(`M${190 + i * 22} 172Q${222 + i * 11} 128 256 116`, light, 2.4, 'opacity=".55"'),
          ),
      };
    case 'crown':
      return {
        behind: '',
        front:
          cap +
          repeat(11, (i) => {
            // Eleven links run from 1.02 to 1.98 times pi, left to right over the top of the head.
            // Each ellipse is drawn around 0, 0 so that at can turn it about its own middle; the
            // angle is changed to degrees for that.
            const angle = Math.PI * (1.02 + i * 0.096);
            return at(
              256 + Math.cos(angle) * 84,
              190 + Math.sin(angle) * 76,
              ellipse(0, 0, 25, 17, i % 2 ? colour : light),
              1,
              (angle * 180) / Math.PI + 62,
            );
          }),
      };
    // The strands behind end at 452, 466 or 480 by i % 3, so the tips don't form a straight line.
    // In front, six thin rows fan out from the top centre to the left, and two thick braids with
    // beads frame the face.
    case 'braids':
      return {
        behind: repeat(8, (i) =>
          strand(
            `M${178 + i * 22} 170Q${132 + i * 36} 300 ${140 + i * 33} ${452 + (i % 3) * 14}`,
            colour,
            21,
          ),
        ),
        front:
          cap +
          repeat(6, (i) =>
            strand(
              `M256 ${118 + i}Q${176 - i * 3} ${128 + i * 5} ${176 - i * 5} ${206 + i * 10}`,
              colour,
              9,
            ),
          ) +
          strand('M180 196Q142 300 150 470', colour, 20) +
          strand('M332 196Q372 300 362 470', colour, 20) +
          circle(150, 440, 9, '#D9A441') +
          circle(363, 420, 9, '#D9A441'),
      };
    // Colour and light alternate in both layers but in opposite order. The front locs start on a
    // curve, at y 196 on the sides and 154 in the middle, and all meet at 256, 110.
    case 'locs':
      return {
        behind:
          shape('M160 300C130 120 190 96 256 96C322 96 382 120 352 300Z', darker(colour, 0.3)) +
          repeat(11, (i) =>
            line(
              `M${176 + i * 16} 150Q${128 + i * 26} 230 ${138 + i * 23.6} ${340 + (i % 3) * 16}`,
              i % 2 ? colour : light,
              23,
            ),
          ),
        front:
          cap +
          repeat(9, (i) =>
            line(
              `M${178 + i * 19.5} ${196 - Math.sin((i / 8) * Math.PI) * 42}Q${200 + i * 14} 122 256 110`,
              i % 2 ? light : colour,
              17,
            ),
          ),
      };
    case 'bob':
      return {
        behind: shape(
          'M150 330C128 120 200 76 256 76C312 76 384 120 362 330C340 348 316 340 306 322H206C196 340 172 348 150 330Z',
          colour,
        ),
        front:
          shape(
            'M176 226C170 140 214 112 262 112C316 112 344 150 336 226C326 176 300 168 268 152C246 186 196 182 176 226Z',
            colour,
          ) + line('M268 150C250 172 212 176 192 194', light, 3, 'opacity=".6"'),
      };
    case 'short':
      return {
        behind: '',
        front: shape(
          'M172 204C160 100 352 100 340 204C334 164 318 154 256 152C194 154 178 164 172 204Z',
          colour,
        ),
      };
    // Tinted from the skin, not from hairColour, so the stubble suits each complexion.
    case 'shaved':
      return {
        behind: '',
        front: shape(
          'M176 200C166 108 346 108 336 200C328 158 306 146 256 146C206 146 184 158 176 200Z',
          darker(look.skin, 0.34),
        ),
      };
    case 'veil': {
      const cloth = look.hairColour ?? '#B9563E';
      // The front layer is painted over the face, so its path holds two outlines, and the evenodd
      // rule turns the inner one into a hole from x 188 to 324. Filled in the ordinary way, the
      // veil could hide the face.
      return {
        behind: shape(
          'M132 420C112 190 150 74 256 74C362 74 400 190 380 420C350 470 162 470 132 420Z',
          cloth,
        ),
        front:
          `<path fill-rule="evenodd" fill="${cloth}" d="M146 390C128 180 168 82 256 82C344 82 384 180 366 390C330 420 182 420 146 390ZM188 214C188 262 212 316 256 318C300 316 324 262 324 214C324 150 188 150 188 214Z"/>` +
          shape(
            'M150 372C200 360 318 352 368 330C392 400 372 452 330 470C250 470 160 446 150 372Z',
            darker(cloth, 0.1),
          ) +
          line(
            'M172 250C168 310 196 352 240 366M204 372C262 372 320 356 352 332',
            darker(cloth, 0.25),
            4,
            'opacity=".5"',
          ),
      };
    }
    case 'wrap': {
      const [motif, cloth] = look.wrap!;
      // The patterned cloth, 300 by 200 from 120, 20, is larger than this outline on every side,
      // so the clip leaves no bare corner.
      const folded =
        'M160 198C128 104 176 44 262 40C352 40 388 106 350 198C322 158 194 158 160 198Z';
      return {
        behind:
          shape('M296 66C338 4 404 18 396 62C392 92 350 98 322 96Z', darker(cloth[0], 0.12)) +
          shape('M286 64C300 -2 352 -6 356 36C356 66 326 88 306 92Z', cloth[0]),
        front:
          clipped(folded, at(120, 20, wax(motif, cloth, 300, 200, 54))) +
          line(
            'M166 188C190 110 250 84 330 84M186 166C226 118 290 110 350 128',
            darker(cloth[0], 0.4),
            5,
            'opacity=".4"',
          ),
      };
    }
  }
}

/**
 * Builds the features from fixed points, mirrored about x 256. Lip colour is mixed from the skin
 * when none is given.
 */
function face(look: Look): string {
  const { skin } = look;
  const shade = darker(skin, 0.3);
  const ink = '#1c1013';
  const lips = look.lips ?? mix(skin, '#8c2f39', 0.42);
  // side is -1 or 1 and only sends the outer lash outwards. The iris and its glint shift the same
  // way in both eyes, so that they look in one direction. A beard leaves out the lash.
  const eye = (x: number, side: number) =>
    shape(`M${x - 19} 219Q${x} 202 ${x + 19} 218Q${x} 232 ${x - 19} 219Z`, '#fffaf3') +
    circle(x + 1, 216.5, 9.2, '#3a2019') +
    circle(x + 1, 216.5, 4.4, ink) +
    circle(x + 4, 213, 2.4, '#fff') +
    line(`M${x - 20} 219Q${x} 200 ${x + 20} 217`, ink, 4.2) +
    (look.beard ? '' : line(`M${x + side * 19} 216l${side * 7} -6`, ink, 3.4));
  // An open smile stacks dark mouth, teeth, then lips; a closed mouth needs just two lips and the
  // line between them.
  const mouth = look.smile
    ? shape('M224 272Q256 284 288 272Q280 300 256 301Q232 300 224 272Z', darker(lips, 0.35)) +
      shape('M230 275Q256 285 282 275L278 283Q256 290 234 283Z', '#fffaf3') +
      line('M222 271Q238 267 250 270Q256 273 262 270Q274 267 290 271', lips, 5.5) +
      line('M234 293Q256 308 278 293', lips, 7)
    : shape('M227 281Q242 269 251 272Q256 275 261 272Q270 269 285 281Q256 287 227 281Z', lips) +
      shape('M227 281Q256 287 285 281Q272 300 256 300Q240 300 227 281Z', lighter(lips, 0.12)) +
      line('M229 281Q256 288 283 281', darker(lips, 0.4), 2.4);
  // Order matters here: the beard comes after the cheeks but before the mouth, which it would
  // cover, and the glasses come last, over the eyes. Their lenses are centred on 213 and 299, the
  // same x values given to eye.
  return (
    shape(HEAD, skin) +
    clipped(HEAD, ellipse(334, 250, 46, 130, shade, 'opacity=".18"')) +
    ellipse(205, 254, 21, 14, '#d9534a', 'opacity=".2"') +
    ellipse(307, 254, 21, 14, '#d9534a', 'opacity=".2"') +
    line(
      'M192 191Q211 177 234 187M278 187Q301 177 320 191',
      darker(look.hair === 'veil' ? '#231619' : (look.hairColour ?? '#231619'), 0.1),
      look.beard ? 8.5 : 6.5,
    ) +
    eye(213, -1) +
    eye(299, 1) +
    line('M247 206Q244 236 238 246Q244 256 256 256Q268 256 274 246', shade, 4.5, 'opacity=".75"') +
    ellipse(252, 228, 5, 17, lighter(skin, 0.3), 'opacity=".4"') +
    (look.beard
      ? shape(
          'M177 222C182 300 214 350 256 350C298 350 330 300 335 222C326 262 308 264 290 262C274 256 238 256 222 262C204 264 186 262 177 222Z',
          darker(look.hairColour ?? '#231619', 0),
          'opacity=".94"',
        )
      : '') +
    mouth +
    (look.glasses
      ? line('M180 214h6M326 214h6M241 214q15 -9 30 0', look.glasses, 5) +
        [213, 299]
          .map((x) =>
            box(
              x - 29,
              192,
              58,
              48,
              22,
              '#ffffff',
              `fill-opacity=".14" stroke="${look.glasses}" stroke-width="5"`,
            ),
          )
          .join('')
      : '')
  );
}

function jewels(look: Look): string {
  const metal = look.metal ?? '#E3B04B';
  // The veil covers the ears, so earrings are dropped even when the look asks for them.
  if (!look.earrings || look.hair === 'veil') return '';
  return [171, 341]
    .map((x) => {
      if (look.earrings === 'hoops')
        return `<circle cx="${x}" cy="272" r="24" fill="none" stroke="${metal}" stroke-width="6"/>`;
      if (look.earrings === 'studs') return circle(x, 246, 7, metal);
      // Reached for 'drops' alone: a stud with a diamond below it, from y 252 to 300.
      return circle(x, 246, 6, metal) + shape(`M${x} 252l13 34l-13 14l-13 -14Z`, metal);
    })
    .join('');
}

/** Head and shoulders, 512 wide and high, without a background. */
export function bust(look: Look): string {
  const { skin } = look;
  const { behind, front } = hair(look);
  // Runs down to y 520, past the 512 edge, so no gap opens under the shoulders. The patterned
  // cloth covers x 40 to 480, more than the outline's 52 to 460.
  const body = 'M52 520C56 418 142 392 212 378Q256 402 300 378C370 392 456 418 460 520Z';
  // Skin-coloured and painted over the clothes, so the neckline is a patch rather than a hole.
  // 'collar' shares the round cut and adds its two flaps on top.
  const cut = look.neckline === 'deep' ? 'M206 376Q256 492 306 376Z' : 'M200 379Q256 434 312 379Z';
  // Back to front: the ears precede the face so that the head hides their inner edge, and the
  // front hair follows it to cover the brow's upper edge.
  return (
    behind +
    shape('M212 290H300V390Q256 428 212 390Z', darker(skin, 0.12)) +
    shape('M212 318Q262 352 300 306V344Q256 372 212 344Z', darker(skin, 0.4), 'opacity=".4"') +
    (look.topCloth
      ? clipped(body, at(40, 370, wax(look.topCloth[0], look.topCloth[1], 440, 150, 62)))
      : shape(body, look.top)) +
    clipped(body, ellipse(470, 520, 90, 120, darker(look.top, 0.6), 'opacity=".1"')) +
    shape(cut, darker(skin, 0.05)) +
    (look.neckline === 'collar'
      ? shape('M208 372L256 440L190 430ZM304 372L256 440L322 430Z', lighter(look.top, 0.35))
      : '') +
    ellipse(175, 226, 14, 22, darker(skin, 0.08)) +
    ellipse(337, 226, 14, 22, darker(skin, 0.16)) +
    face(look) +
    front +
    jewels(look)
  );
}

export function portrait(look: Look): string {
  // With scale 1.16 the figure's middle lands at 256 * 1.16 - 41, about 256, so it stays centred
  // while the shoulders run off the lower edge.
  const [ground, form] = look.ground;
  return (
    box(0, 0, 512, 512, 0, ground) + circle(256, 262, 214, form) + at(-41, -22, bust(look), 1.16)
  );
}
