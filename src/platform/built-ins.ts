// Installs what the app and its packages call and some engines lack: browsers of past years, and the phone's.
// Only what is missing, and it imports nothing, as it has to run before all else. `tsconfig.json` allows no newer
// built-ins than these.

/** Adds the methods that the object doesn't have, hidden from `for … in` as its own are. */
function complete(owner: object, methods: object): void {
  for (const [name, value] of Object.entries(methods)) {
    if (name in owner) continue;
    Object.defineProperty(owner, name, { value, configurable: true, writable: true });
  }
}

/** The place that a caller means, who may count from the end. */
const placeOf = (index: number, length: number) => {
  const place = Math.trunc(index) || 0;
  return place < 0 ? length + place : place;
};

type Test = (value: unknown, index: number, list: unknown[]) => unknown;

complete(Array.prototype, {
  at(this: unknown[], index: number) {
    return this[placeOf(index, this.length)];
  },
  findLast(this: unknown[], test: Test, self?: unknown) {
    return this[this.findLastIndex(test, self)];
  },
  findLastIndex(this: unknown[], test: Test, self?: unknown) {
    let place = this.length - 1;
    while (place >= 0 && !test.call(self, this[place], place, this)) place -= 1;
    return place;
  },
  toReversed(this: unknown[]) {
    return [...this].reverse();
  },
  toSorted(this: unknown[], compare?: (one: unknown, other: unknown) => number) {
    return [...this].sort(compare);
  },
  toSpliced(this: unknown[], ...changes: [number, number, ...unknown[]]) {
    const copy = [...this];
    copy.splice(...changes);
    return copy;
  },
  with(this: unknown[], index: number, value: unknown) {
    const place = placeOf(index, this.length);
    if (place < 0 || place >= this.length) throw new RangeError(`Invalid index: ${index}`);
    const copy = [...this];
    copy[place] = value;
    return copy;
  },
});

complete(String.prototype, {
  at(this: string, index: number) {
    const place = placeOf(index, this.length);
    return place < 0 ? undefined : this[place];
  },
  replaceAll(this: string, searched: string | RegExp, replacement: string) {
    if (searched instanceof RegExp) {
      if (!searched.flags.includes('g')) throw new TypeError('replaceAll needs a global RegExp');
      return this.replace(searched, replacement);
    }
    const literally = String(searched).replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
    return this.replace(new RegExp(literally, 'g'), replacement);
  },
});

const { hasOwnProperty: has } = Object.prototype;
complete(Object, {
  hasOwn: (owner: object, key: PropertyKey) => has.call(owner, key),
});

/** Copies plain data, with the dates, maps and sets in it. What is no data is refused, as it has to be. */
function copy(value: unknown, copies: Map<unknown, unknown>): unknown {
  if (typeof value === 'function' || typeof value === 'symbol') {
    throw new DOMException(`${String(value)} could not be cloned.`, 'DataCloneError');
  }
  if (typeof value !== 'object' || value === null) return value;
  if (copies.has(value)) return copies.get(value);
  const keep = <Copy>(made: Copy): Copy => {
    copies.set(value, made);
    return made;
  };
  if (value instanceof Date) return keep(new Date(value));
  if (value instanceof Map) {
    const map = keep(new Map());
    for (const [key, item] of value) map.set(copy(key, copies), copy(item, copies));
    return map;
  }
  if (value instanceof Set) {
    const set = keep(new Set());
    for (const item of value) set.add(copy(item, copies));
    return set;
  }
  const made = keep(Array.isArray(value) ? new Array(value.length) : {});
  for (const [key, item] of Object.entries(value))
    Object.assign(made, { [key]: copy(item, copies) });
  return made;
}

complete(globalThis, { structuredClone: (value: unknown) => copy(value, new Map()) });

if (typeof URL === 'function') {
  complete(URL, {
    canParse(address: string | URL, base?: string | URL) {
      try {
        return !!new URL(address, base);
      } catch {
        return false;
      }
    },
  });
}

// Phones have theirs from a package.
if (typeof crypto === 'object' && typeof crypto.getRandomValues === 'function') {
  complete(crypto, {
    randomUUID() {
      const bytes = crypto.getRandomValues(new Uint8Array(16));
      // Version 4, of the usual variant.
      bytes[6] = (bytes[6]! & 0x0f) | 0x40;
      bytes[8] = (bytes[8]! & 0x3f) | 0x80;
      const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
      return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
    },
  });
}
