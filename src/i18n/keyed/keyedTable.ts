import type { TextValues } from '../keyedLookup';
import type { TRANSLATION_EN } from './en';

type English = typeof TRANSLATION_EN;

type PathsIn<Group> = {
  [Key in keyof Group & string]: Group[Key] extends string ? Key : `${Key}.${PathsIn<Group[Key]>}`;
}[keyof Group & string];

type AnyPath = PathsIn<English>;

/** All keys for `t`. Plural forms are chosen automatically, so they have no key of their own. */
export type TextKey = Exclude<AnyPath, `${string}_plural`>;

type TextAt<Group, Path> = Path extends `${infer Key}.${infer Rest}`
  ? Key extends keyof Group
    ? TextAt<Group[Key], Rest>
    : never
  : Path extends keyof Group
    ? Group[Path]
    : never;

type Placeholders<Text> = Text extends `${string}{{${infer Name}}}${infer Rest}`
  ? Name | Placeholders<Rest>
  : never;

type Needs<Key> = Key extends string
  ? {
      readonly [Name in Placeholders<TextAt<English, Key>>]: string | number;
    } & (`${Key}_plural` extends AnyPath ? { readonly count: number } : unknown)
  : never;

export type Translate = {
  <Key extends TextKey>(
    key: Key,
    ...values: Record<never, never> extends Needs<Key>
      ? [values?: TextValues]
      : [values: Needs<Key> & TextValues]
  ): string;
  /** For keys that end in a word sent by the server. `defaultValue` is used for words without a text. */
  (key: `${keyof English}.${string}`, values: TextValues & { defaultValue: string }): string;
};

/** The type of a translation into a language with plural forms. */
export type Translated<Group> = {
  readonly [Key in keyof Group]: Group[Key] extends string ? string : Translated<Group[Key]>;
};

/** The type of a translation into a language without plural forms. */
export type OneForm<Group> = {
  readonly [Key in keyof Group as Exclude<Key, `${string}_plural`>]: Group[Key] extends string
    ? string
    : OneForm<Group[Key]>;
};
