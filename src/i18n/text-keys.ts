import type admin from './fr/admin';
import type first from './fr/first';
import type later from './fr/later';

type Texts = typeof first & typeof later & { admin: typeof admin };
export type Namespace = keyof Texts;

/** The keys of a catalog's texts. */
type Leaves<Catalog> = {
  [Key in keyof Catalog & (string | number)]: Catalog[Key] extends string
    ? `${Key}`
    : Catalog[Key] extends readonly unknown[]
      ? never
      : `${Key}.${Leaves<Catalog[Key]>}`;
}[keyof Catalog & (string | number)];

/** A counted text has one key for its forms. */
type Counted<Leaf> = Leaf extends `${infer Key}_${'one' | 'other'}` ? Key : never;
type Plain<Leaf> = Leaf extends `${string}_${'one' | 'other'}` ? never : Leaf;

/** What is left of the keys below `keyPrefix`. */
type Below<Prefix, Key> = Prefix extends string
  ? Key extends `${Prefix}.${infer Rest}`
    ? Rest
    : never
  : Key;

/** The branches that have a text of this name. */
export type With<Leaf extends string, Key> = Key extends `${infer Branch}.${Leaf}` ? Branch : never;

type LeavesOf<All> = { [Name in keyof All]: Leaves<All[Name]> };
type AllLeaves = LeavesOf<Texts>;

/** The keys of one namespace, or of its branch below `Prefix`; those of counted texts left out. */
export type TextKey<Name extends Namespace, Prefix = undefined> = Below<
  Prefix,
  Plain<AllLeaves[Name]>
>;

/** Those of all namespaces, each with its own before it, as "common:retry". */
type FullLeaf = { [Name in Namespace]: `${Name}:${AllLeaves[Name]}` }[Namespace];

type Values = Record<string, unknown>;

interface Translate<Key, CountedKey> {
  (key: Key, values?: Values): string;
  (key: Key | CountedKey, values: Values & { count: number | undefined }): string;
  /** For keys that come from elsewhere and may have no text. */
  (key: string, values: Values & { defaultValue: string }): string;
  /** A whole branch of the texts. */
  (key: string, values: Values & { returnObjects: true }): unknown;
}
type TranslateLeaves<Leaf> = Translate<Plain<Leaf>, Counted<Leaf>>;

type FullKey = Plain<FullLeaf>;
type FullCountedKey = Counted<FullLeaf>;
export type TranslateAny = Translate<FullKey, FullCountedKey>;

/** `t` of these namespaces: it also takes the keys of all others, unless it has a prefix. */
export type TranslateIn<Name extends Namespace, Prefix> = Prefix extends string
  ? TranslateLeaves<Below<Prefix, AllLeaves[Name]>>
  : Translate<Plain<AllLeaves[Name]> | FullKey, Counted<AllLeaves[Name]> | FullCountedKey>;

type FirstLeaves = LeavesOf<typeof first>;

/** The same where only the first texts are loaded. */
export type TranslateFirst<Name extends keyof FirstLeaves, Prefix> = TranslateLeaves<
  Below<Prefix, FirstLeaves[Name]>
>;
