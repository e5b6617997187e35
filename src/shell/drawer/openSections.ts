/*
 * Keeps which drawer sections are open, in a store for the components and in storage for the next
 * start. Both are open until `restoreOpenSections` has read otherwise.
 */
import { createStore } from '@/lib/store';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import type { OpenSections } from './drawerEntries';

const KEYS = {
  pinned: 'duriv.drawerPinnedOpen',
  projects: 'duriv.drawerProjectsOpen',
} as const satisfies Record<keyof OpenSections, string>;

const sections = createStore<OpenSections>({ pinned: true, projects: true });
const toggledByUser = new Set<keyof OpenSections>();

export const useOpenSections = () => sections.use();

export function toggleSection(name: keyof OpenSections) {
  const open = !sections.get()[name];
  // Noted before anything is saved, so that a restore still reading leaves this section alone.
  toggledByUser.add(name);
  sections.set({ ...sections.get(), [name]: open });
  // If saving fails, the choice still holds until the app ends.
  keyValueStorage.setItem(KEYS[name], open ? '1' : '0').catch(() => {});
}

async function restore(name: keyof OpenSections) {
  // A failed read counts as nothing stored, which leaves the section open.
  const stored = await keyValueStorage.getItem(KEYS[name]).catch(() => null);
  // A tap during the read is newer than the stored value.
  if (stored === '0' && !toggledByUser.has(name)) sections.set({ ...sections.get(), [name]: false });
}

export const restoreOpenSections = () => Promise.all([restore('pinned'), restore('projects')]);
