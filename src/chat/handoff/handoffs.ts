import { router } from 'expo-router';
import type { UiLanguage } from '@/i18n/languages';
import { asHref } from '@/navigation/openRoutes';
import { improveDraft } from './improveDraft';
import { newTemporaryChatRoute, openTemporaryChat } from './openChat';

export type HandedOverApp = {
  id?: string | number | null;
  token?: string | null;
  title?: string | null;
  url?: string | null;
  origin_conversation_id?: string | null;
};

/** Goes on in the chat that made the app, or in a new one, with the request begun in the composer. */
export async function handoffImproveApp(app: HandedOverApp, language: UiLanguage, extra = ''): Promise<void> {
  const params = {
    improveAppId: String(app.id ?? ''),
    improveAppToken: app.token ?? '',
    improveAppTitle: app.title ?? '',
    improveAppUrl: app.url ?? '',
    improvePrefill: improveDraft(app.title, language) + extra.trim(),
  };
  const origin = app.origin_conversation_id?.trim();
  try {
    if (origin) {
      router.navigate(asHref({ pathname: '/chat/[id]', params: { ...params, id: origin } }));
      return;
    }
    const route = newTemporaryChatRoute();
    openTemporaryChat({ ...route, params: { ...route.params, ...params } });
  } catch {
    // The router isn't there yet, or no more.
  }
}
