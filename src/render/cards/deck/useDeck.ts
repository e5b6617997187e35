import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/api/api';
import { showAnswer } from '@/cache/showAnswer';
import { useToast } from '@/ui/notices/useToast';
import type { DeckBody } from './deckRecords';

/** A deck as the reply made it, or as it looks since the user chose another template. */
export function useDeck(originalDeck: DeckBody, conversationId: string) {
  const cache = useQueryClient();
  const toast = useToast();
  const [applying, setApplying] = useState('');
  const spec = originalDeck.spec || '';
  const enabled = spec !== '' && conversationId !== '';
  const deckKey = ['deck', conversationId, spec] as const;

  const { data: templates = [], isLoading: areTemplatesLoading } = useQuery({
    queryKey: ['deck-templates'],
    queryFn: () => api.presentationTemplates(),
    enabled,
  });
  const { data: restyledDeck } = useQuery({
    queryKey: deckKey,
    queryFn: () => api.presentationRethemeGet(conversationId, spec),
    enabled,
  });
  const deck = restyledDeck ?? originalDeck;
  const template = deck.template || originalDeck.template || '';

  const applyTemplate = async (key: string) => {
    if (!enabled || applying || key === template) return;
    setApplying(key);
    try {
      const answer = await api.presentationRetheme(conversationId, spec, key);
      if (!answer?.pptx) throw new Error('The deck has no file');
      await showAnswer(cache, deckKey, answer);
    } catch (error) {
      toast.error(error);
    }
    setApplying('');
  };
  return {
    deck,
    template,
    templates: enabled ? templates : [],
    areTemplatesLoading,
    isRestyling: applying !== '',
    applyTemplate,
  };
}
