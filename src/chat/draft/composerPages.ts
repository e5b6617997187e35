import type { OpenChat } from '@/chat/openChat';
import type { ComposerPage } from './composerState';

export const openPage = ({ composerPage }: OpenChat, page: ComposerPage) => composerPage.set(page);

export function closePage({ composerPage }: OpenChat, page: ComposerPage) {
  if (composerPage.get() === page) composerPage.set(null);
}

export const usePageOpen = ({ composerPage }: OpenChat, page: ComposerPage): boolean =>
  composerPage.use((open) => open === page);
