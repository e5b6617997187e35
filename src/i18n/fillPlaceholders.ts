type Values = Readonly<Record<string, unknown>> | readonly unknown[];

// One pass over the text: a value that holds braces or "$&" itself comes out as it is.
function fill(text: string, placeholder: RegExp, values: Values) {
  return text.replace(placeholder, (_, name: string) => {
    const value: unknown = Object.hasOwn(values, name) ? Reflect.get(values, name) : null;
    return value === null || value === undefined ? '' : String(value);
  });
}

/** Puts values into "{{name}}" or, from a list, into "{{0}}". */
export const fillPlaceholders = (text: string, values: Values) => fill(text, /\{\{(\w+)\}\}/g, values);

/** Puts values into "{name}": some texts leave these to the screen that shows them. */
export const fillBraces = (text: string, values: Values) => fill(text, /\{(\w+)\}/g, values);
