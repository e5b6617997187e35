import type { TextValues } from '../keyedLookup';
import type { TRANSLATION_EN } from './en';

type English = typeof TRANSLATION_EN;

type PathsIn<Group> = {
  [Key in keyof Group & string]: Group[Key] extends string ? Key : `${Key}.${PathsIn<Group[Key]>}`;
}[keyof Group & string];

type AnyPath = PathsIn<English>;

/** Every text that can be asked for. Plural forms are chosen by the look-up, never named. */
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

/** What one text must be given. A plural pair needs its number as a number. */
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
  /** A key made from a word of the server: the default shows when no text is kept for that word. */
  (key: `${keyof English}.${string}`, values: TextValues & { defaultValue: string }): string;
};

/** The texts of one English file in another language with plurals. */
export type Translated<Group> = {
  readonly [Key in keyof Group]: Group[Key] extends string ? string : Translated<Group[Key]>;
};

/** The same in a language that writes nouns alike for every number. */
export type OneForm<Group> = {
  readonly [Key in keyof Group as Exclude<Key, `${string}_plural`>]: Group[Key] extends string
    ? string
    : OneForm<Group[Key]>;
};
