import type { OpenChat } from '@/chat/openChat';
import { focusWithKeyboard } from '@/ui/keyboard/focusWithKeyboard';

export const focusComposer = ({ composerInput }: OpenChat) => focusWithKeyboard({ current: composerInput });
