/*
 * Describes a project and builds the ones that the service starts with. seedProjects pairs the ids
 * with NAMES by position, then uses the name as the key for instructions, descriptions, files and
 * the special flags. Renaming a project in NAMES therefore means renaming it in those places too.
 */
import { ANNA } from '../account/seededAccounts';
import { DAY, serverTime } from '../core/time';
import { seededFileId } from '../files/state';
import { EXAMPLE_PROJECT, SEEDED_PROJECTS } from './seedIds';

export type Project = {
  id: string;
  accountId: string;
  name: string;
  description: string;
  instructions: string;
  /** "project": chats outside the project don't use its memory. */
  memoryScope: 'default' | 'project';
  pinned: boolean;
  archived: boolean;
  example: boolean;
  createdAt: string;
  updatedAt: string;
  /**
   * Refers to library files by id. Their names and contents are not copied here.
   */
  files: { id: string; addedAt: string }[];
};

type ProjectsState = { projects: Project[] };

/**
 * The order matters: the last id is EXAMPLE_PROJECT, so "A weekend away" becomes the example.
 */
const NAMES = [
  'Lisbon',
  'Garden',
  'Boat',
  'Thesis',
  'Flat hunt',
  'Choir',
  'Bicycle',
  'Weather station',
  'Old job',
  'A weekend away',
];

const INSTRUCTIONS: Readonly<Record<string, string>> = {
  Lisbon: 'Answer in short sentences.',
  'A weekend away': 'Plan for two people.\nKeep every day free from six in the evening.',
};
const DESCRIPTIONS: Readonly<Record<string, string>> = { Choir: 'Songs for the evening at Heron House' };
const FILES: Readonly<Record<string, readonly number[]>> = { Lisbon: [1], 'A weekend away': [1, 2, 3] };

export const seedProjects = (): ProjectsState => ({
  projects: SEEDED_PROJECTS.map((id, index): Project => {
    const name = NAMES[index] ?? '';
    // Ages grow by three days per place: the first project is 3 days old, the tenth 30.
    const at = serverTime(Date.now() - (index + 1) * 3 * DAY);
    return {
      id,
      accountId: ANNA,
      name,
      description: DESCRIPTIONS[name] ?? '',
      instructions: INSTRUCTIONS[name] ?? '',
      memoryScope: name === 'Thesis' ? 'project' : 'default',
      pinned: name === 'Weather station',
      archived: name === 'Old job',
      example: id === EXAMPLE_PROJECT,
      createdAt: at,
      updatedAt: at,
      files: (FILES[name] ?? []).map((number) => ({ id: seededFileId(number), addedAt: at })),
    };
  }),
});
