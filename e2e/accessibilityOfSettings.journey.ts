/*
 * Hands `testAccessibility` further screens: skills, connectors, settings, memories, model keys
 * and the gallery, in the same form of row as the other list.
 */
import { DARK, LIGHT, testAccessibility } from './testAccessibility';

// The order of names within a row counts: /^Skill files/ stands before /^scripts/. Patterns start
// with ^ and have no end, so a label may go on after these words.
testAccessibility([
  ['the catalogue', '/skills?scope=all', [], 'Our newsletter', LIGHT],
  ['a skill', '/skill/s-slides', [/^Instructions/, /^Skill files/], 'Slides', DARK],
  ['a program of a skill', '/skill/s-slides', [/^Skill files/, /^scripts/], 'scripts/check.py', LIGHT],
  ['what a source can be asked', '/connector/github', [/^GET Search/], 'Example response', LIGHT],
  ['a long answer', '/connector/github', [/^GET Search/, /^View the full/], 'Search', DARK],
  ['a skill being written', '/skill/s-own-newsletter', ['Edit'], 'Save', LIGHT],
  ['the settings', '/settings', [], 'Language', DARK],
  ['a choice of a setting', '/settings', [/^Appearance/], 'Light', LIGHT],
  ['a memory', '/memory', [/^The boat/], '2. Berth 12', DARK],
  ['the models of a key', '/model-keys?id=k1', [], 'mistral-large-4', LIGHT],
  ['a form that failed', '/gallery', ['Forms', 'failed'], 'Close', DARK],
  ['a question before a deletion', '/gallery', ['Sheets', 'delete'], 'Cancel', LIGHT],
]);
