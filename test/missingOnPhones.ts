const OF_ARRAYS = ['toReversed', 'toSorted', 'toSpliced', 'with'];
const OF_INTL = ['DisplayNames', 'ListFormat', 'Locale', 'PluralRules', 'RelativeTimeFormat', 'Segmenter'];

// Not every engine of phones has what Node has: what uses it would work here, and fail there.

export function takeNewArrayParts(engine: { Array: ArrayConstructor }) {
  for (const name of OF_ARRAYS) Reflect.deleteProperty(engine.Array.prototype, name);
}

export function takeNewIntlParts(engine: { Intl: typeof Intl }) {
  for (const name of OF_INTL) Reflect.deleteProperty(engine.Intl, name);
}

/** Newer ones list Chinese by its script only: asked for its region alone, they write in their own language. */
const UNLISTED = /^zh-[A-Z]{2}$/;
const heard = (language: unknown) => (UNLISTED.test(String(language)) ? 'en' : language);

export function takeUnlistedLocales(engine: { Intl: typeof Intl; Number: NumberConstructor }) {
  for (const name of ['Collator', 'DateTimeFormat', 'NumberFormat'] as const) {
    const construct = (type: typeof Intl.Collator, [language, options]: unknown[]) =>
      Reflect.construct(type, [heard(language), options]);
    Reflect.set(engine.Intl, name, new Proxy(engine.Intl[name], { construct }));
  }
  const write = engine.Number.prototype.toLocaleString;
  engine.Number.prototype.toLocaleString = function (language, options) {
    return Reflect.apply(write, this, [heard(language), options]);
  };
}

/** Small letters of the device's language are another thing on Turkish ones. */
export function speakTurkish(engine: { String: StringConstructor }) {
  const lower = engine.String.prototype.toLocaleLowerCase;
  engine.String.prototype.toLocaleLowerCase = function (language = 'tr') {
    return Reflect.apply(lower, this, [language]);
  };
}
