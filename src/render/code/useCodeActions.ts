/*
 * Builds the buttons of a code block: copying, and for a slide deck also the export as PPTX or
 * PDF. The code is read through `readCode` when an action runs, not when the buttons are drawn.
 * Copying and exporting have separate states, so neither resets the other. Both export buttons
 * share the last request through a ref, which outlives renders and causes none.
 */
import { useRef } from 'react';
import { api } from '@/api/api';
import { shareGeneratedFile } from '@/files/saving/generatedFiles';
import { useTranslation } from '@/i18n/translation';
import { useTemporaryState } from '@/lib/useTemporaryState';
import { copyText } from '@/platform/system/clipboard';
import { announceCopied } from '@/ui/controls/announceCopied';

const COPIED_MS = 1500;
const FAILED_MS = 2000;

type CodeAction = {
  label: string;
  tone: 'plain' | 'strong' | 'failed';
  disabled?: boolean;
  onPress: () => void;
};

type ExportFormat = 'pptx' | 'pdf';
type Exported = Awaited<ReturnType<typeof api.exportPresentation>>;

/** `deckConversationId`: the chat, if the code is a slide deck, which can be exported. Null for other code. */
export function useCodeActions(readCode: () => string, deckConversationId: string | null): CodeAction[] {
  const { t } = useTranslation();
  const [isCopied, setCopied] = useTemporaryState<true>();
  const [exportState, setExportState] = useTemporaryState<'failed' | ExportFormat>();
  /** One request exports both files. */
  const lastExport = useRef<{ code: string; answer: Promise<Exported> } | null>(null);

  const copy = async () => {
    // With a line feed at the end, a terminal would run a pasted command at once.
    await copyText(readCode().replace(/\n$/, ''));
    // This is reached only after the clipboard has accepted the text. If it refuses, the error
    // skips both lines and the label stays as it was.
    setCopied(true, COPIED_MS);
    announceCopied();
  };
  const save = async (kind: ExportFormat, conversationId: string) => {
    // No time is given here, since a request may take any length: the state stands until success
    // or failure replaces it.
    setExportState(kind);
    try {
      const code = readCode();
      // The promise is kept rather than its result, so the other format awaits the same answer.
      // Changed code gets a new request.
      if (lastExport.current?.code !== code)
        lastExport.current = { code, answer: api.exportPresentation(conversationId, code) };
      const path = (await lastExport.current.answer)[kind]?.path;
      if (!path) throw new Error('No such file was made');
      // The name is what follows the last slash: 'out/a.pptx' gives 'a.pptx'. Without a slash,
      // `lastIndexOf` gives -1, the slice starts at 0 and the whole path is the name.
      await shareGeneratedFile(conversationId, path, path.slice(path.lastIndexOf('/') + 1));
      setExportState(null);
    } catch {
      // A rejected promise would fail again on every retry. Forgetting it makes the next press
      // send a new request, also after a missing file or failed sharing.
      lastExport.current = null;
      setExportState('failed', FAILED_MS);
    }
  };

  // 'failed' doesn't count as busy, so a retry is possible while the failure still shows. A
  // running export disables both export buttons.
  const isBusy = exportState === 'pptx' || exportState === 'pdf';
  const exportAction = (kind: ExportFormat, conversationId: string): CodeAction => {
    // The first button shows the failure of either export.
    const failed = kind === 'pptx' && exportState === 'failed';
    const working = exportState === kind;
    return {
      label: working ? t('markdown.exporting') : failed ? t('markdown.exportFailed') : kind.toUpperCase(),
      tone: failed ? 'failed' : working ? 'strong' : 'plain',
      disabled: isBusy,
      onPress: () => void save(kind, conversationId),
    };
  };
  return [
    ...(deckConversationId
      ? [exportAction('pptx', deckConversationId), exportAction('pdf', deckConversationId)]
      : []),
    {
      label: t(isCopied ? 'markdown.copied' : 'markdown.copy'),
      tone: isCopied ? 'strong' : 'plain',
      // A refused copy ends here without a message; without the catch it would be an unhandled
      // rejection.
      onPress: () => void copy().catch(() => {}),
    },
  ];
}
