const PARTS = 64;

/** Uses the last two characters, where ids differ most. Shorter keys give NaN and go into part 0. */
const partOf = (key: string) =>
  (key.charCodeAt(key.length - 1) * 31 + key.charCodeAt(key.length - 2)) % PARTS || 0;

/** An immutable map. `with` copies only one of its 64 parts, so a change costs little even in large maps. */
export class ImmutableMap<T> {
  private constructor(private readonly parts: readonly (ReadonlyMap<string, T> | undefined)[]) {}

  static of<T>(entries: Iterable<readonly [string, T]> = []): ImmutableMap<T> {
    const parts = new Array<Map<string, T> | undefined>(PARTS).fill(undefined);
    for (const [key, value] of entries) {
      const part = parts[partOf(key)] ?? new Map<string, T>();
      parts[partOf(key)] = part.set(key, value);
    }
    return new ImmutableMap(parts);
  }

  get(key: string): T | undefined {
    return this.parts[partOf(key)]?.get(key);
  }

  with(key: string, value: T): ImmutableMap<T> {
    const parts = this.parts.slice();
    parts[partOf(key)] = new Map(parts[partOf(key)]).set(key, value);
    return new ImmutableMap(parts);
  }

  *[Symbol.iterator](): Generator<[string, T]> {
    for (const part of this.parts) if (part) yield* part;
  }

  values(): T[] {
    return Array.from(this, ([, value]) => value);
  }
}
