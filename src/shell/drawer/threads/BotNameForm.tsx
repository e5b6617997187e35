import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { renameBot } from '@/chat/menus/threadChanges';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { notSavedMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { useAttempt } from '@/ui/controls/useAttempt';
import { FormField } from '@/ui/forms/FormField';
import { FormSheet } from '@/ui/forms/FormSheet';

export function BotNameForm({ thread, onClose }: { thread: ThreadItem; onClose: () => void }) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const [draft, setDraft] = useState(thread.title ?? '');
  const { busy, error, attempt } = useAttempt(notSavedMessage);
  const name = draft.trim();

  const save = async () => {
    if (name && (await attempt(() => renameBot(client, thread, name)))) onClose();
  };

  return (
    <FormSheet
      visible
      title={t('common.rename')}
      onClose={onClose}
      onSave={save}
      valid={name !== ''}
      busy={busy}
      error={error}
    >
      <FormField
        label={t('bots.name')}
        value={draft}
        onChange={setDraft}
        onSubmit={save}
        maxLength={thread.kind === 'bot' ? 40 : 120}
      />
    </FormSheet>
  );
}
