type Values = Readonly<Record<string, unknown>> | readonly unknown[];

export const fillPlaceholders = (text: string, values: Values): string =>
  // In one pass, so that braces or "$&" inside a value stay as they are.
  text.replace(/\{\{(\w+)\}\}/g, (_, name: string) => {
    const value: unknown = Object.hasOwn(values, name) ? Reflect.get(values, name) : null;
    return value === null || value === undefined ? '' : String(value);
  });
