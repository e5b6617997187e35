/**
 * Within the script that asks for a page: what a page counts in its variables can't be seen, only read. `text` is what it
 * does before it asks: "apples -= 1", "guests.push(name)" and "cups = cups + 1" do more when they are done twice, unless
 * they only put together the words of the question.
 */
export const COUNTS_IN = String.raw`
  const countsIn = (text) => {
    const counting =
      /([a-z_$][\w$]*)((?:\.[\w$]+|\[[^\][]*\])*?)\s*(?:[-+*/]=|\+\+|--|\.(?:push|unshift|pop|shift|splice)\(|=(?![=>])(?=[^;\n]*[^\w$.]\1\2(?![\w$])))/gi;
    return Array.from(text.slice(-4000).matchAll(counting)).some(([step, name, path]) => {
      const isMade = (value) =>
        new RegExp('\\b(?:let|const|var)\\s(?:[^;\\n]*,\\s*)?' + name.replaceAll('$', '\\$') + '\\s*' + value).test(text);
      return !isMade(path || step.endsWith('(') ? '=\\s*(?:[[{\'"]|new |JSON)' : '(?:[=,;\\n]|$|of |in )');
    });
  };`;
