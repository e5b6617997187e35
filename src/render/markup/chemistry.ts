const CHEMISTRY = /\\ce ?\{((?:[^{}]|\{[^{}]*\})*)\}/g;

/** In this order: each sees what those before it wrote. */
const RULES: readonly (readonly [RegExp, string])[] = [
  [/_\{?(\((?:aq|[slg])\))\}?/g, '$1'],
  [/ ?\^(?= |$)/g, '\\uparrow '],
  [/ v(?= |$)/g, '\\downarrow '],
  [/([\^_])(\d*[+-]|\d+)/g, '$1{$2}'],
  [/(?<=[\w)\]])([+-])(?=[ ),\]]|\((?:aq|[slg])\)|$)/g, '^{$1}'],
  [/(<<?=>>?|<->|->|<-)(?:\[([^[\]]*)\])?(?:\[([^[\]]*)\])?/g, '$1[$3]{$2}'],
  [/<<?=>>?/g, '\\xrightleftharpoons'],
  [/<->/g, '\\xleftrightarrow'],
  [/->/g, '\\xrightarrow'],
  [/<-/g, '\\xleftarrow'],
  [/(?<=[a-z)\]])(\d+)/gi, '_{$1}'],
  [/(?<=[A-Za-z)}])\.(?=\d|[A-Z]\d)| ?\*+ ?/g, '·'],
  [/(?<=\d\/\d)(?=[A-Z])/g, ' '],
  [/#/g, '≡'],
];

/** The short way to write reactions, "\ce{2H2 + O2 -> 2H2O}", as any other formula. */
export const withoutShortChemistry = (formula: string): string =>
  formula.replace(CHEMISTRY, (_, short: string) =>
    RULES.reduce((said, [sign, formal]) => said.replace(sign, formal), short.trim()),
  );
