import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type NodePath, parseSync, traverse, type types } from '@babel/core';
import { listedPhrases } from './unusedTexts';

/** Legal texts are shown in the language in which they were written. */
const AS_WRITTEN = 'settings/privacy-gate/gateTexts.ts';

const nameOf = (property: types.Node) => {
  if (property.type !== 'ObjectProperty') return '';
  if (property.key.type === 'Identifier') return property.key.name;
  return property.key.type === 'StringLiteral' ? property.key.value : '';
};

/** The English texts, with their quotes, of tables that hold Chinese ones beside them. */
export function textsBesideScreens(source: string, path: string): string[] {
  const texts: string[] = [];
  const take = ({ node, key }: NodePath<types.StringLiteral>) => {
    if (key !== 'key' && /[a-z]{2}/i.test(node.value)) texts.push(String(node.extra?.raw));
  };
  const tree = parseSync(source, { filename: path, configFile: './test/babel.logic.js' });
  if (!tree) throw new Error(`${path} can't be read`);
  traverse(tree, {
    ObjectProperty(property) {
      const table = property.parent.type === 'ObjectExpression' ? property.parent.properties.map(nameOf) : [];
      if (nameOf(property.node) === 'en' && table.includes('zh-CN') && !table.includes('ja'))
        property.traverse({ StringLiteral: take });
    },
  });
  return texts;
}

/** English texts that users of the other six languages would see. */
export function untranslatedTexts(root: string): string[] {
  const listed = new Set(listedPhrases(root));
  return readdirSync(root, { recursive: true, encoding: 'utf8' })
    .filter((path) => /(?<!\.test)\.tsx?$/.test(path) && path !== AS_WRITTEN)
    .flatMap((path) => {
      const source = readFileSync(join(root, path), 'utf8');
      if (!source.includes("'zh-CN': ")) return [];
      return textsBesideScreens(source, path)
        .filter((text) => !listed.has(text))
        .map((text) => `src/${path}: ${text} has no translations in i18n/phrases`);
    });
}
