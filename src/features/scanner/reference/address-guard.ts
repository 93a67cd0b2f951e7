// Which addresses must never be asked: those of the machine itself and of the networks around it.

/** Ranges as [first parts, lowest, highest value of the part after them]. */
const RESERVED: [number[], number, number][] = [
  [[], 0, 0],
  [[], 10, 10],
  [[100], 64, 127],
  [[], 127, 127],
  [[169], 254, 254],
  [[172], 16, 31],
  [[192, 0], 0, 0],
  [[192, 0], 2, 2],
  [[192, 88], 99, 99],
  [[192], 168, 168],
  [[198], 18, 19],
  [[198, 51], 100, 100],
  [[203, 0], 113, 113],
  [[], 224, 255],
];

const isReservedIPv4 = (parts: number[]) =>
  RESERVED.some(
    ([start, low, high]) =>
      start.every((part, index) => parts[index] === part) &&
      parts[start.length]! >= low &&
      parts[start.length]! <= high,
  );

function partsOfIPv4(text: string): number[] | null {
  const parts = text.split('.');
  const areNumbers = parts.every((part) => /^(\d+|0x[\da-f]+)$/i.test(part));
  const numbers = parts.map(Number);
  return areNumbers && numbers.length === 4 && numbers.every((part) => part <= 255)
    ? numbers
    : null;
}

export function isPrivateOrReservedIPv4(text: string): boolean {
  const parts = partsOfIPv4(text);
  return parts !== null && isReservedIPv4(parts);
}

/** The eight groups of an address in any of its written forms. */
function groupsOfIPv6(text: string): number[] | null {
  const halves = text.split('::');
  if (halves.length > 2) return null;
  const read = halves.map((half) =>
    (half === '' ? [] : half.split(':')).flatMap((group) => {
      const end = group.includes('.') ? partsOfIPv4(group) : null;
      if (end) return [end[0]! * 256 + end[1]!, end[2]! * 256 + end[3]!];
      return /^[\da-f]{1,4}$/i.test(group) ? Number.parseInt(group, 16) : Number.NaN;
    }),
  );
  const [start = [], end = []] = read;
  const left = 8 - start.length - end.length;
  if (halves.length === 2 ? left < 1 : left !== 0) return null;
  const groups = [...start, ...Array<number>(left).fill(0), ...end];
  return groups.some(Number.isNaN) ? null : groups;
}

export function isPrivateOrReservedIPv6(text: string): boolean {
  const groups = groupsOfIPv6(text.replace(/%.*$/, ''));
  if (!groups) return false;
  const [first = 0, second] = groups;
  if (groups.slice(0, 5).every((group) => group === 0)) {
    const [sixth, seventh = 0, last = 0] = groups.slice(5);
    // An IPv4 address written as an IPv6 one.
    if (sixth === 0xffff) {
      return isReservedIPv4([seventh >> 8, seventh & 255, last >> 8, last & 255]);
    }
    return sixth === 0 && seventh === 0 && last <= 1;
  }
  return (
    (first === 0x2001 && second === 0xdb8) ||
    (first >= 0xfe80 && first <= 0xfebf) ||
    (first >= 0xfc00 && first <= 0xfdff)
  );
}

export const isPrivateOrReservedIp = (text: string): boolean =>
  text.includes(':') ? isPrivateOrReservedIPv6(text) : isPrivateOrReservedIPv4(text);

export const isDisallowedHostname = (host: string): boolean =>
  /(^|\.)localhost$|\.(local|internal)$/i.test(host);
