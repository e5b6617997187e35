type Values = Readonly<Record<string, unknown>> | readonly unknown[];

/** Puts values into "{{name}}" or, from a list, into "{{0}}". */
export const fillPlaceholders = (text: string, values: Values): string =>
  // One pass over the text: a value that holds braces or "$&" itself comes out as it is.
  text.replace(/\{\{(\w+)\}\}/g, (_, name: string) => {
    const value: unknown = Object.hasOwn(values, name) ? Reflect.get(values, name) : null;
    return value === null || value === undefined ? '' : String(value);
  });
