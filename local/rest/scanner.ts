import { parseError } from './errors.ts';

const NAME = /(?:[\p{L}\p{N}_$ ]|-(?!>))+/u;

// The local database has a small stack, and dies of statements nested a hundred deep.
export const MAX_DEPTH = 12;

/** Reads one query parameter from left to right; what it cannot read is the caller's error. */
export class Scanner {
  private at = 0;
  private depth = 0;

  constructor(
    private readonly text: string,
    private readonly what: string,
  ) {}

  get done(): boolean {
    return this.at >= this.text.length;
  }

  fail(expected: string): never {
    const found = this.done ? 'end of input' : `"${this.text[this.at]}"`;
    throw parseError(
      this.what,
      this.text,
      this.at + 1,
      `unexpected ${found} expecting ${expected}`,
    );
  }

  take(token: string): boolean {
    if (!this.text.startsWith(token, this.at)) return false;
    this.at += token.length;
    return true;
  }

  peek(token: string): boolean {
    return this.text.startsWith(token, this.at);
  }

  expect(token: string): void {
    if (!this.take(token)) this.fail(`"${token}"`);
  }

  /** What stands in round brackets. */
  bracketed<T>(scan: () => T): T {
    this.expect('(');
    this.depth += 1;
    if (this.depth > MAX_DEPTH) this.fail(`at most ${MAX_DEPTH} nested levels`);
    const inside = scan();
    this.depth -= 1;
    this.expect(')');
    return inside;
  }

  match(pattern: RegExp): string | undefined {
    const sticky = new RegExp(pattern, 'uy');
    sticky.lastIndex = this.at;
    const found = sticky.exec(this.text)?.[0];
    if (found) this.at += found.length;
    return found;
  }

  blanks(): void {
    this.match(/\s+/);
  }

  /** A name, in double quotes where it holds characters of the syntax. */
  name(expected = 'field name (* or [a..z0..9_$])'): string {
    if (this.peek('"')) return this.quoted();
    return this.match(NAME)?.trim() || this.fail(expected);
  }

  quoted(): string {
    this.expect('"');
    let value = '';
    while (!this.take('"')) {
      if (this.done) this.fail('"\\""');
      this.take('\\');
      value += this.text[this.at] ?? '';
      this.at += 1;
    }
    return value;
  }

  /** One value of a list: quoted as a whole, or everything up to the next comma or bracket. */
  listed(): string {
    const start = this.at;
    if (this.peek('"')) {
      const value = this.quoted();
      if (this.done || this.peek(',') || this.peek(')')) return value;
      this.at = start;
    }
    return this.match(/[^,)]+/) ?? '';
  }

  /** An array literal as the database writes it: `{a,"b,c"}`. */
  braces(): string {
    const start = this.at;
    let depth = 0;
    do {
      if (this.done) this.fail('"}"');
      if (this.peek('"')) {
        this.quoted();
        continue;
      }
      if (this.peek('{')) depth += 1;
      if (this.peek('}')) depth -= 1;
      this.at += 1;
    } while (depth > 0);
    return this.text.slice(start, this.at);
  }

  rest(): string {
    const rest = this.text.slice(this.at);
    this.at = this.text.length;
    return rest;
  }
}
