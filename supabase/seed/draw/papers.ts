/*
 * Draws the two sides of a specimen identity card as SVG markup. The waved ground is built once,
 * when the module loads, and both sides start with it, so later text lies on top. On the front, an
 * inner svg with its own viewBox crops the 512-wide portrait to the photo's frame.
 */
import { LOOKS } from './looks.ts';
import { portrait } from './people.ts';
import type { Picture } from './svg.ts';

const [width, height] = [860, 540];
const INK = '#24443A';

/**
 * y is the baseline of the text. Both text and style enter the markup unescaped, so a less-than
 * sign has to arrive as an entity.
 */
const write = (x: number, y: number, size: number, text: string, style = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" font-family="sans-serif" fill="${INK}" ${style}>${text}</text>`;

/**
 * The value's baseline lies 32 below the label's: y 140 puts Nom at 140 and DIOP at 172.
 */
const field = (x: number, y: number, label: string, value: string) =>
  write(x, y, 17, label, 'opacity="0.7"') + write(x, y + 32, 27, value, 'font-weight="bold"');

/**
 * The 18 waves start 34 apart, from 0 to 578, which is past the lower edge. Their bend, 60 - i *
 * 7, falls from 60 to -59, so it turns over after the ninth wave.
 */
const ground = `
  <rect width="${width}" height="${height}" fill="#E4EFE2"/>
  ${Array.from({ length: 18 }, (_, i) => `<path d="M-20 ${i * 34} q220 ${60 - i * 7} 440 0 t440 0" fill="none" stroke="#9CC3A5" stroke-width="2" opacity="0.5"/>`).join('')}
  ${write(430, 330, 110, 'SPÉCIMEN', 'text-anchor="middle" font-weight="bold" opacity="0.1" transform="rotate(-18 430 300)"')}`;

/** The paper that the stand-in of the identity service has always been shown. */
export const IDENTITY_CARD: Picture[] = [
  {
    name: 'carte-recto',
    width,
    height,
    content: `${ground}
      ${write(50, 66, 32, "CARTE D'IDENTITÉ", 'font-weight="bold" letter-spacing="3"')}
      <svg x="50" y="112" width="250" height="310" viewBox="60 0 392 486">${portrait(LOOKS.aicha!)}</svg>
      ${field(340, 140, 'Nom', 'DIOP')}
      ${field(340, 222, 'Prénoms', 'AÏCHA')}
      ${field(340, 304, 'Date de naissance', '12.04.1997')}
      ${field(600, 304, 'Sexe', 'F')}
      ${field(340, 386, 'Numéro', 'SPECIMEN 0412')}`,
  },
  {
    name: 'carte-verso',
    width,
    height,
    content: `${ground}
      ${field(50, 70, 'Adresse', 'RUE 10, MÉDINA, DAKAR')}
      ${field(50, 160, 'Expire le', '11.04.2031')}
      <rect y="360" width="${width}" height="${height - 360}" fill="#F4F8F2"/>
      ${['IDSEN0412SPECIMEN&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;', '9704122F3104119SEN&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;0', 'DIOP&lt;&lt;AICHA&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;&lt;'].map((line, i) => `<text x="50" y="${410 + i * 46}" font-size="34" font-family="monospace" textLength="760" fill="${INK}">${line}</text>`).join('')}`,
  },
];
