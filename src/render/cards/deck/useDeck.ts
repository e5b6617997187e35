import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import { showAnswer } from '@/cache/showAnswer';
import { useToast } from '@/ui/toast/ToastProvider';
import type { DeckBody } from './deckRecords';

export function useDeck(written: DeckBody, conversationId: string) {
  const cache = useQueryClient();
  const toast = useToast();
  const [applying, setApplying] = useState('');
  const spec = written.spec || '';
  const enabled = spec !== '' && conversationId !== '';
  const lookKey = ['deck', conversationId, spec] as const;

  const { data: templates = [], isLoading: awaitsTemplates } = useQuery({
    queryKey: ['deck-templates'],
    queryFn: () => api.presentationTemplates(),
    enabled,
  });
  const { data: stored } = useQuery({
    queryKey: lookKey,
    queryFn: () => api.presentationRethemeGet(conversationId, spec),
    enabled,
  });
  const deck = stored ?? written;
  const template = deck.template || written.template || '';

  const apply = async (key: string) => {
    if (!enabled || applying || key === template) return;
    setApplying(key);
    try {
      const answer = await api.presentationRetheme(conversationId, spec, key);
      if (!answer?.pptx) throw new Error('The deck has no file');
      await showAnswer(cache, lookKey, answer);
    } catch (error) {
      toast.error(error);
    }
    setApplying('');
  };
  return {
    deck,
    template,
    templates: enabled ? templates : [],
    awaitsTemplates,
    applying: applying !== '',
    apply,
  };
}
