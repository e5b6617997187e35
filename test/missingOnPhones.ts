const OF_ARRAYS = ['toReversed', 'toSorted', 'toSpliced', 'with'];
const OF_INTL = ['DisplayNames', 'ListFormat', 'Locale', 'PluralRules', 'RelativeTimeFormat', 'Segmenter'];

// Not every engine of phones has what Node has: what uses it would work here, and fail there.

export function takeNewArrayParts(engine: { Array: ArrayConstructor }) {
  for (const name of OF_ARRAYS) Reflect.deleteProperty(engine.Array.prototype, name);
}

export function takeNewIntlParts(engine: { Intl: typeof Intl }) {
  for (const name of OF_INTL) Reflect.deleteProperty(engine.Intl, name);
}
