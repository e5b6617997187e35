import { useCallback, useMemo, useRef } from 'react';
import { withoutHidden } from '@/lib/hiddenCharacters';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { CodeArea } from './CodeArea';
import { CodeFrame } from './CodeFrame';
import { isSlideDeck, languageLabel } from './codeLabels';

type CodeBlockProps = { code: string; lang?: string; conversationId?: string | null };

export function CodeBlock({ code: written, lang = '', conversationId = null }: CodeBlockProps) {
  const { scheme } = useTheme();
  const code = useMemo(() => withoutHidden(written), [written]);
  const latest = useRef(code);
  latest.current = code;
  const readCode = useCallback(() => latest.current, []);
  return (
    <CodeFrame
      label={languageLabel(lang)}
      readCode={readCode}
      deckConversationId={conversationId && isSlideDeck(lang, code) ? conversationId : null}
    >
      <CodeArea code={code} lang={lang} isLight={scheme === 'light'} />
    </CodeFrame>
  );
}
